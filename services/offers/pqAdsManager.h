#pragma once

// The rules of adverts: a video that the player may watch for a reward, from a button of the home
// scene, and now and then an advert after a lost battle. Which of the two networks shows them is a
// setting, "ChartBoost" or "AdMob" for each kind; any other value shows none.
//
// The settings are read anew each time. What a video is worth, and when the count of a day begins
// again, is for the game server to say.

#include <cstdint>

#include "engine/object/Ref.h"
#include "foundation/DateTime.h"
#include "foundation/collections/OrderedMap.h"
#include "foundation/json/JsonFwd.h"

namespace engine {
class SceneObject;
}

class DebugPanel;

class pqAdsManager {
 public:
  enum class AdLocation { None = 0, Home = 1, DungeonFail = 2, DuelFail = 3, TowerFail = 4 };

  static void Init();  // once, at start-up

  // --- videos for a reward ---
  static bool IsShowRewardVideo();       // the next one is due
  static DateTime GetRewardValidTime();  // since when, or from when on
  // Shows the button when a video is due and has loaded; else sees to it that one loads.
  static void UpdateHomeButton(engine::Ref<engine::SceneObject> button);
  static bool ShowRewardVideo();  // always true
  // A video was seen to its end: {"type": "chartboost", "count": 3}
  static void OnFinishRewardVideo(const Json& report);

  // --- after a lost battle: at most once in a while for each place ---
  static bool ShowBattleFailAds(AdLocation location);  // whether one was due
  static bool shouldDisplayInterstitial(AdLocation location);
  static void ResetGameOverExpireTime();
  static void ShowInterstitial(AdLocation location);

  // --- for developers ---
  static void AddDebugMenu(DebugPanel& panel, engine::SceneObject& parent);
  static void PopAdsValidation();

 private:
  // From when on a place may show one again.
  static inline OrderedMap<AdLocation, DateTime> BattleFailTimeStamps;
};
