#pragma once

// The columns of one table, as its row class lists them, and all that can be done with any row
// without knowing its class: the packed form, the text form, and access by name for scripts, the
// locale texts and the packer.

#include <string>
#include <string_view>
#include <vector>

#include "masterdata/tables/core/Row.h"

namespace google::protobuf::io {
class CodedInputStream;
}

namespace Master {

enum class ColumnKind { Int, Bool, Float, Text, Enum, Row, Ints, Texts, Rows };

// How the rows inside a Nested or Rows column are reached. `column` is the member itself.
struct NestedAccess {
  size_t (*count)(const void* column);
  const Row& (*at)(const void* column, size_t index);
  Row& (*add)(void* column);
  void (*merge)(void* column, const void* from);
  const Row& (*prototype)();
};

class Column {
 public:
  int number;
  ColumnKind kind;
  std::string name;      // in the files: "driver_param"
  std::string property;  // in the code and in scripts: "DriverParam"; without "List" for lists

  bool IsList() const { return kind >= ColumnKind::Ints; }
  bool HoldsRows() const { return nested_ != nullptr; }
  // The columns of the rows inside this one; only when it holds rows.
  const ColumnList& NestedColumns() const { return nested_->prototype().Columns(); }

  // How many values the row has here: 0 for a column at its default, which is not written either.
  size_t Count(const Row& row) const;
  bool IsSet(const Row& row) const { return Count(row) > 0; }

  // The value itself, to read or to change. V is the member's type; another one throws.
  template <class V>
  V& Value(Row& row) const;
  template <class V>
  const V& Value(const Row& row) const;

  // A value as text: a number in decimal, "true" or "false", an enum's word, a text as it is.
  std::string ToText(const Row& row, size_t index = 0) const;
  // Sets the column, or adds to it when it is a list. Throws engine::Error saying what was
  // expected.
  void SetText(Row& row, std::string_view text) const;

  const Row& NestedRow(const Row& row, size_t index = 0) const;
  // The row in a Nested column, made when there is none; a new last row in a Rows column.
  Row& AddNestedRow(Row& row) const;

 private:
  friend ColumnList;

  template <class V>
  V& At(Row& row) const {
    return *reinterpret_cast<V*>(reinterpret_cast<char*>(&row) + offset_);
  }
  template <class V>
  const V& At(const Row& row) const {
    return *reinterpret_cast<const V*>(reinterpret_cast<const char*>(&row) + offset_);
  }
  void Expect(bool isRight) const;
  int32_t EnumNumber(const Row& row) const;
  const EnumWord* EnumWordOf(int32_t value) const;
  // Reads the field behind `tag` out of `bytes`, over which `input` runs. False: it was passed
  // over, as it is no value of this column.
  bool Read(Row& row, uint32_t tag, google::protobuf::io::CodedInputStream& input,
            std::string_view bytes) const;
  void Write(const Row& row, std::string& bytes) const;
  void Merge(Row& row, const Row& from) const;

  uint32_t tag_ = 0;
  size_t offset_ = 0;
  const std::vector<EnumWord>* words_ = nullptr;
  const NestedAccess* nested_ = nullptr;
};

class ColumnList {
 public:
  // The class of the rows as scripts and locales name it: "Master.Enemy".
  const std::string& RowType() const { return rowType_; }

  // In the order of their numbers.
  const std::vector<Column>& All() const { return columns_; }
  auto begin() const { return columns_.begin(); }
  auto end() const { return columns_.end(); }

  // By its name in the files or by its property; null when the table has no such column.
  const Column* Find(std::string_view name) const;
  // The text that a row has under a name; null when the table has no such text column.
  std::string* FindText(Row& row, std::string_view name) const;
  const std::string* FindText(const Row& row, std::string_view name) const {
    return FindText(const_cast<Row&>(row), name);
  }

  void Read(Row& row, std::string_view bytes) const;
  void Write(const Row& row, std::string& bytes) const;
  void Merge(Row& row, const Row& from) const;
  void Print(const Row& row, int indent, std::string& text) const;

 protected:
  explicit ColumnList(std::string rowType) : rowType_(std::move(rowType)) {}
  void Add(const Row& row, const void* member, Column column, std::string_view memberName,
           std::string_view name);
  void Finish();
  static void SetWords(Column& column, EnumWords words) { column.words_ = &words; }
  static void SetNested(Column& column, const NestedAccess& access) { column.nested_ = &access; }

 private:
  const std::string rowType_;
  std::vector<Column> columns_;
  // A column's place is its index in columns_ plus 1; 0 is none.
  std::vector<uint8_t> placeByNumber_;
  std::vector<std::pair<std::string_view, uint8_t>> byName_;  // names and properties, sorted
};

template <class V>
constexpr ColumnKind kKindOf = ColumnKind::Enum;
template <>
inline constexpr ColumnKind kKindOf<int32_t> = ColumnKind::Int;
template <>
inline constexpr ColumnKind kKindOf<bool> = ColumnKind::Bool;
template <>
inline constexpr ColumnKind kKindOf<float> = ColumnKind::Float;
template <>
inline constexpr ColumnKind kKindOf<std::string> = ColumnKind::Text;
template <>
inline constexpr ColumnKind kKindOf<std::vector<int32_t>> = ColumnKind::Ints;
template <>
inline constexpr ColumnKind kKindOf<std::vector<std::string>> = ColumnKind::Texts;

template <class V>
V& Column::Value(Row& row) const {
  static_assert(kKindOf<V> != ColumnKind::Enum, "use ToText and SetText");
  Expect(kind == kKindOf<V>);
  return At<V>(row);
}

template <class V>
const V& Column::Value(const Row& row) const {
  return Value<V>(const_cast<Row&>(row));
}

}  // namespace Master
