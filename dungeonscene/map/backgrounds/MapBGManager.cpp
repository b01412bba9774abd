/*
 * Builds a stage's background from a bundle and keeps it in step with the floor's variables.
 * LoadPrefab drops the old layers and, once the bundle has arrived, Generate copies the layer
 * templates into the front and back panels, gives them their behaviours and runs Modification for
 * the first time. Later calls of Modification pass changed variables on to the same layers. A
 * small camera component follows the map's root.
 */
#include "dungeonscene/map/backgrounds/MapBGManager.h"

#include "contentstore/ResourceRefcountBehaviour.h"
#include "dungeon/map/MapManager.h"
#include "dungeonscene/map/backgrounds/MapBGObjects.h"
#include "engine/layout/Copy.h"
#include "engine/object/Registry.h"
#include "engine/system/GeneralRandom.h"

void MapBGManager::LoadPrefab(const std::optional<std::vector<std::string>>& bgdata) {
  // Without a bundle name the present background stays, since this returns before anything is
  // released.
  if (!bgdata || bgdata->empty()) return;
  ReleasePrefab();
  ReleaseCache();
  const auto build = [this](const std::shared_ptr<ResourceCache::Resource>& bundle) {
    Owner().GetOrAdd<ResourceRefcountBehaviour>().SetTargetResource(bundle);
    if (const auto* config = bundle->FindComponent<MapBGObjectConfig>()) Generate(config->data);
  };
  // Kept in loading_ so that ReleasePrefab can cancel it; the callback uses `this`, hence the end
  // together with the component.
  loading_ = ResourceCache::LoadBundle(bgdata->front()).Subscribe(build).EndWith(this);
}

void MapBGManager::ReleasePrefab() {
  // Comes before the layers go, so that a bundle still loading cannot build new ones afterwards.
  loading_.Dispose();
  for (engine::SceneObject* layer : Layers()) layer->DestroyNow();
}

void MapBGManager::ReleaseCache() {
  if (auto* holder = Owner().Get<ResourceRefcountBehaviour>()) holder->SetTargetResource(nullptr);
}

// Returns a list of its own, front panel first, so that callers can destroy layers while they walk
// it.
std::vector<engine::SceneObject*> MapBGManager::Layers() const {
  std::vector<engine::SceneObject*> layers = bgFrontPanel->Children();
  layers.insert(layers.end(), bgBackPanel->Children().begin(), bgBackPanel->Children().end());
  return layers;
}

void MapBGManager::Generate(const MapBGObjectConfigAssetlet& config) {
  for (const MapBGLayerData& layer : config.layerData) {
    if (!layer.sceneling) continue;
    if (layer.copyType == MapBGLayerData::COPYTYPE::ONE) {
      MakeLayer(layer, {});
      continue;
    }
    // Four copies meet at the middle: a size of 640 by 1136 puts their centres at x -320 and 320,
    // y 568 and -568.
    const engine::Vector2 half = layer.size * 0.5f;
    for (const float y : {half.y, -half.y}) {
      for (const float x : {-half.x, half.x}) MakeLayer(layer, {x, y, 0});
    }
  }
  // Passes true so that colours and alphas start at the floor's values and do not fade in from the
  // template's.
  Modification(true);
}

void MapBGManager::MakeLayer(const MapBGLayerData& layer, engine::Vector3 position) {
  const bool isFront = layer.layerType == MapBGLayerData::LAYERTYPE::FRONT;
  const int number = static_cast<int>(layer.layerNo);
  auto& copy = engine::Copy(*layer.sceneling, (isFront ? bgFrontPanel : bgBackPanel).Get());
  // The name is also a key: Modification looks for "bgFront_1_active" and the like. The copies of
  // a FOUR layer share it, so one variable switches them together.
  copy.name = (isFront ? "bgFront_" : "bgBack_") + std::to_string(number);
  copy.SetLocalPosition(position);
  copy.SetLocalScale({1, 1, 1});
  if (auto* widget = copy.Get<engine::Widget>()) widget->SetDepth(number);
  MapBGObjectBase::AddAll(copy);
}

void MapBGManager::Modification(bool onLoadFlag) {
  using RogueLib::MapManager;
  for (engine::SceneObject* layer : Layers()) {
    // Walks a copy of the list, in case a behaviour adds a component to the layer on the way.
    for (engine::Component* component : std::vector(layer->Components())) {
      if (auto* behaviour = dynamic_cast<MapBGObjectBase*>(component)) {
        behaviour->Modification(onLoadFlag);
      }
    }
    const std::string key = layer->name + "_active";
    // A layer without such a variable keeps the state it has.
    if (MapManager::HasInstance() && MapManager::IsEventCommandVariable(key)) {
      layer->SetActive(MapManager::GetEventCommandVariable(key) != 0);
    }
  }
}

void MapBGManager::OnFrame() {
  using engine::GeneralRandom;
  fval = {GeneralRandom::Value(), GeneralRandom::Value(), GeneralRandom::Value()};
}

void MapBGCameraController::OnLateFrame() {
  const engine::Vector3 root = _mapRoot->LocalPosition();
  // Moves against the root: a root at (100, -50) puts the camera at (-100, 50), while z stays
  // fixed.
  Owner().SetLocalPosition({-root.x, -root.y, -1000});
}

void MapBGManager::Register() {
  using engine::Registry;
  using Layer = MapBGLayerData;
  Registry::Enumeration<Layer::LAYERTYPE>("MapBGLayerData+LAYERTYPE")
      .Entry("BACK", Layer::LAYERTYPE::BACK)
      .Entry("FRONT", Layer::LAYERTYPE::FRONT);
  Registry::Enumeration<Layer::LAYERNO>("MapBGLayerData+LAYERNO")
      .Entry("ZERO", Layer::LAYERNO::ZERO)
      .Entry("ONE", Layer::LAYERNO::ONE)
      .Entry("TWO", Layer::LAYERNO::TWO);
  Registry::Enumeration<Layer::COPYTYPE>("MapBGLayerData+COPYTYPE")
      .Entry("ONE", Layer::COPYTYPE::ONE)
      .Entry("FOUR", Layer::COPYTYPE::FOUR);
  Registry::Class<Layer>("MapBGLayerData")
      .Fields<&Layer::layerType, &Layer::layerNo, &Layer::copyType, &Layer::sceneling,
              &Layer::size>();
  Registry::Class<MapBGObjectConfigAssetlet>("MapBGObjectConfigAssetlet")
      .Fields<&MapBGObjectConfigAssetlet::layerData>();
  Registry::Class<MapBGObjectConfig, engine::Component>("MapBGObjectConfig")
      .Fields<&MapBGObjectConfig::data>();
  Registry::Class<MapBGManager, engine::Component>("MapBGManager")
      .Fields<&MapBGManager::bgBackPanel, &MapBGManager::bgFrontPanel>()
      .Operations<&MapBGManager::Modification>();
  Registry::Class<MapBGCameraController, engine::Component>("MapBGCameraController")
      .Fields<&MapBGCameraController::_mapRoot>();
}
