/*
 * Builds the scene objects that lie on map cells and decides when they can be seen. Items and
 * markers are kept by number, goals, traps and effects by cell key, and a new figure takes the
 * place of the one its slot held. Most visibility comes from viewFlag, which CreatePlayerViewArea
 * must have filled before ShowItems and ShowGoals read it; traps wait for the cell's isViewTrapBit
 * instead. The minimap is told of items, goals and traps as they come, and of items as they go.
 */
#include <utility>

#include "contentstore/ResourceCache.h"
#include "dungeon/core/grid/MapKinds.h"
#include "dungeonscene/bag/ItemSpriteManager.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/RunAccess.h"
#include "dungeonscene/controller/Scenery.h"
#include "dungeonscene/controller/presentation/CommandText.h"
#include "dungeonscene/map/MiniMapManager.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/Sprite.h"
#include "foundation/Configure.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "services/widgets/Parts.h"

namespace {

// The figure of a floor item that lies at `cell`, standing at `start`. None for no such item.
ItemSpriteManager* PlaceItem(GameManager& gm, int itemNo, RogueLib::POINT cell,
                             RogueLib::POINT start) {
  // A number without a row or outside the array leaves the old figure alone and gives null, so
  // callers must test the result.
  const auto row = run::FloorItemRow(itemNo);
  if (!row || itemNo < 0 || itemNo >= std::ssize(gm.itemObjectArray)) return nullptr;
  // Once the slot is overwritten nothing here could reach the earlier figure, so it has to go
  // first.
  parts::Remove(gm.itemObjectArray[itemNo]);
  engine::SceneObject& object =
      parts::Place(*gm._itemPrefab, *gm._mapRoot, gm.CellPosition(start), parts::kPlainSize);
  gm.itemObjectArray[itemNo] = &object;
  parts::ShowFullIcon(object, row->Mapchip);
  ItemSpriteManager& figure = *engine::Ref(object.Get<ItemSpriteManager>());
  // The figure keeps the cell where it will lie, not where it starts, because ShowItems looks up
  // viewFlag by these two fields.
  figure.x = cell.x;
  figure.y = cell.y;
  return &figure;
}

engine::SceneObject& PlaceOnCell(GameManager& gm, GameManager::ObjectsByCell& objects,
                                 const GameManager::ObjectRef& original, RogueLib::POINT cell) {
  // The reference points into the map itself, so assigning to it below fills the entry of this
  // cell, which is created empty if there was none.
  GameManager::ObjectRef& place = objects[GameManager::CellKey(cell)];
  parts::Remove(place);
  place = &parts::Place(*original, *gm._mapRoot, gm.CellPosition(cell), parts::kPlainSize);
  return *place;
}

// ReUpdateGoal leads here again for a gate that already stands. The attached glow is found by its
// clone name, and then no second one is requested.
void AddGateGlow(engine::SceneObject& gate) {
  if (!Configure::GetBool("Game.GoalEffect") || gate.Find("EffectExtensionMapGoal(Clone)")) return;
  // The glow may arrive after the gate has been destroyed. The captured Ref then tests as null,
  // and the glow is destroyed because it has nothing to hang on.
  const auto attach = [gate = engine::Ref(&gate)](GameManager::ObjectRef glow) {
    if (!gate) return glow->Destroy();
    glow->SetParent(gate.Get(), engine::Keep::LocalValues);
    glow->SetLocalPosition({});
    glow->SetActive(true);
  };
  ResourceCache::Create("EffectExtensionMapGoal").Subscribe(attach);
}

// The rules have him there as soon as the map begins to roll. What he finds lies until he has come.
float TimeToArrival(const GameManager& gm) {
  // A roll of 0.4 seconds at factor 0.75 leaves 0.1 second; a map that stands still leaves 0.
  const auto& roll = parts::Part<engine::PositionTween>(*gm._mapRoot);
  return roll.IsPlaying() ? roll.duration * (1 - roll.Factor()) : 0;
}

std::string TrapSprite(const Master::Trap& trap) {
  using Type = RogueLib::MAP::TRAP::TYPE;
  // SPECIAL takes its sprite from the row's own parameter. NONE and types beyond SPECIAL give an
  // empty name, and the rest are built from the number, so a type of value 3 gives "mc_trap03".
  const Type type = RogueLib::MAP::TRAP::Trap::getType(trap.DriverName);
  if (type == Type::SPECIAL)
    return CommandText(trap.DriverParameter).Text("trap_sprite", "mc_trap01");
  return type == Type::NONE || type > Type::SPECIAL ? "" : "mc_trap0" + std::to_string(int(type));
}

}  // namespace

