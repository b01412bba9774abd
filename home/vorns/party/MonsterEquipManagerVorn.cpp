/*
 * Draws one slot of a party, filled or empty. Show does all the work from its arguments and can be
 * called again for any change; MonsterEquipManager passes null for an empty slot.
 */
#include "home/vorns/party/MonsterEquipManagerVorn.h"

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "home/vorns/cells/MonsterButtonSimple.h"
#include "home/vorns/cells/View.h"
#include "services/icons/VornIconManager.h"
#include "services/widgets/Parts.h"

// Either of the arms may be null, which hides its icon.
void MonsterEquipManagerVorn::Show(const view::Vorn& vorn, const Armament* weapon,
                                   const Armament* shield) {
  view::SetIcon(spriteMonster, vorn);
  view::SetIcon(spriteVornSkill, vorn);
  parts::Show(vornObject, vorn != nullptr);
  parts::Show(emptyObject, vorn == nullptr);
  // The button is optional. It is set before the return below, so that an emptied slot doesn't
  // keep its former vorn.
  if (auto* holder = Owner().Get<MonsterButtonSimple>()) holder->SetMonster(vorn);
  // The texts of the last vorn stay as they were, with vornObject hidden.
  if (!vorn) return;
  parts::ShowIconOrBlank(spriteVorn, VornIconManager::GetVornBaseName(vorn->Property()));
  parts::SetText(labelMonsterName, vorn->Name());
  parts::SetNumber(labelMonsterLevel, vorn->Level);
  parts::SetNumber(labelMonsterHP, vorn->Hp);
  parts::SetNumber(labelMonsterAttack, vorn->Attack);
  parts::SetNumber(labelMonsterDefense, vorn->Defense);
  parts::SetNumber(labelMonsterCost, vorn->Cost());
  parts::SetNumber(labelMonsterBrave, vorn->BraveGuage());
  // Arms are marked when their property equals the vorn's, so one vorn can show both icons, one or
  // none.
  parts::Show(iconAttackUp, weapon && weapon->Property() == vorn->Property());
  parts::Show(iconDefenseUp, shield && shield->Property() == vorn->Property());
}

void MonsterEquipManagerVorn::Register() {
  using C = MonsterEquipManagerVorn;
  engine::Registry::Class<C, engine::Component>("MonsterEquipManagerVorn")
      .Fields<&C::vornObject, &C::emptyObject, &C::spriteMonster, &C::spriteVorn,
              &C::labelMonsterName, &C::labelMonsterLevel, &C::labelMonsterHP,
              &C::labelMonsterAttack, &C::labelMonsterDefense, &C::labelMonsterCost,
              &C::labelMonsterBrave, &C::iconAttackUp, &C::iconDefenseUp, &C::spriteVornSkill>();
}
