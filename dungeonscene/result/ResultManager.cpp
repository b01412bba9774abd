/*
 * Plays what a cleared run has brought as one long routine. OnAwake finds the screen's elements
 * and copies the numbers out of ResultData; OnStartRoutine then awaits one step after another,
 * from the counts and the gauge to the cards, the announcements and the button that leads on. The
 * steps share flags that tell whether they are finished. A touch sets those flags and shows the
 * end state at once, while the long routine keeps running and passes quickly over what is already
 * done.
 */
#include "dungeonscene/result/ResultManager.h"

#include <algorithm>
#include <utility>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "dungeonscene/controller/Scenery.h"
#include "dungeonscene/hud/HomeWindows.h"
#include "dungeonscene/result/ResultData.h"
#include "dungeonscene/result/VornGetResultManager.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/screen/ScreenRoot.h"
#include "engine/stream/StreamWait.h"
#include "engine/system/Log.h"
#include "engine/system/Preferences.h"
#include "engine/ui/BoxCollider.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/ScrollView.h"
#include "foundation/Configure.h"
#include "foundation/ports/Port.h"
#include "foundation/ports/ScriptHooks.h"
#include "foundation/scene/SceneNames.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "scripting/host/ScriptMachine.h"
#include "services/device/LobiRecManager.h"
#include "services/dialogs/CommonDialog.h"
#include "services/dialogs/DialogShade.h"
#include "services/offers/PlacementManager.h"
#include "services/screens/DialogManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "startup/flow/SceneChanger.h"

namespace {

using Element = ResultManager::ObjectRef;

// Seconds that a count takes, however large its number is.
constexpr float countUpTime = 0.5f;
constexpr float levelUpTime = 2;  // for the whole gauge

// Reaches the tweens on the element itself, not those of its children. An empty reference is
// passed over, so callers need not test for one.
void EachTween(const Element& element, void (engine::Tween::*action)()) {
  if (!element) return;
  for (engine::Component* component : element->Components()) {
    if (auto* tween = dynamic_cast<engine::Tween*>(component)) (tween->*action)();
  }
}

// Returns the seconds that it takes.
float Appear(const Element& element) {
  EachTween(element, &engine::Tween::PlayForward);
  // All tweens of the element start, but the time comes from the first one found: a delay of 0.2
  // and a duration of 0.3 give 0.5. A longer second tween would not be waited for. Without a tween
  // the result is 0.
  const auto* first = element ? element->Get<engine::Tween>() : nullptr;
  return first ? first->delay + first->duration : 0;
}

void ShowNumber(const Element& label, int number) {
  const engine::Value value(number);
  if (label) parts::Part<engine::Label>(*label).SetText(CompositeFormat("{0:N0}", {&value, 1}));
}

// The top level is always full.
float ShareOfLevel(const ResultData::HomeLevel& level, int exp) {
  // The subtraction is done in 64 bits, so it cannot overflow. For a level from 100 to 300, 150
  // experience gives 50 / 200 = 0.25. A span of 0 or less counts as the top level and gives 1.
  const int64_t span = int64_t{level.NextExpTotal} - level.ExpTotal;
  return span > 0 ? std::clamp(float(int64_t{exp} - level.ExpTotal) / span, 0.0f, 1.0f) : 1;
}

std::string PlaceOfRun(int dungeonId) {
  const auto dungeon = StageDataManager::Instance()->dungeonDataDict.Find(dungeonId);
  // The dungeon holds its area weakly, so the area has to be locked before use. An unknown dungeon
  // and a missing area both end in an empty text.
  const auto area = dungeon ? dungeon->area.lock() : nullptr;
  if (!area) return {};
  return "〜 " + pqMasterDataPatch::pqNameOrBase(*area) + " 〜\n" +
         pqMasterDataPatch::DungeonName(*dungeon);
}

// For developers, with the setting "Result.Test".
void FillWithSamples(ResultData& result) {
  // The numbers agree with each other: 100 before, plus 10 and 5, makes 115 after.
  result.StackItemRewardNum = 10;
  result.StackItemDropNum = 5;
  result.StackItemBefore = 100;
  result.StackItemAfter = 115;
  result.AchievedMissions =
      std::make_shared<UserRecords::Mission>(UserRecords::Mission{100, 100, 100});
  result.Gold = result.Exp = 1000000;
  result.ItemGold = 100;
  result.Scale = 5;
  result.ExpBefore = result.ExpAfter = 1;
  // With an experience of 1 and levels that span 0 to 2, the gauge stands at one half both before
  // and after.
  result.HomeLevelHistory = {{.Level = 1, .NextExpTotal = 2}, {.Level = 4, .NextExpTotal = 2}};
  result.Vorns = {MonsterVorn::FromCardId(11001)};
  result.Armaments = {std::make_shared<Armament>(), std::make_shared<Armament>()};
  result.Armaments[0]->ArmId = result.Armaments[0]->SlotNum = 1;
  result.Armaments[0]->Discovery = true;
  result.Armaments[1]->ArmId = 11;
  result.Armaments[1]->SlotNum = 2;
}

bool IsRecordingPlay() {
  // The setting is asked first, so the recorder is not touched where recording is switched off.
  return Configure::GetBool("Lobi.Rec") && LobiRecManager::Instance().IsRecording();
}

}  // namespace

