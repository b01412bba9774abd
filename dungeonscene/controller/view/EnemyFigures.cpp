/*
 * Keeps the figures of a floor's enemies in step with the engine's data. LoadEnemyPrefab fills one
 * template for each kind, makeEnemyObject copies it into the slot of the enemy's number, and
 * UpdateEnemy then moves, layers and shows that copy and its mark on the mini-map. Templates are
 * shared by kind and figures are held by enemyNo, so a figure must be in its slot before it can be
 * updated. validateEnemyPosition compares the result with the data from time to time.
 */
#include <set>

#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/RunAccess.h"
#include "dungeonscene/controller/Scenery.h"
#include "dungeonscene/controller/view/FloorFigures.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/figures/HPGaugeController.h"
#include "dungeonscene/map/MiniMapManager.h"
#include "engine/motion/Tweens.h"
#include "engine/scene/Scenes.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/log/Debug.h"
#include "foundation/text/Text.h"
#include "services/widgets/Parts.h"

namespace {

using RogueLib::EnemyClass;

// Night eye overrides everything. Without it an enemy must not be invisible, and one with TRAP or
// TRAPGOLD must also have been revealed.
bool IsSeen(const EnemyClass& enemy) {
  if (run::Player().IsNightEye) return true;
  const bool isDisguised = enemy.IsDriverParam("TRAP") || enemy.IsDriverParam("TRAPGOLD");
  return !enemy.IsInvisible() && (!isDisguised || enemy.IsRevelation());
}

// The order of the cases matters. Near the hero a disguise does not count; farther off IsMinimap
// wins, then the enemy eye is needed. With that eye a TRAPGOLD enemy depends on its revelation
// alone, whether or not it is invisible.
bool IsOnMiniMap(const EnemyClass& enemy, bool isNear) {
  if (isNear) return !enemy.IsInvisible() || run::Player().IsNightEye;
  if (enemy.IsMinimap) return true;
  if (!run::Player().IsEnemyEye()) return false;
  return enemy.IsDriverParam("TRAPGOLD") ? enemy.IsRevelation() : !enemy.IsInvisible();
}

void MarkUnseenEnemy(MiniMapManager& miniMap, const EnemyClass& enemy, int enemyNo) {
  if (enemy.IsInvisible()) {
    miniMap.showEnemyOutofItem(enemyNo, run::Player().IsNightEye);
  } else if (!enemy.IsMinimap && run::Player().IsEnemyEye()) {
    miniMap.showEnemyOutofItem(enemyNo, true);
  } else {
    miniMap.showEnemy(enemyNo, enemy.IsMinimap);
  }
}

void SetUpFigure(EnemyManager& figure, const EnemyClass& enemy) {
  figure.UpdateStatusIcon();
  figure.SetCursor(int(enemy.elementType), enemy.IsBoss());
  figure.SetDirection(enemy.direction, true);
  // Such a rock looks south for good, so the turn comes before isDirFixed is set. It also loses
  // its cursor, even when the enemy would show one.
  const bool isOldRock = Configure::GetBool("Game.OldRock") && enemy.IsRock();
  if (isOldRock) {
    figure.SetDirection(RogueLib::DIRECTION::SOUTH);
    figure.isDirFixed = true;
  }
  if (enemy.IsShowCursor() && !isOldRock) return;
  figure.is_cursor = false;
  parts::Show(figure.cursor, false);
}

// Whether it has said that the figure or the floor has the enemy somewhere else.
bool ReportMisplaced(GameManager& gm, const EnemyClass& enemy, engine::Vector3 shown) {
  using Marlox::Qs::Debug;
  const std::string number = "EnemyNo." + std::to_string(enemy.enemyNo);
  const auto pair = [](engine::Vector3 p) { return FloatText(p.x) + "," + FloatText(p.y); };
  const engine::Vector3 due = gm.CellPosition(enemy.position);
  // Up to 5 units off on either axis is accepted: with 100 due, 104 passes and 106 is reported.
  const bool isOff = std::abs(shown.x - due.x) > 5 || std::abs(shown.y - due.y) > 5;
  // A dead enemy is not expected to hold its cell. Both checks are made, so one enemy can bring
  // two messages.
  const bool isLost = !enemy.IsDead() && run::Cell(enemy.position).enemyNo != enemy.enemyNo;
  if (isOff) {
    Debug::Log("Bad Position!: " + number + ", view(" + pair(shown) + "), data(" + pair(due) + ")");
    gm.AddMessage("場所ズレ(" + enemy.TrueName() + ")を検出");
  }
  if (isLost) {
    Debug::Log("Not found on Map!: " + number + ", pos(" + std::to_string(enemy.position.x) + "," +
               std::to_string(enemy.position.y) + ")");
    gm.AddMessage("地図不在(" + enemy.TrueName() + ")を検出");
  }
  return isOff || isLost;
}

}  // namespace

