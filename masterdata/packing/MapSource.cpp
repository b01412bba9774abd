/*
 * Builds the cells and the room row of one map from its text. ReadMap cuts the text at the map
 * mark; Head reads the lines above it into a legend, the lists of edge pieces and the room's own
 * values, and only then can ReadPicture copy a legend cell for each character drawn. FitEdges runs
 * last, as the shape of an edge depends on cells on all sides of it. Faulty lines are noted in the
 * TextProblems with their numbers, and reading goes on to the next line.
 */
#include "masterdata/packing/MapSource.h"

#include <algorithm>
#include <map>
#include <set>

#include "foundation/json/Json.h"
#include "foundation/json/JsonReader.h"
#include "foundation/text/Text.h"
#include "masterdata/packing/MapChipTableData.h"
#include "masterdata/packing/TableSource.h"

namespace Packing {
namespace {

using engine::OutlineLine;
using engine::TextProblems;
using Cell = TmxData::MapChipData;

// The line break in front lets the mark match only at the start of a line. It belongs to the mark,
// so the head ends without it, and ReadMap counts lines accordingly.
constexpr std::string_view kPicture = "\nmap:";  // after it the map is drawn

// Ties the word used in a legend to the member it sets, so that a new member needs only a new
// entry.
struct NumberOfCell {
  std::string_view name;
  int32_t Cell::*number;
};
// Apart from kNumbers because Set also notes the line of each chip named here.
constexpr NumberOfCell kChips[] = {{"base", &Cell::mapchipBase},
                                   {"back", &Cell::mapchipBack},
                                   {"backfront", &Cell::mapchipBackFront},
                                   {"front", &Cell::mapchipFront}};
constexpr NumberOfCell kNumbers[] = {{"roomId", &Cell::roomId},
                                     {"enemyType", &Cell::enemyType},
                                     {"itemType", &Cell::itemType},
                                     {"trapType", &Cell::trapType}};

// These members are bytes, so Set lets them go up to 255 only.
constexpr struct {
  std::string_view name;
  uint8_t Cell::*number;
} kBytes[] = {{"startgoal", &Cell::startgoal},
              {"floortype", &Cell::floortype},
              {"attribute", &Cell::attribute},
              {"control", &Cell::control},
              {"specialtype", &Cell::specialtype}};

// Both ends are allowed: with 255 as the largest, 0 and 255 pass, while -1, 256 and words throw.
int ParseNumber(std::string_view text, int largest) {
  const std::optional<int32_t> number = ToInt32(text);
  if (!number || *number < 0 || *number > largest) {
    throw engine::Error("a number from 0 to " + std::to_string(largest) + " is needed, not '" +
                        std::string(text) + "'");
  }
  return *number;
}

class Legend {
 public:
  // Indexing makes a default cell, so a blank can be drawn without a legend line.
  Legend() { cells_[U' ']; }

  // Lines are read from top to bottom, and each cell is stored before the next line is read;
  // "like" can therefore copy only from characters above it. A character given again replaces its
  // former cell, which is how a map changes a legend it took over.
  void Read(const OutlineLine& legend, TextProblems& problems) {
    for (const OutlineLine& line : legend.below) {
      // Code points are counted, not bytes, so a character beyond ASCII is one key too.
      const std::u32string key = CodePoints(line.Key());
      if (key.size() != 1) {
        problems.Add(line.number, "a legend line begins with one character and a colon");
        continue;
      }
      Cell cell;
      ReadShort(line, cell, problems);
      for (const OutlineLine& below : line.below) {
        problems.Try(below.number, [&] { SetText(cell, below); });
      }
      cells_[key[0]] = cell;
    }
  }

  // Null for an unknown character. The pointer stays valid while others are added, but the cell
  // behind it changes if its character is read again.
  const Cell* Find(char32_t character) const {
    const auto found = cells_.find(character);
    return found == cells_.end() ? nullptr : &found->second;
  }

