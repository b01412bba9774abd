/*
 * Checks how text is parsed into driver parameters, then how a single enemy record reacts to
 * modifiers, statuses, passing turns and script hooks. The parser tests use DriverParams alone;
 * the others put one enemy into a new room, usually through Alone, change its fields or call its
 * methods, and read the record back. Turns pass either through TurnStart, which touches one
 * record, or through run.Wait, which plays whole turns. Loops call Alone again in each case and
 * take a fresh reference, because the room is rebuilt each time.
 */
#include "tests/dungeon/enemy/EnemyTest.h"

namespace RogueLib {
namespace {

class EnemyRecord : public EnemyTest {};

TEST(DriverParamsTest, TextsAreReadItemByItem) {
  // Text after a second colon is dropped. A repeated name keeps its first place but takes the last
  // value, so the bare A at the end of "A:3,B,A" wipes the 3. Blanks go from the two ends only;
  // the one after the comma stays. Empty items leave nothing behind.
  const std::pair<const char*, const char*> cases[] = {
      {"A:1:2", "A:1"}, {"A,A:3", "A:3"}, {"A:3,B,A", "A,B"}, {" FLY, NotEXIT ", "FLY, NotEXIT"},
      {"", ""},         {",", ""}};
  for (const auto& [text, stored] : cases) {
    DriverParams params;
    params.Add(text);
    EXPECT_EQ(params.ToString(), stored) << text;
  }
}

TEST(DriverParamsTest, ValuesArePlainOrHaveEntries) {
  DriverParams params;
  // A value with an equals sign becomes entries and reads as empty through Plain. In D the
  // valueless x is kept with an empty text, while rate, given twice, is absent from the expected
  // entries. A plain number such as BIND2:5 answers even when asked for the key e; SILENCE2, which
  // has entries but no e, gives nullopt.
  params.Add("TYPE:a=b,BIND2:5,ROCK2,D:req=hp&x&rate=1&rate=2,SILENCE2:s=4&t=2");
  EXPECT_EQ(params.Plain("TYPE"), "");
  EXPECT_EQ(params.Number("BIND2", "BIND2"), 5);
  EXPECT_TRUE(params.HasPrefix("ROCK"));
  EXPECT_FALSE(params.Has("ROCK"));
  EXPECT_EQ(params.EntriesOf("D"), (DriverParams::Entries{{"req", "hp"}, {"x", ""}}));
  EXPECT_EQ(params.NumberFor("SILENCE2", "t"), 2);
  EXPECT_EQ(params.NumberFor("SILENCE2", "e"), std::nullopt);
  EXPECT_EQ(params.NumberFor("BIND2", "e"), 5);
}

TEST_F(EnemyRecord, ModifiersRaiseStatsOrAddUp) {
  EnemyClass& enemy = Alone("BARE,KV:a=1");
  enemy.maxHitPoint = 101;
  enemy.hitPoint = 40;
  // HP_UP lifts current and maximum hit points by the same 50, so the wound of 61 stays. It and
  // ATTACK_UP go into the stats and never show in the parameter text. BARE stays without a number,
  // KV loses its entry, and X is created with 2 and then summed to 4.
  enemy.ModifyDriverParams({{"HP_UP", 50}, {"ATTACK_UP", 12}, {"BARE", 2}, {"KV", 1}, {"X", 2}});
  enemy.ModifyDriverParam("X", 2);
  EXPECT_EQ(enemy.hitPoint, 90);
  EXPECT_EQ(enemy.maxHitPoint, 151);
  EXPECT_EQ(enemy.attack, 22);
  EXPECT_EQ(enemy.DriverParamToString(), "BARE,KV,X:4");
}

TEST_F(EnemyRecord, SleepAtBirth) {
  const struct {
    int sleepRate, deepRate;
    const char* letters;
    const char* params;
    // The last three columns are the expected counters and the number of random draws. A deep rate
    // of 100 is stored as 228, which is 128 more, but 127 stays 127. AWAKE and PROTECT_SLEEP leave
    // both counters at 0 without a draw.
    int sleep, deep, draws;
  } cases[] = {
      {3, 0, "", "", 3, 0, 0},        {0, 100, "", "", 0, 228, 0},
      {0, 127, "s", "", 127, 127, 0}, {127, 20, "sa", "", 0, 0, 2},
      {5, 0, "", "AWAKE", 0, 0, 0},   {5, 0, "", "ROCK2,PROTECT_SLEEP", 0, 0, 0},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    run.OpenRoom();
    const auto row = run.content->NewEnemy(c.params);
    row->SleepRate = c.sleepRate;
    row->DeepsleepRate = c.deepRate;
    row->ExtraData = c.letters;
    ASSERT_TRUE(run.enemies.Create(run.Near(2, 0), row, 0));
    // The number 1 holds only because no earlier Create was refused in this room; a refusal would
    // move the search on.
    EXPECT_EQ(run.enemies.Find(1)->sleepRateCount, c.sleep);
    EXPECT_EQ(run.enemies.Find(1)->deepSleepRateCount, c.deep);
    EXPECT_EQ(run.TakeDraws(), c.draws);
  }
}

TEST_F(EnemyRecord, NobodyIsBornDead) {
  const auto row = run.content->NewEnemy();
  // A row with 0 hit points still gives an enemy that is alive, since the value is raised to 1.
  row->HitPoint = 0;
  EXPECT_EQ(Alone(row).hitPoint, 1);
}

TEST_F(EnemyRecord, StatusesOverwriteAndExcludeEachOther) {
  EnemyClass& enemy = Alone("");
  // The later poison replaces the earlier one even when it is shorter: 9 becomes 2, neither the
  // larger nor the sum.
  enemy.UpdatePoison(9);
  EXPECT_TRUE(enemy.UpdatePoison(2));
  EXPECT_EQ(enemy.poisonRateCount, 2);

  enemy.UpdateSleep(4);
  EXPECT_FALSE(enemy.UpdateDeepSleep(4));
  enemy.UpdateDormant(127);
  // A sleep refused during sleep paralysis still has an effect: the paralysis is cut from 10 to 1.
  // The sleep of 4 from before is gone by then.
  enemy.sleepParalysisRateCount = 10;
  EXPECT_FALSE(enemy.UpdateSleep(5));
  EXPECT_EQ(enemy.sleepRateCount, 0);
  EXPECT_EQ(enemy.sleepParalysisRateCount, 1);

  // Slow and haste cancel out entirely; no remainder of 2 is left from 5 and 3.
  enemy.UpdateSlow(5);
  enemy.UpdateHaste(3);
  EXPECT_FALSE(enemy.IsSlow() || enemy.IsHaste());
}

TEST_F(EnemyRecord, TurnsOfParametersRunOut) {
  EnemyClass& enemy =
      Alone("NotCOUNTER:turn=3,NotENCHANT:turn=127,DANGER_ESCAPE:req=hp,SUICIDE:turn=5");
  // One turn has already been counted when Alone returns, so 3 reads 2 and 5 reads 4. A turn of
  // 127 is not counted down, and DANGER_ESCAPE no longer shows.
  EXPECT_EQ(enemy.DriverParamToString(), "NotENCHANT:turn=127,NotCOUNTER:turn=2,SUICIDE:turn=4");
  // Passing false counts nothing. The two calls with true take NotCOUNTER from 2 to 0, which
  // removes it, and SUICIDE from 4 to 2.
  enemy.TurnStart(false);
  enemy.TurnStart(true);
  enemy.TurnStart(true);
  EXPECT_EQ(enemy.DriverParamToString(), "NotENCHANT:turn=127,SUICIDE:turn=2");
}

TEST_F(EnemyRecord, SpeedIsHowOftenItActs) {
  const struct {
    int agility, haste, slow, blows;
  } cases[] = {{100, 0, 0, 4}, {50, 0, 0, 2}, {150, 0, 0, 6}, {100, 127, 0, 8}, {100, 0, 127, 2}};
  for (const auto& c : cases) {
    EnemyClass& enemy = Alone("");
    enemy.agility = c.agility;
    enemy.hasteRateCount = c.haste;
    enemy.slowRateCount = c.slow;
    enemy.TurnStart(true);
    run.Wait(4);
    EXPECT_EQ(Count(Message::EnemyHit), c.blows) << c.agility << " " << c.haste << " " << c.slow;
  }
}

TEST_F(EnemyRecord, TheSecondBindWaitsForTheFightToBegin) {
  EnemyClass& enemy = Alone("BIND2:2");
  run.map.EventCommandSetValue("NotSpawnBoss=0");
  // The same call to TurnStart leaves the count at 2 until the map value activeboss is set, and
  // only then takes it to 1.
  enemy.bind2RateCount = 2;
  enemy.TurnStart(true);
  EXPECT_EQ(enemy.bind2RateCount, 2);
  run.map.EventCommandSetValue("activeboss=1");
  enemy.TurnStart(true);
  EXPECT_EQ(enemy.bind2RateCount, 1);
}

TEST_F(EnemyRecord, HooksComeInTheOrderOfATurn) {
  TestContent::RunScript(R"(
    Spy = {}
    seen = ""
    for _, hook in ipairs{"CreateAfter", "BeforeTurnStart", "OverrideAttackSkillCommand", "CheckAttack",
                          "AfterMovedPosition"} do
      Spy[hook] = function() seen = seen .. hook .. " " end
    end
    function Spy.OverrideMoveAction(enemy, player)
      seen = seen .. "Move" .. (enemy.position.x - player.position.x) .. " "
      enemy.intParam1 = enemy.decision.rangeToPlayer
    end
    function Spy.OnProtect(enemy, kind) return kind == "SLEEP" end)");
  // Four cells away the enemy has to move rather than strike, which brings the movement hooks into
  // the sequence.
  EnemyClass& enemy = Alone("TYPE:Spy", {4, 0});
  run.Wait();
  // The attack pair runs twice before the move, so a script must bear being asked more than once
  // in a turn. Passing seen to assert prints the real order on failure.
  TestContent::RunScript(R"(assert(seen == "CreateAfter BeforeTurnStart OverrideAttackSkillCommand "
      .. "CheckAttack OverrideAttackSkillCommand CheckAttack Move4 AfterMovedPosition BeforeTurnStart ", seen))");
  EXPECT_EQ(enemy.intParam1, 4);
  EXPECT_TRUE(enemy.IsProtected("SLEEP", true));
  EXPECT_FALSE(enemy.IsProtected("BIND", true));
}

TEST_F(EnemyRecord, AScriptCannotStackEnemies) {
  TestContent::RunScript(R"(
    Pusher = {}
    function Pusher.CheckAttack(enemy, player) enemy.saveNewPosition = player.position end)");
  // The script aims the enemy at the player's own cell during its attack check. The enemy stays
  // where it was, which keeps one figure to a cell.
  EnemyClass& enemy = Alone("TYPE:Pusher");
  run.Wait();
  EXPECT_EQ(enemy.position, run.Near(1, 0));
}

}  // namespace
}  // namespace RogueLib
