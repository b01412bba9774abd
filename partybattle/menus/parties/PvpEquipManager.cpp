/*
 * Lays out the parties as pages side by side and lets the player turn, drag or slide between them.
 * Edits go straight into the account's lists, set the changed mark and flag the pages, which read
 * the account again in their own next frame. Nothing is sent until the frame finishes, when gaps
 * are closed and all is saved together. The mode has to be known before a party number is read or
 * written, since it picks which of the account's two current numbers is meant.
 */
#include "partybattle/menus/parties/PvpEquipManager.h"

#include <algorithm>
#include <cmath>

#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "contentstore/ResourceCache.h"
#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "engine/ui/BoxCollider.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "home/controller/HomeManager.h"
#include "home/guidance/BestParty.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/detail/MonsterDetailManager.h"
#include "partybattle/menus/parties/PvpEquipPartyManager.h"
#include "services/dialogs/GenericDialog.h"
#include "services/dialogs/MessageBox.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

// Page n rests with the scroll view at x = -640 * n, so page 2 rests at -1280.
constexpr float kPageWidth = 640, kPageHeight = 720;
constexpr float kSlideSeconds = 0.1f;
constexpr int kChangeButton = 1, kRemoveButton = 2, kDetailsButton = 3;  // of a slot's menu

// A reference into the account, so writing through it is the edit itself. A number out of range
// throws.
std::vector<int64_t>& PartyIds(int32_t partyNo) {
  return UserData::Instance().Pvp.Parties.at(size_t(partyNo));
}

}  // namespace

// --- the frame ---

void PvpEquipManager::OnStart() {
  engine::SceneObject& model = pvpEquipPartyBase->Owner();
  for (int32_t i = 0; i < UserPvp::PartyMax; ++i) {
    auto& page = *parts::Place(model, *model.Parent(), {kPageWidth * float(i), 0, 0})
                      .Get<PvpEquipPartyManager>();
    page.SetPartyNo(i);
    page.onVornClick()
        .Subscribe([this](const PvpEquipPartyManager::Slot& slot) { OnVornClick(slot); })
        .EndWith(this);
    parties.push_back(&page);
  }
  model.SetActive(false);
  // One collider lies over all pages: with five parties it is 3200 wide and 720 high, centred at
  // (1600, -360), which puts its top left corner at the panel's origin.
  auto& area = scrollPanel->GetOrAdd<engine::BoxCollider>();
  area.size = {kPageWidth * UserPvp::PartyMax, kPageHeight, 0};
  area.centre = {area.size.x / 2, -area.size.y / 2, 0};
  Redraw();
}

engine::Stream<engine::Unit> PvpEquipManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  const bool isTower = opt->urlParam->contains("mode") && opt->urlParam->at("mode") == "solo_duel";
  mode = isTower ? Mode::SoloDuel : Mode::Pvp;
  // The mode must be set by now, as it decides which number is read here. The call also sets the
  // changed mark, so a visit without edits is saved too.
  SetCurrentPartyNo(CurrentPartyOfAccount());
  return engine::Done();
}

engine::Stream<engine::Unit> PvpEquipManager::OnFrameActivate() {
  HomeManager& home = view::Home();
  home.ShowTitle("System:PVP_EQUIP_TITLE", "System:PVP_EQUIP_INFO");
  home.ShowInformation(false);
  Redraw();
  return engine::Done();
}

engine::Stream<engine::Unit> PvpEquipManager::OnFrameFinish() {
  // BeforeFrameFinish makes the same call. Whichever comes first clears the mark, and the other
  // then does nothing.
  checkPartyChanged();
  return engine::Done();
}

void PvpEquipManager::Redraw() {
  for (const auto& page : parties) page->dirty = true;
  leftButton->Owner().SetActive(currentPartyNo > 0);
  rightButton->Owner().SetActive(currentPartyNo < UserPvp::PartyMax - 1);
}

// --- pages ---

int32_t& PvpEquipManager::CurrentPartyOfAccount() const {
  UserPvp& pvp = UserData::Instance().Pvp;
  return mode == Mode::SoloDuel ? pvp.CurrentSoloDuelParty : pvp.CurrentParty;
}

void PvpEquipManager::SetCurrentPartyNo(int32_t n) {
  // Left of the first page and right of the last the number stays where it is. The account's
  // number follows at once, not only on saving.
  CurrentPartyOfAccount() = currentPartyNo = std::clamp(n, 0, UserPvp::PartyMax - 1);
  changed = true;
  Redraw();
  // The slide starts from wherever the view is now, so a turn in the middle of another slide goes
  // on without a jump.
  slide_ = Slide{scrollView->Owner().LocalPosition().x};
  // Leftover momentum would go on moving the view against the slide.
  scrollView->SetMomentum({});
}

void PvpEquipManager::OnLeftClick() {
  SoundManager::PlaySE("button_on");
  SetCurrentPartyNo(currentPartyNo - 1);
}

void PvpEquipManager::OnRightClick() {
  SoundManager::PlaySE("button_on");
  SetCurrentPartyNo(currentPartyNo + 1);
}

void PvpEquipManager::OnFrame() {
  // A finger or the wheel may have left it between two pages.
  const float way = scrollView->Owner().LocalPosition().x + kPageWidth * float(currentPartyNo);
  // Half a unit counts as at rest. On page 1, whose place is -640, a view left at -600 is 40 off
  // and slides to the page that PageAfterDrag picks. During a drag or a slide the view is left
  // alone.
  if (!slide_ && !scrollView->IsDragging() && std::abs(way) > 0.5f) {
    SetCurrentPartyNo(scrollView->PageAfterDrag(kPageWidth));
  }
  if (slide_) SlideOn();
}

