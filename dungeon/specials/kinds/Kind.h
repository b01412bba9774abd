#pragma once

// What the kinds of specials are written with. A kind overrides EffectToCharacter for what it does
// and ShowEffect for how its way there looks, and has a row at the end of its file:
//
//   class Slash final : public Kind {
//     void EffectToCharacter(CharacterData& target) override { Hurt(target); }
//     void ShowEffect() override { Delay = ShowAlongPath("16_EffectSlash"); }
//   };
//
//   {Listed<Slash>("slash")},

#include <string>
#include <string_view>

#include "dungeon/specials/SpecialRegistry.h"
#include "dungeon/specials/SpecialUtil.h"
#include "dungeon/specials/Surroundings.h"
#include "dungeon/specials/presentation/Cues.h"
#include "masterdata/formats/StringManager.h"

namespace RogueLib::Specials {

class Kind : public Special {
 protected:
  EnemyClass* CastingEnemy() const { return AsEnemy(fromCharacter.Get()); }

  // Both answer whether the target is dead afterwards. The first deals the basic damage.
  bool Hurt(CharacterData& target) const { return Hurt(target, CalcBasicDamage(target)); }
  bool Hurt(CharacterData& target, const DamageInfo& hit) const {
    return target.AddDamage(fromCharacter.Get(), hit);
  }

  // Queues an effect. The special's "effect" and "sound" take the place of those given here.
  void QueueEffect(const POINT& cell, std::string_view effect, std::string_view sound, float delay,
                   std::string_view message = {}) const {
    SpecialUtil::ShowEffect(cell, GetEffectName(effect), GetSoundName(sound), delay, message);
  }

  // For ShowEffect. The first answers the seconds that it takes.
  float ShowAlongPath(std::string_view effect, std::string_view panel = kFloorFlash) const {
    return SpecialUtil::TestEffect(NeededScope(), effect, -1, panel);
  }
  void ShowAtOrigin(std::string_view effect, std::string_view sound = {}) const {
    Play({std::string(effect), from});
    PlaySound(sound);
  }
  bool HasScope(SpecialScope::ScopeType type) const { return NeededScope().Scope == type; }
  // Is it shown all over the room? In a party battle that would strike both sides.
  bool FillsRoom() const { return run::InDungeon() && HasScope(SpecialScope::ScopeType::ROOM); }
};

// A kind that is shown as most are: as a light that runs along its path.
class LitKind : public Kind {
 public:
  void ShowEffect() override { Delay = ShowAlongPath(kLight); }
};

// The status counter for a boon that is given within a turn, at whose end it is counted down for
// the first time. "Lasting" and chances to end stay what they are.
constexpr int WithThisTurn(int counter) {
  return counter >= 1 && counter <= 125 ? counter + 1 : counter;
}

// Its text, for an effect that carries one.
template <class... Arguments>
std::string TextOf(Message message, const Arguments&... arguments) {
  return StringManager::Format(IdOf(message), StringManager::ArgumentList{arguments...});
}

// Queues something for the scene to do, without a wait.
template <class Action>
void WhenShown(Action action) {
  COMMAND::Helper::Do([action] {
    action(run::Scene());
    return 0.0f;
  });
}

inline void Wait(float seconds) {
  COMMAND::Helper::Do([seconds] { return seconds; });
}

}  // namespace RogueLib::Specials
