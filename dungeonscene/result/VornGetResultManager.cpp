#include "dungeonscene/result/VornGetResultManager.h"

#include <algorithm>
#include <utility>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "contentstore/ResourceCache.h"
#include "dungeonscene/hud/HomeWindows.h"
#include "dungeonscene/hud/Parts.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/object/Registry.h"
#include "engine/stream/StreamWait.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Sprite.h"
#include "foundation/ports/Port.h"
#include "foundation/ports/ScriptHooks.h"
#include "masterdata/TavrolinUtil.h"
#include "services/ports/HomeController.h"
#include "services/sound/SoundManager.h"

namespace {

constexpr int kCardsInRow = 5;
constexpr int kMostCards = 1000;

bool IsAfterRun() { return TavrolinUtil::GetSceneName() == "04_Result"; }

engine::Sprite& BoxOf(engine::SceneObject& cell) {
  return Hud::Part<engine::Sprite>(cell, "Container/Sprite(BoxBefore)");
}

engine::Sprite& RewardOf(engine::SceneObject& cell) {
  return Hud::Part<engine::Sprite>(cell, "Sprite(Reward)");
}

engine::Sprite& BackOf(engine::SceneObject& cell) {
  return Hud::Part<engine::Sprite>(cell, "Sprite(Reward)/Sprite(VornBack)");
}

void DrawCard(engine::SceneObject& cell, const MonsterVorn& vorn) {
  Hud::ShowIcon(BoxOf(cell),
                "mc_item_vorn_r" + std::to_string(std::clamp((vorn.Rarity() + 1) / 2, 1, 3)));
  Hud::ShowVorn(RewardOf(cell), BackOf(cell), vorn);
  Hud::Child(cell, "Sprite(Reward)/Sprite(New)").SetActive(vorn.Discovery);
  if (vorn.PlusTotal() <= 0) return;
  Hud::Child(BoxOf(cell).Owner(), "Sprite(Plus)").SetActive(true);
  auto& plus = Hud::Part<engine::Label>(cell, "Sprite(Reward)/Sprite(PlusBase)/Label(Plus)");
  plus.SetText("+" + std::to_string(vorn.PlusTotal()));
  plus.Owner().Parent()->SetActive(true);
}

void DrawCard(engine::SceneObject& cell, const Armament& armament) {
  const std::string box = armament.ArmKind() == ArmKind::Weapon   ? "mc_item_sword"
                          : armament.ArmKind() == ArmKind::Shield ? "mc_item_shield"
                                                                  : "mc_item_stone_001";
  // Content may have a box for each rarity.
  if (!Hud::ShowIcon(BoxOf(cell), box + "_00" + std::to_string(armament.Rarity()))) {
    Hud::ShowIcon(BoxOf(cell), box);
  }
  Hud::ShowArmament(RewardOf(cell), armament);
  BackOf(cell).SetSpriteName(TavrolinUtil::GetVornBackSpriteName(armament.Property(), 1));
  Hud::ShowIcon(Hud::Part<engine::Sprite>(cell, "Sprite(Reward)/SlotLabel"),
                "arm_icon_slot" + std::to_string(armament.SlotNum + 1));
  Hud::Child(cell, "Sprite(Reward)/Sprite(New)").SetActive(armament.Discovery);
}

}  // namespace

VornGetResultManager::Cell& VornGetResultManager::MakeCell(int index, bool top, bool single) {
  if (index < 0 || index >= kMostCards) throw engine::Error("no such cell of the result");
  const engine::Vector3 first{140, IsAfterRun() ? 100.0f : 65.0f, 0};
  const engine::Vector3 place = top      ? engine::Vector3{380, 200, 0}
                                : single ? engine::Vector3{380, 0, 0}
                                         : first + Hud::GridPlace(index, kCardsInRow, {120, 120});
  cells_.resize(std::max<size_t>(cells_.size(), index + 1));
  Cell& cell = cells_[index];
  if (cell.object) cell.object->DestroyNow();
  cell = {&Hud::Place(*resultItemPrefab, *scrollView, place), nullptr, nullptr};
  cell.object->name = std::to_string(index);
  return cell;
}

void VornGetResultManager::MakeResultItem(int index, std::shared_ptr<MonsterVorn> vorn,
                                          std::shared_ptr<Armament> armament, bool top,
                                          bool single) {
  Cell& cell = MakeCell(index, top, single);
  if (vorn) DrawCard(*cell.object, *vorn);
  if (armament) DrawCard(*cell.object, *armament);
  cell.vorn = std::move(vorn);
  cell.armament = std::move(armament);
}

void VornGetResultManager::MakeResultStackItem(int index, bool single, int stackItemId,
                                               const std::string& spriteName) {
  engine::SceneObject& cell = *MakeCell(index, false, single).object;
  Hud::ShowIcon(BoxOf(cell), "mc_treasure");
  BackOf(cell).Owner().SetActive(false);
  if (stackItemId != 0) {
    Hud::ShowStackItem(RewardOf(cell), stackItemId);
  } else {
    Hud::ShowIcon(RewardOf(cell), spriteName.empty() ? "mc_item_gold" : spriteName);
  }
}

void VornGetResultManager::SetActiveVorn11thObject(bool shown) {
  if (objectVorn11th) objectVorn11th->SetActive(shown);
}

