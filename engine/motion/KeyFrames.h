#pragma once

// Values at certain times, as clips and figures have them: each line is a time, a value, and for
// values that run from one to the next, how they come here.
//
//   0   0 0
//   0.5 0 80 EaseOut

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <string_view>
#include <vector>

#include "engine/layout/FieldText.h"
#include "engine/motion/Curve.h"

namespace engine {

class KeyFrames {
 public:
  struct Key {
    float time = 0;
    Curve curve = Curve::Linear;
    std::array<float, 4> numbers{};  // of values that run
    Value value;                     // of values that jump
  };

  // `read` sets what the key has at its time. What is wrong becomes a problem.
  static KeyFrames Read(const OutlineLine& track, bool runs, const FieldText& fields,
                        TextProblems& problems,
                        const std::function<void(std::string_view text, Key& key)>& read);
  static float ReadTime(std::string_view& text, const FieldText& fields);

  std::array<float, 4> NumbersAt(float time) const;
  const Value& ValueAt(float time) const { return Before(time).value; }
  float End() const { return keys_.empty() ? 0 : keys_.back().time; }

 private:
  const Key& Before(float time) const;
  std::vector<Key> keys_;
};

// Those of the marks, which have a `time` and stand in its order, that are passed on the way from
// one time to another, in the order of passing. A round above 0 is the length after which all of it
// begins again: a long frame may lead through several.
template <class Mark>
std::vector<Mark> PassedMarks(const std::vector<Mark>& marks, float from, float to, bool withStart,
                              float round) {
  std::vector<Mark> passed;
  if (marks.empty()) return passed;
  constexpr float kMostRounds = 100;  // in one step, however short a round is
  const int last = round > 0 ? static_cast<int>(std::fmin(
                                   std::fmax(std::floor(to / round), -kMostRounds), kMostRounds))
                             : 0;
  for (int i = std::min(0, last); i <= std::max(0, last); ++i) {
    for (const Mark& mark : marks) {
      const float time = static_cast<float>(i) * round + mark.time;
      const bool isPassed = time == from ? withStart
                            : to >= from ? time > from && time <= to
                                         : time < from && time >= to;
      if (isPassed) passed.push_back(mark);
    }
  }
  if (to < from) std::reverse(passed.begin(), passed.end());
  return passed;
}

}  // namespace engine
