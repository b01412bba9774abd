#pragma once

#include <array>
#include <memory>
#include <span>

#include "engine/audio/AudioClip.h"

namespace engine {

class OggReader;

// One thing that sounds, or is silent. Made and used on the main thread; the mixer's thread sees
// each change whole.
class Voice {
 public:
  Voice();
  ~Voice();
  Voice(const Voice&) = delete;
  Voice& operator=(const Voice&) = delete;

  // Stops; the new clip does not start by itself.
  void SetClip(std::shared_ptr<AudioClip> clip);
  const std::shared_ptr<AudioClip>& Clip() const { return clip_; }

  void Play();  // from the start
  void Stop();
  // Turns false when the clip has ended. The clip stays.
  bool IsPlaying() const;

  void SetVolume(float volume);  // 0 to 1
  // 1 is the clip's own; 2 is an octave higher, and over in half the time.
  void SetPitch(float pitch);
  void SetLoop(bool loop);
  void SetMute(bool mute);  // the clip runs on unheard
  float Volume() const { return volume_; }
  float Pitch() const { return pitch_; }
  bool Loops() const { return loop_; }
  bool IsMuted() const { return mute_; }

  // All voices together, for the audio device: overwrites `stereo`, left and right in turn.
  static void Mix(std::span<float> stereo, int rate);
  // Silence, from which all of them go on where they were.
  static void Hold(bool hold);
  // Without a device: moves all voices on as if they had been heard.
  static void Skip(double seconds);

 private:
  struct Mixer;
  static Mixer& TheMixer();

  void AddTo(std::span<float> stereo, int rate);
  void LetDieAway(float part = 1);
  std::array<float, 2> FrameAt(size_t frame);
  void MoveOn(double frames);

  std::shared_ptr<AudioClip> clip_;
  std::unique_ptr<OggReader> reader_;  // of a clip that is decoded as it plays
  std::array<float, 2> last_{};        // that it has added
  double position_ = 0;                // in frames of the clip
  bool playing_ = false;
  float volume_ = 1;
  float pitch_ = 1;
  bool loop_ = false;
  bool mute_ = false;
};

}  // namespace engine
