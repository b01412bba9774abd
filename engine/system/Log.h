#pragma once

// The log of the whole program. Lines may carry rich-text tags; they can come from any thread, and
// listeners get them on the main thread, at the next frame or when Log::Deliver() is called.

#include <exception>
#include <functional>
#include <string>
#include <string_view>

namespace engine {

enum class LogKind { Normal, Warning, Error, Exception };

class Log {
 public:
  using Listener = std::function<void(std::string_view text, std::string_view stack, LogKind kind)>;

  static void Write(std::string_view text, LogKind kind = LogKind::Normal,
                    std::string_view stack = {});
  static void Warning(std::string_view text) { Write(text, LogKind::Warning); }
  static void Error(std::string_view text) { Write(text, LogKind::Error); }

  // Logs the exception that is being handled. `where` names the callback that it ended; listeners
  // get it as the stack.
  static void Exception(std::string_view where);

  // Returns a number for RemoveListener. A listener gets the lines written after this call.
  static int AddListener(Listener listener);
  static void RemoveListener(int number);
  static void Deliver();
};

}  // namespace engine
