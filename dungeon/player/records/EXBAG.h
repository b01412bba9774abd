#pragma once

namespace RogueLib::PLAYER {

// One find of a stack item. These take no room in the bag and go home with the player.
struct EXBAG {
  int itemId = 0;  // its row
  int itemNum = 0;
};

}  // namespace RogueLib::PLAYER
