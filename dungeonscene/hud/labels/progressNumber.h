#pragma once

#include "engine/object/Component.h"

// Its label shows how far the dungeon's set-up has come, from 0 to 100.
class progressNumber : public engine::Component {
 public:
  void OnFrame() override;
  static void Register();
};
