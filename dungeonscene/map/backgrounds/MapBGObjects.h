#pragma once

// What moves a background's layer: one behaviour for each of its parameter records. None of them
// runs before it has read the floor's variables once.

#include <optional>
#include <string>

#include "dungeonscene/map/backgrounds/MapBGObjectParams.h"
#include "engine/ui/Picture.h"

class MapBGObjectBase : public engine::Component {
 public:
  static void AddAll(engine::SceneObject& layer);

  virtual void Modification(bool onLoadFlag) = 0;
  virtual void ForceEditorUpdate() {}  // takes its parameter record anew, after a change of it

  static void Register();

 protected:
  // Variables of the floor; none when it has no such one.
  std::optional<bool> LoadIsActive() const;
  std::optional<bool> LoadIsAnim() const;
  std::optional<engine::Vector2> LoadVector2() const;
  std::optional<engine::Colour> LoadColor() const;
  std::optional<float> LoadAlpha() const;

  // How far the map has moved since the last call, in parts of `rangeFloor`.
  engine::Vector2 FollowMap(engine::Vector2 rangeFloor);

  bool isInitialized = false;
  bool isActiveFlag = false;
  std::string objectName;
  engine::Ref<engine::Picture> texture;

 private:
  template <class Behaviour, class Param>
  static void AddFor(engine::SceneObject& layer);

  engine::Vector2 oldPosition;
};

class MapBGObjectAlphaChange : public MapBGObjectBase {
 public:
  void LoadedInitialize(const MapBGObjectParamAlphaChange& param) { time = param.time; }
  void Modification(bool onLoadFlag) override;

 private:
  float time = 0;
};

class MapBGObjectColorChange : public MapBGObjectBase {
 public:
  void LoadedInitialize(const MapBGObjectParamColorChange& param) { time = param.time; }
  void Modification(bool onLoadFlag) override;

 private:
  float time = 0;
};

class MapBGObjectAnimation : public MapBGObjectBase {
 public:
  void LoadedInitialize(const MapBGObjectParamAnimation&) {}
  void Modification(bool onLoadFlag) override;
};

class MapBGObjectRandom : public MapBGObjectBase {
 public:
  void LoadedInitialize(const MapBGObjectParamRandom& param);
  void Modification(bool onLoadFlag) override;
  void OnAnimationEvent();
  void OnLateFrame() override;

 private:
  float time = 0, deltaTime = 0;
};

class MapBGObjectScroll : public MapBGObjectBase {
 public:
  void LoadedInitialize(const MapBGObjectParamScroll& param);
  void Modification(bool onLoadFlag) override;
  void ForceEditorUpdate() override;
  void OnLateFrame() override;

 protected:
  engine::Vector2 scrollSpeed, rangeFloor, adjustUV;
};

class MapBGObjectScroll2 : public MapBGObjectScroll {
 public:
  void LoadedInitialize(const MapBGObjectParamScroll2& param);
  void ForceEditorUpdate() override;
};

class MapBGObjectSpawnObject : public MapBGObjectBase {
 public:
  void LoadedInitialize(MapBGObjectParamSpawnObject& param);
  void Modification(bool onLoadFlag) override;
  void OnLateFrame() override;

 private:
  void Spawn();

  engine::Ref<MapBGObjectParamSpawnObject> param_;
  float deltaTime = 0;
  bool isFirst = true;
};
