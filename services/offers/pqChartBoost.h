#pragma once

#include <string_view>

namespace engine {
class AdvertNetwork;
}

// The first network of adverts.
class pqChartBoost {
 public:
  static void ShowRewardVideo();  // when one has loaded, and is due
  static bool PreCache();         // whether a video has loaded; else one begins to
  static void ShowInterstitial(std::string_view locationName = {});
  static void OnBattleFail(std::string_view locationName) { ShowInterstitial(locationName); }

 private:
  static void DoOnce();  // takes up what the network reports
  static engine::AdvertNetwork& Network();
};
