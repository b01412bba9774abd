/*
 * Finds out which game server to use and points the web API at it. FetchServers requests the file
 * and has Problem read it into Customize; Show then makes a button for each entry of
 * ServerSettings, and Choose writes the chosen entry into Configure and WebApiManager.
 * WaitForDialog links the panel to the start-up routine, which goes on when it turns false.
 */
#include "startup/boot/pqServerDialog.h"

#include <optional>

#include "engine/device/Devices.h"
#include "engine/frame/Callback.h"
#include "engine/scene/Scenes.h"
#include "engine/system/Log.h"
#include "engine/web/WebRequest.h"
#include "foundation/Configure.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/locale/pqLang.h"
#include "services/developer/DebugPanel.h"
#include "services/dialogs/CommonDialog.h"
#include "startup/boot/InitializeManager.h"
#include "startup/boot/PrivateOrNone.h"
#include "webapi/WebApiManager.h"

using MarloxLib::Qs::JsonExtension;
using Pelquin::Customize;

namespace {

// What the player is told when the list is of no use; none when it is.
std::optional<std::string> Problem(const engine::WebRequest& request) {
  if (!request.Error().empty()) {
    engine::Log::Error("The server list did not come: " + request.Error());
    return "サーバーとの通信に\n失敗しました。\n\nリトライしますか？";
  }
  // A body that cannot be read counts as having no servers, not as a failed connection, so the
  // player gets the other message.
  const bool isRead =
      engine::Guarded("server list", nullptr, [&] { Customize::ReadServerList(request.Body()); });
  if (isRead) return std::nullopt;
  return "ただいま接続できるサーバーが\nありません。\n\nしばらくしてから\nもう一度お試しください。";
}

std::string TextOf(const Json& value) {
  // Configure takes text only, so lists and objects are passed on as JSON: [1,2] under the key "a"
  // ends up as "a=[1,2]".
  return value.is_structured() ? value.dump()
                               : MarloxLib::Qs::JsonUtil::Deserialize<std::string>(value);
}

}  // namespace

std::string InitializeManager::HOST_SETTINGS_URI() {
  const bool isDebug = engine::Devices::Get().app->IsDebugBuild();
  return std::string(Configure::Get(isDebug ? "Url.HostSettingsDebug" : "Url.HostSettings", ""));
}

std::string InitializeManager::HOST_SETTINGS_FILE() {
  // No slash is put in between, so the configured folder must end with one. Version 1.2 gives
  // "android-1.2.json".
  return PrivateOrNone(HOST_SETTINGS_URI()) + "android-" +
         std::string(Configure::Get("Version", "")) + ".json";
}

engine::Routine pqServerDialog::FetchServers() {
  for (;;) {
    // Made anew in each round, so a retry really asks the server again.
    const auto request = engine::WebRequest::Get(InitializeManager::HOST_SETTINGS_FILE());
    co_await engine::Until([&] { return request.IsDone(); });
    const std::optional<std::string> problem = Problem(request);
    if (!problem) co_return;

    co_await CommonDialog::Instance().YieldOpen(pqLang::T("通信エラー"), pqLang::T(*problem),
                                                "リトライする");
  }
}

void pqServerDialog::Show() {
  // Set before anything can close the panel. With a single server, Click(0) below already leads to
  // Close, and setting the flag after that would leave the start waiting forever.
  WaitForDialog = true;
  DebugPanel& panel = DebugPanel::Create("Select Server", engine::Scenes::Find("Camera"));
  panel.RequireChoice();
  panel.OnClose = [] { WaitForDialog = false; };
  for (const Customize::ServerSetting& server : Customize::ServerSettings) {
    panel.AddButton(JsonExtension::Get<std::string>(server.Attributes, "name"),
                    [server, panel = engine::Ref(&panel)] {
                      // The choice comes before the closing, because closing lets the start go on,
                      // and that needs the addresses.
                      Choose(server);
                      panel->Close();
                    });
  }
  if (Customize::ServerSettings.size() == 1) panel.Click(0);
}

void pqServerDialog::Choose(const Customize::ServerSetting& server) {
  const auto webApi = JsonExtension::Get<std::string>(server.Attributes, "webapiURL");
  const auto webView = JsonExtension::Get<std::string>(server.Attributes, "webviewURL");
  Configure::Parse("Url.WebApi=" + webApi);
  Configure::Parse("Url.Webview=" + webView);
  WebApiManager::WEBAPI_URL() = webApi;
  WebApiManager::WEBVIEW_URL() = webView;
  const Json* settings = JsonExtension::Find(server.Attributes, "configure");
  // A server without settings of its own changes the two addresses and nothing else.
  if (!settings || !settings->is_object()) return;
  for (const auto& [key, value] : settings->items()) Configure::Parse(key + "=" + TextOf(value));
}
