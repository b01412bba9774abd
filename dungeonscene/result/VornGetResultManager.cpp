/*
 * Lays out result cards as cells in a scroll view and opens them one by one. The Make methods fill
 * cells by index; StartOpenVorn then runs through them, and a card that is new is introduced with
 * its details before the next one opens. The cells keep the records they show, so a sale can hide
 * them and a tap can find their details. The same component serves the result scene and the
 * screens at home, which differ in the place of the first row and in scrolling. Opening can be
 * hurried through the time scale.
 */
#include "dungeonscene/result/VornGetResultManager.h"

#include <algorithm>
#include <array>
#include <utility>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "contentstore/ResourceCache.h"
#include "dungeonscene/hud/HomeWindows.h"
#include "dungeonscene/hud/Parts.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/stream/StreamWait.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Sprite.h"
#include "foundation/ports/Port.h"
#include "foundation/ports/ScriptHooks.h"
#include "foundation/scene/SceneNames.h"
#include "masterdata/TavrolinUtil.h"
#include "services/ports/HomeController.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

constexpr int kCardsInRow = 5;
// Two rows of five make a page of ten; scrolling and the staggered arrival count in these pages.
constexpr int kCardsOnPage = 2 * kCardsInRow;
constexpr int kMostCards = 1000;
constexpr float kFirstRowAtHome = 65;

bool IsAfterRun() { return TavrolinUtil::GetSceneName() == scenes::kResult; }

engine::Sprite& BoxOf(engine::SceneObject& cell) {
  return parts::Part<engine::Sprite>(cell, "Container/Sprite(BoxBefore)");
}

engine::Sprite& RewardOf(engine::SceneObject& cell) {
  return parts::Part<engine::Sprite>(cell, "Sprite(Reward)");
}

engine::Sprite& BackOf(engine::SceneObject& cell) {
  return parts::Part<engine::Sprite>(cell, "Sprite(Reward)/Sprite(VornBack)");
}

void DrawVorn(engine::Sprite& box, engine::Sprite& picture, engine::Sprite& back,
              const MonsterVorn& vorn) {
  // Two rarities share a box: 1 and 2 give r1, 3 and 4 give r2, 5 and above give r3. The clamp
  // keeps rarity 0 at r1.
  parts::ShowIcon(box,
                  "mc_item_vorn_r" + std::to_string(std::clamp((vorn.Rarity() + 1) / 2, 1, 3)));
  Hud::ShowVorn(picture, back, vorn);
  // Without plus points the badge is left as the template has it.
  if (vorn.PlusTotal() <= 0) return;
  parts::Child(box.Owner(), "Sprite(Plus)").SetActive(true);
  parts::SetPlusBadge(&parts::Part<engine::Label>(picture.Owner(), "Sprite(PlusBase)/Label(Plus)"),
                      vorn.PlusTotal());
}

void DrawCard(engine::SceneObject& cell, const MonsterVorn& vorn) {
  DrawVorn(BoxOf(cell), RewardOf(cell), BackOf(cell), vorn);
  parts::Child(cell, "Sprite(Reward)/Sprite(New)").SetActive(vorn.Discovery);
}

void DrawCard(engine::SceneObject& cell, const Armament& armament) {
  const std::string box = armament.ArmKind() == ArmKind::Weapon   ? "mc_item_sword"
                          : armament.ArmKind() == ArmKind::Shield ? "mc_item_shield"
                                                                  : "mc_item_stone_001";
  // Content may have a box for each rarity.
  if (!parts::ShowIcon(BoxOf(cell), box + "_00" + std::to_string(armament.Rarity()))) {
    // A weapon of rarity 3 is first tried as mc_item_sword_003; if that icon cannot be shown,
    // mc_item_sword takes its place.
    parts::ShowIcon(BoxOf(cell), box);
  }
  BoxOf(cell).Owner().SetLocalScale({1.2f, 1.2f, 1});
  Hud::ShowArmament(RewardOf(cell), armament);
  BackOf(cell).SetSpriteName(TavrolinUtil::GetVornBackSpriteName(armament.Property(), 1));
  // The icons count from 1: no slots show arm_icon_slot1, two slots arm_icon_slot3.
  parts::ShowIcon(parts::Part<engine::Sprite>(cell, "Sprite(Reward)/SlotLabel"),
                  "arm_icon_slot" + std::to_string(armament.SlotNum + 1));
  parts::Child(cell, "Sprite(Reward)/Sprite(New)").SetActive(armament.Discovery);
}

