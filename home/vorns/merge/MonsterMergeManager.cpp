/*
 * Holds what the player has chosen for a merge: the id of the base and a fixed row of material
 * ids, in which kNoVorn marks a free slot. Slots below openSlots_ are the player's; in a limit
 * break those above it are filled from the box. Records are looked up by id when needed. The box's
 * flags for a limit break and a jewel change decide the layout, so they must be set before Reset.
 * Changes to the choice are followed by updateGoldExp.
 */
#include "home/vorns/merge/MonsterMergeManager.h"

#include <algorithm>

#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "foundation/scene/Util.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/party/PartyMembers.h"
#include "masterdata/tables/vorn/PassiveSkill.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "services/widgets/UITripleProgressBar.h"

view::Vorn MonsterMergeManager::GetBaseMonsterVorn() const {
  return UserData::Instance().FindVornById(targetBaseMonster);
}

int32_t MonsterMergeManager::GetBaseMonsterCardId() const {
  const view::Vorn base = GetBaseMonsterVorn();
  return base ? base->CardId : -1;
}

view::Vorns MonsterMergeManager::Feeds() const {
  return UserData::Instance().FindVornsById(targetFeedsMonsters);
}

view::Vorns MonsterMergeManager::SpareVorns() const {
  view::Vorns spare = UserData::Instance().Vorns;
  // The parties are gathered once for the whole sweep and not for each vorn. The list is a copy,
  // so erasing leaves the user's own untouched.
  std::erase_if(spare, [parties = PartyMembers()](const view::Vorn& vorn) {
    return !parties.CanSpare(*vorn);
  });
  return spare;
}

void MonsterMergeManager::OnAwake() {
  if (auto_base_uid <= 0) return;
  // Reset clears the base as well, so the id can be set only after it.
  Reset();
  targetBaseMonster = auto_base_uid;
  TakeFixedMaterials();
  // The materials just taken are dropped again; what remains of that call is the number of open
  // slots and the list of fixed cards.
  std::ranges::fill(targetFeedsMonsters, view::kNoVorn);
}

void MonsterMergeManager::Reset() {
  targetBaseMonster = view::kNoVorn;
  targetFeedsNo = -1;
  std::ranges::fill(targetFeedsMonsters, view::kNoVorn);
  fixedCards_.clear();
  const MonsterManager& box = view::Box();
  // A jewel change takes a single material. A limit break starts with all slots open until
  // TakeFixedMaterials narrows them.
  openSlots_ = box.IsChangeJewel ? 1 : kSlots;
  parts::Show(buttonMultiAddFeeds, !box.IsLimitBreakMerge && !box.IsChangeJewel);
  parts::Show(limitBreakFeedCover, box.IsLimitBreakMerge || box.IsChangeJewel);
  parts::Show(plateSkill, !box.IsChangeJewel);
  parts::Show(plateJewel, box.IsChangeJewel);
  parts::Show(limitChangeJewelCover, box.IsChangeJewel);
  parts::ShowIconOrBlank(limitChangeJewelCover, "mc_stack_item1012");
  ShowSlots();
  ShowSums(0, 0, 0);
  parts::SetUsable(mergeStart, false);
}

void MonsterMergeManager::DecideBaseMonsterByUID(int64_t id) {
  Reset();
  targetBaseMonster = id;
  // Needs the new base in place, since the step of the limit break is worked out from it.
  TakeFixedMaterials();
  view::Box().ShowPanelMerge();
  updateGoldExp();
}

