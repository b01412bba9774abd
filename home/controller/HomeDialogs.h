#pragma once

// The two forms of the message box that the home screens use all the time. Texts are given ready.

#include <functional>
#include <string>

class HomeDialogs {
 public:
  static void Tell(const std::string& title, const std::string& message,
                   std::function<void()> closed = {});
  static void Ask(const std::string& title, const std::string& message, std::function<void()> yes);
};
