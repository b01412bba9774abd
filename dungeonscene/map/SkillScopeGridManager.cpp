/*
 * Shows a skill's reach by switching on cells of a small grid, or an icon in the grid's place. The
 * cells are copies of a template object, made at the first clear and afterwards only switched on
 * and off. Both ways of showing start with ClearSkillScopeGrid, so pattern and icon replace each
 * other.
 */
#include "dungeonscene/map/SkillScopeGridManager.h"

#include <cstdlib>

#include "dungeon/core/characters/ElementType.h"
#include "dungeonscene/map/ElementCode.h"
#include "engine/layout/Copy.h"
#include "engine/object/Registry.h"
#include "services/widgets/Parts.h"

namespace {

// 9 / 2 is 4 in whole numbers: offsets run from -4 to 4.
constexpr int kScopeReach = SkillScopeGridManager::MAX_GRID_WIDTH / 2;
constexpr float kScopePitch = 11;

}  // namespace

void SkillScopeGridManager::MakeCells() {
  const engine::Ref<engine::SceneObject> cursorBase = Owner().Find("ScopeBase");
  imageBase = Owner().Find("ScopeImage");
  // The order of these loops is what the index in SetSkillScopeGrid relies on.
  for (int y = -kScopeReach; y <= kScopeReach; ++y) {
    for (int x = -kScopeReach; x <= kScopeReach; ++x) {
      engine::SceneObject& cell = engine::Copy(*cursorBase, &Owner());
      cell.SetLocalPosition(engine::Vector3{static_cast<float>(x), static_cast<float>(y), 0} *
                            kScopePitch);
      gridObjectArray.push_back(&cell);
    }
  }
}

void SkillScopeGridManager::ClearSkillScopeGrid() {
  // Has to come first, as MakeCells also finds imageBase.
  if (gridObjectArray.empty()) MakeCells();
  imageBase->SetActive(false);
  for (const auto& cell : gridObjectArray) cell->SetActive(false);
}

void SkillScopeGridManager::SetSkillScopeGrid(const std::vector<RogueLib::POINT>& targets,
                                              std::string_view elem) {
  ClearSkillScopeGrid();
  const auto element = RogueLib::ELEMENT::Element::GetType(elem);
  const std::string picture =
      "skill_scope_" + std::string(ElementCode(IsElement(element) ? static_cast<int>(element) : 0));
  for (const RogueLib::POINT& offset : targets) {
    // A wider x would otherwise light a cell of a neighbouring row.
    if (std::abs(offset.x) > kScopeReach || std::abs(offset.y) > kScopeReach) continue;
    // Offset (1, -2) gives (-2 + 4) * 9 + 1 + 4 = 23.
    const int index = (offset.y + kScopeReach) * MAX_GRID_WIDTH + offset.x + kScopeReach;
    engine::SceneObject& cell = *gridObjectArray[static_cast<size_t>(index)];
    cell.GetOrAdd<engine::Sprite>().SetSpriteName(picture);
    cell.SetActive(true);
  }
}

void SkillScopeGridManager::SetSkillScopeImage(const std::string& name) {
  ClearSkillScopeGrid();
  imageBase->SetActive(parts::ShowFullIcon(imageBase->GetOrAdd<engine::Sprite>(), name));
}

void SkillScopeGridManager::Register() {
  engine::Registry::Class<SkillScopeGridManager, engine::Component>("SkillScopeGridManager");
}
