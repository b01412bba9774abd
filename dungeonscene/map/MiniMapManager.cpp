/*
 * Keeps a small picture of the floor in two chip layers, one for the ground and one for markers.
 * draw copies the known cells of the current map into the ground layer, reveals goals and moves
 * the player's marker. The make, show, position and delete calls edit tables of markers and raise
 * isUpdate; OnFrame then repaints the whole marker layer from them. Place hangs the root in one of
 * two frames, depending on isFullView_. OnAwake has to run before draw or ResetFloor, since it
 * creates the layers and the player's marker.
 */
#include "dungeonscene/map/MiniMapManager.h"

#include <algorithm>

#include "dungeon/Run.h"
#include "dungeon/core/grid/MapConst.h"
#include "dungeonscene/map/MapUnits.h"
#include "engine/layout/Copy.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Sprite.h"
#include "foundation/Configure.h"
#include "services/widgets/Parts.h"

using RogueLib::MapManager;

namespace {

// Register uses the name twice, as the entry of ColorName and, with miniMap before it, as the name
// of the template's field. The picture is looked up in the atlas of the layers.
struct MarkerKind {
  const char* name;
  std::string_view picture;
  engine::Ref<engine::SceneObject> MiniMapManager::*original;
};

// By ColorName.
constexpr MarkerKind kMarkerKinds[] = {
    {"Floor", "floor", &MiniMapManager::miniMapFloor},
    {"DamageFloor", "floor", &MiniMapManager::miniMapDamageFloor},
    {"Water", "water", &MiniMapManager::miniMapWater},
    {"Player", "player", &MiniMapManager::miniMapPlayer},
    {"Enemy", "enemy", &MiniMapManager::miniMapEnemy},
    {"Item", "item", &MiniMapManager::miniMapItem},
    {"Trap", "trap", &MiniMapManager::miniMapTrap},
    {"Goal", "goal", &MiniMapManager::miniMapGoal}};

// The cast to an unsigned index makes a negative value huge, so one comparison rejects values on
// either side of the table.
const MarkerKind* KindOfMarker(MiniMapManager::ColorName color) {
  const auto index = static_cast<size_t>(color);
  return index < std::size(kMarkerKinds) ? &kMarkerKinds[index] : nullptr;
}

}  // namespace

// Until OnAwake has run, instance is empty and the scene is searched instead. The result can be
// null, which MiniMapWindowChip checks.
MiniMapManager* MiniMapManager::Instance() {
  return instance ? instance.Get() : engine::Scenes::FindFirst<MiniMapManager>();
}

void MiniMapManager::OnAwake() {
  // A second mini map removes its own scene object and leaves the first in charge.
  if (instance) return Owner().Destroy();
  instance = this;
  playerObject = &engine::Copy(*miniMapPlayer, miniMapRoot.Get());
  playerObject->name = miniMapPlayer->name;
  playerObject->SetActive(true);
  // Both layers take the floor template's atlas, so a picture named in kMarkerKinds shows only if
  // that atlas has it.
  engine::Atlas* atlas = parts::Part<engine::Sprite>(*miniMapFloor).GetAtlas();
  constexpr auto kChipSize = static_cast<int>(WIDTH);
  miniMapBaseSprite = &QwidMapUISprite::CreateLayer("miniMap", *miniMapRoot, atlas, kChipSize, 55);
  miniMapObjSprite =
      &QwidMapUISprite::CreateLayer("miniObjMap", *miniMapRoot, atlas, kChipSize, 56);
}

// --- the view ---

void MiniMapManager::topHUD(bool topview, bool lockview) {
  std::string seed;
  // The seed appears just in the full view, with Dev set and a battle under way; otherwise the
  // text set below is empty and wipes an earlier seed.
  if (topview && Configure::GetBool("Dev") && RogueLib::Battle::HasCurrent()) {
    const RogueLib::STRUCT::STAGE stage = RogueLib::Battle::Current().GetStageData();
    seed = "seed=" + std::to_string(stage.dungeonId) + "/" + std::to_string(stage.stageId) + "/" +
           std::to_string(stage.seed);
  }
  debugSeedNo->SetText(seed);
  miniMapRoot->SetActive(topview || lockview);
  miniMapBG->SetActive(topview);
  miniMapContainer->SetActive(topview);
  parts::Show(coveredButtons, !topview);
  // Place reads this flag, so it is set first.
  isFullView_ = topview;
  Place();
}

void MiniMapManager::SetActive(bool active) {
  miniMapRoot->SetActive(active);
  // Showing brings back the root alone; hiding also closes the parts of the full view and returns
  // the buttons that topHUD had covered.
  if (active) return;
  miniMapBG->SetActive(false);
  miniMapContainer->SetActive(false);
  parts::Show(coveredButtons, true);
}

