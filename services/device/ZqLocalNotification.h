#pragma once

#include <cstdint>

#include "engine/object/SceneObject.h"

// The notice that stamina is full, which the device shows by itself. It works from the moment that
// a scene has had one of these.
class ZqLocalNotification : public engine::Component {
 public:
  static inline engine::Ref<ZqLocalNotification> Instance;  // the last one

  static void Send(int32_t delay);  // seconds
  static void Clear();

  void OnAwake() override;

  static void Register();

 private:
  static inline bool isReady_ = false;
};
