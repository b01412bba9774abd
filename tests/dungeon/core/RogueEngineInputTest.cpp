/*
 * Tests what the engine makes of automatic walks and attacks, and how it lists the bag, drops
 * items and answers questions about cells. Each test gets a new run on a small floor with the
 * player at (5, 8). Results are read from the command queue, the emulated keys or the run itself.
 * The queue and the keys are reached through shared instances, so a test empties them between
 * calls that must not be mixed up.
 */
#include <gmock/gmock.h>

#include "dungeon/core/commands/CommandQueueManager.h"
#include "dungeon/core/input/InputManager.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "tests/dungeon/support/TestRun.h"

namespace RogueLib {
namespace {

using testing::ElementsAre;

class RogueEngineInput : public testing::Test {
 protected:
  // The one command on the queue.
  COMMAND::DATA TakeCommand() {
    // Takes everything, so that the next check sees only later commands. A wrong count is reported
    // without ending the test, which is why an empty queue still needs a command to return.
    auto commands = CommandQueueManager::Instance().TakeAll();
    EXPECT_EQ(commands.size(), 1u);
    return commands.empty() ? COMMAND::DATA() : commands.front();
  }

  RogueEngineInput() {
    for (const char* code : {"ABC", "ABC@", "FOLDER", "WAND"}) run.content->NewItem(code);
    // The player stands at the '@' and each further character is one cell to the east, so the goal
    // '>' is at (8, 8) and the 'x' at (10, 8).
    run.Floor({"@,,>#x"});  // from (5, 8)
  }

