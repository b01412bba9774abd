#pragma once

// What this edition of the game changes in its scenes. Each component stands on its scene's root.

#include "engine/object/Component.h"

// Hides the features that the edition lacks, when the scene starts.
class pqHackHomeScene : public engine::Component {
 public:
  static inline engine::Ref<pqHackHomeScene> THIS;

  void CutFeature(bool cut);
  static void EnableAll(bool enable);  // for developers

  void OnAwake() override;
  void OnStart() override { CutFeature(true); }
};

// Hides and moves buttons of the vorn's detail window, but only on request.
class pqHackResultScene : public engine::Component {
 public:
  static inline engine::Ref<pqHackResultScene> THIS;

  void CutFeature(bool cut);
  static void EnableAll(bool enable);

  void OnAwake() override { THIS = this; }
};

class pqHackGameScene : public engine::Component {
 public:
  void OnAwake() override;
};

void RegisterEditionScenes();
