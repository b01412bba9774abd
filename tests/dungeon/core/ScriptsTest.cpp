/*
 * Runs Lua code against the dungeon's script interface. Assertions in the scripts check what a
 * script sees, and the C++ code around them checks what it did to the run and the queue. One Lua
 * state serves the whole test, while each block makes a run of its own, so globals outlive the run
 * they came from. The blocks therefore depend on their order: later lines use such globals to
 * check that a script cannot reach into a run that has ended.
 */
#include <gtest/gtest.h>

#include "dungeon/core/commands/CommandQueueManager.h"
#include "dungeon/core/run/RogueDataManager.h"
#include "engine/script/LuaState.h"
#include "tests/dungeon/support/TestRun.h"

namespace RogueLib {
namespace {

TEST(Scripts, ReachTheVocabularyOfTheDungeon) {
  const auto content = TestContent::Shared();
  engine::LuaState lua;
  // Needs no run: the engine's instance is still nil here, while the value types and calculations
  // already work. Among them, a state counter of 3 goes on with 2, a counter of 1 ends at 0, and
  // 127 goes on without being counted down. The point (5, 6) moved by direction 1 is (6, 6), and a
  // direction of 64 is an error.
  lua.Run(R"lua(
    local cell = RogueLib.POINT(5, 6)
    cell:AddDirectionVec8(1)
    assert(cell:Equals(6, 6) and cell:ToString() == "(6, 6)")
    assert(cell + RogueLib.DIRECTION.EAST == RogueLib.POINT(7, 6) and (cell - cell).x == 0)
    assert(not pcall(cell.AddDirectionVec8, cell, 64))
    local spawn = RogueLib.POINTINT(RogueLib.POINTINT(3, 4, 7))
    spawn:Set(5, 6)
    assert(spawn.Value == 7 and spawn:Equals(5, 6))
    assert(RogueLib.RECT(cell):InRect(6, 6))
    assert(RogueLib.DIRECTIONExtension.Rotate(RogueLib.DIRECTION.NORTH, 1)
           == RogueLib.DIRECTION.NORTHEAST)
    assert(RogueLib.DirectionHelper.vec8[1].x == 1)
    assert(RogueLib.Calculation.CalcPercent(50, 10) == 5)
    for counter, expected in pairs {[3] = {true, 2}, [1] = {false, 0}, [127] = {true, 127}} do
      local step = RogueLib.Calculation.newStateRateCount(counter)
      assert(step.GoesOn == expected[1] and step.Counter == expected[2], counter)
    end
    assert(RogueLib.MAP.CONST.MAX_WIDTH == 42)

    local item = RogueLib.ItemData()
    item.IsCurse = true
    item:SetBool("seen", true)
    assert(item.param == '{"seen":true}' and item.IsJudge and item.IsCurse)
    assert(RogueLib.RogueEngine.Instance == nil)
    assert(RogueLib.RogueDataManager.Instance.Random)
    assert(StringManager.T("None", 1, 2, 3, 4, 5):find("5"))
  )lua",
          "test");

