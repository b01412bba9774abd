/*
 * Drives dialogs and modal frames through whole engine frames and reads back depths, fades, locks
 * and answers. Opening and closing change the dialog stack at once, while panels fade over the
 * next frames, so a check right after Close sees the new stack with the old panel still on the
 * screen. Modal frames share that stack with plain dialogs, and their streams emit when the frame
 * has ended.
 */
#include "engine/input/Input.h"
#include "engine/object/Calls.h"
#include "engine/system/Log.h"
#include "engine/ui/BoxCollider.h"
#include "engine/ui/Button.h"
#include "foundation/ports/Screen.h"
#include "services/dialogs/CommonDialog.h"
#include "tests/engine/draw/SavePicture.h"
#include "tests/services/screens/SampleFrames.h"

using engine::Panel;
using engine::Ref;
using engine::SceneObject;
using testing::ElementsAre;

namespace {

class Dialogs : public SampleFrames {
 protected:
  static Panel& NewDialog(const char* name) {
    return SceneObject::Create(name, nullptr, false)->Add<Panel>();
  }
  // An inactive barrier counts as 0, so one number tells whether it stands and how high.
  static int BarrierDepth() {
    const Panel& barrier = *DialogManager::S().Barrier;
    return barrier.Owner().IsActive() ? barrier.Depth() : 0;
  }
  static size_t BackKeys() { return AndroidBackKeyManager::Instance()->notifyObjectStack.size(); }
};

TEST_F(Dialogs, StandOverEachOther) {
  Panel& first = NewDialog("First");
  EXPECT_EQ(&DialogManager::Open(first), &first);
  // The lowest dialog gets depth 2000 and the next ones 10 more each, so the third stands at 2020.
  // The barrier lies one below the top dialog: 1999 under one, 2019 under three.
  EXPECT_EQ(BarrierDepth(), 1999);
  const Ref<Panel> barrier = DialogManager::S().Barrier;
  Panel& second = DialogManager::Open(NewDialog("Second"));
  Panel& third = DialogManager::Open(NewDialog("Third"));
  EXPECT_EQ(third.Depth(), 2020);
  EXPECT_EQ(BarrierDepth(), 2019);
  EXPECT_EQ(BackKeys(), 3u);
  EXPECT_EQ(third.Alpha(), 0);
  Run(0.2);
  EXPECT_EQ(third.Alpha(), 1);
  EXPECT_EQ(third.Owner().LocalScale(), (engine::Vector3{1, 1, 1}));

  // Close takes the top dialog out at once, so the barrier drops to 2010 - 1 = 2009 under the
  // second. The third is still fading, and the screen stays locked until that is over.
  EXPECT_EQ(DialogManager::Close(), &third);
  EXPECT_EQ(BarrierDepth(), 2009);
  EXPECT_TRUE(third.Owner().IsShown());
  EXPECT_TRUE(WindowManager::IsScreenLocked());
  Run(0.2);
  EXPECT_FALSE(third.Owner().IsShown());
  EXPECT_FALSE(WindowManager::IsScreenLocked());

  engine::Send(*AndroidBackKeyManager::Instance()->notifyObjectStack.back().obj, "Close");
  EXPECT_FALSE(DialogManager::IsOpen(second));
  DialogManager::Close();
  EXPECT_EQ(BarrierDepth(), 0);
  EXPECT_EQ(BackKeys(), 0u);
  // No frame has run since the last Close, so the first dialog is still fading out here. The stack
  // is empty, which gives it depth 2000 again, and the barrier is reused, not made anew.
  DialogManager::Open(first);
  EXPECT_EQ(first.Depth(), 2000);
  EXPECT_EQ(DialogManager::S().Barrier, barrier);

  // Opened again before it has faded out, it stays.
  Run(0.5);
  EXPECT_TRUE(first.Owner().IsShown());
}

TEST_F(Dialogs, CanBeGoneBeforeTheyAreClosed) {
  EXPECT_EQ(DialogManager::Close(), nullptr);
  Panel& dialog = DialogManager::Open(NewDialog("Dialog"));
  // Destroyed without a Close, the dialog leaves a dead entry. Close has to return null for it and
  // still take down the barrier and the back key entry.
  dialog.Owner().DestroyNow();
  EXPECT_EQ(DialogManager::Close(), nullptr);
  EXPECT_EQ(BarrierDepth(), 0);
  EXPECT_EQ(BackKeys(), 0u);

  DialogManager::Open(NewDialog("Left open"));
  engine::Scenes::Reload();
  Run(0.1);
  EXPECT_FALSE(DialogManager::HasDialog());
  EXPECT_EQ(DialogManager::Open(NewDialog("New")).Depth(), 2000);
}

TEST_F(Dialogs, KeepTouchesFromAllBelow) {
  int clicks = 0;
  SceneObject* button = SceneObject::Create("Button", manager->rootWindow.Get());
  button->Add<engine::BoxCollider>();
  button->Add<engine::Button>().clicked.Add([&] { ++clicks; });
  const auto tap = [] {
    engine::Input::Press({320, 568});
    Run(0);
    engine::Input::Release();
    Run(0);
  };
  tap();
  EXPECT_EQ(clicks, 1);
  DialogManager::Open(NewDialog("Dialog"));
  tap();
  EXPECT_EQ(clicks, 1);
}

// --- modal frames ---

class ModalFrames : public Dialogs {
 protected:
  void Show(const char* name) {
    // The stream emits when the frame ends, not when it opens, so closed lists frames in the order
    // of their ends. The object is called A(Clone), of which the first letter is enough.
    WindowManager::ShowModalFrame(name).Subscribe([this](Ref<WindowManager::IFrameWindow> frame) {
      closed.push_back(frame->Owner().name.substr(0, 1));
    });
    Run(0.2);
  }
  std::vector<std::string> closed;
};

TEST_F(ModalFrames, FollowADialogWithoutAFlash) {
  engine::Subject<engine::Unit> answer;
  engine::Subscription opening;
  // The ending that succeeds leaves its frame open, so it stands last, where no further round
  // follows.
  const std::pair<const char*, std::function<void()>> endings[] = {
      {"fails", [&] { answer.Fail(std::make_exception_ptr(engine::Error("refused"))); }},
      {"is given up", [&] { opening.Dispose(); }},
      {"comes", [&] { answer.Emit(); }}};
  for (const auto& [name, end] : endings) {
    DialogManager::Open(NewDialog("Dialog"));
    Run(0.5);
    DialogManager::Close();
    // A subject that has failed is spent, so each round takes a new one. This has to come before
    // the step below, which copies the subject; copies share their listeners.
    answer = {};
    SampleFrame::steps["A start"] = [=] { return answer.AsStream(); };
    opening = WindowManager::ShowModalFrame("A").Subscribe(nullptr, [](std::exception_ptr) {});
    Run(0.5);
    // Half a second is longer than a fade, yet the dusk stays at full strength while the start
    // step is pending. It goes when that step fails, is dropped or comes.
    const SceneObject* dusk = Find("Dusk(Clone)");
    ASSERT_TRUE(dusk) << "before the next one " << name;
    EXPECT_EQ(dusk->Get<Panel>()->Alpha(), 1) << "before the next one " << name;
    end();
    Run(0.3);
    EXPECT_FALSE(Find("Dusk(Clone)")) << "when the next one " << name;
  }
}

TEST_F(ModalFrames, RunThroughTheStepsOfAFrame) {
  // The subscription opens the frame, not this call, so nothing has happened after 0.1 seconds.
  const auto notYet = WindowManager::ShowModalFrame("A?id=3");
  Run(0.1);
  EXPECT_THAT(Events(), ElementsAre());
  notYet.Subscribe([this](Ref<WindowManager::IFrameWindow>) { closed.push_back("A"); });
  Run(0.2);
  EXPECT_THAT(Events(), ElementsAre("A start", "A activate"));
  const Ref<SceneObject> panel = Find("A(Clone)");
  EXPECT_EQ(panel->Get<SampleFrame>()->option->urlParam->at("id"), "3");
  EXPECT_TRUE(DialogManager::IsOpen(*panel->Get<Panel>()));
  EXPECT_FALSE(WindowManager::HasFrame());
  EXPECT_FALSE(WindowManager::IsScreenLocked());

  WindowManager::PopFrame();  // closes it, as there is a dialog
  Run(0);
  EXPECT_THAT(Events(), ElementsAre("A deactivate", "A finish"));
  EXPECT_THAT(closed, ElementsAre("A"));
  EXPECT_TRUE(panel);  // fading
  Run(0.2);
  EXPECT_FALSE(panel);
  EXPECT_THROW(WindowManager::ShowModalFrame("Nothing"), engine::Error);
}

TEST_F(ModalFrames, StayUntilTheirLastStepIsOver) {
  const engine::Subject<engine::Unit> answer;
  // While this step is pending the panel is hidden but kept, and the subscriber hears nothing. The
  // emission runs finish and the answer without another frame; the panel is destroyed in the next
  // one.
  SampleFrame::steps["A deactivate"] = [=] { return answer.AsStream(); };
  Show("A");
  const Ref<SceneObject> panel = Find("A(Clone)");
  WindowManager::CloseModalFrame();
  Run(0.5);
  EXPECT_FALSE(panel->IsActive());
  EXPECT_THAT(closed, ElementsAre());
  Events();
  answer.Emit();
  EXPECT_THAT(Events(), ElementsAre("A finish"));
  EXPECT_THAT(closed, ElementsAre("A"));
  Run(0);
  EXPECT_FALSE(panel);
}

TEST_F(ModalFrames, LeaveTheDialogsBelowOpen) {
  Panel& below = DialogManager::Open(NewDialog("Below"));
  Show("A");
  DialogManager::S().Close();  // as the back key does
  Run(0.5);
  EXPECT_THAT(closed, ElementsAre("A"));
  EXPECT_TRUE(DialogManager::IsOpen(below));

  // All modal frames end together, with what stands over them.
  Show("A");
  Show("B");
  DialogManager::Open(NewDialog("Above"));
  // From the bottom up the stack is Below, A, B, Above. All from the first modal frame upwards is
  // closed, and the frames answer in the order A, B, which follows the A of the first part.
  WindowManager::CloseModalFrame();
  Run(0.5);
  EXPECT_THAT(closed, ElementsAre("A", "A", "B"));
  EXPECT_TRUE(DialogManager::IsOpen(below));
  EXPECT_EQ(DialogManager::S().Stack.size(), 1u);
}

TEST_F(ModalFrames, CanTakeEachOthersPlace) {
  Show("A");
  WindowManager::CloseModalFrame();
  Show("B");
  Run(0.5);
  EXPECT_THAT(closed, ElementsAre("A"));
  EXPECT_THAT(DialogManager::S().Stack, ElementsAre(Find("B(Clone)")->Get<Panel>()));
}

TEST_F(ModalFrames, GoWhenTheyFailToOpenAsOtherFramesDo) {
  for (const char* step : {"A start", "A activate"}) {
    SampleFrame::steps = {{step, []() -> WindowManager::Step { throw engine::Error("broken"); }}};
    int failures = 0;
    const auto count = [&](std::exception_ptr) { ++failures; };
    // The modal frame hands its error to this subscriber. The pushed frame below has none, so its
    // error goes to ExpectErrors and failures stays at 1.
    WindowManager::ShowModalFrame("A").Subscribe(nullptr, count);
    Run(0.5);
    ExpectErrors errors;
    WindowManager::PushFrame("A");
    Run(0.5);
    EXPECT_EQ(failures, 1) << step;
    EXPECT_FALSE(DialogManager::HasDialog() || WindowManager::HasFrame() ||
                 WindowManager::IsScreenLocked())
        << step;
    EXPECT_EQ(Find("A(Clone)"), nullptr) << step;
  }
}

TEST_F(ModalFrames, CanLockTheScreenForThemselves) {
  int taps = 0;
  const auto option = std::make_shared<WindowManager::LockScreenOption>();
  option->OnClick = [&] { ++taps; };
  SampleFrame::steps["A activate"] = [=] {
    WindowManager::LockScreen(option);
    return engine::Done();
  };
  Show("A");
  EXPECT_TRUE(WindowManager::IsScreenLocked());
  manager->OnLockScreenClick();
  EXPECT_EQ(taps, 1);
}

TEST_F(ModalFrames, AskThroughTheCommonDialog) {
  std::vector<int> answers;
  const auto ask = [&](const std::shared_ptr<DialogOption>& option) {
    return WindowManager::ShowDialog("Sell", "Really?", option).Subscribe([&](int answer) {
      answers.push_back(answer);
    });
  };
  WindowManager::ShowDialog("Nobody", "listens");
  EXPECT_EQ(Find("CommonDialog(Clone)"), nullptr);
  // Without an option the second cancel button is hidden. Close answers 0 and OnCloseExPushed
  // answers 1, which makes the list at the end. Dropping the subscription that ask returns does
  // not end it.
  ask(nullptr);
  EXPECT_FALSE(CommonDialog::Instance().Cancel2Button->IsShown());
  CommonDialog::Instance().Close();

  const auto confirm = DialogOption::Default();
  confirm->Mode = DialogMode::Confirm;
  confirm->CancelText = "Never";
  ask(confirm);
  EXPECT_EQ(CommonDialog::Instance().Cancel2Label->Text(), "Never");
  CommonDialog::Instance().OnCloseExPushed();
  EXPECT_THAT(answers, ElementsAre(0, 1));
}

TEST_F(ModalFrames, AskBeforeThePlayerLeavesTheGame) {
  std::vector<bool> answers;
  // The buttons lie 134 to either side of the middle, so the taps go to x = 186 and x = 454 at y =
  // 492. The left one answers false, the right one true; the back key counts as false.
  for (const float x : {-134, 134}) {
    Port<Screen>::Get().ConfirmOutgoing([&](bool yes) { answers.push_back(yes); });
    Run(0.2);
    if (x < 0) SavePicture("confirm_outgoing", engine::Engine::Picture());
    engine::Input::Press({320 + x, 568 - 76});
    Run(0);
    engine::Input::Release();
    Run(0.2);
  }
  Port<Screen>::Get().ConfirmOutgoing([&](bool yes) { answers.push_back(yes); });
  Run(0.2);
  DialogManager::S().Close();  // as the back key does
  EXPECT_THAT(answers, ElementsAre(false, true, false));
}

TEST_F(ModalFrames, DialogsCanBeOpenedByName) {
  // Unlike ShowModalFrame, this emits the panel as soon as it is open, before any frame has run.
  WindowManager::ShowModal("A").Subscribe(
      [this](Ref<SceneObject> panel) { closed.push_back(panel->name); });
  EXPECT_THAT(closed, ElementsAre("A(Clone)"));
  EXPECT_TRUE(DialogManager::IsOpen(*Find("A(Clone)")->Get<Panel>()));
  EXPECT_FALSE(WindowManager::IsScreenLocked());
}

}  // namespace
