/*
 * Runs the vorn box as one list that serves many purposes, told apart by mode. The mode setters
 * prepare the merge flags and the managers and call Enter, which closes the panels, switches the
 * mode and refills the list with what is on offer. A tap on a vorn comes to OpenDetail and the
 * back button to OnBackButton, and both choose by mode where to go. The flags for limit break,
 * custom soul and jewel change tell merges of the same mode apart; Enter passes them on as part of
 * the offer, so they have to be right before it is called.
 */
#include "home/vorns/box/MonsterManager.h"

#include <algorithm>
#include <utility>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Sprite.h"
#include "home/controller/HomeManager.h"
#include "home/top/FooterButtonManager.h"
#include "home/vorns/cells/MonsterButtonManager.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/detail/MonsterDetailManager.h"
#include "home/vorns/menu/PanelMonster.h"
#include "home/vorns/merge/MonsterMergeManager.h"
#include "home/vorns/party/MonsterEquipManager.h"
#include "home/vorns/party/MonsterSwordManager.h"
#include "home/vorns/party/PanelBeltDialog.h"
#include "home/vorns/sale/MonsterSellModeManager.h"
#include "masterdata/formats/StringManager.h"
#include "services/ports/TutorialState.h"
#include "services/screens/WindowManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "services/widgets/lists/PoolBehavior.h"

void MonsterManager::Initialize() {
  // Runs once. Without a base button there is no list to fill, and the changes of the user data
  // are not followed.
  if (std::exchange(doneInit, true) || !monsterButtonBase) return;
  // The callback holds this object, so the subscription has to end with it.
  UserData::Instance().OnChange.Subscribe([this] { UpdateMonsterList(false); }).EndWith(this);
  UpdateMonsterList(false);
}

void MonsterManager::PushAsFrame() {
  Initialize();
  engine::Ref<PanelMonster>(Owner().GetInParents<PanelMonster>())->PushAsFrame();
}

void MonsterManager::clearPanel() {
  // The detail window is closed through its manager rather than just hidden, and only when it is
  // open.
  if (panelDetail->IsActive()) _detailManager->CloseWindow();
  for (const view::Object& panel : {panelSell, panelMergeMulti, panelTopMenu, panelMerge,
                                    panelAbilityUp, panelAbilityAdd, limitBreakModeButtons}) {
    parts::Show(panel, false);
  }
  panelEquip->Hide();
  setListWidget(false);
}

// The common way into a mode. The panels are cleared first, so whatever a mode shows beyond its
// bottom panel has to be shown after this call.
void MonsterManager::Enter(Mode next, std::string_view titleCode, std::string_view infoCode,
                           const view::Object& bottomPanel) {
  clearPanel();
  const bool isFromMenu = std::exchange(mode, next) == Mode::MENU;
  // The two equip modes keep the limit that was set before the call; in the others cost does not
  // count.
  if (mode != Mode::EQUIP && mode != Mode::EQUIP_PVP) limit_cost = 0;
  updateModeButton();
  view::Home().ShowTitle(titleCode, infoCode);
  infoCode_ = infoCode;
  // The menu has no list. It also leaves lastOffer_ alone, so the next mode is compared with the
  // one before the menu.
  if (mode == Mode::MENU) return;
  UpdateMonsterList(true);
  setListWidget(true);
  ShowGuide();
  parts::Show(bottomPanel, true);
  setScrollViewRange(bool(bottomPanel), TutorialState::isTutorial);
  const Offer offer{mode, IsLimitBreakMerge, IsCustomSoul || IsChangeJewel, limit_cost};
  const bool isOther = std::exchange(lastOffer_, offer) != offer;
  // Who comes back from the menu to look at all vorns goes on where they were.
  if (isOther || (isFromMenu && mode != Mode::LIST) || ShowsNoVorn()) GoToFirstChoice();
  // SetListMode plays the sound itself, as it can be asked to be silent.
  if (mode != Mode::LIST && mode != Mode::EQUIP_PVP) SoundManager::PlaySE("button_on");
}

void MonsterManager::SetTopMenuMode() {
  Enter(Mode::MENU, "System:MONSTER_BOX_TOP_TITLE", "System:MONSTER_BOX_TOP_INFO");
  // The next merge starts as a plain one. A jewel change left on would make SetMergeBaseMode
  // return at once.
  IsChangeJewel = IsLimitBreakMerge = false;
  parts::Show(panelTopMenu, true);
  updateBoxNumber();
}

void MonsterManager::SetListMode(bool noSound) {
  if (!noSound) SoundManager::PlaySE("button_on");
  Enter(Mode::LIST, "System:MONSTER_BOX_LIST_TITLE", "System:MONSTER_BOX_LIST_INFO");
}

