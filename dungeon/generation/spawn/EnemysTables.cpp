// What a stage says about its enemies: their sets, and what it adds to their driver parameters.

#include <algorithm>

#include "dungeon/Run.h"
#include "dungeon/generation/spawn/Enemys.h"
#include "dungeon/generation/spawn/SpawnSources.h"
#include "dungeon/map/events/EventText.h"
#include "foundation/json/StringToDictionary.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/tables/core/ColumnTexts.h"

namespace RogueLib::MAP::Spawn {
namespace {

// Matches anywhere in the text, so a word inside a longer name counts too.
bool Mentions(const Master::Enemy& row, std::string_view word) {
  return row.DriverParam.find(word) != std::string::npos;
}

// "HP_UP:10,FLY": numbers add up, a bare name is 0.
void MergeDriverParams(Enemys::DriverParams& params, std::string_view text) {
  if (text.empty()) return;
  for (const std::string_view item : Split(text, ",")) {
    const std::vector<std::string_view> pieces = Split(item, ":");
    const std::string name(pieces[0]);
    // A bare name sets 0 even over an earlier sum: "HP_UP:10,HP_UP" leaves 0.
    if (pieces.size() == 1) params[name] = 0;
    // An item whose value is no number is passed over. HP_UP:5 after HP_UP:10 gives 15, and the
    // sum is formed in 64 bits so that it cannot overflow before the cast.
    if (const auto value = pieces.size() == 2 ? ToInt32(pieces[1]) : std::nullopt) {
      params[name] = static_cast<int>(int64_t{params[name]} + *value);
    }
  }
}

}  // namespace

std::shared_ptr<Master::Enemy> RowOfEntry(std::string_view entry) {
  try {
    const Master::EnemyEntry parsed = Master::ParseEnemyEntry(entry);
    const auto row = ExcelDataManager::Instance()->GetEnemyData(parsed.id);
    return row ? row->UpdateMagnification(parsed.rate) : nullptr;
  } catch (const engine::Error&) {
    // An entry that cannot be parsed counts like one with an unknown id: the callers skip it and
    // go on with the list.
    return nullptr;
  }
}

bool MayRespawn(const Master::Enemy& row) {
  constexpr std::string_view kOnlyOnce[] = {"ROCK", "TRAPGOLD", "INVISIBLE", "MIMETIC",
                                            "NotRESPAWN"};
  return !ENEMY::DATA::IsBossId(row.Id) &&
         std::ranges::none_of(kOnlyOnce, [&](auto word) { return Mentions(row, word); });
}

std::vector<Enemys::EnemyLotsTable> Enemys::EnemyLotsTable::FromStageSetList(
    const Master::Rows<Master::StageSetList>& enemySet, bool ignoreRespown, bool withoutFly) {
  std::vector<EnemyLotsTable> tables(ENEMY_TYPE_J);
  // Sets past the tenth are ignored, and missing ones leave their table empty, which yields
  // nobody. The tables are ten either way, so set - 1 is a valid index for each of the sets 1 to
  // 10.
  for (size_t set = 0; set < std::min(tables.size(), enemySet.size()); ++set) {
    for (const auto& entry : enemySet[set]->ItemsList) {
      const auto row = RowOfEntry(entry->Id);
      if (!row) continue;
      // withoutFly has no effect unless ignoreRespown is set.
      if (ignoreRespown && (!MayRespawn(*row) || (withoutFly && !Mentions(*row, "FLY")))) continue;
      tables[set].Add(row, entry->Num);
    }
    // Without this step the remaining entries share the whole draw: of weights 30 and 10 with the
    // first left out, the second is sure to come.
    if (!ignoreRespown) tables[set].FillUpTo(enemySet[set]->Total);
  }
  return tables;
}

void Enemys::CreateStageDriverParam() {
  // Cleared before the early return, so a stage without parameters leaves nothing behind from an
  // earlier call.
  margedPartyDriverParams.fill({});
  const auto& stage = run::Map().stageData;
  const SharedJson params = stage ? EventText::Object(stage->DriverParam) : nullptr;
  if (!params) return;

  const std::string key = "AddDriverParam";
  DriverParams common;
  MergeDriverParams(common, EventText::Member(*params, key));
  margedPartyDriverParams.fill(common);
  // Each letter adds to the common part copied above: "HP_UP:10" for all and "HP_UP:5" under
  // AddDriverParamB give slot 2 the sum 15, while slot 0 keeps 10.
  for (int set = ENEMY_TYPE_A; set <= ENEMY_TYPE_J; ++set) {
    const char letter = static_cast<char>('A' + set - ENEMY_TYPE_A);
    MergeDriverParams(margedPartyDriverParams[set], EventText::Member(*params, key + letter));
  }
}

void Enemys::CreatSpawnList() {
  EnemyManager& roster = EnemyManager::Instance();
  roster.ClearRebirthList();
  const auto set = StageSet(&Master::StageData::EnemySetId);
  if (!set) return;
  const size_t listCount = std::min<size_t>(set->EnemySetsList.size(), ENEMY_TYPE_J);
  for (const auto& list : std::span(set->EnemySetsList).first(listCount)) {
    for (const auto& entry : list->ItemsList) {
      const auto row = RowOfEntry(entry->Id);
      if (!row) continue;
      roster.AddSpawnList(row->Id);
      // MIMETIC rows join the spawn list but not this one. The entry's whole text is kept and
      // compared, so one row with two different rates is listed twice.
      if (!MarloxLib::Qs::StringToDictionary::FindString(row->DriverParam, "MIMETIC", ",") &&
          std::ranges::count(roster.rebirthList, entry->Id) == 0) {
        roster.rebirthList.push_back(entry->Id);
      }
    }
  }
}

}  // namespace RogueLib::MAP::Spawn
