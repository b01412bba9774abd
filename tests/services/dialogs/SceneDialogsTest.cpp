/*
 * Drives dialogs as a scene would, by opening them, pressing the back key or answering, and
 * compares what reaches the home scene and the device. The fixture registers a home controller
 * that writes its calls down, and reading the list empties it, so each expectation covers the
 * calls since the last reading. Hidden creates a dialog inactive, which leaves its opening to the
 * test. Questions appear in the shared CommonDialog, which Answer closes in one of two ways. The
 * last test leaves dialogs aside and checks the location and notification wrappers.
 */
#include "engine/motion/Tweens.h"
#include "engine/stream/Stream.h"
#include "engine/ui/Panel.h"
#include "foundation/Configure.h"
#include "foundation/ports/PlayerAccount.h"
#include "services/device/LocationWrapper.h"
#include "services/device/ZqLocalNotification.h"
#include "services/dialogs/CommonDialog.h"
#include "services/dialogs/DialogController.h"
#include "services/dialogs/GeneralDialogManager.h"
#include "services/dialogs/GenericDialog.h"
#include "services/ports/HomeController.h"
#include "tests/services/dialogs/SmallScreen.h"
#include "tests/support/RecordedDevices.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct NotingHome : HomeController {
  void OpenUrl(std::string_view address) override { Note("open " + std::string(address)); }
  void ShowInitName() override { Note("name"); }
  void openFriendTop() override { Note("friends"); }
  void StartTutorial0() override { Note("tutorial"); }
  void StartCheckSpecialCutin() override { Note("cutin"); }
  void Note(std::string call) { calls.push_back(std::move(call)); }
  std::vector<std::string> Take() { return std::exchange(calls, {}); }
  std::vector<std::string> calls;
};

struct Player : PlayerAccount {
  std::string Name() override { return name; }
  bool HasLeader() override { return hasLeader; }
  std::string name;
  bool hasLeader = false;
};

class SceneDialogsTest : public SmallScreen {
 protected:
  // The flag is static and would otherwise carry over into the next test.
  ~SceneDialogsTest() override { LocationWrapper::IsDebug = false; }

  template <class Dialog>
  Dialog& Hidden(const char* name) {
    return engine::SceneObject::Create(name, camera, false)->Add<Dialog>();
  }

  // Touches below are swallowed by the dialog in front.
  void Answer(int answer) {
    // Answer 0 takes Close and any other number takes OnCloseExPushed. The assertion makes sure a
    // question is open first; when it fails it leaves this helper only, and the test goes on.
    CommonDialog& dialog = CommonDialog::Instance();
    ASSERT_TRUE(dialog.Owner().IsActive());
    answer == 0 ? dialog.Close() : dialog.OnCloseExPushed();
  }

  NotingHome home;
  // Declared after home, so the port is destroyed first and does not outlast the object it refers
  // to.
  Port<HomeController> homePort{home};
};

TEST_F(SceneDialogsTest, AreClosedByTheBackKey) {
  auto& general = Hidden<GeneralDialogManager>("TutorialConfirmDialog");
  general.OnOpen();
  PressBackKey();
  EXPECT_FALSE(general.Owner().IsActive());
  EXPECT_THAT(home.Take(), ElementsAre("tutorial"));
  general.OnOpen();
  general.OnCheckAndClose();
  // Closing twice must do no harm. Neither of these closes reports the tutorial again, as the list
  // read at the end of the test holds the cut-in alone.
  general.OnCheckAndClose();
  EXPECT_THAT(backKey->notifyObjectStack, IsEmpty());

  auto& controller = Hidden<DialogController>("Result");
  controller.Owner().Add<engine::ScaleTween>().from = {0, 0, 1};
  for (int time = 0; time < 2; ++time) {
    controller.OpenDialog();
    EXPECT_EQ(controller.Owner().LocalScale().x, 0) << "it pops in each time";
    // 70 frames of 1/64 s are about 1.1 s, enough for the tween to bring the scale from 0 to 1.
    Step(70);
    EXPECT_EQ(controller.Owner().LocalScale().x, 1);
    // The flag is false in the first pass and true in the second, so two closings leave a single
    // "cutin" in the list.
    controller.NeedSpecialCutin = time == 1;
    PressBackKey();
    EXPECT_FALSE(controller.Owner().IsActive());
  }
  EXPECT_THAT(home.Take(), ElementsAre("cutin"));
}

