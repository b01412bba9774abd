#pragma once

#include <string>

#include "engine/object/Component.h"

namespace engine {
class Label;
}

// The banner with which a floor begins. It takes the floor's title by itself.
class FloorStartController : public engine::Component {
 public:
  engine::Ref<engine::Label> floorNumber, dungeonName;

  void SetDungeonName(const std::string& name);
  void SetLastFloor();

  void OnAwake() override;
  static void Register();
};
