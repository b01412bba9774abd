#pragma once

// A tween changes one thing of its object from a start to an end state: position, scale, alpha or
// whatever a class of your own makes of OnUpdate. It is a component; an object may carry several.
//
//   Tween::Begin<PositionTween>(*panel, 0.2f, {0, 80, 0});   // from where it stands now
//
//   auto& tween = *panel->Get<PositionTween>();              // one that the layout has set up
//   tween.finished.Set([=] { panel->SetActive(false); });
//   tween.PlayBackward();
//
// A tween runs exactly while the component is enabled: a new one starts by itself, enabling starts
// it, and at its end it disables itself and costs nothing. While its object is hidden it stands
// still. It has reached its end as soon as game time reaches start + delay + duration.

#include "engine/motion/Curve.h"
#include "engine/object/Component.h"
#include "engine/object/Handlers.h"
#include "engine/object/SceneObject.h"

namespace engine {

class Tween : public Component {
 public:
  enum class Style { Once, Repeat, BackAndForth };

  float duration = 1;
  float delay = 0;  // before each play
  Curve curve = Curve::Linear;
  Style style = Style::Once;
  int group = 0;  // see TweenPlayer
  // Told once per play, in either direction, also when the tween stood at that end already.
  Handlers finished;

  // These go on from where the tween stands.
  void PlayForward() { Play(true); }
  void PlayBackward() { Play(false); }
  void Play(bool forward);
  void Restart();  // from the start state, forward

  // These apply a state and call no handlers. Reset and Finish stop the tween there; it plays
  // forward when it is enabled again.
  void Reset() { StopAt(0); }
  void Finish() { StopAt(1); }
  void Sample(float factor, bool isFinished = false);

  bool IsPlaying() const { return playing_ && IsEnabled(); }
  float Factor() const { return factor_; }  // 0 at the start state, 1 at the end state

  // Finds or adds the object's tween of that class and plays it once, in a straight line, from the
  // present state to `end`. A duration of 0 or less applies the end at once.
  template <class T>
  static T& Begin(SceneObject& object, float duration, decltype(T::to) end) {
    T& tween = object.GetOrAdd<T>();
    tween.SetStartToCurrentValue();
    tween.to = end;
    tween.PlayAnew(duration);
    return tween;
  }

  // For classes of your own. `factor` has the curve applied.
  virtual void OnUpdate(float factor, bool isFinished) = 0;
  virtual void SetStartToCurrentValue() {}
  virtual void SetEndToCurrentValue() {}

  void OnEnable() override;
  void OnDisable() override;
  void OnStart() override;
  void OnMotionStep() override;

  static void Register();

 private:
  void Launch();
  void PlayAnew(float seconds);
  void StopAt(float factor);
  void End();

  float factor_ = 0;
  bool forward_ = true;
  bool playing_ = false;
  float launchFactor_ = 0;
  float launchTime_ = 0;  // moved on by the time that the object was hidden
  float heldSince_ = 0;
};

}  // namespace engine