void MonsterManager::SetMergeBaseModePowerUp() {
  IsLimitBreakMerge = IsChangeJewel = false;
  SetMergeBaseMode();
}

void MonsterManager::SetMergeBaseModeLimitBreak() {
  if (TutorialState::isTutorial) return;
  IsLimitBreakMerge = true;
  IsChangeJewel = false;
  SetMergeBaseMode();
}

void MonsterManager::OnPushPowerUpModeButton() {
  IsLimitBreakMerge = false;
  SetMergeBaseMode();
}

void MonsterManager::OnPushLimitBreakModeButton() {
  // In the tutorial this button leads to the normal merge, whereas SetMergeBaseModeLimitBreak does
  // nothing there.
  IsLimitBreakMerge = !TutorialState::isTutorial;
  SetMergeBaseMode();
}

void MonsterManager::SetMergeBaseMode() {
  // A jewel change has its base already, so there is none to choose.
  if (IsChangeJewel) return;
  IsCustomSoul = false;
  // Drops what was chosen for an earlier merge; DecideFeedsMulti therefore does not come this way.
  _mergeManager->Reset();
  Enter(Mode::MERGE_BASE, IsLimitBreakMerge ? "System:VORN_LIMITBREAK_MERGE" : "System:VORN_MERGE",
        IsLimitBreakMerge ? "System:MONSTER_BOX_LIMIT_BREAK_BASE_INFO"
                          : "System:MONSTER_BOX_MERGE_BASE_INFO",
        limitBreakModeButtons);
  if (!IsLimitBreakMerge) view::Home().PushMonsterMerge();
}

void MonsterManager::updateModeButton() {
  const bool merges = mode == Mode::MERGE_BASE || mode == Mode::MERGE_FEED ||
                      mode == Mode::MERGE_FEED_MULTI || mode == Mode::ARMAMENT_MERGE;
  // In the order of spriteModeButton: list, merge, sale. A layout with fewer tabs is served as far
  // as they go.
  const bool isLit[] = {mode == Mode::LIST, merges, mode == Mode::SELL};
  for (size_t tab = 0; tab < std::min(std::size(isLit), spriteModeButton.size()); ++tab) {
    spriteModeButton[tab]->SetSpriteName(isLit[tab] ? "btn_menu_on" : "btn_menu_off");
  }
  // In the other modes somebody waits for the pick.
  parts::Show(modeTabs, !TutorialState::isTutorial &&
                            (mode == Mode::LIST || mode == Mode::MERGE_BASE || mode == Mode::SELL));

  for (const auto& [name, isLimitBreak] :
       {std::pair{"Button(01_Normal)", false}, {"Button(02_LimitBreak)", true}}) {
    const view::Object tab = limitBreakModeButtons->Find(name);
    if (!tab) continue;
    // The button whose kind matches the current merge turns green: with limit break on, that is
    // the second.
    const char* face =
        isLimitBreak == IsLimitBreakMerge ? "button_general_green" : "button_general";
    view::Button(tab->Get<engine::Button>())->SetNormalSprite(face);
    view::Sprite(parts::Find<engine::Sprite>(*tab, "Background"))->SetSpriteName(face);
  }
}

void MonsterManager::SetMergeFeedsMode() {
  // The jewel change is asked first, so its texts win over those of the other merges.
  if (IsChangeJewel) {
    Enter(Mode::MERGE_FEED, "System:MONSTER_BOX_CHANGE_SOUL_TITLE",
          "System:MONSTER_BOX_CHANGE_SOUL_INFO");
  } else if (IsLimitBreakMerge) {
    Enter(Mode::MERGE_FEED, "System:VORN_LIMITBREAK_MERGE",
          "System:MONSTER_BOX_LIMIT_BREAK_FEED_INFO");
  } else {
    Enter(Mode::MERGE_FEED, "System:VORN_MERGE", "System:VORN_SELECT_MERGE_MATERIAL");
  }
}

void MonsterManager::SetMergeFeedCustomSoulMode() {
  if (TutorialState::isTutorial) return;
  // Puts souls on offer until a feed is picked or the player goes back, which both clear the flag.
  // It is part of the offer, so the list starts anew.
  IsCustomSoul = true;
  IsChangeJewel = false;
  SetMergeFeedsMode();
}

