#include "dungeon/map/StageParams.h"

namespace RogueLib {

SkillKeys StageParams() {
  using namespace Key;
  SkillKeys keys = {
      Text("stageParam"),  // the room maps of a hand-made floor
      Text("roomCount"),   // "4" or "4-6"
      Whole("extraHallway"),     Whole("bossRoomGroupId"),
      Text("respawnEnemy"),  // steps between newcomers: "150,100,..."
      Truth("skill_removewall"),
      Text("TurnMode"),  // party battles
  };
  // For all enemies, and for those of one set or party.
  for (const char* name :
       {"AddDriverParam", "AddDriverParamA", "AddDriverParamB", "AddDriverParamC",
        "AddDriverParamD", "AddDriverParamE", "AddDriverParamF", "AddDriverParamG",
        "AddDriverParamH", "AddDriverParamI", "AddDriverParamJ"}) {
    keys.push_back(Text(name));
  }
  return keys;
}

}  // namespace RogueLib
