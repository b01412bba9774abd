/*
 * Reads each event point as JSON and appends those of type "object" to the map's exObjectList. The
 * list is not cleared here.
 */
#include "dungeon/generation/spawn/Objects.h"

#include "dungeon/Run.h"
#include "dungeon/map/events/EventText.h"
#include "foundation/text/Text.h"

namespace RogueLib::MAP::Spawn {

void Objects::generatePVP() {
  constexpr int kUnitsPerCell = 100;
  MapManager& map = run::Map();
  for (const auto& [roomNo, points] : map.eventPointDictList) {
    for (const POINTSTRING& point : points) {
      const SharedJson object = EventText::Object(point.Value);
      const auto text = [&](const char* key) { return EventText::Member(*object, key); };
      // A missing or unreadable number becomes 0.
      const auto number = [&](const char* key) { return ToInt32(text(key)).value_or(0); };
      // The null test must come first, since both lambdas dereference the object when called.
      if (!object || text("type") != "object") continue;
      // Cells become hundredths and y is turned upward: cell (3, 4) gives x 300 and y -400.
      map.exObjectList.push_back({
          .id = number("id"),
          .x = point.x * kUnitsPerCell,
          .y = -point.y * kUnitsPerCell,
          .adjx = number("adjx"),
          .adjy = number("adjy"),
          .json = point.Value,
          .genType = text("gentype"),
          .luaName = text("luaname"),
          .objName = text("objname"),
          .name = text("name"),
      });
    }
  }
}

}  // namespace RogueLib::MAP::Spawn
