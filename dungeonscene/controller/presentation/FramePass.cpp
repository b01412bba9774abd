// One pass of the dungeon's frame loop. It goes through a row of gates, each of which holds it for
// this frame while something is still playing. Only behind the last one is the engine stepped, and
// only when all that its last step has queued has been shown. The order of the gates is the
// behaviour: a script that holds the dungeon, for one, stops neither a scroll nor a wait.

#include "dungeon/core/commands/CommandQueueManager.h"
#include "dungeon/core/input/InputManager.h"
#include "dungeonscene/bag/ItemMenuManager.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/RunAccess.h"
#include "dungeonscene/controller/Scenery.h"
#include "dungeonscene/controller/ending/RunReport.h"
#include "dungeonscene/controller/play/DeveloperKeys.h"
#include "dungeonscene/controller/presentation/Catalogue.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/figures/HPGaugeController.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/input/PlayConfigManager.h"
#include "dungeonscene/input/UIController.h"
#include "dungeonscene/map/MapChipManager.h"
#include "engine/ui/Button.h"
#include "foundation/json/Json.h"
#include "foundation/ports/Port.h"
#include "foundation/ports/ScriptHooks.h"
#include "foundation/store/PlayerPrefs.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/StringManager.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/offers/pqAdsManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "webapi/WebApiManager.h"

namespace {

class FramePass {
 public:
  explicit FramePass(GameManager& gm) : gm_(gm) {}

  void Run() {
    using Gate = bool (FramePass::*)();
    static constexpr Gate kGates[] = {
        &FramePass::ShowsClear,    &FramePass::OpensFloor,     &FramePass::IsOver,
        &FramePass::Scrolls,       &FramePass::Waits,          &FramePass::HeroMoves,
        &FramePass::PlaysDeferred, &FramePass::EnemyDies,      &FramePass::AsksAtStairs,
        &FramePass::AsksForSouls,  &FramePass::FairyIsTalking, &FramePass::IsHeld};
    for (const Gate holds : kGates) {
      if ((this->*holds)()) return;
    }
    Tell("START");
    if (gm_.viewCommandList.empty()) StepEngine();
    if (!gm_.is_message_wait && !gm_.viewCommandList.empty()) Walk();
    if (HasFallen()) OpenGameOver();
    if (!parts::IsOpen(gm_._dialogGameOver)) Hero().SetDirection(run::Player().direction);
  }

 private:
  using Message = RogueLib::Message;

  PlayerDispManager& Hero() const { return *gm_._playerManager; }
  static PlayConfigManager& Settings() { return *engine::Ref(PlayConfigManager::Instance()); }
  static void Hook(std::string_view name) { Port<ScriptHooks>::Get().ExecuteSafe(name); }
  static bool IsPast(float start, float seconds) { return engine::Clock::Time() > start + seconds; }

  bool Tell(const char* state) {
    parts::SetText(gm_.statusLabel, state);
    return true;
  }

  // --- The gates; true holds the pass ---

  bool ShowsClear() {
    if (!gm_.isClear) return false;
    if (gm_.isClearing || !IsPast(gm_.demoWaitStartTime, 3)) return true;
    SoundManager::StopBGM();
    run::Engine().SystemData().SetIsClear(true);
    run::Save();
    run::Engine().StateSaveDisable();
    const std::string words =
        StringManager::T("System:DUNGEON_RESULT_WITH_VORN", {gm_.getVornName});
    MarloxLib::Qs::PlayerPrefs::SetString("ResultData", gm_.makeResultData(words));
    gm_.StartRoutine(gm_.nextSceneResultVornGet());
    return true;
  }

  bool OpensFloor() {
    if (!gm_.isFloorStartWait && !gm_.isFairyStartWait) return false;
    gm_.updateStatus();
    FairyIsTalking();
    if (!parts::IsOpen(gm_.fairyDialog)) gm_.isFairyStartWait = false;
    return true;
  }

  bool IsOver() {
    run::Engine().Pause();
    if (gm_.IsGameOver()) return true;
    if (!RogueLib::InputManager::Instance().IsEmurateing()) {
      gm_.SetTimeScale(GameManager::MOVE_PLAYER_MODE::RESET);
    }
    return false;
  }

