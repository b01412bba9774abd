/*
 * Moves values between a saved run and memory through one set of calls: a helper looks at
 * isReading_ and either appends to written_ or consumes the front of unread_. Reading ends in
 * Take, which checks the bounds. A text is its length, then its bytes.
 */
#include "dungeon/save/RecordStream.h"

#include "engine/system/Error.h"
#include "engine/system/Log.h"
#include "foundation/text/Text.h"

namespace RogueLib::LOADSAVE {

void RecordStream::SpareBytes(size_t count) {
  if (isReading_) {
    Take(count);
  } else {
    written_.append(count, '\0');
  }
}

void RecordStream::SpareText() {
  std::string nothing;
  OneText(nothing);
}

void RecordStream::Truth(bool& value) {
  uint8_t byte = value;
  Byte(byte);
  value = byte != 0;
}

void RecordStream::OneText(std::string& text) {
  const uint32_t length = TextLength(text.size());
  if (!isReading_) {
    written_ += text;
  } else if (length == 0) {
    text.clear();
  } else {
    text.assign(Take(length), length);
    if (!IsUtf8(text)) text = Utf8(CodePoints(text));
  }
}

// Seven bits to a byte, the lowest first; the eighth says that more follow.
uint32_t RecordStream::TextLength(size_t size) {
  auto length = static_cast<uint32_t>(size);
  if (!isReading_) {
    uint32_t rest = length;
    // 300 goes out as 0xAC, 0x02: the low seven bits 0x2C with the mark, then 2.
    for (; rest >= 0x80; rest >>= 7) written_ += static_cast<char>(rest | 0x80);
    written_ += static_cast<char>(rest);
    return length;
  }
  length = 0;
  for (int shift = 0; shift < 32; shift += 7) {
    const auto byte = static_cast<uint8_t>(*Take(1));
    // The fifth byte may add bits 28 to 30 only, so a length stays below 2^31.
    if (shift == 28 && byte > 0x07) break;
    length |= (byte & 0x7Fu) << shift;
    if (byte < 0x80) return length;
  }
  throw engine::Error("The length of a text is malformed");
}

// The pointer leads into the caller's bytes, which must outlive the stream.
const char* RecordStream::Take(size_t count) {
  if (count > unread_.size()) throw engine::Error("The record ends early");
  const char* bytes = unread_.data();
  unread_.remove_prefix(count);
  return bytes;
}

void RecordStream::LogCut(size_t size, size_t most) {
  engine::Log::Error("The save keeps " + std::to_string(most) + " entries of a list of " +
                     std::to_string(size));
}

}  // namespace RogueLib::LOADSAVE
