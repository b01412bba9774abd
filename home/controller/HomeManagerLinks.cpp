// The game's links, such as "tavrolin://dungeon?area_id=2", and its pages. Buttons, the server,
// pages and other programs all use one table of commands; other programs reach only part of it.

#include "contentstore/ResourceCache.h"
#include "engine/device/Devices.h"
#include "engine/object/Calls.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "engine/script/LuaTable.h"
#include "engine/system/Log.h"
#include "engine/ui/Label.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/locale/pqLang.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/scene/SceneNames.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/text/Text.h"
#include "foundation/text/Uri.h"
#include "home/controller/HomeManager.h"
#include "home/shop/EmeraldDisplays.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "scripting/host/ScriptMachine.h"
#include "services/device/Browser.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/dialogs/MessageBox.h"
#include "services/screens/FrameUrl.h"
#include "services/screens/WindowManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "webapi/Hack.h"
#include "webapi/URL.h"
#include "webapi/UrlSchemeManager.h"
#include "webapi/WebApiManager.h"
#include "webapi/pages/InfoWebView.h"

using MarloxLib::Qs::PlayerPrefs;

namespace {

// Link cuts this prefix off if it is there, and OpenWebView uses it to tell the game's own links
// from web addresses.
constexpr std::string_view kScheme = "tavrolin://";

// The frames that other programs may open. The others need what the game hands over, or the screen
// below them.
constexpr std::string_view kFramesForAnybody[] = {
    "ArmamentEquip", "ArmamentTop",    "FriendEquip", "FriendSearch",
    "FriendTop",     "ItemBoxManager", "MovingMain",  "Panel(21_SelectSoloDuelArea)",
    "Panel(31_PvP)", "PvpHistory",     "Quest",       "WindowGacha"};

// The action is moved into the callback, since the player's answer may come after this function
// has returned. Whatever the action captures must still be valid by then, and a refusal drops it.
void AskToLeaveFor(std::function<void()> leave) {
  TavrolinUtil::OpenOutgoingLink([leave = std::move(leave)](bool isAllowed) {
    if (isAllowed) leave();
  });
}

// Scripts say which of their functions other programs may call: LinkFunctions["Gifts.Open"] = true.
bool IsReleased(const std::string& function) {
  const engine::Value list = ScriptMachine::Instance()->GetLua().Find("LinkFunctions");
  // The list must be there before it can be read as a table. An entry counts only if it equals
  // true; a function that is not listed stays closed.
  return list.AsReference() &&
         list.To<std::shared_ptr<engine::LuaTable>>()->Get(function) == engine::Value(true);
}

}  // namespace

// A link taken apart, together with the commands that need more than one call. Route has checked
// the command's reach and the presence of its keys before any of them runs; finer checks that
// depend on the origin, as for pages and scripts, are made here.
struct HomeManager::Link {
  // The whole link as it came, with scheme and query, because frames and the movie player receive
  // it uncut.
  std::string text;
  Origin origin;
  std::string command;  // without the slash
  // Values as the parser leaves them; Text takes off the second layer of escapes.
  OrderedMap<std::string, std::string> query;

  Link(std::string_view link, Origin from) : text(link), origin(from) {
    if (link.starts_with(kScheme)) link.remove_prefix(kScheme.size());
    link = link.substr(0, link.find('#'));
    // Without a question mark find returns npos, which substr would reject as a start; the minimum
    // turns it into the end of the text and so into an empty query.
    const size_t mark = std::min(link.find('?'), link.size());
    query = TavrolinUtil::ParseQueryString(link.substr(mark));
    link = link.substr(0, mark);
    if (link.starts_with('/')) link.remove_prefix(1);
    command = link.substr(0, link.find('/'));
  }

  // True for a key with an empty value too.
  bool Has(const std::string& key) const { return query.contains(key); }
  // Texts are escaped twice, since they may be links themselves.
  std::string Text(const std::string& key) const {
    // A value that still holds %3F comes out with a question mark. A missing key gives an empty
    // text, so optional keys need no check beforehand.
    return Has(key) ? PercentDecoded(query.at(key)) : "";
  }

  // Without area_id the tab opens as it would from its button. An area_id that is no number opens
  // nothing at all, rather than the tab.
  void OpenArea(HomeManager& home, void (HomeManager::*openTab)()) const {
    if (!Has("area_id")) return (home.*openTab)();
    if (const auto area = ToInt32(query.at("area_id"))) home.GotoArea(*area, openTab);
  }