// The full view shows all of the floor, large. Over the game it keeps the player in its middle.
void MiniMapManager::Place() {
  if (!fullView || !overlay) return;
  engine::SceneObject& frame = isFullView_ ? *fullView : *overlay;
  if (miniMapRoot->Parent() != &frame) miniMapRoot->SetParent(&frame, engine::Keep::LocalValues);
  // Moving the root by minus the player's place puts him at the overlay's origin: in cell (10, 4)
  // he stands at (80, -32), so the root goes to (-80, 32).
  miniMapRoot->SetLocalPosition(isFullView_ ? engine::Vector3()
                                            : playerObject->LocalPosition() * -1);
}

void MiniMapManager::SetAreaDungeonName(const std::string& area, const std::string& dungeon) {
  labelAreaName->SetText(area);
  labelDungeonName->SetText(dungeon);
}

// --- the ground ---

void MiniMapManager::ResetFloor() {
  miniMapBaseSprite->ClearAll();
  for (Markers* markers : {&eventObjectInfo, &enemyObjectInfo, &itemObjectInfo, &trapObjectInfo}) {
    markers->clear();
  }
  // The marker layer keeps its chips until this repaint, which finds the tables empty and leaves
  // it blank.
  isUpdate = true;
}

void MiniMapManager::draw() {
  using Ground = RogueLib::FLOOR::TYPE;
  const MapManager& map = run::Map();
  // Starting from the player's own cell gives FitGround a valid span even when no cell is known
  // yet.
  RogueLib::POINT first = MapManager::PlayerCell(), last = first;
  for (int y = 0; y < RogueLib::MAP::CONST::MAX_HEIGHT; ++y) {
    for (int x = 0; x < RogueLib::MAP::CONST::MAX_WIDTH; ++x) {
      const RogueLib::MAP::FLOOR& cell = map.mapArray(x, y);
      if (!cell.isMinimapBit) continue;
      first = {std::min(first.x, x), std::min(first.y, y)};
      last = {std::max(last.x, x), std::max(last.y, y)};
      if (cell.floorBit == Ground::WATER) SetMiniChip(x, y, ColorName::Water);
      if (cell.floorBit == Ground::FLOOR) SetMiniChip(x, y, ColorName::Floor);
    }
  }
  for (const auto& [id, goal] : eventObjectInfo) {
    if (!goal.visible && map.mapArray(goal.posX, goal.posY).isMinimapBit) {
      // Nothing hides a goal again, so once seen it stays marked until ResetFloor.
      Change(eventObjectInfo, id)->visible = true;
    }
  }
  FitGround(first, last);
  isUpdate = true;  // items come into view without a change to their markers
  // Over the game the root is placed by this marker, so it moves before Place is called.
  playerObject->SetLocalPosition(PlaceOfCell(MapManager::PlayerCell(), WIDTH));
  Place();
}

void MiniMapManager::FitGround(RogueLib::POINT first, RogueLib::POINT last) {
  if (!ground) return;
  constexpr auto kChipSize = static_cast<int>(WIDTH);
  constexpr int kMargin = 1;
  // With known cells from (2, 3) to (5, 4) the difference is (3, 1). Counting both ends and a
  // margin on each side gives 6 by 4 cells, 48 by 32 units, centred at (28, -28).
  const RogueLib::POINT cells = last - first + RogueLib::POINT(1 + 2 * kMargin, 1 + 2 * kMargin);
  ground->SetSize(cells.x * kChipSize, cells.y * kChipSize);
  ground->Owner().SetLocalPosition((PlaceOfCell(first, WIDTH) + PlaceOfCell(last, WIDTH)) * 0.5f);
}

void MiniMapManager::UpdateFloor(int x, int y, RogueLib::FLOOR::TYPE floorBit) {
  // draw sets chips but takes none away, so ground that turns into wall is cleared here. Other
  // types wait for the next draw.
  if (floorBit == RogueLib::FLOOR::TYPE::WALL) deleteObject(x, y);
}

void MiniMapManager::SetMiniChip(int x, int y, ColorName color) {
  const MarkerKind* kind = KindOfMarker(color);
  // Relies on the order of ColorName, where Floor, DamageFloor and Water come first. A chip set on
  // the marker layer lasts only until the next PaintMarkers.
  const bool isGround = kind && color <= ColorName::Water;
  (isGround ? miniMapBaseSprite : miniMapObjSprite)->SetSpriteName(x, y, kind ? kind->picture : "");
}

void MiniMapManager::ClearMiniChip(int x, int y, bool isBase) {
  (isBase ? miniMapBaseSprite : miniMapObjSprite)->SetSpriteNo(x, y, -1);
}

engine::SceneObject* MiniMapManager::GetMinimapChipByName(ColorName colorName) const {
  const MarkerKind* kind = KindOfMarker(colorName);
  return kind ? (this->*kind->original).Get() : nullptr;
}

// --- markers ---

void MiniMapManager::Add(Markers& markers, int id, ObjectInfo marker) {
  // insert leaves an existing entry alone, so a repeated number keeps its old place and flags and
  // causes no repaint.
  if (markers.insert({id, marker}).second) isUpdate = true;
}

