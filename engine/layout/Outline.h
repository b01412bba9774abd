#pragma once

// Indented text, the form of all files that people write by hand for the engine: layouts, clips and
// sprite animations. What is indented below a line belongs to it.
//
//   # a comment; empty lines do not count either
//   object Panel(Title)
//     position: 0 80
//     Label
//       text: Touch to start

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/system/Error.h"

namespace engine {

// What is wrong in a text, with file and line: "Scenes/01_Title:12: unknown class UILabl".
class TextError : public Error {
 public:
  using Error::Error;
};

struct OutlineLine {
  int number = 0;
  std::string_view text;  // without indentation; a part of the text that was read
  std::vector<OutlineLine> below;

  // Of "key: value". A line without a colon has an empty key, and is all value.
  std::string_view Key() const;
  std::string_view Value() const;
  // The rest of a line that begins with this word, else a null pointer: "object Panel" gives
  // "Panel".
  std::string_view After(std::string_view word) const;
};

// Gathers what is wrong in a file, so that its author sees it all at once.
class TextProblems {
 public:
  explicit TextProblems(std::string_view file) : files_{std::string(file)} {}

  // Lines that come from another file have the number that this returns added to their own.
  int AddFile(std::string_view file);
  static int FileOf(int line);  // 0 for the first one

  void Add(int line, std::string_view problem);
  bool Any() const { return count_ > 0; }
  const std::string& All() const { return text_; }  // one line for each
  void ThrowIfAny() const;                          // a TextError with the first 200
  // Runs a part of the reading; its error becomes a problem of that line.
  template <class Step>
  void Try(int line, Step step) {
    try {
      step();
    } catch (const std::exception& error) {
      Add(line, error.what());
    }
  }

 private:
  std::vector<std::string> files_;
  std::string text_;
  size_t toldLength_ = 0;  // of what an error tells when there are more
  int count_ = 0;
};

// The top line has number 0 and all lines of the first level below it. `text` must outlive it.
OutlineLine ReadOutline(std::string_view text, TextProblems& problems);

std::string Quoted(std::string_view text);  // for messages

// Takes the first word off a text; empty at its end.
std::string_view TakeWord(std::string_view& text);

}  // namespace engine
