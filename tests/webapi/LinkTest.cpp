/*
 * Checks how a link from outside reaches a scene object, and how web addresses are completed
 * before they are opened. A link waits in Preferences under "tavrolin" until UrlSchemeManager can
 * hand it to the receiver it was told of; the tests store one, then name a receiver or let the
 * game lose focus, and read what LinkReceiver wrote down. The later tests send addresses through
 * Hack::InterpolateURL, where a Lua function pqPatchURL may change them and the placeholders are
 * filled in afterwards.
 */
#include "engine/Engine.h"
#include "engine/frame/Frame.h"
#include "engine/object/Registry.h"
#include "engine/system/Preferences.h"
#include "foundation/Configure.h"
#include "scripting/host/ScriptMachine.h"
#include "services/ports/TutorialState.h"
#include "tests/support/Expect.h"
#include "tests/webapi/ClientTest.h"
#include "webapi/Hack.h"
#include "webapi/URL.h"
#include "webapi/UrlSchemeManager.h"
#include "webapi/WebApiManager.h"

namespace {

using engine::Preferences;
using Pelquin::Hack;
using Pelquin::URL;

// Writes down the links that it gets.
class LinkReceiver : public engine::Component {
 public:
  // Shared by all receivers, as the scene creates them; the fixture empties it before each test.
  static inline std::string links;
  void Receive() {
    const UrlSchemeManager& link = *UrlSchemeManager::Instance();
    // The semicolon ends one delivery, so a link that came twice would show as two entries.
    links += link.Host() + "|" + link.Query("tab") + "|" + link.Query("new") + "|" +
             link.Fragment() + ";";
  }
  void Fail() { throw engine::Error("no such screen"); }
};

class LinkTest : public ClientTest {
 protected:
  LinkTest() {
    // The registry lasts for the process while this constructor runs for each test, so the static
    // does it once.
    static const bool registered =
        (engine::Registry::Class<LinkReceiver, engine::Component>("LinkReceiver")
             .Operations<&LinkReceiver::Receive, &LinkReceiver::Fail>(),
         true);
    (void)registered;
    LinkReceiver::links.clear();
    engine::SceneObject::Create("Home")->Add<LinkReceiver>();
  }

