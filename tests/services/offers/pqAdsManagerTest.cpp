/*
 * Checks when rewarded videos and battle adverts may appear, which of two services is called, and
 * how a reward is claimed from the server. The settings choose the service: "ChartBoost" leads to
 * firstAdverts and "AdMob" to secondAdverts. TestAccount keeps the time and count of the last
 * view, RecordedDevices lists the calls to the services, and RecordingServer holds each request
 * until the test answers it. The clock starts at a set time, and tests move it on with Wait.
 */
#include "engine/system/Clock.h"
#include "foundation/Configure.h"
#include "foundation/ports/PlayerAccount.h"
#include "services/developer/DebugPanel.h"
#include "services/dialogs/CommonDialog.h"
#include "services/offers/pqAdsManager.h"
#include "tests/services/dialogs/SmallScreen.h"
#include "tests/services/offers/RecordingServer.h"
#include "tests/support/RecordedDevices.h"

namespace {

using engine::AdvertKind;
using engine::SceneObject;
using testing::ElementsAre;
using testing::IsEmpty;
using AdLocation = pqAdsManager::AdLocation;

class TestAccount : public PlayerAccount {
 public:
  // An hour ahead of the device's clock, so a rule that used the wrong clock would show. A view
  // ten minutes ago by this time is still fifty minutes in the future for the device.
  DateTime ServerNow() override { return DateTime::UtcNow() + DateTime::kTicksPerHour; }
  DateTime LastAdViewTime() override { return time; }
  int32_t LastAdViewCount() override { return count; }
  void SetLastAdView(DateTime newTime, int32_t newCount) override {
    time = newTime;
    count = newCount;
  }
  // An answer without "emerald" leaves the balance as it is.
  void TakeCurrencies(const Json& answer) override { emerald = answer.value("emerald", emerald); }

  DateTime time;
  int32_t count = 0;
  int32_t emerald = 7;
};

class pqAdsManagerTest : public SmallScreen {
 protected:
  pqAdsManagerTest() {
    engine::Clock::SetUtcNowTicks(DateTime::Of(2016, 4, 1)->ticks);
    // As they are before the first of these tests.
    Configure::Parse(
        "AdReward.RewardVideoType=ChartBoost\nAdReward.InterstitialType=ChartBoost\n"
        "AdReward.DisableRewardVideo=false\nAdReward.ForceDisplayButton=false\n"
        "AdMob.AdUnitId.RewardedVideo=\nAdMob.AdUnitId.Interstitial=\n"
        "Pelquin.RewardVideoAPI=user/ad_callback");
  }
  ~pqAdsManagerTest() override { engine::Clock::Reset(); }

  static void Wait(int minutes) { engine::Clock::Advance(60 * minutes); }

