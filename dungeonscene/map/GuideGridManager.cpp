/*
 * Draws a skill's reach as glowing sprites on a small grid centred on the player. OnAwake builds
 * the drawer and finds the dimming object two levels up; setting and clearing the scope then
 * switch both together.
 */
#include "dungeonscene/map/GuideGridManager.h"

#include "dungeon/map/MapManager.h"
#include "dungeonscene/map/MapChipManager.h"
#include "engine/object/Registry.h"
#include "engine/ui/Sprite.h"

void GuideGridManager::OnAwake() {
  ScnSingleton::OnAwake();
  filterMapObject = Owner().Parent()->Parent()->Find("FilterMapObject");
  const engine::Ref<engine::SceneObject> light = Owner().Find("CursorBase/Sprite(Light)");
  spriteDrawer = &Owner().Add<QwidMapUISprite>();
  spriteDrawer->Initialize(light->GetOrAdd<engine::Sprite>().GetAtlas(), MAX_GRID_WIDTH,
                           MAX_GRID_HEIGHT, MapChipManager::CHIP_WIDTH,
                           MapChipManager::CHIP_HEIGHT);
}

void GuideGridManager::SetSkillScopeGrid(const std::vector<RogueLib::POINT>& targets,
                                         engine::Colour element_col) {
  spriteDrawer->ClearAll();
  spriteDrawer->SetColour(element_col);
  // The player sits at (3, 4) of the 7 by 9 grid. With him at (20, 15) the corner is (17, 11), so
  // a target at (21, 14) lights grid cell (4, 3).
  const RogueLib::POINT corner =
      RogueLib::MapManager::PlayerCell() - RogueLib::POINT(MAX_GRID_WIDTH / 2, MAX_GRID_HEIGHT / 2);
  for (const RogueLib::POINT& target : targets) {
    spriteDrawer->SetSpriteName(target.x - corner.x, target.y - corner.y, "icon_glow_skillarea");
  }
  filterMapObject->SetActive(true);
}

void GuideGridManager::ClearSkillScopeGrid() {
  spriteDrawer->ClearAll();
  filterMapObject->SetActive(false);
}

void GuideGridManager::Register() {
  engine::Registry::Class<GuideGridManager, engine::Component>("GuideGridManager")
      .Operations<&GuideGridManager::ClearSkillScopeGrid>();
}
