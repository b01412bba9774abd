// The game's client and the server of one machine, with everything between them but the network.

#include "contentstore/ServedFiles.h"
#include "engine/scene/Scenes.h"
#include "foundation/Configure.h"
#include "foundation/ports/PlayerAccount.h"
#include "tests/support/SourceFolder.h"
#include "tests/webapi/ClientTest.h"
#include "tools/gameserver/LocalServer.h"
#include "webapi/URL.h"
#include "webapi/WebApiManager.h"

namespace {

using engine::Files;
using testing::HasSubstr;
using testing::StartsWith;

// Stands in the place of the player's account and keeps what the client passes on. Init and Reload
// write to the same field, so all holds the newest full answer, whichever of them brought it.
struct KeptAccount : PlayerAccount {
  Port<PlayerAccount> port{*this};
  Json profile, all;
  void SetProfile(const Json& login) override { profile = login; }
  void Init(const Json& answer) override { all = answer; }
  void Reload(const Json& answer) override { all = answer; }
};

class LocalServerTest : public ClientTest {
 protected:
  LocalServerTest() {
    Configure::Parse(local.SettingsOfGame() + "Url.WebApi=http://local/api\nVersion=1.0.0\n" +
                     "redirect_version=9.0");
    // The base class has set the manager up for its own address already; it must read the settings
    // again after they have changed.
    WebApiManager::Reset();
    // Replaces the answering of ClientTest, so calls, TakeNames and server play no part in these
    // tests.
    engine::WebRequest::AnswerWith(
        [this](const engine::WebCall& call) { return local.Answer(call); });
  }

  KeptAccount kept;

  engine::WebAnswer Get(const std::string& path) {
    // Goes to the server directly, without the client, its cookie or its sealing.
    return local.Answer({"GET", "http://local/" + path, {{"Accept-Language", "en;q=1"}}, {}});
  }
  void Login() {
    // Forgets the session, so that a second Login in a test really asks the server again.
    WebApiManager::Clear();
    WebApiManager::Login();
    Wait(1);
    // A failure ends only this helper and not the test; the dialog is printed since it tells the
    // reason.
    ASSERT_EQ(WebApiManager::State(), WebApiState::LOGINED) << Dialog();
  }
  static Json Call(std::string_view name, Json body = Json::object()) {
    Json answer;
    // The callback writes to a local variable, so it has to come within the half second below. If
    // it is not called, the result stays null, which the tests take as a refusal.
    WebApiManager::Request(name, body, [&](const Json& received) { answer = received; });
    Wait(0.5);
    return answer;
  }

  LocalServer local{"http://local/", Files::ProgramFolder() / "store",
                    Files::PersistentFolder() / "accounts"};
};

TEST_F(LocalServerTest, KeepsAnAccountForEachDevice) {
  Login();
  EXPECT_EQ(kept.profile["result"], "create");
  const Json first = kept.all;
  Login();
  EXPECT_EQ(kept.profile["result"], "login");
  // The same device finds its account again: the login does not make a new one.
  EXPECT_EQ(kept.all["user_code"], first["user_code"]);

  // A device id that reads like a path out of the folder. It must give a second account like any
  // other id.
  Configure::Parse("brenik.FixDeviceId=../../../escaped");
  engine::Scenes::Clear();
  Login();
  EXPECT_EQ(kept.profile["result"], "create");
  EXPECT_NE(kept.all["user_code"], first["user_code"]);
  // Both accounts lie side by side in the folder, so the dots in the id led nowhere else.
  EXPECT_EQ(Files::List(Files::PersistentFolder() / "accounts").size(), 2u);
}

// What new accounts own stands in the sample tables.
TEST_F(LocalServerTest, GivesNewPlayersWhatThereIs) {
  Login();
  const Json& all = kept.all;
  const struct {
    const char *records, *id, *table;
  } kinds[] = {{"vorns", "card_id", "vorn_template"},
               {"armaments", "arm_id", "armament_template"},
               {"stack_items", "stack_item_id", "stack_item_template"}};
  for (const auto& [records, id, table] : kinds) {
    const auto text =
        Files::Read(SourceFolder() / "content/tables" / (table + std::string(".txt")));
    // Without this an empty list would pass, as the loop below would check nothing.
    EXPECT_GT(all[records].size(), 1u);
    for (const Json& record : all[records]) {
      // The line break and the bar hold the id to the whole first column, so 12 is not found in a
      // row that begins with 112.
      EXPECT_THAT(*text, HasSubstr("\n" + record[id].dump() + " |")) << records;
    }
  }
  EXPECT_EQ(all["equip_vorns"][0], Json({1, 2, 3}));
  // A single party of three; Json::array keeps the outer list from being taken for the party
  // itself.
  EXPECT_EQ(all["friend_parties"], Json::array({{1, 2, 3}}));
  EXPECT_EQ(all["pvp"]["parties"].size(), 5u);
}

TEST_F(LocalServerTest, RewardsEachTransactionOnce) {
  Login();
  const int emeralds = kept.all["emerald"];
  // The id is fixed, so the second round repeats the first transaction: it is answered alike, with
  // one emerald in all.
  const Json video = {{"type", "chartboost"}, {"transaction_uuid", "a"}};
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(Call("user/ad_callback", video)["emerald"], emeralds + 1);
  }
  // These calls bring no id of their own and count as new. The first gives the second emerald of
  // the day, the next finds the limit reached and leaves it at 2.
  for (const int expected : {2, 2}) {  // two a day
    EXPECT_EQ(Call("user/ad_callback")["emerald"], emeralds + expected);
  }

