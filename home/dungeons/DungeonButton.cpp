// What the button shows; DungeonButtonTaps.cpp has what it does.

#include "home/dungeons/DungeonButton.h"

#include "account/Progress.h"
#include "account/UserData.h"
#include "contentstore/ResourceCache.h"
#include "engine/layout/Copy.h"
#include "engine/motion/TweenPlayer.h"
#include "engine/object/Registry.h"
#include "engine/ui/Atlas.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/SpriteAnimation.h"
#include "foundation/Configure.h"
#include "foundation/text/Text.h"
#include "home/controller/HomeManager.h"
#include "home/dungeons/DungeonButtonEventManager.h"
#include "masterdata/ElementLook.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

// Heights that SetEventImage reports: the first for a button that keeps its gate, the second for a
// picture whose area names no height.
constexpr int kPlainHeight = 120;
constexpr int kPictureHeight = 200;
constexpr float kChallengeStep = 44;

// Not every layout has every label, so an absent one is passed over. An empty text is set as well,
// which clears what stood there, and the label is made active in any case.
void ShowText(const engine::Ref<engine::Label>& label, const std::string& text) {
  if (!label) return;
  label->SetText(text);
  label->Owner().SetActive(true);
}

}  // namespace

void DungeonButton::SetName(const std::string& name) { ShowText(labelName, name); }
void DungeonButton::SetStamina(int32_t stamina) { ShowText(labelStamina, std::to_string(stamina)); }
void DungeonButton::SetBF(int32_t bf) { ShowText(labelBF, Composed("{0}F", bf)); }

// Needs the id to be set already: the name comes from the caller, but cover and demand are looked
// up by id, and the dungeon found is used without a check.
void DungeonButton::SetDungeonName(const std::string& name) {
  SetName(name);
  const auto& dungeon = StageDataManager::Instance()->GetDungeonData(id);
  if (spriteButtonCover) spriteButtonCover->SetSpriteName(dungeon->ButtonName);
  std::string demand;
  // Only one demand fits. The ban on continuing goes before the recommended level, and with
  // neither the empty text clears an earlier one.
  if (dungeon->NoContinue) {
    demand = StringManager::T("System:DUNGEON_NO_CONTINUE");
  } else if (dungeon->RecommendLevel > 0) {
    demand = StringManager::T("System:DUNGEON_REQUIRED_LEVEL", {dungeon->RecommendLevel});
  }
  ShowText(labelRecommendLevel, demand);
}

void DungeonButton::SetProperty(const std::string& prop, bool is_tower) {
  // Stored even if there is no icon to paint, because SetClear reads it later. "fire" becomes
  // "FIRE" and an empty text "NONE".
  property = prop.empty() ? "NONE" : AsciiUpper(prop);
  if (!containerIcon) return;
  const std::string prefix = is_tower ? "tower_icon_" : "dungeon_icon_";
  const std::string suffix(ElementLook::OfAny(property).mark);
  // All parts share one naming scheme: for a tower, "gate" gives the sprite "tower_icon_gate". The
  // gate is the only part without an element in its name.
  const auto show = [&](std::string_view path, const std::string& sprite) {
    parts::Part<engine::Sprite>(*containerIcon, path).SetSpriteName(prefix + sprite);
  };
  show("Sprite(Gate)", "gate");
  show("Sprite(IconClear)/Sprite(Gate)", "gate");
  show("Sprite(Base)", "base_" + suffix);
  show("Sprite(Door)", "door_close_" + suffix);
  for (const char* torch : {"Sprite(TorchLeft)", "Sprite(TorchRight)"}) {
    // The torch gets its first frame at once. The animation then receives the same name without
    // "_1", so that it can run through the numbered frames.
    show(torch, "torch_" + suffix + "_1");
    parts::Part<engine::SpriteAnimation>(*containerIcon, torch)
        .SetNamePrefix(prefix + "torch_" + suffix);
  }
}

