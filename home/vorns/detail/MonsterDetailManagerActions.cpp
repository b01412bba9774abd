// The buttons of the window, its small dialogs, and what closing it leads to.

#include <algorithm>
#include <utility>

#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Sprite.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/ports/ScriptHooks.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/detail/MonsterDetailManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/vorn/AbilityTemplate.h"
#include "masterdata/tables/vorn/PassiveSkill.h"
#include "masterdata/tables/vorn/PvpAttribute.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/dialogs/GeneralDialogManager.h"
#include "services/dialogs/GenericDialog.h"
#include "services/ports/TutorialState.h"
#include "services/screens/WindowManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "webapi/URL.h"
#include "webapi/WebApiManager.h"

namespace {

// The clip that unfolds the status plate. It plays at double speed forwards to open and backwards
// to fold.
constexpr std::string_view kPlateClip = "AnimationMonsterDetailStatusOpen";
constexpr float kPlateSpeed = 2;

// Takes the list out of `made` before destroying anything, so the member is already empty while
// the objects go. Entries that are already gone are skipped.
void DestroyAll(std::vector<view::Object>& made) {
  for (const view::Object& object : std::exchange(made, {})) {
    if (object) object->DestroyNow();
  }
}

}  // namespace

// Ends one opening. The call does nothing while the figure loads or the entrance clip plays,
// though kInGame may cut that clip short. The order counts: EndOpening clears isOpen_ first, so a
// second call on the way is refused, and `closed` comes last, when the lock has been sent and the
// modes have been left.
void MonsterDetailManager::CloseWindow() {
  const auto* entrance = Owner().Get<engine::ClipPlayer>();
  if (!isOpen_ || isLoading || (entrance && entrance->IsPlaying() && viewMode != kInGame)) return;
  SoundManager::PlaySE("cancel");
  EndOpening();
  // In kInGame only the window itself is hidden; in the other modes the panel around it goes too.
  parts::Show(viewMode == kInGame ? &Owner() : Owner().Parent(), false);
  if (LeadsIntoBox()) ReturnToList();
  if (viewMode == kDrawn) ReturnToDraw();
  ReportLock();
  Port<ScriptHooks>::Get().ExecuteSafe("Hooks.CloseMonsterDetail", {engine::Ref(this)});
  // The action is copied before it runs, so it may call Open with a new action without destroying
  // the one being executed.
  if (const auto action = closeAction; action && viewMode == kInGame) action();
  closed.Emit();
}

// Undoes what an opening built: the figure, the plates made from models, the small dialogs and the
// entry on the back key. CloseWindow relies on isOpen_ falling here, as OnQuit and OnDestroy use
// it to tell whether their share is still to be done.
void MonsterDetailManager::EndOpening() {
  isOpen_ = false;
  if (enemyObject) std::exchange(enemyObject, {})->Owner().Destroy();
  for (auto* made : {&buttonAttr, &itemsJewelIcon, &itemsJewel, &itemsCatalog}) DestroyAll(*made);
  for (const auto& dialog : {dialogAttribute, dialogAbility, widgetJewel, widgetCatalog}) {
    if (dialog) dialog->OnCheckAndClose();
  }
  AndroidBackKeyManager::Pop(Owner());
}

// Closing already reports the lock, so only a window still open has a change left to send.
void MonsterDetailManager::OnQuit() {
  if (isOpen_) ReportLock();
}

// Whoever has made a copy of the window may destroy it while it is open.
void MonsterDetailManager::OnDestroy() {
  if (isOpen_) AndroidBackKeyManager::Pop(Owner());
}

// Sends the lock only if it differs from is_protect_init; locking and unlocking again within one
// opening costs no request. The new value is also written to the account's record, found by id
// because `vorn` is the caller's and may be another object, and passed to the box if there is one.
void MonsterDetailManager::ReportLock() {
  if (vorn->Protected == is_protect_init) return;
  WebApiManager::Request("/vorns/protect", Json{{"id", unique_id}, {"value", vorn->Protected}})
      .Subscribe();
  if (const view::Vorn owned = UserData::Instance().FindVornById(unique_id))
    owned->Protected = vorn->Protected;
  if (_monsterManager) _monsterManager->RecoverySetMode(unique_id, vorn->Protected);
}

// Called only when LeadsIntoBox() holds, which guarantees _monsterManager. The mark of a new vorn
// is cleared here, on the server and in the account's record, and only for a positive id.
void MonsterDetailManager::ReturnToList() {
  if (vorn->Unopen && unique_id > 0) {
    WebApiManager::Request("/vorns/open", Json{{"id", unique_id}}).Subscribe();
    if (const view::Vorn owned = UserData::Instance().FindVornById(unique_id))
      owned->Unopen = false;
  }
  _monsterManager->SetListMode(true);
}

