#pragma once

// The controller of the dungeon scene. It sets a run and its floors up, steps the engine one update
// at a time, presents what each update has queued before it lets the next one run, and leads the
// run to its end: stairs, result, continue, giving up. Touch controls, menus and scripts act on the
// run through it. It decides no rule, and draws only through the map, the figures and the HUD.
//
// Fields and calls stand by subject, each group under the name of its source file. Scripts reach
// most of them under these very names. The controller of party battles derives from this one and
// replaces the virtual calls; whatever the scene sets may be absent there.

#include <array>
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "dungeon/core/commands/CommandData.h"
#include "dungeon/core/run/StageRecord.h"
#include "dungeon/map/CellGrid.h"
#include "engine/frame/Routine.h"
#include "engine/stream/Stream.h"
#include "foundation/collections/OrderedMap.h"
#include "foundation/json/JsonFwd.h"
#include "foundation/log/LogBuffer.h"
#include "foundation/scene/Singletons.h"

namespace engine {
class Button;
class Label;
class Sprite;
}  // namespace engine
namespace GETITEMINFORMATION {
class GetItemCounter;
}
namespace RogueLib {
class CharacterData;
class EnemyClass;
class EnemyManager;
class MapManager;
class RogueEngine;
namespace MAP {
struct FLOOR;
}
namespace PLAYER {
class BAG;
}
}  // namespace RogueLib
class EnemyManager;
class FairyDialogManager;
class GameEffectCreator;
class HPGaugeController;
class ItemMenuManager;
class MapDarkManager;
class MiniMapManager;
class MonsterVorn;
class PlayerDispManager;
class ShakePanel;
class StatusManager;
class TipsDialogManager;
class UIController;
class VornMedalManager;

class GameManager : public ScnSingleton<GameManager> {
 public:
  template <class T>
  using Ref = engine::Ref<T>;
  using ObjectRef = Ref<engine::SceneObject>;
  using LabelRef = Ref<engine::Label>;
  using POINT = RogueLib::POINT;
  using Cells = std::vector<POINT>;
  using ObjectsByCell = OrderedMap<int, ObjectRef>;  // by CellKey
  using ObjectGrid = RogueLib::CellGrid<ObjectRef>;
  using StepCost = std::function<int(POINT from, POINT to)>;

  // How fast the player's steps are played.
  enum class MOVE_PLAYER_MODE { NONE = 0, RESET = 1, STOP = 2, SHORT = 3, LONG = 4, AUTO = 5 };

  static constexpr int drawMapWidth = 9;
  static constexpr int drawMapHeight = 12;
  static constexpr float enemy_base_scale = 1.0f;

  GameManager();
  ~GameManager() override;
  static GameManager* GetInstance() { return Instance(); }

  // ==== Set in the scene ====

  // Carries the floor (MapManager) and the save of a run. With it, the engine is made at waking.
  ObjectRef engineObject;

  // The map and who stands on it.
  ObjectRef _mapRoot;  // scrolls; its parent has the child "EnemyPrefabs"
  ObjectRef _floorMapObject, _floorMapBGObject;
  Ref<MapDarkManager> darkMapManager;
  Ref<MiniMapManager> miniMapManager;
  Ref<PlayerDispManager> _playerManager;
  Ref<engine::Sprite> _playerSprite;
  Ref<ShakePanel> panelGame;

  // Where effects go: at the player, on the map, over the HUD, and on the way to the HUD.
  ObjectRef _effectRoot, _mapEffectRoot, _UIEffectRoot, _effectUIRoot;
  ObjectRef _fadeoutPanel, _loadingObject;
  Ref<GameEffectCreator> m_effectCreator;

  // Templates.
  ObjectRef _itemPrefab, _trapPrefab, _eventPrefab, _effectRuzududPrefab, _markerPrefab;
  ObjectRef _goldNumber, particleGetGold, effectPickup, effectFadeOut;

