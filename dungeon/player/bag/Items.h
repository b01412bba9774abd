#pragma once

// What the rules for the bag, the floor and the commands share about items.

#include <string_view>
#include <vector>

#include "dungeon/player/PlayerManager.h"

namespace RogueLib {
inline namespace player_side {

// Where an item goes when it is picked up: the first three take no slot, and a vorn stays.
enum class ItemKind { Gold, Arrows, Stack, Vorn, Other };
ItemKind KindOf(const Master::Item& row);

bool IsFolder(const ItemData& item);

// Whether the items move as a group, by the rules for folders.
template <class Items>
bool IsGroup(const Items& items) {
  return items.size() > 1 || (!items.empty() && IsFolder(*items.front()));
}

int FreeBagSlots();

// Takes what lies under the player, as far as it fits, or what something else has pushed off that
// cell, which then stays as it is. Whether a pick-up spends a turn.
bool TakeFromFloor(const PlayerManager::FloorItems& items, bool isUnderfoot);

// Runs an action of a folder's row, such as "put_away", on items of the bag. `mark` is set on those
// that it identifies.
void RunFolderAction(const PLAYER::BAG& folder, std::string_view action, std::vector<int> itemNos,
                     std::string_view mark = {});
void AnnounceFolderChange(const PLAYER::BAG& item);

inline constexpr std::string_view kPutAwayMark = "IsPutAway";

}  // namespace player_side
}  // namespace RogueLib
