#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Walks over bytes from front to back: little-endian numbers, and texts behind their length in
// groups of 7 bits. Asking for more than is left throws engine::Error, before anything is taken.
class ByteReader {
 public:
  explicit ByteReader(std::string_view bytes) : bytes_(bytes) {}

  size_t Left() const { return bytes_.size(); }
  std::string_view Bytes(size_t count);
  uint8_t Byte() { return static_cast<uint8_t>(Bytes(1)[0]); }
  uint16_t UShort() { return static_cast<uint16_t>(Number(2)); }
  int32_t Int() { return static_cast<int32_t>(Number(4)); }
  std::string_view Text();

 private:
  uint32_t Number(int size);

  std::string_view bytes_;
};

class ByteWriter {
 public:
  void Bytes(std::string_view bytes) { bytes_ += bytes; }
  void Byte(uint8_t value) { bytes_ += static_cast<char>(value); }
  void UShort(uint16_t value) { Number(value, 2); }
  void Int(int32_t value) { Number(static_cast<uint32_t>(value), 4); }
  void Text(std::string_view text);

  const std::string& Result() const { return bytes_; }

 private:
  void Number(uint32_t value, int size);

  std::string bytes_;
};
