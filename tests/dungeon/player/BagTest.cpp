/*
 * Checks the player's bag: searching it, moving things into and out of folders, theft, scattering
 * and gifts. Carry puts an item in, optionally into a folder, and returns the number that later
 * calls use. Bag() writes the content as text, with '>' before what lies in a folder, so a single
 * comparison covers order, nesting and stack counts.
 */
#include "tests/dungeon/player/PlayerTest.h"

namespace RogueLib {
namespace {

using PlayerBag = PlayerTest;

TEST_F(PlayerBag, SearchesHandOutCopiesWithTheirContents) {
  const int potion = Carry("I02");
  const int folder = Carry("F01", 3);
  m.IntoItem(potion, folder, false);
  const int stone = Carry("R01", 2);
  const auto numbers = [](const PlayerManager::BagItems& items) {
    std::vector<int> itemNos;
    for (const auto& item : items) itemNos.push_back(item->itemNo);
    return itemNos;
  };
  EXPECT_THAT(numbers(m.FindItemInBag(folder)), ElementsAre(folder, potion));
  EXPECT_THAT(numbers(m.EnumerationBagItemAll({folder})), ElementsAre(folder, potion));
  // A lone folder number brings its contents along, as above. In this longer list the folder comes
  // without them, and 9, which finds nothing, is left out.
  EXPECT_THAT(numbers(m.EnumerationBagItemAll({stone, 9, folder})), ElementsAre(stone, folder));
  EXPECT_THAT(numbers(m.EnumerationBagItemExclusionFolder()), ElementsAre(stone));
  EXPECT_EQ(m.RemainFolderCount(folder), 2);

  const auto copy = m.FindItemInBag(stone).front();
  copy->stackCount = 5;
  copy->SetBool("Marked", true);
  // The copy has its own stackCount, so the slot keeps 2, but a value set with SetBool is shared
  // with the slot.
  EXPECT_EQ(m.BagSlot(stone)->stackCount, 2);
  EXPECT_TRUE(m.BagSlot(stone)->IsValue("Marked"));
}

TEST_F(PlayerBag, FoldersRefuseWhatWouldLoseAnItem) {
  const int small = Carry("F01", 1), inSmall = Carry("I01", 0, small);
  const int pot = Carry("F03", 4), inPot = Carry("I02", 0, pot);
  const int empty = Carry("F02", 5), potion = Carry("I03");
  FillBag();
  const std::string before = Bag();
  // In order: a folder into itself, into a full folder, into something that is no folder, out of
  // the F03, out into a full bag, a filled folder into another, an unknown target, and no item.
  const std::pair<int, int> refused[] = {{empty, empty}, {potion, small}, {potion, inSmall},
                                         {inPot, empty}, {inSmall, 0},    {small, empty},
                                         {potion, 65},   {0, empty}};
  for (const auto& [item, into] : refused) EXPECT_FALSE(m.IntoItem(item, into, true)) << item;
  EXPECT_EQ(Bag(), before);
  EXPECT_THAT(Told(), IsEmpty());

  EXPECT_TRUE(m.IntoItem(empty, pot, true));
  EXPECT_THAT(Told(), ElementsAre(Message::FolderChanged, Message::PutIntoFolder));
  EXPECT_FALSE(m.IntoItem(potion, empty, true)) << "a folder in a folder stays empty";
  // This was refused above for want of room; putting the empty folder into the pot has freed a
  // place.
  EXPECT_TRUE(m.IntoItem(inSmall, 0, true));
}

TEST_F(PlayerBag, FoldersRunTheirActions) {
  TestContent::RunScript("calls = 0 function Count() calls = calls + 1 end");
  const std::string count = R"({"command":"lua","param":{"function":"Count"}})";
  run.content->NewItem("BOX", "folder",
                       R"({"action":{"put_away":)" + count + R"(,"take_from_folder":)" + count +
                           R"(,"new_stage":)" + count + "}}");
  const int box = Carry("BOX", 2), potion = Carry("I01");
  for (const int into : {box, 0, box, 0}) m.IntoItem(potion, into, false);
  m.ExecuteFolderAction("new_stage");
  SwitchOn("ITEM.PROPERTY.STATUS");
  m.ExecuteFolderAction("new_stage");
  // The three actions share one counter, so a call too many or too few fails the Lua assert, which
  // would throw.
  EXPECT_NO_THROW(TestContent::RunScript("assert(calls == 4, calls)"));
}

TEST_F(PlayerBag, AThiefTakesAFolderWholeAndDropsItWhenHeFalls) {
  const int folder = Carry("F01", 3);
  Carry("I01", 0, folder);
  Carry("R01", 2, folder);
  EnemyClass& thief = PutVictim(run.Near(1, 0));
  // The group now lies in the map's itemDict, and this number is the thief's only link to it.
  thief.haveItemNo = m.ChangeBagToEnemyItem(folder);
  EXPECT_EQ(Bag(), "");
  EXPECT_EQ(run.map.FindItem(thief.haveItemNo).size(), 3u);
  Kill(thief);
  EXPECT_EQ(Bag(), "F01*3 >I01 >R01*2");
  EXPECT_THAT(run.map.itemDict, IsEmpty());
}

TEST_F(PlayerBag, WhatIsEquippedOrWellKeptIsNotStolen) {
  m.BagSlot(Carry("A01"))->isEquipmentBit = 1;
  Carry("I01", 0, Carry("F02", 5));
  Carry("I01", 0, Carry("F05", 8));
  EXPECT_FALSE(m.IsHaveItem());
  EXPECT_EQ(m.GetRandomStealItemNo(), 0);
  // With nothing to steal, no random number may be used up.
  EXPECT_EQ(run.TakeDraws(), 0);
  const int potion = Carry("I02");
  EXPECT_EQ(m.GetRandomStealItemNo(), potion);
  EXPECT_EQ(run.TakeDraws(), 1);
}

TEST_F(PlayerBag, ScatteringLosesNothing) {
  for (const bool hasNumbers : {true, false}) {
    Begin();
    if (!hasNumbers) UseUpFloorNumbers();
    Carry("I02", 0, Carry("F01", 3));
    FillBag();
    // Taken after the floor numbers are used up, so those entries cancel out and the sum below
    // counts only the player's nine items.
    const size_t before = run.map.itemDict.size();
    m.broadcastInventory(1);
    EXPECT_EQ(m.FindItemAll().size() + run.map.itemDict.size() - before, 9u);
    EXPECT_EQ(m.FindItemAll().size() < 9, hasNumbers);
    EXPECT_EQ(TimesTold(Message::NothingScattered), hasNumbers ? 0 : 1);
  }
}

TEST_F(PlayerBag, GiftsNeedNoTurn) {
  for (const char* code : {"G01", "nothing", "B01", "R01"}) m.setItemAdd(code);
  m.stealItemFromEnemy();
  EXPECT_EQ(Bag(), "R01 I14");
  EXPECT_EQ(player.arrow, 1);
  FillBag();
  run.TakeCommands();
  m.setItemAdd("I01");
  m.stealItemFromEnemy();
  EXPECT_THAT(Told(), ElementsAre(Message::NothingReceived));
}

}  // namespace
}  // namespace RogueLib
