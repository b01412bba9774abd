/*
 * Estimates the cost of a Lua pattern search by carrying one out and counting steps. Run tries
 * each starting position, and Match follows the pattern from there, calling itself wherever a
 * choice may have to be taken back. Step charges one shared budget, and Stopped unwinds the whole
 * recursion when that is used up or the pattern proves malformed. The groups are recorded because
 * back references depend on them, and each failed branch must restore them.
 */
#include "engine/script/PatternWork.h"

#include <cctype>
#include <cstring>
#include <vector>

namespace engine::script {
namespace {

constexpr size_t kNone = std::string_view::npos;
constexpr int kMostDepth = 200;  // Lua itself refuses more

struct Stopped {};  // enough steps, or a pattern that Lua refuses

// An upper-case class letter means the opposite: %D rejects '7'. A character that names no class
// stands for itself, so "%." fits only a dot.
bool IsOfClass(unsigned char c, unsigned char name) {
  const bool isMember = [&]() -> bool {
    switch (std::tolower(name)) {
      case 'a':
        return std::isalpha(c);
      case 'c':
        return std::iscntrl(c);
      case 'd':
        return std::isdigit(c);
      case 'g':
        return std::isgraph(c);
      case 'l':
        return std::islower(c);
      case 'p':
        return std::ispunct(c);
      case 's':
        return std::isspace(c);
      case 'u':
        return std::isupper(c);
      case 'w':
        return std::isalnum(c);
      case 'x':
        return std::isxdigit(c);
      default:
        return name == c;
    }
  }();
  return std::isalpha(name) && std::isupper(name) && std::strchr("acdglpsuwx", std::tolower(name))
             ? !isMember
             : isMember;
}

class Search {
 public:
  Search(std::string_view text, std::string_view pattern, int64_t most)
      : text_(text), pattern_(pattern), left_(most) {}

  // A start beyond the end of the text costs nothing, while one exactly at the end is still tried,
  // as an empty match can succeed there.
  void Run(size_t from, Until until) {
    const bool isAnchored = until != Until::EachMatch && pattern_.starts_with('^');
    size_t lastEnd = kNone;
    for (size_t at = from; at <= text_.size(); ++at) {
      groups_.clear();
      // The flag doubles as the first item's position: 1 skips the '^', 0 starts with the
      // pattern's first character.
      const size_t end = Match(at, isAnchored, 0);
      if (isAnchored) return;
      // An empty match right where the last one ended does not count. With "a*" on "aab", the
      // match at 0 ends at 2, the empty one at 2 is passed over, and the one at 3 counts.
      if (end == kNone || end == lastEnd) continue;
      if (until == Until::FirstMatch) return;
      lastEnd = end;
      // The loop adds one, so the search goes on exactly at the end of the match.
      if (end > at) at = end - 1;
    }
  }

  int64_t Left() const { return left_; }

 private:
  struct Group {
    size_t begin;
    size_t end;  // none while it is open
    bool isPlace;
  };

  // The count is taken off before the check, so after a stop Left() is negative and the total
  // exceeds the limit by part of one charge.
  void Step(size_t count = 1) {
    left_ -= static_cast<int64_t>(count);
    if (left_ < 0) throw Stopped();
  }

  // Running off the end means an unfinished pattern, such as one that ends in '%' or inside a set.
  char At(size_t item) const {
    if (item >= pattern_.size()) throw Stopped();
    return pattern_[item];
  }

  // The end of the item that stands for one character.
  size_t EndOfItem(size_t item) {
    const char first = At(item++);
    if (first == '%') return At(item), item + 1;
    if (first != '[') return item;
    if (At(item) == '^') ++item;
    // The body runs before the test, so a ']' in first place belongs to the set: "[]]" ends at 3.
    // An escaped one is skipped along with its '%'.
    do {
      if (At(item++) == '%') ++item;
      Step();
    } while (At(item) != ']');
    return item + 1;
  }

  // Here `item` is just behind the '[' and `end` is the place of the closing ']'. In "[^a-c]" the
  // '^' turns isIn to false, so 'b' gives false and 'x' gives true.
  bool IsInSet(char c, size_t item, size_t end) const {
    const bool isIn = pattern_[item] != '^';
    if (!isIn) ++item;
    for (; item < end; ++item) {
      if (pattern_[item] == '%') {
        // A '-' makes a range only with a character of the set on both sides; in "[a-]" it stands
        // for itself.
        if (IsOfClass(c, pattern_[++item])) return isIn;
      } else if (item + 2 < end && pattern_[item + 1] == '-') {
        const auto low = static_cast<unsigned char>(pattern_[item]);
        item += 2;
        if (low <= static_cast<unsigned char>(c) &&
            static_cast<unsigned char>(c) <= static_cast<unsigned char>(pattern_[item]))
          return isIn;
      } else if (pattern_[item] == c) {
        return isIn;
      }
    }
    return !isIn;
  }

  bool Fits(size_t at, size_t item, size_t end) {
    // Charges the length of the item, since a set may be read through to its end for a single
    // character.
    Step(end - item);
    if (at >= text_.size()) return false;
    switch (pattern_[item]) {
      case '.':
        return true;
      case '%':
        return IsOfClass(text_[at], pattern_[item + 1]);
      case '[':
        return IsInSet(text_[at], item + 1, end - 1);
      default:
        return pattern_[item] == text_[at];
    }
  }

  // Returns the position behind the closing character: with "()" on "(a(b)c)" the depth goes 1, 2,
  // 1, 0 and the result is 7.
  size_t MatchBalance(size_t at, size_t item) {
    const char open = At(item), close = At(item + 1);
    if (at >= text_.size() || text_[at] != open) return kNone;
    for (int depth = 1; ++at < text_.size();) {
      Step();
      // Closing is tested first, so when both characters are the same the second one ends the
      // match.
      if (text_[at] == close) {
        if (--depth == 0) return at + 1;
      } else if (text_[at] == open) {
        ++depth;
      }
    }
    return kNone;
  }

