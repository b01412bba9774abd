// What layouts and scripts reach of the controller, in the order of its header.

#include "account/MonsterVorn.h"
#include "dungeon/core/items/PlayerBag.h"
#include "dungeonscene/bag/ItemMenuManager.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/RunAccess.h"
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

void ListScene(ControllerClass& c) {
  c.Field("engineObject", &G::engineObject)
      .Field("_mapRoot", &G::_mapRoot)
      .Field("_floorMapObject", &G::_floorMapObject)
      .Field("_floorMapBGObject", &G::_floorMapBGObject)
      .Field("darkMapManager", &G::darkMapManager)
      .Field("miniMapManager", &G::miniMapManager)
      .Field("_playerManager", &G::_playerManager)
      .Field("_playerSprite", &G::_playerSprite)
      .Field("panelGame", &G::panelGame)
      .Field("_effectRoot", &G::_effectRoot)
      .Field("_mapEffectRoot", &G::_mapEffectRoot)
      .Field("_UIEffectRoot", &G::_UIEffectRoot)
      .Field("_effectUIRoot", &G::_effectUIRoot)
      .Field("_fadeoutPanel", &G::_fadeoutPanel)
      .Field("_loadingObject", &G::_loadingObject)
      .Field("m_effectCreator", &G::m_effectCreator)
      .Field("_itemPrefab", &G::_itemPrefab)
      .Field("_trapPrefab", &G::_trapPrefab)
      .Field("_eventPrefab", &G::_eventPrefab)
      .Field("_effectRuzududPrefab", &G::_effectRuzududPrefab)
      .Field("_markerPrefab", &G::_markerPrefab)
      .Field("_goldNumber", &G::_goldNumber)
      .Field("particleGetGold", &G::particleGetGold)
      .Field("effectPickup", &G::effectPickup)
      .Field("effectFadeOut", &G::effectFadeOut)
      .Field("_dialogStair", &G::_dialogStair)
      .Field("stairGuide", &G::stairGuide)
      .Field("_dialogGameOver", &G::_dialogGameOver)
      .Field("_dialogPickupVorn", &G::_dialogPickupVorn)
      .Field("_dialogVornList", &G::_dialogVornList)
      .Field("_dialogDespair", &G::_dialogDespair)
      .Field("dialogActiveSKill", &G::dialogActiveSKill)
      .Field("DialogShop", &G::DialogShop)
      .Field("errorMessageObject", &G::errorMessageObject)
      .Field("storyManager", &G::storyManager)
      .Field("fairyDialog", &G::fairyDialog)
      .Field("tipsDialog", &G::tipsDialog);
}

void ListHud(ControllerClass& c) {
  c.Field("_uiController", &G::_uiController)
      .Field("_itemManager", &G::_itemManager)
      .Field("_statusManager", &G::_statusManager)
      .Field("medalManager", &G::medalManager)
      .Field("_hpGaugeController", &G::_hpGaugeController)
      .Field("_bosshpGaugeController", &G::_bosshpGaugeController)
      .Field("messageWindow", &G::messageWindow)
      .Field("messageLogWindow", &G::messageLogWindow)
      .Field("spriteMessageWindow", &G::spriteMessageWindow)
      .Field("labelGold", &G::labelGold)
      .Field("labelVorn", &G::labelVorn)
      .Field("labelRestTurn", &G::labelRestTurn)
      .Field("labelArrow", &G::labelArrow)
      .Field("labelItem", &G::labelItem)
      .Field("mainTimerLabel", &G::mainTimerLabel)
      .Field("labelMaxHP", &G::labelMaxHP)
      .Field("labelAttack", &G::labelAttack)
      .Field("labelDefense", &G::labelDefense)
      .Field("labelMaxHP2Adjust", &G::labelMaxHP2Adjust)
      .Field("labelAttackAdjust", &G::labelAttackAdjust)
      .Field("labelDefenseAdjust", &G::labelDefenseAdjust)
      .Field("labelStatus", &G::labelStatus)
      .Field("statusLabel", &G::statusLabel)
      .Field("gearRestTurn", &G::gearRestTurn)
      .Field("spriteBag", &G::spriteBag)
      .Field("footonButton", &G::footonButton)
      .Field("buttonFootOn", &G::buttonFootOn)
      .Field("buttonLogView", &G::buttonLogView)
      .Field("buttonFairyGuide", &G::buttonFairyGuide)
      .Field("buttonAuto", &G::buttonAuto)
      .Field("objAutoPlayDisp", &G::objAutoPlayDisp)
      .Field("objAutoPlayFilter", &G::objAutoPlayFilter)
      .Field("objLobiRec", &G::objLobiRec)
      .Field("topUIPanel", &G::topUIPanel)
      .Field("leftUIPanel", &G::leftUIPanel);
}

