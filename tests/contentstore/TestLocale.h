#pragma once

#include <string>

#include "engine/resource/Resources.h"
#include "engine/system/Files.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/store/DataPrefs.h"
#include "foundation/store/PlayerPrefs.h"
#include "tests/foundation/TestSecrets.h"

// Gives a test the locales "jp", which reads the base columns, and "en", which reads those that end
// in En; content files beginning with "en_" are its variants. "jp" is chosen.
inline void UseTestLocales() {
  using engine::Files;
  const auto locale = [](const std::string& suffix, const std::string& extraCfs) {
    std::string json = R"({"Public":"true","DisplayName":"","ExtraURL":"","BannerSuffix":"")";
    const auto add = [&json](const std::string& name, const std::string& value) {
      json += ",\"" + name + "\":\"" + value + '"';
    };
    add("Suffix", suffix);
    add("ExtraCfs", extraCfs);
    add("StringTableField", "Text" + suffix);
    add("DungeonDescriptionTableField", "Description" + suffix);
    for (const char* column : {"Name", "Serif", "SpecialText", "Title", "Message", "Desc", "Desc2",
                               "GameDesc", "StageTitle", "RewardDesc"}) {
      add(std::string(column) + "TableField", column + suffix);
    }
    return json + "}";
  };
  if (!engine::Resources::KindOf(".txt")) engine::AddResourceKinds();
  Files::SetFolders(Files::PersistentFolder(), Files::CacheFolder(), Files::PersistentFolder());
  Files::Write(Files::ProgramFolder() / "Translate/pqLocaleConfig.txt",
               "{\"jp\":" + locale("", "") + ",\"en\":" + locale("En", "en_") + "}");
  UseTestSecrets();
  MarloxLib::Qs::PlayerPrefs::Reset();
  MarloxLib::Qs::DataPrefs::Reset();
  pqLocalization::Reset();
  pqLocalization::SetLocale("jp");
}
