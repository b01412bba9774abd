/*
 * Gives the event points of a floor their effect. The text of a point is a JSON object, and by its
 * type it becomes a trigger in the map's list or a command on the cell. Points are handled one at
 * a time, so a malformed one is logged and the others still take effect.
 */
#include "dungeon/generation/spawn/Events.h"

#include "dungeon/Run.h"
#include "dungeon/generation/spawn/Goals.h"
#include "dungeon/map/events/EventText.h"
#include "engine/system/Error.h"
#include "foundation/json/Json.h"
#include "masterdata/tables/dungeon/StageData.h"

namespace RogueLib::MAP::Spawn {
namespace {

using TRIGGEREVENT::TriggerEvent;
using TriggerType = TRIGGEREVENT::TYPE;

// "typeA" to "typeG"; 0 for any other text.
int GoalTypeOf(std::string_view word) {
  const bool isType = word.size() == 5 && word.starts_with("type");
  // "typeC" gives 1 + 2 = 3.
  return isType && word[4] >= 'A' && word[4] <= 'G' ? Goals::GOAL_TYPE_A + (word[4] - 'A') : 0;
}

TriggerEvent MakeTrigger(const POINTSTRING& point, const Json& event,
                         const Master::StageData& stage) {
  TriggerEvent trigger;
  trigger.point = point.Point();
  trigger.command = point.Value;
  const std::string kind = EventText::Member(event, "triggerType");
  if (kind == "dead") {
    trigger.triggerType = TriggerType::ENEMY_DEAD;
    trigger.SetTargetId(EventText::Member(event, "targetEnemyId"));
  } else if (kind == "clearance") {
    trigger.triggerType = TriggerType::CLEARANCE_ROOM;
  }
  // Another triggerType leaves the type as it was built, and a trigger whose type is NONE is kept
  // in the list but inactive.
  trigger.isActiveBit = trigger.triggerType != TriggerType::NONE;
  // The goal is settled while the floor is made, with any draw it needs, and stored in the
  // trigger.
  if (const int goalType = GoalTypeOf(EventText::Member(event, "createGoal"))) {
    trigger.goalCommand = Goals::CreateGoalCommand(stage.NextStageParam, stage.GoalSetId, goalType);
  }
  return trigger;
}

void PlaceEvent(MapManager& map, const POINTSTRING& point) {
  const SharedJson event = EventText::Object(point.Value);
  if (!event || !event->contains("type")) throw engine::Error("It is no JSON object with a type");
  // An empty type is passed over silently and leaves the cell untouched, while a missing one
  // throws above.
  if (event->at("type") == "") return;

  FLOOR& cell = map.mapArray[point];
  const std::string type = EventText::Member(*event, "type");
  if (type == "trigger") {
    map.triggerEventList.push_back(MakeTrigger(point, *event, *map.stageData));
  } else {
    cell.eventCommand = point.Value;
  }
  // The event displaces a trap on its cell, whether it became a trigger or a command.
  cell.trapExcelId = 0;

  // An action for the whole room also gets a hook that carries the room number as text, "4" for
  // room 4. Outside every room there is nothing to hook.
  if (type == "action" && EventText::Member(*event, "range") == "room" && cell.roomNo != 0) {
    TriggerEvent& hook = map.triggerEventList.emplace_back();
    hook.point = point.Point();
    hook.triggerType = TriggerType::EVENT_HOOK_ROOM;
    hook.command = std::to_string(cell.roomNo);
    hook.isActiveBit = 1;
  }
}

}  // namespace

void Events::generate() {
  MapManager& map = run::Map();
  for (const auto& [roomNo, points] : map.eventPointDictList) {
    for (const POINTSTRING& point : points) {
      try {
        PlaceEvent(map, point);
      } catch (const engine::Error& error) {
        map.LogMalformed(point, point.Value, error.what());
      }
    }
  }
  MapManager::InvalidVariableCahce();
}

}  // namespace RogueLib::MAP::Spawn
