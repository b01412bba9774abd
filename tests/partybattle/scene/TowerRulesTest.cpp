/*
 * Climbs the towers of the game's own tables with drawn parties, and checks how stages are chained
 * and when missions count as achieved. DrawParty() has to run before Climb(), which fights floor
 * after floor with that party and hands the wounds on through match.carried. After a climb the
 * engine still holds its last battle, and the summary reads turns and remaining hit points from
 * there. The tables are shared with other tests, so a changed entry is put back.
 */
#include <cstdlib>
#include <iostream>

#include "foundation/json/Json.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "masterdata/tables/dungeon/StageData.h"
#include "partybattle/scene/records/SoloDuelHistory.h"
#include "partybattle/scene/tower/TowerRules.h"
#include "tests/partybattle/battle/support/BattleTest.h"

namespace RogueLib {
namespace {

class Towers : public BattleTest {
 protected:
  // Five cards of about the rarity that a player of this level has.
  void DrawParty(int level, unsigned seed) {
    // Level 37 gives rarity 3, so cards of rarity 3 and 4 fit. The clamp keeps levels below 10 at
    // 1 and those above 50 at 5.
    const int rarity = std::clamp(level / 10, 1, 5);
    std::vector<std::shared_ptr<Master::VornTemplate>> cards;
    for (const auto& [id, card] : Master::VornTemplate::Dict) {
      const bool fits = card->Rarity == rarity || card->Rarity == rarity + 1;
      if (fits && card->MaxLevel > 1 && !card->Unuse) cards.push_back(card);
    }
    // The generator is seeded afresh, so a level and a seed give the same party each time.
    std::shuffle(cards.begin(), cards.end(), std::minstd_rand(seed));
    match.parties[0].clear();
    for (size_t i = 0; i < 5; ++i) {
      // A card with a lower maximum than the player's level stays at its own maximum.
      const auto vorn = TestContent::Vorn(cards[i]->Id, std::min(level, cards[i]->MaxLevel));
      vorn->Id = int64_t(i + 1);
      match.parties[0].push_back(vorn);
    }
  }

