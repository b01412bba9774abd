// When event commands run: on a step, in a room, at a death, after a delay.

#include <algorithm>
#include <cmath>

#include "dungeon/Run.h"
#include "dungeon/map/events/EventCommands.h"
#include "dungeon/map/events/EventLanguage.h"
#include "dungeon/map/events/EventText.h"
#include "engine/system/Log.h"
#include "foundation/json/Json.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/ExcelDataManager.h"

namespace RogueLib {
namespace {

using MAP::TRIGGEREVENT::TriggerEvent;
using TriggerType = MAP::TRIGGEREVENT::TYPE;

// Sixteen commands may be nested in each other; a seventeenth is logged and not run.
constexpr int kDeepestCommand = 16;

// The search stops short of the last column and the last three rows of the playable area.
Json FindCommand(const MapManager& map, std::string_view key, std::string_view text, POINT& found) {
  // The caller's point is itself the loop counter, so at a match it already holds the cell. Rows
  // are searched from y = 0, each from x = 0, and the first match wins.
  for (found.y = 0; found.y < MAP::CONST::FLOOR_HEIGHT; ++found.y) {
    for (found.x = 0; found.x < MAP::CONST::FLOOR_WIDTH; ++found.x) {
      const SharedJson command = EventText::Object(map.mapArray[found].eventCommand);
      // Member gives an empty text for a missing key, so without contains() a search for "" would
      // match every object that lacks it.
      if (command && command->contains(key) && EventText::Member(*command, key) == text) {
        return *command;
      }
    }
  }
  // After a failed search the point is (0, 0), which is also a real cell. Callers have to test the
  // returned Json for null.
  found = {};
  return nullptr;
}

bool WatchesRoom(const TriggerEvent& trigger, int roomNo) {
  // Room 0 never matches. The number is compared as text, so a hook for room 3 must hold exactly
  // "3".
  return roomNo != 0 && trigger.isActiveBit &&
         trigger.triggerType == TriggerType::EVENT_HOOK_ROOM &&
         trigger.command == std::to_string(roomNo);
}

bool IsBossRow(int excelId) {
  const auto row = ExcelDataManager::Instance()->GetEnemyData(excelId);
  // One item of the comma-separated list that begins with BOSS is enough; an id without a row is
  // no boss.
  return row && std::ranges::any_of(Split(row->DriverParam, ","),
                                    [](std::string_view item) { return item.starts_with("BOSS"); });
}

bool IsSatisfiedByDeath(const MapManager& map, const TriggerEvent& trigger, int excelId) {
  if (!trigger.isActiveBit) return false;
  if (trigger.triggerType == TriggerType::ENEMY_DEAD) {
    // An id listed by itself matches directly. A listed 0 matches only if the dead enemy's own row
    // is a boss row.
    return trigger.FindTargetId(excelId) || (trigger.FindTargetId(0) && IsBossRow(excelId));
  }
  const int roomNo = map.mapArray[trigger.point].roomNo;
  if (trigger.triggerType != TriggerType::CLEARANCE_ROOM || roomNo == 0) return false;
  // The room counts as cleared when no cell of it holds a living enemy. The enemy that died need
  // not have been in this room.
  return std::ranges::none_of(map.Room(roomNo).position, [&](const POINT& cell) {
    return run::Roster().FindAlive(map.mapArray[cell].enemyNo) != nullptr;
  });
}

}  // namespace

// Every event command runs through here. Whatever standard exception the body throws ends in the
// log, so a malformed command stops only itself and the depth count is restored.
void MapManager::RunCommand(POINT cell, std::string_view text, const std::function<void()>& body) {
  if (commandDepth_ == kDeepestCommand) {
    // This returns before the count goes up, so the count stays balanced.
    return LogMalformed(cell, text, "Commands run each other without end");
  }
  ++commandDepth_;
  try {
    body();
  } catch (const std::exception& error) {
    LogMalformed(cell, text, error.what());
  }
  --commandDepth_;
  // A save asked for inside a command waits until the outermost one is done. If a command at depth
  // 2 asks, the flag survives the return to depth 1, and the state is saved once at depth 0.
  if (isSaveAsked_) EventCommandStateSave();
}

void MapManager::EventCommandStateSave() {
  isSaveAsked_ = commandDepth_ > 0;
  if (!isSaveAsked_ && run::InDungeon()) run::Engine().StateSave();
}

void MapManager::LogMalformed(POINT cell, std::string_view text, std::string_view fault) {
  std::string line = "Malformed event on " + std::to_string(cell.x) + ',' + std::to_string(cell.y) +
                     ". " + std::string(fault) + ": " + std::string(text);
  // A command may fail again on each step or pass, so a line with the same cell, fault and text is
  // logged only once.
  if (std::ranges::count(loggedFaults_, line) != 0) return;
  engine::Log::Error(line);
  loggedFaults_.push_back(std::move(line));
}

// The text is taken by value because the body may clear the cell it came from, and the comparison
// with other cells still needs it afterwards.
void MapManager::executeEventCommand(int targetX, int targetY, std::string commandJson,
                                     bool isPlayerMoved, bool& executeMonsterHouseEvent) {
  // Set before the early returns, so the caller never reads an old value.
  executeMonsterHouseEvent = false;
  const POINT cell(targetX, targetY);
  if (commandJson.empty() || !inner(cell)) return;
  RunCommand(cell, commandJson, [&] {
    const SharedJson command = EventText::NeedObject(commandJson);
    if (!command->contains("type")) throw engine::Error("It has no type");
    const std::string type = EventText::Member(*command, "type");
    const EventLanguage language(*this, *command, cell);
    if (type == "action" && language.RunAction(isPlayerMoved, executeMonsterHouseEvent)) {
      mapArray[cell].eventCommand.clear();
      // Variables live in the command texts of cells, so the cached copy is dropped when such a
      // text is cleared.
      InvalidVariableCahce();
    } else if (type == "message" && language.RunMessage()) {
      // One message may lie on many cells with the same text. Once RunMessage returns true, all
      // those cells lose it, and the player does not meet it again on the next cell.
      ForEachPlayableCell([&](POINT other) {
        if (mapArray[other].eventCommand == commandJson) mapArray[other].eventCommand.clear();
      });
    }
  });
}

void MapManager::executeEventCommand(int targetX, int targetY, bool& executeMonsterHouseEvent) {
  executeEventCommand(targetX, targetY, mapArray(targetX, targetY).eventCommand, true,
                      executeMonsterHouseEvent);
}

void MapManager::EventCommandSetValue(std::string_view cmdvalue) {
  RunCommand({}, cmdvalue, [&] { EventCommands::SetValue({*this, cmdvalue, {}}); });
}

Json MapManager::FindEventCommandType(std::string_view typeName, POINT& found) const {
  return FindCommand(*this, "type", typeName, found);
}

Json MapManager::FindEventCommandName(std::string_view nameName, POINT& found) const {
  return FindCommand(*this, "name", nameName, found);
}

void MapManager::ExecuteEventCommandForPlayerPosition(bool isPlayerMoved) {
  const POINT cell = PlayerCell();
  bool isBossHouse = false;
  // The flag is required by the call, but its result is not used here.
  executeEventCommand(cell.x, cell.y, mapArray[cell].eventCommand, isPlayerMoved, isBossHouse);
}

bool MapManager::CheckTriggerEventForRoom(int roomNo) const {
  return std::ranges::any_of(
      triggerEventList, [roomNo](const auto& trigger) { return WatchesRoom(trigger, roomNo); });
}

bool MapManager::ExecuteEventCommandForRoom(int roomNo, bool& executeMonsterHouseEvent) {
  executeMonsterHouseEvent = false;
  for (TriggerEvent& hook : triggerEventList) {
    if (!WatchesRoom(hook, roomNo)) continue;
    // The hook is used up before its command runs, so a nested call cannot fire it again. A hook
    // whose cell has no command is used up too, and the search goes on.
    hook.isActiveBit = 0;
    if (mapArray[hook.point].eventCommand.empty()) continue;
    executeEventCommand(hook.point.x, hook.point.y, executeMonsterHouseEvent);
    // At most one command runs per call; further hooks of the room wait for the next one.
    // Returning at once also means the loop does not go on over a list that the command may have
    // changed.
    return true;
  }
  return false;
}

void MapManager::ExecuteEventCommandForEnemyDead(int targetX, int targetY, int targetExcelId) {
  bool isGoalPlaced = false;
  // By index and on a copy: a command may run a script that changes the list.
  for (size_t i = 0; i < triggerEventList.size(); ++i) {
    if (!IsSatisfiedByDeath(*this, triggerEventList[i], targetExcelId)) continue;
    const TriggerEvent trigger = triggerEventList[i];
    RunCommand(trigger.point, trigger.command, [&] {
      const SharedJson command = EventText::NeedObject(trigger.command);
      EventLanguage(*this, *command, trigger.point)
          .RunTrigger({targetX, targetY}, trigger.goalCommand, isGoalPlaced);
    });
  }
  // The flag is shared by all triggers of this death, so several new goals cause one notice.
  if (isGoalPlaced) COMMAND::DATA(COMMAND::ACTION::SYSTEM, Message::GoalsChanged).Queue();
}

void MapManager::AddDelayEvent(std::string function, float delayTime, std::string param,
                               POINT point) {
  delayEventList.push_back({delayTime, std::move(function), std::move(param), point});
}

// What a handler adds waits for the next pass.
void MapManager::OnUpdateDelayEvent(float deltaTime) {
  const size_t count = delayEventList.size();
  // The count from the start leaves out events added during the pass, and min() guards against a
  // list that has become shorter.
  for (size_t i = 0; i < std::min(count, delayEventList.size()); ++i) {
    MAP::DELAYEVENT::DelayEvent& waiting = delayEventList[i];
    if (waiting.deleteFlag) continue;
    waiting.delayTime -= deltaTime;
    // With passes of 0.2, a delay of 0.5 falls to 0.3, then 0.1, and is due in the third. An
    // infinite delay or NaN would never run down, so it goes on to be reported and removed.
    if (std::isfinite(waiting.delayTime) && waiting.delayTime > 0) continue;
    // Only marked here, since erasing inside the loop would shift the indices.
    waiting.deleteFlag = true;

    // A handler that adds an event can make the vector reallocate, which would leave the reference
    // dangling. From here on only the copy is used.
    const MAP::DELAYEVENT::DelayEvent due = waiting;
    RunCommand(due.point, due.param, [&] {
      if (!std::isfinite(due.delayTime)) throw engine::Error("Its delay would never end");
      EventLanguage::RunDelayed(*this, due.function, due.param, due.point);
    });
  }
  std::erase_if(delayEventList, [](const auto& event) { return event.deleteFlag; });
}

}  // namespace RogueLib
