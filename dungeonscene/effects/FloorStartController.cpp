/*
 * Fills the labels of the banner. The floor's title is set on awaking, the other texts by later
 * calls.
 */
#include "dungeonscene/effects/FloorStartController.h"

#include "dungeon/core/run/Battle.h"
#include "dungeon/map/MapManager.h"
#include "engine/object/Registry.h"
#include "masterdata/formats/StringManager.h"

void FloorStartController::OnAwake() {
  using RogueLib::MapManager;
  // Current() and Instance() are asked only once both are known to exist; otherwise the label
  // keeps its text.
  if (RogueLib::Battle::HasCurrent() && MapManager::HasInstance() &&
      MapManager::Instance().stageData) {
    floorNumber->SetText(RogueLib::Battle::Current().GetStageTitle());
  }
}

// Writes to the same label as OnAwake, so it has to come after it.
void FloorStartController::SetLastFloor() {
  floorNumber->SetText(StringManager::GetString("System:DUNGEON_LAST_FLOOR"));
}

void FloorStartController::Register() {
  engine::Registry::Class<FloorStartController, engine::Component>("FloorStartController")
      .Field("floorNumber", &FloorStartController::floorNumber)
      .Field("dungeonName", &FloorStartController::dungeonName)
      .Operation<&FloorStartController::SetDungeonName>("SetDungeonName")
      .Operation<&FloorStartController::SetLastFloor>("SetLastFloor");
}