  void OpenPage(HomeManager& home) const {
    const std::string url = Pelquin::Hack::InterpolateURL(Text("url"));
    // The address is tested after the interpolation, not as it was written in the link. Other
    // programs may open only the game's own addresses.
    if (origin == Origin::Outside && !InfoWebView::IsOwnAddress(url)) return;
    // The English name is used only if the plain one is missing; with both given, "name" wins. If
    // the chosen one is absent, OpenWebView puts its default title.
    const bool isEnglish = !Has("name") && pqLocalization::Locale() == "en";
    home.OpenWebView(url, Text(isEnglish ? "name_en" : "name"));
  }

  void PlayMovie(HomeManager& home) const { home.OnActionPlayMovie(Text("filename"), text); }

  void CallScript(HomeManager&) const {
    // The key is there, because Route does not run a command that lacks one of its needs.
    const std::string& function = query.at("func");
    // The game itself may call any function; every other origin needs the script's release.
    if (origin == Origin::Game || IsReleased(function))
      ScriptMachine::Instance()->Execute(function);
  }

  void StartTutorial(HomeManager& home) const {
    // Read before anything else happens, so a bad id leaves the player on the screen where he is.
    const auto no = ToInt32(query.at("id"));
    if (!no) return;
    home.OnPushButtonGotoHome();
    home.TutorialPrefabStart(*no);
  }

  // Clears the web API's state and stops the music before the start scene is loaded.
  void Reset(HomeManager&) const {
    WebApiManager::Clear();
    SoundManager::StopBGM();
    engine::Scenes::LoadAtOnce(scenes::kStart);
  }
};

// One row of the command table. Route enforces reach and needs, so a run function may read the
// needed keys without checking.
struct HomeManager::LinkCommand {
  // GameOnly shuts out just the links from outside; other origins pass.
  enum Reach { Anybody, GameOnly };

  std::string_view name;
  Reach reach;
  // Only their presence is checked: "webview?url=" passes with an empty address.
  std::vector<std::string> needs;  // keys of the query
  // The link comes first, so that a const method of Link fits directly, with the link as its
  // object.
  std::function<void(const Link&, HomeManager&)> run;
};

// Returns null for an unknown name, which Route takes as the address of a frame. The table is
// built on the first call and then kept, so the pointers handed out stay valid.
const HomeManager::LinkCommand* HomeManager::FindCommand(std::string_view name) {
  using enum LinkCommand::Reach;
  using Home = HomeManager;
  // These helpers capture only pointers to methods and get the HomeManager at each run. The static
  // table outlives any single one, so no row may capture an instance.
  const auto call = [](void (Home::*operation)()) {
    return [operation](const Link&, Home& home) { (home.*operation)(); };
  };
  // For tabs that can lead straight to an area; the query decides in OpenArea.
  const auto area = [](void (Home::*openTab)()) {
    return [openTab](const Link& link, Home& home) { link.OpenArea(home, openTab); };
  };
  const auto tell = [](const Link& link, Home&) {
    MessageBox::Tell(MessageBox::Ready(link.Text("title"), link.Text("msg")));
  };
  // Here the link itself names the message for the home object, which is why its row is GameOnly.
  const auto send = [](const Link& link, Home& home) {
    engine::Send(home.Owner(), link.query.at("msg"));
  };
  const auto presents = [](const Link&, Home& home) {
    if (home.IsButtonBack()) home.CloseDialog(true);  // they lie over the home top
    home.OpenPresentBox();
  };
  // Names must match exactly. If two rows shared a name, the first would win.
  static const std::vector<LinkCommand> commands = {
      {"home", Anybody, {}, [](const Link&, Home& home) { home.CloseDialog(true); }},
      {"dungeon", Anybody, {}, area(&Home::OnPushButtonGotoDungeon)},
      {"event", Anybody, {}, area(&Home::OnPushButtonGotoEvent)},
      {"shop", Anybody, {}, call(&Home::GachaToShop)},
      {"emerald", Anybody, {}, call(&Home::GachaToShopEmerald)},
      {"gacha", Anybody, {}, call(&Home::OnPushButtonGotoGacha)},
      {"vorn", Anybody, {}, call(&Home::OnPushButtonGotoMonster)},
      {"duel", Anybody, {}, call(&Home::OpenPvp)},
      {"duel_ready", Anybody, {}, call(&Home::OpenPvpReady)},
      {"tower", Anybody, {}, call(&Home::OpenSoloDuel)},
      {"presentbox", Anybody, {}, presents},
      {"app_review", Anybody, {}, call(&Home::OpenAppReviewUrl)},
      {"movie", Anybody, {"filename"}, &Link::PlayMovie},
      {"mp4player", Anybody, {"filename"}, &Link::PlayMovie},
      {"webview", Anybody, {"url"}, &Link::OpenPage},
      {"dialog", Anybody, {"title", "msg"}, tell},
      {"script", Anybody, {"func"}, &Link::CallScript},
      {"send", GameOnly, {"msg"}, send},
      {"tutorial", GameOnly, {"id"}, &Link::StartTutorial},
      {"reset", GameOnly, {}, &Link::Reset},
  };
  const auto found = std::ranges::find(commands, name, &LinkCommand::name);
  return found == commands.end() ? nullptr : &*found;
}

