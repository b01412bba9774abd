/*
 * Works out a tween's factor from the game clock at each motion step and passes it through the
 * curve to OnUpdate. Launch notes the factor and the time from which a play sets out, and
 * OnMotionStep counts from these two. Enabling and disabling the component also start, hold and
 * stop the play.
 */
#include "engine/motion/Tween.h"

#include <cmath>

#include "engine/object/Registry.h"
#include "engine/system/Clock.h"

namespace engine {

void Tween::Play(bool forward) {
  if (IsPlaying() && forward_ == forward) return;
  forward_ = forward;
  Launch();
}

void Tween::Restart() {
  Reset();
  PlayForward();
}

void Tween::Launch() {
  // playing_ and heldSince_ are set before SetEnabled, so that an OnEnable brought about by it
  // goes on with this play and shifts nothing.
  playing_ = true;
  launchFactor_ = factor_;
  launchTime_ = heldSince_ = Clock::Time();
  SetEnabled(true);
}

void Tween::PlayAnew(float seconds) {
  duration = seconds;
  delay = 0;
  curve = Curve::Linear;
  style = Style::Once;
  factor_ = 0;
  forward_ = true;
  if (seconds > 0) return Launch();
  playing_ = false;
  SetEnabled(false);
  Sample(1, true);
}

void Tween::StopAt(float factor) {
  playing_ = false;
  forward_ = true;
  SetEnabled(false);
  Sample(factor);
}

void Tween::Sample(float factor, bool isFinished) {
  factor_ = factor;
  OnUpdate(Bend(curve, factor), isFinished);
}

void Tween::OnEnable() {
  if (playing_) {
    // Hidden time does not count: launched at 10, hidden at 10.3 and shown at 12.3, the tween goes
    // on as if launched at 12.
    launchTime_ += Clock::Time() - heldSince_;
  } else {
    Launch();
  }
}

void Tween::OnDisable() {
  heldSince_ = Clock::Time();
  // When the tween itself was disabled, its play is given up; when just its object was hidden, it
  // waits.
  if (!IsEnabled()) playing_ = false;
}

// The start state must show before the first picture is drawn, which may be before the next motion
// step.
void Tween::OnStart() {
  if (playing_ && delay <= 0) Sample(factor_);
}

void Tween::OnMotionStep() {
  const float now = Clock::Time();
  // The share of the duration still to go: turned back at 0.4, it needs 0.4 of it.
  const float way = forward_ ? 1 - launchFactor_ : launchFactor_;
  // Added up as a wait for the same seconds does, so that the two never differ by a rounding.
  if (style == Style::Once && now >= launchTime_ + (delay + duration * way)) return End();
  const float elapsed = now - launchTime_ - delay;
  if (elapsed < 0) return;
  const float part = duration > 0 ? elapsed / duration : 0;
  float factor = launchFactor_ + (forward_ ? part : -part);
  if (style == Style::Repeat) {
    // 1.25 becomes 0.25, and -0.25 on the way back becomes 0.75.
    factor -= std::floor(factor);
  } else if (style == Style::BackAndForth) {
    // 1.25 becomes 0.75, on its way back, and 2.25 becomes 0.25.
    factor = std::abs(factor - 2 * std::round(factor / 2));
  }
  Sample(factor);
}

void Tween::End() {
  Sample(forward_ ? 1 : 0, true);
  if (IsDestroyed()) return;
  // Stopped before the handlers are called, so that one of them can play it again.
  playing_ = false;
  SetEnabled(false);
  finished.Call("tween end", Owner());
}

void Tween::Register() {
  Registry::Enumeration<Curve>("Curve")
      .Entry("Linear", Curve::Linear)
      .Entry("EaseIn", Curve::EaseIn)
      .Entry("EaseOut", Curve::EaseOut)
      .Entry("EaseInOut", Curve::EaseInOut)
      .Entry("Overshoot", Curve::Overshoot)
      .Entry("Bounce", Curve::Bounce);
  Registry::Enumeration<Style>("Tween+Style")
      .Entry("Once", Style::Once)
      .Entry("Repeat", Style::Repeat)
      .Entry("BackAndForth", Style::BackAndForth);
  Registry::Class<Tween, Component>("Tween")
      .Fields<&Tween::duration, &Tween::delay, &Tween::curve, &Tween::style, &Tween::group,
              &Tween::finished>()
      .Operations<&Tween::PlayForward, &Tween::PlayBackward, &Tween::Restart, &Tween::Reset,
                  &Tween::Finish>();
}

}  // namespace engine
