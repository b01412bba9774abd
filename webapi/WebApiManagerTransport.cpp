// How a call gets to the server: one at a time, repeated until there is an answer.

#include <algorithm>

#include "engine/device/Devices.h"
#include "engine/frame/Callback.h"
#include "engine/script/LuaState.h"
#include "engine/system/GeneralRandom.h"
#include "engine/system/Log.h"
#include "engine/web/WebRequest.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonReader.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/locale/pqLang.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/StringManager.h"
#include "webapi/WebAPIEncDec.h"
#include "webapi/WebApiManager.h"

using engine::Clock;
using engine::GeneralRandom;
using engine::Log;
using engine::WebRequest;
using MarloxLib::Qs::PlayerPrefs;
using WebApiManagerLib::WebAPIEncDec;

namespace {

// Of frame time, however fast the game runs: nobody waits longer in a game that stands still.
class Pause final : public engine::Wait {
 public:
  // The seconds are counted down in IsOver itself, so each Pause object serves for one wait.
  explicit Pause(float seconds) : left_(seconds) {}
  // Each call takes one frame's time off, so the count is right only if it is asked once per
  // frame.
  bool IsOver() override { return (left_ -= Clock::UnscaledDeltaTime()) <= 0; }

 private:
  float left_;
};

// Until the answer is there or its time is up.
class TransferEnd final : public engine::Wait {
 public:
  explicit TransferEnd(const WebRequest& request) : request_(request) {}
  bool IsOver() override {
    elapsed_ += Clock::UnscaledDeltaTime();
    // Ends in both cases alike, so whoever waited has to ask IsDone to tell an answer from a
    // timeout. The limit is read anew at each check, 15 seconds if none is configured.
    return request_.IsDone() || elapsed_ >= Configure::FloatOr("WebApiManager.Timeout", 15);
  }

 private:
  // Only a reference: the request must stay where it is until the wait is over. MainLoop therefore
  // waits on the member transfer_ and moves it out afterwards.
  const WebRequest& request_;
  float elapsed_ = 0;
};

int RetryLimit() { return Configure::IntOr("WebApiManager.RetryNum", 5); }

bool IsSimulatedFailure() {
  // At a rate of 0.1, draws below 0.1 count as failures; at the default of 0, no draw from zero
  // upward does.
  if (GeneralRandom::Value() >= Configure::FloatOr("WebApiManager.ErrorRate", 0)) return false;
  Log::Write("Seudo error by WebApiError.ErrorRate");
  return true;
}

// The error text of a failed transfer begins with its status, if there was one.
bool IsMaintenance(const WebRequest& transfer) {
  return transfer.Error().starts_with("502") || transfer.Error().starts_with("503");
}

// Uses up the message, whose body and headers are moved out, so every attempt needs a new one from
// Prepare.
WebRequest Post(const std::string& apiName, engine::WebCall message) {
  return WebRequest::Post(WebApiManager::WEBAPI_URL() + "/" + apiName, std::move(message.body),
                          std::move(message.headers));
}

}  // namespace

// Takes calls from the front of the queue and turns to the next only when the current one has its
// answer, which keeps them in order. Maintenance ends the routine for good, without calling back.
engine::Routine WebApiManager::MainLoop() {
  while (true) {
    while (requestQueue.empty()) co_await engine::NextFrame();
    const BufferData call = std::move(requestQueue.front());
    requestQueue.pop_front();
    // Without network the callback gets a null answer at once, so callbacks must be able to take
    // one.
    if (!isUseNetwork_) {
      engine::Guarded(call.apiName, &Owner(), [&] { call.callback(nullptr); });
      continue;
    }

    // A copy in a member, because SendLast needs the call after it has stopped this routine.
    underWay_ = call;
    std::shared_ptr<Json> answer;
    // Grows only when the player has been asked: 1, 1.5, 2.25, 3.375, then 4 seconds at most. The
    // silent repeats in between use the value reached so far.
    float retryWait = 1;
    int retryCount = 0;
    while (!answer) {
      engine::WebCall message = Prepare(call);
      // With the default limit of 5, five counted failures in a row bring up the question, and
      // setting the count back to 0 allows five more.
      if (retryCount >= RetryLimit()) {
        co_await Tell(pqLang::T("通信エラー"),
                      pqLang::T("サーバーとの通信に\n失敗しました。\n\nリトライしますか？"),
                      "リトライ");
        co_await Pause(retryWait);
        retryWait = std::min(retryWait * 1.5f, 4.0f);
        retryCount = 0;
      }
      transfer_ = Post(call.apiName, std::move(message));
      co_await TransferEnd(transfer_);
      // Empties the member, so that the finished request belongs to this pass alone and is gone
      // before the next attempt.
      const WebRequest transfer = std::exchange(transfer_, {});
      // Asked before the answer is read, so a simulated failure discards even a good answer, along
      // with its cookies.
      if (IsSimulatedFailure()) {
        ++retryCount;
      } else if (!transfer.IsDone()) {
        Log::Warning("timeout retryCount=" + std::to_string(retryCount));
        // The player has already waited the full time, so the next pass asks at once instead of
        // repeating silently.
        retryCount = RetryLimit();
      } else if (answer = ReadAnswer(call, transfer); !answer) {
        // Nothing is repeated here: the notice goes up and the loop ends.
        if (IsMaintenance(transfer)) {
          ShowMaintenance();
          co_return;
        }
        Log::Warning("retryCount=" + std::to_string(retryCount));
        ++retryCount;
        co_await Pause(retryWait);
      }
    }
    // Must come before the callback: if the game quit during it, SendLast would otherwise take the
    // answered call for an open one.
    underWay_.reset();
    engine::Guarded("answer of the game server", &Owner(), [&] { call.callback(answer); });
  }
}

