#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "account/UserRecords.h"
#include "foundation/json/Members.h"
#include "foundation/scene/Singletons.h"

// What a cleared run has brought. The dungeon's scene fills it from the server's answer, and the
// result scene shows it. It keeps its values until the next run is cleared.
class ResultData : public MarloxLib::Qs::Singleton<ResultData> {
 public:
  struct HomeLevel {
    int32_t Level = 0, CostMax = 0, StaminaMax = 0;
    int32_t NextExpTotal = 0, ExpTotal = 0;  // where the next level begins, and where this one does
    int32_t ImageBase = 0, ImageObject = 0;
    JSON_MEMBERS(HomeLevel, Level, CostMax, StaminaMax, NextExpTotal, ExpTotal, ImageBase,
                 ImageObject)
  };

  std::vector<HomeLevel> HomeLevelHistory;  // the level before the run, then each one reached
  int32_t RewardEmerald = 0;                // for a first clear
  std::shared_ptr<Master::PresentAction> DungeonClearPresentAction;

  // The stack item that the dungeon is played for.
  int32_t StackItemId = 0, StackItemDropNum = 0, StackItemRewardNum = 0;
  int32_t StackItemBefore = 0, StackItemAfter = 0;

  std::shared_ptr<UserRecords::Mission> AchievedMissions;  // the last one
  Records<UserRecords::StackItem> OtherItems;              // Num is what was gained
  std::vector<std::string> PlacementNames;                 // offers to try when the player leaves

  int32_t Scale = 0, ScaleBefore = 0, ScaleAfter = 0;
  Records<MonsterVorn> Vorns;  // what is sold on the result screen leaves these two
  Records<Armament> Armaments;
  int32_t Exp = 0, ExpBefore = 0, ExpAfter = 0;
  int32_t Gold = 0;      // found in the dungeon
  int32_t ItemGold = 0;  // paid for what was in the bag
  int32_t GoldBefore = 0, GoldAfter = 0;
  int32_t DungeonId = 0;

 private:
  friend class MarloxLib::Qs::Singleton<ResultData>;
  ResultData() = default;
};
