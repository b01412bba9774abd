/*
 * Acts as the offer service for PlacementManager. The recorded devices list requests and shows,
 * their ready list says which placements have content, and the tests raise the service's events
 * themselves and then run a frame. Hear makes callbacks that log a name with "+" or "-", so one
 * list shows who was told what and in which order. Other tests cover the question put to the
 * player, rewards granted by the server, and the groups made from balances.
 */
#include "engine/frame/Frame.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "services/dialogs/CommonDialog.h"
#include "services/offers/FiveRocksHelper.h"
#include "services/offers/PlacementManager.h"
#include "tests/services/dialogs/SmallScreen.h"
#include "tests/services/offers/RecordingServer.h"
#include "tests/support/RecordedDevices.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class PlacementManagerTest : public SmallScreen {
 protected:
  static engine::OfferService& Service() { return *engine::Devices::Get().offers; }
  // What a caller hears, by name.
  PlacementManager::Callback Hear(const char* name) {
    return [this, name](bool value) { heard.push_back(name + std::string(value ? "+" : "-")); };
  }

  RecordedDevices devices;
  std::vector<std::string> heard;
};

TEST_F(PlacementManagerTest, ShowsTheFirstThatIsReadyAndTellsTheEndOnce) {
  // When nothing can be shown, the caller is still answered, with false and before any frame runs.
  EXPECT_FALSE(PlacementManager::Show("Clear", Hear("early")));
  PlacementManager::Fetch("Clear", false, true);
  // The last argument decides what follows the end of an offer: "Clear" is requested again, "Once"
  // is not and cannot be shown a second time.
  PlacementManager::Fetch("Once", false, false);
  EXPECT_FALSE(PlacementManager::Show({"Clear", "Once"}, Hear("unready")));
  EXPECT_THAT(heard, ElementsAre("early-", "unready-"));
  heard.clear();

  devices.ready = {"Clear12", "Clear", "Once"};
  devices.Forget();
  EXPECT_FALSE(PlacementManager::IsAvailable("Clear12"));  // nobody has fetched it
  // "Clear12" has content but was never fetched, so it is passed over and "Clear" is shown.
  EXPECT_TRUE(PlacementManager::Show({"Clear12", "Clear"}, Hear("clear")));
  EXPECT_TRUE(PlacementManager::Show("Once", Hear("once")));
  EXPECT_THAT(heard, IsEmpty());
  Service().dismissed.Raise("Clear");
  Service().failed.Raise("Once");
  // A failure followed by a dismissal is still one end, and the caller must hear "once-" a single
  // time.
  Service().dismissed.Raise("Once");
  Step();
  EXPECT_THAT(heard, ElementsAre("clear-", "once-"));
  EXPECT_THAT(devices.Calls(), ElementsAre("offers.Show Clear", "offers.Show Once",
                                           "offers.Request Clear"));  // the next one
  EXPECT_FALSE(PlacementManager::Show("Once"));
}

TEST_F(PlacementManagerTest, AsksAgainHalfAMinuteAfterAFailure) {
  PlacementManager::Fetch("Home", false, true);
  devices.Forget();
  Service().failed.Raise("Home");
  // 4 * 29 frames of 0.25 s make 29 s, still short of the half minute. The 8 frames below bring it
  // to 31 s, and the request goes out.
  engine::Frame::Run(0.25, 4 * 29);
  EXPECT_THAT(devices.Calls(), IsEmpty());
  engine::Frame::Run(0.25, 4 * 2);
  EXPECT_THAT(devices.Calls(), ElementsAre("offers.Request Home"));
}

