/*
 * Puts a party's vorns on the buttons and its totals on the labels.
 */
#include "partybattle/menus/parties/PartySums.h"

#include "account/MonsterVorn.h"
#include "masterdata/TavrolinUtil.h"

void ShowOnButtons(const std::vector<engine::Ref<VornButtonManager>>& buttons,
                   const Records<MonsterVorn>& party) {
  for (size_t i = 0; i < buttons.size(); ++i) {
    // A party longer than the row is cut off here, though ShowParty still hands all of it to the
    // sums.
    buttons[i]->SetVorn(i < party.size() ? party[i] : nullptr);
  }
}

void PartySums::ShowParty(const Records<MonsterVorn>& party) const {
  ShowOnButtons(vornButtons, party);
  const TavrolinUtil::VornTotalParam total = TavrolinUtil::CalcVornTotalParam(party);
  hpLabel->SetText(std::to_string(total.Hp));
  attackLabel->SetText(std::to_string(total.Attack));
  defenseLabel->SetText(std::to_string(total.Defense));
  braveLabel->SetText(std::to_string(total.Brave));
  costLabel->SetText(std::to_string(total.Cost));
}

void PartySums::ShowPartyNo(int partyNo) const {
  // Counted from 0 inside and from 1 on the screen: party 0 reads No.1.
  partyNoLabel->SetText("No." + std::to_string(partyNo + 1));
}
