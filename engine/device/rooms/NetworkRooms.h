#pragma once

#include <string>

#include "engine/device/rooms/RoomLink.h"

namespace engine {

// The room server program at an address, for all regions.
class NetworkRooms : public RoomService {
 public:
  NetworkRooms(std::string host, int port);
  std::unique_ptr<RoomLink> Connect(std::string_view region) override;

 private:
  const std::string host_;
  const std::string port_;
};

}  // namespace engine