// A friend draw stops after its panel is closed. In the tutorial the account update and the
// special cut-in are left out, but the home music still starts.
void MonsterDetailManager::ReturnToDraw() {
  HomeManager& home = view::Home();
  home.ClosePanelGachaPlay();
  if (home.now_friend_gacha_play) return;
  if (!TutorialState::isTutorial) {
    home.UpdateUserAllForce();
    home.StartCheckSpecialCutin();
  }
  home.PlayBgm("bgm_home");
}

void MonsterDetailManager::onFinishTweenAlpha() {
  CloseWindow();  // or an open window would keep the back key, and never send its lock
  const view::Object panel = Owner().Parent();
  panel->SetActive(false);
  // The panel is hidden by now, so full alpha can be restored unseen for the next opening.
  engine::Ref(panel->Get<engine::Panel>())->SetAlpha(1);
}

// Flips only the record in memory and the button; ReportLock tells the server when the window
// closes.
void MonsterDetailManager::ProtectMonster() {
  if (!isOpen_) return;
  SoundManager::PlaySE("button_on");
  vorn->Protected = !vorn->Protected;
  update_protect_button();
}

// Folds the plate at once. The clip is put at its start with a negative speed, so there is nothing
// left to play, and Sample applies that pose without waiting for a frame. A plate already folded
// and at rest is left alone.
void MonsterDetailManager::ResetDetailStatus() {
  engine::ClipPlayer& clips = PlateClips();
  if (!IsPlateExpanded() && !clips.IsPlaying()) return;
  clips.Seek(kPlateClip, 0);
  clips.SetSpeed(kPlateClip, -kPlateSpeed);
  clips.Play(kPlateClip);
  clips.Sample();
}

void MonsterDetailManager::OnOpenDetailStatus() {
  SoundManager::PlaySE(Configure::Get("Home.OpenDetailStatusSound", "button_on"));
  engine::ClipPlayer& clips = PlateClips();
  const bool opens = !IsPlateExpanded();
  // Folding starts from the end of the clip, because it runs backwards from there.
  clips.Seek(kPlateClip, opens ? 0 : clips.Length(kPlateClip));
  clips.SetSpeed(kPlateClip, opens ? kPlateSpeed : -kPlateSpeed);
  clips.Play(kPlateClip);
}

// A tap is ignored while the plate is still moving. The choice is kept in is_pvp_info, from which
// updatePvpInfo sets the display.
void MonsterDetailManager::OnPVPInfo() {
  if (!buttonPVP || !plateDuel || !spriteArrow || PlateClips().IsPlaying()) return;
  SoundManager::PlaySE("button_on");
  is_pvp_info = !is_pvp_info;
  updatePvpInfo();
}

void MonsterDetailManager::OnPVPAttributeInfo() {
  // The name of the pressed button's object is the key into the attribute table, so renaming those
  // buttons breaks the lookup.
  const auto attribute = Master::PvpAttribute::Dict.Find(engine::Button::Pressed().Owner().name);
  if (!dialogAttribute || !attribute) return;
  engine::SceneObject& dialog = dialogAttribute->Owner();
  parts::ShowIconOrBlank(parts::Find<engine::Sprite>(dialog, "Sprite(AttrInfoIconBase)"),
                         attribute->SpriteName());
  parts::SetText(dialog, "Sprite(AttrInfoIconBase)/Label(AttrName)", attribute->Name);
  parts::SetText(dialog, "Sprite(AttrInfoIconBase)/Label(AttrDesc)", attribute->Desc);
  dialogAttribute->OnOpen();
}

void MonsterDetailManager::OnJewelInfoButton() {
  if (!isOpen_ || !widgetJewel || vorn->CustomSoulIds.empty()) return;
  constexpr int kFrameHeight = 130, kPlateHeight = 116, kFirstPlate = -154;
  engine::SceneObject& dialog = widgetJewel->Owner();
  // Plates of an earlier tap must go first: the slot numbers below are taken from the size of this
  // list.
  DestroyAll(itemsJewel);
  for (const int32_t soul : vorn->CustomSoulIds) {
    const int slot = int(itemsJewel.size());
    engine::SceneObject& plate =
        MakeFrom(dialog.Find("Sprite(JewelInfo)/Sprite(PlateJewel)Base"), itemsJewel);
    plate.name = "Sprite(PlateJewel" + std::to_string(slot) + ")";
    // Plates are stacked downwards, 116 apart: slot 0 at -154, slot 1 at -270, slot 2 at -386. The
    // frame grows with them, so two jewels give 130 + 2 * 116 = 362.
    plate.SetLocalPosition({0, float(kFirstPlate - kPlateHeight * slot), 0});
    const view::Vorn jewel = view::JewelOf(soul);
    view::SetPlate(plate, jewel, jewel ? jewel->PSkill->Desc : "");
    // Changing a jewel is offered only where the box can take over; elsewhere the warning label is
    // shown instead.
    parts::Show(plate.Find("Button(Change)"), LeadsIntoBox());
  }
  view::Sprite(parts::Find<engine::Sprite>(dialog, "Sprite(JewelInfo)"))
      ->SetHeight(kFrameHeight + kPlateHeight * int(itemsJewel.size()));
  parts::Show(dialog.Find("Sprite(JewelInfo)/Label(Warning)"), !LeadsIntoBox());
  widgetJewel->OnOpen();
}

