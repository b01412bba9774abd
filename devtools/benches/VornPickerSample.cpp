/*
 * Fills slots with vorns through the picker of the sale screen. Pressing a slot notes its index in
 * targetFeedsNo and opens the panel; pressing an icon there puts that vorn's id into the noted
 * slot, updates the slot's button and closes the panel.
 */
#include "devtools/benches/VornPickerSample.h"

#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/VornButtonManager.h"
#include "home/vorns/sale/MonsterSellManager.h"
#include "services/screens/FrameOption.h"

engine::Stream<engine::Unit> VornPickerSample::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  opt->Background = "home";
  opt->HeaderTitle = "Vorn picker";
  return FrameWindowBase::OnFrameStart(std::move(opt));
}

void VornPickerSample::OnSlotPushed() {
  // Button 3 stands for index 2, which both lists use when an icon is pressed.
  picker->targetFeedsNo = view::PressedSlot() - 1;
  picker->OpenFeedsSelectPanelMulti();
}

void VornPickerSample::OnIconPushed() {
  const auto slot = size_t(picker->targetFeedsNo);
  const int64_t id = picker->feedsMonsterManager->VornInStrip(size_t(view::PressedSlot() - 1));
  picker->targetFeedsMonsters.at(slot) = id;
  slots.at(slot)->SetVorn(UserData::Instance().FindVornById(id));
  picker->CloseFeedsSelectPanel();
}

void VornPickerSample::Register() {
  using C = VornPickerSample;
  engine::Registry::Class<C, FrameWindowBase>("VornPickerSample")
      .Fields<&C::picker, &C::slots>()
      .Operations<&C::OnSlotPushed, &C::OnIconPushed>();
}
