#pragma once

#include <memory>
#include <utility>

class Armament;

namespace RogueLib::PLAYER {

// A place for an equipped weapon or shield.
struct ARMAMENT {
  std::shared_ptr<Armament> armament;  // none in an empty slot

  void Reset();  // a blank armament
  void SetArmament(std::shared_ptr<Armament> value) { armament = std::move(value); }

  static void Register();
};

}  // namespace RogueLib::PLAYER
