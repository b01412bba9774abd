#pragma once

// What the program knows about a class at run time. Registry.h tells how a class is listed; this
// header holds what the listing becomes. Layout files, calls by name, animation events, scripts and
// field access all read the same ClassInfo.

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/object/Component.h"
#include "engine/object/Value.h"

namespace engine {

enum class TypeKind : uint8_t {
  None,
  Truth,
  Integer,
  Real,
  Text,
  Enumeration,
  Record,
  Reference,
  List,
  Map,
  Function,
  Any
};

// A C++ type as the type of a field, an argument or a result.
struct TypeInfo {
  TypeKind kind;
  uint8_t bytes;              // of numbers
  ClassInfo& (*classInfo)();  // of enumerations, records, references, lists and maps; else null
  // Fields only. Records, lists and maps are read by reference into their holder.
  Value (*read)(void* place, const Reference& holder);
  void (*write)(void* place, const Value& value);
  void (*copy)(void* to, const void* from) = nullptr;  // as an assignment does
};

struct Field {
  const ClassInfo* owner;
  std::string name;
  const TypeInfo* type;
  ptrdiff_t offset = 0;   // within the class that lists it
  void* fixed = nullptr;  // of a static field: its place
  // Of a property: the functions behind it. A property without `set` can only be read.
  Value (*get)(void* self) = nullptr;
  void (*set)(void* self, const Value& value) = nullptr;
  bool isProperty = false;
  bool isStatic = false;
  bool isConstant = false;  // cannot be written, and is read as a copy
};

struct Operation {
  const ClassInfo* owner;
  std::string name;
  Value (*call)(void* self, std::span<const Value> arguments);  // `self` is null for static ones
  std::span<const TypeInfo* const> parameters;
  const TypeInfo* result;
  bool isStatic;
  bool openToLinks;  // web pages and app links may call it
};

struct ListOperations {
  int (*size)(const void* list);
  Value (*get)(void* list, int index, const Reference& holder);
  void (*set)(void* list, int index, const Value& value);
  void (*insert)(void* list, int index, const Value& value);  // null for arrays, as is `remove`
  void (*remove)(void* list, int index);
  const TypeInfo* element;
};

struct MapOperations {
  int (*size)(const void* map);
  Value (*key)(void* map, int index);
  Value (*get)(void* map, const Value& key, const Reference& holder);  // none when absent
  void (*set)(void* map, const Value& key, const Value& value);
  bool (*remove)(void* map, const Value& key);
  const TypeInfo* value;
};

class ClassInfo {
 public:
  std::string name;  // "Namespace.Outer+Inner"; empty when the class is not registered
  std::string_view SimpleName() const;  // without namespace and enclosing class
  std::type_index type;
  const ClassInfo* base = nullptr;
  void* (*toBase)(void*) = nullptr;
  bool forScripts = false;

  // In the order of declaration, without those of the base.
  std::vector<Field> fields;
  std::vector<Operation> operations;
  std::vector<Operation> constructors;
  std::vector<std::pair<std::string, int64_t>> entries;  // of an enumeration

  const ListOperations* list = nullptr;
  const MapOperations* map = nullptr;

  // What C++ itself tells; set for every class that is asked for.
  uint16_t hooks = 0;                           // of components: which ones are overridden
  Component* (*createComponent)() = nullptr;    // null for abstract classes
  std::shared_ptr<void> (*create)() = nullptr;  // of records
  std::shared_ptr<void> (*copy)(const void*) = nullptr;
  void* (*fromObject)(Object*) = nullptr;  // of what the engine owns: the checked cast
  // Of what can stand for other things, as a script's table does for lists and maps: itself as
  // `target`, valid as long as it lives, or null.
  void* (*become)(void* self, const ClassInfo& target) = nullptr;

  explicit ClassInfo(std::type_index type) : type(type) {}

  bool IsA(const ClassInfo& other) const;
  // In the order of declaration, those of the class before those of its base.
  std::vector<const Field*> AllFields() const;
  // These look through the base classes as well. A name that is not there gives null.
  const Field* FindField(std::string_view name) const;
  std::span<const Operation> FindOperations(std::string_view name) const;  // all overloads
  const std::string* EntryName(int64_t value) const;
  const int64_t* EntryValue(std::string_view name) const;

