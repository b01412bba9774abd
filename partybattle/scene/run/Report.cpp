// The game decides a duel, and tells the server before it shows anything of it.

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "engine/frame/Callback.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/records/PVPManagerParam.h"
#include "partybattle/scene/result/PVPResultDialogManager.h"
#include "services/offers/FiveRocks.h"
#include "webapi/WebApiManager.h"

namespace {

using MarloxLib::Qs::JsonExtension;

// None for a member that is missing or null.
template <class T>
std::optional<T> Given(const Json& answer, std::string_view key) {
  return JsonExtension::GetOrDefault(answer, key, std::optional<T>());
}

// Works through the answer from top to bottom. Parts read with Given may be left out. An exception
// on the way leaves the parts before it taken, as nothing is rolled back.
void TakeResult(PVPManager& scene, const Json& answer) {
  UserData& user = UserData::Instance();
  PVPResultDialogManager* dialog = scene.ResultDialog();
  if (auto history = Given<PvpHistory>(answer, "history")) {
    scene.pvpparam().PvpHistory = std::make_shared<PvpHistory>(std::move(*history));
  }
  if (const auto reward = Given<UserData::PresentCommandResult>(answer, "battle_reward")) {
    scene.BattleReward = reward->Action.ToPresentCommand();
    reward->UpdateUserData(user);
  }
  if (const auto prizes = Given<Records<UserData::Present>>(answer, "league_rewards")) {
    // The dialog may be missing. The prizes are then not shown, while the rankings below still
    // reach the user's record.
    if (dialog) dialog->SetRewards(*prizes);
  }
  if (const auto vorns = Given<Records<MonsterVorn>>(answer, "vorns")) user.UpdateVorns(*vorns);
  if (const auto rankings = Given<Records<PvpLeagueRanking>>(answer, "rankings")) {
    if (dialog) dialog->SetEvents(*rankings);
    user.Pvp.UpdateRankings(*rankings);
  }
  user.Pvp.Grade = JsonExtension::Get<int32_t>(answer, "grade");
  user.Pvp.Point = JsonExtension::Get<int32_t>(answer, "point");
  user.Pvp.TakePoints(answer);
}

}  // namespace

// StartMain calls this after FightAhead, which has filled the outcome, the seed and the mvp that
// are sent here.
void PVPManager::ReportResult() {
  const std::string turnLimit = std::to_string(maxTurn);
  FiveRocks::TrackEvent("duel", "start", "", "", 1);
  FiveRocks::TrackEvent("duel", "turn", turnLimit, "", 1);
  FiveRocks::TrackEvent("duel", outcome.IsWon() ? "win" : "lose", turnLimit, "", 1);

  // The winner goes out as a place, 0 for a won battle and 1 for a lost one. The seed goes as
  // text, which is also how a stored duel holds it when ChooseSeed reads it for a replay.
  const Json body = {{"history_id", history_id},
                     {"winner", outcome.IsWon() ? 0 : 1},
                     {"turn", outcome.turn},
                     {"seed", std::to_string(param.seed)},
                     {"max_turn", maxTurn},
                     {"mvp_vorn_id", mvp_vorn_id},
                     {"soul_invoked_vorn_ids", outcome.soulInvokedVornIds},
                     {"stats", outcome.stats}};
  const auto answered = [this](const Json& answer) {
    engine::Guarded("pvp/battle_result", &Owner(), [&] { TakeResult(*this, answer); });
  };
  // The battle is shown also when the server has refused to hear of it.
  is_request = true;
  // StartMain waits while is_request is set. The flag is raised before the call, so that an answer
  // that comes at once cannot be overwritten by it, and the last callback lowers it.
  WebApiManager::Request("pvp/battle_result", body)
      .Subscribe(answered, {}, [this] { is_request = false; })
      .EndWith(this);
  // Hands over the end of the battle fought ahead, before the shown one begins.
  if (PvpAutoTest::IsOn()) pvpAutoTest.EndSimu(outcome.p1hp, outcome.p2hp, outcome.turn);
}
