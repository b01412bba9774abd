/*
 * Gives scripts static access to address interpolation and to the current locale's settings, once
 * Register has made both operations known.
 */
#include "webapi/pqLua.h"

#include "engine/object/Registry.h"
#include "foundation/locale/pqLocalization.h"
#include "webapi/Hack.h"

std::string pqLua::InterpolateURL(const std::string& url) {
  return Pelquin::Hack::InterpolateURL(url);
}

OrderedMap<std::string, std::string> pqLua::GetLocaleConfig() {
  const auto& info = pqLocalization::CurrentLocaleInfo();
  // The map holds only strings, so scripts have to compare Public with the word "True"; "False" is
  // a text too.
  return {{"Locale", pqLocalization::Locale()},       {"Suffix", info.Suffix},
          {"BannerSuffix", info.BannerSuffix},        {"ExtraURL", info.ExtraURL},
          {"Public", info.Public ? "True" : "False"}, {"DisplayName", info.DisplayName}};
}

void pqLua::Register() {
  engine::Registry::Class<pqLua>("pqLua")
      .ForScripts()
      .Operations<&InterpolateURL, &GetLocaleConfig>();
}
