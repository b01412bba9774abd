/*
 * Describes a C++ type by a constant TypeInfo that the compiler works out: its kind, and functions
 * that read, write and copy a value in place. Containers, enumerations, references and records
 * also carry the address of their ClassOf function, not its result, so a record may hold a list of
 * its own type. The Describe specialisations put a table of functions on a container's ClassInfo;
 * these take void pointers, cast them back to the concrete container and pass new elements through
 * ToElement.
 */
#pragma once

// TypeOf<T>(): a C++ type as the type of a field, an argument or a result. Lists and maps of any
// element work without being registered. Comes with Convert.h.

#include <array>

#include <tsl/ordered_map.h>

#include "engine/object/Convert.h"

namespace engine {

template <class T>
const TypeInfo& TypeOf();

namespace detail {

template <class T>
inline constexpr bool kIsList = false;
template <class E>
inline constexpr bool kIsList<std::vector<E>> = true;
template <class E, size_t count>
inline constexpr bool kIsList<std::array<E, count>> = true;
template <class T>
inline constexpr bool kIsMap = false;
template <class K, class V, class... Rest>
inline constexpr bool kIsMap<tsl::ordered_map<K, V, Rest...>> = true;
template <class T>
inline constexpr bool kIsReference = std::is_pointer_v<T>;
template <class T>
inline constexpr bool kIsReference<Ref<T>> = true;
template <class T>
inline constexpr bool kIsReference<std::shared_ptr<T>> = true;
template <class T>
inline constexpr bool kIsFunction = false;
template <class S>
inline constexpr bool kIsFunction<std::function<S>> = true;

// What stands for a type where a value of it is kept.
template <class T>
struct KeptAs {
  using Type = T;
};
// Raw pointers in a list are kept as Refs: MakeType gives std::vector<T*> the class of
// std::vector<Ref<T>>, which also satisfies the assertion in ListOperationsOf.
template <class T>
struct KeptAs<std::vector<T*>> {
  using Type = std::vector<Ref<T>>;
};

// Drops the const of what is pointed at, so const T* and T* lead to the same ClassInfo.
template <class T>
struct Pointee {
  using Type = std::remove_const_t<std::remove_pointer_t<T>>;
};
template <class T>
struct Pointee<Ref<T>> {
  using Type = T;
};
template <class T>
struct Pointee<std::shared_ptr<T>> {
  using Type = std::remove_const_t<T>;
};

// A script's value as an element. Nobody who goes through a list of records expects none among
// them.
template <class E>
E ToElement(const Value& value) {
  E element = ToKeep<E>(value);
  // True for element types with use_count(), such as std::shared_ptr. An empty one is refused
  // before the container is changed.
  if constexpr (requires { element.use_count(); }) {
    if (!element) throw ConversionError("none where an object is needed");
  }
  return element;
}

template <class List>
const ListOperations& ListOperationsOf() {
  using E = typename List::value_type;
  static_assert(!std::is_pointer_v<E>, "a list that a script keeps would not see its objects go");
  static const ListOperations operations{
      [](const void* list) { return static_cast<int>(static_cast<const List*>(list)->size()); },
      [](void* list, int index, const Reference& holder) -> Value {
        // at() throws for an index out of range, also for a negative one, which turns into a huge
        // size_t.
        auto& items = *static_cast<List*>(list);
        // std::vector<bool> packs its elements, so there is no bool whose address could be taken;
        // a truth value goes out as a copy.
        if constexpr (std::is_same_v<E, bool>) {
          return Value::Of(static_cast<bool>(items.at(index)));
        } else {
          return ReadInPlace<E>(&items.at(index), holder);
        }
      },
      [](void* list, int index, const Value& value) {
        static_cast<List*>(list)->at(index) = ToElement<E>(value);
      },
      nullptr,
      nullptr,
      &TypeOf<E>()};
  return operations;
}

template <class E>
const ListOperations& GrowingListOperationsOf() {
  using List = std::vector<E>;
  static const ListOperations operations = [] {
    // Begins with the table for a fixed length, where insert and remove are null, and fills in
    // these two.
    ListOperations growing = ListOperationsOf<List>();
    growing.insert = [](void* list, int index, const Value& value) {
      auto& items = *static_cast<List*>(list);
      // The index runs from 0 to the size, where the size itself appends. The value is converted
      // before the list grows, so a failed conversion leaves it as it was.
      items.insert(items.begin() + index, ToElement<E>(value));
    };
    growing.remove = [](void* list, int index) {
      auto& items = *static_cast<List*>(list);
      items.erase(items.begin() + index);
    };
    return growing;
  }();
  return operations;
}

template <class Map>
const MapOperations& MapOperationsOf() {
  using K = typename Map::key_type;
  using V = typename Map::mapped_type;
  static_assert(!std::is_pointer_v<V>, "a map that a script keeps would not see its objects go");
  static const MapOperations operations{
      [](const void* map) { return static_cast<int>(static_cast<const Map*>(map)->size()); },
      [](void* map, int index) -> Value {
        return (static_cast<Map*>(map)->begin() + index)->first;
      },
      [](void* map, const Value& key, const Reference& holder) -> Value {
        auto& items = *static_cast<Map*>(map);
        auto found = items.find(key.To<K>());
        // A missing key reads as none. The iterator's second is const in this map; value() gives
        // the element that can be changed.
        return found == items.end() ? Value() : ReadInPlace<V>(&found.value(), holder);
      },
      [](void* map, const Value& key, const Value& value) {
        // A key that is already there keeps its place in the order; a new one goes to the end.
        static_cast<Map*>(map)->insert_or_assign(key.To<K>(), ToElement<V>(value));
      },
      [](void* map, const Value& key) { return static_cast<Map*>(map)->erase(key.To<K>()) > 0; },
      &TypeOf<V>()};
  return operations;
}

template <class T>
constexpr TypeInfo MakeType() {
  if constexpr (std::is_void_v<T>) {
    return {TypeKind::None, 0, nullptr, nullptr, nullptr};
  } else {
    TypeInfo type{TypeKind::Any, 0, nullptr, &ReadInPlace<T>, nullptr};
    // A type that cannot be assigned keeps null for write and copy.
    if constexpr (std::is_copy_assignable_v<T>) {
      type.write = &WriteInPlace<T>;
      type.copy = [](void* to, const void* from) {
        *static_cast<T*>(to) = *static_cast<const T*>(from);
      };
    }
    // bool has to come before the integral types, being one itself. An int16_t becomes an Integer
    // with bytes 2; a type that fits no branch stays Any.
    if constexpr (std::is_same_v<T, bool>)
      type.kind = TypeKind::Truth;
    else if constexpr (std::is_integral_v<T>)
      type.kind = TypeKind::Integer, type.bytes = sizeof(T);
    else if constexpr (std::is_floating_point_v<T>)
      type.kind = TypeKind::Real, type.bytes = sizeof(T);
    else if constexpr (std::is_enum_v<T>)
      type.kind = TypeKind::Enumeration, type.classInfo = &ClassOf<T>;
    else if constexpr (std::is_same_v<T, std::string>)
      type.kind = TypeKind::Text;
    else if constexpr (kIsFunction<T>)
      type.kind = TypeKind::Function;
    else if constexpr (kIsList<T>)
      type.kind = TypeKind::List, type.classInfo = &ClassOf<typename KeptAs<T>::Type>;
    else if constexpr (kIsMap<T>)
      type.kind = TypeKind::Map, type.classInfo = &ClassOf<T>;
    else if constexpr (kIsReference<T>)
      type.kind = TypeKind::Reference, type.classInfo = &ClassOf<typename Pointee<T>::Type>;
    else if constexpr (RecordType<T>)
      type.kind = TypeKind::Record, type.classInfo = &ClassOf<T>;
    return type;
  }
}

}  // namespace detail

template <class E>
struct Describe<std::vector<E>> {
  static void In(ClassInfo& info) { info.list = &detail::GrowingListOperationsOf<E>(); }
};

template <class E, size_t count>
struct Describe<std::array<E, count>> {
  static void In(ClassInfo& info) { info.list = &detail::ListOperationsOf<std::array<E, count>>(); }
};

template <class K, class V, class... Rest>
struct Describe<tsl::ordered_map<K, V, Rest...>> {
  static void In(ClassInfo& info) {
    info.map = &detail::MapOperationsOf<tsl::ordered_map<K, V, Rest...>>();
  }
};

template <class T>
const TypeInfo& TypeOf() {
  static constexpr TypeInfo type = detail::MakeType<T>();
  return type;
}

}  // namespace engine
