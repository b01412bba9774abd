#include "home/vorns/menu/MonsterMenuBeltManager.h"

#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/EquipVornPlate.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/detail/MonsterDetailManager.h"

void MonsterMenuBeltManager::SetMode(MODE next) {
  mode = next;
  view::Show(NormalPanel, true);
}

void MonsterMenuBeltManager::OnFrame() {
  const view::Vorns& party = UserData::Instance().EquipVorns;
  for (size_t slot = 0; slot < objects.size(); ++slot) {
    const view::Vorn vorn = slot < party.size() ? party[slot] : nullptr;
    if (objects[slot]->vorn() != vorn) objects[slot]->SetVorn(vorn);
  }
}

void MonsterMenuBeltManager::OpenMonsterInfo() {
  const EquipVornPlate& slot = *objects.at(size_t(view::PressedSlot() - 1));
  view::Box()._detailManager->Open(slot.vorn(), MonsterDetailManager::kInParty);
}

void MonsterMenuBeltManager::Register() {
  using C = MonsterMenuBeltManager;
  engine::Registry::Class<C, engine::Component>("MonsterMenuBeltManager")
      .Field("NormalPanel", &C::NormalPanel)
      .Field("objects", &C::objects)
      .Operation<&C::OpenMonsterInfo>("OpenMonsterInfo");
}
