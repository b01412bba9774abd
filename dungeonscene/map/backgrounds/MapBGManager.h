#pragma once

// Layers behind and in front of the map: mist that drifts, embers that rise. A stage names a bundle
// after its map ("base_name: MAP,BUNDLE"), whose root has a MapBGObjectConfig. Each layer is a
// template with parameter records (MapBGObjectParams.h), for each of which it gets a behaviour
// (MapBGObjects.h). The floor's events steer them through its variables.

#include <optional>
#include <string>
#include <vector>

#include "engine/stream/Stream.h"
#include "foundation/scene/Singletons.h"

struct MapBGLayerData {
  enum class LAYERTYPE { BACK, FRONT };
  enum class LAYERNO { ZERO, ONE, TWO };
  enum class COPYTYPE { ONE, FOUR };

  LAYERTYPE layerType = LAYERTYPE::BACK;
  LAYERNO layerNo = LAYERNO::ZERO;
  COPYTYPE copyType = COPYTYPE::ONE;
  engine::Ref<engine::SceneObject> sceneling;
  engine::Vector2 size;  // of one copy
};

struct MapBGObjectConfigAssetlet {
  std::vector<MapBGLayerData> layerData;
};

class MapBGObjectConfig : public engine::Component {
 public:
  MapBGObjectConfigAssetlet data;
};

class MapBGManager : public SingletonScenelet<MapBGManager> {
 public:
  engine::Ref<engine::SceneObject> bgBackPanel, bgFrontPanel;

  void LoadPrefab(const std::optional<std::vector<std::string>>& bgdata);  // the first of them
  void ReleasePrefab();  // the layers, also those that are on their way
  void ReleaseCache();   // their bundle

  // Reads the floor's variables again. While loading, nothing fades.
  void Modification(bool onLoadFlag);

  // The same within a frame, so that the copies of a layer jump alike.
  engine::Vector3 RandomValue() const { return fval; }

  void OnFrame() override;

  static void Register();

 private:
  void Generate(const MapBGObjectConfigAssetlet& config);
  void MakeLayer(const MapBGLayerData& layer, engine::Vector3 position);
  std::vector<engine::SceneObject*> Layers() const;

  engine::Subscription loading_;
  engine::Vector3 fval;
};

// Keeps a camera of the backgrounds over the map.
class MapBGCameraController : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> _mapRoot;

  void OnLateFrame() override;
};