  // The HUD.
  Ref<UIController> _uiController;
  Ref<ItemMenuManager> _itemManager;
  Ref<StatusManager> _statusManager;
  Ref<VornMedalManager> medalManager;
  Ref<HPGaugeController> _hpGaugeController;
  Ref<HPGaugeController> _bosshpGaugeController;  // its parent is shown while a boss is near
  ObjectRef messageWindow, messageLogWindow;
  Ref<engine::Sprite> spriteMessageWindow;
  LabelRef labelGold, labelVorn, labelRestTurn, labelArrow, labelItem, mainTimerLabel;
  LabelRef labelMaxHP, labelAttack, labelDefense;
  LabelRef labelMaxHP2Adjust, labelAttackAdjust, labelDefenseAdjust;
  LabelRef labelStatus;
  LabelRef statusLabel;  // for developers: a word for what the frame pass waits for
  ObjectRef gearRestTurn, spriteBag, footonButton, buttonFootOn, buttonLogView, buttonFairyGuide;
  Ref<engine::Button> buttonAuto;
  ObjectRef objAutoPlayDisp, objAutoPlayFilter, objLobiRec, topUIPanel, leftUIPanel;

  // Dialogs.
  ObjectRef _dialogStair;
  LabelRef stairGuide;
  ObjectRef _dialogGameOver, _dialogPickupVorn, _dialogVornList, _dialogDespair;
  ObjectRef dialogActiveSKill, DialogShop, errorMessageObject, storyManager;
  Ref<FairyDialogManager> fairyDialog;
  Ref<TipsDialogManager> tipsDialog;

  // ==== Waking and ending (GameManager.cpp) ====

  // Opens RunPort (SceneRunPort.h) and DungeonController. A derived controller opens its own after
  // it, which are then the ones that are asked.
  void OnAwake() override;
  void OnDestroy() override;
  static void Register();  // scripts/GameManagerMembers.cpp

  // Free for scripts and for the controller of party battles.
  std::array<std::string, 6> mapName;
  int autoPlayMode = 0;
  bool IsPVPReady = false;
  bool IsPVPDemoReady = false;
  bool IsCancelStatusUpdate = false;

  // ==== The start of the scene (run/Start.cpp) ====

  // Sets the run up, plays the entry, and then calls mainLoop in every frame.
  engine::Routine OnStartRoutine() override;

  engine::Subject<int> sceneInitWaiting;  // gives each progressNumber; completes after the set-up
  int _progressNumber = 0;
  int progressNumber() const { return _progressNumber; }  // 100 once the dungeon is on screen
  void SetProgressNumber(int number);

  int dungeonNo = 0;
  int currentDungeonId = 0;
  bool IsRuzUdud = false;  // by the kind of the area
  bool IsLobi = false;
  bool IsUnity = false;
  bool IsRuzUdud2() const;  // kept by the engine
  void SetIsRuzUdud2(bool value);
  bool IsNoContinue = false;
  bool isStairUp = false;
  bool isNeedLoadData = false;  // there is a saved run to resume
  bool isAutoLoaded = false;    // it has been resumed, and the entry is not over yet
  bool IsRunMainLoopFlag = false;
  std::shared_ptr<GETITEMINFORMATION::GetItemCounter> getItemCounter;

  // ==== A floor is built and shown (run/FloorSetUp.cpp) ====

  int stageNo = 1;
  int maxStageNo = 0;
  bool IsPrepareGame = false;  // floorResetCoroutine1 runs
  bool IsPrepareGameError = false;
  int totalEnemy = 0;
  int destroyEnemy = 0;
  bool isAllDestroy = false;

  // Restores the saved run or builds the current stage, and loads the figures that it needs.
  // IsPrepareGame stays set when the run has no further stage, and so leaves for its result.
  virtual engine::Routine floorResetCoroutine1();
  // Up to five tries; `param` is left with the seed of the last. Sets IsPrepareGameError.
  virtual void floorResetP(RogueLib::STRUCT::STAGE& param);
  virtual void prepareGame();  // shows the floor that the engine holds
  void floorReset();           // all of that at once, for scripts

