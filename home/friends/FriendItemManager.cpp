/*
 * Draws the cell of another player and the vorns of that player's party. The setters merely store
 * a value and mark the cell dirty; drawing follows in OnLateFrame, so several changes in one frame
 * cost one redraw. For FriendItemManager, Redraw goes through panels, mark, texts and vorn
 * buttons, all from the one friend_. FriendInfoVornManager follows the same pattern for a single
 * vorn.
 */
#include "home/friends/FriendItemManager.h"

#include "engine/object/Registry.h"
#include "foundation/locale/pqLocalization.h"
#include "home/vorns/cells/VornButtonManager.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/meta/PvpGrade.h"
#include "masterdata/tables/vorn/PvpSkill.h"
#include "masterdata/tables/vorn/PvpSoul.h"

namespace {

using Master::FriendStatus;

// Returns a reference, to be used while the row lives; row.Desc is handed along as the text to
// fall back on.
template <class Row>
const std::string& LocalDesc(const Row& row) {
  return pqMasterDataPatch::FilledTextIn(row, pqLocalization::CurrentLocaleInfo().DescTableField,
                                         row.Desc);
}

struct FriendMark {
  std::string_view code;
  engine::Colour text, plate;
  const char* background;
};

// The order of the tests matters: a linked player with a SoloDuelCount of 3 is marked as linked,
// not as "other". One who is not linked gets "other" with 3 and "first time" with 0.
FriendMark MarkOf(const Master::FriendInfo& other) {
  if (other.Status == FriendStatus::Linked) {
    return {
        "System:FRIEND_LINKED", {0.82f, 0.19f, 0.43f, 1}, {1, 0.29f, 1, 1}, "frame_mission_yellow"};
  }
  if (other.SoloDuelCount != 0) {
    return {"System:FRIEND_OTHER", {0, 0, 0, 1}, {0.31f, 0.31f, 0.31f, 1}, "frame_mission_gray"};
  }
  return {"System:FRIEND_FIRSTTIME", {1, 0, 0, 1}, {1, 0.31f, 0.31f, 1}, "frame_mission_red"};
}

}  // namespace

void FriendItemManager::SetFriend(std::shared_ptr<Master::FriendInfo> shown) {
  friend_ = std::move(shown);
  dirty = true;
}

void FriendItemManager::SetMode(FriendItemMode shown) {
  mode = shown;
  dirty = true;
}

void FriendItemManager::Redraw() {
  // The flag is cleared even if there is no friend, and SetFriend raises it again. A null friend
  // leaves the cell as it was last drawn.
  if (!std::exchange(dirty, false) || !friend_) return;
  Owner().name = "Friend:" + std::to_string(friend_->Id);
  ShowPanels();
  // This label decides about the whole mark: a cell without it keeps its plate and background too.
  if (friendMarkLabel) ShowMark();
  ShowTexts();
  // The number of buttons sets how many vorns show; a cell with one button shows slot 0, the
  // leader. Unlike the other parts, an entry in this list must not be absent.
  for (size_t slot = 0; slot < vornButtons.size(); ++slot) {
    vornButtons[slot]->SetVorn(friend_->VornAt(slot));
  }
}

void FriendItemManager::ShowPanels() {
  const auto is = [this](FriendStatus status) {
    return mode == FriendItemMode::Normal && friend_->Status == status;
  };
  // The first five depend on the mode, so that one panel at most is active, while the two marks
  // follow the friend in both modes. The pairs refer to the members instead of copying them, which
  // is fine for a list that ends with this method.
  const std::pair<const Object&, bool> parts[] = {
      {nothingModePanel, is(FriendStatus::Nothing)},
      {signalingModePanel, is(FriendStatus::Signaling)},
      {signaledModePanel, is(FriendStatus::Signaled)},
      {linkedModePanel, is(FriendStatus::Linked)},
      {soloDuelModePanel, mode == FriendItemMode::SoloDuel},
      {newMark, !friend_->Opened},
      {firstFaceMark, friend_->SoloDuelCount == 0}};
  for (const auto& [part, isShown] : parts) {
    if (part) part->SetActive(isShown);
  }
}

void FriendItemManager::ShowMark() {
  const FriendMark mark = MarkOf(*friend_);
  friendMarkLabel->SetText(StringManager::T(mark.code));
  friendMarkLabel->SetColour(mark.text);
  if (friendMarkSprite) friendMarkSprite->SetColour(mark.plate);
  if (backgroundSprite) backgroundSprite->SetSpriteName(mark.background);
}

void FriendItemManager::ShowTexts() {
  const auto write = [](const Label& label, const std::string& text) {
    if (label) label->SetText(text);
  };
  // Sums the luck of the whole party, where an empty slot counts 0: 5, none and 7 give 12.
  int32_t luck = 0;
  for (const auto& vorn : friend_->Vorns) luck += vorn ? vorn->Luck : 0;
  const auto leader = friend_->VornAt(0);
  // The effect shown is the first soul of the leader; without a leader or a soul it stays null and
  // the label is emptied.
  const auto soul = leader && !leader->PvpSouls.empty() ? leader->PvpSouls[0] : nullptr;
  const auto grade = friend_->GradeClass();

  if (nameLabel) nameLabel->SetUsesMarkup(false);  // another player has chosen it
  write(nameLabel, friend_->Name);
  write(effectLabel, soul ? LocalDesc(*soul) : "");
  write(homeLevelLabel, std::to_string(friend_->HomeLevel));
  write(assistLevelLabel, std::to_string(luck));
  write(lastAccessLabel, TavrolinUtil::DateToHumanReadable(friend_->LastAccessAt));
  // A label despite its name: it takes the name of the grade as text. Empty text is written too,
  // since a pooled cell may still show its previous player.
  write(gradeSprite, grade ? pqMasterDataPatch::pqNameOrBase(*grade) : "");
}

void FriendInfoVornManager::SetVorn(std::shared_ptr<MonsterVorn> shown) {
  vorn = std::move(shown);
  dirty = true;
}

// Starts out dirty, so a slot that never receives a vorn is still emptied on its first frame. Null
// clears the texts and is passed on to the button. All three parts must be present here.
void FriendInfoVornManager::OnLateFrame() {
  if (!std::exchange(dirty, false)) return;
  const auto skill = vorn ? vorn->PvpSkill : nullptr;
  nameLabel->SetText(vorn ? vorn->Name() : "");
  skillNameLabel->SetText(skill ? pqMasterDataPatch::pqNameOrBase(*skill) + "\n" + LocalDesc(*skill)
                                : "");
  vornButton->SetVorn(vorn);
}

void FriendItemManager::Register() {
  using Cell = FriendItemManager;
  engine::Registry::Class<Cell, engine::Component>("FriendItemManager")
      .Fields<&Cell::backgroundSprite, &Cell::friendMarkSprite, &Cell::nameLabel,
              &Cell::friendMarkLabel, &Cell::gradeSprite, &Cell::effectLabel, &Cell::homeLevelLabel,
              &Cell::lastAccessLabel, &Cell::assistLevelLabel, &Cell::vornButtons, &Cell::newMark,
              &Cell::firstFaceMark, &Cell::nothingModePanel, &Cell::linkedModePanel,
              &Cell::signaledModePanel, &Cell::signalingModePanel, &Cell::soloDuelModePanel>();
  engine::Registry::Class<FriendInfoVornManager, engine::Component>("FriendInfoVornManager")
      .Fields<&FriendInfoVornManager::nameLabel, &FriendInfoVornManager::skillNameLabel,
              &FriendInfoVornManager::vornButton>();
}
