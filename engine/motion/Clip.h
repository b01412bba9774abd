#pragma once

// A clip is a short animation of an object and those below it, written as a text: where things are
// at which second, and what is called when.
//
//   length: 2.5                    without it, the clip ends with its last line
//   repeat: yes
//   events
//     0.5 PlaySound 2              an operation of the animated object's components
//     2.5 FinishEvent
//   position                       of the animated object itself; also rotation, scale, active
//     0   0 0
//     0.5 0 80 EaseOut             how it comes here: a word of Curve; Linear when there is none
//   object Panel/Sprite(Ball)      an object below it
//     Sprite.colour                a field of a component
//       0   FFFFFF00
//       0.3 FFFFFF
//
// Numbers, vectors and colours run from one key to the next, all other values jump.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/motion/KeyFrames.h"
#include "engine/object/ClassInfo.h"

namespace engine {

class Clip {
 public:
  struct Event {
    float time;
    std::string operation;
    Value argument;
  };

  enum class Target { Position, Rotation, Scale, Active, Field };
  struct Track {
    std::string object;  // a path below the animated object; empty for itself
    Target target;
    const ClassInfo* componentClass = nullptr;  // of a field
    const Field* field = nullptr;
    int numbers = 0;  // how many of them run; 0 for a track that jumps
    KeyFrames frames;
  };

  std::string name;
  float length = 0;
  bool repeat = false;
  std::vector<Event> events;  // in their order
  std::vector<Track> tracks;

  // Throws TextError with all that is wrong, each with `name` and line.
  static std::shared_ptr<const Clip> Read(std::string_view text, std::string name);
};

}  // namespace engine
