/*
 * Writes floor, level and hit points into three labels and colours the last two by the share of
 * hit points that is left. The blinking of those two is switched separately, through their colour
 * tweens.
 */
#include "dungeonscene/hud/StatusManager.h"

#include "dungeon/core/run/Battle.h"
#include "dungeonscene/controller/GameManager.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "services/widgets/Parts.h"

void StatusManager::SetStatus(int bf, int bf_max, int level, int hp, int hp_max, bool is_stair_up) {
  const GameManager* game = GameManager::Instance();
  // Without a GameManager, or at a progress other than 100, the floor is blank. Once isClear
  // holds, its last text stays.
  if (!game || game->progressNumber() != 100) {
    labelBF->SetText("");
  } else if (!RogueLib::Battle::Current().SystemData().isClear()) {
    labelBF->SetText((is_stair_up ? "F " : "BF ") + std::to_string(bf) + "/" +
                     std::to_string(bf_max));
  }
  labelLevel->SetText("LV " + get2Digit(level));
  labelHP->SetText("HP " + get2Digit(hp) + "/" + get2Digit(hp_max));

  // Multiplying in 64 bits avoids rounding and overflow. Of 50 hit points, 10 are red, 11 to 25
  // yellow and 26 white.
  const engine::Colour colour = int64_t{hp} * 5 <= hp_max   ? engine::Colour{1, 0, 0}
                                : int64_t{hp} * 2 <= hp_max ? engine::Colour{1, 1, 0}
                                                            : engine::Colour{1, 1, 1};
  labelLevel->SetColour(colour);
  labelHP->SetColour(colour);
}

std::string StatusManager::get2Digit(int number) {
  return (number <= 9 ? "0" : "") + std::to_string(number);
}

void StatusManager::SetTimeZeroEffect() {
  for (const auto& label : {labelLevel, labelHP}) {
    parts::Part<engine::ColourTween>(label->Owner()).PlayForward();
  }
}

void StatusManager::UnsetTimeZeroEffect() {
  for (const auto& label : {labelLevel, labelHP}) {
    parts::Part<engine::ColourTween>(label->Owner()).Reset();
    // Back to the default colour; the one for the hit points returns with the next SetStatus.
    label->SetColour({});
  }
}

void StatusManager::Register() {
  using C = StatusManager;
  engine::Registry::Class<C, engine::Component>("StatusManager")
      .Fields<&C::labelBF, &C::labelLevel, &C::labelHP>();
}
