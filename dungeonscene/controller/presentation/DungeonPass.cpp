// What the dungeon adds to a frame pass: its hero, its questions and its fall.

#include "dungeon/core/input/InputManager.h"
#include "dungeonscene/bag/ItemMenuManager.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/RunAccess.h"
#include "dungeonscene/controller/Scenery.h"
#include "dungeonscene/controller/ending/RunReport.h"
#include "dungeonscene/controller/play/DeveloperKeys.h"
#include "dungeonscene/controller/presentation/Catalogue.h"
#include "dungeonscene/controller/presentation/FramePass.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/figures/HPGaugeController.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/input/PlayConfigManager.h"
#include "dungeonscene/input/UIController.h"
#include "engine/ui/Button.h"
#include "foundation/json/Json.h"
#include "foundation/store/PlayerPrefs.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/StringManager.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "services/dialogs/GeneralDialogManager.h"
#include "services/offers/pqAdsManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "webapi/WebApiManager.h"

namespace {

// mainLoop builds a new one for each frame, so a member added here would not outlast the pass.
// Whatever must last belongs in GameManager or the engine.
class DungeonPass final : public FramePass {
 public:
  using FramePass::FramePass;

 private:
  using Message = RogueLib::Message;

  PlayerDispManager& Hero() const { return *gm_._playerManager; }
  static PlayConfigManager& Settings() { return *engine::Ref(PlayConfigManager::Instance()); }

  // --- The gates ---

  bool IsSuspended() override {
    // This is the first gate of a pass, so the keys are polled even in frames that a later gate
    // holds.
    DeveloperKeys::Poll(gm_);
    return ShowsClear() || OpensFloor() || IsOver();
  }

  // Once isClear is set this gate holds every pass. ClearByVorn sets demoWaitStartTime along with
  // it, and until three seconds have gone by, or while isClearing is set, nothing else happens
  // here.
  bool ShowsClear() {
    if (!gm_.isClear) return false;
    if (gm_.isClearing || !IsPast(gm_.demoWaitStartTime, 3)) return true;
    SoundManager::StopBGM();
    run::Engine().SystemData().SetIsClear(true);
    run::Engine().StateSave();
    run::Engine().StateSaveDisable();
    const std::string words =
        StringManager::T("System:DUNGEON_RESULT_WITH_VORN", {gm_.getVornName});
    MarloxLib::Qs::PlayerPrefs::SetString("ResultData", gm_.makeResultData(words));
    gm_.StartRoutine(gm_.nextSceneResultVornGet());
    return true;
  }

  // Holds the pass while a floor or the fairy's opening talk is pending. IsInterrupted is not
  // reached then, so FairyIsTalking is called here for its side effect: autoplay can still close
  // her dialog.
  bool OpensFloor() {
    if (!gm_.isFloorStartWait && !gm_.isFairyStartWait) return false;
    gm_.updateStatus();
    FairyIsTalking();
    if (!parts::IsOpen(gm_.fairyDialog)) gm_.isFairyStartWait = false;
    return true;
  }

  // More than a question: each pass that gets this far pauses the engine, and unless the game is
  // over or input is being emulated, the time scale is reset as well.
  bool IsOver() {
    run::Engine().Pause();
    if (gm_.IsGameOver()) return true;
    if (!RogueLib::InputManager::Instance().IsEmurateing()) {
      gm_.SetTimeScale(GameManager::MOVE_PLAYER_MODE::RESET);
    }
    return false;
  }

  void OnStandstill() override {
    // During a warp the cursor stays as OnQueued left it, hidden.
    if (!gm_.isWarp) gm_.UpdateBraveCursor();
  }

  bool HeroMoves() override { return Hero().IsAnimation() && Tell("PANIM"); }

  void PlayDeferredEffect() override { Catalogue::PlayDeferredEffect(gm_); }

  std::vector<RogueLib::EnemyClass*> Enemies() const override { return run::ActingEnemies(); }