// Whatever has no command is the address of a frame, or of the web.
void HomeManager::OpenFrame(const std::string& link, Origin origin) {
  const FrameUrl url(link);
  const bool isTrusted = origin == Origin::Game;
  // The whole name has to match an entry, brackets included.
  const bool isForAnybody = std::ranges::count(kFramesForAnybody, std::string_view(url.name)) > 0;
  // Web addresses are sorted out first, as they are no resources and go to the WindowManager
  // directly. A frame is looked up before its permission is checked, so an unknown name is logged
  // for any origin, while a known frame that is not on the list is refused silently.
  if (url.IsWeb()) {
    if (isTrusted || InfoWebView::IsOwnAddress(link)) WindowManager::PushFrame(link);
  } else if (url.name.empty()) {
    return;
  } else if (!ResourceCache::Exists(url.name)) {
    engine::Log::Warning("A link leads nowhere: " + url.name);
  } else if (isTrusted || isForAnybody) {
    PushMenu(link);
  }
}

// The path of each link: take it apart, find its command, check who may use it, check its keys,
// run it. While disableClickHome is set the link is dropped, not kept for later.
void HomeManager::Route(std::string_view text, Origin origin) {
  if (disableClickHome) return;
  const Link link(text, origin);
  const LinkCommand* command = FindCommand(link.command);
  // A link with an empty command also ends up here. The full text is passed on, since FrameUrl
  // does its own parsing.
  if (!command) return OpenFrame(link.text, origin);
  // A refused command ends here and does not fall through to the frames.
  if (origin == Origin::Outside && command->reach == LinkCommand::GameOnly) return;
  const auto isGiven = [&](const std::string& key) { return link.Has(key); };
  // A missing key drops the link without a message: "movie" without filename does nothing.
  // Commands without needs always pass.
  if (std::ranges::all_of(command->needs, isGiven)) command->run(link, *this);
}

// The player comes from elsewhere: what he had open here gives way, whatever it was.
void HomeManager::ParseUrlScheme() {
  // Route makes the same test, but by then the web view and the dialogs would already be closed.
  if (disableClickHome) return;
  LeaveWebView();
  CloseDialog(true);
  PlayBgm("bgm_home");
  // Marked as coming from outside, so the narrow reach applies whatever the address says.
  Route(UrlSchemeManager::Instance()->Url(), Origin::Outside);
}

// The page has to go first: OpenWebView ignores a request while a page is open, so a link to
// another page would lead nowhere.
void HomeManager::GotoUrlScheme(const std::string& url) {
  LeaveWebView();
  OpenUrl(url);
}

// --- the web view ---

bool HomeManager::IsWebViewOpen() const { return panelInfoWeb->IsActive(); }

