#pragma once

// Offers, videos and messages of the offer service, at named places of the game. What a place shows
// is decided at the service; the game tells it when:
//
//   PlacementManager::Show({"Clear12", "Clear"}, [=](bool) { GoOn(); });
//
// The callback is called once, with false: when what was shown is over, or at once when there is
// nothing to show.

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/device/OfferService.h"
#include "foundation/collections/OrderedMap.h"
#include "foundation/scene/Singletons.h"

class PlacementManager : public ScnAutoSingleton<PlacementManager> {
 public:
  using Callback = std::function<void(bool)>;

  // Loads what a place has to show. `showOnReady`: and shows it then. `autoFetch`: loads the next
  // as soon as that is over; else the place is forgotten.
  static void Fetch(std::string_view name, bool showOnReady, bool autoFetch);

  // The first of the places that is ready; the settings may have the player asked before. False
  // when there is none.
  static bool Show(const std::vector<std::string>& names, Callback callback = {});
  static bool Show(const char* name, Callback callback = {}) {
    return Show(std::vector<std::string>{name}, std::move(callback));
  }
  static bool IsAvailable(std::string_view name);

  void OnAwake() override;

  static void Register();

 private:
  struct PlacementInfo {
    bool ShowOnReady = false;
    bool AutoFetch = false;
    Callback OnFinish;
  };

  bool DoShow(const std::vector<std::string>& names, Callback callback);
  void Open(const std::string& name);
  void HasLoaded(const std::string& name);
  void Finish(const std::string& name,
              float secondsToNext);      // what it showed is over, or did not load
  void Answer(const std::string& name);  // tells who waits for the place
  static void Reward(const engine::OfferReward& reward);

  OrderedMap<std::string, PlacementInfo> placements;
};
