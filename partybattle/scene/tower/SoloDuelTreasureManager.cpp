/*
 * Shows the treasure won in the tower and opens it. OnFrameStart takes the parameter and builds
 * the boxes hidden; OnFrameActivate then starts the routine that reveals them, counts the points
 * while the bonus lines come in, and turns the friends' boxes last. For each full hundred points a
 * light flies to the next own box, so the order of boxes matters: own ones first, by index. The
 * first press of the button opens everything and the next one closes the frame. Both long routines
 * hold an Impatience, which keeps taps from the button and uses them to hurry things along.
 */
#include "partybattle/scene/tower/SoloDuelTreasureManager.h"

#include <algorithm>
#include <cmath>

#include "account/MonsterVorn.h"
#include "engine/frame/Beats.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Tweens.h"
#include "engine/object/IfItIs.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Sprite.h"
#include "foundation/Configure.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/json/RegisterRecord.h"
#include "foundation/scene/Util.h"
#include "home/vorns/cells/VornButtonManager.h"
#include "masterdata/formats/StringManager.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/edition/pqSceneModifier.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "services/widgets/lists/PoolBehavior.h"

namespace {

// Indexes 0 to 7 are the player's own boxes and 8 to 10 the friend's. The split decides where a
// box stands and what makes it change.
constexpr int kOwnBoxes = 8;
constexpr int kFriendBoxes = 3;
// Filling the gauge once takes this many points and earns one light.
constexpr int kPointsOfBox = 100;
// At the plain time scale 350 points take 2.5 seconds.
constexpr float kPointsPerSecond = 140;
constexpr float kLineHeight = 45;
// Further lines come in at the last of these places, and the list moves up for them.
constexpr int kLinesInSight = 5;

// While it lives the screen is locked, and a tap makes everything ten times as fast. A routine
// holds it, so that the time scale is plain again however that ends.
class Impatience {
 public:
  Impatience() {
    const auto option = std::make_shared<WindowManager::LockScreenOption>();
    option->OnClick = [] { engine::Clock::SetTimeScale(10); };
    WindowManager::LockScreen(option);
  }
  // A copy would unlock the screen and reset the time scale a second time, while the first is
  // still in use.
  Impatience(const Impatience&) = delete;
  ~Impatience() {
    // The window manager may be gone before the routine ends. The time scale is global, so it is
    // reset either way.
    if (windows_) windows_->DoUnlockScreen();
    engine::Clock::SetTimeScale(1);
  }

