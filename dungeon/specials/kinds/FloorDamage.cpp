// What a cell does to the player who stands on it, and his guard against that.

#include "dungeon/Run.h"
#include "dungeon/combat/PlayerElementInfo.h"
#include "dungeon/specials/kinds/Ailments.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/text/Text.h"

namespace RogueLib::Specials {
namespace {

// Harms the player for the cell he stands on and leaves other characters alone. HarmfulFloor
// checks his floor guard, then calls Harm, where the subclasses test protections such as
// "FLOORNEEDLE" and pass a factor to Deal. StatusFloor goes through
// SpecialUtil::ExecuteFloorDamageAndStatus instead, which may deal damage before it applies the
// ailment. They share the player's amplifierDamageFloor: guard_damage_floor sets it, 0 can block
// the harm, and other values multiply it.
bool WalksSafelyOn(CharacterData& player, std::string_view floor) {
  return player.IsProtected("FLOORALL", false) ||
         player.IsProtected("FLOOR" + std::string(floor), false);
}

void SayGuarded() { Say(Message::Guarded); }

class HarmfulFloor : public LitKind {
 public:
  void EffectToCharacter(CharacterData& target) override {
    PlayerClass* player = AsPlayer(&target);
    if (!player) return;
    // Both conditions are needed: a factor of 0 counts as a guard only while IsDamageFloor holds.
    if (player->IsDamageFloor() && player->amplifierDamageFloor == 0) return SayGuarded();
    Harm(*player);
  }

 protected:
  // Called only for a player whose guard did not stop the harm. Protection against the particular
  // floor is left to the override.
  virtual void Harm(PlayerClass& player) = 0;

  void Deal(const PlayerClass& player, float factor) const {
    DamageInfo hit = CalcBasicDamage2(player);
    // The flash depends on the hit before the factor is applied, so a hit of 0 shows none.
    if (const Json* flash = Find("flash"); flash && hit.Num() > 0) Flash(*flash);
    hit.BaseNum *= factor;
    hit.IsNoMotion = Flag("noMotion");
    run::PlayerSide().addDamageNonStop(hit, true, true, Real("WaitTime", -1));
  }

 private:
  void Flash(const Json& flash) const {
    using MarloxLib::Qs::JsonExtension;
    SpecialUtil::ShowFlashScreen(JsonExtension::GetOrDefault(flash, "rgba", "ffffffff"),
                                 JsonExtension::GetOrDefault(flash, "frame", 3), GetEffectName(""),
                                 JsonExtension::GetOrDefault(flash, "sound", ""), -1);
  }
};

class floor_damage_needle final : public HarmfulFloor {
  void Harm(PlayerClass& player) override {
    // Protection from needles works without a message, unlike that of the attribute floor.
    if (!WalksSafelyOn(player, "NEEDLE")) Deal(player, player.amplifierDamageFloor);
  }
};

// With "except" it hurts only a player of its own element.
class floor_damage_attribute final : public HarmfulFloor {
  void Harm(PlayerClass& player) override {
    // The name serves twice, for the element and for the protection: "fire" becomes "FIRE" and is
    // looked up as "FLOORFIRE".
    const std::string name = AsciiUpper(Text("element", "NONE"));
    const ELEMENT::TYPE element = ELEMENT::Element::GetType(name);
    // This comes before the protection test, so a player whom the floor spares by his element gets
    // no message about a guard.
    if (Flag("except") && player.GetElement() != element) return;
    if (WalksSafelyOn(player, name)) return SayGuarded();
    // The two factors multiply: 2 from the floor and 0.5 from the armament leave the hit as it
    // was.
    Deal(player, player.amplifierDamageFloor *
                     Master::PlayerElementInfo::GetDamageFloorArmamentAbilityAmp(element));
  }
};

template <class Status>
class StatusFloor final : public LitKind {
  void EffectToCharacter(CharacterData& target) override {
    // A fresh ailment for each call; it gets its parameters from this special in the function
    // called next.
    Status status;
    SpecialUtil::ExecuteFloorDamageAndStatus(*this, status, target);
  }
};

using floor_damage_poison = StatusFloor<Poison>;
using floor_damage_acid = StatusFloor<Rust>;
using floor_damage_bind = StatusFloor<Bind>;
using floor_damage_blind = StatusFloor<Blind>;
using floor_damage_confuse = StatusFloor<Confuse>;
using floor_damage_sleep = StatusFloor<Sleep>;
using floor_damage_silence = StatusFloor<Silence>;
using floor_damage_slow = StatusFloor<Slow>;

class guard_damage_floor final : public LitKind {
  void EffectToCharacter(CharacterData& target) override {
    PlayerClass* player = AsPlayer(&target);
    if (!player) return;
    player->damageFloorRateCount = WithThisTurn(turn);
    // The count is set before IsDamageFloor is asked; keep that order. A factor of 0 stops the
    // harm, and 1 leaves it unchanged.
    player->amplifierDamageFloor = player->IsDamageFloor() ? 0 : 1;
    // Without a message the guard still holds, but nothing is shown.
    if (!Find("messageId")) return;
    QueueEffect(target.position, "19_EffectDefenseUp", "defenseUp", 0.2f);
    SpecialUtil::ShowMessage(Text("messageId"), {target.Name()});
  }
};

}  // namespace

SpecialKinds FloorDamageKinds() {
  using namespace Key;
  const SkillKeys damage = {
      Object("flash", {Text("rgba"), Whole("frame"), Of(Form::Sound, "sound")}), Truth("noMotion"),
      Number("WaitTime"), Truth("except")};
  return {
      {Listed<floor_damage_needle>("floor_damage_needle"), damage},
      {Listed<floor_damage_attribute>("floor_damage_attribute"), damage},
      {Listed<floor_damage_poison>("floor_damage_poison"), damage},
      {Listed<floor_damage_acid>("floor_damage_acid"), damage},
      {Listed<floor_damage_bind>("floor_damage_bind"), damage},
      {Listed<floor_damage_blind>("floor_damage_blind"), damage},
      {Listed<floor_damage_confuse>("floor_damage_confuse"), damage},
      {Listed<floor_damage_sleep>("floor_damage_sleep"), damage},
      {Listed<floor_damage_silence>("floor_damage_silence"), damage},
      {Listed<floor_damage_slow>("floor_damage_slow"), damage},
      {Listed<guard_damage_floor>("guard_damage_floor"), {Of(Form::Message, "messageId")}},
  };
}

}  // namespace RogueLib::Specials

namespace RogueLib {

// The ailment's first protection wards off both the damage and the ailment, so its row must name
// at least one.
void SpecialUtil::ExecuteFloorDamageAndStatus(const Special& fromSpecial,
                                              Specials::Ailment& changeStatus,
                                              CharacterData& target) {
  if (!Specials::IsPlayer(&target)) return;
  if (Specials::WalksSafelyOn(target, changeStatus.row.protections.front())) {
    return Specials::SayGuarded();
  }
  // An amount of 0 means a floor that only brings the ailment. The damage passes through
  // HarmfulFloor's guard, which can stop it without stopping the ailment below.
  if (fromSpecial.amount > 0) {
    Specials::floor_damage_attribute damage;
    copyFieldsToInheritedClass(fromSpecial, damage).EffectToCharacter(target);
  }
  // The damage may have killed the player, and the dead get no ailment.
  if (target.IsDead()) return;
  copyFieldsToInheritedClass(fromSpecial, changeStatus).EffectToCharacter(target);
}

}  // namespace RogueLib