engine::Stream<GameManager::ObjectRef> GameManager::LoadEnemyPrefab(int kind) {
  kind = FloorFigures::Checked(kind);
  return engine::Stream<ObjectRef>::From([self = Ref<GameManager>(this),
                                          kind](engine::Observer<ObjectRef> listener) {
    const auto deliver = [self, kind, listener](ObjectRef figure) {
      // The controller may be gone by the time a load ends, so self is tested before its slots are
      // touched.
      if (!figure || !self) {
        return listener.Fail(std::make_exception_ptr(
            engine::Error("Cannot load enemy prefab " + std::to_string(kind))));
      }
      ObjectRef& kept = self->_enemyPrefab[kind];
      if (!kept) {
        kept = figure;
        kept->SetParent(self->_mapRoot->Parent()->Find("EnemyPrefabs"), engine::Keep::LocalValues);
        // Scaled to nothing, the template is not seen in the scene; makeEnemyObject gives its
        // copies kPlainSize.
        kept->SetLocalScale({});
      } else if (kept != figure) {
        figure->DestroyNow();  // another load was faster
      }
      listener.Next(kept);
      listener.Complete();
    };
    // A known template is delivered at once. It then equals the kept one, so it is neither stored
    // again nor destroyed.
    const ObjectRef known = self->_enemyPrefab[kind];
    known ? deliver(known) : EnemyManager::LoadAsync(kind, deliver);
  });
}

// Removes the templates of kinds that no group of the floor needs. The set merges kinds named by
// several groups, so needed kinds 7, 3 and 7 give a count of 2 and the list "3 7 ".
void GameManager::DestroyEnemyPrefabs() {
  std::set<int> needed;
  for (const std::vector<int>& group : FloorFigures::Needed())
    needed.insert(group.begin(), group.end());
  for (int kind = 0; kind < std::ssize(_enemyPrefab); ++kind) {
    if (_enemyPrefab[kind] && !needed.contains(kind)) parts::Remove(_enemyPrefab[kind]);
  }
  if (!Configure::GetBool("ShowFPS")) return;
  debug_enemyAssetCounterData_assetCount = int(needed.size());
  debug_enemyAssetCounterData_enemyList.clear();
  for (const int kind : needed) debug_enemyAssetCounterData_enemyList += std::to_string(kind) + " ";
}

// A number outside the array gives null, which EnemyFigure passes on to its callers as no figure.
GameManager::ObjectRef GameManager::GetEnemyObjectArray(int enemyNo) const {
  return enemyNo >= 0 && enemyNo < std::ssize(enemyObjectArray) ? enemyObjectArray[enemyNo]
                                                                : nullptr;
}

EnemyManager* GameManager::EnemyFigure(int enemyNo) const {
  return parts::Find<EnemyManager>(GetEnemyObjectArray(enemyNo));
}

// Here eid is a row of the enemy table, which OfRow turns into a kind; in ShowEnemy the same name
// holds an enemyNo.
void GameManager::makeEnemyObject(EnemyClass& enemyObject, int x, int y, int eid) {
  const int enemyNo = enemyObject.enemyNo;
  const int kind = FloorFigures::OfRow(eid);
  if (!_enemyPrefab[kind]) {
    // A kind that the floor did not foresee, such as one that a script summons.
    const auto makeLate = [this, enemy = enemyObject.Handle(), eid] {
      // The enemy can die, or get a figure by another way, while the template loads. Its present
      // position is used, not the x and y of the first call.
      EnemyClass* living = enemy.Alive();
      if (!living || EnemyFigure(living->enemyNo)) return;
      makeEnemyObject(*living, living->position.x, living->position.y, eid);
      UpdateEnemy(living->enemyNo, living->position, living->position);
    };
    LoadEnemyPrefab(kind).Subscribe(makeLate).EndWith(this);
    return;
  }
  engine::SceneObject& object =
      parts::Place(*_enemyPrefab[kind], *_mapRoot, CellPosition({x, y}), parts::kPlainSize);
  // Both ends of the walk are set to the new place, so the tween has no way to go from where the
  // template stood.
  if (auto* walk = object.Get<engine::PositionTween>())
    walk->from = walk->to = object.LocalPosition();
  enemyObjectArray.at(enemyNo) = &object;
  const Ref<EnemyManager> figure = object.Get<EnemyManager>();
  figure->SetEnemyObjectArrayIdx(enemyNo);
  figure->prefabNo = kind;
  SetUpFigure(*figure, enemyObject);

  if (!miniMapManager) return;
  const bool posesAsItem = enemyObject.IsHiddenAsGold() && !run::Player().IsNightEye;
  posesAsItem ? miniMapManager->makeEnemyForItem(enemyNo, x, y)
              : miniMapManager->makeEnemy(enemyNo, x, y);
}

