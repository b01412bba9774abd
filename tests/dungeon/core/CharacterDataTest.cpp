/*
 * Checks the rules of a character's own record: limits on hit points, gold and tactical points,
 * the turn count, copying, and how a hit is booked between attacker and target. The local Fighter
 * logs the hooks that damage sets off, so a test can compare the exact order of calls on either
 * side. Tests that touch the floor, the command queue or a party battle build a TestRun first, and
 * the party battle adds a PartyDouble over the enemies it has placed. The plain arithmetic tests
 * need a Fighter alone.
 */
#include <gmock/gmock.h>

#include "dungeon/core/characters/CharacterData.h"
#include "dungeon/core/grid/DirectionHelper.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "tests/dungeon/core/PartyDouble.h"
#include "tests/dungeon/support/TestRun.h"

namespace RogueLib {
namespace {

using testing::ElementsAre;
using Calls = std::vector<std::string>;

// A character with nothing but its record. Takes every hit in full.
class Fighter : public CharacterData {
 public:
  // The hit points are set after Reset, so each test starts from 100 of 100 whatever Reset leaves
  // behind. Without a record the hooks stay silent.
  explicit Fighter(Calls* record = nullptr) : calls_(record) {
    Reset();
    hitPoint = maxHitPoint = 100;
  }

  using CharacterData::AddDamage;
  using CharacterData::AddDamageNoAfterCheck;
  void FromAttacked(CharacterData*) override { Note("FromAttacked"); }
  // Returns whether this hit left the fighter dead, which is the answer the attacker's overload
  // passes on in the tests below.
  bool AddDamage(const DamageInfo& damage) override {
    Note("AddDamage");
    AddHitPoint(-damage.Num());
    return IsDead();
  }
  // Goes through the virtual AddDamage, so a hit without after-check is noted as "AddDamage" too.
  void AddDamageNoAfterCheck(const DamageInfo& damage) override { AddDamage(damage); }
  void OnKillEntity(CharacterData&, bool) override { Note("OnKillEntity"); }
  void OnAfterDamaged(CharacterData&) override { Note("OnAfterDamaged"); }

  void SkipTurn(int) override {}
  CharacterType Type() const override { return CharacterType::Player; }
  std::string Name() const override { return "Fighter"; }
  WALKFLY WalkFlyType() const override { return WALKFLY::WALK; }
  ELEMENT::TYPE GetElement() const override { return ELEMENT::TYPE::NONE; }
  bool IsProtected(std::string_view, bool) override { return false; }
  void MoveTo(POINT to, bool) override { position = to; }
  void Update() override {}
  void UpdateStatusIcon() override {}

 private:
  void Note(const char* call) {
    if (calls_) calls_->push_back(call);
  }

