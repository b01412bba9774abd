#pragma once

// What this edition of the game changes in its scenes. Each component stands on its scene's root.

#include <string>
#include <vector>

#include "engine/object/Component.h"
#include "services/edition/pqSceneModifier.h"

// Hides the features that the edition lacks, when the scene starts.
class pqHackHomeScene : public engine::Component {
 public:
  static inline engine::Ref<pqHackHomeScene> THIS;
  static const std::vector<std::string> HideTargets, RemoveText;
  static const std::vector<pqSceneModifier::Pair> SwapTargets;

  void CutFeature(bool cut);
  static void EnableAll(bool enable);  // for developers

  void OnAwake() override;
  void OnStart() override { CutFeature(true); }
};

// Hides and moves buttons of the vorn's detail window, but only on request.
class pqHackResultScene : public engine::Component {
 public:
  static inline engine::Ref<pqHackResultScene> THIS;
  static const std::vector<std::string> HideTargets;
  static const std::vector<pqSceneModifier::Pair> SwapTargets;

  void CutFeature(bool cut);
  static void EnableAll(bool enable);

  void OnAwake() override { THIS = this; }
};

class pqHackGameScene : public engine::Component {
 public:
  void OnAwake() override;
};

void RegisterEditionScenes();
