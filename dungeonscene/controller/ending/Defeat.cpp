/*
 * Handles what follows a fall: paying to continue, giving up, or leaving after an error.
 * gameContinue sends the payment and, once it is accepted, Revive sets engine, save and view going
 * again. Retire and GoBackHome share the latch is_retired, discard the save and end in gotoHome.
 * Since the player can still act while an answer is awaited, the routines look at the flags again
 * after each wait that could have changed them.
 */
#include "account/UserData.h"
#include "dungeonscene/bag/ItemMenuManager.h"
#include "dungeonscene/controller/DungeonInData.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/RunAccess.h"
#include "dungeonscene/controller/Scenery.h"
#include "dungeonscene/controller/ending/RunReport.h"
#include "dungeonscene/controller/ending/TutorialRecord.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/hud/DialogGameOver.h"
#include "engine/frame/Callback.h"
#include "engine/stream/StreamWait.h"
#include "engine/ui/Label.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/scene/SceneNames.h"
#include "foundation/store/PlayerPrefs.h"
#include "masterdata/formats/StringManager.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "scripting/tutorials/TutorialController.h"
#include "services/dialogs/CommonDialog.h"
#include "services/offers/PlacementManager.h"
#include "services/offers/pqAdsManager.h"
#include "services/ports/TutorialState.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "webapi/WebApiManager.h"

namespace {

using MarloxLib::Qs::JsonExtension;
using MarloxLib::Qs::PlayerPrefs;

// Needs the dialog to be in the scene; callers have to make sure of that, as gameContinue does
// through IsGameOver.
DialogGameOver& GameOverDialog(const GameManager& gm) {
  return *engine::Ref(parts::Find<DialogGameOver>(gm._dialogGameOver));
}

void CloseGameOver(GameManager& gm) {
  GameOverDialog(gm).CloseDialog();
  parts::Show(gm._dialogGameOver, false);
}

// The engine is continued and saving enabled before the save is written, so that the save holds
// the revived run and not the fall. Commands still queued for the view belong to the time before
// and are dropped before the engine runs again.
void Revive(GameManager& gm) {
  run::Engine().ContinueGame();
  run::Engine().StateSaveEnable();
  if (gm.MaySave()) run::Engine().StateSave();
  CloseGameOver(gm);
  gm.is_gameover = false;
  gm.viewCommandList.clear();
  run::Engine().Run();
  run::Engine().UpdateFrame(false);
  gm.UpdateStatusAll();
  scenery::ShowSideButtons(gm, true);
  gm._playerManager->UnsetDead();
}

// A game that closes before the answer is there comes back to the fall, and asks for it once more.
// The server knows by this name which continue of the run is paid.
Json BodyOfContinue(int dungeonId) {
  const RogueLib::SYSTEM::Data& run = run::Engine().SystemData();
  Json body = {{"dungeon_id", dungeonId}};
  // The name joins the run's id and its count of continues, as in "abc/2", so asking again for the
  // same continue sends the same name. Without an id the field is left out, since a bare "/2"
  // would fit many runs.
  if (!run.playGuid.empty()) {
    body["transaction_uuid"] = run.playGuid + "/" + std::to_string(run.continueCount);
  }
  return body;
}

engine::Routine PayForContinue(GameManager& gm) {
  const Json body = BodyOfContinue(gm.dungeonNo);
  const auto take = [](const Json& answer) {
    UserData& user = UserData::Instance();
    user.Emerald = JsonExtension::GetOrDefault(answer, "emerald", user.Emerald);
  };
  // Blocks gameContinue until the answer is there, so a second tap does not pay twice. It is
  // lowered on failure too, and the player can then try again.
  gm.isContinueRequested = true;
  const auto paid = co_await FirstOf(WebApiManager::Demand("game/do_continue", body, take));
  gm.isContinueRequested = false;
  if (!paid) co_return;
  RunReport::Track("dungeon", "continue", gm.dungeonNo, 1);
  RunReport::Track("emerald", "continue", gm.dungeonNo, -1);
  // The player may have retired while the payment was under way; such a run is not revived.
  if (!gm.is_retired) Revive(gm);
}

// A fallen player has no other way on than that dialog.
engine::Routine ReturnToGameOver(GameManager& gm) {
  while (parts::IsOpen(gm.fairyDialog)) co_await engine::NextFrame();
  // Checked after the wait, because the player may have been revived or have retired in the
  // meantime.
  if (gm.is_gameover && !gm.is_retired) parts::Show(gm._dialogGameOver, true);
}

// Stops play and discards the save, but does not change the scene; the caller has to start the way
// out itself.
void AbandonRun(GameManager& gm) {
  gm.isFloorStartWait = true;
  gm.SetTimeScale(GameManager::MOVE_PLAYER_MODE::RESET);
  scenery::ShowControls(gm, false);
  run::DiscardSave();
}

}  // namespace

// Also true while the dialog is hidden, as during the remark of OpenDialogBring, as long as
// is_gameover is set. Without a dialog object it is false.
bool GameManager::IsGameOver() {
  return _dialogGameOver && (_dialogGameOver->IsActive() || is_gameover);
}

