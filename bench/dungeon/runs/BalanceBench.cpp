// How hard each dungeon is. The careful bot plays it and never continues. Two parties try: "Gifts"
// is the least that anybody has by then, at the dungeon's recommended level, and "Summoned" what
// whole careers had on average, who spend their emeralds. The story should be cleared in about 95
// of 100 runs at its beginning and in 65 at its end, without a cliff between.
//
//   BALANCE_RUNS=400 build/optimised/bin/dungeon-bench --benchmark_filter=Balance

#include <algorithm>
#include <array>
#include <map>
#include <span>
#include <string>
#include <vector>

#include <benchmark/benchmark.h>

#include "../BenchContent.h"
#include "account/Armament.h"
#include "account/UserData.h"
#include "engine/system/LogOutput.h"
#include "foundation/json/Json.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/tables/vorn/ArmamentTemplate.h"
#include "tests/dungeon/support/Bot.h"
#include "tests/dungeon/support/TestRun.h"
#include "tests/support/Environment.h"

namespace RogueLib {
namespace {

// One row of a table, looked up by dungeonId. Balance takes the first row that matches, so an id
// should stand only once in a table.
struct Outfit {
  int dungeonId;
  std::array<int, 3> cards;
  std::array<int, 2> armaments;
  int level = 0;  // 0: the recommended one
};

// Nothing that takes luck in a draw: the first gifts, what bosses leave and what markets sell.
constexpr Outfit kGifts[] = {
    {1, {11001, 11002, 11003}, {2, 102}},  {2, {13021, 11002, 11003}, {2, 102}},
    {13, {13021, 11002, 13023}, {2, 102}}, {14, {13021, 11002, 13023}, {5, 102}},
    {3, {13021, 13025, 13023}, {5, 105}},  {22, {13021, 13025, 13023}, {4, 104}},
    {23, {13021, 13025, 13027}, {4, 104}}, {24, {13021, 13025, 13027}, {4, 106}},
    {31, {14041, 13025, 13028}, {6, 106}}, {32, {14041, 13025, 13028}, {6, 106}},
    {33, {14043, 13025, 13028}, {7, 106}}, {34, {14043, 13025, 13028}, {7, 107}},
    {41, {14043, 14042, 13025}, {9, 107}}, {42, {14043, 14042, 14044}, {9, 107}},
    {43, {14043, 14042, 14044}, {8, 108}}, {44, {14043, 14042, 14044}, {8, 108}},
    {4, {13021, 11002, 13023}, {2, 102}},  {15, {13021, 13025, 13023}, {4, 104}},
    {16, {14043, 13025, 13028}, {6, 106}}, {8, {14041, 13025, 13028}, {6, 106}},
    {7, {15060, 15056, 15053}, {11, 109}},
};

// From the eleven summonings that the first fifty emeralds buy, one is sure to be of rarity 5. The
// home's level says how many such a party can hold.
constexpr Outfit kSummoned[] = {
    {1, {13021, 11002, 11003}, {2, 102}, 13},  {2, {15058, 11002, 11003}, {2, 102}, 17},
    {13, {15058, 11002, 12012}, {2, 102}, 19}, {14, {15058, 12012, 12014}, {5, 102}, 21},
    {3, {15058, 13023, 12012}, {5, 105}, 23},  {22, {15058, 13023, 13026}, {4, 104}, 24},
    {23, {15058, 13023, 13026}, {4, 104}, 25}, {24, {15058, 13023, 13026}, {4, 106}, 27},
    {31, {15058, 13023, 13026}, {6, 106}, 28}, {32, {15058, 13023, 13026}, {6, 106}, 30},
    {33, {15058, 13023, 13026}, {7, 106}, 31}, {34, {15058, 14043, 13026}, {7, 107}, 33},
    {41, {15058, 14043, 14042}, {9, 107}, 35}, {42, {15058, 14043, 14042}, {9, 107}, 37},
    {43, {15058, 15053, 15060}, {8, 108}, 39}, {44, {15058, 15053, 15060}, {8, 108}, 42},
};

// Replaces the party and all armaments of the shared user data, so nothing of an earlier outfit
// remains. All three cards get the same level.
void Equip(const Outfit& outfit, int level) {
  std::vector<std::shared_ptr<MonsterVorn>> party;
  for (const int card : outfit.cards) party.push_back(TestContent::Vorn(card, level));
  TestContent::SetParty(std::move(party));

  UserData& user = UserData::Instance();
  user.Armaments.clear();
  for (const int id : outfit.armaments) {
    Armament& arm = *user.Armaments.emplace_back(std::make_shared<Armament>());
    arm.Id = arm.ArmId = id;
    // Armaments follow the party at a quarter of its level, rounded down and capped at their own
    // maximum: level 13 gives 3, level 42 gives 10 if the armament can go that far.
    arm.Level = std::min(level / 4, arm.MaxLevel());
    arm.FixedHp = arm.Template()->BaseHp;
    arm.FixedAttack = arm.Template()->BaseAttack;
    arm.FixedDefense = arm.Template()->BaseDefense;
  }
  // The slots name armaments by Id, which was set to the same number as ArmId above. For {2, 102}
  // the first slot holds 2 and the second 102.
  user.UserArms.EquipArmIds = {{outfit.armaments[0], outfit.armaments[1]}};
}

// From the commands of the order that was the player's last.
std::string CauseOfDeath(const TestRun& run, const std::vector<COMMAND::DATA>& commands) {
  using enum Message;
  // Messages that name an attacker in their parameters. Hunger, poison and enemies given by the
  // knockout itself are told apart further down.
  constexpr Message kAttacks[] = {EnemyHit, EnemyShotArrow, EnemyUsedSkill, EnemyEnchantAttack,
                                  EnemyExploded};
  // This stays the answer when no attack is among the commands and the knockout names no enemy
  // either.
  std::string cause = "traps and floors";
  for (const COMMAND::DATA& command : commands) {
    if (std::ranges::count(kAttacks, command.message()) > 0) {
      // A later attack replaces an earlier one, so the last attacker before the knockout is
      // blamed. Without a parameter "0" the cause found so far stays.
      cause = Json::parse(command.paramJson).value("0", cause);
    }
    if (command.action != COMMAND::ACTION::KNOCKOUT) continue;
    if (command.eventNo == static_cast<int>(COMMAND::KNOCKOUT_EVENT::HUNGER)) {
      // Both deaths come with the same event number; what tells them apart is whether the player
      // had any satiety left.
      return run.player.satiety == 0 ? "hunger" : "poison";
    }
    // For other knockouts targetNo is tried as the number of an enemy. If there is no such enemy,
    // the loop goes on and the last attacker remains the cause.
    if (const auto shooter = ExcelDataManager::Instance()->GetEnemyData(command.targetNo)) {
      return shooter->NameEn;
    }
  }
  return cause;
}

// Adds up the runs of one dungeon: Play takes one run to its end and counts it, Report turns the
// sums into counters and a label. Turns and experience are kept for cleared runs alone, bursts for
// all runs.
class Tally {
 public:
  // Expects a run that has just been entered. The bot gets the seed of the run, so that a result
  // can be repeated. An empty end means that the run was cleared.
  void Play(TestRun& run, int seed) {
    constexpr int kMostOrdersOnAFloor = 2000;
    CarefulBot bot(seed);
    std::string end;
    int turns = 0;
    for (int onFloor = 0; run.state != TestRun::State::Cleared && end.empty(); ++onFloor) {
      const Order order = bot.Choose(run);
      // The turn counter is read before the order is carried out, while the map is still the floor
      // being left. Setting onFloor to 0 gives the next floor its full number of orders.
      if (order.kind == Order::Kind::Leave) turns += run.map.stageTurnCounter, onFloor = 0;
      order.CarryOut(run);
      const std::vector<COMMAND::DATA> commands = run.TakeCommands();
      bursts_ += std::ranges::count(commands, Message::VornBursted, &COMMAND::DATA::message);
      if (run.state == TestRun::State::Defeated) end = CauseOfDeath(run, commands);
      // Keeps a bot that finds no exit from playing on without end; such a run counts among the
      // deaths, with this text as its cause.
      if (onFloor == kMostOrdersOnAFloor) end = "no way on";
    }
    ++runs_;
    if (!end.empty()) return void(++deaths_[end]);
    ++clears_;
    turnsOfClears_ += turns;
    experienceOfClears_ += run.player.experience;
  }

