#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "dungeon/core/grid/POINT.h"
#include "engine/object/SceneObject.h"

// The reach of a skill as a small pattern, for windows that describe a vorn. The template is
// Game/SkillScopeGrid.
class SkillScopeGridManager : public engine::Component {
 public:
  static constexpr int MAX_GRID_WIDTH = 9;
  static constexpr int MAX_GRID_HEIGHT = 9;

  // Offsets from the middle, y upward; `elem` is an element's name such as "FIRE".
  void SetSkillScopeGrid(const std::vector<RogueLib::POINT>& targets, std::string_view elem);
  void SetSkillScopeImage(const std::string& name);  // an icon in place of the pattern
  void ClearSkillScopeGrid();

  static void Register();

 private:
  void MakeCells();

  engine::Ref<engine::SceneObject> imageBase;
  std::vector<engine::Ref<engine::SceneObject>> gridObjectArray;  // row by row, from below
};
