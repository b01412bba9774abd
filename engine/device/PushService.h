#pragma once

#include <string>

#include "engine/device/DeviceEvent.h"

namespace engine {

struct PushMessage {
  std::string sender;
  std::string text;
};

class PushService {
 public:
  virtual ~PushService() = default;

  DeviceEvent<std::string> tokenReceived;
  DeviceEvent<PushMessage> messageReceived;
};

}  // namespace engine
