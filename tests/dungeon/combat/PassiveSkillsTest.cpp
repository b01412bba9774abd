/*
 * Checks how the skills of vorns and armaments are gathered, filtered, rolled and run when an
 * event comes. The first tests pin the rules with small made-up skills, most of which feed the
 * player, so that his satiety shows which ones ran. SampleSouls then takes each passive skill and
 * ability of the master data through a long row of events and asks that nothing is written to the
 * log.
 */
#include "dungeon/specials/Special.h"
#include "foundation/json/Json.h"
#include "tests/dungeon/player/PlayerTest.h"

namespace RogueLib {
namespace {

class VornSouls : public PlayerTest {
 protected:
  // The satiety that the event has added.
  int Fire(const char* event, int vornNo = PlayerManager::kAllVorns, EnemyClass* target = nullptr) {
    // Feeding is measured from a satiety of 1, set anew each time, so calls do not add up.
    player.satiety = 1;
    m.CollectInvokePskills(event, vornNo, {}, target);
    return player.satiety - 1;
  }
};

TEST_F(VornSouls, ComeFromTheSkillAndTheSoulsOfEachSlot) {
  const Vorn first = On("e", Feeds(1)), second = With("STATUS", "HP");
  const Vorn skilless = TestContent::PlainVorn();
  // The amounts 1, 2, 4 and 8 make each sum tell which souls took part. The first call gives 1 +
  // 2, since the souls of a vorn without a skill of its own stay silent. Once the first slot has
  // burst, its BurstParam replaces its Param: 8 + 2 = 10.
  first->PSkill->BurstParam = R"({"e":)" + Feeds(8) + "}";
  second->CustomSouls = {On("e", Feeds(2))->PSkill, With("BOW", "BOW:5")->PSkill};
  skilless->CustomSouls = {On("e", Feeds(4))->PSkill};
  Begin({first, second, skilless});
  EXPECT_EQ(Fire("e"), 3);
  EXPECT_EQ(TimesTold(Message::SoulInvoked), 2);
  EXPECT_EQ(Fire("e", 1), 2);
  EXPECT_EQ(Fire("other"), 0);
  player.equippedVorns[0].bursted = true;
  EXPECT_EQ(Fire("e"), 10);
}

TEST_F(VornSouls, AreFilteredBeforeTheyRoll) {
  struct Case {
    const char *event, *keys, *driverParam;
    bool isDead, isRolled;
  };
  // With a prob of 1 the roll is lost, so nothing is fed in any row and the draw alone tells
  // whether the skill got past the filters. A dead target needs for_dead or only_dead, and a dead
  // ROCK meets only_dead on on_kill but not on another event.
  const Case cases[] = {
      {"e", "", "", false, true},
      {"e", R"("need_brave":1,)", "", false, false},
      {"e", R"("only_samurai":true,)", "", false, true},
      {"e", "", "", true, false},
      {"e", R"("for_dead":true,)", "", true, true},
      {"e", R"("only_dead":true,)", "", false, false},
      {"e", R"("only_dead":true,)", "ROCK", true, false},
      {"on_kill", R"("only_dead":true,)", "ROCK", true, true},
      {"e", R"("target_without":["X","FLY"],)", "FLY", false, false},
      {"e", R"("target_only":"FLY",)", "FLY", false, true},
      {"e", R"("target_only":["FLY"],)", "", false, false},
  };
  for (const Case& c : cases) {
    Begin({On(c.event, Feeds(1, std::string(c.keys) + R"("prob":1,)"))});
    EnemyClass& target = PutVictim(run.Near(1, 0), c.driverParam);
    if (c.isDead) target.hitPoint = 0;
    EXPECT_EQ(Fire(c.event, 0, &target), 0);
    EXPECT_EQ(run.TakeDraws(), c.isRolled ? 1 : 0) << c.keys << c.driverParam;
  }
}

TEST_F(VornSouls, OneThatCannotBeBuiltIsPassedOver) {
  // The first skill has no special and cannot be built; it costs one line in the log and must not
  // keep the second from feeding. no_effect keeps the second from being announced.
  Begin({On("e", R"({"scope":"self","prob":50})"), On("e", Feeds(1, R"("no_effect":true,)"))});
  EXPECT_EQ(Fire("e"), 1);
  EXPECT_EQ(TimesTold(Message::SoulInvoked), 0);
  EXPECT_EQ(TakeLog().size(), 1u);
}

TEST_F(VornSouls, ValuesAreSummedOrCompared) {
  Begin({On("e", R"([{"type":"value","pow":120},{"type":"none"}])"),
         On("e", R"({"type":"value","pow":90})")});
  // The sum adds up the distances from 100: 120 gives 20 and 90 gives -10, so 10. The special of
  // type none adds nothing but is announced too, which makes three.
  EXPECT_EQ(m.CollectPassiveSkillSum("e", true, true), 10);
  EXPECT_EQ(TimesTold(Message::SoulInvoked), 3);
  EXPECT_EQ(m.CollectPassiveSkillMax("e", Json()), 120);
}

TEST_F(VornSouls, TheStartOfARunAndOfLaterFloorsHaveTheirOwnEvents) {
  TestContent::SetParty(
      {With("EVENT", R"({"on_start":)" + Feeds(100) + R"(,"on_start2":)" + Feeds(100) + "}"),
       With("BOW", "BOW:60"), On("on_start3", Feeds(400))});
  run.Enter(1, 1);
  EXPECT_EQ(TimesTold(Message::SoulInvoked), 3);
  run.Wait();
  // Without a higher maximum there might be no room for the 400 that on_start3 feeds on the next
  // floor.
  player.maxSatiety = 999;
  const int satiety = player.satiety;
  run.TakeCommands();
  run.TakeGoal();
  // The bow's 60 arrows of the first floor are still there, so the second 60 is cut to the 39 that
  // make 99.
  EXPECT_EQ(Last(Message::ArrowsAdded).paramJson, R"({"0":"39"})");
  EXPECT_NEAR(player.satiety, satiety + 400, 50);
}

TEST_F(VornSouls, AnEnchantmentLaysItsStatusOrRunsItsSkill) {
  const std::string dead = Feeds(50, R"("for_dead":true,)");
  // POISON takes 9 hit points down to 4 but leaves 1 as it is, so it does not kill. A skill is not
  // run on a dead enemy unless it has for_dead.
  const std::tuple<std::string, int, std::function<bool(const EnemyClass&)>> cases[] = {
      {"SLEEP", 9, [](auto& enemy) { return enemy.sleepRateCount == 3; }},
      {"POISON", 9, [](auto& enemy) { return enemy.hitPoint == 4; }},
      {"POISON", 1, [](auto& enemy) { return enemy.hitPoint == 1; }},
      {"POISON", 0, [](auto& enemy) { return enemy.IsDead(); }},
      {Feeds(50), 9, [&](auto&) { return player.satiety == 51; }},
      {Feeds(50), 0, [&](auto&) { return player.satiety == 1; }},
      {dead, 0, [&](auto&) { return player.satiety == 51; }},
  };
  for (const auto& [param, hitPoints, holds] : cases) {
    Begin({With("ENCHANT", param)});
    EnemyClass& enemy = PutVictim(run.Near(1, 0));
    enemy.hitPoint = hitPoints;
    player.satiety = 1;
    m.InvokeEnchantSoul(enemy);
    EXPECT_TRUE(holds(enemy)) << param << hitPoints;
  }
}

TEST_F(VornSouls, ArmamentsAnswerBlowsKillsAndWounds) {
  using enum Abilities::Special;
  Wear(ArmKind::Weapon, ON_ATTACK, {}, 100, Feeds(100));
  Wear(ArmKind::Weapon, ON_KILLED, {}, 100, Feeds(200));
  Wear(ArmKind::Shield, ON_DAMAGE, {}, 50);
  EnemyClass& enemy = PutVictim(run.Near(1, 0));
  // The first blow leaves the enemy alive and feeds 100. The second kills, and about 200 is
  // expected, not the 300 that both armaments would feed together.
  for (const auto [hitPoints, satiety] : {std::array{1000, 100}, {1, 200}}) {
    enemy.hitPoint = hitPoints;
    player.satiety = 1;
    player.nextAttackMustHit = true;
    run.Attack(DIRECTION::EAST);
    EXPECT_NEAR(player.satiety, satiety, 1);
  }
  run.TakeDraws();
  m.BootAbilityOnDamage();
  EXPECT_EQ(run.TakeDraws(), 1) << "one without a skill rolls all the same";
}

TEST_F(VornSouls, WhoFallsToSpikesEnchantsNobody) {
  Wear(ArmKind::Shield, Abilities::Special::ON_DAMAGE, {}, 100,
       R"({"scope":"around","range":1,"special":{"type":"attack","amount":500}})");
  const auto row = run.content->NewEnemy("USE_ENCHANT");
  row->EnchantAttackCommand = "SLEEP,3";
  row->EnchantAttackStatusRate = 100;
  EnemyClass& enemy = run.PutEnemy(run.Near(1, 0), row);
  // The blow lands and the shield's 500 kills the enemy in return, so the sleep that was certain
  // to follow must not come.
  enemy.TryAttack(false);
  EXPECT_TRUE(enemy.IsDead());
  EXPECT_FALSE(player.IsSleep());
}

// Whatever a skill waits for happens once, with all rolls won.
class SampleSouls : public PlayerTest {
 protected:
  EnemyClass& Foe() {
    // Kill changes actionList, so the loop runs over a copy. Each kill also sets off the skills
    // that wait for one. The reference returned by the last Foe() should not be used after this.
    for (const int enemyNo : std::vector(run.enemies.actionList)) Kill(*run.enemies.Find(enemyNo));
    run.MovePlayer(run.At('@'));
    player.ResetStatusAilment();
    // A tenth of his health and a full brave gauge meet the conditions that ask for wounds or
    // bravery.
    player.hitPoint = player.maxHitPoint / 10;
    player.braveChainCount = player.maxBraveGuage;
    EnemyClass& enemy = run.PutEnemy(run.Near(0, 1), dummy_);
    enemy.hitPoint = enemy.maxHitPoint = 5000;
    return enemy;
  }

