// What the player asks for: walks, the bag, and items put on the floor.

#include <algorithm>
#include <limits>
#include <span>

#include "dungeon/core/commands/CommandHelper.h"
#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "dungeon/core/input/InputManager.h"
#include "dungeon/core/run/RogueEngine.h"
#include "dungeon/map/MapManager.h"
#include "dungeon/player/PlayerManager.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/tables/dungeon/Item.h"

namespace RogueLib {
namespace {

// What lies in folders takes slots as well, so an item at the top may be in any of them.
bool IsListed(const PLAYER::BAG& item) { return item.excelId != 0 && item.parentNo == 0; }

}  // namespace

using COMMAND::ACTION;

void RogueEngine::PlayerDirection(DIRECTION direction, bool turnFlag) {
  SetPlayerDirection(turnFlag ? DIRECTIONExtension::Inverse(direction) : direction);
}

bool RogueEngine::IsRestricted(const POINT& target) const {
  return !MoveRestriction.IsZero() && target != MoveRestriction;
}

// Has to run before the walk is set up, so that the save holds the run as it was before the first
// step.
void RogueEngine::SaveBeforeGoal(const POINT& target) {
  if (mapManager->IsGoalCommand(target)) StateSave();
}

// Drops the keys that an earlier walk still has waiting; otherwise they would remain when the next
// walk adds its own.
void RogueEngine::PlayerAutoMoveCancel() { InputManager::Instance().ClearEmurate(); }

// Tells the scene the path of a walk that has begun. autoKind 0 is left out.
void RogueEngine::SendWalk(const std::vector<POINT>& path, int autoKind, const POINT& from) {
  // An empty path means that no walk came about, so the scene is told nothing.
  if (path.empty()) return;
  std::string cells;
  for (const POINT& cell : path) {
    if (!cells.empty()) cells += ',';
    // The cells (3,4) and (3,5) become "3,4,3,5" with a count of 2: the count is of cells, not of
    // numbers.
    cells += std::to_string(cell.x) + "," + std::to_string(cell.y);
  }
  JsonText data;
  data.Add("count", path.size());
  if (autoKind != 0) data.Add("auto", autoKind);
  data.Add("data", cells);
  COMMAND::DATA(ACTION::SYSTEM, Message::WalkStarted, "", data).From(from).Queue();
}

void RogueEngine::PlayerAutoNearMove(int x, int y) {
  PlayerAutoMoveCancel();
  SaveBeforeGoal({x, y});
  SendWalk(playerManager->setAutoNearMove(x, y), 0, {});
}

// Without isGoalSave the walk starts unsaved even when it leads to a goal.
void RogueEngine::PlayerAutoFarMove(int x, int y, bool isGoalSave) {
  PlayerAutoMoveCancel();
  if (isGoalSave) SaveBeforeGoal({x, y});
  SendWalk(playerManager->setAutoFarMove(x, y), 0, {});
}

void RogueEngine::PlayerAutoMoveRelative(int diffX, int diffY) {
  const POINT from = playerManager->playerClass.position;
  const POINT target = from + POINT(diffX, diffY);
  // Tested before the cancel, so a tap that is turned away leaves a running walk alone. From (5,5)
  // a tap of (1,-2) aims at (6,3); with a restriction to (6,4) it does nothing.
  if (target == from || IsRestricted(target)) return;
  PlayerAutoMoveCancel();
  SaveBeforeGoal(target);
  SendWalk(playerManager->setAutoNearMove(target.x, target.y), 1, from);
}

void RogueEngine::PlayerAutoMove(const std::vector<POINT>& path) {
  PlayerAutoMoveCancel();
  SendWalk(playerManager->setAutoMove(path), 9, {});
}

bool RogueEngine::PlayerReadyAutoMove(int diffX, int diffY) const {
  return playerManager->checkReadyAutoMove(playerManager->playerClass.position, diffX, diffY);
}

void RogueEngine::PlayerAutoAttack(DIRECTION direction) {
  // The restriction is compared with the neighbouring cell that the attack would hit, not with the
  // player's own.
  if (IsRestricted(playerManager->playerClass.position + direction)) return;
  playerManager->setAutoAttack(direction);
}

// Only sortValue changes. The items stay in their slots, because an item's number is tied to its
// slot.
void RogueEngine::SortInventory() {
  std::vector<std::pair<int, PLAYER::BAG*>> items;
  for (PLAYER::BAG& item : playerManager->playerClass.bag) {
    if (item.itemNo == 0 || !IsListed(item)) continue;
    const auto row = item.ExcelData();
    // An item without a row gets the largest key and so goes to the end.
    items.emplace_back(row ? row->SortId : std::numeric_limits<int>::max(), &item);
  }
  // Stable, so equal keys keep the order of their slots. Sort ids 30, 10, 30 in three slots give
  // the sort values 1, 0, 2.
  std::stable_sort(items.begin(), items.end(),
                   [](const auto& a, const auto& b) { return a.first < b.first; });
  for (size_t i = 0; i < items.size(); ++i) items[i].second->sortValue = static_cast<int64_t>(i);
}

std::vector<STRUCT::INVENTORY> RogueEngine::GetInventory(int pageNo, int numberOfLines,
                                                         bool allFlag) const {
  std::vector<const PLAYER::BAG*> items;
  for (const PLAYER::BAG& item : playerManager->playerClass.bag) {
    if (IsListed(item)) items.push_back(&item);
  }
  std::stable_sort(items.begin(), items.end(),
                   [](const auto* a, const auto* b) { return a->sortValue < b->sortValue; });

  // Pages count from 0, and the product is taken in 64 bits so that a large page number cannot
  // overflow. With 25 items and 10 lines, page 2 runs from 20 to 25 and shows five; page 3 would
  // start at 30, beyond the end, and the list stays empty.
  int64_t first = 0;
  int64_t end = items.size();
  if (!allFlag && pageNo != -1) {
    first = std::max<int64_t>(int64_t{pageNo} * numberOfLines, 0);
    end = std::min<int64_t>(first + numberOfLines, end);
  }
  std::vector<STRUCT::INVENTORY> lines;
  for (int64_t i = first; i < end; ++i) lines.push_back(InventoryLine(*items[i]));
  return lines;
}

STRUCT::INVENTORY RogueEngine::InventoryLine(const PLAYER::BAG& item) const {
  STRUCT::INVENTORY line;
  line.itemName = playerManager->getInventoryName(item.itemNo);
  line.itemNo = item.itemNo;
  line.itemId = item.excelId;
  line.attackAdjust = item.attackAdjust;
  line.defenseAdjust = item.defenseAdjust;
  line.stackCount = item.stackCount;
  // Without a row all four flags stay false, and the count is the plain stack.
  if (const auto row = item.ExcelData()) {
    // A wand keeps its charges in durability, so this replaces the stack count set above.
    if (row->Type == "WAND") line.stackCount = item.durability;
    line.isUseFlag = row->IsUse;
    line.isDropFlag = row->IsDrop;
    line.isShotFlag = row->IsShot;
    line.isSwingFlag = row->IsSwing;
  }
  return line;
}

std::shared_ptr<MAP::ITEM::DATA> RogueEngine::DropItem(const std::string& itemCode,
                                                       const POINT& cell, bool isCommand) {
  const auto row = ExcelDataManager::Instance()->GetItemFromItemCode(itemCode);
  // A folder takes its count from MergeCount, anything else starts as one. An unknown code also
  // passes 1 here, and DropItem2 then answers with none.
  const int stackCount = row && row->FittingType == "folder" ? row->MergeCount : 1;
  return DropItem2(itemCode, stackCount, cell, isCommand);
}

std::shared_ptr<MAP::ITEM::DATA> RogueEngine::DropItem2(const std::string& itemCode, int stackCount,
                                                        const POINT& cell, bool isCommand) {
  const ExcelDataManager& tables = *ExcelDataManager::Instance();
  const auto row = tables.GetItemFromItemCode(itemCode);
  if (!row) return nullptr;

  auto item = std::make_shared<MAP::ITEM::DATA>();
  item->excelId = row->Id;
  item->durability = row->Durability;
  item->stackCount = stackCount;
  item->isFloorBit = item->isShowBit = 1;
  item->isCurseBit = itemCode.ends_with('@');
  // Looked up by the row's own code, because the case and the ending of the given one carry the
  // wishes of the caller.
  const auto kind = tables.nameDictCache.find(row->ItemCode);
  const bool isKindKnown = kind != tables.nameDictCache.end() && kind->second.isJudge;
  // A kind that is already known comes identified whatever the case of the code. The "@" has no
  // case, so a code such as "AB@" asks for an item both cursed and identified.
  if (isKindKnown || itemCode == AsciiUpper(itemCode)) item->SetIsJudge(true);

  // Has to come before the notification, which reads the floor number that the item is given here.
  mapManager->dropItem(cell.x, cell.y, item);
  // Without isCommand the item is put down with no word to the scene from here.
  if (isCommand) {
    COMMAND::DATA(ACTION::NOTIFICATION, Message::ItemAppeared)
        .Item(item->itemNo)
        .FromTo(cell, cell)
        .Queue();
  }
  return item;
}

}  // namespace RogueLib
