/*
 * Holds the table of ailments and the one way to start them. Each row points to its counter in the
 * player's status, so Inflict can serve every row with the same code and treats only weakness and
 * sleep apart.
 */
#include "dungeon/combat/Ailments.h"

#include <algorithm>

#include "dungeon/player/Tools.h"

namespace RogueLib {

std::span<const Ailment> Ailment::All() {
  using S = StatusCounters;
  static constexpr Ailment kAilments[] = {
      // name, counter, message, spares a sleeper, has a sound, is common
      {"SLEEP", &S::sleepRateCount, Message::FellAsleep, true, true, true},
      {"POISON", &S::poisonRateCount, Message::PlayerPoisoned, true, true, true},
      {"ACID", &S::weakenedRateCount, Message::Weakened, true, true, true},
      {"CONFUSE", &S::confuseRateCount, Message::Confused, true, false, true},
      {"BLIND", &S::blindRateCount, Message::Blinded, true, true, false},
      {"BIND", &S::bindRateCount, Message::CaughtInTrap, false, false, false},
  };
  return kAilments;
}

// The pointer leads into the static table and stays valid; an unknown name gives null.
const Ailment* Ailment::Find(std::string_view name) {
  const auto found = std::ranges::find(All(), name, &Ailment::name);
  return found == All().end() ? nullptr : &*found;
}

void Ailment::Inflict(const std::function<int()>& turns) const {
  PlayerClass& player = run::Player();
  // Weakness only cancels a power-up here; it does not begin itself.
  if (counter == &StatusCounters::weakenedRateCount && player.IsPowerUp()) {
    player.powerUpRateCount = 0;
    return;
  }
  // A running status is not prolonged.
  if (player.*counter != 0 || (sparesSleeper && !player.DoNotSleep())) return;
  // The reset comes first so that it can't touch the new count.
  if (counter == &StatusCounters::sleepRateCount) player.ResetStatusAilmentForSleep();
  player.*counter = turns();
}

}  // namespace RogueLib
