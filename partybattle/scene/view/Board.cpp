// The stage, the view of it, and what lies on it.

#include "contentstore/ResourceCache.h"
#include "dungeon/map/MapManager.h"
#include "dungeonscene/controller/presentation/Catalogue.h"
#include "dungeonscene/controller/view/FloorFigures.h"
#include "dungeonscene/figures/BOSSPanel.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/map/MapChipManager.h"
#include "dungeonscene/map/backgrounds/MapBGManager.h"
#include "engine/frame/Callback.h"
#include "engine/layout/Copy.h"
#include "engine/motion/Tweens.h"
#include "engine/stream/StreamWait.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/tables/dungeon/StageData.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "services/widgets/Parts.h"
#include "webapi/WebApiManager.h"

namespace {

// The stage's own objects stand beside the map, and follow it.
engine::SceneObject* ObjectRoot(const PVPManager& scene) {
  return engine::Ref(scene._mapRoot->Parent())->Find("MapObject");
}

// The template for object.id must be in extraObjectTemplates before this is called. If several
// objects are placed, the last one stays as bossEnemy.
void PlaceStageObject(PVPManager& scene, const RogueLib::MapManager::EXOBJECT& object) {
  engine::SceneObject& root = *engine::Ref(ObjectRoot(scene));
  engine::SceneObject& copy = engine::Copy(*scene.extraObjectTemplates[object.id], &root);
  copy.name = object.objName;
  if (BOSSPanel* panel = BOSSPanel::Instance()) panel->SetCelanim(copy, root);
  copy.SetLocalPosition({float(object.x + object.adjx), float(object.y + object.adjy), 0});
  copy.SetLocalScale({});  // until it appears
  scene.bossEnemy = &copy;
  scene.bossEnemyNo = object.id;
}

}  // namespace

// Builds the floor in at most five tries, with a fresh seed after each of the first four failures.
// The seed is written into the caller's stage, so afterwards it holds the one that worked. The old
// map and background are gone before the first try; when the fifth fails, IsPrepareGameError is
// set and the view is not updated.
void PVPManager::floorResetP(RogueLib::STRUCT::STAGE& stage) {
  constexpr int kTries = 5;
  if (MapChipManager* chips = MapChipManager::Instance()) chips->ClearMap();
  if (MapBGManager* background = MapBGManager::Instance()) background->ReleasePrefab();
  IsPrepareGameError = false;
  for (int tried = 1; !pvpengine().CreateStage(stage); ++tried) {
    if (tried == kTries) {
      IsPrepareGameError = true;
      return WebApiManager::SendLog(Composed("cant CreateStage\tfloorResetP\t{0}\t{1}\t{2}",
                                             stage.dungeonId, stage.stageId, stage.seed),
                                    Json());
    }
    Configure::LogWarning("Dev", Composed("retry CreateStage:{0} {1} {2}", stage.dungeonId,
                                          stage.stageId, stage.seed));
    stage.seed = pvpengine().GetStageSeed(stage.stageId, 0);
  }
  // Direct, because the camera may look at the same cell as on the last floor, and UpdateMap would
  // then return without drawing the new one.
  updateMap(true, false);
}

// Loads the prefabs that makeEnemyObject needs to build its figures at once. The kinds are
// gathered before the first wait, so the loop does not depend on enemies that may change while it
// is suspended. A failed load is reported and the rest still go on; the flag stays true until all
// have been tried.
engine::Routine PVPManager::floorResetCoroutine1() {
  runFloorResetCoroutine = true;
  std::vector<int> kinds;
  for (const RogueLib::EnemyClass* enemy : pvpengine().enemyManager->FindAllEnemy()) {
    kinds.push_back(FloorFigures::OfRow(FloorFigures::ShownId(*enemy)));
  }
  for (const int kind : kinds) {
    try {
      co_await engine::EndOf(LoadEnemyPrefab(kind));
    } catch (const engine::Error&) {
      engine::ReportError(std::current_exception(), "the figures of a party battle");
    }
  }
  runFloorResetCoroutine = false;
}

// Replaces the stage's own object. The list is copied because the loop waits for loads, and the
// floor's list may change meanwhile. Entries of another type, or whose name is already found under
// the map's parent, are passed over; so is a load that ends without an object. An error costs only
// the object it belongs to.
engine::Routine PVPManager::floorResetCoroutine2() {
  runFloorResetCoroutine = true;
  parts::Remove(bossEnemy);
  const auto objects = pvpengine().Floor().exObjectList;
  for (const RogueLib::MapManager::EXOBJECT& object : objects) {
    if (object.genType != "object" || _mapRoot->Parent()->Find(object.objName)) continue;
    try {
      const auto loaded = co_await engine::FirstOf(
          ResourceCache::LoadAndRefCount<engine::SceneObject>(object.objName, Owner()));
      if (!loaded || !*loaded) continue;
      extraObjectTemplates[object.id] = *loaded;
      PlaceStageObject(*this, object);
    } catch (const engine::Error&) {
      engine::ReportError(std::current_exception(), object.objName);
    }
  }
  runFloorResetCoroutine = false;
}

