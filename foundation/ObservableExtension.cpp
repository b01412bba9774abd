#include "foundation/ObservableExtension.h"

#include <algorithm>

#include "engine/frame/Schedule.h"

using engine::Clock;

namespace {

engine::Routine Run(engine::Observer<float> to, float duration, float start, float end) {
  const float startTime = Clock::Time();
  float value = start;
  while (true) {
    value += Clock::DeltaTime() * (end - start) / duration;
    value = end < start ? std::max(value, end) : std::min(value, end);
    to.Next(value);
    if (Clock::Time() >= startTime + duration) break;
    co_await engine::NextFrame();
    if (to.IsOver()) co_return;
  }
  to.Complete();
}

}  // namespace

engine::Stream<float> ObservableExtension::StartTween(float duration, float start, float end) {
  if (duration <= 0) return engine::Stream<float>::Of(end);
  return engine::Stream<float>::From([=](const engine::Observer<float>& to) {
    engine::Schedule::StartForProcess(Run(to, duration, start, end));
  });
}
