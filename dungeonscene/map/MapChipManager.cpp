/*
 * Draws a floor as four layers of chips on panels that scroll against the hero, with a mask over
 * rooms. MoveTo sets a floor up: it loads the stage's tile set unless that is in use already, and
 * Arrive then fills the layers, places the map and sets isLoadedTexture. TweenMove scrolls from
 * there, while DrawMapForMove and DrawMask keep the drawn rectangle and the mask round the hero.
 * Event animations play once per cell, and QwidMapUISprite keeps which cells have played.
 */
#include "dungeonscene/map/MapChipManager.h"

#include <cmath>

#include "contentstore/ResourceRefcountBehaviour.h"
#include "dungeon/Run.h"
#include "dungeon/core/grid/MapConst.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/map/MapUnits.h"
#include "engine/object/Registry.h"
#include "engine/system/Log.h"
#include "engine/ui/Sprite.h"
#include "foundation/scene/SceneNames.h"
#include "foundation/scene/TweenPositionInt.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/tables/dungeon/StageData.h"

using RogueLib::MapManager;

namespace {

using Cell = RogueLib::MAP::FLOOR;

// Ties a layer to its panel and to the field of the cell that holds its chip. Its place in
// kChipLayers is also its index in layers_.
struct ChipLayerPlan {
  const char* name;
  engine::Ref<engine::SceneObject> MapChipManager::*parent;
  int depth;
  int Cell::*chip;
};

// By ChipLayer.
constexpr ChipLayerPlan kChipLayers[] = {
    {"base", &MapChipManager::basePanel, 10, &Cell::baseMapChipId},
    {"back", &MapChipManager::backPanel, 10, &Cell::backMapChipId},
    {"backFront", &MapChipManager::backPanel, 20, &Cell::backFrontMapChipId},
    {"front", &MapChipManager::frontPanel, 10, &Cell::frontMapChipId}};

template <class Visit>
void ForEachCell(Visit visit) {
  for (int y = 0; y < RogueLib::MAP::CONST::MAX_HEIGHT; ++y) {
    for (int x = 0; x < RogueLib::MAP::CONST::MAX_WIDTH; ++x) visit(x, y);
  }
}

}  // namespace

// --- a floor appears ---

void MapChipManager::MoveTo(int x, int y, int room, bool isTeleport) {
  playerX = x;
  playerY = y;
  roomNo = room;
  EndMapMove();
  // A load still under way for an earlier floor must not arrive on top of this one.
  loading_.Dispose();
  const auto& stage = run::Map().stageData;
  const std::string name = stage ? stage->TextureName : std::string();
  if (name == loadedTextureName) return Arrive(isTeleport);

  // The chips are wiped from here on, so even a teleport must draw them again, and both outcomes
  // of the load call Arrive(false). A failed load leaves loadedTextureName empty, so the next
  // floor with this set tries again.
  isLoadedTexture = false;
  PrepareLayers();
  for (const auto& layer : layers_) layer->ClearAll();
  ClearMap();
  mapMaskInRoomSprite->ClearAll();
  TakeTexture({}, nullptr);
  const auto arrive = [this, name](const std::shared_ptr<ResourceCache::Resource>& bundle) {
    TakeTexture(name, bundle);
    Arrive(false);
  };
  // The floor can be played without its pictures.
  const auto goOn = [this, name](std::exception_ptr) {
    engine::Log::Error("the tile set \"" + name + "\" cannot be loaded");
    Arrive(false);
  };
  loading_ = ResourceCache::LoadBundle(name).Subscribe(arrive, goOn).EndWith(this);
}

// Needs chipAtlas_, hence PrepareLayers first. The name is kept even if the texture cannot be
// found in the bundle, so the next floor with the same set does not load it again.
void MapChipManager::TakeTexture(const std::string& name,
                                 const std::shared_ptr<ResourceCache::Resource>& bundle) {
  std::shared_ptr<engine::Texture> texture;
  try {
    if (bundle) texture = bundle->FindObject<engine::Texture>(name + "RGBA");
  } catch (const engine::Error&) {
    engine::Log::Exception("the tile set " + name);
  }
  loadedTextureName = name;
  chipAtlas_->SetMaterial(std::make_shared<engine::Material>(texture));
  chipAtlas_->Owner().GetOrAdd<ResourceRefcountBehaviour>().SetTargetResource(bundle);
}