 private:
  engine::Ref<WindowManager> windows_ = WindowManager::Instance();
};

void PlayClip(engine::SceneObject& object, std::string_view name) {
  if (auto* player = object.Get<engine::ClipPlayer>()) player->Play(name);
}

// A hidden object's clip stands still, so nobody must wait for it.
bool IsAtRest(const engine::Ref<engine::SceneObject>& object) {
  // A null object, or one without a player, counts as at rest too, so a wait on it ends at once.
  const auto* player = object && object->IsShown() ? object->Get<engine::ClipPlayer>() : nullptr;
  return !player || !player->IsPlaying();
}

template <class T>
T& Inner(engine::SceneObject& object, std::string_view name) {
  // The child is dereferenced straight away, so the object must contain one of that name and type.
  return *engine::Ref(Util::FindByName<T>(object, name));
}

engine::SceneObject& Take(PoolBehavior& pool, engine::SceneObject* parent) {
  engine::SceneObject& object = pool.Create();
  object.SetParent(parent, engine::Keep::LocalValues);
  object.SetActive(true);
  return object;
}

void ShowPrize(engine::SceneObject& box, const PresentCommand2& action) {
  const auto prize = action.ToPresentCommand()->GetDisplayInfo();
  if (!prize) return;
  parts::ShowIcon(Inner<engine::Sprite>(box, "Sprite(Reward)"), prize->spriteName);
  parts::ShowIcon(Inner<engine::Sprite>(box, "Sprite(VornBack)"), prize->backSpriteName);
  // A single piece shows no number; ten show "x10".
  Inner<engine::Label>(box, "Label(Number)")
      .SetText(prize->num > 1 ? "x" + std::to_string(prize->num) : "");
}

int ChanceOfBetterBox(const MonsterVorn& vorn) {
  // With the default settings a luck of 25 gives 30 + 12.5, shown as 42, and a luck of 200 gives
  // 130, cut to 100. The number is only for the label: whether a box changes is already settled in
  // its IsChange.
  const float chance = Configure::GetFloat("TreasureBase", 30) +
                       float(vorn.Luck) * Configure::GetFloat("TreasureLuck", 0.5f);
  return int(std::clamp(std::floor(chance), 0.0f, 100.0f));
}

// For developers, who open the frame by its address alone.
std::shared_ptr<SoloDuelTreasureManager::Param> SampleTreasure() {
  const auto sample = std::make_shared<SoloDuelTreasureManager::Param>();
  sample->Friend = std::make_shared<Master::FriendInfo>();
  for (const int card : {11001, 11002, 11003}) {
    sample->Friend->Vorns.push_back(MonsterVorn::FromCardId(card));
  }
  // The points add up to 600, which earns six lights, and the first six boxes below are the own
  // ones that change.
  for (const int points : {100, 50, 100, 100, 50, 50, 50, 50, 50}) {
    const std::string number = std::to_string(sample->Bonuses.size() + 1);
    sample->Bonuses.push_back({"トレジャーボーナス" + number, points});
  }
  sample->FeverPoint = 99999999;
  constexpr std::string_view kPlain = "icon_tresurebox";
  constexpr std::pair<std::string_view, std::string_view> kBoxes[] = {
      {"box_bronze", R"({"emerald":1})"},
      {"box_bronze", R"({"cards":[{"card_id":11001, "num":1}]})"},
      {"box_silver", R"({"cards":[{"card_id":12014, "num":1}]})"},
      {"box_bronze", R"({"stack_items":[{"id":1001, "num":1}]})"},
      {"box_silver", R"({"scale":10})"},
      {"box_gold", R"({"gold":10000})"},
      {kPlain, R"({"scale":100})"},
      {kPlain, R"({"scale":100})"},
      {"box_silver", R"({"cards":[{"card_id":15055, "num":1}]})"},
      {"box_bronze", R"({"cards":[{"card_id":16083, "num":1}]})"},
      {kPlain, R"({"scale":100})"}};
  for (const auto& [sprite, reward] : kBoxes) {
    // Every sprite but the plain one marks its box as changing.
    sample->Boxes.push_back({sprite != kPlain, std::string(sprite),
                             *MarloxLib::Qs::JsonUtil::Deserialize<PresentCommand2>(reward)});
  }
  return sample;
}

}  // namespace

void SoloDuelTreasureManager::OnAwake() { pqSceneModifier::LocalizeChildSprite(&Owner()); }

engine::Stream<engine::Unit> SoloDuelTreasureManager::OnFrameStart(
    std::shared_ptr<FrameOption> opt) {
  // Null if the option carries nothing or another type, and then the sample steps in.
  param = engine::IfItIs<Param>(opt->Param);
  if (!param) param = SampleTreasure();
  SetTreasurePoint(0);
  Redraw();
  // Boxes beyond the eleventh are left out. Creating them in rising order puts the own boxes at
  // the front of the list, where CountUp takes them from.
  const int count = std::min(int(param->Boxes.size()), kOwnBoxes + kFriendBoxes);
  for (int i = 0; i < count; ++i) CreateTreasureBox(i, param->Boxes[size_t(i)]);
  return engine::Done();
}

