#pragma once

// What a player would notice as wrong on a screen, for tests and tools:
//
//   EXPECT_THAT(ScreenFaults::OfScene(), IsEmpty());
//
// One line for each text that is cut or has shrunk too far to be read, each Japanese one with a
// line that begins with "。" and the like, each sprite that its atlas lacks and, if asked for, each
// Japanese text of a layout that has no translation.

#include <string>
#include <vector>

namespace engine {

class SceneObject;

struct ScreenFaults {
  bool includesHidden = false;
  bool needsTranslation = false;

  std::vector<std::string> Of(SceneObject& object) const;  // and all below it
  static std::vector<std::string> OfScene(bool needsTranslation = false);
};

}  // namespace engine
