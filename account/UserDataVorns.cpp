// The vorns, and the sets and parties that they are in.

#include <algorithm>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/SortOption.h"
#include "account/UserData.h"
#include "foundation/json/Json.h"
#include "foundation/store/PlayerPrefs.h"
#include "masterdata/formats/StringManager.h"
#include "services/dialogs/CommonDialog.h"
#include "services/ports/HomeController.h"
#include "services/ports/TutorialState.h"
#include "webapi/WebApiManager.h"

using MarloxLib::Qs::PlayerPrefs;

namespace {

// Compares the references themselves, not ids, so another object with the same Id does not match.
// A null vorn matches an empty slot; callers that do not want this must test for null first.
bool AnyHolds(const std::vector<UserData::VornSet>& sets, const UserData::Vorn& vorn) {
  return std::ranges::any_of(sets, [&](const UserData::VornSet& set) {
    return std::ranges::find(set, vorn) != set.end();
  });
}

std::string PreferenceOf(const std::string& kind) { return "sort_option." + kind; }

// Goes to the home page first and opens the armament page on top of it after a delay. The inner
// lambda takes open by value because it runs after this function has returned.
void OpenArmaments() {
  const auto open = [](const char* address) { Port<HomeController>::Get().OpenUrl(address); };
  open("/home");
  engine::Done().Delay(0.3).Subscribe([open] { open("/ArmamentTop"); });
}

}  // namespace

// Every entry of Vorns must be non-null, as the search reads Id through each one.
UserData::Vorn UserData::FindVornById(int64_t id) const {
  const auto found = std::ranges::find(Vorns, id, &MonsterVorn::Id);
  return found == Vorns.end() ? nullptr : *found;
}

int32_t UserData::FindVornIndexById(int64_t id) const {
  const auto found = std::ranges::find(Vorns, id, &MonsterVorn::Id);
  return found == Vorns.end() ? -1 : int32_t(found - Vorns.begin());
}

// Keeps positions: ids 7, 0, 9 give three entries with null in the middle. An id that is not in
// Vorns gives null too, so the result is always as long as the list of ids.
UserData::VornSet UserData::FindVornsById(const std::vector<int64_t>& ids) const {
  VornSet set;
  for (const int64_t id : ids) set.push_back(id == 0 ? nullptr : FindVornById(id));
  return set;
}

Records<MonsterVorn> UserData::UpdateVorns(const Records<MonsterVorn>& newVorns) {
  return ReplaceById(Vorns, newVorns);
}

// Returns true when a full box stops the player, after a dialog has been opened, and false when
// the caller may go on. With MonsterBoxMax 50, 50 vorns stop the player and 49 do not. The vorn
// box is tested first, so only one dialog opens when both are full.
bool UserData::ValidateVornCount(bool withoutArmament) const {
  if (TutorialState::isTutorial) return false;
  if (int64_t(Vorns.size()) >= MonsterBoxMax) {
    Port<HomeController>::Get().OpenDialogLotsMaxError(false);
    return true;
  }
  if (withoutArmament || int64_t(Armaments.size()) < UserArms.ArmamentBox) return false;
  CommonDialog::Instance().Open2(
      StringManager::T("System:ARMBOX_OVERFLOW_TITLE"), StringManager::T("System:ARMBOX_OVERFLOW"),
      [](int button) {
        // Looked up when the button is pressed, not when the dialog opens, as the controller can
        // be gone by then. Button 1 is the second label, the armament box; any other value leads
        // to the shop.
        HomeController* home = Port<HomeController>::Find();
        if (button == 1) {
          OpenArmaments();
        } else if (home) {
          home->OpenUrl("/shop");
        }
      },
      StringManager::T("System:SHOP"), StringManager::T("System:ARMAMENT_BOX"));
  return true;
}

bool UserData::VornIsLimitBreakReady(const MonsterVorn& vorn) const {
  return vorn.LimitBreakReady();
}

// The null test is needed because AnyHolds would find null in an empty slot.
bool UserData::IsVornEquiped(const Vorn& vorn) const {
  return vorn && AnyHolds(EquipVornSets, vorn);
}

