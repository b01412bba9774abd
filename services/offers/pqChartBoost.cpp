/*
 * Loads and shows adverts through the device's first network and passes its rewards to
 * pqAdsManager::OnFinishRewardVideo. Calls go through Network, which sets the reward handler
 * first, so a reward has a receiver before a video is shown.
 */
#include "services/offers/pqChartBoost.h"

#include "engine/device/Devices.h"
#include "foundation/json/Json.h"
#include "services/offers/pqAdsManager.h"

using engine::AdvertKind;

void pqChartBoost::DoOnce() {
  engine::Devices::Get().firstAdverts->rewarded.SetHandler([](const engine::AdvertReward& reward) {
    pqAdsManager::OnFinishRewardVideo(
        {{"type", "chartboost"}, {"count", static_cast<int32_t>(reward.amount)}});
  });
}

engine::AdvertNetwork& pqChartBoost::Network() {
  DoOnce();
  return *engine::Devices::Get().firstAdverts;
}

void pqChartBoost::ShowRewardVideo() {
  // Due time is checked again because ForceDisplayButton can show the button when no video is due.
  if (Network().IsReady(AdvertKind::RewardedVideo, {}) && pqAdsManager::IsShowRewardVideo()) {
    Network().Show(AdvertKind::RewardedVideo, {});
  }
}

bool pqChartBoost::PreCache() {
  if (Network().IsReady(AdvertKind::RewardedVideo, {})) return true;
  Network().Cache(AdvertKind::RewardedVideo, {});
  return false;
}

void pqChartBoost::ShowInterstitial(std::string_view locationName) {
  if (!locationName.empty()) Network().Cache(AdvertKind::Interstitial, locationName);
  Network().Show(AdvertKind::Interstitial, locationName);
}
