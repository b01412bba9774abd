#pragma once

#include "engine/object/Component.h"

// The gear beside the turns that are left: it turns back as they pass, and forward with a flash
// when more are won.
class RestTurnGearManager : public engine::Component {
 public:
  void RotateGear(int turn);  // 30 degrees each; ignored while it turns
  void EndTween() { is_demo = false; }
  void Reset() { is_demo = false; }

  static void Register();

 private:
  bool is_demo = false;
};
