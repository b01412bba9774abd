#pragma once

#include <string>
#include <vector>

#include "engine/object/SceneObject.h"

namespace engine {

class Sprite;

// Shows the pictures of the sprite's atlas whose names begin with a prefix, one after the other in
// the order of their names. It runs on unscaled time.
class SpriteAnimation : public Component {
 public:
  bool loops = true;
  bool takesPictureSize = true;

  int FramesPerSecond() const { return framesPerSecond_; }
  void SetFramesPerSecond(int frames) { framesPerSecond_ = frames; }
  const std::string& NamePrefix() const { return namePrefix_; }
  void SetNamePrefix(const std::string& prefix);
  int FrameCount() const { return static_cast<int>(names_.size()); }
  bool IsPlaying() const { return isPlaying_; }

  void Play() { isPlaying_ = true; }
  void Stop() { isPlaying_ = false; }
  void Restart();  // from the first picture
  // After another atlas or a change to it.
  void RebuildNames();

  void OnStart() override { RebuildNames(); }
  void OnMotionStep() override;

  static void Register();

 private:
  void Show(size_t index);

  int framesPerSecond_ = 30;
  std::string namePrefix_;
  std::vector<std::string> names_;
  size_t index_ = 0;
  float time_ = 0;  // since the last change
  bool isPlaying_ = true;
};

}  // namespace engine
