#pragma once

// The message box, called by the code of its text. Its title is the text of the same code with
// "_TITLE" behind it, or that of another one.
//
//   MessageBox::Tell("System:ARM_SOLD");
//   MessageBox::Tell({"System:EXTENT_ARMBOX", {before, now}});
//   MessageBox::Ask({"System:USE_ITEM", {name}, "System:CONFIRM"}, this, [this] { Use(); });
//
// With an owner, nothing is called once the owner is gone. CommonDialog has other buttons.

#include <functional>
#include <string>
#include <string_view>

#include "engine/object/Ref.h"
#include "masterdata/formats/StringManager.h"

class MessageBox {
 public:
  struct Text {
    Text() = default;
    Text(const char* code, StringManager::ArgumentList arguments = {},
         std::string_view titleCode = {})
        : Text(std::string(code), arguments, titleCode) {}
    Text(const std::string& code, StringManager::ArgumentList arguments = {},
         std::string_view titleCode = {});

    std::string title, message;
  };
  static Text Ready(const std::string& title, const std::string& message);  // no codes

  using Owner = engine::Ref<engine::Object>;
  using Action = std::function<void()>;

  static void Tell(const Text& text, Action closed = {});
  static void Tell(const Text& text, Owner owner, Action closed);
  static void TellError(const std::string& code) { Tell({code, {}, "System:ERROR"}); }

  // "No" and the back key do nothing.
  static void Ask(const Text& text, Action yes);
  static void Ask(const Text& text, Owner owner, Action yes);
  static void Choose(const Text& text, std::function<void(bool isYes)> answered);
};
