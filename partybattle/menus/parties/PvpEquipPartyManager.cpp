/*
 * Fills one page from the account when it is flagged dirty, however many changes came before that
 * frame, and reports a press as the party and the slot.
 */
#include "partybattle/menus/parties/PvpEquipPartyManager.h"

#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "home/vorns/cells/EquipVornPlate.h"

void PvpEquipPartyManager::OnFrame() {
  // Until SetPartyNo gives a number the flag stays set, so the first drawing is put off, not lost.
  if (!dirty || partyNo_ < 0) return;
  dirty = false;
  const UserPvp::Party party = UserData::Instance().Pvp.GetParty(partyNo_);
  ShowParty(party);
  ShowPartyNo(partyNo_);
  for (size_t i = 0; i < vornPlates.size(); ++i) {
    vornPlates[i]->SetVorn(i < party.size() ? party[i] : nullptr);
  }
}

void PvpEquipPartyManager::OnVornClick() {
  const engine::SceneObject& pressed = engine::Button::Pressed().Owner();
  // The index comes from the button manager found at or below whatever was pressed.
  onVornClickObserver.Emit(
      {partyNo_, engine::Ref(pressed.GetInChildren<VornButtonManager>())->index});
}

void PvpEquipPartyManager::Register() {
  using Page = PvpEquipPartyManager;
  AddFields(engine::Registry::Class<Page, engine::Component>("PvpEquipPartyManager"))
      .Fields<&Page::vornPlates>()
      .Operations<&Page::OnVornClick>();
}
