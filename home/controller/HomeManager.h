#pragma once

// Home is everything outside the dungeon, and this is the controller of its scene, "02_Home". It
// brings the scene up, keeps the header current, moves between the panels, leads to the departure,
// plays draws and merges, and follows the game's links. The screens of the other folders ask it for
// the header and for each other; earlier libraries do so through Port<HomeController>.
//
//   HomeManager& home = *HomeManager::Instance();
//   home.ShowTitle("System:SHOP_TITLE", "System:SHOP_INFO");
//   home.OpenUrl("/dungeon?area_id=2");
//
// It decides nothing that the server counts: it asks, takes the answer over and shows it. Each
// section below names its source file. Scripts, pages and layouts call it as "_HomeManager".

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "account/UserRecords.h"
#include "engine/frame/Routine.h"
#include "engine/stream/Stream.h"
#include "foundation/scene/Singletons.h"
#include "services/ports/HomeController.h"

namespace engine {
template <class T>
class ClassBuilder;
class Label;
class ParticleEffect;
class ProgressBar;
class Sprite;
}  // namespace engine
namespace RogueLib {
class LoadSaveManager;
}

class DungeonButtonEventManager;
class FairyDialogManager;
class FrameOption;
class GachaAnimeManager;
class GeneralDialogManager;
class HomeLevelDialogManager;
class HouseManager;
class InformationManager;
class InfoWebView;
class MonsterManager;
class PanelBeltDialog;
class PanelMonster;
class ShopManager;
class StaminaBar;
class TrophyDialogManager;
class WindowBackManager;

class HomeManager : public ScnSingleton<HomeManager>, public HomeController {
 public:
  using Object = engine::Ref<engine::SceneObject>;
  using Label = engine::Ref<engine::Label>;
  using Sprite = engine::Ref<engine::Sprite>;
  using Vorn = std::shared_ptr<MonsterVorn>;
  using Routine = engine::Routine;

  static constexpr int32_t HOUSE_LEVEL_MAX = 14;
  static constexpr int32_t PremiumTicketId = 1001;
  static constexpr int32_t ScalePerDraw = 20;

  // --- set in the scene; what belongs to another folder's screen may be absent ---
  Object anchorUITop, anchorUICenter, anchorUIBottom;
  Object panelMainBG, panelHome, panelBanner;
  Object panelDungeonSelect, panelEventSelect, panelTutorialSelect, panelDifficultySelect;
  Object panelShop, panelOption, panelGacha, panelMonsterMenu, panelBeltDialog, panelPresentBox;
  Object panelInfoWeb;  // shown exactly while a page is open
  Object _panelRoot, _effectRoot, effectLevelUpPrefab, touchEffectCircle;
  engine::Ref<engine::ParticleEffect> _particleVornAppear, _particleGachaAppear, particleAppear;
  engine::Ref<WindowBackManager> windowBack;
  engine::Ref<DungeonButtonEventManager> _eventManager;
  engine::Ref<MonsterManager> _monsterManager;
  engine::Ref<ShopManager> _shopManager;
  engine::Ref<FairyDialogManager> fairyDialog;
  engine::Ref<InfoWebView> webView;
  engine::Ref<RogueLib::LoadSaveManager> lsManager;
  engine::Ref<HouseManager> houseManager;  // once the house has been loaded

  Label goldNumber, emeraldNumber, labelHouseLv, PvpCpRestTime, labelTowerKeyNum;
  Label gachaNumber, labelPresent, missionLabel, friendAlert;  // each on a badge, its parent
  Label spriteHeaderLabel, labelGuide, optionSecretCode, optionUserNoLabel;
  Sprite PvpPlateSprite, PvpDuelButtonSprite, iconTowerKey, buttonPresent;
  std::vector<Sprite> PvpGuages;
  engine::Ref<engine::ProgressBar> homeExpBar;
  engine::Ref<StaminaBar> staminaBar;
  engine::Ref<InformationManager> informationManager;
  Label spriteHeaderLabel2;  // the title once more, as its shadow
  Object buttonDebug;        // for developers only
  Object buttonPatch;        // one pixel that some devices need; see "Patch.Android"
  Object spriteHeader, buttonBack, buttonTavrolin, buttonRewardVideo, buttonMovie, objComminuty;

