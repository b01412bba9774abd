#pragma once

namespace RogueLib::Random {

class Utility {
 public:
  static int NewSeed();  // from the clock; may be negative
};

}  // namespace RogueLib::Random