// An empty slot gives null and changes nothing. Otherwise the old mark and figure go first, so
// that the number is not shown twice.
EnemyClass* GameManager::SpawnEnemy(int enemyNo) {
  EnemyClass* enemy = run::Enemy(enemyNo);
  if (!enemy) return nullptr;
  if (miniMapManager) miniMapManager->deleteEnemy(enemyNo);
  parts::Remove(enemyObjectArray.at(enemyNo));
  makeEnemyObject(*enemy, enemy->position.x, enemy->position.y, enemy->excelId);
  UpdateEnemy(enemyNo, enemy->position, enemy->position);
  return enemy;
}

// The engine is ahead of the screen: an enemy that has died since still takes this step, though its
// slot is empty by then.
void GameManager::UpdateEnemy(int enemyNo, POINT, POINT to) {
  EnemyManager* figure = EnemyFigure(enemyNo);
  if (!figure) return;
  EnemyClass* enemy = run::Enemy(enemyNo);
  const RogueLib::DIRECTION facing = enemy ? enemy->direction : figure->GetDirection();
  // The walk starts where the figure stands on the screen; the position the caller passes as the
  // start is not used.
  const engine::Vector3 place = figure->Owner().LocalPosition(), goal = CellPosition(to);
  if (place.x != goal.x || place.y != goal.y) {
    figure->Move(place, goal, facing);
  } else {
    figure->SetDirection(facing);
  }
  if (!enemy) {
    if (viewFlag[to]) figure->SetVisible();
    return;
  }
  if (enemy->hitPoint != 0 && run::Player().IsNightEye && enemy->IsDriverParam("TRAPGOLD")) {
    miniMapManager->changeEnemyFromItem(enemyNo);
  }
  UpdateBossGauge(enemyNo);
  UpdateEnemyPosition(*enemy, to);
  ShowEnemy(*enemy, enemyNo, viewFlag[to]);
}

void GameManager::UpdateEnemyPosition(EnemyClass& enemy, POINT pos) {
  // The hero and his equipment have the depths around 10; rows further south lie on top.
  const int rows = int(std::clamp<int64_t>(int64_t{pos.y} - lastplayer_y, -3, 3));
  const int depth = 10 + rows + (rows > 0) - (rows < 0);
  if (EnemyManager* figure = EnemyFigure(enemy.enemyNo)) figure->SetDepth(depth);
  miniMapManager->positionEnemy(enemy.enemyNo, pos.x, pos.y, IsOnMiniMap(enemy, viewFlag2[pos]));
}

void GameManager::UpdateEnemyStatusIcon(int enemyNo) {
  if (EnemyManager* figure = EnemyFigure(enemyNo)) return figure->UpdateStatusIcon();
  engine::Log::Error("UpdateEnemyStatusIcon error " + std::to_string(enemyNo));
}

void GameManager::ShowEnemy(EnemyClass& enemyData, int eid, bool show) {
  EnemyManager* figure = EnemyFigure(eid);
  if (!figure) return;
  if (show && IsSeen(enemyData)) {
    const bool showsItself = figure->SetVisible();
    return miniMapManager->showEnemy(eid, showsItself && !enemyData.IsDead());
  }
  figure->SetHidden();
  // In view but not to be seen: the figure is hidden first, then its dummySprite is shown in its
  // place.
  if (show) parts::Show(figure->dummySprite, true);
  MarkUnseenEnemy(*miniMapManager, enemyData, eid);
}

void GameManager::ShowAllEnemys() {
  if (scenery::IsWarping(*this)) return;
  for (EnemyClass* enemy : run::ActingEnemies()) {
    ShowEnemy(*enemy, enemy->enemyNo, run::Cell(enemy->position).isViewmapBit);
  }
}

void GameManager::UpdateBossGauge(int enemyNo) {
  const EnemyClass* boss = run::Enemy(enemyNo);
  if (!boss || !boss->IsBoss() || !_bosshpGaugeController) return;
  _bosshpGaugeController->SetMaxHP(boss->maxHitPoint, 300);
  _bosshpGaugeController->SetNowHP(boss->hitPoint);
}

// Does its work at most once in 3 seconds. Figures still walking are left out, since they are
// between cells and would be reported as misplaced.
void GameManager::validateEnemyPosition() {
  if (engine::Clock::Time() - validateEnemyTime < 3) return;
  validateEnemyTime = engine::Clock::Time();
  for (const EnemyClass* enemy : run::ActingEnemies()) {
    const ObjectRef figure = GetEnemyObjectArray(enemy->enemyNo);
    const auto* walk = parts::Find<engine::PositionTween>(figure);
    if (!figure || (walk && walk->IsPlaying())) continue;
    if (ReportMisplaced(*this, *enemy, figure->LocalPosition())) {
      parts::Show(ObjectRef(engine::Scenes::Find("AutoPilotManager")), false);
    }
  }
}
