/*
 * Keeps a pretended latitude and longitude in LocationWrapper and shows them on each frame. The
 * start values come from the settings, and the buttons shift them by a fixed step or switch
 * between the pretended and the real place. Writing waits for the setting "Dev", while the labels
 * are refreshed without it.
 */
#include "devtools/benches/GeolocationTestManager.h"

#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "foundation/Configure.h"
#include "masterdata/formats/CompositeFormat.h"
#include "services/device/LocationWrapper.h"

void GeolocationTestManager::OnStart() {
  if (!Configure::GetBool("Dev")) return;
  // Where no place is configured, the test begins at latitude 35.7 and longitude 139.77.
  LocationWrapper::SetLatitude(Configure::FloatOr("LocationRatitude", 35.7f));
  LocationWrapper::SetLongitude(Configure::FloatOr("LocationLongitude", 139.77f));
}

void GeolocationTestManager::OnFrame() {
  DebugLabel->SetText(LocationWrapper::IsDebug ? "Enabled" : "Diabled");
  // Three decimals are just enough to make one press visible, as a step is 0.001 degrees.
  LatitudeLabel->SetText(Composed("{0:000.000}", LocationWrapper::Latitude()));
  LongitudeLabel->SetText(Composed("{0:000.000}", LocationWrapper::Longitude()));
}

void GeolocationTestManager::MoveNorth(float degrees) {
  if (Configure::GetBool("Dev"))
    LocationWrapper::SetLatitude(LocationWrapper::Latitude() + degrees);
}

void GeolocationTestManager::MoveEast(float degrees) {
  if (Configure::GetBool("Dev")) {
    LocationWrapper::SetLongitude(LocationWrapper::Longitude() + degrees);
  }
}

void GeolocationTestManager::OnDebugPushed() {
  if (Configure::GetBool("Dev")) LocationWrapper::IsDebug = !LocationWrapper::IsDebug;
}

void GeolocationTestManager::Register() {
  using Test = GeolocationTestManager;
  engine::Registry::Class<Test, engine::Component>("GeolocationTestManager")
      .Fields<&Test::LatitudeDown, &Test::LatitudeUp, &Test::LongitudeDown, &Test::LongitudeUp,
              &Test::LatitudeLabel, &Test::LongitudeLabel, &Test::DebugLabel>()
      .Operations<&Test::OnLatitudeDownPushed, &Test::OnLatitudeUpPushed,
                  &Test::OnLongitudeDownPushed, &Test::OnLongitudeUpPushed, &Test::OnDebugPushed,
                  &Test::OnClosePushed>();
}