void ListRun(ControllerClass& c) {
  c.Field("mapName", &G::mapName)
      .Field("autoPlayMode", &G::autoPlayMode)
      .Field("IsPVPReady", &G::IsPVPReady)
      .Field("IsPVPDemoReady", &G::IsPVPDemoReady)
      .Field("IsCancelStatusUpdate", &G::IsCancelStatusUpdate)
      .Field("_progressNumber", &G::_progressNumber)
      .Property<&G::progressNumber, &G::SetProgressNumber>("progressNumber")
      .Property<&G::IsRuzUdud2, &G::SetIsRuzUdud2>("IsRuzUdud2")
      .Field("dungeonNo", &G::dungeonNo)
      .Field("currentDungeonId", &G::currentDungeonId)
      .Field("IsRuzUdud", &G::IsRuzUdud)
      .Field("IsLobi", &G::IsLobi)
      .Field("IsUnity", &G::IsUnity)
      .Field("IsNoContinue", &G::IsNoContinue)
      .Field("isNeedLoadData", &G::isNeedLoadData)
      .Field("IsRunMainLoopFlag", &G::IsRunMainLoopFlag)
      .Field("stageNo", &G::stageNo)
      .Field("isFairyStartWait", &G::isFairyStartWait)
      .Operation<&G::floorResetP>("floorResetP")
      .Operation<&G::prepareGame>("prepareGame")
      .Operation<&G::floorReset>("floorReset")
      .Operation<&G::dispFairyStart>("dispFairyStart")
      .Operation<&G::waitCutinEnd>("waitCutinEnd")
      .Operation<&G::dispStageMessage>("dispStageMessage")
      .Operation<&G::PrepareTutorial>("PrepareTutorial")
      .Operation<&G::TutorialPrefabStart>("TutorialPrefabStart")
      .Operation<&G::TutorialPrefabClear>("TutorialPrefabClear")
      .Operation<&G::DestroyStoryChild>("DestroyStoryChild")
      .Operation<&G::viewmode>("viewmode")
      .Operation<&G::viewmodeP>("viewmodeP")
      .Operation<&G::soundmute>("soundmute")
      .Operation<&G::pickup>("pickup")
      .Operation<&G::SetFairyEnd>("SetFairyEnd")
      .Operation<&G::SetFilter1>("SetFilter1")
      .Operation<&G::SetMarker1>("SetMarker1")
      .Operation<&G::SetMarker2>("SetMarker2");
}

void ListPresentation(ControllerClass& c) {
  c.Property<&G::CommandsToShow>("viewCommandList")
      .Property<&G::IsHeld, &G::HoldForScript>("waitFromLuaCoroutine")
      .Field("isDemo", &G::isDemo)
      .Field("isWarp", &G::isWarp)
      .Field("isCriticalDamage", &G::isCriticalDamage)
      .Field("IdleExecuteLuaFuctionName", &G::IdleExecuteLuaFuctionName)
      .Field("logBuffer", &G::logBuffer)
      .Operation<&G::mainLoop>("mainLoop")
      .Operation<&G::IsCheckDemo>("IsCheckDemo")
      .Operation<&G::eventReady>("eventReady")
      .Operation<&G::MessageWait>("MessageWait")
      .Operation<&G::NextMessage>("NextMessage")
      .Operation<&G::AddMessage>("AddMessage");
}

