// The keys that reshape the floor, and those that work on other commands.

#include "dungeon/Run.h"
#include "dungeon/map/events/EventCommands.h"
#include "dungeon/map/events/EventText.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/text/Text.h"

namespace RogueLib {
namespace {

// Carries out the event command keys that change chips, ground, damage and goals, and those that
// clear, copy or run commands or set variables. A handler gets its value as text and the cell from
// which offsets count; EventText cuts the text into groups and turns offsets into cells. Lists of
// chips and ground are read in full before the first change, and then the map's table and the
// scene are updated side by side. Clear, Copy and Execute act only where their condition holds.
constexpr int kChipNumberBase = 1000;

// Of a list of offsets. All of it is read before any cell changes.
std::vector<POINT> TargetCells(std::string_view list, POINT cell) {
  std::vector<POINT> targets;
  for (const EventText::Items& pair : EventText::Groups(list, 2)) {
    if (const auto target = EventText::Target(cell, pair[0], pair[1])) targets.push_back(*target);
  }
  return targets;
}

// The cell may be one of those that hold the variables.
void WriteCommand(MapManager& map, POINT cell, std::string command) {
  map.mapArray[cell].eventCommand = std::move(command);
  MapManager::InvalidVariableCahce();
}

// A door takes the number of the last room beside it. Without one it is plain ground.
void MakeDoor(MapManager& map, POINT place) {
  MAP::FLOOR& cell = map.mapArray[place];
  cell.isDoorBit = 0;
  for (const Step& step : std::span(kSteps).first(4)) {
    const int roomNo = map.IsInRoom(place + step.offset);
    if (roomNo == 0) continue;
    cell.roomNo = static_cast<uint8_t>(roomNo);
    cell.isDoorBit = cell.isPlusTurnBit = 1;
  }
}

void DriveOff(const MAP::FLOOR& cell) {
  EnemyClass* enemy = run::Roster().Find(cell.enemyNo);
  // Over water a flying enemy may stay; on other cells without ground it is moved like the rest.
  if (!enemy || (cell.IsWater() && enemy->walkflyType == WALKFLY::FLY)) return;
  enemy->UseSkill(R"({"scope":"self", "range":1, "special":{"type":"forced_event_teleport"}})",
                  nullptr, false);
}

void ChangeGround(MapManager& map, POINT place, FLOOR::TYPE type) {
  MAP::FLOOR& cell = map.mapArray[place];
  // ChangeGround stores a door as FLOOR with its own bit. Asking for a door on plain floor
  // therefore gets past this test, while asking for floor where such a door stands changes
  // nothing.
  if (cell.floorBit == type) return;
  cell.floorBit = type == FLOOR::TYPE::DOOR ? FLOOR::TYPE::FLOOR : type;
  cell.isWalkBit = cell.IsGround();
  if (type == FLOOR::TYPE::DOOR) MakeDoor(map, place);
  // Must follow the change of floorBit, since DriveOff tests the cell's new kind.
  if (!cell.IsGround()) DriveOff(cell);
  run::Scene().UpdateFloor(place, cell.floorBit);
  map.WriteMoveData(place.x, place.y);
}

// The first dormant command of a type, as an action; null when there is none.
Json Awakened(const MapManager& map, std::string_view type, POINT& cell) {
  Json command = map.FindEventCommandType(type, cell);
  // Changes this copy only: the dormant command on the floor keeps its type and can be found
  // again.
  if (!command.is_null()) command["type"] = "action";
  return command;
}

}  // namespace

void EventCommands::ChangeChips(const EventCall& call, MAP::ChipLayer layer) {
  std::vector<std::pair<POINT, int>> changes;
  for (const EventText::Items& triple : EventText::Groups(call.value, 3)) {
    // 1023 means chip 23, and 12 means entry 12 of the stage's list. 1000 itself is still looked
    // up in the list.
    const int value = EventText::Integer(triple[2]);
    const auto chip =
        value > kChipNumberBase ? value - kChipNumberBase : call.map.ListedChip(value);
    // Thrown before the first change, so one bad number leaves all cells of the list as they were.
    if (!chip) throw engine::Error("The stage lists no chip " + std::to_string(value));
    if (const auto cell = EventText::Target(call.cell, triple[0], triple[1])) {
      changes.emplace_back(*cell, *chip);
    }
  }
  for (const auto& [cell, chip] : changes) {
    call.map.mapArray[cell].Chip(layer) = chip;
    run::Scene().ChangeMapchip(layer, cell, chip);
  }
}

void EventCommands::EraseChips(const EventCall& call, MAP::ChipLayer layer) {
  for (const POINT cell : TargetCells(call.value, call.cell)) {
    call.map.mapArray[cell].Chip(layer) = 0;
    run::Scene().RemoveMapchip(layer, cell);
  }
}

void EventCommands::Animation(const EventCall& call) {
  for (const POINT cell : TargetCells(call.value, call.cell)) {
    run::Scene().DrawOneshotAnimation2(cell);
  }
}

void EventCommands::FloorTypeEvent(const EventCall& call) {
  std::vector<std::pair<POINT, FLOOR::TYPE>> changes;
  for (const EventText::Items& triple : EventText::Groups(call.value, 3)) {
    const auto cell = EventText::Target(call.cell, triple[0], triple[1]);
    // A target on the rim is logged and skipped, and the rest of the list still applies. An offset
    // without a target is dropped silently.
    if (cell && cell->InMapPoint()) {
      changes.emplace_back(*cell, FLOOR::Floor::GetType(AsciiLower(triple[2])));
    } else if (cell) {
      call.map.LogMalformed(call.cell, call.value, "The rim of the floor stays as it is");
    }
  }
  for (const auto& [cell, type] : changes) ChangeGround(call.map, cell, type);
  // Once for the whole list and after its last cell; ChangeGround has called WriteMoveData for its
  // own cell only.
  call.map.WriteMoveDataEx();
  run::Roster().InvalidateDistances();
}

void EventCommands::Damagefloor(const EventCall& call) {
  using MarloxLib::Qs::JsonExtension;
  const SharedJson params = EventText::NeedObject(call.value);
  const std::string skill = EventText::WithQuotes(EventText::Member(*params, "json"));
  const bool hurtsAtOnce = JsonExtension::GetOrDefault(*params, "refresh", false);
  for (const POINT place : TargetCells(EventText::Member(*params, "pos"), call.cell)) {
    MAP::FLOOR& cell = call.map.mapArray[place];
    cell.damageCommand = skill;
    run::Scene().UpdateFloor(place, cell.floorBit);
  }
  // Comes after the loop, so the cells already hold their skill when the one under the player is
  // checked.
  if (hurtsAtOnce && run::InDungeon()) {
    run::PlayerSide().CheckUnderfootForDamageFloor();
  }
}

void EventCommands::Goal(const EventCall& call) {
  // A goal that is already there stays, and no message about goals is queued.
  if (call.map.IsGoalCommand(call.cell)) return;
  call.map.PlaceGoal(call.cell, call.value);
  COMMAND::DATA(COMMAND::ACTION::SYSTEM, Message::GoalsChanged).Queue();
}

void EventCommands::EraseEvent(const EventCall& call) {
  for (const POINT cell : TargetCells(call.value, call.cell)) WriteCommand(call.map, cell, "");
}

void EventCommands::Clear(const EventCall& call) {
  for (const EventText::Items& triple : EventText::Groups(call.value, 3)) {
    // A false condition skips its own group only. It is worked out after the earlier groups have
    // been carried out, so clearing a cell that holds variables can affect the conditions that
    // follow.
    if (!MapManager::CommandExecuteBoolean(triple[0])) continue;
    if (const auto cell = EventText::Target(call.cell, triple[1], triple[2])) {
      WriteCommand(call.map, *cell, "");
    }
  }
}

// For true,lamp:bgm=x,1,0 the first dormant command of type lamp is copied, turned into an action,
// given x as its bgm and written to the cell at offset 1,0. The part behind the colon is optional.
// If no such command exists, the group is skipped.
void EventCommands::Copy(const EventCall& call) {
  for (const EventText::Items& items : EventText::Groups(call.value, 4)) {
    if (!MapManager::CommandExecuteBoolean(items[0])) continue;
    const EventText::Items typeAndChange = Split(Trim(items[1]), ":");
    POINT source;
    Json command = Awakened(call.map, typeAndChange[0], source);
    if (command.is_null()) continue;
    if (typeAndChange.size() > 1) {
      const EventText::Items keyAndValue = Split(Trim(typeAndChange[1]), "=");
      if (keyAndValue.size() < 2) throw engine::Error("Expected key=value behind the type");
      command[std::string(keyAndValue[0])] = keyAndValue[1];
    }
    if (const auto cell = EventText::Target(call.cell, items[2], items[3])) {
      WriteCommand(call.map, *cell, EventText::Write(command));
    }
  }
}

void EventCommands::Execute(const EventCall& call) {
  const EventText::Items items = Split(Trim(call.value), ",");
  if (items.size() < 2) throw engine::Error("Expected a condition and a type");
  if (!MapManager::CommandExecuteBoolean(items[0])) return;
  POINT cell;
  const Json command = Awakened(call.map, items[1], cell);
  if (command.is_null()) return;
  bool isBossHouse = false;
  // Runs on the cell where the command was found, not on the caller's, so its own offsets count
  // from there.
  call.map.executeEventCommand(cell.x, cell.y, EventText::Write(command), true, isBossHouse);
}

// Items are set one by one from the left, so those before a malformed item keep their new values.
void EventCommands::SetValue(const EventCall& call) {
  for (const std::string_view item : Split(Trim(call.value), ",")) {
    const EventText::Items nameAndValue = Split(Trim(item), "=");
    if (nameAndValue.size() < 2) throw engine::Error("Expected name=value");
    const std::string_view value = nameAndValue[1];
    // count=5 is worked out by CommandExecuteCalc and its result stored, while count=#5 stores the
    // text 5.
    if (value.starts_with('#')) {
      MapManager::SetEventCommandVariable(nameAndValue[0], value.substr(1));
    } else {
      MapManager::SetEventCommandVariable(nameAndValue[0], MapManager::CommandExecuteCalc(value));
    }
  }
}

}  // namespace RogueLib
