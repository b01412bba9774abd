/*
 * Publishes the searches to scripts as operations of one class. The templated ones are bound with
 * Stepable, since an operation needs one fixed signature; the static ones go through OnFinder,
 * which gives them a finder to be called on.
 */
#include "dungeon/paths/PathFinder.h"
#include "engine/object/Registry.h"

namespace RogueLib {
namespace {

// Scripts call all searches on a finder, also those that need none.
template <auto search, class Signature = decltype(search)>
struct OnFinder;
// Takes the signature of a static search apart, so that Call can repeat its parameters behind a
// finder that it ignores.
template <auto search, class Result, class... Arguments>
struct OnFinder<search, Result (*)(Arguments...)> {
  static Result Call(const PathFinder*, Arguments... arguments) { return search(arguments...); }
};

}  // namespace

void PathFinder::Register() {
  engine::Registry::Class<PathFinder>("RogueLib.PathFinder")
      .ForScripts()
      .Constructor<>()
      .Operation<&PathFinder::updateMoveCostTable<Stepable>>("updateMoveCostTable")
      .Operation<&PathFinder::FindPath<Stepable>>("FindPath")
      .Operation<&PathFinder::FindFill<Stepable>>("FindFill")
      .Operation<&OnFinder<&PathFinder::FindOneWay>::Call>("FindOneWay")
      .Operation<&OnFinder<&PathFinder::FindOneWay2>::Call>("FindOneWay2")
      .Operation<&OnFinder<&PathFinder::FindStraight>::Call>("FindStraight")
      .Operation<&OnFinder<&PathFinder::FindStraightForStepThrowableNow>::Call>(
          "FindStraightForStepThrowableNow")
      .Operation<&OnFinder<&PathFinder::FindAround>::Call>("FindAround")
      .Operation<&OnFinder<&PathFinder::FindNearest>::Call>("FindNearest");
}

}  // namespace RogueLib