  std::vector<std::pair<int, int32_t>> chips;  // by the lines that name them

 private:
  // "like ., base 3, floortype 1"
  void ReadShort(const OutlineLine& line, Cell& cell, TextProblems& problems) {
    std::string_view rest = line.Value();
    // Only a "#" behind a blank starts a comment; without one, find gives npos and the whole value
    // stays.
    rest = Trim(rest.substr(0, rest.find(" #")));  // a comment may follow
    while (!rest.empty()) {
      // The blank belongs to the separator, so a comma can itself be copied: "like ,, base 3"
      // splits into "like ," and "base 3".
      std::string_view part = rest.substr(0, rest.find(", "));
      // Takes off the part and its ", ": 6 + 2 characters of "like ., base 3". The last part has
      // no separator, and min stops at the end.
      rest.remove_prefix(std::min(part.size() + 2, rest.size()));
      problems.Try(line.number, [&] { Set(cell, part, line.number); });
    }
  }

  // Sets one member from a name and a value. Whatever is left in the part after two words means
  // that a comma was forgotten, as in "base 3 front 4".
  void Set(Cell& cell, std::string_view part, int line) {
    const std::string_view name = engine::TakeWord(part);
    const std::string_view value = engine::TakeWord(part);
    if (!part.empty()) throw engine::Error("commas stand between the members of a cell");
    if (name == "like") {
      const std::u32string other = CodePoints(value);
      if (other.size() != 1 || !Find(other[0])) {
        throw engine::Error("the legend does not know '" + std::string(value) + "' yet");
      }
      // Replaces the whole cell, commands included, so members named earlier on the line are lost:
      // "like" has to come first. The copied chips are not noted again for this line.
      cell = *Find(other[0]);
      return;
    }
    for (const auto& member : kChips) {
      if (member.name != name) continue;
      cell.*member.number = ParseNumber(value, 65535);
      chips.emplace_back(line, cell.*member.number);
      return;
    }
    for (const auto& member : kNumbers) {
      if (member.name == name) return void(cell.*member.number = ParseNumber(value, 65535));
    }
    for (const auto& member : kBytes) {
      if (member.name != name) continue;
      // The cast loses nothing, as ParseNumber has refused what is above 255.
      cell.*member.number = static_cast<uint8_t>(ParseNumber(value, 255));
      return;
    }
    throw engine::Error("cells have no " + std::string(name));
  }

  // Joins the value with the lines below it, without a separator, so long JSON can be spread over
  // lines. Only text that begins like an object or a list is checked as JSON. It runs after
  // ReadShort and so replaces a command that "like" copied.
  static void SetText(Cell& cell, const OutlineLine& line) {
    std::string text(line.Value());
    for (const OutlineLine& below : line.below) text += below.text;
    if (text.starts_with('{') || text.starts_with('[')) CheckJson(text);
    if (line.Key() == "eventCommand") {
      cell.eventCommand = text;
    } else if (line.Key() == "damageCommand") {
      cell.damageCommand = text;
    } else {
      throw engine::Error("below a character stand only eventCommand and damageCommand");
    }
  }

