/*
 * Lists the owned armaments and stones that can power up one base armament, and uses up the one
 * the player taps and confirms. OnFrameStart reads the base and the saved filter, then Redraw
 * builds the rows and stores their chances in rates_, from which RedrawItem and the question in
 * OnItemClick take their number. A confirmed tap runs through MergeArm to forge::Send, whose
 * callback swaps in the new base and redraws. A new filter goes through TakeFilter to the same
 * Redraw.
 */
#include "home/armaments/forge/ArmamentMergeListManager.h"

#include <algorithm>

#include "account/Armament.h"
#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "foundation/json/Json.h"
#include "foundation/store/PlayerPrefs.h"
#include "home/armaments/forge/Forge.h"
#include "services/dialogs/MessageBox.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

constexpr const char* kMergeFilterPreference = "armement_merge_fiter_key";
// Five bits, 1 + 2 + 4 + 8 + 16: bit 0 lets through everything that is no stone, bits 1 to 4 the
// stones of that rarity.
constexpr int32_t kAllMaterials = 31;
constexpr float kSecondsToLook = 1.5f;  // at a list that has changed under the finger

}  // namespace

WindowManager::Step ArmamentMergeListManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  armoury::SetHeader(*opt, "System:ARMAMENT_MERGE_LIST_TITLE", "System:ARMAMENT_MERGE_LIST_INFO");
  baseArm = armoury::OwnedByQuery(*opt, "baseid");
  filterKey = ArmamentMergeFilterKey(
      MarloxLib::Qs::PlayerPrefs::GetInt(kMergeFilterPreference, kAllMaterials));
  // The list must be attached before Redraw places rows in it.
  listItems.Attach(itemBase, scrollView, scrollPanel);
  Redraw();
  return engine::Done();
}

bool ArmamentMergeListManager::Filter(const Armament& arm) const {
  const bool isStone = arm.ArmKind() == ArmKind::Stone;
  if (isStone && (arm.Rarity() < 1 || arm.Rarity() > 4)) return false;
  // The shift binds before the &. With a filter of 5 (bits 0 and 2), a stone of rarity 2 gives 5
  // >> 2 & 1 = 1 and is listed, while one of rarity 3 gives 0.
  return (int32_t(filterKey) >> (isStone ? arm.Rarity() : 0) & 1) != 0;
}

void ArmamentMergeListManager::Redraw() {
  baseArmDesc->SetItem(baseArm);
  rates_.clear();
  Records<Armament> listed;
  // A copy, since a script runs for each.
  for (const armoury::Arm& arm : Records<Armament>(UserData::Instance().Armaments)) {
    // Without a base nothing is listed, and the base cannot be its own material.
    if (!baseArm || arm->Id == baseArm->Id || !Filter(*arm)) continue;
    const Armament::PowerupInfo info = Armament::GetPowerupInfo(baseArm, arm);
    if (!info.Enable) continue;
    listed.push_back(arm);
    rates_[arm->Id] = info.Rate;
  }
  listItems.Place(armoury::RowsOf(listed));
  parts::SetNumber(itemCountLabel, std::ranges::count_if(listed, [](const armoury::Arm& arm) {
                     return arm->ArmKind() != ArmKind::Stone;
                   }));
  parts::Show(filterHint, listed.empty() && int32_t(filterKey) != kAllMaterials);
  // Only the first redraw and the one after a filter change go on to Rewind.
  if (!std::exchange(firstActivate, false)) return;
  // When none can be spared, first is the end and the index equals the number of rows.
  const auto first = std::ranges::find_if(listed, armoury::CanSpare, &Armament::Id);
  listItems.Rewind(size_t(first - listed.begin()));
}

void ArmamentMergeListManager::RedrawAllItems() {
  listItems.Follow([this](ScrollListItem& row) { RedrawItem(row); });
  parts::Show(noArmLabel, listItems.IsEmpty());
}

void ArmamentMergeListManager::RedrawExisting() {
  listItems.ForEachInSight([this](ScrollListItem& row) { RedrawItem(row); });
}

