/*
 * Prints packed records as lines of JSON, and the columns that tables have. ShowPacked tells from
 * the file's name whether it holds a room map or rows of a table, finds the content on disk or in
 * a packed store, and hands it to a Printer. The Printer picks records by id and decodes them, and
 * the ToJson functions turn them into objects. ShowColumns goes through the same column lists, but
 * needs no file.
 */
#include "masterdata/packing/PackedText.h"

#include <charconv>

#include "contentstore/marloxCfs.h"
#include "engine/system/Error.h"
#include "foundation/json/Json.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/MasterTables.h"
#include "masterdata/formats/PbFile.h"
#include "masterdata/formats/PbxFile.h"
#include "masterdata/formats/TmxData.h"
#include "masterdata/packing/ContentPacker.h"
#include "masterdata/packing/References.h"
#include "masterdata/tables/core/ColumnList.h"

namespace Packing {
namespace {

using engine::Files;
using engine::Path;
using Master::Column;
using Master::ColumnKind;
using Master::Row;
using Cell = TmxData::MapChipData;

// --- rows ---

Json ToJson(const Row& row);

// One value of a column, with index counting within a list. Rows inside rows come back here
// through the ToJson for rows, to any depth.
Json ToJson(const Row& row, const Column& column, size_t index) {
  if (column.HoldsRows()) return ToJson(column.NestedRow(row, index));
  const std::string text = column.ToText(row, index);
  switch (column.kind) {
    case ColumnKind::Int:
    case ColumnKind::Ints:
      return *ToInt32(text);
    case ColumnKind::Float:
      return column.Value<float>(row);
    case ColumnKind::Bool:
      return column.Value<bool>(row);
    default:
      return text;
  }
}

// Columns without a value are left out. A list becomes an array even if it has one entry, so
// readers can rely on the form of a column.
Json ToJson(const Row& row) {
  Json object = Json::object();
  for (const Column& column : row.Columns()) {
    const size_t count = column.Count(row);
    if (count == 0) continue;
    if (!column.IsList()) {
      object[column.name] = ToJson(row, column, 0);
      continue;
    }
    Json& list = object[column.name] = Json::array();
    for (size_t i = 0; i < count; ++i) list.push_back(ToJson(row, column, i));
  }
  return object;
}

// --- room maps ---

// A plane as one list per row of cells; left out when nothing in it is set.
template <class Member>
void AddPlane(Json& object, const TmxData& map, const char* name, Member member) {
  Json rows = Json::array();
  bool isSet = false;
  for (int32_t y = 0; y < map.height; ++y) {
    Json& row = rows.emplace_back(Json::array());
    for (int32_t x = 0; x < map.width; ++x) {
      // Cells lie row after row; y is widened first so that the product is computed as size_t.
      const auto& value = map.mapChipDataList[static_cast<size_t>(y) * map.width + x].*member;
      // Unset means the default of the member's type: 0 for numbers, an empty text for commands.
      isSet = isSet || value != std::remove_cvref_t<decltype(value)>();
      row.push_back(value);
    }
  }
  if (isSet) object[name] = std::move(rows);
}

Json ToJson(const std::string& name, const TmxData& map) {
  Json object{{"name", name}, {"width", map.width}, {"height", map.height}};
  AddPlane(object, map, "mapchipBase", &Cell::mapchipBase);
  AddPlane(object, map, "mapchipBack", &Cell::mapchipBack);
  AddPlane(object, map, "mapchipBackFront", &Cell::mapchipBackFront);
  AddPlane(object, map, "mapchipFront", &Cell::mapchipFront);
  AddPlane(object, map, "roomId", &Cell::roomId);
  AddPlane(object, map, "enemyType", &Cell::enemyType);
  AddPlane(object, map, "itemType", &Cell::itemType);
  AddPlane(object, map, "trapType", &Cell::trapType);
  AddPlane(object, map, "eventCommand", &Cell::eventCommand);
  AddPlane(object, map, "damageCommand", &Cell::damageCommand);
  AddPlane(object, map, "startgoal", &Cell::startgoal);
  AddPlane(object, map, "floortype", &Cell::floortype);
  AddPlane(object, map, "attribute", &Cell::attribute);
  AddPlane(object, map, "control", &Cell::control);
  AddPlane(object, map, "specialtype", &Cell::specialtype);
  if (!map.idxValueDataList.empty()) object["values"] = map.idxValueDataList;
  return object;
}

// --- files ---

class Printer {
 public:
  // Keeps references to the id and the stream, so both must outlive the Printer.
  Printer(const std::optional<std::string>& id, std::ostream& output) : id_(id), output_(output) {}
  bool HasFound() const { return isFound_; }

  // A file may have keys of both kinds; the numbers come first. The id is compared with the key
  // before a record is read, so others are not decoded. Without a table the records are room maps.
  void PrintIndexed(const PbxFile& file, const MasterTable* table) {
    for (const auto& [key, position] : file.IntIndex()) {
      // Keys are compared as text, so an id "007" does not find key 7.
      if (id_ && *id_ != std::to_string(key)) continue;
      PrintRecord(std::to_string(key), file.GetStream(key)->ReadAll(), table);
    }
    for (const auto& [key, position] : file.StringIndex()) {
      if (!id_ || *id_ == key) PrintRecord(key, file.GetStream(key)->ReadAll(), table);
    }
  }

