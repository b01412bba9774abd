#include "webapi/Hack.h"

#include "foundation/Configure.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/text/Text.h"
#include "scripting/host/ScriptMachine.h"

namespace Pelquin {

std::string Hack::InterpolateURL(std::string url) {
  const std::string& locale = pqLocalization::Locale();
  const std::string_view patch = Configure::Get("Pelquin.PatchURL", "pqPatchURL");
  if (ScriptMachine* scripts = ScriptMachine::Instance()) {
    const engine::Value patched = scripts->Execute(patch, {url, locale});
    const auto* text = std::get_if<std::string>(&patched.content);
    if (text && !text->empty()) url = *text;
  }
  const auto& info = pqLocalization::CurrentLocaleInfo();
  ReplaceAll(url, Configure::Get("Pelquin.UrlInjectLocale", "${locale}"), locale);
  ReplaceAll(url, Configure::Get("Pelquin.UrlInjectExtra", "${extra_url}"), info.ExtraURL);
  ReplaceAll(url, Configure::Get("Pelquin.UrlInjectSuffix", "${suffix}"), info.BannerSuffix);
  return url;
}

}  // namespace Pelquin