// ReUpdate has to follow DrawChips, as it puts the end of played animations over the chips just
// laid. A teleport within the same tile set keeps the chips it has.
void MapChipManager::Arrive(bool isTeleport) {
  PrepareLayers();
  if (!isTeleport) DrawChips();
  ReUpdate();
  DrawMapForMove(playerX, playerY);
  DrawMask(playerX, playerY, roomNo);
  // A scroll still running would pull the panel away from the place set below.
  for (engine::Component* component : rootPanel->Components()) {
    if (auto* scroll = dynamic_cast<engine::Tween*>(component)) scroll->SetEnabled(false);
  }
  rootPanel->SetLocalPosition(PlaceOfCell({-playerX, -playerY}));
  isLoadedTexture = true;
}

engine::Ref<engine::Atlas> MapChipManager::MaskAtlas() {
  return engine::Resources::Load<engine::Sprite>("Map/MapChipMask")->GetAtlas();
}

// Works once, with chipAtlas_ as the sign that it is done, so whoever needs the layers first may
// call it.
void MapChipManager::PrepareLayers() {
  if (chipAtlas_) return;
  // A copy of its own, since it gets the texture of each stage.
  engine::SceneObject* holder = engine::Resources::Create("Map/MapChip/MapChipAtlas2", &Owner());
  if (!holder) throw engine::Error("the template Map/MapChip/MapChipAtlas2 is missing");
  holder->SetActive(false);
  chipAtlas_ = holder->Get<engine::Atlas>();
  for (size_t i = 0; i < layers_.size(); ++i) {
    const ChipLayerPlan& plan = kChipLayers[i];
    layers_[i] = &QwidMapUISprite::CreateLayer(plan.name, *(this->*plan.parent), chipAtlas_,
                                               CHIP_WIDTH, plan.depth);
    layers_[i]->SetAnimationDictionary({});
  }
  mapMaskInRoomSprite =
      &QwidMapUISprite::CreateLayer("mask", *frontPanel, MaskAtlas(), CHIP_WIDTH, 20);
  mapMaskInRoomSprite->SetColour({0, 0, 0, 0.5f});
  mapMaskInRoomSprite->SetBoarderedUv(true);
}

void MapChipManager::DrawChips() {
  const MapManager& map = run::Map();
  for (const auto& layer : layers_) {
    layer->SetAnimationDictionary(map.mapAnimationData.animationChipDataDict);
  }
  ForEachCell([&](int x, int y) {
    const bool isPlayed = QwidMapUISprite::IsPlayed(x, y);
    for (size_t i = 0; i < layers_.size(); ++i) {
      // Chips count from 1 with 0 for none, sprites from 0: chip 5 is sprite 4, and 0 becomes -1.
      layers_[i]->SetSpriteNo(x, y, map.mapArray(x, y).*kChipLayers[i].chip - 1, isPlayed);
    }
  });
}

// --- scrolling ---

void MapChipManager::DrawMapForMove(int x, int y) {
  const auto show = [&](const engine::Ref<QwidMapUISprite>& layer) {
    if (!layer) return;
    // marginRows are added above and below: with 2, the rectangle begins two rows earlier and is
    // four rows taller.
    layer->SetDrawRect(x + VIEW_PLAYER_TO_LEFTTOP_CORRECTION_X,
                       y + VIEW_PLAYER_TO_LEFTTOP_CORRECTION_Y - marginRows, VIEW_MAP_WIDTH,
                       VIEW_MAP_HEIGHT + 2 * marginRows);
  };
  for (const auto& layer : layers_) show(layer);
  show(mapMaskInRoomSprite);
}

void MapChipManager::DrawMask(int x, int y, int room) {
  if (!mapMaskInRoomSprite) return;
  const MapManager& map = run::Map();
  QwidMapUISprite& mask = *mapMaskInRoomSprite;
  mask.SetEnabled(room != 0 && map.stageData && map.stageData->MaskType != 0 &&
                  TavrolinUtil::GetSceneName() != scenes::kBattle);
  if (!mask.IsEnabled()) return;
  const auto& pattern = map.Room(room).maskPattern;
  const int reachX = VIEW_MAP_WIDTH / 2, reachY = VIEW_MAP_HEIGHT / 2 + marginRows;
  for (int row = y - reachY; row <= y + reachY; ++row) {
    for (int column = x - reachX; column <= x + reachX; ++column) {
      const auto lit = pattern.find(RogueLib::MAP::ROOM::DATA::KeyOf({column, row}));
      mask.SetMask(column, row, lit == pattern.end() ? 0 : lit->second);
    }
  }
}

