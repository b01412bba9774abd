/*
 * Takes a cleared run to the result scene by way of the game server. Both nextSceneResult routines
 * run ClearAfter, which hides the controls, wipes the screen, starts the request and then waits on
 * isRequest. Only a result that was taken in lowers that flag and lets the routine go on. If the
 * server reports a failure, or the player gives up sending, the flag stays up and another path
 * leaves for home instead.
 */
#include "account/UserData.h"
#include "dungeon/save/UnsentResult.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/RunAccess.h"
#include "dungeonscene/controller/Scenery.h"
#include "dungeonscene/controller/ending/RunReport.h"
#include "engine/frame/Callback.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/scene/SceneNames.h"
#include "foundation/store/PlayerPrefs.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/dungeon/Item.h"
#include "services/dialogs/MessageBox.h"
#include "services/sound/SoundManager.h"
#include "webapi/WebApiManager.h"

namespace {

using MarloxLib::Qs::PlayerPrefs;

void LeaveRunFor(GameManager& gm, const std::string& sceneName) {
  run::DiscardSave();
  gm.SetTimeScale(GameManager::MOVE_PLAYER_MODE::RESET);
  scenery::LeaveFor(sceneName);
}

engine::Routine ClearAfter(GameManager& gm, float seconds) {
  // The first caller sets the flag and goes on; a later one ends here, so the result is not
  // requested twice. Retire reads the same flag and does nothing once a clear has begun.
  if (std::exchange(gm.isClearing, true)) co_return;
  gm.isFloorStartWait = true;
  scenery::ShowControls(gm, false);
  scenery::ShowSideButtons(gm, false);
  co_await engine::Seconds(seconds);
  SoundManager::FadeoutBGM();
  SoundManager::StopSE("pinch");
  gm.makeWipeOut("wipe_dragon");
  co_await engine::Seconds(0.8f);

  gm.startResultRequest();
  while (gm.isRequest) co_await engine::NextFrame();
  PlayerPrefs::SetBool("is_view_tips", true);
  PlayerPrefs::TryFlush();
  LeaveRunFor(gm, scenes::kResult);
}

void OnResult(GameManager& gm, const Json& answer, int itemGold) {
  using MarloxLib::Qs::JsonExtension;
  // Assumed until proven otherwise: if TakeResult throws, this text is what the player sees. A
  // reported failure replaces it with the server's message, and an answer without a "result" field
  // counts as a success.
  std::string message = StringManager::T("System:RESULT_UNREADABLE");
  engine::Guarded("game/result", nullptr, [&] {
    if (JsonExtension::GetOrDefault(answer, "result", "success") != "success") {
      message = JsonExtension::GetOrDefault(answer, "message", "");
      return;
    }
    RunReport::TakeResult(answer, gm.dungeonNo, itemGold);
    // Has to come last, as it releases ClearAfter and tells the check below that no error is to be
    // shown.
    gm.isRequest = false;
  });
  if (!gm.isRequest) return;
  MessageBox::Tell(MessageBox::Ready(StringManager::T("System:ERROR"), message), &gm,
                   [&gm] { LeaveRunFor(gm, scenes::kHome); });
}

// Does not go through LeaveRunFor, which would discard the save.
void PutResultOff(int dungeonId) {
  UnsentResult::PutOff(dungeonId);
  scenery::LeaveFor(scenes::kHome);
}

}  // namespace

engine::Routine GameManager::nextSceneResult() { return ClearAfter(*this, 7); }

engine::Routine GameManager::nextSceneResultVornGet() { return ClearAfter(*this, 3.5f); }

void GameManager::startResultRequest() {
  // Raised before anything is sent, since ClearAfter starts to wait right after this call.
  isRequest = true;
  Json body = RunReport::Clear(*this);
  if (IsRuzUdud) {
    WebApiManager::Request(
        "event/ruzudud/update", {{"soul", run::Player().vorn}}, [](const Json& answer) {
          UserData::Instance().Trophy.Ruzudud =
              MarloxLib::Qs::JsonUtil::Deserialize<UserData::RuzududData>(answer);
        });
  }
  // Reads the gold out of the body before the body is moved into Insist below. In a Ruz Udud run
  // that amount is 0.
  const auto take = [this, itemGold = body.at("item_gold").get<int>()](const Json& answer) {
    OnResult(*this, answer, itemGold);
  };
  const auto putOff = [dungeonId = dungeonNo] { PutResultOff(dungeonId); };
  StartRoutine(RunReport::Insist("game/result", std::move(body), take, putOff));
}

int GameManager::calcItemGoldAndScale(bool is_gold) {
  int sum = 0;
  for (const auto& item : run::PlayerSide().FindItemAll()) {
    const auto row = item->ExcelData();
    // Skips the kind that was not asked for. With two scales and a sword priced 100, true gives
    // 100 and draws nothing, while false makes two draws and leaves the sword out. Those draws
    // come from the run's dice, so asking for the scales again gives another sum.
    if (!row || (row->FittingType == "scale") == is_gold) continue;
    sum += is_gold ? row->Price : run::Dice().RangeInt(10, 20);
  }
  return sum;
}

std::string GameManager::makeResultData(const std::string& game_result) const {
  const Json summary = {{"result", game_result},
                        {"get_gold", std::to_string(run::Player().gold)},
                        {"play_time", std::to_string(int(run::Engine().SystemData().playTime))},
                        {"dummy", ""}};
  // Broken UTF-8 is replaced instead of making dump throw. The space then goes in before the
  // closing brace, so {"dummy":""} would become {"dummy":"" }.
  std::string text = summary.dump(-1, ' ', false, Json::error_handler_t::replace);
  return text.insert(text.size() - 1, " ");
}

engine::Routine GameManager::startNetwrokProcessForEndGame() {
  // The old error is forgotten only when a new process starts; while one is already marked as
  // running, the flag stays as it is.
  if (!std::exchange(isNetworkFlag, true)) networkErrorFlag = false;
  co_return;
}

void GameManager::failureWebApi(const std::string&, int) {
  isNetworkFlag = false;
  networkErrorFlag = true;
}
