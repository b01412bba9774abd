#pragma once

namespace engine {

enum class LocationStatus { Stopped = 0, Initializing = 1, Running = 2, Failed = 3 };

// Where on earth the player is, for meeting others nearby.
class LocationService {
 public:
  virtual ~LocationService() = default;

  virtual void Start() {}
  virtual void Stop() {}
  virtual bool IsEnabledByUser() { return false; }
  virtual LocationStatus Status() { return LocationStatus::Stopped; }

  // Degrees, of the last reading.
  virtual float Latitude() { return 0; }
  virtual float Longitude() { return 0; }
};

}  // namespace engine
