#pragma once

#include "foundation/scene/Singletons.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

// Lets a developer stand somewhere else, since the friend draw finds its rooms by distance.
class GeolocationTestManager : public ScnSingleton<GeolocationTestManager> {
 public:
  engine::Ref<engine::Button> LatitudeDown, LatitudeUp, LongitudeDown, LongitudeUp;
  engine::Ref<engine::Label> LatitudeLabel, LongitudeLabel, DebugLabel;

  // These write the pretended place also while the real one counts.
  void OnLatitudeDownPushed() { MoveNorth(-kStep); }
  void OnLatitudeUpPushed() { MoveNorth(kStep); }
  void OnLongitudeDownPushed() { MoveEast(-kStep); }
  void OnLongitudeUpPushed() { MoveEast(kStep); }
  void OnDebugPushed();
  void OnClosePushed() { Owner().SetActive(false); }

  void OnStart() override;
  void OnFrame() override;

  static void Register();

 private:
  static constexpr float kStep = 0.001f;  // degrees

  static void MoveNorth(float degrees);
  static void MoveEast(float degrees);
};
