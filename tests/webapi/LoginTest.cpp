/*
 * Runs the client's login against a scripted server and checks which calls go out, in which order
 * the account is filled, and what is left in settings and stores. The fixture answers each call
 * from a table keyed by the end of its address, so a test shapes a login by editing that table
 * before it calls Login. The recording account and the success callback write into one list, which
 * lets a single comparison prove the order across both. Later tests replace the server itself, to
 * leave calls open or to break them off.
 */
#include <cstdlib>
#include <map>

#include "engine/Engine.h"
#include "engine/frame/Frame.h"
#include "engine/object/SceneObject.h"
#include "engine/system/Clock.h"
#include "engine/system/Files.h"
#include "engine/system/Preferences.h"
#include "engine/ui/Panel.h"
#include "foundation/Configure.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/ports/PlayerAccount.h"
#include "foundation/store/DataPrefs.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/store/SystemPrefs.h"
#include "tests/support/Expect.h"
#include "tests/webapi/ClientTest.h"
#include "webapi/NetworkingDialog.h"
#include "webapi/WebApiManager.h"

namespace {

using engine::Preferences;
using MarloxLib::Qs::DataPrefs;
using MarloxLib::Qs::PlayerPrefs;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

// Writes down what the login does with the account.
struct RecordedAccount : PlayerAccount {
  explicit RecordedAccount(std::vector<std::string>& steps) : steps(steps) {}
  std::vector<std::string>& steps;

  // Records the first key alone, so the settings must be an object with at least one entry.
  void SetSettings(const Json& settings) override { steps.push_back(settings.begin().key()); }
  // False for version 0.1 alone, which EndsWhereItCannotGoOn sets to stop a login after its first
  // call.
  bool CheckVersion() override { return Configure::Get("Version") != "0.1"; }
  void SetProfile(const Json& login) override { steps.push_back("profile " + login["id"].dump()); }
  bool IsRecordingDisabled() override { return true; }
  void SetSoloDuelPlaying(int32_t run) override { steps.push_back("tower " + std::to_string(run)); }
  // Throws before it records, so a login that fails in here leaves no "init" step behind.
  void Init(const Json& all) override {
    if (all.contains("damaged")) throw engine::Error("damaged");
    steps.push_back("init " + all["vorns"].dump());
  }
  void Reload(const Json& all) override { steps.push_back("reload " + all["vorns"].dump()); }
};

class LoginTest : public ClientTest {
 protected:
  LoginTest() {
    // Version 1.10.0 lies below redirect_version 9.0, so a login stays with its server unless a
    // test's own settings name a lower version.
    Configure::Parse(
        "Version=1.10.0\nPlatform=android\nredirect_version=9.0\nredirect_to=https://game/api\n"
        "Resume.Tower=true\nUrl.Download=");
    accountPort.Open(account);
    // Looks the answer up at the moment of the call, so edits to the table count even for a login
    // under way. The key is what follows the last "api/", such as "user/get_all"; an unknown key
    // gets a null entry from operator[].
    server = [this](const Call& call) {
      return Answer(answers[call.address.substr(call.address.rfind("api/") + 4)]);
    };
  }

  // Checks nothing itself: a login that stopped shows by the missing "success" or by the state.
  void Login() {
    WebApiManager::Login([this] { steps.push_back("success"); });
    Wait(2);
  }

