// The player has reached a goal. The floor only prepares the change: it notes the next stage, tells
// the scene, and holds the turn until the scene has an answer.

#include <algorithm>

#include "dungeon/Run.h"
#include "dungeon/core/commands/JsonText.h"
#include "dungeon/map/events/EventText.h"
#include "engine/system/Log.h"
#include "foundation/DebugBuild.h"
#include "foundation/json/Json.h"

namespace RogueLib {
namespace {

struct GoalKind {
  std::string_view type;
  Message notice;
  bool canBeClosed = false;  // by a stage below 0
  bool isTreasure = false;   // ends the dungeon, and holds no turn
  bool isFall = false;
};

constexpr GoalKind kGoalKinds[] = {
    {.type = "stairs", .notice = Message::AtStairs, .canBeClosed = true},
    {.type = "magicgate", .notice = Message::AtMagicGate, .canBeClosed = true},
    {.type = "goal", .notice = Message::AtStairs},
    {.type = "item", .notice = Message::AtStairs, .isTreasure = true},
    {.type = "pitfall", .notice = Message::FellThroughPit, .isFall = true},
};

struct Exit {
  const GoalKind& kind;
  int stageId;
};

std::optional<Exit> ReadExit(const std::string& goalCommand) {
  const SharedJson goal = EventText::Object(goalCommand);
  if (!goal) return std::nullopt;
  const GoalKind* kind =
      std::ranges::find(kGoalKinds, EventText::Member(*goal, "type"), &GoalKind::type);
  if (kind == std::end(kGoalKinds)) return std::nullopt;
  if (kind->isTreasure) return Exit{*kind, 0};
  const auto stageId = goal->find("stageId");
  if (stageId == goal->end() || !stageId->is_number_integer()) return std::nullopt;
  return Exit{*kind, static_cast<int>(stageId->get<int64_t>())};
}

}  // namespace

bool MapManager::ExecuteGoalCommandForPlayerPosition(bool underfootFLag) {
  PlayerManager& player = run::PlayerSide();
  const std::string& goalCommand = mapArray[player.playerClass.position].goalCommand;
  if (goalCommand.empty()) return false;
  const std::optional<Exit> exit = ReadExit(goalCommand);
  if (!exit && kDebugBuild) engine::Log::Warning("unknown goalCommand : " + goalCommand);
  if (!exit || (exit->kind.canBeClosed && exit->stageId < 0)) return false;
  // An open pit takes also who was thrown onto it, or has opened it below himself.
  if (!exit->kind.isFall && !underfootFLag && !player.isMoveFlag) return false;

  player.StopDashMode();
  SetNextStageId(exit->stageId);
  if (exit->kind.isFall) COMMAND::Helper::AddSE("trapPitfall");
  COMMAND::DATA notice(COMMAND::ACTION::NOTIFICATION, exit->kind.notice);
  if (underfootFLag && !exit->kind.isFall) notice.dataJson = JsonText().Add("underfoot", true);
  notice.FromDirection(player.playerClass.position, player.playerClass.direction).Queue();

  if (!exit->kind.isTreasure) player.isEventWaltFlag = true;
  run::Engine().phase = exit->kind.isTreasure ? PHASE::ENEMY_MOVE : PHASE::EVENT_WAIT;
  return true;
}

}  // namespace RogueLib
