#pragma once

#include <array>

#include "engine/system/Files.h"

namespace engine {

enum class MovieControls { Full = 0, Minimal = 1, CancelOnInput = 2, Hidden = 3 };
enum class MovieScaling { None = 0, AspectFit = 1, AspectFill = 2, Fill = 3 };

struct Movie {
  Path file;
  std::array<float, 3> background = {0, 0, 0};  // red, green, blue from 0 to 1
  MovieControls controls = MovieControls::CancelOnInput;
  MovieScaling scaling = MovieScaling::AspectFit;
};

// Covers the screen until the movie has ended or the player has cancelled it.
class MoviePlayer {
 public:
  virtual ~MoviePlayer() = default;

  virtual void Play(const Movie&) {}
  virtual bool IsPlaying() { return false; }
};

}  // namespace engine
