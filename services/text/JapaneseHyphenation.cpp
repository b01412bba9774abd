/*
 * Turns a message into a list of characters, each with the tags in force at it, and lays that list
 * out again as lines. Convert runs the steps in order: Parse fills charList, KeepWordsWhole puts
 * line feeds into it where a word would be split, and Build feeds it to Lines, which breaks at the
 * width and writes a tag run only where it changes. The start of a Line is an index into charList,
 * so both must belong to the same run.
 */
#include "services/text/JapaneseHyphenation.h"

#include <algorithm>

#include "foundation/locale/pqLocalization.h"
#include "foundation/text/Text.h"

// The lines so far; takes one character after the other.
class JapaneseHyphenation::Lines {
 public:
  struct Line {
    std::string text;
    size_t start = 0;  // the index of its first character
  };

  explicit Lines(int columns) : columns_(columns) {}

  void Add(const CharData& character, size_t index) {
    if (character.c == U'\n') {
      AddLineFeed(character, index);
    } else if (justBroken_ && kinsokuTop.find(character.c) != std::u32string_view::npos) {
      KeepOffLineStart(character, index);
    } else {
      Place(character, index);
    }
  }

  std::vector<Line> Finish() {
    if (!current_.text.empty()) finished_.push_back(current_);
    return std::move(finished_);
  }

 private:
  void WriteTags(std::string& text, const CharData& character) {
    if (character.color != lastRun_) text += lastRun_ = character.color;
  }
  void Write(std::string& text, const CharData& character) {
    WriteTags(text, character);
    AppendCodePoint(text, character.c);
  }
  void EndLine() {
    finished_.push_back(current_);
    current_.text.clear();
    count_ = 0;
  }

  void AddLineFeed(const CharData& character, size_t index) {
    if (current_.text.empty()) current_.start = index;
    WriteTags(current_.text, character);
    // A feed straight after a break by the width ends nothing, as that line has ended already:
    // with 5 columns, five characters, a feed and a sixth give two lines, with no empty one
    // between.
    if (!justBroken_) EndLine();
    justBroken_ = false;
  }

  // One such character hangs over the edge; a second takes both, and the one before, along.
  void KeepOffLineStart(const CharData& character, size_t index) {
    std::string& last = finished_.back().text;
    // With 5 columns and お at index 4, 。 at 5 is 1 away and hangs; 」 at 6 is 2 away, so お。」 begins
    // the next line and count_ becomes 3.
    if (index - lastPlaced_ < 2) return Write(last, character);
    current_ = {last.substr(lengthBefore_), lastPlaced_};
    last.resize(lengthBefore_);
    Write(current_.text, character);
    count_ = static_cast<int>(index - lastPlaced_) + 1;
    justBroken_ = false;
  }

  void Place(const CharData& character, size_t index) {
    if (current_.text.empty()) current_.start = index;
    lastPlaced_ = index;
    // Taken before Write, so that tags written with this character move along when
    // KeepOffLineStart cuts here.
    lengthBefore_ = current_.text.size();
    Write(current_.text, character);
    justBroken_ = ++count_ >= columns_;
    if (justBroken_) EndLine();
  }

  int columns_;
  std::vector<Line> finished_;
  Line current_;
  int count_ = 0;
  bool justBroken_ = false;  // by the width, not by a line feed
  std::string lastRun_;
  size_t lastPlaced_ = 0;
  size_t lengthBefore_ = 0;  // of its line, without that character
};

std::string JapaneseHyphenation::Convert(std::string_view message, int columns, int rows) {
  if (pqLocalization::SkipHyphenation()) return pqMinimalProc(message);
  if (!Parse(message)) return std::string(message);
  KeepWordsWhole(static_cast<size_t>(columns));
  return Build(columns, rows);
}

bool JapaneseHyphenation::Parse(std::string_view text) {
  charList.clear();
  const std::string whole = pqMinimalProc(text);
  std::string run;
  for (std::string_view rest = whole; !rest.empty();) {
    if (rest.front() != '[') {
      AddChar(TakeCodePoint(rest), run);
    } else if (!ParseTag(rest, run)) {
      return false;
    }
  }
  return true;
}

bool JapaneseHyphenation::ParseTag(std::string_view& text, std::string& run) {
  // Tags side by side make one run, which replaces the former one instead of adding to it.
  run.clear();
  while (text.starts_with('[')) {
    const size_t close = text.find(']');
    if (close == std::string_view::npos) return false;
    run += text.substr(0, close + 1);
    text.remove_prefix(close + 1);
  }
  return true;
}

// Ends a line before the word that would be broken in two, unless that leaves half of it empty.
void JapaneseHyphenation::KeepWordsWhole(size_t columns) {
  size_t line = 0, word = 0;  // where they begin
  for (size_t at = 0; at < charList.size(); ++at) {
    const char32_t c = charList[at].c;
    if (c == U'\n') {
      line = word = at + 1;
      continue;
    }
    const char32_t before = at > line ? charList[at - 1].c : U'\n';
    if (engine::TextLayout::MayBreakBetween(before, c) &&
        engine::TextLayout::BeginsPhrase(before, c)) {
      word = at;
    }
    const bool hangs = at - line == columns && kinsokuTop.find(c) != kinsokuTop.npos;
    if (at - line < columns || hangs) continue;
    // The character at `at` has no room here. With 10 columns and a word that begins 7 characters
    // into the line, 7 > 5 puts a feed before it; at 4, the line is left to break at the width.
    if (word < at && word - line > columns / 2) {
      const auto place = charList.begin() + static_cast<ptrdiff_t>(word);
      // The feed carries the tags of the character before it, so that those of the word are
      // written on the new line.
      charList.insert(place, {U'\n', charList[word - 1].color});
      line = ++word;
      ++at;
    } else {
      line = word = at;
    }
  }
}

std::string JapaneseHyphenation::Build(int columns, int rows) const {
  Lines builder(columns);
  for (size_t i = 0; i < charList.size(); ++i) builder.Add(charList[i], i);
  std::vector<Lines::Line> lines = builder.Finish();

  if (rows >= 2) {
    // Padding comes first, so that there are enough lines to count back from the end: with 3 rows,
    // 2 lines gain an empty one and 5 lose their first two.
    lines.resize(std::max(lines.size(), static_cast<size_t>(rows)));
    lines.erase(lines.begin(), lines.end() - rows);
    Lines::Line& first = lines.front();
    // The tags in force here may have been written in a line that was dropped, so they are put
    // back. An empty line is passed over, as its start need not be an index of charList.
    if (!first.text.empty() && !first.text.starts_with('[')) {
      first.text.insert(0, charList[first.start].color);
    }
  }
  std::string text;
  for (const Lines::Line& line : lines) text += (&line == &lines.front() ? "" : "\n") + line.text;
  return text;
}

void JapaneseHyphenation::AddChar(char32_t c, const std::string& run) {
  charList.push_back({c, run});
}

void JapaneseHyphenation::AddStrng(std::string_view text, const std::string& run) {
  while (!text.empty()) AddChar(TakeCodePoint(text), run);
}

std::string JapaneseHyphenation::pqMinimalProc(std::string_view text) {
  std::string result(text);
  ReplaceAll(result, "\\n", "\n");
  return result;
}
