/*
 * Keeps the party belt in step with the account by polling. OnFrame compares the ids in card_id
 * with the current party and calls UpdateVorn on a difference; that redraws the slots and writes
 * their ids back through SetCardId, which ends the difference.
 */
#include "home/vorns/menu/MonsterMenuBeltManager.h"

#include <utility>

#include "account/MonsterVorn.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/detail/MonsterDetailManager.h"
#include "home/vorns/menu/MonsterMenuBeltManagerVorn.h"

void MonsterMenuBeltManager::SetMode(MODE next) {
  if (std::exchange(mode, next) == next) return;
  // A hidden panel starts with one zeroed id per slot, sized to the layout.
  if (!NormalPanel->Owner().IsActive()) card_id.assign(NormalPanel->objects.size(), 0);
  NormalPanel->Owner().SetActive(true);
}

void MonsterMenuBeltManager::SetCardId(int index, int64_t id) {
  // A negative index becomes a huge size_t and is refused as well.
  if (size_t(index) < card_id.size()) card_id[size_t(index)] = id;
}

void MonsterMenuBeltManager::OnEnable() {
  if (NormalPanel) NormalPanel->Owner().SetActive(true);
}

void MonsterMenuBeltManager::OnFrame() {
  if (!NormalPanel) return;
  bool updateFlag = false;
  for (size_t slot = 0; slot < std::min(card_id.size(), NormalPanel->objects.size()); ++slot) {
    const view::Vorn vorn = MonsterMenuBeltManagerVorn::VornOfSlot(slot);
    updateFlag |= card_id[slot] != (vorn ? vorn->Id : view::kNoVorn);
  }
  if (updateFlag) NormalPanel->UpdateVorn();
}

void MonsterMenuBeltManager::OpenMonsterInfo() {
  // Pressed slots count from 1, the party from 0.
  const view::Vorn vorn = MonsterMenuBeltManagerVorn::VornOfSlot(size_t(view::PressedSlot() - 1));
  if (vorn) view::Box()._detailManager->Open(vorn, MonsterDetailManager::kInParty);
}

void MonsterMenuBeltManager::Register() {
  using C = MonsterMenuBeltManager;
  engine::Registry::Class<C, engine::Component>("MonsterMenuBeltManager")
      .Fields<&C::NormalPanel>()
      .Operations<&C::OpenMonsterInfo>();
}
