/*
 * Opens one sound device whose callback asks Voice for mixed samples, and keeps the voices of
 * one-shot sounds until they end. Open and Close are a pair, and both may be called repeatedly.
 * Update, run once per frame, drops finished one-shots and either passes on pauses or, without a
 * device, moves the voices on by frame time.
 */
#include "engine/audio/Audio.h"

#include <utility>
#include <vector>

#include <SDL.h>

#include "engine/audio/Voice.h"
#include "engine/frame/Frame.h"
#include "engine/system/Clock.h"

namespace engine {
namespace {

constexpr int kRate = 48000;
constexpr int kFramesAtOnce = 1024;  // a fiftieth of a second

SDL_AudioDeviceID device = 0;
bool isPaused = false;
std::vector<std::unique_ptr<Voice>> once;

void Fill(void*, Uint8* bytes, int size) {
  Voice::Mix({reinterpret_cast<float*>(bytes), static_cast<size_t>(size) / sizeof(float)}, kRate);
}

}  // namespace

bool Audio::Open() {
  if (device != 0) return true;
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
  SDL_AudioSpec wanted{};
  wanted.freq = kRate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 2;
  wanted.samples = kFramesAtOnce;
  wanted.callback = &Fill;
  // The last 0 allows no change to the wanted format, so Fill may treat the bytes as floats at
  // kRate.
  device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (device == 0) {
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
  }
  isPaused = false;
  SDL_PauseAudioDevice(device, 0);
  return true;
}

void Audio::Close() {
  if (device == 0) return;
  Voice::Hold(true);
  // Two buffers: 2 * 1000 * 1024 / 48000 gives 42 milliseconds in whole numbers.
  SDL_Delay(2 * 1000 * kFramesAtOnce / kRate);  // until that is heard
  SDL_CloseAudioDevice(device);
  Voice::Hold(false);
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  device = 0;
}

void Audio::PlayOnce(std::shared_ptr<AudioClip> clip, float volume, float pitch) {
  auto voice = std::make_unique<Voice>();
  voice->SetClip(std::move(clip));
  voice->SetVolume(volume);
  voice->SetPitch(pitch);
  voice->Play();
  once.push_back(std::move(voice));
}

void Audio::Update() {
  if (device == 0) {
    // No callback runs then, so without this one-shots would never end and `once` would keep
    // growing.
    Voice::Skip(Clock::UnscaledDeltaTime());
  } else if (isPaused != Frame::IsPaused()) {
    isPaused = Frame::IsPaused();
    Voice::Hold(isPaused);
  }
  std::erase_if(once, [](const auto& voice) { return !voice->IsPlaying(); });
}

}  // namespace engine
