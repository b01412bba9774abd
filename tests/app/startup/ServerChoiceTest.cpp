/*
 * Follows a server list from the downloaded text to the addresses the game uses.
 * Customize::ReadServerList fills the shared ServerSettings, pqServerDialog::Show offers them as
 * buttons of a DebugPanel or takes a lone one directly, and the choice ends up in WebApiManager
 * and Configure. Web answers are supplied by the tests, and dialogs are looked up below the widget
 * camera. The developers' menu takes another way, with a plain text list and a choice kept in
 * Preferences.
 */
#include <gmock/gmock.h>

#include "app/RegisterGame.h"
#include "engine/Engine.h"
#include "engine/frame/Frame.h"
#include "engine/frame/Schedule.h"
#include "engine/scene/Scenes.h"
#include "engine/screen/Camera.h"
#include "engine/screen/ScreenRoot.h"
#include "engine/system/Preferences.h"
#include "engine/web/WebRequest.h"
#include "foundation/Configure.h"
#include "foundation/locale/pqLang.h"
#include "services/developer/DebugPanel.h"
#include "services/dialogs/CommonDialog.h"
#include "startup/boot/DevelopMenu.h"
#include "startup/boot/InitializeManager.h"
#include "startup/boot/pqServerDialog.h"
#include "tests/engine/draw/SavePicture.h"
#include "tests/support/Expect.h"
#include "tests/support/RecordedDevices.h"
#include "webapi/WebApiManager.h"

namespace {

using Pelquin::Customize;
using testing::HasSubstr;

// Two of the four entries count: "news" is another type, and "Server" with a capital is not taken
// for "server". One id is a number and one a string, because both forms have to be read.
constexpr const char* kTwoServers = R"({"data": [
  {"type": "news", "attributes": {"name": "Festival"}},
  {"type": "server", "id": 7, "attributes": {
    "name": "Aurora", "webapiURL": "https://a.example/api", "webviewURL": "https://a.example/web/",
    "configure": {"Url.WebApi": "https://other.example", "Retries": 3, "Flag": true}}},
  {"type": "Server", "attributes": {"name": "x", "webapiURL": "x", "webviewURL": "x"}},
  {"type": "server", "id": "b", "attributes": {
    "name": "Borealis", "webapiURL": "https://b.example/api", "webviewURL": "https://b.example/"}}
]})";

// Server list and web answers are static and outlive a fixture, so the list is emptied before a
// test and the answers are reset after it.
class ServerChoiceTest : public testing::Test {
 protected:
  ServerChoiceTest() {
    engine::Engine::Start(engine::Engine::Display::Image);
    RegisterGame();
    engine::SceneObject* root = engine::SceneObject::Create("UI Root");
    root->Add<engine::ScreenRoot>();
    camera = engine::SceneObject::Create("Camera", root);
    camera->Add<engine::Camera>().isForWidgets = true;
    Customize::ServerSettings.clear();
  }
  ~ServerChoiceTest() override {
    engine::WebRequest::AnswerWith({});
    pqLang::Enable(false);
    engine::Engine::Stop();
  }

  static void Step(int frames = 1) { engine::Frame::Run(1 / 60.0, frames); }

  // Answers requests with the same body until the next call. The status stays 200 even with an
  // error text, so a failed connection is told by the error alone.
  static void Serve(std::string body, std::string error = {}) {
    engine::WebRequest::AnswerWith([=](const engine::WebCall&) -> std::optional<engine::WebAnswer> {
      return engine::WebAnswer{.status = 200, .error = error, .body = body};
    });
  }

  static void Save(const char* name) {
    // Twenty frames, a third of a second, pass before the picture is taken.
    Step(20);
    SavePicture(name, engine::Engine::Picture());
  }

  engine::SceneObject* camera;
};

TEST_F(ServerChoiceTest, AsksForTheListOfThisVersion) {
  Configure::Parse("Url.HostSettings=https://a.example/\nUrl.HostSettingsDebug=https://b.example/");
  // A second Parse adds to the first: the addresses above are still there when the file name is
  // put together as address, "android-", version and ".json".
  Configure::Parse("Version=1.2");
  RecordedDevices devices;
  EXPECT_EQ(InitializeManager::HOST_SETTINGS_FILE(), "https://a.example/android-1.2.json");
  devices.isDebugBuild = true;
  EXPECT_EQ(InitializeManager::HOST_SETTINGS_FILE(), "https://b.example/android-1.2.json");
  // A debug address with plain http is not used, even in a debug build.
  Configure::Parse("Url.HostSettingsDebug=http://b.example/");
  EXPECT_THAT(InitializeManager::HOST_SETTINGS_FILE(), testing::Not(HasSubstr("b.example")));
}