void ResultManager::OnAwake() {
  if (!CheckInstance()) return;
  // The order matters: TakeRecord writes into labels that FindElements has found, and it copies
  // from ResultData, which must hold the samples by then.
  FindElements();
  if (Configure::GetBool("Result.Test")) FillWithSamples(ResultData::Instance());
  TakeRecord();
  engine::Clock::SetTimeScale(1);
}

void ResultManager::FindElements() {
  // The pairs hold references to the members, so the assignment in the loop below fills the
  // members themselves although the table is const.
  const std::pair<std::string_view, ObjectRef&> elements[] = {
      {"00_Sprite(00_Header)", resultUIHeader},  {"01_Sprite(Result)", resultUIMessage},
      {"02_Container(Gold)", resultUIGold},      {"03_Container(Exp)", resultUIExp},
      {"03_Container(Gauge)", resultUIExpGauge}, {"04_Container(Vorn)", resultUIVorn},
      {"Button (Next)", resultUINextButton},     {"Button (SellAll)", resultUISellButton},
      {"Button (Upload)", resultUIUploadButton}, {"02_Sprite(Gold)", gold_.sprite},
      {"03_Sprite(Exp)", exp_.sprite},           {"04_Sprite(Vorn)", resultSpriteVorn},
      {"99_Sprite(BG)", resultSpriteBG},         {"00_Label(Result)", resultLabelMessage},
      {"02_Label(Gold)", gold_.label},           {"03_Label(Exp)", exp_.label},
      {"03_Label(HomeLv)", resultLabelLevel},
  };
  engine::SceneObject& screen = engine::Ref(Owner().GetInParents<engine::ScreenRoot>())->Owner();
  for (const auto& [name, element] : elements) {
    element = Util::FindByName(screen, name);
    // Puts the tweens back to their beginning, where they wait until Appear plays them.
    EachTween(element, &engine::Tween::Reset);
  }
  // This window is a registered field and not in the table above, so it needs its own reset.
  EachTween(windowAddItem, &engine::Tween::Reset);
}

void ResultManager::TakeRecord() {
  const ResultData& result = ResultData::Instance();
  gold_.after = std::max(result.Gold, 0);
  exp_.after = result.Exp;
  // The first entry is the level before the run and the last one the level reached, and each share
  // is measured within its own level. With levels 4, 5 and 6, beforeLevel is 4 and afterLevel 6.
  // An empty history leaves both at 0 with a full gauge, and then no level is raised.
  if (const auto& levels = result.HomeLevelHistory; !levels.empty()) {
    beforeLevel = levels.front().Level;
    afterLevel = levels.back().Level;
    beforeExpGauge = ShareOfLevel(levels.front(), result.ExpBefore);
    afterExpGauge = ShareOfLevel(levels.back(), result.ExpAfter);
  }
  labelItemGold->SetText(std::to_string(result.ItemGold) + "G");
  labelItemScale->SetText(StringManager::T("System:UNIT_SCALE", {result.Scale}));
  // The samples name no dungeon, so in a test the label keeps the text it has.
  if (resultLabelMessage && !Configure::GetBool("Result.Test")) {
    parts::Part<engine::Label>(*resultLabelMessage).SetText(PlaceOfRun(result.DungeonId));
  }
  // The scene opens with the state before the run; the routines later move it to the end values.
  ShowNumber(gold_.label, 0);
  ShowNumber(exp_.label, 0);
  ShowLevel(beforeLevel, beforeExpGauge);
}

