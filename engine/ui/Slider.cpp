/*
 * Turns a finger's position into a part from 0 to 1 of the track, and puts the thumb where the
 * value lies on it. A press or drag goes through SetFrom to SetFromFinger; ForceUpdate goes the
 * other way, from the value to a place. Both measure along the same track and turn the part round
 * when inverted, so that they agree.
 */
#include "engine/ui/Slider.h"

#include "engine/object/Registry.h"
#include "engine/screen/Camera.h"

namespace engine {

const Widget* Slider::Track() const {
  return background ? background.Get() : foreground ? foreground.Get() : Owner().Get<Widget>();
}

void Slider::SetFrom(const Touch& touch) {
  const Widget* track = Track();
  const Camera* camera = Camera::OfLayer(Owner().layer);
  if (!track || !camera) return;
  const Vector3 point = track->Owner().ToLocal(camera->ToWorld(touch.position));
  const Rect rect = track->LocalRect();
  const float length = IsVertical() ? rect.height : rect.width;
  if (length <= 0) return;
  // With rect.x = -100 and a width of 200, a finger at x = 50 gives 150 / 200 = 0.75, or 0.25 when
  // inverted.
  const float part = (IsVertical() ? point.y - rect.y : point.x - rect.x) / length;
  SetFromFinger(std::clamp(IsInverted() ? 1 - part : part, 0.0f, 1.0f));
}

void Slider::ForceUpdate() {
  ProgressBar::ForceUpdate();
  const Widget* track = Track();
  if (!thumb || !track) return;
  const Rect rect = track->LocalRect();
  const float part = IsInverted() ? 1 - Value() : Value();
  const Vector3 place = IsVertical()
                            ? Vector3{rect.x + rect.width * 0.5f, rect.y + rect.height * part, 0}
                            : Vector3{rect.x + rect.width * part, rect.y + rect.height * 0.5f, 0};
  thumb->SetWorldPosition(track->Owner().ToWorld(place));
}

void Slider::Register() {
  Registry::Class<Slider, ProgressBar>("Slider").ForScripts().Fields<&Slider::thumb>();
}

}  // namespace engine
