/*
 * Keeps the pointer behind Battle::Current.
 */
#include "dungeon/core/Battle.h"

#include "engine/system/Error.h"

namespace RogueLib {
namespace {

Battle* current = nullptr;

}  // namespace

Battle::Battle() { current = this; }

Battle::~Battle() {
  // A newer battle may have taken the pointer, which must then stay.
  if (current == this) current = nullptr;
}

bool Battle::HasCurrent() { return current != nullptr; }

Battle& Battle::Current() {
  if (!current) throw engine::Error("No battle is being fought");
  return *current;
}

}  // namespace RogueLib
