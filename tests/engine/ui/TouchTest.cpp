/*
 * Plays fingers, mouse and wheel against buttons, toggles, lists and sliders, and checks the
 * events they report. Input calls only take effect when a frame runs, so the tests alternate them
 * with Step. Handlers added by AddButton write into events, which Tap clears before it presses.
 * Widgets that have just appeared ignore taps for a while, which is why many tests let time pass
 * with SeeWhatIsNew first.
 */
#include <gmock/gmock.h>

#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "engine/layout/Layout.h"
#include "engine/ui/BoxCollider.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollBar.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/SpriteAnimation.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Touching.h"
#include "tests/engine/ui/SampleScreen.h"

namespace engine {
namespace {

class TouchTest : public SampleScreen {
 protected:
  // Touchable, 100 by 100.
  template <class T>
  T& AddTouchable(SceneObject* parent, const std::string& name, Vector3 position) {
    // The collider is what a touch meets; the sprite gives it its area, 50 units to each side of
    // the position.
    Sprite& sprite = AddSprite(parent, "green", position, 100, 100);
    sprite.Owner().name = name;
    sprite.Owner().Add<BoxCollider>();
    return sprite.Owner().Add<T>();
  }
  Button& AddButton(SceneObject* parent, const std::string& name, Vector3 position) {
    Button& button = AddTouchable<Button>(parent, name, position);
    // Makes one handler for each kind of event. It takes the name from the current button when it
    // runs, and notes the phase of the first touch if there still is one.
    const auto log = [this](const char* event) {
      return [this, event] {
        events.push_back(Button::GetCurrent()->Owner().name + " " + event);
        if (!Input::Touches().empty()) phase = Input::Touches()[0].phase;
      };
    };
    button.pressed.Add(log("pressed"));
    button.released.Add(log("released"));
    button.clicked.Add(log("clicked"));
    return button;
  }

  // Lets 1.1 seconds pass, longer than a new widget refuses taps by default.
  static void SeeWhatIsNew() { Frame::Run(0.1, 11); }

  // In units from the middle of the screen.
  static Vector2 At(float x, float y) { return {320 + x, 568 + y}; }
  static void Step() { Frame::Run(1.0 / 60); }
  // Press and release fall into separate frames. A full click yields three events: pressed,
  // released and clicked.
  std::vector<std::string> Tap(Vector2 point) {
    events.clear();
    Input::Press(point);
    Step();
    Input::Release();
    Step();
    return events;
  }