  bool Scrolls() {
    if (gm_.isMove || MapChipManager::Instance()->Moveing()) {
      if (!IsPast(gm_.moveDemoStartTime, gm_.moveDemoDurationTime)) {
        gm_.stoppedTime = 0;
        gm_.moveFlag = true;
        return Tell("MOVE");
      }
      gm_.EndMapMove();
    }
    CountStandingStill();
    return false;
  }

  void CountStandingStill() {
    if (std::exchange(gm_.moveFlag, false)) {
      gm_.stoppedTime = 0;
    } else if (gm_.stoppedTime > 0.5f) {
      if (!gm_.isWarp) gm_.UpdateBraveCursor();
      gm_.stoppedTime = -1;
    } else if (gm_.stoppedTime > -1) {
      gm_.stoppedTime += engine::Clock::DeltaTime();
    }
  }

  bool Waits() {
    if (!gm_.is_message_wait) return false;
    if (IsPast(gm_.messageWaitStartTime, gm_.messageWaitDurationTime)) gm_.NextMessage();
    return Tell("MSGWAIT");
  }

  bool HeroMoves() { return Hero().IsAnimation() && Tell("PANIM"); }

  bool PlaysDeferred() {
    if (gm_.reserveEffect <= 0) return false;
    Catalogue::PlayDeferredEffect(gm_);
    return Tell("REFCT");
  }

  bool EnemyDies() {
    if (gm_.demoEnemy <= 0) return false;
    const EnemyManager* figure = gm_.EnemyFigure(gm_.demoEnemy);
    if (figure && figure->IsDemoDead()) return Tell("DEMOE");
    gm_.demoEnemy = 0;
    ++gm_.destroyEnemy;
    gm_.isAllDestroy |= std::ranges::all_of(run::ActingEnemies(), &RogueLib::EnemyClass::IsDead);
    gm_.updateItemTrap();
    return Tell("DEMOE");
  }

  bool AsksAtStairs() {
    if (!parts::IsOpen(gm_._dialogStair)) return false;
    if (!gm_.IsAutoPlayFlag || !Settings().game_autoplay_config_autostair) return true;
    Settings().game_autoplay_config_enemy&& HasEnemyToFight() ? gm_.eventReady() : gm_.StairDown();
    return true;
  }

  bool HasEnemyToFight() const {
    return std::ranges::any_of(run::ActingEnemies(), [&](const RogueLib::EnemyClass* enemy) {
      return enemy->inRoomNo == run::Underfoot().roomNo &&
             !enemy->IsContainsDriverParam("AUTO_IGNORE") &&
             gm_.GetFindPathAvoidTrap(run::Player().position, enemy->position, 1000);
    });
  }

  bool AsksForSouls() { return parts::IsOpen(gm_._dialogDespair); }

  bool FairyIsTalking() {
    if (!parts::IsOpen(gm_.fairyDialog)) return false;
    if (gm_.IsAutoPlayFlag && Settings().game_autoplay_config_demoskip)
      gm_.fairyDialog->ForceClose();
    return true;
  }

  bool IsHeld() { return gm_.IsHeld(); }

  // --- The engine's step ---

  void StepEngine() {
    Hook("Hooks.RogueEngineBeforeRun");
    run::Engine().Run();
    run::Engine().UpdateFrame(true);
    Hook("Hooks.RogueEngineAfterRun");

    auto commands = RogueLib::CommandQueueManager::Instance().TakeAll();
    if (commands.empty()) return AwaitPlayer();
    gm_.logBuffer.addNewLine();
    gm_.viewCommandList = std::move(commands);
    if (IsComing(Message::BagRequested)) OpenBag();
    if (IsComing(Message::LandmineExploded)) gm_.isLandmine = true;
    if (IsComing(Message::Warped)) {
      gm_.isWarp = true;
      gm_.HideBraveCursor();
    }
    gm_.updateStatus();
  }

  bool IsComing(Message message) const {
    return std::ranges::count(gm_.viewCommandList, message, &RogueLib::COMMAND::DATA::message) > 0;
  }

