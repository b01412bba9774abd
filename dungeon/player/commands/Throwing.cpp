// Throws, out of the bag and off the floor. What hits an enemy is gone.

#include "dungeon/combat/Specials.h"
#include "dungeon/core/grid/DirectionHelper.h"
#include "dungeon/player/Tools.h"
#include "dungeon/player/bag/Items.h"
#include "dungeon/player/commands/Commands.h"
#include "dungeon/specials/SpecialUtil.h"
#include "masterdata/tables/dungeon/Item.h"

namespace RogueLib {
namespace {

// The outcome of a throw, worked out before the item leaves its place so that a command can still
// refuse.
struct Flight {
  EnemyClass* enemy;  // the one that is hit, if any
  POINT landing;      // (0, 0) for an item that is lost
  POINT end;          // where it fell, before it rolled aside
};

// May draw.
Flight Trace(const PlayerClass& player) {
  POINTINT landing, end;
  run::Map().throwPlayer(player.position.x, player.position.y, player.direction, 0, landing, end);
  // The landing is read in two ways: its Value looks up the enemy, and as a point it is the cell.
  // Callers therefore test the enemy before they use the landing.
  return {run::Enemy(landing.Value), landing, end};
}

void AnnounceHit(Message message, const ItemData& item, int enemyNo, const POINT& cell) {
  FromPlayerTo(cell, ACTION::MESSAGE, message, Params(item.JudgedName()))
      .Target(enemyNo)
      .Item(item.excelId)
      .Extra(cell)
      .Queue();
}

bool Has(const Master::Item& row, std::string_view flag) {
  return FlagOf(row.ParamJson().get(), flag);
}

// With `asSkill` the item's effect runs on the enemy in place of the blow.
template <class Items>
void Hit(EnemyClass& enemy, const Items& items, Message message, bool asSkill, bool isFromBag) {
  const ItemData& lead = *items.front();
  // Handle and cell are taken before the blow, since the enemy may not survive it and both are
  // still needed afterwards.
  const EnemyHandle target = enemy.Handle();
  const POINT cell = enemy.position;
  run::Player().IsUsedItem = true;
  AnnounceHit(message, lead, target.enemyNo, cell);
  if (Has(*lead.ExcelData(), "blowup")) {  // into the enemy's face: nobody else is hurt
    SpecialUtil::ShowEffect(cell, "66_EffectMine", "trapExplosion", 0.2f);
  }
  if (!asSkill) {
    // The list only borrows the items, so the caller's group must outlive the attack.
    std::vector<const ItemData*> all;
    for (const auto& item : items) all.push_back(item.get());
    enemy.IsLastAttackedPlayer = true;
    enemy.WasAttackedEatItem(all, lead, isFromBag, 1);
  }
  if (IsFolder(lead)) AnnounceHit(Message::FolderThrown, lead, target.enemyNo, cell);
  // The effect runs after the messages are queued. Only the plain blow is followed by BookIfDead
  // here.
  if (asSkill) {
    run::PlayerSide().executeSpecialItem(*lead.ExcelData(), &enemy);
  } else {
    BookIfDead(target);
  }
}

// Whether the group has a cell to land on.
bool AnnounceFlight(const ItemData& folder, const Flight& flight) {
  FromPlayerTo(flight.landing, ACTION::MESSAGE, Message::ItemThrown, Params(folder.JudgedName()))
      .Item(folder.excelId)
      .Extra(flight.end)
      .Queue();
  // A landing of (0, 0) means that the group is lost. The caller then does not release it, and as
  // it has already left the bag or the floor, it is gone.
  if (!flight.landing.IsZero()) return true;
  AtPlayer(Message::ItemLost, Params(folder.JudgedName())).Item(folder.excelId).Queue();
  return false;
}

// It is seen to fly before it goes off.
void MissWith(PlayerManager& m, const PLAYER::BAG& item, Flight flight) {
  // The flight is passed by value, so the changes below do not reach the caller.
  const auto row = item.ExcelData();
  const bool blowsUp = Has(*row, "blowup");
  if (blowsUp) {
    // The end moves on in the direction the player faces. Both the fall and the skill use the
    // moved cell.
    flight.end.AddDirectionVec8(DirectionHelper::ConvDirectionToIndex(m.playerClass.direction));
  }
  // Clearing the landing marks the item as lost, even if Trace had found a cell for it.
  if (Has(*row, "lostThrow")) flight.landing.Clear();
  m.throwItemToFloor(item, item.JudgedName(), flight.landing, flight.end);
  if (blowsUp) m.UseSkill(row->Param, flight.end);
}

}  // namespace

bool PlayerManager::CanThrow(int itemNo) const {
  const BagItems items = FindItemInBag(itemNo);
  // A single item also needs IsDrop in its row, a group does not. ThrowBagItem makes the same
  // distinction before it takes anything out of the bag.
  return !items.empty() && !items.front()->IsEquipment() && IsThrowItem(items) &&
         (IsGroup(items) || items.front()->ExcelData()->IsDrop);
}

bool player_side::ThrowBagItem(PlayerManager& m, CommandArguments given) {
  const PLAYER::BAG* slot = m.BagSlot(given.first);
  if (!slot || slot->IsEquipment()) return false;
  // Trace may draw, so moving it behind the checks below would change the draws that a refused
  // throw uses up.
  const Flight flight = Trace(m.playerClass);
  const PlayerManager::BagItems items = m.FindItemInBag(given.first);
  if (!m.IsThrowItem(items)) return false;
  // Room on the floor matters only to something that lands. A hit and a lost item need none.
  if (!flight.enemy && !flight.landing.IsZero() && !FloorHasRoomFor(items)) return false;

  COMMAND::Helper::AddSE("item_throw");
  PLAYER::BAG& lead = *items.front();
  const auto row = lead.ExcelData();
  // A single item without IsDrop stays in the bag, yet the sound plays and the command answers
  // true.
  if (IsGroup(items) || row->IsDrop) {
    m.RemoveItemInBag(items);
    if (flight.enemy) {
      // Comes before Hit, which puts the item's JudgedName into its message.
      Identify(lead);
      Hit(*flight.enemy, items, Message::ItemThrown, row->IsSpecialSkill(), true);
    } else if (!IsGroup(items)) {
      MissWith(m, lead, flight);
    } else if (AnnounceFlight(lead, flight)) {
      run::Map().ReleaseItem(items, flight.landing, false, flight.end);
    }
  }
  RefreshItemBonuses();
  return true;
}

bool player_side::ThrowFloorItem(PlayerManager& m, CommandArguments given) {
  const PlayerManager::FloorItems items = ItemsUnderfoot(given.first);
  if (items.empty()) return false;
  Flight flight = Trace(m.playerClass);
  // Nothing on the map has changed up to here, so a refusal needs no undoing.
  if (!MapManager::IsThrowItem(items)) return false;

  MapManager& map = run::Map();
  const auto& lead = items.front();
  const auto row = lead->ExcelData();
  const bool isGroup = IsGroup(items);
  COMMAND::Helper::AddSE("item_throw");
  AnnounceLift(*row, Message::NamedPickedUpToThrow, Message::PickedUpToThrow);
  map.RemoveItemMap(m.playerClass.position);

  if (!flight.enemy && !isGroup) {
    // It lands under a new number, and keeps its old one until then if the floor can spare it.
    if (map.FindNewItemNoForFloor() == 0) map.RemoveItem(items);
    const bool isStillListed = map.itemDict.contains(lead->itemNo);
    if (Has(*row, "lostThrow")) flight.landing.Clear();
    m.throwItemToFloor(lead, lead->JudgedName(), flight.landing, flight.end);
    // The old entry is taken out only now, and only if it was still listed before the throw.
    if (isStillListed) map.RemoveItem(items);
    return true;
  }

  // A group, or an item that hits, leaves the list before anything else happens. From here on only
  // this function's own list of items is used.
  map.RemoveItem(items);
  if (!flight.enemy) {
    if (AnnounceFlight(*lead, flight)) map.ReleaseItem(items, flight.landing, flight.end);
  } else if (isGroup) {
    Identify(*lead);
    // A group strikes as a plain blow, whatever skill its first item has.
    Hit(*flight.enemy, items, Message::ItemThrown, false, false);
  } else {
    Hit(*flight.enemy, items, Message::FloorItemThrown, row->IsSpecialSkill(), false);
  }
  return true;
}

// Walks from the cell in front of the player to the first enemy and answers its cell, or (0, 0) if
// a wall or the edge of the map comes first. From (5, 5) towards larger x, with an enemy on (8,
// 5), it passes (6, 5) and (7, 5) and answers (8, 5).
POINT PlayerManager::checkSlingEffectItem(int, const Master::Item&) const {
  const MapManager& map = run::Map();
  const DIRECTION facing = playerClass.direction;
  for (POINT cell = playerClass.position + facing; cell.InMapArray(); cell = cell + facing) {
    if (map.mapArray[cell].IsWall()) break;
    if (map.mapArray[cell].enemyNo != 0) return cell;
  }
  return {};
}

void PlayerManager::slingEffectItem(int itemNo, const Master::Item& excelItemData) {
  const POINT cell = checkSlingEffectItem(itemNo, excelItemData);
  EnemyClass* enemy = cell.IsZero() ? nullptr : run::EnemyOn(cell);
  if (!enemy) return;
  // The handle is taken before the attack, so that BookIfDead can tell afterwards which enemy was
  // meant.
  const EnemyHandle target = enemy->Handle();
  enemy->IsLastAttackedPlayer = true;
  enemy->WasAttackedSlingItem(excelItemData.Id, 1);
  BookIfDead(target);
}

}  // namespace RogueLib
