#pragma once

// The last message lines of a scene, behind its message windows. Empty lines separate blocks. Every
// line passes the script hook "Hooks.MessagePatch", which may put another text in its place.

#include <string>
#include <string_view>
#include <vector>

namespace MarloxLib {

class LogBuffer {
 public:
  void reset(int size);  // forgets all lines and holds `size` of them from now on
  void Clear() { reset(length()); }

  void add(std::string_view text, bool newline = false);
  void addNewLine();  // ends the block, unless nothing was added since the last one ended

  // The newest `count` lines, each with a line feed; only those after the last separator among them
  // unless `ignoreBlankLine` is set. Marks the buffer as seen.
  std::string getViewLog(int count, bool ignoreBlankLine = false);
  bool isCheckUpdated() const { return isUpdatedFlag; }  // since the last view

 private:
  int length() const { return int(buffer.size()); }

  std::vector<std::string> buffer;  // a ring
  int position = 0;                 // of the next line
  bool isLoopFlag = false;
  bool isUpdatedFlag = false;
  bool isNewLineFlag = false;
};

}  // namespace MarloxLib
