#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/device/DeviceEvent.h"

namespace engine {

struct OfferReward {
  std::string placement;
  std::string requestId;
  std::string token;
  std::string itemId;
  int32_t quantity = 0;
};

// Offers, videos and messages of an outside service, each at a named placement in the game.
class OfferService {
 public:
  virtual ~OfferService() = default;

  virtual void Request(std::string_view /*placement*/) {}
  virtual bool IsAvailable(std::string_view /*placement*/) {
    return false;
  }                                                                       // has something to show
  virtual bool IsReady(std::string_view /*placement*/) { return false; }  // and has loaded it
  virtual void Show(std::string_view /*placement*/) {}
  virtual void CompleteReward(std::string_view /*requestId*/) {}

  virtual void SetUser(std::string_view /*id*/) {}
  virtual void SetUserLevel(int32_t /*level*/) {}
  // Which group of users this one belongs to, by the number of the grouping.
  virtual void SetCohort(int32_t /*number*/, std::string_view /*group*/) {}
  virtual void TrackEvent(std::string_view /*category*/, std::string_view /*name*/,
                          std::string_view /*parameter1*/, std::string_view /*parameter2*/,
                          int64_t /*value*/) {}

  // Of a placement, by its name.
  DeviceEvent<std::string> requested;
  DeviceEvent<std::string> failed;
  DeviceEvent<std::string> dismissed;
  DeviceEvent<std::string> videoCompleted;
  DeviceEvent<OfferReward> rewardRequested;
};

}  // namespace engine
