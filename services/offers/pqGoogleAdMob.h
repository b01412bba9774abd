#pragma once

#include "engine/device/AdvertNetwork.h"

// The second network of adverts. It names each kind by a unit, which is a setting; the next advert
// loads as soon as one is closed.
class pqGoogleAdMob {
 public:
  static void Init();
  static bool PreCacheVideo();  // whether a video has loaded; else one begins to
  static void PreCacheInterstitial();
  static void ShowRewardVideo();   // also when it still loads: the network then decides
  static void ShowInterstitial();  // when one has loaded
  static void RequestRewardBasedVideo();
  static void RequestInterstitial();

 private:
  static void DoOnce();  // takes up what the network reports
  static engine::AdvertNetwork& Network();
  static bool IsReady(engine::AdvertKind kind);
};