engine::Vector3 PlaceOfCard(int index, bool top, bool single, float firstRow) {
  // A top card wins over a single one, and both have a fixed place whatever their index.
  if (top) return {380, 200, 0};
  if (single) return {380, 0, 0};
  return engine::Vector3{140, firstRow, 0} + parts::GridPlace(index, kCardsInRow, {120, 120});
}

float FirstRow() { return IsAfterRun() ? 100 : kFirstRowAtHome; }

void DrawGoods(engine::Sprite& box, engine::Sprite& reward,
               const VornGetResultManager::StackItem& item, const std::string& spriteName) {
  parts::ShowIcon(box, "mc_treasure");
  // Goods without an item record show the named sprite, or gold when no name is given.
  if (item) {
    parts::ShowStackItem(reward, item->Id);
  } else {
    parts::ShowIcon(reward, spriteName.empty() ? "mc_item_gold" : spriteName);
  }
}

// Those with which a cell without a clip opens.
std::array<engine::Tween*, 3> OpeningTweens(engine::SceneObject& cell) {
  // The light has to stay last, because PrepareTweens recognises it by that position.
  return {&parts::Part<engine::AlphaTween>(cell, "Sprite(VornResult)"),
          &parts::Part<engine::AlphaTween>(cell, "Sprite(Vorn)"),
          &parts::Part<engine::ScaleTween>(cell, "Sprite(Light)")};
}

}  // namespace

VornGetResultManager::Cell& VornGetResultManager::MakeCell(int index, const ObjectRef& model,
                                                           engine::Vector3 place) {
  if (index < 0 || index >= kMostCards) throw engine::Error("no such cell of the result");
  // The list grows but never shrinks here. Index 4 in an empty list makes five cells, of which 0
  // to 3 have no object; whoever walks through the cells must allow for such gaps. Growing may
  // move the cells, so a reference to one is good only until the next call.
  cells_.resize(std::max<size_t>(cells_.size(), index + 1));
  Cell& cell = cells_[index];
  // Making the same index again replaces the old card instead of laying a second one over it.
  if (cell.object) cell.object->DestroyNow();
  cell = {&parts::Place(*model, *scrollView, place), nullptr, nullptr};
  cell.object->name = std::to_string(index);
  // The last result may have left the cards in other rows.
  parts::Part<engine::ScrollView>(*scrollView).ContentChanged();
  return cell;
}

void VornGetResultManager::MakeResultItem(int index, std::shared_ptr<MonsterVorn> vorn,
                                          std::shared_ptr<Armament> armament, bool top,
                                          bool single) {
  Cell& cell = MakeCell(index, resultItemPrefab, PlaceOfCard(index, top, single, FirstRow()));
  // Drawing comes before the pointers are moved into the cell, as they are empty after that.
  if (vorn) DrawCard(*cell.object, *vorn);
  if (armament) DrawCard(*cell.object, *armament);
  cell.vorn = std::move(vorn);
  cell.armament = std::move(armament);
}

void VornGetResultManager::MakeResultStackItem(int index, bool single, StackItem item,
                                               int /*amount*/, const std::string& spriteName) {
  engine::SceneObject& cell =
      *MakeCell(index, resultItemPrefab, PlaceOfCard(index, false, single, FirstRow())).object;
  // The cell gets no record, so these goods have neither an introduction nor details to open.
  DrawGoods(BoxOf(cell), RewardOf(cell), item, spriteName);
  BackOf(cell).Owner().SetActive(false);
}

