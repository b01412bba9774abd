/*
 * Decodes and encodes the binary pieces of master data. Every read ends in `ByteReader::Bytes`,
 * the one place that checks the remaining size. It returns views into the source, which must
 * outlive them.
 */
#include "masterdata/formats/ByteReader.h"

#include "engine/system/Error.h"

std::string_view ByteReader::Bytes(size_t count) {
  if (count > bytes_.size()) throw engine::Error("The data ends too early");
  const std::string_view taken = bytes_.substr(0, count);
  bytes_.remove_prefix(count);
  return taken;
}

uint32_t ByteReader::Number(int size) {
  const std::string_view bytes = Bytes(static_cast<size_t>(size));
  uint32_t value = 0;
  for (int i = 0; i < size; ++i) value |= uint32_t{static_cast<uint8_t>(bytes[i])} << (8 * i);
  return value;
}

std::string_view ByteReader::Text() {
  uint32_t length = 0;
  for (int shift = 0;; shift += 7) {
    // Five groups, with shifts 0 to 28, are enough for 32 bits.
    if (shift > 28) throw engine::Error("A text has a malformed length");
    const uint8_t group = Byte();
    length |= uint32_t{group & 0x7fu} << shift;
    if (group < 0x80) return Bytes(length);
  }
}

void ByteWriter::Number(uint32_t value, int size) {
  for (int i = 0; i < size; ++i) Byte(static_cast<uint8_t>(value >> (8 * i)));
}

void ByteWriter::Text(std::string_view text) {
  auto length = static_cast<uint32_t>(text.size());
  // The high bit marks that more groups follow: 300 is written as 0xAC, 0x02.
  for (; length >= 0x80; length >>= 7) Byte(static_cast<uint8_t>(length | 0x80));
  Byte(static_cast<uint8_t>(length));
  Bytes(text);
}
