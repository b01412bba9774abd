// Where the title takes a player.

#include "contentstore/Cfs.h"
#include "dungeon/save/UnsentResult.h"
#include "engine/draw/Screen.h"
#include "engine/frame/Frame.h"
#include "engine/input/Input.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "engine/screen/Camera.h"
#include "engine/system/Files.h"
#include "foundation/Configure.h"
#include "foundation/store/PlayerPrefs.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/dialogs/CommonDialog.h"
#include "services/screens/WindowManager.h"
#include "startup/flow/Managers.h"
#include "startup/title/TitleManager.h"
#include "startup/title/TitleMenuManager.h"
#include "tests/app/startup/GameTest.h"

using engine::Frame;
using engine::Input;
using engine::Scenes;
using MarloxLib::Qs::PlayerPrefs;
using testing::ElementsAre;

namespace {

constexpr const char* kTable = "content-item.pb";

engine::Path SavedRun() { return engine::Files::PersistentFolder() / "RogueState.bytes"; }

// Tests start the game, let its frames run until a scene or dialog is there, and then act for the
// player by calling the title's handlers or by pressing keys. What is saved or set on the server
// beforehand decides which way the title takes.
class TitleTest : public GameTest {
 protected:
  TitleTest() {
    for (const char* scene : {"03_Game", "05_Pvp"}) {  // as far as a title needs them
      engine::Files::Write(
          engine::Files::ProgramFolder() / "Scenes" / (std::string(scene) + ".layout"),
          "object Scene\n");
    }
    // In spite of its name, true stands for a player who has been here before. The test of the
    // terms of use sets false to be taken for a new one.
    PlayerPrefs::SetBool("first_boot", true);
  }

