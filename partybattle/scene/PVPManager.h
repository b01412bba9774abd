#pragma once

// The controller of the scene of party battles, "05_Pvp". It takes a duel or a stage of the tower
// from PVPManagerParam, fights it once unseen for its outcome, reports a fresh duel's to the
// server, and then fights it again from the same seed, step by step on screen. It decides no rule:
// whatever it shows, pauses or skips, the battle is the same one.
//
// Fields and calls stand by subject, each group under the name of its source file. Scripts reach
// most of them under these very names. Of the dungeon's controller it keeps the map, the figures,
// the effects, the frame pass and the message log.

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "dungeonscene/controller/GameManager.h"
#include "partybattle/scene/run/BattleOutcome.h"

namespace Master {
class PresentCommand;
}
namespace RogueLib {
class PVPEngine;
}
namespace RoguePVP {
class Party;
struct Match;
}  // namespace RoguePVP
class DialogGameOver;
class OpeningAnimation;
class OverKillManager;
class PVPManagerParam;
class PVPPartyHitPointGuage;
class PVPResultDialogManager;
class PVPVornMedalManager;

class PVPManager final : public GameManager {
 public:
  static constexpr float moveDemoDurationBaseTime = 0.1f;

  // Under the setting "PvpAutoTest": writes a line to pvplog.txt for a battle that ends otherwise
  // on screen than it did ahead (run/PvpAutoTest.cpp).
  struct PvpAutoTest {
    int64_t history_id = 0;
    int startSeedNo = 0;
    int startRandCounter = 0;
    int LastP1Hp = 0;
    int LastP2Hp = 0;
    int LastTurnNo = 0;

    static bool IsOn();
    void Init(int64_t history_id, int seedNo, int randCounter);
    void EndSimu(int p1Hp, int p2hp, int turnNo);
    void GameOver(int p1Hp, int p2hp, int turnNo) const { Compare("GameOver", p1Hp, p2hp, turnNo); }
    void P13(int p1Hp, int p2hp, int turnNo) const { Compare("P13", p1Hp, p2hp, turnNo); }
    static void WriteText(const std::string& message);

   private:
    void Compare(const std::string& moment, int p1Hp, int p2hp, int turnNo) const;
  };

  PVPManager();
  ~PVPManager() override;
  static PVPManager* GetPVPInstance();  // none in any other scene

  // ==== Set in the scene ====

  ObjectRef battleObject;  // carries the floor (MapManager). With it, the engine is made at waking
  ObjectRef _BattleStartAnimation;
  std::vector<Ref<PVPPartyHitPointGuage>> partyGuage;  // of party 1 and party 2
  ObjectRef objSoulHacker;                             // the shade behind the members' souls
  ObjectRef prefabTurnStart, prefabTurnStartStop;
  ObjectRef objOverKillFilter, ObjSilentDemoFilter;
  Ref<DialogGameOver> dialogGameOver;

  // Free for scripts.
  std::vector<std::shared_ptr<MonsterVorn>> oldVorns;
  int oldGrade = 0;
  int oldPoint = 0;
  ObjectRef objBossMessage, ObjOverKill;
  LabelRef labelBossMessage;
  int AssistSkillPower = 0;

  // ==== Waking, modes and the clock (PVPManager.cpp) ====

  void OnAwake() override;
  void OnDestroy() override;  // the time scale is plain again
  static void Register();     // scripts/PVPManagerMembers.cpp

  PVPManagerParam& pvpparam() const;
  RogueLib::PVPEngine& pvpengine() const;  // throws while the scene has none
  RoguePVP::Party* FieldParty(int partyNo) const;
  bool IsPvpPlayMode() const;
  bool IsReplayMode() const;
  bool IsSoloDuelMode() const;
  bool IsCoverParty() const { return IsSoloDuelMode(); }
  bool IsBossStage() const;  // its parties act one after the other

  // Nobody else sets the time scale of the scene. Battle is the chosen speed.
  enum class Pace { Still, Plain, Battle };
  void SetPace(Pace pace);

  // A party battle has no player to fall, no stairs and no save.
  void FallDown() override {}
  void ExitApplication() override {}
  void OnPause(bool /*pauseStatus*/) override {}
  void eventReady() override;
  bool IsGameOver() override { return is_gameover; }

  // ==== The start, and one battle from its set-up to its outcome (run/Start.cpp) ====

  int64_t history_id = 0;
  int stage_id = 0;
  int maxTurn = 0;
  RogueLib::STRUCT::STAGE param;  // with the seed that has built the stage
  BattleOutcome outcome;          // of the pass ahead
  bool is_pvp_win = false;
  int64_t mvp_vorn_id = 0;
  PvpAutoTest pvpAutoTest;
  engine::RoutineHandle mainRoutine;  // StartMain, while it runs

  engine::Routine OnStartRoutine() override;
  void BeginBattle();  // starts StartMain, and ends that of the last stage
  engine::Routine StartMain();

