/*
 * Builds a fixed list of floors from stage ids and seeds, writes each as text below its heading,
 * and compares the whole text once at the end. One TestRun serves for all of them, so FloorText
 * must be taken before the next build changes run.map. The arena comes last, after a reset of the
 * game, and joins the same catalogue.
 */
#include "dungeon/map/FloorText.h"
#include "tests/dungeon/generation/Arena.h"
#include "tests/dungeon/support/SampleStages.h"
#include "tests/exact/dungeon/Catalogue.h"

namespace RogueLib {
namespace {

std::string Heading(int stageId, int seed) {
  return "== stage " + std::to_string(stageId) + ", seed " + std::to_string(seed);
}

// Small and large, with and without loops, event rooms, bosses, drawn floors, an arena.
TEST(FloorCatalogue, SeedsGiveTheFloorsThatTheyAlwaysGave) {
  Catalogue catalogue("tests/exact/dungeon/generation/Floors.txt");
  TestRun run;
  const std::pair<int, int> floors[] = {{601, 7},   {101, 1}, {103, 2},     {204, 3},
                                        {3102, 4},  {302, 5}, {303, 6},     {304, 7},
                                        {2407, -8}, {402, 9}, {401, 31415}, {4102, 10}};
  for (const auto& [stageId, seed] : floors) {
    ASSERT_TRUE(BuildStage(run, stageId, seed));
    catalogue.Add(Heading(stageId, seed));
    catalogue.Add(FloorText(run.map));
  }

  run.engine.ResetGame();
  Arena arena(run);
  ASSERT_TRUE(arena.Build(502, 1));
  catalogue.Add(Heading(502, 1));
  catalogue.Add(FloorText(run.map));
  catalogue.Compare();
}

}  // namespace
}  // namespace RogueLib
