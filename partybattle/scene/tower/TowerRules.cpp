/*
 * Follows the chain that stages form through NextStageParam, and judges which missions a run has
 * met. StageNumber finds a stage's place by calling StageAfter again and again from the dungeon's
 * first stage. AchievedMissions tests the entries one by one against the party and the run's
 * counters. Nothing is kept between calls.
 */
#include "partybattle/scene/tower/TowerRules.h"

#include <algorithm>

#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "masterdata/tables/dungeon/StageData.h"
#include "partybattle/battle/parties/Party.h"
#include "partybattle/scene/records/SoloDuelHistory.h"

namespace {

using MarloxLib::Qs::JsonExtension;

bool IsAchieved(const Json& mission, const RoguePVP::Party& party, const SoloDuelHistory& run) {
  if (!mission.is_object() || JsonExtension::GetOrDefault(mission, "continue", false) ||
      JsonExtension::GetOrDefault(mission, "use_items", false)) {
    return false;
  }
  const auto val = JsonExtension::GetOrDefault(mission, "val", 0);
  const auto element =
      RogueLib::ELEMENT::Element::GetType(JsonExtension::GetOrDefault(mission, "property", ""));
  const auto cards = JsonExtension::GetOrDefault(mission, "card_id", std::vector<int32_t>());
  // Every row is worked out whatever the type is, but only the row named by "type" decides. An
  // unknown or absent type matches no row, so that mission is not achieved. A missing "val" counts
  // as 0.
  const std::pair<std::string_view, bool> conditions[] = {
      {"over_brave", party.brave() >= val},
      {"under_brave", party.brave() <= val},
      {"over_rarity", party.maxRarity() >= val},
      {"under_rarity", party.maxRarity() <= val},
      {"cost", party.cost() <= val},
      {"no_items", run.StatsInfo.CountUsedItems == 0},
      {"no_continue", run.StatsInfo.CountUsedContinue == 0},
      {"team", party.elementType() == element},
      {"vorn", std::ranges::any_of(cards, [&](int32_t id) { return party.IsVornCardId(id); })},
      {"over_kill", run.OverkillScore >= val},
  };
  const std::string type = JsonExtension::GetOrDefault(mission, "type", "");
  return std::ranges::count(conditions, std::pair<std::string_view, bool>(type, true)) > 0;
}

}  // namespace

int32_t TowerRules::StageAfter(int32_t stageId) {
  const auto stage = StageDataManager::Instance()->GetStageData(stageId);
  if (!stage) throw engine::Error("There is no stage " + std::to_string(stageId));
  // The following stage is the second field: "1,205" gives 205, and a single field means the end.
  const auto parts = Split(stage->NextStageParam, ",");
  if (parts.size() < 2) return 0;
  const auto next = ToInt32(parts[1]);
  if (!next) throw engine::Error("No stage is called " + std::string(parts[1]));
  return *next;
}

int TowerRules::StageNumber(const Master::DungeonData& dungeon, int32_t stageId) {
  std::vector<int32_t> passed;
  try {
    // For the chain 11, 12, 13, stage 13 finds two passed and gets number 3. The search in
    // `passed` stops a chain that leads back into itself, which would otherwise run forever.
    for (int32_t id = dungeon.StartStageId;
         id != 0 && id != stageId && std::ranges::count(passed, id) == 0; id = StageAfter(id)) {
      passed.push_back(id);
    }
  } catch (const engine::Error&) {
    // A broken chain ends where it breaks. Whoever comes to that stage will be told.
  }
  return int(passed.size()) + 1;
}

std::vector<int32_t> TowerRules::AchievedMissions(const Json& missions,
                                                  const RoguePVP::Party& party,
                                                  const SoloDuelHistory& run) {
  std::vector<int32_t> achieved;
  // Positions count the entries that fail too: met, unmet, met gives 0 and 2.
  for (size_t i = 0; missions.is_array() && i < missions.size(); ++i) {
    if (IsAchieved(missions[i], party, run)) achieved.push_back(int32_t(i));
  }
  return achieved;
}
