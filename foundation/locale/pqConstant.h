/*
 * Fixes the spelling of the locale codes; pqLang compares LocaleJP with the locale under which it
 * looks up translations.
 */
#pragma once

struct pqConstant {
  static constexpr const char* LocaleJP = "jp";
  static constexpr const char* LocaleEN = "en";
  static constexpr const char* LocaleTW = "zh-tw";
  static constexpr const char* LocaleHK = "zh-hk";
  static constexpr const char* LocaleCN = "zh-cn";

  static constexpr const char* PrefLocale = "Pelquin.Locale";  // the preference with the choice
};
