/*
 * Turns indented text into a tree of lines and gathers problems with their places. ReadOutline
 * goes through the text once with a stack of the lines that are still open, and hangs each new
 * line below the innermost one. The lines are views and copy nothing. A single number holds both
 * file and line, so lines from several files can be mixed in one tree.
 */
#include "engine/layout/Outline.h"

#include <algorithm>

namespace engine {
namespace {

constexpr size_t kDeepest = 100;
constexpr int kMostTold = 200;
constexpr int kLinesOfAFile = 1 << 20;

std::string_view Trim(std::string_view text) {
  size_t first = text.find_first_not_of(" \r");
  if (first == text.npos) return {};
  return text.substr(first, text.find_last_not_of(" \r") - first + 1);
}

// Where the value begins, or npos.
size_t Colon(std::string_view text) {
  for (size_t at = text.find(':'); at != text.npos; at = text.find(':', at + 1)) {
    // A colon inside a word does not count: "12:30" has no key.
    if (at + 1 == text.size() || text[at + 1] == ' ') return at;
  }
  return text.npos;
}

}  // namespace

std::string_view OutlineLine::Key() const {
  size_t colon = Colon(text);
  return colon == text.npos ? std::string_view() : text.substr(0, colon);
}

std::string_view OutlineLine::Value() const {
  size_t colon = Colon(text);
  return colon == text.npos ? text : Trim(text.substr(colon + 1));
}

std::string_view OutlineLine::After(std::string_view word) const {
  // The word must end there: "objects A" does not begin with "object", and "object" alone gives
  // the null pointer too.
  if (!text.starts_with(word) || text.size() <= word.size() || text[word.size()] != ' ') return {};
  return Trim(text.substr(word.size()));
}

std::string Quoted(std::string_view text) { return "\"" + std::string(text) + "\""; }

int TextProblems::AddFile(std::string_view file) {
  files_.emplace_back(file);
  return static_cast<int>(files_.size() - 1) * kLinesOfAFile;
}

int TextProblems::FileOf(int line) { return line / kLinesOfAFile; }

void TextProblems::Add(int line, std::string_view problem) {
  // At the 201st problem the text still holds just the first 200, so its length is where
  // ThrowIfAny cuts. With 203 it adds "and 3 more".
  if (count_++ == kMostTold) toldLength_ = text_.size();
  if (!text_.empty()) text_ += '\n';
  const size_t file = std::min(static_cast<size_t>(FileOf(line)), files_.size() - 1);
  text_ += files_[file] + ":" + std::to_string(line % kLinesOfAFile) + ": " + std::string(problem);
}

void TextProblems::ThrowIfAny() const {
  if (count_ == 0) return;
  if (count_ <= kMostTold) throw TextError(text_);
  throw TextError(text_.substr(0, toldLength_) + "\nand " + std::to_string(count_ - kMostTold) +
                  " more");
}

OutlineLine ReadOutline(std::string_view text, TextProblems& problems) {
  struct Level {
    OutlineLine* line;
    size_t indentation;
    size_t below = std::string_view::npos;  // how far its own lines are indented
  };
  OutlineLine top;
  std::vector<Level> open{{&top, 0}};
  // A UTF-8 byte order mark would otherwise become part of the first line.
  if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
  for (int number = 1; !text.empty(); ++number) {
    std::string_view line = text.substr(0, text.find('\n'));
    // The last line may lack its line break, hence the minimum.
    text.remove_prefix(std::min(line.size() + 1, text.size()));
    std::string_view content = Trim(line);
    if (content.empty() || content[0] == '#') continue;
    if (content[0] == '\t') {
      problems.Add(number, "indented by a tab; use blanks");
      continue;
    }
    const size_t indentation = line.find_first_not_of(' ');
    // Closes all lines of the same level too: adding to their list moves them.
    while (open.size() > 1 && open.back().indentation >= indentation) open.pop_back();
    Level& owner = open.back();
    // The first line below an owner sets the indentation for the others. After one at 4 below an
    // owner at 0, one at 3 closes it, finds 4 expected and is refused.
    if (owner.below == text.npos) owner.below = indentation;
    if (owner.below != indentation) {
      problems.Add(number, "indented unlike the lines above");
      continue;
    }
    // The top counts as a level, so lines can be nested 100 deep. This bounds the recursion of
    // those who walk the tree.
    if (open.size() > kDeepest) {
      problems.Add(number, "indented too deeply");
      continue;
    }
    owner.line->below.push_back({number, content, {}});
    open.push_back({&owner.line->below.back(), indentation});
  }
  return top;
}

std::string_view TakeWord(std::string_view& text) {
  text = Trim(text);
  std::string_view word = text.substr(0, text.find(' '));
  text = Trim(text.substr(word.size()));
  return word;
}

}  // namespace engine