void MiniMapManager::Remove(Markers& markers, int id) {
  if (markers.erase(id) != 0) isUpdate = true;
}

// Takes it that the caller will alter the entry, and so asks for a repaint even if the new value
// equals the old.
MiniMapManager::ObjectInfo* MiniMapManager::Change(Markers& markers, int id) {
  if (!markers.contains(id)) return nullptr;
  isUpdate = true;
  return &markers.at(id);
}

void MiniMapManager::changeEnemyFromItem(int id) {
  if (ObjectInfo* enemy = Change(enemyObjectInfo, id)) enemy->isAsItem = false;
}

void MiniMapManager::changeItemFromEnemy(int id) {
  if (ObjectInfo* enemy = Change(enemyObjectInfo, id)) enemy->isAsItem = true;
}

void MiniMapManager::showEnemy(int id, bool active) {
  if (ObjectInfo* enemy = Change(enemyObjectInfo, id)) enemy->visible = active;
}

void MiniMapManager::showEnemyOutofItem(int id, bool active) {
  ObjectInfo* enemy = Change(enemyObjectInfo, id);
  if (enemy && !enemy->isAsItem) enemy->visible = active;
}

void MiniMapManager::positionEnemy(int id, int x, int y) {
  if (ObjectInfo* enemy = Change(enemyObjectInfo, id)) enemy->posX = x, enemy->posY = y;
}

void MiniMapManager::positionEnemy(int id, int x, int y, bool active) {
  positionEnemy(id, x, y);
  showEnemy(id, active);
}

void MiniMapManager::makeItem(int id, int x, int y) {
  // This makes sure that the entry exists, so the result of Change can be dereferenced. The
  // assignments then move an item that was there before.
  remakeItem(id, x, y);
  ObjectInfo& item = *Change(itemObjectInfo, id);
  item.posX = x;
  item.posY = y;
}

void MiniMapManager::showTrap(int id, bool active) {
  if (ObjectInfo* trap = Change(trapObjectInfo, id)) trap->visible = active;
}

void MiniMapManager::OnFrame() {
  // The flag is lowered before painting, so a change made meanwhile is painted in the next frame.
  if (std::exchange(isUpdate, false)) PaintMarkers();
}

// Of several on one cell, the last one shows.
void MiniMapManager::PaintMarkers() {
  using RogueLib::PlayerManager;
  const bool seesAllItems = PlayerManager::HasInstance() && run::Player().IsItemEye();
  for (const auto& [id, marker] : itemObjectInfo) {
    const auto& items = run::Map().itemDict;
    const auto item = items.find(id);
    // Written without Change, which would raise isUpdate again and repaint in every frame. An item
    // missing from the map's table is hidden unless the player has IsItemEye.
    itemObjectInfo.at(id).visible =
        seesAllItems || (item != items.end() && item->second && item->second->IsShow());
  }

  // A chip does not know its marker, so those moved or removed disappear only by clearing
  // everything and painting anew.
  miniMapObjSprite->ClearAll();
  const auto paint = [this](const Markers& markers, ColorName color, bool isAsItem = false) {
    for (const auto& [id, marker] : markers) {
      if (marker.visible && marker.isAsItem == isAsItem)
        SetMiniChip(marker.posX, marker.posY, color);
    }
  };
  // The order is the priority: with a visible trap and enemy both at (3, 4), the Trap chip is set
  // first and Enemy replaces it. Enemies are passed twice, and isAsItem decides which of the two
  // calls paints them.
  paint(eventObjectInfo, ColorName::Goal);
  paint(itemObjectInfo, ColorName::Item);
  paint(enemyObjectInfo, ColorName::Item, true);
  paint(trapObjectInfo, ColorName::Trap);
  paint(enemyObjectInfo, ColorName::Enemy);
}

void MiniMapManager::Register() {
  using engine::Registry;
  auto colours = Registry::Enumeration<ColorName>("MiniMapManager+ColorName");
  auto members = Registry::Class<MiniMapManager, engine::Component>("MiniMapManager");
  members
      .Fields<&MiniMapManager::miniMapRoot, &MiniMapManager::miniMapBG,
              &MiniMapManager::miniMapContainer, &MiniMapManager::fullView,
              &MiniMapManager::overlay, &MiniMapManager::debugSeedNo,
              &MiniMapManager::labelAreaName, &MiniMapManager::labelDungeonName,
              &MiniMapManager::coveredButtons, &MiniMapManager::ground>()
      .Operations<&MiniMapManager::SetActive, &MiniMapManager::topHUD, &MiniMapManager::draw>();
  // The offset in the table becomes the entry's value, so the table has to follow the order of
  // ColorName: Goal gets 7 and the field miniMapGoal.
  for (const MarkerKind& kind : kMarkerKinds) {
    colours.Entry(kind.name, &kind - kMarkerKinds);
    members.Field(std::string("miniMap") + kind.name, kind.original);
  }
}
