#pragma once

// The language of the game: which one the player has chosen, and where each language keeps its
// texts. Loader threads may read the current locale while nothing changes it.

#include <functional>
#include <string>
#include <string_view>

#include "foundation/collections/OrderedMap.h"

class pqLocalization {
 public:
  // What the program's configuration says about one locale. Each "...Field" is the property of the
  // tables' rows that holds this kind of text in the locale.
  struct LocaleInfo {
    std::string DisplayName;  // on the panel where players choose
    std::string ExtraURL;     // stands for a placeholder in the addresses of partners
    std::string ExtraCfs;     // before a content file's name: the locale's variant of the file
    std::string StringTableField;
    std::string NameTableField;
    std::string SerifTableField;
    std::string SpecialTextTableField;
    std::string TitleTableField;
    std::string MessageTableField;
    std::string DescTableField;
    std::string Desc2TableField;
    std::string GameDescTableField;
    std::string StageTitleTableField;
    std::string DungeonDescriptionTableField;
    std::string RewardDescTableField;
    std::string Suffix;        // makes the locale's property of a basic one: EnchantAttackName + En
    bool Public = false;       // players may choose it
    std::string BannerSuffix;  // of banner pictures
  };

  static const std::string& Locale();  // empty until the player has chosen
  static const OrderedMap<std::string, LocaleInfo>& AvailableLocale();
  static bool IsValidLocale();
  static const LocaleInfo& CurrentLocaleInfo();  // throws without a valid locale
  static bool SkipHyphenation();

  // Takes effect at once for texts that are asked for from now on, and for those that classes keep.
  static void SetLocale(const std::string& code);

  // The property that holds the names of a table's rows ("Master.Enemy") in this locale. Empty for
  // tables whose names are not translated so. Rows may lack the property: look it up in their
  // columns.
  static std::string_view GetNameField(std::string_view rowType);
  static std::string_view GetLocalizeField(std::string_view rowType) {
    return GetNameField(rowType);
  }

  // A class that keeps translated texts says how it makes them anew; ResetClass has it done. Other
  // names do nothing.
  static void SetReset(std::string_view className, std::function<void()> reset);
  static void ResetClass(std::string_view className);

  static void LoadConfig(std::string_view resourcePath);  // adds locales

  static void Reset();  // tests: as at program start
};
