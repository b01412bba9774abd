/*
 * Shows the player's name, grade, points and current party, and opens the other duel screens. The
 * handlers fall into two groups: OpenDuelFrame pushes a frame of the game, OpenDuelPage shows a
 * web page under a translated title, and both play the button sound first. What does not change is
 * set up in OnFrameStart; what depends on UserData is drawn in Redraw.
 */
#include "partybattle/menus/duel/PvpMainManager.h"

#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "foundation/Configure.h"
#include "foundation/ports/ScriptHooks.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/cells/View.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/meta/PvpGrade.h"
#include "partybattle/menus/parties/PartySums.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "webapi/URL.h"
#include "webapi/WebApiManager.h"

namespace {

void OpenDuelFrame(const std::string& url) {
  SoundManager::PlaySE("button_on");
  WindowManager::PushFrame(url);
}

void OpenDuelPage(const std::string& url, std::string_view titleCode) {
  SoundManager::PlaySE("button_on");
  view::Home().OpenWebView(url, StringManager::T(titleCode));
}

std::string OnSite(const char* path) { return std::string(Configure::Get("site_url", "")) + path; }

}  // namespace

engine::Stream<engine::Unit> PvpMainManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  opt->Background = "pvp";
  opt->BackgroundColor = {1, 1, 1, 1};
  // The numbers 1007 and 1009 come back in the addresses of OnExchangeClick and OnDuelGachaClick,
  // so an icon and its page have to be changed together.
  parts::ShowFullIcon(*iconExchange, "mc_stack_item1007");
  parts::ShowFullIcon(*iconDuelTicket, "mc_stack_item1009");
  // Runs after the background and icons are set, so the script finds them in place.
  Port<ScriptHooks>::Get().ExecuteSafe("Hooks.OnPvpMainStart");
  return engine::Done();
}

engine::Stream<engine::Unit> PvpMainManager::OnFrameActivate() {
  HomeManager& home = view::Home();
  home.ShowTitle("System:PVP_MAIN_TITLE", "System:PVP_MAIN_INFO");
  home.ShowInformation(false);
  home.PlayBgm("bgm_pvp_top");
  // Drawn at each activation and not just at the start, so a party or points changed in the
  // meantime are read anew from UserData.
  Redraw();
  return engine::Done();
}

void PvpMainManager::Redraw() {
  const UserData& user = UserData::Instance();
  // The grade is read without a check, so the player's grade must have its row in the master data.
  const Master::PvpGrade& grade = *user.Pvp.GradeClass();
  ShowOnButtons(vornButtons, user.Pvp.GetParty(user.Pvp.CurrentParty));
  playerNameLabel->SetText(user.Name.empty() ? StringManager::T("System:PVP_NONAME") : user.Name);
  // With 350 points and a promotion at 500 this reads "350/500".
  rankPointLabel->SetText(std::to_string(user.Pvp.Point) + "/" +
                          std::to_string(grade.PromotePoint));
  pvpRankLabel->SetText(pqMasterDataPatch::pqNameOrBase(grade));
  // Plate counts from 0 and the sprites from 1: Plate 2 takes "pvp_banner_player_3".
  plateSprite->SetSpriteName("pvp_banner_player_" + std::to_string(grade.Plate + 1));
}

void PvpMainManager::OnEquipClick() { OpenDuelFrame("Panel(32_PvpEquip)"); }
void PvpMainManager::OnHistoryClick() { OpenDuelFrame("PvpHistory"); }

void PvpMainManager::OnBattleClick() {
  // The flag lives in HomeManager and outlasts this frame, so it is cleared before PvpReady opens.
  view::Home().IsSoloDuelReady = false;
  OpenDuelFrame("PvpReady");
}

void PvpMainManager::OnRankingClick() {
  OpenDuelPage(OnSite("/info/pvp_top"), "System:PORTAL_DUEL_TOP");
}

void PvpMainManager::OnRewardClick() {
  OpenDuelPage(OnSite("/info/pvp_reward"), "System:PORTAL_PVP_REWARD");
}

void PvpMainManager::OnDetailClick() {
  OpenDuelPage(Pelquin::URL::WebView_DuelInfo(), "System:PORTAL_ABOUT_DUEL");
}

// This page and the one of OnDuelGachaClick hang on the web API's address, while ranking and
// reward use the configured site_url.
void PvpMainManager::OnExchangeClick() {
  OpenDuelPage(WebApiManager::WEBAPI_URL() + "/exchange/list/1007",
               "System:PORTAL_DUEL_EXCHANGE_SHOP");
}

void PvpMainManager::OnDuelGachaClick() {
  OpenDuelPage(WebApiManager::WEBAPI_URL() + "/exchange/list/1009", "System:PORTAL_DUEL_GACHA");
}

void PvpMainManager::Register() {
  using Top = PvpMainManager;
  // Layouts and scripts reach handlers by this list, so a new button handler has to be added to
  // the operations.
  engine::Registry::Class<Top, FrameWindowBase>("PvpMainManager")
      .Fields<&Top::vornButtons, &Top::playerNameLabel, &Top::rankPointLabel, &Top::pvpRankLabel,
              &Top::plateSprite, &Top::iconExchange, &Top::iconDuelTicket>()
      .Operations<&Top::OnEquipClick, &Top::OnHistoryClick, &Top::OnBattleClick,
                  &Top::OnRankingClick, &Top::OnRewardClick, &Top::OnDetailClick,
                  &Top::OnExchangeClick, &Top::OnDuelGachaClick>();
}
