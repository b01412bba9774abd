#pragma once

#include <string>

#include "engine/ui/Label.h"

// The banner that opens a floor. It takes the floor's title from the battle when it is made.
class FloorStartController : public engine::Component {
 public:
  engine::Ref<engine::Label> floorNumber, dungeonName;

  void SetDungeonName(const std::string& name) { dungeonName->SetText(name); }
  void SetLastFloor();

  void OnAwake() override;

  static void Register();
};
