/*
 * Plays the end of a duel or a tower battle as one chain of routines. SetResult or
 * SetResultSoloDuel fills the fields and calls Open, which clears what an earlier showing left and
 * starts DispResultMainGauge. That routine awaits its steps in turn: the gauge, a panel for a
 * changed grade, the league windows, the plates of the vorns, the buttons and the reward.
 * SetEvents and SetRewards have to come before, since ShowLeague takes both lists and leaves them
 * empty. A tap sets isHurried_, which shortens the pauses but leaves the counting gauge and open
 * windows alone.
 */
#include "partybattle/scene/result/PVPResultDialogManager.h"

#include <algorithm>
#include <cmath>

#include "account/PvpLeagueRanking.h"
#include "account/dialogs/DialogPvpEventsManager.h"
#include "account/dialogs/DialogRewardManager.h"
#include "dungeonscene/controller/RunAccess.h"
#include "dungeonscene/hud/Parts.h"
#include "engine/frame/Callback.h"
#include "engine/frame/Schedule.h"
#include "engine/layout/Copy.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/resource/Resources.h"
#include "engine/stream/StreamWait.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "foundation/locale/pqLocalization.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "masterdata/tables/meta/PvpGrade.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/records/PVPManagerParam.h"
#include "partybattle/scene/result/UIProgressBarAnimation.h"
#include "services/dialogs/DialogShade.h"
#include "services/dialogs/GeneralDialogManager.h"
#include "services/screens/WindowManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

PVPManager& BattleScene() { return *engine::Ref(PVPManager::GetPVPInstance()); }

std::string GradeName(int grade) {
  return pqMasterDataPatch::pqNameOrBase(*Master::PvpGrade::At(grade));
}

// The area is held weakly. If it is gone, the message stays empty, without even the name of the
// dungeon.
std::string TowerName(int dungeonId) {
  const auto area = run::Dungeon(dungeonId).area.lock();
  if (!area) return {};
  return "〜 " + pqMasterDataPatch::pqNameOrBase(*area) + " 〜\n" + run::DungeonName(dungeonId);
}

// Ends when the player has closed it.
template <class Window, class Record>
engine::Routine ShowWindow(std::string name, void (Window::*fill)(std::shared_ptr<Record>),
                           std::shared_ptr<Record> record) {
  co_await engine::Seconds(0.2f);
  // The stream may end without a window, and value_or then makes the window null instead of
  // throwing.
  const auto opened = co_await engine::FirstOf(WindowManager::ShowModal(name));
  const PVPResultDialogManager::ObjectRef window = opened.value_or(nullptr);
  // The member pointer lets one routine serve both the league and the reward window. A window
  // without the expected component is not filled, but is still waited for.
  if (auto* dialog = parts::Find<Window>(window)) (dialog->*fill)(record);
  while (parts::IsOpen(window)) co_await engine::NextFrame();
}

// Puts the plate at the old figures and queues the way to the new ones. Without a new level that
// is one step. With one it is up to three: the old bar runs full, the cheer appears, and the new
// level counts from 0. Several levels at once still get one cheer, and the level label goes
// straight to the last of them.
void ShowExperience(engine::SceneObject& plate, const MonsterVorn& before, const MonsterVorn& after,
                    float wait) {
  auto* label = parts::Find<engine::Label>(plate, "ExpGauge/Label(exp)");
  auto* bar = parts::Find<engine::ProgressBar>(plate, "ExpGauge");
  if (!label || !bar) return;
  // A vorn that was already at its highest level can gain nothing, so the bar stands full and no
  // steps are queued.
  if (before.Level >= before.MaxLevel) {
    label->SetText(StringManager::T("System:VORN_EXP_MAX"));
    return bar->SetValue(1);
  }
  // Exp is a running total, and the bar needs the part within the level. With Exp 130 in a level
  // that goes from 100 to 250, had is 30 and span 150, shown as "30/150".
  const int had = before.Exp - before.ExpCurLevel, span = before.ExpNextLevel - before.ExpCurLevel;
  const int has = after.Exp - after.ExpCurLevel, newSpan = after.ExpNextLevel - after.ExpCurLevel;
  // Drawn now, because the animation first waits and does not draw its first step before counting.
  bar->SetValue(parts::Share(float(had), float(span)));
  label->SetText(std::to_string(had) + "/" + std::to_string(span));

  auto* animation = bar->Owner().Get<UIProgressBarAnimation>();
  if (!animation) return;
  animation->SetLabelLevel(parts::Find<engine::Label>(plate, "Sprite(Level)/Label(Level)"));
  animation->SetLabelValue(label);
  const bool hasRisen = after.Level != before.Level;
  if (hasRisen) animation->AddAnimation({had, span, before.Level, span, {}});
  // A copy is shown, so the model in the plate stays as it was. Without a model this step is left
  // out and the bar goes straight on to the new level.
  if (const auto* model = hasRisen ? plate.Find("ExpGauge/Label(Levelup)") : nullptr) {
    engine::SceneObject& cheer = engine::Copy(*model, model->Parent());
    cheer.SetLocalPosition({});
    cheer.SetLocalScale({1, 0, 1});
    animation->AddAnimation({.obj_anim = &cheer});
  }
  // In the highest level only the level is given. The threshold stays 0, which
  // UIProgressBarAnimation draws as a full bar with the text for the maximum, and from equals to,
  // so nothing is counted.
  animation->AddAnimation(after.Level >= after.MaxLevel
                              ? UIProgressBarAnimation::barAnimation{.level = after.Level}
                              : UIProgressBarAnimation::barAnimation{
                                    hasRisen ? 0 : had, has, after.Level, newSpan, {}});
  animation->StartAnimation(wait);
}

}  // namespace

