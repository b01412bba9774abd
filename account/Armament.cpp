/*
 * Works out what an owned armament shows and does from its stored numbers and its table row. The
 * kind, read from the row, decides which texts, stats and icon apply. AbilitiesWithEmpty turns the
 * flat soul fields into four slots with a status, and Abilities, BlankSlotNum and LearnsFrom build
 * on that result, as do a material's name and icon. Nothing is cached here, so each call follows
 * the current fields. The merge previews hand a result object to script functions and return a
 * copy of it.
 */
#include "account/Armament.h"

#include <algorithm>

#include "account/MonsterVorn.h"
#include "foundation/json/RegisterRecord.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "scripting/host/ScriptMachine.h"

using Master::ArmamentTemplate;

namespace {

// The function fills the last argument.
void AskScripts(const char* function, std::initializer_list<engine::Value> arguments) {
  // Without a script machine nothing runs, and the caller's result object keeps the defaults it
  // was made with.
  if (ScriptMachine* scripts = ScriptMachine::Instance()) scripts->Execute(function, arguments);
}

}  // namespace

const std::shared_ptr<ArmamentTemplate>& Armament::Template() const {
  const auto& dict = ArmamentTemplate::Dict;
  return dict.Contains(ArmId) ? dict.At(ArmId) : ArmamentTemplate::DefaultInstance();
}

std::string Armament::ReadableProperty() const {
  return TavrolinUtil::PropertyToString(Property());
}

ArmKind Armament::ArmKind() const {
  const std::string& kind = Template()->Kind;
  if (kind == "S") return ::ArmKind::Shield;
  if (kind == "M") return ::ArmKind::Material;
  if (kind == "D") return ::ArmKind::Stone;
  // Any other text, an empty one included, counts as a weapon.
  return ::ArmKind::Weapon;
}

bool Armament::IsEquipable() const {
  return ArmKind() == ::ArmKind::Weapon || ArmKind() == ::ArmKind::Shield;
}

std::string Armament::Name() const {
  if (ArmKind() == ::ArmKind::Material) {
    const auto abilities = Abilities();
    if (!abilities.empty()) {
      // A material goes by its first filled ability, with no space before the "Lv"; with none it
      // falls through to the name in its row.
      return abilities[0].Name() + "Lv" + std::to_string(abilities[0].Level);
    }
  }
  return pqMasterDataPatch::pqNameOrBase(*Template());
}

std::string Armament::GetNameWithLevel() const {
  // Comes before the comparison with the maximum, so level 0 gets no "+0", even where the maximum
  // is 0 too.
  if (Level == 0) return Name();
  return Name() + (Level == MaxLevel() ? "[FFE000]+" : "+") + std::to_string(Level);
}

int32_t Armament::Attack() const {
  // Only a weapon's level counts here: a fixed attack of 120 at level 5 gives 125, while a shield
  // stays at 120.
  return ArmKind() == ::ArmKind::Weapon ? FixedAttack + Level : FixedAttack;
}

int32_t Armament::Defense() const {
  return ArmKind() == ::ArmKind::Shield ? FixedDefense + Level : FixedDefense;
}

std::string Armament::StatusStr() const {
  if (!IsEquipable()) return {};
  return std::to_string(ArmKind() == ::ArmKind::Weapon ? Attack() : Defense());
}

std::string Armament::StatusIcon() const {
  if (ArmKind() == ::ArmKind::Stone) return {};
  bool isForAttack = ArmKind() == ::ArmKind::Weapon;
  if (ArmKind() == ::ArmKind::Material) {
    const auto abilities = Abilities();
    // The type is an ability's family, of which weapons have several.
    isForAttack =
        !abilities.empty() && (abilities[0].Type() == "W" || abilities[0].Template()->Kind == "W");
  }
  return isForAttack ? "pvp_statusicon_total_attack" : "pvp_statusicon_total_defense";
}

std::array<Ability, 4> Armament::AbilitiesWithEmpty() const {
  using Status = Ability::StatusInfo;
  std::array<Ability, 4> slots = {
      {{SoulId0, SoulLevel0}, {SoulId1, SoulLevel1}, {SoulId2, SoulLevel2}, {SoulId3, SoulLevel3}}};
  // Added to SlotNum as 0 or 1 below: while a weapon or shield is short of its maximum level, one
  // place past the open slots still exists.
  const bool hasSealed = IsEquipable() && Level < MaxLevel();
  for (int32_t i = 0; i < int32_t(slots.size()); ++i) {
    Ability& slot = slots[i];
    // With SlotNum 1 below the maximum level, the limit is 2: places 0 and 1 are open, 2 is sealed
    // if it is empty, and 3 is reset, id included, so Abilities skips it too. At the maximum level
    // place 2 is reset as well. With SlotNum 3 no place is left to be sealed.
    if (i > SlotNum + hasSealed) {
      slot = {};
    } else if (!slot.IsEmpty()) {
      slot.Status = i == 0 ? Status::Native : Status::Normal;
    } else {
      slot.Status = i > SlotNum ? Status::Sealed : Status::Blank;
    }
  }
  return slots;
}

