/*
 * Keeps the account's party number in range as the player turns it, and can refill a party with
 * the strongest vorns. A turn only sets the mark that SaveChangedParty acts on, while a refill is
 * saved at once.
 */
#include "partybattle/menus/parties/PartyChoice.h"

#include <algorithm>

#include "account/UserData.h"
#include "engine/ui/Button.h"
#include "home/guidance/BestParty.h"
#include "services/sound/SoundManager.h"

void PartyChoice::ShowChoice(bool mayChoose) {
  leftButton->Owner().SetActive(mayChoose && PartyNo() > 0);
  rightButton->Owner().SetActive(mayChoose && PartyNo() < UserPvp::PartyMax - 1);
  autoEquipButton->Owner().SetActive(mayChoose);
  partyNoLabel->Owner().SetActive(mayChoose);
  ShowPartyNo(PartyNo());
}

void PartyChoice::TurnParty(int step) {
  // At party 0 a step of -1 stays at 0, but still sets the mark.
  PartyNo() = std::clamp(PartyNo() + step, 0, UserPvp::PartyMax - 1);
  changed = true;
  Redraw();
}

void PartyChoice::SaveChangedParty() {
  if (std::exchange(changed, false)) UserData::Instance().Pvp.SaveParty();
}

void PartyChoice::OnAutoEquipClick() {
  SoundManager::PlaySE("equipItem");
  UserPvp& pvp = UserData::Instance().Pvp;
  pvp.Parties.at(size_t(PartyNo())) = StrongestDuelParty();
  pvp.SaveParty();
  Redraw();
}
