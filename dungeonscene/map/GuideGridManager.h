#pragma once

#include <vector>

#include "dungeon/core/grid/POINT.h"
#include "dungeonscene/map/QwidMapUISprite.h"
#include "foundation/scene/Singletons.h"

// Lights up the cells around the player that a skill would reach, and dims the map below them.
class GuideGridManager : public ScnSingleton<GuideGridManager> {
 public:
  static constexpr int MAX_GRID_WIDTH = 7;
  static constexpr int MAX_GRID_HEIGHT = 9;

  void SetSkillScopeGrid(const std::vector<RogueLib::POINT>& targets, engine::Colour element_col);
  void ClearSkillScopeGrid();

  void OnAwake() override;

  static void Register();

 private:
  engine::Ref<engine::SceneObject> filterMapObject;
  engine::Ref<QwidMapUISprite> spriteDrawer;
};
