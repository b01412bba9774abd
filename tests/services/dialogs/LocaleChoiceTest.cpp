/*
 * Checks how the player's language is chosen at the first launch and changed later from a
 * selector. The fixture clears the stored preferences and the locale before each test, so no test
 * sees a choice left by another. One test answers the panel and then imitates a restart; the other
 * works the selector with its setting off and on, and counts reboots through a port.
 */
#include "engine/resource/Resources.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "foundation/Configure.h"
#include "foundation/ports/SceneFlow.h"
#include "foundation/store/PlayerPrefs.h"
#include "services/dialogs/pqDialogLocaleSelect.h"
#include "services/dialogs/pqLocaleDialog.h"
#include "tests/foundation/TestSecrets.h"
#include "tests/services/dialogs/SmallScreen.h"

namespace {

using MarloxLib::Qs::PlayerPrefs;
using testing::IsEmpty;

class LocaleChoiceTest : public SmallScreen {
 protected:
  LocaleChoiceTest() {
    UseTestSecrets();
    PlayerPrefs::Reset();
    pqLocalization::Reset();
  }
};

TEST_F(LocaleChoiceTest, IsMadeOnTheFirstLaunch) {
  pqLocaleDialog::Check1stLanuch();
  EXPECT_TRUE(pqLocaleDialog::WaitForDialog);
  Save("language");
  // The back key must not get the player past this panel: it is still found afterwards and its own
  // back button is hidden.
  PressBackKey();
  auto* panel = camera->GetInChildren<DebugPanel>();
  ASSERT_TRUE(panel);
  EXPECT_FALSE(Util::FindByName(panel->Owner(), "BackButton")->IsShown());
  EXPECT_EQ(panel->Buttons[1].Text, "English");
  panel->Click(1);
  Step();
  EXPECT_FALSE(pqLocaleDialog::WaitForDialog);

  PlayerPrefs::Reset();  // as at the next start of the program
  // The choice has to outlive both resets, or the check below would ask again.
  pqLocalization::Reset();
  EXPECT_EQ(pqLocalization::Locale(), "en");
  pqLocaleDialog::Check1stLanuch();
  EXPECT_FALSE(pqLocaleDialog::WaitForDialog);
}

TEST_F(LocaleChoiceTest, CanBeChangedWhereItIsAllowed) {
  struct Scenes : SceneFlow {
    explicit Scenes(int& count) : count(count) {}
    void Reboot() override { ++count; }
    int& count;
  };
  int reboots = 0;
  Scenes scenes(reboots);
  const Port<SceneFlow> scenesPort(scenes);
  pqLocalization::SetLocale("en");
  const auto create = [&] {
    return engine::Resources::Create("Common/LocaleSelect", camera)->Get<pqDialogLocaleSelect>();
  };
  // The first selector is made while the setting is not on and comes out inactive, so another is
  // made once it is.
  EXPECT_FALSE(create()->Owner().IsActive());
  Configure::Parse("Pelquin.AllowLocaleSelect=true");
  pqDialogLocaleSelect& select = *create();
  Save("locale_now");
  Click(select.Owner(), "Sprite(Locale-current)");
  Save("locale_select");
  EXPECT_TRUE(Util::FindByName(select.Owner(), "jp")->IsShown());
  EXPECT_FALSE(Util::FindByName(select.Owner(), "zh-tw")->IsShown());  // it is not configured
  PressBackKey();
  EXPECT_FALSE(Util::FindByName(select.Owner(), "ButtonRoot")->IsActive());
  // Closing also has to take the selector off the back key's stack, or the next press would go to
  // a list that is already hidden.
  EXPECT_THAT(backKey->notifyObjectStack, IsEmpty());

  select.OnPrompt();
  Click(select.Owner(), "en");
  // Choosing the locale already in use closes the list without a reboot; the change to "jp" below
  // causes exactly one.
  EXPECT_EQ(reboots, 0);
  EXPECT_THAT(backKey->notifyObjectStack, IsEmpty());
  select.OnPrompt();
  Click(select.Owner(), "jp");
  EXPECT_EQ(reboots, 1);
  EXPECT_EQ(pqLocalization::Locale(), "jp");
  Configure::Parse("Pelquin.AllowLocaleSelect=false");
}

}  // namespace