  engine::Ref<GeneralDialogManager> _noEmeraldDialog, _noScaleDialog, _noStaminaMaxDialog;
  engine::Ref<HomeLevelDialogManager> homeLevelDialog;
  engine::Ref<TrophyDialogManager> trophyDialog;
  Object DialogLotsMaxOverError, DialogLotsMaxError, dialogNoEquip, dialogEquipCostOver;
  Object DialogAcceptRec, panelResultDialog;
  Label labelResultHeader, labelResultBody;
  Object dialogBuyTicketList, dialogGetEmerald, inviteDialogManager, serialDialogManager;
  Object DialogTutorialConfirmFirst, DialogTutorialConfirm;
  Object DialogTutorialForce, DialogTutorialForceFinal, buttonTutorialList;
  std::vector<Object> filterTutorial, buttonTutorial;
  Object DialogMonsterDetail, DialogGacha10Result, tipsDialog;
  Object friendRoom, friendRoomListDialog, friendRoomDialog, objTowerMenu, autoPilot;

  // --- the start of the scene, and the sequence that greets the player (HomeManager.cpp) ---
  struct SceneParam {
    std::string frameUrl;  // the frame that opens at once, such as "Panel(31_PvP)"
  };
  static inline std::shared_ptr<SceneParam> Param;  // for the next start, which clears it

  bool is_disp_tips_dialog = false;    // the sequence waits meanwhile
  bool is_disp_login_bonus = false;    // likewise
  bool is_tutorial_end_now = false;    // the tutorial has ended in this scene
  bool is_special_cutin_play = false;  // set by scripts

  engine::Ref<MonsterManager> monsterManager() const { return _monsterManager; }
  PanelMonster& VornMenu() const;        // on panelMonsterMenu
  PanelBeltDialog& PartyDialog() const;  // on panelBeltDialog

  static HomeManager* GetInstance() { return Instance(); }
  void OnAwake() override;
  Routine OnStartRoutine() override;
  void OnFrame() override;
  void OnQuit() override;
  void OnDestroy() override;

  void OnTinyCheckEndDownloadAfter();  // the account has been loaded anew
  // Tips, login bonus, news, story and offers; then home is open. It replaces one that runs.
  void HomeSequence(bool force);
  Routine CheckSpecialCutin();
  void StartCheckSpecialCutin() override;
  bool CheckCfsHash();  // true when there is new content, which the player is told
  void PlayBgm(std::string_view bgmName) override;
  void ResumeBgm();
  void makeEffectTouch();
  void makeEffectLevelUp();

  // --- the header and the account behind it (HomeManagerHeader.cpp) ---
  void updateStaminaInfo(bool house_update) override;
  void updateHeader(std::string_view title) override;
  // Title and guide line by their codes, with the way back: what every screen begins with.
  void ShowTitle(std::string_view titleCode, std::string_view guideCode);
  std::string HeaderTitle() override;
  std::string Guide() override;
  void SetGuide(std::string_view text) override;
  void ShowInformation(bool shown);  // the line that scrolls by on the home top
  void updateUserAll(bool force);    // at most once a minute, unless forced
  void UpdateUserAllForce() override { updateUserAll(true); }
  engine::Stream<Json> RequestUpdate();  // the account has the answer when it arrives

  // --- going back, and small dialogs (HomeManagerPanels.cpp) ---
  enum class SCREEN { TOP, SELECT_DUNGEON_NORMAL, SELECT_DIFFICULTY, CONFIRM_EQUIP };

