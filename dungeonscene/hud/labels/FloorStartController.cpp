/*
 * Fills two labels: the floor's title is read from the current battle on awake, while the
 * dungeon's name has to come from a caller. SetLastFloor writes to the same label as OnAwake, so
 * the later call wins.
 */
#include "dungeonscene/hud/labels/FloorStartController.h"

#include "dungeon/core/run/Battle.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "masterdata/formats/StringManager.h"

void FloorStartController::OnAwake() {
  using RogueLib::Battle;
  // Without a battle the label keeps its text.
  if (Battle::HasCurrent()) floorNumber->SetText(Battle::Current().GetStageTitle());
}

void FloorStartController::SetDungeonName(const std::string& name) { dungeonName->SetText(name); }

void FloorStartController::SetLastFloor() {
  floorNumber->SetText(StringManager::T("System:DUNGEON_LAST_FLOOR"));
}

void FloorStartController::Register() {
  using C = FloorStartController;
  engine::Registry::Class<C, engine::Component>("FloorStartController")
      .Fields<&C::floorNumber, &C::dungeonName>()
      .Operations<&C::SetDungeonName, &C::SetLastFloor>();
}
