// A new player's first hour through the game's own client and readers, with everything between them
// and the server but the network.

#include "account/LoginBonusResult.h"
#include "account/UserData.h"
#include "contentstore/ServedFiles.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/text/Text.h"
#include "tests/services/dialogs/SmallScreen.h"
#include "tests/tools/gameserver/ServerTest.h"
#include "webapi/URL.h"

namespace {

using MarloxLib::Qs::JsonExtension;
using MarloxLib::Qs::JsonUtil;

// Drives the game's own client against a TestServer. Calls go through WebApiManager, and their
// results are checked in the answers or in the one UserData, which outlives a restart of the
// server.
class FirstRoad : public SmallScreen {
 protected:
  FirstRoad() { RegisterForServer(); }

  // IsReady is cleared first because the user data stays from an earlier login; only then does a
  // true value prove that this login came through.
  void Login() {
    WebApiManager::Clear();
    user.IsReady = false;
    WebApiManager::Login();
    Step(32);
    ASSERT_TRUE(user.IsReady);
    Reload();
  }
  static void Reload() {
    WebApiManager::GetAll();
    Step(8);
  }
  // The answer comes through the callback while Step runs. If none comes within these steps, it
  // stays null and the check for an object fails under the name of the call.
  static Json Request(std::string_view name, Json body = Json::object()) {
    Json answer;
    WebApiManager::Request(name, body, [&](const Json& received) { answer = received; });
    Step(8);
    EXPECT_TRUE(answer.is_object()) << name;
    return answer;
  }
  // Plays a dungeon as start, retire, result. The report must carry the uuid that the start gave
  // out, and its result is still taken after the retreat.
  static Json Run(int32_t dungeon, Json report) {
    report["dungeon_id"] = dungeon;
    report["dungeon_start_uuid"] =
        Request("game/start", {{"dungeon_id", dungeon}})["dungeon_start_uuid"];
    Request("game/retire", {{"dungeon_id", dungeon}});
    return Request("game/result", report);
  }

