#include "engine/frame/Beats.h"

#include <cmath>

namespace engine {
namespace {

// Frames are never quite even. One that comes a little early has its beat nevertheless.
constexpr float kEarlyPart = 0.25f;

float sinceLast = 0;  // in beats
int passed = 0;

}  // namespace

int Beats::Passed() { return passed; }

void Beats::Advance() {
  if (Clock::FrameCount() <= 1) sinceLast = 0;
  sinceLast += Clock::UnscaledDeltaTime() * kPerSecond;
  const float whole = std::floor(sinceLast + kEarlyPart);
  passed = static_cast<int>(whole);
  sinceLast -= whole;
}

}  // namespace engine
