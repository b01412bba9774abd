/*
 * Exercises the choice of a language and the translation of texts through real files in the
 * program's Translate folder. The fixture writes a configuration with two locales and resets the
 * static stores, so each test starts like a fresh launch. A chosen locale selects a column of the
 * translation files, and pqLang merges those columns into one table once it is enabled. Because
 * this state is static, the fixture's destructor switches translation off again.
 */
#include <gmock/gmock.h>

#include "engine/system/Error.h"
#include "engine/system/Files.h"
#include "foundation/json/Json.h"
#include "foundation/locale/pqHelper.h"
#include "foundation/locale/pqLang.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/ports/ContentTexts.h"
#include "foundation/store/DataPrefs.h"
#include "foundation/store/PlayerPrefs.h"
#include "tests/foundation/TestSecrets.h"
#include "tests/support/LogLines.h"

namespace {

using engine::Files;
using MarloxLib::Qs::DataPrefs;
using MarloxLib::Qs::PlayerPrefs;
using testing::ElementsAre;
using testing::Pair;

class LocaleTest : public testing::Test {
 protected:
  LocaleTest() {
    UseTestSecrets();
    Files::SetFolders(Files::PersistentFolder(), Files::CacheFolder(), Files::PersistentFolder());
    // Public is a text, not a boolean: "true" stands for jp, while the "yes" of en is read as
    // false, which KeepsThePlayersChoice checks.
    Write("pqLocaleConfig", Json{{"jp", Locale("", "true")}, {"en", Locale("En", "yes")}}.dump());
    Restart();
  }
  ~LocaleTest() override { pqLang::Enable(false); }

  // Drops what the stores hold in memory, as if the program had been started again. Only what was
  // flushed to disk before can come back, hence the PlayerPrefs::Flush ahead of the call in
  // KeepsThePlayersChoice.
  static void Restart() {
    PlayerPrefs::Reset();
    DataPrefs::Reset();
    pqLocalization::Reset();
  }

  // Builds a complete entry whose values are their own keys plus the suffix, so a test can tell
  // from a value which field and locale it came from: DescTableField of en becomes
  // "DescTableFieldEn". NameTableField is the exception and gives "NameEn".
  static Json Locale(const std::string& suffix, const char* isPublic) {
    Json entry = {{"Public", isPublic}, {"Suffix", suffix}, {"NameTableField", "Name" + suffix}};
    for (const char* name :
         {"DisplayName", "ExtraURL", "ExtraCfs", "StringTableField", "SerifTableField",
          "SpecialTextTableField", "TitleTableField", "MessageTableField", "DescTableField",
          "Desc2TableField", "GameDescTableField", "StageTitleTableField",
          "DungeonDescriptionTableField", "RewardDescTableField", "BannerSuffix"}) {
      entry[name] = name + suffix;
    }
    return entry;
  }

