/*
 * Checks how commands are made, queued and turned into JSON. Helper puts commands into the one
 * CommandQueueManager, and the tests read them back with TakeAll or through a TestRun. Because
 * that queue is shared by the whole program, a test takes out what it has added.
 */
#include <gmock/gmock.h>

#include "dungeon/core/commands/CommandHelper.h"
#include "dungeon/core/commands/CommandQueueManager.h"
#include "engine/system/Error.h"
#include "foundation/json/Json.h"
#include "tests/dungeon/support/TestRun.h"

namespace RogueLib::COMMAND {
namespace {

using testing::ElementsAre;

TEST(Command, RemembersThePlayersHitPoints) {
  // With no run there is no player to ask, so the command carries 0.
  EXPECT_EQ(DATA(Message::PlayerFell).hitPoint, 0);
  TestRun run;
  run.player.hitPoint = 42;
  Helper::Add(Message::PlayerFell);
  run.player.hitPoint = 7;
  // The value is fixed when the command is added; the later change to 7 does not reach it.
  EXPECT_EQ(CommandQueueManager::Instance().TakeAll().front().hitPoint, 42);
}

TEST(Command, NamesMusicInJson) {
  // An empty name queues nothing, so four calls leave two commands.
  Helper::AddBGM("");
  Helper::AddSE("");
  Helper::AddBGMFade("monsterhouse");
  Helper::AddSE("a \"b\"");
  const auto commands = CommandQueueManager::Instance().TakeAll();
  ASSERT_EQ(commands.size(), 2u);
  EXPECT_EQ(commands[0].action, ACTION::BGMFADE);
  EXPECT_EQ(commands[0].paramJson, R"({"filename":"monsterhouse"})");
  EXPECT_EQ(commands[1].action, ACTION::SOUND);
  EXPECT_EQ(Json::parse(commands[1].paramJson)["filename"], "a \"b\"");
}

TEST(Command, WritesItsTextsAsJson) {
  EXPECT_EQ(Params().Text(), "{}");
  EXPECT_EQ(Params("弓 \"a\"\n", -12).Text(), R"({"0":"弓 \"a\"\n","1":"-12"})");
  EXPECT_EQ(JsonText().Add("no", 3).Add("on", true).Add("wait", 0.5f).Add("id", "P04").Text(),
            R"({"no":3,"on":true,"wait":0.5,"id":"P04"})");
  // A lone 0xff byte is not valid UTF-8, yet the text must still come out as JSON that parses.
  EXPECT_NO_THROW(Json::parse(Params("\xff").Text()).size());
}

TEST(Command, KnowsItsMessageByItsId) {
  EXPECT_EQ(DATA(Message::FloorFolderThrown).messageId, "P204@");
  EXPECT_EQ(Helper::CreateAction("MESSAGE", "P204@").message(), Message::FloorFolderThrown);
  // A text that merely ends in an id is not taken for that message.
  EXPECT_EQ(DATA(MessageCode("Story:ends with P13")).message(), Message::None);
}

TEST(Command, LeavesTheQueueByItsId) {
  TestRun run;
  for (const char* id : {"S07", "P13", "S07", "S11"}) Helper::Add(MessageCode(id));
  // Removes both commands with the id S07, not just the first, and keeps the order of the others.
  Helper::RemoveCommand(Message::WalkStarted);
  EXPECT_THAT(run.TakeIds(), ElementsAre("P13", "S11"));
}

TEST(Command, IsMadeByTheNameOfItsAction) {
  EXPECT_EQ(Helper::CreateAction("SYSTEM", "S11").action, ACTION::SYSTEM);
  // An action may also be given by its number. Names are case-sensitive, and a number without an
  // action throws like an unknown name.
  EXPECT_EQ(Helper::CreateAction("7").action, ACTION::SYSTEM);
  EXPECT_THROW(Helper::CreateAction("System"), engine::Error);
  EXPECT_THROW(Helper::CreateAction("18"), engine::Error);
  // CreateAction only builds a command; queueing it is left to the caller.
  EXPECT_TRUE(CommandQueueManager::Instance().commandQueue.empty());
}

TEST(Command, WaitsAsLongAsItsCallbackSays) {
  Helper::Do([] { return 0.5f; });
  const auto commands = CommandQueueManager::Instance().TakeAll();
  EXPECT_EQ(commands.at(0).messageId, "P160");
  EXPECT_EQ(std::get<Callback>(commands[0].obj)(), 0.5f);
}

}  // namespace
}  // namespace RogueLib::COMMAND
