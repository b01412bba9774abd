/*
 * Turns, reverses, numbers and names single directions. A turn goes from the direction to its
 * table row, on to its clockwise number, and back through rot2idx and dir8. So the two arrays must
 * stay inverse to each other and match the order of DirectionHelper::dir8.
 */
#include "dungeon/core/grid/DIRECTIONExtension.h"

#include "dungeon/Run.h"
#include "dungeon/core/grid/DirectionHelper.h"
#include "engine/object/Registry.h"

namespace RogueLib {

constinit const std::array<int, 8> DIRECTIONExtension::idx2rot = {6, 2, 0, 4, 7, 1, 5, 3};
constinit const std::array<int, 8> DIRECTIONExtension::rot2idx = {2, 5, 1, 7, 3, 6, 0, 4};

POINT DIRECTIONExtension::ToPos(DIRECTION direction) { return POINT() + direction; }

// NONE has to be caught here, because Rotate would take it for WEST and answer EAST.
DIRECTION DIRECTIONExtension::Inverse(DIRECTION direction) {
  return ToNumber(direction) < 0 ? DIRECTION::NONE : Rotate(direction, 4);
}

DIRECTION DIRECTIONExtension::Rotate(DIRECTION direction, int eighths) {
  const int number = idx2rot[DirectionHelper::ConvDirectionToIndex(direction)];
  // The mask wraps both ways: NORTH turned by -1 gives 7, NORTHWEST.
  return DirectionHelper::dir8[rot2idx[(number + eighths) & 7]];
}

int DIRECTIONExtension::ToNumber(DIRECTION direction) {
  const int index = DirectionHelper::ConvDirectionToIndex(direction);
  // Row 0 also stands for what is no single direction, so the entry is compared with the argument.
  return DirectionHelper::dir8[index] == direction ? idx2rot[index] : -1;
}

// The draw leaves out its upper end, which keeps the row within 0 to 7.
DIRECTION DIRECTIONExtension::Random() { return DirectionHelper::dir8[run::Dice().RangeInt(0, 8)]; }

std::string_view DIRECTIONExtension::ToName(DIRECTION direction) {
  static constexpr std::string_view kNames[] = {"NORTH", "NORTHEAST", "EAST", "SOUTHEAST",
                                                "SOUTH", "SOUTHWEST", "WEST", "NORTHWEST"};
  const int number = ToNumber(direction);
  return number < 0 ? "NONE" : kNames[number];
}

// Scripts can read both number arrays, so a changed order reaches them too.
void DIRECTIONExtension::Register() {
  engine::Registry::Enumeration<DIRECTION>("RogueLib.DIRECTION")
      .ForScripts()
      .Entry("NONE", DIRECTION::NONE)
      .Entry("SOUTHWEST", DIRECTION::SOUTHWEST)
      .Entry("SOUTH", DIRECTION::SOUTH)
      .Entry("SOUTHEAST", DIRECTION::SOUTHEAST)
      .Entry("WEST", DIRECTION::WEST)
      .Entry("EAST", DIRECTION::EAST)
      .Entry("NORTHWEST", DIRECTION::NORTHWEST)
      .Entry("NORTH", DIRECTION::NORTH)
      .Entry("NORTHEAST", DIRECTION::NORTHEAST);
  engine::Registry::Class<DIRECTIONExtension>("RogueLib.DIRECTIONExtension")
      .ForScripts()
      .Fields<&DIRECTIONExtension::idx2rot, &DIRECTIONExtension::rot2idx>()
      .Operations<&DIRECTIONExtension::ToPos, &DIRECTIONExtension::Inverse,
                  &DIRECTIONExtension::Rotate, &DIRECTIONExtension::ToNumber,
                  &DIRECTIONExtension::Random, &DIRECTIONExtension::ToName>();
}

}  // namespace RogueLib
