/*
 * Checks the player's own record: what a new, resumed or continued run sets in it, how its amounts
 * are bounded, and what missions and scripts can read or change. The tests call the player or its
 * manager directly and look at the fields right afterwards, without playing turns. What they start
 * from is the party of three plain vorns that the fixture sets up, unless Begin() is given
 * another.
 */
#include <climits>

#include "foundation/json/Json.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "tests/dungeon/player/PlayerTest.h"

namespace RogueLib {
namespace {

using PlayerRecord = PlayerTest;

// The burst cost grows with the slot: 30 stays 30 in the first, 41 becomes 56 in the second and 50
// becomes 85 in the third.
TEST_F(PlayerRecord, ANewRunTakesThePartyOfTheAccount) {
  std::vector<Vorn> party;
  for (const int cost : {30, 41, 50}) {
    party.push_back(TestContent::PlainVorn());
    party.back()->Template->BurstCost = cost;
  }
  party[1]->Skill = std::make_shared<Master::ActionSkill>();
  party[1]->Skill->BaseTurn = 4;
  // Carried before the new run begins, so that the empty bag at the end shows that the old one was
  // cleared.
  Carry("I01");
  Begin(party);

  const auto& slots = player.equippedVorns;
  EXPECT_THAT((std::array{slots[0].burstCost, slots[1].burstCost, slots[2].burstCost}),
              ElementsAre(30, 56, 85));
  EXPECT_EQ(slots[1].skillCooldown, 4);
  EXPECT_FALSE(slots[0].skillReady());
  EXPECT_EQ(player.hitPoint, 120);
  EXPECT_THAT(player.usedVornIds, ElementsAre(1, 2, 3));
  EXPECT_EQ(Bag(), "");
}

// An element needs more vorns than any other. A tie gives NONE, a single vorn decides alone, and
// so does an empty party for NONE.
TEST_F(PlayerRecord, HasTheElementOfMostVorns) {
  using enum ELEMENT::TYPE;
  const std::pair<std::vector<std::string>, ELEMENT::TYPE> cases[] = {
      {{"FIRE", "WATER", "FIRE"}, FIRE},
      {{"WATER", "FIRE", "FIRE"}, FIRE},
      {{"FIRE", "WATER", "TREE"}, NONE},
      {{"FIRE", "WATER"}, NONE},
      {{"DARK"}, DARK},
      {{}, NONE}};
  for (const auto& [elements, expected] : cases) {
    // Empties the slots first, as a shorter list would otherwise leave vorns of the previous case
    // in them.
    player.equippedVorns = {};
    for (size_t i = 0; i < elements.size(); ++i) {
      player.equippedVorns[i].vorn = TestContent::PlainVorn();
      player.equippedVorns[i].vorn->Template->Property = elements[i];
    }
    player.UpdateElement();
    EXPECT_EQ(player.elementType, expected) << testing::PrintToString(elements);
  }
}

TEST_F(PlayerRecord, AContinueFeedsAndCuresButKeepsWhatIsGood) {
  // The numbers fit 20 more satiety, but at least 50, and never above the maximum: 10 gives 50,
  // 960 gives 980, 990 stops at 999, and 0 stops at 40 where 40 is the most.
  for (const auto [satiety, most, after] :
       {std::array{10, 999, 50}, {960, 999, 980}, {990, 999, 999}, {0, 40, 40}}) {
    player.satiety = satiety;
    player.maxSatiety = most;
    player.hitPoint = 0;
    player.poisonRateCount = player.hasteRateCount = player.adjust.maxHP = player.adjust.maxHP2 = 5;
    m.ResetDecision();
    EXPECT_EQ(player.satiety, after);
    // That is the 120 of a plain party and a single 5, although both adjustments were set to 5.
    EXPECT_EQ(player.hitPoint, 125);
    EXPECT_TRUE(player.IsHaste() && !player.IsPoison());
  }
}

TEST_F(PlayerRecord, HasteAndSlownessCancelEachOther) {
  EXPECT_TRUE(player.UpdateHaste(3));
  // A shorter haste does not replace the longer one that is running.
  EXPECT_FALSE(player.UpdateHaste(2));
  // Slowness on top of haste only ends the haste, whatever the counts; it takes a second call to
  // slow him. The same holds the other way round.
  EXPECT_TRUE(player.UpdateSlow(5));
  EXPECT_TRUE(!player.IsHaste() && !player.IsSlow() && player.IsCompulsionTurnRecovery);
  EXPECT_TRUE(player.UpdateSlow(5));
  EXPECT_TRUE(player.UpdateHaste(3));
  EXPECT_TRUE(!player.IsHaste() && !player.IsSlow());
}

TEST_F(PlayerRecord, AmountsStayWithinTheirBounds) {
  player.arrow = 97;
  // The return value is what was really added: 97 arrows take 2 more up to 99. Adding INT_MAX must
  // not overflow before the bound is applied.
  EXPECT_EQ(player.AddArrow(INT_MAX), 2);
  player.experience = 30;
  // Taking 100 from 30 stops at 0, so the change is -30.
  EXPECT_EQ(player.AddExperience(-100), -30);
  EXPECT_EQ(player.AddExperience(INT_MAX), run.map.dungeonData->GetStageMaxExp());
  EXPECT_EQ(player.AddExperience(INT_MAX), 0);
  player.countKilledEnemy = INT_MAX;
  player.CountupKilledEnemy();
  EXPECT_EQ(player.countKilledEnemy, INT_MAX);
}

TEST_F(PlayerRecord, MissionsCountStacksAndGoods) {
  Carry("R01", 2);
  Carry("R02", 1);
  player.AddStackItem(TestContent::Item("X01").Id, 4);
  // R01 twice and R02 once make 3 for "all", and the 4 of X01 are not counted there. An item he
  // has none of fails even a required count of 0.
  const std::tuple<const char*, int, bool> cases[] = {
      {"all", 3, true}, {"all", 4, false}, {"R01", 3, false}, {"X01", 4, true}, {"I01", 0, false}};
  for (const auto& [code, count, isMet] : cases) {
    EXPECT_EQ(player.IsInBagItem(Json{{"itemCode", code}, {"val", count}}), isMet) << code << count;
  }
}

TEST_F(PlayerRecord, AResumedRunFiresNoSkillOfTheStart) {
  // With a chance of 50 the skill has to draw a random number even when it then does nothing, so
  // the draws show whether it was tried.
  Begin({On("on_calc_status", Feeds(5, R"("prob":50,)"))});
  m.Reset(true);
  EXPECT_EQ(run.TakeDraws(), 0);
  m.Reset();
  EXPECT_GT(run.TakeDraws(), 0);
}

TEST_F(PlayerRecord, ScriptsReachItAndCannotBreakIt) {
  Carry("I01");
  const POINT cell = player.position;
  // The assignments must reach the real fields. The loop then passes numbers that fit no item,
  // enemy or cell, and neither the bag nor the position may change.
  TestContent::RunScript(R"(
    local m = RogueLib.PlayerManager.Instance
    m.playerClass.satiety = 77
    m.playerClass.adjust.critical = m.playerClass.equippedVorns[0].vorn.Hp
    m.playerClass.arrow = m.playerClass.bag[0].itemNo
    for _, n in ipairs({-1, 65, 200, 2147483647}) do
      m:positionTeleport(n, n, true)
      m:deleteInventory(n, 1, true)
      m:IntoItem(1, n, true)
      m:dumpItemToFloor(n)
      m:ChangeBagToEnemyItem(n)
      m:KilledEnemyFromLua(n)
      m:SwapPlayerEnemy(n)
      assert(m:getInventoryName(n) == "")
    end)");
  EXPECT_EQ(player.satiety, 77);
  EXPECT_EQ(player.adjust.critical, 40);
  // The script counts the bag from 0, and the first item carried has number 1.
  EXPECT_EQ(player.arrow, 1);
  EXPECT_EQ(player.position, cell);
  EXPECT_EQ(Bag(), "I01");
}

}  // namespace
}  // namespace RogueLib
