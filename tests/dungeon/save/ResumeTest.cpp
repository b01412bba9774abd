// A run that is saved and loaded goes on as one that never stopped. SAVE_STRETCHES says how often
// each bot's run is saved in each dungeon.

#include <gmock/gmock.h>

#include "tests/dungeon/support/Bot.h"
#include "tests/dungeon/support/TestRun.h"
#include "tests/dungeon/support/Transcript.h"
#include "tests/support/Environment.h"

namespace RogueLib {
namespace {

// From one save to the next.
struct Stretch {
  std::string record;
  std::vector<Order> orders;
  std::string transcript;
  std::string recordAfter;
};

// All that a record does not hold or a load does anew, and so all in which a loaded run may differ.
// The run that never stops is put through the same.
void ForgetWhatIsNotSaved(TestRun& run) {
  const auto inRowOrder = [](POINT cell) { return MAP::ROOM::DATA::KeyOf(cell); };
  std::ranges::sort(run.map.startPointList, {}, inRowOrder);
  std::ranges::sort(run.map.teleportPointList, {}, inRowOrder);
  const auto rooms = std::exchange(run.map.roomDict, {});
  for (int no = 1; no <= run.map.maxRoomNo; ++no) run.map.roomDict[no] = rooms.at(no);
  run.map.stageTurnCounter = 0;
  run.enemies.nextUnusedEnemyNo = 1;
  for (EnemyClass& enemy : run.enemies.enemyClasses) {
    if (run.enemies.GetActionOrder(enemy.enemyNo) == 0) enemy.powerUpValue = 0;  // an empty slot
  }
  for (const int enemyNo : std::exchange(run.enemies.actionList, {})) {
    EnemyClass& enemy = run.enemies.enemyClasses[enemyNo];
    enemy.routePath.clear();
    enemy.moveStopCounter = static_cast<int8_t>(enemy.moveStopCounter);  // as wide as its field
    enemy.IsLastAttackedPlayer = false;
    enemy.IsActiveTurn = false;  // a loaded turn begins again, and not as a full one
    run.enemies.AddActiveList(enemy);
  }
  run.engine.PlayerAutoMoveCancel();
  run.player.ResetTarget();
  run.player.wakeupCall = 0;
  run.playerManager.isOnStartRoomFlag = true;
  if (run.player.IsTrapEye() || run.player.IsNightEye) run.map.SetDrawMapMode("VIEWTRAP");
}

std::string RecordWithoutTime(TestRun& run) {
  run.engine.SystemData().playTime = 0;
  run.engine.SystemData().SetIsClear(false);  // else the scene's part, for whoever takes a vorn
  for (PLAYER::BAG& item : run.player.bag) item.sortValue = 0;
  return LoadSaveManager::WriteStream();
}

class ResumedRun : public testing::TestWithParam<int> {
 protected:
  static constexpr size_t kOrdersOfAStretch = 23;

  template <class Player>
  std::vector<Stretch> PlayWithoutAStop(int seed) {
    TestContent::SetRandomParty(seed, 99);
    TestRun run;
    run.Enter(GetParam(), seed);
    Player bot(seed);
    std::vector<Stretch> stretches(FromEnvironment("SAVE_STRETCHES", 4));
    for (Stretch& stretch : stretches) {
      while (run.state != TestRun::State::Deciding) {
        run.state == TestRun::State::Cleared ? run.Enter(GetParam(), ++seed)
                                             : bot.Choose(run).CarryOut(run);
      }
      const auto save = [&] {
        stretch.record = LoadSaveManager::WriteStream();
        ForgetWhatIsNotSaved(run);
      };
      // Every second time, in the middle of a turn.
      if ((&stretch - stretches.data()) % 2 == 0) {
        save();
      } else {
        while (stretch.record.empty() || run.state != TestRun::State::Deciding) {
          // A stretch begins with a decision: not with what follows a fall, or a goal.
          if (run.state != TestRun::State::Deciding) stretch.record.clear();
          if (stretch.record.empty()) run.whenEnemiesAreNext = save;
          run.state == TestRun::State::Cleared ? run.Enter(GetParam(), ++seed)
                                               : bot.Choose(run).CarryOut(run);
        }
      }
      run.TakeCommands();
      Transcript transcript(run);
      while (stretch.orders.size() < kOrdersOfAStretch && run.state != TestRun::State::Cleared) {
        const Order order = bot.Choose(run);
        if (order.kind == Order::Kind::Leave && run.state != TestRun::State::Deciding) break;
        transcript.Record(stretch.orders.emplace_back(order));
      }
      transcript.AddFloor();
      stretch.transcript = transcript.Text();
      stretch.recordAfter = RecordWithoutTime(run);
    }
    return stretches;
  }

  static void PlayFromTheSaves(const std::vector<Stretch>& stretches) {
    for (const Stretch& stretch : stretches) {
      SCOPED_TRACE(&stretch - stretches.data());
      TestRun run;
      ASSERT_TRUE(run.Resume(stretch.record)) << run.saves.ErrorMessage;
      run.TakeCommands();
      Transcript transcript(run);
      for (const Order& order : stretch.orders) transcript.Record(order);
      transcript.AddFloor();
      ASSERT_EQ(transcript.Text(), stretch.transcript);
      const std::string record = RecordWithoutTime(run);
      ASSERT_TRUE(record == stretch.recordAfter)
          << "from byte "
          << std::ranges::mismatch(record, stretch.recordAfter).in1 - record.begin();
    }
  }

  const std::shared_ptr<TestContent> content = TestContent::Shared();
};

TEST_P(ResumedRun, Careful) { PlayFromTheSaves(PlayWithoutAStop<CarefulBot>(1)); }
TEST_P(ResumedRun, Wild) { PlayFromTheSaves(PlayWithoutAStop<WildBot>(2)); }

TEST(ResumedEnemy, HasLostWhatItHadLost) {
  TestRun run;
  run.OpenRoom();
  EnemyClass& flier = run.PutEnemy(run.Near(3, 0), "FLY");
  const int enemyNo = flier.enemyNo;
  flier.RemoveDriverParam("FLY");
  ASSERT_TRUE(run.Resume(LoadSaveManager::WriteStream()));
  EXPECT_FALSE(run.enemies.Find(enemyNo)->IsDriverParam("FLY"));
}

INSTANTIATE_TEST_SUITE_P(Dungeon, ResumedRun, testing::Values(1, 2, 3, 4, 6, 7),
                         testing::PrintToStringParamName());

}  // namespace
}  // namespace RogueLib