void VornGetResultManager::SetSpeed(float speed) {
  resultTimeScale = speed;
  engine::Clock::SetTimeScale(speed);
  if (engine::SceneObject* hint = Owner().Find("Label(FastForward)")) hint->SetActive(false);
}

void VornGetResultManager::StartOpenVorn() {
  if (cells_.empty() || opening_.IsRunning()) return;
  isFinish = false;
  ResetSkipTimeScale();
  scrollView->Get<engine::ScrollView>()->ContentChanged();
  opening_ = StartRoutine(OpenAll());
}

engine::Routine VornGetResultManager::OpenAll() {
  co_await engine::Seconds(vorn_open_durationtime);
  for (size_t index = 0; index < cells_.size(); ++index) {
    if (!cells_[index].object) continue;
    if (index > 0 && index % (2 * kCardsInRow) == 0 && IsAfterRun())
      co_await StartRoutine(ScrollTwoRows());
    Open(cells_[index]);
    co_await engine::Seconds(vorn_open_durationtime);
    co_await StartRoutine(Introduce(cells_[index]));
  }
  isFinish = true;
  engine::Clock::SetTimeScale(1);
}

engine::Routine VornGetResultManager::ScrollTwoRows() {
  for (int frame = 0; frame < 12; ++frame) {
    scrollView->Get<engine::ScrollView>()->MoveBy({0, 20, 0});
    co_await engine::NextFrame();
  }
}

void VornGetResultManager::Open(const Cell& cell) {
  Port<ScriptHooks>::Get().ExecuteSafe("Hooks.ResultItemOpen", {engine::Ref(this), cell.object});
  cell.object->Get<engine::ClipPlayer>()->Play("AnimationResultItemOpen");
  SoundManager::Play("appearDungeon");
}

engine::Routine VornGetResultManager::Introduce(Cell cell) {
  HomeWindows& windows = Port<HomeWindows>::Get();
  if (cell.vorn && std::exchange(cell.vorn->Discovery, false)) {
    vornDetail = windows.OpenVornDetail(Owner(), cell.vorn, HomeWindows::VornView::NewCard);
    SoundManager::Play("gachaRarity" + std::to_string((cell.vorn->Rarity() + 1) / 2));
    engine::Clock::SetTimeScale(1);
    while (vornDetail) co_await engine::NextFrame();
    co_await engine::Seconds(vorn_open_durationtime / 2);
    engine::Clock::SetTimeScale(resultTimeScale);
  } else if (cell.armament && std::exchange(cell.armament->Discovery, false)) {
    SoundManager::Play("gachaRarity" + std::to_string(std::clamp(cell.armament->Rarity(), 1, 3)));
    engine::Clock::SetTimeScale(1);
    co_await engine::EndOf(windows.OpenArmamentDetail(cell.armament, true));
  }
}

void VornGetResultManager::ClearItem() {
  for (const Cell& cell : cells_) {
    if (cell.object) cell.object->SetActive(false);
  }
}

void VornGetResultManager::ClearItemVorn(int64_t id) {
  for (const Cell& cell : cells_) {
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
  if (!isFinish || !button || vornDetail) return;
  HomeWindows& windows = Port<HomeWindows>::Get();
  for (const Cell& cell : cells_) {
    if (cell.object != button->Owner().Parent()) continue;
    if (cell.vorn)
      vornDetail = windows.OpenVornDetail(Owner(), cell.vorn, HomeWindows::VornView::InBox);
    if (cell.armament) windows.OpenArmamentDetail(cell.armament, false).Subscribe();
  }
}

void VornGetResultManager::CloseDialog() {
  if (IsVornOpenAnimation()) return SetSkipTimeScale();
  SoundManager::PlayBGM("bgm_home");
  Owner().SetActive(false);
  for (const Cell& cell : std::exchange(cells_, {})) {
    if (cell.object) cell.object->Destroy();
  }
  HomeController& home = Port<HomeController>::Get();
  home.UpdateUserAllForce();
  home.StartCheckSpecialCutin();
}

void VornGetResultManager::CreateEffect(ObjectRef target, const std::string& effectName) {
  ResourceCache::Create(effectName).Subscribe([target](const ObjectRef& effect) {
    if (!target) return effect->Destroy();
    effect->SetParent(target.Get(), engine::Keep::LocalValues);
    Util::clearTransform(*effect);
    effect->SetActive(true);
  });
}

void VornGetResultManager::Register() {
  using C = VornGetResultManager;
  engine::Registry::Class<C, engine::Component>("VornGetResultManager")
      .ForScripts()
      .Field("scrollView", &C::scrollView)
      .Field("objectVorn11th", &C::objectVorn11th)
      .Field("resultItemPrefab", &C::resultItemPrefab)
      .Field("vorn_open_durationtime", &C::vorn_open_durationtime)
      .Field("isFinish", &C::isFinish)
      .Operation<&C::StartOpenVorn>("StartOpenVorn")
      .Operation<&C::IsVornOpenAnimation>("IsVornOpenAnimation")
      .Operation<&C::SetSkipTimeScale>("SetSkipTimeScale")
      .Operation<&C::ResetSkipTimeScale>("ResetSkipTimeScale")
      .Operation<&C::OpenItemDetail>("OpenItemDetail")
      .Operation<&C::CloseDialog>("CloseDialog")
      .Operation<&C::CreateEffect>("CreateEffect");
}
