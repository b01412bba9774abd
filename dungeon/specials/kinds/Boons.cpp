// Good conditions that last for "turn".

#include "dungeon/specials/kinds/Kind.h"

namespace RogueLib::Specials {
namespace {

// Gives a target a good condition for a time: the kinds hand "turn" to an Update call of the
// character and queue the effect or message that announces it. Some pass the number through
// WithThisTurn and others pass it bare, so that choice is part of each kind's rule. BoonKinds ties
// the classes to their listed names.
constexpr std::string_view kShield = "19_EffectDefenseUp";

// It ends a weakness, or else multiplies attacks by "rate" percent.
class Powerup final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    QueueEffect(target.position, "40_EffectPowerup", "equipItem", 0.2f,
                TextOf(Message::PoweredUp, target.Name()));
    // ClearWeakened also answers whether it ended something, so a weakened target gets no power-up
    // from the same use. A rate of 150 is handed on as 1.5.
    if (!target.ClearWeakened()) target.UpdatePowerUp(WithThisTurn(turn), Real("rate") / 100);
    target.UpdateStatusIcon();
  }
  void ShowEffect() override { ShowAlongPath(kLight); }  // the scene does not wait for it
};

class Protect final : public LitKind {
  void EffectToCharacter(CharacterData& target) override {
    target.UpdateProtect(WithThisTurn(turn));
    QueueEffect(target.position, kShield, "defenseUp", -1);
    COMMAND::DATA(Message::ProtectionRaised, Params(target.Name())).From(target.position).Queue();
  }
};

class Invisible final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    COMMAND::DATA(Message::TurnedInvisible, Params(target.Name())).From(target.position).Queue();
    QueueEffect(target.position, "33_EffectSilence", "defenseUp", 0.4f);
    target.UpdateInvisible(turn);
    // The character may be gone or dead by the time this runs, so it holds a Ref and tests both.
    WhenShown([character = engine::Ref(&target)](RunPort&) {
      if (character && !character->IsDead()) character->Update();
    });
  }
};

class Invincible final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    COMMAND::DATA(Message::TurnedInvincible, Params(target.Name())).From(target.position).Queue();
    QueueEffect(target.position, kShield, "defenseUp", 0.4f);
    target.UpdateInvincible(turn);
  }
};

class Haste final : public LitKind {
  void EffectToCharacter(CharacterData& target) override {
    const bool isPlayer = IsPlayer(&target);
    // Only others than the player can be protected from haste, and they leave before any effect is
    // queued.
    if (!isPlayer && target.IsProtected("HASTE", true)) return;
    QueueEffect(target.position, "Effect127_SpeedUp", "defenseUp", 0.2f,
                TextOf(Message::Hasted, target.Name()));
    target.RetryTurn(true);
    const bool isBeforeFirstTurn = isPlayer && run::PlayerSide().beforeTurnStartFlag;
    target.UpdateHaste(isBeforeFirstTurn ? WithThisTurn(turn) : turn);
  }
};

}  // namespace

SpecialKinds BoonKinds() {
  return {
      {Listed<Powerup>("powerup"), {Key::Whole("rate")}},
      {Listed<Protect>("protect")},
      {Listed<Invisible>("invisible")},
      {Listed<Invincible>("invincible")},
      {Listed<Haste>("haste")},
  };
}

}  // namespace RogueLib::Specials