void ListMap(ControllerClass& c) {
  c.Field("MC_WIDTH", &G::MC_WIDTH)
      .Field("MC_HEIGHT", &G::MC_HEIGHT)
      .Field("inRoomNo", &G::inRoomNo)
      .Field("isMove", &G::isMove)
      .Field("_enemyPrefab", &G::_enemyPrefab)
      .Field("enemyObjectArray", &G::enemyObjectArray)
      .Field("debug_enemyAssetCounterData_assetCount", &G::debug_enemyAssetCounterData_assetCount)
      .Field("debug_enemyAssetCounterData_enemyList", &G::debug_enemyAssetCounterData_enemyList)
      .Property<&G::IsDispMap>("IsDispMap")
      .Operation<&G::LoadEnemyPrefab>("LoadEnemyPrefabL")
      .Operation<&G::updateMapDirect>("updateMapDirect")
      .Operation<&G::updateMap>("updateMap")
      .Operation<&G::UpdateMapPlayer>("UpdateMapPlayer")
      .Operation<&G::updateDirectPlayer>("updateDirectPlayer")
      .Operation<&G::EndMapMove>("EndMapMove")
      .Operation<&G::UpdateMapActive>("UpdateMapActive")
      .Operation<&G::deleteMapObject>("deleteMapObject")
      .Operation<&G::SetLightMapMove>("SetLightMapMove")
      .Operation<&G::UpdateBraveCursor>("UpdateBraveCursor")
      .Operation<&G::HideBraveCursor>("HideBraveCursor")
      .Operation<&G::SetMapMode>("SetMapMode")
      .Operation<&G::LoadEnemyPrefab>("LoadEnemyPrefab")
      .Operation<&G::DestroyEnemyPrefabs>("DestroyEnemyPrefabs")
      .Operation<&G::GetEnemyObjectArray>("GetEnemyObjectArray")
      .Operation<&G::makeEnemyObject>("makeEnemyObject")
      .Operation<&G::SpawnEnemy>("SpawnEnemy")
      .Operation<&G::UpdateEnemy>("UpdateEnemy")
      .Operation<&G::UpdateEnemyPosition>("UpdateEnemyPosition")
      .Operation<&G::UpdateEnemyStatusIcon>("UpdateEnemyStatusIcon")
      .Operation<&G::ShowEnemy>("ShowEnemy")
      .Operation<&G::ShowAllEnemys>("ShowAllEnemys")
      .Operation<&G::validateEnemyPosition>("validateEnemyPosition");
}

void ListViews(ControllerClass& c) {
  c.Field("_fadeoutObject", &G::_fadeoutObject)
      .Operation<&G::makeItemObject>("makeItemObject")
      .Operation<&G::makeItemObjectFromPoint>("makeItemObjectFromPoint")
      .Operation<&G::makeItemObjectFromPlayer>("makeItemObjectFromPlayer")
      .Operation<&G::makeEventObject>("makeEventObject")
      .Operation<&G::makeTrapObject>("makeTrapObject")
      .Operation<&G::makeEffectObject>("makeEffectObject")
      .Operation<&G::makeMarkerObject>("makeMarkerObject")
      .Operation<&G::updateItemTrap>("updateItemTrap")
      .Operation<&G::updateTrap>("updateTrap")
      .Operation<&G::makeEffectPickup>("makeEffectPickup")
      .Operation<&G::playBagAnime>("playBagAnime")
      .Operation<&G::makeEffectPickupGold>("makeEffectPickupGold")
      .Operation<&G::makeEffectPickupGold2>("makeEffectPickupGold2")
      .Operation<&G::makeEffectDevelop>("makeEffectDevelop")
      .Operation<&G::makeEffectFadeOut>("makeEffectFadeOut")
      .Operation<&G::makeWipeOut>("makeWipeOut")
      .Operation<&G::makeTrapEffect>("makeTrapEffect")
      .Operation<&G::UpdateStatusNow>("UpdateStatusNow")
      .Operation<&G::UpdateStatus>("UpdateStatus")
      .Operation<&G::UpdateStatusAll>("UpdateStatusAll")
      .Operation<&G::UpdateStatusParam>("UpdateStatusParam")
      .Operation<&G::updateArrowInfo>("updateArrowInfo")
      .Operation<&G::UpdateFootOnButton>("UpdateFootOnButton")
      .Operation<&G::PlusGold>("PlusGold")
      .Operation<&G::adjustCritical>("adjustCritical");
}

