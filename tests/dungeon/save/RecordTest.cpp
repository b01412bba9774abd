// Records that are whole, old, cut and damaged. SAVE_CUT_STEP=1 cuts one at every length, and
// SAVE_DAMAGES says how many damaged ones are tried.

#include <gmock/gmock.h>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "dungeon/core/commands/CommandQueueManager.h"
#include "dungeon/core/run/RogueDataManager.h"
#include "foundation/locale/pqLang.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "tests/dungeon/save/HandMadeRecord.h"
#include "tests/dungeon/support/Bot.h"
#include "tests/dungeon/support/TestRun.h"
#include "tests/support/Environment.h"
#include "tests/support/Expect.h"
#include "tests/support/LogLines.h"

namespace RogueLib {
namespace {

using testing::ElementsAre;
using testing::StartsWith;

// Loads records into the run and compares what comes out. Without the automatic start a load only
// fills the objects and leaves the engine in no phase, so a test sees the values before a turn has
// changed them; a test that goes on to play starts the stage itself or sets the flag again.
class SavedRecord : public testing::Test {
 protected:
  SavedRecord() { saves.isAutoStartFlag = false; }

  void Load(const HandMadeRecord& record) {
    ASSERT_TRUE(saves.LoadRecord(record.Bytes())) << saves.ErrorMessage;
  }

