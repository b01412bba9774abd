/*
 * Sets up the language data of a test while an object of this class lives. The constructor writes
 * a description of the tables for each language, resets both stores of preferences and the
 * localization, and only then chooses "jp", so that the choice meets the file just written. The
 * destructor resets just the localization; secrets, folders and preferences stay as they were set.
 */
#pragma once

#include <string>

#include "engine/system/Files.h"
#include "foundation/json/Json.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/store/DataPrefs.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/store/Secrets.h"

// Two languages, the first of them chosen: Japanese in the basic columns, and English, whose texts
// stand in the columns that end in "En".
class TestLocale {
 public:
  TestLocale() {
    using engine::Files;
    Secrets::Use(
        "Secret.PlayerPrefs.AESKEY=a\nSecret.PlayerPrefs.AESIV=b\n"
        "Secret.DataPrefs.AESKEY=c\nSecret.DataPrefs.AESIV=d");
    Files::SetFolders(Files::PersistentFolder(), Files::CacheFolder(), Files::PersistentFolder());
    Files::Write(Files::ProgramFolder() / "Translate" / "pqLocaleConfig.txt",
                 Json{{"jp", Texts("")}, {"en", Texts("En")}}.dump());
    MarloxLib::Qs::PlayerPrefs::Reset();
    MarloxLib::Qs::DataPrefs::Reset();
    pqLocalization::Reset();
    pqLocalization::SetLocale("jp");
  }
  ~TestLocale() { pqLocalization::Reset(); }

 private:
  static Json Texts(const std::string& suffix) {
    Json entry = {{"Public", "true"}, {"Suffix", suffix}, {"ExtraCfs", ""}};
    for (const char* name : {"DisplayName", "ExtraURL", "BannerSuffix"}) entry[name] = "";
    for (const char* name :
         {"StringTable", "NameTable", "SerifTable", "SpecialTextTable", "TitleTable",
          "MessageTable", "DescTable", "Desc2Table", "GameDescTable", "StageTitleTable",
          "DungeonDescriptionTable", "RewardDescTable"}) {
      const std::string text = name;
      // Drops the last five letters, "Table", and adds the suffix: StringTableField becomes
      // "String" for Japanese and "StringEn" for English.
      entry[text + "Field"] = text.substr(0, text.size() - 5) + suffix;
    }
    return entry;
  }
};
