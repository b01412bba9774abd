#pragma once

// Proves that two runs went the same way: the first run sets one line per step, the second is
// checked against them. Every difference is reported, not only the first.

#include <string>

namespace Marlox::Qs {

class DuplicationChecker {
 public:
  enum class MODE { SET = 0, CHECK = 1 };

  static MODE Mode();
  static void SetMode(MODE mode);  // starts again at the first line; the lines stay
  static void Reset();             // forgets the lines
  static void Set(const std::string& data);
  static void Dump();
};

}  // namespace Marlox::Qs