  // ==== Openings, tutorials and switches for scripts (run/Opening.cpp) ====

  bool isFloorStartWait = false;  // the engine stands still during these two
  bool isFairyStartWait = false;
  int ViewMode = 0;

  engine::Routine dispFairyStart(bool effect_wait);
  engine::Routine waitCutinEnd();
  engine::Routine dispStageMessage(int stage);
  engine::Routine dispBonusMessage();
  void PrepareTutorial();
  void TutorialPrefabStart(int no);
  void TutorialPrefabClear(const std::string& message_no);
  void DestroyStoryChild();
  void viewmode() { viewmodeP((ViewMode % 8 + 1) % 8); }
  void viewmodeP(int typeNo) { ViewMode = typeNo; }
  void soundmute();
  void pickup();
  void SetFairyEnd() {}
  void SetFilter1() {}
  void SetMarker1();
  void SetMarker2();

  // ==== The frame pass (presentation/DungeonPass.cpp) ====

  std::deque<RogueLib::COMMAND::DATA> viewCommandList;  // still to be shown, the oldest first
  bool isDemo = false;  // false only after a pass that found the engine waiting for the player
  // Two holds that stop the engine and the list. A script's also bars saving.
  bool waitFromLuaCoroutine = false;
  bool waitFromFrame = false;
  bool isClear = false;  // by a vorn that was picked up
  float demoWaitStartTime = 0;
  std::string getVornName;
  int reserveEffect = 0;  // follows the motion of the player's figure; see DeferredEffect
  int demoEnemy = 0;      // whose death is being shown
  bool isWarp = false;
  bool isLandmine = false;
  bool isCriticalHit = false;     // the next hit on an enemy
  bool isCriticalDamage = false;  // the next hit on the player
  bool isDropedItem = false;
  bool isStairDialogFirst = true;  // the next notice of stairs asks the player
  bool gameOverFlag = false;
  bool isAutoOpenItemMenu = false;  // these two when the engine next waits for the player
  std::string IdleExecuteLuaFuctionName;

  virtual void mainLoop();
  bool IsHeld() const { return waitFromLuaCoroutine || waitFromFrame; }
  void HoldForScript(bool holds) { waitFromLuaCoroutine = holds; }
  std::vector<RogueLib::COMMAND::DATA> CommandsToShow() const;  // a copy, for scripts
  bool IsCheckDemo() const { return is_message_wait || !viewCommandList.empty(); }
  virtual void eventReady();  // closes the question at the stairs, and lets the turn go on

  // ==== Waits, speed and the message window (presentation/Timing.cpp) ====

  MOVE_PLAYER_MODE movePlayerMode = MOVE_PLAYER_MODE::NONE;
  bool is_message_wait = false;
  float messageWaitStartTime = 0;
  float messageWaitDurationTime = 0;
  MarloxLib::LogBuffer logBuffer;
  bool is_close_message_window = false;
  float messageDispStartTime = 0;
  float messageDispDurationTime = 0.6f;

  void SetTimeScale(MOVE_PLAYER_MODE playerMode);
  float CalcModeDemoDurationTime(bool isNaname) const;  // of one step, straight or diagonal
  virtual void MessageWait(float wait_time);            // ignored while another wait runs
  virtual void NextMessage();                           // ends it
  engine::Routine playSoundWait(float wait, std::string target);
  virtual void AddMessage(const std::string& message);
  void SetMessageText(const std::string& text);  // of the window; not logged
  void openMessageWindow();
  void closeMessageWindow(bool immediate);  // or when it has been shown for long enough
  void checkMessageWindow();

  // ==== The view of the map (view/MapView.cpp) ====

