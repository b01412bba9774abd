/*
 * Checks how the server's answers fill the account. Init takes the login answer, Reload the
 * collections, Update the changes that come with later answers, and TakePush and UpdateUserData
 * smaller pieces. They differ in what a missing key means: some keys are required and throw, some
 * fall back to a default and others leave the old value alone. Ids in sets are turned into the
 * records the user owns, so the collections and the sets have to fit together when Reload ends.
 * Each test starts from an account that has already been logged in.
 */
#include "account/VornBackupData.h"
#include "tests/account/AccountTest.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsNull;
using testing::SizeIs;

using UserDataFill = AccountTest;

TEST_F(UserDataFill, LoginSetsTheProfile) {
  EXPECT_EQ(user.Name, "Mira");
  EXPECT_EQ(user.Emerald, 7);
  EXPECT_EQ(user.AreaNo, 2);
  EXPECT_EQ(user.HouseImagePrev, 2);
  EXPECT_EQ(user.MonsterBoxMax, 60);
  EXPECT_EQ(user.Trophy.Ruzudud.NumClear, 1);
  EXPECT_EQ(user.Settings.ServerVersion, "1.2.0");
  EXPECT_EQ(user.Settings.MergePlusCost, 1000);
  EXPECT_TRUE(user.IsMissionAchieved(12, 2));
  EXPECT_FALSE(user.IsMissionAchieved(12, 1));
  // What the answer leaves out.
  EXPECT_EQ(user.Pref, nullptr);
  EXPECT_EQ(*user.CustomButtons, Json::array());
  EXPECT_EQ(user.PackNo, 0);
  EXPECT_THAT(user.Pvp.Parties, IsEmpty());
  EXPECT_THAT(user.RateUpTypes, IsEmpty());
}

TEST_F(UserDataFill, ALoginThatLacksSomethingFails) {
  for (const char* key : {"now", "stamina", "area_no", "trophy", "friend_parties", "event"}) {
    // A fresh answer each time, so that one key alone is missing.
    Json login = Login();
    login.erase(key);
    EXPECT_THROW(user.Init(login), JsonError) << key;
  }
}

TEST_F(UserDataFill, PartiesKeepTheirPointsUnderBothNames) {
  Json login = Login();
  login["rankings"] = {{{"id", 4}}};
  // The points and their time may come as dp or as cp, and both end in Dp and LastDpChangedAt. The
  // rankings inside pvp lose to those at the top of the answer, hence the 4 and not the 1.
  for (const char* name : {"dp", "cp"}) {
    const std::string time = "last_" + std::string(name) + "_changed_at";
    login["pvp"] = {
        {"parties", {{5, 0, 7}}}, {name, 2}, {time, "2026-04-01"}, {"rankings", {{{"id", 1}}}}};
    user.Init(login);
    EXPECT_EQ(user.Pvp.Dp, 2) << name;
    EXPECT_EQ(user.Pvp.LastDpChangedAt, *DateTime::Parse("2026-04-01")) << name;
    EXPECT_THAT(Ids(user.Pvp.Rankings), ElementsAre(4));
  }
}

TEST_F(UserDataFill, ACurrentSetOutsideTheSetsIsTheFirst) {
  // Index 4 is valid only if it is compared with the five sets just read; against the three from
  // Clear it would fall to 0.
  const Json sets = Json::array_t(5, Json{0, 0});  // more than the three that Clear makes
  for (const auto& [sent, taken] : {std::pair(4, 4), {5, 0}, {-1, 0}}) {
    SCOPED_TRACE(sent);
    Json all = Login();
    all.update(
        {{"vorns", Json::array()},
         {"presents", Json::array()},
         {"stack_items", Json::array()},
         {"equip_vorns", sets},
         {"current_equip_vorn_set", sent},
         {"equip_arms", sets},
         {"current_equip_arm_set", sent},
         {"pvp", {{"parties", sets}, {"current_party", sent}, {"current_solo_duel_party", sent}}}});
    user.EquipVornSets.resize(5);
    // Neither the lent set nor the set in use may show through in the indexes taken from the
    // answer: 5 and -1 have to give 0, not 4.
    VornBackupData::Instance().LentSet = VornBackupData::Instance().SetInUse = 4;  // lent until now
    user.Clear();
    user.Init(all);
    user.Reload(all);
    EXPECT_EQ(user.CurrentEquipVornSet, taken);
    EXPECT_EQ(user.UserArms.CurrentEquipArmSet, taken);
    EXPECT_EQ(user.Pvp.CurrentParty, taken);
    EXPECT_EQ(user.Pvp.CurrentSoloDuelParty, taken);
  }
  // Asking for a set beyond the last gives two empty places instead of failing.
  EXPECT_THAT(user.UserArms.GetArmamentSet(5), ElementsAre(IsNull(), IsNull()));
}

