#pragma once

#include "engine/object/SceneObject.h"

// A component of which there is one. The first stays, and a later one takes its scene object with
// it.
template <class T>
class SoleComponent : public engine::Component {
 public:
  static T* Instance() { return instance_.Get(); }  // null before the first one exists

  void OnAwake() override {
    if (instance_) {
      Owner().DestroyNow();
    } else {
      instance_ = static_cast<T*>(this);
    }
  }

 private:
  static inline engine::Ref<T> instance_;
};
