/*
 * Plays voices into a buffer instead of a device and checks the mixed samples by number. Hear
 * calls Voice::Mix, which moves all playing voices on, so each call continues where the last one
 * stopped. The mixer is shared by all tests, and a voice that is cut off fades out over some
 * frames; therefore the fixture first lets old sound die away. The last test has no mixing at all
 * and lets the clock carry the sounds on.
 */
#include <algorithm>
#include <functional>
#include <iterator>
#include <vector>

#include <gmock/gmock.h>

#include "engine/audio/Audio.h"
#include "engine/audio/Voice.h"
#include "engine/system/Clock.h"
#include "engine/system/Error.h"
#include "engine/system/Files.h"
#include "tests/support/SourceFolder.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::FloatEq;
using testing::Pointwise;

constexpr int kRate = 8000;

std::shared_ptr<AudioClip> Clip(std::vector<float> samples, int channels = 1, int rate = kRate) {
  return std::make_shared<AudioClip>("", std::move(samples), channels, rate);
}

// The left side, or the right one.
std::vector<float> Hear(int frames, size_t side = 0) {
  // Filled with 9, which no test expects, so that a frame left unwritten by Mix would be noticed.
  std::vector<float> stereo(static_cast<size_t>(frames) * 2, 9.0f);
  Voice::Mix(stereo, kRate);
  std::vector<float> heard;
  for (size_t i = side; i < stereo.size(); i += 2) heard.push_back(stereo[i]);
  return heard;
}

class VoiceTest : public testing::Test {
 protected:
  void SetUp() override { Hear(1000); }  // until what came before has died away
};

TEST_F(VoiceTest, DecodesLongClipsAsTheyPlayAndLoopsThem) {
  const auto read = [](const char* name) {
    return AudioClip::FromFile(Files::Read(SourceFolder() / "content/files" / name).value());
  };
  EXPECT_GT(std::ranges::max(read("cancel.ogg")->Samples()), 0.2f);
  const auto clip = read("cleared.ogg");
  // The long clip keeps no decoded samples; it is decoded from its encoded bytes while it plays.
  // The short one above has its samples at hand.
  EXPECT_TRUE(clip->Samples().empty());
  Voice voice;
  voice.SetClip(clip);
  voice.SetLoop(true);
  // The step per mixed frame is pitch times the rate of the clip over that of the mixer, which
  // makes exactly 1 here, so nothing is interpolated.
  voice.SetPitch(float(kRate) / float(clip->Rate()));  // frame by frame
  voice.Play();
  const std::vector<float> start = Hear(9000);
  EXPECT_GT(std::ranges::max(start), 0.05f);
  // 9000 frames have been heard. Skipping all but the last 100 and hearing those leads exactly to
  // the end, so the next frame heard is the first of the second round.
  Voice::Skip(double(clip->FrameCount() - 9000 - 100) / kRate);
  Hear(100);
  EXPECT_THAT(Hear(9000), Pointwise(testing::FloatNear(0.001f), start));
  EXPECT_THROW(AudioClip::FromFile(clip->Encoded().substr(0, 200)), Error);
}

TEST_F(VoiceTest, PlaysTheSamplesAtAnyPitchAndRate) {
  struct Case {
    float pitch;
    int rate;
    bool loop;
    std::vector<float> heard;
    bool playing;
  };
  // Doubling the pitch or the rate of the clip both step over every other sample. At pitch 0.5 the
  // values between are means: 0.1875 lies between 0.125 and 0.25. Pitch 3 in a loop of four visits
  // samples 0, 3, 2, 1, 0, 3, so the remainder is carried over the seam. Pitch 0 stays on the
  // first sample and never ends.
  const Case cases[] = {
      {1, kRate, false, {0.125f, 0.25f, 0.5f, 1, 0, 0}, false},
      {2, kRate, false, {0.125f, 0.5f, 0, 0, 0, 0}, false},
      {1, kRate * 2, false, {0.125f, 0.5f, 0, 0, 0, 0}, false},
      {0.5f, kRate, false, {0.125f, 0.1875f, 0.25f, 0.375f, 0.5f, 0.75f}, true},
      {1, kRate, true, {0.125f, 0.25f, 0.5f, 1, 0.125f, 0.25f}, true},
      {3, kRate, true, {0.125f, 1, 0.5f, 0.25f, 0.125f, 1}, true},
      {0, kRate, false, {0.125f, 0.125f, 0.125f, 0.125f, 0.125f, 0.125f}, true},
  };
  for (const Case& c : cases) {
    Voice voice;
    voice.SetClip(Clip({0.125f, 0.25f, 0.5f, 1}, 1, c.rate));
    voice.SetPitch(c.pitch);
    voice.SetLoop(c.loop);
    EXPECT_FALSE(voice.IsPlaying());
    voice.Play();
    EXPECT_TRUE(voice.IsPlaying());
    EXPECT_THAT(Hear(6), Pointwise(FloatEq(), c.heard)) << c.pitch << " " << c.loop;
    EXPECT_EQ(voice.IsPlaying(), c.playing) << c.pitch << " " << c.loop;
    EXPECT_TRUE(voice.Clip());
    voice.Stop();
    // Lets the fade after Stop run out, or it would add to the first values of the next case.
    Hear(1000);
  }
}

