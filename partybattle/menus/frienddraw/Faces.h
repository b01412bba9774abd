#pragma once

// What stands for a player in the draw among friends: name, home level and first vorn.

#include <cstdint>
#include <string>

namespace engine {
class SceneObject;
}

namespace FriendGacha {

int32_t LeaderCardId();  // of the player's own set; 0 without one

// On the button of a room or the plate of a player. An unknown card leaves the cell empty.
void ShowFace(engine::SceneObject& plate, const std::string& name, int32_t homeLevel,
              int32_t vornCardId);

}  // namespace FriendGacha