  TestServer server;
  // The game would have downloaded the same tables.
  gameserver::GameTables tables{engine::Files::ProgramFolder() / "store"};
  // Refers to the tables, so it has to be declared after them: it is then made later and destroyed
  // earlier.
  gameserver::GameTables::InUse inUse{tables};
  UserData& user = UserData::Instance();
};

TEST_F(FirstRoad, LeadsThroughTutorialAndFirstDungeonAcrossARestart) {
  Login();
  EXPECT_EQ(std::pair(user.AreaNo, user.DungeonNo), std::pair(0, 0));
  EXPECT_EQ(user.Settings.MaxAreaNo, std::to_string(tables.story.size() - 1));
  EXPECT_EQ(user.StaminaNow(), user.StaminaMax);
  EXPECT_EQ(user.Pvp.DpNow(), UserPvp::DpMax);
  EXPECT_EQ(user.FindStackItemById(gameserver::kTowerKey)->Num, 10);
  EXPECT_THAT(user.EquipVorns, testing::Each(testing::NotNull()));
  EXPECT_GT(user.UserArms.GetCurrentArmamentSet().at(1)->Defense(), 0);
  EXPECT_EQ(user.UserArms.GetArmamentSet(4).size(), 2u);
  EXPECT_EQ(user.FriendSummary.Signaled, 2);
  EXPECT_EQ(user.CfsHash, Configure::Get("CfsHashClient"));
  EXPECT_NE(user.GetTimeTableContent("EnabledPvpUnificationRules"), "");

  (*user.Pref)["tutorial_no"] = 7;
  // From here on the client saves through its own methods; the tutorial number is looked for again
  // after the restart.
  user.SavePref({});
  user.UserArms.SaveEquipSet().Subscribe([](engine::Unit) {});
  user.Pvp.SaveParty();
  Request("/quests/update_user_stat", {{"stats", {{"=tutorial_dungeon", 1}}}});
  EXPECT_EQ(user.QuestSummary.Achieved, 1);
  EXPECT_EQ(Request("game/result", {{"dungeon_id", 6}})["result"], "success");
  // A new account has 3000 gold, so 120 more make 3120.
  EXPECT_EQ(Request("user/add", {{"gold", 120}})["gold"], 3120);
  const Json drawn = Request("lot/draw", {{"num", 1}, {"kind", "TUTORIAL"}})["vorns"][0];
  const Json fed = Request("/query/dummy_merge", {{"base_id", 11001}, {"merge_ids", {11011}}});
  EXPECT_GT(JsonExtension::Get<MonsterVorn>(fed, "vorn").Level, 1);
  Request("/vorns/open",
          {{"id", Request("query/vorn_info", {{"ids", {11002}}})["vorns"][0]["id"]}});
  const auto bonus = JsonUtil::Deserialize<LoginBonusResult>(Request("user/login_bonus"));
  EXPECT_EQ(bonus.LoginSheets.at(0)->NextSheet->SheetId, "welcome");

  // Mission 0 is reported twice but achieved once. The experience lifts the home from level 1 to
  // 2, and the history has an entry for both.
  const Json result = Run(1, {{"gold", 70}, {"item_gold", 30}, {"exp", 90}, {"missions", {0, 0}}});
  EXPECT_EQ(result["home_level_history"].size(), 2u);
  EXPECT_EQ(result["achieved_missions"].size(), 1u);
  // Presents up to id 2 count as known, so only the two later ones come. The full load after the
  // restart finds all 4.
  const Json home = Request("user/update_all", {{"latest_present_id", 2}});
  user.Update(home);
  EXPECT_EQ(home["presents"].size(), 2u);  // of the level and the mission, behind two stamps

  // What follows must come from what the server has stored, since both the server and the client's
  // session begin anew.
  server.Restart();
  Login();
  // 3120 from before, and 70 and 30 from the dungeon.
  EXPECT_EQ(user.Gold, 3220);
  EXPECT_EQ(user.Emerald, 40);
  EXPECT_EQ(user.HouseLevel, 2);
  EXPECT_EQ(user.StaminaNow(), user.StaminaMax);
  EXPECT_EQ(std::pair(user.AreaNo, user.DungeonNo), std::pair(0, 1));
  EXPECT_EQ((*user.Pref)["tutorial_no"], 7);
  EXPECT_TRUE(user.IsMissionAchieved(1, 0));
  EXPECT_EQ(user.FindStackItemById(1)->Num, 3);
  // The five of a new account and the one from the tutorial draw.
  EXPECT_EQ(user.Vorns.size(), 6u);
  EXPECT_TRUE(user.FindVornById(drawn["id"])->Discovery);
  ASSERT_EQ(user.NewPresent(), 4);
  EXPECT_EQ(user.Presents.front()->ActionInfo().Emerald, 5);

  // The game's clock and the server's agree on when stamina is back.
  Request("game/start", {{"dungeon_id", 2}});
  // Time passes without a call, so the game has to work out the regained stamina from the update
  // that follows.
  server.PassTime(250 * DateTime::kTicksPerSecond);
  user.Update(Request("user/update_all"));
  EXPECT_EQ(user.StaminaNow(), user.StaminaMax - 1);
  // The server's own count: dungeon 1 costs 3, so it must have started from the same maximum less
  // 1 that the game has just shown.
  EXPECT_EQ(Request("game/start", {{"dungeon_id", 1}})["stamina"], user.StaminaMax - 4);
}

TEST_F(FirstRoad, FindsListContentAndPages) {
  // Asks the server directly, past the client, to see the raw body and status of an address.
  const auto get = [&](const std::string& address) {
    return server.Answer({"GET", address, {}, {}});
  };
  const std::string root = TestServer::kAddress;
  const Json list = ReadJson(get(root + "android-1.0.0.json").body)["data"][0]["attributes"];
  EXPECT_EQ(list["webapiURL"], root + "api");
  Configure::Parse("Url.Webview=" + list["webviewURL"].get<std::string>());
  Login();
  // Read after the login, which brings the hash that names the content to fetch.
  const std::string content(Configure::Get("CfsRoot", ""));
  EXPECT_GT(get(content + Cfs::ServedPath(user.CfsHash)).body.size(), 100u);
  std::string banner = ReadJson(user.GetTimeTableContent("home_banners"))[0]["image_url"];
  // The table holds one address for all languages, with a placeholder where the suffix of the
  // language goes.
  ReplaceAll(banner, "${suffix}", "_en");
  EXPECT_THAT(get(banner).body, testing::StartsWith("\x89PNG"));

  using Pelquin::URL;
  const std::string site(Configure::Get("site_url", ""));
  for (const std::string& address :
       {URL::WebView_Maintenace(), URL::WebView_AppInfo(), URL::WebView_Help(),
        URL::WebView_Guide(), URL::WebView_Migrate(), URL::WebView_Develop(),
        URL::WebView_DuelInfo(), URL::WebView_AboutTower(), URL::WebView_Credit(),
        URL::WebView_PrivacyPolicy(), URL::WebView_TermsAndConditions(),
        site + "/exchange/list/2015", site + "/exchange/list/4/", site + "/info/pvp_top",
        site + "/exchange/list/1007", site + "/exchange/list/1009", site + "/info/pvp_reward",
        site + "/info/trophies"}) {
    EXPECT_THAT(get(address).body, testing::StartsWith("<!DOCTYPE html>")) << address;
  }
  const std::string help = get(URL::WebView_Help()).body;
  EXPECT_NE(get(URL::WebView_Help() + "?about=dolls").body, help);
  // An unknown topic falls back to the general help instead of an error.
  EXPECT_EQ(get(URL::WebView_Help() + "?about=none").body, help);
  // The last two lead to files that do exist in the program's folders, but outside the ones that
  // are served, so they must look as missing as the others.
  for (const char* path : {"", "pages/none", "content/../index", "banners/../rules.txt"}) {
    EXPECT_EQ(get(root + path).status, 404) << path;
  }
}

}  // namespace
