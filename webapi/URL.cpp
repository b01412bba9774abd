/*
 * Builds page addresses from the settings and from the server in use. They are put together anew
 * at each call, so a changed setting shows at once.
 */
#include "webapi/URL.h"

#include "engine/object/Registry.h"
#include "foundation/Configure.h"
#include "foundation/DebugBuild.h"
#include "foundation/text/Uri.h"
#include "webapi/WebApiManager.h"

namespace Pelquin {

namespace {

// A missing setting gives an empty text, not an error.
std::string Setting(std::string_view key) { return std::string(Configure::Get(key, "")); }

}  // namespace

std::string URL::DefaultWebAPI() { return Setting("Url.DefaultWebApi"); }
std::string URL::HomePage() { return Setting("Url.HomePage"); }
std::string URL::HostList() { return Setting("Url.HostList"); }
std::string URL::WebViewBase() { return Setting("Url.Webview"); }

std::string URL::WebView_BuyOST() {
  // Without a setting of its own, the page is "app_info" below the home page.
  return std::string(Configure::Get("Shop.UrlBuySoundtrack", HomePage() + "app_info"));
}

std::string URL::WebView_Exchange(int32_t exchange_id) {
  return WebApiManager::WEBAPI_URL() + "/exchange/list/" + std::to_string(exchange_id) +
         "/?device_id=" + PercentEncoded(WebApiManager::DeviceId());
}

bool URL::IsProductionServer() {
  const std::string& address = WebApiManager::WEBAPI_URL();
  return !kDebugBuild && address != Setting("Url.ProductionWebApi") &&
         address != Setting("Url.DevelopmentWebApi");
}

}  // namespace Pelquin