  void SetBackButton(bool is_active) override;
  bool IsButtonBack() override;
  void SetBackMode() { is_back_mode = true; }  // the next CloseDialog returns to the last list
  void CloseDialog(bool goto_home) override;
  void OnBackButton() override;
  bool IsTabOpen(std::string_view tab) const;  // whether a panel of that tab of the footer is open
  void OpenBeltDialog();
  void CloseBeltDialog();
  void SetActiveAnchorUI(bool is_active);
  void OpenDialogLotsMaxError(bool vorn_equal) override;
  void OpenResultDialog(const std::string& header, const std::string& body, bool need_special);
  void OpenNoEmeraldDialog();
  void OpenNoScaleDialog();
  void PushHome();
  void PushTrophy();
  void OnInviteDialog();
  void OnInviteDialogClose();
  void OnActionPlayMovie(const std::string& filename, const std::string& param);

  // --- the menus (HomeManagerMenus.cpp) ---
  void OpenShop();
  void OpenOption();
  void OpenMonsterMenu();
  void OpenMonsterMenuAndSell();
  void OpenMonsterMenuAndMerge();
  void OpenPresentBox();
  void openPresentBoxList(bool update_list);
  void ClosePresentBox();
  void OpenGacha();
  void OpenPvp();
  void OpenPvpReady();
  void OpenSoloDuel();
  void OpenItemBox();
  void OpenArmamentMenu();
  void OpenMissionButton();
  void OpenFriendButton();
  void OnEquipButton();
  void OnAssistEquipButton();
  void OpenTips();
  void SetTipsShown(bool shown) override { is_disp_tips_dialog = shown; }
  void SetTowerMenu(bool active);
  void OnWatchRewardVideo();
  void OpenExtentMaxFriend();
  void ShowInitName() override;
  void openFriendTop() override;  // the rooms of the friend draw, once the place is known
  void ExitFriendGachaAll();
  void ExitFriendGachaRoom();

  // These switch the footer to a tab.
  void OnPushButtonGotoHome();
  void OnPushButtonGotoDungeon();
  void OnPushButtonGotoEvent();
  void OnPushButtonGotoMonster();
  void OnPushButtonGotoGacha();
  void OnPushButtonGotoOption();
  void OnPushButtonGotoPvp();
  void OnPushButtonGotoSoloDuel();
  void GachaToDungeon();
  void GachaToShop();
  void GachaToShopEmerald();
  void GachaToMonster();  // only marks the tab
  void OnButtonGachaToMonster();
  void ShowShop() override { GachaToShop(); }
  void ShowDraws() override { OnPushButtonGotoGacha(); }
  void ShowEventAreas() override { OnPushButtonGotoEvent(); }

  // --- links and pages (HomeManagerLinks.cpp) ---
  enum class Origin { Game, Outside };  // what comes from outside reaches less

  void OpenUrl(std::string_view urlStr) override { Route(urlStr, Origin::Game); }
  void Route(std::string_view link, Origin origin);
  void ParseUrlScheme();                       // the link with which the game was called
  void GotoUrlScheme(const std::string& url);  // one of the game's own pages
  // An empty address is the news, an empty title the usual one.
  void OpenWebView(std::string_view url, std::string_view title) override;
  void CloseWebView();
  void CloseWebViewAndOpenDungeonSelect(const std::string& pm);
  void CloseWebViewAndOpenEventSelect();
  Routine CloseWebViewAndOpenDungeonSelectLater();
  Routine CloseWebViewAndOpenEventSelectLater();
  void OpenExchangeWebView(int id);
  void OnSerialDialog();
  void OnAchievement();
  void OpenPrivacyPolicy();
  void OpenTermsAndConditions();
  void OpenTavrolinWebView();
  void OpenAppReviewUrl();
  void OpenBuySoundtrack();
  void OpenLobiChatByButton();
  void OpenOfficialCommunity_android();
  void OpenLobiMovieByButton();
  void OnPushButtonComm();

