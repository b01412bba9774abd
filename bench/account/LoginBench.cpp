/*
 * Measures two parts of a login apart from each other: reading the text of the account's answer,
 * and filling UserData from what was read. Both use the same generated answer, and the filling
 * needs the master tables to be loaded first. Tables and account are shared by the process, so
 * each round after the first reloads an account that is already full.
 */
#include <benchmark/benchmark.h>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "engine/system/Files.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonReader.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "masterdata/tables/vorn/MonsterLevel.h"
#include "masterdata/tables/vorn/PassiveSkill.h"

namespace {

constexpr int kVorns = 2000;
constexpr int kArmaments = 1000;
// Templates, active skills and passive skills all get this many rows, so that their ids match.
constexpr int kCards = 300;

template <class T>
Master::Rows<T> MakeRows() {
  Master::Rows<T> rows;
  // Ids run from 1 to kCards, without a 0; all else in a row keeps its default.
  for (int32_t id = 1; id <= kCards; ++id) {
    rows.push_back(std::make_shared<T>());
    rows.back()->Id = id;
  }
  return rows;
}

void LoadTables() {
  using namespace Master;
  const auto cards = MakeRows<VornTemplate>();
  for (const auto& card : cards) {
    // The skill tables below have the same ids, so the skills of each card are found.
    card->SkillId = card->PskillId = card->Id;
    card->MaxLevel = 50;
    card->BaseHp = 100;
    card->MaxHp = 900;
  }
  VornTemplate::Dict = RowDict<int32_t, VornTemplate>(cards);
  ActionSkill::Dict = RowDict<int32_t, ActionSkill>(MakeRows<ActionSkill>());
  PassiveSkill::Dict = RowDict<int32_t, PassiveSkill>(MakeRows<PassiveSkill>());
  // All 100 entries point to one and the same record; a change to one would show in all.
  MonsterLevel::List.assign(100, std::make_shared<MonsterLevel>());
}

// The answer of a player who has been here for years.
std::string Answer() {
  Json vorns = Json::array();
  for (int id = 1; id <= kVorns; ++id) {
    // The ids need more than 32 bits. Cards stay within 1 to 300, as 299 gives 300 and 300 gives
    // 1; levels stay within 1 to 50, the MaxLevel of the templates, as 49 gives 50 and 50 gives 1.
    vorns.push_back({{"id", 7000000000 + id},  {"card_id", id % kCards + 1},
                     {"level", id % 50 + 1},   {"exp", id * 100},
                     {"skill_level", 3},       {"skill_exp", 40},
                     {"plus_hp", 20},          {"plus_attack", 10},
                     {"plus_defense", 10},     {"luck", 30},
                     {"limit_break_count", 0}, {"limit_break_doll_count", 0},
                     {"mvp_count", 2},         {"protected", false},
                     {"unopen", false},        {"discovery", false},
                     {"custom_soul0", 5},      {"custom_soul1", 0},
                     {"custom_soul2", 0},      {"custom_soul3", 0},
                     {"custom_soul4", 0}});
  }
  Json armaments = Json::array();
  for (int id = 1; id <= kArmaments; ++id) {
    armaments.push_back({{"id", 8000000000 + id},
                         {"arm_id", id % 50},
                         {"level", 3},
                         {"exp", 100},
                         {"fixed_hp", 0},
                         {"fixed_attack", 50},
                         {"fixed_defense", 0},
                         {"slot_num", 1},
                         {"soul_id0", 3},
                         {"soul_level0", 2},
                         {"soul_id1", 4},
                         {"soul_level1", 1},
                         {"soul_id2", 0},
                         {"soul_level2", 0},
                         {"soul_id3", 0},
                         {"soul_level3", 0},
                         {"unopen", false},
                         {"protected", true},
                         {"discovery", false}});
  }
  // A list in braces becomes an object when all its items are pairs led by a string, and an array
  // otherwise. Empty arrays are spelled out because bare braces would not give one.
  return Json{{"vorns", vorns},
              {"armaments", armaments},
              {"equip_vorns", {{1, 2, 3}, {4, 5, 6}, {7, 8, 9}}},
              {"presents", Json::array()},
              {"equip_arms", {{1, 2}}},
              {"current_equip_arm_set", 0},
              {"stack_items", Json::array()}}
      .dump();
}

void ReadAnswer(benchmark::State& state) {
  const std::string answer = Answer();
  // The parsed value dies within the round, so freeing it is counted too. DoNotOptimize keeps the
  // compiler from dropping the work.
  for (auto _ : state) benchmark::DoNotOptimize(ReadJson(answer));
}
BENCHMARK(ReadAnswer)->Unit(benchmark::kMillisecond);

void FillAccount(benchmark::State& state) {
  LoadTables();
  // Read once outside the loop, so that only Reload is timed.
  const Json answer = ReadJson(Answer());
  for (auto _ : state) UserData::Instance().Reload(answer);
}
BENCHMARK(FillAccount)->Unit(benchmark::kMillisecond);

}  // namespace