  size_t MatchGroupAgain(size_t at, char digit) {
    // For '0' this wraps to a huge index, which the next check refuses along with groups that do
    // not exist or are still open.
    const auto index = static_cast<size_t>(digit - '1');
    if (index >= groups_.size() || groups_[index].end == kNone) throw Stopped();
    if (groups_[index].isPlace) return kNone;
    const std::string_view group =
        text_.substr(groups_[index].begin, groups_[index].end - groups_[index].begin);
    // Comparing a block of text is cheap, so it costs one step per 16 characters.
    Step(group.size() / 16);
    return text_.substr(at).starts_with(group) ? at + group.size() : kNone;
  }

  // Matches the whole rest of the pattern, not just the group, and undoes its change to groups_ if
  // that fails.
  size_t MatchGroup(size_t at, size_t item, int depth) {
    if (pattern_[item] == '(') {
      const bool isPlace = item + 1 < pattern_.size() && pattern_[item + 1] == ')';
      groups_.push_back({at, isPlace ? at : kNone, isPlace});
      const size_t end = Match(at, item + (isPlace ? 2 : 1), depth + 1);
      if (end == kNone) groups_.pop_back();
      return end;
    }
    // A ')' closes the innermost group still open, which need not be the last one: in "((a)b)" the
    // second ')' passes the closed inner group and finds the outer.
    size_t open = groups_.size();
    while (open > 0 && groups_[open - 1].end != kNone) --open;
    if (open == 0) throw Stopped();
    groups_[open - 1].end = at;
    const size_t end = Match(at, item + 1, depth + 1);
    if (end == kNone) groups_[open - 1].end = kNone;
    return end;
  }

  size_t MatchMany(size_t at, size_t item, size_t itemEnd, int depth) {
    const char howMany = pattern_[itemEnd];
    if (howMany == '-') {
      // The shortest comes first: the rest of the pattern is tried before one more character is
      // taken. When none fits, `end` is kNone, and that is returned.
      for (;; ++at) {
        const size_t end = Match(at, itemEnd + 1, depth + 1);
        if (end != kNone || !Fits(at, item, itemEnd)) return end;
      }
    }
    size_t last = at;
    while (Fits(last, item, itemEnd)) ++last;
    // The longest comes first, giving back one character at a time. For '+' the lower limit is one
    // higher, so if nothing fitted the loop does not run at all.
    for (const size_t first = howMany == '+' ? at + 1 : at; last + 1 > first; --last) {
      const size_t end = Match(last, itemEnd + 1, depth + 1);
      if (end != kNone) return end;
      if (last == 0) break;
    }
    return kNone;
  }

  // Where the match of the rest of the pattern ends.
  size_t Match(size_t at, size_t item, int depth) {
    // Groups, repeats and optional items each go one call deeper; plain items are handled by the
    // loop and do not.
    if (depth == kMostDepth) throw Stopped();
    while (item < pattern_.size()) {
      Step();
      const char first = pattern_[item];
      if (first == '(' || first == ')') return MatchGroup(at, item, depth);
      // Only a '$' at the very end is an anchor; elsewhere it falls through and is an ordinary
      // character.
      if (first == '$' && item + 1 == pattern_.size()) return at == text_.size() ? at : kNone;
      if (first == '%') {
        const char kind = At(item + 1);
        if (kind == 'b' || std::isdigit(static_cast<unsigned char>(kind))) {
          at = kind == 'b' ? MatchBalance(at, item + 2) : MatchGroupAgain(at, kind);
          if (at == kNone) return kNone;
          // "%b" takes four characters of the pattern with its two delimiters, a back reference
          // two.
          item += kind == 'b' ? 4 : 2;
          continue;
        }
        if (kind == 'f') {
          if (At(item + 2) != '[') throw Stopped();
          const size_t end = EndOfItem(item + 2);
          Step(2 * (end - item));
          // A frontier takes no text: the character before must be outside the set and the one
          // here inside. Both ends of the text count as '\0', so "%f[%w]" fits at 0 and 2 of "a
          // b".
          const char before = at == 0 ? '\0' : text_[at - 1];
          const char here = at < text_.size() ? text_[at] : '\0';
          if (IsInSet(before, item + 3, end - 1) || !IsInSet(here, item + 3, end - 1)) return kNone;
          item = end;
          continue;
        }
      }
      const size_t end = EndOfItem(item);
      const char howMany = end < pattern_.size() ? pattern_[end] : '\0';
      if (howMany == '*' || howMany == '+' || howMany == '-')
        return MatchMany(at, item, end, depth);
      const bool fits = Fits(at, item, end);
      if (howMany == '?') {
        // Tries with the character first. If the rest then fails, the loop goes on behind the '?'
        // without it.
        if (fits) {
          const size_t matched = Match(at + 1, end + 1, depth + 1);
          if (matched != kNone) return matched;
        }
        item = end + 1;
      } else {
        if (!fits) return kNone;
        ++at;
        item = end;
      }
    }
    return at;
  }

  std::string_view text_;
  std::string_view pattern_;
  int64_t left_;
  std::vector<Group> groups_;
};

}  // namespace

// The result is greater than `most` exactly when the budget ran out. For a malformed pattern it is
// the work done until that showed.
int64_t StepsToMatch(std::string_view text, std::string_view pattern, size_t from, Until until,
                     int64_t most) {
  Search search(text, pattern, most);
  try {
    search.Run(from, until);
  } catch (const Stopped&) {
  }
  return most - search.Left();
}

}  // namespace engine::script