void ResultManager::Begin() {
  SoundManager::StopSE("pinch");
  SoundManager::StopBGM();
  // The scripts' own update stops for this scene; OnFrame runs a hook for them instead.
  if (ScriptMachine* scripts = ScriptMachine::Instance()) scripts->StopUpdate();
  // Both buttons stay hidden until FinishUINextButton decides whether to show them.
  parts::Show(resultUIUploadButton, false);
  parts::Show(resultUISellButton, false);
  parts::Show(objRecording, IsRecordingPlay());
  if (IsRecordingPlay()) scenery::SetVolumes(scenery::kVolumeOfRecordings);
  if (SoundManager* sounds = SoundManager::Instance()) sounds->PreloadAsync(scenes::kResult);
  SoundManager::Play("clear_dungeon");
  Appear(resultSpriteBG);
}

engine::Routine ResultManager::OnStartRoutine() {
  Begin();
  co_await engine::Seconds(1);
  // The automatic play of developers asks to leave at once. This routine does not end here but
  // goes on while the scene is being left.
  if (Configure::GetBool("Dev") && engine::Preferences::GetInt("dev_autoplay_mode") == 2)
    NextScene();

  co_await StartRoutine(CountUp(gold_));
  Appear(windowAddItem);
  co_await StartRoutine(CountUp(exp_));
  // After a touch the gauge is already finished, so nothing may start to fill it again.
  if (!finishExpGauge && !Configure::GetBool("Result.Test")) {
    // The handle is kept so that FinishGauge can stop the routine from a touch while this one
    // waits for it.
    raising_ = StartRoutine(RaiseLevels());
    co_await raising_;
  }
  // Runs after a touch as well, which does no harm since it sets the same end state again. In a
  // test it is what brings the gauge to its end.
  FinishGauge();

  // The local pointer shares ownership, so the reward lives on while its window is awaited.
  if (const auto reward = ResultData::Instance().DungeonClearPresentAction) {
    const auto shown =
        Port<HomeWindows>::Get().ShowReward(StringManager::T("System:CLEAR_REWARD"), *reward);
    co_await engine::FirstOf(shown);
  }
  co_await StartRoutine(OpenCards());
  co_await StartRoutine(Announce());
  // A touch may have shown the button long before; then it must not appear a second time.
  if (!finishNextButton) co_await StartRoutine(ShowNextButton());
}

engine::Routine ResultManager::CountUp(Count& count) {
  // A count that a touch has finished is passed over before its sound starts.
  if (count.isFinished) co_return;
  SoundManager::Play("resultNumber");
  co_await engine::Seconds(Appear(count.sprite));
  const float start = engine::Clock::Time();
  // The flag is read again in each frame, as a touch may finish the count while this routine
  // waits.
  for (float time = 0; !count.isFinished && time <= countUpTime;
       time = engine::Clock::Time() - start) {
    // With 1000 as the goal, 0.25 of 0.5 seconds shows 500. The product is taken as a double
    // because an int could overflow.
    ShowNumber(count.label, int(double(count.after) * time / countUpTime));
    co_await engine::NextFrame();
  }
  // The last frame seldom falls exactly on the end of the time, so the exact number is set here.
  FinishCount(count);
  SoundManager::Stop("resultNumber");
}

void ResultManager::FinishCount(Count& count) {
  // May run twice for the same count, from the touch and then from the waiting routine, with the
  // same outcome.
  EachTween(count.sprite, &engine::Tween::Finish);
  ShowNumber(count.label, count.after);
  count.isFinished = true;
}

engine::Routine ResultManager::RaiseLevels() {
  const auto& history = ResultData::Instance().HomeLevelHistory;
  // From level 4 at 0.3 to level 6 at 0.5, the gauge runs from 0.3 to 1, then from 0 to 1, then
  // from 0 to 0.5. Without a new level the loop is passed over and it runs straight from the old
  // share to the new one.
  float share = beforeExpGauge;
  for (int level = beforeLevel + 1; level <= afterLevel; ++level) {
    // The exchange hands out the starting share once; later levels start at 0. The gauge fills
    // while the dialog of the level before may still be open.
    filling_ = StartRoutine(FillGauge(std::exchange(share, 0), 1));
    co_await filling_;
    ShowNumber(resultLabelLevel, level);
    EachTween(resultLabelLevel, &engine::Tween::Restart);
    while (effectLevelUp) co_await engine::NextFrame();
    // Entry 0 is the level before the run, so a rise from 4 to 5 reads entry 1. If the history has
    // fewer entries than there are levels, the gauge still rises but no dialog comes. The wait
    // above keeps two dialogs from overlapping.
    if (const size_t step = level - beforeLevel; step < history.size()) {
      makeEffectLevelUp(level - 1, level, history[step].StaminaMax, history[step].CostMax);
    }
  }
  filling_ = StartRoutine(FillGauge(share, afterExpGauge));
  co_await filling_;
  while (effectLevelUp) co_await engine::NextFrame();
}