TEST_F(PlacementManagerTest, WhoWaitsIsNotForgotten) {
  PlacementManager::Fetch("Home", true, true);
  devices.ready = {"Home"};
  PlacementManager::Show("Home", Hear("first"));
  // A later caller for the same placement takes the place of the earlier one, which hears false
  // right away.
  PlacementManager::Show("Home", [this](bool) {
    heard.push_back("second");
    // Clearing the caller after its answer would lose this new one. It has to stay until the next
    // dismissal answers it with "third-".
    PlacementManager::Show("Home", Hear("third"));  // from within the answer
  });
  EXPECT_THAT(heard, ElementsAre("first-"));
  Service().dismissed.Raise("Home");
  Step();
  Service().dismissed.Raise("Home");
  Step();
  EXPECT_THAT(heard, ElementsAre("first-", "second", "third-"));

  devices.Forget();
  Service().requested.Raise("Home");
  Step();
  // Here the event alone brings the offer up, without another call to Show.
  EXPECT_THAT(devices.Calls(), ElementsAre("offers.Show Home"));
}

TEST_F(PlacementManagerTest, AsksThePlayerWhereTheSettingsSaySo) {
  // The setting has HOME in capitals and still applies to "Home".
  Configure::Parse("TapjoyPlacementDialog.HOME=VIDEO\nTapjoyTestPlacement=true");
  PlacementManager::Fetch("Home", false, true);
  devices.Forget();
  EXPECT_TRUE(PlacementManager::Show("Home", Hear("no")));
  CommonDialog::Instance().OnCloseExPushed();
  // Refusing answers the caller at once and shows nothing. After agreeing, further down, the offer
  // is shown and the caller waits for its end.
  EXPECT_THAT(heard, ElementsAre("no-"));
  EXPECT_THAT(devices.Calls(), IsEmpty());
  EXPECT_TRUE(PlacementManager::Show("Home", Hear("yes")));
  CommonDialog::Instance().Close();
  EXPECT_THAT(heard, ElementsAre("no-"));
  EXPECT_THAT(devices.Calls(), ElementsAre("offers.Show Home"));
}

TEST_F(PlacementManagerTest, TheServerGrantsRewards) {
  RecordingServer server;
  PlacementManager::Fetch("Home", false, true);
  devices.Forget();
  Service().rewardRequested.Raise({"Home", "r1", "t1", "emerald", 5});
  Step();
  EXPECT_THAT(server.Requests(),
              ElementsAre(R"(user/placement_reward {"request_id":"r1","token":"t1",)"
                          R"("item_id":"emerald","quantity":5})"));
  // The service is told that the reward is complete only after the game server has answered.
  EXPECT_THAT(devices.Calls(), IsEmpty());
  server.Answer({{"title", "Thanks"}, {"message", "5 emeralds"}});
  EXPECT_EQ(CommonDialog::Instance().MessageLabel->Text(), "5 emeralds");
  EXPECT_THAT(devices.Calls(), ElementsAre("offers.CompleteReward r1"));
  EXPECT_EQ(server.refreshes, 1);
  Service().videoCompleted.Raise("Home");
  Step();
  EXPECT_EQ(server.refreshes, 2);
}

TEST_F(PlacementManagerTest, BalancesMakeGroups) {
  // The counts sit on the edges of groups: 500 is the last in 201~500 and 501 opens the group
  // without an upper end. Negative counts fall in with 0.
  for (const int count : {-3, 0, 1, 5, 6, 500, 501, INT32_MAX}) FiveRocksHelper::Emerald(count);
  EXPECT_THAT(devices.Calls(),
              ElementsAre("offers.SetCohort 1, 0", "offers.SetCohort 1, 0",
                          "offers.SetCohort 1, 1~1", "offers.SetCohort 1, 2~5",
                          "offers.SetCohort 1, 6~10", "offers.SetCohort 1, 201~500",
                          "offers.SetCohort 1, 501~", "offers.SetCohort 1, 501~"));
  const int32_t small[] = {3, 7};
  // 8 lies beyond the last limit, 7, so there is no group to name.
  EXPECT_EQ(FiveRocksHelper::convString(small, 8), "");
}

}  // namespace