// An empty address stands for the app's information page. A link of the game's own scheme is
// followed instead of shown, and a request made while a page is open is ignored.
void HomeManager::OpenWebView(std::string_view url, std::string_view title) {
  const std::string address = Pelquin::Hack::InterpolateURL(
      url.empty() ? Pelquin::URL::WebView_AppInfo() : std::string(url));
  if (address.starts_with(kScheme)) return OpenUrl(address);
  if (!webView) return engine::Log::Error("The scene has no web view");
  if (IsWebViewOpen()) return;
  if (auto* label = Util::FindByName<engine::Label>(*panelInfoWeb, "Label(Info)")) {
    label->SetText(title.empty() ? StringManager::T("System:PORTAL_INFORMATION")
                                 : std::string(title));
  }
  panelInfoWeb->SetActive(true);
  webView->ResetObject();
  webView->SetMarginPosition(0, 96);
  webView->Load(address);
  webView->Show();
  // The back key is given the name under which RegisterLinks registers CloseWebView, so the two
  // must change together. HideWebView takes the entry off again.
  AndroidBackKeyManager::Push(Owner(), "CloseWebView");
}

// The counterpart of OpenWebView, without sound or refresh. Both callers first make sure that a
// page is open, so each Pop has its Push.
void HomeManager::HideWebView() {
  AndroidBackKeyManager::Pop(Owner());
  webView->Hide();
  panelInfoWeb->SetActive(false);
}

void HomeManager::CloseWebView() {
  // Pages and links can ask for this at any time; with no page open there is nothing to take back
  // and no sound.
  if (!IsWebViewOpen()) return;
  // The page may have sold something; the news of the home sequence cannot.
  if (!PlayerPrefs::GetBool("is_view_info", false)) UpdateUserAllForce();
  SoundManager::PlaySE("cancel");
  HideWebView();
}

// For a link: the greeting is cut short, so that nothing opens over where it leads.
void HomeManager::LeaveWebView() {
  if (!IsWebViewOpen()) return;
  // Cleared and flushed before the home sequence runs below. Unlike CloseWebView, this way out
  // plays no sound and asks for no refresh.
  PlayerPrefs::SetBool("is_view_info", false);
  PlayerPrefs::TryFlush();
  HideWebView();
  HomeSequence(false);
}

// A text that is no number leaves the page open. The id waits in a member until the next frame, so
// of two requests within one frame the later id counts for both.
void HomeManager::CloseWebViewAndOpenDungeonSelect(const std::string& pm) {
  const auto area = ToInt32(pm);
  if (!area) return;
  dungeonSelectId = *area;
  StartRoutine(CloseWebViewAndOpenDungeonSelectLater());
}

void HomeManager::CloseWebViewAndOpenEventSelect() {
  StartRoutine(CloseWebViewAndOpenEventSelectLater());
}

// These two wait a frame: the page that asks is still at work.
engine::Routine HomeManager::CloseWebViewAndOpenDungeonSelectLater() {
  co_await engine::NextFrame();
  // This is the ordinary close, with its sound and, outside the news, its refresh; it does not run
  // the home sequence as LeaveWebView does.
  CloseWebView();
  GotoArea(dungeonSelectId, &HomeManager::OnPushButtonGotoDungeon);
}

engine::Routine HomeManager::CloseWebViewAndOpenEventSelectLater() {
  co_await engine::NextFrame();
  CloseWebView();
  OnPushButtonGotoEvent();
}

// --- pages ---

void HomeManager::OpenExchangeWebView(int id) {
  // The id is that of an area; the shop's own id is read from the area's record.
  const auto& area = StageDataManager::Instance()->areaDataDict.At(id);
  OpenWebView(Pelquin::URL::WebView_Exchange(area->ExchangeId),
              StringManager::T("System:PORTAL_EXCHANGE_SHOP"));
}

void HomeManager::OnSerialDialog() {
  std::string address(Configure::Get("CodeRedeem.Url", ""));
  // Without a configured address the button does nothing.
  if (address.empty()) return;
  // Whoever knows the device's id can log in as the player.
  if (InfoWebView::IsOwnAddress(address)) {
    // The parameter starts the query, so the configured address must not bring a question mark of
    // its own.
    address += "?device_id=" + PercentEncoded(WebApiManager::DeviceId());
  }
  // The page takes its title from the caption of the button. If the button or its label is
  // missing, the empty title makes OpenWebView use its default.
  const engine::SceneObject* button = Util::FindByName(*panelOption, "Button(04_SerialTest)");
  const engine::Label* caption = button ? button->GetInChildren<engine::Label>(true) : nullptr;
  OpenWebView(address, caption ? caption->Text() : "");
}