void DungeonButton::ShowMark(bool isNew, bool isCleared) {
  // Hidden whichever mark is set, even for buttons that have no icon container to carry the new
  // marks.
  if (spriteClear) spriteClear->Owner().SetActive(false);
  if (!containerIcon) return;
  parts::Child(*containerIcon, "Sprite(IconNew)").SetActive(isNew);
  parts::Child(*containerIcon, "Sprite(IconClear)").SetActive(isCleared);
}

void DungeonButton::SetClear(bool is_tower) {
  // Passes the stored property through again, so that the sprites match the tower or dungeon set.
  // SetProperty therefore belongs before this call.
  SetProperty(property, is_tower);
  ShowMark(false, true);
  if (spriteLock) spriteLock->Owner().SetActive(false);
}

// Hides the button's picture at once and starts the flash after it. Flash does not bring the
// picture back; ActiveButton does, and it removes the flash too.
void DungeonButton::PlayFlash() {
  spriteButton->SetEnabled(false);
  StartRoutine(Flash());
}

engine::Routine DungeonButton::Flash() {
  co_await engine::Seconds(0.3f);
  SoundManager::PlaySE("appearDungeon");
  // The object is made active before its tween is played forward.
  spriteFlash->Owner().SetActive(true);
  spriteFlash->Owner().Get<engine::TweenPlayer>()->PlayForward();
}

void DungeonButton::ActiveButton() {
  if (spriteButton) spriteButton->SetEnabled(true);
  if (spriteFlash) spriteFlash->Owner().SetActive(false);
}

void DungeonButton::EnableButton() { buttonDungeon->SetEnabled(true); }
void DungeonButton::DisableButton() { buttonDungeon->SetEnabled(false); }

void DungeonButton::SetChallengeButton(int32_t idx, int32_t num, bool achieve) {
  // An index outside 0 to num - 1 is passed over, so a num of 0 adds nothing.
  if (idx < 0 || idx >= num) return;
  // The list grows as needed and never shrinks here. Index 2 on an empty list makes three slots,
  // of which the first two stay empty until their own calls.
  challengeButtons.resize(std::max(challengeButtons.size(), size_t(idx) + 1));
  Object& mark = challengeButtons[size_t(idx)];
  // A second call for the same index replaces the mark. The old one goes at once, so the two do
  // not overlap for a frame.
  if (mark) mark->DestroyNow();
  mark = &engine::Copy(*challengeButton, challengeButton->Parent());
  parts::Child(*mark, "Sprite(Star)").SetActive(achieve);
  // The row ends at the origin and grows to the left: of three marks, index 0 stands at -88, index
  // 1 at -44 and index 2 at 0.
  mark->SetLocalPosition({kChallengeStep * float(idx - (num - 1)), 0, 0});
  mark->SetActive(true);
}

void DungeonButton::ClearChallengeButton() {
  // The list is emptied first and the marks are destroyed from the old copy, which lives until the
  // loop ends. Slots that were never filled are skipped.
  for (const Object& mark : std::exchange(challengeButtons, {})) {
    if (mark) mark->DestroyNow();
  }
}

void DungeonButton::SetBossGauge(int32_t hp, float hprate, DateTime recovery_time) {
  if (!containerBossGauge) return;
  bossRecovery = recovery_time;
  parts::Part<engine::ProgressBar>(*containerBossGauge, "Sprite(Plate)/Container(hpbar)")
      .SetValue(hprate);
  parts::Part<engine::Label>(*containerBossGauge, "Sprite(Plate)/Label(HP)")
      .SetText(std::to_string(hp));
  containerBossGauge->SetActive(true);
  // No real second is 0, so this makes OnFrame refresh the remaining time in the next frame.
  checkSecond = 0;
}

// --- events ---

