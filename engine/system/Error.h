#pragma once

#include <stdexcept>

namespace engine {

// The base of every error that the game raises itself. Messages are fixed texts, fit for a log.
class Error : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

}  // namespace engine
