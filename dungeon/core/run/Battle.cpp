#include "dungeon/core/run/Battle.h"

#include <utility>

#include "engine/frame/Callback.h"

namespace RogueLib {
namespace {

engine::Ref<Battle> current;

}  // namespace

Battle::Battle() { current = this; }

bool Battle::HasCurrent() { return bool(current); }
Battle& Battle::Current() { return *current; }

void Battle::RunStepsAfterUpdate() {
  for (const auto& step : std::exchange(afterUpdate_, {})) {
    engine::Guarded("a step after an update", nullptr, step);
  }
}

}  // namespace RogueLib