void DungeonButton::SetBonus(const std::string& message, const std::string& rest, float adj_x,
                             float adj_y, float adj_y2) {
  // This label stands for both: without it the remaining time is left alone too, and with it
  // labelRest has to exist, as its position is set below.
  if (!labelDropUp) return;
  ShowText(labelDropUp, message);
  // The message stands 60 above the remaining time, plus its own correction. ShowEventBonus passes
  // 240, -36 and 12, which puts the message at y = 36 and the time at y = -36.
  labelDropUp->Owner().SetLocalPosition({adj_x, adj_y + 60 + adj_y2, 0});
  ShowText(labelRest, rest);
  labelRest->Owner().SetLocalPosition({adj_x, adj_y, 0});
}

void DungeonButton::SetEnableTime(DateTime enable_date) {
  enableDate = enable_date;
  isOpenTime = true;
}

void DungeonButton::SetDisableTime(DateTime dis_date) {
  disableDate = dis_date;
  isLimitTime = true;
  // Lets the next frame show the remaining time without waiting for the second to change.
  checkSecond = 0;
}

bool DungeonButton::IsWaiting() const {
  // Measured by the server's clock, not the device's. An opening time that was never set, or the
  // developers' view of everything, means no waiting.
  return isOpenTime && !isAllView && enableDate > UserData::Instance().ServerNow();
}

// Returns the height at once, while the picture may arrive later. The callback runs only when a
// picture has really been put on the button, so a button that keeps its gate never calls it. The
// area must exist.
float DungeonButton::SetEventImage(int32_t arg_id, bool is_exchange, int32_t target_no,
                                   std::function<void()> callback) {
  const auto& area = StageDataManager::Instance()->areaDataDict.At(arg_id);
  const auto& events = UserData::Instance().Event.EventAreas;
  // A negative number turns into a huge one in the cast, so -1 is out of range and counts as not
  // locked.
  const bool isLocked = size_t(target_no) < events.size() && events[size_t(target_no)]->Locked;
  if (spriteLock) spriteLock->Owner().SetActive(isLocked);
  // A lock goes before everything else: the item shown is then the one that opens the area, even
  // on an exchange button.
  ShowStackItem(isLocked      ? area->UnlockStackItemId
                : is_exchange ? area->StackItemId
                              : area->RequireStackItemId);

  if (spriteIcon) spriteIcon->Owner().SetActive(false);

  // An area without a picture keeps its gate.
  const std::string atlas = Composed("Event{0:D5}Atlas", arg_id);
  const bool isPlain = area->Kind == "SOLODUEL" && area->BannerHeight == 0;
  // Names carry the id padded to five digits: area 42 looks for "Event00042Atlas", and in it
  // "EventButton00042" or, for an exchange, "EventExchange00042".
  if (isPlain || !ResourceCache::Exists(atlas)) return kPlainHeight;
  ShowPicture(
      atlas,
      Composed("{0}{1:D5}", std::string(is_exchange ? "EventExchange" : "EventButton"), arg_id),
      std::move(callback));
  return float(area->BannerHeight > 0 ? area->BannerHeight : kPictureHeight);
}

