// What layouts and scripts reach of the controller, in the order of its header.

#include "account/MonsterVorn.h"
#include "dungeon/Run.h"
#include "dungeon/core/items/PlayerBag.h"
#include "dungeonscene/bag/ItemMenuManager.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "dungeonscene/effects/ShakePanel.h"
#include "dungeonscene/figures/HPGaugeController.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/hud/StatusManager.h"
#include "dungeonscene/hud/VornMedalManager.h"
#include "dungeonscene/input/UIController.h"
#include "dungeonscene/map/MapDarkManager.h"
#include "dungeonscene/map/MiniMapManager.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonValue.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "scripting/fairy/tips/TipsDialogManager.h"

namespace {

using G = GameManager;
using ControllerClass = engine::ClassBuilder<GameManager>;

// The List functions add to one builder, passed by reference. Fields and Operations are given no
// names, so members go by their own; renaming one in C++ changes what layouts and scripts must ask
// for.
void ListScene(ControllerClass& c) {
  // Some of these are also set by code: ReadyServices fills miniMapManager and SetUpRun fills
  // m_effectCreator. _mapRoot needs a parent with a child "EnemyPrefabs", where LoadEnemyPrefab
  // keeps its templates.
  c.Fields<&G::engineObject, &G::_mapRoot, &G::_floorMapObject, &G::_floorMapBGObject,
           &G::darkMapManager, &G::miniMapManager, &G::_playerManager, &G::_playerSprite,
           &G::panelGame, &G::_effectRoot, &G::_mapEffectRoot, &G::_UIEffectRoot, &G::_effectUIRoot,
           &G::_fadeoutPanel, &G::_loadingObject, &G::m_effectCreator, &G::_itemPrefab,
           &G::_trapPrefab, &G::_eventPrefab, &G::_effectRuzududPrefab, &G::_markerPrefab,
           &G::_goldNumber, &G::particleGetGold, &G::effectPickup, &G::effectFadeOut,
           &G::_dialogStair, &G::stairGuide, &G::_dialogGameOver, &G::_dialogPickupVorn,
           &G::_dialogVornList, &G::_dialogDespair, &G::dialogActiveSKill, &G::DialogShop,
           &G::errorMessageObject, &G::storyManager, &G::fairyDialog, &G::tipsDialog>();
}

// EnterHell climbs from labelVorn and labelGold to their parents, so each label has to sit
// directly under its counter, beside "Sprite(Burst)" or "Sprite(Monster)", for the icons to
// change.
void ListHud(ControllerClass& c) {
  // _bosshpGaugeController may be left empty: EnterDungeon and UpdateBossGauge test it before use.
  // objLobiRec is switched by ApplyPlaySettings, according to whether the run is recorded.
  c.Fields<&G::_uiController, &G::_itemManager, &G::_statusManager, &G::medalManager,
           &G::_hpGaugeController, &G::_bosshpGaugeController, &G::messageWindow,
           &G::messageLogWindow, &G::spriteMessageWindow, &G::labelGold, &G::labelVorn,
           &G::labelRestTurn, &G::labelArrow, &G::labelItem, &G::mainTimerLabel, &G::labelMaxHP,
           &G::labelAttack, &G::labelDefense, &G::labelMaxHP2Adjust, &G::labelAttackAdjust,
           &G::labelDefenseAdjust, &G::labelStatus, &G::statusLabel, &G::gearRestTurn,
           &G::spriteBag, &G::footonButton, &G::buttonFootOn, &G::buttonLogView,
           &G::buttonFairyGuide, &G::buttonAuto, &G::objAutoPlayDisp, &G::objAutoPlayFilter,
           &G::objLobiRec, &G::topUIPanel, &G::leftUIPanel>();
}

// Holds the state of the start and of the floor. Most of the dungeon's flags are written by
// ReadDungeon, so a value set from outside before that is replaced.
void ListRun(ControllerClass& c) {
  // The progress number is listed twice: _progressNumber is the bare field, progressNumber goes
  // through SetProgressNumber. IsRuzUdud2 likewise has a setter, while IsRuzUdud is a plain field.
  // IsRunMainLoopFlag is read by OnStartRoutine once, before its loop, so clearing it later does
  // not leave that loop.
  c.Fields<&G::mapName, &G::autoPlayMode, &G::IsPVPReady, &G::IsPVPDemoReady,
           &G::IsCancelStatusUpdate, &G::_progressNumber>()
      .Property<&G::progressNumber, &G::SetProgressNumber>("progressNumber")
      .Property<&G::IsRuzUdud2, &G::SetIsRuzUdud2>("IsRuzUdud2")
      .Fields<&G::dungeonNo, &G::currentDungeonId, &G::IsRuzUdud, &G::IsLobi, &G::IsUnity,
              &G::IsNoContinue, &G::isNeedLoadData, &G::IsRunMainLoopFlag, &G::stageNo,
              &G::isFairyStartWait>()
      .Operations<&G::floorResetP, &G::prepareGame, &G::floorReset, &G::dispFairyStart,
                  &G::waitCutinEnd, &G::dispStageMessage, &G::PrepareTutorial,
                  &G::TutorialPrefabStart, &G::TutorialPrefabClear, &G::DestroyStoryChild,
                  &G::viewmode, &G::viewmodeP, &G::soundmute, &G::pickup, &G::SetFairyEnd,
                  &G::SetFilter1, &G::SetMarker1, &G::SetMarker2>();
}

// The properties here carry names unlike their members, so the strings are what scripts depend on,
// and the C++ names can change freely.
void ListPresentation(ControllerClass& c) {
  // viewCommandList has a getter alone and cannot be assigned. Writing waitFromLuaCoroutine calls
  // HoldForScript, reading it calls IsHeld. mainLoop already runs once a frame from
  // OnStartRoutine, so a call from a script is an additional pass.
  c.Property<&G::CommandsToShow>("viewCommandList")
      .Property<&G::IsHeld, &G::HoldForScript>("waitFromLuaCoroutine")
      .Fields<&G::isDemo, &G::isWarp, &G::isCriticalDamage, &G::IdleExecuteLuaFuctionName,
              &G::logBuffer>()
      .Operations<&G::mainLoop, &G::IsCheckDemo, &G::eventReady, &G::MessageWait, &G::NextMessage,
                  &G::AddMessage>();
}

// _enemyPrefab is indexed by the kind of enemy, enemyObjectArray by enemyNo; the two numbers must
// not be mixed up.
void ListMap(ControllerClass& c) {
  // LoadEnemyPrefab can be reached by two names, its own and "LoadEnemyPrefabL", and both lead to
  // the same function. The debug_ fields are filled by DestroyEnemyPrefabs, and only while
  // "ShowFPS" is on.
  c.Fields<&G::MC_WIDTH, &G::MC_HEIGHT, &G::inRoomNo, &G::isMove, &G::_enemyPrefab,
           &G::enemyObjectArray, &G::debug_enemyAssetCounterData_assetCount,
           &G::debug_enemyAssetCounterData_enemyList>()
      .Property<&G::IsDispMap>("IsDispMap")
      .Operation<&G::LoadEnemyPrefab>("LoadEnemyPrefabL")
      .Operations<&G::updateMapDirect, &G::updateMap, &G::UpdateMapPlayer, &G::updateDirectPlayer,
                  &G::EndMapMove, &G::UpdateMapActive, &G::deleteMapObject, &G::SetLightMapMove,
                  &G::UpdateBraveCursor, &G::HideBraveCursor, &G::SetMapMode, &G::LoadEnemyPrefab,
                  &G::DestroyEnemyPrefabs, &G::GetEnemyObjectArray, &G::makeEnemyObject,
                  &G::SpawnEnemy, &G::UpdateEnemy, &G::UpdateEnemyPosition,
                  &G::UpdateEnemyStatusIcon, &G::ShowEnemy, &G::ShowAllEnemys,
                  &G::validateEnemyPosition>();
}

// An address such as &G::UpdateStatus has to mean a single function here; an overloaded member
// would not compile in this list without a cast, which is why variants have C++ names of their
// own.
void ListViews(ControllerClass& c) {
  c.Fields<&G::_fadeoutObject>()
      .Operations<&G::makeItemObject, &G::makeItemObjectFromPoint, &G::makeItemObjectFromPlayer,
                  &G::makeEventObject, &G::makeTrapObject, &G::makeEffectObject,
                  &G::makeMarkerObject, &G::updateItemTrap, &G::updateTrap, &G::makeEffectPickup,
                  &G::playBagAnime, &G::makeEffectPickupGold, &G::makeEffectPickupGold2,
                  &G::makeEffectDevelop, &G::makeEffectFadeOut, &G::makeWipeOut, &G::makeTrapEffect,
                  &G::UpdateStatusNow, &G::UpdateStatus, &G::UpdateStatusAll, &G::UpdateStatusParam,
                  &G::updateArrowInfo, &G::UpdateFootOnButton, &G::PlusGold, &G::adjustCritical>();
}

// The name "ExecuteSkill" is given to two members: ExecuteSkill itself and, by the explicit
// string, ExecuteSkillJson. Renaming either in C++ needs care that scripts still find both under
// the one name.
void ListActions(ControllerClass& c) {
  c.Fields<&G::useSkillVornNo, &G::useSkillElement>()
      .Operations<&G::OpenActiveSkillWindow, &G::UseMonsterSkill, &G::ExecuteSkill>()
      .Operation<&G::ExecuteSkillJson>("ExecuteSkill")
      .Operations<&G::DevoteBurstSoul, &G::ChargeSkill, &G::ChargeSkillTwoMinus,
                  &G::ClearBurstPoint, &G::MaxChargeBurstPoint, &G::OpenItemMenu, &G::OpenVornMenu,
                  &G::OpenLogWindow, &G::OpenMonsterDetail, &G::SelectSacrificeVorn,
                  &G::SelectChangeVorn, &G::OpenItemDetailDialog, &G::OpenHelpPage,
                  &G::OpenShopPage, &G::CloseShopPage, &G::OnBackClick, &G::NextUpload>();
}

// EnterDungeon sets IsAutoPlayFlag and then calls updateAutoButton to match. That function is not
// in these lists, so a script that writes the field has no such call to follow it with.
void ListAutoPlay(ControllerClass& c) {
  c.Fields<&G::IsAutoPlayFlag, &G::is_not_clear_autobutton, &G::IsGameAutoPlayConfigEnemy,
           &G::IsGameAutoPlayConfigItem, &G::IsGameAutoPlayConfigStair>()
      .Operations<&G::OnAutoButton, &G::SetAutoPlay, &G::SetAutoAttack, &G::ActionAutoPlay,
                  &G::OnActionAutoPlay, &G::StopAutoPlay, &G::DisableAuto, &G::PushAttack,
                  &G::CheckAndPushAutoAisleButton, &G::GetMapData, &G::GetMapDataEnemyNo,
                  &G::GetMapDataAttackBitByPlayer, &G::GetLiveEnemys, &G::GetInRoomItems,
                  &G::GetInRoomGoals, &G::GetInRoomEvents, &G::GetInRoomNewDoors,
                  &G::GetInRoomNewDoorsByDoneDoors, &G::GetFindPathAvoidTrap,
                  &G::StepWalkableAvoidTrap, &G::StepWalkableAuto, &G::IsFullItem, &G::IsStackItem,
                  &G::GetItemFittingType, &G::GetSlotNoChangeStackItem, &G::IsAutoStackItem,
                  &G::IsAutoUseSkill, &G::GetAutoUseSkillVornNo, &G::GetPlayerItemAll>();
}

// The four lists are plain fields, so scripts can reach them directly as well as through the push,
// pop and peek operations. listChoicePointArray has no setter.
void ListCellMemory(ControllerClass& c) {
  c.Fields<&G::listGoneDoors, &G::listDoneDoors, &G::listSelectPoint, &G::listChoicePoint>()
      .Property<&G::listChoicePointArray>("listChoicePointArray")
      .Operations<&G::PushDestPosition, &G::PushDestPosition2, &G::PopDestPosition,
                  &G::PeekDestPosition, &G::PushChoicePosition, &G::PushChoicePosition2,
                  &G::PopChoicePosition, &G::PeekChoicePosition, &G::PushGoneDoors,
                  &G::PushDoneDoors, &G::SetNewRoomDoors>();
}

// isRetired can be read but not assigned, as it has a getter alone; the operations are the way to
// change how a run ends.
void ListEndings(ControllerClass& c) {
  c.Property<&G::isRetired>("isRetired")
      .Operations<&G::StairDown, &G::StairDownDirect, &G::StairReset, &G::FallDown, &G::nextFloor,
                  &G::nextScene, &G::nextSceneResult, &G::nextSceneResultVornGet,
                  &G::calcItemGoldAndScale, &G::makeResultData, &G::startNetwrokProcessForEndGame,
                  &G::failureWebApi, &G::startResultRequest, &G::IsGameOver, &G::gameContinue,
                  &G::OpenDialogBring, &G::Retire, &G::GoBackHome, &G::GoToHome, &G::RestartGame,
                  &G::gameReset, &G::SaveData, &G::ExitApplication>();
}

}  // namespace

// Has to run before a layout or script asks for the class by its name "GameManager".
void GameManager::Register() {
  auto controller = engine::Registry::Class<GameManager, engine::Component>("GameManager");
  // Instance and GetInstance are both offered to scripts, the first as a property without a
  // setter, the second as a call.
  controller.ForScripts().Property<&G::Instance>("Instance").Operations<&G::GetInstance>();
  // A new List function has no effect until it is named here. All of them need the same signature,
  // since the braces must give one type of function pointer.
  for (const auto list : {ListScene, ListHud, ListRun, ListPresentation, ListMap, ListViews,
                          ListActions, ListAutoPlay, ListCellMemory, ListEndings}) {
    list(controller);
  }
}
