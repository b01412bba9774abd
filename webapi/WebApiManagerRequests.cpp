// What callers ask for, and what the answer does before they get it.

#include "engine/frame/Callback.h"
#include "engine/frame/Frame.h"
#include "engine/frame/Schedule.h"
#include "engine/script/LuaState.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/json/JsonReader.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/json/JsonValue.h"
#include "foundation/locale/pqLang.h"
#include "foundation/ports/SceneFlow.h"
#include "foundation/ports/ScriptHooks.h"
#include "foundation/random/Guid.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/StringManager.h"
#include "services/dialogs/CommonDialog.h"
#include "webapi/NetworkingDialog.h"
#include "webapi/WebApiManager.h"

using engine::RoutineHandle;
using engine::Stream;
using MarloxLib::Qs::JsonExtension;
using MarloxLib::Qs::JsonUtil;

namespace {

std::string TextMember(const Json& answer, std::string_view name) {
  const Json* member = JsonExtension::Find(answer, name);
  return member && member->is_string() ? member->get<std::string>() : "";
}

void Complete(Json& body) {
  if (body.is_null()) body = Json::object();
  if (!body.contains("transaction_uuid")) body["transaction_uuid"] = NewGuid();
  if (Configure::GetBool("Dev")) {
    DateTime now = DateTime::UtcNow();
    now.ticks -= now.ticks % DateTime::kTicksPerSecond;
    body["time_travel"] = now.ToString();
  }
  if (Configure::GetBool("WebApiManager.DryRun")) body["dryrun"] = true;
}

// The title asks before it takes up a run: else one whose end the server cannot read would lead
// here again and again. On a full disk he must get there, too: the start tells him to make room.
void ReturnToTitle() {
  MarloxLib::Qs::PlayerPrefs::SetBool("is_auto_load", true);
  MarloxLib::Qs::PlayerPrefs::TryFlush();
  Port<SceneFlow>::Get().Reboot();
}

struct Button {
  std::string caption;
  std::function<void()> pressed;
};

engine::Routine ShowUntilPressed(std::string title, std::string message, Button button,
                                 std::optional<Button> other) {
  const auto isPressed = std::make_shared<bool>(false);
  while (!*isPressed) {
    // A dialog that has replaced this one is shown as well, so this one waits for its turn again.
    if (!CommonDialog::IsShown()) {
      const auto answer = [=](int place) {
        *isPressed = true;
        // A script can give the answer of a button that is not there.
        const Button& taken = place > 0 && other ? *other : button;
        if (taken.pressed) taken.pressed();
      };
      CommonDialog& dialog = CommonDialog::Instance();
      other ? dialog.Open2(title, message, answer, button.caption, other->caption)
            : dialog.Open(title, message, answer, button.caption);
    }
    co_await engine::NextFrame();
  }
}

}  // namespace

struct WebApiManager::Call {
  std::string apiName;
  Json body;
  Answer onSuccess;
  std::function<void()> onEnd = [] {};  // after that, or in its place
  bool isDemand = false;
};

RoutineHandle WebApiManager::Request(std::string_view apiname, Json& request, Answer onSuccess) {
  Complete(request);
  return Send(
      std::make_shared<const Call>(Call{std::string(apiname), request, std::move(onSuccess)}));
}

Stream<Json> WebApiManager::Request(std::string_view apiname, const Json& request) {
  // All subscriptions send the same transaction.
  auto body = std::make_shared<Json>(request);
  return Stream<Json>::From([name = std::string(apiname), body](const engine::Observer<Json>& to) {
    Complete(*body);
    Send(std::make_shared<const Call>(
        Call{name, *body, [to](const Json& answer) { to.Next(answer); }, [to] { to.Complete(); }}));
  });
}

Stream<engine::Unit> WebApiManager::Demand(std::string_view apiname, const Json& request,
                                           Answer take) {
  auto body = std::make_shared<Json>(request);
  return Stream<engine::Unit>::From(
      [name = std::string(apiname), body, take](const engine::Observer<engine::Unit>& to) {
        Complete(*body);
        SendUntilTaken(name, *body, take, to);
      });
}

void WebApiManager::SendUntilTaken(const std::string& apiName, const Json& body, const Answer& take,
                                   const engine::Observer<engine::Unit>& to) {
  const auto isUnread = std::make_shared<bool>(false);
  const auto read = [=](const Json& answer) {
    *isUnread = !engine::Guarded(apiName, nullptr, [&] { take(answer); });
    if (!*isUnread) return to.Next(engine::Unit());
    // It may never get better, and the title knows what the account has.
    const auto repeat = [=, client = engine::Ref(Instance())] {
      if (client) SendUntilTaken(apiName, body, take, to);
    };
    Instance()->StartRoutine(
        ShowUntilPressed(pqLang::T("通信エラー"), pqLang::T("データを読みこめませんでした。"),
                         {"リトライする", repeat}, Button{"タイトルに戻る", ReturnToTitle}));
  };
  const auto end = [=] {
    if (!*isUnread) to.Complete();
  };
  Send(std::make_shared<const Call>(Call{apiName, body, read, end, true}));
}