  // --- choosing a dungeon (dungeons/HomeManagerSelection.cpp) ---
  bool isDispDungeonStory = false;  // a story leads to the party dialog, not to the dungeons
  bool IsSoloDuelReady = false;     // a dungeon of the tower has been chosen
  std::shared_ptr<Json> SvSoloDuelHistories;  // the runs in the tower, as the server lists them

  void OpenAreaSelect();
  void OpenEventSelect();
  void SwitchDungeonSelect();
  void OpenDungeonSelect(int area_no) override;
  void OpenDungeonSelect();  // of the area that was opened last
  void OpenDungeonSelectAuto();
  void ReturnFromStory() override;
  void BackToAreaSelect();
  void BackToEventSelect();
  int GetSoloDuelDungeonNo() const { return solo_duel_dungeon_no; }

  // --- the departure (dungeons/HomeManagerDeparture.cpp) ---
  void GotoDungeon(int dungeon_no, bool is_confirm_vorn) override;
  bool IsDeparting() override { return disableClickHome; }
  void CheckVornEquipAndGoToGame();
  void CheckVornEquipAndGoToGameWithRec();
  void CheckVornEquipAndGoToGameWithRecNoMic();
  void CheckVornEquipAndGoToGameWithRecWithCamera();
  void CheckVornEquipAndGoToGameWithRecWithNoCamera();
  void SetAcceptRec();
  void GotoGame();
  Routine nextScene();
  Routine nextSceneDirect();
  void SetGame();
  void GotoSoloDuel();
  void OpenNoStaminaMaxDialog();
  void OpenNoStaminaDialog();
  void OpenStaminaRecoveryDialog();
  void RecoverStaminaDialog();

  // --- draws (playback/HomeManagerDraws.cpp) ---
  struct DrawGachaOption {
    std::string Kind;
    int32_t Num = 1;
    int32_t Mode = 0;  // 0 normal, 1 premium, 2 several normal ones, 3 to 5 among friends
  };
  struct FriendGachaVorn {
    int32_t Type = 0;
    std::shared_ptr<MonsterVorn> Vorn;
  };
  bool now_gacha_play = false;  // from the request until the result has been closed
  bool now_friend_gacha_play = false;
  std::vector<FriendGachaVorn> friendGachaVorns;
  int32_t friendGachaVornsIndex = 0;  // of the next one to play

  void gachaNormalPlay();
  void gachaNormalPlay10();
  void gachaPremiumPlay();
  void gachaPremiumPlay10();
  void gachaTicketPlay(std::string_view gacha_code) override;
  void gachaTicketPlayMulti(const std::string& gacha_code, int gacha_num);
  void gachaPresentPlay(int index);
  void gachaFriendPlay();
  void DrawGachaEx(std::shared_ptr<DrawGachaOption> opt);
  void PlayEventGacha(const std::string& mode);
  void PlayEventGachaMulti(const std::string& modeandnum);  // "EXCHANGE30600:10"
  void execGacha(int mode);
  void drawGacha(int mode);
  void execTicketGacha(const std::string& mode);
  void execTicketGachaMulti(const std::string& mode, int num);
  void execPresentGacha(int index);

  // --- what a draw or a merge looks like (playback/HomeManagerPlayback.cpp) ---
  Object PanelGachaPlay, _mergeObj;  // while they play

  // Each makes one cell of the grid of results after `wait` seconds.
  using StackItem = std::shared_ptr<Master::PresentCommand::Types::StackItem>;
  Routine makeResultVornSprite(int make_no, bool disp_one, Vorn vorn, float wait);
  Routine makeResultArmSprite(int make_no, bool disp_one, std::shared_ptr<Armament> arm,
                              float wait);
  Routine makeResultStackItemSprite(int make_no, bool disp_one, StackItem stackitem, float wait);
  Routine makeResultGoldSprite(int make_no, bool disp_one, int getgold, float wait);
  Routine makeResultEmeraldSprite(int make_no, bool disp_one, int getemerald, float wait);
  Routine makeResultScaleSprite(int make_no, bool disp_one, int getscale, float wait);

