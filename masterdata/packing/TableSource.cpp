/*
 * Reads a table from its indented text. ReadTable goes over the outermost lines of the outline: a
 * "columns" or "defaults" line changes how the rows after it are read, and another line begins a
 * row. Reader finds columns by name and hands their text to Set, which converts it and turns
 * exceptions into entries of the problem list, so that reading goes on after a fault. Begin has to
 * name a row before its columns are read, because their line numbers are stored there.
 */
#include "masterdata/packing/TableSource.h"

#include <algorithm>
#include <set>
#include <string>

#include "foundation/json/Json.h"
#include "foundation/json/JsonReader.h"
#include "foundation/text/Text.h"
#include "masterdata/packing/Nearest.h"
#include "masterdata/tables/core/ColumnList.h"

namespace Packing {
namespace {

using engine::OutlineLine;
using engine::TextProblems;
using Master::Column;
using Master::ColumnKind;
using Master::ColumnList;
using Master::Row;

// Appends the lines depth first, a line before those below it. With text "a", a line "b" and "c"
// below that, the result is a, b, c with the separator between them.
void Join(const std::vector<OutlineLine>& lines, std::string_view between, std::string& text) {
  for (const OutlineLine& line : lines) {
    if (!text.empty()) text += between;
    text += line.text;
    Join(line.below, between, text);
  }
}

// Parameters are objects whose first member has a name, or lists of them; "{0}" is a place in a
// message.
bool IsObject(std::string_view text) {
  // A list loses its bracket first, so [{"a": 1}] passes like {"a": 1}. "{0}" fails at the 0 and
  // "{}" at the closing brace, so neither is checked as JSON.
  if (text.starts_with('[')) text.remove_prefix(1);
  if (!text.starts_with('{')) return false;
  const size_t second = text.find_first_not_of(" \n", 1);
  return second != text.npos && text[second] == '"';
}

class Reader {
 public:
  explicit Reader(TextProblems& problems) : problems_(problems) {}

  // The columns that are read from now on belong to this row, or to rows inside it.
  void Begin(SourceRow& row) { source_ = &row; }
  int Faults() const { return faults_; }

  void ReadColumns(const std::vector<OutlineLine>& lines, Row& row) {
    std::set<const Column*> seen;
    for (const OutlineLine& line : lines) ReadColumn(line, row, seen);
  }

  void ReadColumn(const OutlineLine& line, Row& row, std::set<const Column*>& seen) {
    const std::string name(line.Key());
    if (name.empty()) return Report(line.number, "no column: write NAME: VALUE");
    const Column* column = Find(row, name, line.number);
    if (!column) return;
    // The insert comes first so that list columns are noted too: ReadTable leaves out the defaults
    // of columns it finds in the set.
    if (!seen.insert(column).second && !column->IsList()) {
      return Report(line.number, "column " + name + " is given twice");
    }
    source_->columnLines.emplace(std::pair(&row, column), line.number);
    if (column->HoldsRows()) {
      Row& nested = column->AddNestedRow(row);
      if (!line.Value().empty()) ReadInOrder(line.Value(), line.number, nested);
      return ReadColumns(line.below, nested);
    }
    std::string text(line.Value());
    if (column->kind == ColumnKind::Text || column->kind == ColumnKind::Texts) {
      const bool isObject = IsObject(text) || (text.empty() && !line.below.empty() &&
                                               IsObject(line.below.front().text));
      // Parameters may break between their parts, so a blank joins them. Other texts get a
      // backslash and an n, two characters: "Hello" with "there" below it becomes Hello\nthere.
      Join(line.below, isObject || text == "[" || text == "{" ? " " : "\\n", text);
    } else if (!line.below.empty()) {
      return Report(line.below.front().number, "nothing can stand below " + name);
    } else if (text.empty()) {
      return Report(line.number, "column " + name + " has no value");
    }
    Set(*column, text, line.number, row);
  }

  // "a | b | c": the columns in the order of the table.
  void ReadInOrder(std::string_view text, int line, Row& row) {
    const std::vector<std::string_view> values = Split(text, "|");
    const std::vector<Column>& columns = row.Columns().All();
    if (values.size() > columns.size()) return Report(line, "more values than columns");
    for (size_t i = 0; i < values.size(); ++i) Set(columns[i], Trim(values[i]), line, row);
  }

  void Set(const Column& column, std::string_view text, int line, Row& row) {
    if (!text.empty()) source_->columnLines.emplace(std::pair(&row, &column), line);
    try {
      if (column.HoldsRows()) {
        return ReadInOrder(text, line, column.AddNestedRow(row));
      }
      if (column.kind == ColumnKind::Ints) {
        // SetText appends one number at a time, so "12,x" leaves 12 in the list and reports the x.
        for (std::string_view number : Split(text, ",")) column.SetText(row, Trim(number));
        return;
      }
      if (text.empty() && column.kind != ColumnKind::Text) return;
      if (IsObject(text)) CheckJson(text);
      column.SetText(row, text);
    } catch (const std::exception& error) {
      Report(line, "column " + column.name + ": " + error.what());
    }
  }

