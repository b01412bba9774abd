// The keys that act on enemies and on the player.

#include "dungeon/Run.h"
#include "dungeon/core/commands/JsonText.h"
#include "dungeon/core/run/StageRecord.h"
#include "dungeon/map/events/EventCommands.h"
#include "dungeon/map/events/EventText.h"
#include "dungeon/specials/SpecialUtil.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/ExcelDataManager.h"

namespace RogueLib {
namespace {

using MarloxLib::Qs::JsonExtension;
using TargetType = SpecialScope::TargetType;

constexpr std::string_view kDriverLog = "Game.DebugMap.Event.DriverParam";
constexpr std::string_view kEnchantLog = "Game.DebugMap.Event.EnchantParam";
constexpr std::string_view kStatusLog = "Game.System.DriverParam";
constexpr std::string_view kWarpTrapCode = "T13";

// The cell of the first living enemy of this row, if there is one.
std::vector<POINT> CellOfEnemy(int excelId) {
  // Roster order decides when several living enemies share the row. The answer is a list of at
  // most one cell, so it can stand in for what FindTargets gives.
  for (const EnemyClass& enemy : run::Roster().enemyClasses) {
    if (enemy.excelId == excelId && !enemy.IsDead()) return {enemy.position};
  }
  return {};
}

// The way goes from a cell to its enemyNo and from there to the roster, so cells without a living
// enemy drop out. A cell listed twice yields its enemy twice.
std::vector<EnemyClass*> LivingEnemiesOn(const MapManager& map, const std::vector<POINT>& cells) {
  std::vector<EnemyClass*> enemies;
  for (const POINT& cell : cells) {
    EnemyClass* enemy = run::Roster().FindAlive(map.mapArray[cell].enemyNo);
    if (enemy) enemies.push_back(enemy);
  }
  return enemies;
}

// Five driver parameters stand for a status.
void BeginStatusesOfParams(EnemyClass& enemy) {
  // This only switches statuses on. It reads the parameters back from the enemy, so they must have
  // been added before the call.
  if (enemy.IsDriverParam("INVISIBLE")) enemy.UpdateInvisible(Calculation::ContinuousState);
  if (enemy.IsDriverParam("ESCAPE")) enemy.IsEscapePlayer = true;
  if (enemy.IsDriverParam("AWAKE")) enemy.WakedUp();
  // Without a number for BIND2 the count keeps its old value.
  if (const auto turns = enemy.driverParams.Number("BIND2", "BIND2")) {
    enemy.bind2RateCount = *turns;
    Configure::Log(kStatusLog, "BIND2:" + std::to_string(*turns));
  }
  // The turns may stand under the parameter's own name or under "t". Other names and values that
  // are no whole number are passed over. If both names are there, the one that comes later in the
  // list stays.
  for (const auto& [name, value] : enemy.GetDriverParam("SILENCE2")) {
    const auto turns = ToInt32(value);
    if (!turns || (name != "SILENCE2" && name != "t")) continue;
    enemy.silence2RateCount = *turns;
    Configure::Log(kStatusLog, "[DriverParam] SILENCE2 t発動:" + std::to_string(*turns) +
                                   " enemyNo;" + std::to_string(enemy.enemyNo));
  }
}

// The test is what the enemy still has, not what was just removed, so call it after
// RemoveDriverParam. Removing ESCAPE thus also sets bind2RateCount to 0 if the enemy has no BIND2.
// AWAKE has no counterpart here: an enemy once woken is not put back to sleep.
void EndStatusesWithoutParams(EnemyClass& enemy) {
  if (!enemy.IsDriverParam("INVISIBLE")) enemy.UpdateInvisible(0);
  if (!enemy.IsDriverParam("ESCAPE")) enemy.IsEscapePlayer = false;
  if (!enemy.IsDriverParam("BIND2")) enemy.bind2RateCount = 0;
  if (!enemy.IsDriverParam("SILENCE2")) enemy.silence2RateCount = 0;
}

// The words are compared with their case. Any other word gives no target type, and EnchantParam
// then does nothing.
std::optional<TargetType> EnchantTarget(std::string_view word) {
  if (word == "enemy") return TargetType::ENEMY;
  if (word == "both") return TargetType::BOTH;
  if (word == "player") return TargetType::PLAYER;
  return std::nullopt;
}

// (0, 0) when nothing on the floor has this name.
POINT NamedCell(const MapManager& map, std::string_view name) {
  // The word "start" is taken first, so an object of that name on the floor cannot be reached.
  if (EqualIgnoringCase(name, "start")) return map.startPoint;
  POINT cell;
  map.FindEventCommandName(name, cell);
  return cell;
}

void Warp(POINT from, POINT to) {
  // The trap only lends its Id to the message. It is looked up first, so that a missing row throws
  // before anything is queued or the player is moved.
  const auto circle = ExcelDataManager::Instance()->getTrapDataFromTrapCode(kWarpTrapCode);
  if (!circle) throw engine::Error("There is no trap T13 to show the warp");
  PlayerManager& player = run::PlayerSide();
  COMMAND::DATA(Message::WarpSprung, Params(""))
      .Trap(circle->Id)
      .FromDirection(from, player.playerClass.direction)
      .Queue();
  // The move itself is a skill that the player uses on himself. For the cell (12, 7) the special
  // is {"type":"direct_teleport","x":12,"y":7}, with a cell of the map and no offset. AddJson
  // nests it as an object, where Add would make a text of it.
  const std::string special =
      JsonText().Add("type", "direct_teleport").Add("x", to.x).Add("y", to.y);
  player.UseSkill(
      JsonText().Add("scope", "self").Add("range", 1).AddJson("special", special).Text(), false,
      -1);
}

}  // namespace

void EventCommands::DriverParam(const EventCall& call) {
  const std::string text = EventText::WithQuotes(call.value);
  const SharedJson params = EventText::NeedObject(text);
  Configure::Log(kDriverLog, "Event DriverParam:" + text);
  // A command without "target" means enemies. Any other target ends here without an error.
  if (JsonExtension::GetOrDefault(*params, "target", "enemy") != "enemy") return;

  const int excelId = JsonExtension::GetOrDefault(*params, "enemyId", 0);
  // An enemyId other than 0 wins over the scope and gives one enemy at most. Otherwise the scope
  // is laid around the command's cell, and NORTH stands in because a cell faces nowhere.
  const std::vector<POINT> cells = excelId != 0 ? CellOfEnemy(excelId)
                                                : SpecialScope(call.map, params, TargetType::ENEMY)
                                                      .FindTargets(call.cell, DIRECTION::NORTH);
  Configure::Log(kDriverLog, "Event DriverParam Target数:" + std::to_string(cells.size()));

  const std::string added = EventText::Member(*params, "add");
  const std::string removed = EventText::Member(*params, "remove");
  const bool withStatus = JsonExtension::GetOrDefault(*params, "updateStatus", false);
  // The enemies are gathered once, so "add" and "remove" act on the same ones. Additions run first
  // for all of them, which leaves the last word to the removal.
  const std::vector<EnemyClass*> enemies = LivingEnemiesOn(call.map, cells);
  const auto log = [](const char* deed, const EnemyClass& enemy, const std::string& what) {
    Configure::Log(kDriverLog, deed + std::to_string(enemy.enemyNo) + ' ' + what);
  };
  if (!added.empty()) {
    for (EnemyClass* enemy : enemies) {
      enemy->AddDriverParam(added);
      log("Event Add DriverParam:", *enemy, added);
      // Without "updateStatus" only the parameters change, and running statuses stay as they are.
      if (withStatus) BeginStatusesOfParams(*enemy);
    }
  }
  if (!removed.empty()) {
    for (EnemyClass* enemy : enemies) {
      enemy->RemoveDriverParam(removed);
      log("Event Remove DriverParam:", *enemy, removed);
      if (withStatus) EndStatusesWithoutParams(*enemy);
    }
  }
}

void EventCommands::RoomEnemy(const EventCall& call) {
  const int roomNo = call.map.mapArray[call.cell].roomNo;
  // Cells with room number 0 have no room to search.
  if (roomNo == 0) return;
  std::vector<std::string_view> added;
  std::vector<std::string_view> removed;
  // The three parts are kind, parameter and switch. With "driverParam", "ESCAPE" and "true" the
  // parameter ESCAPE is added; with any word but "true" it is removed. Triples of another kind are
  // skipped.
  for (const EventText::Items& triple : EventText::Groups(call.value, 3, ':')) {
    if (!AsciiLower(triple[0]).starts_with("driverparam")) continue;
    (EqualIgnoringCase(triple[2], "true") ? added : removed).push_back(triple[1]);
  }
  // The keys of maskPattern encode the cells of the room; the corners are not needed. Unlike
  // DriverParam, this changes parameters only and updates no status.
  for (const auto& [key, corner] : call.map.Room(roomNo).maskPattern) {
    const int enemyNo = call.map.mapArray[MAP::ROOM::DATA::CellOf(key)].enemyNo;
    EnemyClass* enemy = run::Roster().Find(enemyNo);
    if (!enemy) continue;
    for (const std::string_view name : added) enemy->AddDriverParam(name);
    for (const std::string_view name : removed) enemy->RemoveDriverParam(name);
  }
}

void EventCommands::EnchantParam(const EventCall& call) {
  const std::string text = EventText::WithQuotes(call.value);
  const SharedJson skill = EventText::NeedObject(text);
  Configure::Log(kEnchantLog, "Event EnchantParam:" + text);
  const auto targetType = EnchantTarget(EventText::Member(*skill, "target"));
  if (!targetType) return;
  const auto special = SpecialUtil::CreateSpecialFromSkillJson(skill, call.map, *targetType);
  if (!special) return;

  CharacterData& player = Battle::Current().PlayerRole();
  // The scope starts from the player and the way he faces, not from the command's cell.
  std::vector<POINT> targets = special->Scope->FindTargets(player.position, player.direction);
  if (const int excelId = JsonExtension::GetOrDefault(*skill, "enemyId", 0)) {
    // The enemy replaces the targets of the scope. If none of this row lives, the list is empty
    // and does not fall back to them.
    targets = CellOfEnemy(excelId);
  }
  // The count must be logged before Execute, since the list is moved away there.
  Configure::Log(kEnchantLog, "Event EnchantParam Target数:" + std::to_string(targets.size()));
  special->fromCharacter = &player;
  special->Execute(player.position, std::move(targets), player.direction);
}

void EventCommands::DirectTeleport(const EventCall& call) {
  // Each warp has its own condition, and a warp that is made does not end the loop. If two
  // conditions hold, both warps are made in the order of the text.
  for (const EventText::Warp& warp : EventText::Warps(call.value)) {
    if (!MapManager::CommandExecuteBoolean(warp.condition)) continue;
    // An unnamed warp counts from the command's cell: from (10, 5), dx 2 and dy -1 lead to (12,
    // 4). No target and the cell (0, 0) both mean that there is nowhere to go.
    const auto target = warp.isNamed ? NamedCell(call.map, warp.name)
                                     : EventText::Target(call.cell, warp.dx, warp.dy);
    if (target && !target->IsZero()) Warp(call.cell, *target);
  }
}

void EventCommands::Teleport(const EventCall& call) {
  // The flag belongs to the stage, so it outlasts this command. A word that is neither "true" nor
  // "false" leaves it alone.
  bool& isAllowed = Battle::Current().Stage().isTeleportReadyFlag;
  if (EqualIgnoringCase(call.value, "true")) isAllowed = true;
  if (EqualIgnoringCase(call.value, "false")) isAllowed = false;
}

}  // namespace RogueLib
