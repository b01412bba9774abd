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

// Builds the table of names through which the controller can be reached from outside C++. Register
// first describes the scene parameter, then opens the entry for HomeManager, adds the general
// fields and operations, and passes that same entry to one function per subject. RegisterScene,
// the one defined here, adds the objects that the scene fills in: panels and effects, then header
// displays, then dialogs. A member that no list mentions cannot be found by name, even though the
// C++ code compiles and uses it.
void HomeManager::Register() {
  // The plus sign is how .NET writes a nested type's name, so the string must keep this form and
  // not the C++ one. A constructor is listed because callers may create this object themselves.
  engine::Registry::Class<SceneParam>("HomeManager+SceneParam")
      .ForScripts()
      .Constructor<>()
      .Fields<&SceneParam::frameUrl>();
  // This one entry is handed on by reference, so what the lists below add all ends up under
  // "HomeManager".
  Members members = engine::Registry::Class<HomeManager, engine::Component>("HomeManager");
  // GetInstance is offered twice, as the property "Instance" and as an operation. "DebugOfferWall"
  // is listed under the controller though DeveloperMenu carries it out.
  members.ForScripts()
      .Fields<&HomeManager::HOUSE_LEVEL_MAX, &HomeManager::PremiumTicketId, &HomeManager::Param,
              &HomeManager::is_disp_tips_dialog, &HomeManager::is_disp_login_bonus,
              &HomeManager::is_tutorial_end_now, &HomeManager::is_special_cutin_play>()
      .Property<&HomeManager::GetInstance>("Instance")
      .Operations<&HomeManager::GetInstance, &HomeManager::OnTinyCheckEndDownloadAfter,
                  &HomeManager::HomeSequence, &HomeManager::CheckSpecialCutin,
                  &HomeManager::StartCheckSpecialCutin, &HomeManager::CheckCfsHash,
                  &HomeManager::PlayBgm, &HomeManager::ResumeBgm, &HomeManager::makeEffectTouch,
                  &HomeManager::makeEffectLevelUp>()
      .Operation<&DeveloperMenu::OpenOfferWallTest>("DebugOfferWall")
      .Operations<&HomeManager::DebugShowAllvorn, &HomeManager::OnDebugPushed>();
  // A new subject needs its function added to this row; defining it alone registers nothing. The
  // functions share one signature, which lets a plain loop call them.
  for (const auto list : {RegisterScene, RegisterHeader, RegisterPanels, RegisterMenus,
                          RegisterLinks, RegisterSelection, RegisterDeparture, RegisterDraws,
                          RegisterPlayback, RegisterLoginBonus, RegisterTutorial, RegisterParty}) {
    list(members);
  }
}

void HomeManager::RegisterScene(Members& members) {
  // Most of the panels in the table of Panels() are listed here, so a new panel usually needs an
  // entry in both places. The monster manager appears as the field _monsterManager and again as
  // the property monsterManager; the two names are separate and both must stay.
  members
      .Fields<&HomeManager::anchorUITop, &HomeManager::anchorUICenter, &HomeManager::anchorUIBottom,
              &HomeManager::panelMainBG, &HomeManager::panelHome, &HomeManager::panelBanner,
              &HomeManager::panelDungeonSelect, &HomeManager::panelEventSelect,
              &HomeManager::panelTutorialSelect, &HomeManager::panelDifficultySelect,
              &HomeManager::panelShop, &HomeManager::panelOption, &HomeManager::panelGacha,
              &HomeManager::panelMonsterMenu, &HomeManager::_monsterManager>()
      .Property<&HomeManager::monsterManager>("monsterManager")
      .Fields<&HomeManager::panelBeltDialog, &HomeManager::panelPresentBox,
              &HomeManager::panelInfoWeb, &HomeManager::_panelRoot, &HomeManager::_effectRoot,
              &HomeManager::effectLevelUpPrefab, &HomeManager::touchEffectCircle,
              &HomeManager::_particleVornAppear, &HomeManager::_particleGachaAppear,
              &HomeManager::particleAppear, &HomeManager::windowBack, &HomeManager::_eventManager,
              &HomeManager::_shopManager, &HomeManager::fairyDialog, &HomeManager::lsManager,
              &HomeManager::webView, &HomeManager::houseManager>();
  // Numbers, labels, icons and buttons of the home top. Being listed does not mean the scene
  // supplies an object: OpenOption, for one, tests optionSecretCode and optionUserNoLabel before
  // writing to them.
  members.Fields<
      &HomeManager::goldNumber, &HomeManager::emeraldNumber, &HomeManager::labelHouseLv,
      &HomeManager::PvpCpRestTime, &HomeManager::labelTowerKeyNum, &HomeManager::gachaNumber,
      &HomeManager::labelPresent, &HomeManager::missionLabel, &HomeManager::friendAlert,
      &HomeManager::spriteHeaderLabel, &HomeManager::spriteHeaderLabel2, &HomeManager::labelGuide,
      &HomeManager::optionSecretCode, &HomeManager::optionUserNoLabel, &HomeManager::PvpPlateSprite,
      &HomeManager::PvpDuelButtonSprite, &HomeManager::iconTowerKey, &HomeManager::buttonPresent,
      &HomeManager::PvpGuages, &HomeManager::homeExpBar, &HomeManager::staminaBar,
      &HomeManager::informationManager, &HomeManager::spriteHeader, &HomeManager::buttonDebug,
      &HomeManager::buttonPatch, &HomeManager::buttonBack, &HomeManager::buttonTavrolin,
      &HomeManager::buttonRewardVideo, &HomeManager::buttonMovie, &HomeManager::objComminuty>();
  // Dialogs and what belongs to them. DialogMonsterDetail is here and not with the panels above,
  // although it has a row in Panels(). friendRoomListDialog has to point at the inner object,
  // because the code climbs two parents from it to reach the whole room list; linking the outer
  // object instead would switch the wrong thing on and off.
  members.Fields<
      &HomeManager::_noEmeraldDialog, &HomeManager::_noScaleDialog,
      &HomeManager::_noStaminaMaxDialog, &HomeManager::homeLevelDialog, &HomeManager::trophyDialog,
      &HomeManager::DialogLotsMaxOverError, &HomeManager::DialogLotsMaxError,
      &HomeManager::dialogNoEquip, &HomeManager::dialogEquipCostOver, &HomeManager::DialogAcceptRec,
      &HomeManager::panelResultDialog, &HomeManager::labelResultHeader,
      &HomeManager::labelResultBody, &HomeManager::dialogBuyTicketList,
      &HomeManager::dialogGetEmerald, &HomeManager::inviteDialogManager,
      &HomeManager::serialDialogManager, &HomeManager::DialogTutorialConfirmFirst,
      &HomeManager::DialogTutorialConfirm, &HomeManager::DialogTutorialForce,
      &HomeManager::DialogTutorialForceFinal, &HomeManager::buttonTutorialList,
      &HomeManager::filterTutorial, &HomeManager::buttonTutorial, &HomeManager::DialogMonsterDetail,
      &HomeManager::DialogGacha10Result, &HomeManager::tipsDialog, &HomeManager::friendRoom,
      &HomeManager::friendRoomListDialog, &HomeManager::friendRoomDialog,
      &HomeManager::objTowerMenu, &HomeManager::autoPilot>();
}