  // The notice of a find does not hold the pass; autoplay merely closes it. The checks after it
  // run in order and stop at the first that holds, so an open stair question is dealt with before
  // the fairy.
  bool IsInterrupted() override {
    auto* notice = parts::Find<GeneralDialogManager>(gm_._dialogPickupVorn);
    if (gm_.IsAutoPlayFlag && notice) notice->OnCheckAndClose();
    return AsksAtStairs() || parts::IsOpen(gm_._dialogDespair) || FairyIsTalking() || gm_.IsHeld();
  }

  // Holds the pass as long as the question is open, even in the frame that answers it. Autoplay
  // answers only with its stair setting on: if enemies are to be fought and one is within reach,
  // the question is dismissed, otherwise he goes down.
  bool AsksAtStairs() {
    if (!parts::IsOpen(gm_._dialogStair)) return false;
    if (!gm_.IsAutoPlayFlag || !Settings().game_autoplay_config_autostair) return true;
    if (Settings().game_autoplay_config_enemy && HasEnemyToFight()) {
      gm_.eventReady();
    } else {
      gm_.StairDown();
    }
    return true;
  }

  // An enemy counts if it is in the room of the player's cell, is not marked AUTO_IGNORE and can
  // be reached by a path that avoids traps. The path search stands last, so it runs only for
  // enemies that pass the two cheap tests.
  bool HasEnemyToFight() const {
    return std::ranges::any_of(run::ActingEnemies(), [&](const RogueLib::EnemyClass* enemy) {
      return enemy->inRoomNo == run::Underfoot().roomNo &&
             !enemy->IsContainsDriverParam("AUTO_IGNORE") &&
             gm_.GetFindPathAvoidTrap(run::Player().position, enemy->position, 1000);
    });
  }

  bool FairyIsTalking() {
    if (!parts::IsOpen(gm_.fairyDialog)) return false;
    if (gm_.IsAutoPlayFlag && Settings().game_autoplay_config_demoskip)
      gm_.fairyDialog->ForceClose();
    // Also true right after ForceClose, so the pass is held for this frame in either case.
    return true;
  }

  // --- The engine's step ---

  void UpdateEngine() override {
    gm_.isWarp = false;  // he has arrived by now, unless the trap was warded off
    run::Engine().Run();
    run::Engine().UpdateFrame(true);
  }

  void OnQueued() override {
    if (IsComing(Message::BagRequested)) OpenBag();
    // Raised before the walk, so a trap command shown ahead of the warp already finds isWarp set,
    // and ShowTrap waits 1 second for it.
    if (IsComing(Message::Warped)) {
      gm_.isWarp = true;
      gm_.HideBraveCursor();
    }
    gm_.updateStatus();
  }

  void OpenBag() {
    run::Engine().StateSaveEnable();
    gm_._uiController->unsetChangeDirectionMode();
    // Cleared because the bag opens right here; left set, it would make OnIdle open the bag again.
    gm_.isAutoOpenItemMenu = false;
    gm_.OpenItemMenu(0);
  }

  // The controls come back only when neither the bag nor the message log is open. Autoplay takes
  // precedence over auto attack.
  void OnIdle() override {
    if (!parts::IsOpen(gm_._itemManager) && !parts::IsOpen(gm_.messageLogWindow)) {
      scenery::ShowControls(gm_, true);
      if (auto* guide = parts::Find<engine::Button>(gm_.buttonFairyGuide)) guide->SetEnabled(true);
      if (gm_.IsAutoPlayFlag) {
        gm_.SetAutoPlay();
      } else if (Settings().game_play_config_autoattack) {
        gm_.SetAutoAttack();
      }
    }
    if (std::exchange(gm_.isAutoOpenItemMenu, false)) gm_.OpenItemMenu(0);
    // The name is taken out before the script runs, so a script that sets a new one keeps it for
    // the next idle pass.
    const std::string function = std::exchange(gm_.IdleExecuteLuaFuctionName, {});
    if (!function.empty()) Hook(function);
  }

  void Present(Catalogue::Showing& showing) override { Catalogue::Present(showing); }