  float MC_WIDTH = 100;
  float MC_HEIGHT = 100;
  int lastplayer_x = 0;  // the cell in the middle of the view
  int lastplayer_y = 0;
  int inRoomNo = -1;                      // -1 in corridors
  RogueLib::CellGrid<uint8_t> viewFlag;   // where figures are shown
  RogueLib::CellGrid<uint8_t> viewFlag2;  // where enemies are on the mini map as well
  bool isMove = false;                    // the map scrolls
  bool moveFlag = false;                  // it did in the last pass
  float moveDemoStartTime = 0;
  float moveDemoDurationTime = 0;
  float stoppedTime = 0;  // since then; -1 once the brave mark has been shown
  bool isDispMap = false;
  static ObjectGrid mapObjectArray;
  std::deque<ObjectRef> mapPool;

  engine::Vector3 CellPosition(const POINT& cell) const;  // below _mapRoot
  static int CellKey(const POINT& cell) { return cell.y * ObjectGrid::kWidth + cell.x; }
  static POINT CellOfKey(int key) { return {key % ObjectGrid::kWidth, key / ObjectGrid::kWidth}; }
  virtual void updateMapDirect();
  virtual void updateMap(bool direct, bool teleport);
  void UpdateMapPlayer(POINT pos, bool direct, bool isTeleport, bool isBlowback);
  void updateDirectPlayer(POINT pos);  // the scroll alone
  virtual void EndMapMove();
  void UpdateMapActive(int centerX, int centerY);
  void deleteMapObject(ObjectRef obj);
  void SetLightMapMove();
  virtual void CreatePlayerViewArea();
  void UpdateBraveCursor();
  void HideBraveCursor();
  void SetMapMode(bool disp_map, bool lock_map);
  bool IsDispMap() const { return isDispMap; }
  static int getPlayerDirection(int px, int py, int ex, int ey);

  // ==== Enemies' figures (view/EnemyFigures.cpp) ====

  std::array<ObjectRef, 2048> _enemyPrefab;     // by figure number
  std::array<ObjectRef, 512> enemyObjectArray;  // by enemy number
  int debug_enemyAssetCounterData_assetCount = 0;
  std::string debug_enemyAssetCounterData_enemyList;
  float validateEnemyTime = 0;

  engine::Stream<ObjectRef> LoadEnemyPrefab(int kind);
  void DestroyEnemyPrefabs();  // those that the floor does not need
  ObjectRef GetEnemyObjectArray(int enemyNo) const;
  EnemyManager* EnemyFigure(int enemyNo) const;  // none without one
  virtual void makeEnemyObject(RogueLib::EnemyClass& enemyObject, int x, int y, int eid);
  virtual RogueLib::EnemyClass* SpawnEnemy(int enemyNo);
  virtual void UpdateEnemy(int enemyNo, POINT from, POINT to);
  virtual void UpdateEnemyPosition(RogueLib::EnemyClass& enemy, POINT pos);
  virtual void UpdateEnemyStatusIcon(int enemyNo);
  virtual void ShowEnemy(RogueLib::EnemyClass& enemyData, int eid, bool show);
  void ShowAllEnemys();
  void UpdateBossGauge(int enemyNo);  // nothing for other enemies
  void validateEnemyPosition();

  // ==== Items, goals and traps (view/FloorObjects.cpp) ====

  std::array<ObjectRef, 512> itemObjectArray;  // by the number of the floor item
  ObjectsByCell goalObjectArray, trapObjectArray, effectObjectArray;
  std::array<ObjectRef, 4> markerObjectArray;

  void makeItemObject(int index, int x, int y, bool is_init);
  void makeItemObjectFromPoint(int index, int x, int y, POINT fromPos);
  virtual void makeItemObjectFromPlayer(int index, int x, int y);
  void makeEventObject(const std::string& goalCommand, int x, int y);
  void makeTrapObject(int trapId, int x, int y);
  void makeEffectObject(int index, int x, int y);
  void makeMarkerObject(int index, int x, int y);
  void ShowItems();
  void ShowGoals();
  void ReUpdateGoal();
  virtual void updateItemTrap();  // drops the figures of items that are gone, shows found traps
  void updateTrap(POINT pos);     // (0, 0): all

  // ==== Small effects (view/SceneEffects.cpp) ====

  ObjectRef _fadeoutObject;  // covers the screen from one floor to the next