engine::Stream<engine::Unit> SoloDuelTreasureManager::OnFrameActivate() {
  scrollView->SetDepth(engine::Ref(Owner().Get<engine::Panel>())->Depth() + 10);
  // Nine bonuses make 405 high; five would make 225, so the minimum of 260 applies.
  scrollPanel->SetSize(scrollPanel->Width(),
                       std::max(int(param->Bonuses.size()) * int(kLineHeight), 260));
  StartRoutine(StartBonusAnimation());
  // The back key thus takes the same two steps as the button. OnDisable takes the entry off again.
  AndroidBackKeyManager::Push(Owner(), "OnNextClick");  // nobody leaves before the boxes are open
  return engine::Done();
}

void SoloDuelTreasureManager::OnDisable() { AndroidBackKeyManager::Pop(Owner()); }

void SoloDuelTreasureManager::SetTreasurePoint(int n) {
  treasurePointLabel->SetText(std::to_string(n));
  // A full box must read 100 and not 0, hence the step down and up around the remainder: 100 gives
  // 100, 101 gives 1, 250 gives 50. From 800 on the gauge stays full, while the label goes on
  // counting.
  const int inBox = n <= 0 ? 0 : (std::min(n, kOwnBoxes * kPointsOfBox) - 1) % kPointsOfBox + 1;
  treasurePointGuage->SetValue(float(inBox) / kPointsOfBox);
}

void SoloDuelTreasureManager::Redraw() {
  // The text depends on status alone, so Redraw must follow each change of it.
  lebelNext->SetText(StringManager::T(
      status == Status::WaitingForOpenBox ? "System:SOLE_DUEL_OPEN_TREASURE" : "System:CLOSE"));
}

engine::SceneObject* SoloDuelTreasureManager::MakeContainer(int idx) {
  const auto place = [&](PoolBehavior& pool, engine::Vector3 offset) {
    engine::SceneObject& container = Take(pool, treasurePanel.Get());
    // The pool's own position is the origin of its row, and the offset is counted from there.
    container.SetLocalPosition(pool.Owner().LocalPosition() + offset);
    return &container;
  };
  if (idx < kOwnBoxes) return place(*ownBoxContaner, parts::GridPlace(idx, 4, {120, 120}));

  // Without a friend, or without a vorn in that place, there is no container and so no box.
  const auto vorn = param->Friend ? param->Friend->VornAt(size_t(idx - kOwnBoxes)) : nullptr;
  if (!vorn) return nullptr;
  // Index 8 stands at the origin, 9 is 130 to the right and 10 is 260.
  engine::SceneObject* container = place(*friendBoxContaner, {float(idx - kOwnBoxes) * 130, 0, 0});
  Inner<VornButtonManager>(*container, "Button(Monster)").SetVorn(vorn);
  Inner<engine::Label>(*container, "Label(Luck)")
      .SetText(std::to_string(ChanceOfBetterBox(*vorn)) + "%");
  return container;
}

SoloDuelTreasureManager::BoxInfo SoloDuelTreasureManager::CreateTreasureBox(
    int idx, const TreasureBox& info) {
  engine::SceneObject* container = MakeContainer(idx);
  // Such a box is returned but not kept, so every entry in boxes has an object and the routines
  // need not check.
  if (!container) return {idx, info, nullptr};
  engine::SceneObject& box = treasureBoxBase->Create();
  box.name = "SoloDuelTreasureBox:" + std::to_string(idx);
  // Stays hidden until StartBonusAnimation reveals it, though its sprites and prize are filled in
  // now.
  box.SetActive(false);
  box.SetParent(container, engine::Keep::LocalValues);
  box.SetLocalPosition({});
  parts::ShowIcon(Inner<engine::Sprite>(box, "Sprite(BoxAfter)"), info.BoxSprite);
  parts::ShowIcon(Inner<engine::Sprite>(box, "Sprite(BoxBefore)"), "box_bag");
  ShowPrize(box, info.Action);
  return boxes.emplace_back(BoxInfo{idx, info, &box});
}

engine::SceneObject& SoloDuelTreasureManager::MakeLine(PoolBehavior& pool) {
  // Lines from either pool get the parent of bonusBase, so the fever line and the bonuses are
  // placed in the same coordinates.
  return Take(pool, bonusBase->Owner().Parent());
}

