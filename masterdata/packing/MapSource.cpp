#include "masterdata/packing/MapSource.h"

#include <algorithm>
#include <map>

#include "foundation/text/Text.h"
#include "masterdata/packing/TableSource.h"

namespace Packing {
namespace {

using engine::OutlineLine;
using engine::TextProblems;
using Cell = TmxData::MapChipData;

constexpr struct {
  std::string_view name;
  int32_t Cell::*number;
} kNumbers[] = {{"base", &Cell::mapchipBase},
                {"back", &Cell::mapchipBack},
                {"backfront", &Cell::mapchipBackFront},
                {"front", &Cell::mapchipFront},
                {"roomId", &Cell::roomId},
                {"enemyType", &Cell::enemyType},
                {"itemType", &Cell::itemType},
                {"trapType", &Cell::trapType}};

constexpr struct {
  std::string_view name;
  uint8_t Cell::*number;
} kBytes[] = {{"startgoal", &Cell::startgoal},
              {"floortype", &Cell::floortype},
              {"attribute", &Cell::attribute},
              {"control", &Cell::control},
              {"specialtype", &Cell::specialtype}};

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
  explicit Legend(TextProblems& problems) : problems_(problems) { cells_[U' ']; }

  void Read(const OutlineLine& legend) {
    for (const OutlineLine& line : legend.below) {
      const std::u32string key = CodePoints(line.Key());
      if (key.size() != 1) {
        problems_.Add(line.number, "a legend line begins with one character and a colon");
        continue;
      }
      Cell cell;
      ReadShort(line, cell);
      for (const OutlineLine& below : line.below) {
        problems_.Try(below.number, [&] { SetText(cell, below); });
      }
      cells_[key[0]] = cell;
    }
  }

  const Cell* Find(char32_t character) const {
    const auto found = cells_.find(character);
    return found == cells_.end() ? nullptr : &found->second;
  }

 private:
  // "like ., base 3, floortype 1"
  void ReadShort(const OutlineLine& line, Cell& cell) {
    std::string_view rest = line.Value();
    while (!rest.empty()) {
      std::string_view part = rest.substr(0, rest.find(", "));
      rest.remove_prefix(std::min(part.size() + 2, rest.size()));
      problems_.Try(line.number, [&] { Set(cell, part); });
    }
  }

  void Set(Cell& cell, std::string_view part) const {
    const std::string_view name = engine::TakeWord(part);
    const std::string_view value = engine::TakeWord(part);
    if (name == "like") {
      const std::u32string other = CodePoints(value);
      if (other.size() != 1 || !Find(other[0])) {
        throw engine::Error("the legend does not know '" + std::string(value) + "' yet");
      }
      cell = *Find(other[0]);
      return;
    }
    for (const auto& member : kNumbers) {
      if (member.name == name) return void(cell.*member.number = ParseNumber(value, 65535));
    }
    for (const auto& member : kBytes) {
      if (member.name != name) continue;
      cell.*member.number = static_cast<uint8_t>(ParseNumber(value, 255));
      return;
    }
    throw engine::Error("cells have no " + std::string(name));
  }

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

  TextProblems& problems_;
  std::map<char32_t, Cell> cells_;
};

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
  for (; !picture.empty(); ++line) {
    std::string_view row = picture.substr(0, picture.find('\n'));
    picture.remove_prefix(std::min(row.size() + 1, picture.size()));
    if (row.ends_with('\r')) row.remove_suffix(1);
    if (row.empty() && picture.find_first_not_of("\r\n") == picture.npos) break;
    int width = 0;
    for (; !row.empty(); ++width) {
      const char32_t character = TakeCodePoint(row);
      const Cell* cell = legend.Find(character);
      if (!cell) {
        problems.Add(line, "the legend does not know '" + Utf8({&character, 1}) + "'");
      }
      map.mapChipDataList.push_back(cell ? *cell : Cell());
    }
    if (map.height++ == 0) map.width = width;
    if (width != map.width)
      problems.Add(line, "this row of the map is longer or shorter than others");
  }
  if (map.width > 255 || map.height > 255) problems.Add(line, "a map has at most 255 x 255 cells");
}

}  // namespace

MapSource ReadMap(std::string_view text, std::string_view name,
                  const std::function<std::optional<std::string>(std::string_view)>& legendOf,
                  TextProblems& problems) {
  constexpr std::string_view kPicture = "\nmap:";
  const size_t mark = text.find(kPicture);
  std::string_view head = text.substr(0, mark);
  std::string_view picture = mark == text.npos ? std::string_view() : text.substr(mark + 1);
  picture.remove_prefix(std::min(picture.find('\n'), picture.size() - 1) + !picture.empty());

  MapSource source{{}, std::make_shared<Master::RoomInfo>()};
  Legend legend(problems);
  const OutlineLine outline = engine::ReadOutline(head, problems);
  for (const OutlineLine& line : outline.below) {
    problems.Try(line.number, [&] {
      if (line.Key() == "doors") {
        source.info->Direction = ParseDoors(line.Value());
      } else if (line.Key() == "attribute") {
        source.info->Attribute = ParseNumber(line.Value(), 255);
      } else if (line.Key() == "value") {
        CheckJson(line.Value());
        source.map.idxValueDataList.emplace_back(line.Value());
      } else if (line.Key() == "legend of") {
        const std::optional<std::string> other = legendOf(line.Value());
        if (!other) throw engine::Error("no map file " + std::string(line.Value()));
        const std::string_view all = *other;
        const OutlineLine lines = engine::ReadOutline(all.substr(0, all.find(kPicture)), problems);
        for (const OutlineLine& one : lines.below) {
          if (one.Key() == "legend") legend.Read(one);
        }
      } else if (line.Key() == "legend") {
        legend.Read(line);
      } else {
        throw engine::Error("unknown: " + std::string(line.text));
      }
    });
  }
  const int firstLine = static_cast<int>(std::ranges::count(head, '\n')) + 3;
  if (picture.empty()) problems.Add(firstLine - 2, "the file has no map: part");
  ReadPicture(picture, firstLine, legend, source.map, problems);
  source.info->Id = name;
  source.info->Width = source.map.width;
  source.info->Height = source.map.height;
  return source;
}

}  // namespace Packing
