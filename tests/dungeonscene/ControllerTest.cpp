// What the controller of the dungeon works out without a screen. The rest is in roads/run.lua.

#include <regex>

#include <gmock/gmock.h>

#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/ending/RunReport.h"
#include "dungeonscene/controller/presentation/Catalogue.h"
#include "dungeonscene/controller/presentation/Command.h"
#include "dungeonscene/controller/run/RunRates.h"
#include "dungeonscene/result/ResultData.h"
#include "engine/system/Files.h"
#include "foundation/json/Json.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "tests/dungeon/support/TestRun.h"
#include "tests/support/SourceFolder.h"

namespace {

using RogueLib::Message;
using RogueLib::TestRun;
using testing::ElementsAre;

// A message counts as shown if one of the four tables has a row for it, or if a command can be
// created from its id.
bool HasRow(const std::string& id) {
  const RogueLib::COMMAND::DATA command{RogueLib::MessageCode(id)};
  for (const auto table :
       {Catalogue::Steps(), Catalogue::Notices(), Catalogue::Attacks(), Catalogue::Messages()}) {
    if (std::ranges::count(table, command.message(), &Catalogue::Row::message) > 0) return true;
  }
  return GameManagerCommandPresentation::Command::Create(id, command).has_value();
}

// Reads the ids out of the header's source text, so a newly declared message is checked without
// being added to a list here.
TEST(DungeonCatalogue, EveryMessageHasARowOrAText) {
  const Message kElsewhere[] = {// Only party battles show these.
                                Message::OverKillTurn, Message::SkillFinish, Message::BattleEnded,
                                Message::AssistEntered, Message::BattleTurnStarted,
                                // The frame pass and the set-up of a floor look for these.
                                Message::BagRequested, Message::MarkedSpot,
                                // Nothing is to be seen of these.
                                Message::BombFellDormant, Message::SilentNotice,
                                Message::StatusRequested, Message::EnemyTurned,
                                Message::ItemIdentified, Message::FolderChanged};
  const auto content = TestContent::Shared();
  const std::string header =
      engine::Files::Read(SourceFolder() / "dungeon/core/commands/Message.h").value();
  // The delimiter "re" is needed because the pattern itself contains a bracket followed by a
  // quote, which would end a plain raw string. The iterator below keeps pointers to the pattern
  // and the text, so both have to be named variables.
  const std::regex entry(R"re(= Id\("([^"]+)"\))re");
  int count = 0;
  for (std::sregex_iterator it(header.begin(), header.end(), entry), end; it != end;
       ++it, ++count) {
    const std::string id = it->str(1);
    if (std::ranges::count(kElsewhere, Message(RogueLib::Id(id))) > 0) continue;
    EXPECT_TRUE(HasRow(id) || !StringManager::GetString(id).empty()) << id;
  }
  // Guards against a pattern that no longer fits the header: without matches the loop would check
  // nothing and pass.
  EXPECT_GT(count, 200);
}

TEST(DungeonCatalogue, APresentationGoesThroughWhatADerivedControllerOverrides) {
  using GameManagerCommandPresentation::Command;
  // Both overrides write to one list, so the order between them is checked too: -1 is an update of
  // the status, other numbers are seconds of waiting.
  struct Listener : GameManager {
    void MessageWait(float seconds) override { heard.push_back(seconds); }
    void UpdateStatus(int) override { heard.push_back(-1); }
    std::vector<float> heard;
  } listener;
  const RogueLib::COMMAND::DATA command{Message::Explosion};
  for (const char* name : {"Explosion", "Nothing", "UpdateOnly"}) {
    Command::Named(name, command).value().Execute(listener);
  }
  EXPECT_THAT(listener.heard, ElementsAre(-1, 0.5f, -1, 0.6f));
  // An unknown name gives an empty result and not a command that does nothing.
  EXPECT_FALSE(Command::Named("Unheard", command));
}

TEST(AutoPlay, PassesOverASkillWithoutArrows) {
  constexpr int kWoodArcher = 12013, kEmberNewt = 11001;
  TestRun run;
  TestContent::SetParty({TestContent::Vorn(kWoodArcher, 1), TestContent::Vorn(kEmberNewt, 1)});
  run.OpenRoom();
  // With both skills ready, only the arrows decide between the slots.
  for (auto& slot : run.player.equippedVorns) slot.skillCooldown = 0;
  const GameManager game;
  for (const int arrows : {0, 1}) {
    run.player.arrow = arrows;
    // Without arrows the archer in slot 0 is passed over and slot 1 is chosen; one arrow is enough
    // for slot 0.
    EXPECT_EQ(game.GetAutoUseSkillVornNo(), arrows > 0 ? 0 : 1);
  }
}

// The result lists positions in the JSON array, counted from 0, and a mission may appear more than
// once.
TEST(RunReport, MissionsAreJudgedByTheirType) {
  TestRun run;
  TestContent::SetParty({TestContent::Vorn(11001, 1), TestContent::Vorn(11002, 1), nullptr});
  run.OpenRoom();
  run.player.IsUsedItem = true;
  run.player.cost = 12;
  const Json missions = Json::parse(R"([
    {"type": "item"}, {"type": "skill"}, {"type": "cost", "val": 12}, {"type": "cost", "val": 11},
    {"type": "vorn", "card_id": [11001, 1, 11002]}, {"type": "continue", "no_continue": true},
    {"type": "under_rarity", "val": 0}, {"type": "under_rarity", "val": 6}, {"type": "unknown"}, {},
    {"type": "over_brave", "val": 99}, {"type": "weapon_rarity", "val": 1}])");
  // Using an item fails mission 0, while the unused skill achieves 1. A cost of 12 is within 12
  // but not within 11, so 2 is in and 3 is out. Mission 4 appears twice because two of its three
  // cards, 11001 and 11002, are in the party. The unknown type and the empty object are passed
  // over without an error.
  EXPECT_THAT(RunReport::AchievedMissions(missions), ElementsAre(1, 2, 4, 4, 5, 7));
  run.engine.SystemData().ContinueCountUp();
  // One continue takes away mission 5 and leaves the others as they were.
  EXPECT_THAT(RunReport::AchievedMissions(missions), ElementsAre(1, 2, 4, 4, 7));
}

TEST(RunReport, AClearPaysForTheTurnsThatAreLeftButNotInHell) {
  TestRun run;
  run.OpenRoom();
  GameManager gm;
  gm.dungeonNo = gm.currentDungeonId = 2;
  run.player.satiety = 500;
  run.player.experience = 40;
  run.player.gold = 9;
  run.content->NewItem("GEM").Price = 70;
  run.content->NewItem("SCALE", "scale").Price = 1000;
  run.Give("GEM");
  run.Give("SCALE");

  Json body = RunReport::Clear(gm);
  std::string keys;
  // Joined in the order of the members, so the comparison covers their order as well as their
  // names.
  for (const auto& member : body.items()) keys += member.key() + " ";
  EXPECT_EQ(keys,
            "gold item_gold scale exp missions drop_vorns dungeon_id items time dungeon_start_uuid "
            "used_vorn_ids stats ");
  // The experience gathered in the run is added as it is; only the dungeon's own is raised by
  // half, rounded down: 5 would give 15 / 2 = 7.
  EXPECT_EQ(body["exp"], 40 + StageDataManager::Instance()->GetDungeonData(2)->Exp * 3 / 2);
  // Only the gem is paid in gold. The item of kind "scale" goes into the scale amount, where its
  // price of 1000 gives 10 to 19.
  EXPECT_EQ(body["item_gold"], 70);
  EXPECT_THAT(body["scale"].get<int>(), testing::AllOf(testing::Ge(10), testing::Lt(20)));

  gm.IsRuzUdud = true;
  body = RunReport::Clear(gm);
  // The amounts stay in the report as zeros; they are not left out.
  for (const char* key : {"gold", "item_gold", "scale", "exp"}) EXPECT_EQ(body[key], 0) << key;
}

TEST(RunReport, AnAnswerIsTakenWholeOrNotAtAll) {
  const auto content = TestContent::Shared();
  UserData& user = UserData::Instance();
  user.Gold = 1000;
  user.Scale = 7;
  // "vorns" is a number here, which fails the reading. The gold beside it is valid and still must
  // not reach the user.
  EXPECT_ANY_THROW(RunReport::TakeResult(Json::parse(R"({"gold": 5, "vorns": 3})"), 1, 0));
  EXPECT_EQ(user.Gold, 1000);

  RunReport::TakeResult(Json::parse(R"({"gold": 1500,
    "stack_items": [{"stack_item_id": 1001, "num": 5}, {"stack_item_id": 1013, "num": 3}],
    "drop_stack_items": {"1001": 2},
    "home_level_history": [{"level": 2, "stamina_max": 30}]})"),
                        1, 200);
  const ResultData& result = ResultData::Instance();
  // 1500 now, less the 1000 held before and the 200 passed as last argument, leaves 300.
  EXPECT_EQ(result.Gold, 300);
  // The answer has no "scale", so the old value stays.
  EXPECT_EQ(user.Scale, 7);
  EXPECT_EQ(user.Stamina, 30);
  // The user's stock takes the full count of 5, but the result shows only what was dropped: 2 of
  // item 1001, and nothing of 1013.
  ASSERT_EQ(result.OtherItems.size(), 1);
  EXPECT_EQ(result.OtherItems[0]->Num, 2);
  EXPECT_EQ(user.FindStackItemById(1001)->Num, 5);
}