engine::Routine ResultManager::FillGauge(float from, float to) {
  auto& gauge = parts::Part<engine::ProgressBar>(*resultUIExpGauge);
  // The speed is the same for any distance: from 0.25 to 0.75 takes one second. If the start is
  // not below the goal, no frame is spent.
  for (float share = from; share < to; share += engine::Clock::DeltaTime() / levelUpTime) {
    gauge.SetValue(share);
    co_await engine::NextFrame();
  }
  // The steps rarely meet the goal exactly, so it is set at the end.
  gauge.SetValue(to);
}

void ResultManager::ShowLevel(int level, float share) {
  ShowNumber(resultLabelLevel, level);
  parts::Part<engine::ProgressBar>(*resultUIExpGauge).SetValue(share);
}

void ResultManager::FinishGauge() {
  // The outer routine is stopped first: it waits for filling_ and would otherwise go on to the
  // next level.
  raising_.Stop();
  filling_.Stop();
  // The dialog goes at once, and with it the reference on which RaiseLevels waits.
  if (effectLevelUp) effectLevelUp->DestroyNow();
  ShowLevel(afterLevel, afterExpGauge);
  finishExpGauge = true;
}

VornGetResultManager& ResultManager::Cards() const {
  return parts::Part<VornGetResultManager>(*DialogGacha10Result);
}

engine::Routine ResultManager::OpenCards() {
  // If a touch has already dealt the cards, there is no picture to wait for.
  if (!finishVorn) co_await engine::Seconds(Appear(resultSpriteVorn));
  // Set after the wait, so a touch can still jump ahead until this point. From here on it just
  // hurries the opening.
  alreadySkip = true;
  DealCards();
  while (Cards().IsBusy()) co_await engine::NextFrame();
  // Ends the haste that a touch may have caused, so that the announcements do not rush by.
  Cards().ResetSkipTimeScale();
}

void ResultManager::DealCards() {
  // Both the touch and the sequence come here; whoever is first deals the cards, and the other
  // finds the flag set.
  if (std::exchange(finishVorn, true)) return;
  const ResultData& result = ResultData::Instance();
  // One index runs through both lists and is also the order of opening: three vorns and two
  // armaments fill the cells 0 to 2 and 3 to 4.
  int index = 0;
  for (const auto& vorn : result.Vorns)
    Cards().MakeResultItem(index++, vorn, nullptr, false, false);
  for (const auto& arm : result.Armaments)
    Cards().MakeResultItem(index++, nullptr, arm, false, false);
  Cards().StartOpenVorn();
  parts::Show(Util::UIFindName("04_Label(NoVornMessage)"), index == 0);
}

// Behind a card's details, a question or what answers it nobody would see a notice.
engine::Routine ResultManager::AwaitSight() {
  const auto isInSight = [this] {
    return !CommonDialog::IsShown() && !DialogManager::HasDialog() && !selling_.IsRunning();
  };
  // Tested again after the pause, for another dialog may have opened in that half second. If
  // nothing is in the way at first, there is no pause at all.
  while (!isInSight()) {
    co_await engine::Until(isInSight);
    co_await engine::Seconds(0.5f);
  }
}

engine::Routine ResultManager::Announce() {
  const ResultData& result = ResultData::Instance();
  // What is due is settled here, before the first wait. The makers return their panel, or an empty
  // reference when there is nothing to show.
  const struct {
    bool isDue;
    float pause;
    ObjectRef (ResultManager::*make)();
  } panels[] = {
      {result.StackItemRewardNum > 0, 1, &ResultManager::makeStackItemReward},
      {result.AchievedMissions && result.AchievedMissions->DungeonId > 0, 0.5f,
       &ResultManager::makeMissionReward},
      {!result.OtherItems.empty(), 0.5f, &ResultManager::makeOtherStackItem},
  };
  // Not part of the table because its maker returns no panel; the fixed pause takes the place of
  // waiting for it to close.
  if (result.RewardEmerald > 0) {
    co_await StartRoutine(AwaitSight());
    makeEmeraldReward();
    co_await engine::Seconds(2.5f);
  }
  for (const auto& entry : panels) {
    if (!entry.isDue) continue;
    ObjectRef panel;
    {  // Not before: whoever taps a panel away would long look at a dark screen.
      const DialogShade::NextAwaited next;
      co_await engine::Seconds(entry.pause);
      co_await StartRoutine(AwaitSight());
      panel = (this->*entry.make)();
    }
    // A panel has at least 2.5 seconds, and the next one waits until this one is gone or inactive.
    // A maker that returned nothing costs no time here.
    if (panel) co_await engine::Seconds(2.5f);
    while (panel && panel->IsActive()) co_await engine::NextFrame();
  }
}

