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

// The nearest cell that can take an item, found without a draw; (0, 0) when there is none.
POINT NearestItemCell(const POINT& cell);

// Takes `items`, which lie under the player, as far as they fit. Whether that spends a turn.
bool PickUpUnderfoot(const PlayerManager::FloorItems& items);

// The charges that vorns add to a staff that is found for the first time. `ofSouls` is asked last.
void ChargeFoundStaff(ItemData& item, const std::function<int()>& ofSouls);

// Runs an action of a folder's row, such as "put_away", on items of the bag. `mark` is set on those
// that it identifies.
void RunFolderAction(const PLAYER::BAG& folder, std::string_view action, std::vector<int> itemNos,
                     std::string_view mark = {});
void AnnounceFolderChange(const PLAYER::BAG& item);

inline constexpr std::string_view kPutAwayMark = "IsPutAway";

}  // namespace player_side
}  // namespace RogueLib