Stream<std::string> WebApiManager::RequestStrL(std::string_view apiname, std::string_view request) {
  engine::Log::Write(apiname);  // never the body: it may hold what opens the account
  return Request(apiname, ReadJson(request)).Map([](const Json& answer) { return answer.dump(2); });
}

void WebApiManager::SendLog(std::string_view message, const Json& json) {
  if (state_ != WebApiState::LOGINED) return;
  Request("query/log", {{"message", message}, {"json", json}}, [](const Json&) {});
}

RoutineHandle WebApiManager::Send(std::shared_ptr<const Call> call) {
  WebApiManager* client = Instance();
  std::erase(client->openCalls_, call);  // it may be sent for a second time
  client->openCalls_.push_back(call);
  return client->StartRoutine(client->RequestRoutine(std::move(call)));
}

void WebApiManager::End(const std::shared_ptr<const Call>& call) {
  if (std::erase(openCalls_, call) > 0) call->onEnd();
}

// The callers hear of it when the scene has gone, so that what they do next starts in the new one.
void WebApiManager::OnDestroy() {
  for (const auto& call : std::exchange(openCalls_, {}))
    engine::Schedule::CallUnscaled(0, call->onEnd);
  ScnAutoSingleton::OnDestroy();
}

engine::Routine WebApiManager::RequestRoutine(std::shared_ptr<const Call> call) {
  const auto block = [] {
    if (state_ == WebApiState::LOGINED) NetworkingDialog::Instance().Open();
  };
  block();
  // Its ring shows a moment after the call is sent, not while the new scene opens.
  while (Port<SceneFlow>::Get().IsChanging()) {
    co_await engine::NextFrame();
    block();
  }

  const bool hasSlash = call->apiName.starts_with('/');
  auto answered = std::make_shared<bool>(false);
  const auto handle = [this, call, answered](const std::shared_ptr<Json>& answer) {
    *answered = true;
    NetworkingDialog::CloseAny();
    if (answer && answer->contains("error")) return HandleError(call, *answer);
    if (answer) engine::Guarded(call->apiName, &Owner(), [&] { HandleSuccess(*call, answer); });
    End(call);
  };
  requestQueue.push_back(
      {call->apiName.substr(hasSlash), JsonUtil::Serialize(call->body), handle, call->isDemand});
  if (engine::Frame::IsQuitting()) SendLast();
  while (!*answered) co_await engine::NextFrame();
}

// Where the button leads out of the scene, the call ends with that.
void WebApiManager::HandleError(const std::shared_ptr<const Call>& call, const Json& answer) {
  const std::string error = TextMember(answer, "error");
  const std::string message = TextMember(answer, "message");
  const std::string lost = pqLang::T("通信エラー");
  const auto reboot = [] { Port<SceneFlow>::Get().Reboot(); };
  const auto end = [this, call] { End(call); };

  if (error == "maintenance") {
    Tell(lost, WithHelpLine(message), "アプリを終了", LeaveForMaintenance);
  } else if (error == "consistency") {
    Tell(lost, message, "タイトルに戻る", ReturnToTitle);
  } else if (error == "retry") {
    Tell(lost, message, "リトライする", [call] { Send(call); });
  } else if (error == "require_relogin") {
    Tell(lost, message, "再ログインする", reboot);
  } else if (error == "show_dialog") {
    ShowServerDialog(message, answer, end);
  } else {
    Tell(StringManager::TextOr("System:NETWORK_ERROR", "通信エラー"), message,
         StringManager::TextOr("System:CLOSE", "閉じる"), end);
  }
}

void WebApiManager::ShowServerDialog(std::string_view message, const Json& answer,
                                     std::function<void()> closed) {
  const std::string code = "System:" + AsciiUpper(message);
  std::vector<engine::Value> arguments;
  const Json* given = JsonExtension::Find(answer, "args");
  for (const Json& argument : given ? *given : Json{0}) arguments.emplace_back(argument);
  std::string title = StringManager::GetString(code + "_TITLE");
  if (title.empty()) title = StringManager::TextOr("System:ERROR", "エラー");
  Tell(title, StringManager::T(code, arguments), "閉じる", std::move(closed));
}

RoutineHandle WebApiManager::Tell(std::string title, std::string message, std::string button,
                                  std::function<void()> pressed) {
  if (pressed)
    pressed = [client = engine::Ref(this), pressed] {
      if (client) pressed();
    };
  return StartRoutine(ShowUntilPressed(std::move(title), std::move(message),
                                       {std::move(button), std::move(pressed)}, std::nullopt));
}

void WebApiManager::HandleSuccess(const Call& call, const std::shared_ptr<Json>& answer) {
  if (const Json* push = JsonExtension::Find(*answer, "__push__"); push && push->is_object()) {
    engine::Guarded("news of the game server", nullptr, [push] { ProcessServerPush(*push); });
  }
  // By these somebody else could be taken for the player.
  for (const char* secret : {"secret_code", "moving_code"}) {
    engine::LuaState::Withhold(TextMember(*answer, secret));
  }
  // The hook may change the answer before the caller gets it.
  Json body = call.body;
  body.erase("device_id");
  Port<ScriptHooks>::Get().ExecuteSafe("Hooks.OnRequest", {call.apiName, std::move(body), answer});
  call.onSuccess(*answer);
}