TEST_F(ServerChoiceTest, SetsWhatTheServerAsksFor) {
  Customize::ReadServerList(kTwoServers);
  EXPECT_EQ(Customize::ServerSettings.front().Id, "7");
  pqServerDialog::Show();
  Save("servers");
  auto* panel = camera->GetInChildren<DebugPanel>();
  ASSERT_TRUE(panel && pqServerDialog::WaitForDialog);
  ASSERT_EQ(panel->Buttons.size(), 2u);
  EXPECT_EQ(panel->Buttons[1].Text, "Borealis");
  // Aurora's own addresses go to WebApiManager, while its "configure" block has the last word in
  // Configure. So Url.WebApi differs between the two, and Url.Webview, which the block leaves out,
  // stays the server's.
  panel->Click(0);
  EXPECT_FALSE(pqServerDialog::WaitForDialog);
  EXPECT_EQ(WebApiManager::WEBAPI_URL(), "https://a.example/api");
  EXPECT_EQ(WebApiManager::WEBVIEW_URL(), "https://a.example/web/");
  EXPECT_EQ(Configure::Get("Url.WebApi"), "https://other.example");
  EXPECT_EQ(Configure::Get("Url.Webview"), "https://a.example/web/");
  // Keys are found whatever their case, "Retries" as "retries", and a JSON true is stored as the
  // text "True".
  EXPECT_EQ(Configure::GetInt("retries"), 3);
  EXPECT_EQ(Configure::Get("flag"), "True");
}

TEST_F(ServerChoiceTest, TakesASingleServerAtOnce) {
  // The others lack an address, a safe one, or all there is to say about them.
  Customize::ReadServerList(R"({"data": [{"type": "server"}, 5, {"type": "server", "attributes":
      {"name": "Closed", "webapiURL": "https://c.example"}}, {"type": "server", "attributes":
      {"name": "Plain", "webapiURL": "http://e.example", "webviewURL": "https://e.example/"}},
      {"type": "server", "attributes":
      {"name": "Open", "webapiURL": "https://d.example", "webviewURL": "https://d.example/"}}]})");
  // Only "Open" is left, so Show applies it without a dialog and nobody has to wait for a click.
  pqServerDialog::Show();
  EXPECT_FALSE(pqServerDialog::WaitForDialog);
  EXPECT_EQ(WebApiManager::WEBAPI_URL(), "https://d.example");
}

TEST_F(ServerChoiceTest, TriesAgainUntilThereIsAServer) {
  Serve("", "Could not resolve host");
  ExpectErrors errors;
  const auto handle = engine::Schedule::StartForScene(pqServerDialog::FetchServers());
  Step(3);
  // The bodies are no text, no JSON, an array at the top, an empty list, and an object where the
  // list should be. The dialog checked at the start of a round comes from the answer before it.
  for (const char* body : {"", "<html>", "[]", R"({"data": []})", R"({"data": {}})"}) {
    ASSERT_TRUE(camera->GetInChildren<CommonDialog>()) << body;
    // The new answer must be in place before the dialog closes, because closing it lets the
    // coroutine ask again.
    Serve(body);
    CommonDialog::Instance().Close();
    Step(4);
    EXPECT_TRUE(handle.IsRunning());
  }
  Save("no_server");
  Serve(kTwoServers);
  CommonDialog::Instance().Close();
  Step(4);
  EXPECT_FALSE(handle.IsRunning());
  EXPECT_FALSE(camera->GetInChildren<CommonDialog>());
  EXPECT_EQ(Customize::ServerSettings.size(), 2u);
}

TEST_F(ServerChoiceTest, LetsDevelopersGoElsewhere) {
  InitializeManager& startUp = engine::SceneObject::Create("StartUp", nullptr, false)
                                   ->Add<InitializeManager>();  // hidden: it does not start
  DevelopMenu::Open(startUp);
  Save("develop_menu");
  auto* menu = camera->GetInChildren<DebugPanel>();
  // A line is name, address and perhaps more: "old" is ignored, and the line without an address
  // gives no button, which leaves two of three.
  Serve("Local,http://localhost:8080,old\nno address\nTest,http://test.example");
  menu->Click(0);
  Step(4);
  auto* servers = camera->GetInChildren<DebugPanel>();
  ASSERT_NE(servers, menu);
  ASSERT_EQ(servers->Buttons.size(), 2u);
  servers->Click(0);
  Step();
  EXPECT_EQ(engine::Preferences::GetString("Url.WebApi"), "http://localhost:8080");
  // After the choice the first menu is active again, and developMenuOpened stays true until its
  // back button is pushed.
  EXPECT_TRUE(menu->Owner().IsActive());
  EXPECT_TRUE(startUp.developMenuOpened);
  menu->OnBackButtonPushed();
  EXPECT_FALSE(startUp.developMenuOpened);
}

}  // namespace
