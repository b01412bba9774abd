#pragma once

// Lists a row class in the registry: its columns become fields under their names in the code, and
// with them the rows that stand inside its own. Operations and run-time members are added as for
// any other class:
//
//   RegisterRow<Ability>().Operations<&Ability::NumOfLevel>();

#include <bit>

#include "engine/object/Registry.h"
#include "foundation/TypeName.h"
#include "masterdata/tables/core/Row.h"

namespace engine {

// An unset column shows the default row.
template <class T>
struct Convert<Master::Nested<T>> {
  static Value From(const Master::Nested<T>& column) { return column.Get(); }
  static Master::Nested<T> To(const Value& value) { return value.To<std::shared_ptr<T>>(); }
};

}  // namespace engine

namespace Master {

template <class T>
engine::ClassBuilder<T> RegisterRow();

template <class T>
class RowFields {
 public:
  explicit RowFields(engine::ClassBuilder<T>& builder) : builder_(builder) {
    const T row;
    DescribeColumns(row, *this);
  }

  template <class V>
  void Add(const T& row, const V& member, int, const char* name, const char* = "") {
    const ptrdiff_t offset =
        reinterpret_cast<const char*>(&member) - reinterpret_cast<const char*>(&row);
    builder_.Field(name, std::bit_cast<V T::*>(offset));
    RegisterInner(static_cast<const V*>(nullptr));
  }

 private:
  static void RegisterInner(const void*) {}
  template <class U>
  static void RegisterInner(const Rows<U>*) {
    RegisterRow<U>();
  }
  template <class U>
  static void RegisterInner(const Nested<U>*) {
    RegisterRow<U>();
  }

  engine::ClassBuilder<T>& builder_;
};

// Calling it again only gives the builder.
template <class T>
engine::ClassBuilder<T> RegisterRow() {
  engine::ClassInfo& info = engine::ClassOf<T>();
  if (!info.name.empty()) return engine::ClassBuilder<T>(info);
  auto builder = engine::Registry::Class<T>(FullTypeName(typeid(T)));
  builder.ForScripts();
  RowFields<T> fields(builder);
  return builder;
}

}  // namespace Master