// Without tracking, rectangle and mask jump to the goal at once and only the panel glides. With
// tracking, playerX and playerY stay as they are, and OnFrame redraws at each new cell, since one
// rectangle covers only the view round a single cell.
void MapChipManager::TweenMove(int x, int y, int room, float duration, engine::SceneObject*,
                               bool tracking) {
  if (tracking) {
    oldPlayerX = playerX;
    oldPlayerY = playerY;
    isTracking = true;
  } else {
    playerX = x;
    playerY = y;
    DrawMapForMove(x, y);
    DrawMask(x, y, room);
  }
  isMoveing = true;
  TweenPositionInt::Begin(*rootPanel, duration, PlaceOfCell({-x, -y}));
}

// OnFrame must run before the flags fall, as it returns at once without them.
void MapChipManager::EndMapMove() {
  if (isTracking) OnFrame();  // the last stretch of the way
  isMoveing = isTracking = false;
}

engine::Vector2 MapChipManager::LocalPosition() const {
  const engine::Vector3 position = rootPanel->LocalPosition();
  return {position.x, position.y};
}

void MapChipManager::OnFrame() {
  if (!isMoveing || !isTracking) return;
  // The panel's x falls as the hero goes east and its y grows as he goes south: at -3.4 and 5.6
  // cells, the nearest cell is (3, 6).
  const int x = static_cast<int>(std::nearbyint(-LocalPosition().x / kCellSize));
  const int y = static_cast<int>(std::nearbyint(LocalPosition().y / kCellSize));
  if (x == oldPlayerX && y == oldPlayerY) return;
  oldPlayerX = x;
  oldPlayerY = y;
  if (GameManager* game = GameManager::Instance()) game->UpdateMapActive(x, y);
  DrawMapForMove(x, y);
  DrawMask(x, y, run::Map().IsInRoom(x, y));
}

// --- single cells ---

void MapChipManager::ChangeMapchip(ChipLayer layer, int x, int y, int chipNo) {
  if (QwidMapUISprite* grid = Layer(layer)) grid->SetSpriteNo(x, y, std::max(chipNo, 0) - 1);
}

void MapChipManager::ChangeMapchipObject(int x, int y, int type, int chipNo) {
  if (type >= 1 && type <= 4) ChangeMapchip(static_cast<ChipLayer>(type - 1), x, y, chipNo);
}

// Calls show on each layer whose chip here has an event animation, looked up by the map's number,
// not the sprite's. False means that no layer had one.
bool MapChipManager::ForEventAnimations(int x, int y, ShowAnimation show) {
  PrepareLayers();
  const MapManager& map = run::Map();
  const auto& animations = map.mapEventAnimationData.animationChipDataDict;
  bool hasAny = false;
  for (size_t i = 0; i < layers_.size(); ++i) {
    const int chip = map.mapArray(x, y).*kChipLayers[i].chip;
    const auto found = animations.find(chip);
    if (chip == 0 || found == animations.end()) continue;
    (*layers_[i].*show)(x, y, found->second);
    hasAny = true;
  }
  return hasAny;
}

// The cell is marked only if some layer had an animation, so a cell that gets an animated chip
// later can still play it.
void MapChipManager::DrawOneshotAnimation(int x, int y) {
  if (QwidMapUISprite::IsPlayed(x, y)) return;
  if (ForEventAnimations(x, y, &QwidMapUISprite::PlayOneshotAnimation)) {
    QwidMapUISprite::SetPlayed(x, y);
  }
}

// The end is shown first. In the other order, a cell that has just begun to play would already be
// marked and be sent to its end in the same call.
void MapChipManager::DrawOneshotAnimation2(int x, int y) {
  DrawOneshotAnimation3(x, y);
  DrawOneshotAnimation(x, y);
}

void MapChipManager::DrawOneshotAnimation3(int x, int y) {
  if (QwidMapUISprite::IsPlayed(x, y)) ForEventAnimations(x, y, &QwidMapUISprite::ShowOneshotEnd);
}

void MapChipManager::ReUpdate() {
  if (run::Map().mapEventAnimationData.animationChipDataDict.empty()) return;
  ForEachCell([this](int x, int y) { DrawOneshotAnimation3(x, y); });
}

void MapChipManager::ClearMap() {
  for (const auto& layer : layers_) {
    if (layer) layer->ClearAnimationInfo();
  }
}

void MapChipManager::Register() {
  engine::Registry::Class<MapChipManager, engine::Component>("MapChipManager")
      .Fields<&MapChipManager::rootPanel, &MapChipManager::basePanel, &MapChipManager::backPanel,
              &MapChipManager::frontPanel, &MapChipManager::marginRows>()
      .Property<&MapChipManager::Moveing>("Moveing")
      .Property<&MapChipManager::IsLoadedTexture>("IsLoadedTexture");
}
