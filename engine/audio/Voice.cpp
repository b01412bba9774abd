#include "engine/audio/Voice.h"

#include <algorithm>
#include <cmath>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/audio/OggReader.h"

namespace engine {

// The lock covers the fields of all voices. It is held while a few thousandths of a second are
// mixed, which takes far less than a frame.
struct Voice::Mixer {
  std::mutex mutex;
  std::vector<Voice*> voices;
};

// Never destroyed: the device's thread may outlive the statics.
Voice::Mixer& Voice::TheMixer() {
  static Mixer& mixer = *new Mixer;
  return mixer;
}

Voice::Voice() {
  const std::lock_guard lock(TheMixer().mutex);
  TheMixer().voices.push_back(this);
}

Voice::~Voice() {
  const std::lock_guard lock(TheMixer().mutex);
  std::erase(TheMixer().voices, this);
}

void Voice::SetClip(std::shared_ptr<AudioClip> clip) {
  auto reader =
      clip && !clip->Encoded().empty() ? std::make_unique<OggReader>(clip->Encoded()) : nullptr;
  // The old clip is freed after the lock, and never on the mixer's thread.
  const std::lock_guard lock(TheMixer().mutex);
  clip_.swap(clip);
  reader_.swap(reader);
  playing_ = false;
}

void Voice::Play() {
  const std::lock_guard lock(TheMixer().mutex);
  position_ = 0;
  playing_ = clip_ && clip_->FrameCount() > 0;
}

void Voice::Stop() {
  const std::lock_guard lock(TheMixer().mutex);
  playing_ = false;
}

bool Voice::IsPlaying() const {
  const std::lock_guard lock(TheMixer().mutex);
  return playing_;
}

void Voice::SetVolume(float volume) {
  const std::lock_guard lock(TheMixer().mutex);
  volume_ = std::clamp(volume, 0.0f, 1.0f);
}

void Voice::SetPitch(float pitch) {
  const std::lock_guard lock(TheMixer().mutex);
  pitch_ = std::max(pitch, 0.0f);
}

void Voice::SetLoop(bool loop) {
  const std::lock_guard lock(TheMixer().mutex);
  loop_ = loop;
}

void Voice::SetMute(bool mute) {
  const std::lock_guard lock(TheMixer().mutex);
  mute_ = mute;
}

void Voice::Mix(std::span<float> stereo, int rate) {
  std::fill(stereo.begin(), stereo.end(), 0.0f);
  {
    const std::lock_guard lock(TheMixer().mutex);
    for (Voice* voice : TheMixer().voices) {
      if (voice->playing_) voice->AddTo(stereo, rate);
    }
  }
  for (float& sample : stereo) sample = std::clamp(sample, -1.0f, 1.0f);
}

void Voice::Skip(double seconds) {
  const std::lock_guard lock(TheMixer().mutex);
  for (Voice* voice : TheMixer().voices) {
    if (voice->playing_) voice->MoveOn(seconds * voice->pitch_ * voice->clip_->Rate());
  }
}

std::array<float, 2> Voice::FrameAt(size_t frame) {
  if (reader_) return reader_->At(frame);
  const size_t channels = static_cast<size_t>(clip_->Channels());
  const float* samples = &clip_->Samples()[frame * channels];
  return {samples[0], samples[channels > 1]};
}

void Voice::AddTo(std::span<float> stereo, int rate) {
  const size_t count = static_cast<size_t>(clip_->FrameCount());
  const double step = static_cast<double>(pitch_) * clip_->Rate() / rate;
  const float volume = mute_ ? 0 : volume_;

  for (size_t i = 0; i + 1 < stereo.size() && playing_; i += 2) {
    const size_t at = static_cast<size_t>(position_);
    const float part = static_cast<float>(position_ - static_cast<double>(at));
    // Between the last frame and what follows it: the first one again, or silence.
    const auto here = FrameAt(at);
    const auto next = at + 1 < count || loop_ ? FrameAt((at + 1) % count) : std::array<float, 2>();
    for (const size_t side : {0, 1})
      stereo[i + side] += volume * (here[side] + (next[side] - here[side]) * part);
    MoveOn(step);
  }
}

void Voice::MoveOn(double frames) {
  const double count = clip_->FrameCount();
  position_ += frames;
  if (position_ < count) return;
  if (loop_) {
    position_ = std::fmod(position_, count);
  } else {
    playing_ = false;
  }
}

}  // namespace engine