  std::map<char32_t, Cell> cells_;
};

// Each side is one bit: "north east" gives 1 | 4 = 5. Order and repeats make no difference, and no
// words give 0.
int ParseDoors(std::string_view text) {
  constexpr std::pair<std::string_view, int> kSides[] = {
      {"north", 1}, {"south", 2}, {"east", 4}, {"west", 8}};
  int doors = 0;
  for (std::string_view word = engine::TakeWord(text); !word.empty();
       word = engine::TakeWord(text)) {
    const auto side = std::ranges::find(kSides, word, &std::pair<std::string_view, int>::first);
    if (side == std::end(kSides)) throw engine::Error("no side: " + std::string(word));
    doors |= side->second;
  }
  return doors;
}

// The lines of the picture, which are no outline: blanks and "#" count in them.
void ReadPicture(std::string_view picture, int line, const Legend& legend, TmxData& map,
                 TextProblems& problems) {
  std::set<char32_t> unknown;  // each is told once
  for (; !picture.empty(); ++line) {
    std::string_view row = picture.substr(0, picture.find('\n'));
    // Takes the line break along with the row; min covers a last row that has none.
    picture.remove_prefix(std::min(row.size() + 1, picture.size()));
    if (row.ends_with('\r')) row.remove_suffix(1);
    // Empty lines at the end are not part of the map. An empty line with more rows below it counts
    // as a row without cells.
    if (row.empty() && picture.find_first_not_of("\r\n") == picture.npos) break;
    int width = 0;
    for (; !row.empty(); ++width) {
      const char32_t character = TakeCodePoint(row);
      const Cell* cell = legend.Find(character);
      if (!cell && unknown.insert(character).second) {
        problems.Add(line, "the legend does not know '" + Utf8({&character, 1}) + "'");
      }
      // An unknown character still takes up an empty cell, so the cells after it keep their
      // columns and the width is not reported as well.
      map.mapChipDataList.push_back(cell ? *cell : Cell());
    }
    // The first row sets the width that the others are measured by.
    if (map.height++ == 0) map.width = width;
    if (width != map.width)
      problems.Add(line, "this row of the map is longer or shorter than others");
  }
  if (map.width > 255 || map.height > 255) problems.Add(line, "a map has at most 255 x 255 cells");
}

bool IsWater(const Cell& cell) { return cell.floortype == 2; }

// A tree or a gate is a wall as well, but stands on the plain ground.
bool LooksOpen(const Cell& cell) {
  // Base 1 is open whatever its floortype, and an empty cell with base 0 never is. For other chips
  // the floortype decides.
  return cell.mapchipBase == 1 || (cell.mapchipBase != 0 && !IsWall(cell));
}
// Empty cells are not dry, so water gets no bank towards them; walls are.
bool LooksDry(const Cell& cell) { return cell.mapchipBase != 0 && !IsWater(cell); }

// Gives each cell of a kind that has no back chip the piece that fits the open cells around it.
void FitEdges(TmxData& map, const std::vector<int32_t>& pieces, bool (*isOfKind)(const Cell&),
              bool (*isOpen)(const Cell&)) {
  if (pieces.empty()) return;
  for (int i = 0; i < map.width * map.height; ++i) {
    Cell& cell = map.mapChipDataList[i];
    // A back chip from the legend wins over the fitted one. Neither LooksOpen nor LooksDry reads
    // back chips, so filling them in during the loop does not affect later cells.
    if (!isOfKind(cell) || cell.mapchipBack != 0) continue;
    const auto shape = RogueLib::MAP::Generator::MapChipTableData::ShapeOf([&](int dx, int dy) {
      // With a width of 5, cell 7 is x 2, y 1. Neighbours beyond the border are not open.
      const int x = i % map.width + dx, y = i / map.width + dy;
      return x >= 0 && y >= 0 && x < map.width && y < map.height &&
             isOpen(map.mapChipDataList[y * map.width + x]);
    });
    // The value of the shape is the index into the list: P_LT is 4 and takes the fifth piece. The
    // last shape is 47, so a full list has 48 entries; at throws if the list is too short for the
    // shape.
    cell.mapchipBack = pieces.at(static_cast<size_t>(shape));
  }
}

// What stands above the picture of a map.
class Head {
 public:
  // Only references are kept, so the source and the function must outlive the Head.
  Head(MapSource& source, const OtherSource& other) : source_(source), other_(other) {}

  void Read(std::string_view text, TextProblems& problems) {
    for (const OutlineLine& line : engine::ReadOutline(text, problems).below) {
      problems.Try(line.number, [&] {
        if (!ReadShared(line, problems)) ReadOwn(line);
      });
    }
  }

