#pragma once

// Breaks a message into lines of so many characters, between words where it can. Closing brackets,
// small kana and punctuation never begin a line, and tags such as "[431C00]" stay with their
// characters. English is left to the label.
//
//   label->SetText(JapaneseHyphenation().Convert(message, 20, 3));

#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/TextLayout.h"

class JapaneseHyphenation {
 public:
  // With two or more `rows` the result has exactly that many lines, the last ones. A message with
  // an unclosed "[" comes back unchanged.
  std::string Convert(std::string_view message, int columns, int rows);

  bool Parse(std::string_view text);
  std::string Build(int columns, int rows) const;
  void AddChar(char32_t c, const std::string& run);
  void AddStrng(std::string_view text, const std::string& run);
  static std::string pqMinimalProc(std::string_view text);  // "\n" becomes a line feed

  static constexpr std::u32string_view kinsokuTop = engine::TextLayout::kNeverFirst;

 private:
  struct CharData {
    char32_t c;
    std::string color;  // the tags in force
  };
  class Lines;

  void KeepWordsWhole(size_t columns);
  static bool ParseTag(std::string_view& text, std::string& run);

  std::vector<CharData> charList;
};
