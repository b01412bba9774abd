// What the cell does to the player who has stepped on it: it hurts him, gives him its item or
// springs its trap, and runs its events. Nothing of that happens to one who fell on the way.

#include "dungeon/combat/Specials.h"
#include "dungeon/player/Tools.h"
#include "dungeon/player/bag/Items.h"
#include "dungeon/player/turn/Rooms.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/dungeon/Item.h"

namespace RogueLib {

// Damage comes first, as it may kill him, then the item, then the trap. A cell with an item number
// does not spring its trap, even if nothing is picked up.
void PlayerManager::turnExecuteTrap() {
  if (isEndOfTurn() || playerClass.IsDead()) return;
  CheckZoneSoulsOnce();
  if (!isMoveFlag || isSkipFlag) return;
  CheckUnderfootForDamageFloor();
  if (!playerClass.IsDead() && !CheckUnderfootForItem()) CheckUnderfootForTrap();
}

bool PlayerManager::CheckUnderfootForDamageFloor() {
  const std::string& skill = run::Underfoot().damageCommand;
  if (skill.empty()) return true;
  // Only a command that starts with a brace is used as a skill. The result is false for any
  // command that is not empty.
  if (skill.starts_with('{')) UseSkill(skill, false, kAllVorns);
  return false;
}

bool PlayerManager::CheckUnderfootForItem() {
  if (run::Underfoot().itemNo == 0) return false;
  const FloorItems items = run::Map().FindItem(run::Underfoot().itemNo);
  if (items.empty() || !MapManager::IsPickupItem(items)) return true;

  const auto row = items.front()->ExcelData();
  // A single vorn is only announced and stays on the floor; other items that can be picked up are
  // taken.
  if (items.size() == 1 && KindOf(*row) == ItemKind::Vorn) {
    StopDashMode();
    AtPlayer(Message::VornUnderfoot, Params(pqMasterDataPatch::pqNameOrBase(*row)))
        .Item(row->Id)
        .Queue();
  } else {
    TakeFromFloor(items, true);
  }
  return true;
}

void PlayerManager::turnExecuteEvent() {
  if (isEndOfTurn() || playerClass.IsDead()) {
    run::Engine().phase = PHASE::ENEMY_MOVE;
  } else {
    CheckExecuteEvent(true);
  }
}

void PlayerManager::CheckExecuteEvent(bool changePhaseFlag) {
  const MAP::FLOOR& cell = run::Underfoot();
  // A doorway counts as room 0 here, so standing in it does not use his room's number for
  // triggers.
  const int roomNo = cell.isDoorBit ? 0 : playerClass.inRoomNo;
  const bool hasEvents = run::Map().CheckTriggerEventForRoom(roomNo) ||
                         !cell.eventCommand.empty() || !cell.goalCommand.empty() ||
                         cell.isMonsterHouseBit;
  if (hasEvents && !playerClass.IsDead()) {
    // Once a goal command has run, the phase is left alone, even if the caller asked for the
    // change.
    if (run::Map().ExecuteGoalCommandForPlayerPosition(false)) return;
    const bool isAnnounced = RunEventsUnderfoot(roomNo, playerClass.isMoved);
    // Waking a monster house costs him the rest of the turn.
    if (WakeMonsterHouse(isAnnounced)) isPassTillNextTurnFlag = true;
  }
  if (changePhaseFlag) run::Engine().phase = PHASE::ENEMY_MOVE;
}

void PlayerManager::turnExecuteEventWait() {
  // The phase stays as it is until isEventWaltFlag is cleared, so this step repeats while an event
  // is waited for.
  if (!isEventWaltFlag) run::Engine().phase = PHASE::ENEMY_MOVE;
}

}  // namespace RogueLib