  void makeEffectPickup();
  void playBagAnime();
  void makeEffectPickupGold(ObjectRef map_floor, int gold_number);
  void makeEffectPickupGold2(int x, int y, int gold_number);
  void makeEffectDevelop();
  void makeEffectFadeOut();
  void makeWipeOut(const std::string& kind_name);
  virtual engine::Routine makeTrapEffect(int trap_type);

  // ==== The status (view/StatusView.cpp) ====

  // What the HUD shows: the numbers of the moment that is being presented, not the engine's.
  int now_level = 0;
  int now_hitpoint = 0;
  int now_maxhitpoint = 0;
  int now_gold = 0;
  int now_vorn = 0;
  int last_rest_turn = 999;

  void updateStatusNow();       // takes the engine's
  virtual void updateStatus();  // draws them
  void UpdateStatusNow() { updateStatusNow(); }
  virtual void UpdateStatus(int rest_turn);
  void UpdateStatusAll();  // both
  engine::Routine tweenRestTurn(int before_turn, int after_turn);
  void UpdateStatusParam(int color_bit);
  void updateItemInfo();
  void updateArrowInfo();
  void UpdateFootOnButton();
  void PlusGold(int gold);
  void adjustCritical();
  void SetTimeZeroEffect();
  void UnsetTimeZeroEffect();

  // ==== The player's actions (play/Actions.cpp) ====

  int useSkillVornNo = 0;  // the slot, from 0, whose skill dialog was opened last
  std::string useSkillElement = "NONE";

  void OpenActiveSkillWindow(int vorn_no);  // from 1
  void UseMonsterSkill();
  void ExecuteSkill(const std::string& json, POINT pos, int dir, int targetType,
                    RogueLib::CharacterData* fromCharacter);
  void ExecuteSkillJson(const Json& json, POINT pos, int dir, int targetType,
                        RogueLib::CharacterData* fromCharacter);
  void DevoteBurstSoul();
  void addDevoteBurstSoulMessage(int souls);
  void ChargeSkill();
  void ChargeSkillTwoMinus();
  void ClearBurstPoint();
  void MaxChargeBurstPoint();

  // ==== Menus and pages (play/Menus.cpp) ====

  void OpenItemMenu(int is_open_menu);  // 1: and the menu dialog
  void OpenVornMenu();
  void OpenLogWindow();  // or closes it
  void OpenMonsterDetail(std::shared_ptr<MonsterVorn> vorn);
  void SelectSacrificeVorn();
  void SelectChangeVorn();
  void OpenItemDetailDialog() {}
  void OpenHelpPage();
  void OpenShopPage();
  void CloseShopPage();
  void OnBackClick();
  void NextUpload();
  bool dialogActiveCheck() const;

  // ==== Auto-play (play/AutoPlay.cpp); the script "ActionAutoPlay" decides ====

  bool IsAutoPlayFlag = false;
  bool is_not_clear_autobutton = false;  // it may not be switched on in this dungeon
  float autoPlayStartTime = 0;
  float autoPlayDurationTime = 0.5f;
  bool IsGameAutoPlayConfigEnemy = false;
  bool IsGameAutoPlayConfigItem = false;
  bool IsGameAutoPlayConfigStair = false;
  bool wantsToAct = false;  // the player has touched something since the last turn was shown

  void OnAutoButton();
  void updateAutoButton();
  void SetAutoPlay();  // these two act at most once in autoPlayDurationTime
  void SetAutoAttack();
  void PutOffAutoAttack();  // while a turn is shown, and longer while the player does something
  void ActionAutoPlay();
  void OnActionAutoPlay();
  void StopAutoPlay();  // when the player is starving or weak
  void DisableAuto();
  void PushAttack();
  bool CheckAndPushAutoAisleButton();

  // ==== What that script may ask (play/Queries.cpp); cells come row by row ====

