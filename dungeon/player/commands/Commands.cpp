/*
 * Carries out the waiting command and decides who acts next. turnAction empties the queue, finds
 * the command's rule in a table and runs it with the two stored parameters; the rule's answer then
 * picks the next phase. The functions after it are steps shared by the commands, among them checks
 * to make before items leave the floor or the bag.
 */
#include "dungeon/player/commands/Commands.h"

#include <algorithm>

#include "dungeon/combat/ItemBonuses.h"
#include "dungeon/player/Tools.h"
#include "dungeon/player/bag/Items.h"
#include "foundation/Configure.h"
#include "masterdata/tables/dungeon/Item.h"

namespace RogueLib {
namespace {

struct CommandRule {
  PlayerManager::COMMANDLIST code;
  bool (*run)(PlayerManager& m, CommandArguments given);
};

// DROP has no rule: it only frees the queue.
constexpr CommandRule kCommandRules[] = {
    {PlayerManager::COMMANDLIST::SWING, SwingStaff},
    {PlayerManager::COMMANDLIST::SHOT, Shoot},
    {PlayerManager::COMMANDLIST::PICKUP, PickUp},
    {PlayerManager::COMMANDLIST::UNDERFOOT, ActUnderfoot},
    {PlayerManager::COMMANDLIST::THROW, ThrowBagItem},
    {PlayerManager::COMMANDLIST::USE, UseBagItem},
    {PlayerManager::COMMANDLIST::SKILL, UseVornSkill},
    {PlayerManager::COMMANDLIST::FLOORTHROW, ThrowFloorItem},
    {PlayerManager::COMMANDLIST::FLOORUSE, UseFloorItem},
    {PlayerManager::COMMANDLIST::PICKUPANDPUTDOWN, SwapWithFloor},
    {PlayerManager::COMMANDLIST::PICKUPANDMOVEFOLDER, PickUpIntoFolder},
    {PlayerManager::COMMANDLIST::MOVEFOLDER, MoveIntoFolder},
};

}  // namespace

void PlayerManager::turnAction() {
  // Only the code is cleared, which frees the queue before the rule runs; the two parameters can
  // still be read below.
  const auto code = static_cast<COMMANDLIST>(std::exchange(commandParams[0], 0));
  const CommandRule* rule = std::ranges::find(kCommandRules, code, &CommandRule::code);
  bool isSpent = false;
  // An empty queue finds no rule, just like DROP: dash mode goes on and no turn is spent.
  if (rule != std::end(kCommandRules)) {
    StopDashMode();
    isSpent = rule->run(*this, {commandParams[1], commandParams[2]});
  }
  // The new direction is taken over after the command, so the rule still runs with the old one.
  // This happens even if no command was waiting.
  playerClass.direction = playerClass.saveNewDirection;
  run::Engine().phase =
      isSpent ? PHASE::ATTACK_ENEMY_ACTION_DECISION : PHASE::PLAYER_ACTION_DECISION;
}

inline namespace player_side {

void Identify(ItemData& item) {
  if (item.IsJudge()) return;
  item.SetIsJudge(true);
  COMMAND::DATA(ACTION::SYSTEM, Message::ItemIdentified, {},
                JsonText().Add("itemCode", item.ExcelData()->ItemCode))
      .Queue();
}

void RefreshItemBonuses() {
  if (ItemBonuses::AreOn()) run::PlayerSide().calcEquipPlayer();
}

void AnnounceLift(const Master::Item& row, Message named, Message unnamed) {
  const bool isNamed = Configure::GetBool("QT-3437");
  COMMAND::DATA(isNamed ? named : unnamed, isNamed ? Params(row.Name).Text() : std::string(),
                JsonText().Add("pickup", true))
      .Queue();
}

PlayerManager::FloorItems ItemsUnderfoot(int itemNo) {
  // The number may be out of date, so it must match the cell again. The test for 0 is separate
  // because an empty cell also holds 0 and would match.
  if (itemNo == 0 || itemNo != run::Underfoot().itemNo) return {};
  return run::Map().FindItem(itemNo);
}

bool FloorHasRoomFor(const PlayerManager::BagItems& items) {
  // A group needs one number for each of its items, a single item just one. Ask before anything is
  // taken out of the bag.
  const bool hasRoom = IsGroup(items)
                           ? !run::Map().FindNewItemNo(static_cast<int>(items.size())).empty()
                           : run::Map().FindNewItemNoForFloor() != 0;
  if (!hasRoom) AtPlayer(Message::CannotPutDown).Queue();
  return hasRoom;
}

}  // namespace player_side
}  // namespace RogueLib