void PvpEquipManager::SlideOn() {
  // The cap makes the last step land on the page exactly, and lets the comparison below hold for
  // certain. From 0 to page 1, half the time gives x = -320.
  slide_->time = std::min(slide_->time + engine::Clock::DeltaTime(), kSlideSeconds);
  const float to = -kPageWidth * float(currentPartyNo);
  const float x = std::lerp(slide_->from, to, slide_->time / kSlideSeconds);
  // MoveBy takes a distance, so the present position is subtracted from the wanted one.
  scrollView->MoveBy({x - scrollView->Owner().LocalPosition().x, 0, 0});
  if (slide_->time == kSlideSeconds) slide_.reset();
}

// --- slots ---

void PvpEquipManager::OnVornClick(std::pair<int32_t, int32_t> pair) {
  SoundManager::PlaySE("button_on");
  // An empty slot holds 0 and has nothing to remove or look at, so the menu is skipped.
  if (PartyIds(pair.first).at(size_t(pair.second)) == 0) return OpenEquip(pair.first, pair.second);
  ResourceCache::CreateAsComponent<GenericDialog>("DialogVornMenu")
      .Then([](const engine::Ref<GenericDialog>& dialog) { return dialog->Open(); })
      .Subscribe([this, pair](int button) { OnSlotMenu(pair.first, pair.second, button); })
      .EndWith(this);
}

void PvpEquipManager::OnSlotMenu(int32_t partyNo, int32_t slot, int button) {
  // The slot is read only when the menu is answered, so the id is the one it holds then.
  int64_t& id = PartyIds(partyNo).at(size_t(slot));
  if (button == kChangeButton) {
    OpenEquip(partyNo, slot);
  } else if (button == kRemoveButton) {
    // The gap stays visible while the player edits, and is closed only by checkPartyChanged.
    id = 0;
    changed = true;
    Redraw();
  } else if (const auto vorn = UserData::Instance().FindVornById(id);
             vorn && button == kDetailsButton) {
    view::Box()._detailManager->Open(vorn, MonsterDetailManager::kOwn);
  }
}

void PvpEquipManager::OpenEquip(int32_t partyNo, int32_t slot) {
  MonsterManager& box = view::Box();
  // The box keeps this callback, so it holds a reference that is tested before use rather than a
  // bare pointer to the frame.
  box.onVornSelected = [self = engine::Ref(this), partyNo, slot](const view::Vorn& vorn) {
    if (self && vorn) self->Equip(partyNo, slot, *vorn);
  };
  box.PushAsFrame();
  box.SetPvPEquipMode(UserData::Instance().Pvp.GetParty(partyNo));
}

// A vorn that is in the party already changes places with the one in the slot.
void PvpEquipManager::Equip(int32_t partyNo, int32_t slot, const MonsterVorn& vorn) {
  std::vector<int64_t>& ids = PartyIds(partyNo);
  int64_t& target = ids.at(size_t(slot));
  // With ids 7, 0, 9, putting 9 into slot 1 first writes that slot's 0 over the old 9, then 9 into
  // the slot: 7, 9, 0. The order matters, because target refers to the slot and its old value is
  // lost once it is written. A vorn chosen for its own slot changes nothing.
  if (const auto old = std::ranges::find(ids, vorn.Id); old != ids.end()) *old = target;
  target = vorn.Id;
  changed = true;
  SoundManager::PlaySE("equipItem");
  Redraw();
}

void PvpEquipManager::OnAutoEquipClick() {
  SoundManager::PlaySE("equipItem");
  PartyIds(currentPartyNo) = StrongestDuelParty();
  changed = true;
  Redraw();
}

// --- saving ---

bool PvpEquipManager::SortVorns(Parties& parties) {
  const Parties before = parties;
  for (auto& ids : parties) {
    // Zeros move to the end and the vorns keep their order: 0, 5, 0, 8 becomes 5, 8, 0, 0. Zeros
    // that are at the end already count as no gap.
    std::stable_partition(ids.begin(), ids.end(), [](int64_t id) { return id != 0; });
  }
  return parties != before;
}

void PvpEquipManager::checkPartyChanged() {
  if (!std::exchange(changed, false)) return;
  UserPvp& pvp = UserData::Instance().Pvp;
  // This goes through all parties, not just the current one, and the player is told when vorns
  // have moved.
  if (SortVorns(pvp.Parties)) {
    MessageBox::Tell("System:VORN_SHIFTED");
  }
  CurrentPartyOfAccount() = currentPartyNo;
  pvp.SaveParty();
}

void PvpEquipManager::Register() {
  using Frame = PvpEquipManager;
  engine::Registry::Class<Frame, FrameWindowBase>("PvpEquipManager")
      .Fields<&Frame::pvpEquipPartyBase, &Frame::scrollView, &Frame::scrollPanel,
              &Frame::leftButton, &Frame::rightButton>()
      .Operations<&Frame::BeforeFrameFinish, &Frame::BeforeFrameDeactive, &Frame::OnLeftClick,
                  &Frame::OnRightClick, &Frame::OnAutoEquipClick, &Frame::SetCurrentPartyNo,
                  &Frame::OpenEquip>();
}
