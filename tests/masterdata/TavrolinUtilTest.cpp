/*
 * Checks the helpers of TavrolinUtil for templates, times, bonus and mission texts, sprites,
 * queries, dialogs and web requests. Many expected texts look like "CODE {values}", which is what
 * StringManager::T gives for a code without a text, so they show the chosen code and its arguments
 * without a string table. The fixture sets the clock to a fixed noon, from which the time tests
 * count, and clears the scenes and the clock afterwards.
 */
#include <gmock/gmock.h>

#include "engine/Engine.h"
#include "engine/frame/Frame.h"
#include "engine/frame/Schedule.h"
#include "engine/object/SceneObject.h"
#include "engine/resource/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/system/Clock.h"
#include "engine/system/Files.h"
#include "engine/web/WebRequest.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/ports/Screen.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/meta/StringData.h"
#include "tests/contentstore/TestStore.h"
#include "tests/masterdata/TestRows.h"
#include "tests/support/RecordedDevices.h"

namespace {

using testing::ElementsAre;
using testing::Pair;

constexpr int64_t kSecond = DateTime::kTicksPerSecond;
constexpr int64_t kMinute = DateTime::kTicksPerMinute;
constexpr int64_t kHour = DateTime::kTicksPerHour;
constexpr int64_t kDay = DateTime::kTicksPerDay;

class TavrolinUtilTest : public testing::Test {
 protected:
  TavrolinUtilTest() { engine::Clock::SetUtcNowTicks(DateTime::Of(2016, 4, 1, 12)->ticks); }
  ~TavrolinUtilTest() override {
    engine::Scenes::Clear();
    engine::Clock::Reset();
  }
};

TEST_F(TavrolinUtilTest, CopiesTemplates) {
  engine::RegisterEngine();
  using engine::Files;
  // The folders are set before the layout is written, because ProgramFolder is asked for its place
  // right after.
  Files::SetFolders(Files::PersistentFolder(), Files::CacheFolder(), Files::PersistentFolder());
  // The template is inactive, moved and scaled, so that the copy can be seen to drop these: it is
  // shown, sits exactly at its parent and has scale 1.
  Files::Write(Files::ProgramFolder() / "Common" / "Barrier.layout",
               "object Barrier\n  active: no\n  position: 5 5\n  scale: 2 2\n");
  engine::SceneObject* parent = engine::SceneObject::Create("parent");
  parent->SetLocalPosition({1, 2, 3});
  auto* barrier = TavrolinUtil::CreateObjectFromResource("Common/Barrier", parent);
  ASSERT_TRUE(barrier);
  EXPECT_TRUE(barrier->IsShown());
  EXPECT_EQ(barrier->WorldPosition(), (engine::Vector3{1, 2, 3}));
  EXPECT_EQ(barrier->LocalScale(), (engine::Vector3{1, 1, 1}));
  EXPECT_EQ(TavrolinUtil::CreateObjectFromResource("Common/None"), nullptr);
  // Drops the loaded template so that later tests do not find it.
  engine::Resources::Clear();
}

// The largest unit that fits is used and the rest is cut off, so a tick less than a day reads as
// 23 hours. From 366 days on the text is a single space. 0.4 seconds still reads as 0 seconds, but
// 0.4 milliseconds gives the empty text, as does a time already past.
TEST_F(TavrolinUtilTest, TellsTheTimeLeft) {
  const std::pair<int64_t, const char*> texts[] = {{366 * kDay, " "},
                                                   {366 * kDay - 1, "System:REST_DAY {365}"},
                                                   {kDay, "System:REST_DAY {1}"},
                                                   {kDay - 1, "System:REST_HOUR {23}"},
                                                   {kHour, "System:REST_HOUR {1}"},
                                                   {kHour - 1, "System:REST_MINUTE_SECOND {59,59}"},
                                                   {kMinute - 1, "System:REST_SECOND {59}"},
                                                   {kSecond * 2 / 5, "System:REST_SECOND {0}"},
                                                   {kSecond / 2500, ""},
                                                   {-kDay * 400, ""}};
  for (const auto& [left, text] : texts) {
    EXPECT_EQ(TavrolinUtil::RestTimeString(DateTime::UtcNow() + left), text);
  }
}

// Here values are rounded, with halves going to the even number: 2.5 seconds give 2 and 90 minutes
// give 2 hours. The unit is chosen before rounding, so 59.5 seconds read as 60 seconds and not as
// a minute. A time in the future counts as 0 seconds.
TEST_F(TavrolinUtilTest, TellsHowLongAgo) {
  const std::pair<int64_t, const char*> texts[] = {{-kDay, "System:BEFORE_SECOND {0}"},
                                                   {kSecond * 5 / 2, "System:BEFORE_SECOND {2}"},
                                                   {kSecond * 119 / 2, "System:BEFORE_SECOND {60}"},
                                                   {kMinute, "System:BEFORE_MINUTE {1}"},
                                                   {90 * kMinute, "System:BEFORE_HOUR {2}"},
                                                   {kDay * 296 / 10, "System:BEFORE_DAY {30}"},
                                                   {30 * kDay, "System:BEFORE_OVER_30DAYS {}"}};
  for (const auto& [ago, text] : texts) {
    EXPECT_EQ(TavrolinUtil::DateToHumanReadable(DateTime::UtcNow() - ago), text);
  }
  // Moves local time nine hours away from UTC; the distance between two UTC times must not change
  // with it.
  engine::Clock::SetUtcNowTicks(engine::Clock::UtcNowTicks(), 9 * kHour);
  EXPECT_EQ(TavrolinUtil::DateToHumanReadable(DateTime::UtcNow() - 2 * kHour),
            "System:BEFORE_HOUR {2}");
}

TEST_F(TavrolinUtilTest, NamesTheFirstBonus) {
  TestStore files;
  files.Add(
      "a-string_data.pb",
      ListOf<Master::StringData>({{{"id", "System:DUNGEON_BONUS_ARM"}, {"text", "arms {0}"}},
                                  {{"id", "System:DUNGEON_BONUS_SCALE"}, {"text", "scales {0}"}}}));
  files.Install();
  engine::SceneObject::Create("Texts")->Add<StringManager>().Bind();
  using Rates = TavrolinUtil::EventRates;
  // One bonus is named even if several are set. A burst rate of 30 is named before experience, but
  // 25 is passed over in favour of gold, and an item rate of 10 gives way to arms. Rates for arms
  // and scales are put into the text divided by ten: 12 becomes 1.2 and 20 becomes 2.
  const std::pair<Rates, const char*> texts[] = {
      {{.BurstRate = 30, .ExpRate = 20}, "System:DUNGEON_BONUS_BURST35 {}"},
      {{.BurstRate = 25, .GoldRate = 15}, "System:DUNGEON_BONUS_GOLD15 {}"},
      {{.StaminaRate = 5, .ItemRate = 20}, "System:DUNGEON_BONUS_STAMINA5 {}"},
      {{.ItemRate = 10, .ArmRate = 12}, "arms 1.2"},
      {{.DragonScaleRate = 20}, "scales 2"},
      {{}, ""}};
  for (const auto& [rates, text] : texts) EXPECT_EQ(TavrolinUtil::BonusMessage(rates), text);
}

// A value without a name leaves the braces empty, as with ICE or rarity 7. Rarity 5 is written as
// SR for the limits on rarity but stays a number for weapons. A type that is unknown or absent
// gives the empty text.
TEST_F(TavrolinUtilTest, SaysWhatAMissionAsksFor) {
  const std::pair<const char*, const char*> texts[] = {
      {R"({"type":"cost","val":30})", "System:MISSION_COND_COST {30}"},
      {R"({"type":"no_continue"})", "System:MISSION_COND_NO_CONTINUE {}"},
      {R"({"type":"sword","property":"FIRE"})", "System:MISSION_COND_SWORD {火}"},
      {R"({"type":"team","property":"ICE"})", "System:MISSION_COND_TEAM {}"},
      {R"({"type":"under_rarity","val":5})", "System:MISSION_COND_UNDER_RARITY {SR}"},
      {R"({"type":"over_rarity","val":7})", "System:MISSION_COND_OVER_RARITY {}"},
      {R"({"type":"weapon_rarity","val":5})", "System:MISSION_COND_WEAPON_RARITY {5}"},
      {R"({"type":"vorn","card_id":[]})", "System:MISSION_COND_VORN {}"},
      {R"({"type":"unknown"})", ""},
      {"{}", ""}};
  for (const auto& [json, text] : texts) {
    EXPECT_EQ(TavrolinUtil::MissionJsonToString(Json::parse(json)), text) << json;
  }
}

TEST_F(TavrolinUtilTest, NamesSpritesAndColours) {
  EXPECT_EQ(TavrolinUtil::GetVornSpriteNameByProperty("water"), "vorn_base_blue");
  EXPECT_EQ(TavrolinUtil::GetVornSpriteNameByProperty(""), "vorn_base_none");
  // Neighbouring rarities can share a picture, and the number in the name is not the rarity
  // itself: 0 and 2 both end in 1, and 4 ends in 3.
  const std::pair<int, const char*> backs[] = {{0, "vorn_icon_back_1r_1"},
                                               {2, "vorn_icon_back_1r_1"},
                                               {4, "vorn_icon_back_1r_3"},
                                               {5, "vorn_icon_back_1r_5"}};
  for (const auto& [rarity, name] : backs) {
    EXPECT_EQ(TavrolinUtil::GetVornBackSpriteName("fire", rarity), name);
  }
  EXPECT_EQ(TavrolinUtil::GetElementFontColors(4)[0], (engine::Colour{1, 0.96f, 0, 1}));
  // 66 stands for no element with a colour of its own and gets the grey.
  EXPECT_EQ(TavrolinUtil::GetElementFontColors(66)[0], (engine::Colour{0.8f, 0.8f, 0.8f, 1}));

  // CalcVornTotalParam accepts this local type, so it depends on the members a type offers and not
  // on one particular class.
  struct Vorn {
    int Hp, Attack, Defense;
    int BraveGuage() const { return 4; }
    int Cost() const { return 5; }
  };
  const Vorn one{1, 2, 3};
  // The empty place in the middle is skipped, leaving two cards: 4 + 4 for Brave and 5 + 5 for
  // Cost.
  const Vorn* const vorns[] = {&one, nullptr, &one};
  const auto total = TavrolinUtil::CalcVornTotalParam(vorns);
  EXPECT_EQ(total.Brave, 8);
  EXPECT_EQ(total.Cost, 10);
}

TEST_F(TavrolinUtilTest, ReadsQueries) {
  // The later a replaces the first, and b without a value reads as "true". Escapes are bytes in
  // either letter case, so three of them make up 木, while the incomplete %4 stays as written. What
  // follows the second = of y is dropped.
  EXPECT_THAT(TavrolinUtil::ParseQueryString("?a=1&b&a=2&x=%41%e6%9c%A8%4&y=b=c"),
              ElementsAre(Pair("a", "2"), Pair("b", "true"), Pair("x", "A木%4"), Pair("y", "b")));
  EXPECT_THAT(TavrolinUtil::ParseQueryString(""), ElementsAre());
}

TEST_F(TavrolinUtilTest, AsksThePlayer) {
  RecordedDevices devices;
  devices.promptText = "name";
  std::string answers;
  const auto note = [&](bool ok, const std::string& text) { answers += (ok ? "+" : "-") + text; };
  // An empty button name counts as agreement; Cancel still passes on the text that was entered.
  for (const char* button : {"Ok", "Cancel", ""}) {
    devices.promptButton = button;
    TavrolinUtil::ShowInputDialog("title", "message", note, "default");
    // The frames run before the events are delivered, so the answer reaches note within the same
    // round.
    engine::Frame::Run(0.1, 2);
    engine::DeviceEvents::Deliver();
  }
  EXPECT_EQ(answers, "+name-name+name");

  struct Refusing : Screen {
    void ConfirmOutgoing(std::function<void(bool)> answer) override { answer(false); }
  };
  Refusing refusing;
  // Declared after refusing, the port is destroyed before the screen it refers to.
  const Port<Screen> refusingPort(refusing);
  std::vector<bool> allowed;
  const auto allow = [&](bool yes) { allowed.push_back(yes); };
  // Without AppPass the link is allowed although this screen would refuse. With AppPass=true the
  // screen is asked, and its refusal is the second answer.
  TavrolinUtil::OpenOutgoingLink(allow);
  Configure::Parse("AppPass=true");
  TavrolinUtil::OpenOutgoingLink(allow);
  // The configuration is shared, so the setting is turned back for the tests that follow.
  Configure::Parse("AppPass=false");
  EXPECT_THAT(allowed, ElementsAre(true, false));
}

TEST_F(TavrolinUtilTest, FetchesAText) {
  bool arrived = false;
  // Returning no answer leaves the request open, which lets the test look at the time before the
  // reply. The reply repeats the address, so the body proves which address was called.
  engine::WebRequest::AnswerWith([&](const engine::WebCall& call) {
    return arrived ? std::optional(engine::WebAnswer{.status = 200, .body = call.address})
                   : std::nullopt;
  });
  std::string body;
  const auto handle = engine::Schedule::StartForProcess(TavrolinUtil::HttpRequestInCoroutine(
      "http://test", [&](const std::string& text) { body = text; }));
  // Poll comes before the frame, so that a coroutine resumed in that frame can already find the
  // answer.
  const auto run = [] {
    engine::WebRequest::Poll();
    engine::Frame::Run(0.1);
  };
  run();
  EXPECT_EQ(body, "");
  arrived = true;
  run();
  run();
  EXPECT_EQ(body, "http://test");
  EXPECT_FALSE(handle.IsRunning());
  // The answering function refers to the local arrived and has to be taken out before the test
  // returns.
  engine::WebRequest::AnswerWith({});
}

}  // namespace
