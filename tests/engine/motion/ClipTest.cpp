/*
 * Checks clips, which are texts of timed tracks and events, as a ClipPlayer shows them on an
 * object and its child. Tracks can name registered fields and events name registered operations,
 * so Actor is registered before a clip is read. The tests start a clip, move time on with
 * Frame::Run and compare values and the log of calls.
 */
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/frame/Frame.h"
#include "engine/frame/Schedule.h"
#include "engine/layout/Outline.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Motion.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "tests/support/Expect.h"

using namespace engine;

namespace {

class Actor : public Component {
 public:
  float alpha = 1;
  Colour colour;
  std::string word;
  std::string heard;

  void Sing(int number) { heard += "sing" + std::to_string(number) + " "; }
  void Finish() { heard += "finish "; }
};

bool RegisterStage() {
  RegisterEngine();
  Registry::Class<Actor, Component>("Stage.Actor")
      .Fields<&Actor::alpha, &Actor::colour, &Actor::word>()
      .Operations<&Actor::Sing, &Actor::Finish>();
  return true;
}
const bool registered = RegisterStage();

// Numbers and colours blend between their times, while words and yes or no change when their time
// comes. No length is given, so the last time, 1, sets it.
constexpr const char* kSong = R"(
events
  0 Sing 1
  0.4 Sing 2
  1 Finish
position
  0 0 0
  1 100 0
Stage.Actor.alpha
  0 0
  1 1 EaseIn
object Child
  active
    0 no
    0.5 yes
  Stage.Actor.colour
    0 000000
    1 FFFFFF
  Stage.Actor.word
    0 slow
    0.5 quick
)";

class ClipTest : public testing::Test {
 protected:
  void SetUp() override {
    Clock::Reset();
    object = SceneObject::Create("Object");
    actor = &object->Add<Actor>();
    child = SceneObject::Create("Child", object);
    child->Add<Actor>();
    player = &object->Add<ClipPlayer>();
    player->clips = {song, loop};
  }
  void TearDown() override {
    Scenes::Clear();
    Clock::Reset();
  }
  // Empties the log as it returns it, so a check sees just the calls made since the one before.
  std::string Take() { return std::exchange(actor->heard, {}); }

  // Played as "Song", the part after the slash.
  std::shared_ptr<const Clip> song = Clip::Read(kSong, "Clips/Song");
  std::shared_ptr<const Clip> loop =
      Clip::Read("length: 0.5\nrepeat: yes\nevents\n  0 Sing 0\n  0.3 Sing 3\n", "Loop");
  SceneObject* object;
  SceneObject* child;
  Actor* actor;
  ClipPlayer* player;
};

TEST_F(ClipTest, ShowsWhatItsTracksHave) {
  player->Play("Song");
  EXPECT_TRUE(player->IsPlaying());
  Frame::Run(0.25);
  EXPECT_EQ(object->LocalPosition().x, 25);
  // EaseIn at a quarter of the way: 0.25 * 0.25 = 0.0625.
  EXPECT_EQ(actor->alpha, 0.0625f);
  EXPECT_FALSE(child->IsActive());
  Frame::Run(0.25);
  EXPECT_TRUE(child->IsActive());
  EXPECT_EQ(child->Get<Actor>()->colour, (Colour{0.5, 0.5, 0.5, 1}));
  EXPECT_EQ(child->Get<Actor>()->word, "quick");
  Frame::Run(0.25, 2);
  EXPECT_FALSE(player->IsPlaying());
  // The last frame shows the end itself, so the 1 is exact.
  EXPECT_EQ(actor->alpha, 1);
}

TEST_F(ClipTest, ShowsItsStartInTheFrameThatStartsIt) {
  Frame::Run(0.1);
  object->SetLocalPosition({70, 0, 0});
  Schedule::Call(*object, 0, [&] { player->Play("Song"); });  // after the motion step
  Frame::Run(0.1);
  // The 70 set before proves that this 0 comes from the clip. Its time does not advance yet, and
  // the event at 0 waits for the next frame.
  EXPECT_EQ(object->LocalPosition().x, 0);
  EXPECT_EQ(Take(), "");
  Frame::Run(0.1);
  EXPECT_EQ(Take(), "sing1 ");
}