  // Every pass is set up by these, in this order. The entry of a stage of the tower stops after
  // ResetBattle, and then only sets the match's rule and parties.
  void ResetBattle();
  RoguePVP::Match CurrentMatch() const;  // from the record of the mode, `param` and `maxTurn`
  void TakeField();                      // throws when the stage cannot be built or taken
  void FightAhead();

  // ==== A fresh duel's report (run/Report.cpp) ====

  std::shared_ptr<Master::PresentCommand> BattleReward;
  bool is_request = false;

  void ReportResult();

  // ==== The battle on screen, up to its first turn (run/Opening.cpp) ====

  bool playFlag = false;      // cleared to show the battle again
  bool is_play_game = false;  // the opening is over
  bool isStarted = false;
  bool IsOpeningAnimation = false;
  int leaderNo = 0;  // whose place an assist takes
  std::array<std::string, 2> active_souls;

  void NameSides();
  engine::Routine Rebuild();      // the same battle once more, with its figures
  engine::Routine PlayOpening();  // banner, members, souls
  void OnStartBattle();           // the banner has ended
  bool IsStarted() const { return isStarted; }
  int charaBossEnemyNo() const;  // kept by the engine; -1 without a boss
  void SetCharaBossEnemyNo(int enemyNo);

  // ==== The frame pass (presentation/BattlePass.cpp) ====

  int now_turn = 0;
  bool redrawGuageFlag = true;
  bool IsGameOverFlag = true;   // the engine has said its last word
  bool is_silent_demo = false;  // the rest of the battle is skipped
  bool IsLeaderChangeEnd = false;

  void mainLoop() override;
  void ForgetShown();  // commands, waits and messages of the last pass

  // ==== Waits, the message window and the turn (presentation/Timing.cpp) ====

  int last_turn = 0;
  int spokenOf = 0;  // the member that the shown command is about
  ObjectRef dispTurnStartStop;

  void MessageWait(float wait_time) override;
  void NextMessage() override;
  void AddMessage(const std::string& message) override;
  void Log(const std::string& message);  // without the window
  static std::string InPartyColour(const std::string& name, int partyNo);
  void SetActiveMessageWindow(bool isActiveFlag);
  std::string MessageWindowText() const;
  void SetMessageWindowText(const std::string& text);  // not logged
  void updateStatus() override {}
  void UpdateStatus(int rest_turn) override;
  void UpdateSkillTexts();                    // where skills are charged by turns
  void ShowTurnBanner(int turn, bool stops);  // counted from 0, as the rules do

  // ==== The board (view/Board.cpp) ====

  bool runFloorResetCoroutine = false;
  ObjectRef bossEnemy;  // an object of the stage, too large for a figure
  int bossEnemyNo = 0;
  OrderedMap<int, ObjectRef> extraObjectTemplates;  // by the id that the map gives them

  void floorResetP(RogueLib::STRUCT::STAGE& stage) override;
  engine::Routine floorResetCoroutine1() override;  // loads the figures
  engine::Routine floorResetCoroutine2();           // places the stage's objects
  void prepareGame() override;                      // makes every figure, hidden

  void updateMapDirect() override { updateMap(true, false); }
  void updateMap(bool direct, bool teleport) override;
  void UpdateMap(POINT pos, bool direct, bool teleport);
  void StartMoveDemo();  // the frame pass waits moveDemoDurationTime for a figure or the map
  void EndMapMove() override;
  void CreatePlayerViewArea() override;

  // makeItemObject and ShowItems are the dungeon's.
  void makeItemObjectFromPlayer(int /*index*/, int /*x*/, int /*y*/) override {}
  void updateItemTrap() override;

  // ==== The members' figures (view/Figures.cpp) ====

  void makeEnemyObject(RogueLib::EnemyClass& enemyObject, int x, int y, int eid) override;
  RogueLib::EnemyClass* SpawnEnemy(int enemyNo) override;
  void UpdateEnemy(int enemyNo, POINT from, POINT to) override;
  void UpdateEnemyPosition(RogueLib::EnemyClass& enemy, POINT pos) override;
  void UpdateEnemyStatusIcon(int enemyNo) override;
  void ShowEnemy(RogueLib::EnemyClass& enemyData, int eid, bool show) override;
  void UpdateStatusIcons();
  PVPPartyHitPointGuage* PartyGauge(int partyNo) const;  // may be none
  void InitializePartyGauges();
  void UpdatePartyGauges();
  void UpdateHPGaugeAll();  // both

  // ==== Skills, assists, the over-kill and traps (view/Shows.cpp) ====

  bool hasFeverBegun = false;  // for the player: the engine may be in the over-kill turn before
  engine::RoutineHandle assistEntry;  // hideEnemy, while it runs

  void UseMonsterSkillPVP(int enemyNo, bool hidden_enemy);
  void SummonAssist(int enemy_no);  // over the field; hideEnemy then brings it down
  engine::Routine hideEnemy(Ref<EnemyManager> em, int enemy_no);
  void dispAssistVorn(int enemy_no);
  void ResetVornChange(int enemyNo);
  void CheckAssistSkillNotUse();  // gives back what was armed and has not fired
  engine::Routine makeOverKillIcon();
  void EndOverKillShow();
  void resetVornMedal();
  engine::Routine makeTrapEffect(int trap_type) override;
  void MakeAnimation(ObjectRef target);

