#pragma once

// Carries objects over one change of scene. They become children of a holder that survives it, and
// roots of the new scene when that has loaded.

#include "engine/object/SceneObject.h"

class DontDestroyParent : public engine::Component {
 public:
  static DontDestroyParent& Instance();  // made at first use
  static void Register(engine::SceneObject& object);
  static void Register(engine::Component& component) { Register(component.Owner()); }

  void OnAwake() override;
  void OnDestroy() override;

  static void Register();

 private:
  void LetGo();

  int listener_ = 0;
};

class DontDestroyParentEX {
 public:
  // `self` does not matter: it lets any object or component ask for another one.
  template <class Self, class Target>
  static void DontDestroyOnNextLoad(const Self& /*self*/, Target& target) {
    DontDestroyParent::Register(target);
  }
};
