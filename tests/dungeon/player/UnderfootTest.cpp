/*
 * Tries what the cell below the player does to him: traps of several kinds, stairs and pits, a
 * floor that hurts, and items, gold and staffs lying there. A test begins a run, lays something on
 * a cell, and then either calls the check itself or gives orders through the run. It reads the
 * outcome from the player's counters, his bag, the cell and the messages, whose order matters
 * where a whole list is compared.
 */
#include "tests/dungeon/player/PlayerTest.h"

namespace RogueLib {
namespace {

class UnderPlayer : public PlayerTest {
 protected:
  // The row is returned by reference and its values are read when the trap springs, so a test can
  // still change it, say its Probability, after the trap has been laid.
  Master::Trap& SetTrap(const std::string& kind, const std::string& parameter = "5,6") {
    Master::Trap& trap = run.content->NewTrap(kind, parameter);
    run.PutTrap(player.position, trap.Id);
    return trap;
  }
};

TEST_F(UnderPlayer, TrapsLayTheirAilmentsUnlessAVornProtects) {
  struct Case {
    const char* trap;
    const char* ailment;
    int StatusCounters::*counter;
    Message message;
  };
  const Case cases[] = {
      {"rust", "ACID", &StatusCounters::weakenedRateCount, Message::Weakened},
      {"sleepingGas", "SLEEP", &StatusCounters::sleepRateCount, Message::FellAsleep},
      {"poison", "POISON", &StatusCounters::poisonRateCount, Message::PlayerPoisoned},
      {"bearTrap", "BIND", &StatusCounters::bindRateCount, Message::CaughtInTrap}};
  for (const Case& c : cases) {
    SCOPED_TRACE(c.trap);
    Begin();
    SetTrap(c.trap, "5,7");
    m.CheckUnderfootForTrap();
    // The end of the range is left out: "5,7" gives 5 or 6, and the default "5,6" can give just 5.
    EXPECT_THAT(player.*c.counter, testing::AnyOf(5, 6));
    EXPECT_THAT(Told(), ElementsAre(Message::TrapSprung, c.message));
    m.CheckUnderfootForTrap();
    EXPECT_EQ(run.TakeDraws(), 1) << "a running ailment is not drawn again";

    Begin({With("PROTECT", c.ailment)});
    SetTrap(c.trap);
    m.CheckUnderfootForTrap();
    EXPECT_EQ(player.*c.counter, 0);
    // Protection from an ailment comes after the trap has sprung, unlike the spotting of traps in
    // the next test, which comes before.
    EXPECT_THAT(Told(), ElementsAre(Message::TrapSprung, Message::SoulInvoked, Message::Protected));
  }
}

TEST_F(UnderPlayer, WhatKeepsATrapFromActing) {
  using enum Message;
  struct Case {
    const char* trap;
    std::function<void(Master::Trap&)> prepare;
    std::vector<Message> told;
  };
  const auto spotsTraps = [&](auto&) { player.equippedVorns[0].vorn = With("PROTECT", "TRAP"); };
  // Spotting stops poison but not teleportation_ensure, and an event command on the cell keeps the
  // trap wholly silent. The mine's assignment puts 101 both into its chance and into the player's
  // invincible turns; it does no harm and is still removed. Invincibility does not stop a warp.
  const Case cases[] = {
      {"poison", spotsTraps, {SoulInvoked, TrapSpotted}},
      {"teleportation_ensure", spotsTraps, {TrapSprung, Warped}},
      {"poison", [&](auto&) { Cell(player.position).eventCommand = "{}"; }, {}},
      {"poison", [](auto& trap) { trap.Probability = 0; }, {TrapSprung, TrapFailed}},
      {"landMine",
       [&](auto& trap) { trap.Probability = player.invincibleRateCount = 101; },
       {TrapSprung, InvincibleUnharmed, TrapRemoved, TrapBroke}},
      {"teleportation", [&](auto&) { player.invincibleRateCount = 5; }, {TrapSprung, Warped}},
      {"teleportation",
       [&](auto&) { run.engine.Stage().isTeleportReadyFlag = false; },
       {TrapSprung, TrapFailed}},
  };
  for (const Case& c : cases) {
    Begin();
    c.prepare(SetTrap(c.trap));
    m.CheckUnderfootForTrap();
    EXPECT_EQ(Told(), c.told) << &c - cases;
  }
}

TEST_F(UnderPlayer, ATrapWithoutItsNumbersDoesNothingButLog) {
  SetTrap("sleepingGas", "5");
  m.CheckUnderfootForTrap();
  EXPECT_FALSE(player.IsSleep());
  EXPECT_EQ(TakeLog().size(), 1u);
}

TEST_F(UnderPlayer, AMineHalvesHimAndClearsWhatIsAround) {
  SetTrap("landMine", "500,501");
  const int folder = Carry("F01", 3);
  Carry("I01", 0, folder);
  run.MovePlayer(run.Near(1, 1));
  // Near counts from where he stands, so (1, 1) and then (-1, -1) bring him back onto the mine,
  // with the filled folder left one step away diagonally.
  m.setFloorItemPickupAndPutDownBagItem(folder);
  run.Play();
  run.MovePlayer(run.Near(-1, -1));
  run.PutItem(run.Near(-1, 0), "X01");
  PutVictim(run.Near(0, -1));
  const EnemyClass& far = PutVictim(run.Near(2, 0));

  m.CheckUnderfootForTrap();
  EXPECT_EQ(player.hitPoint, 60);
  EXPECT_EQ(player.countKilledEnemy, 1);
  EXPECT_FALSE(far.IsDead());
  EXPECT_EQ(LyingOn(run.Near(-1, 0)), "X01");
  EXPECT_EQ(run.map.itemDict.size(), 1u) << "the folder has burnt with what was in it";
}

TEST_F(UnderPlayer, AnItemShieldsATrapAndStandingStillSpringsNone) {
  SetTrap("poison");
  run.Wait();
  // The item lies on top of the trap, so coming back only picks it up. The button then finds the
  // bare trap and springs it.
  run.PutItem(player.position, "I01");
  run.Walk(DIRECTION::EAST);
  run.Walk(DIRECTION::WEST);
  EXPECT_EQ(Bag(), "I01");
  EXPECT_FALSE(player.IsPoison());
  run.Press(InputManager::kUnderfoot);
  EXPECT_TRUE(player.IsPoison());
}

TEST_F(UnderPlayer, StairsWaitForTheSceneAndTheButtonOnThemIsFree) {
  run.Floor({"@>"});
  run.Walk(DIRECTION::EAST);
  EXPECT_EQ(run.engine.phase, PHASE::EVENT_WAIT);
  run.DeclineGoal();
  // With the goal declined he still stands on the stairs, and the button asks again at no cost. On
  // the bare cell of the next floor it does cost the turn.
  m.setUnderFoot();
  EXPECT_FALSE(SpendsTurn());
  EXPECT_EQ(run.state, TestRun::State::AtGoal);

  run.Floor({"@a"});
  run.PutTrap(run.At('a'), run.content->NewTrap("pit").Id);
  m.setUnderFoot();
  EXPECT_TRUE(SpendsTurn());
  run.Walk(DIRECTION::EAST);
  EXPECT_EQ(run.state, TestRun::State::Falling);

  run.OpenRoom();
  SetTrap("pit");
  run.Press(InputManager::kUnderfoot);
  EXPECT_EQ(run.state, TestRun::State::Falling) << "he has opened it below himself";
}

TEST_F(UnderPlayer, AFloorThatKillsHimLeavesItsItem) {
  Cell(run.Near(1, 0)).damageCommand =
      R"({"scope":"self","target":"both","special":{"type":"attack","amount":999}})";
  run.PutItem(run.Near(1, 0), "I01");
  run.Walk(DIRECTION::EAST);
  EXPECT_EQ(run.state, TestRun::State::Defeated);
  // The damage comes before the pick-up, so a dead man takes nothing.
  EXPECT_EQ(Bag(), "");
}

TEST_F(UnderPlayer, GoldHasItsBonusesOnlyOnce) {
  Begin({With("STATUS", "UPGOLD", 50), On("on_pick_gold", R"({"type":"value","pow":10})")});
  player.goldRate = 2;
  run.PutItem(player.position, "G01", 100);
  m.CheckUnderfootForItem();
  // Rate 2 and 50 percent more make 300 of 100, and the soul's 10 brings it to 330. The second
  // heap counts as picked up before and adds its plain 100.
  EXPECT_EQ(player.gold, 330);
  run.PutItem(player.position, "G01", 100).SetIsPickuped(true);
  m.CheckUnderfootForItem();
  EXPECT_EQ(player.gold, 430);

  player.AddGold(99999999);
  run.PutItem(player.position, "G01", 7);
  m.setItemPickUp();
  EXPECT_FALSE(SpendsTurn());
  EXPECT_EQ(Told().back(), Message::GoldFull);
  EXPECT_EQ(LyingOn(player.position), "G01*7");
}

TEST_F(UnderPlayer, HeTakesWhatFits) {
  TestContent::Item("R01").MergeCount = 5;
  struct Case {
    const char* code;
    int count;
    bool isFull;
    const char *bagBegins, *left;
    Message message;
  };
  // He carries three R01 and a stack holds 5: 3 + 1 fits even a full bag, 3 + 4 = 7 makes 5 and 2,
  // and with no free row the 2 stay on the floor. Arrows are all or nothing: 95 + 4 = 99 fits, 95
  // + 5 = 100 leaves all five lying.
  const Case cases[] = {
      {"R01", 1, true, "R01*4", "", Message::ItemPickedUp},
      {"R01", 4, false, "R01*5 R01*2", "", Message::ItemPickedUp},
      {"R01", 4, true, "R01*5 I01", "R01*2", Message::NoRoomInBag},
      {"B01", 4, true, "R01*3", "", Message::ArrowsPickedUp},
      {"B01", 5, true, "R01*3", "B01*5", Message::NoRoomInBag},
      {"X01", 1, true, "R01*3", "", Message::ItemPickedUp},
      {"V01", 1, false, "R01*3", "V01", Message::VornUnderfoot},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(&c - cases);
    Begin();
    player.arrow = 95;
    Carry("R01", 3);
    if (c.isFull) FillBag();
    run.PutItem(player.position, c.code, c.count);
    m.CheckUnderfootForItem();
    EXPECT_THAT(Bag(), testing::StartsWith(c.bagBegins));
    EXPECT_EQ(LyingOn(player.position), c.left);
    EXPECT_EQ(run.map.itemDict.size(), *c.left ? 1u : 0u);
    EXPECT_THAT(Told(), Contains(c.message));
  }
}

TEST_F(UnderPlayer, VornsChargeAStaffWhenItIsFirstFound) {
  Begin({With("APPEND", "WAND", 2), On("on_get_wand", R"({"type":"value","pow":3,"code":["W01"]})"),
         On("on_get_wand", R"({"type":"value","pow":50,"code":"W02"})")});
  run.PutItem(player.position, "W01").durability = 1;
  m.CheckUnderfootForItem();
  m.dumpItemToFloor(1);
  m.CheckUnderfootForItem();
  // 1 + 2 from the first vorn + 3 for W01 = 6. The 50 are for W02, and the second pick-up after
  // dumping adds nothing.
  EXPECT_EQ(player.bag[0].durability, 6);
  EXPECT_EQ(TimesTold(Message::ItemObtained), 1);
}

}  // namespace
}  // namespace RogueLib