  // ==== The controls (hud/Controls.cpp) ====

  std::array<ObjectRef, 2> medals;
  ObjectRef support_medals;  // in the tower
  Ref<engine::Button> button_speed_rate, button_pause, button_result;
  int pvp_play_speed_rate = 1;  // to 3
  bool is_pvp_pause = false;
  bool is_turn_stop_mode = false;
  bool IsAssistCutinType = false;  // for developers: assists are chosen at each turn's start
  bool IsEnemyHpGauge = true;
  bool IsDispSouls = false;
  bool IsTapScreen = false;

  void FindControls();
  PVPVornMedalManager* Medals(int partyNo) const;  // both may be none
  PVPVornMedalManager* SupportMedals() const;
  std::vector<PVPVornMedalManager*> AllMedals() const;
  void enableSystemButton(bool enable);
  void ShowSoulTexts(bool isShown);
  void SetSpeedRate(int rate);  // for now: only the player's choice is stored
  void OnChangeSpeed();
  void TogglePause();  // for developers; "OnPause" in layouts, since the engine has that name here
  void OnPushTurnStopMode();
  void OnTurnStart();
  void OnTapScreen();
  void OnUnlock(bool force);
  void OnSkipDemo();
  void OnTapHPGauge();
  void OpenPVPLogWindow();  // or closes it
  void HideResultButton();
  void ShowResultButton();

  // ==== The end of the battle, and the ways on (result/Ending.cpp) ====

  bool is_disp_result = false;
  bool startBack = false;            // the player is leaving, or has asked for the replay
  engine::RoutineHandle resultWait;  // from the end of the battle to its result

  void EndBattle();
  engine::Routine dispResultDialog();
  engine::Routine dispResultDialogOrContinue();
  void dispResult();
  engine::Routine LogRest();  // of a duel whose result is shown before its end
  void dispSoloDuelResult();
  void dispDialogContinue();
  void OnResult();
  void OnReplay();
  void OnBackHome(bool force);
  void OnLoseSoloDuel();
  void OnRetireBackHome();
  engine::Routine nextHomeScene();
  void NextUploadPVP();
  void LeaveWithError();  // the battle cannot be set up

  // ==== What the result shows (result/Records.cpp) ====

  PVPResultDialogManager* ResultDialog() const;  // of the mode
  int GetOldGrade() const;
  int GetOldPoint() const;
  int GetNewGrade() const;
  int GetNewPoint() const;
  std::string GetBattleName() const;
  std::string DescribeOutcome() const;  // how the duel was decided
  std::shared_ptr<MonsterVorn> GetOldVorn(int64_t id) const;
  std::shared_ptr<MonsterVorn> GetNewVorn(int64_t id) const;
  void StopPlayRecording();

  // ==== From stage to stage of the tower (tower/Stages.cpp) ====

  // A plain preference. A script that fills it has the stage begin without an intermission.
  static constexpr std::string_view kSavedTowerBattle = "tower_battle_param_save_data";

  Ref<OverKillManager> overKillManager;
  bool EndMainFlag = false;     // the stage is over
  bool ContinueFlag = false;    // and will be fought again
  bool IsInterMission = false;  // until the player goes on and the server has heard of it
  bool entersBattle = false;    // the stage that was entered is to be fought

  engine::Routine RunTower();  // calls BeginBattle for each stage
  // Before the set-up; answers by entersBattle.
  engine::Routine EnterTowerStage();
  engine::Routine Rest();         // the intermission, and its request
  bool UseItemsAgain();           // those of a stage that is taken up again; whether there are any
  engine::Routine RepeatStage();  // after a continue
  void ReadNextStage();

  // ==== The tower's requests (tower/Requests.cpp) ====

  using Answered = std::function<void(bool)>;

  void ReqInterMission(Answered on_result_action, bool first);
  engine::Routine ReqInterMissionYield(Answered on_result_action, bool first);
  void ReportStageResult(const BattleOutcome& shown);  // at the end of a battle
  engine::Routine SendStageResult();
  engine::Routine RepeatRefusedStageResult();  // the server lets no run go on without it
  std::string owedStageResult;                 // as JSON, until the server has taken it
  engine::RoutineHandle sendingStageResult;
  void ReqRetire(Answered on_result_action);
  engine::Routine ReqRetireYield(Answered on_result_action);
  void ContinueSoloDuel();
  void RetireSoloDuel();
  void LeaveTower();  // clears, withdraws or retires; a refusal clears startBack
  engine::Routine ClearTower(bool isCleared);
  void StayInTower();  // after a refusal

 private:
  struct Ports;

  std::unique_ptr<Ports> ports_;
  std::unique_ptr<RogueLib::PVPEngine> engine_;
};
