/*
 * Keeps the chosen locale code and the configured locales in one state, built on first use from
 * the saved preference and the built-in configuration. Every question about the language is
 * answered from it. SetLocale changes the code, saves it, loads that language's embedded table and
 * then runs the resets of two classes that keep texts. Those reset functions live apart from the
 * state, so they outlast Reset.
 */
#include "foundation/locale/pqLocalization.h"

#include <algorithm>
#include <optional>

#include "foundation/ProgramText.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/locale/pqConstant.h"
#include "foundation/locale/pqLang.h"
#include "foundation/store/PlayerPrefs.h"

using MarloxLib::Qs::JsonExtension;
using MarloxLib::Qs::JsonUtil;
using MarloxLib::Qs::PlayerPrefs;

namespace {

using LocaleInfo = pqLocalization::LocaleInfo;
using Locales = OrderedMap<std::string, LocaleInfo>;

// Tables whose rows have one name column per locale.
constexpr std::string_view kNamedRows[] = {"Master.ArmamentTemplate",
                                           "Master.AbilityTemplate",
                                           "Master.PvpGrade",
                                           "Master.Item",
                                           "Master.Trap",
                                           "Master.LoginSheet",
                                           "Master.PvpLeague",
                                           "Master.PvpSoul",
                                           "Master.PvpSkill",
                                           "Master.Enemy",
                                           "Master.VornTemplate",
                                           "Master.StackItemTemplate",
                                           "Master.AreaData",
                                           "Master.EmeraldShopItem"};

// Pairs each key with the member it fills, so that ReadInfo can loop over them. Every key here is
// required in each locale's entry; a text member that is not listed stays empty.
constexpr std::pair<const char*, std::string LocaleInfo::*> kTexts[] = {
    {"DisplayName", &LocaleInfo::DisplayName},
    {"ExtraURL", &LocaleInfo::ExtraURL},
    {"ExtraCfs", &LocaleInfo::ExtraCfs},
    {"StringTableField", &LocaleInfo::StringTableField},
    {"NameTableField", &LocaleInfo::NameTableField},
    {"SerifTableField", &LocaleInfo::SerifTableField},
    {"SpecialTextTableField", &LocaleInfo::SpecialTextTableField},
    {"TitleTableField", &LocaleInfo::TitleTableField},
    {"MessageTableField", &LocaleInfo::MessageTableField},
    {"DescTableField", &LocaleInfo::DescTableField},
    {"Desc2TableField", &LocaleInfo::Desc2TableField},
    {"GameDescTableField", &LocaleInfo::GameDescTableField},
    {"StageTitleTableField", &LocaleInfo::StageTitleTableField},
    {"DungeonDescriptionTableField", &LocaleInfo::DungeonDescriptionTableField},
    {"RewardDescTableField", &LocaleInfo::RewardDescTableField},
    {"Suffix", &LocaleInfo::Suffix},
    {"BannerSuffix", &LocaleInfo::BannerSuffix}};

// A missing key throws, but one whose value is no string, such as null, reads as empty. An entry
// can therefore leave a text out on purpose only by naming it.
std::string ReadText(const Json& entry, const char* name) {
  const Json* value = JsonExtension::Find(entry, name);
  if (!value) throw JsonError("The locale configuration lacks '" + std::string(name) + "'");
  return value->is_string() ? value->get<std::string>() : "";
}

LocaleInfo ReadInfo(const Json& entry) {
  LocaleInfo info;
  for (const auto& [name, text] : kTexts) info.*text = ReadText(entry, name);
  // Only the string "true" counts; a JSON boolean reads as empty text and gives false.
  info.Public = ReadText(entry, "Public") == "true";
  return info;
}

// Adds to what is there and never replaces. Entries before a failing one stay in the map.
void AddLocales(Locales& locales, std::string_view resourcePath) {
  const auto text = ReadProgramText(resourcePath);
  if (!text) throw engine::Error("The locale configuration is missing");
  const Json json = JsonUtil::Deserialize(*text);
  if (!json.is_object()) throw JsonError("The locale configuration is no JSON object");
  for (const auto& [code, entry] : json.items()) {
    if (!locales.emplace(code, ReadInfo(entry)).second) {
      throw engine::Error("The locale '" + code + "' is configured twice");
    }
  }
}

struct State {
  // Runs after both members are initialised. If it throws, `loaded` stays empty and the next call
  // tries again.
  State() { AddLocales(available, "Translate/pqLocaleConfig"); }

  std::string locale = PlayerPrefs::GetString(pqConstant::PrefLocale, "");
  Locales available;
};

std::optional<State> loaded;

// Takes no lock, so the first call must be over before loader threads read the locale.
State& Current() {
  if (!loaded) loaded.emplace();
  return *loaded;
}

// Built at first use, so that classes can register even while static objects are still being
// initialised.
OrderedMap<std::string, std::function<void()>>& Resets() {
  static OrderedMap<std::string, std::function<void()>> resets;
  return resets;
}

}  // namespace

const std::string& pqLocalization::Locale() { return Current().locale; }
const Locales& pqLocalization::AvailableLocale() { return Current().available; }
bool pqLocalization::IsValidLocale() { return AvailableLocale().contains(Locale()); }
bool pqLocalization::SkipHyphenation() { return Locale() == pqConstant::LocaleEN; }

// There is no fallback: an empty or unknown code throws. The reference points into the state and
// ends with Reset.
const LocaleInfo& pqLocalization::CurrentLocaleInfo() {
  const auto found = AvailableLocale().find(Locale());
  if (found != AvailableLocale().end()) return found->second;
  throw engine::Error("There is no locale '" + Locale() + "'");
}

// The code is not checked against the configured locales. An unknown one is stored and saved too,
// and CurrentLocaleInfo throws from then on.
void pqLocalization::SetLocale(const std::string& code) {
  Current().locale = code;
  PlayerPrefs::SetString(pqConstant::PrefLocale, code);
  pqLang::LoadEmbedTable(code);
  // Comes after the new code and table are in place, so that a reset function which asks for the
  // locale gets the new one.
  ResetClass("SortOption");
  ResetClass("TavrolinUtil");
}

// Only the listed tables need a valid locale; for others the answer is empty without looking one
// up. The view points into the locale's entry, so it must not be kept past Reset.
std::string_view pqLocalization::GetNameField(std::string_view rowType) {
  const bool named = std::ranges::find(kNamedRows, rowType) != std::end(kNamedRows);
  return named ? std::string_view(CurrentLocaleInfo().NameTableField) : std::string_view();
}

// A second registration under the same name replaces the first.
void pqLocalization::SetReset(std::string_view className, std::function<void()> reset) {
  Resets()[std::string(className)] = std::move(reset);
}

void pqLocalization::ResetClass(std::string_view className) {
  const auto found = Resets().find(className);
  if (found != Resets().end()) found->second();
}

// The built-in locales are loaded first if need be, so a code that they already have throws here.
void pqLocalization::LoadConfig(std::string_view resourcePath) {
  AddLocales(Current().available, resourcePath);
}

// Also drops the locales that LoadConfig added. The next access reads the preference and the
// built-in configuration again.
void pqLocalization::Reset() { loaded.reset(); }
