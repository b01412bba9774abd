/*
 * Lets the player switch the bits of a power-up filter on and off. The starting value comes from
 * the address, each press flips the bit named by its button, and Redraw sets the buttons to match
 * FilterKey.
 */
#include "home/armaments/forge/ArmamentMergeFilterManager.h"

#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "foundation/scene/Util.h"
#include "foundation/text/Text.h"
#include "services/sound/SoundManager.h"

namespace {

int32_t MergeFilterBit(std::string_view name) {
  // The position of a name gives its bit, so the order must follow ArmamentMergeFilterKey: "Star2"
  // is at 2 and gives 4.
  constexpr std::string_view kNames[] = {"Same", "Star1", "Star2", "Star3", "Star4"};
  return 1 << armoury::IndexOfName(kNames, name);
}

}  // namespace

WindowManager::Step ArmamentMergeFilterManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  // A missing or unreadable value starts with every button off; 31 turns on all five.
  FilterKey = ArmamentMergeFilterKey(ToInt32(armoury::Query(*opt, "val")).value_or(0));
  Redraw();
  return engine::Done();
}

void ArmamentMergeFilterManager::Redraw() {
  for (const view::Button& button : FilterButtons) {
    const int32_t bit = MergeFilterBit(Util::GetStringId(*button).value_or(""));
    armoury::SetFilterButton(*button, (int32_t(FilterKey) & bit) != 0, "button_round_gray_on");
  }
}

void ArmamentMergeFilterManager::OnFilterButtonClick() {
  SoundManager::PlaySE("button_on");
  // Exclusive or flips just the one bit: pressing "Star2" turns 31 into 27, and pressing it again
  // restores 31.
  FilterKey = ArmamentMergeFilterKey(int32_t(FilterKey) ^ MergeFilterBit(armoury::PressedKey()));
  Redraw();
}

void ArmamentMergeFilterManager::OnCloseClick() {
  SoundManager::PlaySE("button_on");
  WindowManager::CloseModalFrame();
}

void ArmamentMergeFilterManager::Register() {
  using C = ArmamentMergeFilterManager;
  engine::Registry::Class<C, FrameWindowBase>("ArmamentMergeFilterManager")
      .Fields<&C::FilterButtons>()
      .Operations<&C::OnFilterButtonClick, &C::OnCloseClick>();
}
