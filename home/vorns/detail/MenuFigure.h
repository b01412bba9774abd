#pragma once

#include "engine/math/Vector.h"

namespace engine {
class SceneObject;
}
class EnemyManager;

// Stands a figure that has just been loaded into a menu, facing the player's left.
EnemyManager& PlaceMenuFigure(engine::SceneObject& figure, engine::SceneObject& parent,
                              engine::Vector3 place, float scale, int depth);