// Clears the old figures before the resources are released, then builds the new ones. They start
// hidden, and whoever shows them does so later. The figure may still be missing after
// makeEnemyObject, since a prefab that is not loaded yet makes it come late; hence the test.
void PVPManager::prepareGame() {
  const auto& stage = pvpengine().Floor().stageData;
  MapBGManager* background = MapBGManager::Instance();
  if (background && stage) background->LoadPrefab(stage->bgNameList());
  for (ObjectRef& object : itemObjectArray) parts::Remove(object);
  for (ObjectRef& object : enemyObjectArray) parts::Remove(object);
  ResourceCache::ReleaseAll();
  CreatePlayerViewArea();
  for (RogueLib::EnemyClass* enemy : pvpengine().enemyManager->FindAllEnemy()) {
    makeEnemyObject(*enemy, enemy->position.x, enemy->position.y, FloorFigures::ShownId(*enemy));
    if (EnemyManager* figure = EnemyFigure(enemy->enemyNo)) figure->SetHidden();
    // One that has fallen in an earlier stage of the tower does not come.
    if (enemy->IsDead()) parts::Show(GetEnemyObjectArray(enemy->enemyNo), false);
  }
}

// --- the view ---

void PVPManager::updateMap(bool direct, bool) {
  UpdateMap(pvpengine().CameraPosition, direct, false);
}

void PVPManager::UpdateMap(POINT pos, bool direct, bool) {
  // A move to the cell already shown, or an arrival by warp, needs no sliding, so only a direct
  // call goes on. A position outside the map is refused even then.
  const bool stays =
      pos.Equals(lastplayer_x, lastplayer_y) || reserveEffect == Catalogue::kWarpArrival;
  if (!pos.InMapArray() || (stays && !direct)) return;
  UpdateMapActive(pos.x, pos.y);

  const Ref<MapChipManager> chips = MapChipManager::Instance();
  const int room = pvpengine().GetRoomNo(pos.x, pos.y);
  if (direct) {
    chips->Move(pos.x, pos.y, room);
  } else {
    // From (4, 5) to (6, 5) is two steps, so the duration is asked for with true; a move to (5, 5)
    // asks with false. It must be set before the tweens below, which use the same time to keep the
    // map and its objects together.
    const int steps = std::abs(pos.x - lastplayer_x) + std::abs(pos.y - lastplayer_y);
    moveDemoDurationTime = CalcModeDemoDurationTime(steps > 1);
    chips->TweenMove(pos.x, pos.y, room, moveDemoDurationTime, &Owner(), false);
    StartMoveDemo();
  }
  // The roots move against the camera: shifting them by the negative of the cell's position brings
  // that cell to the origin. A direct call takes no time.
  for (engine::SceneObject* root : {&*_mapRoot, ObjectRoot(*this)}) {
    if (!root) continue;
    engine::Tween::Begin<engine::PositionTween>(*root, direct ? 0 : moveDemoDurationTime,
                                                CellPosition(pos) * -1);
  }
  // Set only after the steps have been counted from the old cell, and before the enemies are
  // updated, because their depth is reckoned from lastplayer_y.
  lastplayer_x = pos.x;
  lastplayer_y = pos.y;
  for (RogueLib::EnemyClass* enemy : pvpengine().enemyManager->FindAllEnemy()) {
    UpdateEnemyPosition(*enemy, enemy->position);
  }
}

// The caller sets moveDemoDurationTime first; here the clock of the move starts, and isMove stays
// true until EndMapMove.
void PVPManager::StartMoveDemo() {
  moveDemoStartTime = engine::Clock::Time();
  isMove = true;
  stoppedTime = 0;
}

void PVPManager::EndMapMove() {
  if (MapChipManager* chips = MapChipManager::Instance()) chips->EndMapMove();
  isMove = false;
}

// The field is the room in the corner of the floor; where there is none, the one that the camera
// looks at.
void PVPManager::CreatePlayerViewArea() {
  const RogueLib::MapManager& map = pvpengine().Floor();
  // Flags of the previous field must go first. If no room is found they all stay false.
  viewFlag.Fill(false);
  const int inCorner = map.IsInRoom(2, 2);
  const int room = inCorner != 0 ? inCorner : map.IsInRoom(pvpengine().CameraPosition);
  if (room == 0) return;
  for (const auto& [key, corner] : map.Room(room).maskPattern) {
    const POINT cell = RogueLib::MAP::ROOM::DATA::CellOf(key);
    // Solid cells within the room's pattern stay out of the view area.
    viewFlag[cell] = !map.mapArray[cell].IsSolid();
  }
}

// --- items; traps have no figures here ---

void PVPManager::updateItemTrap() {
  // Only takes away figures whose item number has left the floor's itemDict; it makes no new ones.
  for (int itemNo = 0; itemNo < std::ssize(itemObjectArray); ++itemNo) {
    ObjectRef& object = itemObjectArray[itemNo];
    if (object && !pvpengine().Floor().itemDict.contains(itemNo)) parts::Remove(object);
  }
}
