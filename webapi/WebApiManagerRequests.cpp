// What callers ask for, and what the answer does before they get it.

#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/json/JsonReader.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/json/JsonValue.h"
#include "foundation/locale/pqLang.h"
#include "foundation/ports/PlayerAccount.h"
#include "foundation/ports/SceneFlow.h"
#include "foundation/ports/ScriptHooks.h"
#include "foundation/random/Guid.h"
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

}  // namespace

struct WebApiManager::Call {
  std::string apiName;
  Json body;
  Answer onSuccess;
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
    Request(name, *body, [to](const Json& answer) {
      to.Next(answer);
      to.Complete();
    });
  });
}

Stream<Json> WebApiManager::RequestL(std::string_view apiname, const Json& request) {
  return Request(apiname, request);
}

Stream<std::string> WebApiManager::RequestStrL(std::string_view apiname, std::string_view request) {
  engine::Log::Write(ForLog(std::string(request)));
  return Request(apiname, ReadJson(request)).Map([](const Json& answer) { return answer.dump(2); });
}

void WebApiManager::SendLog(std::string_view message, const Json& json) {
  if (!Port<PlayerAccount>::Get().IsReady()) return;
  Request("query/log", {{"message", message}, {"json", json}}, [](const Json&) {});
}

RoutineHandle WebApiManager::Send(std::shared_ptr<const Call> call) {
  WebApiManager* client = Instance();
  return client->StartRoutine(client->RequestRoutine(std::move(call)));
}

engine::Routine WebApiManager::RequestRoutine(std::shared_ptr<const Call> call) {
  if (state_ == WebApiState::LOGINED) NetworkingDialog::Instance().Open();
  while (Port<SceneFlow>::Get().IsChanging()) co_await engine::NextFrame();

  const bool hasSlash = call->apiName.starts_with('/');
  auto answered = std::make_shared<bool>(false);
  const auto handle = [call, answered](const std::shared_ptr<Json>& answer) {
    *answered = true;
    NetworkingDialog::CloseAny();
    if (answer->contains("error")) {
      HandleError(call, *answer);
    } else {
      HandleSuccess(*call, answer);
    }
  };
  requestQueue.push_back({call->apiName.substr(hasSlash), JsonUtil::Serialize(call->body), handle});
  while (!*answered) co_await engine::NextFrame();
}

// The dialog is all that comes of an error: the caller is not told.
void WebApiManager::HandleError(const std::shared_ptr<const Call>& call, const Json& answer) {
  const std::string error = TextMember(answer, "error");
  const std::string message = TextMember(answer, "message");
  const std::string lost = pqLang::T("通信エラー");
  const auto reboot = [](int) { Port<SceneFlow>::Get().Reboot(); };
  CommonDialog& dialog = CommonDialog::Instance();

  if (error == "maintenance") {
    dialog.Open(
        lost, WithHelpLine(message), [](int) { LeaveForMaintenance(); }, "アプリを終了");
  } else if (error == "consistency") {
    dialog.Open(lost, message, reboot, "タイトルに戻る");
  } else if (error == "retry") {
    dialog.Open(
        lost, message, [call](int) { Send(call); }, "リトライする");
  } else if (error == "require_relogin") {
    dialog.Open(lost, message, reboot, "再ログインする");
  } else if (error == "show_dialog") {
    ShowServerDialog(message, answer);
  } else {
    dialog.Open(StringManager::TextOr("System:NETWORK_ERROR", "通信エラー"), message, {},
                StringManager::TextOr("System:CLOSE", "閉じる"));
  }
}

void WebApiManager::ShowServerDialog(std::string_view message, const Json& answer) {
  const std::string code = "System:" + AsciiUpper(message);
  std::vector<engine::Value> arguments;
  for (const Json& argument : JsonExtension::GetOrDefault(answer, "args", Json{0})) {
    arguments.emplace_back(argument);
  }
  std::string title = StringManager::GetString(code + "_TITLE");
  if (title.empty()) title = StringManager::TextOr("System:ERROR", "エラー");
  CommonDialog::Instance().Open(title, StringManager::T(code, arguments), {}, "閉じる");
}

void WebApiManager::HandleSuccess(const Call& call, const std::shared_ptr<Json>& answer) {
  if (const Json* push = JsonExtension::Find(*answer, "__push__")) ProcessServerPush(*push);
  // The hook may change the answer before the caller gets it.
  Port<ScriptHooks>::Get().ExecuteSafe("Hooks.OnRequest", {call.apiName, call.body, answer});
  call.onSuccess(*answer);
}