void WebApiManager::OnQuit() { SendLast(); }

// No frame follows in which an answer could be taken. What saves something is sent all the same, in
// its order; a Demand could pay for what nobody gets.
void WebApiManager::SendLast() {
  constexpr double kPatience = 2;  // seconds for all of them: the player takes the game for closed
  // All calls share the one deadline. Reading the answer also stores its cookies, which the next
  // Prepare sends along.
  const auto arrives = [this](const BufferData& call, const WebRequest& transfer) {
    return transfer.WaitUntil(*lastMoment_) && ReadAnswer(call, transfer);
  };
  // Set on the first run only, so a second run neither extends the time nor puts the open call
  // back twice.
  if (!lastMoment_) {
    // Has to be read before Stop, after which the loop no longer counts as running. If nothing may
    // be sent, the deadline of 0 keeps the loop below from starting.
    const bool maySend = loop_.IsRunning() && isUseNetwork_ && state_ == WebApiState::LOGINED;
    lastMoment_ = maySend ? Clock::RealtimeSinceStartup() + kPatience : 0;
    loop_.Stop();
    // If the open transfer fails after half a second, its call goes back to the front and has the
    // remaining 1.5 seconds.
    if (maySend && underWay_ && !arrives(*underWay_, transfer_)) {
      requestQueue.push_front(*underWay_);
    }
  }
  while (!requestQueue.empty() && Clock::RealtimeSinceStartup() < *lastMoment_) {
    const BufferData call = std::move(requestQueue.front());
    requestQueue.pop_front();
    // One attempt each, with no callback and no repeat. A Demand has left the queue by now and is
    // dropped, even if it was the open call.
    if (!call.isDemand) arrives(call, Post(call.apiName, Prepare(call)));
  }
}

engine::WebCall WebApiManager::Prepare(const BufferData& call) {
  engine::WebCall message;
  message.headers = {{"Cookie", cookie.ToString()},
                     {"Accept-Language", pqLocalization::Locale() + ";q=1,en;q=0.9,ja;q=0.8"}};
  if (Configure::GetBool("WebApiManager.UseAes", true)) {
    message.headers.emplace_back("Content-Type", WebAPIEncDec::kContentType);
    // Every encrypted message takes a new number, repeats included, so call this once per message
    // sent. The call's own data stays unchanged for the next attempt.
    message.body = WebAPIEncDec::Encrypt(call.data, sequence++);
  } else {
    message.headers.emplace_back("Content-Type", "application/json; charset=utf-8");
    message.body = call.data;
  }
  return message;
}

// Null stands for every kind of failure, and the callers go by that alone.
std::shared_ptr<Json> WebApiManager::ReadAnswer(const BufferData& call,
                                                const WebRequest& transfer) {
  std::string error = transfer.Error();
  if (error.empty()) {
    // Done before the body is read, so the cookies are kept even if the body turns out unreadable.
    cookie.ParseResponseHeader(transfer.Headers());
    const bool isEnciphered = transfer.Header("CONTENT-TYPE") == WebAPIEncDec::kContentType;
    try {
      Json answer =
          ReadJson(isEnciphered ? WebAPIEncDec::Decrypt(transfer.Body()) : transfer.Body());
      if (answer.is_object()) return std::make_shared<Json>(std::move(answer));
      error = "The answer is no JSON object";
    } catch (const engine::Error& unreadable) {
      error = unreadable.what();
    }
  }
  Log::Warning("<b>error " + error + " API:" + call.apiName + "</b>");
  return nullptr;
}

std::string WebApiManager::HelpLine() {
  std::string line = PlayerPrefs::GetString("user_no_text2").value_or("");
  // Hands over the last word: "No 123" gives "123". Without a space, rfind returns npos, which
  // wraps to 0 when 1 is added, so the whole line is taken.
  engine::LuaState::Withhold(line.substr(line.rfind(' ') + 1));
  return line;
}

std::string WebApiManager::WithHelpLine(const std::string& message) {
  const std::string line = HelpLine();
  return line.empty() ? message : message + "\n\n" + line;
}

void WebApiManager::LeaveForMaintenance() {
  const auto& app = engine::Devices::Get().app;
  app->OpenAddress(MAINTENANCE_URL());
  app->Quit();
}

void WebApiManager::ShowMaintenance() {
  const std::string message = pqLang::T(
      "ただいまメンテナンス中です。\n\nお待たせして申し訳ありません。\nメンテナンスが終わるまで\n"
      "しばらくお待ちください。");
  // Not awaited, as MainLoop ends right after; what follows is left to LeaveForMaintenance.
  Tell(StringManager::TextOr("System:PORTAL_INFORMATION", "お知らせ"), WithHelpLine(message),
       "詳細を見る", LeaveForMaintenance);
}