  void MeetEveryEvent() {
    for (const char* event : {"on_start", "on_start2", "on_start3", "on_floor", "on_calc_status",
                              "on_new_room", "on_trap", "on_drink", "on_burst", "on_brave_chain"}) {
      Foe();
      m.CollectInvokePskills(event);
    }
    for (const char* kind : {"SLEEP", "CONFUSE", "SLOW", "BIND", "POISON", "BLIND", "STEALGOLD"}) {
      m.CheckOnRevenge(Foe(), kind);
      m.VornProtectCheck(kind, true, true, false);
    }
    m.CheckVornCounter(Foe());
    m.InvokeEnchantSoul(Foe());
    m.VornGuardCheck(&Foe(), nullptr);
    m.checkBurstRecovery();
    m.vornBowPlus();
    m.BootAbilityOnAttack();
    m.BootAbilityOnKilledEnemy();
    m.BootAbilityOnDamage();
    m.GetAppendWandNum(TestContent::Item("W01"));
    m.WandCheck(true);
    for (const char* event : {"on_awake", "on_heal", "on_brave_down", "on_pick_gold"}) {
      m.CollectPassiveSkillSum(event, false, true);
    }
    Foe().IsLastAttackedPlayer = true;
    player.arrow = 5;
    m.shotArrow();
    Foe();
    player.hitPoint = player.maxHitPoint;
    player.nextAttackMustHit = player.nextAttackMustCritical = true;
    run.Attack(DIRECTION::SOUTH);
    Foe();
    m.addDamage(DamageInfo(1), true);
    // The deadly blow comes last, since the events before it need him alive; the caller has to
    // Begin again before the next round.
    m.addDamage(DamageInfo(9999), true);
    run.TakeCommands();
  }