void HomeManager::OnAchievement() {
  // Switched off by configuration, the button is silent too.
  if (!Configure::GetBool("Home.Achievement")) return;
  SoundManager::PlaySE("button_on");
  // The setting is a path that gets appended to the web API's address, not a full address.
  const std::string_view path = Configure::Get("Home.AchievementURL", "/info/trophies");
  OpenWebView(WebApiManager::WEBAPI_URL() + std::string(path),
              StringManager::T("System:TROPHY_LIST"));
}

void HomeManager::OpenPrivacyPolicy() {
  OpenWebView(Pelquin::URL::WebView_PrivacyPolicy(), pqLang::T("#PRIVACY_POLICY"));
}

void HomeManager::OpenTermsAndConditions() {
  OpenWebView(Pelquin::URL::WebView_TermsAndConditions(), pqLang::T("#TERMS_AND_CONDITIONS"));
}

// Opens the emerald dialog, not a page in the web view.
void HomeManager::OpenTavrolinWebView() {
  parts::Part<GetEmeraldDialogManager>(*dialogGetEmerald).OnOpen();
}

// --- outside the game ---

void HomeManager::OpenAppReviewUrl() {
  // The browser opens in the callback, so only once the server has answered the request.
  WebApiManager::Request(
      "/quests/update_user_stat", {{"stats", {{"=review", 1}}}},
      [](const Json&) { OpenInBrowser(Configure::Get("UpdateUrl", Pelquin::URL::HomePage())); });
}

void HomeManager::OpenBuySoundtrack() {
  SoundManager::PlaySE("button_home");
  AskToLeaveFor([] { OpenInBrowser(Pelquin::URL::WebView_BuyOST()); });
}

// The home screen may be gone by the time the player answers, so the callback holds a Ref and
// tests it, not a bare pointer.
void HomeManager::OpenLobiChatByButton() {
  AskToLeaveFor([home = engine::Ref(this)] {
    if (home) home->OpenOfficialCommunity_android();
  });
}

void HomeManager::OpenOfficialCommunity_android() {
  const std::string_view app = Configure::Get("Community.App", "");
  const std::string groups = Composed("{0}://public_groups_tree?category=tavrolin",
                                      Configure::Get("Community.Scheme", ""));
  // An empty app name skips the attempt. If the app does not open, the browser takes over with the
  // community's address or, without one, the home page.
  if (!app.empty() && engine::Devices::Get().app->OpenApp(app, groups)) return;
  OpenInBrowser(Configure::Get("Community.Url", Pelquin::URL::HomePage()));
}

// No device of ours records the play, so there is no list to show after the question.
void HomeManager::OpenLobiMovieByButton() {
  AskToLeaveFor([] {});
}

void HomeManager::OnPushButtonComm() {
  // Each press turns the panel over, and a scene without it is left alone.
  if (objComminuty) objComminuty->SetActive(!objComminuty->IsActive());
}

void HomeManager::RegisterLinks(Members& members) {
  using engine::kOpenToLinks;
  // Only these four carry kOpenToLinks; the operations below are registered without it. Moving one
  // of them up here widens what links can reach.
  members.Operation<&HomeManager::GotoUrlScheme>("GotoUrlScheme", kOpenToLinks)
      .Operation<&HomeManager::CloseWebView>("CloseWebView", kOpenToLinks)
      .Operation<&HomeManager::CloseWebViewAndOpenDungeonSelect>("CloseWebViewAndOpenDungeonSelect",
                                                                 kOpenToLinks)
      .Operation<&HomeManager::CloseWebViewAndOpenEventSelect>("CloseWebViewAndOpenEventSelect",
                                                               kOpenToLinks)
      .Operations<&HomeManager::CloseWebViewAndOpenDungeonSelectLater,
                  &HomeManager::CloseWebViewAndOpenEventSelectLater, &HomeManager::OpenUrl,
                  &HomeManager::ParseUrlScheme, &HomeManager::OpenWebView,
                  &HomeManager::OpenExchangeWebView, &HomeManager::OnSerialDialog,
                  &HomeManager::OnAchievement, &HomeManager::OpenPrivacyPolicy,
                  &HomeManager::OpenTermsAndConditions, &HomeManager::OpenTavrolinWebView,
                  &HomeManager::OpenAppReviewUrl, &HomeManager::OpenBuySoundtrack,
                  &HomeManager::OpenLobiChatByButton, &HomeManager::OpenOfficialCommunity_android,
                  &HomeManager::OpenLobiMovieByButton, &HomeManager::OnPushButtonComm>();
}
