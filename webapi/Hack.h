#pragma once

#include <string>

namespace Pelquin {

class Hack {
 public:
  static inline bool AllowQtFanButton = false;  // the home screen may offer to invite friends

  // The address as it is opened: scripts may replace it, and "${locale}", "${extra_url}" and
  // "${suffix}" give way to what they are in the player's language.
  static std::string InterpolateURL(std::string url);
};

}  // namespace Pelquin