  using Events = std::vector<std::string>;
  Events events;
  TouchPhase phase{};
};

TEST_F(TouchTest, ATapIsMeantForWhatOneHasSeen) {
  AddButton(main, "shop", {});
  Button& yes = AddButton(main, "yes", {});
  yes.Owner().SetActive(false);
  EXPECT_THAT(Tap(At(0, 0)), testing::Contains("shop clicked"));
  Frame::Run(0.1, 15);  // the server thinks about it
  yes.Owner().SetActive(true);
  const auto tapsLost = [&] {
    // Each lost tap costs two short frames and a pause of 0.2 seconds, about 0.23 seconds in all.
    // The limit of 20 ends the loop if no tap is ever accepted.
    int count = 0;
    for (; Tap(At(3, 0)).empty() && count < 20; ++count) Frame::Run(0.1, 2);
    return count;
  };
  // Five lost taps put the sixth about 1.17 seconds after the button appeared; the fifth, at 0.93,
  // was still too early.
  EXPECT_EQ(tapsLost(), 5) << "of a finger that taps on";
  EXPECT_EQ(tapsLost(), 0);

  // Makes the button count as new again, although it was never hidden.
  Touching::Renewed(yes.Owner());
  EXPECT_EQ(Tap(At(0, 0)), Events{}) << "it asks something else now";
  SeeWhatIsNew();
  EXPECT_EQ(tapsLost(), 0);
  yes.Owner().SetActive(false);
  // The shop button was covered until now, so it counts as new too.
  EXPECT_EQ(Tap(At(0, 0)), Events{}) << "what lay behind it";

  // With 0.4 seconds, the taps at about 0 and 0.23 are lost and the one at 0.47 works. With 0, the
  // first one works.
  for (const auto& [secondsToRead, lost] : {std::pair{0.4f, 2}, std::pair{0.f, 0}}) {
    yes.Owner().Get<BoxCollider>()->secondsToRead = secondsToRead;
    yes.Owner().SetActive(false);
    SeeWhatIsNew();
    EXPECT_THAT(Tap(At(0, 0)), testing::Contains("shop clicked"));
    yes.Owner().SetActive(true);
    EXPECT_EQ(tapsLost(), lost);
  }
}

TEST_F(TouchTest, WhoTapsOnAShadeSoonReachesWhatLayBelow) {
  AddButton(main, "shop", {});
  SceneObject& shade = AddSprite(main, "green", {}, 100, 100).Owner();
  // Without a button, the shade takes the tap and reports nothing.
  shade.Add<BoxCollider>();
  EXPECT_EQ(Tap(At(0, 0)), Events{});
  shade.SetActive(false);
  // The third tap comes about 0.47 seconds after the shade went, sooner than the second or so that
  // a tap on newly arrived content takes.
  for (const bool isReached : {false, false, true}) {
    EXPECT_EQ(Tap(At(0, 0)).size(), isReached ? 3u : 0u);
    Frame::Run(0.1, 2);
  }
}

TEST_F(TouchTest, WhatHasComeIsNewForTapsBesideTheLastOneToo) {
  AddSprite(main, "green", {}, 100, 100).Owner().Add<BoxCollider>();
  // Spans 50 to 150 and so begins where "close" ends: 40 hits the one and 60 the other.
  AddButton(main, "buy", {100, 0});
  Button& close = AddButton(main, "close", {});
  close.clicked.Add([&] { close.Owner().SetActive(false); });
  EXPECT_EQ(Tap(At(40, 0)).size(), 3u);
  Frame::Run(0.1, 6);
  EXPECT_EQ(Tap(At(40, 0)), Events{}) << "the window below has no button there";
  // "buy" was never covered, but a tap this near the last one may still have been meant for what
  // has gone.
  EXPECT_EQ(Tap(At(60, 0)), Events{}) << "but one beside it";
}

TEST_F(TouchTest, AButtonTellsWhatHappensToIt) {
  Button& button = AddButton(main, "A", {});
  button.SetNormalSprite("green");
  button.SetSprite(Button::State::Pressed, "red");
  const auto* sprite = button.Owner().Get<Sprite>();

  Input::Press(At(10, 10));
  Step();
  EXPECT_EQ(events, Events{"A pressed"});
  EXPECT_EQ(button.GetState(), Button::State::Pressed);
  EXPECT_EQ(sprite->SpriteName(), "red");
  int drags = 0;
  button.dragged.Add([&] { ++drags; });
  Input::Move(At(20, 10));
  Step();
  Step();
  // The second frame brings no movement and so no second drag.
  EXPECT_EQ(drags, 1);
  Input::Release();
  Step();
  EXPECT_EQ(events, (Events{"A pressed", "A released", "A clicked"}));
  EXPECT_EQ(phase, TouchPhase::Ended) << "the click comes while the touch still reads Ended";
  // The pointer still rests on the button after the release.
  EXPECT_EQ(button.GetState(), Button::State::Hover);
  EXPECT_EQ(sprite->SpriteName(), "green");
  EXPECT_TRUE(button.isOnClick);
  EXPECT_EQ(Button::GetCurrent(), nullptr);
  // An ended touch stays readable for the frame of its release and is gone in the next.
  Step();
  EXPECT_EQ(Input::TouchCount(), 0);

  EXPECT_EQ(Tap(At(60, 0)), Events{}) << "beside it";
  button.SetEnabled(false);
  EXPECT_EQ(button.GetState(), Button::State::Disabled);
  EXPECT_EQ(Tap(At(0, 0)), Events{});
  button.SetEnabled(true);
  button.clicked.Clear();
  // Clearing one kind of event leaves the handlers of the others in place.
  EXPECT_EQ(Tap(At(0, 0)), (Events{"A pressed", "A released"}));

  button.SetNormalSprite("frame");
  EXPECT_EQ(sprite->SpriteName(), "frame") << "hovered, without a sprite of its own for that";

  button.SetSprite(Button::State::Disabled, "red");
  button.Owner().SetActive(false);
  // Changed while the object is inactive, so the sprite must be right when it returns.
  button.SetEnabled(false);
  button.Owner().SetActive(true);
  EXPECT_EQ(sprite->SpriteName(), "red") << "disabled while it was hidden";
}

TEST_F(TouchTest, AClickNeedsPressAndReleaseOnTheSameTopmostWidget) {
  Button& below = AddButton(main, "below", {});
  // Created inactive, so that it can appear between press and release.
  SceneObject* window = SceneObject::Create("Window", root, false);
  window->Add<Panel>().SetDepth(5);
  AddButton(window, "window", {});

  Input::Press(At(0, 0));
  Step();
  window->SetActive(true);
  Input::Release();
  Step();
  // The release falls on the window, so the button below is told of it but not clicked, and the
  // window's button hears nothing.
  EXPECT_EQ(events, (Events{"below pressed", "below released"}));
  SeeWhatIsNew();
  EXPECT_EQ(Tap(At(0, 0)), (Events{"window pressed", "window released", "window clicked"}));

  // Exchanging the depths exchanges picture and touch target.
  below.Owner().Get<Sprite>()->SetSpriteName("red");
  // Green is the window's button, which covers the one just made red.
  EXPECT_EQ(Shown().At(320, 568), (Colour32{40, 160, 60, 255}));
  panel.SetDepth(6);
  // The lower button has just been uncovered and would refuse the tap at once.
  SeeWhatIsNew();
  EXPECT_EQ(Tap(At(0, 0)), (Events{"below pressed", "below released", "below clicked"}));
  EXPECT_EQ(Shown().At(320, 568), (Colour32{200, 40, 40, 255}));

  Input::Press(At(0, 0));
  Step();
  below.Owner().SetActive(false);
  // Hiding resets the state immediately, without a frame, and the release that follows is reported
  // to nobody.
  EXPECT_EQ(below.GetState(), Button::State::Normal) << "hidden while pressed";
  Input::Release();
  events.clear();
  Step();
  EXPECT_EQ(events, Events{});

  SeeWhatIsNew();
  window->SetLocalScale({0, 0, 0});
  EXPECT_EQ(Tap(At(0, 0)), Events{}) << "scaled to nothing";
  window->SetLocalScale({1, 1, 1});
  window->Get<Panel>()->SetAlpha(0);
  SeeWhatIsNew();
  // Transparency doesn't stop touches, unlike a scale of zero.
  EXPECT_EQ(Tap(At(0, 0)).size(), 3u) << "invisible, but there";
}

TEST_F(TouchTest, TwoFingersThatLeaveAButtonAtOnceClickItOnce) {
  AddButton(main, "A", {});
  for (const int finger : {1, 2}) Input::Press(At(0, 0), finger);
  Step();
  for (const int finger : {1, 2}) Input::Release(finger);
  Step();
  // Both releases fall into one frame, and the button must not act twice on them.
  EXPECT_EQ(std::ranges::count(events, "A clicked"), 1);
}

TEST_F(TouchTest, AHandlerMayDestroyItsButton) {
  Button& button = AddButton(main, "A", {});
  const Ref<Button> handle = &button;
  // Set replaces the logging handler. The button is gone before the call that runs the handler
  // returns, so the code that invokes it must not use the button afterwards.
  button.clicked.Set([&] { button.Owner().DestroyNow(); });
  Tap(At(0, 0));
  EXPECT_FALSE(handle);
  EXPECT_EQ(Tap(At(0, 0)), Events{});
}

TEST_F(TouchTest, TogglesOfAGroupAllowOneChoice) {
  const auto add = [&](const char* name, float x) -> Toggle& {
    Toggle& toggle = AddTouchable<Toggle>(main, name, {x, 0});
    toggle.group = 1;
    toggle.changed.Add([&] {
      const Toggle* current = Toggle::GetCurrent();
      events.push_back(current->Owner().name + (current->Value() ? " on" : " off"));
    });
    return toggle;
  };
  Toggle& first = add("first", -200);
  Toggle& second = add("second", 0);
  first.SetValue(true);
  EXPECT_EQ(events, Events{"first on"});
  // The toggle that loses the choice reports before the one that gains it.
  EXPECT_EQ(Tap(At(0, 0)), (Events{"first off", "second on"}));
  EXPECT_EQ(Tap(At(0, 0)), Events{}) << "the chosen one stays";
  events.clear();
  second.SetValue(true);
  EXPECT_EQ(events, Events{}) << "already set";

  RegisterEngine();
  SceneObject* menu = Layout::ReadTemplate(
      "object Menu\n  Toggle\n    group: 1\n    startValue: yes\n", "menu", {});
  // The menu was read as a template and has not entered the scene, so it doesn't take part in
  // group 1 although it names it.
  first.SetValue(true);
  EXPECT_TRUE(menu->Get<Toggle>()->Value()) << "a template stays as it is";
  menu->DestroyNow();
}

// Ten rows in a clipping panel, set up for dragging. The list object and its scroll view are
// members and so exist before the constructor adds the panel and rows.
class ScrollTest : public TouchTest {
 protected:
  // A window of 200 by 300 on ten rows of 100 each.
  ScrollTest() {
    list->Add<Panel>();
    Panel& window = *list->Get<Panel>();
    window.isClipping = true;
    window.clipSize = {200, 300};
    for (int i = 0; i < 10; ++i) {
      // Row 0 reaches up to 150, the window's upper edge, and row 1 is in the middle. The rows are
      // 1000 high and the window 300, so the list can move by 700.
      rows.push_back(&AddButton(list, "row" + std::to_string(i), {0, 100.0f - 100 * i}));
    }
    Step();
  }
  // Moves in two halves, a frame for each, and leaves the finger down; the caller releases it.
  void DragBy(float y) {
    Input::Press(At(0, 0));
    Step();
    Input::Move(At(0, y / 2));
    Step();
    Input::Move(At(0, y));
    Step();
  }