void DungeonButton::ShowPicture(const std::string& atlas, const std::string& sprite,
                                std::function<void()> shown) {
  const auto arrived = [=, this](const engine::Ref<engine::Atlas>& pictures) {
    // If the atlas lacks the sprite, the button stays as it was and the callback is not run.
    if (!pictures || !pictures->Find(sprite)) return;
    spriteButton->SetAtlas(pictures);
    spriteButton->SetSpriteName(sprite);
    spriteButton->SetKind(engine::Sprite::Kind::Simple);
    // Takes the size from the picture, so it has to come before the width and height are read for
    // the label below.
    spriteButton->MakePixelPerfect();
    // The button keeps its own name for the normal state and could otherwise put the old sprite
    // back.
    buttonDungeon->SetNormalSprite(sprite);
    if (containerIcon) containerIcon->SetActive(false);
    // Pictures have no words, so the name stays: in light letters, along the upper edge.
    labelName->SetColour({1, 0.96f, 0.85f, 1});
    labelName->SetOutline(3);
    const auto corner =
        engine::Vector2{float(-spriteButton->Width()), float(spriteButton->Height())};
    // Half the size leads from the centre to the upper left corner, then 28 inwards and 40 down.
    // For a picture of 400 by 200 the name stands at (-172, 60).
    labelName->Owner().SetLocalPosition({corner.x / 2 + 28, corner.y / 2 - 40, 0});
    for (const auto& label : {labelRest, labelDropUp}) {
      label->SetColour(labelName->GetColour());
      label->SetOutline(2);
    }
    if (shown) shown();
  };
  // The atlas is counted as used by this object. The subscription ends with the button, because
  // the handler works on its members.
  ResourceCache::LoadAndRefCountAsComponent<engine::Atlas>(atlas, Owner())
      .Subscribe(arrived)
      .EndWith(this);
}

void DungeonButton::ShowStackItem(int32_t itemId) {
  // Stored before the check for the container; 0 means no item and hides it.
  stackItemId = itemId;
  if (!stackItem) return;
  stackItem->SetActive(itemId != 0);
  if (itemId == 0) return;
  parts::ShowIconOrBlank(&parts::Part<engine::Sprite>(*stackItem, "Sprite(StackItem)"),
                         Composed("mc_stack_item{0}", itemId));
  // The count is not written here. This makes OnFrame fill it in with the next frame.
  checkSecond = 0;
}

std::shared_ptr<UserRecords::StackItem> DungeonButton::GetRequireStackItem() const {
  const auto area = StageDataManager::Instance()->areaDataDict.Find(id);
  // An unknown area or one without a required item gives an empty record instead of null, so
  // callers can read its fields.
  if (!area || area->RequireStackItemId == 0) return std::make_shared<UserRecords::StackItem>();
  return UserData::Instance().FindStackItemById(area->RequireStackItemId);
}

std::string DungeonButton::getAreaNameFrom(std::shared_ptr<Master::AreaData> area) {
  return area ? pqMasterDataPatch::pqNameOrBase(*area) : "";
}

// --- once a second ---

void DungeonButton::OnFrame() {
  const UserData& user = UserData::Instance();
  // Leaves before the second is stored, so the first frame with ready user data still does the
  // full update.
  if (!user.IsReady || isAllView) return;
  const int64_t second = user.ServerNow().ticks / DateTime::kTicksPerSecond;
  // Stores the current second and goes on only if it differs from the last one. At 60 frames a
  // second the first frame of each second passes and the others stop here. The setters write 0 to
  // force a pass.
  if (std::exchange(checkSecond, second) == second) return;

  if (stackItem && stackItemId != 0) {
    parts::Part<engine::Label>(*stackItem, "Label(StackItem)")
        .SetText(std::to_string(user.FindStackItemById(stackItemId)->Num));
  }
  // The bonus comes first, because ShowTimes may then write the button's own time limit over the
  // remaining time set here.
  if (Is("Area") || Is("Event")) ShowEventBonus();
  ShowTimes();
}

void DungeonButton::ShowEventBonus() {
  const auto event = UserData::Instance().FindEnabledEventDungeon(id);
  const std::string bonus = event ? TavrolinUtil::BonusMessage(*event) : "";
  // An event button gets only the message. An area also gets the time left for the bonus, and
  // without a running event both texts are cleared.
  if (Is("Event")) return ShowText(labelDropUp, bonus);
  SetBonus(bonus, event ? TavrolinUtil::RestTimeString(event->DisabledAt) : "", 240, -36, 12);
}

