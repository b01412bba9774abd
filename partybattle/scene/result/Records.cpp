// What the result shows of the player before and after the battle.

#include <algorithm>

#include "account/UserData.h"
#include "masterdata/formats/StringManager.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/records/PVPManagerParam.h"
#include "partybattle/scene/result/PVPResultDialogManager.h"
#include "services/widgets/Parts.h"

namespace {

// Skips null entries, and gives null if no vorn has the id.
std::shared_ptr<MonsterVorn> VornAmong(const Records<MonsterVorn>& vorns, int64_t id) {
  const auto found =
      std::ranges::find_if(vorns, [id](const auto& vorn) { return vorn && vorn->Id == id; });
  return found == vorns.end() ? nullptr : *found;
}

}  // namespace

PVPResultDialogManager* PVPManager::ResultDialog() const {
  return Util::FindUIComponent<PVPResultDialogManager>(
      IsSoloDuelMode() ? "Panel(91_SoloDuelResultDialog)" : "Panel(90_ResultDialog)");
}

int PVPManager::GetOldGrade() const { return pvpparam().Duel().Owner().Grade; }

int PVPManager::GetOldPoint() const { return pvpparam().Duel().Owner().Point; }

int PVPManager::GetNewGrade() const { return pvpparam().Duel().Owner().GradeAfter; }

int PVPManager::GetNewPoint() const { return pvpparam().Duel().Owner().PointAfter; }

std::string PVPManager::GetBattleName() const {
  return IsSoloDuelMode() ? "" : pvpparam().Duel().Opponent().Name;
}

// If both sides have hit points left, the turns ran out and the totals decide. Otherwise the text
// names the turn and the hit points of the side that won: 120 against 0 in turn 6 gives "7" and
// "120", as turns count from 0. With both at 0, IsWon makes it a win of party 1.
std::string PVPManager::DescribeOutcome() const {
  const std::string own = std::to_string(outcome.p1hp), other = std::to_string(outcome.p2hp);
  if (outcome.p1hp > 0 && outcome.p2hp > 0) {
    return StringManager::T("System:PVP_RESULT_BY_POINTS", {std::to_string(maxTurn), own, other});
  }
  return StringManager::T(
      outcome.IsWon() ? "System:PVP_RESULT_ALL_BEATEN" : "System:PVP_RESULT_ALL_FALLEN",
      {std::to_string(outcome.turn + 1), outcome.IsWon() ? own : other});
}

std::shared_ptr<MonsterVorn> PVPManager::GetOldVorn(int64_t id) const {
  const auto climber = IsSoloDuelMode() ? VornAmong(pvpparam().Tower().Vorns, id) : nullptr;
  // A duel without PvpHistory ends here with null, before Duel() is read. A tower vorn that is not
  // found is looked for in the duel only if there is such a history.
  if (climber || !pvpparam().PvpHistory) return climber;
  return VornAmong(pvpparam().Duel().Owner().Vorns, id);
}

std::shared_ptr<MonsterVorn> PVPManager::GetNewVorn(int64_t id) const {
  // In the tower this is the vorn as the account has it at the moment of the call; for a duel it
  // comes from the record.
  return IsSoloDuelMode() ? UserData::Instance().FindVornById(id)
                          : VornAmong(pvpparam().Duel().Owner().VornsAfter, id);
}

void PVPManager::StopPlayRecording() {
  // All that happens here is that the movie button of the current dialog is hidden, if there is a
  // dialog.
  if (const PVPResultDialogManager* dialog = ResultDialog()) {
    parts::Show(dialog->Owner(), "Container(Animation)/Container(Buttons)/Button (Movie)", false);
  }
}
