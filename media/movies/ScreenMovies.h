#pragma once

// Plays a movie over the game's screen ("Common/MovieScreen"), which takes all touches meanwhile. A
// damaged file ends it at once, with a line in the log; so does a change of scene, without one.

#include "engine/device/MoviePlayer.h"
#include "engine/object/SceneObject.h"

namespace media {

class ScreenMovies : public engine::MoviePlayer {
 public:
  void Play(const engine::Movie& movie) override;
  bool IsPlaying() override { return bool(screen_); }

  static void Register();  // once, however often it is called

 private:
  engine::Ref<engine::SceneObject> screen_;
};

}  // namespace media