engine::SceneObject& SoloDuelTreasureManager::CreateFeverPoint() {
  engine::SceneObject& line = MakeLine(*feverPointBase);
  Inner<engine::Label>(line, "#Label(FeverPoint)").SetText(std::to_string(param->FeverPoint));
  return line;
}

engine::SceneObject& SoloDuelTreasureManager::CreateBonus(const TreasureBonus& bonus) {
  engine::SceneObject& line = MakeLine(*bonusBase);
  Inner<engine::Label>(line, "#Label(BonusName)").SetText(bonus.Name);
  Inner<engine::Label>(line, "#Label(BonusPoint)").SetText("+" + std::to_string(bonus.Point));
  return line;
}

engine::Routine SoloDuelTreasureManager::StartBonusAnimation() {
  // Locked from the first frame on, or a quick finger opens boxes that are not there yet.
  const Impatience impatience;
  co_await engine::Seconds(0.5f);
  SoundManager::PlaySE("newRoomEffect");
  // The routine pauses inside its loops, so it walks its own copy; a change to boxes meanwhile
  // cannot spoil the iteration. StartOpenAll does likewise.
  const std::vector<BoxInfo> all = boxes;
  for (const BoxInfo& box : all) {
    box.Obj->SetActive(true);
    co_await engine::NextBeat();
  }
  co_await engine::Seconds(0.3f);

  // The count and the lines run side by side, and the friend's boxes wait until both are through,
  // whichever takes longer.
  const engine::RoutineHandle counting = StartRoutine(CountUp());
  co_await StartRoutine(ShowLines());
  co_await counting;
  co_await engine::Seconds(0.5f);
  for (const BoxInfo& box : all) {
    // Own boxes are skipped because SendLight plays their change when a light arrives. The
    // friend's change one after another, and plain ones not at all.
    if (box.Index < kOwnBoxes || !box.Info.IsChange) continue;
    PlayClip(*box.Obj, "AnimationTreasureBoxChange");
    co_await engine::Until([&] { return IsAtRest(box.Obj); });
  }
}

// One light a beat; it goes on behind the last point until all that are due have been sent.
engine::Routine SoloDuelTreasureManager::CountUp() {
  const int total = TreasureBonus::Total(param->Bonuses);
  // The smallest limit wins: 350 points give 3 lights, and 1000 points give no more than 8. As due
  // never exceeds the full hundreds in total, the loop is sure to reach its end.
  const int due = std::min({total / kPointsOfBox, kOwnBoxes, int(boxes.size())});
  const float start = engine::Clock::Time();
  for (int shown = 0, lights = 0; shown < total || lights < due;) {
    co_await engine::NextFrame();
    // Worked out from the time passed and not added up by frame, so the frame rate does not alter
    // the speed. The limit makes the last value exactly total.
    shown = int(std::min<double>((engine::Clock::Time() - start) * kPointsPerSecond, total));
    SetTreasurePoint(shown);
    // Light 0 waits for 100 points and light 1 for 200. If one frame jumps from 90 to 310, three
    // lights are due but still leave on separate beats.
    if (engine::Beats::Passed() > 0 && lights < due && shown >= (lights + 1) * kPointsOfBox) {
      // Not awaited, so several lights may be in flight while the count goes on.
      StartRoutine(SendLight(boxes[size_t(lights++)].Obj));
    }
  }
}

engine::Routine SoloDuelTreasureManager::SendLight(Object box) {
  constexpr float kFlight = 0.2f;
  const Object light = &Take(*lightContainer, &treasurePointGuage->Owner());
  co_await engine::NextFrame();  // its clip begins
  co_await engine::Until([&] { return IsAtRest(light); });
  // The light hangs under the gauge and the box under its container, so only world positions are
  // common to both. This has to be set before the tween gets its target.
  light->GetOrAdd<engine::PositionTween>().worldSpace = true;
  engine::Tween::Begin<engine::PositionTween>(*light, kFlight, box->WorldPosition());
  // As long as the tween, so the light vanishes and the box changes just as they meet.
  co_await engine::Seconds(kFlight);
  light->Destroy();
  PlayClip(*box, "AnimationTreasureBoxChange");
}