  // Must stay above account, which binds a reference to this list when it is built.
  std::vector<std::string> steps;
  RecordedAccount account{steps};
  Port<PlayerAccount> accountPort;
  std::map<std::string, Json> answers = {
      {"version", {{"settings", {{"first", 1}}}}},
      {"query/log", Json::object()},
      {"login",
       {{"id", 7}, {"user_code", 12}, {"secret_code", "S"}, {"downloader_url", "http://dl/"}}},
      {"user/get_all", {{"vorns", {5}}, {"equip_vorns", {6}}, {"solo_duel_playing", 3}}}};
};

TEST_F(LoginTest, FillsTheAccountStepByStep) {
  // The second Login comes while the first is under way and gets a handle that does not run, so
  // there is one login at a time.
  EXPECT_FALSE((WebApiManager::Login(), WebApiManager::Login().IsRunning()));
  // Sends nothing before the login is complete; the names below hold no "query/log".
  WebApiManager::SendLog("too early", Json());
  WebApiManager::Clear();  // also ends the login that is on its way
  Login();
  // The first "version" belongs to the login that Clear ended, the other three calls are one whole
  // login.
  EXPECT_THAT(TakeNames(), ElementsAre("version", "version", "login", "user/get_all"));
  // "tower 3" comes before "init [5]", although both values stem from the answer to user/get_all.
  EXPECT_THAT(steps, ElementsAre("first", "profile 7", "tower 3", "init [5]", "success"));
  EXPECT_EQ(WebApiManager::State(), WebApiState::LOGINED);
  EXPECT_EQ(PlayerPrefs::GetString("user_no_text"), "12");
  EXPECT_EQ(PlayerPrefs::GetString("user_no_text2"), "Help ID: S");
  EXPECT_EQ(Configure::Get("Url.Download"), "http://dl/");
  EXPECT_EQ(Configure::Get("Lobi.Rec"), "false");

  // TakeNames leaves calls as it is, so index 2 is still the login, behind two version calls.
  Json body = calls[2].body;
  body.erase("transaction_uuid");
  EXPECT_EQ(body["device_id"], WebApiManager::DeviceId());
  EXPECT_EQ(body["device_unique_identifier"], devices.deviceId);
  EXPECT_EQ(body["local_role"], "dev");  // the setting is there, whatever it says
  EXPECT_EQ(body["version"], "1.10.0");
  EXPECT_EQ(body["locale"], "en");
  // Five fields are compared above; the count also notices when one of the other four is lost or a
  // new one slips in.
  EXPECT_EQ(body.size(), 9u);

  WebApiManager::SendLog("m", {{"a", 1}});
  Wait(0.5);
  EXPECT_EQ(calls.back().body["json"], Json({{"a", 1}}));

  // Once logged in, GetAll reaches the account through Reload instead of Init. The second answer
  // lacks "vorns", so neither the callback nor Reload may run, and the list ends with a single
  // step.
  steps.clear();
  bool reloaded = false;
  WebApiManager::GetAll([&] { reloaded = true; });
  Wait(0.5);
  EXPECT_TRUE(reloaded);
  answers["user/get_all"].erase("vorns");
  WebApiManager::GetAll([] { ADD_FAILURE(); });
  Wait(0.5);
  EXPECT_THAT(steps, ElementsAre("reload [5]"));
}

TEST_F(LoginTest, ShowsThatTheServerIsAskedFromThenOn) {
  server = [this](const Call& call) -> std::optional<engine::WebAnswer> {
    EXPECT_FALSE(NetworkingDialog::HasInstance());
    return Answer(answers[call.address.substr(call.address.rfind("api/") + 4)]);
  };
  Login();
  // Without a value the call stays open, which is what brings the dialog up.
  server = [](const Call&) { return std::nullopt; };
  WebApiManager::Request("a", Json(), [](const Json&) {});
  Wait(1);
  EXPECT_TRUE(NetworkingDialog::HasInstance());
  // The picture is an extra for people to look at; the checks are the same with or without the
  // variable.
  if (const char* folder = std::getenv("TAVROLIN_PICTURES")) {
    engine::Files::Write(engine::Path(folder) / "NetworkingDialog.png",
                         engine::Engine::Picture().EncodePng());
  }
  server = [](const Call&) { return Answer(); };
  Wait(0.1);
  EXPECT_FALSE(NetworkingDialog::HasInstance());

  isSceneChanging = true;
  WebApiManager::Request("a", Json(), [](const Json&) {});
  Wait(1);
  EXPECT_TRUE(NetworkingDialog::HasInstance());
  // While a scene changes the dialog exists but is fully transparent, so HasInstance alone does
  // not tell what the player sees.
  EXPECT_EQ(NetworkingDialog::Instance().Owner().Get<engine::Panel>()->Alpha(), 0)
      << "its ring shows while a scene opens";
  // The request was held back by the scene change; with the network off it is dropped, and the
  // dialog goes without any answer.
  WebApiManager::IsUseNetwork() = false;
  isSceneChanging = false;
  Wait(0.2);
  EXPECT_FALSE(NetworkingDialog::HasInstance());
}

TEST_F(LoginTest, TakesSettingsAsLines) {
  answers["version"]["settings"] = {{"t.text", "a\nt.injected=1"},
                                    {"t.truth", true},
                                    {"t.number", 1.5},
                                    {"t.none", nullptr},
                                    {"t.list", {1}}};
  Login();
  // The line break is kept as a backslash and an n. Otherwise the rest of the text would be read
  // as a setting of its own, t.injected.
  EXPECT_EQ(Configure::Get("t.text"), "a\\nt.injected=1");
  EXPECT_EQ(Configure::Get("t.truth"), "True");
  EXPECT_EQ(Configure::Get("t.number"), "1.5");
  for (const char* name : {"t.injected", "t.none", "t.list"}) {
    EXPECT_FALSE(Configure::Get(name)) << name;
  }
}

TEST_F(LoginTest, FollowsTheServerOfItsVersion) {
  // Versions are compared number by number: 1.10.0 is above 1.2.0, though as text it would sort
  // below. The scheme must be https, in small or capital letters, and "newest" is no version to
  // compare with.
  const struct {
    const char *from, *to;
    bool follows;
  } cases[] = {{"1.2.0", "https://new/api", true},   {"1.10.0", "HTTPS://new/api", true},
               {"1.10.1", "https://new/api", false}, {"1.2.0", "http://new/api", false},
               {"newest", "https://new/api", false}, {"1.2.0", "file:///etc/api", false}};
  for (const auto& [from, to, follows] : cases) {
    WebApiManager::Reset();
    calls.clear();
    answers["version"]["settings"] = {{"redirect_version", from}, {"redirect_to", to}};
    Login();
    EXPECT_EQ(WebApiManager::IsRedirect(), follows) << from;
    // A login without redirect is three calls: version, login and user/get_all. Following one
    // costs a call more.
    EXPECT_EQ(calls.size(), follows ? 4u : 3u) << from;
    EXPECT_EQ(calls.back().address,
              (follows ? to : "https://game/api") + std::string("/user/get_all"));
  }
}

TEST_F(LoginTest, EndsWhereItCannotGoOn) {
  Configure::Parse("Version=0.1");
  Login();
  EXPECT_THAT(TakeNames(), ElementsAre("version"));
  EXPECT_EQ(WebApiManager::State(), WebApiState::LOGINING);

  Configure::Parse("Version=1.10.0");
  ExpectErrors errors;
  const auto readable = answers;
  // The three faults strike at different places: a field of the login answer with the wrong type,
  // an exception out of the account's Init, and a list missing from the player's data. All must
  // end in the same dialog.
  const std::function<void()> faults[] = {[&] { answers["login"]["user_code"] = Json::array(); },
                                          [&] { answers["user/get_all"]["damaged"] = true; },
                                          [&] { answers["user/get_all"].erase("equip_vorns"); }};
  int times = 0;
  for (const auto& damage : faults) {
    answers = readable;
    damage();
    // The login before this one stopped in LOGINING, so it is cleared away before the next begins.
    WebApiManager::Clear();
    Login();
    EXPECT_EQ(WebApiManager::State(), WebApiState::LOGINING);
    EXPECT_EQ(Dialog(), "通信エラー|データを読みこめませんでした。|タイトルに戻る");
    Press();
    EXPECT_EQ(reboots, ++times);
  }
  EXPECT_EQ(errors.Count(), times);
}

TEST_F(LoginTest, GoesOnAfterTheServerWantedACallAgain) {
  answers["login"]["error"] = "retry";
  Login();
  // The settings were taken but the profile was not, so the login is held at its second call.
  EXPECT_EQ(steps.back(), "first");
  answers["login"].erase("error");
  Press();
  Wait(1);
  EXPECT_EQ(steps.back(), "success");
}

TEST_F(LoginTest, ForgetsWhatBelongedToAnAccountThatHasGone) {
  PlayerPrefs::SetInt("volume", 1);
  Preferences::SetInt("FirstBoot", 1);
  DataPrefs::SetNext("state", 1, "");  // a run, which the title would take up
  pqLocalization::SetLocale("en");
  // "create" tells that the server made a new account, so what was stored for the former one has
  // to go.
  answers["login"]["result"] = "create";
  answers["login"]["role"] = "dev";
  Login();
  EXPECT_FALSE(PlayerPrefs::HasKey("volume"));
  EXPECT_FALSE(Preferences::HasKey("FirstBoot"));
  EXPECT_FALSE(DataPrefs::GetNow("state"));
  EXPECT_EQ(PlayerPrefs::GetString("Pelquin.Locale"), "en");  // else the next start asks again
  // The role in the answer switches Dev on, and the calls after it then carry time_travel.
  EXPECT_TRUE(Configure::GetBool("Dev"));
  EXPECT_TRUE(calls.back().body.contains("time_travel"));
  EXPECT_EQ(MarloxLib::Qs::SystemPrefs::DeviceId(), WebApiManager::DeviceId());
  EXPECT_EQ(PlayerPrefs::GetString("DeviceId"), WebApiManager::DeviceId());  // its second copy
}

// One call is under way when the game ends, and two wait for it.
TEST_F(LoginTest, SavesWhenTheGameEndsAndPaysForNothingMore) {
  // The two ways to send differ at the end of the game: a waiting Request still goes out, a
  // waiting Demand does not. That is why "draw" appears in no row below.
  const auto save = [](const char* name) {
    WebApiManager::Request(name, Json(), [](const Json&) {});
  };
  const auto pay = [](const char* name) {
    WebApiManager::Demand(name, Json(), [](const Json&) {}).Subscribe();
  };
  // Hides the fixture's table of that name; the login below is still answered from the table, as
  // server is not replaced before the loop.
  const Server answers = [](const Call&) { return Answer(); };
  const Server breaksOff = [](const Call&) { return Failure("reset"); };
  const Server isSilent = [](const Call&) {
    // Moves time on whenever it is asked, so that the wait inside Quit can run out although no
    // answer comes.
    engine::Clock::Advance(0.3);
    return std::nullopt;
  };
  // Only names sent during Quit are listed. If "first" breaks off, it is sent once more when it
  // was a save but not when it was a payment; if the server stays silent, not even "set" follows.
  const struct {
    std::function<void(const char*)> first;
    Server server;
    std::vector<std::string> sent;
  } cases[] = {{save, answers, {"set"}},
               {pay, answers, {"set"}},
               {save, breaksOff, {"first", "set"}},
               {pay, breaksOff, {"set"}},
               {save, isSilent, {}}};
  Login();
  for (const auto& [first, late, sent] : cases) {
    server = [](const Call&) { return std::nullopt; };
    first("first");
    pay("draw");
    save("set");
    Wait(0.2);
    // Throws away the names sent before the end, here that of the call under way.
    TakeNames();
    server = late;
    engine::Frame::Quit();
    EXPECT_THAT(TakeNames(), testing::ElementsAreArray(sent));
    // Takes leftover calls along with the manager, so that the next case starts with none.
    WebApiManager::Instance()->Owner().DestroyNow();
  }
}

}  // namespace
