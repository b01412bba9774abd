#include <chrono>
#include <cstdlib>
#include <thread>

#include <gtest/gtest.h>

#include "engine/audio/Audio.h"
#include "engine/audio/Voice.h"

namespace engine {
namespace {

// The library's own device without sound: its thread asks for samples as a real one does.
TEST(AudioTest, VoicesChangeWhileTheDevicePlaysThem) {
  ::setenv("SDL_AUDIODRIVER", "dummy", 1);
  ASSERT_TRUE(Audio::Open());
  Voice ends;
  ends.SetClip(std::make_shared<AudioClip>("", std::vector<float>(2000), 1, 48000));
  ends.Play();
  for (int i = 0; i < 10'000 && ends.IsPlaying(); ++i) {
    Voice voice;
    voice.SetClip(std::make_shared<AudioClip>("", std::vector<float>(10), 1, 48000));
    voice.SetLoop(true);
    voice.Play();
    voice.SetPitch(static_cast<float>(i));
    voice.SetVolume(0.5f);
    Audio::Update();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    voice.SetClip(nullptr);
  }
  EXPECT_FALSE(ends.IsPlaying());
  Audio::Close();
}

}  // namespace
}  // namespace engine
