#pragma once

// A figure as shapes in space, put together from the pieces that its text uses.

#include <map>
#include <string>
#include <vector>

#include "Library.h"
#include "Shape.h"

namespace Figures {

using Colours = std::map<std::string, Vec>;

class Model {
 public:
  explicit Model(Library& library) : library_(&library) {}

  // Adds what the lines of a block describe: in the model's own space, or on one of its marks.
  void Add(const Block& block, const std::string& mark = "");
  // Adds a piece as the words after "use" say.
  void Use(Words& words);
  // Takes the rest of a line as NAME=COLOUR, for all that is added later.
  void SetColours(Words& words);

  std::vector<Shape> shapes;
  std::map<std::string, Vec> pivots;  // by part; of a pair, the left one's
  std::string gait;

 private:
  // What the lines of a piece take over from the line that uses it.
  struct Setting {
    Transform place;
    std::string part = "body";
    int side = 0;
    Colours colours;
    std::vector<std::string> when, unless;
    int depth = 0;
    int firstLump = 0;  // of the piece
  };
  struct Placement;

  void AddLines(const Block& block, Setting setting);
  void AddShapes(std::vector<Shape> joints, Words& words, const Setting& setting);
  void JoinLumps(Shape& shape, const Line& line, const Setting& setting);
  void UsePiece(Words& words, Setting setting);
  void SetPart(Words& words, Setting& setting);
  void SetMark(Words& words, Setting setting);
  void MoveToMark(const std::string& name, const Line& line, Setting& setting) const;
  void SetColour(const std::string& assignment, const Line& line, Colours& colours);
  Vec Colour(std::string word, const Line& line, const Colours& colours);

  Library* library_;
  Setting top_;
  std::map<std::string, Setting> marks_;
  int lumps_ = 0;
  int firstLumpOfLine_ = 0;  // of the last line that began new ones
};

}  // namespace Figures
