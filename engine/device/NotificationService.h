#pragma once

#include <cstdint>
#include <string_view>

namespace engine {

// Notices that the device shows by itself after a while, also when the game is closed.
class NotificationService {
 public:
  virtual ~NotificationService() = default;

  virtual void Create(std::string_view /*ticker*/, std::string_view /*title*/,
                      std::string_view /*text*/, int32_t /*delaySeconds*/) {}
  virtual void Clear() {}
};

}  // namespace engine