void MonsterManager::SetMergeFeedChangeJewelMode() {
  if (TutorialState::isTutorial) return;
  IsLimitBreakMerge = IsCustomSoul = false;
  // The vorn of the detail window becomes the base only on the first entry. When the flag is
  // already set, the base stays, even if another vorn's detail was opened since.
  if (!std::exchange(IsChangeJewel, true)) _mergeManager->auto_base_uid = detail_monster_id;
  OpenJewelChange();
  SetMergeFeedsMode();
}

// Puts the merge back to its base and the jewel place to be changed, without a feed. GoBackInMerge
// uses it too, to return from the list of feeds.
void MonsterManager::OpenJewelChange() {
  _mergeManager->DecideBaseMonsterByUID(_mergeManager->auto_base_uid);
  _mergeManager->DecideChangeEquipedJewel(ChangeJewelNo);
  _mergeManager->SetFeedsNo(0);
  _mergeManager->SetAddMode(0);
}

void MonsterManager::SetMergeFeedsMultiMode() {
  // No base is preset for this merge.
  _mergeManager->auto_base_uid = 0;
  Enter(Mode::MERGE_FEED_MULTI, "System:VORN_MERGE", "System:VORN_SELECT_MERGE_MATERIAL_BUTTON",
        panelMergeMulti);
}

// Skips the choice of a base: the vorn of the detail window is taken, and the list offers feeds at
// once.
void MonsterManager::SetMergeFeedsMultiModeSelected() {
  Enter(Mode::MERGE_FEED, "System:VORN_MERGE", "System:VORN_SELECT_MERGE_MATERIAL");
  _mergeManager->auto_base_uid = detail_monster_id;
  _mergeManager->DecideBaseMonsterByUID(detail_monster_id);
  view::Home().PushMonsterMergeSelectBase();
}

void MonsterManager::DecideFeedsMulti() {
  // Set directly, because Enter would clear the panels and refill the list. From here the back
  // button leads on as in a merge with a base.
  mode = Mode::MERGE_BASE;
  updateModeButton();
  _mergeManager->OpenPanel();
}

void MonsterManager::ShowPanelMerge() {
  clearPanel();
  parts::Show(panelMerge, true);
  // A jewel change keeps the guide it has.
  if (!IsChangeJewel) view::Home().SetGuide(StringManager::T("System:VORN_SELECT_MERGE_MATERIAL"));
}

void MonsterManager::SetSellMode() {
  _sellManager->auto_add_id = 0;
  // Sale data left from an earlier visit must not be sold along with the new choice.
  _sellManager->ClearSellData();
  Enter(Mode::SELL, "System:MONSTER_BOX_SELL_TITLE", "System:MONSTER_BOX_SELL_INFO", panelSell);
}

void MonsterManager::SetSellModeSelect() {
  SetSellMode();
  // After SetSellMode, which sets it to 0.
  _sellManager->auto_add_id = detail_monster_id;
}

void MonsterManager::SetEquipMode() {
  Enter(Mode::EQUIP, "System:MONSTER_BOX_EQUIP_TITLE", "System:MONSTER_BOX_EQUIP_INFO");
  // Enter hides this panel, so it is shown afterwards.
  panelEquip->Show(PanelBeltDialog::SHOW_MODE::MonsterSword_EquipMode);
  view::Home().PushMonsterEquip();
}

void MonsterManager::SetPvPEquipMode(view::Vorns vorns) {
  constexpr int kAnyCost = 999;
  // Set before Enter, which keeps it in this mode and makes it part of the offer.
  limit_cost = kAnyCost;
  pvpEquipedVorns = std::move(vorns);
  Enter(Mode::EQUIP_PVP, "System:MONSTER_BOX_EQUIP_TITLE", "System:MONSTER_BOX_EQUIP_INFO");
  view::Home().PushMonsterEquip();
}

void MonsterManager::SetArmament() {
  SoundManager::PlaySE("button_on");
  WindowManager::ClearAllFrame();
  view::Home().CloseDialog(false);
  FooterButtonManager::Instance()->OnSelectingButton(FooterButtonManager::kHome);
  // Home goes in below the new screen as a frame of its own, so that going back has a place to
  // lead to.
  WindowManager::PushDummyFrame("/home");
  WindowManager::PushFrame("ArmamentTop");
}

