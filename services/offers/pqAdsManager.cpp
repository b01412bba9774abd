/*
 * Decides when an advert may run and leaves the showing to the network that the settings name. For
 * reward videos, the account's last view time and view count give the moment from which the next
 * is due; UpdateHomeButton loads and offers one by that rule, and OnFinishRewardVideo raises the
 * count and reports to the game server. For lost battles, BattleFailTimeStamps holds the next
 * allowed time of each location. Those stamps live only in memory, while the view record is kept
 * by the account.
 */
#include "services/offers/pqAdsManager.h"

#include <cmath>

#include "engine/object/SceneObject.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/ports/GameServer.h"
#include "foundation/ports/PlayerAccount.h"
#include "masterdata/formats/StringManager.h"
#include "services/dialogs/MessageBox.h"
#include "services/offers/pqChartBoost.h"
#include "services/offers/pqGoogleAdMob.h"
#include "services/ports/HomeController.h"

using MarloxLib::Qs::JsonExtension;

namespace {

constexpr std::string_view typeChartBoost = "ChartBoost";
constexpr std::string_view typeGoogleAdMob = "AdMob";

std::string_view InterstitialType() {
  return Configure::Get("AdReward.InterstitialType", typeChartBoost);
}
std::string_view RewardVideoType() {
  return Configure::Get("AdReward.RewardVideoType", typeChartBoost);
}

// Rounds after the multiplication, so that fractions of a unit survive: .5 minutes becomes 30
// seconds of ticks, not 0.
int64_t Ticks(double count, int64_t unit) {
  return std::llround(count * static_cast<double>(unit));
}

std::string_view NameOf(pqAdsManager::AdLocation location) {
  // Indexed by the value of the enum, so the order must follow AdLocation, and a location added
  // there needs its name here.
  static constexpr std::string_view kNames[] = {"None", "Home", "DungeonFail", "DuelFail",
                                                "TowerFail"};
  return kNames[static_cast<size_t>(location)];
}

// A text of the server: itself, or "##" and the code of a message.
std::string ShownText(const Json& answer, std::string_view member) {
  const std::string text = JsonExtension::GetOrDefault(answer, member, "");
  return text.starts_with("##") ? StringManager::GetString(text.substr(2)) : text;
}

}  // namespace

void pqAdsManager::Init() {
  if (RewardVideoType() == typeGoogleAdMob || InterstitialType() == typeGoogleAdMob) {
    pqGoogleAdMob::Init();
  }
}

// --- videos for a reward ---

bool pqAdsManager::IsShowRewardVideo() {
  return !Configure::GetBool("AdReward.DisableRewardVideo") &&
         GetRewardValidTime() <= Port<PlayerAccount>::Get().ServerNow();
}

// With the default settings, a count of 0 is due from the last view itself, a count of 1 ten
// minutes after it, and a count of 2 reaches the limit and waits 24 hours.
DateTime pqAdsManager::GetRewardValidTime() {
  PlayerAccount& account = Port<PlayerAccount>::Get();
  const int32_t count = account.LastAdViewCount();
  if (count >= Configure::GetInt("AdReward.ActionCount", 2)) {
    const double hours = Configure::GetFloat("AdReward.ResetTime.Hours", 24);
    return account.LastAdViewTime() + Ticks(hours, DateTime::kTicksPerHour);
  }
  const double minutes = Configure::GetFloat("AdReward.BonusInterval.Minutes", 10);
  return account.LastAdViewTime() + Ticks(count * minutes, DateTime::kTicksPerMinute);
}

void pqAdsManager::UpdateHomeButton(engine::Ref<engine::SceneObject> button) {
  // An engine::Error is logged and goes no further, so trouble with adverts does not break off the
  // caller's work on the home scene.
  try {
    bool shown = Configure::GetBool("AdReward.ForceDisplayButton");
    if (IsShowRewardVideo()) {
      // The |= evaluates its right side even when the button is already forced on, so a missing
      // video still begins to load.
      if (RewardVideoType() == typeChartBoost) shown |= pqChartBoost::PreCache();
      if (RewardVideoType() == typeGoogleAdMob) shown |= pqGoogleAdMob::PreCacheVideo();
    }
    // Loaded ahead because pqGoogleAdMob::ShowInterstitial shows nothing unless one is ready.
    if (InterstitialType() == typeGoogleAdMob) pqGoogleAdMob::PreCacheInterstitial();
    if (button) button->SetActive(shown);
  } catch (const engine::Error&) {
    engine::Log::Exception("pqAdsManager.UpdateHomeButton");
  }
}

bool pqAdsManager::ShowRewardVideo() {
  if (RewardVideoType() == typeChartBoost) pqChartBoost::ShowRewardVideo();
  if (RewardVideoType() == typeGoogleAdMob) pqGoogleAdMob::ShowRewardVideo();
  return true;
}

void pqAdsManager::OnFinishRewardVideo(const Json& report) {
  PlayerAccount& account = Port<PlayerAccount>::Get();
  // The count goes up before the server answers, so GetRewardValidTime reckons with it at once;
  // the view time is kept as it was.
  account.SetLastAdView(account.LastAdViewTime(), account.LastAdViewCount() + 1);

  const std::string_view api = Configure::Get("Pelquin.RewardVideoAPI", "user/ad_callback");
  Port<GameServer>::Get().Request(api, report, [](const Json& answer) {
    Port<PlayerAccount>::Get().TakeCurrencies(answer);
    const std::string message = ShownText(answer, "msg");
    if (!message.empty()) {
      MessageBox::Tell(MessageBox::Ready(ShownText(answer, "title"), message));
    }
    Port<HomeController>::Get().UpdateUserAllForce();
  });
}

// --- after a lost battle ---

bool pqAdsManager::ShowBattleFailAds(AdLocation location) {
  if (!shouldDisplayInterstitial(location)) return false;
  ShowInterstitial(location);
  return true;
}

// A yes also books the next time, so calling this is more than a question: with the default
// interval, two calls in a row for one location give true, then false.
bool pqAdsManager::shouldDisplayInterstitial(AdLocation location) {
  if (Configure::GetBool("AdReward.DisableInterstitial")) return false;
  const DateTime now = DateTime::UtcNow();
  // A location without a stamp gets the current time, which is not later than now, so its first
  // loss is due at once.
  DateTime& next = BattleFailTimeStamps.try_emplace(location, now).first.value();
  if (next > now) return false;
  const double minutes = Configure::GetFloat("Pelquin.BattleAdInterval", 10);
  next = now + Ticks(minutes, DateTime::kTicksPerMinute);
  return true;
}

void pqAdsManager::ResetGameOverExpireTime() { BattleFailTimeStamps.clear(); }

// Looks at neither the time stamps nor the disabling setting; ShowBattleFailAds is the way in that
// keeps those rules.
void pqAdsManager::ShowInterstitial(AdLocation location) {
  if (InterstitialType() == typeChartBoost) pqChartBoost::ShowInterstitial(NameOf(location));
  if (InterstitialType() == typeGoogleAdMob) pqGoogleAdMob::ShowInterstitial();
}