  SceneObject* list = SceneObject::Create("List", main);
  ScrollView& view = list->Add<ScrollView>();
  std::vector<Button*> rows;
};

TEST_F(ScrollTest, TheFingerMovesTheListButNotItsWindow) {
  EXPECT_EQ(view.DragAmount(), (Vector2{0, 0}));
  DragBy(140);
  EXPECT_TRUE(view.IsDragging());
  EXPECT_FALSE(rows[1]->IsPressed()) << "the finger holds the list now";
  EXPECT_EQ(list->LocalPosition().y, 140);
  // The clipping moves against the list, which keeps the window in its place on the screen.
  EXPECT_EQ(list->Get<Panel>()->clipOffset.y, -140);
  // 140 of the 700 units it can move.
  EXPECT_FLOAT_EQ(view.DragAmount().y, 0.2f);
  Input::Release();
  Step();
  EXPECT_EQ(events, (Events{"row1 pressed", "row1 released"})) << "a drag is no click";
  // The last half of the drag was 70 units in one frame of a sixtieth of a second, or 4200 a
  // second.
  EXPECT_NEAR(view.Momentum().y, 70 * 60, 300) << "it goes on as fast as the finger was";
  for (int i = 0; i < 200; ++i) Step();
  EXPECT_GT(list->LocalPosition().y, 150) << "it went on by itself";
  EXPECT_EQ(view.Momentum().y, 0);

  // What has left the window can be touched no more.
  view.SetDragAmount(0, 1);
  EXPECT_EQ(list->LocalPosition().y, 700);
  // Row 8 sits at -700 in the list, and the list has moved up by 700.
  EXPECT_EQ(Tap(At(0, 0)), (Events{"row8 pressed", "row8 released", "row8 clicked"}));
  // Row 6 is at this height, but the window ends at 150.
  EXPECT_EQ(Tap(At(0, 200)), Events{});

  view.MoveBy({0, 100, 0});
  EXPECT_TRUE(view.RestrictWithinBounds(true));
  // The first call brought the list back from 800 to 700, so there is nothing left to correct.
  EXPECT_FALSE(view.RestrictWithinBounds(true));
  EXPECT_EQ(list->LocalPosition().y, 700);
  view.ResetToStart();
  EXPECT_EQ(list->LocalPosition().y, 0);
}

TEST_F(ScrollTest, WhoIsQuickLosesNothingInAList) {
  const auto flick = [&](float y) {
    const float before = list->LocalPosition().y;
    DragBy(y);
    // The press stops a list that is still running, so its old momentum adds nothing to the drag.
    EXPECT_FLOAT_EQ(list->LocalPosition().y, before + y);
    Input::Release();
    Step();
  };
  flick(140);
  flick(140);
  EXPECT_EQ(Tap(At(0, 0)), Events{}) << "which only stops the list";
  EXPECT_EQ(Tap(At(0, 0)).size(), 3u) << "a click on the row that has come";
  Touching::TurnWheel(-2);
  // Rows that scrolled into place count as seen, so the tap works at once.
  EXPECT_EQ(Tap(At(0, 0)).size(), 3u) << "on the next one after a turn of the wheel";

  AddButton(main, "new", {}).Owner().SetParent(list);
  EXPECT_EQ(Tap(At(0, 0)), Events{}) << "on what has just come";
  // A new button refuses clicks, but a drag that starts on it still moves the list.
  flick(-140);
}

TEST_F(ScrollTest, AFlickWithinOneLongFrameIsNoTap) {
  // Nothing runs between press, move and release, so the movement must be recognised from the
  // queued input. Row 2 is at -100, where the finger lands.
  Input::Press(At(0, -100));
  Input::Move(At(0, 40));
  Input::Release();
  Step();
  Step();
  EXPECT_EQ(events, (Events{"row2 pressed", "row2 released"}));
  EXPECT_GT(list->LocalPosition().y, 139);
  EXPECT_GT(view.Momentum().y, 0);
}

TEST_F(ScrollTest, TwoFingersMoveItTogether) {
  for (const int finger : {1, 2}) Input::Press(At(0, 0), finger);
  for (const float y : {30, 60}) {
    for (const int finger : {1, 2}) Input::Move(At(0, y), finger);
    Step();
    Step();
  }
  // Two fingers moving 60 together move the list by 60, not by 120.
  EXPECT_NEAR(list->LocalPosition().y, 60, 0.1f);
  Input::Move(At(0, 120), 1);
  Step();
  events.clear();
  Input::Press(At(0, -100), 3);
  Step();
  EXPECT_EQ(events, Events{}) << "who moves the list presses none of its rows";
  for (const int finger : {1, 2, 3}) Input::Release(finger);
  Step();
  EXPECT_FALSE(view.IsDragging());
}

TEST_F(ScrollTest, AShortFlickTurnsOnePage) {
  view.movement = ScrollView::Movement::Horizontal;
  for (size_t i = 0; i < rows.size(); ++i) {
    // Row 0 spans -100 to 0 and row 1 spans 0 to 100, so two rows make a page of 200.
    rows[i]->Owner().SetLocalPosition({100.0f * float(i) - 50, 0, 0});
  }
  // All start on page 1, at -200. A quick 50 units turn the page in their direction. The same
  // distance over 2 seconds falls back, since -250 is nearest to page 1, while a slow 120 ends at
  // -320, nearest to page 2.
  const struct {
    float from, way, seconds;
    int page;
  } drags[] = {{-200, -50, 0.02f, 2}, {-200, 50, 0.02f, 0}, {-200, -50, 2, 1}, {-200, -120, 2, 2}};
  for (const auto& drag : drags) {
    view.SetMomentum({});
    view.MoveBy({drag.from - list->LocalPosition().x, 0, 0});
    Input::Press(At(0, 0));
    Step();
    Input::Move(At(drag.way, 0));
    // A single frame of this length, so it sets the speed of the drag: 50 units in 0.02 seconds
    // are 2500 a second.
    Frame::Run(drag.seconds);
    Input::Release();
    Step();
    EXPECT_EQ(view.PageAfterDrag(200), drag.page) << drag.way << " in " << drag.seconds;
  }
}

TEST_F(ScrollTest, AnEmptyListStaysAtItsStartUntilItIsFilled) {
  // Without active rows there is no content to measure, and the list must not jump.
  for (Button* row : rows) row->Owner().SetActive(false);
  view.ContentChanged();
  view.ResetToStart();
  EXPECT_EQ(list->LocalPosition().y, 0);
}

TEST_F(ScrollTest, ItSpringsBackAndStandsWhileDisabled) {
  DragBy(-120);
  EXPECT_LT(list->LocalPosition().y, 0);
  Input::Release();
  for (int i = 0; i < 120; ++i) Step();
  EXPECT_NEAR(list->LocalPosition().y, 0, 0.01f);
  view.SetEnabled(false);
  DragBy(100);
  view.SetDragAmount(0, 1);
  // Neither the finger nor SetDragAmount moves a disabled view.
  EXPECT_NEAR(list->LocalPosition().y, 0, 0.01f);
}

TEST_F(ScrollTest, AHiddenListIsRewoundToItsFirstActiveRow) {
  view.SetDragAmount(0, 1);
  main->SetActive(false);
  rows[0]->Owner().SetActive(false);
  view.ResetToStart();
  // Row 1 comes first now and lies 100 lower, so the list moves up by 100. No frame runs, so this
  // must work while hidden.
  EXPECT_EQ(list->LocalPosition().y, 100);
}

// Each entry goes on from the one before.
TEST_F(ScrollTest, TheWheelMovesTheListUnderTheMouseUpToItsEnds) {
  const struct {
    // A notch moves the list by 90, so two down give 180 and one up goes back to 90. At 250 the
    // mouse is beside the window and nothing moves. Twenty notches would be 1800 but stop at the
    // ends, 700 and 0.
    float mouseX, notches, top;
  } turns[] = {{0, -2, 180}, {0, 1, 90}, {250, -1, 90}, {0, -20, 700}, {0, 20, 0}};
  for (const auto& turn : turns) {
    Input::Move(At(turn.mouseX, 0));
    Step();
    Touching::TurnWheel(turn.notches);
    EXPECT_EQ(list->LocalPosition().y, turn.top) << turn.notches;
  }
}

TEST_F(ScrollTest, TheBarFollowsAndLeads) {
  Sprite& track = AddSprite(main, "frame", {150, 0}, 20, 300);
  Sprite& thumb = AddSprite(&track.Owner(), "red", {}, 20, 300);
  track.resizesCollider = true;
  track.Owner().Add<BoxCollider>();
  track.ResizeCollider();
  ScrollBar& bar = track.Owner().Add<ScrollBar>();
  bar.direction = ProgressBar::Direction::TopToBottom;
  bar.background = &track;
  bar.foreground = &thumb;
  view.SetEnabled(false);
  view.verticalBar = &bar;
  // The fixture's frame has already started the view, so it is started once more by hand to
  // connect the bar.
  view.OnStart();
  view.SetEnabled(true);

  view.SetDragAmount(0, 0.5f);
  EXPECT_FLOAT_EQ(bar.Value(), 0.5f);
  // The window shows 300 of 1000 units.
  EXPECT_FLOAT_EQ(bar.Size(), 0.3f);
  SavePicture("scroll", Shown());
  bar.SetValue(1);
  EXPECT_EQ(list->LocalPosition().y, 700);
  Input::Press(At(150, 145));
  Step();
  // The press is 5 units below the upper end of the track, which is the start for a bar that runs
  // from top to bottom.
  EXPECT_EQ(list->LocalPosition().y, 0);
}

TEST_F(TouchTest, ASliderFollowsTheFingerInSteps) {
  Sprite& track = AddSprite(main, "frame", {}, 200, 20);
  Sprite& fill = AddSprite(&track.Owner(), "green", {}, 200, 20);
  track.Owner().Add<BoxCollider>();
  track.ResizeCollider();
  Slider& slider = track.Owner().Add<Slider>();
  slider.foreground = &fill;
  slider.background = &track;
  slider.thumb = &AddSprite(&track.Owner(), "red", {}, 20, 30).Owner();
  int changes = 0;
  slider.changed.Add([&] { ++changes; });

  Input::Press(At(-50, 0));
  Step();
  // The track spans -100 to 100, and -50 is a quarter of the way.
  EXPECT_FLOAT_EQ(slider.Value(), 0.25f);
  EXPECT_EQ(slider.thumb->WorldPosition().x, -50);
  EXPECT_EQ(fill.DrawnPart(), (Rect{0, 0, 0.25f, 1}));
  slider.SetValue(0.25f);
  // Setting the value it already has reports no change.
  EXPECT_EQ(changes, 1);

  slider.numberOfSteps = 5;
  slider.SetValue(0.3f);
  // Five steps are 0, 0.25, 0.5, 0.75 and 1. 0.3 times 4 is 1.2, which rounds to 1 and so to 0.25,
  // again without a change.
  EXPECT_FLOAT_EQ(slider.Value(), 0.25f);
  EXPECT_EQ(changes, 1);
  slider.SetValue(0.375f);
  // 0.375 times 4 is 1.5, which rounds to 2.
  EXPECT_FLOAT_EQ(slider.Value(), 0.5f) << "halves go to the even neighbour";

  slider.numberOfSteps = 0;
  // The parts are left, bottom, width and height, as fractions of the sprite. A quarter that grows
  // from the right or the top therefore begins at 0.75.
  for (const auto& [direction, part] :
       {std::pair{ProgressBar::Direction::RightToLeft, Rect{0.75f, 0, 0.25f, 1}},
        std::pair{ProgressBar::Direction::BottomToTop, Rect{0, 0, 1, 0.25f}},
        std::pair{ProgressBar::Direction::TopToBottom, Rect{0, 0.75f, 1, 0.25f}}}) {
    slider.direction = direction;
    slider.ShowIn(fill, 0.25f);
    EXPECT_EQ(fill.DrawnPart(), part);
  }
}

TEST_F(TouchTest, ASpriteAnimationRunsOnUnscaledTime) {
  Clock::SetTimeScale(0);
  Sprite& sprite = AddSprite(main, "", {}, 10, 10);
  // Listed out of order and with a stranger among them: the animation has to pick by prefix and
  // sort by name.
  atlas.SetSprites({{"run_2", 40, 0, 40, 40}, {"stand", 0, 0, 40, 40}, {"run_1", 0, 0, 20, 40}});
  SpriteAnimation& animation = sprite.Owner().Add<SpriteAnimation>();
  animation.SetNamePrefix("run_");
  animation.SetFramesPerSecond(10);
  animation.loops = false;
  animation.Restart();
  EXPECT_EQ(sprite.SpriteName(), "run_1");
  EXPECT_EQ(sprite.Width(), 20);
  // 0.12 seconds pass, more than the 0.1 that one picture lasts.
  Frame::Run(0.06, 2);
  EXPECT_EQ(sprite.SpriteName(), "run_2");
  Frame::Run(0.06, 2);
  // Without loops it stops on the last picture.
  EXPECT_EQ(sprite.SpriteName(), "run_2");
  EXPECT_FALSE(animation.IsPlaying());
  // The time scale is shared and would stand still for later tests.
  Clock::SetTimeScale(1);
}

}  // namespace
}  // namespace engine
