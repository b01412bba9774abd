/*
 * Checks everything in the account that depends on the time: the offset to the server's clock,
 * points that come back, and switches with a start and an end. Init learns the offset by comparing
 * the time in the login answer with the device clock. Stamina is then counted in device time,
 * while party battle points are counted in server time. The tests set the clock or the time of the
 * last change and read the derived values.
 */
#include "foundation/ports/PlayerAccount.h"
#include "tests/account/AccountTest.h"

namespace {

using UserDataClocks = AccountTest;

// The device is half a minute ahead of the server, which changes nothing for the player.
TEST_F(UserDataClocks, FollowTheServer) {
  Json login = Login();
  login["last_stamina_changed_at"] = "2026-04-01 11:50:00";
  // Has to precede Init, which measures the offset at that moment: 12:00:00 in the answer minus
  // 12:00:30 here is -30 seconds.
  SetDeviceClock("2026-04-01 12:00:30");
  user.Init(login);
  EXPECT_EQ(user.TimeDiff, -30 * DateTime::kTicksPerSecond);
  // The server's time is moved into device time by the same half minute, so the elapsed time stays
  // ten minutes.
  EXPECT_EQ(user.LastStaminaChangedAt, *DateTime::Parse("2026-04-01 11:50:30"));
  EXPECT_EQ(user.ServerNow(), *DateTime::Parse("2026-04-01 12:00:00"));
  EXPECT_EQ(Port<PlayerAccount>::Get().ServerNow(), user.ServerNow());
}

TEST_F(UserDataClocks, StaminaComesBack) {
  // A point takes 600 seconds. After 1250 seconds two have come back, 50 seconds count towards the
  // next and 550 remain; exactly 600 gives a rest of 0, not 600. Stamina at or above the maximum
  // of 50 neither grows nor shrinks. A change 50 seconds in the future takes nothing away.
  const struct {
    int32_t stamina, secondsAgo, now, restSeconds;
  } cases[] = {{10, 1250, 12, 550}, {10, 600, 11, 0},  {10, 599, 10, 1}, {50, 100, 50, 0},
               {60, 100, 60, 0},    {49, 9999, 50, 0}, {10, -50, 10, 50}};
  user.StaminaMax = 50;
  for (const auto& [stamina, secondsAgo, now, restSeconds] : cases) {
    user.Stamina = stamina;
    user.LastStaminaChangedAt = DateTime::UtcNow() - secondsAgo * DateTime::kTicksPerSecond;
    EXPECT_EQ(user.StaminaNow(), now) << stamina << " " << secondsAgo;
    EXPECT_EQ(user.StaminaRestSeconds(), restSeconds) << stamina << " " << secondsAgo;
  }
}

TEST_F(UserDataClocks, PartyBattlePointsComeBackByTheServersClock) {
  // An hour apart, the clocks give different results: by the server's, 7300 seconds have passed,
  // which is two points and 100 seconds. By the device's it would be 3700 and one point.
  user.TimeDiff = DateTime::kTicksPerHour;
  user.Pvp.Dp = 0;
  user.Pvp.LastDpChangedAt = user.ServerNow() - 7300 * DateTime::kTicksPerSecond;
  EXPECT_EQ(user.Pvp.DpNow(), 0);  // nobody has said how fast
  EXPECT_EQ(user.Pvp.DpRestSeconds(), 0);
  Configure::Parse("Home.RegainDpPerSec=3600");
  EXPECT_EQ(user.Pvp.DpNow(), 2);
  EXPECT_EQ(user.Pvp.DpRestSeconds(), 3500);
  // The two points regained are not added to 4.
  user.Pvp.Dp = 4;
  EXPECT_EQ(user.Pvp.DpNow(), 4);
}

TEST_F(UserDataClocks, SwitchesAreOnForAWhile) {
  const auto table = [](const char* key, const char* content, const char* from, const char* to) {
    return std::make_shared<UserData::TimeTable>(
        UserData::TimeTable{key, content, *DateTime::Parse(from), *DateTime::Parse(to)});
  };
  // The clock stands at noon. The first entry ends at that instant and is over, the second starts
  // at it and counts, so a period includes its start and excludes its end. The third is valid too,
  // but the earlier entry in the list wins.
  user.TimeTables = {table("a", "over", "2026-03-01", "2026-04-01 12:00:00"),
                     table("a", "on", "2026-04-01 12:00:00", "2026-05-01"),
                     table("a", "too", "2026-03-01", "2026-05-01"),
                     table("b", "later", "2026-04-02", "2026-05-01"),
                     table("costup_festa", "abc", "2026-03-01", "2026-05-01")};
  EXPECT_EQ(user.GetTimeTableContent("a"), "on");
  EXPECT_EQ(user.GetTimeTableContent("b"), "");
  EXPECT_FALSE(user.IsRadezuFesta());
  // An open period is not enough for this switch: its content has to be 1.
  user.TimeTables.back()->Content = "1";
  EXPECT_TRUE(user.IsRadezuFesta());

  const auto event = MarloxLib::Qs::JsonUtil::Deserialize<UserData::EventInfo>(Json{
      {"event_dungeons",
       {{{"id", 1}, {"area_id", 3}, {"enabled_at", "2026-03-01"}, {"disabled_at", "2026-03-02"}},
        {{"id", 2},
         {"area_id", 3},
         {"enabled_at", "2026-03-01"},
         {"disabled_at", "2026-05-01"}}}}});
  user.Event = event;
  // The first dungeon of area 3 has expired, and the search goes on to the next one of the area.
  EXPECT_EQ(user.FindEnabledEventDungeon(3)->Id, 2);
  EXPECT_EQ(user.FindEnabledEventDungeon(4), nullptr);
}

TEST_F(UserDataClocks, ADungeonIsNewUntilTheNextLogin) {
  EXPECT_FALSE(user.IsNewDungeon(2, 3));
  EXPECT_TRUE(user.IsNewDungeon(2, 4));
  // Asking does not use up the newness; the second question gets the same answer. Init with the
  // same login answer ends it.
  EXPECT_TRUE(user.IsNewDungeon(2, 4));
  user.Init(Login());
  EXPECT_FALSE(user.IsNewDungeon(2, 4));
}

}  // namespace
