// Shots along the lines of the scope. Using up an arrow, and dropping those that miss, is the
// skill's "is_arrow" and works for any kind.

#include "account/MonsterVorn.h"
#include "dungeon/specials/kinds/Kind.h"
#include "foundation/json/Json.h"
#include "masterdata/tables/vorn/PassiveSkill.h"

namespace RogueLib::Specials {
namespace {

// The player's own bow, which the "on_bow_power" skills of his vorns improve.
class ShotArrow final : public Kind {
  // What the bow skills add up to for one target. With no such skill the defaults stand, and a
  // shot does 60 percent of the basic damage.
  struct AmplifyInfo {
    PlayerManager::SpecialVornPair soul;  // the one to announce, if any
    float baseRate = 0.6f;
    float amplifyRate = 0;
  };

  // Works only for a player as the shooter; for anyone else the shot does nothing.
  void EffectToCharacter(CharacterData& target) override {
    PlayerClass* player = AsPlayer(fromCharacter.Get());
    if (!player) return;
    DamageInfo hit = CalcBasicDamage(target);
    if (hit.IsAmplifiedByAttribute && targetVorn && AmplifiesByTrait()) {
      Announce(*targetVorn, targetVorn->PSkill.get());
    }
    const AmplifyInfo bow = GetAmplify("on_bow_power", target);
    if (bow.soul.Vorn) Announce(*bow.soul.Vorn, bow.soul.PSkill.get());
    // With a basic damage of 100, a best rate of 0.8 and an amplifier of 0.5, this gives 100 * 0.8
    // * 1.5 = 120. Without bow skills it gives 60.
    hit.BaseNum = hit.BaseNum * bow.baseRate * (bow.amplifyRate + 1);
    Hurt(target, hit);
    player->IsUsedItem = true;
    player->CountupShotArrow();
    // exchange returns the old value, so the skills are charged at the first target only, while
    // the arrow count above rises with each target.
    if (!std::exchange(charged, true)) ChargeSkills(*player);
  }

  // Looks only at the names of the parameters, not at their values. The parameters must be a JSON
  // object, as get_ref throws for another type.
  bool AmplifiesByTrait() const {
    return std::ranges::any_of(param->get_ref<const Json::object_t&>(), [](const auto& member) {
      return member.first.starts_with("amplify") && !member.first.starts_with("amplify_area");
    });
  }

  static void Announce(const MonsterVorn& vorn, const Master::PassiveSkill* skill) {
    run::PlayerSide().SoulInvoke(vorn.Name(), skill ? skill->Name : "");
  }

  // The best rate and the best amplifier, each of whichever skill has it.
  static AmplifyInfo GetAmplify(std::string_view eventName, const CharacterData& target) {
    AmplifyInfo best;
    for (const auto& soul :
         run::PlayerSide().CollectPassiveSkills(eventName, PlayerManager::kAllVorns)) {
      // "pow" is a percentage: 80 becomes 0.8. A skill below 60 cannot push the rate under the
      // default.
      best.baseRate = std::max(best.baseRate, static_cast<float>(soul.Special->pow) / 100);
      const AmplifyDamageInfo info = soul.Special->AmplifyDamage(target);
      // Amplifiers of zero or less never count, and of two equal ones the first stays.
      if (info.Amplifier <= best.amplifyRate) continue;
      best.amplifyRate = info.Amplifier;
      if (info.ShowFlash) best.soul = soul;
    }
    return best;
  }

  static void ChargeSkills(PlayerClass& player) {
    if (player.IsInvisible() || player.IsInvincible()) return;
    for (PLAYER::VORN& slot : player.equippedVorns) {
      // Only a skill that is still cooling down is charged, so the counter never falls below zero.
      if (!slot.vorn || !slot.vorn->Skill || slot.skillCooldown <= 0) continue;
      --slot.skillCooldown;
      COMMAND::DATA(COMMAND::ACTION::IDLE).Queue();
    }
  }

  bool charged = false;  // once for a shot, however many it hits
};

class ArtemisArrow final : public Kind {
  void EffectToCharacter(CharacterData& target) override { Hurt(target); }
  void ShowEffect() override {
    // Delay is both the start of the next arrow and the total so far: three lines start at 0, 0.2
    // and 0.4 seconds and leave 0.6.
    Delay = 0;
    for (const POINT2& line : NeededScope().StraightPaths) {
      Play({.name = GetEffectName("80_EffectArtemisArrow"),
            .cell = from,
            .after = Delay,
            .angle = FacingAngle(line)});
      PlaySound(GetSoundName("slash"), Delay);
      Delay += 0.2f;
    }
  }
};

class Bow final : public Kind {
  void EffectToCharacter(CharacterData& target) override { Hurt(target); }
  void ShowEffect() override {
    const std::string name =
        effectName == "normal" ? "Effect160_SmallArrow" : GetEffectName("84_EffectNormalArrow");
    for (const POINT2& line : NeededScope().StraightPaths) {
      // A tenth of a second for each cell of reach, so 5 cells take 0.5 seconds. The arrows fly at
      // the same time, so Delay becomes the longest flight, not the sum.
      EffectCue arrow = Missile(name, line, static_cast<float>(Reach(line.From, line.To)) * 0.1f);
      arrow.angle = FacingAngle(line);
      Play(arrow);
      PlaySound(GetSoundName("slash"));
      Delay = std::max(Delay, arrow.travelSeconds);
    }
  }
};

}  // namespace

SpecialKinds ArrowKinds() {
  return {
      {Listed<ShotArrow>("shot_arrow")},
      {Listed<ArtemisArrow>("artemis_arrow")},
      {Listed<Bow>("bow"), {Key::Effect("effect", {"normal"})}},
  };
}

}  // namespace RogueLib::Specials
