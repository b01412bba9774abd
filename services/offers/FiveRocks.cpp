/*
 * Hands each event straight to the device's offer service, with its values unchanged; nothing is
 * stored here.
 */
#include "services/offers/FiveRocks.h"

#include "engine/device/Devices.h"

void FiveRocks::TrackEvent(std::string_view category, std::string_view name,
                           std::string_view parameter1, std::string_view parameter2,
                           int32_t value) {
  engine::Devices::Get().offers->TrackEvent(category, name, parameter1, parameter2, value);
}
