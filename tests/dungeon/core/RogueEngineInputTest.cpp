#include <gmock/gmock.h>

#include "dungeon/core/commands/CommandQueueManager.h"
#include "dungeon/core/input/InputManager.h"
#include "tests/dungeon/core/Doubles.h"
#include "tests/dungeon/core/ItemRows.h"

namespace RogueLib {
namespace {

using testing::ElementsAre;

class RogueEngineInput : public testing::Test {
 protected:
  // The one command on the queue.
  COMMAND::DATA TakeCommand() {
    auto commands = CommandQueueManager::Instance().TakeAll();
    EXPECT_EQ(commands.size(), 1u);
    return commands.empty() ? COMMAND::DATA() : commands.front();
  }

  ItemRows rows{{"ABC", "ABC@", "FOLDER", "WAND"}};
  TestRun run;
};

TEST_F(RogueEngineInput, TellsTheSceneEachWalk) {
  run.player.player.position = {9, 20};
  run.player.path = {{10, 20}, {11, 21}};
  run.engine.PlayerAutoMoveRelative(2, 1);
  COMMAND::DATA command = TakeCommand();
  EXPECT_EQ(command.messageId, "S07");
  EXPECT_EQ(command.dataJson, R"({"count":2,"auto":1,"data":"10,20,11,21"})");
  EXPECT_EQ(command.fromPosition, POINT(9, 20));

  run.engine.PlayerAutoNearMove(11, 21);
  EXPECT_EQ(TakeCommand().dataJson, R"({"count":2,"data":"10,20,11,21"})");
  run.engine.PlayerAutoMove({{3, 4}});
  EXPECT_EQ(TakeCommand().dataJson, R"({"count":1,"auto":9,"data":"3,4"})");

  run.player.path.clear();
  run.engine.PlayerAutoFarMove(11, 21, true);
  EXPECT_TRUE(run.TakeCommands().empty());
}

TEST_F(RogueEngineInput, SavesBeforeAWalkToAGoal) {
  run.map.goals = {{5, 5}};
  run.player.player.position = {4, 5};
  run.engine.PlayerAutoNearMove(5, 5);
  run.engine.PlayerAutoMoveRelative(1, 0);
  run.engine.PlayerAutoFarMove(5, 5, false);
  run.engine.PlayerAutoFarMove(5, 5, true);
  EXPECT_THAT(run.calls,
              ElementsAre("save.Save", "player.near (5, 5)", "save.Save", "player.near (5, 5)",
                          "player.far (5, 5)", "save.Save", "player.far (5, 5)"));
}

TEST_F(RogueEngineInput, KeepsToTheOneCellOfATutorial) {
  InputManager& input = InputManager::Instance();
  input.AddEmurate(InputManager::kUp);
  run.player.player.position = {4, 7};
  run.engine.MoveRestriction = {5, 7};
  run.engine.PlayerAutoMoveRelative(0, 0);
  run.engine.PlayerAutoMoveRelative(0, 1);
  run.engine.PlayerAutoAttack(DIRECTION::SOUTH);
  EXPECT_TRUE(run.calls.empty());
  EXPECT_TRUE(input.IsEmurateing());

  run.engine.PlayerAutoMoveRelative(1, 0);
  run.engine.PlayerAutoAttack(DIRECTION::EAST);
  run.engine.MoveRestriction = {5, 0};
  run.engine.PlayerAutoAttack(DIRECTION::SOUTH);
  EXPECT_EQ(run.calls.size(), 3u);
  EXPECT_FALSE(input.IsEmurateing());
}

TEST_F(RogueEngineInput, ListsTheBagInItsOrder) {
  rows["WAND"].Type = "WAND";
  rows["WAND"].SortId = 9;
  rows["ABC"].SortId = 5;
  rows["FOLDER"].SortId = 7;
  for (int slot : {0, 2, 7, 8}) {  // the last one is inside a container
    PLAYER::BAG& item = run.player.bag[slot];
    item.itemNo = slot + 1;
    item.excelId = rows[slot == 0 ? "WAND" : slot == 2 ? "ABC" : "FOLDER"].Id;
    item.durability = 6;
    item.sortValue = 100 - slot;
  }
  const auto list = [&](int page, int lines, bool all) {
    std::vector<int> numbers;
    for (const auto& line : run.engine.GetInventory(page, lines, all)) {
      numbers.push_back(line.itemNo);
    }
    return numbers;
  };
  EXPECT_THAT(list(0, 10, false), ElementsAre(8, 3, 1));
  EXPECT_THAT(list(1, 2, false), ElementsAre(1));
  EXPECT_THAT(list(1, 10, false), ElementsAre());
  EXPECT_THAT(list(-1, 1, false), ElementsAre(8, 3, 1));
  EXPECT_THAT(list(5, 1, true), ElementsAre(8, 3, 1));

  run.engine.SortInventory();
  EXPECT_THAT(list(0, 10, false), ElementsAre(3, 8, 1));
  EXPECT_EQ(run.engine.GetInventory(0, 10, false)[2].stackCount, 6);  // a wand shows its charges
}

TEST_F(RogueEngineInput, DropsNewItems) {
  rows["FOLDER"].FittingType = "folder";
  rows["FOLDER"].MergeCount = 5;

  const auto item = run.engine.DropItem("ABC", {5, 6}, true);
  EXPECT_TRUE(item->isJudgeBit && item->IsFloor() && item->IsShow() && !item->IsCurse());
  EXPECT_EQ(item->stackCount, 1);
  const COMMAND::DATA command = TakeCommand();
  EXPECT_EQ(command.messageId, "A03");
  EXPECT_EQ(command.itemNo, item->itemNo);
  EXPECT_EQ(command.toPosition, POINT(5, 6));

  EXPECT_EQ(run.engine.DropItem("FOLDER", {5, 6}, false)->stackCount, 5);
  EXPECT_EQ(run.engine.DropItem2("ABC", 9, {5, 6}, false)->stackCount, 9);
  EXPECT_TRUE(run.engine.DropItem("ABC@", {5, 6}, false)->IsCurse());
  EXPECT_EQ(run.engine.DropItem("NONE", {5, 6}, true), nullptr);
  EXPECT_TRUE(run.TakeCommands().empty());

  // A code in lower case is for an item that is identified only if its kind is.
  rows.Tables().nameDictCache["ABC"] = {};
  EXPECT_FALSE(run.engine.DropItem("abc", {5, 6}, false)->IsJudge());
  run.engine.DropItem("ABC", {5, 6}, false);
  EXPECT_TRUE(run.engine.DropItem("abc", {5, 6}, false)->isJudgeBit);
}

TEST_F(RogueEngineInput, AnswersForCells) {
  run.map.doors = {{5, 5}};
  EXPECT_EQ(run.engine.GetRoomNo(5, 5), 0);
  EXPECT_EQ(run.engine.GetRoomNo(6, 5), 1);
  run.engine.PlayerDirection(DIRECTION::SOUTH, false);
  EXPECT_EQ(run.player.player.direction, DIRECTION::SOUTH);
  run.engine.PlayerDirection(DIRECTION::SOUTH, true);
  EXPECT_EQ(run.player.player.direction, DIRECTION::NORTH);
}

}  // namespace
}  // namespace RogueLib