// A limit break takes a partner, the jewels that the player picks, and cards that its step names.
void MonsterMergeManager::TakeFixedMaterials() {
  const view::Vorn base = GetBaseMonsterVorn();
  if (!base || !view::Box().IsLimitBreakMerge) return;
  view::Vorns spare = SpareVorns();
  // The partner in the first slot is taken out, or the same vorn could fill a fixed slot too.
  std::erase(spare, Feeds().front());
  // What goes for good is the least grown of its kind, however the box is sorted.
  std::ranges::stable_sort(spare, {},
                           [](const view::Vorn& vorn) { return vorn->Level + vorn->PlusTotal(); });
  const auto step = MonsterVorn::ValidateLimitBreak(*base, spare);
  // One slot for the partner plus one for each jewel, at most kSlots: with CustomVornNum at 2,
  // slots 0 to 2 are open and the fixed cards begin at slot 3.
  openSlots_ = std::min(kSlots, size_t(1 + step.CustomVornNum));
  fixedCards_ = step.NecessaryVorns;
  // The loop runs to the last slot even when fewer cards were found, which clears ids left from an
  // earlier choice. fixedCards_ still names the missing ones for ShowSlots.
  for (size_t slot = openSlots_; slot < kSlots; ++slot) {
    const size_t card = slot - openSlots_;
    targetFeedsMonsters[slot] = card < step.Vorns.size() ? step.Vorns[card]->Id : view::kNoVorn;
  }
}

void MonsterMergeManager::ShowSlots() {
  const view::Vorns feeds = Feeds();
  for (size_t slot = 0; slot < kSlots; ++slot) {
    const view::Vorn& feed = feeds[slot];
    const bool isOpen = slot < openSlots_;
    // The test for an open slot must come first: the subtraction is unsigned and would wrap below
    // openSlots_.
    const bool isFixed = !isOpen && slot - openSlots_ < fixedCards_.size();
    const view::Sprite& icon = spriteFeedsMonsters.at(slot);
    // The layout counts from 1, so slot 0 is "Button(Monster01)".
    const std::string name = "Button(Monster0" + std::to_string(slot + 1) + ")";
    engine::SceneObject& frame = *view::Object(monsterFeeds->Find(name));
    // A card that is missing shows, greyed.
    view::SetIcon(icon, !feed && isFixed ? fixedCards_[slot - openSlots_] : feed);
    // A fixed slot can be pressed when a card fills it, though OpenFeedsSelectPanel ignores the
    // press.
    parts::SetUsable(frame.Get<engine::Button>(), isOpen || feed);
    parts::SetPlusBadge(Util::FindByName<engine::Label>(frame, "Label(Plus)"),
                        feed ? feed->PlusTotal() : 0);
    parts::Show(frame.Find("Add"), isOpen && !feed);
    parts::Show(limitBreakFeedCover->Find(name), !isOpen);
  }
}

void MonsterMergeManager::DecideChangeEquipedJewel(int n) {
  const view::Vorn base = GetBaseMonsterVorn();
  // With no base, or n past its last jewel, the plate is shown empty.
  const bool isFilled = base && size_t(n) < base->CustomSoulIds.size();
  const view::Vorn jewel = isFilled ? view::JewelOf(base->CustomSoulIds[size_t(n)]) : nullptr;
  view::SetPlate(*plateJewel, jewel, jewel ? jewel->PSkill->Desc : "");
}

void MonsterMergeManager::OpenFeedsSelectPanel() {
  // PressedSlot counts from 1. A zero would wrap to a huge number here and be turned away by the
  // next test.
  const auto slot = size_t(view::PressedSlot() - 1);
  if (slot >= openSlots_) return;
  targetFeedsNo = int(slot);
  feedsAddMode = 0;
  // Emptied before the choice, so that the same vorn can be picked again; DecideFeedMonsterByUID
  // refuses one that is still held.
  targetFeedsMonsters[slot] = view::kNoVorn;
  updateGoldExp();
  MonsterManager& box = view::Box();
  if (box.IsChangeJewel) return box.SetMergeFeedChangeJewelMode();
  // In a limit break the first slot takes the partner and the later open ones take jewels, so the
  // box lists different things.
  box.IsLimitBreakMerge&& slot > 0 ? box.SetMergeFeedCustomSoulMode() : box.SetMergeFeedsMode();
  view::Home().PushMonsterMergeSelectFeedsStart();
}

