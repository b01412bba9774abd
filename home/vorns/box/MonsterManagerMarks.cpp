// What the cells show besides their vorn, and which of them can be picked. Later marks go over
// earlier ones.

#include <set>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/MonsterButtonManager.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/merge/MonsterMergeManager.h"
#include "home/vorns/party/PartyMembers.h"
#include "home/vorns/sale/MonsterSellModeManager.h"
#include "services/widgets/Parts.h"

// Builds the marks that decide how a list cell looks and whether it can be picked. A mark is a
// function kept in marks_ and run for a row and a cell number, so the methods here describe a
// change to the list rather than make it. Adding one also sets `shows` of the existing rows to -1,
// so that they no longer count as up to date. RefreshMarks throws the marks away and rebuilds them
// for the current mode; the methods that set or unset a single vorn append to them in between.
void MonsterManager::AddMark(Mark mark) {
  marks_.push_back(std::move(mark));
  for (Row& row : _monsterButtonManager) row.shows = -1;
}

// Wraps a mark so that it acts on one vorn and passes over other cells. It compares ids, not
// positions, so the mark stays with its vorn when the list is sorted anew.
void MonsterManager::AddMark(int64_t id, Mark mark) {
  AddMark([id, mark](MonsterButtonManager& row, int no) {
    if (row.Cell(no).Vorn->Id == id) mark(row, no);
  });
}

void MonsterManager::RefreshMarks() {
  // Clearing does not reset the rows by itself. The filter mark below is added in every mode, and
  // AddMark resets them then.
  marks_.clear();
  const bool usesUp = mode == Mode::MERGE_FEED || mode == Mode::MERGE_FEED_MULTI ||
                      mode == Mode::SELL || IsForArmament();
  // Comes first because MonsterButton::SetProtect switches a cell on as well as off. The filter
  // after it uses KeepOnlyIf, which can only switch off; the other way round, an unprotected vorn
  // that is filtered out would become pickable again.
  if (usesUp) AddMark(&MonsterButtonManager::SetProtect);
  AddMark([](MonsterButtonManager& row, int no) {
    row.Cell(no).KeepOnlyIf(!row.Cell(no).Vorn->Filtered);
  });
  switch (mode) {
    case Mode::MENU:
    case Mode::LIST:
      return UpdateEquipedMonster(true);
    case Mode::MERGE_BASE:
      // A party member may still serve as the base, so it is only labelled here; as a feed it is
      // disabled.
      UpdateEquipedMonster(true);
      return IsLimitBreakMerge ? UpdateLimitBreakAvailableMonster() : UpdateLimitBreakItemMonster();
    case Mode::MERGE_FEED:
    case Mode::MERGE_FEED_MULTI:
      return MarkFeeds();
    case Mode::SELL:
      UpdateEquipedMonster(false);
      return _sellManager->SetNowSellMark();
    case Mode::EQUIP:
      UpdateMonsterListCostCheck(limit_cost);
      return UpdateCurrentEquipedMonster();
    case Mode::EQUIP_PVP:
      UpdateMonsterListCostCheck(limit_cost);
      AddMark(&MonsterButtonManager::SetAttribute);
      return UpdateCurrentEquipedPvpMonster(pvpEquipedVorns);
    case Mode::ARMAMENT_MERGE:
    case Mode::ADD_ABILITY:
      return MarkAbilityVorns();
  }
}

void MonsterManager::MarkFeeds() {
  if (IsChangeJewel || IsCustomSoul) {
    // IsCustomSoul accepts any jewel. IsChangeJewel also wants a PSkill on it, and decides if both
    // flags are set.
    AvailableFilter([needsSoul = IsChangeJewel](const view::Vorn& vorn) {
      return vorn->LimitBreakItem() == MonsterVorn::kJewel && (vorn->PSkill || !needsSoul);
    });
  } else if (IsLimitBreakMerge) {
    UpdateLimitBreakMergeFeedsMonster(_mergeManager->GetBaseMonsterVorn());
  } else {
    UpdateLimitBreakItemMonster();
  }
  // Has to follow the marks above: SetLimitBreakFeeds sets a cell usable or not outright, and
  // would switch a party member on again.
  UpdateEquipedMonster(false);
  _mergeManager->SetNowFeedMark(mode == Mode::MERGE_FEED_MULTI);
}

void MonsterManager::MarkAbilityVorns() {
  UpdateEquipedMonster(false);
  if (mode == Mode::ARMAMENT_MERGE) {
    UpdateAbilityUpMonster(mergeBaseArm);
    int no = 0;
    for (const int64_t id : SelectedVornList) SetSelectedMonsterMark(no++, id, true);
  }
  _mergeManager->SetNowMark(SelectAbilityUid);
}

