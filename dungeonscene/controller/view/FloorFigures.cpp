/*
 * Turns enemy rows and vorn numbers into indices into GameManager::_enemyPrefab. Needed gathers
 * three lists, and each number in them has gone through Checked or is the 1 that OfRow gives for a
 * missing row.
 */
#include "dungeonscene/controller/view/FloorFigures.h"

#include "account/MonsterVorn.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/RunAccess.h"
#include "masterdata/formats/ExcelDataManager.h"

// The last valid index is kCount - 1; both -1 and kCount come back as 1.
int FloorFigures::Checked(int figureNo) {
  constexpr int kCount = std::tuple_size_v<decltype(GameManager::_enemyPrefab)>;
  return figureNo >= 0 && figureNo < kCount ? figureNo : 1;
}

int FloorFigures::OfRow(int enemyId) {
  const auto row = engine::Ref(ExcelDataManager::Instance())->GetEnemyData(enemyId);
  return row ? Checked(row->PrefabId) : 1;
}

int FloorFigures::ShownId(const RogueLib::EnemyClass& enemy) {
  return enemy.mimeticExcelId != 0 ? enemy.mimeticExcelId : enemy.excelId;
}

// The lists keep duplicates: two living enemies with the same figure put its number in twice.
std::array<std::vector<int>, 3> FloorFigures::Needed() {
  std::vector<int> living, coming, vorns;
  for (const RogueLib::EnemyClass* enemy : run::ActingEnemies()) {
    if (!enemy->IsDead()) living.push_back(OfRow(ShownId(*enemy)));
  }
  for (const int id : RogueLib::EnemyManager::Instance().spawnList) coming.push_back(OfRow(id));
  for (const RogueLib::PLAYER::VORN& slot : run::Player().equippedVorns) {
    if (slot.vorn) vorns.push_back(Checked(slot.vorn->EnemyNo()));
  }
  return {living, coming, vorns};
}