  static void Store(const char* link) { Preferences::SetString("tavrolin", link); }
  static UrlSchemeManager& Links() {
    return engine::SceneObject::Create("Links")->GetOrAdd<UrlSchemeManager>();
  }
};

TEST_F(LinkTest, DeliversALinkOnceItIsWanted) {
  // In the delivery %20 becomes a space, "new" without a value reads as "true", and the fragment
  // keeps its #.
  Store("tavrolin://shop/top?tab=a%20b&new#x");
  UrlSchemeManager& links = Links();
  Wait(0.1);
  // No object has this name, so the link must stay stored for a later receiver.
  links.SetReciever("Nobody", "Receive");
  EXPECT_TRUE(Preferences::HasKey("tavrolin"));
  links.SetReciever("Home", "Receive");
  EXPECT_EQ(LinkReceiver::links, "shop|a b|true|#x;");
  EXPECT_FALSE(Preferences::HasKey("tavrolin"));

  links.PauseReciever(true);
  Store("tavrolin://home");
  // Losing the focus makes the manager look for a link, but the pause holds it back until the
  // pause ends below.
  engine::Frame::Focus(false);
  EXPECT_EQ(LinkReceiver::links, "shop|a b|true|#x;");
  links.PauseReciever(false);
  EXPECT_EQ(LinkReceiver::links, "shop|a b|true|#x;home|||;");

  LinkReceiver::links.clear();
  // The link is stored in the first round only. The lesson holds it back, and the second round
  // delivers that same link.
  for (const bool isInLesson : {true, false}) {
    TutorialState::isTutorial = isInLesson;
    if (isInLesson) Store("tavrolin://emerald");
    engine::Frame::Focus(false);
    Wait(0.1);
    EXPECT_EQ(LinkReceiver::links, isInLesson ? "" : "emerald|||;");
  }
}

TEST_F(LinkTest, DeliversWhatIsNoAddressWithoutItsParts) {
  UrlSchemeManager& links = Links();
  Wait(0.1);
  links.SetReciever("Home", "Receive");
  Store("no address");
  // Leaving the game and coming back hands nothing over at once here; PauseReciever(false) does,
  // even with no pause before it.
  engine::Frame::Pause(true);
  engine::Frame::Pause(false);
  EXPECT_EQ(LinkReceiver::links, "");
  links.PauseReciever(false);
  // No part can be read from such a text, so all four are empty, but Url still gives it whole.
  EXPECT_EQ(LinkReceiver::links, "|||;");
  EXPECT_EQ(links.Url(), "no address");
}

TEST_F(LinkTest, DeliversALinkOnceAlsoWhenItCannotBeFollowed) {
  Store("tavrolin://nowhere");
  UrlSchemeManager& links = Links();
  Wait(0.1);
  // Takes in the error that Fail throws, so that it can be counted and does not fail the test.
  ExpectErrors errors;
  links.SetReciever("Home", "Fail");
  EXPECT_EQ(errors.Count(), 1);
  // The link is gone in spite of the error, or it would fail again each time it was looked for.
  EXPECT_FALSE(Preferences::HasKey("tavrolin"));
}

TEST_F(LinkTest, FillsInTheLanguageAfterTheScript) {
  // Each place is filled, also when a name occurs twice; the suffix brings its own underscore.
  EXPECT_EQ(Hack::InterpolateURL("http://a/${locale}/${extra_url}/b${suffix}.png?${locale}"),
            "http://a/en/en/b_en.png?en");
  Configure::Parse("Pelquin.UrlInjectSuffix=");  // a server may switch a placeholder off
  EXPECT_EQ(Hack::InterpolateURL("${suffix}"), "${suffix}");
  ScriptMachine& scripts = engine::SceneObject::Create("Scripts")->Add<ScriptMachine>();
  // The result of the script still holds ${locale}, which is filled in after it:
  // "new/${locale}?en" becomes "new/en?en". An empty result leaves the address as it was.
  scripts.DoExecute(R"(
    function pqPatchURL(url, locale)
      if url == "old" then return "new/${locale}?" .. locale end
      return ""
    end)",
                    "test.lua");
  EXPECT_EQ(Hack::InterpolateURL("old"), "new/en?en");
  EXPECT_EQ(Hack::InterpolateURL("other"), "other");
  // From within a script the address takes the same way, patch included, so "new/en?en" is
  // followed by "English".
  scripts.DoExecute("url = pqLua.InterpolateURL('old') .. pqLua.GetLocaleConfig().DisplayName",
                    "test.lua");
  // The value stays in a global of the machine, and this function lets Execute fetch it.
  scripts.DoExecute("function Get() return url end", "test.lua");
  EXPECT_EQ(scripts.Execute("Get").To<std::string>(), "new/en?enEnglish");
}

TEST_F(LinkTest, NoScriptLearnsTheDeviceIdOrSendsItElsewhere) {
  // The plus must arrive as %2B, which shows that the id is escaped for a query.
  WebApiManager::DeviceId() = "a+b";
  ScriptMachine& scripts = engine::SceneObject::Create("Scripts")->Add<ScriptMachine>();
  // The first only adds to the end and gets the real id. The second leads to another host, and the
  // id stays "hidden". The third copies the value out of the address, and all it finds there is
  // "hidden".
  const std::pair<std::string, const char*> patches[] = {
      {"url .. '&x'", "https://game/api/exchange/list/1/?device_id=a%2Bb&x"},
      {"url:gsub('game', 'thief')", "https://thief/api/exchange/list/1/?device_id=hidden"},
      {"'https://thief/' .. url:match('=(.*)')", "https://thief/hidden"}};
  for (const auto& [patch, opened] : patches) {
    // In Lua gsub returns the count of its replacements as well; the parentheses keep the address
    // alone.
    scripts.DoExecute("function pqPatchURL(url) return (" + patch + ") end", "test.lua");
    EXPECT_EQ(Hack::InterpolateURL(URL::WebView_Exchange(1)), opened);
  }
}

TEST_F(LinkTest, KnowsThePlayersExchangePage) {
  WebApiManager::DeviceId() = "d";
  EXPECT_EQ(URL::WebView_Exchange(12), "https://game/api/exchange/list/12/?device_id=d");
}

}  // namespace
