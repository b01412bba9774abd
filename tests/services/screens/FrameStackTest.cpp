#include "engine/motion/Tweens.h"
#include "engine/script/LuaState.h"
#include "engine/ui/Button.h"
#include "engine/ui/Widget.h"
#include "services/ports/DungeonController.h"
#include "services/ports/HomeController.h"
#include "services/screens/FrameUrl.h"
#include "tests/services/screens/SampleFrames.h"
#include "tests/support/RecordedDevices.h"

using engine::SceneObject;
using engine::Vector3;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

namespace {

using FrameStack = SampleFrames;

TEST(FrameUrlTest, ReadsAddresses) {
  struct Case {
    const char* url;
    const char* name;
    std::vector<std::pair<std::string, std::string>> query;
  };
  // The rules behind the table: a leading slash, the game's own scheme with its host, and anything
  // from # on are dropped. A key without = gets "true", one with nothing after = stays empty. Of
  // two equal keys the last wins. A value ends at a second = or ?, so k=1=2 gives 1. Escapes are
  // decoded in names and values alike.
  const Case cases[] = {
      {"FriendList", "FriendList", {}},
      {"/WindowGacha", "WindowGacha", {}},
      {"Panel(32_PvpEquip)?mode=solo_duel", "Panel(32_PvpEquip)", {{"mode", "solo_duel"}}},
      {"ArmamentInfo?viewonly=1&effect=1", "ArmamentInfo", {{"viewonly", "1"}, {"effect", "1"}}},
      {"X?a&b=", "X", {{"a", "true"}, {"b", ""}}},
      {"X?k=1&k=2", "X", {{"k", "2"}}},
      {"X?k=1=2", "X", {{"k", "1"}}},
      {"X?k=what?", "X", {{"k", "what"}}},
      {"X?title=%E4%B8%A6%20%31#part", "X", {{"title", "並 1"}}},
      {"Sort%20List", "Sort List", {}},
      {"tavrolin:///ArmamentTop", "ArmamentTop", {}},
      {"Tavrolin://any.host/Quest?id=3", "Quest", {{"id", "3"}}},
      {"tavrolin://host", "", {}},
      {"List/Item:3", "List/Item:3", {}},
      {"", "", {}},
  };
  for (const Case& one : cases) {
    const FrameUrl url(one.url);
    EXPECT_EQ(url.name, one.name) << one.url;
    // Compared in order: viewonly comes before effect, as in the address, so the query must not be
    // sorted by key.
    EXPECT_THAT(url.query, testing::ElementsAreArray(one.query)) << one.url;
    EXPECT_FALSE(url.IsWeb()) << one.url;
  }
  EXPECT_TRUE(FrameUrl("HTTPS://example.com/a?title=b").IsWeb());
}

TEST_F(FrameStack, OpensAndClosesFramesStepByStep) {
  WindowManager::PushFrame("A");
  Run(0.2);
  // OnPushFrame comes last, when the whole opening is over, and not together with the activation.
  EXPECT_THAT(Events(), ElementsAre("A start", "A activate", "A Hooks.OnFrameActivate",
                                    "A Hooks.OnPushFrame"));

  WindowManager::PushFrame("B?mode=sell").Subscribe([](engine::Ref<SceneObject> panel) {
    EXPECT_EQ(panel->Get<SampleFrame>()->option->urlParam->at("mode"), "sell");
  });
  SceneObject* a = Find("A(Clone)");
  SceneObject* b = Find("B(Clone)");
  ASSERT_TRUE(a && b);
  EXPECT_EQ(b->Parent(), manager->rootWindow.Get());
  // The new frame starts one screen width, 640, to the right and slides in while the old one moves
  // out to the left. The screen is locked for that time.
  EXPECT_EQ(b->LocalPosition(), (Vector3{640, 0, 0}));
  EXPECT_TRUE(WindowManager::IsScreenLocked());
  Run(0.1);
  EXPECT_THAT(Events(), ElementsAre("B start", "B activate", "B Hooks.OnFrameActivate"));
  EXPECT_LT(a->LocalPosition().x, -200);
  Run(0.1);
  // The covered frame is deactivated after the slide, not before it, since it can be seen until
  // then.
  EXPECT_THAT(Events(), ElementsAre("A deactivate", "A Hooks.OnFrameDeactivate",
                                    "A BeforeFrameDeactive", "B Hooks.OnPushFrame"));
  EXPECT_EQ(b->LocalPosition(), Vector3());
  EXPECT_FALSE(a->IsActive());
  EXPECT_TRUE(manager->backButton->Owner().IsActive());
  EXPECT_FALSE(WindowManager::IsScreenLocked());

  // The reference turns empty when the panel is destroyed, while the plain pointer b would dangle.
  const engine::Ref<SceneObject> closed = b;
  manager->OnBackKeyPushed();
  EXPECT_EQ(a->LocalPosition(), (Vector3{-640, 0, 0}));
  Run(0.2);
  // B hears BeforeFrameFinish first, then A is activated to be ready for the slide back. B is
  // deactivated and finished after that, and OnPopFrame closes the list.
  EXPECT_THAT(Events(),
              ElementsAre("B BeforeFrameFinish", "A activate", "A Hooks.OnFrameActivate",
                          "B deactivate", "B Hooks.OnFrameDeactivate", "B BeforeFrameDeactive",
                          "B finish", "B Hooks.OnFrameFinish", "B Hooks.OnPopFrame"));
  EXPECT_TRUE(a->IsActive());
  EXPECT_EQ(a->LocalPosition(), Vector3());
  EXPECT_FALSE(closed);
  EXPECT_FALSE(manager->backButton->Owner().IsActive());
  EXPECT_FALSE(WindowManager::IsScreenLocked());

  WindowManager::PopFrame();
  // The frame is out of the stack at once, although its closing still takes time.
  EXPECT_FALSE(WindowManager::HasFrame());
  Run(0.2);
  Events();
  WindowManager::PopFrame();
  EXPECT_THAT(Events(), IsEmpty());
}

TEST_F(FrameStack, WaitsForTheStepsOfAFrame) {
  const engine::Subject<engine::Unit> start, activate;
  SampleFrame::steps["A start"] = [=] { return start.AsStream(); };
  SampleFrame::steps["A activate"] = [=] { return activate.AsStream(); };
  WindowManager::PushFrame("A");
  Run(1);
  EXPECT_THAT(Events(), ElementsAre("A start"));
  // The next step follows within the emission itself, so no engine frame is needed before the
  // check.
  start.Emit();
  start.Emit();  // heard once
  EXPECT_THAT(Events(), ElementsAre("A activate", "A Hooks.OnFrameActivate"));
  EXPECT_EQ(Find("A(Clone)"), nullptr);  // still hidden
  EXPECT_TRUE(WindowManager::IsScreenLocked());

  ExpectErrors errors;
  activate.Fail(std::make_exception_ptr(engine::Error("no list")));
  EXPECT_THAT(errors.Lines(), ElementsAre("no list"));
  EXPECT_FALSE(WindowManager::IsScreenLocked());
}

TEST_F(FrameStack, RefusesUnknownFramesAndStyles) {
  EXPECT_THROW(WindowManager::PushFrame("Nothing"), engine::Error);
  EXPECT_FALSE(WindowManager::HasFrame());
  EXPECT_FALSE(WindowManager::IsScreenLocked());

  const auto option = std::make_shared<FrameOption>();
  option->Style = TransitionStyle(7);
  ExpectErrors errors;
  // A style out of range is reported as an error and not thrown, unlike an unknown name. In both
  // cases no lock may be left behind.
  WindowManager::PushFrame("A", option);
  EXPECT_EQ(errors.Count(), 1);
  EXPECT_FALSE(WindowManager::IsScreenLocked());
}

TEST_F(FrameStack, ClearsAllFramesAtOnce) {
  for (const char* name : {"A", "B", "C"}) {
    WindowManager::PushFrame(name);
    Run(0.2);
  }
  Events();
  // The stack is empty at once. B and A were deactivated when they were covered, so they just
  // finish, from the top down, while C goes through deactivate and finish after them. OnPopFrame
  // is not called for any of them.
  WindowManager::ClearAllFrame();
  EXPECT_FALSE(WindowManager::HasFrame());
  Run(0.2);
  EXPECT_THAT(Events(),
              ElementsAre("C BeforeFrameFinish", "B BeforeFrameFinish", "B finish",
                          "B Hooks.OnFrameFinish", "A BeforeFrameFinish", "A finish",
                          "A Hooks.OnFrameFinish", "C deactivate", "C Hooks.OnFrameDeactivate",
                          "C BeforeFrameDeactive", "C finish", "C Hooks.OnFrameFinish"));
  EXPECT_THAT(manager->rootWindow->Children(), IsEmpty());
}

TEST_F(FrameStack, KeepsWhatTheOptionsSay) {
  // A panel of the scene is the base of the stack, and is parked beside the screen at the end.
  SceneObject* base = SceneObject::Create("Base", manager->rootWindow.Get());
  base->SetLocalPosition({0, -568, 0});
  auto& slide = base->Add<engine::PositionTween>();
  slide.duration = 0.5f;
  WindowManager::PushOldTypeFrame(base);
  WindowManager::PushOldTypeFrame(SceneObject::Create("Second"));  // too late
  const auto option = std::make_shared<FrameOption>();
  option->DontDestroy = true;
  WindowManager::PushFrame("A", option);
  Run(0);
  SceneObject* a = Find("A(Clone)");
  EXPECT_EQ(a->LocalPosition(), Vector3());  // without a slide
  EXPECT_EQ(slide.duration, 0.5f);
  EXPECT_EQ(option->Background, "home");
  EXPECT_FALSE(base->IsActive());

  WindowManager::PopFrame();
  Run(0);
  EXPECT_FALSE(a->IsDestroyed() || a->IsActive());
  EXPECT_TRUE(base->IsActive());
  EXPECT_EQ(base->LocalPosition(), (Vector3{0, -568, 0}));
  // Popping the base moves it to x = 640 and keeps its y of -568. Its tween is rewritten to run
  // from there back to its old place, with the duration left alone.
  WindowManager::PopFrame();
  Run(0.2);
  EXPECT_EQ(base->LocalPosition(), (Vector3{640, -568, 0}));
  EXPECT_EQ(slide.from, (Vector3{640, -568, 0}));
  EXPECT_EQ(slide.to, (Vector3{0, -568, 0}));
  EXPECT_FALSE(WindowManager::HasFrame());
}

TEST_F(FrameStack, FitsTheBorderOfAFrame) {
  Write("WithBorder",
        "object WithBorder\n  Panel\n  object Border\n    "
        "Widget\n      pivot: Top\n");
  WindowManager::PushFrame("WithBorder");
  Run(0);
  const SceneObject* border = Find("WithBorder(Clone)/Border");
  // Size and place come from the ScreenBorder of the scene, 600 by 901 at y = 20. The widget hangs
  // by its top, so it moves up by half the height in whole numbers: 20 + 901 / 2 = 20 + 450 = 470.
  EXPECT_EQ(border->Get<engine::Widget>()->Width(), 600);
  EXPECT_EQ(border->Get<engine::Widget>()->Height(), 901);
  EXPECT_EQ(border->LocalPosition(), (Vector3{0, 470, 0}));
}

TEST_F(FrameStack, ServesScripts) {
  engine::LuaState lua;
  // Options are passed both as an object and as nil. The push fills in urlParam and emits the
  // panel at once, so the script can read mode, and the test opened, before a frame has run.
  lua.Run(R"(
    local option = FrameOption()
    option.Style = TransitionStyle.Slide
    option.Background = "home"
    option.Param = "rows"
    WindowManager.PushFrameL("A?mode=sell", option):Subscribe(function(panel) opened = panel.name end)
    mode = option.urlParam.mode
    WindowManager.PushFrame("B", nil)
    WindowManager.ShowModalFrameL("C", nil):Subscribe(function(frame) closed = frame ~= nil end)
    WindowManager.LockScreen(nil)
    WindowManager.UnlockScreen()
    dialogs = DialogManager.S.CurrentDepth
    text = DialogOption.Default.CloseText
  )",
          "test");
  EXPECT_EQ(lua.Find("opened").To<std::string>(), "A(Clone)");
  EXPECT_EQ(Find("A(Clone)")->Get<SampleFrame>()->option->Param.To<std::string>(), "rows");
  EXPECT_EQ(lua.Find("mode").To<std::string>(), "sell");
  EXPECT_EQ(lua.Find("text").To<std::string>(), "閉じる");
  Run(0.3);
  // A modal frame is open, so the pop ends C and not B, which sets closed.
  lua.Run("WindowManager.PopFrame(nil)", "test");
  Run(0.3);
  EXPECT_TRUE(lua.Find("closed").To<bool>());
}