  static void Write(const std::string& name, const std::string& text) {
    Files::Write(Files::ProgramFolder() / "Translate" / (name + ".txt"), text);
  }
};

TEST_F(LocaleTest, KeepsThePlayersChoice) {
  EXPECT_EQ(pqLocalization::Locale(), "");
  EXPECT_FALSE(pqLocalization::IsValidLocale());
  EXPECT_THROW(pqLocalization::CurrentLocaleInfo(), engine::Error);

  int resets = 0;
  // The callback runs at each SetLocale, even when the locale stays the same, so two calls count
  // 2. It refers to a local counter, so an empty callback is set under the same name before the
  // test ends.
  pqLocalization::SetReset("SortOption", [&] { ++resets; });
  pqLocalization::SetLocale("en");
  pqLocalization::SetLocale("en");
  pqLocalization::SetReset("SortOption", [] {});
  EXPECT_EQ(resets, 2);
  EXPECT_TRUE(pqLocalization::SkipHyphenation());
  PlayerPrefs::Flush();
  Restart();
  EXPECT_EQ(pqLocalization::CurrentLocaleInfo().DescTableField, "DescTableFieldEn");
  EXPECT_FALSE(pqLocalization::CurrentLocaleInfo().Public);
  EXPECT_EQ(pqLocalization::GetNameField("Master.Enemy"), "NameEn");
  // Not every table has a name field; for one without it the answer is an empty string, not an
  // error.
  EXPECT_EQ(pqLocalization::GetNameField("Master.ActionSkill"), "");
}

TEST_F(LocaleTest, RefusesAnIncompleteConfiguration) {
  Json lacking = Locale("", "true");
  lacking.erase("ExtraCfs");
  // Three ways to be wrong: the root is no object, a locale's entry is no object, and an entry
  // lacks just one field. Each is written before Restart so that the next Locale() reads it
  // afresh.
  for (const Json& config : {Json::array(), Json{{"jp", 1}}, Json{{"jp", lacking}}}) {
    Write("pqLocaleConfig", config.dump());
    Restart();
    EXPECT_THROW(pqLocalization::Locale(), engine::Error) << config;
  }
  Files::Delete(Files::ProgramFolder() / "Translate");
  EXPECT_THROW(pqLocalization::Locale(), engine::Error);
}

TEST_F(LocaleTest, TranslatesBuiltInTexts) {
  // The entries cover a plain translation, one with a second language, a value that is no object,
  // and an object without any language. The last two yield no translation and must not stop the
  // others from loading.
  Write("pqHardCodeText", R"({"火":{"en":"fire"},"水":{"en":"water","zh-tw":"x"},"木":1,"光":{}})");
  Files::Delete(Files::ProgramFolder() / "Translate/Texts");
  // Two files agree on "sip" and a third says "drink". Only differing translations are reported,
  // so exactly one error is expected below, and "drink" is the one that stays.
  for (const char* file : {"Texts/Cups", "Texts/Bowls"}) Write(file, R"({"水":{"en":"sip"}})");
  Write("Texts/Elements", R"({"水":{"en":"drink"}})");
  Write("pqDebugText", "no JSON");
  // A text from this file replaces the "fire" of pqHardCodeText, but its empty text for 水 does not
  // replace "drink".
  Write("pqAssetText", R"({"火":{"en":"flame"},"水":{"en":""}})");
  pqLocalization::SetLocale("en");
  // Until pqLang is enabled, T hands back its argument even though a locale is set.
  EXPECT_EQ(pqLang::T("火"), "火");
  LogLines errors(engine::LogKind::Error);
  pqLang::Enable(true);
  EXPECT_THAT(errors.Take(), ElementsAre(R"("水" has two translations: "sip" and "drink")"));
  EXPECT_THAT(pqLang::T(std::vector<std::string>{"火", "水", "木"}),
              ElementsAre("flame", "water", "木"));

  // A downloaded file takes the place of the whole file that came with the program.
  struct Content : ContentTexts {
    std::optional<std::string> Read(std::string_view fileName) override {
      if (fileName != "pqHardCodeText.txt") return std::nullopt;
      return R"({"光":{"en":"light"}})";
    }
  };
  Content content;
  const Port<ContentTexts> contentPort(content);
  // Setting the same locale again builds the table anew, now with the port's content. "fire" and
  // "water" were overridden before, so the visible change is the added "light"; "drink" and
  // "flame" come from files the port leaves alone.
  pqLocalization::SetLocale("en");
  EXPECT_THAT(pqLang::Table(),
              ElementsAre(Pair("水", "drink"), Pair("光", "light"), Pair("火", "flame")));
  // An empty translation is kept as an entry, whereas a key that lacks the wanted language is left
  // out.
  EXPECT_THAT(pqHelper::Json2StringTable(R"({"a":{"en":""},"b":{"jp":"x"}})", "en"),
              ElementsAre(Pair("a", "")));
}

}  // namespace