// The draw among friends needs a name, then a party, then the location, and sometimes consent.
TEST_F(SceneDialogsTest, LeadToTheDrawAmongFriends) {
  RecordedDevices devices;
  Player player;
  const Port<PlayerAccount> playerPort(player);
  Configure::Parse("Gacha.FriendGachaHelpVorn=/help/vorn\nGacha.FriendGachaHelp=/help/place");
  auto& dialog = Hidden<GeneralDialogManager>("FriendDraw");

  // The player has no name yet, so the name entry opens and no question is asked.
  dialog.OnCheckNameOpen();
  EXPECT_THAT(home.Take(), ElementsAre("name"));
  player.name = "Lena";
  dialog.OnCheckNameOpen();
  // A name without a leader leads to a question, and answer 0 opens the help page from the
  // settings.
  Answer(0);
  EXPECT_THAT(home.Take(), ElementsAre("open /help/vorn"));
  player.hasLeader = true;
  dialog.OnCheckNameOpen();
  // The leader is there but the location is still disabled. Declining opens no page and must not
  // touch the device.
  Answer(1);
  EXPECT_THAT(home.Take(), IsEmpty());
  EXPECT_THAT(devices.Calls(), IsEmpty());

  devices.locationEnabled = true;
  // With this setting the player is asked before the location is used. Refusing leads nowhere,
  // agreeing leads to the friends, and the third opening goes there without a question. That makes
  // two visits and two location starts from three openings.
  Configure::Parse("DeferInitLocation=true");
  dialog.OnCheckNameOpen();
  Answer(1);
  EXPECT_THAT(home.Take(), IsEmpty());
  dialog.OnCheckNameOpen();
  Answer(0);
  dialog.OnCheckNameOpen();  // once is enough
  EXPECT_THAT(home.Take(), ElementsAre("friends", "friends"));
  EXPECT_THAT(devices.Calls(), ElementsAre("location.Start", "location.Start"));
  Configure::Parse("DeferInitLocation=false");
}

TEST_F(SceneDialogsTest, TellTheButtonOfARow) {
  auto& dialog = Hidden<GenericDialog>("Choice");
  dialog.Owner().Add<engine::Panel>();
  for (const char* name : {"first", "second", "unlisted"}) {
    auto& button = engine::SceneObject::Create(name, &dialog.Owner())->Add<engine::Button>();
    // The handler passes no argument, so the dialog has to find out for itself which button was
    // clicked.
    button.clicked.Add([&] { dialog.OnButtonClick(); });
    if (name != std::string("unlisted")) dialog.buttons.push_back(&button);
  }
  std::vector<int> answers;
  for (const char* name : {"second", "unlisted"}) {
    // The last callback adds 100 when the stream ends, so that each answer must be followed by an
    // end. "second" has index 1 in the list and gives 1, 100; "unlisted" is not in the list and
    // gives -1, 100.
    dialog.Open().Subscribe([&](int answer) { answers.push_back(answer); }, {},
                            [&] { answers.push_back(100); });
    Step(20);
    Click(dialog.Owner(), name);
    Step(20);
    EXPECT_FALSE(dialog.Owner().IsActive());
  }
  EXPECT_THAT(answers, ElementsAre(1, 100, -1, 100));
}

TEST_F(SceneDialogsTest, ReachTheDevice) {
  RecordedDevices devices;
  devices.latitude = 48;
  LocationWrapper::SetLatitude(35);
  // The latitude set by hand counts only in debug mode: first the device's 48 is read, and 35 once
  // IsDebug is on.
  EXPECT_EQ(LocationWrapper::Latitude(), 48);
  EXPECT_FALSE(LocationWrapper::IsEnableByUser());
  LocationWrapper::IsDebug = true;
  EXPECT_EQ(LocationWrapper::Latitude(), 35);
  EXPECT_TRUE(LocationWrapper::IsEnableByUser());
  EXPECT_EQ(LocationWrapper::Status(), engine::LocationStatus::Running);

  ZqLocalNotification::Send(60);
  // Without a ZqLocalNotification in the scene, sending does nothing. Once the camera carries one,
  // Send and Clear together make two device calls.
  EXPECT_THAT(devices.Calls(), IsEmpty());
  camera->Add<ZqLocalNotification>();
  ZqLocalNotification::Send(0);
  ZqLocalNotification::Clear();
  EXPECT_EQ(devices.Calls().size(), 2u);
}

}  // namespace
