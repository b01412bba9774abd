#pragma once

// A row of the master data: one class per table, one COLUMN line per column. That line is all there
// is to say about a column. Reading and writing the packed files, copying, access by name, the text
// form, scripts and the content packer follow it. To add a table:
//
//   class Ability : public RowOf<Ability> {            // Ability.h, in namespace Master
//    public:
//     COLUMN(1, int32_t, Id);
//     COLUMN(2, std::string, NameZhTw);                // "name_zh_tw" in the files
//     COLUMN(3, std::string, SoundName, "soundName");  // only where the rule does not give it
//     COLUMN(4, std::vector<int32_t>, HpList);         // "hp"
//     COLUMN(5, Rows<Bonus>, BonusList);               // "bonus": rows of the class Bonus
//     COLUMN(6, Nested<PresentCommand>, Reward);       // one row, or none
//     COLUMN(7, Types::Special, Special);              // an enum class with words: see EnumWord
//
//     float NumOfLevel(int32_t level) const;           // rules of the row go to Ability.cpp
//     int32_t AreaNo = 0;                              // run-time members: never read or written
//     static RowDict<int32_t, Ability> Dict;           // where the loader puts the table
//   };
//
//   template class RowOf<Ability>;                     // Ability.cpp, with core/DefineRow.h
//
// Columns are int32_t, bool, float, std::string, an enum class, std::vector of int32_t or of
// std::string, Rows and Nested.

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Master {

class ColumnList;

class Row {
 public:
  Row() = default;
  Row(const Row&) = delete;
  Row& operator=(const Row&) = delete;
  virtual ~Row() = default;

  virtual const ColumnList& Columns() const = 0;

  // Adds what one record says: a value replaces the old one, lists grow. Fields that are no column
  // are kept and written back last. Throws engine::Error when the bytes are no record.
  void MergeFrom(std::string_view bytes);
  // Adds the columns of a row of the same class that are not at their defaults.
  void MergeFrom(const Row& row);

  void WriteTo(std::string& bytes) const;
  size_t SerializedSize() const;  // what WriteTo adds
  // The columns that are not at their defaults, one a line, under their names in the files.
  std::string ToString() const;

 protected:
  // Takes a record that has its length before it off the front of the bytes.
  static std::string_view TakeDelimited(std::string_view& bytes);

 private:
  friend ColumnList;
  std::string unknownFields_;
};

// Rows are shared: a run may hold one long after its table was loaded again. They can be changed in
// place, by everybody who holds them.
template <class T>
using Rows = std::vector<std::shared_ptr<T>>;

// Makes and copies rows. A row that was built never changes through its builder, and a builder that
// changed nothing builds the row that it was made over.
template <class T>
class RowBuilder {
 public:
  explicit RowBuilder(std::shared_ptr<T> prototype = T::DefaultInstance())
      : row_(std::move(prototype)) {}
  RowBuilder(RowBuilder&&) = default;  // a copy would change the same row
  RowBuilder& operator=(RowBuilder&&) = default;

  const T* operator->() const { return row_.get(); }
  T& Change();
  void MergeFrom(const T& row);
  void Clear() { *this = RowBuilder(); }
  std::shared_ptr<T> Build();
  // A builder that goes on from here by itself.
  RowBuilder Clone() const;

 private:
  std::shared_ptr<T> row_;
  bool isShared_ = true;
};

template <class T>
class RowOf : public Row {
 public:
  using Builder = RowBuilder<T>;

  // The one row with nothing in it: what an unset Nested column shows.
  static const std::shared_ptr<T>& DefaultInstance();
  static std::shared_ptr<T> ParseFrom(std::string_view bytes);
  // One of several in a row, each with its length before it; `bytes` then begins behind it.
  static std::shared_ptr<T> ParseDelimitedFrom(std::string_view& bytes) {
    return ParseFrom(TakeDelimited(bytes));
  }

  const ColumnList& Columns() const override;

 protected:
  using Self = T;
};

// A column that holds a row of its own, or none. Reading it when there is none shows the default
// instance.
template <class T>
class Nested {
 public:
  Nested() = default;
  Nested(std::shared_ptr<T> row) : row_(std::move(row)) {}

  explicit operator bool() const { return row_ != nullptr; }
  const std::shared_ptr<T>& Get() const { return row_ ? row_ : T::DefaultInstance(); }
  T* operator->() const { return Get().get(); }
  T& operator*() const { return *Get(); }

 private:
  std::shared_ptr<T> row_;
};

// The words of an enum column. An enum class that stands in a column has a function WordsOf beside
// it, found by its argument: EnumWords WordsOf(Ability::Types::Special). A number without a word is
// no value of the column.
struct EnumWord {
  const char* name;
  int32_t value;
};
using EnumWords = const std::vector<EnumWord>&;

template <class Enum>
Enum EnumOf(std::string_view name) {  // 0 when no value has this word
  for (const EnumWord& word : WordsOf(Enum{})) {
    if (word.name == name) return static_cast<Enum>(word.value);
  }
  return Enum{};
}
template <class Enum>
std::string_view WordOf(Enum value) {  // empty when it has none
  for (const EnumWord& word : WordsOf(value)) {
    if (word.value == static_cast<int32_t>(value)) return word.name;
  }
  return {};
}

constexpr int kLastColumnNumber = 80;
template <int number>
struct ColumnNumber;

#define COLUMN(number, type, member, ...)                                                          \
  template <class Columns>                                                                         \
  static void DescribeColumn(::Master::ColumnNumber<number>*, Columns& columns, const Self& row) { \
    static_assert(number > 0 && number <= ::Master::kLastColumnNumber);                            \
    columns.Add(row, row.member, number, #member __VA_OPT__(, ) __VA_ARGS__);                      \
  }                                                                                                \
  type member {}

// Hands every column of a row class to `columns.Add`, in the order of their numbers.
template <class T, class Columns>
void DescribeColumns(const T& row, Columns& columns) {
  const auto describe = [&]<int number>(ColumnNumber<number>* place) {
    if constexpr (requires { T::DescribeColumn(place, columns, row); }) {
      T::DescribeColumn(place, columns, row);
    }
  };
  [&]<int... index>(std::integer_sequence<int, index...>) {
    (describe(static_cast<ColumnNumber<index + 1>*>(nullptr)), ...);
  }
  (std::make_integer_sequence<int, kLastColumnNumber>());
}

template <class T>
T& RowBuilder<T>::Change() {
  if (isShared_) {
    auto copy = std::make_shared<T>();
    copy->MergeFrom(static_cast<const Row&>(*row_));
    row_ = std::move(copy);
    isShared_ = false;
  }
  return *row_;
}

template <class T>
void RowBuilder<T>::MergeFrom(const T& row) {
  if (&row != T::DefaultInstance().get()) Change().MergeFrom(static_cast<const Row&>(row));
}

template <class T>
std::shared_ptr<T> RowBuilder<T>::Build() {
  isShared_ = true;
  return row_;
}

template <class T>
RowBuilder<T> RowBuilder<T>::Clone() const {
  RowBuilder copy(isShared_ ? row_ : T::DefaultInstance());
  if (!isShared_) copy.MergeFrom(*row_);
  return copy;
}

}  // namespace Master