TEST_F(UserDataFill, ClearEmptiesTheSets) {
  user.Vorns = {Vorn(1)};
  // Clear takes the number of sets from the configuration. That is shared by the tests, which is
  // why 3 is put back at the end.
  Configure::Parse("Home.MaxVornSet=5");
  user.Clear();
  EXPECT_THAT(user.Vorns, IsEmpty());
  EXPECT_EQ(user.MonsterBoxMax, 30);
  EXPECT_THAT(user.EquipVornSets, SizeIs(5));
  EXPECT_THAT(user.EquipVorns, ElementsAre(IsNull(), IsNull(), IsNull()));
  Configure::Parse("Home.MaxVornSet=3");
}

TEST_F(UserDataFill, ReloadTakesTheCollections) {
  const Json all = {{"vorns",
                     {{{"id", 12}, {"card_id", 3}, {"level", 4}},
                      {{"id", 5000000000}, {"card_id", 1}, {"level", 1}}}},
                    {"equip_vorns", {{12, 0, 13}, {0, 12, 0}}},
                    {"presents", {{{"id", 5}}, {{"id", 2}}, {{"id", 9}}}},
                    {"equip_arms", {{7, 8}}},
                    {"current_equip_arm_set", 0},
                    {"armaments", {{{"id", 8}, {"arm_id", 1}}}},
                    {"stack_items", {{{"id", 1}, {"stack_item_id", 4}, {"num", 6}}}}};
  // Set before Reload, which resolves these ids against the vorns it has just read. 5000000000
  // does not fit into 32 bits, and 1 is not owned and becomes an empty place.
  user.FriendParties = {{5000000000, 1}};
  user.Reload(all);
  EXPECT_THAT(Ids(user.Vorns), ElementsAre(12, 5000000000));
  EXPECT_EQ(user.Vorns[0]->Template->Id, 3);
  // Vorn 13 is not among the vorns sent, so its place is empty.
  EXPECT_THAT(Ids(user.EquipVornSets.at(0)), ElementsAre(12, 0, 0));
  // The answer names no current vorn set, so the index known from the login stays, and EquipVorns
  // shows the second set.
  EXPECT_THAT(Ids(user.EquipVorns), ElementsAre(0, 12, 0));
  EXPECT_THAT(Ids(user.FriendPartyVorns.at(0)), ElementsAre(5000000000, 0));
  // Sent as 5, 2, 9 and sorted by id.
  EXPECT_THAT(Ids(user.Presents), ElementsAre(2, 5, 9));
  EXPECT_EQ(user.UserArms.ArmamentBox, 50);
  EXPECT_THAT(Ids(user.UserArms.GetCurrentArmamentSet()), ElementsAre(0, 8));
  EXPECT_EQ(user.FindStackItemById(4)->Num, 6);

  Json broken = all;
  // A second record for item 4 does not fail the reload, and the first one with 6 stays. Missing
  // armaments leave an empty list, not the old one.
  broken["stack_items"].push_back({{"stack_item_id", 4}, {"num", 1}});
  broken.erase("armaments");
  user.Reload(broken);
  EXPECT_THAT(user.Armaments, IsEmpty());
  EXPECT_EQ(user.FindStackItemById(4)->Num, 6);
}

