/*
 * Shows one of four lists of players, chosen by the mode in the address. OnFrameStart turns that
 * word into a Mode and sets the texts; each activation runs ReloadItems, which fetches when needed
 * and hands the answer to Redraw. Redraw fills pooled cells from items. Clicks find their player
 * by the id of the pressed button, and then open a frame with that player or change the relation
 * and reload.
 */
#include "home/friends/FriendListManager.h"

#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Grid.h"
#include "foundation/json/Json.h"
#include "foundation/scene/Util.h"
#include "home/friends/FriendItemManager.h"
#include "home/friends/FriendRelation.h"
#include "masterdata/formats/StringManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "services/widgets/lists/PoolBehavior.h"
#include "webapi/WebApiManager.h"

namespace {

struct ListKind {
  std::string_view word;       // in the address, and for the server
  std::string_view texts;      // how the codes of its title, guide and empty message begin
  std::string_view countCode;  // empty: no count
};

// By Mode.
constexpr ListKind kListKinds[] = {
    {"linked", "System:FRIEND_LIST", "System:FRIEND_LIST_LINKED_NUM"},
    {"signaled", "System:FRIEND_LIST_SIGNALED", "System:FRIEND_LIST_SIGNALED_NUM"},
    {"signaling", "System:FRIEND_LIST_SIGNALING", "System:FIRNED_LIST_SIGNALING_NUM"},
    {"solo_duel", "System:FRIEND_LIST_SOLO_DUEL", ""},
};

// To be called while a click is handled, as it asks for the button just pressed. It plays the
// click sound too.
int32_t PressedFriendId() {
  SoundManager::PlaySE("button_on");
  return Util::GetId(engine::Button::Pressed());
}

}  // namespace

engine::Stream<engine::Unit> FriendListManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  const std::string word = opt->urlParam->contains("mode") ? opt->urlParam->at("mode") : "linked";
  // "signaled" is found in row 1, which becomes Mode::Signaled. The rows must therefore keep the
  // order of the enum.
  const auto* kind = std::ranges::find(kListKinds, word, &ListKind::word);
  if (kind == std::end(kListKinds)) throw engine::Error("invalid mode " + word);
  mode = Mode(kind - kListKinds);

  const std::string texts(kind->texts);
  opt->HeaderTitle = StringManager::T(texts + "_TITLE");
  opt->HeaderDesc = StringManager::T(texts + "_INFO");
  itemNotFoundLabel->SetText(StringManager::T(texts + "_EMPTY"));
  // Opening a list counts as having seen its news: the counters behind the badges of
  // FriendTopManager go to 0 here, before any answer has come.
  auto& summary = UserData::Instance().FriendSummary;
  if (mode == Mode::Linked) summary.Unopened = 0;
  if (mode == Mode::Signaled) summary.Signaled = 0;
  if (mode == Mode::SoloDuel) opt->Background = "solo_duel";
  return engine::Done();
}

engine::Stream<engine::Unit> FriendListManager::ReloadItems() {
  const auto take = [self = engine::Ref(this)](const Json& answer) {
    if (!self) return;
    // Creates an empty list at the first answer and replaces the old one later. From then on, "no
    // friends" differs from "not yet loaded".
    self->items.emplace();
    for (const Json& other : answer.at("friends")) {
      self->items->push_back(Master::FriendInfo::Read(other));
    }
    self->Redraw();
  };
  if (mode == Mode::SoloDuel) return WebApiManager::Demand("solo_duel/friend_list", Json(), take);
  // The flag is cleared before items is tested, so the first load uses it up as well. Coming back
  // with nothing changed keeps the cells as they are and sends no request.
  if (!std::exchange(UserData::Instance().FriendChanged, false) && items) return engine::Done();
  const Json body = {{"status", kListKinds[size_t(mode)].word}};
  return WebApiManager::Demand("friend/list", body, take);
}

void FriendListManager::Redraw() {
  if (!items) return;
  const bool isTower = mode == Mode::SoloDuel;
  // The tower list has no count text, so its label is hidden and the empty countCode is never
  // looked up.
  bottomPanel->Owner().SetActive(!isTower);
  if (!isTower) {
    // With 12 entries and a MaxFriend of 50, the text receives 12 and 50.
    bottomPanel->SetText(StringManager::T(kListKinds[size_t(mode)].countCode,
                                          {int(items->size()), UserData::Instance().MaxFriend}));
  }
  cells_.Clear();
  for (const auto& other : *items) {
    // The two kinds of cell come from pools of their own but share FriendItemManager, which draws
    // itself later in the frame.
    auto& cell =
        *cells_.Add(isTower ? *soloDuelItemPool : *itemPool, *scrollPanel).Get<FriendItemManager>();
    cell.SetMode(isTower ? FriendItemMode::SoloDuel : FriendItemMode::Normal);
    cell.SetFriend(other);
  }
  itemNotFound->SetActive(items->empty());
  // Comes after the loop, so that the grid places the complete set of cells.
  parts::Part<engine::Grid>(*scrollPanel).Arrange();
  // Only the first drawing scrolls to the start; a reload after an accepted or ended request
  // leaves the position alone.
  if (std::exchange(firstActivate, false)) scrollView->ResetToStart();
}

// Hands over the entry itself as Param, so FriendInfo can show it without asking the server. Needs
// items, which is given for a click on a cell, as Redraw makes cells from it. An id that is no
// longer listed opens nothing.
void FriendListManager::OpenWithPressedFriend(const std::string& url) {
  const auto found = std::ranges::find(*items, PressedFriendId(), &Master::FriendInfo::Id);
  if (found == items->end()) return;
  const auto option = WindowManager::GetDefaultOption();
  option->Param = *found;
  WindowManager::PushFrame(url, option);
}

void FriendListManager::OnItemClick() {
  OpenWithPressedFriend(mode == Mode::SoloDuel ? "FriendInfo?mode=solo_duel" : "FriendInfo");
}

void FriendListManager::OnSelectClick() { OpenWithPressedFriend("SoloDuelReady"); }

// The bare this in the callback relies on FriendRelation, which drops the callback once the frame
// passed as life has ended. Subscribe is what starts the reload.
void FriendListManager::OnApproveClick() {
  FriendRelation::Accept(PressedFriendId(), this, [this] { ReloadItems().Subscribe(); });
}

// The status comes from the kind of button, deny or cancel, and not from the entry; it selects the
// wording of the notice.
void FriendListManager::EndRelation(Master::FriendStatus status) {
  FriendRelation::End(PressedFriendId(), status, this, [this] { ReloadItems().Subscribe(); });
}

void FriendListManager::Register() {
  using List = FriendListManager;
  engine::Registry::Class<List, FrameWindowBase>("FriendListManager")
      .Fields<&List::scrollView, &List::scrollPanel, &List::itemNotFound, &List::itemNotFoundLabel,
              &List::bottomPanel, &List::itemPool, &List::soloDuelItemPool>()
      .Operations<&List::OnItemClick, &List::OnApproveClick, &List::OnDenyClick,
                  &List::OnCancelClick, &List::OnSelectClick>();
}
