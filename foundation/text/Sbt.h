#pragma once

// A text builder for short texts that are composed many times per turn:
//
//   const std::string text = StringBufferTemporary::Sbt::i() + "{\"0\":" + hp + "}";
//
// The shared builder belongs to the main thread, and its text lasts until the next i(). Code that
// needs a builder for longer calls Create. Lengths and positions count bytes.

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace StringBufferTemporary {

class Sbt {
 public:
  static Sbt& i();  // the shared builder, emptied
  static Sbt Create(int capacity) { return Sbt(capacity); }
  explicit Sbt(int capacity) { sb_.reserve(capacity); }

  int Capacity() const { return int(sb_.capacity()); }
  void SetCapacity(int capacity) { sb_.reserve(capacity); }
  int Length() const { return int(sb_.size()); }
  void SetLength(int length) { sb_.resize(length); }

  Sbt& Remove(int startIndex, int length);
  Sbt& Replace(std::string_view oldValue, std::string_view newValue);

  const std::string& ToString() const { return sb_; }
  operator const std::string&() const { return sb_; }

  Sbt& operator+(bool value);
  Sbt& operator+(int32_t value);
  Sbt& operator+(int16_t value) { return *this + int32_t(value); }
  Sbt& operator+(uint8_t value) { return *this + int32_t(value); }
  Sbt& operator+(float value);
  Sbt& operator+(char value);
  Sbt& operator+(char32_t value);
  Sbt& operator+(std::span<const char> value);
  Sbt& operator+(std::string_view value);
  Sbt& operator+(const char* value) { return *this + std::string_view(value); }
  Sbt& operator+(const std::string& value) { return *this + std::string_view(value); }
  Sbt& operator+(const Sbt& value) { return *this + std::string_view(value.sb_); }

 private:
  std::string sb_;
};

}  // namespace StringBufferTemporary