// Starts the change of the jewel whose plate holds the pressed button. Without a JewelChangeItemId
// in stock it asks instead, and button 1 of that dialog closes the window and leads to the shop.
void MonsterDetailManager::OnJewelChangeButton() {
  if (!isOpen_ || isLoading || !LeadsIntoBox()) return;
  const auto powder = UserData::Instance().FindStackItemById(JewelChangeItemId);
  if (!powder || powder->Num < 1) {
    constexpr int kToShop = 1;
    WindowManager::ShowModalGenericDialog("Home/DialogWarningNoChangeJeweltem")
        .Subscribe([this](int button) {
          if (button != kToShop) return;
          CloseWindow();
          // EndWith(this) ties the answer to the window's life, since the handler uses `this`.
          view::Home().GachaToShop();
        })
        .EndWith(this);
    return;
  }
  const view::Object plate = engine::Button::Pressed().Owner().Parent();
  // The position in itemsJewel is the jewel's number. It must be read before CloseWindow, which
  // empties that list.
  _monsterManager->ChangeJewelNo = int(std::ranges::find(itemsJewel, plate) - itemsJewel.begin());
  // With this mode LeadsIntoBox() turns false, so CloseWindow does not put the box back into its
  // list before the jewel mode is set.
  viewMode = kChangingJewel;
  CloseWindow();
  _monsterManager->SetMergeFeedChangeJewelMode();
}

// Rebuilds the plates on each tap. An empty catalog returns before anything is touched, so no
// empty dialog opens.
void MonsterDetailManager::OnCatalogButton() {
  if (!isOpen_ || !widgetCatalog) return;
  const view::Vorns catalog = MonsterVorn::GetVornLimitCatalog(*vorn);
  if (catalog.empty()) return;
  DestroyAll(itemsCatalog);
  const bool offersLimitBreak =
      LeadsIntoBox() && Configure::GetBool("Home.Catalog.LimitBreakButton", true);
  const view::Object list =
      widgetCatalog->Owner().Find("Sprite(CatalogInfo)/CatalogView/Scroll View");
  for (const view::Vorn& entry : catalog) {
    engine::SceneObject& plate =
        MakeFrom(list->Find("ScrollPanel/Sprite(PlateVorn)Base"), itemsCatalog);
    plate.name = "Sprite(Vorn" + std::to_string(entry->CardId) + ")";
    view::SetPlate(plate, entry,
                   StringManager::T("System:VORN_HP_ATTACK_DEFENSE",
                                    {entry->Hp, entry->Attack, entry->Defense}));
    // Ownership goes by CardId: one copy of that card anywhere in the account is enough to show
    // the button.
    const bool isOwned =
        std::ranges::count(UserData::Instance().Vorns, entry->CardId, &MonsterVorn::CardId) > 0;
    parts::Show(plate.Find("Button(Change)"), offersLimitBreak && isOwned);
  }
  widgetCatalog->OnOpen();
  engine::Ref(list->Get<engine::ScrollView>())->ResetToStart();
}

void MonsterDetailManager::OnLimitBreakButton() {
  if (!isOpen_ || isLoading || !LeadsIntoBox()) return;
  // Closing comes first, as it sets the box to list mode; the limit break mode must be set after
  // that to last.
  CloseWindow();
  _monsterManager->SetMergeBaseModeLimitBreak();
}

void MonsterDetailManager::OnDollDispButton() {
  if (!HomeManager::HasInstance()) return;
  view::Home().OpenWebView(Pelquin::URL::WebView_Help() + "?about=dolls",
                           StringManager::T("System:PORTAL_MANEMANE_TARGET"));
}

// Opens if the vorn has at least one of the two abilities, and hides the half of the dialog that
// has none.
void MonsterDetailManager::OnAbility() {
  if (!isOpen_ || !dialogAbility) return;
  const auto forWeapon = Master::AbilityTemplate::Dict.Find(vorn->Template->WeaponAbilityId);
  const auto forShield = Master::AbilityTemplate::Dict.Find(vorn->Template->ShieldAbilityId);
  if (!forWeapon && !forShield) return;
  SoundManager::PlaySE("button_on");
  view::SetAbility(AbilityNameLabel, AbilityDescLabel, forWeapon.get());
  view::SetAbility(Ability2NameLabel, Ability2DescLabel, forShield.get());
  parts::ShowHolder(AbilityNameLabel, forWeapon != nullptr);
  parts::ShowHolder(Ability2NameLabel, forShield != nullptr);
  dialogAbility->OnOpen();
}