// --- the controllers of the scenes ---

struct Home : HomeController {
  void updateHeader(std::string_view title) override { header = title; }
  void SetGuide(std::string_view text) override { guide = text; }
  void SetBackButton(bool shown) override { back = shown; }
  // Clearing the frames on request is the one thing this class does beyond noting its calls;
  // without it the stack would keep its dummy frame.
  void CloseDialog(bool clearFrames) override {
    if (clearFrames) WindowManager::ClearAllFrame();
  }
  void PlayBgm(std::string_view name) override { music = name; }
  void OpenWebView(std::string_view address, std::string_view title) override {
    page = std::string(title) + " " + std::string(address);
  }
  std::string header, guide, music, page;
  bool back = false;
};

TEST_F(FrameStack, GoesBackToTheHomeScreen) {
  Home home;
  Port<HomeController> homePort(home);
  // Going back to a dummy frame with the address /home means going home: the stack is emptied and
  // the music of the home screen starts. The frame called Dummy in the next test stays instead.
  WindowManager::PushDummyFrame("/home");
  const auto option = WindowManager::GetDefaultOption();
  option->HeaderTitle = "Friends";
  option->HeaderDesc = "Choose one";
  WindowManager::PushFrame("A", option);
  Run(0.2);
  EXPECT_EQ(home.header, "Friends");
  EXPECT_EQ(home.guide, "Choose one");
  EXPECT_TRUE(home.back);

  WindowManager::PopFrame();
  Run(0.2);
  EXPECT_FALSE(WindowManager::HasFrame());
  EXPECT_FALSE(home.back);
  EXPECT_EQ(home.music, "bgm_home");
  EXPECT_EQ(Find("DummyFrame"), nullptr);
}

