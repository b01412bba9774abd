#pragma once

#include "engine/device/LocationService.h"

// Where the player is. In debug mode it is where a developer says.
class LocationWrapper {
 public:
  static inline bool IsDebug = false;

  static void Start();
  static void Stop();
  static bool IsEnableByUser();
  static engine::LocationStatus Status();

  // Degrees. Setting one changes the place of the debug mode.
  static float Latitude();
  static float Longitude();
  static void SetLatitude(float degrees) { latitude_ = degrees; }
  static void SetLongitude(float degrees) { longitude_ = degrees; }

  static void Register();

 private:
  static inline float latitude_ = 0;
  static inline float longitude_ = 0;
};
