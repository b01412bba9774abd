#pragma once

// The player's commands. Each answers whether it has spent the turn: one that is refused has not,
// as a rule, and the player is asked again.

#include "dungeon/core/commands/Message.h"
#include "dungeon/player/PlayerManager.h"

namespace RogueLib {
inline namespace player_side {

struct CommandArguments {
  int first = 0;  // an item's number or a vorn's slot
  int second = 0;
};

// Using.cpp
bool SwingStaff(PlayerManager& m, CommandArguments given);
bool Shoot(PlayerManager& m, CommandArguments given);
bool UseBagItem(PlayerManager& m, CommandArguments given);
bool UseFloorItem(PlayerManager& m, CommandArguments given);
bool UseVornSkill(PlayerManager& m, CommandArguments given);

// Throwing.cpp
bool ThrowBagItem(PlayerManager& m, CommandArguments given);
bool ThrowFloorItem(PlayerManager& m, CommandArguments given);

// Handling.cpp
bool PickUp(PlayerManager& m, CommandArguments given);
bool ActUnderfoot(PlayerManager& m, CommandArguments given);
bool SwapWithFloor(PlayerManager& m, CommandArguments given);
bool PickUpIntoFolder(PlayerManager& m, CommandArguments given);
bool MoveIntoFolder(PlayerManager& m, CommandArguments given);

// Steps that several of them share.
void Identify(ItemData& item);
void RefreshItemBonuses();
void AnnounceLift(const Master::Item& row, Message named, Message unnamed);  // off the floor
PlayerManager::FloorItems ItemsUnderfoot(int itemNo);  // none unless they still lie there

// Whether the floor has numbers for what is about to leave the bag; the player is told when not.
bool FloorHasRoomFor(const PlayerManager::BagItems& items);

}  // namespace player_side
}  // namespace RogueLib