void ListActions(ControllerClass& c) {
  c.Field("useSkillVornNo", &G::useSkillVornNo)
      .Field("useSkillElement", &G::useSkillElement)
      .Operation<&G::OpenActiveSkillWindow>("OpenActiveSkillWindow")
      .Operation<&G::UseMonsterSkill>("UseMonsterSkill")
      .Operation<&G::ExecuteSkill>("ExecuteSkill")
      .Operation<&G::ExecuteSkillJson>("ExecuteSkill")
      .Operation<&G::DevoteBurstSoul>("DevoteBurstSoul")
      .Operation<&G::ChargeSkill>("ChargeSkill")
      .Operation<&G::ChargeSkillTwoMinus>("ChargeSkillTwoMinus")
      .Operation<&G::ClearBurstPoint>("ClearBurstPoint")
      .Operation<&G::MaxChargeBurstPoint>("MaxChargeBurstPoint")
      .Operation<&G::OpenItemMenu>("OpenItemMenu")
      .Operation<&G::OpenVornMenu>("OpenVornMenu")
      .Operation<&G::OpenLogWindow>("OpenLogWindow")
      .Operation<&G::OpenMonsterDetail>("OpenMonsterDetail")
      .Operation<&G::SelectSacrificeVorn>("SelectSacrificeVorn")
      .Operation<&G::SelectChangeVorn>("SelectChangeVorn")
      .Operation<&G::OpenItemDetailDialog>("OpenItemDetailDialog")
      .Operation<&G::OpenHelpPage>("OpenHelpPage")
      .Operation<&G::OpenShopPage>("OpenShopPage")
      .Operation<&G::CloseShopPage>("CloseShopPage")
      .Operation<&G::OnBackClick>("OnBackClick")
      .Operation<&G::NextUpload>("NextUpload");
}

void ListAutoPlay(ControllerClass& c) {
  c.Field("IsAutoPlayFlag", &G::IsAutoPlayFlag)
      .Field("is_not_clear_autobutton", &G::is_not_clear_autobutton)
      .Field("IsGameAutoPlayConfigEnemy", &G::IsGameAutoPlayConfigEnemy)
      .Field("IsGameAutoPlayConfigItem", &G::IsGameAutoPlayConfigItem)
      .Operation<&G::OnAutoButton>("OnAutoButton")
      .Operation<&G::SetAutoPlay>("SetAutoPlay")
      .Operation<&G::SetAutoAttack>("SetAutoAttack")
      .Operation<&G::ActionAutoPlay>("ActionAutoPlay")
      .Operation<&G::OnActionAutoPlay>("OnActionAutoPlay")
      .Operation<&G::StopAutoPlay>("StopAutoPlay")
      .Operation<&G::DisableAuto>("DisableAuto")
      .Operation<&G::PushAttack>("PushAttack")
      .Operation<&G::CheckAndPushAutoAisleButton>("CheckAndPushAutoAisleButton")
      .Operation<&G::GetMapData>("GetMapData")
      .Operation<&G::GetMapDataEnemyNo>("GetMapDataEnemyNo")
      .Operation<&G::GetMapDataAttackBitByPlayer>("GetMapDataAttackBitByPlayer")
      .Operation<&G::GetLiveEnemys>("GetLiveEnemys")
      .Operation<&G::GetInRoomItems>("GetInRoomItems")
      .Operation<&G::GetInRoomGoals>("GetInRoomGoals")
      .Operation<&G::GetInRoomEvents>("GetInRoomEvents")
      .Operation<&G::GetInRoomNewDoors>("GetInRoomNewDoors")
      .Operation<&G::GetInRoomNewDoorsByDoneDoors>("GetInRoomNewDoorsByDoneDoors")
      .Operation<&G::GetFindPathAvoidTrap>("GetFindPathAvoidTrap")
      .Operation<&G::StepWalkableAvoidTrap>("StepWalkableAvoidTrap")
      .Operation<&G::StepWalkableAuto>("StepWalkableAuto")
      .Operation<&G::IsFullItem>("IsFullItem")
      .Operation<&G::IsStackItem>("IsStackItem")
      .Operation<&G::GetItemFittingType>("GetItemFittingType")
      .Operation<&G::GetSlotNoChangeStackItem>("GetSlotNoChangeStackItem")
      .Operation<&G::IsAutoStackItem>("IsAutoStackItem")
      .Operation<&G::IsAutoUseSkill>("IsAutoUseSkill")
      .Operation<&G::GetAutoUseSkillVornNo>("GetAutoUseSkillVornNo")
      .Operation<&G::GetPlayerItemAll>("GetPlayerItemAll");
}

