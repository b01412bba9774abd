/*
 * Checks what harm does to the player and what his vorns and shield make of it: damage, death,
 * ailments, thefts, guards and counters. The tests share the fixture's player and the manager m.
 * Begin starts afresh with the vorns it is given, so the tests with a table call it for each row
 * and set the player's values after it. The blow then goes through m, and the outcome is read from
 * his fields, the messages told and the random draws used.
 */
#include "dungeon/specials/SpecialUtil.h"
#include "tests/dungeon/player/PlayerTest.h"

namespace RogueLib {
namespace {

using PlayerDefense = PlayerTest;

TEST_F(PlayerDefense, HitsTakeWhatTheyMay) {
  // The returned lambda runs after blow has ended, so it copies damage and canKill; references to
  // them would dangle.
  const auto blow = [&](float damage, bool canKill) {
    return [=, this] { m.addDamage(DamageInfo(damage, 1, {}, canKill), true); };
  };
  const auto floor = [&] { m.addDamageNonStop(DamageInfo(7), true, true, 0.5f); };
  const auto breath = [&] { m.EnemySkillAttackDragonBless(1, 9, ""); };
  const auto arrow = [&] { m.EnemySkillAttackShotArrow(1, 9, ""); };
  struct Case {
    std::function<void()> hit;
    int StatusCounters::*status;
    int left;
    const char* shown;
  };
  // Against 20 hit points a blow of 30 leaves -10 and shows 30, but without canKill it stops at 1
  // and shows the 19 really taken. Protection halves and rounds down, the floor's 7 to 3 and the
  // breath's 9 to 4, while the arrow keeps its 9. Invincibility stops blow and arrow without a
  // message, yet not the floor.
  const Case cases[] = {
      {blow(30, true), nullptr, -10, "30"},
      {blow(30, false), nullptr, 1, "19"},
      {blow(30, true), &StatusCounters::invincibleRateCount, 20, nullptr},
      {floor, &StatusCounters::invincibleRateCount, 13, R"(7","WaitTime":"0.5)"},
      {floor, &StatusCounters::protectRateCount, 17, R"(3","WaitTime":"0.5)"},
      {breath, &StatusCounters::protectRateCount, 16, "4"},
      {arrow, &StatusCounters::protectRateCount, 11, "9"},
      {arrow, &StatusCounters::invincibleRateCount, 20, nullptr},
  };
  for (const Case& c : cases) {
    Begin();
    player.name = "P";
    player.hitPoint = 20;
    if (c.status) player.*c.status = 5;
    c.hit();
    EXPECT_EQ(player.hitPoint, c.left) << &c - cases;
    // The row's text is spliced between two quotes, so 7","WaitTime":"0.5 closes the damage itself
    // and opens a second field.
    EXPECT_EQ(Last(Message::PlayerDamaged).paramJson,
              c.shown ? R"({"0":"P","1":")" + std::string(c.shown) + "\"}" : "");
  }
}

TEST_F(PlayerDefense, ADefeatIsAnnouncedOnceUnlessAVornSavesHim) {
  m.addDamage(DamageInfo(500), true);
  m.addDamage(DamageInfo(500, 1, {}, false), true);
  m.EnemySkillAttackShotArrow(1, 9, "");
  run.Wait();
  EXPECT_EQ(run.state, TestRun::State::Defeated);
  EXPECT_EQ(TimesTold(Message::PlayerFell), 1);

  Begin({On("on_dead", R"({"scope":"self","special":{"type":"resurrection","max_hp_rate":50}})")});
  m.addDamage(DamageInfo(500), true);
  EXPECT_FALSE(player.IsDead());
  EXPECT_EQ(TimesTold(Message::PlayerFell), 0);
}

TEST_F(PlayerDefense, WhoFallsToABurstStaysDown) {
  Begin(
      {On("on_burst", R"({"scope":"self","special":{"type":"floor_damage_needle","amount":500}})"),
       With("BURST", "BURSTHP", 600)});
  // At 5 each, the 10 points would pay for both vorns. The first burst deals him 500, and the
  // second must not follow and raise him with its 600, so one VornBursted is told.
  player.equippedVorns[0].burstCost = player.equippedVorns[1].burstCost = 5;
  m.AddBurstPoint(10);
  EXPECT_EQ(TimesTold(Message::VornBursted), 1);
  EXPECT_TRUE(player.IsDead());
}

TEST_F(PlayerDefense, WoundsWakeVornsBelowTheirShare) {
  Begin({On("on_damage", Feeds(10, R"("below_hp":25,)")), With("PROTECT", "INVISIBLE:5")});
  player.satiety = 1;
  // From 120 hit points, 89 leaves 31, just over a quarter. One more leaves 30, exactly 25
  // percent, which already meets below_hp and feeds 10. The blow of 0 feeds nothing, or the
  // satiety would be 21.
  for (const auto [damage, satiety] : {std::array{89, 1}, {1, 11}, {0, 11}}) {
    m.addDamage(DamageInfo(static_cast<float>(damage)), true);
    EXPECT_EQ(player.satiety, satiety);
  }
  EXPECT_EQ(player.invisibleRateCount, 5);
}

TEST_F(PlayerDefense, ProtectionsAnswerAndRollByTheirType) {
  struct Case {
    const char *type, *param;
    int pow;
    const char* kind;
    bool checksAll;
    int answer, draws;
  };
  // At a pow of 99 even CONFUSE, which the list lacks, costs a draw, so the roll comes before the
  // match; at 100 there is none. ALL covers ACID when checksAll is set, but BIND has to be named
  // and then needs no roll. The number after a colon is the answer under PROTECT, or 1 if it
  // cannot be read, and the chance under PROTECT_EACH.
  const Case cases[] = {
      {"PROTECT", "SLEEP,POISON", 99, "POISON", true, 1, 1},
      {"PROTECT", "SLEEP,POISON", 99, "CONFUSE", true, 0, 1},
      {"PROTECT", "ALL", 100, "ACID", true, 1, 0},
      {"PROTECT", "ALL", 100, "ACID", false, 0, 0},
      {"PROTECT", "ALL", 100, "BIND", true, 0, 0},
      {"PROTECT", "BIND", 1, "BIND", true, 1, 0},
      {"PROTECT", "SLEEP:5", 100, "SLEEP", true, 5, 0},
      {"PROTECT", "SLEEP:often", 100, "SLEEP", true, 1, 0},
      {"PROTECT_EACH", "SLOW:100,SLEEP:0", 50, "SLOW", true, 1, 0},
      {"PROTECT_EACH", "SLOW:100,SLEEP:0", 50, "SLEEP", true, 0, 0},
      {"EVENT", R"({"on_protect":{"type":"guard","element":["SLOW"],"pow":100}})", 0, "SLOW", true,
       1, 0},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(std::string(c.param) + " against " + c.kind);
    Begin({With(c.type, c.param, c.pow)});
    EXPECT_EQ(m.VornProtectCheck(c.kind, c.checksAll, true, false), c.answer);
    EXPECT_EQ(run.TakeDraws(), c.draws);
  }

  Wear(ArmKind::Shield, Abilities::Special::PROTECT, Abilities::Param::SLOW, 100);
  run.TakeCommands();
  EXPECT_TRUE(player.IsProtected("SLOW", true));
  EXPECT_THAT(Told(), ElementsAre(Message::AbilityProtected, Message::ArmamentProtected));
  player.invincibleRateCount = 5;
  EXPECT_TRUE(player.IsProtected("FIRE", false));
  EXPECT_FALSE(player.IsProtected("BLOWBACK", false));
}

TEST_F(PlayerDefense, EnemiesEffectsMeetEachShieldInTurn) {
  using enum Message;
  struct Case {
    Vorn vorn;
    int StatusCounters::*status;
    const char* effects;
    std::vector<Message> told;
    int poison;
  };
  const Vorn plain = TestContent::PlainVorn();
  // Effects are pairs of a name and a value, taken from left to right. BLIND,x and the unknown
  // NOTHING are passed over and the later pairs still work, while TELEPORT does not need a number.
  const Case cases[] = {
      {plain, nullptr, "POISON,4,BLIND,x,NOTHING,1,BIND,2", {PlayerPoisoned, CaughtInTrap}, 4},
      {plain, nullptr, "SLEEP,3,POISON,4", {FellAsleep, PlayerPoisoned}, 0},
      {plain,
       &StatusCounters::invincibleRateCount,
       "POISON,4,BIND,2,TELEPORT,x",
       {ShowEffect, Warped},
       0},
      {With("PROTECT", "ALL"),
       nullptr,
       "SLEEP,3,POISON,4,BLIND,2",
       {SoulInvoked, Protected, Blinded},
       0},
      {With("PROTECT", "POISON:5"), nullptr, "POISON,4", {SoulInvoked, Protected}, 0},
  };
  for (const Case& c : cases) {
    Begin({c.vorn});
    if (c.status) player.*c.status = 5;
    m.EnemySkillAttackCommand(PutVictim(run.Near(1, 0)), c.effects);
    EXPECT_EQ(Told(), c.told) << c.effects;
    EXPECT_EQ(player.poisonRateCount, c.poison) << c.effects;
  }
}

TEST_F(PlayerDefense, DrainsAndTheftsLeaveHimAlive) {
  EnemyClass& enemy = PutVictim(run.Near(1, 0));
  player.hitPoint = 6;
  player.gold = 120;
  player.powerUpRateCount = 9;
  // STEALGOLD with 0 takes the whole 120 and makes the thief run. ACID uses itself up on ending
  // the power-up, so he is not weakened as well.
  m.EnemySkillAttackCommand(enemy, "HPDRAIN,10,MAXHPDRAIN,500,STEALGOLD,0,ACID,5");
  EXPECT_EQ(enemy.hitPoint, 6);
  EXPECT_EQ(enemy.gold, 120);
  EXPECT_TRUE(enemy.IsEscapePlayer && !player.IsPowerUp() && !player.IsWeakened());

  player.equippedVorns[2] = {};
  m.calcEquipPlayer();
  EXPECT_EQ(player.maxHitPoint, 1);
  EXPECT_EQ(player.hitPoint, 1);

  player.gold = 40;
  m.EnemySkillAttackCommand(enemy, "STEALGOLD,10");
  EXPECT_EQ(player.gold, 40);
  // As an enchantment the 10 is a percentage: a tenth of 40 is 4, which leaves 36.
  enemy.excelEnemyData->EnchantAttackCommand = "STEALGOLD,10";
  EXPECT_TRUE(m.EnemyEnchantAttack(enemy));
  EXPECT_EQ(player.gold, 36);
}

TEST_F(PlayerDefense, GuardsMultiplyAndWeaknessesAdd) {
  Begin({On("on_guard", R"({"type":"none","element":{"FIRE":0.8},"damage_floor":{"FIRE":0.25}})"),
         On("on_guard", R"({"type":"none","racetype":{"DRAGON":0.5},"status":{"sleep":1.2},
                            "racetype_brave":{"DRAGON":0.1},"need_brave":2})")});
  EnemyClass& dragon = PutVictim(run.Near(1, 0));
  dragon.excelEnemyData->RaceType = "DRAGON";
  const auto against = [&](const std::string& type) {
    const auto specials = SpecialUtil::CreatePassiveSpecial(
        SkillJson::Parse(R"({"element":"FIRE","type":")" + type + "\"}"), &dragon);
    return m.VornGuardCheck(&dragon, specials.at(0).get());
  };
  // Guards multiply: 0.8 for FIRE times 0.5 for DRAGON is 0.4. The sleeping dragon's 1.2 is added,
  // 0.4 + 1.2 = 1.6. At a brave chain of 2 racetype_brave takes the place of the 0.5, so 0.8 * 0.1
  // + 1.2 = 1.28.
  EXPECT_FLOAT_EQ(m.VornGuardCheck(nullptr, nullptr), 1);
  EXPECT_FLOAT_EQ(against("fire"), 0.4f);
  EXPECT_FLOAT_EQ(against("floor_damage_attribute"), 0.25f);
  dragon.sleepRateCount = 5;
  EXPECT_FLOAT_EQ(against("fire"), 1.6f);
  player.braveChainCount = 2;
  EXPECT_FLOAT_EQ(against("fire"), 1.28f);
}

TEST_F(PlayerDefense, GuardsLeaveHealingAlone) {
  Begin({On("on_guard", R"({"type":"none","element":{"NONE":0.5}})")});
  player.hitPoint = 10;
  // If the guard applied to healing, the 20 would shrink to 10 and leave him at 20.
  m.UseSkill(R"({"scope":"self","special":{"type":"heal","amount":20}})", false,
             PlayerManager::kAllVorns);
  EXPECT_EQ(player.hitPoint, 30);
}

TEST_F(PlayerDefense, HeTurnsForACounterOnlyWhenOneComes) {
  const std::string blow = R"({"scope":"straight","range":1,"revenge_type":"SLEEP",
                               "special":{"type":"attack","amount":5}})";
  // A null kind asks for a counter, any other for the revenge on that kind. A pow of 0 and a kind
  // other than the revenge_type bring no blow, and then he must keep facing south.
  const std::tuple<Vorn, const char*, bool> cases[] = {{With("COUNTER", blow), nullptr, true},
                                                       {With("COUNTER", blow, 0), nullptr, false},
                                                       {On("on_counter", blow), nullptr, true},
                                                       {On("on_revenge", blow), "SLEEP", true},
                                                       {On("on_revenge", blow), "SLOW", false}};
  for (const auto& [vorn, kind, comes] : cases) {
    Begin({vorn});
    EnemyClass& enemy = PutVictim(run.Near(1, 0));
    EXPECT_EQ(kind ? m.CheckOnRevenge(enemy, kind) : m.CheckVornCounter(enemy), comes);
    EXPECT_EQ(enemy.IsDead(), comes);
    EXPECT_EQ(player.direction, comes ? DIRECTION::EAST : DIRECTION::SOUTH);
  }
}

}  // namespace
}  // namespace RogueLib