  RecordedDevices devices;
  TestAccount account;
  Port<PlayerAccount> accountPort{account};
  RecordingServer server;
};

TEST_F(pqAdsManagerTest, VideosAreDueByTheirCountAndTheServersTime) {
  const DateTime now = Port<PlayerAccount>::Get().ServerNow();
  const struct {
    // With no views counted a video is due at once, but not if the last view lies in the future,
    // as -60 makes it. After one view the wait is 10 minutes; after two it is a day, and with
    // three, a minute short of a day is still too early.
    int32_t count;
    int64_t minutesAgo;
    bool isDue;
  } cases[] = {{0, -60, false}, {0, 0, true},       {1, 9, false},          {1, 10, true},
               {2, 10, false},  {2, 24 * 60, true}, {3, 24 * 60 - 1, false}};
  for (const auto& [count, minutesAgo, isDue] : cases) {
    account.SetLastAdView(now - minutesAgo * DateTime::kTicksPerMinute, count);
    EXPECT_EQ(pqAdsManager::IsShowRewardVideo(), isDue) << count << " " << minutesAgo;
  }
  // This record would make a video due, so the refusal comes from the setting alone.
  account.SetLastAdView(now, 0);
  Configure::Parse("AdReward.DisableRewardVideo=true");
  EXPECT_FALSE(pqAdsManager::IsShowRewardVideo());
}

TEST_F(pqAdsManagerTest, TheButtonWaitsForAVideoThatHasLoaded) {
  SceneObject* button = SceneObject::Create("Video");
  const auto update = [&] {
    // Forgetting first makes each expectation cover a single update.
    devices.Forget();
    pqAdsManager::UpdateHomeButton(button);
    return button->IsActive();
  };
  EXPECT_FALSE(update());
  // With no video loaded the button stays hidden, and the update asks for one to be loaded. Once
  // it is ready, the next update makes no call.
  EXPECT_THAT(devices.Calls(), ElementsAre("firstAdverts.Cache video, "));
  devices.ready = {"", "video-unit"};
  EXPECT_TRUE(update());
  EXPECT_THAT(devices.Calls(), IsEmpty());

  Configure::Parse(
      "AdReward.RewardVideoType=AdMob\nAdReward.InterstitialType=AdMob\n"
      "AdMob.AdUnitId.RewardedVideo=video-unit\nAdMob.AdUnitId.Interstitial=picture-unit");
  EXPECT_TRUE(update());
  // The video of this service is ready already, so only the interstitial is requested.
  EXPECT_THAT(devices.Calls(), ElementsAre("secondAdverts.Cache interstitial, picture-unit"));
  // Service names must match in case: "admob" selects neither service, and the button disappears
  // although a video is ready.
  Configure::Parse("AdReward.RewardVideoType=admob\nAdReward.InterstitialType=none");
  EXPECT_FALSE(update());
  // Forcing the button wins over disabling videos, and nothing is loaded for it.
  Configure::Parse("AdReward.DisableRewardVideo=true\nAdReward.ForceDisplayButton=true");
  EXPECT_TRUE(update());
  EXPECT_THAT(devices.Calls(), IsEmpty());
  pqAdsManager::UpdateHomeButton(nullptr);
}

TEST_F(pqAdsManagerTest, TheServerRewardsVideos) {
  devices.ready = {""};
  pqAdsManager::ShowRewardVideo();
  EXPECT_THAT(devices.Calls(), ElementsAre("firstAdverts.Show video, "));
  engine::Devices::Get().firstAdverts->rewarded.Raise({"", 3});
  Step();
  // The view is counted when the service reports the reward, before the server has answered.
  EXPECT_EQ(account.count, 1);
  // The balance is taken over and the account refreshed, but a message that begins with "##" opens
  // no dialog.
  server.Answer({{"emerald", 120}, {"msg", "## none"}});
  EXPECT_EQ(account.emerald, 120);
  EXPECT_EQ(server.refreshes, 1);
  EXPECT_FALSE(camera->GetInChildren<CommonDialog>());

  devices.Forget();
  Configure::Parse("AdReward.RewardVideoType=AdMob\nPelquin.RewardVideoAPI=user/other");
  pqAdsManager::Init();
  pqAdsManager::ShowRewardVideo();
  engine::Devices::Get().secondAdverts->rewarded.Raise({"coin", 2.5});
  // Closing a video requests the next one, which is the last call in the list below.
  engine::Devices::Get().secondAdverts->closed.Raise(AdvertKind::RewardedVideo);
  Step();
  EXPECT_THAT(devices.Calls(), ElementsAre("secondAdverts.Start ", "secondAdverts.Show video, ",
                                           "secondAdverts.Cache video, "));
  server.Answer({{"title", "Reward"}, {"msg", "2 coins"}});
  EXPECT_EQ(CommonDialog::Instance().TitleLabel->Text(), "Reward");
  EXPECT_EQ(CommonDialog::Instance().MessageLabel->Text(), "2 coins");
  // Each claim goes to the address that was set at the time. The second service also names its
  // reward, sent as "gtype", and its amount may be a fraction.
  EXPECT_THAT(server.Requests(),
              ElementsAre(R"(user/ad_callback {"type":"chartboost","count":3})",
                          R"(user/other {"type":"googleadmob","gtype":"coin","count":2.5})"));
}

TEST_F(pqAdsManagerTest, LostBattlesShowAnAdvertNowAndThen) {
  Configure::Parse("AdReward.DisableInterstitial=true");
  EXPECT_FALSE(pqAdsManager::ShowBattleFailAds(AdLocation::DungeonFail));
  Configure::Parse("AdReward.DisableInterstitial=false");
  EXPECT_TRUE(pqAdsManager::ShowBattleFailAds(AdLocation::DungeonFail));
  // Each location has its own wait. Three minutes after its advert the dungeon is refused while
  // the tower, not used yet, is allowed.
  Wait(3);
  EXPECT_FALSE(pqAdsManager::ShowBattleFailAds(AdLocation::DungeonFail));
  EXPECT_TRUE(pqAdsManager::ShowBattleFailAds(AdLocation::TowerFail));
  Wait(7);
  // Ten minutes have passed since the dungeon's advert. The refused attempt in between did not
  // start the wait anew, or only seven would count. For the tower it really is seven, so that is
  // refused.
  EXPECT_TRUE(pqAdsManager::ShowBattleFailAds(AdLocation::DungeonFail));
  EXPECT_FALSE(pqAdsManager::ShowBattleFailAds(AdLocation::TowerFail));
  // Resetting ends the waits, so the tower may show one again without time passing.
  pqAdsManager::ResetGameOverExpireTime();
  EXPECT_TRUE(pqAdsManager::ShowBattleFailAds(AdLocation::TowerFail));
  EXPECT_EQ(devices.Calls().front(), "firstAdverts.Cache interstitial, DungeonFail");
  EXPECT_EQ(devices.Calls().back(), "firstAdverts.Show interstitial, TowerFail");
}

TEST_F(pqAdsManagerTest, DevelopersCanTryItAll) {
  DebugPanel& menu = DebugPanel::Create("Menu", camera);
  pqAdsManager::AddDebugMenu(menu, *camera);
  menu.Click(0);
  Step();
  auto* ads = camera->GetInChildren<DebugPanel>();
  ASSERT_EQ(ads->Buttons.size(), 18u);
  EXPECT_EQ(ads->Title(), "Pelquin Ads");
  // Works on a copy of the buttons, so later presses do not depend on the panel still being there.
  const auto press = [buttons = ads->Buttons](const char* label) {
    for (const auto& button : buttons) {
      if (button.Text == label) button.Callback();
    }
  };
  // Two counted views need a day's wait, which a record from yesterday satisfies, hence the "Yes".
  account.count = 2;
  press("Set Ads record = yesterday");
  EXPECT_EQ(CommonDialog::Instance().MessageLabel->Text(), "Show Ads = Yes");
  press("Test reward API");
  // The trial request carries the type alone, without the count that a real reward adds.
  EXPECT_THAT(server.Requests(), ElementsAre(R"(user/ad_callback {"type":"chartboost"})"));
}

}  // namespace
