/*
 * Makes the location and notification classes known to the registry.
 */
#include "services/device/RegisterDevice.h"

#include "services/device/LocationWrapper.h"
#include "services/device/ZqLocalNotification.h"

void RegisterDevice() {
  LocationWrapper::Register();
  ZqLocalNotification::Register();
}
