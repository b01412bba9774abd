#pragma once

#include "engine/object/SceneObject.h"

namespace engine {
class Label;
}
namespace RogueLib {
class CharacterData;
}

// One side of TestAgility: its numbers, and buttons that work while it is its turn.
class CharacterMonitor : public engine::Component {
 public:
  engine::Ref<engine::Label> title, agility, nextAgility, actionPoint, status;
  engine::Ref<RogueLib::CharacterData> character;

  void OnTurn();
  void OnHaste();  // these two at the other side
  void OnSlow();

  void OnFrame() override;

  static void Register();

 private:
  bool IsPlayer() const;
  bool HasTurn() const;
};
