/*
 * Converts a trigger's target ids to and from comma-separated text and looks up single ids in
 * them.
 */
#include "dungeon/map/events/TriggerEvent.h"

#include <algorithm>

#include "masterdata/tables/core/ColumnTexts.h"

namespace RogueLib::MAP::TRIGGEREVENT {

std::string TriggerEvent::TargetId() const {
  std::string text;
  for (const int id : targetId) text += (text.empty() ? "" : ",") + std::to_string(id);
  return text;
}

void TriggerEvent::SetTargetId(std::string_view text) {
  targetId = Master::ParseIntegers(text, ',');
}

// Finds 0 only if it is listed; its meaning for bosses is up to the caller.
bool TriggerEvent::FindTargetId(int id) const { return std::ranges::count(targetId, id) != 0; }

}  // namespace RogueLib::MAP::TRIGGEREVENT
