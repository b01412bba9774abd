// The hit of a special: whole numbers for its base, then single precision for its factor.

#include "account/MonsterVorn.h"
#include "dungeon/core/damage/CalculationBattle.h"
#include "dungeon/specials/Special.h"
#include "dungeon/specials/Surroundings.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/text/Text.h"

namespace RogueLib {
namespace {

// Works out one hit and is then dropped. hit_ and limitBreakBonus_ gather from step to step, so a
// second Calculate on the same object would add the factors twice.
class SpecialHit {
 public:
  SpecialHit(const Special& special, const CharacterData& target)
      : special_(special), actor_(special.fromCharacter.Get()), target_(target) {}

  // The order counts. Base overwrites IsAmplifiedByAttribute with the normal hit's flag, so it
  // must come before AddFactors, which may raise it. AddFactors also finds the bonus that
  // AddLimitBreaks uses. Element and attack type multiply the finished sum, so they come last.
  DamageInfo Calculate(bool withElement) {
    hit_.BaseNum = static_cast<float>(Base());
    AddFactors();
    if (!IsGuarded()) AddLimitBreaks();
    ApplyElement(withElement);
    ApplyAttackType();
    return hit_;
  }

 private:
  // Without an actor just the fixed amount is left. With amount 10, pow 120 and a normal hit of 50
  // the base is 10 + 60 = 70.
  int Base() {
    int64_t base = special_.amount;
    if (actor_) {
      base += ShareOfNormalHit();
      if (special_.direct > 0) base += Corrected(actor_->attack, special_.direct);
      if (special_.maxHpRate > 0) base += Corrected(actor_->maxHitPoint, special_.maxHpRate);
    }
    // A rand of 0 means no spread and draws no die. Otherwise the whole base is scaled, the fixed
    // amount included: 200 with a draw of 110 gives 220.
    if (special_.rand == 0) return Bounded(base);
    const int spread = run::Dice().RangeInt(100, special_.rand);
    return Bounded(PercentOf(Bounded(base), spread));
  }

  // Both "flight_response" keys grow as the actor's hit points fall.
  int64_t ShareOfNormalHit() {
    // Widened before the multiplication so that large hit points cannot overflow. With 30 of 120
    // hit points left is 25, and a key of 40 yields 75 percent of it, 30. A maximum of 0 counts as
    // full health, which yields nothing.
    const int64_t left =
        actor_->maxHitPoint > 0 ? int64_t{actor_->hitPoint} * 100 / actor_->maxHitPoint : 100;
    const auto desperate = [&](std::string_view key) {
      return PercentOf(special_.Int(key), Bounded(100 - left));
    };
    const int power = Bounded(special_.pow + desperate("flight_response_pow"));
    const int normal = NormalHit();
    return desperate("flight_response_amount") + PercentOf(normal, power);
  }

  // Draws, also for a power of 0.
  int NormalHit() {
    const EnemyClass* attacker = Specials::AsEnemy(actor_);
    const EnemyClass* victim = Specials::AsEnemy(&target_);
    // Where neither side is an enemy there is no normal hit, so pow adds nothing, while amount,
    // direct and max_hp_rate still count.
    if (!attacker) return victim ? CalculationBattle::CalcTotalDamageToEnemy(*victim) : 0;
    const DamageInfo normal = victim ? CalculationBattle::CalcDamage(*attacker, *victim, false)
                                     : CalculationBattle::CalcDamageEnemyToPlayer(*attacker, false);
    // Besides the number just this flag is taken over. It can open the way for the limit break
    // bonus even if no "amplify" entry applies.
    hit_.IsAmplifiedByAttribute = normal.IsAmplifiedByAttribute;
    return normal.Num();
  }

  // Party battles have a scale of hit points of their own.
  static int Corrected(int stat, int percent) {
    const int share = Bounded(PercentOf(stat, percent));
    const PartyBattle* battle = run::Party();
    if (!battle) return share;
    const char* setting =
        battle->IsSoloDuel() ? "SoloDuel.Correction.calcHitPoint" : "PVP.Correction.calcHitPoint";
    // The share is cut to an int first and scaled in single precision after that. A setting that
    // is absent leaves it as it is.
    return Calculation::Truncate(static_cast<float>(share) * Configure::GetFloat(setting, 1));
  }

  void AddFactors() {
    AddFactors("amplify", [&](const std::string& name) { return target_.HasAttribute(name); });
    AddFactors("amplify_area", [](const std::string& name) { return name == Specials::AreaKey(); });
  }

