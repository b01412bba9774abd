/*
 * Turns the goal points of a floor into JSON commands on its cells. The generate method picks the
 * points, and CreateGoalCommand looks up the goal set's text for the point's type and builds
 * stairs, a gate, a treasure or the end from it. For an exit the next stage is settled at that
 * moment, so the cell already holds its destination. Cells are judged by the doors, items and
 * traps they have when generate runs. IsGoal and LeadsNowhere judge a text without drawing or
 * changing the map.
 */
#include "dungeon/generation/spawn/Goals.h"

#include <algorithm>

#include "dungeon/Run.h"
#include "dungeon/core/commands/JsonText.h"
#include "dungeon/generation/spawn/LotsTable.h"
#include "dungeon/generation/spawn/SpawnSources.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/DebugBuild.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/core/ColumnTexts.h"

namespace RogueLib::MAP::Spawn {
namespace {

constexpr int kLastStageMark = 99;  // in a list of next stages: the end of the dungeon

bool Has(std::string_view text, std::string_view word) { return text.find(word) != text.npos; }

std::string_view ParameterOf(std::string_view goalText) {
  // Only the colon splits, so "item:K01,3" gives the list "K01,3" whole, and a plain "stairs"
  // gives an empty text.
  const std::vector<std::string_view> pieces = Split(goalText, ":");
  return pieces.size() > 1 ? pieces[1] : "";
}

bool IsExit(std::string_view goalText) {
  // Stairs count in any letter case, the gate only in small letters.
  return Has(AsciiLower(goalText), "stairs") || Has(goalText, "magicgate");
}

void LogChoice(const std::string& line) {
  Configure::Log("Dev", "<color=lime>" + line + "</color>");
}

int NextStageByLot(std::string_view nextStageParam) {
  const Master::NextStages next = Master::ParseNextStages(nextStageParam);
  LotsTable stages(next.stages, next.weights);
  stages.FillUpTo(next.total);
  return stages.Draw();
}

int StageBehind(const std::string& goalText, std::string_view nextStageParam) {
  if (nextStageParam.empty()) {
    LogChoice("nextStageParamは空");
    return 0;
  }
  int stageId = 0;
  // "stairs:2" takes the second next stage and "stairs:-1" gives -1. With 0, no parameter or one
  // that is no number, the stage is drawn.
  if (const int parameter = ToInt32(ParameterOf(goalText)).value_or(0)) {
    stageId = parameter > 0 ? Goals::NextStage(parameter) : -1;
    LogChoice("goalSetで固定 goalset:" + goalText + " => NextstageId:" + std::to_string(stageId));
  } else {
    stageId = NextStageByLot(nextStageParam);
    LogChoice("goalset:" + goalText + " nextStageParam:" + std::string(nextStageParam) +
              " => NextstageId:" + std::to_string(stageId));
  }
  // Applies to fixed and drawn stages alike: the end mark reaches the command as stage 0.
  if (stageId != kLastStageMark) return stageId;
  LogChoice("stageId=99なので0に変更");
  return 0;
}

std::string ExitCommand(const std::string& goalText, std::string_view nextStageParam) {
  // A text that names both a gate and stairs becomes a gate, and its mode is then 0 even with
  // STAIRS in capitals.
  const bool isGate = Has(goalText, "magicgate");
  const int stageId = StageBehind(goalText, nextStageParam);
  return JsonText()
      .Add("type", isGate ? "magicgate" : "stairs")
      .Add("mode", !isGate && Has(goalText, "STAIRS") ? 1 : 0)
      .Add("stageId", stageId);
}

std::string TreasureCommand(std::string_view list) {
  // Names and weights alternate, so a complete list has an odd number of commas. "K01,3,K02" has
  // two and is cut to "K01,3"; a lone "K01" has none and leaves an empty list.
  const bool endsWithoutWeight = std::ranges::count(list, ',') % 2 == 0;
  if (endsWithoutWeight) list = list.substr(0, Has(list, ",") ? list.rfind(',') : 0);
  const Master::WeightedNames items = Master::ParseWeightedNames(list);
  const std::string code = LotsTable(items.names, items.weights).Draw();
  return code.empty() ? "" : JsonText().Add("type", "item").Add("ItemCode", code).Text();
}

void PlaceGoal(MapManager& map, const POINTINT& point) {
  const Master::StageData& stage = *map.stageData;
  std::string command =
      Goals::CreateGoalCommand(stage.NextStageParam, stage.GoalSetId, point.Value);
  map.mapArray[point].goalCommand = std::move(command);
  // One entry for each goal, so a room with two goals is listed twice.
  map.spawnGoalRoom.push_back(map.mapArray[point].roomNo);
}

}  // namespace

void Goals::generate() {
  MapManager& map = run::Map();
  const Master::StageData& stage = *map.stageData;
  if (!StageDataManager::Instance()->goalSetDataDict.Contains(stage.GoalSetId)) {
    Configure::LogWarning(
        "Dev", "goalSetIdに対応するデータが無い : dungeonId=" + std::to_string(stage.DungeonId) +
                   " goalSetId=" + std::to_string(stage.GoalSetId));
    return;
  }

  int remaining = std::max(stage.GoalCount, 0);
  // Goes from the last point to the first, which fixes the order of the draws and of
  // spawnGoalRoom. These goals use up the count but are not limited by it: with a count of 2 and
  // three such points, remaining ends at -1 and the loop below does not run.
  for (auto point = map.goalPointList.rbegin(); point != map.goalPointList.rend(); ++point) {
    if (point->Value != GOAL_TYPE_A) continue;
    PlaceGoal(map, *point);
    --remaining;
  }

  std::vector<POINTINT> candidates = PointsWhere(
      map.goalPointList, [](const POINTINT& point) { return point.Value != GOAL_TYPE_A; });
  while (remaining > 0 && !candidates.empty()) {
    const POINTINT point = run::Dice().TakeLot(candidates);
    const FLOOR& cell = map.mapArray[point];
    // A refused point has already left the candidates and does not lower remaining, so another one
    // is drawn in its place. When the candidates run out, the floor has fewer goals than
    // GoalCount.
    if (cell.isDoorBit || cell.itemNo != 0 || cell.trapExcelId != 0 || map.IsNextToDoor(point)) {
      continue;
    }
    PlaceGoal(map, point);
    --remaining;
  }
}

std::string Goals::CreateGoalCommand(std::string_view nextStageParam, int setId, int lotsType) {
  const auto set = StageDataManager::Instance()->goalSetDataDict.Find(setId);
  // Type 3 reads ParamsList[2]. A type outside the list, or an unknown set, leaves the text empty
  // and so gives an empty command.
  const bool hasText = set && lotsType >= 1 && lotsType <= std::ssize(set->ParamsList);
  const std::string text = hasText ? set->ParamsList[lotsType - 1] : "";

  // The order of these tests matters, as each looks for a word anywhere in the text: an exit wins
  // over an item, and an item over a goal.
  if (IsExit(text)) return ExitCommand(text, nextStageParam);
  if (Has(text, "item")) return TreasureCommand(ParameterOf(text));
  if (Has(text, "goal")) return JsonText().Add("type", "goal").Add("stageId", 0);
  if (kDebugBuild) {
    engine::Log::Warning("unknown event data:" + text + " type:" + std::to_string(lotsType));
  }
  return "";
}

int Goals::NextStage(int paramIndex) {
  Configure::Log("Dev", "NextStage:" + std::to_string(paramIndex));
  const auto& stage = run::Map().stageData;
  if (!stage || paramIndex < 1) return 0;
  const std::vector<int32_t> numbers = Master::ParseIntegers(stage->NextStageParam, ',');
  // The stages stand at the odd places, each followed by its weight: in "100,5,60,8,40" index 1
  // reads place 1, stage 5, and index 2 reads place 3, stage 8.
  const size_t place = 2 * static_cast<size_t>(paramIndex) - 1;
  return place < numbers.size() ? numbers[place] : 0;
}

bool Goals::IsGoal(std::string_view goalText) {
  if (IsExit(goalText)) {
    // "stairs" passes, and so does "stairs:0", but "stairs:x" does not.
    return goalText.find(':') == goalText.npos || ToInt32(ParameterOf(goalText)).has_value();
  }
  if (!Has(goalText, "item")) return Has(goalText, "goal");
  const auto items = Master::ParseWeightedNames(ParameterOf(goalText));
  // A treasure whose weights add up to nothing could never be drawn, so it is no way out.
  return items.Total() > 0;
}

bool Goals::LeadsNowhere(std::string_view goalText, std::string_view nextStageParam) {
  const int parameter = ToInt32(ParameterOf(goalText)).value_or(0);
  // A closed exit is meant to lead nowhere and is not reported.
  if (!IsExit(goalText) || parameter < 0) return false;
  const auto stages = std::ranges::count(nextStageParam, ',') / 2;  // each has its weight
  // A drawn stage needs at least one in the list, hence the 1. "stairs:3" with "100,5,60,8,40"
  // compares 4 / 2 = 2 with 3 and gives true.
  return stages < std::max(parameter, 1);
}

}  // namespace RogueLib::MAP::Spawn
