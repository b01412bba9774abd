// The members' figures, and the gauges of their parties.

#include <algorithm>

#include "dungeonscene/controller/view/FloorFigures.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/figures/PVPTeamIconManager.h"
#include "engine/motion/Tweens.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/hud/PVPPartyHitPointGuage.h"
#include "services/widgets/Parts.h"

using RogueLib::EnemyClass;

// Builds the figure of one member and enters it under its enemyNo, replacing the entry there
// without removing the old object. SpawnEnemy removes that first.
void PVPManager::makeEnemyObject(EnemyClass& enemyObject, int x, int y, int eid) {
  const int enemyNo = enemyObject.enemyNo;
  const int kind = FloorFigures::OfRow(eid);
  // Without a prefab nothing is built now: the load is started, and SpawnEnemy comes back here
  // when it delivers. The handle is asked again at that time, as the member may have died while
  // waiting, and one that has a figure by then does not get a second.
  if (!_enemyPrefab[kind]) {
    // One that a skill has called in.
    const auto makeLate = [this, enemy = enemyObject.Handle()] {
      const EnemyClass* living = enemy.Alive();
      if (living && !EnemyFigure(living->enemyNo)) SpawnEnemy(living->enemyNo);
    };
    LoadEnemyPrefab(kind).Subscribe(makeLate).EndWith(this);
    return;
  }
  engine::SceneObject& object =
      parts::Place(*_enemyPrefab[kind], *_mapRoot, CellPosition({x, y}), parts::kPlainSize);
  auto& walk = object.GetOrAdd<engine::PositionTween>();
  // Both ends are the figure's own place, so the tween does not pull it elsewhere before its first
  // move.
  walk.from = walk.to = object.LocalPosition();
  enemyObjectArray.at(enemyNo) = &object;

  EnemyManager& figure = *Ref<EnemyManager>(object.Get<EnemyManager>());
  figure.SetEnemyObjectArrayIdx(enemyNo);
  // Party number 0 means no party, and such a member gets neither a cursor colour nor a team
  // number.
  if (const int partyNo = pvpengine().PartyNo(enemyNo)) {
    figure.SetCursor(partyNo, false);  // in the colour of fire, or of water
    figure.SetEnemyTeamNo(partyNo);
  }
  figure.UpdateStatusIcon(enemyObject);
  figure.SetDirection(enemyObject.direction, true);
  UpdateEnemyPosition(enemyObject, {x, y});
  figure.is_cursor = enemyObject.IsShowCursor();
  parts::Show(figure.cursor, figure.is_cursor);
  if (!enemyObject.IsShowHPGauge()) figure.HideTeamIcon();
  if (const PVPTeamIconManager* icon = figure.GetTeamIconManager()) {
    parts::Show(icon->hpbar, IsEnemyHpGauge);
  }
}

// Gives a living member a new figure in place of the old one. A dead one keeps what it has and is
// still returned; null means only that the number is unknown.
EnemyClass* PVPManager::SpawnEnemy(int enemyNo) {
  EnemyClass* enemy = pvpengine().enemyManager->Find(enemyNo);
  if (!enemy) return nullptr;
  if (!enemy->IsDead()) {
    parts::Remove(enemyObjectArray.at(enemyNo));
    makeEnemyObject(*enemy, enemy->position.x, enemy->position.y, enemy->excelId);
  }
  UpdateEnemy(enemyNo, enemy->position, enemy->position);
  return enemy;
}

void PVPManager::UpdateEnemy(int enemyNo, POINT, POINT to) {
  EnemyClass& enemy = pvpengine().enemyManager->FindEnemy(enemyNo);
  EnemyManager* figure = EnemyFigure(enemyNo);
  if (!figure || enemy.IsDead()) return;  // a ghost is still thrown back
  // The start is where the figure stands now, not the position passed in. If it is already at the
  // target it just turns, otherwise it walks there.
  const engine::Vector3 here = figure->Owner().LocalPosition(), there = CellPosition(to);
  here.x == there.x&& here.y == there.y ? figure->SetDirection(enemy.direction)
                                        : figure->Move(here, there, enemy.direction);
  UpdateEnemyPosition(enemy, to);
  ShowEnemy(enemy, enemyNo, true);
}

