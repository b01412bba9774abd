#pragma once

#include <memory>
#include <string>
#include <vector>

#include "masterdata/tables/meta/PresentCommand.h"

// What the player gets for the first visit of a day.
struct LoginBonusResult {
  struct LoginSheetElement {
    std::string SheetId;
    int32_t Num = 0;  // days stamped on the sheet; of the next sheet: the place of the next stamp
    std::shared_ptr<LoginSheetElement> NextSheet;  // none when no more stamps follow
    JSON_MEMBERS(LoginSheetElement, SheetId, Num, NextSheet)
  };
  struct BonusElement {
    std::string Type;
    std::string Name;  // shown to the player
    std::string AtlasName;
    std::string SpriteName;
    std::shared_ptr<Master::PresentCommand> Action;
    JSON_MEMBERS(BonusElement, Type, Name, AtlasName, SpriteName, Action)
  };

  std::vector<std::shared_ptr<LoginSheetElement>> LoginSheets;  // stamped today
  std::vector<std::shared_ptr<BonusElement>> Bonuses;
  bool HasBonus = false;
  JSON_MEMBERS(LoginBonusResult, LoginSheets, Bonuses, HasBonus)

  static void Register();
};