// The predicate may be a script's, so it is asked now and about a copy, not while rows are filled.
void MonsterManager::AvailableFilter(const std::function<bool(view::Vorn)>& predicate) {
  // Without a predicate no mark is added and nothing is narrowed. A predicate that accepts nothing
  // disables every cell instead.
  if (!predicate) return;
  std::set<int64_t> available;
  for (const view::Vorn& vorn : view::Vorns(UserData::Instance().Vorns)) {
    if (vorn && predicate(vorn)) available.insert(vorn->Id);
  }
  AddMark([available = std::move(available)](MonsterButtonManager& row, int no) {
    row.Cell(no).KeepOnlyIf(available.contains(row.Cell(no).Vorn->Id));
  });
}

void MonsterManager::UpdateEquipedMonster(bool selectable) {
  AddMark([parties = PartyMembers(), selectable](MonsterButtonManager& row, int no) {
    if (parties.Has(row.Cell(no).Vorn->Id)) selectable ? row.SetEquip(no) : row.SetBusy(no);
  });
}

void MonsterManager::UpdateCurrentEquipedMonster() {
  const UserData& user = UserData::Instance();
  // The cast turns a negative index such as -1 into a huge number, so this one test refuses it
  // along with an index past the end or an empty list.
  if (size_t(user.CurrentEquipVornSet) >= user.EquipVornSets.size()) return;
  for (const view::Vorn& vorn : user.EquipVornSets[size_t(user.CurrentEquipVornSet)]) {
    if (vorn) AddMark(vorn->Id, &MonsterButtonManager::SetBusy);
  }
}

void MonsterManager::UpdateCurrentEquipedPvpMonster(const view::Vorns& vorns) {
  for (const view::Vorn& vorn : vorns) {
    if (vorn) AddMark(vorn->Id, &MonsterButtonManager::SetBusyPVP);
  }
}

void MonsterManager::UpdateMonsterListCostCheck(int limit) {
  AddMark([limit](MonsterButtonManager& row, int no) { row.SetCostLimit(no, limit); });
}

void MonsterManager::UpdateLimitBreakAvailableMonster() {
  AddMark(&MonsterButtonManager::SetLimitBreakAvailable);
}

void MonsterManager::UpdateLimitBreakItemMonster() {
  AddMark(&MonsterButtonManager::SetLimitBreakItem);
}

void MonsterManager::UpdateLimitBreakMergeFeedsMonster(view::Vorn base) {
  if (base)
    AddMark([base](MonsterButtonManager& row, int no) { row.SetLimitBreakFeeds(no, *base); });
}

void MonsterManager::UpdateAbilityUpMonster(std::shared_ptr<Armament> arm) {
  // The hint appears only when multiSelectNum is exactly kVornsOfAbilityMerge. The mark shares
  // ownership of `arm`, which therefore lives at least as long as the mark.
  if (!arm || multiSelectNum != kVornsOfAbilityMerge) return;
  AddMark([arm](MonsterButtonManager& row, int no) { row.SetAbilityUpMark(no, *arm); });
}

// `no` is the place in the order of selection, counted from 0; `cell` is the place within the row.
void MonsterManager::SetSelectedMonsterMark(int no, int64_t uid, bool selectable) {
  AddMark(uid, [no, selectable](MonsterButtonManager& row, int cell) {
    row.SetSelected(cell, no, selectable);
  });
}

// Takes nothing out of marks_: the appended mark undoes the earlier one by running after it.
void MonsterManager::UnsetSelectedMonsterMark(int64_t uid) {
  AddMark(uid, &MonsterButtonManager::UnsetSelected);
}

void MonsterManager::SetBaseMonster(int64_t uid) {
  AddMark(uid, [isMain = IsForArmament()](MonsterButtonManager& row, int no) {
    row.SetBaseMonster(no, isMain);
  });
}

void MonsterManager::SetSelectedMonster(int64_t id) { SetPickable(id, false); }

void MonsterManager::UnsetSelectedMonster(int64_t id) { SetPickable(id, true); }

// The icons of the strip change at once, while the list gets a further mark that lasts until
// RefreshMarks.
void MonsterManager::SetPickable(int64_t id, bool isPickable) {
  if (id == view::kNoVorn) return;
  for (size_t cell = 0; cell < buttonIcon.size(); ++cell) {
    if (VornInStrip(cell) == id) parts::SetUsable(buttonIcon[cell], isPickable);
  }
  if (!monsterButtonBase) return;
  AddMark(id, isPickable ? &MonsterButtonManager::SetEnable : &MonsterButtonManager::SetDisable);
}
