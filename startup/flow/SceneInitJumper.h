#pragma once

#include <string>

#include "engine/object/Component.h"

// Sends the program to another scene when it starts in this one. Only the first of all jumpers in
// the whole run can do so.
class SceneInitJumper : public engine::Component {
 public:
  std::string SceneName;

  void OnEnable() override;

  static void Register();

 private:
  static inline bool onceJumped_ = false;
};