std::vector<Ability> Armament::Abilities() const {
  std::vector<Ability> filled;
  for (const Ability& slot : AbilitiesWithEmpty()) {
    // Keeps the order but not the places: if slot 0 is empty, the first entry comes from a later
    // slot.
    if (!slot.IsEmpty()) filled.push_back(slot);
  }
  return filled;
}

int32_t Armament::BlankSlotNum() const {
  return int32_t(std::ranges::count_if(AbilitiesWithEmpty(), &Ability::IsBlank));
}

bool Armament::LearnsFrom(const MonsterVorn& vorn) const {
  const Master::VornTemplate& card = *vorn.Template;
  return std::ranges::any_of(Abilities(), [&card](const Ability& own) {
    // One ability short of its maximum is enough, and it may match either the weapon or the shield
    // ability of the card, whatever kind this armament is.
    return own.Level < own.MaxLevel() &&
           (own.AbilityId == card.WeaponAbilityId || own.AbilityId == card.ShieldAbilityId);
  });
}

Armament::PowerupInfo Armament::GetPowerupInfo(const std::shared_ptr<Armament>& base,
                                               const std::shared_ptr<Armament>& target) {
  const auto info = std::make_shared<PowerupInfo>();
  AskScripts("ArmamentGetPowerupInfo", {base, target, info});
  return *info;
}

std::vector<float> Armament::GetMergeAbilityInfo(const std::shared_ptr<Armament>& base,
                                                 const Vorns& vorns) {
  // Four zeros, one for each slot, so the script finds places to fill and an unfilled one reads as
  // 0.
  const auto probabilities = std::make_shared<std::vector<float>>(4);
  AskScripts("ArmamentGetMergeAbilityInfo", {base, vorns, probabilities});
  return *probabilities;
}

Armament::AppendAbilityInfo Armament::GetAppendAbilityInfo(const std::shared_ptr<Armament>& base,
                                                           const Vorns& vorns) {
  const auto info = std::make_shared<AppendAbilityInfo>();
  // Sized before the call so that there is an entry, 0 at first, for each vorn in the list.
  info->Probabilities.resize(vorns.size());
  AskScripts("ArmamentGetAppendAbilityInfo", {base, vorns, info});
  return *info;
}

Armament::AppendAbilityInfo Armament::GetAppendAbilityInfoByVorn(const MonsterVorn& vorn,
                                                                 int32_t kind) {
  const bool isForShield = kind != 0;
  const Master::VornTemplate& card = *vorn.Template;
  AppendAbilityInfo info;
  info.Ability =
      Master::AbilityTemplate::Dict.Find(isForShield ? card.ShieldAbilityId : card.WeaponAbilityId);
  return info;
}

void Armament::Register() {
  engine::Registry::Enumeration<::ArmKind>("ArmKind")
      .ForScripts()
      .Entry("Weapon", ::ArmKind::Weapon)
      .Entry("Shield", ::ArmKind::Shield)
      .Entry("Material", ::ArmKind::Material)
      .Entry("Stone", ::ArmKind::Stone);
  engine::Registry::Class<PowerupInfo>("Armament+PowerupInfo")
      .ForScripts()
      .Fields<&PowerupInfo::Enable, &PowerupInfo::Rate>();
  engine::Registry::Class<AppendAbilityInfo>("Armament+AppendAbilityInfo")
      .ForScripts()
      .Fields<&AppendAbilityInfo::InvalidKind, &AppendAbilityInfo::Ability,
              &AppendAbilityInfo::TotalProbability, &AppendAbilityInfo::Probabilities>();
  RegisterRecord<Armament>("Armament")
      .Property<&Armament::Template>("Template")
      .Property<&Armament::Rarity>("Rarity")
      .Property<&Armament::Property>("Property")
      .Property<&Armament::ReadableProperty>("ReadableProperty")
      .Property<&Armament::MaxLevel>("MaxLevel")
      .Property<&Armament::Point>("Point")
      .Property<&Armament::Gold>("Gold")
      .Property<&Armament::ArmKind>("ArmKind")
      .Property<&Armament::IsEquipable>("IsEquipable")
      .Property<&Armament::Name>("Name")
      .Property<&Armament::Hp>("Hp")
      .Property<&Armament::Attack>("Attack")
      .Property<&Armament::Defense>("Defense")
      .Property<&Armament::StatusStr>("StatusStr")
      .Property<&Armament::StatusIcon>("StatusIcon")
      .Property<&Armament::AbilitiesWithEmpty>("AbilitiesWithEmpty")
      .Property<&Armament::Abilities>("Abilities")
      .Operations<&Armament::GetNameWithLevel, &Armament::BlankSlotNum>();
}
