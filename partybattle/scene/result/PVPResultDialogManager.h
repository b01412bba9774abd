#pragma once

// This folder has the end of a party battle, and the ways on from there.
//
// PVPResultDialogManager is the result of a duel, or of a run through the tower. It shows one thing
// after the other: the points on the bar of the grade, a new grade, the league, what each vorn has
// learnt, the reward, and at last its buttons. It changes nothing of the account.

#include <string>
#include <vector>

#include "account/Records.h"
#include "account/UserRecords.h"
#include "engine/frame/Routine.h"
#include "engine/object/SceneObject.h"
#include "partybattle/scene/result/GradeGauge.h"

namespace engine {
class Label;
class ProgressBar;
}  // namespace engine
struct PvpLeagueRanking;

class PVPResultDialogManager : public engine::Component {
 public:
  using ObjectRef = engine::Ref<engine::SceneObject>;

  // --- set in the layout; what it lacks is not shown ---
  engine::Ref<engine::Label> labelMessage, labelOutcome, labelRankText, labelRankPoint,
      labelRewardText;
  engine::Ref<engine::ProgressBar> barPointPlus;  // covers what is still to be won
  ObjectRef vornPlateBase;
  ObjectRef dialogReward;  // with a GeneralDialogManager
  ObjectRef objWin, objLose, objDrawal, objConfetti;
  ObjectRef buttonsNext;
  engine::Ref<engine::Label> labelWinLose;  // these two are free for scripts
  engine::Ref<engine::ProgressBar> barPointMinus;

  // Before the result; each opens a window of its own, of the rewards only the first.
  void SetEvents(Records<PvpLeagueRanking> events);
  void SetRewards(Records<UserRecords::Present> rewards);

  void SetResult(bool is_win);
  void SetResultSoloDuel(bool is_win, bool is_drawal);
  void Reset();
  void OnSkip() { isHurried_ = true; }  // a tap: nothing is waited for but the player

  engine::Routine DispResultMainGauge(float wait);
  ObjectRef ShowRankUp();
  ObjectRef ShowRankDown();
  void dispVornIconList();
  void DispMVP();
  void ShowReward();  // once, however often the battle is replayed

  static void Register();

 private:
  void Open(bool is_win, bool is_drawal, const std::string& message);
  engine::Routine Pause(float seconds);
  engine::Routine RunGauge();
  engine::Routine ShowLeague();
  void DrawGauge(int point, int grade);
  ObjectRef ShowGradePanel(const std::string& resource, const std::string& code);
  void AddPlate(int place, int64_t vornId);

  std::vector<ObjectRef> vornPlates;
  std::string battle_name;
  int old_grade = 0, old_point = 0, new_grade = 0, new_point = 0;
  std::vector<GradeGauge::Segment> segments_;  // none in the tower
  bool is_disp_reward = false;
  bool isWon_ = false;
  bool isHurried_ = false;
  ObjectRef objMVPLabel;
  Records<PvpLeagueRanking> pvp_events;
  Records<UserRecords::Present> pvp_rewards;
};
