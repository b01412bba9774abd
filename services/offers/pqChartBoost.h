#pragma once

#include <string_view>

// The first network of adverts.
class pqChartBoost {
 public:
  static void ShowRewardVideo();  // when one has loaded, and is due
  static bool PreCache();         // whether a video has loaded; else one begins to
  static void ShowInterstitial(std::string_view locationName = {});
  static void OnBattleFail(std::string_view locationName) { ShowInterstitial(locationName); }

 private:
  static void DoOnce();
};
