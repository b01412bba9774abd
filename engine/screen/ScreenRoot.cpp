/*
 * Works out how many units high the screen is for a root, and from that the pixels per unit. The
 * height either fits the shorter side or is the set height kept within its limits.
 */
#include "engine/screen/ScreenRoot.h"

#include <algorithm>

#include "engine/draw/Screen.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"

namespace engine {

namespace {

constexpr float kShorterSide = 640;

// Roots stand side by side, never below each other.
void Collect(const SceneObject& object, std::vector<ScreenRoot*>& roots) {
  if (auto* root = object.Get<ScreenRoot>()) {
    roots.push_back(root);
    return;
  }
  for (const SceneObject* child : object.Children()) Collect(*child, roots);
}

}  // namespace

float ScreenRoot::DesignHeight() const {
  if (fitShorterSide) {
    const int shorter = std::min(Screen::Width(), Screen::Height());
    // A screen of 720 by 1280 gives 640 * 1280 / 720, about 1138 units, and so a density of 1.125.
    return kShorterSide * static_cast<float>(Screen::Height()) / static_cast<float>(shorter);
  }
  const int lowest = std::max(1, minimumHeight);
  // Limits below 1 or in the wrong order are raised first, since std::clamp needs ordered bounds
  // and Density divides by the result.
  return static_cast<float>(std::clamp(height, lowest, std::max(lowest, maximumHeight)));
}

float ScreenRoot::Density() const { return static_cast<float>(Screen::Height()) / DesignHeight(); }

std::vector<ScreenRoot*> ScreenRoot::Roots() {
  std::vector<ScreenRoot*> roots;
  for (const SceneObject* object : Scenes::Roots()) Collect(*object, roots);
  return roots;
}

void ScreenRoot::Register() {
  Registry::Class<ScreenRoot, Component>("ScreenRoot")
      .ForScripts()
      .Fields<&ScreenRoot::height, &ScreenRoot::minimumHeight, &ScreenRoot::maximumHeight,
              &ScreenRoot::fitShorterSide>();
}

}  // namespace engine
