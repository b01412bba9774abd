#pragma once

// A portrait's poses are objects named "01", "02" and so on, in one of two layouts:
//
//   shallow  Bustup0001/Bustup0001/01
//   deep     Bustup0001/Bustup0001/Bustup0001/01     only these take transitions
//
// Beside the part that is named as the portrait, one named "Effect" may have poses of its own.

namespace engine {
class SceneObject;
}

namespace Portrait {

bool IsDeep(const engine::SceneObject& portrait);
// Returns how many more of its objects were shown than hidden.
int ShowPose(engine::SceneObject& portrait, int pose);

}  // namespace Portrait