TEST_F(UserDataFill, UpdatesWhatTheAnswerSpeaksOf) {
  Json answer = Login();
  user.Pvp.Dp = 1;
  user.RateUpTypes = {"fire"};
  user.RateUpType = "weekend";
  user.LastAdViewTime = *DateTime::Parse("2026-01-01");
  answer["stamina"] = 5;
  // The answer speaks of neither battle points nor rate-up. Dp, RateUpTypes and LastAdViewTime
  // keep their values, but RateUpType is emptied.
  user.Update(answer);
  EXPECT_EQ(user.Stamina, 5);
  EXPECT_EQ(user.Pvp.Dp, 1);
  EXPECT_EQ(user.RateUpType, "");
  EXPECT_THAT(user.RateUpTypes, ElementsAre("fire"));
  EXPECT_EQ(user.LastAdViewTime, *DateTime::Parse("2026-01-01"));

  answer.erase("stamina");
  answer["dp"] = 3;
  answer["last_dp_changed_at"] = "2026-04-01 11:00:00";
  answer["ad_last_view_at"] = "2026-04-01 11:30:00";
  answer["active_premium_login_bonuses"] = {
      {{"sheet_id", "spring"}, {"num", 2}, {"next_sheet", {{"sheet_id", "summer"}}}}};
  // The device is now ten minutes ahead of the answer. Unlike the stamina time, the time of the
  // last ad is kept just as it was sent.
  SetDeviceClock("2026-04-01 12:10:00");
  user.Update(answer);
  EXPECT_EQ(user.Stamina, 5);
  EXPECT_EQ(user.Pvp.Dp, 3);
  EXPECT_EQ(user.LastAdViewTime, *DateTime::Parse("2026-04-01 11:30:00"));
  EXPECT_EQ(user.ActivePremiumLoginBonuses.at(0)->NextSheet->SheetId, "summer");

  // Some keys are required here as well, not just at login.
  answer.erase("invite_info");
  EXPECT_THROW(user.Update(answer), JsonError);
}

TEST_F(UserDataFill, TakesWhatIsPushed) {
  user.FriendChanged = false;
  user.CfsHash = "old";
  // The result tells whether anything was taken. Null sections, an empty hash and a null message
  // count as nothing and leave the old values.
  EXPECT_FALSE(user.TakePush({{"cfs_hash", ""}}));
  EXPECT_FALSE(user.TakePush({{"quest_summary", nullptr}, {"friend_summary", nullptr}}));
  EXPECT_FALSE(user.TakePush(nullptr));
  EXPECT_EQ(user.CfsHash, "old");
  EXPECT_TRUE(user.TakePush({{"quest_summary", {{"last_achieved", 3}}}, {"cfs_hash", "new"}}));
  EXPECT_EQ(user.QuestSummary.LastAchieved, 3);
  EXPECT_EQ(user.CfsHash, "new");
  // Still false: the push before held no section about friends, and that section alone raises the
  // flag.
  EXPECT_FALSE(user.FriendChanged);
  EXPECT_TRUE(user.TakePush({{"friend_summary", {{"signaled", 1}}}}));
  EXPECT_TRUE(user.FriendChanged);
}

TEST_F(UserDataFill, ARewardSaysWhatThePlayerHasNow) {
  int changes = 0;
  // The listener counts in a local variable held by reference, so it has to be disposed of before
  // the test returns.
  const auto listening = user.OnChange.Subscribe([&] { ++changes; });
  user.Vorns = {Vorn(1)};
  const auto reward = MarloxLib::Qs::JsonUtil::Deserialize<UserData::PresentCommandResult>(Json{
      {"emerald", 120},
      {"vorns", {{{"id", 2}, {"card_id", 1}, {"level", 1}}}},
      {"stack_items", {{{"stack_item_id", 3}, {"num", 1}}, {{"stack_item_id", 3}, {"num", 2}}}},
      {"arms", {{{"id", 7}}}},
      {"action", {{"emerald", 20}, {"cards", {{{"card_id", 1}, {"num", 1}}}}}}});
  reward.UpdateUserData(user);
  listening.Dispose();
  // Emerald is the new total and replaces the 7 from the login. What was gained, 20, stands in the
  // action.
  EXPECT_EQ(user.Emerald, 120);
  EXPECT_THAT(Ids(user.Vorns), ElementsAre(1, 2));
  // Of two records for one item the later counts here, whereas Reload keeps the first.
  EXPECT_EQ(user.FindStackItemById(3)->Num, 2);
  // The listeners hear twice, not once for each record in the reward.
  EXPECT_EQ(changes, 2);
  EXPECT_THAT(Ids(user.Armaments), testing::Contains(7));
  const auto action = reward.Action.ToPresentCommand();
  EXPECT_EQ(action->Emerald, 20);
  EXPECT_THAT(action->CardsList, SizeIs(1));
}

}  // namespace