void VornGetResultManager::MakeResultVornSprite(int index, std::shared_ptr<MonsterVorn> vorn,
                                                bool top, bool single) {
  // A missing vorn makes no cell and so may leave a gap in the list.
  if (!vorn) return;
  // One top card is enough to set this for the whole result; it holds until CloseDialog and keeps
  // OpenAll from scrolling.
  is_11th |= top;
  Cell& made = MakeCell(index, spriteVornPrefab, PlaceOfCard(index, top, single, kFirstRowAtHome));
  made.vorn = vorn;
  engine::SceneObject& cell = *made.object;
  DrawVorn(parts::Part<engine::Sprite>(cell, "Sprite(Vorn)"),
           parts::Part<engine::Sprite>(cell, "Sprite(VornResult)"),
           parts::Part<engine::Sprite>(cell, "Sprite(VornResult)/Sprite(Back)"), *vorn);
  PrepareTweens(cell, index, index);
}

void VornGetResultManager::MakeResultStackItemSprite(int index, bool single, StackItem item,
                                                     int /*amount*/,
                                                     const std::string& spriteName) {
  // Pages lie side by side, 640 apart: index 23 is place 3 on page 2 and moves 1280 to the right.
  // A single card stays on the first page.
  const int page = single ? 0 : index / kCardsOnPage;
  const engine::Vector3 place = PlaceOfCard(index % kCardsOnPage, false, single, kFirstRowAtHome) +
                                engine::Vector3{640 * float(page), 0, 0};
  engine::SceneObject& cell = *MakeCell(index, spriteVornPrefab, place).object;
  DrawGoods(parts::Part<engine::Sprite>(cell, "Sprite(Vorn)"),
            parts::Part<engine::Sprite>(cell, "Sprite(VornResult)"), item, spriteName);
  auto& back = parts::Part<engine::Sprite>(cell, "Sprite(VornResult)/Sprite(Back)");
  // The background is switched on only if its icon could be shown.
  back.SetEnabled(parts::ShowIcon(back, "vorn_icon_empty"));
  PrepareTweens(cell, index, index % kCardsOnPage);
}

void VornGetResultManager::PrepareTweens(engine::SceneObject& cell, int index, int turn) const {
  auto& arrival = cell.GetOrAdd<engine::PositionTween>();
  // Start and goal are the same, so the card does not travel; the tween serves for its delay and
  // duration.
  arrival.from = arrival.to = cell.LocalPosition();
  // Cards arrive in turn: with a duration of 0.1, the card with turn 3 waits 0.3 seconds.
  arrival.delay = float(turn) * spriteVornMakeDuration;
  arrival.duration = spriteVornMakeDuration;
  // Cards beyond the first page are only reset; their arrival is not started here.
  index < kCardsOnPage ? arrival.Restart() : arrival.Reset();

  const auto tweens = OpeningTweens(cell);
  for (engine::Tween* tween : tweens) {
    // The two pictures follow the light by half a second. All three are reset and wait until Open
    // plays them.
    tween->delay = tween == tweens.back() ? 0 : 0.5f;  // the light comes first
    tween->Reset();
  }
}

void VornGetResultManager::SetActiveVorn11thObject(bool shown) {
  if (objectVorn11th) objectVorn11th->SetActive(shown);
}

void VornGetResultManager::SetSpeed(float speed) {
  // Remembered apart from the clock, because Introduce sets the clock to normal speed for a vorn's
  // details and needs this value to return to.
  resultTimeScale = speed;
  engine::Clock::SetTimeScale(speed);
  if (engine::SceneObject* hint = Owner().Find("Label(FastForward)")) hint->SetActive(false);
}

void VornGetResultManager::StartOpenVorn() {
  // With no cells, or while an opening already runs, nothing changes, not even isFinish.
  if (cells_.empty() || opening_.IsRunning()) return;
  // Keeps OpenItemDetail from answering taps until the last card is open.
  isFinish = false;
  ResetSkipTimeScale();
  opening_ = StartRoutine(OpenAll());
}

