/*
 * Asks the player manager for item, floor, folder and skill commands and checks what they do to
 * the bag, the floor, the messages and the turn counter. A set... call makes a request, and
 * run.Play() or SpendsTurn() has to play it before its effects can be checked. Told() and
 * TakeLog() hand over what has gathered and start again from nothing, so a second call sees just
 * what came after the first. A table of cases keeps its run from one case to the next unless the
 * loop builds a new floor or calls Begin().
 */
#include "foundation/json/Json.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "tests/dungeon/player/PlayerTest.h"

namespace RogueLib {
namespace {

class PlayerCommand : public PlayerTest {
 protected:
  // The floor is a single row, so whatever flies east stays on the drawn cells. The direction is
  // set after the floor is built, so that building it cannot undo the choice.
  void FaceEast(const std::string& floor) {
    run.Floor({floor});
    player.direction = DIRECTION::EAST;
  }
  // The potion points to the folder through its parent number, so the folder must be carried
  // first. In an empty bag the folder gets number 1 and the potion 2.
  int CarryFolderWithPotion(const std::string& code) {
    const int folder = Carry(code, 3);
    Carry("I02", 0, folder);
    return folder;
  }
};

// The flag beside a command says whether it spends a turn. The last three do, yet like the refused
// ones they leave the bag as it was and tell the player nothing.
TEST_F(PlayerCommand, RefusedOnesLeaveTheTurnToHim) {
  const int sword = Carry("A01"), potion = Carry("I01"), coin = Carry("K01"), pot = Carry("F03", 4);
  // The sword has to be worn, as this is what makes throwing it a refused command.
  m.BagSlot(sword)->isEquipmentBit = 1;
  const std::string before = Bag();
  const std::pair<std::function<void()>, bool> cases[] = {
      {[&] { m.setItemSwing(0); }, false},
      {[&] { m.setItemSwing(potion); }, false},
      {[&] { m.setItemShot(-1); }, false},
      {[&] { m.setItemPickUp(); }, false},
      {[&] { m.setItemDrop(potion); }, false},
      {[&] { m.setItemThrow(sword); }, false},
      {[&] { m.setItemThrow(99); }, false},
      {[&] { m.setItemUse(sword); }, false},
      {[&] { m.setSkill(0); }, false},
      {[&] { m.setSkill(3); }, false},
      {[&] { m.setFloorItemThrow(); }, false},
      {[&] { m.setFloorItemUse(); }, false},
      {[&] { m.setFloorItemPlayerFolderItem(pot); }, false},
      {[&] { m.setPlayerFolderItem(9, pot); }, false},
      {[&] { m.setItemThrow(coin); }, true},
      {[&] { m.setFloorItemPickupAndPutDownBagItem(pot); }, true},
      {[&] { m.setPlayerFolderItem(pot, pot); }, true},
  };
  // The cases run one after another on the same bag, so comparing with the first listing also
  // catches a change that would spoil the later cases.
  for (const auto& c : cases) {
    c.first();
    EXPECT_EQ(SpendsTurn(), c.second) << &c - cases;
    EXPECT_THAT(Told(), IsEmpty()) << &c - cases;
    EXPECT_EQ(Bag(), before);
  }
  // These questions are stricter than the turn counter: the coin cannot be thrown and the pot
  // cannot be put down, although asking for either spends a turn above.
  EXPECT_TRUE(m.CanThrow(potion) && m.CanPutDown(potion) && m.CanThrow(pot));
  EXPECT_FALSE(m.CanThrow(sword) || m.CanThrow(coin) || m.CanPutDown(pot));
}

TEST_F(PlayerCommand, UsingIdentifiesConsumesAndCounts) {
  Begin({On("on_drink", Feeds(100))});
  // Empties the cached name of this item, so that the name given next is the one that gets told.
  // Its quotes and backslash would break the message's JSON if they were not escaped.
  ExcelDataManager::Instance()->nameDictCache["I01"] = {};
  TestContent::Item("I01").Name = TestContent::Item("I01").NameEn = "\"Dew\" \\";
  // Starting from 1 makes the healing visible: more than 30 can only come from the potion.
  player.hitPoint = 1;
  m.setItemUse(Carry("I01", 2));
  run.Play();
  const auto commands = run.TakeCommands();
  EXPECT_EQ(commands.front().message(), Message::ItemIdentified);
  const auto drunk = std::ranges::find(commands, Message::PotionDrunk, &COMMAND::DATA::message);
  // Parsing must give back exactly the name that went in, which shows that it was escaped once and
  // not twice.
  EXPECT_EQ(Json::parse(drunk->paramJson)["1"], "\"Dew\" \\");
  // Two were carried and one was drunk; a count of 1 is not written, so what remains reads "I01".
  EXPECT_EQ(Bag(), "I01");
  EXPECT_GT(player.hitPoint, 30);
  EXPECT_GT(player.satiety, 100);

  // The scroll is read from the cell he stands on and never enters the bag, so it has to vanish
  // from the item list of the floor.
  run.PutItem(player.position, "S01");
  m.setFloorItemUse();
  run.Play();
  EXPECT_TRUE(player.IsMapEye() && player.IsUsedItem);
  EXPECT_THAT(run.map.itemDict, IsEmpty());
  EXPECT_EQ(player.countDrinkPotion, 1);
  EXPECT_EQ(player.countReadScrool, 1);
  // The potion had already brought him above 100. If reading fired the drinking skill too, another
  // 100 would take him past 200.
  EXPECT_LT(player.satiety, 200);
}

// With the stage not ready for teleports the scroll is still read and the turn is gone, but the
// scroll itself is not used up.
TEST_F(PlayerCommand, AWarpScrollIsKeptWhereNobodyWarps) {
  run.engine.Stage().isTeleportReadyFlag = false;
  m.setItemUse(Carry("S05"));
  EXPECT_TRUE(SpendsTurn());
  EXPECT_THAT(Told(), ElementsAre(Message::ScrollRead, Message::NoEffectHere));
  EXPECT_EQ(Bag(), "S05");
}

// The columns are the first vorn of the party, the charges before and after, and a message that
// must be told. An empty staff still spends the turn, but binds nobody.
TEST_F(PlayerCommand, AStaffSpendsAChargeUnlessAVornKeepsIt) {
  const std::tuple<Vorn, int, int, Message> cases[] = {
      {TestContent::PlainVorn(), 2, 1, Message::StaffSwung},
      {TestContent::PlainVorn(), 0, 0, Message::StaffEmpty},
      {On("on_get_wand", R"({"type":"none","durability":100})"), 2, 2, Message::StaffChargeKept}};
  for (const auto& [vorn, before, after, message] : cases) {
    Begin({vorn});
    const EnemyClass& enemy = PutVictim(run.Near(0, 3));
    PLAYER::BAG& staff = *m.BagSlot(Carry("W04"));
    staff.durability = before;
    // The swing below names item 0 and not the number of the staff, so the equipment bit is what
    // leads it to this one.
    staff.isEquipmentBit = 1;
    m.setItemSwing(0);
    EXPECT_TRUE(SpendsTurn());
    EXPECT_EQ(staff.durability, after);
    EXPECT_EQ(enemy.IsBind(), before > 0);
    EXPECT_THAT(Told(), Contains(message));
  }
}

// The charge is taken from the item on the floor, which keeps lying there: 2 becomes 1 without a
// way through the bag.
TEST_F(PlayerCommand, AStaffIsSwungWhereItLies) {
  run.PutItem(player.position, "W04").durability = 2;
  m.setFloorItemUse();
  EXPECT_TRUE(SpendsTurn());
  EXPECT_EQ(run.map.getItemData(player.position.x, player.position.y)->durability, 1);
}

TEST_F(PlayerCommand, AVornIsPickedUpOnlyOnPurpose) {
  run.PutItem(player.position, "V01");
  m.setItemPickUp();
  EXPECT_FALSE(SpendsTurn());
  EXPECT_EQ(LyingOn(player.position), "V01");
  m.setVornPickUp();
  run.Play();
  EXPECT_EQ(Bag(), "V01");
  EXPECT_EQ(LyingOn(player.position), "");
}

TEST_F(PlayerCommand, ArrowsAndSkillsReachAlongHisFacing) {
  const Vorn vorn = TestContent::PlainVorn();
  vorn->Skill = std::make_shared<Master::ActionSkill>();
  // This is not JSON, so before the burst the skill fails with one logged line and no turn spent.
  // After the burst the parameters below are used instead.
  vorn->Skill->Param = "no skill";
  vorn->Skill->BurstParam =
      R"({"scope":"straight","range":5,"special":{"type":"attack","amount":9}})";
  Begin({vorn});
  // The arrow stops at the nearer victim, two cells off. The one at four cells is left for the
  // skill, whose range is 5.
  PutVictim(run.Near(0, 2));
  PutVictim(run.Near(0, 4));
  player.arrow = 2;
  run.Press(InputManager::kShot);
  EXPECT_EQ(player.arrow, 1);
  EXPECT_EQ(player.countKilledEnemy, 1);

  m.setSkill(0);
  EXPECT_FALSE(SpendsTurn());
  // Taking the log here also clears it, and a size of exactly 1 shows that the failure is reported
  // once.
  EXPECT_EQ(TakeLog().size(), 1u);
  player.equippedVorns[0].bursted = true;
  m.setSkill(0);
  EXPECT_TRUE(SpendsTurn());
  EXPECT_EQ(player.countKilledEnemy, 2);
  EXPECT_TRUE(player.IsUsedSkill);
}

// A stack flies whole. On "@.a" it comes down on the last cell, while on "@a~" it flies past 'a'
// into the '~' and is lost, together with what a folder holds.
TEST_F(PlayerCommand, WhatIsThrownLandsSinksOrHits) {
  struct Case {
    const char *floor, *code;
    const char* landed;
    Message last;
  };
  const Case cases[] = {
      {"@.a", "R01", "R01*3", Message::ItemAppeared},
      {"@a~", "R01", "", Message::ItemLost},
      {"@.a", "F01", "F01*3", Message::ItemAppeared},
      {"@a~", "F01", "", Message::ItemLost},
  };
  for (const Case& c : cases) {
    for (const bool isFromFloor : {false, true}) {
      SCOPED_TRACE(std::string(c.floor) + c.code + (isFromFloor ? " from the floor" : ""));
      FaceEast(c.floor);
      const int itemNo = *c.code == 'F' ? CarryFolderWithPotion(c.code) : Carry(c.code, 3);
      if (isFromFloor) {
        // Nothing lies under him yet, so the swap simply puts the item down, and the throw then
        // starts from the floor.
        m.setFloorItemPickupAndPutDownBagItem(itemNo);
        run.Play();
        m.setFloorItemThrow();
      }
      // In the pass from the floor this number is no longer in the bag, and the request must not
      // displace the floor throw asked for just before.
      m.setItemThrow(itemNo);
      EXPECT_TRUE(SpendsTurn());
      EXPECT_EQ(Bag() + LyingOn(player.position), "");
      EXPECT_EQ(LyingOn(run.At('a')), c.landed);
      // A folder that lands counts as 2, since the potion inside stays an item of its own. A stack
      // is 1 whatever its count, and a lost item leaves 0.
      EXPECT_EQ(run.map.itemDict.size(), !*c.landed ? 0u : *c.code == 'F' ? 2u : 1u);
      EXPECT_EQ(Told().back(), c.last);
    }
  }
}

// A throw from the floor never passes through the bag, so it must not mark the item as picked up,
// nor clear a mark it already has.
TEST_F(PlayerCommand, WhatIsThrownWhereItLiesIsStillAFind) {
  FaceEast("@.a");
  for (const bool isKnown : {false, true}) {
    run.PutItem(player.position, "W04").SetIsPickuped(isKnown);
    m.setFloorItemThrow();
    EXPECT_TRUE(SpendsTurn());
    // RemoveItemMap takes the item off the cell and returns its number, under which the item
    // itself is still listed. It also frees the cell for the second pass, as the floor is built
    // just once.
    EXPECT_EQ(run.map.itemDict.at(run.map.RemoveItemMap(run.At('a')))->IsPickuped(), isKnown);
  }
}

TEST_F(PlayerCommand, AThrownPotionWorksOnWhomItHitsAndABombIsUsedUp) {
  FaceEast("@.a");
  const EnemyClass& sleeper = PutVictim(run.At('a'));
  m.setItemThrow(Carry("I13"));
  run.Play();
  // The thrown potion works for more than 10 turns, although its row says 5.
  EXPECT_GT(sleeper.deepSleepRateCount, 10);
  EXPECT_FALSE(player.IsSleep());
  // The row is shared content: the longer time of a thrown potion must not be written back into
  // it, or the next one would start from the changed value.
  EXPECT_EQ((*TestContent::Item("I13").ParamJson())["special"]["turn"], 5);
  m.setItemThrow(Carry("R01"));
  run.Play();
  EXPECT_EQ(player.countKilledEnemy, 1);

  run.Floor({"@...",  //
             "...a"});
  player.direction = DIRECTION::EAST;
  // It stands one row below the line of flight, so the item cannot hit it directly and it takes
  // the blast to reach it.
  PutVictim(run.At('a'));
  m.setItemThrow(Carry("R03"));
  run.Play();
  EXPECT_THAT(run.map.itemDict, IsEmpty());
  EXPECT_EQ(player.countKilledEnemy, 1);
  // Kept in a variable because the two searches below compare positions, which makes sense only
  // within one list.
  const std::vector<Message> told = Told();
  EXPECT_LT(std::ranges::find(told, Message::ItemThrown),
            std::ranges::find(told, Message::EnemyDefeated))
      << "it goes off before it flies";
}

// An item that goes to the floor needs a free floor number. With none left, throwing and putting
// down are both refused before the bag changes, also for a folder with something in it.
TEST_F(PlayerCommand, NothingLeavesTheBagForAFloorWithoutNumbers) {
  UseUpFloorNumbers();
  // A braced list is evaluated from left to right, so the potion comes before the folder in the
  // bag, as the final listing expects.
  for (const int itemNo : {Carry("I01"), CarryFolderWithPotion("F01")}) {
    m.setItemThrow(itemNo);
    EXPECT_FALSE(SpendsTurn());
    m.setFloorItemPickupAndPutDownBagItem(itemNo);
    EXPECT_FALSE(SpendsTurn());
  }
  EXPECT_EQ(Bag(), "I01 F01*3 >I02");
}

TEST_F(PlayerCommand, ASwapTakesPlaceOnlyWhenBothFindAPlace) {
  TestContent::Item("F05").SetParam(R"({"property":{"put_on":"lost"}})");
  // The numbers follow from the order in which the loop fills the bag: folder, its potion, jar,
  // and then the first potion of FillBag().
  constexpr int kFolder = 1, kInFolder = 2, kJar = 3, kAtTop = 4;
  struct Case {
    int given;
    const char* found;
    int count;
    bool isSpent;
    const char* lying;
    size_t onFloor;
  };
  // With 95 arrows, 4 more make 99 and fit, while 5 would make 100 and are refused. Giving the
  // potion out of the folder frees no slot at the top, so it buys no room for S01, but G01 needs
  // no slot. The jar is lost as it is put down, and S01 stays where it lies.
  const Case cases[] = {
      {kAtTop, "S01", 0, true, "I01", 1},     {kAtTop, "X01", 1, true, "I01", 1},
      {kAtTop, "B01", 4, true, "I01", 1},     {kAtTop, "B01", 5, false, "B01*5", 1},
      {kInFolder, "S01", 0, false, "S01", 1}, {kInFolder, "G01", 9, true, "I02", 1},
      {kFolder, "S01", 0, true, "F01*3", 2},  {kJar, "S01", 0, true, "S01", 1},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(&c - cases);
    Begin();
    player.arrow = 95;
    CarryFolderWithPotion("F01");
    Carry("F05", 8);
    FillBag();
    run.PutItem(player.position, c.found, c.count);
    // The question asked beforehand must give the same answer as the swap itself.
    EXPECT_EQ(m.CanPutDown(c.given), c.isSpent);
    m.setFloorItemPickupAndPutDownBagItem(c.given);
    EXPECT_EQ(SpendsTurn(), c.isSpent);
    // Compares a count with a flag: the message comes once when the swap is refused and not at all
    // otherwise.
    EXPECT_EQ(TimesTold(Message::NoRoomInBag), !c.isSpent);
    EXPECT_EQ(LyingOn(player.position), c.lying);
    EXPECT_EQ(run.map.itemDict.size(), c.onFloor);
    // What came out of the folder lies on its own, so it must have lost its parent number.
    EXPECT_EQ(run.map.getItemData(player.position.x, player.position.y)->parentNo, 0);
  }
}

TEST_F(PlayerCommand, WhatDoesNotGoIntoTheFolderStaysOnTheFloor) {
  TestContent::Item("R01").MergeCount = 5;
  struct Case {
    const char* found;
    int count;
    bool hasSlots;
    const char *bagBegins, *lying;
    int reports;
  };
  // With 3 of R01 found and stacks of 5 at most, one fills the loose 4 up to 5 and the other 2 go
  // into the folder. Without a free slot those 2 stay on the floor, but the one that fitted is
  // still reported.
  const Case cases[] = {{"I01", 0, true, "F01*3 R01*4 >I01", "", 1},
                        {"R01", 3, true, "F01*3 R01*5 >R01*2", "", 1},
                        {"R01", 3, false, "F01*3 R01*5 F02", "R01*2", 1},
                        {"I01", 0, false, "F01*3 R01*4 F02", "I01", 0},
                        {"G01", 9, true, "F01*3 R01*4", "G01*9", 0}};
  for (const Case& c : cases) {
    SCOPED_TRACE(&c - cases);
    Begin();
    const int folder = Carry("F01", 3);
    Carry("R01", 4);
    // Without slots a second folder is filled until the bag has no number left. When slots are
    // wanted, big is 0 and the loop does not run.
    for (int big = c.hasSlots ? 0 : Carry("F02"); big && m.FindNewItemNoForFolderBag() != -1;) {
      Carry("I02", 0, big);
    }
    run.PutItem(player.position, c.found, c.count);
    m.setFloorItemPlayerFolderItem(folder);
    run.Play();
    // Compares just the beginning, as the second folder is followed by a long row of its potions.
    EXPECT_THAT(Bag(), testing::StartsWith(c.bagBegins));
    EXPECT_EQ(LyingOn(player.position), c.lying);
    EXPECT_EQ(TimesTold(Message::PutIntoFolder), c.reports);
  }
}

// Plays every command with every item row, and any logged line is a failure. The position is put
// back before each command, because an item may have moved him, hurt him or changed the bag.
TEST_F(PlayerCommand, EveryItemOfTheContentTakesEveryCommandQuietly) {
  const std::function<void(int itemNo, int folderNo)> commands[] = {
      [&](int itemNo, int) { m.setItemUse(itemNo); },
      [&](int itemNo, int) { m.setItemSwing(itemNo); },
      [&](int itemNo, int) { m.setItemThrow(itemNo); },
      [&](int itemNo, int) { player.direction = DIRECTION::NORTH, m.setItemThrow(itemNo); },
      [&](int itemNo, int) { m.setFloorItemPickupAndPutDownBagItem(itemNo); },
      [&](int itemNo, int folderNo) { m.setPlayerFolderItem(itemNo, folderNo); },
      [&](int itemNo, int folderNo) { m.setPlayerFolderItem(folderNo, itemNo); },
      [&](int, int) { m.setItemPickUp(); },
      [&](int, int) { m.setFloorItemUse(); },
      [&](int, int) { m.setFloorItemThrow(); },
      [&](int, int folderNo) { m.setFloorItemPlayerFolderItem(folderNo); },
  };
  SwitchOn("ITEM.PROPERTY.STATUS");
  const auto dummy = run.content->NewEnemy();
  const auto items = ExcelDataManager::Instance()->excelItems;
  for (const auto& row : items) {
    run.Floor({"...",  //
               ".@.", "...", ".a."});
    for (const auto& command : commands) {
      for (PLAYER::BAG& slot : player.bag) slot.Reset();
      // Takes the number off the cell first and then deletes the item behind it, so that neither
      // is left without the other.
      run.map.RemoveItem(run.map.FindItem(run.map.RemoveItemMap(run.At('@'))));
      run.enemies.Reset();
      // Resetting the enemies does not clear their numbers from the cells. The corners span the
      // whole floor: '@' is at (1, 1) and 'a' at (1, 3), so it runs from (0, 0) to (2, 3).
      ForEachCell(run.At('@') - POINT(1, 1), run.At('a') + POINT(1, 0),
                  [&](const POINT& cell) { Cell(cell).enemyNo = 0; });
      player.ResetStatusAilment();
      player.hitPoint = player.maxHitPoint;
      run.MovePlayer(run.At('@'));
      run.PutEnemy(run.At('a'), dummy);
      run.PutItem(player.position, row->ItemCode, row->MergeCount);
      // The same item lies under him and is in his bag, both as full stacks, so bag and floor
      // commands alike have something to work on.
      const int itemNo = Carry(row->ItemCode, row->MergeCount);
      command(itemNo, Carry("F04", 3));
      run.Play();
      m.ExecuteFolderAction("new_stage");
      // The log is emptied by this check, so a line is blamed on the item and command that caused
      // it.
      EXPECT_THAT(TakeLog(), IsEmpty()) << row->ItemCode << ", command " << &command - commands;
    }
  }
}

}  // namespace
}  // namespace RogueLib
