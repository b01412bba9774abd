#pragma once

#include <exception>
#include <string>

namespace engine {

// What an error says that was caught elsewhere, as streams hand it on.
inline std::string TextOf(const std::exception_ptr& error) {
  try {
    std::rethrow_exception(error);
  } catch (const std::exception& known) {
    return known.what();
  } catch (...) {
    return "unknown error";
  }
}

}  // namespace engine