  // Not owned and may be null. A record that is given has to outlive the fighter.
  Calls* calls_;
};

TEST(CharacterData, KeepsItsValuesWithinBounds) {
  TestRun run;
  run.engine.StageLoad(101);
  run.map.dungeonData->MaxGold = 1000;
  Fighter fighter;
  fighter.hitPoint = 4;
  // A loss is answered as a positive amount: 4 points minus 10 gives 4, the points there were to
  // lose.
  EXPECT_EQ(fighter.AddHitPoint(-10), 4);
  fighter.hitPoint = 90;
  EXPECT_EQ(fighter.AddHitPoint(30), 10);
  fighter.hitPoint = 120;
  // Above the maximum, a gain of 30 on 120 of 100 points answers 0, whereas a change of 0 answers
  // -20, the way back down to the maximum.
  EXPECT_EQ(fighter.AddHitPoint(30), 0);
  EXPECT_EQ(fighter.AddHitPoint(0), -20);

  fighter.gold = 950;
  EXPECT_EQ(fighter.AddGold(100), 50);
  EXPECT_TRUE(fighter.IsMaxGold() && fighter.IsOverMaxGold(0));
  fighter.gold = 200;
  // Unlike hit points, lost gold is answered with its sign: 200 minus 500 gives -200. The upper
  // end is the dungeon's MaxGold, so 950 plus 100 takes only 50.
  EXPECT_EQ(fighter.AddGold(-500), -200);

  fighter.AddTacticalPoint(5000);
  EXPECT_EQ(fighter.tacticalPoint, 1000);
  fighter.AddTacticalPoint(-1050);
  EXPECT_EQ(fighter.tacticalPoint, 0);
}

TEST(CharacterData, RaisesItsMaximum) {
  struct {
    bool grow, fill;
    int value, hitPoint, max;
  } const cases[] = {{false, false, 50, 60, 150},
                     {true, false, 50, 110, 150},
                     {false, true, 50, 150, 150},
                     {false, false, -60, 40, 40},
                     {false, true, 40000, 32767, 32767}};
  for (const auto& c : cases) {
    Fighter fighter;
    fighter.hitPoint = 60;
    fighter.AddMaxHitPoint(c.value, c.grow, c.fill);
    EXPECT_EQ(fighter.hitPoint, c.hitPoint);
    EXPECT_EQ(fighter.maxHitPoint, c.max);
  }
}

TEST(CharacterData, TurnsSpeedIntoActions) {
  Fighter fighter;
  std::vector<int> actions;
  // Every 100 points of speed make one action and the rest is carried over: 150 gives 1 and keeps
  // 50, the next 150 makes 200 and gives 2, then 50 gives none and the second 50 completes one.
  for (int speed : {150, 150, 50, 50, 0, 250}) {
    fighter.CalculateTurnCount(speed);
    actions.push_back(fighter.turnCounter);
  }
  EXPECT_THAT(actions, ElementsAre(1, 2, 0, 1, 0, 2));
  EXPECT_EQ(fighter.agilityCounter, 50);
  // The division rounds down, so the rest stays positive: 50 - 80 = -30 becomes -1 action and a
  // rest of 70.
  fighter.CalculateTurnCount(-80);
  EXPECT_EQ(fighter.turnCounter, -1);
  EXPECT_EQ(fighter.agilityCounter, 70);

  // What haste and slow make of the actions that are left.
  struct {
    // Names the status counter to set before the call; null means that no such status is running.
    int StatusCounters::*running;
    bool isHaste;
    int before, after;
  } const cases[] = {
      {nullptr, true, 6, 10},
      {nullptr, true, 0, 0},
      {nullptr, false, 5, 2},
      {nullptr, false, 1, 0},
      {&StatusCounters::hasteRateCount, true, 3, 3},
      {&StatusCounters::slowRateCount, true, 3, 3},
      {&StatusCounters::slowRateCount, false, 3, 3},
      {&StatusCounters::sleepParalysisRateCount, false, 3, 3},
  };
  for (const auto& c : cases) {
    Fighter other;
    other.turnCounter = c.before;
    if (c.running) other.*c.running = 5;
    other.RetryTurn(c.isHaste);
    EXPECT_EQ(other.turnCounter, c.after);
    // A single action halved to none leaves 50 in the agility counter, half the price of an
    // action. The half lost from 5 is not kept.
    EXPECT_EQ(other.agilityCounter, c.before == 1 ? 50 : 0);
  }
}

TEST(CharacterData, CopiesAnotherOneOntoItsOwnCell) {
  TestRun run;
  run.map.mapArray(5, 9).roomNo = 1;
  Fighter source, copy;
  source.position = {30, 9};
  source.level = 7;
  source.turnCounter = 3;
  source.UpdatePowerUp(127, 2);
  copy.position = {5, 9};
  copy.Copy(source);
  EXPECT_EQ(copy.position, POINT(5, 9));
  // Neither fighter's room is set here, so the 1 can only come from the map cell that the copy
  // stands on.
  EXPECT_EQ(copy.inRoomNo, 1);
  EXPECT_EQ(copy.level, 7);
  EXPECT_EQ(copy.tacticalPoint, 100);
  // The actions left to the source, 3 here, are not handed over.
  EXPECT_EQ(copy.turnCounter, 0);
  EXPECT_EQ(copy.powerUpValue, 2);  // or its attacks would do nothing
}

TEST(CharacterData, BooksAKillOnce) {
  TestRun run;
  Calls calls, attackerCalls;
  Fighter target(&calls), attacker(&attackerCalls);
  // Of 100 points 99 go, so the first hit does not kill; the second does. The third meets a dead
  // target: it still answers true but calls no hook on either side, so the attacker gets its kill
  // once.
  EXPECT_FALSE(target.AddDamage(&attacker, 99));
  EXPECT_TRUE(target.AddDamage(&attacker, 99));
  EXPECT_TRUE(target.AddDamage(&attacker, 99));
  EXPECT_THAT(calls, ElementsAre("FromAttacked", "AddDamage", "FromAttacked", "AddDamage"));
  EXPECT_THAT(attackerCalls, ElementsAre("OnKillEntity"));

  // A hit may come without an attacker, both when it kills and when it strikes someone already
  // dead.
  Fighter lonely;
  EXPECT_TRUE(lonely.AddDamage(nullptr, 100));
  lonely.AddDamageNoAfterCheck(nullptr, DamageInfo(1));

  // Several hits in one go: no reaction until the last.
  Fighter struck;
  // The record still holds the kill from above, which would blur the order checked below.
  attackerCalls.clear();
  struck.AddDamageNoAfterCheck(&attacker, DamageInfo(1));
  struck.AddDamageNoAfterCheck(&attacker, DamageInfo(99));
  struck.AddDamageAfterCheck(&attacker);
  EXPECT_THAT(attackerCalls, ElementsAre("OnKillEntity", "OnAfterDamaged"));
}

TEST(CharacterData, LetsABombGoUnbooked) {
  TestRun run;
  run.OpenRoom();
  Calls attackerCalls;
  Fighter attacker(&attackerCalls);
  EnemyClass& bomb = run.PutEnemy(run.Near(2, 0), "EXPLOSIONCENTER");
  // The explosion kills the bomb and clears it from its cell, with the usual message of defeat,
  // but the attacker is not told of a kill.
  EXPECT_TRUE(bomb.AddDamage(&attacker, DamageInfo(100, 1, ELEMENT::TYPE::EXPLOSION)));
  EXPECT_THAT(run.TakeMessages(), testing::Contains(Message::EnemyDefeated));
  EXPECT_EQ(run.map.mapArray[run.Near(2, 0)].enemyNo, 0);
  EXPECT_TRUE(attackerCalls.empty());
}

TEST(CharacterData, TalliesHitsInAPartyBattle) {
  TestRun run;
  run.OpenRoom();
  EnemyClass& attacker = run.PutEnemy(run.Near(1, 0));
  EnemyClass& target = run.PutEnemy(run.Near(2, 0));
  EnemyClass& owner = run.PutEnemy(run.Near(3, 0), "SPLIT:OWNER");
  EnemyClass& part = run.PutEnemy(run.Near(4, 0), "SPLIT:CHILD");
  PartyDouble battle(run);
  battle.field = {&target};
  // The last damage command decides, and with no such command the answer is false.
  const auto wasOverKill = [&] {
    bool isOverKill = false;
    for (const COMMAND::DATA& command : run.TakeCommands()) {
      if (const auto* hit = std::get_if<DamageInfo>(&command.obj)) isOverKill = hit->IsOverKill;
    }
    return isOverKill;
  };
  EXPECT_FALSE(target.AddDamage(&attacker, 30));
  EXPECT_EQ(attacker.pvpData.yoDamage, 30);
  EXPECT_EQ(target.pvpData.hiDamage, 30);

  // A hit on one part of a split member lands on the owner of its party, whose state the others
  // take over before it does.
  owner.pvpData.partyNo = part.pvpData.partyNo = 2;
  battle.field = {&target, &owner, &part};
  // The part keeps 100 points because it takes over what the owner had before the hit; the owner
  // then drops from 100 to 70 and gets the 30 in its tally.
  EXPECT_FALSE(part.AddDamage(&attacker, 30));
  EXPECT_EQ(owner.hitPoint, 70);
  EXPECT_EQ(owner.pvpData.hiDamage, 30);
  EXPECT_EQ(part.hitPoint, 100);
  EXPECT_FALSE(wasOverKill());
  // As a ghost the owner can lose its last 70 points without the hit counting as a kill; the
  // command is marked as overkill instead. The part now shows 70, the owner's points before this
  // hit.
  owner.IsGhost = true;
  EXPECT_FALSE(part.AddDamage(&attacker, 70));
  EXPECT_TRUE(wasOverKill());
  EXPECT_EQ(part.hitPoint, 70);
  // Both flags are cleared, since the part takes over the owner's state. The spent owner then
  // answers even a hit of 1 with true.
  owner.IsGhost = part.IsGhost = false;
  EXPECT_TRUE(part.AddDamage(&attacker, 1));

  battle.field = {&target, &part};  // without an owner nobody takes it
  part.hitPoint = 10;
  EXPECT_FALSE(part.AddDamage(&attacker, 30));
}

TEST(CharacterData, SeesOthersInItsRoomAndNextToIt) {
  TestRun run;
  Fighter player, enemy;
  player.position = {5, 5};
  enemy.position = {9, 9};
  player.inRoomNo = enemy.inRoomNo = 1;
  EXPECT_TRUE(DirectionHelper::CheckVisibility(player, enemy));
  // A door cell does not count as seen from inside the room, although both room numbers are still
  // 1.
  run.map.mapArray(9, 9).isDoorBit = 1;
  EXPECT_FALSE(DirectionHelper::CheckVisibility(player, enemy));
  enemy.position = {6, 6};
  // Neighbouring cells see each other across different rooms.
  enemy.inRoomNo = 2;
  EXPECT_TRUE(DirectionHelper::CheckVisibility(player, enemy));
  // Room 0 is no shared room: two cells apart, the two do not see each other.
  player.inRoomNo = enemy.inRoomNo = 0;
  enemy.position = {7, 5};
  EXPECT_FALSE(DirectionHelper::CheckVisibility(player, enemy));
}

}  // namespace
}  // namespace RogueLib
