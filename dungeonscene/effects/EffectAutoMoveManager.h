#pragma once

#include <vector>

#include "dungeon/core/grid/POINT.h"
#include "engine/object/SceneObject.h"

// Marks the way that the player is about to walk. The markers fade behind him, and are used again.
class EffectAutoMoveManager : public engine::Component {
 public:
  static EffectAutoMoveManager* Instance();  // that of the scene, or null

  engine::Ref<engine::SceneObject> effectPrefab;     // has an EffectAutoMove
  engine::Ref<engine::SceneObject> showPanelObject;  // scrolls with the map

  void Add(const std::vector<RogueLib::POINT>& poslist);  // in place of the last way
  void AllDisable();

  void OnStart() override;

  static void Register();

 private:
  void CreatePoolList();
  engine::SceneObject& AddMarker();
  engine::SceneObject& GetNewObject();

  std::vector<engine::Ref<engine::SceneObject>> poolObject;
};

// One marker.
class EffectAutoMove : public engine::Component {
 public:
  static constexpr float TIMECOUNT = 0.2f;

  void Play(float seconds);  // it shows for so long, then fades and hides

  void OnFrame() override;

 private:
  float fadeStartTime_ = 0;
};
