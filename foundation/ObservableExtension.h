#pragma once

// Additions to streams. Like all of them, these do nothing before somebody subscribes.

#include "engine/stream/Stream.h"
#include "engine/system/Clock.h"
#include "foundation/ports/Screen.h"

class ObservableExtension {
 public:
  // Keeps touches from the screen while the stream runs. Each subscription holds a lock of its own.
  template <class T>
  static engine::Stream<T> ScreenLock(const engine::Stream<T>& observable) {
    return observable.Holding([] { return Port<Screen>::Get().Lock(); });
  }

  // Delays the stream by `sec` seconds of game time, as the time scale is now.
  template <class T>
  static engine::Stream<T> Delay(const engine::Stream<T>& observable, float sec) {
    const float scale = engine::Clock::TimeScale();
    return observable.Delay(scale > 0 ? sec / scale : sec);
  }

  // A number per frame on its way from `start` to `end`, one step ahead from the beginning. Without
  // a duration it gives the end.
  static engine::Stream<float> StartTween(float duration, float start, float end);
};
