#pragma once

#include <string>

#include "engine/object/Component.h"

namespace engine {
class Label;
}

// Floor, level and hit points. The last two turn yellow, then red, as the hero weakens.
class StatusManager : public engine::Component {
 public:
  engine::Ref<engine::Label> labelBF, labelLevel, labelHP;

  void SetStatus(int bf, int bf_max, int level, int hp, int hp_max, bool is_stair_up);
  static std::string get2Digit(int number);
  void SetTimeZeroEffect();  // they blink
  void UnsetTimeZeroEffect();

  static void Register();
};
