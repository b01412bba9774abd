#pragma once

#include <string>
#include <string_view>

#include "engine/device/DeviceEvent.h"

namespace engine {

enum class AdvertKind { Interstitial, RewardedVideo };

struct AdvertReward {
  std::string type;  // empty when the network names none
  double amount = 0;
};

// One network of adverts. `place` is where in the game it shows; empty for the network's usual one.
class AdvertNetwork {
 public:
  virtual ~AdvertNetwork() = default;

  virtual void Start(std::string_view /*appId*/) {}
  virtual bool IsReady(AdvertKind, std::string_view /*place*/) { return false; }
  virtual void Cache(AdvertKind, std::string_view /*place*/) {}
  virtual void Show(AdvertKind, std::string_view /*place*/) {}

  DeviceEvent<AdvertReward> rewarded;  // a video was seen to its end
  DeviceEvent<AdvertKind> closed;
};

}  // namespace engine