void DungeonButton::ShowTimes() {
  if (containerBossGauge && containerBossGauge->IsActive()) {
    const std::string rest = TavrolinUtil::RestTimeString(bossRecovery);
    parts::Part<engine::Label>(*containerBossGauge, "Sprite(Plate)/Label(Rest)").SetText(rest);
    // An empty rest means the time has run out, and the gauge goes away. It is then skipped each
    // second until SetBossGauge shows it again.
    containerBossGauge->SetActive(!rest.empty());
  }
  if (!isLimitTime) return;
  const std::string rest = TavrolinUtil::RestTimeString(disableDate);
  // Before the opening time the label stays empty, though the limit is already being watched.
  ShowText(labelRest, IsWaiting() ? "" : rest);
  if (!rest.empty()) return;
  // Cleared so that the end is handled once; SetDisableTime arms it again.
  isLimitTime = false;
  ShowText(labelDropUp, "");
  // Only a button that stands directly under an event manager disappears and has the user data
  // fetched again. Elsewhere it stays, with its texts emptied.
  if (!Owner().Parent()->Get<DungeonButtonEventManager>()) return;
  Owner().SetActive(false);
  HomeManager::Instance()->UpdateUserAllForce();
}

// --- for developers ---

void DungeonButton::SetDebug() {
  if (!Configure::GetBool("Dev")) return;
  // Stops the updates in OnFrame, so a time limit can no longer hide the button, and makes
  // IsWaiting answer false.
  isAllView = true;
  Owner().SetActive(true);
}

void DungeonButton::DebugClearDispStoryFlag() {
  // Areas and dungeons keep their marks apart, so the kind of button decides which of the two is
  // reset for the id.
  if (!Configure::GetBool("Dev")) return;
  (Is("Area") || Is("Event") ? Progress::MarkArea : Progress::MarkDungeon)(id, Progress::kUnseen);
}

void DungeonButton::Register() {
  // The lists take pointers to members, so a field or method that is renamed or removed in the
  // class has to be changed here too.
  engine::Registry::Class<DungeonButton, engine::Component>("DungeonButton")
      .ForScripts()
      .Fields<&DungeonButton::labelName, &DungeonButton::labelStamina, &DungeonButton::labelBF,
              &DungeonButton::labelRecommendLevel, &DungeonButton::labelDropUp,
              &DungeonButton::labelRest, &DungeonButton::spriteButton,
              &DungeonButton::spriteButtonCover, &DungeonButton::spriteFlash,
              &DungeonButton::spriteIcon, &DungeonButton::spriteClear, &DungeonButton::spriteLock,
              &DungeonButton::buttonDungeon, &DungeonButton::containerIcon,
              &DungeonButton::containerBossGauge, &DungeonButton::stackItem,
              &DungeonButton::challengeButton, &DungeonButton::dialogChallenge,
              &DungeonButton::IsTutorial, &DungeonButton::enableDate, &DungeonButton::disableDate>()
      .Operations<&DungeonButton::SetID, &DungeonButton::GetDungeonID, &DungeonButton::SetName,
                  &DungeonButton::SetDungeonName, &DungeonButton::SetStamina, &DungeonButton::SetBF,
                  &DungeonButton::SetProperty, &DungeonButton::SetNew, &DungeonButton::SetDefault,
                  &DungeonButton::SetClear, &DungeonButton::PlayFlash, &DungeonButton::ActiveButton,
                  &DungeonButton::EnableButton, &DungeonButton::DisableButton,
                  &DungeonButton::SetChallengeButton, &DungeonButton::ClearChallengeButton,
                  &DungeonButton::SetBossGauge, &DungeonButton::SetBonus,
                  &DungeonButton::SetEnableTime, &DungeonButton::SetDisableTime,
                  &DungeonButton::SetEventImage, &DungeonButton::GetRequireStackItem,
                  &DungeonButton::getAreaNameFrom, &DungeonButton::ClickButton,
                  &DungeonButton::SetChallengeDialog, &DungeonButton::unlockEvent,
                  &DungeonButton::SetDebug, &DungeonButton::DebugClearDispStoryFlag>();
}