  static Value Read(const Reference& object, const Field& field);
  static void Write(const Reference& object, const Field& field, const Value& value);
  // The overload that suits the number and kind of the arguments best; null when none does.
  static const Operation* Choose(std::span<const Operation> overloads,
                                 std::span<const Value> arguments);
  // Throws when no overload suits, or when the object is destroyed.
  static Value Call(const Reference& object, std::span<const Operation> overloads,
                    std::span<const Value> arguments);

 private:
  friend class Registry;
  struct Member {
    const ClassInfo* owner;
    int field = -1;
    int operation = -1;
    int overloads = 0;
  };
  const Member* FindMember(std::string_view member) const;
  static void* Self(const Reference& object, const ClassInfo& owner);
  mutable std::unordered_map<std::string_view, Member> members_;  // made at the first question
};

// Those that the frame calls only where a class overrides them.
enum Hook : uint16_t {
  kStartHook = 1,
  kStartRoutineHook = 2,
  kFixedHook = 4,
  kMotionHook = 8,
  kFrameHook = 16,
  kLateHook = 32,
  kLifeHooks = 64,
};

// What a class tells about itself without being registered. Specialise it for class templates, as
// Types.h does for lists and maps.
template <class T>
struct Describe {
  static void In(ClassInfo&) {}
};

namespace detail {

template <class T>
constexpr uint16_t HooksOf() {
  // An overridden hook has a type of its own class: the type of &T::OnFrame names where it is
  // declared.
  uint16_t hooks = 0;
  if (!std::is_same_v<decltype(&T::OnStart), void (Component::*)()>) hooks |= kStartHook;
  if (!std::is_same_v<decltype(&T::OnStartRoutine), Routine (Component::*)()>)
    hooks |= kStartRoutineHook;
  if (!std::is_same_v<decltype(&T::OnFixedStep), void (Component::*)()>) hooks |= kFixedHook;
  if (!std::is_same_v<decltype(&T::OnMotionStep), void (Component::*)()>) hooks |= kMotionHook;
  if (!std::is_same_v<decltype(&T::OnFrame), void (Component::*)()>) hooks |= kFrameHook;
  if (!std::is_same_v<decltype(&T::OnLateFrame), void (Component::*)()>) hooks |= kLateHook;
  if (!std::is_same_v<decltype(&T::OnPause), void (Component::*)(bool)> ||
      !std::is_same_v<decltype(&T::OnFocus), void (Component::*)(bool)> ||
      !std::is_same_v<decltype(&T::OnQuit), void (Component::*)()>)
    hooks |= kLifeHooks;
  return hooks;
}

template <class T>
ClassInfo MakeClassInfo() {
  ClassInfo info{typeid(T)};
  if constexpr (std::is_base_of_v<Object, T>) {
    info.fromObject = [](Object* object) -> void* { return dynamic_cast<T*>(object); };
  }
  if constexpr (std::is_base_of_v<Component, T>) {
    info.hooks = HooksOf<T>();
    if constexpr (std::is_default_constructible_v<T>) {
      info.createComponent = []() -> Component* { return new T; };
    }
  } else if constexpr (std::is_class_v<T> && !std::is_abstract_v<T> &&
                       !std::is_base_of_v<Object, T>) {
    if constexpr (std::is_default_constructible_v<T>) {
      info.create = []() -> std::shared_ptr<void> { return std::make_shared<T>(); };
    }
    if constexpr (std::is_copy_constructible_v<T>) {
      info.copy = [](const void* from) -> std::shared_ptr<void> {
        return std::make_shared<T>(*static_cast<const T*>(from));
      };
    }
  }
  Describe<T>::In(info);
  return info;
}

}  // namespace detail

template <class T>
ClassInfo& ClassOf() {
  static ClassInfo info = detail::MakeClassInfo<T>();
  return info;
}

}  // namespace engine