void MonsterManager::OpenDetail(int /*button_no*/, int64_t uid) {
  const view::Vorn vorn = UserData::Instance().FindVornById(uid);
  // The vorn may be gone by the time its button is tapped.
  if (!vorn) return;
  HomeManager& home = view::Home();
  switch (mode) {
    case Mode::MENU:
      return;
    case Mode::LIST:
      home.SetGuide(StringManager::T("System:VORN_SORT_MODE_LIST_INFO"));
      home.updateHeader("");
      return _detailManager->Open(vorn, MonsterDetailManager::kInList);
    case Mode::MERGE_BASE:
      SoundManager::PlaySE("button_on");
      _mergeManager->DecideBaseMonsterByUID(uid);
      return home.PushMonsterMergeSelectBase();
    case Mode::MERGE_FEED:
      // The soul is chosen, so the next list of feeds is a normal one.
      IsCustomSoul = false;
      SoundManager::PlaySE("button_on");
      _mergeManager->DecideFeedMonsterByUID(uid);
      return home.PushMonsterMergeSelectFeeds();
    // The list stays open for more picks, so no further frame is pushed.
    case Mode::MERGE_FEED_MULTI:
      SoundManager::PlaySE("systemCursor");
      return _mergeManager->DecideFeedMonsterByUID(uid);
    case Mode::SELL:
      return _sellManager->AddSellMonster(uid);
    case Mode::EQUIP:
      if (MonsterSwordManager* pages = panelEquip->GetMonsterSwordManager()) {
        pages->CurrentEditor().DecideEquipMonsterByUID(uid);
      }
      return home.PushMonsterEquipVorn();
    case Mode::EQUIP_PVP:
      // A copy is called, so the callback may replace or clear onVornSelected while it runs.
      if (const auto selected = onVornSelected) selected(vorn);
      return WindowManager::PopFrame();
    case Mode::ARMAMENT_MERGE:
      return AddArmamentMergeList(uid);
    case Mode::ADD_ABILITY:
      SoundManager::PlaySE("systemCursor");
      // A tap only chooses and previews; the ability is added in a step of its own.
      SelectAbilityUid = uid;
      return PreviewAbilities();
  }
}

void MonsterManager::OnBackButton() {
  switch (mode) {
    case Mode::MENU:
      return view::Home().CloseDialog(true);
    case Mode::LIST:
    case Mode::SELL:
      return SetTopMenuMode();
    case Mode::MERGE_BASE:
    case Mode::MERGE_FEED:
    case Mode::MERGE_FEED_MULTI:
      return GoBackInMerge();
    case Mode::EQUIP:
      // With the panel hidden the list is open for a pick, and going back returns to the panel.
      // With it shown, the set is updated and the menu follows.
      if (!panelEquip->Owner().IsActive()) return panelEquip->OnBackEquip();
      panelEquip->UpdateVornSet();
      return SetTopMenuMode();
    case Mode::EQUIP_PVP:
      // A null vorn tells the caller that nothing was picked.
      if (const auto selected = onVornSelected) selected(nullptr);
      return WindowManager::PopFrame();
    case Mode::ARMAMENT_MERGE:
    case Mode::ADD_ABILITY:
      WindowManager::PopFrame();
      // Here the frame goes first and the callback follows, the other way round than in EQUIP_PVP.
      if (const auto closed = onClose) closed();
  }
}

void MonsterManager::GoBackInMerge() {
  // The panel is asked before the mode, because MERGE_BASE is also the mode DecideFeedsMulti sets
  // before it has the merge panel opened. From the panel the way leads to the choice of a base,
  // from there to the menu, and from a list of feeds back to the panel.
  if (panelMerge->IsActive()) return IsChangeJewel ? SetTopMenuMode() : SetMergeBaseMode();
  if (mode == Mode::MERGE_BASE) return SetTopMenuMode();
  if (IsChangeJewel) return OpenJewelChange();
  IsCustomSoul = false;
  ShowPanelMerge();
}

void MonsterManager::RecoverySetMode(int64_t uid, bool protect) {
  // A vorn that has just been protected must not stay chosen as feed, for sale or for an ability.
  // Lifting the protection takes nothing out and just refreshes.
  if (protect) {
    _mergeManager->Remove(uid);
    _sellManager->Remove(uid);
    std::erase(SelectedVornList, uid);
    if (SelectAbilityUid == uid) SelectAbilityUid = view::kNoVorn;
  }
  // The preview is made from the choice, so it follows the removal.
  if (IsForArmament() && Owner().IsShown()) PreviewAbilities();
  UpdateMonsterList(false);
}