// A line comes in outside the list, so that it is not clipped or scrolled on its way.
engine::Routine SoloDuelTreasureManager::ShowLines() {
  constexpr float kFirstLine = 14;
  int lines = 0;
  const auto place = [&](engine::SceneObject& line) {
    // The first five lines stand at 14, -31, -76, -121 and -166; every later one comes in at -166.
    const int slot = std::min(lines++, kLinesInSight - 1);
    line.SetLocalPosition({0, kFirstLine - float(slot) * kLineHeight, 0});
    return Object(&line);
  };
  const Object list = &scrollPanel->Owner();
  // The fever line goes into the list at once, without a wait, but takes up the first place.
  if (param->FeverPoint > 0) place(CreateFeverPoint())->SetParent(list.Get());

  for (const TreasureBonus& bonus : std::vector(param->Bonuses)) {
    const Object line = place(CreateBonus(bonus));
    // place has already counted this line, so the sixth is the first to raise the list, by one
    // line height.
    if (lines > kLinesInSight) {
      const engine::Vector3 raised = list->LocalPosition() + engine::Vector3{0, kLineHeight, 0};
      engine::Tween::Begin<engine::PositionTween>(*list, 0.12f, raised);
    }
    // Lasts as long as the raise, so that the next one starts from a settled position.
    co_await engine::Seconds(0.12f);
    co_await engine::Until([&] { return IsAtRest(line); });
    if (auto* entrance = line->Get<engine::ClipPlayer>()) entrance->SetEnabled(false);
    line->SetParent(list.Get());
    if (auto* view = scrollView->Owner().Get<engine::ScrollView>()) view->ContentChanged();
  }
}

engine::Routine SoloDuelTreasureManager::StartOpenAll() {
  const Impatience impatience;
  const std::vector<BoxInfo> all = boxes;
  for (const BoxInfo& box : all) {
    // Plain boxes open all together and share the pause below. The changed ones follow singly,
    // each waiting for the one before.
    if (!box.Info.IsChange) PlayClip(*box.Obj, "AnimationTreasureBoxOpen");
  }
  co_await engine::Seconds(1.5f);
  for (const BoxInfo& box : all) {
    if (!box.Info.IsChange) continue;
    PlayClip(*box.Obj, "AnimationTreasureBoxOpen");
    co_await engine::Until([&] { return IsAtRest(box.Obj); });
  }
}

void SoloDuelTreasureManager::OnNextClick() {
  SoundManager::PlaySE("button_on");
  // The exchange sets the new status and tests the old one in a single step: the first press
  // opens, any later one closes. Redraw then shows the closing text while the boxes are still
  // opening.
  if (std::exchange(status, Status::WaitingForClose) == Status::WaitingForOpenBox) {
    StartRoutine(StartOpenAll());
  } else {
    WindowManager::CloseModalFrame();
  }
  Redraw();
}

void SoloDuelTreasureManager::Register() {
  RegisterRecord<TreasureBonus>("TreasureBonus").Constructor<>();
  using C = SoloDuelTreasureManager;
  engine::Registry::Class<C, FrameWindowBase>("SoloDuelTreasureManager")
      .Fields<&C::bonusBase, &C::feverPointBase, &C::treasurePointGuage, &C::treasurePointLabel,
              &C::treasurePanel, &C::treasureBoxBase, &C::ownBoxContaner, &C::friendBoxContaner,
              &C::lightContainer, &C::lebelNext, &C::scrollView, &C::scrollPanel>()
      .Operations<&C::SetTreasurePoint, &C::Redraw, &C::OnNextClick>();
}
