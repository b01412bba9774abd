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
  std::array<float, 2> dying{};
  bool isHeld = false;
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
  LetDieAway();
  std::erase(TheMixer().voices, this);
}

// A wave that breaks off clicks. What it has reached sinks to silence instead, in a few thousandths
// of a second.
void Voice::LetDieAway(float part) {
  for (const size_t side : {0, 1}) {
    if (!TheMixer().isHeld) TheMixer().dying[side] += last_[side] * part;
    last_[side] -= last_[side] * part;
  }
}

void Voice::SetClip(std::shared_ptr<AudioClip> clip) {
  auto reader =
      clip && !clip->Encoded().empty() ? std::make_unique<OggReader>(clip->Encoded()) : nullptr;
  // The old clip is freed after the lock, and never on the mixer's thread.
  const std::lock_guard lock(TheMixer().mutex);
  LetDieAway();
  clip_.swap(clip);
  reader_.swap(reader);
  playing_ = false;
}

void Voice::Play() {
  const std::lock_guard lock(TheMixer().mutex);
  LetDieAway();
  position_ = 0;
  playing_ = clip_ && clip_->FrameCount() > 0;
}

void Voice::Stop() {
  const std::lock_guard lock(TheMixer().mutex);
  LetDieAway();
  playing_ = false;
}

bool Voice::IsPlaying() const {
  const std::lock_guard lock(TheMixer().mutex);
  return playing_;
}

void Voice::SetVolume(float volume) {
  const std::lock_guard lock(TheMixer().mutex);
  volume = std::clamp(volume, 0.0f, 1.0f);
  if (volume_ > 0) LetDieAway(1 - volume / volume_);
  volume_ = volume;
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
  if (mute) LetDieAway();
  mute_ = mute;
}

void Voice::Hold(bool hold) {
  const std::lock_guard lock(TheMixer().mutex);
  if (std::exchange(TheMixer().isHeld, hold) == hold) return;
  for (const Voice* voice : TheMixer().voices) {
    // Each wave sinks from where it has come to, and later rises to there.
    for (const size_t side : {0, 1}) {
      TheMixer().dying[side] += hold ? voice->last_[side] : -voice->last_[side];
    }
  }
}

void Voice::Mix(std::span<float> stereo, int rate) {
  const float kept = std::exp(-300.0f / static_cast<float>(rate));
  {
    const std::lock_guard lock(TheMixer().mutex);
    auto& dying = TheMixer().dying;
    for (size_t i = 0; i < stereo.size(); ++i) {
      stereo[i] = dying[i % 2];
      dying[i % 2] *= kept;
    }
    for (float& rest : dying) rest = std::abs(rest) < 1e-5f ? 0 : rest;
    for (Voice* voice : TheMixer().voices) {
      if (voice->playing_ && !TheMixer().isHeld) voice->AddTo(stereo, rate);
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
    for (const size_t side : {0, 1}) {
      last_[side] = volume * (here[side] + (next[side] - here[side]) * part);
      stereo[i + side] += last_[side];
    }
    MoveOn(step);
  }
  if (!playing_) last_ = {};  // it has come to its own end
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