  // Here request_id marks the repeat: both calls are answered, but the gold rises by 50 once.
  Json offer = {{"request_id", "r"}, {"item_id", "gold"}, {"quantity", 50}};
  const int gold = kept.all["gold"];
  for (int i = 0; i < 2; ++i) EXPECT_FALSE(Call("user/placement_reward", Json(offer)).is_null());
  EXPECT_EQ(Call("user/get_all")["gold"], gold + 50);
  // The second quantity is 2^32 + 1, which would turn into a harmless 1 if it were cut to 32 bits
  // before the check.
  for (const auto& [name, value] : {std::pair("quantity", Json(-5)),
                                    {"quantity", Json(0x100000001)},
                                    {"item_id", Json("vorn_box")}}) {
    // The copy keeps the request_id that was paid above and is refused all the same, so it does
    // not pass as a repeat.
    Json wrong = offer;
    wrong[name] = value;
    EXPECT_TRUE(Call("user/placement_reward", std::move(wrong)).is_null());
    EXPECT_THAT(Dialog(), HasSubstr("This reward cannot be handed over."));
  }
}

TEST_F(LocalServerTest, ShowsWhyItCannotAnswer) {
  Login();
  EXPECT_TRUE(Call("lot/draw").is_null());
  EXPECT_THAT(Dialog(), HasSubstr("This server\ncannot do that yet."));
  WebApiManager::Clear();  // without the cookie the server does not know who calls
  EXPECT_TRUE(Call("user/get_all").is_null());
  EXPECT_THAT(Dialog(), HasSubstr("Please log in again."));
  // Nothing, a list and a broken object: a body that is no JSON object is answered with 400 before
  // anything is carried out.
  for (const char* body : {"", "[]", "{"}) {
    EXPECT_EQ(local.Answer({"POST", "http://local/api/version", {}, body}).status, 400);
  }
}

TEST_F(LocalServerTest, SurvivesWhatPeopleDoToAccounts) {
  Login();
  const auto folder = Files::PersistentFolder() / "accounts";
  // There has been one login, so the only file in the folder is this account.
  const auto file = folder / Files::List(folder).front();
  const std::string account = *Files::Read(file);
  // One text is no JSON at all, the other is valid but no object; both must end in a dialog.
  for (const char* text : {"{", "[]"}) {
    Files::Write(file, text);
    EXPECT_TRUE(Call("user/ad_callback").is_null());
    EXPECT_THAT(Dialog(), HasSubstr("タイトルに戻る"));
  }
  // The client still has its cookie, but there is no account behind it, so it is sent to log in,
  // and that login makes a new one.
  Files::Delete(file);
  EXPECT_TRUE(Call("user/get_all").is_null());
  EXPECT_THAT(Dialog(), HasSubstr("Please log in again."));
  Login();
  EXPECT_EQ(kept.profile["result"], "create");
}

TEST_F(LocalServerTest, ServesListContentAndPages) {
  EXPECT_EQ(Json::parse(Get("android-1.0.0.json").body)["data"][0]["attributes"]["webapiURL"],
            "http://local/api");
  EXPECT_EQ(Get("hosts.txt").body, "Local,http://local/api\n");

  Login();
  const std::string index(Configure::Get("CfsHashClient", ""));
  // This address gives only the name of the newest index; ServedPath turns the name into the path
  // where the index itself lies.
  EXPECT_EQ(Get("content/index").body, index);
  EXPECT_EQ(Configure::Get("CfsRoot"), "http://local/content/");
  EXPECT_GT(Get("content/" + Cfs::ServedPath(index)).body.size(), 100u);

  // Without this the addresses below would still lead to the pages of ClientTest's settings.
  Configure::Parse("Url.Webview=http://local/pages/");
  for (const std::string& address :
       {Pelquin::URL::WebView_Maintenace(), Pelquin::URL::WebView_AppInfo(),
        Pelquin::URL::WebView_Help(), Pelquin::URL::WebView_Guide(),
        Pelquin::URL::WebView_Migrate(), Pelquin::URL::WebView_Develop(),
        Pelquin::URL::WebView_DuelInfo(), Pelquin::URL::WebView_AboutTower(),
        Pelquin::URL::WebView_Credit(), Pelquin::URL::WebView_PrivacyPolicy(),
        Pelquin::URL::WebView_TermsAndConditions()}) {
    EXPECT_THAT(Get(address.substr(13)).body, StartsWith("<!DOCTYPE html>")) << address;
  }
  // The last path would come out at content/index, which is served; it is refused for its dots
  // even though it stays inside.
  for (const char* path : {"", "pages/none", "content/../index", "content/data/../index"}) {
    EXPECT_EQ(Get(path).status, 404) << path;
  }
}

}  // namespace
