#pragma once

#include "home/armaments/parts/ArmamentFrame.h"

// The base of the two frames that fill a blank slot; their address has "id" and "slot".
class AddAbilityFrame : public ArmamentFrame {
 public:
  view::Object abilityInfoObj;  // what would be added
  view::Object hintObj;         // in its place, while nothing is chosen
  view::Label abilityNameLabel, abilityDescLabel;
  view::Button mergeButton;

  static void Register();

 protected:
  void Begin(FrameOption& opt, std::string_view infoCode);
  void DrawOffer(const Ability& ability, bool isPossible);  // an empty one hides the preview

  int32_t slotIdx = 0;
};