void ListCellMemory(ControllerClass& c) {
  c.Field("listGoneDoors", &G::listGoneDoors)
      .Field("listDoneDoors", &G::listDoneDoors)
      .Field("listSelectPoint", &G::listSelectPoint)
      .Field("listChoicePoint", &G::listChoicePoint)
      .Property<&G::listChoicePointArray>("listChoicePointArray")
      .Operation<&G::PushDestPosition>("PushDestPosition")
      .Operation<&G::PushDestPosition2>("PushDestPosition2")
      .Operation<&G::PopDestPosition>("PopDestPosition")
      .Operation<&G::PeekDestPosition>("PeekDestPosition")
      .Operation<&G::PushChoicePosition>("PushChoicePosition")
      .Operation<&G::PushChoicePosition2>("PushChoicePosition2")
      .Operation<&G::PopChoicePosition>("PopChoicePosition")
      .Operation<&G::PeekChoicePosition>("PeekChoicePosition")
      .Operation<&G::PushGoneDoors>("PushGoneDoors")
      .Operation<&G::PushDoneDoors>("PushDoneDoors")
      .Operation<&G::SetNewRoomDoors>("SetNewRoomDoors");
}

void ListEndings(ControllerClass& c) {
  c.Property<&G::isRetired>("isRetired")
      .Operation<&G::StairDown>("StairDown")
      .Operation<&G::StairDownDirect>("StairDownDirect")
      .Operation<&G::StairReset>("StairReset")
      .Operation<&G::FallDown>("FallDown")
      .Operation<&G::nextFloor>("nextFloor")
      .Operation<&G::nextScene>("nextScene")
      .Operation<&G::nextSceneResult>("nextSceneResult")
      .Operation<&G::nextSceneResultVornGet>("nextSceneResultVornGet")
      .Operation<&G::calcItemGoldAndScale>("calcItemGoldAndScale")
      .Operation<&G::makeResultData>("makeResultData")
      .Operation<&G::startNetwrokProcessForEndGame>("startNetwrokProcessForEndGame")
      .Operation<&G::failureWebApi>("failureWebApi")
      .Operation<&G::startResultRequest>("startResultRequest")
      .Operation<&G::IsGameOver>("IsGameOver")
      .Operation<&G::gameContinue>("gameContinue")
      .Operation<&G::OpenDialogBring>("OpenDialogBring")
      .Operation<&G::Retire>("Retire")
      .Operation<&G::GoBackHome>("GoBackHome")
      .Operation<&G::GoToHome>("GoToHome")
      .Operation<&G::RestartGame>("RestartGame")
      .Operation<&G::gameReset>("gameReset")
      .Operation<&G::SaveData>("SaveData")
      .Operation<&G::ExitApplication>("ExitApplication");
}

}  // namespace

void GameManager::Register() {
  auto controller = engine::Registry::Class<GameManager, engine::Component>("GameManager");
  controller.ForScripts()
      .Property<&G::Instance>("Instance")
      .Operation<&G::GetInstance>("GetInstance");
  for (const auto list : {ListScene, ListHud, ListRun, ListPresentation, ListMap, ListViews,
                          ListActions, ListAutoPlay, ListCellMemory, ListEndings}) {
    list(controller);
  }
}