  {
    TestRun run;
    // The variable engine is global on purpose. It is used again at the end of the test, when this
    // run is long gone.
    lua.Run(R"lua(
      engine = RogueLib.RogueEngine.Instance
      engine.MoveRestriction:Set(5, 7)
      engine:SetPlayerDirection(RogueLib.DIRECTION.WEST)
      local helper = RogueLib.COMMAND.Helper
      helper.Add(RogueLib.COMMAND.ACTION.SYSTEM, "S11")
      helper.Add("P13")
      helper.Add(helper.CreateAction("MESSAGE", "P14"))
      helper.Do(function() return 0.5 end)
    )lua",
            "test");
    EXPECT_EQ(run.engine.MoveRestriction, POINT(5, 7));
    EXPECT_EQ(run.player.direction, DIRECTION::WEST);
    // The first three come from three ways to add a command, by action and id, by id alone, and by
    // a prepared command. The function given to Do goes out as P160.
    EXPECT_EQ(run.TakeIds(), (std::vector<std::string>{"S11", "P13", "P14", "P160"}));
  }
  // The script host's short ways into a run. The scene waits as long as a function says.
  {
    TestRun run;
    run.player.position = {7, 8};
    lua.Run(R"lua(
      assert(ScriptMachine.Rand(1) == 0)
      ScriptMachine.DoCommand(function() return 1.5 end)
      ScriptMachine.DoCommand(function() end)
      ScriptMachine.PlayEffect("P152", "Star", nil, 2)
    )lua",
            "test");
    // Rand(1) can only give 0, but it still costs a draw.
    EXPECT_EQ(run.TakeDraws(), 1);
    const auto commands = CommandQueueManager::Instance().TakeAll();
    ASSERT_EQ(commands.size(), 3u);
    EXPECT_EQ(std::get<COMMAND::Callback>(commands[0].obj)(), 1.5f);
    // A function that returns nothing counts as a wait of 0.
    EXPECT_EQ(std::get<COMMAND::Callback>(commands[1].obj)(), 0);
    // The script gave nil as the place of the effect, so the command takes the player's position.
    EXPECT_EQ(commands[2].fromPosition, POINT(7, 8));
    EXPECT_EQ(std::get<ShowEffectParam>(commands[2].obj).EffectName, "Star");
  }
  // A command carries what a script attaches, if the scene could show it.
  {
    TestRun run;
    // nil, a function, a hit and a list of hits are accepted. A number, a string, a table with
    // something else in it and a special itself raise an error.
    lua.Run(R"lua(
      local add = RogueLib.COMMAND.Helper.AddObject
      local blow = RogueLib.Special.Create("attack")
      blow.amount = 7
      local hit = blow:CalcBasicDamage(RogueLib.RogueEngine.Instance.playerManager.playerClass)
      add("P13", nil)
      add("P160", function() return 2 end)
      add("P14", hit)
      add("P14", {hit, hit})
      for _, wrong in ipairs {5, "a", {5}, blow} do assert(not pcall(add, "P14", wrong)) end
    )lua",
            "test");
    const auto commands = CommandQueueManager::Instance().TakeAll();
    // Four commands for four accepted calls, so the refused ones have queued nothing.
    ASSERT_EQ(commands.size(), 4u);
    EXPECT_EQ(commands[0].messageId, "P13");
    EXPECT_EQ(std::get<COMMAND::Callback>(commands[1].obj)(), 2);
    EXPECT_EQ(std::get<DamageInfo>(commands[2].obj).Num(), 7);
    EXPECT_EQ(std::get<std::vector<DamageInfo>>(commands[3].obj).size(), 2u);
  }
  // One special acts in the name of another.
  {
    TestRun run;
    run.OpenRoom();
    // Of the two specials given to ExecuteBraveStatus only the first acts on the hero, who becomes
    // blind but not confused. Passing the source as its own status, or nil for both specials, is
    // an error. An item command without parameters reads a missing number as 0.
    lua.Run(R"lua(
      local Create, util = RogueLib.Special.Create, RogueLib.SpecialUtil
      local hero = RogueLib.RogueEngine.Instance.playerManager.playerClass
      local source = Create("attack")
      source:SetParam {turn = 4, need_brave = 9}
      assert(util.copyFieldsToInheritedClass(source, Create("heal")).turn == 4)
      source:ExecuteBraveStatus(Create("blind"), Create("confuse"), hero)
      assert(hero.IsBlind and not hero.IsConfuse)
      util.ExecuteFloorDamageAndStatus(source, Create("poison"), hero)
      assert(hero.IsPoison)
      assert(not pcall(util.ExecuteFloorDamageAndStatus, source, source, hero))
      assert(not pcall(source.ExecuteBraveStatus, source, nil, nil, hero))

      local command = RogueLib.SpecialItem.Create("lost")
      command.Param = {rate = 5}
      assert(command:ParamInt("rate") == 5)
      command.Param = nil
      assert(command:ParamInt("rate") == 0)
    )lua",
            "test");
  }
  // The managers, and items wherever they are.
  {
    TestRun run;
    run.OpenRoom();
    run.Give("I01");
    // inBag and onFloor are global so that they can be tried after the run has ended. The first is
    // a slot inside the player's bag, the second an item that the script shares.
    lua.Run(R"lua(
      local engine = RogueLib.RogueEngine.Instance
      assert(engine.mapManager.stageTurnCounter == 1 and engine.enemyManager ~= nil)
      inBag = engine.playerManager.playerClass.bag[0]
      onFloor = engine:DropItem("I02", RogueLib.POINT(7, 9), false)
      assert(inBag.ExcelData.ItemCode == "I01" and onFloor.IsFloor and onFloor.stackCount == 1)
      engine:StateLoadReset(1, "[]", "", "id", 2.5, 3, 4, 5, false, 1, 102, 77, 40, true)
    )lua",
            "test");
    // The script passes the saved state as a flat list of arguments, and these three checks show
    // that the 5, the 102 and the 40 arrive in their proper fields.
    EXPECT_EQ(run.engine.SystemData().floorStepCount, 5);
    EXPECT_EQ(run.engine.Stage().stageId, 102);
    EXPECT_EQ(RogueDataManager::Random().Counter(), 40);
  }
  // The slot belonged to the player of the run that has just been destroyed, so its use must end
  // in a script error instead of touching freed memory.
  EXPECT_THROW(lua.Run("inBag:Reset()", "test"), engine::ScriptError);
  lua.Run("assert(onFloor.stackCount == 1)", "test");  // the script is its last owner
  // Hooks get characters.
  {
    TestRun run;
    // Held as the base type, yet the script must still see an enemy.
    CharacterData* enemy = &run.enemies.enemyClasses[1];
    enemy->hitPoint = enemy->maxHitPoint = 9;
    // AddHitPoint(-2) takes the hit points from 9 to 7 and returns the change of -2, so x becomes
    // 6. The function returns the 3 that it gave to UpdateBind, and keeps the enemy in a global
    // for the last check.
    lua.Run(R"lua(
      function strike(target)
        kept = target
        assert(target.Type == RogueLib.CharacterType.Enemy and target:UpdateBind(3))
        target.position.x = target:AddHitPoint(-2) + 8
        return target.IsBind and target.bindRateCount
      end
    )lua",
            "test");
    EXPECT_EQ(engine::LuaState::Call(lua.Find("strike"), enemy), engine::Value(3));
    EXPECT_EQ(enemy->hitPoint, 7);
    EXPECT_EQ(enemy->position.x, 6);
  }
  // A script that kept the engine of an earlier scene gets an error, not its remains.
  EXPECT_THROW(lua.Run("engine:Pause()", "test"), engine::ScriptError);
  EXPECT_THROW(lua.Run("kept:AddHitPoint(1)", "test"), engine::ScriptError);
}

}  // namespace
}  // namespace RogueLib