  void makeGachaPlay(int mode, Vorn vorn, bool force_gold);
  void makeGachaTicketPlay(Vorn vorn);
  void makeGachaPlay10(int mode, Records<MonsterVorn> vorns);
  void makeGachaPlayByPresent10(int mode, Records<UserRecords::PresentCommandResult> presents);
  void playSEGachaResult();
  void startOpenVorn();
  void ClosePanelGachaPlay();  // when the view of the result has been closed
  void PlayVornParticle();
  void PlayGachaParticle();
  // In vorns/merge/HomeManagerMerge.cpp.
  void makeMergePlay(Vorn oldVorn, Vorn newVorn, Records<MonsterVorn> mergedVorns,
                     float success_rate, bool is_limit_break, bool is_skill_success);
  Routine startMerge(Vorn oldVorn, Records<MonsterVorn> mergedVorns, float success_rate,
                     bool is_limit_break);
  void playSE_limitbreak();

  // --- the login bonus (playback/HomeManagerLoginBonus.cpp) ---
  void CheckLoginBonusSheet();
  void CheckLoginBonusNow() override;
  void DispLoginBonusSheet(const std::string& target);

  // --- tutorials (guidance/HomeManagerTutorial.cpp) ---
  bool isTutorial = false;  // the fairy explains the screens as they open
  int32_t homeTutorialNo = 0;

  void StartTutorial0() override { TutorialPrefabStart(0); }
  void TutorialPrefabStart(int no);
  void TutorialPrefabClear(const std::string& message_no);
  static void ClearTutorial();  // in the dungeon, too
  void OpenTutorialConfirm(bool is_first);
  void CloseTutorialConfirm();
  void OpenTutorialPlacement();
  void OpenTutorialSelect(bool hide_back) override;
  void OpenTutorialSelectByButton() { OpenTutorialSelect(false); }
  void OpenTutorialSelectByOption();
  void CloseTutorialOption();
  void SetTutorialFilter(int target);
  void clearTutorialFilter();
  void dispTutorialMessage(std::string_view step);  // "4", "DS5_2"
  // The vorn box tells what the player has done.
  void PushMonsterMerge();
  void PushMonsterMergeSelectBase();
  void PushMonsterMergeSelectFeedsStart();
  void PushMonsterMergeSelectFeeds();
  void PushMonsterMergeStart();
  void PushMonsterMergeEnd();
  void PushMonsterEquip();
  void PushMonsterEquipVorn();

  // --- parties that the player has not chosen (guidance/HomeManagerParty.cpp) ---
  Records<MonsterVorn> CalcAutoChangeVorn();
  void SetAutoEquipVorn();
  void SetAutoEquipDuelVorn();
  void AutoEquipFriendVorns();
  void MakeEventEquipVorn(const std::string& equip_vorn);                    // ids: "12,13,14"
  void MakeTutorialEquipVorn(const std::optional<std::string>& equip_vorn);  // cards: "11001,0,0"
  void RestoreTutorialEquipVorn();
  void MakeTutorialBoxVorn(const std::string& box_vorn);
  void RestoreTutorialBoxVorn();

  // --- for developers (developer/HomeManagerDeveloper.cpp) ---
  void OnDebugPushed();
  Routine DebugShowAllvorn();  // the details of every card, one after the other

  static void Register();

 private:
  using Members = engine::ClassBuilder<HomeManager>;
  static void RegisterScene(Members& members);
  static void RegisterHeader(Members& members);
  static void RegisterPanels(Members& members);
  static void RegisterMenus(Members& members);
  static void RegisterLinks(Members& members);
  static void RegisterSelection(Members& members);
  static void RegisterDeparture(Members& members);
  static void RegisterDraws(Members& members);
  static void RegisterPlayback(Members& members);
  static void RegisterLoginBonus(Members& members);
  static void RegisterTutorial(Members& members);
  static void RegisterParty(Members& members);