  // Needs at least one played run, since it divides by runs_. Without a single clear the divisor
  // becomes 1 and the means of turns and experience come out as 0.
  void Report(benchmark::State& state, const std::string& name) const {
    state.counters["cleared_%"] = 100.0 * clears_ / runs_;
    state.counters["turns"] = turnsOfClears_ / std::max(clears_, 1);
    state.counters["exp"] = static_cast<double>(experienceOfClears_ / std::max(clears_, 1));
    state.counters["bursts"] = static_cast<double>(bursts_) / runs_;
    std::vector<std::pair<std::string, int>> causes(deaths_.begin(), deaths_.end());
    // The map hands over the causes in alphabetical order, and the stable sort keeps that order
    // among equal counts, so the label is the same for the same results.
    std::ranges::stable_sort(causes, std::greater(), &std::pair<std::string, int>::second);
    // The label names the four most frequent causes at most; the minimum keeps a shorter list from
    // being filled up with empty entries.
    causes.resize(std::min<size_t>(causes.size(), 4));
    std::string label = name + ":";
    for (const auto& [cause, count] : causes)
      label += " " + cause + " " + std::to_string(count) + ";";
    state.SetLabel(label);
  }

 private:
  int runs_ = 0, clears_ = 0, turnsOfClears_ = 0;
  int64_t experienceOfClears_ = 0, bursts_ = 0;
  std::map<std::string, int> deaths_;
};

void Balance(benchmark::State& state, std::span<const Outfit> outfits) {
  UseBenchContent();
  engine::PrintLogFrom(engine::LogKind::Warning);
  // The result of the search is used unchecked: the argument has to be the id of a dungeon in this
  // very table, as Plan sees to.
  const Outfit& outfit = *std::ranges::find(outfits, state.range(0), &Outfit::dungeonId);
  const auto dungeon = StageDataManager::Instance()->GetDungeonData(outfit.dungeonId);
  const int level = outfit.level ? outfit.level : dungeon->RecommendLevel;
  Equip(outfit, level);
  TestRun run;
  Tally tally;
  // Each iteration plays the next seed: 100 runs from seed 1 use 1 to 100. Another BALANCE_SEED
  // gives other runs of the same dungeon.
  int seed = FromEnvironment("BALANCE_SEED", 1);
  for (auto _ : state) {
    run.Enter(outfit.dungeonId, seed);
    run.engine.IsRuzUdud2 = dungeon->area.lock()->Kind.find("LONG_DUNGEON") != std::string::npos;
    tally.Play(run, seed++);
  }
  state.counters["level"] = level;
  tally.Report(state, dungeon->DescriptionEn);
  // The user data is shared by the whole program, so the armaments would otherwise go along into
  // the benchmarks that follow.
  UserData::Instance().Armaments.clear();
  UserData::Instance().UserArms = {};
}

// Apply takes a plain function, which can't carry a table along, so the table is a template
// argument. It adds one benchmark for each row.
template <const auto& outfits>
void Plan(benchmark::internal::Benchmark* balance) {
  for (const Outfit& outfit : outfits) balance->Arg(outfit.dungeonId);
  // The number of iterations is the number of runs per dungeon. It is fixed because the share of
  // clears needs a known sample, whatever time a run takes.
  balance->Iterations(FromEnvironment("BALANCE_RUNS", 100))->Unit(benchmark::kMillisecond);
}
// The table stands here twice and has to be the same both times: one chooses the dungeons, the
// other is searched for their outfits.
BENCHMARK_CAPTURE(Balance, Gifts, kGifts)->Apply(Plan<kGifts>);
BENCHMARK_CAPTURE(Balance, Summoned, kSummoned)->Apply(Plan<kSummoned>);

}  // namespace
}  // namespace RogueLib
