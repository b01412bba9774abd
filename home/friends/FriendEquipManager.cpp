/*
 * Lets the player fill three lent slots by hand or automatically, and stores the party on leaving.
 * LentParty hands out the account's own party, so an edit by Put is at once visible in UserData,
 * and Redraw copies it to the buttons. A click on a slot leads to a menu or to the monster box,
 * whose choice comes back through onVornSelected to Put. OnFrameFinish closes gaps, or brings back
 * oldVorns when all slots are empty, and then saves.
 */
#include "home/friends/FriendEquipManager.h"

#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "foundation/scene/Util.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/VornButtonManager.h"
#include "home/vorns/detail/MonsterDetailManager.h"
#include "masterdata/formats/StringManager.h"
#include "services/sound/SoundManager.h"

namespace {

constexpr size_t kLentSlots = 3;

// Makes sure that a first party exists and has exactly three slots, null for an empty one. Callers
// can therefore index it even after an erase has left it shorter.
UserData::VornSet& LentParty() {
  auto& parties = UserData::Instance().FriendPartyVorns;
  if (parties.empty()) parties.emplace_back();
  parties[0].resize(kLentSlots);
  return parties[0];
}

}  // namespace

engine::Stream<engine::Unit> FriendEquipManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  opt->Background = "home";
  opt->HeaderTitle = StringManager::T("System:FRIEND_EQUIP_TITLE");
  opt->HeaderDesc = StringManager::T("System:FRIEND_EQUIP_INFO");
  UserData::Instance().UpdateFriendVorns();
  // Copied after the update: Put changes the party in place, and OnFrameFinish may need the state
  // from before.
  oldVorns = LentParty();
  return engine::Done();
}

engine::Stream<engine::Unit> FriendEquipManager::OnFrameActivate() {
  Redraw();
  return engine::Done();
}

// Both lists of widgets need at least three entries, as at() throws on a shorter one.
void FriendEquipManager::Redraw() {
  for (size_t slot = 0; slot < kLentSlots; ++slot) {
    vornButtons.at(slot)->SetVorn(LentParty()[slot]);
    friendInfoVorns.at(slot)->SetVorn(LentParty()[slot]);
  }
}

void FriendEquipManager::OnVornClick() {
  enum Choice { kChange = 1, kRemove, kDetail };
  SoundManager::PlaySE("button_on");
  // The id of the pressed button is its slot, 0 to 2; at() throws for other values.
  const size_t slot = size_t(Util::GetId(engine::Button::Pressed()));
  if (!LentParty().at(slot)) return OpenEquip(slot);
  const auto chosen = [this, slot](int choice) {
    if (choice == kChange) OpenEquip(slot);
    if (choice == kRemove) Put(slot, nullptr);
    if (choice == kDetail) {
      view::Box()._detailManager->Open(LentParty()[slot], MonsterDetailManager::kOwn);
    }
  };
  WindowManager::ShowModalGenericDialog("DialogVornMenu").Subscribe(chosen).EndWith(this);
}

void FriendEquipManager::OpenEquip(size_t slot) {
  MonsterManager& box = view::Box();
  // The box keeps this callback and may call it when the frame is gone, hence the check of self. A
  // null choice is ignored, so it cannot empty a slot.
  box.onVornSelected = [self = engine::Ref(this), slot](const std::shared_ptr<MonsterVorn>& vorn) {
    if (!self || !vorn) return;
    SoundManager::PlaySE("equipItem");
    self->Put(slot, vorn);
  };
  view::Home().panelMonsterMenu->SetActive(true);
  box.Initialize();
  box.SetPvPEquipMode(LentParty());
  box.PushAsFrame();
}

// A vorn that stands in another slot leaves it.
void FriendEquipManager::Put(size_t slot, const std::shared_ptr<MonsterVorn>& vorn) {
  // With {A, B, C}, putting C into slot 0 first clears slot 2 and then gives {C, B, null}.
  // Clearing has to come first, or the vorn just placed would be removed again.
  for (auto& member : LentParty()) {
    if (member && vorn && member->Id == vorn->Id) member = nullptr;
  }
  LentParty().at(slot) = vorn;
  changed = true;
  Redraw();
}

void FriendEquipManager::OnAutoEquipClick() {
  SoundManager::PlaySE("equipItem");
  UserData::Instance().AutoEquipFriendVorns(true);
  Redraw();
}

engine::Stream<engine::Unit> FriendEquipManager::OnFrameFinish() {
  // Reading the flag also clears it, so finishing again without a further Put does not save twice.
  if (!std::exchange(changed, false)) return engine::Done();
  const auto isFilled = [](const auto& vorn) { return vorn != nullptr; };
  UserData::VornSet& party = LentParty();
  std::string notice;
  // The notice is chosen before the erase below, which removes the gaps that it tells of.
  if (std::ranges::none_of(party, isFilled)) {
    party = oldVorns;
    notice = "System:FRIEND_EQUIP_EMPTY";
  } else if (!std::ranges::is_partitioned(party, isFilled)) {
    notice = "System:FRIEND_EQUIP_MOVE_LEFT";
  }
  // {A, null, C} shrinks to {A, C}; the next LentParty() pads it to {A, C, null}, which is stored
  // as the two ids and a 0.
  std::erase(party, nullptr);
  std::vector<int64_t> ids;
  for (const auto& vorn : LentParty()) ids.push_back(vorn ? vorn->Id : 0);
  UserData::Instance().FriendParties = {ids};
  UserData::Instance().CurrentFriendParty = 0;

  // Saved before the player is told, who may close the game at that.
  return UserData::Instance().SaveFriendVorns().AtEnd().Then([notice](engine::Unit) {
    return notice.empty() ? engine::Done()
                          : WindowManager::ShowDialog(StringManager::T(notice + "_TITLE"),
                                                      StringManager::T(notice))
                                .AtEnd();
  });
}

void FriendEquipManager::Register() {
  using Frame = FriendEquipManager;
  engine::Registry::Class<Frame, FrameWindowBase>("FriendEquipManager")
      .Fields<&Frame::vornButtons, &Frame::friendInfoVorns>()
      .Operations<&Frame::OnVornClick, &Frame::OnAutoEquipClick>();
}
