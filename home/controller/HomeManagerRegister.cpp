// What the scene, scripts and pages may name of the controller. Each subject lists its own
// operations in its own file.

#include "dungeon/save/LoadSaveManager.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "engine/ui/ParticleEffect.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "home/controller/HomeManager.h"
#include "home/developer/DeveloperMenu.h"
#include "home/dungeons/DungeonButtonEventManager.h"
#include "home/shop/ShopManager.h"
#include "home/top/HomeLevelDialogManager.h"
#include "home/top/HouseManager.h"
#include "home/top/InformationManager.h"
#include "home/top/StaminaBar.h"
#include "home/top/TrophyDialogManager.h"
#include "home/top/WindowBackManager.h"
#include "home/vorns/box/MonsterManager.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "webapi/pages/InfoWebView.h"

void HomeManager::Register() {
  engine::Registry::Class<SceneParam>("HomeManager+SceneParam")
      .ForScripts()
      .Constructor<>()
      .Field("frameUrl", &SceneParam::frameUrl);
  Members members = engine::Registry::Class<HomeManager, engine::Component>("HomeManager");
  members.ForScripts()
      .Field("HOUSE_LEVEL_MAX", &HomeManager::HOUSE_LEVEL_MAX)
      .Field("PremiumTicketId", &HomeManager::PremiumTicketId)
      .Field("Param", &HomeManager::Param)
      .Field("is_disp_tips_dialog", &HomeManager::is_disp_tips_dialog)
      .Field("is_disp_login_bonus", &HomeManager::is_disp_login_bonus)
      .Field("is_tutorial_end_now", &HomeManager::is_tutorial_end_now)
      .Field("is_special_cutin_play", &HomeManager::is_special_cutin_play)
      .Property<&HomeManager::GetInstance>("Instance")
      .Operation<&HomeManager::GetInstance>("GetInstance")
      .Operation<&HomeManager::OnTinyCheckEndDownloadAfter>("OnTinyCheckEndDownloadAfter")
      .Operation<&HomeManager::HomeSequence>("HomeSequence")
      .Operation<&HomeManager::CheckSpecialCutin>("CheckSpecialCutin")
      .Operation<&HomeManager::StartCheckSpecialCutin>("StartCheckSpecialCutin")
      .Operation<&HomeManager::CheckCfsHash>("CheckCfsHash")
      .Operation<&HomeManager::PlayBgm>("PlayBgm")
      .Operation<&HomeManager::ResumeBgm>("ResumeBgm")
      .Operation<&HomeManager::makeEffectTouch>("makeEffectTouch")
      .Operation<&HomeManager::makeEffectLevelUp>("makeEffectLevelUp")
      .Operation<&DeveloperMenu::OpenOfferWallTest>("DebugOfferWall")
      .Operation<&HomeManager::DebugShowAllvorn>("DebugShowAllvorn")
      .Operation<&HomeManager::OnDebugPushed>("OnDebugPushed");
  for (const auto list : {RegisterScene, RegisterHeader, RegisterPanels, RegisterMenus,
                          RegisterLinks, RegisterSelection, RegisterDeparture, RegisterDraws,
                          RegisterPlayback, RegisterLoginBonus, RegisterTutorial, RegisterParty}) {
    list(members);
  }
}

