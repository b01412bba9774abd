/*
 * Adds up what a set of vorns and armaments gives in hit points, attack, defence and resistance to
 * the elements. Create, from the dungeon's player, and CreateOnHome, from the account, both hand
 * their slots to makeInfo, which fills a fresh object from the filled slots. DamageFactor then
 * turns a stored resistance into a multiplier for damage. The bonus calls for one vorn keep
 * nothing: they work from the slot and the armaments passed in, while the calls for images,
 * elements and ids read the dungeon's player directly, so they need a run in progress.
 */
#include "dungeon/combat/PlayerElementInfo.h"

#include <algorithm>
#include <utility>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "dungeon/player/Tools.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/json/JsonValue.h"
#include "foundation/text/Text.h"

namespace Master {
namespace {

using RogueLib::AddTo;
using RogueLib::PLAYER::ARMAMENT;
using Info = PlayerElementInfo;
using ElementKind = RogueLib::ELEMENT::TYPE;
using AbilitySpecial = AbilityTemplate::Types::Special;

ElementKind ElementOf(const MonsterVorn& vorn) {
  return RogueLib::ELEMENT::Element::GetType(vorn.Property());
}

ElementKind ElementOf(const Armament& armament) {
  return static_cast<ElementKind>(ArmamentTemplate::GetProperty(armament.Property()));
}

// An empty slot is of no kind, so callers may use slot.armament without a check of their own once
// this is true.
bool IsOfKind(const ARMAMENT& slot, ArmKind kind) {
  return slot.armament && slot.armament->ArmKind() == kind;
}

// An element resists the one that it beats, and gives way to the one that beats it.
void AddResistance(Info& info, ElementKind element, float amount) {
  struct Rule {
    ElementKind element;
    float Info::*resists;
    float Info::*yields;
  };
  // With 11 for FIRE, tree rises by 11 and water falls by 11. LIGHT and DARK only raise each
  // other's resistance and lower nothing, hence the null pointers.
  static constexpr Rule kRules[] = {{ElementKind::FIRE, &Info::tree, &Info::water},
                                    {ElementKind::WATER, &Info::fire, &Info::tree},
                                    {ElementKind::TREE, &Info::water, &Info::fire},
                                    {ElementKind::LIGHT, &Info::dark, nullptr},
                                    {ElementKind::DARK, &Info::light, nullptr}};
  const Rule* rule = std::ranges::find(kRules, element, &Rule::element);
  // An element without a rule, such as NONE, changes no resistance.
  if (rule == std::end(kRules)) return;
  info.*rule->resists += amount;
  if (rule->yields) info.*rule->yields -= amount;
}

// The slot must hold a vorn, which makeInfo checks. All the armaments come along because the
// matched values depend on them.
void AddVornTo(Info& info, const Info::VORN& slot, Info::Armaments armaments) {
  const MonsterVorn& vorn = *slot.vorn;
  // Each vorn's product is rounded before it is added, not the team's sum: an Attack of 101 with a
  // bonus of 1.2 gives 121.2 and adds 121.
  const auto matched = [&](int value, ArmKind kind) {
    return RogueLib::Floored(static_cast<float>(value) *
                             Info::GetVornArmamentBonusAmp(kind, slot, armaments));
  };
  AddTo(info.vorn_hp, slot.bursted ? vorn.BurstedHp() : vorn.Hp);
  if (slot.bursted) ++info.vorn_burst_count;
  AddTo(info.vorn_attack, vorn.Attack);
  AddTo(info.vorn_defense, vorn.Defense);
  AddTo(info.vorn_attack2, matched(vorn.Attack, ArmKind::Weapon));
  AddTo(info.vorn_defense2, matched(vorn.Defense, ArmKind::Shield));
  AddResistance(info, ElementOf(vorn), Configure::GetFloat("Game.Equipment.Amplifier.Vorn", 11));
}

void AddArmamentTo(Info& info, const Armament& armament) {
  AddTo(info.arm_hp, armament.Hp());
  if (armament.ArmKind() == ArmKind::Weapon) AddTo(info.arm_attack, armament.Attack());
  // Hit points count for every kind, but only shields get past this line, so the element of a
  // weapon brings no resistance.
  if (armament.ArmKind() != ArmKind::Shield) return;
  AddTo(info.arm_defense, armament.Defense());
  AddResistance(info, ElementOf(armament),
                Configure::GetFloat("Game.Equipment.Amplifier.Armament", 5));
}

// An ability is for all vorns, for those of an element, or for those of a race.
int64_t TimesThatItCounts(const Ability& ability, const MonsterVorn& vorn) {
  const std::string_view target = WordOf(ability.Param());
  if (target == "ALL" || target == vorn.Property()) return 1;
  return std::ranges::count(vorn.Attribute(), AsciiLower(target));
}

float AbilitySum(const Info::VORN& slot, Info::Armaments armaments, ArmKind kind,
                 AbilitySpecial special) {
  float sum = 0;
  for (const ARMAMENT& arm : armaments) {
    // An empty vorn slot leaves the sum at 0, which the callers turn into a factor of 1 or a flat
    // bonus of 0.
    if (!slot.vorn || !IsOfKind(arm, kind)) continue;
    for (const Ability& ability : arm.armament->AbilitiesWithEmpty()) {
      if (ability.IsEmpty() || ability.Special() != special) continue;
      for (auto n = TimesThatItCounts(ability, *slot.vorn); n > 0; --n) sum += ability.Num();
    }
  }
  return sum;
}

// The first match in slot order decides, and 0 stands for no armament of the kind.
int ElementOfFirst(ArmKind kind) {
  for (const ARMAMENT& slot : run::Player().equippedArmament) {
    if (IsOfKind(slot, kind)) return static_cast<int>(ElementOf(*slot.armament));
  }
  return 0;
}

// The one that the player is seen with; an empty row without one.
const ArmamentTemplate& ShownArmament(ArmKind kind) {
  const ArmamentTemplate* shown = ArmamentTemplate::DefaultInstance().get();
  // There is no break, so the last fitting slot wins, unlike in ElementOfFirst. Armaments whose
  // template has the Id 0 are passed over.
  for (const ARMAMENT& slot : run::Player().equippedArmament) {
    if (IsOfKind(slot, kind) && slot.armament->Template()->Id != 0) {
      shown = slot.armament->Template().get();
    }
  }
  return *shown;
}

}  // namespace

Info Info::Create() {
  return makeInfo(run::Player().equippedVorns, run::Player().equippedArmament);
}

Info Info::CreateOnHome() {
  const UserData& user = UserData::Instance();
  std::vector<VORN> vorns;
  // Only the vorn is set; the burst state keeps its default.
  for (const auto& vorn : user.EquipVorns) vorns.push_back({.vorn = vorn});
  std::vector<ARMAMENT> armaments;
  for (const auto& armament : user.UserArms.GetCurrentArmamentSet()) {
    armaments.push_back({armament});
  }
  return makeInfo(vorns, armaments);
}

Info Info::makeInfo(std::span<const VORN> vorns, Armaments armaments) {
  Info info;
  for (const VORN& slot : vorns) {
    if (slot.vorn) AddVornTo(info, slot, armaments);
  }
  for (const ARMAMENT& slot : armaments) {
    if (slot.armament) AddArmamentTo(info, *slot.armament);
  }
  return info;
}

float Info::Item(int i) const {
  const float resistances[] = {fire, water, tree, light, dark};
  // The order must stay fire, water, tree, light, dark, because DamageFactor uses the element's
  // number less 1 as the index. Any other index gives 0.
  return i >= 0 && i < std::ssize(resistances) ? resistances[i] : 0;
}

float Info::DamageFactor(ElementKind element) const {
  if (!RogueLib::ELEMENT::IsElement(element)) return 1;
  // A resistance of 25 gives a divisor of 1.25 and a factor of 0.8; one of -20 gives 0.8 and 1.25.
  // From -100 downwards nothing can be divided, and the factor stays 1.
  const float divisor = (Item(static_cast<int>(element) - 1) + 100.0f) / 100.0f;
  return IsDivisor(divisor) ? 1.0f / divisor : 1.0f;
}

bool Info::IsDivisor(float value) {
  static bool isLogged = false;
  // The flag is shared by all callers and is set only by a value of 0 or less, so good values
  // before it do not use up the one warning.
  if (value <= 0 && !std::exchange(isLogged, true)) {
    engine::Log::Warning("The player's defense against an element is 0 or less, and is left out");
  }
  return value > 0;
}

std::string Info::ToString() const {
  using std::to_string;
  return "[PlayerElementInfo vorn hp:" + to_string(vorn_hp) + " atk:" + to_string(vorn_attack) +
         " def:" + to_string(vorn_defense) + " burst_count:" + to_string(vorn_burst_count) +
         " arm hp:" + to_string(arm_hp) + " atk:" + to_string(arm_attack) +
         " def:" + to_string(arm_defense) + " property fire:" + FloatText(fire) +
         " water:" + FloatText(water) + " tree:" + FloatText(tree) + " light;" + FloatText(light) +
         " dark" + FloatText(dark) + "]";
}

float Info::GetVornArmamentBonusAmp(ArmKind kind, const VORN& vorn, Armaments armaments) {
  if (!vorn.vorn || (kind != ArmKind::Weapon && kind != ArmKind::Shield)) return 1;
  const ElementKind element = ElementOf(*vorn.vorn);
  // One match is enough: two weapons of the vorn's element give the same bonus as one.
  const bool isMatched = std::ranges::any_of(armaments, [&](const ARMAMENT& slot) {
    return IsOfKind(slot, kind) && ElementOf(*slot.armament) == element;
  });
  // A vorn and an armament that both have no element do match above, yet earn no bonus.
  if (!isMatched || element == ElementKind::NONE) return 1;
  return Configure::GetFloat(
      kind == ArmKind::Weapon ? "Game.MuchElement.Vorn.Weapon" : "Game.MuchElement.Vorn.Shield",
      1.2f);
}

float Info::GetVornArmamentAbilityAttackAmp1(const VORN& vorn, Armaments armaments) {
  // The abilities are percentages that are summed before they become a factor: 10 and 5 give 1.15,
  // not 1.1 times 1.05.
  return (100.0f + AbilitySum(vorn, armaments, ArmKind::Weapon, AbilitySpecial::ATTACK_UP)) /
         100.0f;
}

float Info::GetVornArmamentAbilityAttackAmp2(const VORN& vorn, Armaments armaments) {
  return AbilitySum(vorn, armaments, ArmKind::Weapon, AbilitySpecial::ATTACK_UP_ABS);
}

float Info::GetVornArmamentAbilityDefenseAmp1(const VORN& vorn, Armaments armaments) {
  return (100.0f + AbilitySum(vorn, armaments, ArmKind::Shield, AbilitySpecial::DEFENSE_UP)) /
         100.0f;
}

float Info::GetVornArmamentAbilityDefenseAmp2(const VORN& vorn, Armaments armaments) {
  return AbilitySum(vorn, armaments, ArmKind::Shield, AbilitySpecial::DEFENSE_UP_ABS);
}

float Info::GetDamageFloorArmamentAbilityAmp(ElementKind element) {
  // Works out the whole team again on each call, so a change of equipment counts at once.
  return Create().DamageFactor(element);
}

int Info::GetArmamentAttack() {
  int sum = 0;
  for (const ARMAMENT& slot : run::Player().equippedArmament) {
    // Takes the attack of every armament, whatever its kind, whereas arm_attack counts weapons
    // alone.
    if (slot.armament) AddTo(sum, slot.armament->Attack());
  }
  return sum;
}

int Info::GetArmamentSwordElement() { return ElementOfFirst(ArmKind::Weapon); }

int Info::GetArmamentShieldElement() { return ElementOfFirst(ArmKind::Shield); }

bool Info::FindArmamentId(const Json& armIds) {
  if (!armIds.is_array()) return false;
  int64_t matches = 0;
  for (const Json& id : armIds) {
    matches += std::ranges::count_if(run::Player().equippedArmament, [&](const ARMAMENT& slot) {
      return slot.armament && id == slot.armament->ArmId;
    });
  }
  // The first test keeps an empty list from passing, as its 0 matches would equal its size.
  return matches != 0 && matches == std::ssize(armIds);
}

void Info::GetArmamentImageId(int& swordImageId, int& shieldImageId) {
  // Both outputs are always written, because ShownArmament falls back on the default row.
  swordImageId = ShownArmament(ArmKind::Weapon).ImageId;
  shieldImageId = ShownArmament(ArmKind::Shield).ImageId;
}

std::string Info::GetArmamentHitEffectName() { return ShownArmament(ArmKind::Weapon).HitEffect; }

void Info::Register() {
  engine::Registry::Class<Info>("Master.PlayerElementInfo")
      .ForScripts()
      .Fields<&Info::vorn_hp, &Info::vorn_attack, &Info::vorn_defense, &Info::vorn_burst_count,
              &Info::arm_hp, &Info::arm_attack, &Info::arm_defense, &Info::vorn_attack2,
              &Info::vorn_defense2, &Info::fire, &Info::water, &Info::tree, &Info::light,
              &Info::dark>()
      .Operations<&Info::Create, &Info::CreateOnHome, &Info::Item, &Info::GetArmamentAttack,
                  &Info::GetArmamentSwordElement, &Info::GetArmamentShieldElement,
                  &Info::FindArmamentId, &Info::GetArmamentHitEffectName, &Info::ToString>();
}

}  // namespace Master
