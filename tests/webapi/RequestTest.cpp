/*
 * Follows single calls through the client: how they queue, what is added to their bodies, when
 * they are repeated, and whether they end in an answer, a dialog or nothing. The tests steer from
 * two sides: server decides what an attempt gets, where no value means no answer yet, and Press
 * takes the button of the dialog that is up. Wait lets time pass in between, and its lengths are
 * chosen to fall just before or after a pause or time limit of the client. Repeated calls must
 * keep their text, transaction included, which several tests prove by comparing bodies.
 */
#include "engine/scene/Scenes.h"
#include "foundation/Configure.h"
#include "foundation/json/JsonValue.h"
#include "foundation/ports/PlayerAccount.h"
#include "foundation/ports/ScriptHooks.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/store/SystemPrefs.h"
#include "scripting/host/ScriptMachine.h"
#include "services/ports/HomeController.h"
#include "services/screens/WindowManager.h"
#include "tests/support/Expect.h"
#include "tests/support/LogLines.h"
#include "tests/webapi/ClientTest.h"
#include "webapi/LockedCall.h"
#include "webapi/WebApiManager.h"

namespace {

using MarloxLib::Qs::PlayerPrefs;
using MarloxLib::Qs::SystemPrefs;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

// Dialog() joins title, message and button labels with bars, so this dialog has a single button.
constexpr const char* kRetry =
    "通信エラー|サーバーとの通信に\n失敗しました。\n\nリトライしますか？|リトライ";

class RequestTest : public ClientTest {
 protected:
  // Sends a call; the result tells whether it got an answer.
  static std::shared_ptr<bool> Send(std::string_view name) {
    // Shared with the callback, which may run or be dropped long after Send has returned.
    auto answered = std::make_shared<bool>(false);
    WebApiManager::Request(name, Json(), [answered](const Json&) { *answered = true; });
    return answered;
  }
};

struct HookRecorder : ScriptHooks {
  std::vector<engine::Value> given;
  engine::Value ExecuteSafe(std::string_view name,
                            std::span<const engine::Value> arguments) override {
    EXPECT_EQ(name, "Hooks.OnRequest");
    given.assign(arguments.begin(), arguments.end());
    // The third argument points at the answer itself, so what is added here reaches the caller's
    // callback.
    static_cast<Json*>(given[2].ToPointer(engine::ClassOf<Json>()))->emplace("patched", true);
    return {};
  }
};

TEST_F(RequestTest, SendsOneAfterTheOtherWhenTheSceneIsThere) {
  isSceneChanging = true;
  std::string order;
  // One leading slash is removed for the address: "/a" is sent as "a" and "//b" as "/b". The
  // callbacks still add the names as they were given.
  for (const char* name : {"/a", "//b", "c"}) {
    WebApiManager::Request(name, Json(), [&order, name](const Json&) { order += name; });
  }
  Wait(1);
  EXPECT_THAT(TakeNames(), IsEmpty());

  isSceneChanging = false;
  bool isThere = false;
  // An open call asks the server again and again without being sent anew. Once isThere flips, "a"
  // gets its answer, and the names taken afterwards are just "/b" and "c".
  server = [&](const Call&) { return isThere ? std::optional(Answer()) : std::nullopt; };
  Wait(1);
  EXPECT_THAT(TakeNames(), ElementsAre("a"));
  isThere = true;
  Wait(1);
  EXPECT_THAT(TakeNames(), ElementsAre("/b", "c"));
  EXPECT_EQ(order, "/a//bc");
}

TEST_F(RequestTest, CompletesTheBodyForServerAndScripts) {
  HookRecorder hook;
  const Port<ScriptHooks> hookPort(hook);
  Json body;
  Json answer;
  WebApiManager::Request("/shop/buy", body, [&](const Json& received) { answer = received; });
  Wait(1);
  EXPECT_EQ(answer, Json({{"patched", true}}));
  // A UUID in text form has 32 hexadecimal digits and 4 hyphens.
  EXPECT_EQ(calls[0].body["transaction_uuid"].get<std::string>().size(), 36u);
  // Without Dev the transaction is all that is added to an empty body.
  EXPECT_EQ(calls[0].body.size(), 1u);
  EXPECT_EQ(hook.given[0].To<std::string>(), "/shop/buy");
  EXPECT_EQ(hook.given[1].To<Json>(), calls[0].body);

  Configure::Parse("Dev=true\nWebApiManager.DryRun=true");
  WebApiManager::Request("shop/buy", body, [](const Json&) {});
  // Switched off before the call goes out, yet the body says dryrun: the setting is read when the
  // call is made.
  Configure::Parse("WebApiManager.DryRun=false");
  Wait(1);
  // Both calls were made with the same body object, so the second repeats the transaction of the
  // first.
  EXPECT_EQ(calls[1].body, Json({{"transaction_uuid", calls[0].body["transaction_uuid"]},
                                 {"time_travel", "2026-03-04T05:06:08Z"},
                                 {"dryrun", true}}));
}

TEST_F(RequestTest, RepeatsWhatGotLostAndThenAsksThePlayer) {
  server = [](const Call& call) {
    // Three kinds of failure take turns, as all of them must count as a lost call.
    constexpr const char* kErrors[] = {"500 Internal", "no route to host", "x"};
    return Failure(kErrors[call.sequence % 3]);
  };
  const auto answered = Send("a");
  Wait(4.5);
  // The first attempt and four repeats are out after 4.5 seconds. The dialog comes later, and no
  // sixth attempt is made while it is up.
  EXPECT_EQ(calls.size(), 5u);
  EXPECT_EQ(Dialog(), "");
  Wait(5);
  EXPECT_EQ(calls.size(), 5u);
  EXPECT_EQ(Dialog(), kRetry);

  server = [](const Call&) { return std::nullopt; };
  Press();
  Wait(0.8);
  EXPECT_EQ(calls.size(), 5u);
  Wait(0.5);
  EXPECT_EQ(calls.size(), 6u);  // a second after the player agreed
  // The sixth attempt left about a second after the press. At 15.3 seconds it is some 14.3 seconds
  // old and still waited for; one second later it has passed the limit.
  Wait(14);
  EXPECT_EQ(Dialog(), "");
  Wait(1);
  EXPECT_EQ(Dialog(), kRetry);  // it took too long: no further attempt by itself

  server = [](const Call&) { return Answer(); };
  Press();
  // The pause after the second press is longer than after the first: nothing has left at 1.3
  // seconds, and the answer is there by 1.8.
  Wait(1.3);
  EXPECT_EQ(calls.size(), 6u);
  Wait(0.5);
  EXPECT_TRUE(*answered);
  // Each attempt takes the next sequence number but carries the same text, so the server can tell
  // a repeat from a new order.
  for (size_t i = 0; i < calls.size(); ++i) {
    EXPECT_EQ(calls[i].sequence, int(i));
    EXPECT_EQ(calls[i].text, calls[0].text);
  }
}

TEST_F(RequestTest, ShowsItsDialogsOneAfterAnotherAndBringsAReplacedOneBack) {
  server = [](const Call& call) {
    return Answer({{"error", call.sequence == 0 ? "require_relogin" : "other"}, {"message", "m"}});
  };
  Send("a");
  Send("b");
  Wait(0.5);
  // Takes the place of the dialog for "a". That one returns when this is closed, and the dialog
  // for "b" comes after it.
  CommonDialog::Instance().Open("Other", "", {}, "OK");
  for (const char* dialog : {"Other||OK", "通信エラー|m|再ログインする", "通信エラー|m|閉じる"}) {
    Wait(0.1);
    EXPECT_EQ(Dialog(), dialog);
    Press();
  }
  // Of the three buttons only the one for a new login leads to a reboot.
  EXPECT_EQ(reboots, 1);
}

TEST_F(RequestTest, ALockedCallKeepsTouchesAwayUntilItsAnswer) {
  auto& screens = engine::SceneObject::Create("Windows")->Add<WindowManager>();
  bool isThere = false;
  server = [&](const Call&) { return isThere ? std::optional(Answer()) : std::nullopt; };
  LockedCall("a", Json(), &screens, [](const Json&) {});
  Wait(0.5);
  // Checked while the answer is still missing, since a lock that was never set would pass the last
  // check too.
  EXPECT_TRUE(WindowManager::IsScreenLocked());
  isThere = true;
  Wait(0.5);
  EXPECT_FALSE(WindowManager::IsScreenLocked());
}

TEST_F(RequestTest, EndsEveryStream) {
  // A subscriber must hear one end in every case, with a value only if an answer got through. A
  // push that is no object does not spoil its answer, and destroying the manager under an open
  // dialog ends the stream without a value.
  const struct {
    const char* answer;
    std::function<void()> next;
    const char* heard;
  } cases[] = {
      {R"({"__push__": ""})", [] {}, "value end"},
      {R"({"error": "show_dialog", "args": 1})", Press, "end"},
      {R"({"error": "retry"})",
       [this] {
         // Replaced before the press, else the repeated call would be told to retry once more.
         server = [](const Call&) { return Answer(); };
         Press();
       },
       "value end"},
      {R"({"error": "retry"})", [] { WebApiManager::Instance()->Owner().Destroy(); }, "end"}};
  // Neither value is a number, and the calls below have to work all the same.
  Configure::Parse("WebApiManager.Timeout=soon\nWebApiManager.RetryNum=often");
  for (const auto& [answer, next, expected] : cases) {
    server = [answer = Answer(Json::parse(answer))](const Call&) { return answer; };
    std::string heard;
    WebApiManager::Request("a", Json())
        .Subscribe([&] { heard += "value "; }, {}, [&] { heard += "end"; });
    Wait(0.3);
    next();
    Wait(0.3);
    EXPECT_EQ(heard, expected) << answer;
  }
}

TEST_F(RequestTest, TakesAnswersThatCannotBeReadForLostOnes) {
  // The first three count as lost although their status is 200: a body that does not decode, one
  // that is no JSON, and JSON that is no object. The fourth can be read and sets a cookie.
  const engine::WebAnswer answers[] = {
      {200, "", {{"CONTENT-TYPE", "application/marloxrune"}}, "\1\x10"},
      {200, "", {}, "<html>"},
      {200, "", {}, "[1]"},
      {200, "", {{"SET-COOKIE", "sid=1"}}, "{}"}};
  // From the fourth attempt on the readable answer is given, which also serves the call "b".
  server = [&](const Call& call) { return answers[std::min(call.sequence, 3)]; };
  const auto answered = Send("a");
  Wait(4);
  EXPECT_TRUE(*answered);
  EXPECT_EQ(calls.size(), 4u);

  Send("b");
  Wait(0.2);
  // The cookie is taken although its header came in capitals, and the next call sends it back.
  EXPECT_THAT(calls.back().headers, ElementsAre(Pair("Cookie", "sid=1;"),
                                                Pair("Accept-Language", "en;q=1,en;q=0.9,ja;q=0.8"),
                                                Pair("Content-Type", "application/marloxrune")));
}

TEST_F(RequestTest, AsksAgainForWhatTheGameCannotDoWithout) {
  server = [](const Call& call) {
    return Answer(
        {{"number", call.sequence < 1 ? Json("x") : Json(5)}, {"moving_code", Json::array({7})}});
  };
  std::string heard;
  // get<int> throws on the text "x" before anything is added, so heard stays as it was after the
  // unreadable answer.
  const auto take = [&](const Json& answer) {
    heard += std::to_string(answer["number"].get<int>());
  };
  ExpectErrors errors;
  WebApiManager::Demand("a", Json(), take)
      .Subscribe([&] { heard += " value"; }, {}, [&] { heard += " end"; });
  Wait(0.3);
  EXPECT_EQ(heard, "");
  EXPECT_EQ(Dialog(), "通信エラー|データを読みこめませんでした。|リトライする|タイトルに戻る");
  Press();
  Wait(0.3);
  // The callback runs before the subscriber hears the value, and both wait for an answer that the
  // callback could read.
  EXPECT_EQ(heard, "5 value end");
  EXPECT_EQ(calls[0].body["transaction_uuid"], calls[1].body["transaction_uuid"]);

  server = [](const Call&) { return Answer({{"number", "x"}}); };
  WebApiManager::Demand("a", Json(), take).Subscribe();
  Wait(0.3);
  // Takes the second button, back to the title, where Press would take the first and retry.
  CommonDialog::Instance().OnCloseExPushed();
  EXPECT_EQ(reboots, 1);
  EXPECT_TRUE(PlayerPrefs::GetBool("is_auto_load", false)) << "the title would send it again";
}

TEST_F(RequestTest, StopsForMaintenance) {
  PlayerPrefs::SetString("user_no_text2", "Help ID: X1");
  server = [](const Call&) { return Failure("503 Service Unavailable"); };
  const auto answered = Send("a");
  Send("b");
  Wait(3);
  // Unlike a 500, a 503 is not repeated: one call in three seconds, and "b" stays behind as well.
  EXPECT_EQ(calls.size(), 1u);
  EXPECT_THAT(Dialog(), testing::StartsWith("お知らせ|ただいまメンテナンス中です。"));
  EXPECT_THAT(Dialog(), testing::EndsWith("\n\nHelp ID: X1|詳細を見る"));
  devices.Forget();
  // Set while the dialog is already open, so the check below proves that the page is looked up
  // when the button is pressed.
  Configure::Parse("Url.Webview=http://chosen/pages/");  // with another server, after a reboot
  Press();
  EXPECT_THAT(devices.Calls(), ElementsAre("app.OpenAddress http://chosen/pages/", "app.Quit"));
  EXPECT_FALSE(*answered);
}

TEST_F(RequestTest, ShowsTheErrorsOfTheServer) {
  PlayerPrefs::SetString("user_no_text2", "Help ID: X1");
  // For show_dialog the message serves as a key: "x" with the args 5 and "gold" appears as
  // System:X {5,gold}. The last row shows that an error key counts even when its value is null.
  const struct {
    const char* answer;
    const char* dialog;
    int reboots;
    size_t deviceCalls;      // opens the maintenance page and quits
    bool titleAsks = false;  // before it takes up a run
  } cases[] = {
      {R"({"error": "maintenance", "message": "m"})", "通信エラー|m\n\nHelp ID: X1|アプリを終了", 0,
       2},
      {R"({"error": "consistency", "message": "m"})", "通信エラー|m|タイトルに戻る", 1, 0, true},
      {R"({"error": "require_relogin", "message": "m"})", "通信エラー|m|再ログインする", 1, 0},
      {R"({"error": "show_dialog", "message": "full"})", "エラー|System:FULL {0}|閉じる", 0, 0},
      {R"({"error": "show_dialog", "message": "x", "args": [5, "gold"]})",
       "エラー|System:X {5,gold}|閉じる", 0, 0},
      {R"({"error": "unheard_of", "message": "m"})", "通信エラー|m|閉じる", 0, 0},
      {R"({"error": null})", "通信エラー||閉じる", 0, 0},
  };
  for (const auto& [answer, dialog, expectedReboots, deviceCalls, titleAsks] : cases) {
    server = [answer = Answer(Json::parse(answer))](const Call&) { return answer; };
    const auto answered = Send("a");
    Wait(0.3);
    EXPECT_EQ(Dialog(), dialog);
    // Cleared between dialog and press, so that what is counted below comes from the button alone.
    reboots = 0;
    PlayerPrefs::SetBool("is_auto_load", false);
    devices.Forget();
    Press();
    Wait(0.1);
    EXPECT_EQ(PlayerPrefs::GetBool("is_auto_load", false), titleAsks) << dialog;
    EXPECT_EQ(reboots, expectedReboots) << dialog;
    EXPECT_EQ(devices.Calls().size(), deviceCalls) << dialog;
    EXPECT_FALSE(*answered) << dialog;
  }
}

TEST_F(RequestTest, RepeatsACallThatTheServerWantsAgain) {
  server = [](const Call&) { return Answer({{"error", "retry"}, {"message", "m"}}); };
  bool answered = false;
  const auto handle = WebApiManager::Request("a", Json(), [&](const Json&) { answered = true; });
  Wait(0.3);
  // The handle has ended, but the call has not: the press sends the same text again, and the
  // callback given at the start receives the answer.
  EXPECT_FALSE(handle.IsRunning());
  EXPECT_EQ(Dialog(), "通信エラー|m|リトライする");
  server = [](const Call&) { return Answer(); };
  Press();
  Wait(0.3);
  EXPECT_TRUE(answered);
  EXPECT_EQ(calls[1].text, calls[0].text);
}

TEST_F(RequestTest, HandsNewsToAccountAndHome) {
  struct Pushed : PlayerAccount {
    bool TakePush(const Json& push) override { return push.contains("friend_summary"); }
  };
  struct Home : HomeController {
    // Counts just the updates with a true flag. Of the three pushes one is taken by the account,
    // and that one alone redraws the home screen.
    int redrawn = 0;
    void updateStaminaInfo(bool flag) override { redrawn += flag; }
  } home;
  Port<HomeController> homePort(home);
  Pushed pushed;
  const Port<PlayerAccount> pushedPort(pushed);
  for (const char* news : {"cfs_hash", "friend_summary", "cfs_hash"}) {
    server = [&](const Call&) { return Answer({{"__push__", {{news, ""}}}}); };
    const auto answered = Send("a");
    Wait(0.3);
    EXPECT_TRUE(*answered);
  }
  EXPECT_EQ(home.redrawn, 1);
}

TEST_F(RequestTest, DropsCallsWithoutNetworkAndWithTheScene) {
  WebApiManager::IsUseNetwork() = false;
  Send("a");
  Wait(0.3);
  // Switching the network on again does not bring "a" back; it was dropped for good.
  WebApiManager::IsUseNetwork() = true;
  Send("b");
  // No time has passed since Send, so "b" is still waiting and goes with the manager.
  engine::Scenes::Clear();
  Wait(0.3);
  EXPECT_THAT(TakeNames(), IsEmpty());
  server = [](const Call&) { return std::nullopt; };
  Send("c");
  // Longer than the time limit of a call, so the silent server leads to the retry dialog.
  Wait(16);
  EXPECT_EQ(Dialog(), kRetry);
  engine::Scenes::Clear();
  server = [](const Call&) { return Answer(); };
  Send("d");
  Wait(0.3);
  EXPECT_THAT(TakeNames(), ElementsAre("c", "d"));
  EXPECT_EQ(calls[1].sequence, 2);  // 1 was ready to go when the player was asked
}

TEST_F(RequestTest, RepeatsTheTransactionOfABodyThatScriptsSendAgain) {
  ScriptMachine& scripts = engine::SceneObject::Create("Scripts")->Add<ScriptMachine>();
  scripts.DoExecute(R"(
    function SendTwice(body)
      for i = 1, 2 do WebApiManager.Request("a", body, function() end) end
    end)",
                    "test.lua");
  scripts.Execute("SendTwice", {Json{{"b", 1}}});
  Wait(0.5);
  // Stops the test here if a call is missing, as the next line reads the second one.
  ASSERT_EQ(calls.size(), 2u);
  // Equal texts mean equal transactions: the one given to the script's body in the first round is
  // found again in the second.
  EXPECT_EQ(calls[1].text, calls[0].text);
}