  void CatchUpWithEngine() override {
    Hero().UpdateStatusIcon();
    gm_.UpdateFootOnButton();
    for (const int enemyNo : run::Roster().actionList) {
      if (EnemyManager* figure = gm_.EnemyFigure(enemyNo)) figure->UpdateStatusIcon();
    }
    const RogueLib::EnemyClass* boss = nullptr;
    // The loop does not stop at a match: with two bosses in the room, the later one in the roster
    // gets the gauge. With none, the gauge is hidden.
    for (const RogueLib::EnemyClass& enemy : run::Roster().enemyClasses) {
      if (enemy.IsBoss() && enemy.inRoomNo == gm_.inRoomNo) boss = &enemy;
    }
    scenery::ShowBossGauge(gm_, boss && !gm_.isFloorStartWait);
    if (!boss || !gm_._bosshpGaugeController) return;
    const engine::Colour colour = TavrolinUtil::GetElementFontColors(boss->elementType)[0];
    gm_._bosshpGaugeController->SetColor(colour.r, colour.g, colour.b, colour.a);
    gm_.UpdateBossGauge(boss->enemyNo);
  }

  void EndPass() override {
    if (HasFallen()) OpenGameOver();
    // OpenGameOver opens this dialog, so from that pass on the fallen hero is no longer turned.
    if (!parts::IsOpen(gm_._dialogGameOver)) Hero().SetDirection(run::Player().direction);
  }

  // --- The fall ---

  bool HasFallen() const {
    // The walk sets gameOverFlag when it shows PlayerFell. The fall still waits until the engine
    // has reached GAMEOVER and neither a script event nor the fairy is running.
    return gm_.gameOverFlag && run::Engine().phase == RogueLib::PHASE::GAMEOVER &&
           !run::Engine().IsPlayLuaEventFlag && !(gm_.fairyDialog && gm_.fairyDialog->IsRunning);
  }

  void OpenGameOver() {
    // The new phase and the cleared flag both make HasFallen false, so one fall opens the dialog
    // once.
    run::Engine().phase = RogueLib::PHASE::GAMEOVERING;
    gm_.gameOverFlag = false;
    gm_.is_gameover = true;
    scenery::CloseWindows(gm_);
    if (gm_.MaySave()) run::Engine().StateSave();  // who closes the game now comes back to this
    gm_.UpdateStatusAll();
    if (gm_.IsAutoPlayFlag) gm_.OnAutoButton();
    WebApiManager::Request("game/retire", RunReport::Loss(gm_.dungeonNo), [](const Json&) {});
    pqAdsManager::ShowBattleFailAds(pqAdsManager::AdLocation::DungeonFail);

    SoundManager::PauseBGM(true);
    SoundManager::PlaySE("playerDead");
    gm_.closeMessageWindow(true);
    parts::Show(gm_._dialogGameOver, true);
    gm_._uiController->unsetChangeDirectionMode();
    scenery::ShowControls(gm_, false);
    scenery::ShowSideButtons(gm_, false);
    Hero().SetDead();
    gm_.MessageWait(0.6f);
    // What is left of the last step is dropped before the engine runs on in its new phase, or it
    // would still be shown after the wait.
    gm_.viewCommandList.clear();
    run::Engine().Run();
    run::Engine().UpdateFrame(false);
  }
};

}  // namespace

void GameManager::mainLoop() {
  DungeonPass(*this).Run();
  if (!IsAutoPlayFlag) PutOffAutoAttack();
}

// Returns a copy, which stays valid while the walk takes commands off the list.
std::vector<RogueLib::COMMAND::DATA> GameManager::CommandsToShow() const {
  return {viewCommandList.begin(), viewCommandList.end()};
}

// Dismisses the stair question without taking the stairs. AskAtExit also calls it when nothing is
// to be asked, since the engine's event wait has to be lifted in that case too.
void GameManager::eventReady() {
  run::Engine().RemoveEventWait();
  scenery::CloseQuestion(*this);
}
