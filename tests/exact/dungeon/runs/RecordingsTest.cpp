// Runs of the sample content, played again from their seeds and the orders that stand in their
// transcripts. When the catalogues are updated, a bot gives the orders anew.

#include "tests/dungeon/support/Bot.h"
#include "tests/dungeon/support/TestRun.h"
#include "tests/dungeon/support/Transcript.h"
#include "tests/exact/dungeon/Catalogue.h"

namespace RogueLib {
namespace {

// Plays one run and compares its transcript. Player is the kind of bot; it is built from the seed
// and must offer Choose(run). Normally the orders are read back from the committed transcript, so
// a change to a bot shows only once the catalogues are updated.
template <class Player>
void PlayRecording(const std::string& name, int dungeonId, int seed, int level, int mostOrders) {
  Catalogue catalogue("tests/exact/dungeon/runs/" + name + ".txt");
  TestRun run;
  Transcript transcript(run);
  TestContent::SetRandomParty(seed, level);
  run.Enter(dungeonId, seed);
  const auto describeFloor = [&] {
    transcript.Add("Stage " + std::to_string(run.engine.Stage().stageId) + ", seed " +
                   std::to_string(run.engine.Stage().seed));
    transcript.AddFloor();
  };
  describeFloor();

  Player bot(seed);
  const std::vector<Order> recorded = Transcript::OrdersIn(catalogue.Committed());
  const int count = Catalogue::IsBeingUpdated() ? mostOrders : static_cast<int>(recorded.size());
  // mostOrders limits an update only; a replay takes as many orders as were recorded. A run that
  // clears sooner leaves the remaining orders unplayed.
  for (int i = 0; i < count && run.state != TestRun::State::Cleared; ++i) {
    const Order order = Catalogue::IsBeingUpdated() ? bot.Choose(run) : recorded[i];
    transcript.Record(order);
    // A Leave that clears the dungeon leads to no further floor, so there is nothing to describe.
    if (order.kind == Order::Kind::Leave && run.state != TestRun::State::Cleared) describeFloor();
  }
  // Whatever state is not Cleared, a fall included, is written as Stopped.
  catalogue.Add(transcript.Text() + (run.state == TestRun::State::Cleared ? "Cleared" : "Stopped") +
                " with " + std::to_string(run.player.gold) + " gold and " +
                std::to_string(run.player.experience) + " experience");
  catalogue.Compare();
}

TEST(Recordings, FromTheFirstFloorToTheClear) { PlayRecording<CarefulBot>("Clear", 1, 1, 5, 2000); }
TEST(Recordings, AWeakPartyFallsAndContinues) { PlayRecording<CarefulBot>("Fall", 3, 2, 1, 150); }
TEST(Recordings, AnythingAtAll) { PlayRecording<WildBot>("Wild", 2, 3, 40, 400); }

}  // namespace
}  // namespace RogueLib
