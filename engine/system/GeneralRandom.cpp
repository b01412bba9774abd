/*
 * Draws random numbers from one shared 64-bit Mersenne Twister behind a mutex; ranges, fractions
 * and points are all scaled from the 32 bits of Draw.
 */
#include "engine/system/GeneralRandom.h"

#include <atomic>
#include <mutex>
#include <random>

namespace engine {
namespace {

std::mutex mutex;
std::atomic<bool> repeats = false;  // a test has set the seed

std::mt19937_64& Generator() {
  static std::mt19937_64 generator{std::random_device{}()};
  return generator;
}

uint32_t Draw() {
  const std::lock_guard lock(mutex);
  return static_cast<uint32_t>(Generator()() >> 32);
}

}  // namespace

int32_t GeneralRandom::Range(int32_t first, int32_t end) {
  if (end <= first) return first;
  // Unsigned wrap-around keeps wide ranges right: -3 to 3 gives 6. A draw of 2^31 then yields 6 *
  // 2^31 >> 32 = 3, so the result is 0.
  const uint64_t count = static_cast<uint32_t>(end) - static_cast<uint32_t>(first);
  return static_cast<int32_t>(static_cast<uint32_t>(first) +
                              static_cast<uint32_t>(count * Draw() >> 32));
}

float GeneralRandom::Range(float first, float last) { return first + (last - first) * Value(); }

float GeneralRandom::Value() {
  constexpr uint32_t kLargest = (1u << 24) - 1;  // every step is exact in a float
  return static_cast<float>(Draw() >> 8) / static_cast<float>(kLargest);
}

std::array<float, 3> GeneralRandom::InsideUnitSphere() {
  // Corners of the cube are drawn again, which takes about two rounds on average.
  while (true) {
    const float x = Range(-1.0f, 1.0f);
    const float y = Range(-1.0f, 1.0f);
    const float z = Range(-1.0f, 1.0f);
    if (x * x + y * y + z * z <= 1) return {x, y, z};
  }
}

// Enough outputs of the generator reveal its later ones, so outside tests this asks the system's
// random device.
uint32_t GeneralRandom::Secret() { return repeats ? Draw() : std::random_device{}(); }

void GeneralRandom::SetSeed(uint64_t seed) {
  repeats = true;
  const std::lock_guard lock(mutex);
  Generator().seed(seed);
}

}  // namespace engine
