// What the HUD, the bag and the result all do: find a part of a layout, show a small picture, look
// at the hero.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/object/SceneObject.h"

class Armament;
class MonsterVorn;
namespace engine {
class Sprite;
}
namespace Master {
class DungeonData;
}
namespace RogueLib {
class ItemData;
class PlayerClass;
namespace PLAYER {
struct VORN;
}
}  // namespace RogueLib

namespace Hud {

// These throw an error when the layout has no such part.
engine::SceneObject& Child(const engine::SceneObject& parent, std::string_view path);
template <class T>
T& Part(const engine::SceneObject& object) {
  T* part = object.Get<T>();
  if (!part) throw engine::Error(object.name + " lacks a component");
  return *part;
}
template <class T>
T& Part(const engine::SceneObject& parent, std::string_view path) {
  return Part<T>(Child(parent, path));
}

// A shown copy of a template, below `parent`.
engine::SceneObject& Place(const engine::SceneObject& original, engine::SceneObject& parent,
                           engine::Vector3 position = {});
void DestroyChildren(engine::SceneObject& parent);
// Of cell `index` in rows that run to the right and downward.
engine::Vector3 GridPlace(int index, int columns, engine::Vector2 pitch);

// False, and the sprite stays as it is, when no icon atlas has the picture.
bool ShowIcon(engine::Sprite& sprite, const std::string& name);
bool ShowStackItem(engine::Sprite& sprite, int stackItemId);
// On a cell with a sprite and a "Label(ItemNum)".
void ShowStack(engine::SceneObject& cell, int stackItemId, int count);
bool ShowArmament(engine::Sprite& sprite, const Armament& armament);
void ShowVorn(engine::Sprite& picture, engine::Sprite& back, const MonsterVorn& vorn);

std::string DungeonName(const Master::DungeonData& dungeon);  // in the player's language

// --- of the run ---
RogueLib::PLAYER::VORN* VornSlot(int index);  // from 0; none for an empty one, or without a run
float BurstShare(int points, const RogueLib::PLAYER::VORN& slot);  // 0 when it costs nothing
std::shared_ptr<RogueLib::ItemData> ItemUnderfoot();
bool IsOfType(const RogueLib::ItemData& item, std::string_view partOfFittingType);

}  // namespace Hud
