#pragma once

// The bytes of a saved run, on their way out or in. A layout names each value once, and the same
// lines write it or read it:
//
//   stream.Text(event.function, event.param);
//   stream.Byte(event.point.x, event.point.y);
//
// Numbers are little-endian. A value that is wider than its field is written as its low bits; the
// signed kinds get their sign back. Reading past the end throws engine::Error.

#include <algorithm>
#include <bit>
#include <cstdint>
#include <cstring>
#include <limits>
#include <string>
#include <string_view>
#include <vector>

namespace RogueLib::LOADSAVE {

class RecordStream {
 public:
  RecordStream() = default;  // writes
  explicit RecordStream(std::string_view bytes) : isReading_(true), unread_(bytes) {}

  bool IsReading() const { return isReading_; }
  std::string TakeBytes() { return std::move(written_); }

  void Byte(auto&... values) { (Number<uint8_t>(values), ...); }
  void SignedByte(auto&... values) { (Number<int8_t>(values), ...); }
  void UInt16(auto&... values) { (Number<uint16_t>(values), ...); }
  void Int16(auto&... values) { (Number<int16_t>(values), ...); }
  void Int32(auto&... values) { (Number<int32_t>(values), ...); }
  void Int64(auto&... values) { (Number<int64_t>(values), ...); }
  void Float(auto&... values) { (Number<float>(values), ...); }
  void Bool(auto&... values) { (Truth(values), ...); }
  void Text(auto&... values) { (OneText(values), ...); }

  // Up to eight flags in one byte, from bit 0 up.
  template <class... Flags>
  void Bits(Flags&... flags) {
    unsigned byte = 0;
    int bit = 0;
    if (isReading_) {
      Byte(byte);
      ((flags = (byte >> bit++) & 1), ...);
    } else {
      ((byte |= (flags ? 1u : 0u) << bit++), ...);
      Byte(byte);
    }
  }

  // Places that hold nothing: written as zeros and as the empty text, passed over when read.
  void SpareBytes(size_t count);
  void SpareText();

  // The length of a list: writes `size`, or as much of it as fits and a log line, or reads one.
  // Returns what stands in the record.
  template <class Stored>
  int Count(size_t size) {
    constexpr size_t kMost = std::numeric_limits<Stored>::max();
    if (!isReading_ && size > kMost) LogCut(size, kMost);
    auto count = static_cast<Stored>(std::min(size, kMost));
    Number<Stored>(count);
    return count;
  }

  // The first `count` entries. A list that is read grows one by one, so that no count can ask for
  // more memory than the record has bytes for.
  template <class T, class Layout>
  void Entries(int count, std::vector<T>& list, Layout layout) {
    for (int i = 0; i < count; ++i) layout(*this, isReading_ ? list.emplace_back() : list[i]);
  }

  template <class Stored, class T, class Layout>
  void List(std::vector<T>& list, Layout layout) {
    Entries(Count<Stored>(list.size()), list, layout);
  }

  // Values that are kept as their bytes. Reading finds their end by following the layout.
  template <class Layout>
  void Packed(std::string& bytes, Layout layout) {
    if (!isReading_) return void(written_ += bytes);
    const std::string_view before = unread_;
    layout(*this);
    bytes = before.substr(0, before.size() - unread_.size());
  }

 private:
  static_assert(std::endian::native == std::endian::little);

  template <class Stored, class T>
  void Number(T& value) {
    Stored stored;
    if (isReading_) {
      std::memcpy(&stored, Take(sizeof stored), sizeof stored);
      value = static_cast<T>(stored);
    } else {
      stored = static_cast<Stored>(value);
      written_.append(reinterpret_cast<const char*>(&stored), sizeof stored);
    }
  }

  void Truth(bool& value);
  void OneText(std::string& text);
  uint32_t TextLength(size_t size);
  const char* Take(size_t count);
  static void LogCut(size_t size, size_t most);

  bool isReading_ = false;
  std::string_view unread_;
  std::string written_;
};

}  // namespace RogueLib::LOADSAVE
