#pragma once

// What is heard. Without a device everything runs as usual, only unheard: sounds then last as long
// as they would, counted in unscaled frame time.

#include <memory>

namespace engine {

class AudioClip;

class Audio {
 public:
  // The device of this machine; false when there is none. Only the program with a window asks for
  // it.
  static bool Open();
  static void Close();

  // For short sounds that nobody has to stop.
  static void PlayOnce(std::shared_ptr<AudioClip> clip, float volume = 1, float pitch = 1);

  // Once per frame: what the device does not do by itself. Sounds stand while the program is
  // paused.
  static void Update();
};

}  // namespace engine
