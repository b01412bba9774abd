#pragma once

#include <vector>

#include "engine/object/SceneObject.h"

// Null-safe switches: nothing happens to an object that is none or destroyed.
class ScenelingPartial {
 public:
  static void SafeActive(engine::Ref<engine::SceneObject> gmo, bool flag) {
    if (gmo) gmo->SetActive(flag);
  }
  static bool SafeActiveSelf(engine::Ref<engine::SceneObject> gmo) {
    return gmo && gmo->IsActive();
  }
};

// Copies of one template, used again. The pool neither shows, hides nor moves them: its user does.
class ScenelingPool {
 public:
  explicit ScenelingPool(engine::Ref<engine::SceneObject> original) : original_(original) {}

  // The spare one that was released last, else a new copy.
  engine::SceneObject& Create();
  void Release(engine::SceneObject& obj);

  // Destroys the spare ones. The pool refuses all work afterwards.
  void Dispose();

 private:
  void CheckDisposed() const;

  engine::Ref<engine::SceneObject> original_;
  std::vector<engine::Ref<engine::SceneObject>> pool_;
  bool disposed_ = false;
};
