// What the developers' menu of the start changes for good.

#include <algorithm>

#include "engine/frame/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/system/Preferences.h"
#include "foundation/store/PlayerPrefs.h"
#include "services/developer/DebugPanel.h"
#include "services/dialogs/CommonDialog.h"
#include "startup/boot/Customize.h"
#include "startup/boot/InitializeManager.h"
#include "tests/app/startup/GameTest.h"

using engine::Preferences;
using engine::Scenes;
using MarloxLib::Qs::PlayerPrefs;

namespace {

// The tests choose an entry of the menu by its text, then look at what is left in the preferences,
// on the server or on the screen.
class DevelopMenuTest : public GameTest {
 protected:
  static void StartAndPress(const std::string& label) {
    Start();
    // InitializeManager::Instance() is used right after this, so the scene gets two frames to open
    // first.
    engine::Frame::Run(kFrame, 2);
    InitializeManager::Instance()->OnDevelopMenuButtonPushed();
    DebugPanel& menu = *Scenes::FindFirst<DebugPanel>();
    const auto button = std::ranges::find(menu.Buttons, label, &DebugPanel::ButtonInfo::Text);
    // The assertion keeps end() from being turned into an index. It leaves only this helper, not
    // the test that called it.
    ASSERT_NE(button, menu.Buttons.end());
    menu.Click(static_cast<int>(button - menu.Buttons.begin()));
  }

  // The developers' menu is a DebugPanel too, so finding a panel is not enough: its title tells
  // the choice of language apart.
  static bool PlayToChoiceOfLanguage() {
    return PlayUntil([] {
      const auto* panel = Scenes::FindFirst<DebugPanel>();
      return panel && panel->Title() == "Select a language";
    });
  }
};

TEST_F(DevelopMenuTest, EndsDeveloperModeHereAndOnTheServer) {
  server.Change([](gameserver::Account& me) { me.Role = "developer"; });
  Preferences::SetString("SecretMode", "On");
  StartAndPress("開発モードOFF");
  ASSERT_TRUE(PlayUntil([] { return Scenes::FindFirst<CommonDialog>() != nullptr; }));
  EXPECT_EQ(Preferences::GetString("SecretMode"), "");
  EXPECT_EQ(server.Profile().Role, "");

  // The player has to quit now.
  CommonDialog::Instance().Close();
  // 300 frames of 1/30 s are ten seconds of play, in which the start must not get as far as
  // filling the server list.
  engine::Frame::Run(kFrame, 300);
  EXPECT_TRUE(Pelquin::Customize::ServerSettings.empty());
}

TEST_F(DevelopMenuTest, AsksForTheLanguageAgain) {
  PlayerPrefs::SetInt("kept", 1);
  StartAndPress("語系重選");
  ASSERT_TRUE(PlayToChoiceOfLanguage());
  EXPECT_TRUE(PlayerPrefs::HasKey("kept"));
}

// Two stores are checked, PlayerPrefs and the engine's Preferences, since a server address chosen
// by a developer lies in the second.
TEST_F(DevelopMenuTest, ForgetsAllPreferences) {
  PlayerPrefs::SetInt("forgotten", 1);
  Preferences::SetString("Url.WebApi", "https://elsewhere.example");
  StartAndPress("PlayerPrefs全消し");
  ASSERT_TRUE(PlayToChoiceOfLanguage());
  EXPECT_FALSE(PlayerPrefs::HasKey("forgotten"));
  EXPECT_FALSE(Preferences::HasKey("Url.WebApi"));
}

}  // namespace