void GameManager::gameContinue() {
  // The last test also guarantees that GameOverDialog below has an object to work on.
  if (isContinueRequested || is_retired || !IsGameOver()) return;
  SoundManager::PlaySE("button_on");
  if (UserData::Instance().Emerald < 1) return GameOverDialog(*this).OpenNoEmeraldDialog();
  StartRoutine(PayForContinue(*this));
}

void GameManager::OpenDialogBring() {
  SoundManager::PlaySE("button_on");
  CloseGameOver(*this);
  scenery::ShowControls(*this, false);
  fairyDialog->IsTutorial = false;
  scenery::Speak(*this, {StringManager::T("System:DUNGEON_RESULT_DEAD_USE_EMERALD")},
                 scenery::Speech::Remark);
  // Started after the remark, since the routine waits only while the fairy dialog is open and
  // would otherwise bring the game over dialog back at once.
  StartRoutine(ReturnToGameOver(*this));
}

void GameManager::Retire() {
  // isClearing is tested first, so a refused call during a clear does not set is_retired. A second
  // call finds the latch set and sends nothing.
  if (isClearing || std::exchange(is_retired, true)) return;
  TutorialRecord::NoteGivenUp();
  floorChange.Stop();
  _itemManager->CloseItemMenu();
  scenery::ShowSideButtons(*this, false);
  SoundManager::StopBGM();
  SoundManager::StopSE("pinch");
  _playerManager->UnsetSweat();
  AbandonRun(*this);
  pqAdsManager::ShowBattleFailAds(pqAdsManager::AdLocation::DungeonFail);
  // Used both for the answer and for giving up, so the player gets home whether or not the server
  // has taken the loss.
  const auto goHome = [this] { StartRoutine(gotoHome(true)); };
  StartRoutine(RunReport::Insist(
      "game/retire", RunReport::Loss(dungeonNo), [goHome](const Json&) { goHome(); }, goHome));
}

// Shares the latch with Retire, so only one of the two takes effect. Unlike Retire it sends no
// loss to the server.
void GameManager::GoBackHome() {
  if (std::exchange(is_retired, true)) return;
  if (TutorialState::isTutorial) {
    TutorialRecord::NoteEnd();
    SoundManager::FadeoutBGM();
  }
  AbandonRun(*this);
  StartRoutine(gotoHome(false));
}

void GameManager::GoToHome() {
  SoundManager::PlaySE("button_on");
  AbandonRun(*this);
  StartRoutine(nextSceneResult());
}

engine::Routine GameManager::gotoHome(bool isGivenUp) {
  makeWipeOut("wipe_fairy");
  SoundManager::PlaySE("teleport");
  // Gives the wipe time to cover the screen before anything else happens.
  co_await engine::Seconds(0.8f);
  if (TutorialState::isTutorial) {
    const Json body = {{"gold", run::Player().gold}};
    const std::optional<Json> answer = co_await FirstOf(WebApiManager::Request("user/add", body));
    UserData& user = UserData::Instance();
    // Without an answer, or without "gold" in it, the account keeps the amount it had.
    if (answer) user.Gold = JsonExtension::GetOrDefault(*answer, "gold", user.Gold);
    if (isGivenUp) TutorialController::Abandon();
    co_return scenery::LeaveFor(scenes::kHome);
  }
  PlayerPrefs::SetBool("is_view_tips", true);
  PlayerPrefs::TryFlush();
  // The more specific place comes first: dungeon 12 asks for "Dead12" and then "Dead". The
  // callback leaves for home whatever it is told.
  const std::vector<std::string> places = {"Dead" + std::to_string(dungeonNo), "Dead"};
  PlacementManager::Show(places, [](bool) { scenery::LeaveFor(scenes::kHome); });
}

void GameManager::RestartGame() { scenery::LeaveFor(scenes::kDungeon); }

void GameManager::gameReset() { run::Engine().ResetGame(); }

void GameManager::ShowErrorDialog(const std::string& exMessage) {
  // Done before the early return, so that whoever waits for the setup is released even if the
  // dialog is already open.
  sceneInitWaiting.Complete();
  if (parts::IsOpen(errorMessageObject)) return;
  isFloorStartWait = true;
  // Keeps the state that led to the error from being saved over the last good one.
  run::Engine().StateSaveDisable();
  scenery::SetFrameRate(true);
  // Comes after the check for an open dialog, so further errors do not give the stamina back
  // again. The guard keeps a failure here from stopping the dialog. If no dungeon id is stored,
  // the one from DungeonInData is used.
  engine::Guarded("stamina", nullptr, [] {
    const int dungeonId = PlayerPrefs::GetInt("dungeon_id", 0);
    DungeonInData::RestoreStamina(dungeonId != 0 ? dungeonId : DungeonInData::GetData());
  });
  SoundManager::StopBGM();
  TutorialController::Abandon();

  errorMessageObject->SetActive(true);
  auto* label = parts::Find<engine::Label>(errorMessageObject->Find("Label(Message)"));
  if (label && !exMessage.empty()) label->SetText(label->Text() + "\n" + exMessage);
  if (auto* dialog = parts::Find<CommonDialog>(errorMessageObject->Find("CommonDialog"))) {
    dialog->Open([](int) { scenery::LeaveFor(scenes::kHome); });
  }
}