  void OpenBag() {
    run::Engine().StateSaveEnable();
    if (gm_.MaySave()) run::Engine().StateSaveWaitTimes();
    gm_._uiController->unsetChangeDirectionMode();
    gm_.OpenItemMenu(0);
  }

  void AwaitPlayer() {
    gm_.isDemo = false;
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
    const std::string function = std::exchange(gm_.IdleExecuteLuaFuctionName, {});
    if (!function.empty()) Hook(function);
  }

  // --- Showing what it has queued ---

  void Walk() {
    bool refreshesFloor = false;
    while (!gm_.viewCommandList.empty()) {
      const RogueLib::COMMAND::DATA command = std::move(gm_.viewCommandList.front());
      gm_.viewCommandList.pop_front();
      Catalogue::Showing showing{gm_, command};
      Catalogue::Present(showing);
      refreshesFloor |= showing.refreshesFloor;
      if (showing.walk == Catalogue::kEnd) break;
    }
    if (gm_.viewCommandList.empty()) CatchUpWithEngine();
    if (refreshesFloor) gm_.updateItemTrap();
  }

  void CatchUpWithEngine() {
    Hero().UpdateStatusIcon();
    gm_.UpdateFootOnButton();
    for (const int enemyNo : run::Roster().actionList) {
      if (EnemyManager* figure = gm_.EnemyFigure(enemyNo)) figure->UpdateStatusIcon();
    }
    const RogueLib::EnemyClass* boss = nullptr;
    for (const RogueLib::EnemyClass& enemy : run::Roster().enemyClasses) {
      if (enemy.IsBoss() && enemy.inRoomNo == gm_.inRoomNo) boss = &enemy;
    }
    scenery::ShowBossGauge(gm_, boss && !gm_.isFloorStartWait);
    if (!boss || !gm_._bosshpGaugeController) return;
    const engine::Colour colour = TavrolinUtil::GetElementFontColors(boss->elementType)[0];
    gm_._bosshpGaugeController->SetColor(colour.r, colour.g, colour.b, colour.a);
    gm_.UpdateBossGauge(boss->enemyNo);
  }

  // --- The fall ---

  bool HasFallen() const {
    return gm_.gameOverFlag && run::Engine().phase == RogueLib::PHASE::GAMEOVER &&
           !run::Engine().IsPlayLuaEventFlag && !(gm_.fairyDialog && gm_.fairyDialog->IsRunning);
  }

  void OpenGameOver() {
    run::Engine().phase = RogueLib::PHASE::GAMEOVERING;
    gm_.gameOverFlag = false;
    gm_.is_gameover = true;
    gm_.UpdateStatusAll();
    if (gm_.IsAutoPlayFlag) gm_.OnAutoButton();
    WebApiManager::Request("game/retire", RunReport::Loss(gm_.dungeonNo), [](const Json&) {});
    pqAdsManager::ShowBattleFailAds(pqAdsManager::AdLocation::DungeonFail);

    SoundManager::PauseBGM(true);
    SoundManager::PlaySE("playerDead");
    gm_.closeMessageWindow(true);
    parts::Show(gm_._dialogGameOver, true);
    scenery::ShowControls(gm_, false);
    scenery::ShowSideButtons(gm_, false);
    Hero().SetDead();
    gm_.MessageWait(0.6f);
    gm_.viewCommandList.clear();
    run::Engine().Run();
    run::Engine().UpdateFrame(false);
  }

  GameManager& gm_;
};

}  // namespace

void GameManager::mainLoop() {
  isDemo = true;
  checkMessageWindow();
  DeveloperKeys::Poll(*this);
  FramePass(*this).Run();
}

std::vector<RogueLib::COMMAND::DATA> GameManager::CommandsToShow() const {
  return {viewCommandList.begin(), viewCommandList.end()};
}

void GameManager::eventReady() {
  run::Engine().RemoveEventWait();
  if (!parts::IsOpen(_dialogStair)) return;
  parts::Show(_dialogStair, false);
  AndroidBackKeyManager::Pop(Owner());
}
