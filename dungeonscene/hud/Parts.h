// What the HUD, the bag and the result all do: show what the player has, look at the hero.
#pragma once

#include <memory>
#include <string>
#include <string_view>

class Armament;
class MonsterVorn;
namespace engine {
class Sprite;
}
namespace RogueLib {
class ItemData;
namespace PLAYER {
struct VORN;
}
}  // namespace RogueLib

namespace Hud {

// An unknown picture leaves the sprite as it is.
bool ShowArmament(engine::Sprite& sprite, const Armament& armament);
void ShowVorn(engine::Sprite& picture, engine::Sprite& back, const MonsterVorn& vorn);

// --- of the run ---
RogueLib::PLAYER::VORN* VornSlot(int index);  // from 0; none for an empty one, or without a run
float BurstShare(int points, const RogueLib::PLAYER::VORN& slot);  // 0 when it costs nothing
std::shared_ptr<RogueLib::ItemData> ItemUnderfoot();
bool IsOfType(const RogueLib::ItemData& item, std::string_view partOfFittingType);

}  // namespace Hud