  TestRun run;
  InputManager& input = InputManager::Instance();
};

TEST_F(RogueEngineInput, TellsTheSceneEachWalk) {
  run.engine.PlayerAutoMoveRelative(2, 0);
  COMMAND::DATA command = TakeCommand();
  EXPECT_EQ(command.messageId, "S07");
  // The data lists x and y of each cell entered: two steps east from (5, 8) are 6,8 and 7,8.
  EXPECT_EQ(command.dataJson, R"({"count":2,"auto":1,"data":"6,8,7,8"})");
  EXPECT_EQ(command.fromPosition, POINT(5, 8));

  // The first walk was only announced, so the player still stands on (5, 8) and the path is the
  // same.
  run.engine.PlayerAutoNearMove(7, 8);
  EXPECT_EQ(TakeCommand().dataJson, R"({"count":2,"data":"6,8,7,8"})");
  run.engine.PlayerAutoMove({{6, 8}});
  EXPECT_EQ(TakeCommand().dataJson, R"({"count":1,"auto":9,"data":"6,8"})");

  // The target lies beyond the '#', and neither a command nor a key comes of it.
  run.engine.PlayerAutoFarMove(10, 8, true);
  EXPECT_TRUE(run.TakeCommands().empty());
  EXPECT_FALSE(input.IsEmurateing());
}

TEST_F(RogueEngineInput, SavesBeforeAWalkToAGoal) {
  run.engine.StateSaveEnable();
  run.engine.PlayerAutoNearMove(7, 8);
  // Ends at the goal, but with false as its last argument it saves nothing. The same walk with
  // true does so below.
  run.engine.PlayerAutoFarMove(8, 8, false);
  EXPECT_FALSE(run.engine.StateCheck());
  run.engine.PlayerAutoNearMove(8, 8);
  EXPECT_TRUE(run.engine.StateCheck());
  // Without this the next check would pass on the state saved before.
  run.engine.StateDelete();
  // Three steps from (5, 8) end on the goal at (8, 8), so a relative walk saves as well.
  run.engine.PlayerAutoMoveRelative(3, 0);
  EXPECT_TRUE(run.engine.StateCheck());
  run.engine.StateDelete();
  run.engine.PlayerAutoFarMove(8, 8, true);
  EXPECT_TRUE(run.engine.StateCheck());
}

TEST_F(RogueEngineInput, KeepsToTheOneCellOfATutorial) {
  using I = InputManager;
  // A key that is already waiting shows that the three refused calls below leave the queue as it
  // was.
  input.AddEmurate(I::kUp);
  run.engine.MoveRestriction = {6, 8};
  run.engine.PlayerAutoMoveRelative(0, 0);
  run.engine.PlayerAutoMoveRelative(2, 0);
  run.engine.PlayerAutoAttack(DIRECTION::SOUTH);
  EXPECT_THAT(input.keyEmurate(), ElementsAre(I::kUp));

  run.engine.PlayerAutoMoveRelative(1, 0);
  // The step to the permitted cell replaces the waiting kUp instead of joining it.
  EXPECT_THAT(input.keyEmurate(), ElementsAre(I::kRight));
  input.ClearEmurate();
  run.engine.PlayerAutoAttack(DIRECTION::EAST);
  EXPECT_THAT(input.keyEmurate(), ElementsAre(I::kTurn | I::kRight, I::kAttack));
  input.ClearEmurate();
  // With 0 for y the restriction no longer stops the attack to the south that was refused above.
  run.engine.MoveRestriction = {6, 0};
  run.engine.PlayerAutoAttack(DIRECTION::SOUTH);
  EXPECT_TRUE(input.IsEmurateing());
}

TEST_F(RogueEngineInput, ListsTheBagInItsOrder) {
  TestContent::Item("WAND").Type = "WAND";
  TestContent::Item("WAND").SortId = 9;
  TestContent::Item("ABC").SortId = 5;
  TestContent::Item("FOLDER").SortId = 7;
  for (int slot : {0, 2, 3, 20}) {
    PLAYER::BAG& item = run.player.bag[slot];
    item.itemNo = slot + 1;
    item.excelId = TestContent::Item(slot == 0 ? "WAND" : slot == 2 ? "ABC" : "FOLDER").Id;
    item.durability = 6;
    // Falls as the slot rises: slots 0, 2, 3 and 20 get 100, 98, 97 and 80. The bag is listed by
    // rising value, so item 21 comes first and item 1 last.
    item.sortValue = 100 - slot;
    // Puts item 4 inside item 21, so it appears in none of the lists below.
    if (slot == 3) item.parentNo = 21;
  }
  const auto list = [&](int page, int lines, bool all) {
    std::vector<int> numbers;
    for (const auto& line : run.engine.GetInventory(page, lines, all)) {
      numbers.push_back(line.itemNo);
    }
    return numbers;
  };
  EXPECT_THAT(list(0, 10, false), ElementsAre(21, 3, 1));
  // Pages count from 0: with two lines each, page 0 holds 21 and 3, and page 1 only the 1.
  EXPECT_THAT(list(1, 2, false), ElementsAre(1));
  EXPECT_THAT(list(1, 10, false), ElementsAre());
  // A negative page, or true as the last argument, gives the whole list whatever the page size is.
  EXPECT_THAT(list(-1, 1, false), ElementsAre(21, 3, 1));
  EXPECT_THAT(list(5, 1, true), ElementsAre(21, 3, 1));

  run.engine.SortInventory();
  // Sorting goes by SortId instead: 5 for item 3, 7 for item 21 and 9 for item 1.
  EXPECT_THAT(list(0, 10, false), ElementsAre(3, 21, 1));
  EXPECT_EQ(run.engine.GetInventory(0, 10, false)[2].stackCount, 6);  // a wand shows its charges
}

TEST_F(RogueEngineInput, DropsNewItems) {
  TestContent::Item("FOLDER").FittingType = "folder";
  TestContent::Item("FOLDER").MergeCount = 5;

  const auto item = run.engine.DropItem("ABC", {5, 6}, true);
  EXPECT_TRUE(item->isJudgeBit && item->IsFloor() && item->IsShow() && !item->IsCurse());
  EXPECT_EQ(item->stackCount, 1);
  const COMMAND::DATA command = TakeCommand();
  EXPECT_EQ(command.messageId, "A03");
  EXPECT_EQ(command.itemNo, item->itemNo);
  EXPECT_EQ(command.toPosition, POINT(5, 6));

  // An item of the folder type starts with its MergeCount, where ABC above started with 1.
  EXPECT_EQ(run.engine.DropItem("FOLDER", {5, 6}, false)->stackCount, 5);
  EXPECT_EQ(run.engine.DropItem2("ABC", 9, {5, 6}, false)->stackCount, 9);
  EXPECT_TRUE(run.engine.DropItem("ABC@", {5, 6}, false)->IsCurse());
  // An unknown code gives null and queues no command, although the last argument asks for one.
  EXPECT_EQ(run.engine.DropItem("NONE", {5, 6}, true), nullptr);
  EXPECT_TRUE(run.TakeCommands().empty());

  // A code in lower case is for an item that is identified only if its kind is.
  ExcelDataManager::Instance()->nameDictCache["ABC"] = {};
  EXPECT_FALSE(run.engine.DropItem("abc", {5, 6}, false)->IsJudge());
  // Dropping the code in upper case identifies the whole kind, so the same lower-case drop as
  // before now comes out identified.
  run.engine.DropItem("ABC", {5, 6}, false);
  EXPECT_TRUE(run.engine.DropItem("abc", {5, 6}, false)->isJudgeBit);
}

TEST_F(RogueEngineInput, AnswersForCells) {
  run.Floor({"@.", "+"});
  EXPECT_EQ(run.engine.GetRoomNo(5, 9), 0);
  EXPECT_EQ(run.engine.GetRoomNo(5, 8), 1);
  run.engine.PlayerDirection(DIRECTION::SOUTH, false);
  EXPECT_EQ(run.player.direction, DIRECTION::SOUTH);
  // The flag reverses the direction given: SOUTH makes the player face NORTH.
  run.engine.PlayerDirection(DIRECTION::SOUTH, true);
  EXPECT_EQ(run.player.direction, DIRECTION::NORTH);
}

}  // namespace
}  // namespace RogueLib
