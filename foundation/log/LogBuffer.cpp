/*
 * Stores message lines in a ring: add writes at `position` and moves it on, and getViewLog walks
 * from an older slot up to it.
 */
#include "foundation/log/LogBuffer.h"

#include <algorithm>

#include "foundation/ports/ScriptHooks.h"

namespace MarloxLib {

void LogBuffer::reset(int size) {
  buffer.assign(std::max(size, 0), {});
  position = 0;
  isLoopFlag = false;
  isUpdatedFlag = false;
}

void LogBuffer::add(std::string_view text, bool newline) {
  // Without slots there is nothing to index, and the script hook is not called.
  if (buffer.empty()) return;
  const engine::Value patched =
      Port<ScriptHooks>::Get().ExecuteSafe("Hooks.MessagePatch", {std::string(text)});
  const auto* other = std::get_if<std::string>(&patched.content);
  // An empty answer from the hook keeps the original text.
  buffer[position] = other && !other->empty() ? *other : text;
  if (++position == length()) {
    position = 0;
    isLoopFlag = true;
  }
  isUpdatedFlag = true;
  if (!newline) isNewLineFlag = true;
}

void LogBuffer::addNewLine() {
  if (!isNewLineFlag) return;
  add("", true);
  isNewLineFlag = false;
}

std::string LogBuffer::getViewLog(int count, bool ignoreBlankLine) {
  int start = position - std::clamp(count, 0, length());
  // With five slots, position 2 and count 3, the start is -1 and becomes 4, so slots 4, 0 and 1
  // are read. Before the first wrap, slots behind 0 are unwritten, so it starts at 0.
  if (start < 0) start = isLoopFlag ? start + length() : 0;
  std::string view;
  for (int i = start; i != position; i = (i + 1) % length()) {
    if (buffer[i].empty() && !ignoreBlankLine) {
      view.clear();
    } else {
      view += buffer[i] + '\n';
    }
  }
  isUpdatedFlag = false;
  return view;
}

}  // namespace MarloxLib