engine::Routine ResultManager::ShowNextButton() {
  // The collider is switched on before the animation, the button itself after it, in
  // FinishUINextButton.
  parts::Part<engine::BoxCollider>(*resultUINextButton).SetEnabled(true);
  co_await engine::Seconds(Appear(resultUINextButton));
  FinishUINextButton();
}

void ResultManager::FinishUINextButton() {
  // Reached from a touch or from the end of the sequence; the flag keeps the sequence from showing
  // the button again.
  finishNextButton = true;
  parts::Part<engine::Button>(*resultUINextButton).SetEnabled(true);
  ShowSellButton();
  // This has to be asked before the capture stops, since the answer depends on a recording that
  // still runs. Upload is offered just when there was one.
  if (!IsRecordingPlay()) return;
  parts::Show(objRecording, false);
  LobiRecManager::Instance().StopCapturing();
  parts::Show(resultUIUploadButton, true);
}

void ResultManager::SkipTouch() {
  // The first touch before the cards jumps to the end. Later ones, and those after OpenCards has
  // begun, at most speed up the opening.
  if (std::exchange(alreadySkip, true)) {
    if (Cards().IsVornOpenAnimation()) Cards().SetSkipTimeScale();
    return;
  }
  for (const ObjectRef& element :
       {resultUIHeader, resultUIMessage, resultUIGold, resultUIExp, resultUIVorn, resultSpriteVorn,
        resultUINextButton, windowAddItem}) {
    EachTween(element, &engine::Tween::Finish);
  }
  // The flags set from here on let the waiting sequence catch up: a touch during the gold makes
  // the experience count return at once and the gauge and the cards' picture be left out.
  FinishCount(gold_);
  FinishCount(exp_);
  FinishGauge();
  DealCards();
  parts::Part<engine::ScrollView>(*Cards().scrollView).RestrictWithinBounds(true, false, true);
  parts::Part<engine::BoxCollider>(*resultUINextButton).SetEnabled(true);
  FinishUINextButton();
}

void ResultManager::OnFrame() { Port<ScriptHooks>::Get().ExecuteSafe("Hooks.UpdateInResultScene"); }

void ResultManager::NextScene() {
  // A scene change that is asked for while the last one still runs would be dropped.
  if (isLeaving_ || selling_.IsRunning() ||
      SceneChanger::Instance()->State() != SceneChangerState::NONE)
    return;
  // Set before the offers are shown, because the scene changes only after they have answered; a
  // second tap in between is ignored.
  isLeaving_ = true;
  SoundManager::PlaySE("button_on");
  engine::Log::Write("NextScene");
  // The answer of the offers is not looked at: home follows in either case. The time scale is
  // reset first, as the cards may still be running faster.
  PlacementManager::Show(ResultData::Instance().PlacementNames, [](bool) {
    engine::Clock::SetTimeScale(1);
    const auto option = std::make_shared<SceneChangerOption>();
    option->NoEyeCatch = true;
    SceneChanger::Instance()->ChangeScene(scenes::kHome, option).Subscribe();
  });
}

void ResultManager::NextUpload() {
  SoundManager::PlaySE("button_on");
  LobiRecManager::Instance().Upload();
}

void ResultManager::Register() {
  using C = ResultManager;
  // The steps of the sequence stay private and unregistered, so scripts can skip, leave, upload or
  // sell but not start a single step.
  engine::Registry::Class<C, engine::Component>("ResultManager")
      .ForScripts()
      .Fields<&C::levelUpObject, &C::windowAddItem, &C::labelItemGold, &C::labelItemScale,
              &C::DialogGacha10Result, &C::objRecording>()
      .Operations<&C::GetInstance, &C::NextScene, &C::SkipTouch, &C::makeEffectLevelUp,
                  &C::NextUpload, &C::OnSellAllButton, &C::SellItemWithConfirm>();
}