bool UserData::IsPVPVornEquiped(const Vorn& vorn) const {
  // The parties hold ids, so this search goes by Id. It reads through vorn without a test and
  // relies on the null test that comes first in the return below.
  const auto hasId = [&](const std::vector<int64_t>& party) {
    return std::ranges::find(party, vorn->Id) != party.end();
  };
  // The last test accepts only the very object in Vorns, so a different object that happens to
  // carry the same id does not count.
  return vorn && std::ranges::any_of(Pvp.Parties, hasId) && FindVornById(vorn->Id) == vorn;
}

// An id that the player does not own counts as an empty slot here.
bool UserData::IsFriendVornEquiped(const Vorn& vorn) const {
  return AnyHolds(FriendPartyVorns, vorn);
}

// Reads the saved text once for each kind and then hands out the same shared object, so a caller's
// changes to it are seen by later calls but are not saved until SetSortOption. Each call also
// makes this option the last one used.
std::shared_ptr<SortOption> UserData::GetSortOption(const std::string& kind) {
  std::shared_ptr<SortOption>& option = sortOptions_[kind];
  if (!option) option = SortOption::FromText(PlayerPrefs::GetString(PreferenceOf(kind), "{}"));
  lastSortOption_ = option;
  return option;
}

void UserData::SetSortOption(const std::string& kind, const std::shared_ptr<SortOption>& value) {
  // Tested before anything is stored, so a null value leaves both the cached option and the saved
  // text as they were.
  if (!value) throw engine::MissingReference();
  sortOptions_[kind] = value;
  PlayerPrefs::SetString(PreferenceOf(kind), value->ToText());
  PlayerPrefs::TryFlush();
}

void UserData::Sort(const std::string& kind) { Sort(*GetSortOption(kind)); }

// Reorders Vorns itself, so indexes from FindVornIndexById do not hold afterwards. Filtered has to
// be set on all vorns before the sort, since the comparison reads it.
void UserData::Sort(const SortOption& opt) {
  for (const Vorn& vorn : Vorns) vorn->Filtered = opt.Filter(*vorn);
  std::ranges::stable_sort(Vorns, [&opt](const Vorn& x, const Vorn& y) {
    // Puts vorns with Filtered set at the back: if only y has it, the result is true and x goes
    // first.
    if (x->Filtered != y->Filtered) return y->Filtered;
    return opt.Compare(*x, *y) < 0;
  });
}

// Fills the first friend party with the three highest scores, working on a copy so that the order
// of Vorns stays. Without withSave only FriendPartyVorns changes; FriendParties keeps the old ids,
// and the next UpdateFriendVorns would undo the choice.
void UserData::AutoEquipFriendVorns(bool withSave) {
  constexpr size_t kSlots = 3;
  if (FriendPartyVorns.empty()) return;
  VornSet best = Vorns;
  std::ranges::stable_sort(best, std::greater(), [](const Vorn& vorn) {
    // A PvpSkill weighs as much as 1000 points: a sum of 600 with one scores 1600 and beats 1500
    // without.
    return vorn->Hp + vorn->Attack + vorn->Defense + (vorn->PvpSkill ? 1000 : 0);
  });
  // With fewer than three vorns this pads the party with null, which is saved as id 0.
  best.resize(kSlots);
  FriendPartyVorns[0] = std::move(best);
  if (withSave) SaveFriendVorns().Subscribe();
}

// Only the first party is kept: FriendParties is replaced by a list of that one, which is why
// current_party is 0. The local state changes before the request is made, so it stays changed even
// if the request fails.
engine::Stream<engine::Unit> UserData::SaveFriendVorns() {
  return engine::Done().Then([this](engine::Unit) -> engine::Stream<engine::Unit> {
    if (FriendPartyVorns.empty()) return {};
    std::vector<int64_t> ids;
    for (const Vorn& vorn : FriendPartyVorns[0]) ids.push_back(vorn ? vorn->Id : 0);
    FriendParties = {ids};
    UpdateFriendVorns();
    Json body = {{"ids", FriendParties}, {"current_party", 0}};
    if (TutorialState::isTutorial) body["is_tutorial"] = true;
    return WebApiManager::Request("user/set_friend_party", body).As<engine::Unit>();
  });
}

// FriendPartyVorns is derived from FriendParties and Vorns. As membership is tested by reference,
// it must be rebuilt when either of them gets other contents.
void UserData::UpdateFriendVorns() {
  FriendPartyVorns.clear();
  for (const auto& ids : FriendParties) FriendPartyVorns.push_back(FindVornsById(ids));
}
