/*
 * Answers where the player is, either from the device's location service or, while IsDebug is set,
 * from two stored coordinates. Start and Stop go to the device in both modes. Register gives
 * scripts the switch and the coordinates, so a script can set a place and then turn the debug mode
 * on.
 */
#include "services/device/LocationWrapper.h"

#include "engine/device/Devices.h"
#include "engine/object/Registry.h"

using engine::LocationStatus;

namespace {

engine::LocationService& Service() { return *engine::Devices::Get().location; }

}  // namespace

void LocationWrapper::Start() { Service().Start(); }

void LocationWrapper::Stop() { Service().Stop(); }

bool LocationWrapper::IsEnableByUser() { return IsDebug || Service().IsEnabledByUser(); }

// Debug mode reports Running even when Start was never called, so a caller that waits for this
// state goes on at once.
LocationStatus LocationWrapper::Status() {
  return IsDebug ? LocationStatus::Running : Service().Status();
}

float LocationWrapper::Latitude() { return IsDebug ? latitude_ : Service().Latitude(); }

float LocationWrapper::Longitude() { return IsDebug ? longitude_ : Service().Longitude(); }

void LocationWrapper::Register() {
  engine::Registry::Enumeration<LocationStatus>("LocationServiceStatus")
      .ForScripts()
      .Entry("Stopped", LocationStatus::Stopped)
      .Entry("Initializing", LocationStatus::Initializing)
      .Entry("Running", LocationStatus::Running)
      .Entry("Failed", LocationStatus::Failed);
  engine::Registry::Class<LocationWrapper>("LocationWrapper")
      .ForScripts()
      .Fields<&IsDebug>()
      .Property<&Latitude, &SetLatitude>("Latitude")
      .Property<&Longitude, &SetLongitude>("Longitude")
      .Property<&IsEnableByUser>("IsEnableByUser")
      .Property<&Status>("Status")
      .Operations<&Start, &Stop>();
}
