#include "foundation/text/Sbt.h"

#include "engine/system/Error.h"
#include "foundation/text/Text.h"

namespace StringBufferTemporary {

Sbt& Sbt::i() {
  static Sbt shared(1024);
  shared.sb_.clear();
  return shared;
}

Sbt& Sbt::Remove(int startIndex, int length) {
  if (startIndex < 0 || length < 0 || startIndex > Length() - length) {
    throw engine::Error("A text builder has nothing to remove there");
  }
  sb_.erase(startIndex, length);
  return *this;
}

Sbt& Sbt::Replace(std::string_view oldValue, std::string_view newValue) {
  if (oldValue.empty()) throw engine::Error("A text builder cannot replace nothing");
  ReplaceAll(sb_, oldValue, newValue);
  return *this;
}

Sbt& Sbt::operator+(bool value) { return *this + (value ? "True" : "False"); }

Sbt& Sbt::operator+(int32_t value) {
  sb_ += std::to_string(value);
  return *this;
}

Sbt& Sbt::operator+(float value) {
  sb_ += FloatText(value);
  return *this;
}

Sbt& Sbt::operator+(char value) {
  sb_ += value;
  return *this;
}

Sbt& Sbt::operator+(char32_t value) {
  AppendCodePoint(sb_, value);
  return *this;
}

Sbt& Sbt::operator+(std::span<const char> value) {
  sb_.append(value.data(), value.size());
  return *this;
}

Sbt& Sbt::operator+(std::string_view value) {
  sb_ += value;
  return *this;
}

}  // namespace StringBufferTemporary