  RogueLib::MAP::FLOOR GetMapData(int x, int y) const;
  int GetMapDataEnemyNo(int x, int y) const;
  bool GetMapDataAttackBitByPlayer() const;
  std::vector<Ref<RogueLib::EnemyClass>> GetLiveEnemys() const;
  Cells GetInRoomItems() const;
  Cells GetInRoomGoals() const;
  Cells GetInRoomEvents(const std::string& contain) const;
  Cells GetInRoomNewDoors() const;
  Cells GetInRoomNewDoorsByDoneDoors() const;
  std::optional<Cells> GetFindPathAvoidTrap(POINT from, POINT to, int movePoint) const;
  static StepCost StepWalkableAvoidTrap(RogueLib::MapManager& map);
  static StepCost StepWalkableAuto(RogueLib::MapManager& map, RogueLib::EnemyManager& enemymgr);
  bool IsFullItem(int item_no) const;
  bool IsStackItem(int item_no) const;
  std::string GetItemFittingType(int item_no) const;
  int GetSlotNoChangeStackItem() const;
  bool IsAutoStackItem() const;
  bool IsAutoUseSkill() const;
  int GetAutoUseSkillVornNo() const;
  std::optional<std::vector<std::shared_ptr<RogueLib::PLAYER::BAG>>> GetPlayerItemAll() const;

  // ==== And what it remembers on one floor, each cell once (play/CellMemory.cpp) ====

  Cells listGoneDoors, listDoneDoors;
  Cells listSelectPoint, listChoicePoint;  // stacks: the last cell is on top

  void PushDestPosition(int x, int y);
  void PushDestPosition2(int x, int y);  // only a cell that can be walked on
  std::optional<POINT> PopDestPosition();
  std::optional<POINT> PeekDestPosition() const;
  void PushChoicePosition(int x, int y);
  void PushChoicePosition2(int x, int y);
  std::optional<POINT> PopChoicePosition();
  std::optional<POINT> PeekChoicePosition() const;
  Cells listChoicePointArray() const;  // the top first
  void PushGoneDoors(int x, int y);
  void PushDoneDoors(int x, int y);
  void SetNewRoomDoors();

  // ==== To the next floor (run/Stairs.cpp) ====

  engine::RoutineHandle floorChange;  // nextFloor, while it runs

  void StairDown();  // on the last floor this clears the dungeon
  void StairDownDirect();
  void StairReset();  // the same stage once more
  virtual void FallDown();
  engine::Routine nextFloor();
  engine::Routine nextScene();  // home, without a result

  // ==== The clear (ending/Clear.cpp) ====

  bool isClearing = false;  // one of the two routines has begun; a second one does nothing
  bool isRequest = false;   // the result is on its way
  bool isNetworkFlag = false;
  bool networkErrorFlag = false;

  engine::Routine nextSceneResult();
  engine::Routine nextSceneResultVornGet();
  void startResultRequest();
  int calcItemGoldAndScale(bool is_gold);  // the scales take draws
  std::string makeResultData(const std::string& game_result) const;
  engine::Routine startNetwrokProcessForEndGame();
  void failureWebApi(const std::string& apiName, int resultCode);

  // ==== Defeat, giving up and errors (ending/Defeat.cpp) ====

  bool is_gameover = false;
  bool is_retired = false;
  bool isContinueRequested = false;

  virtual bool IsGameOver();
  void gameContinue();
  void OpenDialogBring();
  void Retire();
  bool isRetired() const { return is_retired; }
  void GoBackHome();                         // without a result
  void GoToHome();                           // with one
  engine::Routine gotoHome(bool isGivenUp);  // then a lesson ends with its run
  void RestartGame();
  void gameReset();
  void ShowErrorDialog(const std::string& exMessage);  // leads home, with the stamina back

  // ==== Saving (ending/Saving.cpp) ====

  bool MaySave() const;  // not in a tutorial, nor while a script holds the dungeon
  void SaveData();
  virtual void ExitApplication();
  void OnPause(bool paused) override;
  void OnQuit() override { ExitApplication(); }

 private:
  struct Ports;

  std::unique_ptr<Ports> ports_;
  std::unique_ptr<RogueLib::RogueEngine> engine_;
};
