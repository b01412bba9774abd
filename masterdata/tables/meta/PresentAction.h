#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/object/Ref.h"
#include "foundation/json/Members.h"

namespace engine {
class Atlas;
}

namespace Master {

// A reward as the server's answers carry it: in the present box and after a dungeon. Read it with
// JsonUtil. The tables have PresentCommand for the same purpose.
struct PresentAction {
  struct StackItemInfo {
    int32_t Id = 0;
    int32_t Num = 0;
    JSON_MEMBERS(StackItemInfo, Id, Num)
  };
  struct VornInfo {
    int32_t CardId = 0;
    int32_t Level = 0;
    int32_t Exp = 0;
    int32_t Num = 1;
    JSON_MEMBERS(VornInfo, CardId, Level, Exp, Num)
  };
  struct ArmamentInfo {
    int32_t ArmId = 0;
    int32_t Level = 0;
    int32_t FixedHp = 0;
    int32_t FixedAttack = 0;
    int32_t FixedDefense = 0;
    int32_t SoulId0 = 0;
    int32_t SlotNum = 0;
    int32_t Num = 1;
    JSON_MEMBERS(ArmamentInfo, ArmId, Level, FixedHp, FixedAttack, FixedDefense, SoulId0, SlotNum,
                 Num)
  };

  // What stands for a whole reward on the screen: a text, a picture and how many of it.
  struct DisplayInfo {
    std::string itemName;              // "50 gold", in the player's language
    engine::Ref<engine::Atlas> atlas;  // that has the pictures; none while it is not loaded
    std::string spriteName;
    std::string backSpriteName;  // the plate behind a vorn; empty for everything else
    int32_t num = 0;
  };

  int32_t Emerald = 0;
  int32_t Scale = 0;
  int32_t Gold = 0;
  std::vector<StackItemInfo> StackItems;
  std::vector<VornInfo> Cards;
  std::vector<ArmamentInfo> Arms;
  JSON_MEMBERS(PresentAction, Emerald, Scale, Gold, StackItems, Cards, Arms)

  // Of the first thing in it that can be shown; none when there is nothing.
  std::optional<DisplayInfo> GetDisplayInfo() const;
};

}  // namespace Master
