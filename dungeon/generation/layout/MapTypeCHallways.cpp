// The hallways of the walk, and the extra ones that close loops.

#include "dungeon/Run.h"
#include "dungeon/generation/layout/MapTypeC.h"
#include "engine/system/Log.h"
#include "masterdata/tables/dungeon/RoomData.h"

namespace RogueLib::MAP::Generator {
namespace {

constexpr int kNoLink = CCONNECTION::kNoLink;
constexpr int kStraightPercent = 80;
constexpr int kCornerPercent = 60;

// A corner is visited twice, as the end of one segment and the start of the next, so a visitor
// must not take a second visit for a clash.
template <class Visit>
void ForEachHallwayCell(const HALLWAY& hallway, Visit visit) {
  const std::span<const CPOINT> corners = hallway.BetweenTheDoors();
  for (size_t i = 1; i < corners.size(); ++i) {
    const auto [first, last] = HALLWAY::SegmentEnds(corners[i - 1], corners[i]);
    ForEachCell(first, last, visit);
  }
}

}  // namespace

// Among the first so many slots.
int MapTypeC::SlotAt(CPOINT place, int among) const {
  if (!Slot::IsOnGrid(place)) return kNoLink;
  for (int slot = 0; slot < among; ++slot) {
    if (slots_[slot].isPosition(place)) return slot;
  }
  return kNoLink;
}

void MapTypeC::AddExtraLinks() {
  constexpr CPOINT kReach = Slot::kGridReach;
  // Starts from every row but the lowest. The links run east, south or diagonally down, so rooms
  // in the lowest row can still be reached from above.
  ForEachCell({-kReach.x, -kReach.y}, {kReach.x, kReach.y - 1},
              [this](CPOINT place) { AddExtraLinksFrom(place); });
}

void MapTypeC::AddExtraLinksFrom(CPOINT place) {
  const auto at = [&](int dx, int dy) {
    return SlotAt(place + CPOINT(dx, dy), int(slots_.size()));
  };
  const auto isFree = [this](int slot, Side side) {
    return slot != kNoLink && !slots_[slot].isAnyDirection(side) &&
           slots_[slot].room->HasDoor(side);
  };
  // May be kNoLink on an empty place. isFree is then false, and each call of link comes after an
  // isFree(a, ...), so slots_ is not indexed with it.
  const int a = at(0, 0);
  const auto link = [&](Slot::Links Slot::*links, Side side, int b, Side sideOfB) {
    if (!isFree(b, sideOfB)) return false;
    (slots_[a].*links)[side] = b;
    (slots_[b].*links)[sideOfB] = a;
    return true;
  };

  // The room next door comes first. The one two places away is tried only if that link fails, be
  // it for want of a room, a door or a free side.
  if (isFree(a, kEast) && !link(&Slot::direction, kEast, at(1, 0), kWest)) {
    link(&Slot::direction, kEast, at(2, 0), kWest);
  }
  if (isFree(a, kSouth)) {
    link(&Slot::direction, kSouth, at(0, 1), kNorth);
    link(&Slot::direction, kSouth, at(0, 2), kNorth);
  }
  for (const Side side : {kWest, kEast}) {
    const int dx = StepTo(side).x;
    // Links to the rooms diagonally below, for hallways with a corner. The place where the hallway
    // would turn has to be empty: beside this room when it leaves sideways, below it when it
    // leaves southwards.
    if (at(dx, 0) == kNoLink && isFree(a, side)) link(&Slot::exdirection, side, at(dx, 1), kNorth);
    if (at(0, 1) == kNoLink && isFree(a, kSouth)) {
      link(&Slot::exdirection, kSouth, at(dx, 1), Opposite(side));
    }
  }
}

bool MapTypeC::AreJoined(int a, int b) const {
  return std::ranges::any_of(hallwayList,
                             [&](const HALLWAY& hallway) { return hallway.Joins(a, b); });
}

std::optional<CPOINT> MapTypeC::DrawDoor(int slot, Side side) {
  const RoomTemplate& room = *slots_[slot].room;
  const std::vector<CPOINT>& doors = room.getDoorList(side);
  // The template's doors are relative to its own corner, so the result holds only for the
  // rectangle's present place. Shift has to move finished hallways along with the rooms.
  if (!doors.empty()) return slots_[slot].rect.Origin() + run::Dice().Lots(doors);
  // Remembers the last template that lacked a door, so that repeated attempts with the same one do
  // not fill the log.
  if (std::exchange(lastDoorless_, &room) != &room) {
    engine::Log::Error("warning direction:" + room.row.TmxFileName +
                       " dir:" + std::to_string(side) + " (" + std::to_string(16 << side) + ")");
  }
  return std::nullopt;
}

std::optional<HALLWAY> MapTypeC::StraightHallway(int from, Side side, int to) {
  const std::optional<CPOINT> fromDoor = DrawDoor(from, side);
  // Both doors are drawn before either is tested. Returning early would change how many dice are
  // rolled, and with that the draws that follow.
  const std::optional<CPOINT> toDoor = DrawDoor(to, Opposite(side));
  if (!fromDoor || !toDoor) return std::nullopt;
  return HALLWAY().createLine(from, *fromDoor, to, *toDoor, side,
                              slots_[from].rect.Outside(*fromDoor, side),
                              slots_[to].rect.Outside(*toDoor, Opposite(side)));
}

bool MapTypeC::CreateTreeHallways() {
  // Runs while hallwayDirection holds only the walk's links. A child has a higher number than its
  // parent, so each link gets its hallway once, from the parent's end.
  for (int slot = 0; slot < std::ssize(slots_); ++slot) {
    for (const Side side : kSides) {
      const int child = slots_[slot].hallwayDirection[side];
      if (child < slot) continue;  // no link, or the parent
      const std::optional<HALLWAY> hallway = StraightHallway(slot, side, child);
      if (!hallway) return false;
      hallwayList.push_back(*hallway);
    }
  }
  return true;
}

bool MapTypeC::HitsRoom(CPOINT p, CPOINT q) const {
  return std::ranges::any_of(slots_, [&](const Slot& slot) { return slot.rect.isCollision(p, q); });
}

// The middle leg tries the lines -1, +1, -2, +2, ... from its own until it passes every room.
void MapTypeC::Reroute(HALLWAY& hallway) const {
  if (!HitsRoom(hallway.BetweenTheDoors().front(), hallway.BetweenTheDoors().back())) return;
  hallway.createSlider();
  // Each move starts from where the last one ended: -1, 2, -3, 4 add up to the offsets -1, +1, -2,
  // +2. Only the leg between points 3 and 4 is tested.
  for (int move = -1;; move = move < 1 ? 1 - move : -move - 1) {
    hallway.moveSlider(move);
    if (!HitsRoom(hallway.Points()[3], hallway.Points()[4])) return;
  }
}

bool MapTypeC::CreateExtraHallways() {
  const auto take = [this](CPOINT cell) { floorMap[cell] = 1; };
  // All rooms and all hallways of the walk are entered before the first extra one is tried, so
  // that none can cross them. Of two extra ones that would cross, the first to be made wins.
  floorMap.Fill(0);
  for (const Slot& slot : slots_)
    ForEachCell(slot.rect.Origin(), {slot.rect.dx, slot.rect.dy}, take);
  for (const HALLWAY& hallway : hallwayList) ForEachHallwayCell(hallway, take);

  for (int slot = 0; slot < std::ssize(slots_); ++slot) {
    for (const Side side : kSides) {
      if (!refCreateHallwayEx1(slot, side) || !refCreateHallwayEx2(slot, side)) return false;
    }
  }
  return true;
}

bool MapTypeC::refCreateHallwayEx1(int slot, Side side) {
  const int other = slots_[slot].direction[side];
  // True here means that there is nothing to do, not that a hallway was made. False is kept for a
  // missing door, which makes CreateFloor give up the attempt.
  if (other == kNoLink || slots_[slot].hallwayDirection[side] != kNoLink ||
      AreJoined(slot, other)) {
    return true;
  }
  const std::optional<HALLWAY> hallway = StraightHallway(slot, side, other);
  if (hallway) KeepByChance(*hallway, side, Opposite(side), kStraightPercent);
  // A hallway that was blocked or lost its roll still counts as success.
  return hallway.has_value();
}

bool MapTypeC::refCreateHallwayEx2(int slot, Side side) {
  const int other = slots_[slot].exdirection[side];
  if (other == kNoLink || AreJoined(slot, other)) return true;
  const Slot::Links& linksBack = slots_[other].exdirection;
  const auto linkBack = std::ranges::find(linksBack, slot);
  // A link that the other room does not return is passed over, as there is no telling which of its
  // sides to use.
  if (linkBack == linksBack.end()) return true;
  // Relies on kSides listing the sides in the order in which Links is indexed.
  const Side otherSide = kSides[linkBack - linksBack.begin()];

  const std::optional<CPOINT> fromDoor = DrawDoor(slot, side);
  const std::optional<CPOINT> toDoor = DrawDoor(other, otherSide);
  if (!fromDoor || !toDoor) return false;
  const HALLWAY hallway = HALLWAY().createLtype(slot, *fromDoor, other, *toDoor, side, otherSide);
  // No points means that no hallway came of these two doors. The floor does without it and the
  // attempt goes on.
  if (!hallway.Points().empty()) KeepByChance(hallway, side, otherSide, kCornerPercent);
  return true;
}

// One that loses its roll still keeps later ones off its cells.
void MapTypeC::KeepByChance(const HALLWAY& hallway, Side fromSide, Side toSide, int percent) {
  // The order matters: the cells are tested and taken first, and a blocked hallway rolls no dice.
  if (isHitHallwayAndWrite(hallway) || !run::Dice().Probability(percent)) return;
  hallwayList.push_back(hallway);
  const auto [from, to] = hallway.roomId;
  // Entered at both ends, so that refCreateHallwayEx1 passes over these sides when it comes to
  // them later.
  slots_[from].hallwayDirection[fromSide] = to;
  slots_[to].hallwayDirection[toSide] = from;
}

bool MapTypeC::isHitHallwayAndWrite(const HALLWAY& hallway) {
  bool isHit = false;
  ForEachHallwayCell(hallway, [&](CPOINT cell) { isHit |= floorMap[cell] != 0; });
  // A second pass, because marking cells during the test would make the hallway collide with
  // itself at its corners. A blocked one leaves no marks.
  if (!isHit) ForEachHallwayCell(hallway, [this](CPOINT cell) { floorMap[cell] = 1; });
  return isHit;
}

}  // namespace RogueLib::MAP::Generator