  const Column* Find(const Row& row, std::string_view name, int line) {
    const std::vector<Column>& columns = row.Columns().All();
    const auto found = std::ranges::find(columns, name, &Column::name);
    if (found != columns.end()) return &*found;
    const std::string_view plain = Trim(name);
    if (plain != name) {
      Report(line, "a full-width blank stands beside '" + std::string(plain) + "'");
      return nullptr;
    }
    Words names;
    for (const Column& column : columns) names.push_back(column.name);
    Report(line, row.Columns().RowType() + " has no column " + std::string(name) +
                     DidYouMean(name, names));
    return nullptr;
  }

  void Report(int line, std::string_view problem) {
    ++faults_;
    problems_.Add(line, problem);
  }

 private:
  TextProblems& problems_;
  SourceRow* source_ = nullptr;
  int faults_ = 0;
};

// Of a file's rows with one line each.
void ReadValues(const OutlineLine& line, const std::vector<const Column*>& columns, Reader& reader,
                Row& row, std::set<const Column*>& seen) {
  std::vector<std::string_view> values = Split(line.text, "|");
  // With a wrong number of values it is unclear which belongs where, so the first alone is kept:
  // "101 | Slime" under three columns still yields a row 101.
  if (values.size() != columns.size()) {
    reader.Report(
        line.number,
        std::to_string(values.size()) + " values for " + std::to_string(columns.size()) +
            " columns" +
            (line.text.find("｜") == line.text.npos ? "" : "; a full-width ｜ separates nothing"));
    // Others may name the row.
    values = {line.text.substr(0, std::min(line.text.find('|'), line.text.find("｜")))};
  }
  for (size_t i = 0; i < values.size(); ++i) {
    const std::string_view value = Trim(values[i]);
    // A null column had an unknown name, reported at the "columns" line. An empty cell is not
    // added to seen, so a default can still fill it.
    if (!columns[i] || value.empty()) continue;
    reader.Set(*columns[i], value, line.number, row);
    seen.insert(columns[i]);
  }
}

}  // namespace

std::vector<SourceRow> ReadTable(std::string_view text, std::shared_ptr<Row> (*create)(),
                                 TextProblems& problems) {
  Reader reader(problems);
  std::vector<SourceRow> rows;
  std::vector<const Column*> columns;  // of the rows with one line each
  std::vector<OutlineLine> defaults;
  for (const OutlineLine& line : engine::ReadOutline(text, problems).below) {
    if (line.Key() == "columns") {
      columns.clear();
      const std::shared_ptr<Row> row = create();
      for (std::string_view name : Split(line.Value(), "|")) {
        // An unknown name leaves a null in the list, so that the values after it keep their
        // places.
        columns.push_back(reader.Find(*row, Trim(name), line.number));
      }
      continue;
    }
    if (line.Key() == "defaults") {
      defaults = line.below;
      const std::shared_ptr<Row> row = create();
      std::erase_if(defaults, [&](const OutlineLine& common) {
        // Unknown names go out here, reported once; otherwise they would be reported again for the
        // rows that follow.
        return !reader.Find(*row, common.Key(), common.number);
      });
      continue;
    }
    SourceRow& source = rows.emplace_back(SourceRow{create(), line.number, {}});
    Row& row = *source.row;
    // The vector may move its elements when it grows, so the reader gets a new address for each
    // row.
    reader.Begin(source);
    const int faults = reader.Faults();
    std::set<const Column*> seen;
    if (columns.empty()) {
      // The lines below are left off, since they are further columns of the row and not part of
      // the first one's value.
      reader.ReadColumn({line.number, line.text, {}}, row, seen);
    } else {
      ReadValues(line, columns, reader, row, seen);
    }
    // Asked before the lines below are read, whose faults do not matter here. A first column of 0
    // counts as not set, so the fault count is needed to keep a row such as "0 | 40".
    const bool hasName = reader.Faults() == faults || row.Columns().All().front().IsSet(row);
    for (const OutlineLine& below : line.below) reader.ReadColumn(below, row, seen);
    for (const OutlineLine& common : defaults) {
      // Defaults come last and pass over columns the row gave itself, so a default list is not
      // added to the row's own.
      if (!seen.contains(row.Columns().Find(common.Key()))) reader.ReadColumn(common, row, seen);
    }
    if (!hasName) rows.pop_back();  // it would only be taken for another row
  }
  return rows;
}

// A parse_error becomes a JsonFault; other exceptions pass through as they are.
void CheckJson(std::string_view text) {
  try {
    [[maybe_unused]] const Json parsed = Json::parse(text);  // this one tells where it breaks
    ReadJson(text);                                          // and the game's own has limits
  } catch (const Json::parse_error& error) {
    constexpr size_t kShown = 30;
    // The byte counts from 1 and may lie past the end. With byte 41 in a longer text, end is 40
    // and start 10, so the 30 bytes before the fault are shown.
    const size_t end = std::min(std::max<size_t>(error.byte, 1) - 1, text.size());
    size_t start = end - std::min(end, kShown);
    while (start < end && (text[start] & 0xc0) == 0x80) ++start;  // not within a character
    const auto line = std::ranges::count(text.substr(0, end), '\n') + 1;
    std::string before(text.substr(start, end - start));
    std::ranges::replace(before, '\n', ' ');
    throw JsonFault(before.empty() ? "this is no JSON" : "broken JSON after '" + before + "'",
                    static_cast<int>(line));
  }
}

}  // namespace Packing
