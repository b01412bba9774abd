/*
 * Holds the one set of services, made at first use.
 */
#include "engine/device/Devices.h"

namespace engine {

Devices& Devices::Get() {
  static Devices devices;
  return devices;
}

}  // namespace engine