void PVPResultDialogManager::SetEvents(Records<PvpLeagueRanking> events) {
  // Null records go here, so ShowLeague can rely on empty() and front() without looking at each
  // one.
  std::erase(events, nullptr);
  pvp_events = std::move(events);
}

void PVPResultDialogManager::SetRewards(Records<UserRecords::Present> rewards) {
  std::erase(rewards, nullptr);
  pvp_rewards = std::move(rewards);
}

// Draws the old grade and the old points; RunGauge later moves them to the new ones. The segments
// have to be ready before Open, which starts the routine that reads them.
void PVPResultDialogManager::SetResult(bool is_win) {
  const PVPManager& scene = BattleScene();
  battle_name = scene.GetBattleName();
  old_grade = scene.GetOldGrade();
  old_point = scene.GetOldPoint();
  new_grade = scene.GetNewGrade();
  new_point = scene.GetNewPoint();
  segments_ = GradeGauge::Segments(old_grade, old_point, new_grade, new_point);
  parts::SetText(labelRankText, GradeName(old_grade));
  parts::SetText(labelOutcome, scene.DescribeOutcome());
  DrawGauge(old_point, old_grade);
  Open(
      is_win, false,
      StringManager::T(is_win ? "System:PVP_RESULT_WIN" : "System:PVP_RESULT_LOSE", {battle_name}));
}

// Sets neither segments nor grades. On a dialog that never had SetResult they are empty and 0, so
// RunGauge ends at once without a panel.
void PVPResultDialogManager::SetResultSoloDuel(bool is_win, bool is_drawal) {
  battle_name = StringManager::T("System:SOLO_DUEL_RESULT_TITLE");
  Open(is_win, is_drawal, TowerName(BattleScene().pvpparam().Tower().DungeonId));
}

void PVPResultDialogManager::Open(bool is_win, bool is_drawal, const std::string& message) {
  Reset();
  isWon_ = is_win;
  // A tap belongs to one showing. Left set, it would cut all pauses of the next one as well.
  isHurried_ = false;
  parts::Show(dialogReward, false);
  parts::Show(objWin, is_win);
  parts::Show(objConfetti, is_win);
  // Exactly one of the three outcomes is shown. A win goes before a drawal if both flags are set.
  parts::Show(objLose, !is_win && !is_drawal);
  parts::Show(objDrawal, !is_win && is_drawal);
  parts::SetText(labelMessage, message);
  Owner().SetActive(true);
  StartRoutine(DispResultMainGauge(0.5f));
}

void PVPResultDialogManager::Reset() {
  if (auto* notice = parts::Find<GeneralDialogManager>(dialogReward)) notice->OnCheckAndClose();
  Owner().SetActive(false);
  // The exchange empties the list before the plates are removed, so the next showing begins
  // without them. is_disp_reward is deliberately not touched in Reset, as it has to outlast a
  // replay.
  for (ObjectRef plate : std::exchange(vornPlates, {})) parts::Remove(plate);
}

// --- one after the other ---

engine::Routine PVPResultDialogManager::Pause(float seconds) {
  // Looks at the clock in each frame instead of sleeping through, so that a tap ends the wait with
  // the next frame. After the tap, the later pauses of this showing end at once too.
  const float end = engine::Clock::Time() + seconds;
  while (!isHurried_ && engine::Clock::Time() < end) co_await engine::NextFrame();
}