engine::Routine VornGetResultManager::OpenAll() {
  co_await engine::Seconds(vorn_open_durationtime);
  // The size is read anew for each step, since the hook in Open may add cells on the way.
  for (size_t index = 0; index < cells_.size(); ++index) {
    if (!cells_[index].object) continue;
    // Before the cells 10, 20 and so on, the two rows already seen move out of the way. This is
    // done only in the result scene and without a top card.
    if (index > 0 && index % kCardsOnPage == 0 && IsAfterRun() && !is_11th)
      co_await StartRoutine(ScrollTwoRows());
    Open(cells_[index]);
    co_await engine::Seconds(vorn_open_durationtime);
    // Awaited, so the next card stays closed until the details of a new one are gone.
    co_await StartRoutine(Introduce(cells_[index]));
  }
  isFinish = true;
  // Ends the haste of a skip once the last card is open.
  engine::Clock::SetTimeScale(1);
}

engine::Routine VornGetResultManager::ScrollTwoRows() {
  constexpr float kPerSecond = 600;
  for (float left = 240; left > 0;) {
    // Unscaled time keeps the scrolling at one speed even while the opening is hurried: 240 at 600
    // a second takes 0.4 seconds. The minimum makes the steps add up to exactly 240, two rows of
    // 120.
    const float way = std::min(left, kPerSecond * engine::Clock::UnscaledDeltaTime());
    left -= way;
    parts::Part<engine::ScrollView>(*scrollView).MoveBy({0, way, 0});
    co_await engine::NextFrame();
  }
}

void VornGetResultManager::Open(const Cell& cell) {
  // The argument is a reference into cells_, which would dangle if the list grew during the hook.
  const Cell opened = cell;  // the hook may make further cells
  SoundManager::Play("appearDungeon");
  if (!opened.object->Get<engine::ClipPlayer>()) {
    // A cell without a clip opens with the tweens that PrepareTweens has set up.
    for (engine::Tween* tween : OpeningTweens(*opened.object)) tween->PlayForward();
    // Must be read before Introduce, which clears Discovery.
    parts::Child(*opened.object, "Sprite(VornResult)/Sprite(New)")
        .SetActive(opened.vorn && opened.vorn->Discovery);
    return;
  }
  // The hook runs before the clip starts, so a script can still change the cell.
  Port<ScriptHooks>::Get().ExecuteSafe("Hooks.ResultItemOpen", {engine::Ref(this), opened.object});
  parts::Part<engine::ClipPlayer>(*opened.object).Play("AnimationResultItemOpen");
  for (engine::Tween* tween : opened.object->GetAllInChildren<engine::Tween>(true))
    tween->SetEnabled(true);
}

// The cell is taken by value: this routine waits for long stretches, in which the list may change,
// and the copy keeps the records alive.
engine::Routine VornGetResultManager::Introduce(Cell cell) {
  HomeWindows& windows = Port<HomeWindows>::Get();
  // The exchange clears the mark in the shared record, so the card is not introduced again by a
  // later opening.
  if (cell.vorn && std::exchange(cell.vorn->Discovery, false)) {
    vornDetail = windows.OpenVornDetail(Owner(), cell.vorn, HomeWindows::VornView::NewCard);
    SoundManager::Play("gachaRarity" + std::to_string((cell.vorn->Rarity() + 1) / 2));
    // The details are seen at normal speed even if the cards are being hurried.
    engine::Clock::SetTimeScale(1);
    while (vornDetail) co_await engine::NextFrame();
    co_await engine::Seconds(vorn_open_durationtime / 2);
    // Goes back to the speed chosen last, which may have changed while the details were open.
    engine::Clock::SetTimeScale(resultTimeScale);
  } else if (cell.armament && std::exchange(cell.armament->Discovery, false)) {
    SoundManager::Play("gachaRarity" + std::to_string(std::clamp(cell.armament->Rarity(), 1, 3)));
    engine::Clock::SetTimeScale(1);
    co_await engine::EndOf(windows.OpenArmamentDetail(cell.armament, true));
  }
}

