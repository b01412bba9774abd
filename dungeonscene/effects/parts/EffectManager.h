#pragma once

#include <array>
#include <vector>

#include "engine/object/SceneObject.h"

// Plays up to three of its templates, each after a delay of its own.
class EffectManager : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> effectPrefab;
  int playEffectA = 0, playEffectB = -1, playEffectC = -1;  // places in that list; -1: none
  float playEffectDelayA = 0, playEffectDelayB = 0, playEffectDelayC = 0;
  int playEffectDepth = -1;  // below 0 they keep theirs

  void Play();

  void OnFrame() override;

  static void Register();

 private:
  void Spawn(int entry);

  std::array<bool, 3> isDue_{};
  float playEffectStartTime = 0;
};