// Each step is a routine of its own, so that the buttons come whatever fails.
engine::Routine PVPResultDialogManager::DispResultMainGauge(float wait) {
  parts::Show(buttonsNext, false);
  co_await StartRoutine(Pause(wait));
  co_await StartRoutine(RunGauge());
  co_await StartRoutine(ShowLeague());
  co_await StartRoutine(Pause(0.5f));
  // This is a plain call and not a routine, so it gets a guard of its own against ending the chain
  // before the buttons.
  engine::Guarded("dispVornIconList", &Owner(), [this] { dispVornIconList(); });
  co_await StartRoutine(Pause(1.2f));
  BattleScene().StopPlayRecording();
  co_await StartRoutine(Pause(1));
  parts::Show(buttonsNext, true);
  // A tower run has no replay button.
  if (buttonsNext) parts::Show(*buttonsNext, "Button (Replay)", !BattleScene().IsSoloDuelMode());
  ShowReward();
}

// Counts the points through the segments, then shows the panel if the grade has changed. The start
// time is taken once: the first segment with a way to go uses up the half second, and those after
// it are drawn at their end one frame later.
engine::Routine PVPResultDialogManager::RunGauge() {
  constexpr float kSeconds = 0.5f;  // for all segments together
  const float start = engine::Clock::Time();
  // Walks over a copy, because SetResult may replace segments_ while this routine waits for a
  // frame.
  for (const GradeGauge::Segment segment : std::vector(segments_)) {
    for (int now_point = segment.fromPoint; now_point != segment.toPoint;) {
      co_await engine::NextFrame();
      // The cap at 1 makes the last value land exactly on toPoint, which is what ends the loop.
      // Halfway from 80 to 100 gives 90; halfway from 50 down to 45 gives 48, as -2.5 is cut to
      // -2.
      const double done = std::min(1.0f, (engine::Clock::Time() - start) / kSeconds);
      const double way = double(segment.toPoint) - segment.fromPoint;
      now_point = int(segment.fromPoint + std::trunc(done * way));
      DrawGauge(now_point, segment.nowGrade);
    }
    // Needed for a segment that starts where it ends, since the loop above does not run for it.
    DrawGauge(segment.toPoint, segment.nowGrade);
  }
  if (old_grade == new_grade) co_return;
  // A greater number is the higher grade. The label changes only now, so the old name stands while
  // the points run.
  const ObjectRef panel = old_grade < new_grade ? ShowRankUp() : ShowRankDown();
  parts::SetText(labelRankText, GradeName(new_grade));
  while (parts::IsOpen(panel)) co_await engine::NextFrame();
  // The panel hangs outside this dialog, so Reset does not remove it and it has to be destroyed
  // here.
  if (panel) panel->Destroy();
}

void PVPResultDialogManager::DrawGauge(int point, int grade) {
  parts::SetText(labelRankPoint, GradeGauge::Text(point, grade));
  if (barPointPlus) barPointPlus->SetValue(GradeGauge::Cover(point, grade));
}

// Not again after a replay: it would look like a second prize.
engine::Routine PVPResultDialogManager::ShowLeague() {
  // Both lists are taken before the first wait, and the locals keep the records alive while their
  // windows are open.
  const Records<PvpLeagueRanking> events = std::exchange(pvp_events, {});
  const Records<UserRecords::Present> rewards = std::exchange(pvp_rewards, {});
  if (events.empty() && rewards.empty()) co_return;
  // Nothing reads this object. It counts by its lifetime, which spans all the windows up to the
  // end of the routine.
  const DialogShade::NextAwaited next;
  for (const std::shared_ptr<PvpLeagueRanking>& event : events) {
    // Each window is awaited, so the next one opens only after the player has closed this one.
    co_await StartRoutine(ShowWindow("Panel(PVPResult)", &DialogPvpEventsManager::SetEvent, event));
  }
  if (rewards.empty()) co_return;
  co_await StartRoutine(
      ShowWindow("PvpResultReward", &DialogRewardManager::SetReward, rewards.front()));
}

// --- a new grade ---

PVPResultDialogManager::ObjectRef PVPResultDialogManager::ShowGradePanel(
    const std::string& resource, const std::string& code) {
  const ObjectRef model = engine::Resources::Load<engine::SceneObject>(resource);
  // Two levels above the dialog, so the panel is no child of it.
  const ObjectRef screen = ObjectRef(Owner().Parent())->Parent();
  engine::SceneObject& panel = parts::Place(*model, *screen, {}, parts::kPlainSize);
  parts::SetText(panel, "Container/Container(Text)/Label(Text)",
                 StringManager::T(code, {GradeName(new_grade)}));
  return &panel;
}

PVPResultDialogManager::ObjectRef PVPResultDialogManager::ShowRankUp() {
  const ObjectRef panel = ShowGradePanel("Result/Panel(PVPRankUp)", "System:PVP_RANKUP");
  const Master::PvpGrade& grade = *Master::PvpGrade::At(new_grade);
  // Not after a replay: it would look like a second prize.
  const bool isPaid = !is_disp_reward && !BattleScene().IsReplayMode();
  // is_disp_reward is still false in the first showing, because ShowReward sets it only at the end
  // of the chain. The container also needs a first promotion.
  parts::Show(*panel, "Container/Container(Reward)",
              isPaid && BattleScene().pvpparam().Duel().Data.IsFirstPromote);
  parts::SetText(
      *panel, "Container/Container(Reward)/Label(RewardText)",
      pqMasterDataPatch::FilledTextIn(
          grade, pqLocalization::CurrentLocaleInfo().RewardDescTableField, grade.RewardDesc));
  SoundManager::PlaySE("playerLevelup");
  SoundManager::PlaySEdeley("yousei_32_rankup", 2);
  return panel;
}

