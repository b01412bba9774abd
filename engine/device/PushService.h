#pragma once

#include <string>

#include "engine/device/DeviceEvent.h"

namespace engine {

struct PushMessage {
  std::string sender;
  std::string text;
};

// Messages that the game's makers send to all devices.
class PushService {
 public:
  virtual ~PushService() = default;

  DeviceEvent<std::string> tokenReceived;
  DeviceEvent<PushMessage> messageReceived;
};

}  // namespace engine