void ArmamentMergeListManager::RedrawItem(ScrollListItem& row) {
  engine::SceneObject& panel = *row.GameObj;
  const armoury::Arm arm = row.Obj.To<armoury::Arm>();
  const engine::Ref desc = panel.Get<ArmamentDescManager>();
  desc->SetItem(arm);
  // The lock may have changed in the details, and with it the row's face and sprite, so the list
  // is drawn anew once they close.
  desc->icon->OnLongtap = [self = engine::Ref(this)](ArmamentIconManager&) { self->Redraw(); };

  const bool isEquipped = UserData::Instance().UserArms.IsEquip(*arm);
  parts::ShowNamed(panel, "Sprite(Equip)", isEquipped);
  parts::ShowNamed(panel, "Sprite(Lock)", arm->Protected);
  // The dull frame is only a hint: a tap still reaches OnItemClick, where MayUseUp tells the
  // reason.
  parts::SetFace(*engine::Ref(panel.Get<engine::Button>()),
                 isEquipped || arm->Protected ? "frame_armament_unable" : "frame_armament");
  parts::SetNamedText(panel, "Label(Number)", std::to_string(rates_[arm->Id]));
}

void ArmamentMergeListManager::OnItemClick() {
  const armoury::Arm material = armoury::Owned(armoury::PressedId());
  // Whoever taps on means another piece like the last, not what has come to its place.
  const bool isMeant = material && material->ArmId == usedKind_;
  // After a work whose effect was closed at 10.0 s, othersFrom_ is 11.5: a tap at 10.8 on another
  // kind is dropped without a sound, one on the same ArmId goes ahead.
  if (!isMeant && engine::Clock::Time() < othersFrom_) return;
  SoundManager::PlaySE("button_on");
  if (!material || !forge::MayUseUp(*material)) return;
  // In the box's own colour, on which that of a highest level cannot be read.
  const std::string level = material->Level > 0 ? "+" + std::to_string(material->Level) : "";
  MessageBox::Ask({"System:ARM_POWERUP_CONFIRM", {material->Name() + level, rates_[material->Id]}},
                  this, [this, material] { MergeArm(material); });
}

void ArmamentMergeListManager::MergeArm(armoury::Arm material) {
  // Asked again, since the piece may have been locked, equipped or lost while the box was open.
  if (!baseArm || !material || !forge::MayUseUp(*material)) return;
  const forge::Work work{"armament/upgrade_arm",
                         "ArmamentMergeEffect?mode=powerup",
                         {.Item = baseArm, .MergeItem = material},
                         {}};
  const Json body = {{"base_id", baseArm->Id}, {"merge_ids", Json::array({material->Id})}};
  forge::Send(work, body, this, [this, kind = material->ArmId](const armoury::Arm& after) {
    // The new base comes first, because Redraw reckons the chances against baseArm. The used piece
    // has already left the account by now.
    baseArm = after;
    Redraw();
    usedKind_ = kind;
    // Counted from the closing of the effect, when the player gets to see the changed list.
    othersFrom_ = engine::Clock::Time() + kSecondsToLook;
    if (after->Level < after->MaxLevel()) return;
    MessageBox::Tell("System:ARM_MADE_MAX_LEVEL", this, [] { WindowManager::PopFrame(); });
  });
}

void ArmamentMergeListManager::OnFilterClick() {
  SoundManager::PlaySE("button_on");
  WindowManager::ShowModalFrame("ArmamentMergeFilter?val=" + std::to_string(int32_t(filterKey)))
      .Subscribe([self = engine::Ref(this)](const engine::Ref<WindowManager::IFrameWindow>& frame) {
        const engine::Ref filter = frame->Owner().Get<ArmamentMergeFilterManager>();
        if (self) self->TakeFilter(filter->FilterKey);
      });
}

void ArmamentMergeListManager::TakeFilter(ArmamentMergeFilterKey bits) {
  filterKey = bits;
  MarloxLib::Qs::PlayerPrefs::SetInt(kMergeFilterPreference, int32_t(bits));
  MarloxLib::Qs::PlayerPrefs::TryFlush();
  // The rows will be others, so the next redraw looks for the first spare piece again.
  firstActivate = true;
  Redraw();
}

void ArmamentMergeListManager::Register() {
  using C = ArmamentMergeListManager;
  engine::Registry::Class<C, FrameWindowBase>("ArmamentMergeListManager")
      .Fields<&C::itemBase, &C::scrollView, &C::scrollPanel, &C::itemCountLabel, &C::noArmLabel,
              &C::filterHint, &C::baseArmDesc>()
      .Operations<&C::Redraw, &C::RedrawExisting, &C::OnFilterClick, &C::OnItemClick>();
}