// Only an item made during setup can be hidden. It is placed like any other but gets scale zero
// and no minimap mark, and UpdateFootOnButton later recognises it by that scale. Scale is used
// rather than activity because ShowItems switches activity by what is in view.
void GameManager::makeItemObject(int index, int x, int y, bool is_init) {
  ItemSpriteManager* figure = PlaceItem(*this, index, {x, y}, {x, y});
  if (!figure) return;
  const auto row = run::FloorItemRow(index);
  const bool isHidden = is_init && CommandText(row->Param).Text("born") == "hidden";
  figure->SetEffect(!isHidden && !run::IsOfKind(row.get(), "money"));
  if (isHidden) {
    figure->Owner().SetLocalScale({});  // until the player stands on it
  } else if (miniMapManager) {
    miniMapManager->makeItem(index, x, y);
  }
}

// The figure appears at fromPos and glides to its cell in 0.3 seconds, while its x and y and the
// minimap name the target from the start.
void GameManager::makeItemObjectFromPoint(int index, int x, int y, POINT fromPos) {
  ItemSpriteManager* figure = PlaceItem(*this, index, {x, y}, fromPos);
  if (!figure) return;
  engine::Tween::Begin<engine::PositionTween>(figure->Owner(), 0.3f, CellPosition({x, y}));
  figure->SetEffect(1);
  if (miniMapManager) miniMapManager->makeItem(index, x, y);
}

void GameManager::makeItemObjectFromPlayer(int index, int x, int y) {
  makeItemObjectFromPoint(index, x, y, run::Player().position);
}

void GameManager::makeEventObject(const std::string& goalCommand, int x, int y) {
  const std::string type = CommandText(goalCommand).Text("type");
  if (!POINT(x, y).InMapArray() || type == "pitfall") return;  // an open pit is no exit
  const int key = CellKey({x, y});
  // This must be asked before the indexing below, which would add the key. An entry whose object
  // is gone is not new: it gets a fresh object but no second minimap mark.
  const bool isNew = !goalObjectArray.contains(key);
  if (isNew || !goalObjectArray[key]) PlaceOnCell(*this, goalObjectArray, _eventPrefab, {x, y});
  engine::SceneObject& goal = *goalObjectArray[key];

  if (type == "magicgate") {
    parts::ShowFullIcon(goal, "goal");
    parts::SetText(stairGuide, StringManager::GetString("A16"));
    AddGateGlow(goal);
  } else if (type == "stairs") {
    parts::ShowFullIcon(goal, isStairUp ? "mc_stair_up" : "mc_stair_down");
    parts::SetText(stairGuide, StringManager::GetString(isStairUp ? "A17" : "A18"));
  } else {
    // A goal object is reused when the command of its cell changes, so the prefab's own sprite has
    // to be put back over a gate or stair icon.
    parts::ShowFullIcon(goal, engine::Ref(_eventPrefab->Get<engine::Sprite>())->SpriteName());
  }
  if (isNew) miniMapManager->makeEvent(1, x, y);
}

