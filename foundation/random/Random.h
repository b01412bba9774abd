#pragma once

// Seeded generators for general use. They count no draws and replay none; runs and battles have
// generators of their own, whose ranges end before their upper bound. Equal seeds give equal raw
// numbers in both.

#include <cstdint>
#include <span>

#include "foundation/random/Sfmt.h"
#include "foundation/random/Xorshift.h"

namespace MarloxLib::Qs::Random {

class RandomBase {
 public:
  virtual ~RandomBase() = default;

  int32_t Seed() const { return baseSeed; }

  virtual uint32_t NextUInt32() = 0;  // one draw; the others take theirs from it
  virtual uint64_t NextUInt64();
  virtual int64_t NextInt64();
  virtual void NextBytes(std::span<uint8_t> buffer);
  virtual double NextDouble();                         // 0 up to, but without, 1; two draws
  virtual float NextFloat();                           // 0 to 1
  virtual int32_t RangeInt(int32_t min, int32_t max);  // both bounds included
  virtual bool Probability(int32_t rate);              // in percent
  virtual int32_t ListLots(std::span<const int32_t> list, int32_t maxcount);

 protected:
  explicit RandomBase(int32_t seed) : baseSeed(seed) {}

 private:
  int32_t baseSeed;
};

class RandomXS final : public RandomBase {
 public:
  explicit RandomXS(int32_t seed) : RandomBase(seed), raw_(seed) {}
  uint32_t NextUInt32() override { return raw_.Next(); }

 private:
  Xorshift raw_;
};

class RandomMT final : public RandomBase {
 public:
  explicit RandomMT(int32_t seed) : RandomBase(seed), raw_(seed) {}
  uint32_t NextUInt32() override { return raw_.Next(); }

 private:
  Sfmt raw_;
};

class Utility {
 public:
  static int32_t NewSeed();  // from the clock; may be negative
};

}  // namespace MarloxLib::Qs::Random
