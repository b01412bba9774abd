#pragma once

#include <map>
#include <string>
#include <vector>

#include "dungeon/core/grid/POINT.h"

namespace RogueLib {

class MapManager;

// Writes cells and rooms as TestRun::Floor explains them. Returns where the marks are.
std::map<char, POINT> DrawFloor(MapManager& map, const std::vector<std::string>& drawing,
                                POINT corner);

std::string PictureOf(const MapManager& map, POINT player);

}  // namespace RogueLib
