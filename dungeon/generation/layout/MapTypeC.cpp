/*
 * Plans a floor of linked rooms and finds a place for each. Every attempt draws a plan, walks the
 * grid to link slots, picks a template whose doors suit the links, and turns the links into
 * rectangles and hallways. Two kinds of failure are told apart: a walk or size that does not work
 * out is repeated with the same plan, while a missing room or door ends the attempt and a new plan
 * is drawn. Rooms are registered in rmm only once an attempt has succeeded, and the cells are
 * written after that.
 */
#include "dungeon/generation/layout/MapTypeC.h"

#include "dungeon/Run.h"
#include "dungeon/map/events/EventText.h"
#include "engine/system/Error.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/core/ColumnTexts.h"
#include "masterdata/tables/dungeon/RoomData.h"
#include "masterdata/tables/dungeon/StageData.h"

namespace RogueLib::MAP::Generator {
namespace {

constexpr int kFloorAttempts = 102;
// Counted over all attempts together, as restarts_ is not set back between them.
constexpr int kMostRestarts = 10'000;
constexpr int kBossTries = 10;

constexpr int kMostWidth = 34;
constexpr int kMostHeight = 56;

int DrawRoomCount(const Json& params, const std::string& driverParam) {
  const std::string text = EventText::Member(params, "roomCount");
  const std::vector<std::string_view> pieces = Split(text, "-");
  const auto least = ToInt32(pieces[0]);
  const auto most = pieces.size() > 1 ? ToInt32(pieces[1]) : least;
  // INT32_MAX is refused because the draw below adds 1 to it.
  if (!least || !most || *most == INT32_MAX) {
    engine::Log::Error("stageのdriverParamが異常(roomCount):" + driverParam);
    throw engine::Error("Its number of rooms cannot be read");
  }
  // The upper end of RangeInt is exclusive, so "3-5" draws from 3 up to but not including 6. A
  // single "4" serves as both ends and gives 4.
  return run::Dice().RangeInt(*least, *most + 1);
}

// The boss turns one of its doors towards its parent.
Side DrawBossSide(const Master::RoomData& boss) {
  std::vector<Side> sides;
  for (const Side door : kSides) {
    // Turned round because the walk needs the side as seen from the parent: a boss with only a
    // north door has to lie south of its parent.
    if ((boss.Direction & (1 << door)) != 0) sides.push_back(Opposite(door));
  }
  if (sides.empty()) throw engine::Error("The boss's room " + boss.TmxFileName + " has no door");
  return run::Dice().Lots(sides);
}

// Never off the grid; north and south count double.
Side DrawWalkSide(CPOINT place) {
  std::array<Side, 6> sides{};
  int count = 0;
  for (const Side side : {kEast, kWest, kNorth, kNorth, kSouth, kSouth}) {
    // In a corner of the grid one sideways and one vertical side are left. The vertical one is in
    // the list twice, so it is drawn two times in three.
    if (CCONNECTION::IsOnGrid(place + StepTo(side))) sides[count++] = side;
  }
  return sides[run::Dice().RangeInt(0, count)];
}

}  // namespace

void MapTypeC::GenerateMap() {
  for (int attempt = 0; attempt < kFloorAttempts; ++attempt) {
    if (CreateFloor()) return WriteMap();
  }
  throw engine::Error("100回再作成してもだめでした！");
}

bool MapTypeC::CreateFloor() {
  const Plan plan = DrawPlan();
  CRECT bounds;
  // Both continue and the end of the body pass through CountRestart, so each repeat is counted and
  // the loop cannot run for ever.
  for (;; CountRestart()) {
    if (!Walk(plan)) continue;
    if (!ChooseRooms(plan)) return false;
    // Comes after ChooseRooms because it looks at the doors of the chosen templates. Earlier links
    // would have narrowed the choice of rooms.
    if (plan.hasExtraHallways) AddExtraLinks();

    const TmxData& first = slots_[0].room->tmx;
    refFloorMapping(
        0, CRECT().setRect({first.width / 2, first.height / 2}, first.width, first.height));
    // A round that came out too large has left its hallways behind.
    hallwayList.clear();
    if (!CreateTreeHallways()) return false;

    bounds = Bounds();
    if (bounds.w <= kMostWidth && bounds.h <= kMostHeight) break;
  }
  for (HALLWAY& hallway : hallwayList) Reroute(hallway);
  // Moves the bounds to the middle of the floor: if they begin at x -12 and should begin at 5,
  // everything moves by 17. This has to come before the extra hallways, which index floorMap by
  // cell, while rooms laid out to the west or north may still have negative coordinates.
  Shift(CPOINT((CONST::MAX_WIDTH - bounds.w) / 2, (CONST::MAX_HEIGHT - bounds.h) / 2) -
        bounds.Origin());
  if (plan.hasExtraHallways && !CreateExtraHallways()) return false;
  RegisterRooms();
  return true;
}

void MapTypeC::CountRestart() {
  if (++restarts_ > kMostRestarts) throw engine::Error("Its rooms do not fit on a floor");
}

MapTypeC::Plan MapTypeC::DrawPlan() const {
  const Master::StageData& stage = *rmm.stageData;
  const SharedJson parsed = EventText::Object(stage.DriverParam);
  const Json none = Json::object();
  const Json& params = parsed ? *parsed : none;

  Plan plan;
  plan.slotCount = DrawRoomCount(params, stage.DriverParam);
  // An empty optional also differs from 0, so a missing or unreadable value leaves the extra
  // hallways on. Only a 0 turns them off.
  plan.hasExtraHallways = ToInt32(EventText::Member(params, "extraHallway")) != 0;
  if (params.contains("bossRoomGroupId")) {
    const auto group = ToInt32(EventText::Member(params, "bossRoomGroupId"));
    if (!group) throw engine::Error("The group of its boss's room is no number");
    if (const Rows bosses = RoomsOfGroups({*group}); !bosses.empty()) {
      plan.boss = run::Dice().Lots(bosses);
      plan.bossSide = DrawBossSide(*plan.boss);
      // The boss comes on top of the drawn count: "3-5" gives 4 to 6 slots. A group without rooms
      // adds neither a boss nor a slot.
      ++plan.slotCount;
    }
  }
  // On a full grid the walk would find no free side, not even for a boss.
  if (plan.slotCount < 1 || plan.slotCount > kMostRooms) {
    throw engine::Error("A floor has 1 to 15 rooms, not " + std::to_string(plan.slotCount));
  }
  plan.fixedGroups = Master::ParseRoomGroups(stage.FixedRoomGroupId);
  plan.randomPool = RoomsOfGroups(Master::ParseRoomGroups(stage.RandomRoomGroupId));
  return plan;
}

// The walk goes through the rooms that are there until it draws a side without one. False when the
// boss has found no place.
bool MapTypeC::Walk(const Plan& plan) {
  // Also wipes the links, rectangles and placed flags of the round before.
  slots_.assign(plan.slotCount, {});
  int bossTries = kBossTries;
  for (int current = 0, next = 1; next < plan.slotCount;) {
    Slot& parent = slots_[current];
    Side side = DrawWalkSide(parent.position);
    if (parent.direction[side] != Slot::kNoLink) {
      current = parent.direction[side];
      continue;
    }
    const bool isBoss = plan.boss && next == plan.slotCount - 1;
    if (isBoss) side = plan.bossSide;
    // Only the boss can get here with a taken side, since its own side has replaced the free one
    // that was drawn. The first 10 times the walk goes back to slot 0 to look for another parent;
    // the next time it gives up.
    if (parent.direction[side] != Slot::kNoLink) {
      if (bossTries-- == 0) return false;
      current = 0;
      continue;
    }

    Slot& child = slots_[next];
    // direction records a neighbour and calls for a door, while hallwayDirection records a link of
    // the walk, which must get a hallway.
    parent.direction[side] = parent.hallwayDirection[side] = next;
    child.direction[Opposite(side)] = child.hallwayDirection[Opposite(side)] = current;
    child.roomNo = next;
    child.position = parent.position + StepTo(side);
    // The boss is left out so that its room needs a door only towards its parent.
    if (!isBoss) LinkNeighbours(next);
    current = next++;
  }
  return true;
}

void MapTypeC::LinkNeighbours(int slot) {
  for (const Side side : kSides) {
    // Searches only the slots before this one. Later ones still have the default position, which
    // is that of slot 0, and would be taken for neighbours.
    const int neighbour = SlotAt(slots_[slot].position + StepTo(side), slot);
    if (neighbour == Slot::kNoLink) continue;
    slots_[slot].direction[side] = neighbour;
    slots_[neighbour].direction[Opposite(side)] = slot;
  }
}

bool MapTypeC::ChooseRooms(const Plan& plan) {
  std::vector<int32_t> fixedGroups = plan.fixedGroups;
  for (Slot& slot : slots_) {
    const Master::RoomData* row = &slot == &slots_.back() ? plan.boss : nullptr;
    if (!row && !fixedGroups.empty()) {
      const int32_t group = run::Dice().Lots(fixedGroups);
      // Erases one entry, so a group listed twice serves two slots. The group is spent even if
      // none of its rooms has the doors, and the slot then falls back on the random pool.
      fixedGroups.erase(std::ranges::find(fixedGroups, group));
      row = LotsRoom(RoomsOfGroups({group}), slot.direction);
    }
    if (!row) row = LotsRoom(plan.randomPool, slot.direction);
    if (!row) {
      Configure::Log("Dev", "生成する方法が無い :" + std::to_string(rmm.stageData->DungeonId) +
                                ' ' + rmm.stageData->RandomRoomGroupId);
      return false;
    }
    // Elements of a std::map do not move when others are added, so the pointers in the slots stay
    // valid.
    slot.room = &templates_.try_emplace(row, *row).first->second;
  }
  return true;
}

const Master::RoomData* MapTypeC::LotsRoom(Rows lotsList, const CCONNECTION::Links& links) {
  int doors = 0;
  for (const Side side : kSides) {
    if (links[side] != CCONNECTION::kNoLink) doors |= 1 << side;
  }
  // Spare doors are allowed. Links on sides 0 and 2 make the mask 5: a Direction of 7 passes,
  // while 3 fails because 3 & 5 is 1.
  std::erase_if(lotsList, [doors](const auto* row) { return (row->Direction & doors) != doors; });
  return lotsList.empty() ? nullptr : run::Dice().Lots(lotsList);
}

void MapTypeC::refFloorMapping(int slot, CRECT rect) {
  slots_[slot].rect = rect;
  slots_[slot].isPlaced = true;
  for (const Side side : kSides) {
    const int child = slots_[slot].hallwayDirection[side];
    // The link back to the parent is met here too, and isPlaced stops the recursion from following
    // it.
    if (child == Slot::kNoLink || slots_[child].isPlaced) continue;
    refFloorMapping(child, PlaceBeside(rect, side, *slots_[child].room));
  }
}

// A room that is in the way is passed sideways. When there is one on either side, the new room goes
// back into line and moves away from its parent until it is clear. Slots that are not placed yet
// are in the way as well, at (0, 0).
CRECT MapTypeC::PlaceBeside(const CRECT& parent, Side side, const RoomTemplate& room) const {
  const int w = room.tmx.width;
  const int h = room.tmx.height;
  // Centres the room on its parent; one coordinate is then replaced to leave the gap. dx and dy
  // are the last cells inside, hence the + 1: beside a parent from x 10 to 19 and with a gap of g,
  // the room starts at 20 + g in the east, or at 10 - g - w in the west.
  CPOINT start(parent.cx - w / 2, parent.cy - h / 2);
  if (side == kNorth) start.y = parent.y - CRECT::kGap - h;
  if (side == kSouth) start.y = parent.dy + CRECT::kGap + 1;
  if (side == kEast) start.x = parent.dx + CRECT::kGap + 1;
  if (side == kWest) start.x = parent.x - CRECT::kGap - w;

  CRECT rect = CRECT().setRect(start, w, h);
  std::optional<Side> dodge;
  for (bool isBackInLine = false;;) {
    const auto obstacle = std::ranges::find_if(
        slots_, [&](const Slot& other) { return other.rect.isCollision(rect); });
    if (obstacle == slots_.end()) return rect;

    const Side away = IsVertical(side) ? (obstacle->rect.cx < rect.cx ? kEast : kWest)
                                       : (obstacle->rect.cy < rect.cy ? kSouth : kNorth);
    if (!isBackInLine && dodge == Opposite(away)) {
      isBackInLine = true;
      rect.setRect(start, w, h);
    }
    dodge = away;
    rect.moveDirection(isBackInLine ? side : away);
  }
}

CRECT MapTypeC::Bounds() const {
  CPOINT first = slots_[0].rect.Origin();
  CPOINT last = first;
  for (const Slot& slot : slots_) {
    first = {std::min(first.x, slot.rect.x), std::min(first.y, slot.rect.y)};
    last = {std::max(last.x, slot.rect.dx), std::max(last.y, slot.rect.dy)};
  }
  // Both ends lie inside, so x from 3 to 12 makes a width of 10.
  return CRECT().setRect(first, last.x - first.x + 1, last.y - first.y + 1);
}

void MapTypeC::Shift(CPOINT offset) {
  for (Slot& slot : slots_) slot.rect.moveDifference(offset);
  for (HALLWAY& hallway : hallwayList) hallway.moveDifference(offset);
}

}  // namespace RogueLib::MAP::Generator
