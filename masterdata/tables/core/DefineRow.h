/*
 * Builds, once per row class, the list of its columns and the functions that reach the rows inside
 * them. The first call of Columns makes the default instance, and DescribeColumns passes its
 * members to the Add that fits their type. The finished list then serves all rows of the class.
 */
#pragma once

// What a row class is made of: included by the one source file that holds
// `template class RowOf<...>;`, and by nothing else.

#include <utility>

#include "foundation/TypeName.h"
#include "masterdata/tables/core/ColumnList.h"

namespace Master {

template <class T>
struct RowsAccess {
  static Rows<T>& In(void* column) { return *static_cast<Rows<T>*>(column); }
  static const Rows<T>& In(const void* column) { return *static_cast<const Rows<T>*>(column); }

  static constexpr NestedAccess kAccess = {
      [](const void* column) { return In(column).size(); },
      [](const void* column, size_t index) -> const Row& { return *In(column).at(index); },
      [](void* column) -> Row& { return *In(column).emplace_back(std::make_shared<T>()); },
      [](void* column, const void* from) {
        // The pointers are copied, not the rows: a later change to one shows in both lists.
        In(column).insert(In(column).end(), In(from).begin(), In(from).end());
      },
      []() -> const Row& { return *T::DefaultInstance(); },
  };
};

template <class T>
struct SingleRowAccess {
  static Nested<T>& In(void* column) { return *static_cast<Nested<T>*>(column); }
  static const Nested<T>& In(const void* column) { return *static_cast<const Nested<T>*>(column); }

  // The row that is there may belong to others too: whoever adds to it gets a copy.
  static T& Add(void* column) {
    auto row = std::make_shared<T>();
    if (In(column)) row->MergeFrom(static_cast<const Row&>(*In(column)));
    // The column owns the new row before it is returned; the next Add replaces it, so don't keep
    // the reference beyond that.
    In(column) = row;
    return *row;
  }

  static void Merge(void* column, const void* from) {
    const Nested<T>& other = In(from);
    if (!other) return;
    // With no row, or only the default instance, there is nothing to keep and the other's row is
    // shared. Otherwise both go into a fresh copy, and holders of the old row see no change.
    if (In(column) && In(column).Get() != T::DefaultInstance()) {
      Add(column).MergeFrom(static_cast<const Row&>(*other));
    } else {
      In(column) = other;
    }
  }

  static constexpr NestedAccess kAccess = {
      [](const void* column) -> size_t { return In(column) ? 1 : 0; },
      [](const void* column, size_t) -> const Row& { return *In(column); },
      [](void* column) -> Row& { return Add(column); },
      Merge,
      []() -> const Row& { return *T::DefaultInstance(); },
  };
};

template <class T>
class ColumnListOf : public ColumnList {
 public:
  explicit ColumnListOf(const T& row) : ColumnList(FullTypeName(typeid(T))) {
    DescribeColumns(row, *this);
    Finish();
  }

  template <class V>
  void Add(const T& row, const V& member, int number, const char* memberName,
           const char* name = "") {
    Column column{};
    column.number = number;
    column.kind = kKindOf<V>;
    if constexpr (std::is_enum_v<V>) {
      // The words hold their values as int32_t, so an enum on a narrower type stops the build
      // here.
      static_assert(sizeof(V) == sizeof(int32_t));
      SetWords(column, WordsOf(V{}));
    }
    ColumnList::Add(row, &member, std::move(column), memberName, name);
  }

  // The compiler prefers this to the plain Add as the closer match; there kKindOf would take the
  // list for an enum.
  template <class U>
  void Add(const T& row, const Rows<U>& member, int number, const char* memberName,
           const char* name = "") {
    Column column{};
    column.number = number;
    column.kind = ColumnKind::Rows;
    SetNested(column, RowsAccess<U>::kAccess);
    ColumnList::Add(row, &member, std::move(column), memberName, name);
  }

  template <class U>
  void Add(const T& row, const Nested<U>& member, int number, const char* memberName,
           const char* name = "") {
    Column column{};
    column.number = number;
    column.kind = ColumnKind::Row;
    SetNested(column, SingleRowAccess<U>::kAccess);
    ColumnList::Add(row, &member, std::move(column), memberName, name);
  }
};

template <class T>
const std::shared_ptr<T>& RowOf<T>::DefaultInstance() {
  // There must be only one: merging knows the empty row by this pointer. Unset columns show it, so
  // a change to it would appear in all of them.
  static const auto instance = std::make_shared<T>();
  return instance;
}

template <class T>
std::shared_ptr<T> RowOf<T>::ParseFrom(std::string_view bytes) {
  auto row = std::make_shared<T>();
  // The qualified call reaches the base's merge even if T declares a MergeFrom that hides it.
  row->Row::MergeFrom(bytes);
  return row;
}

template <class T>
const ColumnList& RowOf<T>::Columns() const {
  static const ColumnListOf<T> columns(*DefaultInstance());
  return columns;
}

}  // namespace Master