// The first argument is unused; the kind of trap is read from the map cell. An id without a row
// still gets a figure, with an empty sprite name.
void GameManager::makeTrapObject(int, int x, int y) {
  if (!POINT(x, y).InMapArray()) return;
  engine::SceneObject& figure = PlaceOnCell(*this, trapObjectArray, _trapPrefab, {x, y});
  const int id = run::Map().mapArray(x, y).trapExcelId;
  const auto row = engine::Ref(ExcelDataManager::Instance())->GetTrapData(id);
  parts::ShowFullIcon(figure, row ? TrapSprite(*row) : "");
  // The trap stays out of sight until updateTrap finds the cell's isViewTrapBit set.
  figure.SetActive(false);
  miniMapManager->makeTrap(CellKey({x, y}), x, y);
}

void GameManager::makeEffectObject(int, int x, int y) {
  if (POINT(x, y).InMapArray()) PlaceOnCell(*this, effectObjectArray, _effectRuzududPrefab, {x, y});
}

void GameManager::makeMarkerObject(int index, int x, int y) {
  if (index < 0 || index >= std::ssize(markerObjectArray)) return;
  parts::Remove(markerObjectArray[index]);
  markerObjectArray[index] =
      &parts::Place(*_markerPrefab, *_mapRoot, CellPosition({x, y}), parts::kPlainSize);
  // A new marker starts hidden, and one made again for the same index is hidden again.
  markerObjectArray[index]->SetActive(false);
}

void GameManager::ShowItems() {
  // During a warp the items keep the visibility they had.
  if (scenery::IsWarping(*this)) return;
  for (const ObjectRef& object : itemObjectArray) {
    const auto* figure = parts::Find<ItemSpriteManager>(object);
    if (figure) object->SetActive(viewFlag(figure->x, figure->y));
  }
}

void GameManager::ShowGoals() {
  if (scenery::IsWarping(*this)) return;
  for (const auto& [key, goal] : goalObjectArray) parts::Show(goal, viewFlag[CellOfKey(key)]);
}

// Brings the goal objects in line with the goal commands of the map. The walk goes over map cells
// and not over goalObjectArray, so entries can be erased on the way. Erasing the key also lets a
// later goal on that cell count as new and get its minimap mark.
void GameManager::ReUpdateGoal() {
  run::ForEachCell([&](POINT cell) {
    const std::string& goal = run::Cell(cell).goalCommand;
    if (!goal.empty()) return makeEventObject(goal, cell.x, cell.y);
    if (!goalObjectArray.contains(CellKey(cell))) return;
    parts::Remove(goalObjectArray[CellKey(cell)]);
    goalObjectArray.erase(CellKey(cell));
  });
  // Goals just placed have not been matched with the view yet; this refreshes viewFlag and then
  // shows or hides them.
  SetLightMapMove();
  miniMapManager->draw();
}

void GameManager::updateItemTrap() {
  if (scenery::IsWarping(*this)) return;
  for (int itemNo = 0; itemNo < std::ssize(itemObjectArray); ++itemNo) {
    // A figure whose number is no longer in itemDict has been taken or removed by the rules.
    if (!itemObjectArray[itemNo] || run::Map().itemDict.contains(itemNo)) continue;
    // The slot is emptied at once, so the next call does not handle the item twice, while the
    // object itself lives on until the map has rolled to its end.
    std::exchange(itemObjectArray[itemNo], nullptr)->DestroyAfter(TimeToArrival(*this));
    miniMapManager->deleteItem(itemNo);
  }
  updateTrap({});
}

// A zero position stands for all cells, while {3, 4} looks at that cell alone. Traps are only ever
// revealed here, never hidden again, and one already active is skipped so the minimap is told
// once.
void GameManager::updateTrap(POINT pos) {
  for (const auto& [key, figure] : trapObjectArray) {
    const POINT cell = CellOfKey(key);
    const bool isFound = (pos.IsZero() || pos == cell) && run::Cell(cell).isViewTrapBit;
    if (!isFound || !figure || figure->IsActive()) continue;
    figure->SetActive(true);
    miniMapManager->showTrap(key, true);
  }
}