  // To the title, with a run that was interrupted on the way.
  void StartWithRun() {
    // The file is written when the title's scene has been entered but is still loading, so the
    // title finds it when it looks for a run. A failed ASSERT leaves this helper alone; the test
    // that called it goes on.
    Start();
    ASSERT_TRUE(PlayUntil([] { return Scenes::CurrentName() == "01_Title"; }));
    engine::Files::Write(SavedRun(), "The title does not look inside.");
  }
  // Hides the function of the same name in GameTest, which therefore has to be called with its
  // class name. This one looks at nothing but the scene's name, so the scene may still be loading
  // when it returns.
  static bool PlayTo(std::string_view scene) {
    return PlayUntil([=] { return Scenes::CurrentName() == scene; });
  }
  // The key is down for one frame and up in the next, as with a short tap. The 20 frames after it
  // give a window time to close.
  static void PressBackKey() {
    Input::PressKey(engine::Key::Escape);
    Frame::Run(kFrame);
    Input::ReleaseKey(engine::Key::Escape);
    Frame::Run(kFrame, 20);
  }
};

// By itself the title goes on with a run once; after that, and when somebody does not want it, only
// if the player says so.
TEST_F(TitleTest, GoesOnWithTheLastRun) {
  struct Case {
    const char* name;
    bool wasResumed, mayResume;
    // True if the title has gone on by itself before or may not do so now: wasResumed ||
    // !mayResume gives false, true, true for the three cases.
    bool isAsked;
  };
  const Case cases[] = {{"by itself", false, true, false},
                        {"tried before", true, true, true},
                        {"three fingers", false, false, true}};
  for (const auto& [name, wasResumed, mayResume, isAsked] : cases) {
    SCOPED_TRACE(name);
    // Has to be saved before the start, because the title reads it to learn whether it has already
    // gone on by itself.
    PlayerPrefs::SetBool("is_auto_load", wasResumed);
    StartWithRun();
    Managers::SetAutoLoadFlag(mayResume);
    if (isAsked) {
      ASSERT_TRUE(PlayToTitle());
      TitleManager::Instance()->OnTouched();
      // Close is the consent in this dialog and takes up the run; OnCloseExPushed, in the next
      // test, refuses it.
      CommonDialog::Instance().Close();
    }
    ASSERT_TRUE(PlayTo("03_Game"));
    // Holds in all three cases, so the start after this one would ask, as in "tried before".
    EXPECT_TRUE(PlayerPrefs::GetBool("is_auto_load"));
    ASSERT_TRUE(GameTest::PlayTo("03_Game"));
  }
}

// Who does not go on loses the run, and the tower battle on the server with it.
TEST_F(TitleTest, ForgetsWhatThePlayerDoesNotWantBack) {
  server.Change([](gameserver::Account& me) { me.Tower.emplace().Id = 5; });
  // Without this the title would go on by itself and there would be no dialog in which to refuse.
  PlayerPrefs::SetBool("is_auto_load", true);
  StartWithRun();
  ASSERT_TRUE(PlayToTitle());
  TitleManager::Instance()->OnTouched();
  Frame::Run(kFrame, 10);
  SavePicture("restore");
  CommonDialog::Instance().OnCloseExPushed();
  // Checked before another frame runs: the file goes with the refusal itself and not with the
  // change to 02_Home.
  EXPECT_FALSE(engine::Files::Exists(SavedRun()));
  ASSERT_TRUE(PlayTo("02_Home"));
  EXPECT_FALSE(server.Profile().Tower);
}

// Home sends such a result before the next departure; a climb would be given up there.
TEST_F(TitleTest, TakesUpAClimbBeforeAResultThatWaits) {
  server.Change([](gameserver::Account& me) { me.Tower.emplace().Id = 5; });
  UnsentResult::PutOff(1);
  StartWithRun();
  // The saved run alone would lead to 03_Game, as in the first test. With a tower on the server
  // and a result that waits, the tower comes first.
  ASSERT_TRUE(PlayTo("05_Pvp"));

  // The first start has used up the one time that the title goes on by itself, so this one asks.
  StartWithRun();
  ASSERT_TRUE(PlayToTitle());
  TitleManager::Instance()->OnTouched();
  CommonDialog::Instance().OnCloseExPushed();
  ASSERT_TRUE(PlayTo("02_Home"));
  EXPECT_FALSE(server.Profile().Tower);
  // Refusing gives up the tower alone. While a result waits the file stays, unlike in the test
  // before.
  EXPECT_TRUE(engine::Files::Exists(SavedRun()));
}

// No run is saved here; the tower on the server is enough to make the title ask for it. The call
// stays denied to the end, so the title has to be reached without its success.
TEST_F(TitleTest, OpensWhenTheServerWillNotRestoreTheTower) {
  server.Change([](gameserver::Account& me) { me.Tower.emplace().Id = 5; });
  server.deniedCall = "solo_duel/restore";
  Start();
  ASSERT_TRUE(PlayUntil(CommonDialog::IsShown));
  CommonDialog::Instance().Close();
  EXPECT_TRUE(PlayToTitle());
}

TEST_F(TitleTest, IsNotReachedWithoutTheAccount) {
  for (const auto& [scene, call] : {std::pair("00_Initialize", "login"),
                                    {"00_Initialize", "user/get_all"},
                                    {"01_Title", "user/get_all"}}) {
    Start();
    // The round before ended in 01_Title. Passing 00_Initialize first makes sure that the scene
    // waited for belongs to this start.
    ASSERT_TRUE(PlayTo("00_Initialize") && PlayTo(scene));
    server.deniedCall = call;
    ASSERT_TRUE(PlayUntil(CommonDialog::IsShown)) << scene;
    // Closing the dialog begins the game again from 00_Initialize, and this time the same call has
    // to succeed.
    server.deniedCall.clear();
    CommonDialog::Instance().Close();
    ASSERT_TRUE(PlayTo("00_Initialize") && PlayToTitle()) << scene;
  }
}

TEST_F(TitleTest, ShowsNewPlayersTheTermsOfUse) {
  PlayerPrefs::SetBool("first_boot", false);
  Start();
  ASSERT_TRUE(PlayToTitle());
  TitleManager& title = *TitleManager::Instance();
  // The margins expected below belong to this size; another screen would give other numbers.
  engine::Screen::SetSize(1080, 1920);
  // Drops what the devices were asked during the start, so that Calls begins with what the touch
  // causes.
  devices.Forget();
  title.OnTouched();
  const std::string code = server.Profile().SecretCode;
  EXPECT_THAT(Calls(),
              ElementsAre("webViews.Create", "webView.SetUserAgentAddition tavrolin:" + code,
                          "webView.SetMargins 67, 537, 67, 470", "webView.SetVisible true",
                          "webView.Load https://game/pages/terms-and-conditions/"));
  Frame::Run(kFrame, 10);
  SavePicture("terms");
  PressBackKey();
  // Hiding the dialog is not enough: the web view has to be destroyed with it.
  EXPECT_EQ(Calls().back(), "webView.Destroy");
  EXPECT_FALSE(title.dialogKiyaku->IsShown());

  // Leaving the terms by the back key accepted nothing, so a touch opens them again. GotoTutorial
  // is the consent, and it saves both flags read below.
  title.OnTouched();
  title.GotoTutorial();
  ASSERT_TRUE(PlayTo("02_Home"));
  EXPECT_TRUE(PlayerPrefs::GetBool("first_boot"));
  EXPECT_TRUE(PlayerPrefs::GetBool("is_tutorial"));
}

// The title locks the screen while it loads; a dialog must be open to touches all the same.
TEST_F(TitleTest, GoesOnWhenThePlayerAnswersAFailedCall) {
  Start();
  ASSERT_TRUE(PlayUntil([] { return Scenes::CurrentName() == "01_Title"; }));
  server.failingCall = "get_all";
  ASSERT_TRUE(PlayUntil([] { return Scenes::FindFirst<CommonDialog>() != nullptr; }));
  Frame::Run(kFrame, 20);
  // Reset before the dialog is answered, so that the repeated call gets through.
  server.failingCall = "";
  const engine::SceneObject& button = CommonDialog::Instance().CloseButton->Owner();
  // A real touch at the button's place on the screen. Calling Close would pass even if the locked
  // screen kept touches from the dialog.
  Input::Press(engine::Camera::ForWidgets()->ToScreen(button.WorldPosition()));
  Frame::Run(kFrame, 2);
  Input::Release();
  EXPECT_TRUE(PlayToTitle());
}

TEST_F(TitleTest, DownloadsDamagedFilesAgain) {
  // The first way to the title fills the store, so that there are files to damage.
  Start();
  ASSERT_TRUE(PlayToTitle());
  const struct {
    const char* file;
    bool isShort;  // as after a power cut: found before anything reads it
    bool isTold;
  } cases[] = {
      {kTable, true, false},
      {kTable, false, true},
      {"bootstrap.lua.txt", true, false},
      {"bootstrap.lua.txt", false, true},
      {"Android/titleassets.ab", false, false},
  };
  for (const auto& [file, isShort, isTold] : cases) {
    SCOPED_TRACE(std::string(file) + (isShort ? ", short" : ""));
    const engine::Path path = _G::Cfs->LocalPathFromFile(file);
    const auto whole = engine::Files::Read(path);
    // Short means empty, which the size gives away. Otherwise a file of 1000 bytes becomes 1000
    // times 'x', and only its content can tell.
    engine::Files::Write(path, std::string(isShort ? 0 : whole->size(), 'x'));
    Start();
    if (isTold) {
      ASSERT_TRUE(PlayUntil([] { return Scenes::FindFirst<CommonDialog>() != nullptr; }));
      CommonDialog::Instance().Close();
      // The old dialog has to be gone before the way to the title goes on.
      ASSERT_TRUE(PlayUntil([] { return !Scenes::FindFirst<CommonDialog>(); }));
    }
    EXPECT_TRUE(PlayToTitle());
    // The title may open before the file is back, so more frames are allowed for it. Both sides
    // are optional, and a missing file does not equal the whole one.
    EXPECT_TRUE(PlayUntil([&] { return engine::Files::Read(path) == whole; }));
  }
}

TEST_F(TitleTest, MenuDownloadsTheContentAgain) {
  Start();
  ASSERT_TRUE(PlayToTitle());
  TitleManager& title = *TitleManager::Instance();
  title.OnSettingClick();
  Frame::Run(kFrame, 20);
  SavePicture("menu");
  PressBackKey();
  EXPECT_FALSE(title.windowRoot->IsShown());
  // A closed window that stayed on this stack would still be told of the back key.
  EXPECT_TRUE(AndroidBackKeyManager::Instance()->notifyObjectStack.empty());

  title.OnSettingClick();
  Frame::Run(kFrame, 20);
  Scenes::FindFirst<TitleMenuManager>()->OnClearCacheClick();
  CommonDialog::Instance().Close();
  // The file is gone as soon as the player consents, before a frame runs; the new start then has
  // to fetch it again.
  EXPECT_FALSE(_G::Cfs->Exists(kTable));
  ASSERT_TRUE(PlayTo("00_Initialize"));
  ASSERT_TRUE(PlayToTitle());
  EXPECT_TRUE(_G::Cfs->Exists(kTable));
}

}  // namespace