  // Factors are added, not multiplied: 1.5 and 1.2 together raise the amplifier by 0.7. Both
  // objects may carry "limitbreak_bonus", which is put aside as a rate, and the one read last
  // counts.
  template <class Applies>
  void AddFactors(std::string_view key, Applies applies) {
    const Json* factors = special_.Find(key);
    if (!factors || !factors->is_object()) return;
    for (const auto& [name, value] : factors->get_ref<const Json::object_t&>()) {
      if (applies(name)) {
        hit_.Amplifier += MarloxLib::Qs::JsonUtil::Deserialize<float>(value) - 1;
        hit_.IsAmplifiedByAttribute = true;
      } else if (name == "limitbreak_bonus") {
        limitBreakBonus_ = MarloxLib::Qs::JsonUtil::Deserialize<float>(value);
      }
    }
  }

  // Whether the player's vorns have brought the factor below 1.
  bool IsGuarded() {
    if (!Specials::IsPlayer(&target_) || special_.Heals()) return false;
    // The guard joins the same sum as the amplifying factors, so they can outweigh it: a guard of
    // 0.7 against an "amplify" of 1.5 still leaves +0.2, and the hit then counts as unguarded.
    hit_.Amplifier += run::PlayerSide().VornGuardCheck(actor_, &special_) - 1;
    if (hit_.Amplifier >= 1) return false;
    hit_.IsAmplifiedByAttribute = false;
    if (hit_.Amplifier == 0) Say(Message::Guarded);
    return true;
  }

  // Needs a hit already marked as amplified and an actor with a vorn. A bonus of 0.1 at 3 limit
  // breaks adds 0.3.
  void AddLimitBreaks() {
    const EnemyClass* member = Specials::AsEnemy(actor_);
    if (!hit_.IsAmplifiedByAttribute || !member || !member->pvpData.vorn) return;
    hit_.Amplifier += limitBreakBonus_ * static_cast<float>(member->pvpData.vorn->LimitBreakCount);
  }

  // Without the factor the hit still gets its element and its mark, so the two ways of calculating
  // differ in the amplifier alone.
  void ApplyElement(bool withFactor) {
    if (!special_.Find("element")) return;
    hit_.Element = ELEMENT::Element::GetType(AsciiUpper(special_.Text("element")));
    const float factor = CalculationBattle::ElementAmplifier(hit_.Element, target_.GetElement(),
                                                             Specials::IsPlayer(&target_));
    if (withFactor) hit_.Amplifier *= factor;
    hit_.IsAmplifiedByElement = factor > 1;
  }

  // The target's suppression and the actor's increase are summed as percent before they multiply:
  // 30 against 10 gives 80 percent. The floor of 0 keeps a suppression above 100 from turning the
  // hit negative.
  void ApplyAttackType() {
    if (!special_.Find("attack_type") || Specials::IsPlayer(&target_)) return;
    const std::string type = AsciiUpper(special_.Text("attack_type"));
    const int64_t percent =
        100 - DriverNumber(&target_, "SUPPRESS_" + type) + DriverNumber(actor_, "INCREASE_" + type);
    if (percent == 100) return;
    hit_.Amplifier = std::max(hit_.Amplifier * static_cast<float>(percent) / 100, 0.0f);
  }

  // A missing actor, one that is no enemy and a missing key all count as 0.
  static int64_t DriverNumber(const CharacterData* character, const std::string& key) {
    const EnemyClass* enemy = Specials::AsEnemy(character);
    return enemy ? enemy->driverParams.Number(key, key).value_or(0) : 0;
  }

  // Borrowed, like the two below: special and target must outlive the calculation.
  const Special& special_;
  const CharacterData* const actor_;
  const CharacterData& target_;
  DamageInfo hit_{0.0f};
  float limitBreakBonus_ = 0;
};

}  // namespace

DamageInfo Special::CalcBasicDamage(const CharacterData& target) const {
  return SpecialHit(*this, target).Calculate(true);
}

DamageInfo Special::CalcBasicDamage2(const CharacterData& target) const {
  return SpecialHit(*this, target).Calculate(false);
}

// Calculates anew, with draws of its own, so the number need not match an earlier CalcBasicDamage
// for the same target.
int Special::CalcBasicDamageNum(const CharacterData& target) const {
  return CalcBasicDamage(target).Num();
}

}  // namespace RogueLib
