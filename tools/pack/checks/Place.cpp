/*
 * Gives the checks their places, their reports and their look-ups in the sources. A Place holds
 * the words for where it is and a pointer to the shared list of problems, so it can be copied and
 * kept as long as that list lives. Content walks tables and maps and makes a Place for each value
 * it visits. Word lists are gathered on the first request and kept, so they rely on the sources
 * staying as they are.
 */
#include "tools/pack/checks/Place.h"

#include <algorithm>
#include <cctype>
#include <set>

#include "dungeon/map/events/EventText.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/core/ColumnList.h"

namespace Packing {
namespace {

std::string Quoted(std::string_view word) { return "'" + std::string(word) + "'"; }

}  // namespace

bool Place::Expect(std::string_view what, std::string_view word, const Words& known) const {
  if (std::ranges::count(known, word) > 0) return true;
  std::string problem = "there is no " + std::string(what) + " " + Quoted(word);
  const std::string meant = DidYouMean(word, known);
  problem += meant;
  // Without a near word, a list of up to eight is shown whole, as in "; there are 'a', 'b'".
  if (meant.empty() && !known.empty() && known.size() <= 8) {
    for (size_t i = 0; i < known.size(); ++i)
      problem += (i ? ", " : "; there are ") + Quoted(known[i]);
  }
  Report(problem);
  return false;
}

void Place::Suspect(std::string_view what, std::string_view word, const Words& known) const {
  // The limit is 1 up to six letters and 2 beyond: "target" gets 1, "refresh" 2. A word that is in
  // the list passes Expect anyway.
  if (!Nearest(word, known, word.size() > 6 ? 2 : 1).empty()) Expect(what, word, known);
}

bool NeedsEnglish(std::string_view text) {
  // In UTF-8 the bytes of Japanese letters have the top bit set and those of ASCII do not; an
  // empty text needs nothing.
  return std::ranges::any_of(text, [](char c) { return (c & 0x80) != 0; });
}

void Content::ForEach(std::string_view table, std::string_view name, const Visit& visit) const {
  for (const SourceTable& source : sources.tables) {
    if (source.name != table) continue;
    for (const SourceRow& row : source.rows) {
      const Master::Column* column = row.row->Columns().Find(name);
      // Stands outside the Try below: a column that does not exist ends the whole walk instead of
      // becoming a problem of one place.
      if (!column) throw std::logic_error(source.name + " has no column " + std::string(name));
      for (size_t i = 0; i < column->Count(*row.row); ++i) {
        const Place place = At(source, row, *column);
        place.Try([&] { visit(column->ToText(*row.row, i), place); });
      }
    }
  }
}

Words Content::Values(std::string_view table, std::string_view column) const {
  const auto [entry, isNew] = values_.try_emplace(std::string(table) + "." + std::string(column));
  std::vector<std::string>& values = entry->second;
  if (isNew) {
    ForEach(table, column, [&](const std::string& text, const Place&) { values.push_back(text); });
  }
  return {values.begin(), values.end()};
}

Place Content::At(const SourceTable& table, const SourceRow& row,
                  const Master::Column& column) const {
  const auto given = row.columnLines.find({row.row.get(), &column});
  const int line = given == row.columnLines.end() ? row.line : given->second;
  return {table.file + ":" + std::to_string(line) + ": column " + column.name, problems_};
}

Place Content::AtRow(const SourceTable& table, const SourceRow& row, std::string_view name) const {
  const Master::Column& column = *row.row->Columns().Find(name);
  const auto given = row.columnLines.find({row.row.get(), &column});
  const bool isOwn = given != row.columnLines.end() && given->second >= row.line;
  return isOwn ? At(table, row, column) : At(table, {row.row, row.line, {}}, column);
}

Place Content::At(const SourceFile& file, int line) const {
  return {file.name + ":" + std::to_string(line), problems_};
}

Place Content::At(const SourceFile& file, std::string_view firstWords) const {
  const size_t found = file.text.find(firstWords);
  const std::string_view before =
      std::string_view(file.text).substr(0, found == std::string::npos ? 0 : found);
  return At(file, static_cast<int>(std::ranges::count(before, '\n')) + 1);
}

Words Content::EventWords(const char* key) const {
  const auto [entry, isNew] = values_.try_emplace(std::string("events.") + key);
  if (isNew) {
    std::set<std::string> commands;
    for (const SourceMap& map : sources.maps) {
      for (const auto& cell : map.source.map.mapChipDataList) commands.insert(cell.eventCommand);
    }
    for (const std::string& command : commands) {
      const RogueLib::SharedJson event = RogueLib::EventText::Object(command);
      const std::string word = event ? RogueLib::EventText::Member(*event, key) : "";
      if (!word.empty()) entry->second.push_back(word);
    }
  }
  return {entry->second.begin(), entry->second.end()};
}

bool Content::ScriptsMention(std::string_view name) const {
  const auto isInName = [](unsigned char c) { return std::isalnum(c) || c == '_'; };
  for (const SourceFile& script : sources.scripts) {
    const std::string& text = script.text;
    for (size_t at = text.find(name); at != text.npos; at = text.find(name, at + 1)) {
      // Whole names only: "gate" is not found in "gates", but is in "Specials.gate". At the end of
      // the text, text[size()] is a null character and may be read.
      if ((at == 0 || !isInName(text[at - 1])) && !isInName(text[at + name.size()])) return true;
    }
  }
  return false;
}

}  // namespace Packing
