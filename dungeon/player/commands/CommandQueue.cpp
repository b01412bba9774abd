// One command can wait for the decision. Whether it can be carried out is asked only then.

#include "dungeon/player/Tools.h"

namespace RogueLib {
namespace {

using Command = PlayerManager::COMMANDLIST;

// A 0 in the first place means that nothing is waiting. The first request holds until turnAction
// clears it, and later ones are dropped silently: after a swing with item 3, a request to use item
// 5 changes nothing.
void Request(PlayerManager& m, Command command, int first = 0, int second = 0) {
  if (m.commandParams[0] == 0) m.commandParams = {static_cast<int>(command), first, second};
}

}  // namespace

void PlayerManager::setItemSwing(int itemNo) { Request(*this, Command::SWING, itemNo); }

void PlayerManager::setItemShot(int itemNo) { Request(*this, Command::SHOT, itemNo); }

void PlayerManager::setItemPickUp() { Request(*this, Command::PICKUP); }

// `true` is stored as 1 in the first parameter, where setItemPickUp leaves 0.
void PlayerManager::setVornPickUp() { Request(*this, Command::PICKUP, true); }

void PlayerManager::setUnderFoot() { Request(*this, Command::UNDERFOOT); }

void PlayerManager::setItemDrop(int itemBagNo) { Request(*this, Command::DROP, itemBagNo); }

void PlayerManager::setItemThrow(int itemBagNo) { Request(*this, Command::THROW, itemBagNo); }

void PlayerManager::setItemUse(int itemBagNo) { Request(*this, Command::USE, itemBagNo); }

void PlayerManager::setSkill(int skillNo) { Request(*this, Command::SKILL, skillNo); }

void PlayerManager::setFloorItemThrow() {
  // The floor number is noted when the request is made, not when turnAction runs it.
  Request(*this, Command::FLOORTHROW, run::Underfoot().itemNo);
}

void PlayerManager::setFloorItemUse() {
  Request(*this, Command::FLOORUSE, run::Underfoot().itemNo);
}

void PlayerManager::setFloorItemPickupAndPutDownBagItem(int itemNo) {
  // A number outside the bag is turned away here, so it does not block the queue.
  if (itemNo < 1 || itemNo > PLAYER::CONST::MAX_BAGSIZE_BUF) return;
  Request(*this, Command::PICKUPANDPUTDOWN, itemNo);
}

void PlayerManager::setFloorItemPlayerFolderItem(int folderItemNo) {
  Request(*this, Command::PICKUPANDMOVEFOLDER, folderItemNo);
}

void PlayerManager::setPlayerFolderItem(int targetItemNo, int folderItemNo) {
  Request(*this, Command::MOVEFOLDER, targetItemNo, folderItemNo);
}

void PlayerManager::setPlayerFolderItemForSilent(int targetItemNo, int folderItemNo) {
  // This skips the queue: it acts at once, even while another command is waiting.
  IntoItem(targetItemNo, folderItemNo, false);
}

}  // namespace RogueLib
