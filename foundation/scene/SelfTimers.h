#pragma once

// Timers for effects and notices: their objects hide or destroy themselves. They act in the first
// frame after their time, not in the one that meets it.

#include <cstdint>

#include "engine/object/Component.h"

// Hides the object a while after it was shown, each time.
class SelfDeactivator : public engine::Component {
 public:
  float deactive_time = 3;

  void OnEnable() override;
  void OnStart() override;
  void OnFrame() override;

  static void Register();

 private:
  float startTime = 0;
};

// Destroys the object a while after it was last shown.
class SelfDestroyer : public engine::Component {
 public:
  float destroy_time = 3;

  void OnEnable() override;
  void OnFrame() override;

  static void Register();

 private:
  float startTime = 0;
};

// Destroys the object a number of frames, at 30 per second, after its start.
class SelfEffectDestroyer : public engine::Component {
 public:
  int32_t total_frame = 30;

  void OnStart() override;
  void OnFrame() override;

  static void Register();

 private:
  float startTime = 0;
  float destroyTime = 1;
};
