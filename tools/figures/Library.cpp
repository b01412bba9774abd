/*
 * Splits the text of figures into lines of words and groups them into blocks under their headings,
 * keyed by kind and name across all files. Words then walks along one line for whoever interprets
 * it, and a mismatch ends in Line::Fail, which throws. Find and Get hand out blocks that stay in
 * the map and record their files, so NeededFiles grows only by lookups that succeed.
 */
#include "Library.h"

#include <filesystem>
#include <fstream>
#include <sstream>

namespace Figures {

namespace {

constexpr std::string_view kBlockKinds[] = {"piece",    "palette", "pose",  "frames", "monster",
                                            "armament", "atlas",   "chips", "tiles"};

}  // namespace

bool IsHexColour(std::string_view word) {
  return word.size() == 6 && word.find_first_not_of("0123456789ABCDEF") == word.npos;
}

void Line::Fail(const std::string& what) const {
  throw Mistake(file + ":" + std::to_string(number) + ": " + what);
}

bool Words::AtNumber() const {
  if (AtEnd()) return false;
  const std::string& word = line.words[next_];
  char* end = nullptr;
  const float number = std::strtof(word.c_str(), &end);
  // The whole word must be used up, so "3px" is no number. Six-digit colours are kept out, or
  // "001020" would pass for the number 1020.
  return *end == 0 && std::abs(number) < 1e5f && !IsHexColour(word);
}

bool Words::Take(std::string_view word) {
  if (AtEnd() || line.words[next_] != word) return false;
  ++next_;
  return true;
}

const std::string& Words::Word() {
  if (AtEnd()) line.Fail("something is missing at the end of this line");
  return line.words[next_++];
}

float Words::Number() {
  // At the end of the line, Word() throws its own message before this one is put together.
  if (!AtNumber()) line.Fail("a number must stand in the place of \"" + Word() + "\"");
  return std::stof(Word());
}

int Words::Count(int most) {
  const float number = Number();
  if (number < 1 || number > most || number != std::floor(number)) {
    // Number() has already stepped past the word, hence the index one back.
    line.Fail("a whole number from 1 to " + std::to_string(most) + " must stand in the place of " +
              line.words[next_ - 1]);
  }
  return static_cast<int>(number);
}

// Braces fix the order of the calls from left to right, so the words become x, y, z.
Vec Words::Triple() { return Vec{Number(), Number(), Number()}; }

std::vector<float> Words::Numbers() {
  std::vector<float> numbers;
  while (AtNumber()) numbers.push_back(Number());
  return numbers;
}

void Words::End() {
  if (!AtEnd()) line.Fail("\"" + Word() + "\" means nothing here");
}

void Library::Add(const std::string& file, std::string_view text) {
  std::istringstream lines{std::string(text)};
  Block* block = nullptr;
  int number = 0;
  for (std::string written; std::getline(lines, written);) {
    Line line{file, ++number, {}};
    std::istringstream words(written.substr(0, written.find('#')));
    for (std::string word; words >> word;) line.words.push_back(word);
    if (line.words.empty()) continue;
    // Empty lines are skipped by now, so there is a first character.
    if (written[0] == ' ') {
      if (!block) line.Fail("a heading must come first");
      block->lines.push_back(line);
      continue;
    }
    if (line.words.size() < 2 || !std::ranges::count(kBlockKinds, line.words[0])) {
      line.Fail("this is no heading; other lines are indented");
    }
    // A name that exists keeps its old block, so the message below can tell that block's file. Map
    // entries don't move, so `block` stays valid while others are added.
    const auto [place, isNew] =
        blocks_.try_emplace({line.words[0], line.words[1]}, Block{line, {}});
    block = &place->second;
    if (!isNew) line.Fail(block->Name() + " is there already, in " + block->heading.file);
  }
}

void Library::AddFolder(const std::string& folder) {
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    const std::filesystem::path& path = entry.path();
    if (path.extension() != ".model" && path.extension() != ".pieces") continue;
    std::ostringstream text;
    text << std::ifstream(path).rdbuf();
    Add(path.generic_string(), text.str());
  }
}

std::vector<const Block*> Library::BlocksOf(const std::string& file) const {
  std::vector<const Block*> found;
  for (const auto& [key, block] : blocks_) {
    if (block.heading.file == file) found.push_back(&block);
  }
  // The map is ordered by kind and name; this brings back the order of the file.
  std::ranges::sort(found, {}, [](const Block* block) { return block->heading.number; });
  return found;
}

const Block* Library::Find(const std::string& kind, const std::string& name) {
  const auto found = blocks_.find({kind, name});
  if (found == blocks_.end()) return nullptr;
  needed_.insert(found->second.heading.file);
  return &found->second;
}

const Block& Library::Get(const std::string& kind, const std::string& name, const Line& asker) {
  const Block* block = Find(kind, name);
  if (!block) asker.Fail("there is no " + kind + " " + name);
  return *block;
}

}  // namespace Figures