  // Without items, helpers or a continue. Returns the floors that were won.
  int Climb(const Master::DungeonData& dungeon, int seed) {
    match.isTower = true;
    match.seed = seed;
    // Clears what an earlier climb left, so that this one starts with the statuses filled in
    // below.
    match.carried = {};
    for (const auto& vorn : match.parties[0]) {
      match.carried.VornStatuses.push_back({vorn->Id, vorn->Hp, 2 * vorn->Hp});
    }
    int floors = 0;
    // A stage id of 0 marks the end of the chain. The break on a defeat skips the increment, so
    // floors counts wins only.
    for (match.stageId = dungeon.StartStageId; match.stageId != 0; ++floors) {
      battle.SetUp();
      pvp.FightOut();
      // Equal totals do not break off the climb, so a tie counts as a won floor.
      if (battle.Party(1).GetTotalHitPointNow() < battle.Party(2).GetTotalHitPointNow()) break;
      match.carried = pvp.PushInfo();
      // Takes raised hit points back to the base before the healing below, which works from MaxHp.
      pvp.ResetBaseHp(match.carried.VornStatuses);
      for (RoguePVP::VornStatusData& status : match.carried.VornStatuses) {
        // Survivors regain a fifth of their maximum: 30 of 40 becomes 38, and 35 stops at 40. The
        // fallen stay at 0 and get nothing.
        if (status.Hp > 0) status.Hp = std::min(status.Hp + status.MaxHp / 5, status.MaxHp);
        // Attack and defense from the battle are dropped, so they do not go on to the next floor.
        status.Attack = status.Defense = 0;
      }
      match.stageId = TowerRules::StageAfter(match.stageId);
    }
    return floors;
  }
};

// With CLIMBS=100 it prints how hard each one is.
TEST_F(Towers, EveryClimbHasItsFloorsAndCanBeFought) {
  const char* wanted = std::getenv("CLIMBS");
  const int climbs = wanted ? std::atoi(wanted) : 1;
  for (const auto& [id, dungeon] : StageDataManager::Instance()->dungeonDataDict) {
    // The area is held weakly, so it may be gone; such a dungeon is passed over like those of
    // another kind.
    const auto area = dungeon->area.lock();
    if (!area || area->Kind != "SOLODUEL") continue;
    // No stage has the id -1, so the search runs through the whole chain and gives the number
    // after the last floor.
    EXPECT_EQ(TowerRules::StageNumber(*dungeon, -1), dungeon->MaxStage + 1) << id;
    int floors = 0, clears = 0, turns = 0, left = 0;
    for (int seed = 1; seed <= climbs; ++seed) {
      DrawParty(dungeon->RecommendLevel, unsigned(seed));
      const int won = Climb(*dungeon, seed);
      floors += won;
      clears += won == dungeon->MaxStage;
      turns += pvp.rule->nowTurn;
      left += battle.Party(2).GetTotalHitPointNow();
    }
    // A tower of a single floor may be lost by every party, so it is exempt.
    if (dungeon->MaxStage > 1) EXPECT_GT(floors, 0) << id;
    if (!wanted) continue;
    std::cout << "dungeon " << id << ": " << clears << " of " << climbs << " cleared, " << floors
              << " floors; the last battle took " << turns / climbs << " turns and left the foe "
              << left / climbs << "\n";
  }
}

TEST_F(Towers, AChainOfStagesEndsWhereItBreaksOrLeadsBack) {
  StageDataManager& stages = *StageDataManager::Instance();
  const Master::DungeonData& dungeon = *stages.GetDungeonData(5);
  // A reference into the stage table, so each assignment below changes what TowerRules reads.
  std::string& afterSecond = stages.GetStageData(502)->NextStageParam;
  const std::string original = afterSecond;
  EXPECT_EQ(TowerRules::StageNumber(dungeon, 501), 1);
  // An id that is not in the chain gets the number after its end: 4 here, with three floors.
  EXPECT_EQ(TowerRules::StageNumber(dungeon, 777), 4);
  // The first leads back to stage 501, the second has no number where the id belongs, and the
  // third has no such field. Each time 501 and 502 are still counted, which gives 3 and no endless
  // loop.
  for (const char* broken : {"100,501,100", "100,stairs", "100"}) {
    afterSecond = broken;
    EXPECT_EQ(TowerRules::StageNumber(dungeon, 777), 3) << broken;
  }
  afterSecond = "100,stairs";
  // Counting puts up with a broken entry, but moving on from it must fail loudly.
  EXPECT_THROW(TowerRules::StageAfter(502), engine::Error);
  afterSecond = original;
}

TEST_F(Towers, MissionsAskAboutThePartyAndTheRun) {
  match.parties = {{{TestContent::Vorn(11001, 1), TestContent::Vorn(13021, 1)}, {Idler()}}};
  battle.SetUp();
  SoloDuelHistory run;
  run.OverkillScore = 500;
  // One continue was used: no_continue fails, and so does no_items once it asks about continues
  // too.
  run.StatsInfo.CountUsedContinue = 1;
  const std::pair<const char*, bool> cases[] = {
      {R"({"type":"cost","val":11})", true},
      {R"({"type":"cost","val":10})", false},
      {R"({"type":"over_rarity","val":3})", true},
      {R"({"type":"under_rarity","val":2})", false},
      {R"({"type":"over_brave","val":99})", false},
      {R"({"type":"under_brave","val":99})", true},
      {R"({"type":"team","property":"FIRE"})", true},
      {R"({"type":"team","property":"WATER"})", false},
      {R"({"type":"vorn","card_id":[11002,13021]})", true},
      {R"({"type":"vorn","card_id":[]})", false},
      {R"({"type":"over_kill","val":500})", true},
      {R"({"type":"over_kill","val":501})", false},
      {R"({"type":"no_continue"})", false},
      {R"({"type":"no_items"})", true},
      {R"({"type":"no_items","continue":true})", false},
      {R"({"type":"no_items","use_items":true})", false},
      {R"({"type":"sword"})", false},
      {"7", false}};
  for (const auto& [mission, isAchieved] : cases) {
    // The result holds positions in the array. The empty object takes position 0 and is never
    // achieved, so a mission that is met shows up as 1.
    const Json missions = Json::array({Json::object(), Json::parse(mission)});
    EXPECT_EQ(TowerRules::AchievedMissions(missions, battle.Party(1), run),
              isAchieved ? std::vector<int32_t>{1} : std::vector<int32_t>())
        << mission;
  }
}

}  // namespace
}  // namespace RogueLib