  Legend legend;
  std::vector<int32_t> wallPieces, bankPieces;
  bool hasLegend = false;

 private:
  // What other maps may take over.
  bool ReadShared(const OutlineLine& line, TextProblems& problems) {
    if (line.Key() == "legend") {
      legend.Read(line, problems);
      hasLegend = true;
    } else if (line.Key() == "walls") {
      const Json chips = ReadJson(Other("chips/" + std::string(line.Value()) + ".mapchip"));
      wallPieces = chips.at("mapChipNoDataList").get<std::vector<int32_t>>();
      // The banks are optional, and a later walls line without them clears those of an earlier
      // one.
      bankPieces = chips.value("bankChipNoDataList", std::vector<int32_t>());
    } else {
      return false;
    }
    return true;
  }

  void ReadOwn(const OutlineLine& line) {
    // Takes only what ReadShared knows from the head of the other file. Its doors, attribute and
    // values stay there, and so does a "legend of" of its own, so files that name each other
    // cannot loop.
    if (line.Key() == "legend of") {
      const std::string text = Other("maps/" + std::string(line.Value()) + ".map");
      TextProblems reportedThere("");
      // Reading the other legend adds chips with the line numbers of that file. The list is put
      // back afterwards, since its numbers must mean lines of this one.
      const auto ownChips = legend.chips;
      const std::string_view head = std::string_view(text).substr(0, text.find(kPicture));
      for (const OutlineLine& shared : engine::ReadOutline(head, reportedThere).below) {
        reportedThere.Try(shared.number, [&] { ReadShared(shared, reportedThere); });
      }
      legend.chips = ownChips;
    } else if (line.Key() == "doors") {
      source_.info->Direction = ParseDoors(line.Value());
    } else if (line.Key() == "attribute") {
      source_.info->Attribute = ParseNumber(line.Value(), 255);
    } else if (line.Key() == "value") {
      CheckJson(line.Value());
      source_.map.idxValueDataList.emplace_back(line.Value());
    } else {
      throw engine::Error("unknown: " + std::string(line.text));
    }
  }

  std::string Other(const std::string& file) const {
    std::optional<std::string> text = other_(file);
    if (!text) throw engine::Error("no file " + file);
    return std::move(*text);
  }

  MapSource& source_;
  const OtherSource& other_;
};

}  // namespace

bool IsWall(const Cell& cell) { return cell.floortype == 1 || cell.floortype == 3; }

MapSource ReadMap(std::string_view text, std::string_view name, const OtherSource& other,
                  TextProblems& problems) {
  const size_t mark = text.find(kPicture);
  const std::string_view head = text.substr(0, mark);
  MapSource source{{}, std::make_shared<Master::RoomInfo>(), {}};
  Head reader(source, other);
  reader.Read(head, problems);
  const int headLines = static_cast<int>(std::ranges::count(head, '\n')) + 1;
  if (mark != text.npos) {
    std::string_view picture = text.substr(mark + kPicture.size());
    // Drops the rest of the line of the mark. Without a line break, npos + 1 is 0 and nothing is
    // dropped.
    picture.remove_prefix(std::min(picture.find('\n') + 1, picture.size()));
    ReadPicture(picture, headLines + 2, reader.legend, source.map, problems);
  }
  // A file with a legend may do without a picture, as others take it over.
  if (source.map.height == 0 && !reader.hasLegend) {
    problems.Add(headLines, "the file has no map: part");
  }
  // Needs the finished picture. Walls and water have different floortypes, so the two runs never
  // touch the same cell.
  FitEdges(source.map, reader.wallPieces, IsWall, LooksOpen);
  FitEdges(source.map, reader.bankPieces, IsWater, LooksDry);
  source.chips = std::move(reader.legend.chips);
  source.info->Id = name;
  source.info->Width = source.map.width;
  source.info->Height = source.map.height;
  return source;
}

}  // namespace Packing
