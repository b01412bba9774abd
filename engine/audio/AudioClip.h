#pragma once

// A sound in memory: samples from -1 to 1, channel by channel within each frame of time, or a long
// Ogg Vorbis file that is decoded as it plays. It does not change once it is made, so the mixer's
// thread may read it while others do.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class AudioClip {
 public:
  // Throws Error when the numbers make no sound.
  AudioClip(std::string name, std::vector<float> samples, int channels, int rate);

  // The bytes of an Ogg Vorbis file, or of a WAV file of any usual kind. Throws Error for anything
  // else.
  static std::shared_ptr<AudioClip> FromFile(std::string_view bytes);

  int Channels() const { return channels_; }
  int Rate() const { return rate_; }  // frames per second
  int FrameCount() const { return frameCount_; }
  float Length() const { return static_cast<float>(FrameCount()) / static_cast<float>(rate_); }
  const std::vector<float>& Samples() const { return samples_; }
  const std::string& Encoded() const { return encoded_; }  // of a long one, in place of samples

  std::string name;  // for whoever keeps clips; the mixer never looks at it

 private:
  static std::shared_ptr<AudioClip> FromOgg(std::string_view bytes);

  std::string encoded_;
  std::vector<float> samples_;
  int channels_;
  int rate_;
  int frameCount_ = 0;
};

}  // namespace engine
