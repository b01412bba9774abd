/*
 * Fills the shared containers of the row classes, then works out the values that rows take from
 * one another. The order matters: the tables are read first, the patch goes over them, and only
 * then are totals, sheets and names derived, with the enemy animations last. The derived values
 * come from the static Dict and List containers, so they cannot be set before the reading.
 */
#include "masterdata/formats/MasterDataManager.h"

#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/MasterTables.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/dungeon/EnemyAnim.h"
#include "masterdata/tables/meta/LoginBonus.h"
#include "masterdata/tables/meta/LoginSheet.h"
#include "masterdata/tables/meta/UserStatTemplate.h"
#include "masterdata/tables/vorn/MonsterLevel.h"
#include "masterdata/tables/vorn/VornTemplate.h"

using namespace Master;

namespace {

// The total includes the level's own Exp and follows the order of the list: Exp of 10, 20 and 30
// gives 10, 30 and 60.
void SumUpLevels() {
  int32_t total = 0;
  for (const auto& level : MonsterLevel::List) level->ExpTotal = total += level->Exp;
}

// Appends, so a second run over the same sheets would list each bonus twice.
void FillSheets() {
  for (const auto& bonus : LoginBonus::List) {
    LoginSheet::Dict.At(bonus->SheetId)->Bonuses.push_back(bonus);
  }
}

void NameStatistics() {
  Rows<UserStatTemplate> rows;
  for (const auto& [id, row] : UserStatTemplate::Dict) rows.push_back(row);
  UserStatTemplate::DictByName =
      decltype(UserStatTemplate::DictByName)(rows, &UserStatTemplate::Name);
}

void BindAll() {
  for (const MasterTable& table : MasterTable::All()) {
    if (table.bind) table.bind(table.name);
  }
  pqMasterDataPatch::pqPatchMaster();
  MasterDataManager::CompleteRows();
  for (const auto& [id, animation] : EnemyAnim::Dict) animation->OnDeserialized();
}

}  // namespace

void MasterDataManager::CompleteRows() {
  for (const auto& [id, vorn] : VornTemplate::Dict) vorn->OnDeserialized();
  SumUpLevels();
  FillSheets();
  NameStatistics();
}

void MasterDataManager::Bind() {
  const double start = engine::Clock::RealtimeSinceStartup();
  try {
    BindAll();
  } catch (const std::exception&) {
    // Only notes the failure; the caller still gets the same exception, and no load time is
    // logged.
    Configure::Log("Dev", "<color=red><b>masterが間違ってます</b></color>");
    throw;
  }
  const auto seconds = static_cast<float>(engine::Clock::RealtimeSinceStartup() - start);
  Configure::Log("FileManager.BindTimeLog", "fileName:bdat Deserialize time:" + FloatText(seconds));
}

std::shared_ptr<VornTemplate> MasterDataManager::GetVornDataBySoul(int32_t soul_id) const {
  for (const auto& [id, vorn] : VornTemplate::Dict) {
    if (vorn->PskillId == soul_id) return vorn;
  }
  return nullptr;
}

void MasterDataManager::Register() {
  engine::Registry::Class<MasterDataManager, engine::Component>("MasterDataManager");
}
