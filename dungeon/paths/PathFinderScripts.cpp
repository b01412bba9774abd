#include "dungeon/paths/PathFinder.h"
#include "engine/object/Registry.h"

namespace RogueLib {

void PathFinder::Register() {
  engine::Registry::Class<PathFinder>("RogueLib.PathFinder")
      .ForScripts()
      .Constructor<>()
      .Operation<&PathFinder::updateMoveCostTable<Stepable>>("updateMoveCostTable")
      .Operation<&PathFinder::FindPath<Stepable>>("FindPath")
      .Operation<&PathFinder::FindFill<Stepable>>("FindFill")
      .Operation<&PathFinder::FindOneWay>("FindOneWay")
      .Operation<&PathFinder::FindOneWay2>("FindOneWay2")
      .Operation<&PathFinder::FindStraight>("FindStraight")
      .Operation<&PathFinder::FindStraightForStepThrowableNow>("FindStraightForStepThrowableNow")
      .Operation<&PathFinder::FindAround>("FindAround")
      .Operation<&PathFinder::FindNearest>("FindNearest");
}

}  // namespace RogueLib
