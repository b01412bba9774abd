/*
 * Prepares an address for opening: the login is masked, a script may rewrite the address, the
 * placeholders are filled in, and the login returns last if the origin is unchanged.
 */
#include "webapi/Hack.h"

#include "foundation/Configure.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/text/Text.h"
#include "foundation/text/Uri.h"
#include "scripting/host/ScriptMachine.h"
#include "webapi/WebApiManager.h"

namespace Pelquin {

std::string Hack::InterpolateURL(std::string url) {
  // The device id is the login: scripts do not see it, and it does not follow them to another host.
  const std::string login = "device_id=" + PercentEncoded(WebApiManager::DeviceId());
  constexpr std::string_view kHiddenLogin = "device_id=hidden";
  const std::string given = url;
  // With an empty id the search text would be just "device_id=", which matches the parameter
  // whatever its value.
  const bool hasLogin = !WebApiManager::DeviceId().empty() && url.find(login) != url.npos;
  if (hasLogin) ReplaceAll(url, login, kHiddenLogin);

  const std::string& locale = pqLocalization::Locale();
  const std::string_view patch = Configure::Get("Pelquin.PatchURL", "pqPatchURL");
  if (ScriptMachine* scripts = ScriptMachine::Instance()) {
    const engine::Value patched = scripts->Execute(patch, {url, locale});
    const auto* text = std::get_if<std::string>(&patched.content);
    // A result that is empty or no string leaves the address as it was.
    if (text && !text->empty()) url = *text;
  }
  const auto& info = pqLocalization::CurrentLocaleInfo();
  ReplaceAll(url, Configure::Get("Pelquin.UrlInjectLocale", "${locale}"), locale);
  ReplaceAll(url, Configure::Get("Pelquin.UrlInjectExtra", "${extra_url}"), info.ExtraURL);
  ReplaceAll(url, Configure::Get("Pelquin.UrlInjectSuffix", "${suffix}"), info.BannerSuffix);
  // Compared after all replacements, as each may change the host. On another origin
  // "device_id=hidden" stays in the address.
  if (hasLogin && Uri(url).HasOriginOf(given)) ReplaceAll(url, kHiddenLogin, login);
  return url;
}

}  // namespace Pelquin