void VornGetResultManager::ClearItem() {
  for (const Cell& cell : cells_) {
    // Cells are hidden, not removed, so the indices of the others stay as they are.
    if (cell.object) cell.object->SetActive(false);
  }
}

void VornGetResultManager::ClearItemVorn(int64_t id) {
  for (const Cell& cell : cells_) {
    // A cell that has a record also has an object, because both are set together; the object needs
    // no test of its own here.
    if (cell.vorn && cell.vorn->Id == id) cell.object->SetActive(false);
  }
}

void VornGetResultManager::ClearItemArm(int64_t id) {
  for (const Cell& cell : cells_) {
    if (cell.armament && cell.armament->Id == id) cell.object->SetActive(false);
  }
}

void VornGetResultManager::OpenItemDetail() {
  const engine::Button* button = engine::Button::GetCurrent();
  // Taps count only after the opening has ended, and not while the details of a vorn are still
  // open.
  if (!isFinish || !button || vornDetail) return;
  HomeWindows& windows = Port<HomeWindows>::Get();
  for (const Cell& cell : cells_) {
    // The pressed button is a direct child of its cell, so its parent tells which card is meant.
    if (cell.object != button->Owner().Parent()) continue;
    if (cell.vorn)
      vornDetail = windows.OpenVornDetail(Owner(), cell.vorn, HomeWindows::VornView::InBox);
    if (cell.armament) windows.OpenArmamentDetail(cell.armament, false).Subscribe();
  }
}

void VornGetResultManager::CloseDialog() {
  // During the opening the same button hurries the cards instead of closing, so no card is missed.
  if (IsVornOpenAnimation()) return SetSkipTimeScale();
  SoundManager::PlayBGM("bgm_home");
  Owner().SetActive(false);
  is_11th = false;
  // The list is emptied before the objects are destroyed, so the next result starts without old
  // cells.
  for (const Cell& cell : std::exchange(cells_, {})) {
    if (cell.object) cell.object->Destroy();
  }
  HomeController& home = Port<HomeController>::Get();
  home.UpdateUserAllForce();
  home.StartCheckSpecialCutin();
}

void VornGetResultManager::CreateEffect(ObjectRef target, const std::string& effectName) {
  ResourceCache::Create(effectName).Subscribe([target](const ObjectRef& effect) {
    // The effect arrives later, and its target may be gone by then; it is destroyed so that it
    // does not stay behind without a parent.
    if (!target) return effect->Destroy();
    effect->SetParent(target.Get(), engine::Keep::LocalValues);
    // Cleared after the new parent is set, so the effect sits at the target's own origin.
    Util::clearTransform(*effect);
    effect->SetActive(true);
  });
}

void VornGetResultManager::Register() {
  using C = VornGetResultManager;
  // The two durations are set from outside: vorn_open_durationtime is waited before the first card
  // and after each opening, spriteVornMakeDuration is the step between arrivals.
  engine::Registry::Class<C, engine::Component>("VornGetResultManager")
      .ForScripts()
      .Fields<&C::scrollView, &C::objectVorn11th, &C::resultItemPrefab, &C::vorn_open_durationtime,
              &C::spriteVornPrefab, &C::spriteVornMakeDuration, &C::isFinish>()
      .Operations<&C::MakeResultItem, &C::MakeResultStackItem, &C::MakeResultVornSprite,
                  &C::MakeResultStackItemSprite, &C::SetActiveVorn11thObject, &C::ClearItem,
                  &C::ClearItemVorn, &C::ClearItemArm, &C::StartOpenVorn, &C::IsVornOpenAnimation,
                  &C::SetSkipTimeScale, &C::ResetSkipTimeScale, &C::OpenItemDetail, &C::CloseDialog,
                  &C::CreateEffect>();
}
