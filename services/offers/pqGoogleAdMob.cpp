/*
 * Loads and shows adverts through the device's second network, reading the unit of each kind from
 * the settings at every call. Network sets the handlers before handing the network out: a reward
 * goes to pqAdsManager::OnFinishRewardVideo, and a closed advert starts loading the next of its
 * kind. Init starts the network with its app id, and pqAdsManager calls it when either kind is set
 * to AdMob.
 */
#include "services/offers/pqGoogleAdMob.h"

#include <string_view>

#include "engine/device/Devices.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "services/offers/pqAdsManager.h"

using engine::AdvertKind;

namespace {

std::string_view Unit(AdvertKind kind) {
  return Configure::Get(kind == AdvertKind::Interstitial ? "AdMob.AdUnitId.Interstitial"
                                                         : "AdMob.AdUnitId.RewardedVideo",
                        {});
}

}  // namespace

// Going through Network puts the handlers in place before the start.
void pqGoogleAdMob::Init() { Network().Start(Configure::Get("AdMob.AppId", {})); }

void pqGoogleAdMob::DoOnce() {
  engine::AdvertNetwork& network = *engine::Devices::Get().secondAdverts;
  network.rewarded.SetHandler([](const engine::AdvertReward& reward) {
    pqAdsManager::OnFinishRewardVideo(
        {{"type", "googleadmob"}, {"gtype", reward.type}, {"count", reward.amount}});
  });
  network.closed.SetHandler([](AdvertKind kind) {
    kind == AdvertKind::Interstitial ? RequestInterstitial() : RequestRewardBasedVideo();
  });
}

engine::AdvertNetwork& pqGoogleAdMob::Network() {
  DoOnce();
  return *engine::Devices::Get().secondAdverts;
}

bool pqGoogleAdMob::IsReady(AdvertKind kind) { return Network().IsReady(kind, Unit(kind)); }

void pqGoogleAdMob::RequestRewardBasedVideo() {
  Network().Cache(AdvertKind::RewardedVideo, Unit(AdvertKind::RewardedVideo));
}

void pqGoogleAdMob::RequestInterstitial() {
  Network().Cache(AdvertKind::Interstitial, Unit(AdvertKind::Interstitial));
}

bool pqGoogleAdMob::PreCacheVideo() {
  if (IsReady(AdvertKind::RewardedVideo)) return true;
  RequestRewardBasedVideo();
  return false;
}

void pqGoogleAdMob::PreCacheInterstitial() {
  if (!IsReady(AdvertKind::Interstitial)) RequestInterstitial();
}

void pqGoogleAdMob::ShowRewardVideo() {
  PreCacheVideo();
  Network().Show(AdvertKind::RewardedVideo, Unit(AdvertKind::RewardedVideo));
}

// Starts no load when none is ready; that is left to PreCacheInterstitial and the closed handler.
void pqGoogleAdMob::ShowInterstitial() {
  if (IsReady(AdvertKind::Interstitial)) {
    Network().Show(AdvertKind::Interstitial, Unit(AdvertKind::Interstitial));
  }
}
