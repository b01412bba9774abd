/*
 * Draws the belt's slots from the account's current party. UpdateVorn runs when the panel is
 * enabled and when the belt above finds other ids than it noted; it looks up each slot's vorn,
 * tells the belt its id and then sets both pictures.
 */
#include "home/vorns/menu/MonsterMenuBeltManagerVorn.h"

#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Sprite.h"
#include "home/vorns/menu/MonsterMenuBeltManager.h"
#include "services/icons/VornIconManager.h"
#include "services/widgets/Parts.h"

// A slot past the end of the party gives null, just like an empty one.
view::Vorn MonsterMenuBeltManagerVorn::VornOfSlot(size_t slot) {
  const view::Vorns& party = UserData::Instance().EquipVorns;
  return slot < party.size() ? party[slot] : nullptr;
}

std::string MonsterMenuBeltManagerVorn::getVornKindName(std::string_view element) {
  return VornIconManager::GetVornBaseName(element);
}

void MonsterMenuBeltManagerVorn::UpdateVorn() {
  auto* belt = Owner().GetInParents<MonsterMenuBeltManager>();
  for (size_t slot = 0; slot < objects.size(); ++slot) {
    const view::Vorn vorn = VornOfSlot(slot);
    // Empty slots are noted too, as kNoVorn; otherwise OnFrame would see a difference and redraw
    // on every frame.
    if (belt) belt->SetCardId(int(slot), vorn ? vorn->Id : view::kNoVorn);
    view::SetIcon(objects[slot]->spriteMonster, vorn);
    parts::ShowIconOrBlank(objects[slot]->spriteVorn,
                           vorn ? getVornKindName(vorn->Property()) : "");
  }
}

void MonsterMenuBeltManagerVorn::Register() {
  using Slot = MonsterMenuBeltManagerVornObject;
  engine::Registry::Class<Slot, engine::Component>("MonsterMenuBeltManagerVornObject")
      .Fields<&Slot::spriteMonster, &Slot::spriteVorn>();
  engine::Registry::Class<MonsterMenuBeltManagerVorn, engine::Component>(
      "MonsterMenuBeltManagerVorn")
      .Fields<&MonsterMenuBeltManagerVorn::objects>();
}
