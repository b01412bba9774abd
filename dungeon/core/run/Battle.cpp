#include "dungeon/core/run/Battle.h"

namespace RogueLib {
namespace {

engine::Ref<Battle> current;

}  // namespace

Battle::Battle() { current = this; }

bool Battle::HasCurrent() { return bool(current); }
Battle& Battle::Current() { return *current; }

}  // namespace RogueLib
