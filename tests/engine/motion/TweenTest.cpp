/*
 * Checks tweens, which are components that move one value of their object over time, and the
 * players, clips and waits that must agree with them. AddTween gives a move along x from 0 to 100
 * that starts on its own, so the position reads as percent of the way, and ends counts the calls
 * of finished. Time passes only through Frame::Run, whose second argument is the number of frames.
 */
#include <gtest/gtest.h>

#include "engine/frame/Frame.h"
#include "engine/frame/Schedule.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Tween.h"
#include "engine/motion/TweenPlayer.h"
#include "engine/motion/Tweens.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Widget.h"

using namespace engine;

namespace {

class TweenTest : public testing::Test {
 protected:
  void SetUp() override { Clock::Reset(); }
  // The clock is reset here as well because a test may leave the time scale at 0.
  void TearDown() override {
    Scenes::Clear();
    Clock::Reset();
  }

  PositionTween& AddTween(float duration) {
    auto& tween = object->Add<PositionTween>();
    tween.to = {100, 0, 0};
    tween.duration = duration;
    tween.finished.Add([this] { ++ends; });
    return tween;
  }
  float X() const { return object->LocalPosition().x; }

  SceneObject* object = SceneObject::Create("Panel");
  int ends = 0;
};

TEST_F(TweenTest, ReportsItsEndOncePerPlay) {
  PositionTween& tween = AddTween(1);
  Frame::Run(0.25, 2);
  EXPECT_EQ(X(), 50);
  // Turns round where it is, from 50 to 25 and 0. The spare frames after it has arrived report
  // nothing more.
  tween.PlayBackward();
  Frame::Run(0.25);
  EXPECT_EQ(X(), 25);
  Frame::Run(0.25, 3);
  EXPECT_EQ(X(), 0);
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(tween.IsEnabled());
  // The tween is at its start already, yet this is a new play and reports an end again.
  tween.PlayBackward();
  Frame::Run(0.25, 2);
  EXPECT_EQ(ends, 2);

  // Opened and closed within one frame.
  tween.PlayForward();
  // Two calls before a frame count as one play, so one end is reported.
  tween.PlayBackward();
  Frame::Run(0.25, 2);
  EXPECT_EQ(ends, 3);

  // Shown for the second time: the end state comes back.
  tween.Finish();
  // Moves the object away behind the tween's back. Playing forward must write 100 again although
  // no way is left to go.
  object->SetLocalPosition({});
  tween.PlayForward();
  Frame::Run(0.25);
  EXPECT_EQ(X(), 100);
  EXPECT_EQ(ends, 4);
}

// Keeps the pointer while it waits, so the int must live until it is written; the caller's loop
// runs that long.
Routine CountFrames(float seconds, int* end) {
  co_await Seconds(seconds);
  *end = Clock::FrameCount();
}

TEST_F(TweenTest, EndsBeforeAWaitAndWithAClipOfTheSameTimeAtEveryTimeScale) {
  PositionTween& tween = AddTween(1);
  ClipPlayer& player = object->Add<ClipPlayer>();
  player.clips = {Clip::Read("length: 1\n", "Clip")};
  int tweenEnd = 0;
  tween.finished.Set([&] { tweenEnd = Clock::FrameCount(); });
  for (float scale : {0.5f, 1.0f, 3.0f}) {
    for (double step : {1 / 60.0, 0.1, 0.25}) {
      Clock::SetTimeScale(scale);
      int waitEnd = 0, clipEnd = 0;
      tween.Restart();
      player.Play("Clip");
      Schedule::StartForProcess(CountFrames(1, &waitEnd));
      // A tween that ends later than the wait leaves this at 0 and fails the first check; the
      // second lets it end at most one frame earlier.
      tweenEnd = 0;
      while (!waitEnd) {
        Frame::Run(step);
        if (!clipEnd && !player.IsPlaying()) clipEnd = Clock::FrameCount();
      }
      EXPECT_GT(tweenEnd, 0);
      EXPECT_LE(waitEnd - tweenEnd, 1) << scale << " " << step;
      EXPECT_LE(waitEnd - clipEnd, 1) << scale << " " << step;
    }
  }
  Clock::SetTimeScale(0);
  tween.Restart();
  player.Play("Clip");
  // At scale 0 frames add no time, so both stay at their start and neither ends.
  Frame::Run(0.25, 20);
  EXPECT_EQ(X(), 0);
  EXPECT_TRUE(player.IsPlaying());
}

TEST_F(TweenTest, StandsStillWhileHiddenAndStartsWhenShown) {
  PositionTween& tween = AddTween(1);
  Frame::Run(0.25);
  object->SetActive(false);
  Frame::Run(0.25, 9);
  object->SetActive(true);
  Frame::Run(0.25);
  // The nine hidden frames do not count: 0.25 before and 0.25 after give 50.
  EXPECT_EQ(X(), 50);

  // Jumps to the end without calling finished, as ends is still 0 below.
  tween.Finish();
  object->SetActive(false);
  tween.delay = 0.5f;
  tween.Restart();
  Frame::Run(0.25, 9);
  object->SetActive(true);
  Frame::Run(0.25, 2);
  // The delay of 0.5 passes only while the object is shown, so these two frames use it up.
  EXPECT_EQ(X(), 0);
  Frame::Run(0.25);
  EXPECT_EQ(X(), 25);
  EXPECT_EQ(ends, 0);
}

TEST_F(TweenTest, BeginReplacesARunningTweenFromThePresentValue) {
  PositionTween& tween = AddTween(1);
  tween.style = Tween::Style::BackAndForth;
  Frame::Run(0.25, 5);
  // After 1.25 seconds of a way that takes 1, it is coming back.
  EXPECT_EQ(X(), 75);
  // The running tween is used again and begins at the present 75, so a quarter of the way to 175
  // is 100.
  EXPECT_EQ(&Tween::Begin<PositionTween>(*object, 1, {175, 0, 0}), &tween);
  Frame::Run(0.25);
  EXPECT_EQ(X(), 100);
  // Duration 0 sets the value at once, with no frame needed.
  Tween::Begin<PositionTween>(*object, 0, {5, 0, 0});
  EXPECT_EQ(X(), 5);
  EXPECT_FALSE(tween.IsEnabled());
  EXPECT_EQ(object->Components().size(), 1u);
}

TEST_F(TweenTest, TheStartStateShowsInTheFirstPicture) {
  float drawn = 0;
  Schedule::Call(*object, 0, [&] {
    // The start value is set after the tween was added, and the drawing step of this same frame
    // must show it already.
    AddTween(1).from = {30, 0, 0};
    Frame::Add(Frame::Step::Drawing, [&] { drawn = X(); });
  });
  Frame::Run(0.25);
  // The service refers to the local variable drawn, so it must be gone before the test returns.
  Frame::RemoveServices();
  EXPECT_EQ(drawn, 30);
}

TEST_F(TweenTest, AHandlerMayRestartTheTweenOrDestroyTheObject) {
  PositionTween& tween = AddTween(0.5f);
  Ref<SceneObject> handle = object;
  // Set replaces the counting handler of AddTween; with both, ends would go up twice per play.
  tween.finished.Set([&] {
    // Returning at once matters: the tween goes with its object, so Restart must not be reached.
    if (++ends == 2) return object->DestroyNow();
    tween.Restart();
  });
  Frame::Run(0.25, 3);
  // Restarted at 0.5, the tween has gone 0.25 of its 0.5 seconds by the third frame.
  EXPECT_EQ(X(), 50);
  Frame::Run(0.25);
  EXPECT_FALSE(handle);
  EXPECT_EQ(ends, 2);
}

TEST_F(TweenTest, EachKindActsOnItsOwnValue) {
  auto& widget = object->Add<Widget>();
  widget.leftAnchor.to = AnchorSide::To::Parent;
  object->SetLocalPosition({10, 0, 0});
  Tween::Begin<PositionTween>(*object, 0, {15, 5, 0});
  // The widget is anchored, so the move from 10 to 15 also shifts the anchor's offset by 5.
  EXPECT_EQ(widget.leftAnchor.offset, 5);
  EXPECT_EQ(X(), 15);

  // A tween that was given no values leaves the object at 15 and does not pull it to 0.
  object->Add<PositionTween>();
  Frame::Run(0.25);
  EXPECT_EQ(X(), 15);

  widget.SetColour({0, 0, 0, 0});
  // The alpha of 0 given here has no effect: alpha is left to AlphaTween, which is at 0.5 half
  // way.
  Tween::Begin<ColourTween>(*object, 1, {1, 1, 0, 0});
  Tween::Begin<AlphaTween>(*object, 1, 1);
  Tween::Begin<ScaleTween>(*object, 1, {3, 1, 1});
  Tween::Begin<RotationTween>(*object, 1, {0, 0, 180});
  Frame::Run(0.25, 2);
  EXPECT_EQ(widget.GetColour(), (Colour{0.5, 0.5, 0, 0.5}));
  EXPECT_EQ(object->LocalScale().x, 2);
  EXPECT_NEAR(object->LocalRotation().EulerAngles().z, 90, 1e-3);
}

TEST_F(TweenTest, APlayerRunsAGroupAndTellsTheEndOfTheLast) {
  SceneObject* child = SceneObject::Create("Child", object);
  AddTween(0.5f).group = 2;
  // Belongs to another group and takes longer than the frames below, so a player that waited for
  // it would fail the test.
  AddTween(2).group = 1;
  auto& longest = child->Add<ScaleTween>();
  longest.group = 2;
  auto& player = object->Add<TweenPlayer>();
  player.group = 2;
  player.includeChildren = true;
  player.restartOnPlay = true;
  bool over = false;
  player.finished.Add([&] { over = true; });
  Frame::Run(0.25);
  // Starting anew drops the 0.25 already gone, so three frames are not enough for the child's
  // tween and five are.
  player.PlayForward();
  Frame::Run(0.25, 3);
  EXPECT_FALSE(over);
  Frame::Run(0.25, 2);
  EXPECT_TRUE(over);
  EXPECT_FALSE(player.IsEnabled());
}

TEST(CurveTest, AllBeginAndEndExactly) {
  // Besides the exact ends, points 0.0001 inside them must lie within 0.002 of the end value, so
  // that no curve jumps there.
  for (Curve curve : {Curve::Linear, Curve::EaseIn, Curve::EaseOut, Curve::EaseInOut,
                      Curve::Overshoot, Curve::Bounce}) {
    EXPECT_EQ(Bend(curve, 0), 0);
    EXPECT_NEAR(Bend(curve, 1e-4f), 0, 2e-3);
    EXPECT_NEAR(Bend(curve, 0.9999f), 1, 2e-3);
    EXPECT_EQ(Bend(curve, 1), 1);
  }
}

}  // namespace