PVPResultDialogManager::ObjectRef PVPResultDialogManager::ShowRankDown() {
  SoundManager::PlaySEdeley("yousei_37_rankdown", 1);
  return ShowGradePanel("Result/Panel(PVPRankDown)", "System:PVP_RANKDOWN");
}

// --- the vorns, and the reward ---

void PVPResultDialogManager::dispVornIconList() {
  // The place counts members without a vorn too, so each plate keeps the position of its member.
  // If the second of three has none, the plates stand at 0 and -180.
  int place = 0;
  for (const RoguePVP::Character* member : BattleScene().pvpengine().characters->FindInParty(1)) {
    if (member->vorn && vornPlateBase) AddPlate(place, member->vorn->Id);
    ++place;
  }
}

void PVPResultDialogManager::AddPlate(int place, int64_t vornId) {
  const PVPManager& scene = BattleScene();
  const auto before = scene.GetOldVorn(vornId), after = scene.GetNewVorn(vornId);
  // Both states are needed to show a change. Without one of them there is no plate, and its place
  // stays free.
  if (!before || !after) return;
  // The plates come in one after the other: the third fades in after 0.2 seconds and starts its
  // gauge after 0.7.
  const float delay = 0.1f * float(place);
  engine::SceneObject& plate = parts::Place(*vornPlateBase, *vornPlateBase->Parent(),
                                            {0, -90 * float(place), 0}, parts::kPlainSize);
  vornPlates.push_back(&plate);
  if (auto* fade = plate.Get<engine::AlphaTween>()) {
    fade->delay = delay;
    fade->Restart();
  }
  // Name, medal and level are those from before the battle. ShowExperience brings the level and
  // the bar up to the new state.
  Hud::ShowVorn(parts::Part<engine::Sprite>(plate, "Sprite(Base)/VornMedal"),
                parts::Part<engine::Sprite>(plate, "Sprite(Base)/VornMedal/Sprite(Back)"), *before);
  parts::SetText(plate, "Label(Name)", before->Name());
  parts::SetText(plate, "Sprite(Level)/Label(Level)", std::to_string(before->Level));
  ShowExperience(plate, *before, *after, 0.5f + delay);

  // The mode is tested before Duel() is asked, so in the tower the record of a duel is not read
  // here.
  const bool hasWonDuel = isWon_ && !scene.IsSoloDuelMode() && scene.pvpparam().Duel().Winner == 0;
  if (!hasWonDuel || vornId != scene.mvp_vorn_id) return;
  // Kept in a field because DispMVP takes no argument. The plate may lack the label, which DispMVP
  // tests.
  objMVPLabel = plate.Find("Sprite(Base)/VornMedal/Label(MVP)");
  engine::Schedule::Call(plate, 0.5f, [this] { DispMVP(); });
}

void PVPResultDialogManager::DispMVP() {
  if (!objMVPLabel) return;
  SoundManager::PlaySE("criticalHit");
  objMVPLabel->SetActive(true);
}

void PVPResultDialogManager::ShowReward() {
  const auto reward = BattleScene().BattleReward;
  auto* notice = parts::Find<GeneralDialogManager>(dialogReward);
  // The flag is set whatever else is missing, so a second showing ends here, and ShowRankUp hides
  // its reward by the same flag.
  if (std::exchange(is_disp_reward, true) || !reward || !notice) return;
  const std::string description = reward->ToDescriptionString(true);
  if (description.empty()) return;
  parts::SetText(labelRewardText, StringManager::T("System:PVP_RESULT_GET_ITEM", {description}));
  notice->OnOpen();
  SoundManager::PlaySE("getCoin");
}

void PVPResultDialogManager::Register() {
  using C = PVPResultDialogManager;
  engine::Registry::Class<C, engine::Component>("PVPResultDialogManager")
      .Fields<&C::labelWinLose, &C::labelMessage, &C::labelOutcome, &C::labelRankText,
              &C::labelRankPoint, &C::barPointPlus, &C::barPointMinus, &C::vornPlateBase,
              &C::dialogReward, &C::labelRewardText, &C::objWin, &C::objLose, &C::objDrawal,
              &C::objConfetti, &C::buttonsNext>()
      .Operations<&C::OnSkip, &C::DispMVP>();
}
