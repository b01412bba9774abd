#include "webapi/WebApiManager.h"

#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/json/JsonValue.h"
#include "foundation/ports/PlayerAccount.h"
#include "foundation/random/Guid.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/store/SystemPrefs.h"
#include "foundation/text/Text.h"
#include "services/ports/HomeController.h"
#include "webapi/URL.h"

using engine::Registry;
using MarloxLib::Qs::PlayerPrefs;
using MarloxLib::Qs::SystemPrefs;
using Pelquin::URL;

void WebApiManager::Reset() {
  webApiUrl_ = Configure::Get("Url.WebApi", URL::DefaultWebAPI());
  webViewUrl_ = Configure::Get("Url.Webview", URL::HomePage());
  isUseNetwork_ = true;
  isRedirect_ = false;
  deviceId_.clear();
  sequence = 0;
  Clear();
  if (!Configure::GetBool("WebApiManager.UseAes", true)) {
    engine::Log::Warning("WebApiManager initialized with UseAes=false!");
  }
}

std::string WebApiManager::MAINTENANCE_URL() { return URL::WebView_Maintenace(); }

void WebApiManager::Clear() {
  login_.Stop();
  state_ = WebApiState::NONE;
  cookie.Clear();
  Port<PlayerAccount>::Get().Clear();
}

// The loop comes first: without it all calls would wait for ever, and a full disk is enough to stop
// what follows.
void WebApiManager::OnAwake() {
  loop_ = StartRoutine(MainLoop());
  ReconcileDeviceId();
}

// The id is kept in two files, so that neither a damaged one nor emptied preferences cost the
// player the account.
void WebApiManager::ReconcileDeviceId() {
  constexpr const char* kKey = "DeviceId";
  const std::string preferred = PlayerPrefs::GetString(kKey).value_or("");
  const std::string stored = SystemPrefs::DeviceId();
  deviceId_ = !preferred.empty() ? preferred : !stored.empty() ? stored : NewGuid();
  if (deviceId_ != stored) SystemPrefs::SetDeviceId(deviceId_);
  if (deviceId_ != preferred) {
    PlayerPrefs::SetString(kKey, deviceId_);
    PlayerPrefs::Flush();
  }
  if (const auto fixed = Configure::Get("brenik.FixDeviceId")) deviceId_ = *fixed;
}

void WebApiManager::ProcessServerPush(const Json& data) {
  const bool changesHome = Port<PlayerAccount>::Get().TakePush(data);
  HomeController* home = Port<HomeController>::Find();
  if (changesHome && home) home->updateStaminaInfo(true);
}

namespace {

using Text = std::string_view;

// Only the player moves an account to another device, or another account to this one.
Text Open(Text name) {
  if (PercentDecoded(name).find("user_moving") == std::string::npos) return name;
  throw engine::Error("this call is not for scripts");
}

// The forms that scripts call: they cannot wait for a handle. The body is the script's own, or
// none.
void RequestAndCall(Text name, Json* body, WebApiManager::Answer onSuccess) {
  Json empty;
  WebApiManager::Request(Open(name), body ? *body : empty, std::move(onSuccess));
}
engine::Stream<Json> Request(Text name, const Json& body) {
  return WebApiManager::Request(Open(name), body);
}
engine::Stream<std::string> RequestStrL(Text name, Text body) {
  return WebApiManager::RequestStrL(Open(name), body);
}
void Login() { WebApiManager::Login(); }
void LoginAndCall(std::function<void()> onSuccess) { WebApiManager::Login(std::move(onSuccess)); }
void GetAll() { WebApiManager::GetAll(); }
void GetAllAndCall(std::function<void()> onSuccess) { WebApiManager::GetAll(std::move(onSuccess)); }

}  // namespace

// The device id is the login: scripts neither see it nor say where it goes.
void WebApiManager::Register() {
  Registry::Enumeration<WebApiState>("WebApiState")
      .ForScripts()
      .Entry("NONE", WebApiState::NONE)
      .Entry("LOGINING", WebApiState::LOGINING)
      .Entry("LOGINED", WebApiState::LOGINED);
  Registry::Class<WebApiManager, engine::Component>("WebApiManager")
      .ForScripts()
      .Field("WEBAPI_URL", &std::as_const(webApiUrl_))
      .Field("WEBVIEW_URL", &std::as_const(webViewUrl_))
      .Field("IsUseNetwork", &isUseNetwork_)
      .Field("IsRedirect", &isRedirect_)
      .Property<&MAINTENANCE_URL>("MAINTENANCE_URL")
      .Property<&State>("State")
      .Operation<&RequestAndCall>("Request")
      .Operation<&::Request>("Request")
      .Operation<&::Request>("RequestL")
      .Operations<&::RequestStrL, &::Login>()
      .Operation<&LoginAndCall>("Login")
      .Operations<&::GetAll>()
      .Operation<&GetAllAndCall>("GetAll")
      .Operations<&SendLog, &GetInstance, &Clear>();
}
