/*
 * Switches the party dialog on and off and passes calls on to its pages. Show stores the mode,
 * activates the objects and only then sets the pages up for editing or confirming; Hide returns
 * the mode to None. Most calls are forwarded through GetMonsterSwordManager, so they do nothing
 * while no mode is set.
 */
#include "home/vorns/party/PanelBeltDialog.h"

#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "home/vorns/party/MonsterSwordManager.h"

void PanelBeltDialog::Show(SHOW_MODE next) {
  mode = next;
  SetActiveObject(mode);
  if (mode == SHOW_MODE::MonsterSword_EquipMode) MonsterSwordManager->SetEquipMode();
  if (mode == SHOW_MODE::MonsterSword_DialogMode) MonsterSwordManager->SetDialogMode();
}

void PanelBeltDialog::SetActiveObject(SHOW_MODE shown) {
  Owner().SetActive(true);
  if (shown != SHOW_MODE::None) MonsterSwordManager->Owner().SetActive(true);
}

void PanelBeltDialog::Hide() {
  mode = SHOW_MODE::None;
  // Closes the menu while the pages are still active, so that its back key entry goes with it.
  MonsterSwordManager->HideSubMenu();
  Owner().SetActive(false);
}

// MonsterSword stands for both of its modes here; another value must match exactly.
bool PanelBeltDialog::IsMode(SHOW_MODE m) const {
  if (m != SHOW_MODE::MonsterSword) return mode == m;
  return mode == SHOW_MODE::MonsterSword_DialogMode || mode == SHOW_MODE::MonsterSword_EquipMode;
}

MonsterSwordManager* PanelBeltDialog::GetMonsterSwordManager() const {
  return IsMode(SHOW_MODE::MonsterSword) ? MonsterSwordManager.Get() : nullptr;
}

void PanelBeltDialog::UpdateVornSet() {
  // Brings the dialog back if it had made way for the box. The saving below happens even when the
  // mode is None.
  if (mode != SHOW_MODE::None) SetActiveObject(mode);
  MonsterSwordManager->UpdateVornSet();
}

void PanelBeltDialog::OnBackEquip() {
  if (auto* pages = GetMonsterSwordManager()) pages->OnBackEquip();
}

void PanelBeltDialog::SetCurrentSetNow() {
  if (auto* pages = GetMonsterSwordManager()) pages->SetCurrentSetNow();
}

void PanelBeltDialog::ClosePanel(bool goto_home) {
  if (auto* pages = GetMonsterSwordManager()) pages->ClosePanel(goto_home);
}

void PanelBeltDialog::Register() {
  using C = PanelBeltDialog;
  engine::Registry::Class<C, engine::Component>("PanelBeltDialog")
      .Fields<&C::MonsterSwordManager>()
      .Operations<&C::Hide, &C::UpdateVornSet, &C::ClosePanel>();
}