void MonsterMergeManager::OpenFeedsSelectPanelMulti() {
  feedsAddMode = 1;
  view::Box().SetMergeFeedsMultiMode();
}

// With feedsAddMode at 0 the id goes into the slot that was pressed and the merge panel returns.
// Otherwise a choice toggles: a held id leaves its slot, a new one takes the first free slot, and
// with all slots full nothing is added.
void MonsterMergeManager::DecideFeedMonsterByUID(int64_t id) {
  if (id == targetBaseMonster || !UserData::Instance().FindVornById(id)) return;
  const auto held = std::ranges::find(targetFeedsMonsters, id);
  const auto free = std::ranges::find(targetFeedsMonsters, view::kNoVorn);
  if (feedsAddMode == 0) {
    // A targetFeedsNo of -1, as Reset leaves it, becomes a huge unsigned number and is refused as
    // well.
    if (held != targetFeedsMonsters.end() || size_t(targetFeedsNo) >= openSlots_) return;
    targetFeedsMonsters[size_t(targetFeedsNo)] = id;
    view::Box().ShowPanelMerge();
  } else if (held != targetFeedsMonsters.end()) {
    *held = view::kNoVorn;
  } else if (free != targetFeedsMonsters.end()) {
    *free = id;
  }
  view::Box().RefreshMarks();
  updateGoldExp();
}

void MonsterMergeManager::Remove(int64_t id) {
  if (std::ranges::count(targetFeedsMonsters, id) == 0) return;
  std::ranges::replace(targetFeedsMonsters, id, view::kNoVorn);
  // In a limit break the fixed cards are chosen anew, since the removed vorn may have been one of
  // them or the partner kept out of them.
  TakeFixedMaterials();
  updateGoldExp();
}

void MonsterMergeManager::OpenPanel() {
  SoundManager::PlaySE("button_on");
  view::Box().ShowPanelMerge();
}

void MonsterMergeManager::BackSelectBaseMonster() { view::Box().SetMergeBaseMode(); }

void MonsterMergeManager::SetNowMark(int64_t id) const { view::Box().SetBaseMonster(id); }

void MonsterMergeManager::SetNowFeedMark(bool selectable) const {
  MonsterManager& box = view::Box();
  SetNowMark(targetBaseMonster);
  int slot = 0;
  // Free slots are passed on too, so the slot number stays in step with the row.
  for (const int64_t id : targetFeedsMonsters) box.SetSelectedMonsterMark(slot++, id, selectable);
}

void MonsterMergeManager::Register() {
  using C = MonsterMergeManager;
  engine::Registry::Class<C, engine::Component>("MonsterMergeManager")
      .Fields<&C::mergeStart, &C::spriteBaseMonster, &C::limitChangeJewelCover,
              &C::spriteFeedsMonsters, &C::labelName, &C::labelHP, &C::labelAttack,
              &C::labelDefense, &C::labelPlusHP, &C::labelPlusAttack, &C::labelPlusDefense,
              &C::labelLuck, &C::labelLevel, &C::labelNextExp, &C::barExpNext,
              &C::labelVornSkillName, &C::labelVornSkillTurn, &C::labelVornSkillLevel,
              &C::labelVornSkillDscrpt, &C::barSkillExp, &C::labelGold, &C::labelExp,
              &C::labelMultiGold, &C::labelMultiExp, &C::labelMultiSelectNum,
              &C::buttonMultiAddFeeds, &C::plateSkill, &C::plateJewel, &C::labelNoToppabo,
              &C::labelNoSameCardId, &C::labelNoGold, &C::labelNeedPair, &C::labelSoulStays,
              &C::labelNeedJuelbow, &C::labelNeedJuelbow2>()
      .Operations<&C::OpenFeedsSelectPanel, &C::OpenFeedsSelectPanelMulti,
                  &C::BackSelectBaseMonster, &C::StartMonsterMerge>()
      .Fields<&C::monsterFeeds, &C::limitBreakFeedCover>();
}
