// The developers' menu of adverts.

#include "engine/object/SceneObject.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/ports/PlayerAccount.h"
#include "masterdata/TavrolinUtil.h"
#include "services/developer/DebugPanel.h"
#include "services/dialogs/MessageBox.h"
#include "services/offers/pqAdsManager.h"
#include "services/offers/pqChartBoost.h"
#include "services/offers/pqGoogleAdMob.h"

namespace {

using AdLocation = pqAdsManager::AdLocation;

// The typed text becomes the type of the report, which then takes the path of a finished video:
// the count goes up and the server is called. Cancelling sends nothing.
void AskForReward() {
  TavrolinUtil::ShowInputDialog("Test reward API", "type=?",
                                [](bool isOk, const std::string& type) {
                                  if (isOk) pqAdsManager::OnFinishRewardVideo({{"type", type}});
                                });
}

// Counts back from the server's time because IsShowRewardVideo compares with that clock. The entry
// for yesterday passes a day and half a minute, which lies just beyond the default reset time of
// 24 hours.
void SetLastView(int64_t ticksAgo) {
  PlayerAccount& account = Port<PlayerAccount>::Get();
  account.SetLastAdView(Port<PlayerAccount>::Get().ServerNow() - ticksAgo,
                        account.LastAdViewCount());
  pqAdsManager::PopAdsValidation();
}

// The count is a template parameter so that each instance is a function without arguments, as the
// table of entries needs.
template <int32_t count>
void SetCount() {
  PlayerAccount& account = Port<PlayerAccount>::Get();
  account.SetLastAdView(account.LastAdViewTime(), count);
  pqAdsManager::PopAdsValidation();
}

void ShortenInterval() {
  // GetRewardValidTime reads the setting at each call, so the check that follows already reckons
  // with half a minute.
  Configure::Parse("AdReward.BonusInterval.Minutes=.5");
  pqAdsManager::PopAdsValidation();
}

// Keeps to the interval of its location, so a second press soon after shows nothing until the lose
// timers are reset.
template <AdLocation location>
void LoseBattle() {
  pqAdsManager::ShowBattleFailAds(location);
}

constexpr struct {
  const char* label;
  // Plain function pointers: a lambda in this table must not capture anything.
  void (*action)();
} kEntries[] = {
    {"Test reward API",
     [] {
       // Carries no count, unlike the report that pqChartBoost sends for a real video.
       pqAdsManager::OnFinishRewardVideo({{"type", "chartboost"}});
     }},
    {"Test reward API with type", AskForReward},
    {"Show Interstitial", [] { pqAdsManager::ShowInterstitial(AdLocation::None); }},
    {"Show Rewarded video", [] { pqAdsManager::ShowRewardVideo(); }},
    {"Reset all Lose timer", pqAdsManager::ResetGameOverExpireTime},
    {"Test lose (Dungeon)", LoseBattle<AdLocation::DungeonFail>},
    {"Test lose (Duel)", LoseBattle<AdLocation::DuelFail>},
    {"Test lose (Tower)", LoseBattle<AdLocation::TowerFail>},
    {"Set Ads record = now", [] { SetLastView(0); }},
    {"Set Ads record = yesterday",
     [] { SetLastView(DateTime::kTicksPerDay + DateTime::kTicksPerMinute / 2); }},
    {"Set Ads Count = 0", SetCount<0>},
    {"Set Ads Count = 1", SetCount<1>},
    {"Set Ads Count = 2", SetCount<2>},
    {"Set Ads Interval = 30sec", ShortenInterval},
    {"Show Interstitial (CB)", [] { pqChartBoost::ShowInterstitial("None"); }},
    {"Show Rewarded video (CB)", pqChartBoost::ShowRewardVideo},
    {"Show Interstitial (AdMob)", pqGoogleAdMob::ShowInterstitial},
    {"Show Rewarded video (AdMob)", pqGoogleAdMob::ShowRewardVideo},
};

// Each button closes the menu before running its action, so a message box or an advert does not
// come up with the menu still open.
void OpenMenu(engine::SceneObject* parent) {
  DebugPanel& menu = DebugPanel::Create("Pelquin Ads", parent);
  for (const auto& entry : kEntries) {
    menu.AddButton(entry.label, [panel = engine::Ref(&menu), action = entry.action] {
      panel->Close();
      action();
    });
  }
}

}  // namespace

void pqAdsManager::AddDebugMenu(DebugPanel& panel, engine::SceneObject& parent) {
  panel.AddButton("Pelquin Ads", [panel = engine::Ref(&panel), parent = engine::Ref(&parent)] {
    panel->Close();
    OpenMenu(parent.Get());
  });
}

// Tells only whether a video is due by time and settings, not whether one has loaded.
void pqAdsManager::PopAdsValidation() {
  MessageBox::Tell(
      MessageBox::Ready("Ads checking", IsShowRewardVideo() ? "Show Ads = Yes" : "Show Ads = No"));
}
