/*
 * Works out the caps on what a run pays from the row and the configuration, and parses the mission
 * text.
 */
#include "masterdata/tables/dungeon/DungeonData.h"

#include <algorithm>

#include "engine/system/Error.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonUtil.h"
#include "masterdata/tables/core/DefineRow.h"
#include "masterdata/tables/dungeon/AreaData.h"

namespace Master {

template class RowOf<DungeonData>;

int32_t DungeonData::GetStageMaxExp() const {
  // Four times a large reward does not fit into 32 bits: the cap is then the largest there is.
  const int64_t cap = MaxExp != 0 ? MaxExp : int64_t{4} * Exp;
  // With MaxExp 0 and Exp 1000 the cap is 4000, unless Stage.MaxExp is lower.
  return static_cast<int32_t>(
      std::clamp<int64_t>(cap, INT32_MIN, Configure::GetInt("Stage.MaxExp", 1500000)));
}

int32_t DungeonData::GetStageMaxGold() const {
  // A MaxGold of 0 has no special meaning here, unlike MaxExp: the result is then at most 0.
  return std::min(Configure::GetInt("Stage.MaxGold", 1000000), MaxGold);
}

Json DungeonData::mission_jobject() const {
  if (Mission.empty()) return nullptr;
  // Objects listed without brackets, such as {...},{...}, become a list here.
  Json missions =
      MarloxLib::Qs::JsonUtil::Deserialize(Mission.front() == '[' ? Mission : "[" + Mission + "]");
  if (!std::all_of(missions.begin(), missions.end(),
                   [](const Json& one) { return one.is_object(); })) {
    throw engine::Error("the missions of a dungeon are no list of objects");
  }
  return missions;
}

}  // namespace Master
