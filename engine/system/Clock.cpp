/*
 * Keeps two kinds of time. Frame time grows only in Advance, which adds one capped and scaled
 * step, so it stands still within a frame. The date and the real time come from the system clocks
 * until SetUtcNowTicks stops them; then they too move with Advance, until Reset.
 */
#include "engine/system/Clock.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <ctime>

namespace engine {
namespace {

constexpr int64_t kTicksPerSecond = 10'000'000;
constexpr int64_t kUnixEpochTicks = 621'355'968'000'000'000;

// A long frame, such as one that simulates a whole battle, must not swallow the waits after it.
constexpr double kLongestFrame = 1.0 / 3.0;

// Timers read 0 as "not started", so game time never shows it.
constexpr double kFirstTime = 1.0 / 64.0;

struct Frame {
  double time = kFirstTime;
  float delta = 0;
  float unscaledDelta = 0;
  float scale = 1;
  int count = 0;
};

Frame frame;

// The date and real time of a test; they stand while `stopped` is set.
std::atomic<bool> stopped = false;
std::atomic<int64_t> stoppedUtc = 0;
std::atomic<int64_t> stoppedOffset = 0;
std::atomic<int64_t> stoppedRealtime = 0;

int64_t SystemUtcTicks() {
  using Ticks = std::chrono::duration<int64_t, std::ratio<1, kTicksPerSecond>>;
  const auto now = std::chrono::system_clock::now().time_since_epoch();
  return kUnixEpochTicks + std::chrono::duration_cast<Ticks>(now).count();
}

double SystemRealtime() {
  // Set by the first call, so the count begins there and not at the start of the program.
  static const auto start = std::chrono::steady_clock::now();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

}  // namespace

float Clock::Time() { return static_cast<float>(frame.time); }
float Clock::DeltaTime() { return frame.delta; }
float Clock::UnscaledDeltaTime() { return frame.unscaledDelta; }
int Clock::FrameCount() { return frame.count; }

double Clock::RealtimeSinceStartup() {
  return stopped ? static_cast<double>(stoppedRealtime) / kTicksPerSecond : SystemRealtime();
}

float Clock::TimeScale() { return frame.scale; }
// Negative numbers and NaN both fail the comparison and become 0, so game time cannot run
// backwards.
void Clock::SetTimeScale(float scale) { frame.scale = scale > 0 ? scale : 0; }

int64_t Clock::UtcNowTicks() { return stopped ? stoppedUtc.load() : SystemUtcTicks(); }

int64_t Clock::LocalNowTicks() {
  const int64_t now = UtcNowTicks();
  return now + LocalOffsetTicks(now);
}

int64_t Clock::LocalOffsetTicks(int64_t utcTicks) {
  if (stopped) return stoppedOffset;
  const std::time_t seconds = (utcTicks - kUnixEpochTicks) / kTicksPerSecond;
  std::tm local{};
  // The offset of that date, summer time included; 0 when the conversion fails.
  return localtime_r(&seconds, &local) ? local.tm_gmtoff * kTicksPerSecond : 0;
}

void Clock::Advance(double realSeconds, bool isPaused) {
  realSeconds = std::max(realSeconds, 0.0);
  if (stopped) {
    // The half rounds to the nearest tick: 1/60 s is 166,666.7 ticks and counts as 166,667.
    const auto ticks = static_cast<int64_t>(realSeconds * kTicksPerSecond + 0.5);
    stoppedUtc += ticks;
    stoppedRealtime += ticks;
  }
  // A frame of 2 s counts as 1/3 s; at a scale of 0.5, game time grows by 1/6 s. The stopped
  // clocks above took the full 2 s, paused or not.
  const double counted = isPaused ? 0 : std::min(realSeconds, kLongestFrame);
  frame.unscaledDelta = static_cast<float>(counted);
  frame.delta = static_cast<float>(counted * frame.scale);
  frame.time += counted * frame.scale;
  ++frame.count;
}

void Clock::SetUtcNowTicks(int64_t utcTicks, int64_t offsetTicks) {
  // Read before stopped is set, so that the real time goes on from where it was.
  stoppedRealtime = static_cast<int64_t>(RealtimeSinceStartup() * kTicksPerSecond);
  stoppedUtc = utcTicks;
  stoppedOffset = offsetTicks;
  stopped = true;
}

void Clock::Reset() {
  frame = {};
  stopped = false;
}

}  // namespace engine