TEST(RunRates, TheLastRunningEventCountsAndABoostBeatsIt) {
  const auto content = TestContent::Shared();
  UserData& user = UserData::Instance();
  const DateTime now = user.ServerNow();
  const int64_t hour = 3600 * DateTime::kTicksPerSecond;
  const int area = StageDataManager::Instance()->GetDungeonData(1)->area.lock()->Id;
  // Rates are given in tenths, so 15 means 1.5 times.
  const auto add = [&](int areaId, int tenths, DateTime end) {
    auto& event =
        *user.Event.EventDungeons.emplace_back(std::make_shared<UserData::EventDungeon>());
    event.AreaId = areaId;
    event.GoldRate = event.ExpRate = tenths;
    event.DisabledAt = end;
  };
  add(area, 12, now + hour);
  add(area, 15, now + hour);
  // This one has ended and the next belongs to another area. Their higher rates must not count.
  add(area, 30, now + -hour);
  add(987654, 40, now + hour);
  user.RateUpType = "exp_up";
  user.RateUpDisabledAt = now + hour;
  EXPECT_EQ(RunRates::Of(1, user).gold, 1.5f);
  // The boost gives 2 in place of the event's 1.5; the two are not multiplied. It concerns
  // experience only, so gold keeps 1.5.
  EXPECT_EQ(RunRates::Of(1, user).exp, 2);
  user.RateUpDisabledAt = now + -hour;
  EXPECT_EQ(RunRates::Of(1, user).exp, 1.5f);
}

}  // namespace