void PVPManager::UpdateEnemyPosition(EnemyClass& enemy, POINT pos) {
  constexpr int kDepthsFromNorth[] = {6, 7, 8, 10, 12, 13, 14};
  // Rows are counted from three above the camera's. With the camera at y 10, y 8 gives row 1 and
  // depth 7, y 10 gives depth 10, and y 20 is held at the last row, depth 14. The subtraction is
  // done in 64 bits so that extreme positions cannot overflow.
  const int64_t row = std::clamp<int64_t>(int64_t{pos.y} - lastplayer_y + 3, 0, 6);
  if (EnemyManager* figure = EnemyFigure(enemy.enemyNo)) figure->SetDepth(kDepthsFromNorth[row]);
}

void PVPManager::UpdateEnemyStatusIcon(int enemyNo) {
  EnemyManager* figure = EnemyFigure(enemyNo);
  if (figure) figure->UpdateStatusIcon(pvpengine().enemyManager->FindEnemy(enemyNo));
}

void PVPManager::ShowEnemy(EnemyClass& enemyData, int eid, bool show) {
  EnemyManager* figure = EnemyFigure(eid);
  if (!figure) return;
  // A trap lurks until it is revealed. Asked to show a lurking or invisible member, the code hides
  // the figure but shows its dummySprite; with show false both are hidden.
  const bool lurks = !enemyData.IsRevelation() &&
                     (enemyData.IsDriverParam("TRAP") || enemyData.IsDriverParam("TRAPGOLD"));
  if (show && !lurks && !enemyData.IsInvisible()) {
    figure->SetVisible();
  } else {
    figure->SetHidden();
    parts::Show(figure->dummySprite, show);
  }
}

void PVPManager::UpdateStatusIcons() {
  for (const EnemyClass* enemy : pvpengine().enemyManager->FindAllEnemy()) {
    UpdateEnemyStatusIcon(enemy->enemyNo);
  }
}

// --- gauges ---

PVPPartyHitPointGuage* PVPManager::PartyGauge(int partyNo) const {
  // Parties count from 1 and the array from 0, so party 2 is at index 1. Numbers outside the array
  // give null, which the callers skip.
  return partyNo >= 1 && partyNo <= std::ssize(partyGuage) ? partyGuage[partyNo - 1].Get()
                                                           : nullptr;
}

void PVPManager::InitializePartyGauges() {
  for (const int partyNo : {1, 2}) {
    if (PVPPartyHitPointGuage* gauge = PartyGauge(partyNo)) {
      RoguePVP::Party* party = FieldParty(partyNo);
      // A missing party starts its gauge at 0 of 0, so it does not keep an earlier party's values.
      party ? gauge->Initialize(party->GetTotalMaxHitPoint(), party->GetTotalHitPointNow())
            : gauge->Initialize(0, 0);
    }
  }
}

void PVPManager::UpdatePartyGauges() {
  for (const int partyNo : {1, 2}) {
    if (PVPPartyHitPointGuage* gauge = PartyGauge(partyNo)) {
      RoguePVP::Party* party = FieldParty(partyNo);
      // The maximum goes first, since it may have changed along with the value. Without a party
      // the maximum is left as it was and only the value drops to 0.
      if (party) gauge->SetMaxValue(party->GetTotalMaxHitPoint());
      gauge->SetValue(party ? party->GetTotalHitPointNow() : 0);
    }
  }
}

void PVPManager::UpdateHPGaugeAll() {
  UpdateStatusIcons();
  UpdatePartyGauges();
}