 private:
  const std::shared_ptr<Master::Enemy> dummy_ = run.content->NewEnemy();
};

TEST_F(SampleSouls, EveryPassiveSkillRunsQuietly) {
  SwitchOn("Game.DebugAlwaysInvokeSoul");
  for (const auto& [id, skill] : Master::PassiveSkill::Dict) {
    for (const bool isBursted : {false, true}) {
      // This writes to the row of the master data itself, not to a copy, so the vorn below sees
      // the 100 for both states.
      skill->Pow = skill->BurstPow = 100;
      const Vorn vorn = TestContent::PlainVorn();
      vorn->PSkill = skill;
      vorn->Template->BraveGuage = 9;
      Begin({vorn});
      player.equippedVorns[0].bursted = isBursted;
      MeetEveryEvent();
      EXPECT_THAT(TakeLog(), IsEmpty()) << "passive skill " << id << (isBursted ? ", bursted" : "");
    }
  }
}

TEST_F(SampleSouls, EveryAbilityRunsQuietly) {
  const auto abilities = Master::AbilityTemplate::Dict.All();
  for (const auto& [id, ability] : abilities) {
    // A base and a maximum of 100 leave no chance in whether the ability fires.
    ability->BaseNum = ability->MaxNum = 100;
    Begin();
    Wear(ability->Kind == "S" ? ArmKind::Shield : ArmKind::Weapon, id);
    EnemyClass& enemy = Foe();
    m.BootAbilityOnAttack();
    m.BootAbilityOnKilledEnemy();
    m.BootAbilityOnDamage();
    m.BootAbilityOnProtect(Master::WordOf(ability->Param), true);
    const bool hasFired = std::ranges::any_of(Told(), [](Message message) {
      return message == Message::AbilityFired || message == Message::AbilityProtected;
    });
    // This has to be read before the attack below, which can fire abilities too. An ability
    // without Json that is no PROTECT must stay silent.
    EXPECT_EQ(hasFired, !ability->Json.empty() || ability->Special == Abilities::Special::PROTECT)
        << "ability " << id;
    player.hitPoint = player.maxHitPoint;
    if (!enemy.IsDead()) run.Attack(DIRECTION::SOUTH);
    EXPECT_THAT(TakeLog(), IsEmpty()) << "ability " << id;
  }
}

}  // namespace
}  // namespace RogueLib
