/*
 * Resolves a slot's ability id to its table row and builds the texts to show for it. The header's
 * accessors for rarity, type, description and the like go through Template, so the lookup is
 * repeated on each call and a changed AbilityId takes effect at once. Register lists what scripts
 * can use.
 */
#include "account/Ability.h"

#include "engine/object/Registry.h"
#include "masterdata/formats/pqMasterDataPatch.h"

using Master::AbilityTemplate;

const std::shared_ptr<AbilityTemplate>& Ability::Template() const {
  const auto& dict = AbilityTemplate::Dict;
  return dict.Contains(AbilityId) ? dict.At(AbilityId) : AbilityTemplate::DefaultInstance();
}

std::string Ability::Name() const { return pqMasterDataPatch::pqNameOrBase(*Template()); }

std::string Ability::NameWithLevel() const {
  if (IsEmpty()) return {};
  // The colour tag goes in from the maximum on, not only exactly at it: with a maximum of 5, level
  // 4 ends in " Lv4" and level 5 in " [FFA000]Lv5".
  return Name() + (Level < MaxLevel() ? " Lv" : " [FFA000]Lv") + std::to_string(Level);
}

void Ability::Register() {
  engine::Registry::Class<Ability>("Ability")
      .ForScripts()
      .Fields<&Ability::AbilityId, &Ability::Level, &Ability::Status>()
      .Property<&Ability::IsNone>("IsNone")
      .Property<&Ability::IsBlank>("IsBlank")
      .Property<&Ability::IsNormal>("IsNormal")
      .Property<&Ability::IsNative>("IsNative")
      .Property<&Ability::IsSealed>("IsSealed")
      .Property<&Ability::IsEmpty>("IsEmpty")
      .Property<&Ability::Template>("Template")
      .Property<&Ability::Name>("Name")
      .Property<&Ability::Rarity>("Rarity")
      .Property<&Ability::MaxLevel>("MaxLevel")
      .Property<&Ability::Type>("Type")
      .Property<&Ability::Special>("Special")
      .Property<&Ability::Param>("Param")
      .Property<&Ability::Desc>("Desc")
      .Property<&Ability::Desc2>("Desc2")
      .Property<&Ability::Json>("Json")
      .Property<&Ability::Turn>("Turn")
      .Property<&Ability::Num>("Num")
      .Operations<&Ability::NameWithLevel>();
}