void MonsterManager::Register() {
  using C = MonsterManager;
  // Registered ahead of the class, whose mode field has this type.
  engine::Registry::Enumeration<Mode>("MonsterManager+Mode")
      .ForScripts()
      .Entry("MENU", Mode::MENU)
      .Entry("LIST", Mode::LIST)
      .Entry("MERGE_BASE", Mode::MERGE_BASE)
      .Entry("MERGE_FEED", Mode::MERGE_FEED)
      .Entry("MERGE_FEED_MULTI", Mode::MERGE_FEED_MULTI)
      .Entry("SELL", Mode::SELL)
      .Entry("EQUIP", Mode::EQUIP)
      .Entry("EQUIP_PVP", Mode::EQUIP_PVP)
      .Entry("ARMAMENT_MERGE", Mode::ARMAMENT_MERGE)
      .Entry("ADD_ABILITY", Mode::ADD_ABILITY);
  // The names here are what scripts use, so renaming a member changes what they have to call.
  // abilityInfoObjects is not a field: AbilityRows answers for it, under a name given as text.
  engine::Registry::Class<C, engine::Component>("MonsterManager")
      .ForScripts()
      .Fields<&C::_detailManager, &C::_mergeManager, &C::_sellManager, &C::panelEquip,
              &C::panelTopMenu, &C::panelList, &C::panelSell, &C::panelMerge, &C::panelMergeMulti,
              &C::panelVornOver, &C::limitBreakModeButtons, &C::panelAbilityUp, &C::panelAbilityAdd,
              &C::labelSort, &C::labelBox, &C::scrollView, &C::uIPanel, &C::listPlate,
              &C::listContent, &C::scrollBar, &C::monsterButtonBase, &C::AbilityBase,
              &C::NativeAbilityBase, &C::abilityInfoObj, &C::abilityNameLabel, &C::abilityDescLabel,
              &C::successRateLabel, &C::spriteIcon, &C::buttonIcon, &C::mode, &C::doneInit,
              &C::monsterBox, &C::limit_cost, &C::detail_monster_id, &C::IsLimitBreakMerge,
              &C::IsCustomSoul, &C::IsChangeJewel, &C::ChangeJewelNo, &C::mergeBaseArm,
              &C::multiSelectNum, &C::SelectedVornList, &C::SelectAbilityUid, &C::pvpEquipedVorns,
              &C::onVornSelected, &C::onDecide, &C::onClose>()
      .Property<&C::AbilityRows>("abilityInfoObjects")
      .Operations<
          &C::Initialize, &C::PushAsFrame, &C::SetTopMenuMode, &C::SetListMode,
          &C::SetMergeBaseModePowerUp, &C::SetMergeBaseModeLimitBreak, &C::OnPushPowerUpModeButton,
          &C::OnPushLimitBreakModeButton, &C::SetMergeBaseMode, &C::SetMergeFeedsMode,
          &C::SetMergeFeedCustomSoulMode, &C::SetMergeFeedChangeJewelMode,
          &C::SetMergeFeedsMultiMode, &C::SetMergeFeedsMultiModeSelected, &C::DecideFeedsMulti,
          &C::SetSellMode, &C::SetSellModeSelect, &C::SetEquipMode, &C::SetPvPEquipMode,
          &C::SetArmament, &C::IsListMode, &C::IsArmamentMergeMode, &C::OpenDetail,
          &C::OnBackButton, &C::RecoverySetMode, &C::SetDetailUID, &C::clearPanel,
          &C::ClosePnaelMerge, &C::updateModeButton, &C::UpdateMonsterList, &C::updateBoxNumber,
          &C::setListWidget, &C::setScrollViewRange, &C::ResetMonsterListScrollPoint,
          &C::ResetMonsterListScrollPointForce, &C::GetSortMode, &C::GetSortModeString,
          &C::OpenSortDialog, &C::SetMonsterList, &C::AvailableFilter, &C::UpdateEquipedMonster,
          &C::UpdateCurrentEquipedMonster, &C::UpdateCurrentEquipedPvpMonster,
          &C::UpdateMonsterListCostCheck, &C::UpdateLimitBreakAvailableMonster,
          &C::UpdateLimitBreakItemMonster, &C::UpdateLimitBreakMergeFeedsMonster,
          &C::UpdateAbilityUpMonster, &C::SetSelectedMonsterMark, &C::UnsetSelectedMonsterMark,
          &C::SetBaseMonster, &C::SetSelectedMonster, &C::UnsetSelectedMonster,
          &C::SetArmamentMergeMode, &C::SetAddAbilityMode, &C::AddArmamentMergeList,
          &C::DecideUpAbilityVorn, &C::DecideAddAbilityVorn>()
      .Fields<&C::panelDetail, &C::panelEquipRemover, &C::sortWidget, &C::numberWidget,
              &C::modeTabs, &C::spriteModeButton, &C::grid_scale, &C::SealedAbilityBase,
              &C::BlankAbilityBase, &C::labelInfo, &C::is_making, &C::is_make_complete,
              &C::makedLineNo>()
      .Operations<&C::ExpandMonsterButtons, &C::ShrinkMonsterButtons>();
}
