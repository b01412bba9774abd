#pragma once

// An animated figure: parts that each show a picture of an atlas, and animations that move them. A
// text on a frame tells the game that something happens there.
//
//   part Body                      later parts lie over earlier ones
//     sprite: body
//     position: 0 40
//     part Arm                     moves with the body
//       sprite: arm
//   animation attack
//     length: 1.2                  without it, the animation ends with its last line
//     texts
//       0.4 PlaySE=hit
//     Arm.rotation                 also position, scale, alpha and sprite
//       0   0
//       0.4 -60 EaseIn

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/motion/KeyFrames.h"

namespace engine {

class Figure {
 public:
  struct Part {
    std::string name;
    int above = -1;  // the part that it moves with
    std::string sprite;
    Vector2 position;
    float rotation = 0;  // degrees
    Vector2 scale{1, 1};
    float alpha = 1;
  };

  struct Text {
    float time;
    std::string text;
  };

  enum class Target { Position, Rotation, Scale, Alpha, Sprite };
  struct Track {
    int part;
    Target target;
    KeyFrames frames;
  };

  struct Animation {
    std::string name;
    float length = 0;
    std::vector<Text> texts;  // in their order
    std::vector<Track> tracks;
  };

  std::vector<Part> parts;
  std::vector<Animation> animations;

  // By name; -1 when there is none.
  int FindAnimation(std::string_view name) const;
  // The parts as the animation has them at a time.
  std::vector<Part> At(const Animation& animation, float time) const;

  // Throws TextError with all that is wrong, each with `name` and line.
  static std::shared_ptr<const Figure> Read(std::string_view text, const std::string& name);
};

}  // namespace engine
