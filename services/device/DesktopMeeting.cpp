/*
 * Supplies the location and room services from settings instead of from a device.
 * UseDesktopMeeting installs both, and each reads its settings when asked, so later changes take
 * effect.
 */
#include "services/device/DesktopMeeting.h"

#include <string>

#include "engine/device/Devices.h"
#include "engine/device/rooms/NetworkRooms.h"
#include "foundation/Configure.h"
#include "foundation/text/Text.h"

namespace {

class FixedLocation : public engine::LocationService {
 public:
  void Start() override { isStarted_ = true; }
  void Stop() override { isStarted_ = false; }
  // A coordinate of 0 stands for a missing setting, so a place exactly on the equator or the prime
  // meridian counts as none.
  bool IsEnabledByUser() override { return Latitude() != 0 && Longitude() != 0; }
  engine::LocationStatus Status() override {
    if (!isStarted_) return engine::LocationStatus::Stopped;
    return IsEnabledByUser() ? engine::LocationStatus::Running : engine::LocationStatus::Failed;
  }
  float Latitude() override { return Configure::FloatOr("Location.Latitude", 0); }
  float Longitude() override { return Configure::FloatOr("Location.Longitude", 0); }

 private:
  bool isStarted_ = false;
};

// Reads the address at each connection, since the chosen game server may name another.
class RoomsOfSettings : public engine::RoomService {
 public:
  std::unique_ptr<engine::RoomLink> Connect(std::string_view region) override {
    const std::string address(Configure::Get("RoomService.Address", ""));
    // Splits at the last colon, so the host itself may contain some: "host:7000" gives "host" and
    // 7000. Without a colon there is no link.
    const size_t colon = address.rfind(':');
    if (colon == std::string::npos) return nullptr;
    // A port that is no number becomes 0.
    const int port = ToInt32(address.substr(colon + 1)).value_or(0);
    return engine::NetworkRooms(address.substr(0, colon), port).Connect(region);
  }
};

}  // namespace

void UseDesktopMeeting() {
  engine::Devices::Get().location = std::make_unique<FixedLocation>();
  engine::Devices::Get().rooms = std::make_unique<RoomsOfSettings>();
}
