/*
 * Makes clips from ready samples, WAV files or Ogg Vorbis files. FromFile picks the way by the
 * first four bytes: Ogg data goes to FromOgg, which decodes short sounds at once and keeps long
 * ones encoded, while SDL loads the rest and ToFloats converts them. All ways end in the
 * constructor, which checks the numbers.
 */
#include "engine/audio/AudioClip.h"

#include <algorithm>
#include <cstring>
#include <utility>

#include <SDL.h>

#include "engine/audio/OggReader.h"
#include "engine/system/Error.h"

namespace engine {
namespace {

constexpr int kMostChannels = 8;
constexpr int kMostFramesDecodedAtOnce = 100'000;

struct FreeWav {
  void operator()(Uint8* bytes) const { SDL_FreeWAV(bytes); }
};

// Only the sample format changes; channels and rate stay the same on both sides. The flush ends
// the input, so that the available size covers everything.
std::vector<float> ToFloats(const SDL_AudioSpec& spec, const Uint8* bytes, Uint32 size) {
  const std::unique_ptr<SDL_AudioStream, void (*)(SDL_AudioStream*)> converter(
      SDL_NewAudioStream(spec.format, spec.channels, spec.freq, AUDIO_F32SYS, spec.channels,
                         spec.freq),
      SDL_FreeAudioStream);
  if (!converter || SDL_AudioStreamPut(converter.get(), bytes, static_cast<int>(size)) != 0 ||
      SDL_AudioStreamFlush(converter.get()) != 0) {
    throw Error("The sound cannot be converted");
  }
  const int available = SDL_AudioStreamAvailable(converter.get());
  std::vector<float> samples(static_cast<size_t>(available) / sizeof(float));
  SDL_AudioStreamGet(converter.get(), samples.data(), available);
  return samples;
}

}  // namespace

AudioClip::AudioClip(std::string clipName, std::vector<float> samples, int channels, int rate)
    : name(std::move(clipName)), samples_(std::move(samples)), channels_(channels), rate_(rate) {
  // The size limit lets the count fit an int. Each frame must be whole: 7 samples in 2 channels
  // are refused, while none at all pass.
  if (channels < 1 || channels > kMostChannels || rate < 1 || samples_.size() > INT32_MAX ||
      samples_.size() % static_cast<size_t>(channels) != 0) {
    throw Error("These samples make no sound");
  }
  frameCount_ = static_cast<int>(samples_.size()) / channels;
}

std::shared_ptr<AudioClip> AudioClip::FromOgg(std::string_view bytes) {
  if (!OggReader::IsSafe(bytes)) throw Error("The sound file is damaged");
  OggReader reader(bytes);
  const int channels = std::min(reader.Channels(), 2);
  // Starts without samples, which the constructor accepts with a frame count of 0; the reader's
  // count replaces it below.
  auto clip = std::make_shared<AudioClip>("", std::vector<float>(), channels, reader.Rate());
  clip->frameCount_ = reader.FrameCount();
  if (clip->frameCount_ > kMostFramesDecodedAtOnce) {
    // A copy, since the view's bytes belong to the caller. Samples stay empty, so users of a clip
    // must look at both. Exactly 100000 frames are still decoded.
    clip->encoded_ = bytes;
    return clip;
  }
  for (int i = 0; i < clip->frameCount_; ++i) {
    const OggReader::Frame frame = reader.At(size_t(i));
    clip->samples_.push_back(frame[0]);
    if (channels == 2) clip->samples_.push_back(frame[1]);
  }
  return clip;
}

std::shared_ptr<AudioClip> AudioClip::FromFile(std::string_view file) {
  if (file.starts_with("OggS")) return FromOgg(file);
  SDL_AudioSpec spec{};
  Uint8* bytes = nullptr;
  Uint32 size = 0;
  SDL_RWops* reader = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
  // The 1 makes SDL close the reader, even when loading fails.
  if (!reader || !SDL_LoadWAV_RW(reader, 1, &spec, &bytes, &size)) {
    throw Error("The sound file cannot be read");
  }
  // Frees SDL's buffer even if the conversion throws.
  const std::unique_ptr<Uint8, FreeWav> owner(bytes);
  return std::make_shared<AudioClip>("", ToFloats(spec, bytes, size), spec.channels, spec.freq);
}

}  // namespace engine