TEST_F(RequestTest, StreamsSendForEachSubscription) {
  server = [](const Call& call) { return Answer({{"n", call.sequence}}); };
  LogLines log;
  const auto stream = WebApiManager::RequestStrL("a", R"({"moving_code": "A1"})");
  std::string answers;
  // Each subscription sends a call of its own, hence the answers 0 and 1, while both calls share
  // one text and one log line.
  for (int i = 0; i < 2; ++i) stream.Subscribe([&](const std::string& text) { answers += text; });
  Wait(0.5);
  EXPECT_EQ(answers, "{\n  \"n\": 0\n}{\n  \"n\": 1\n}");
  EXPECT_THAT(log.Take(), ElementsAre("a")) << "the name, and never the body";
  EXPECT_EQ(calls[1].text, calls[0].text);
}

TEST_F(RequestTest, KeepsTheDeviceIdInTwoPlaces) {
  // Where the two places differ, as with "a" and "b", the one in PlayerPrefs wins and the other is
  // overwritten.
  const struct {
    const char *preferred, *stored, *expected;
  } cases[] = {{"a", "", "a"}, {"a", "b", "a"}, {"", "b", "b"}, {"a", "a", "a"}};
  for (const auto& [preferred, stored, expected] : cases) {
    // Removes the manager, so that GetInstance builds a new one that reads both places afresh.
    engine::Scenes::Clear();
    PlayerPrefs::SetString("DeviceId", preferred);
    SystemPrefs::SetDeviceId(stored);
    WebApiManager::GetInstance();
    EXPECT_EQ(WebApiManager::DeviceId(), expected);
    EXPECT_EQ(PlayerPrefs::GetString("DeviceId"), expected);
    EXPECT_EQ(SystemPrefs::DeviceId(), expected);
  }

  engine::Scenes::Clear();
  PlayerPrefs::DeleteAll();
  SystemPrefs::SetDeviceId("");
  WebApiManager::GetInstance();
  // With both places cleared a new id is made, in the length of a UUID, and stored.
  EXPECT_EQ(WebApiManager::DeviceId().size(), 36u);
  EXPECT_EQ(SystemPrefs::DeviceId(), WebApiManager::DeviceId());
}

}  // namespace
