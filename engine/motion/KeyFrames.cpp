/*
 * Reads the lines of a track into keys and gives the values between them. Read refuses times that
 * go down, because Before finds its key by a binary search. NumbersAt blends from the key before a
 * time to the next one, while ValueAt holds the earlier value until the next key.
 */
#include "engine/motion/KeyFrames.h"

#include <algorithm>

namespace engine {

float KeyFrames::ReadTime(std::string_view& text, const FieldText& fields) {
  const float time = fields.Read<float>(TakeWord(text));
  // Written as a negation so that NaN is refused too.
  if (!(time >= 0 && time < 3600)) throw Error("a time lies between 0 and 3600 seconds");
  return time;
}

KeyFrames KeyFrames::Read(const OutlineLine& track, bool runs, const FieldText& fields,
                          TextProblems& problems,
                          const std::function<void(std::string_view text, Key& key)>& read) {
  KeyFrames frames;
  for (const OutlineLine& line : track.below) {
    problems.Try(line.number, [&] {
      std::string_view text = line.text;
      Key key;
      key.time = ReadTime(text, fields);
      // "0 80 EaseOut" is split at its last blank into "0 80" and the curve. In a plain "0 80" the
      // last word names no curve, so the text stays whole.
      const size_t blank = runs ? text.rfind(' ') : text.npos;
      if (blank != text.npos) {
        if (const int64_t* curve = ClassOf<Curve>().EntryValue(text.substr(blank + 1))) {
          key.curve = static_cast<Curve>(*curve);
          text = text.substr(0, text.find_last_not_of(' ', blank) + 1);
        }
      }
      read(text, key);
      frames.keys_.push_back(std::move(key));
    });
  }
  if (track.below.empty()) throw Error("a track needs lines with a time and a value");
  if (!std::is_sorted(frames.keys_.begin(), frames.keys_.end(),
                      [](const Key& a, const Key& b) { return a.time < b.time; })) {
    throw Error("the times of a track go up");
  }
  return frames;
}

// Needs at least one key. With keys at 0, 0.5 and 1, a time of 0.7 gives the one at 0.5. Of two
// keys at the same time the later counts, which also keeps NumbersAt from dividing by 0.
const KeyFrames::Key& KeyFrames::Before(float time) const {
  auto after = std::upper_bound(keys_.begin(), keys_.end(), time,
                                [](float at, const Key& key) { return at < key.time; });
  return after == keys_.begin() ? *after : *std::prev(after);
}

std::array<float, 4> KeyFrames::NumbersAt(float time) const {
  const Key& from = Before(time);
  if (&from == &keys_.back() || time <= from.time) return from.numbers;
  const Key& to = *(&from + 1);
  const float factor = Bend(to.curve, (time - from.time) / (to.time - from.time));
  std::array<float, 4> numbers;
  for (size_t i = 0; i < numbers.size(); ++i) {
    numbers[i] = Lerp(from.numbers[i], to.numbers[i], factor);
  }
  return numbers;
}

}  // namespace engine
