#pragma once

#include "partybattle/menus/parties/PartySums.h"

namespace engine {
class Button;
}

// What the screens before a duel and before the tower have beside the sums: the player turns to
// another of the five parties, or lets the strongest vorns take their places.
class PartyChoice : public PartySums {
 public:
  engine::Ref<engine::Button> leftButton, rightButton, autoEquipButton;

  void OnLeftClick() { TurnParty(-1); }
  void OnRightClick() { TurnParty(1); }
  void OnAutoEquipClick();

  template <class Builder>
  static Builder AddFields(Builder members) {
    return PartySums::AddFields(members)
        .template Fields<&PartyChoice::leftButton, &PartyChoice::rightButton,
                         &PartyChoice::autoEquipButton>()
        .template Operations<&PartyChoice::OnLeftClick, &PartyChoice::OnRightClick,
                             &PartyChoice::OnAutoEquipClick>();
  }

 protected:
  ~PartyChoice() = default;

  virtual int32_t& PartyNo() const = 0;  // of the account
  virtual void Redraw() = 0;
  virtual void TurnParty(int step);

  void ShowChoice(bool mayChoose);
  void SaveChangedParty();

  bool changed = false;  // the number of the party, which the server does not know yet
};