TEST_F(ClipTest, MakesTheSameCallsAtEveryFrameRate) {
  for (double step : {1 / 60.0, 0.3}) {
    for (float scale : {1.0f, 3.0f}) {
      Clock::SetTimeScale(scale);
      auto& tween = Tween::Begin<ScaleTween>(*object, 1, {});
      // A frame may pass several events: 0.3 at scale 3 moves 0.9, so the first frame calls those
      // at 0 and 0.4 and the second the one at 1.
      player->Play("Song");
      while (player->IsPlaying()) Frame::Run(step);
      // A tween as long as the clip has to be over by the frame in which the clip ends.
      EXPECT_FALSE(tween.IsPlaying());
      EXPECT_EQ(Take(), "sing1 sing2 finish ");
    }
  }
  Clock::SetTimeScale(1);
  player->Play("Loop");
  Frame::Run(0.3, 4);  // to 1.2
  // With a length of 0.5, Sing 0 comes at 0, 0.5 and 1, and Sing 3 at 0.3 and 0.8; its next time,
  // 1.3, lies beyond 1.2.
  EXPECT_EQ(Take(), "sing0 sing3 sing0 sing3 sing0 ");
  // An unknown name stops the clip that was running.
  player->Play("Missing");
  EXPECT_FALSE(player->IsPlaying());
}

TEST_F(ClipTest, PlaysBackwardsFromWhereItIsPut) {
  player->Seek("Song", player->Length("Song"));
  // Speed -2 goes back 0.5 in a frame of 0.25, from the end at 1 to 0.5.
  player->SetSpeed("Song", -2);
  player->Play("Song");
  Frame::Run(0.25);
  EXPECT_EQ(object->LocalPosition().x, 50);
  // Without a name, the speed is set for the clip that is playing.
  player->SetSpeed(-1);
  Frame::Run(0.25);
  EXPECT_EQ(object->LocalPosition().x, 25);
  Frame::Run(0.25);
  EXPECT_FALSE(player->IsPlaying());
  // Going backwards calls the events in reverse, beginning with the one at the very end.
  EXPECT_EQ(Take(), "finish sing2 sing1 ");

  // At its start already: it shows the start and is over.
  object->SetLocalPosition({70, 0, 0});
  player->Play("Song");
  Frame::Run(0.01);
  EXPECT_FALSE(player->IsPlaying());
  EXPECT_EQ(object->LocalPosition().x, 0);
}

TEST_F(ClipTest, StartsTheDefaultClipWheneverItsObjectIsShown) {
  player->defaultClip = song;
  object->SetActive(false);
  object->SetActive(true);
  EXPECT_TRUE(player->IsPlaying());
  Frame::Run(0.25, 2);
  object->SetActive(false);
  Frame::Run(0.25, 9);
  object->SetActive(true);
  Frame::Run(0.25);
  // Showing the object starts the default clip anew: 0.25 gives 25, where going on from 0.5 would
  // give 75.
  EXPECT_EQ(object->LocalPosition().x, 25);

  object->SetActive(false);
  player->Play("Loop");  // chosen while hidden
  object->SetActive(true);
  EXPECT_EQ(player->Length("Loop"), 0.5f);
  Take();
  Frame::Run(0.1);
  // The clip chosen while hidden wins over the default one.
  EXPECT_EQ(Take(), "sing0 ");

  player->playAutomatically = false;
  player->Play("Song");
  Frame::Run(0.25);
  object->SetActive(false);
  Frame::Run(0.25, 9);
  object->SetActive(true);
  Frame::Run(0.25);
  // Without playAutomatically the song goes on where hiding stopped it, at 0.25 + 0.25, and the
  // nine hidden frames add nothing.
  EXPECT_EQ(object->LocalPosition().x, 50);
}

TEST_F(ClipTest, AMissingReceiverIsToldAndTheNextEventComes) {
  auto clip = Clip::Read("events\n  0 Dance\n  0 Finish\n", "Dance");
  player->clips = {clip};
  player->Play("Dance");
  // Set up before the frame that raises the error. Dance is no registered operation, which gives
  // one error, and Finish at the same time is still called.
  ExpectErrors errors;
  Frame::Run(0.1);
  EXPECT_EQ(errors.Count(), 1);
  EXPECT_EQ(Take(), "finish ");
}

TEST_F(ClipTest, NamesLineAndWordOfErrors) {
  try {
    Clip::Read("colour\n  0 1\nStage.Actor.alpa\n  0 1\nposition\n  1 0\n  0 0\nevents\n  x Sing\n",
               "Bad");
    FAIL();
  } catch (const TextError& error) {
    EXPECT_STREQ(error.what(),
                 "Bad:1: unknown track \"colour\"\nBad:3: Stage.Actor has no field \"alpa\"\n"
                 "Bad:5: the times of a track go up\nBad:9: \"x\" is no number");
  }
}

}  // namespace