  // The start.
  void PrepareScene();
  void RefreshAccount();
  Routine LoadAccount();
  void OpenFirstScreen();
  void OfferTutorial();
  Routine GreetPlayer(bool force);
  static void PlayFestivalStory();
  static void ShowOffers();
  void ListenToDeveloperKeys();
  Port<HomeController> port_;
  engine::RoutineHandle sequence_;
  bool is_goto_pvp = false;   // the scene began with a frame of the party battles
  bool is_disp_5rock = true;  // the sequence ends with offers
  std::string currentBgm;

  // The header.
  void PlaceTitle();
  void ShowBadges();
  void ShowDuelPoints();
  bool IsRefreshDue() const;
  void FollowFestival();
  double lastCheckStartTime = 0;
  std::optional<bool> isFestival_;
  int32_t reportedEmeralds_ = -1, reportedLevel_ = -1;  // to the offer service

  // Panels and menus.
  struct HomePanel;
  static const std::vector<HomePanel>& Panels();
  static void CloseShop(HomeManager& home);
  void ClosePanels();
  void HidePanels();  // at once
  // Over a base that leads back to the home top.
  engine::Stream<Object> PushMenu(const std::string& url,
                                  std::shared_ptr<FrameOption> option = nullptr);
  void PressMenu(const std::string& url);
  bool MayEnterPartyBattle(std::string_view switchKey, std::string_view closedCode);
  Routine WhenVornBoxIsReady(void (MonsterManager::*setMode)());
  Routine FindFriendRooms();
  SCREEN backToScreenNo = SCREEN::TOP;
  bool is_back_mode = false;
  bool is_auto_emerald = false;  // the shop opens with its emerald menu

  // Links.
  struct Link;
  struct LinkCommand;
  static const LinkCommand* FindCommand(std::string_view name);
  void OpenFrame(const std::string& link, Origin origin);
  bool IsWebViewOpen() const;
  void LeaveWebView();
  void HideWebView();
  int dungeonSelectId = 0;  // the area that a page has asked for

  // Selection and departure.
  void GotoArea(int areaId, void (HomeManager::*openTab)());
  void OpenOverItsList(int areaId, void (HomeManager::*openTab)());
  Routine OpenLinkedTower(engine::Stream<Object> towers, int areaId);
  void OpenTower();
  void OpenLinkedArea();
  bool HasFitParty();
  bool ChargeStamina(int cost);
  void HideScreens();
  void ReturnFromDeparture();
  bool lastSelectEvent = false;       // the dungeons were reached from the events
  bool is_open_event_direct = false;  // the dungeon tab opens with the events
  int auto_open_area_id = 0;
  int target_dungeon_id = 0;
  int solo_duel_dungeon_no = 0;
  int chargedStamina_ = 0;        // ahead of the server's answer
  bool disableClickHome = false;  // the departure has begun

  // Draws.
  using DrawHandler = std::function<bool(const Json& answer)>;           // false: nothing to show
  bool Draw(std::string_view call, const Json& body, DrawHandler show);  // false: not sent
  void DrawSeveral(const DrawGachaOption& option, bool playsOneAlone);
  bool ShowDrawnRewards(const Json& answer);
  GachaAnimeManager& OpenShrine(std::string_view layout, int mode);
  Routine PlaySingleDraw(Vorn vorn, std::string clip);
  Routine PlayResultGrid(int mode, Records<UserRecords::PresentCommandResult> rewards);
  int gacha_vorn_rarity = 0;
  bool isDrawAsked_ = false;  // the server has not answered yet

  Routine ShowLoginBonus();

  // Tutorials.
  struct TutorialStep;
  Routine PlayTutorialStep(const TutorialStep& step);
  template <size_t index>
  void PlayTutorialStepAt();
  void OnTutorialHook(std::string_view step);
  void LendParty(int32_t set, Records<MonsterVorn> party);
  bool isPracticeFromOptions_ = false;  // and not from the home top
  int home_tutorial_next = 0;
  bool isBoxSubstituted_ = false;
};
