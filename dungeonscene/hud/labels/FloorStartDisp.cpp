/*
 * Reduces the stage title to its digits and hands the number to a DispNumber once, at the start.
 */
#include "dungeonscene/hud/labels/FloorStartDisp.h"

#include <string>

#include "dungeon/core/run/Battle.h"
#include "dungeonscene/hud/labels/DispNumber.h"
#include "engine/object/Registry.h"
#include "foundation/text/Text.h"

void FloorStartDisp::OnStart() {
  const auto& battle = RogueLib::Battle::Current();
  std::string digits = battle.GetStageTitle();
  // "B12F" becomes "12"; a title without digits leaves nothing to parse, and GetFloorNo() steps
  // in.
  std::erase_if(digits, [](char c) { return c < '0' || c > '9'; });
  floorNumber->SetNumber(ToInt32(digits).value_or(battle.GetFloorNo()));
}

void FloorStartDisp::Register() {
  using C = FloorStartDisp;
  engine::Registry::Class<C, engine::Component>("FloorStartDisp").Fields<&C::floorNumber>();
}
