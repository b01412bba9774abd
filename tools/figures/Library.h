#pragma once

// The sources of figures as text. A file is a row of blocks: a heading, "piece crown", and indented
// lines below it. All files share their names. content/figures/README.md tells what lines mean.

#include <map>
#include <set>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "Geometry.h"

namespace Figures {

// Its text begins with the file and the line.
struct Mistake : std::runtime_error {
  using std::runtime_error::runtime_error;
};

struct Line {
  std::string file;
  int number = 0;
  std::vector<std::string> words;

  [[noreturn]] void Fail(const std::string& what) const;
};

// Reads a line from left to right. Throws a Mistake where it finds something else than is asked.
class Words {
 public:
  explicit Words(const Line& line, size_t first = 0) : line(line), next_(first) {}

  bool AtEnd() const { return next_ >= line.words.size(); }
  bool AtNumber() const;
  bool Take(std::string_view word);  // only if it comes next
  const std::string& Word();
  float Number();
  int Count(int most);  // a whole number from 1 on
  Vec Triple();
  std::vector<float> Numbers();  // as many as follow
  void End();

  const Line& line;

 private:
  size_t next_;
};

struct Block {
  Line heading;
  std::vector<Line> lines;

  const std::string& Kind() const { return heading.words[0]; }
  const std::string& Name() const { return heading.words[1]; }
};

class Library {
 public:
  void Add(const std::string& file, std::string_view text);
  void AddFolder(const std::string& folder);

  std::vector<const Block*> BlocksOf(const std::string& file) const;
  // Both note the block's file as one that was needed.
  const Block* Find(const std::string& kind, const std::string& name);
  const Block& Get(const std::string& kind, const std::string& name, const Line& asker);
  const std::set<std::string>& NeededFiles() const { return needed_; }

 private:
  std::map<std::pair<std::string, std::string>, Block> blocks_;
  std::set<std::string> needed_;
};

bool IsHexColour(std::string_view word);

}  // namespace Figures