  TestRun run;
  LoadSaveManager& saves = run.saves;
  MapManager& map = run.map;
  PlayerClass& p = run.player;
};

// That they are first, first + 1, and so on.
void ExpectCounting(int first, std::initializer_list<int> values) {
  for (const int value : values) EXPECT_EQ(value, first++);
}

TEST_F(SavedRecord, OfEachVersionIsRead) {
  for (const int version : {21, 22, 23, 24}) {
    SCOPED_TRACE(version);
    Load({.version = version});
    // What a version does not have yet gets a neutral value: no items, 0 for what is added and 1
    // for the rates of items. For armRate it is 0 and not 1.
    EXPECT_EQ(map.floorAvailableItems.size(), version >= 23 ? 2u : 0u);
    EXPECT_EQ(p.adjust.attackItem, version >= 22 ? 16 : 0);
    EXPECT_EQ(p.adjust.defenseItem, version >= 22 ? 18 : 0);
    EXPECT_EQ(p.itemRate, version >= 23 ? 6 : 1);
    EXPECT_EQ(p.armRate, version >= 24 ? 7 : 0);
    EXPECT_EQ(p.exStackItemRate, version >= 23 ? 8 : 1);
    EXPECT_EQ(p.IsBraveZoneSoul, version >= 24);
    EXPECT_EQ(p.equippedArmament.size(), version >= 24 ? 2u : 0u);

    // With those made up for, it is the newest version's, to the byte.
    map.floorAvailableItems.clear();
    for (const char* code : {"I01", "B01"}) {
      map.floorAvailableItems.push_back(ExcelDataManager::Instance()->GetItemFromItemCode(code));
    }
    p.adjust.attackItem = 16, p.adjust.defenseItem = 18;
    p.itemRate = 6, p.armRate = 7, p.exStackItemRate = 8;
    p.IsBraveZoneSoul = true;
    const std::string fromOld = saves.WriteStream();
    Load({});
    // A record older than 24 has no armaments, so those that Load({}) has just brought are dropped
    // for the comparison.
    if (version < 24) p.equippedArmament.clear();
    // Compared inside EXPECT_TRUE because EXPECT_EQ would print many thousands of binary bytes.
    EXPECT_TRUE(fromOld == saves.WriteStream());

    ASSERT_TRUE(saves.LoadRecord(HandMadeRecord{.version = version}.Bytes() + "and more"));
    // The hand-made player has his ailments running, sleep and paralysis among them, which would
    // get in the way of playing on.
    p.ResetStatusAilment();
    run.engine.StartStage();
    run.Play();
    run.Wait();
  }
}

TEST_F(SavedRecord, IsWrittenAsItWasMadeByHand) {
  Load({});
  const std::string written = saves.WriteStream();
  const std::string byHand = HandMadeRecord().Bytes();
  // mismatch stops at the first difference, so the message names the byte to look up in
  // HandMadeRecord.cpp.
  EXPECT_TRUE(written == byHand) << "from byte "
                                 << std::ranges::mismatch(written, byHand).in1 - written.begin();
  EXPECT_EQ(run.engine.phase, PHASE::NONE);
}

TEST_F(SavedRecord, GivesTheRunAndTheFloorTheirValues) {
  Load({});
  const SYSTEM::Data& game = run.engine.SystemData();
  EXPECT_EQ(std::tie(game.gameSeed, game.bgmAfterContinue, game.playTime, game.continueCount,
                     game.stageStepCount, game.floorStepCount, game.isClearBit),
            std::tuple(-77, "boss", 12.5f, 3, 40000, 5, 1));
  EXPECT_EQ(game.playGuid, std::string(200, 'g'));
  // Seed 4711 and 40 draws must bring the generator to the same place, which the next number
  // shows.
  EXPECT_EQ(RogueDataManager::Random().NextUInt32(), Random::RandomXS(4711, 40).NextUInt32());
  EXPECT_EQ(std::tie(run.engine.Stage().dungeonId, map.nextStageId), std::tuple(1, 103));
  EXPECT_TRUE(map.mapchipNoData);

  const MAP::FLOOR& cell = map.mapArray(7, 8);
  ExpectCounting(1, {cell.baseMapChipId, cell.backMapChipId, cell.backFrontMapChipId});
  ExpectCounting(1, {cell.roomNo, cell.trapExcelId, cell.elementPositiveBit});
  ExpectCounting(16, {cell.walkMoveBit, cell.flyMoveBit, cell.directAttackBit});
  EXPECT_EQ(cell.frontMapChipId, 60000);
  EXPECT_TRUE(map.IsGoalCommand({7, 8}) && cell.damageCommand == "[]" && cell.isObstacles);
  EXPECT_TRUE(cell.isTeleportBit && cell.isHazeBit && cell.isViewTrapBit && cell.isPlusTurnBit);
  const MAP::FLOOR& door = map.mapArray(6, 8);
  EXPECT_TRUE(door.isDoorBit && door.isFogBit && door.isBossHouseBit && door.isMinimapBit);
  EXPECT_TRUE(map.mapArray(5, 8).isWalkBit && map.mapArray(5, 8).isWalkmapBit);

  EXPECT_THAT(map.startPointList, ElementsAre(POINT(5, 8), POINT(7, 8)));
  EXPECT_THAT(map.teleportPointList, ElementsAre(POINT(6, 8), POINT(7, 8)));
  EXPECT_EQ(map.startPoint, POINT(5, 8));
  EXPECT_EQ(map.goalPointList.at(0).Value, 15);
  EXPECT_THAT(map.Room(1).position, ElementsAre(POINT(7, 8), POINT(6, 8)));
  EXPECT_EQ(map.enemyPointDictList.at(1).at(0).Value, -2);
  EXPECT_EQ(map.delayEventList.at(0).point, POINT(5, 9));
  EXPECT_THAT(map.triggerEventList.at(0).targetId, ElementsAre(101, 0));

  const MAP::ITEM::DATA& gold = *map.getItemData(7, 8);
  // 40000 is more than a signed number of two bytes holds, and the byte 0xFB has to come back as
  // -5.
  EXPECT_EQ(std::tie(gold.stackCount, gold.durability, gold.attackAdjust, gold.defenseAdjust),
            std::tuple(40000, 3, 4, -5));
  EXPECT_TRUE(gold.IsFloor() && gold.IsShow() && gold.IsCurse() && !gold.IsCoating());
  EXPECT_EQ(ExcelDataManager::Instance()->DummyItemNoDict().at("I01").id, 300);
}

TEST_F(SavedRecord, GivesThePlayerHisValues) {
  Load({});
  EXPECT_EQ(std::tie(p.recoveryPoint, p.stepRate, p.burstRate, p.goldRate, p.expRate),
            std::tuple(0.25f, 2, 3, 4, 5));
  EXPECT_EQ(std::tie(p.experience, p.gold, p.vorn, p.hitPoint, p.maxHitPoint, p.adjust.attack),
            std::tuple(70000, 90000, -2, 55, 66, -1));
  const PLAYER::PLAYERADJUST& a = p.adjust;
  ExpectCounting(9, {p.countSacrifice, p.tacticalPoint, p.attack, p.defense, a.maxHP, a.maxHP2});
  // Offsets and signs bring the odd ones into the row: satiety 126 counts as 26, maxSatiety 128 as
  // 28, agilityCounter -29 as 29.
  ExpectCounting(
      17, {a.defense, a.defenseItem, a.critical, a.miss, a.sneak, a.cureRate, a.getGold, p.maxCost,
           p.cost, p.satiety - 100, a.satiety, p.maxSatiety - 100, -p.agilityCounter});
  EXPECT_EQ(std::tie(p.name, p.direction, p.level, p.arrow, p.getVorns.at(0).PlusDefense),
            std::tuple("ユウ", DIRECTION::EAST, 200, 33, 2));
  ExpectCounting(101, {p.attackPercent, p.defensePercent, p.strengthPercent});
  // clang-format off
  ExpectCounting(1, {
      p.sleepRateCount, p.deepSleepRateCount, p.dormantRateCount, p.bindRateCount, p.stunRateCount,
      p.poisonRateCount, p.paralysisRateCount, p.blindRateCount, p.hallucinatoryRateCount,
      p.confuseRateCount, p.petrificationRateCount, p.weakenedRateCount, p.powerUpRateCount,
      p.powerDownRateCount, p.berserkRateCount, p.protectRateCount, p.silenceRateCount,
      p.shellRateCount, p.sneakRateCount, p.invisibleRateCount, p.regenRateCount, p.hasteRateCount,
      p.slowRateCount, p.mapEyeRateCount, p.enemyEyeRateCount, p.itemEyeRateCount,
      p.trapEyeRateCount, p.invincibleRateCount, p.sleepParalysisRateCount, p.keepBraveRateCount,
      p.damageFloorRateCount, p.attributeFireRateCount, p.attributeWaterRateCount,
      p.attributeTreeRateCount, p.attributeLightRateCount, p.attributeDarkRateCount});
  // clang-format on
  EXPECT_EQ(std::tie(p.amplifierDamageFloor, p.amplifierAttributeDark), std::tuple(1.5f, 6.5f));
  ExpectCounting(41, {p.strength, p.maxStrength, p.additionalHunger, p.hungerCounter});
  EXPECT_THAT(p.braveSkillsInTurn, ElementsAre(true, false, true));
  ExpectCounting(1, {p.killCountInTurn, p.killChainCount, p.overkillCount, int(p.killType),
                     p.killTypeParam, p.braveChainCount});
  EXPECT_TRUE(p.nextAttackMustHit && p.braveSkillInTurn && p.IsActiveTurn && p.IsUsedItem);
  ExpectCounting(51, {p.countKilledEnemy, p.countSwingStaff, p.countShotArrow, p.countReadScrool,
                      p.countDrinkPotion, p.countUseSkill, p.countBootedTrap, p.countMaxCombo,
                      p.countMaxHitPoint});

  const PLAYER::VORN& first = p.equippedVorns[0];
  EXPECT_EQ(std::tie(first.vorn->Id, first.burstCost, first.burstPoint, first.skillCooldown),
            std::tuple(3, 500, 60, 7));
  EXPECT_THAT(p.usedVornIds, ElementsAre(int64_t{1} << 40, 2));
  // An armament with the id 0 is an empty slot, not a fault.
  EXPECT_FALSE(p.equippedArmament[0].armament);
  const Armament& arm = *p.equippedArmament[1].armament;
  ExpectCounting(1, {arm.ArmId, arm.Level, arm.FixedHp, arm.FixedAttack, arm.FixedDefense,
                     arm.SlotNum, arm.SoulId0, arm.SoulLevel0, arm.SoulId1});
  ExpectCounting(-1, {p.elementAttack[0], p.elementDefense[0], p.elementAttack[1]});
  const PLAYER::BAG& item = p.bag[0];
  EXPECT_EQ(std::tie(item.attackAdjust, item.stackCount, item.sortValue),
            std::tuple(-2, 200, 1234567890123));
  EXPECT_TRUE(item.IsValue("opened") && item.IsEquipment() && item.IsCoating());
  EXPECT_EQ(p.exbag.at(0).itemId, 24);
}

TEST_F(SavedRecord, GivesTheEnemiesTheirValuesAndPutsBossesFirst) {
  Load({.enemies = {{1, 5001}, {7}, {2, 5001}, {9}, {3}}});
  // 5001 is the boss here. Each boss goes in front of those already there, so 1 and then 2 end as
  // 2, 1; the others keep the record's order.
  EXPECT_THAT(run.enemies.actionList, ElementsAre(2, 1, 7, 9, 3));
  const EnemyClass& e = run.enemies.enemyClasses[7];
  EXPECT_EQ(e.walkflyType, WALKFLY::FLY);
  EXPECT_EQ(std::tie(e.powerUpValue, e.floatParam4, e.intParam1, e.mimeticExcelId, e.hitPoint,
                     e.tacticalPoint, e.attack, e.haveExperience, e.gold, e.moveStopCounter),
            std::tuple(1.5f, 4, 5, 102, 30, -1, 12, 50000, 60000, -3));
  ExpectCounting(17, {e.haveVornLevel, e.haveVornPlusHp, e.haveVornPlusAttack,
                      e.haveVornPlusDefense, -e.agilityCounter});
  EXPECT_EQ(
      std::tie(e.position, e.targetPosition, e.level, e.elementType, e.actionMode),
      std::tuple(POINT(6, 8), POINT(7, 9), 4, ELEMENT::TYPE::TREE, ENEMY::ACTION_MODE::SLEEP));
  ExpectCounting(3, {e.dormantRateCount, e.bindRateCount, e.bind2RateCount, e.stunRateCount});
  ExpectCounting(18, {e.silenceRateCount, e.silence2RateCount, e.shellRateCount});
  ExpectCounting(25, {e.slowRateCount, e.invincibleRateCount, e.sleepParalysisRateCount});
  EXPECT_TRUE(e.IsViewPlayer && e.IsDangerEscape && e.IsBitParam1 && e.IsBitParam8);
}

TEST_F(SavedRecord, MakesUpForWhatHasChangedSince) {
  // The record's first slot names a vorn by its id, 3, which the account no longer has. The slot
  // is then empty but keeps its burst points.
  std::erase_if(UserData::Instance().Vorns, [](const auto& vorn) { return vorn->Id == 3; });
  Load({.nextStageId = -1, .handler = "Reset"});
  // With -1 recorded, the next stage after 101 is taken to be 102. The event with the handler
  // "Reset" does not stop the load, but it is not carried out either.
  EXPECT_EQ(map.nextStageId, 102);
  EXPECT_FALSE(map.ExecDelayEvent());
  EXPECT_FALSE(p.equippedVorns[0].vorn);
  EXPECT_EQ(p.equippedVorns[0].burstPoint, 60);
}

TEST_F(SavedRecord, BringsAPartyThatTheAccountDoesNotHave) {
  const auto twin = TestContent::Vorn(11001, 3), nameless = TestContent::Vorn(11003, 1);
  TestContent::SetParty({TestContent::Vorn(11001, 9), TestContent::Vorn(11002, 9)});
  run.OpenRoom();
  // The same id as a vorn of the account, but another level and attack: the id alone must not
  // decide whose values are taken.
  twin->Id = 1;  // as the account's own
  twin->PlusAttack = 5;
  twin->Recalc();
  p.equippedVorns = {{{.vorn = twin}, {}, {.vorn = nameless}}};
  ASSERT_TRUE(saves.LoadRecord(saves.WriteStream())) << saves.ErrorMessage;
  const MonsterVorn& first = *p.equippedVorns[0].vorn;
  EXPECT_EQ(std::tie(first.CardId, first.Level, first.Attack),
            std::tie(twin->CardId, twin->Level, twin->Attack));
  EXPECT_FALSE(p.equippedVorns[1].vorn);
  ASSERT_TRUE(p.equippedVorns[2].vorn);
  EXPECT_EQ(p.equippedVorns[2].vorn->CardId, 11003);
}

// Some skills charge by the cost of all three slots.
TEST_F(SavedRecord, LeavesAnEmptySlotAsItWas) {
  TestContent::SetParty({TestContent::Vorn(11001, 9)});
  run.OpenRoom();
  p.Reset();
  const int cost = p.equippedVorns[1].burstCost;
  // Were the cost 0, the comparison below would pass without showing anything.
  ASSERT_GT(cost, 0);
  ASSERT_TRUE(saves.LoadRecord(saves.WriteStream())) << saves.ErrorMessage;
  EXPECT_FALSE(p.equippedVorns[1].vorn);
  EXPECT_EQ(p.equippedVorns[1].burstCost, cost);
}

// A loaded turn begins again. What was spent in it must not come back, nor what was lost.
TEST_F(SavedRecord, OfAnUnfinishedTurnHasWhatIsLeftOfIt) {
  // Before the decision both sides still have their action. Once the player attacks, his is spent
  // and the enemy's is not. After a warp the rest of the turn is passed, so the enemy has none
  // left either.
  const struct {
    PHASE phase;
    bool hasWarped;
    int playersActions, enemysActions;
  } cases[] = {{PHASE::PLAYER_ACTION_DECISION, false, 1, 1},
               {PHASE::PLAYER_ATTACK, false, 0, 1},
               {PHASE::ENEMY_MOVE, false, 0, 1},
               {PHASE::ENEMY_MOVE, true, 0, 0}};
  for (const auto& [phase, hasWarped, playersActions, enemysActions] : cases) {
    SCOPED_TRACE(static_cast<int>(phase));
    run.OpenRoom();
    const int enemyNo = run.PutEnemy(run.Near(2, 0)).enemyNo;
    run.engine.phase = phase;
    run.playerManager.isPassTillNextTurnFlag = hasWarped;
    const std::string record = saves.WriteStream();
    // What the record takes off must not be taken off the live run: the enemy here keeps his
    // action even where the loaded one will have 0.
    EXPECT_EQ(run.enemies.Find(enemyNo)->turnCounter, 1) << "the run goes on as it was";
    ASSERT_TRUE(saves.LoadRecord(record)) << saves.ErrorMessage;
    EXPECT_EQ(p.turnCounter, playersActions);
    EXPECT_EQ(run.enemies.Find(enemyNo)->turnCounter, enemysActions);
  }
}

TEST_F(SavedRecord, HasASkillAndAClearThatAreNotYetShown) {
  TestContent::SetParty({TestContent::PlainVorn(), TestContent::PlainVorn()});
  run.OpenRoom();
  for (PLAYER::VORN& slot : p.equippedVorns) slot.skillCooldown = 9;
  run.playerManager.setSkill(0);  // its cut-in has begun
  run.Give("V01");
  // Nothing has been played since the skill was set and the V01 given. The record has to hold both
  // as done: the used skill comes back with a cooldown of 0 while the other keeps its 9, and the
  // run is cleared.
  ASSERT_TRUE(saves.LoadRecord(saves.WriteStream())) << saves.ErrorMessage;
  EXPECT_EQ(p.equippedVorns[0].skillCooldown, 0);
  EXPECT_EQ(p.equippedVorns[1].skillCooldown, 9);
  EXPECT_TRUE(run.engine.SystemData().isClear());
}

TEST_F(SavedRecord, HasNoNameForAHeroWithoutOne) {
  run.OpenRoom();
  const std::string record = saves.WriteStream();
  pqLang::Enable(true);
  pqLang::Use({{p.name, "Held"}});  // the player has chosen another language
  EXPECT_TRUE(saves.LoadRecord(record)) << saves.ErrorMessage;
  // Reached even if the load fails, since EXPECT goes on where ASSERT would leave; the setting is
  // shared with later tests.
  pqLang::Enable(false);
  EXPECT_EQ(p.name, "Held");
}

TEST_F(SavedRecord, KeepsWhatFitsOfARunThatIsTooWide) {
  run.Floor({"@.a,,,..", "x......."});
  // From here on values are set that the record cannot hold. On reading back, hit points of -5
  // become 0, the chip 65536 + 9 keeps its low 16 bits and is 9, and the 300 stack items end with
  // the id 254.
  run.PutEnemy(run.At('a'), 101).hitPoint = p.hitPoint = -5;
  map.mapArray[run.At('x')].baseMapChipId = 65536 + 9;
  MapManager::SetEventCommandVariable("door", 1);
  for (int id = 0; id < 300; ++id) p.AddStackItem(id, 1);
  // The two goals at (6, 8) are joined into one, with 1 and 2 making 3, and the 16 is lowered to
  // 15.
  map.goalPointList = {{6, 8, 1}, {5, 9, 16}, {6, 8, 2}};
  map.roomDict[map.maxRoomNo += 2].eventCommand = "{}";

  LogLines log;
  const std::string record = saves.WriteStream();
  EXPECT_EQ(log.Take().size(), 2u);
  EXPECT_EQ(p.hitPoint, -5);
  // Changed after writing, so that the 1 found below can only come from the record.
  MapManager::SetEventCommandVariable("door", 2);
  ASSERT_TRUE(saves.LoadRecord(record)) << saves.ErrorMessage;
  EXPECT_EQ(p.hitPoint, 0);
  EXPECT_EQ(run.enemies.enemyClasses[1].hitPoint, 0);
  EXPECT_EQ(map.mapArray[run.At('x')].baseMapChipId, 9);
  EXPECT_EQ(MapManager::GetEventCommandVariable("door"), 1);
  EXPECT_EQ(p.exbag.back().itemId, 254);
  EXPECT_THAT(map.goalPointList, ElementsAre(testing::Field(&POINTINT::Value, 3),
                                             testing::Field(&POINTINT::Value, 15)));
  EXPECT_EQ(map.Room(map.maxRoomNo).eventCommand, "{}");
}

TEST_F(SavedRecord, IsRefusedWithTheMessageOfItsStep) {
  saves.isAutoStartFlag = true;
  // Each record is spoilt for one step, and the message tells which step noticed it. The read
  // messages carry the record's version less 6: 24 gives v18, 21 gives v15. Versions 20 and 25 are
  // refused without a message. Several values lie just past a limit: column 42 where a row has 0
  // to 41, a bag of 65 rows instead of 64, and a level of 2 to the power of 32, which 32 bits
  // cannot hold.
  const struct {
    HandMadeRecord record;
    std::string message;
  } cases[] = {
      {{.version = 20}, ""},
      {{.version = 25}, ""},
      {{.usedVornCount = -1}, " v18 read中 error:"},
      {{.version = 21, .usedVornCount = INT32_MAX}, " v15 read中 error:"},
      {{.version = 23, .roomsWithEnemyPoints = {1, 1}}, " v17 read中 error:"},
      {{.draws = -1}, " load展開中 rogueEngine error:"},
      {{.draws = INT32_MAX}, " load展開中 rogueEngine error:"},
      {{.itemNames = {"I01", "I01"}}, " load展開中 dummyItemData error:"},
      {{.stageId = 9999, .nextStageId = -1}, " load展開中 map,iten,trap,event error:"},
      {{.roomX = 42}, " load展開中 map,iten,trap,event error:"},
      {{.cellEnemyNo = 129}, " load展開中 map error:"},
      {{.delayX = 42}, " load展開中 delayEvent error:"},
      {{.targetId = "boss"}, " load展開中 triggerEvent error:"},
      {{.stageId = 9999}, " load展開中 MAP初期化 error:"},
      {{.itemNos = {192, 192}}, " load展開中 item error:"},
      {{.itemId = 60000}, " load展開中 item error:"},
      {{.playerX = 200}, " load展開中 player error:"},
      {{.getVorns = "[{"}, " load展開中 player error:"},
      {{.lentVorn = "{"}, " load展開中 player error:"},
      {{.lentVorn = "null"}, " load展開中 player error:"},
      {{.lentVorn = R"({"level":4294967296})"}, " load展開中 player error:"},
      {{.bagSlots = 65}, " load展開中 player error:"},
      {{.enemies = {{129}}}, " load展開中 enemy error:"},
      {{.enemies = {{7}, {7}}}, " load展開中 enemy error:"},
      {{.enemies = {{7, 987654}}}, " load展開中 enemy create error"},
  };
  for (const auto& [record, message] : cases) {
    SCOPED_TRACE(message);
    EXPECT_FALSE(saves.LoadRecord(record.Bytes()));
    EXPECT_THAT(saves.ErrorMessage, StartsWith(message));
    EXPECT_EQ(saves.ErrorMessage.empty(), message.empty());
    // The automatic start is on here, and a refused record must still not set the run going.
    EXPECT_EQ(run.engine.phase, PHASE::NONE);
  }

  for (const std::string name :
       {"stage", "floor", "delayEvent", "triggerEvent", "player", "playerBag", "playerExBag",
        "enemy", "item", "mapdata1", "mapdata2", "mapdata3", "itemNameCache"}) {
    std::string bytes = HandMadeRecord{.version = 22}.Bytes();
    // The length byte in front tells a header from the same letters elsewhere: "item" is looked
    // for behind a 4, which does not match itemNameCache behind its 13. The + 1 steps over that
    // byte, so the name is spoilt and its length is not.
    bytes.at(bytes.find(static_cast<char>(name.size()) + name) + 1) = '?';
    EXPECT_FALSE(saves.LoadRecord(bytes));
    EXPECT_EQ(saves.ErrorMessage, " v16 read中 header not found " + name);
  }
}

TEST_F(SavedRecord, IsRefusedWhenItIsCut) {
  // The length byte, the four letters of "game" and the version. Cut within them, the record is
  // refused without a message.
  constexpr size_t kHead = 6;
  const std::string record = HandMadeRecord().Bytes();
  const size_t step = FromEnvironment("SAVE_CUT_STEP", 0);
  const size_t cellsEnd = record.find("delayEvent");
  for (size_t length = 0; length < record.size();) {
    ASSERT_FALSE(saves.LoadRecord(std::string(record, 0, length))) << length;
    ASSERT_EQ(saves.ErrorMessage, length < kHead ? "" : " v18 read中 error:The record ends early");
    // Byte by byte through the first 30, then in strides: 4001 over the cells, which are nearly
    // all alike, and 211 behind them. 4001 is 27 * 148 + 5, so the cuts fall at different places
    // within a cell of 27 bytes. The limit of cellsEnd - 4001 keeps a long stride from jumping
    // into the part behind the cells.
    length += step != 0 ? step : length < 30 ? 1 : length < cellsEnd - 4001 ? 4001 : 211;
  }
}

// Whatever is let through must be playable: it may give log lines, but no crash and no hang.
TEST_F(SavedRecord, DoesNoHarmWhenItIsDamaged) {
  TestContent::SetRandomParty(1, 99);
  run.Enter(2, 1);
  for (const char* code : {"I01", "F01", "W01"}) run.Give(code);
  const std::string record = saves.WriteStream();
  const int afterCells = static_cast<int>(record.find("delayEvent"));
  const int marks = static_cast<int>(record.find("mapdata1"));
  const int size = static_cast<int>(record.size());
  // Pairs of begin and end, the end left out: the header behind name and version, the whole
  // record, all from the events to the items, and the part from about the end of the marks, which
  // are 42 * 68 = 2856 bytes. The cells take up so much of the record that changes spread over the
  // whole mostly land in them.
  const int ranges[][2] = {{6, 120}, {0, size}, {afterCells, marks}, {marks + 2856, size}};

  saves.isAutoStartFlag = true;
  ExpectErrors errors;
  int played = 0;
  for (int seed = 1, count = FromEnvironment("SAVE_DAMAGES", 24); seed <= count; ++seed) {
    SCOPED_TRACE(seed);
    Random::RandomXS random(seed);
    // Seeds take the ranges by turns, so the 24 of the default try each one six times.
    const auto [first, end] = ranges[seed % std::size(ranges)];
    std::string damaged = record;
    for (int changes = random.RangeInt(1, 9); changes > 0; --changes) {
      const int at = random.RangeInt(first, end);
      damaged[at] = static_cast<char>(random.NextUInt32());
    }
    if (!run.Resume(damaged)) {
      // A refusal without a message is right only if the name or the version was hit.
      EXPECT_TRUE(saves.ErrorMessage != "" || damaged.substr(0, 6) != record.substr(0, 6));
      continue;
    }
    ++played;
    CarefulBot bot(seed);
    for (int orders = 0; orders < 5 && run.state == TestRun::State::Deciding; ++orders) {
      bot.Choose(run).CarryOut(run);
    }
    run.TakeCommands();
  }
  // If all were refused, the playing above would not have been tried at all.
  EXPECT_GT(played, 0);
}

}  // namespace
}  // namespace RogueLib