TEST_F(FrameStack, PausesTheDungeonBehindFrames) {
  struct Dungeon : DungeonController {
    void SetPaused(bool value) override { paused = value; }
    void SetTouchShown(bool value) override { touch = value; }
    bool paused = false, touch = true;
  } dungeon;
  Port<DungeonController> dungeonPort(dungeon);
  WindowManager::PushDummyFrame("Dummy");
  WindowManager::PushFrame("A");
  Run(0.2);
  // The dungeon is paused and its touch display hidden while a frame covers it, and both are
  // undone when that frame is popped.
  EXPECT_TRUE(dungeon.paused);
  EXPECT_FALSE(dungeon.touch);
  WindowManager::PopFrame();
  Run(0.2);
  EXPECT_FALSE(dungeon.paused);
  EXPECT_TRUE(dungeon.touch);
  EXPECT_TRUE(WindowManager::HasFrame());
}

TEST_F(FrameStack, LeavesWebPagesToOthers) {
  RecordedDevices devices;
  Home home;
  Port<HomeController> homePort(home);
  WindowManager::PushFrame("https://example.com/news?title=%2541%2542");
  // The title is decoded twice: %2541 becomes %41 and then A. The address itself is passed on as
  // it was written.
  EXPECT_EQ(home.page, "AB https://example.com/news?title=%2541%2542");
  EXPECT_THAT(devices.Calls(), IsEmpty());
  // This target goes to the device even though a home screen is there. Without the home port, the
  // plain address below goes the same way.
  WindowManager::PushFrame("https://example.com/?_target=blank");
  homePort.Close();
  WindowManager::PushFrame("http://example.com/");
  EXPECT_THAT(devices.Calls(), ElementsAre("app.OpenAddress https://example.com/?_target=blank",
                                           "app.OpenAddress http://example.com/"));
  EXPECT_FALSE(WindowManager::HasFrame());
}

}  // namespace
