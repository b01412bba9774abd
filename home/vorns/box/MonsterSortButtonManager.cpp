/*
 * Runs the dialog that edits a SortOption. Ask hands the caller's option to the frame,
 * OnFrameStart adopts that same object, and the button handlers write straight into it. A filter
 * button toggles one bit and redraws; a sort button sets key and direction and then closes the
 * frame. When it has closed, the caller receives a clone, so later edits to the one do not reach
 * the other.
 */
#include "home/vorns/box/MonsterSortButtonManager.h"

#include <utility>

#include "account/SortOption.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "foundation/scene/Util.h"
#include "foundation/text/Text.h"
#include "foundation/text/Uri.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/View.h"
#include "masterdata/formats/StringManager.h"
#include "services/screens/WindowManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

// The entry of an enumeration that a button is named after.
template <class Key>
Key KeyOfButton(engine::Button& button) {
  // Buttons are tied to keys by the names of their scene objects, so renaming an object or an
  // enumeration entry breaks the link.
  const auto name = Util::GetStringId(button);
  for (const auto& [entry, value] : engine::ClassOf<Key>().entries) {
    if (entry == name) return Key(value);
  }
  // Refresh looks up every button, so a wrongly named one already fails when the dialog opens, not
  // when it is pressed.
  throw engine::Error("this button names no key: " + button.Owner().name);
}

std::string ArrowOf(const SortOption& order) { return order.IsDesc ? "▼" : "▲"; }

void ShowFilter(engine::Button& button, FilterKey key, bool isOn) {
  constexpr int32_t kFirstCategory = 64;  // the elements come before
  // The key's number tells the two kinds of button apart. Switched off, key 64 gets brightness 0.5
  // and the lock face, while key 32 gets 0.39 and a label at half alpha.
  const bool isCategory = int32_t(key) >= kFirstCategory;
  const float light = isOn ? 1 : isCategory ? 0.5f : 0.39f;
  button.SetNormalColour({light, light, light, 1});
  if (isCategory) {
    parts::SetFace(button, isOn ? "button_round_green" : "button_lock");
  } else {
    view::Label(parts::Find<engine::Label>(button.Owner(), "Label"))->SetAlpha(isOn ? 1 : 0.5f);
  }
  parts::Show(button.Owner().Find("Check"), isOn);
}

}  // namespace

engine::Stream<MonsterSortButtonManager::Order> MonsterSortButtonManager::Ask(
    const std::string& title, const Order& order) {
  SoundManager::PlaySE("button_on");
  const auto option = WindowManager::GetDefaultOption();
  option->Param = order;
  // The title travels in the query of the frame's address, so it is encoded to keep a character
  // such as & from ending it early.
  return WindowManager::ShowModalFrame("Panel(DialogSort)?title=" + PercentEncoded(title), option)
      .Map([order](const auto&) { return order->Clone(); });
}

std::string MonsterSortButtonManager::Caption(const SortOption& order) {
  return SortOption::SortKeyString(order.SortKey) + ArrowOf(order);
}

engine::Stream<engine::Unit> MonsterSortButtonManager::OnFrameStart(
    std::shared_ptr<FrameOption> opt) {
  TitleLabel->SetText(
      StringManager::T("System:VORN_SORT_FILTER_TITLE", {(*opt->urlParam)["title"]}));
  // If the frame was opened without an Order, the default SortOption made with the object stays in
  // use.
  if (const auto given = opt->Param.To<Order>()) Option = given;
  // The list of a run opens this dialog too, so HomeManager is checked before the box is asked
  // for.
  const bool isForAbilities = HomeManager::HasInstance() && view::Box().IsArmamentMergeMode();
  // Here the buttons are found by the number of their key, not by name, so SortButtons has to
  // follow the order of SortKey. Of these two keys one is offered at a time.
  SortButtons.at(size_t(SortKey::COST))->Owner().SetActive(!isForAbilities);
  SortButtons.at(size_t(SortKey::ABILITY_UP))->Owner().SetActive(isForAbilities);
  Refresh();
  return engine::Done();
}

engine::Stream<engine::Unit> MonsterSortButtonManager::OnFrameFinish() {
  if (OnClose) OnClose(*this);
  return engine::Done();
}

void MonsterSortButtonManager::Refresh() {
  for (const view::Button& button : FilterButtons) {
    const auto key = KeyOfButton<FilterKey>(*button);
    ShowFilter(*button, key, (int32_t(Option->FilterKey) & int32_t(key)) != 0);
  }
  for (const view::Button& button : SortButtons) {
    const auto key = KeyOfButton<SortKey>(*button);
    const bool isChosen = key == Option->SortKey;
    parts::SetFace(*button,
                   isChosen ? "button_general_rectangle_green" : "button_general_rectangle");
    parts::SetText(Util::FindByName<engine::Label>(button->Owner(), "Label"),
                   SortOption::SortKeyString(key));
    parts::SetText(Util::FindByName<engine::Label>(button->Owner(), "Label(Arrow)"),
                   isChosen ? ArrowOf(*Option) : "");
  }
}

void MonsterSortButtonManager::OnFilterButtonPushed() {
  SoundManager::PlaySE("button_on");
  const auto key = KeyOfButton<FilterKey>(engine::Button::Pressed());
  // Exclusive or flips just this key's bit: with 5 set, pressing 4 leaves 1, and pressing it again
  // restores 5.
  Option->FilterKey = FilterKey(int32_t(Option->FilterKey) ^ int32_t(key));
  Refresh();
}

void MonsterSortButtonManager::OnSortButtonPushed() {
  // A second press while the frame is going away would flip the direction just chosen.
  if (isClosing_) return;
  const auto key = KeyOfButton<SortKey>(engine::Button::Pressed());
  // Must run before SortKey is overwritten, since it compares the old key with the new. A new key
  // starts descending; the current key pressed again reverses, so descending LEVEL becomes
  // ascending.
  Option->IsDesc = key != Option->SortKey || !Option->IsDesc;
  Option->SortKey = key;
  OnCloseButtonPushed();
}

void MonsterSortButtonManager::OnCloseButtonPushed() {
  // The flag lets only the first call pop a frame; another pop could take the one beneath.
  if (std::exchange(isClosing_, true)) return;
  SoundManager::PlaySE("button_on");
  WindowManager::PopFrame();
}

void MonsterSortButtonManager::Register() {
  using C = MonsterSortButtonManager;
  engine::Registry::Class<C, FrameWindowBase>("MonsterSortButtonManager")
      .Fields<&C::TitleLabel, &C::FilterButtons, &C::SortButtons>()
      .Operations<&C::OnFilterButtonPushed, &C::OnSortButtonPushed, &C::OnCloseButtonPushed>();
}