  // These records have no index, so each one is decoded before its first column can be compared
  // with the id.
  void PrintList(const std::string& bytes, const MasterTable& table) {
    Cfs::MemoryStream stream(bytes);
    PbRecords records(stream);
    while (const auto record = records.Next()) {
      const std::shared_ptr<Row> row = table.create();
      row->MergeFrom(*record);
      if (!id_ || row->Columns().All().front().ToText(*row) == *id_) Print(ToJson(*row));
    }
  }

 private:
  void PrintRecord(const std::string& key, const std::string& record, const MasterTable* table) {
    if (!table) return Print(ToJson(key, TmxData::Parse(record)));
    const std::shared_ptr<Row> row = table->create();
    row->MergeFrom(record);
    Print(ToJson(*row));
  }

  void Print(const Json& json) {
    // Set by the first object printed, which is how ShowPacked notices an id that matched nothing.
    isFound_ = true;
    // The -1 keeps each object on one line. Bytes that are no valid UTF-8 are replaced, where dump
    // would otherwise throw.
    output_ << json.dump(-1, ' ', false, Json::error_handler_t::replace) << '\n';
  }

  const std::optional<std::string>& id_;
  std::ostream& output_;
  bool isFound_ = false;
};

// Of "sample-enemy.pbx" or "map_animation.pb".
const MasterTable* TableOf(const std::string& filename) {
  // The table is what follows the last "-": "sample-enemy" gives "enemy". Without a "-", npos + 1
  // is 0 and the whole stem "map_animation" is the name.
  const std::string stem = Path(filename).stem().string();
  return MasterTable::Find(stem.substr(stem.rfind('-') + 1));
}

}  // namespace

void ShowPacked(const Path& file, const std::optional<std::string>& id, std::ostream& output) {
  const std::string name = file.filename().string();
  // The hyphen matters: "map_animation" is a table, not a room map.
  const bool isMap = name.starts_with("map-") && name.ends_with(".pbx");
  const MasterTable* table = isMap ? nullptr : TableOf(name);
  if (!isMap && !table) throw engine::Error("the name tells no table: " + name);

  // A name in a packed store stands for the file that has its content.
  Path place = file;
  std::optional<std::string> bytes;
  // Only when the file itself is missing but an index lies beside it is the name looked up in the
  // store. The index must be loaded before names can be resolved.
  if (!Files::Exists(file) && Files::Exists(file.parent_path() / "index")) {
    Cfs::marloxCfs store(file.parent_path(), "", "");
    store.LoadIndex(PackedIndex(file.parent_path()));
    place = store.LocalPathFromFile(name);
    // A .pbx is opened by its place further down; other files are lists and are read whole.
    if (!name.ends_with(".pbx")) bytes = store.GetBytes(name);
  } else if (!name.ends_with(".pbx")) {
    bytes = Files::Read(file);
    if (!bytes) throw engine::Error("there is no file " + file.string());
  }
  Printer printer(id, output);
  // Bytes are set only for names without .pbx. Those are never room maps, so the table is not null
  // here.
  if (bytes) {
    printer.PrintList(*bytes, *table);
  } else {
    printer.PrintIndexed(PbxFile(place), table);
  }
  // Without an id, a file that has no rows prints nothing and is no error.
  if (id && !printer.HasFound()) throw engine::Error(name + " has no row " + *id);
}

namespace {

std::string_view KindOf(const Master::Column& column) {
  switch (column.kind) {
    case Master::ColumnKind::Int:
      return "a whole number";
    case Master::ColumnKind::Bool:
      return "true or false";
    case Master::ColumnKind::Float:
      return "a number";
    case Master::ColumnKind::Ints:
      return "whole numbers with commas";
    case Master::ColumnKind::Texts:
      return "texts, each on a line";
    case Master::ColumnKind::Row:
    case Master::ColumnKind::Rows:
      return "has columns of its own";
    default:
      return "a text";
  }
}

// Nested columns are printed with their whole path, "enemy_sets/items/id", which is the form
// NamedBy compares with its references.
void ShowColumnsOf(const Master::ColumnList& columns, std::string_view table, std::string path,
                   std::ostream& output) {
  for (const Master::Column& column : columns) {
    const std::string whole = path + column.name;
    const std::string named = NamedBy(table, whole);
    output << whole << ": " << KindOf(column) << (named.empty() ? "" : " (" + named + ")") << '\n';
    if (column.HoldsRows()) ShowColumnsOf(column.NestedColumns(), table, whole + "/", output);
  }
}

}  // namespace

void ShowColumns(std::string_view table, std::ostream& output) {
  const MasterTable* kind = MasterTable::Find(table);
  if (!kind) throw engine::Error("there is no table " + std::string(table));
  // The row is made only for its columns, and lives until the call returns.
  ShowColumnsOf(kind->create()->Columns(), table, "", output);
}

}  // namespace Packing
