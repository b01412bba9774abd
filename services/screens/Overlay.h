#pragma once

#include <string_view>

namespace engine {
class SceneObject;
}

// A copy of one of the program's templates that lies over the scene, hidden: for dialogs and signs
// of which a scene has one at a time. Throws when there is no such template.
engine::SceneObject& CreateOverlay(std::string_view path);