TEST_F(VoiceTest, VoicesAddUpByTheirVolumeWithinBounds) {
  Voice mono;
  Voice stereo;
  mono.SetClip(Clip(std::vector(1000, 0.25f)));
  stereo.SetClip(Clip({1, -1}, 2));
  stereo.SetLoop(true);
  stereo.SetVolume(0.25f);
  mono.Play();
  stereo.Play();
  // Left is 0.25 + 1 * 0.25; right, one frame later, is 0.25 - 1 * 0.25.
  EXPECT_THAT(Hear(1, 0), ElementsAre(0.5f));
  EXPECT_THAT(Hear(1, 1), ElementsAre(0));
  stereo.SetVolume(7);  // 1 is the most
  EXPECT_THAT(Hear(1), ElementsAre(0.5f)) << "it rises without a click";
  // The sum would be 0.25 + 1, and is cut to 1.
  EXPECT_EQ(Hear(400).back(), 1);
  mono.SetMute(true);
  EXPECT_NEAR(Hear(400, 1).back(), -1, 0.0001f);
  stereo.Stop();
  EXPECT_NEAR(Hear(400).back(), 0, 0.0001f);
  mono.SetMute(false);
  // The mono clip has 1000 frames, and 1203 were mixed since it began, most of them while it was
  // mute.
  EXPECT_FALSE(mono.IsPlaying());  // it ran on unheard
  mono.Play();
  EXPECT_THAT(Hear(1), ElementsAre(0.25f));
}

TEST_F(VoiceTest, WhatIsCutOffDoesNotClick) {
  Voice voice;
  // Each of these ends or silences the sound in its own way; Play counts too, as it jumps back to
  // the silent start of the wave.
  const std::function<void()> cuts[] = {
      [&] { voice.Stop(); }, [&] { voice.SetClip(nullptr); }, [&] { voice.SetVolume(0); },
      [&] { voice.Play(); }, [&] { voice.SetMute(true); },    [&] { Voice::Hold(true); }};
  for (const auto& cut : cuts) {
    std::vector<float> wave(1000, 0.5f);
    std::fill_n(wave.begin(), 500, 0.0f);  // it begins anew in silence
    voice.SetClip(Clip(wave));
    voice.SetVolume(1);
    voice.Play();
    // Frame 600 lies in the loud half. Its last sample is kept in front, so that the step at the
    // cut itself is also examined.
    std::vector<float> heard = {Hear(600).back()};
    cut();
    std::ranges::copy(Hear(400), std::back_inserter(heard));
    EXPECT_EQ(heard.front(), 0.5f);
    EXPECT_NEAR(heard.back(), 0, 0.0001f);
    // Finds a fall of more than 0.05 from one frame to the next, which would be heard as a click.
    const auto falls = [](float before, float after) { return before - after > 0.05f; };
    EXPECT_EQ(std::ranges::adjacent_find(heard, falls), heard.end());
    voice.SetMute(false);
    // Hold applies to all voices, so leaving it on would silence the next tests.
    Voice::Hold(false);
  }
}

TEST_F(VoiceTest, WhatWasHeldGoesOnWithoutAClick) {
  Voice voice;
  voice.SetClip(Clip(std::vector(1000, 0.5f)));
  voice.Play();
  Hear(100);
  Voice::Hold(true);
  Hear(400);
  Voice::Hold(false);
  const std::vector<float> heard = Hear(400);
  // The sound comes back by rising from silence and must have its full height within 400 frames.
  EXPECT_NEAR(heard.front(), 0, 0.01f);
  EXPECT_NEAR(heard.back(), 0.5f, 0.0001f);
}

TEST_F(VoiceTest, WithoutADeviceSoundsLastByUnscaledTime) {
  Clock::Reset();
  // With scaled time standing still, only unscaled time can bring the sounds to their end.
  Clock::SetTimeScale(0);
  Voice voice;
  Voice loop;
  for (Voice* each : {&voice, &loop}) {
    // One second of samples at pitch 2 lasts 0.5 seconds: two frames of 0.24 make 0.48, the third
    // passes the end.
    each->SetClip(Clip(std::vector<float>(kRate)));
    each->SetPitch(2);
    each->Play();
  }
  loop.SetLoop(true);
  const auto frame = [] {
    Clock::Advance(0.24);
    Audio::Update();
  };
  frame();
  frame();
  EXPECT_TRUE(voice.IsPlaying());
  frame();
  EXPECT_FALSE(voice.IsPlaying());
  EXPECT_TRUE(loop.IsPlaying());
  // Otherwise the time scale of 0 would stay for the tests that follow.
  Clock::Reset();
}

}  // namespace
}  // namespace engine
