/*
 * Checks which pages of the web view learn who the player is, which of their messages reach the
 * game, and where the view lies on the screen. RecordedDevices notes what the view asks of the
 * device, and CallsOf returns the notes of one action as lines of text. PageListener writes into
 * the same notes, so a message that arrives at a scene object is seen the same way. The fixture
 * itself plays the player's account and supplies the secret code.
 */
#include <gmock/gmock.h>

#include "engine/draw/Screen.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/ports/PlayerAccount.h"
#include "tests/foundation/TestSecrets.h"
#include "tests/support/RecordedDevices.h"
#include "webapi/WebApiManager.h"
#include "webapi/pages/InfoWebView.h"

namespace {

class PageListener : public engine::Component {
 public:
  // The scene creates the component without arguments, so the test sets this before the first
  // message.
  static inline RecordedDevices* devices;
  void Hear(const std::string& text) { devices->Note("heard " + text); }
};

class InfoPages : public testing::Test, public PlayerAccount {
 protected:
  InfoPages() {
    UseTestSecrets();
    pqLocalization::SetLocale("en");
    // Pages under either of these two addresses count as the game's own.
    WebApiManager::WEBVIEW_URL() = "https://game.example/pages/";
    WebApiManager::WEBAPI_URL() = "https://api.example";
    view = &engine::SceneObject::Create("Pages")->Add<InfoWebView>();
    view->ResetObject();
  }
  ~InfoPages() override {
    // The view goes first, while the devices it uses, a member of this fixture, still exist. The
    // screen size outlives a test and is put back for the next one.
    engine::Scenes::Clear();
    engine::Screen::SetSize(640, 1136);
  }
  // The line break shows whether the code is escaped on its way into a script: it must arrive as
  // %0A.
  std::string SecretCode() override { return "SECRET\n"; }

  template <class Action>
  std::string CallsOf(Action action) {
    // Drops the notes of the setup and of earlier actions, so the text holds this action alone.
    devices.Forget();
    action();
    // Events have to be delivered before the notes are read, or their effects would be missing.
    engine::DeviceEvents::Deliver();
    std::string all;
    for (const std::string& call : devices.Calls()) all += call + "\n";
    return all;
  }

  RecordedDevices devices;
  const Port<PlayerAccount> account{*this};
  InfoWebView* view;
};

TEST_F(InfoPages, OnlyOwnPagesLearnWhoThePlayerIs) {
  // The third only begins like an own address and goes on within the host name. In the fourth the
  // own name stands before the @, so the host is other.example. The fifth differs in nothing but
  // http.
  const std::pair<const char*, bool> cases[] = {{"https://game.example/pages/help", true},
                                                {"https://api.example/info/trophies", true},
                                                {"https://api.example.org/", false},
                                                {"https://api.example@other.example/", false},
                                                {"http://game.example/pages/help", false}};
  for (const auto& [address, isOwn] : cases) {
    const std::string calls = CallsOf([this, url = address] { view->Load(url); });
    EXPECT_EQ(calls.find("tavrolin:SECRET%0A") != calls.npos, isOwn) << calls;
  }
}

TEST_F(InfoPages, OwnPagesReachWhatIsOpenToThem) {
  // One method under two names, of which only the first is open to links; a difference between
  // them can come only from that mark.
  engine::Registry::Class<PageListener, engine::Component>("PageListener")
      .Operation<&PageListener::Hear>("GotoUrlScheme", engine::kOpenToLinks)
      .Operation<&PageListener::Hear>("Closed");
  PageListener::devices = &devices;
  engine::SceneObject::Create("_HomeManager")->Add<PageListener>();
  const std::string own = "https://game.example/pages/news";
  // Page, message and expected note, where an empty note means that nothing may happen. A
  // SendMessage passes on its first argument only, while a tavrolin link arrives whole, comma
  // included. OpenURL loads within the view, a bare address goes to the device. Silent are a
  // method that is not open, a message without a method, a file address, and any message from a
  // foreign page.
  const std::array<std::string, 3> cases[] = {
      {own, "SendMessage,_HomeManager,GotoUrlScheme,first,second", "heard first\n"},
      {own, "tavrolin://shop?a=1,2", "heard tavrolin://shop?a=1,2\n"},
      {own, "OpenURL:https%3A//a.example/${locale}", "Load https://a.example/en"},
      {own, "https%3A//a.example/", "OpenAddress https://a.example/"},
      {own, "SendMessage,_HomeManager,Closed,text", ""},
      {own, "SendMessage,_HomeManager", ""},
      {own, "file:///etc/passwd", ""},
      {"https://other.example/", "tavrolin://shop", ""}};
  for (const auto& row : cases) {
    const std::string calls = CallsOf([&] {
      // The event takes the message first and then the address of the page, the other way round
      // than the rows.
      devices.WebView()->messageReceived.Raise({row[1], row[0]});
    });
    EXPECT_THAT(calls, testing::HasSubstr(row[2])) << row[1];
    // Every text contains the empty one, so the check above says nothing for the silent rows; this
    // one does.
    EXPECT_EQ(calls.empty(), row[2].empty()) << calls;
  }
}

TEST_F(InfoPages, ThePageIsCentredOnWideScreens) {
  // The margin fits a page 640 wide: 1080 / 640 = 1.6875, and 74 times that is 124.875, cut to
  // 124.
  engine::Screen::SetSize(1080, 1920);
  EXPECT_THAT(CallsOf([&] { view->SetMarginPosition(0, 74); }),
              testing::EndsWith("0, 124, 0, 0\n"));
  // The top position is in pixels of the screen already: 9 stays 9.
  EXPECT_THAT(CallsOf([&] { view->SetTopPosition(9); }), testing::EndsWith("0, 9, 0, 689\n"));
  // Here the height sets the scale, as for a page of 640 by 960: 2048 / 960 = 2.133. The page is
  // then 1365 wide, which leaves 85 on each side, and 74 becomes 157.
  engine::Screen::SetSize(1536, 2048);
  EXPECT_THAT(CallsOf([&] { view->SetMarginPosition(0, 74); }),
              testing::EndsWith("85, 157, 85, 0\n"));
}

}  // namespace
