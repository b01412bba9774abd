#pragma once

#include <string>

#include "engine/device/rooms/RoomClient.h"

namespace FriendGacha {

// A room bears the name, the vorn and the level of whoever owns it.
class GameRoom : public engine::Room {
 public:
  int32_t Level() const { return Properties().Get("Level", 0); }
  std::string DisplayName() const { return Properties().Get<std::string>("DisplayName", ""); }
  int32_t VornCardId() const { return Properties().Get("VornCardId", 0); }
  int32_t HomeLevel() const { return Properties().Get("HomeLevel", 1); }
};

}  // namespace FriendGacha