void HomeManager::RegisterScene(Members& members) {
  members.Field("anchorUITop", &HomeManager::anchorUITop)
      .Field("anchorUICenter", &HomeManager::anchorUICenter)
      .Field("anchorUIBottom", &HomeManager::anchorUIBottom)
      .Field("panelMainBG", &HomeManager::panelMainBG)
      .Field("panelHome", &HomeManager::panelHome)
      .Field("panelBanner", &HomeManager::panelBanner)
      .Field("panelDungeonSelect", &HomeManager::panelDungeonSelect)
      .Field("panelEventSelect", &HomeManager::panelEventSelect)
      .Field("panelTutorialSelect", &HomeManager::panelTutorialSelect)
      .Field("panelDifficultySelect", &HomeManager::panelDifficultySelect)
      .Field("panelShop", &HomeManager::panelShop)
      .Field("panelOption", &HomeManager::panelOption)
      .Field("panelGacha", &HomeManager::panelGacha)
      .Field("panelMonsterMenu", &HomeManager::panelMonsterMenu)
      .Field("_monsterManager", &HomeManager::_monsterManager)
      .Property<&HomeManager::monsterManager>("monsterManager")
      .Field("panelBeltDialog", &HomeManager::panelBeltDialog)
      .Field("panelPresentBox", &HomeManager::panelPresentBox)
      .Field("panelInfoWeb", &HomeManager::panelInfoWeb)
      .Field("_panelRoot", &HomeManager::_panelRoot)
      .Field("_effectRoot", &HomeManager::_effectRoot)
      .Field("effectLevelUpPrefab", &HomeManager::effectLevelUpPrefab)
      .Field("touchEffectCircle", &HomeManager::touchEffectCircle)
      .Field("_particleVornAppear", &HomeManager::_particleVornAppear)
      .Field("_particleGachaAppear", &HomeManager::_particleGachaAppear)
      .Field("particleAppear", &HomeManager::particleAppear)
      .Field("windowBack", &HomeManager::windowBack)
      .Field("_eventManager", &HomeManager::_eventManager)
      .Field("_shopManager", &HomeManager::_shopManager)
      .Field("fairyDialog", &HomeManager::fairyDialog)
      .Field("lsManager", &HomeManager::lsManager)
      .Field("webView", &HomeManager::webView)
      .Field("houseManager", &HomeManager::houseManager);
  members.Field("goldNumber", &HomeManager::goldNumber)
      .Field("emeraldNumber", &HomeManager::emeraldNumber)
      .Field("labelHouseLv", &HomeManager::labelHouseLv)
      .Field("PvpCpRestTime", &HomeManager::PvpCpRestTime)
      .Field("labelTowerKeyNum", &HomeManager::labelTowerKeyNum)
      .Field("gachaNumber", &HomeManager::gachaNumber)
      .Field("labelPresent", &HomeManager::labelPresent)
      .Field("missionLabel", &HomeManager::missionLabel)
      .Field("friendAlert", &HomeManager::friendAlert)
      .Field("spriteHeaderLabel", &HomeManager::spriteHeaderLabel)
      .Field("spriteHeaderLabel2", &HomeManager::spriteHeaderLabel2)
      .Field("labelGuide", &HomeManager::labelGuide)
      .Field("optionSecretCode", &HomeManager::optionSecretCode)
      .Field("optionUserNoLabel", &HomeManager::optionUserNoLabel)
      .Field("PvpPlateSprite", &HomeManager::PvpPlateSprite)
      .Field("PvpDuelButtonSprite", &HomeManager::PvpDuelButtonSprite)
      .Field("iconTowerKey", &HomeManager::iconTowerKey)
      .Field("buttonPresent", &HomeManager::buttonPresent)
      .Field("PvpGuages", &HomeManager::PvpGuages)
      .Field("homeExpBar", &HomeManager::homeExpBar)
      .Field("staminaBar", &HomeManager::staminaBar)
      .Field("informationManager", &HomeManager::informationManager)
      .Field("spriteHeader", &HomeManager::spriteHeader)
      .Field("buttonDebug", &HomeManager::buttonDebug)
      .Field("buttonPatch", &HomeManager::buttonPatch)
      .Field("buttonBack", &HomeManager::buttonBack)
      .Field("buttonTavrolin", &HomeManager::buttonTavrolin)
      .Field("buttonRewardVideo", &HomeManager::buttonRewardVideo)
      .Field("buttonMovie", &HomeManager::buttonMovie)
      .Field("objComminuty", &HomeManager::objComminuty);
  members.Field("_noEmeraldDialog", &HomeManager::_noEmeraldDialog)
      .Field("_noScaleDialog", &HomeManager::_noScaleDialog)
      .Field("_noStaminaMaxDialog", &HomeManager::_noStaminaMaxDialog)
      .Field("homeLevelDialog", &HomeManager::homeLevelDialog)
      .Field("trophyDialog", &HomeManager::trophyDialog)
      .Field("DialogLotsMaxOverError", &HomeManager::DialogLotsMaxOverError)
      .Field("DialogLotsMaxError", &HomeManager::DialogLotsMaxError)
      .Field("dialogNoEquip", &HomeManager::dialogNoEquip)
      .Field("dialogEquipCostOver", &HomeManager::dialogEquipCostOver)
      .Field("DialogAcceptRec", &HomeManager::DialogAcceptRec)
      .Field("panelResultDialog", &HomeManager::panelResultDialog)
      .Field("labelResultHeader", &HomeManager::labelResultHeader)
      .Field("labelResultBody", &HomeManager::labelResultBody)
      .Field("dialogBuyTicketList", &HomeManager::dialogBuyTicketList)
      .Field("dialogGetEmerald", &HomeManager::dialogGetEmerald)
      .Field("inviteDialogManager", &HomeManager::inviteDialogManager)
      .Field("serialDialogManager", &HomeManager::serialDialogManager)
      .Field("DialogTutorialConfirmFirst", &HomeManager::DialogTutorialConfirmFirst)
      .Field("DialogTutorialConfirm", &HomeManager::DialogTutorialConfirm)
      .Field("DialogTutorialForce", &HomeManager::DialogTutorialForce)
      .Field("DialogTutorialForceFinal", &HomeManager::DialogTutorialForceFinal)
      .Field("buttonTutorialList", &HomeManager::buttonTutorialList)
      .Field("filterTutorial", &HomeManager::filterTutorial)
      .Field("buttonTutorial", &HomeManager::buttonTutorial)
      .Field("DialogMonsterDetail", &HomeManager::DialogMonsterDetail)
      .Field("DialogGacha10Result", &HomeManager::DialogGacha10Result)
      .Field("tipsDialog", &HomeManager::tipsDialog)
      .Field("friendRoom", &HomeManager::friendRoom)
      .Field("friendRoomListDialog", &HomeManager::friendRoomListDialog)
      .Field("friendRoomDialog", &HomeManager::friendRoomDialog)
      .Field("objTowerMenu", &HomeManager::objTowerMenu)
      .Field("autoPilot", &HomeManager::autoPilot);
}
