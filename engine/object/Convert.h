#pragma once

// How C++ types become values and back: numbers, texts, enumerations, records, lists, maps,
// functions, and references to objects of the engine. Include it where values are made or read.

#include <concepts>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/object/ClassInfo.h"
#include "engine/object/Value.h"

namespace engine {

// A reference to something, under its real class where that is registered.
Reference ReferTo(void* pointer, const ClassInfo& type);
Reference ReferTo(Object* object);
const ClassInfo* RegisteredClassOf(std::type_index type);

template <class T>
Reference ReferTo(T* pointer, std::shared_ptr<void> owner = nullptr) {
  if (!pointer) return {};
  if constexpr (std::is_base_of_v<Object, T>) {
    Reference reference = ReferTo(static_cast<Object*>(pointer));
    if (reference.type == &ClassOf<Object>() && RegisteredClassOf(typeid(T))) {
      reference.type = &ClassOf<T>();  // its own class is not registered
      reference.pointer = pointer;
    }
    // An object that is copied like a record may have no other owner than this reference.
    if constexpr (std::is_copy_constructible_v<T>) reference.owner = std::move(owner);
    return reference;
  } else {
    // A class that knows its own shared pointer can be handed out by any pointer.
    if constexpr (requires { pointer->weak_from_this(); }) {
      if (!owner) owner = pointer->weak_from_this().lock();
    }
    Reference reference{&ClassOf<T>(), pointer, std::move(owner), {}, false};
    if constexpr (std::is_polymorphic_v<T>) {
      if (const ClassInfo* real = RegisteredClassOf(typeid(*pointer))) {
        reference.type = real;
        reference.pointer = dynamic_cast<void*>(pointer);
      }
    }
    return reference;
  }
}

inline Value ToValue(Reference reference) {
  return reference.pointer ? Value::Of(std::move(reference)) : Value();
}

template <>
struct Convert<Value> {
  static const Value& From(const Value& value) { return value; }
  static const Value& To(const Value& value) { return value; }
};

template <>
struct Convert<bool> {
  static Value From(bool value) { return Value::Of(value); }
  static bool To(const Value& value) { return value.ToTruth(); }
};

template <class T>
struct Convert<T, std::enable_if_t<std::is_integral_v<T> || std::is_enum_v<T>>> {
  static Value From(T value) { return Value::Of(static_cast<int64_t>(value)); }
  static T To(const Value& value) { return static_cast<T>(value.ToInteger(sizeof(T))); }
};

template <class T>
struct Convert<T, std::enable_if_t<std::is_floating_point_v<T>>> {
  static Value From(T value) { return Value::Of(static_cast<double>(value)); }
  static T To(const Value& value) { return static_cast<T>(value.ToBoundedReal()); }
};

template <>
struct Convert<std::string> {
  static Value From(std::string value) { return Value::Of(std::move(value)); }
  static std::string To(const Value& value) { return value.ToText(); }
};
template <>
struct Convert<std::string_view> {
  static Value From(std::string_view value) { return Value::Of(std::string(value)); }
  static std::string_view To(const Value& value) { return value.ToText(); }
};
template <>
struct Convert<const char*> {
  static Value From(const char* value) { return Value::Of(std::string(value)); }
};
template <size_t N>
struct Convert<char[N]> : Convert<const char*> {};

template <>
struct Convert<Reference> {
  static Value From(Reference reference) { return ToValue(std::move(reference)); }
};

template <class T>
struct Convert<T*, std::enable_if_t<std::is_class_v<T>>> {
  static Value From(T* pointer) {
    return ToValue(ReferTo(const_cast<std::remove_const_t<T>*>(pointer)));
  }
  static T* To(const Value& value) {
    return static_cast<T*>(value.ToPointer(ClassOf<std::remove_const_t<T>>()));
  }
};

template <class T>
struct Convert<Ref<T>> {
  static Value From(Ref<T> object) { return ToValue(ReferTo(object.Get())); }
  static Ref<T> To(const Value& value) { return static_cast<T*>(value.ToPointer(ClassOf<T>())); }
};

// Who keeps such a list keeps references, which tell when an object is gone.
template <class T>
struct Convert<std::vector<T*>> {
  using Kept = std::vector<Ref<T>>;
  static Value From(const std::vector<T*>& objects) { return Kept(objects.begin(), objects.end()); }
  static std::vector<T*> To(const Value& value) {
    std::vector<T*> living;
    for (const Ref<T>& object : value.To<Kept>()) {
      if (object) living.push_back(object.Get());
    }
    return living;
  }
};

template <class T>
struct Convert<std::optional<T>> {
  static Value From(const std::optional<T>& optional) {
    return optional ? Value(*optional) : Value();
  }
  static std::optional<T> To(const Value& value) {
    return value.IsNone() ? std::nullopt : std::optional<T>(value.To<T>());
  }
};

template <class T>
struct Convert<std::shared_ptr<T>> {
  using Plain = std::remove_const_t<T>;
  static Value From(const std::shared_ptr<T>& pointer) {
    auto plain = std::const_pointer_cast<Plain>(pointer);
    return ToValue(ReferTo(plain.get(), plain));
  }
  static std::shared_ptr<T> To(const Value& value) {
    return std::static_pointer_cast<Plain>(value.ToShared(ClassOf<Plain>()));
  }
};

// Everything else is a record. By value, a copy goes out and a copy comes in.
template <class T, class>
struct Convert {
  static constexpr bool kRecord = true;
  static Value From(T value) {
    auto copy = std::make_shared<T>(std::move(value));
    return ToValue(ReferTo(copy.get(), copy));
  }
  static T To(const Value& value) {
    auto* record = static_cast<T*>(value.ToPointer(ClassOf<T>()));
    if (!record) throw ConversionError("none where " + ClassOf<T>().name + " is needed");
    return *record;
  }
};

template <class T>
concept RecordType = requires {
  Convert<T>::kRecord;
};

namespace detail {

// A value as the argument P of a function. References to records reach the record itself.
template <class P>
decltype(auto) Argument(const Value& value) {
  using Plain = std::remove_cvref_t<P>;
  if constexpr (std::is_reference_v<P> && RecordType<Plain>) {
    auto* record = static_cast<Plain*>(value.ToPointer(ClassOf<Plain>()));
    if (!record) throw ConversionError("none where an object is needed");
    return static_cast<Plain&>(*record);
  } else if constexpr (std::is_same_v<P, const std::string&>) {
    return value.ToText();
  } else if constexpr (std::is_same_v<Plain, Value>) {
    return static_cast<const Value&>(value);
  } else {
    return value.To<Plain>();
  }
}

// What a function may change goes to it by reference.
template <class P, class Plain = std::remove_cvref_t<P>>
inline constexpr bool kIsLent = RecordType<Plain> && (std::is_same_v<P, Plain&> ||
                                                      (std::is_same_v<P, const Plain&> &&
                                                       !std::is_copy_constructible_v<Plain>));

// Lives as long as a call does. A script that keeps what it was lent finds it gone afterwards.
class Loan : public Object {};

// An argument P on its way into a function that takes values.
template <class P, class MaybeLoan>
Value ToArgument(P&& argument, MaybeLoan& loan) {
  if constexpr (kIsLent<P>) {
    Value value = &argument;
    auto& reference = std::get<Reference>(value.content);
    if (!reference.owner && !reference.guarded) {
      reference.guard = &loan;
      reference.guarded = true;
    }
    return value;
  } else {
    return std::forward<P>(argument);
  }
}

}  // namespace detail

template <class Result, class... Arguments>
struct Convert<std::function<Result(Arguments...)>> {
  static Value From(std::function<Result(Arguments...)> function) {
    if (!function) return {};
    return Value::Of(std::make_shared<const Function>(
        [function = std::move(function)](std::span<const Value> given) {
          return Call(function, given, std::index_sequence_for<Arguments...>());
        }));
  }
  static std::function<Result(Arguments...)> To(const Value& value) {
    if (value.IsNone()) return nullptr;
    value.ToFunction();  // throws when it is none
    auto function = std::get<std::shared_ptr<const Function>>(value.content);
    return [function](Arguments... arguments) -> Result {
      std::conditional_t<(detail::kIsLent<Arguments> || ...), detail::Loan, std::monostate> loan;
      const Value given[sizeof...(Arguments) + 1] = {
          detail::ToArgument<Arguments>(std::forward<Arguments>(arguments), loan)..., Value()};
      (void)loan;
      Value result = (*function)(std::span(given, sizeof...(Arguments)));
      if constexpr (!std::is_void_v<Result>) return result.To<Result>();
    };
  }

 private:
  template <size_t... I>
  static Value Call(const std::function<Result(Arguments...)>& function,
                    std::span<const Value> given, std::index_sequence<I...>) {
    static const Value none;
    auto at = [&](size_t i) -> const Value& { return i < given.size() ? given[i] : none; };
    (void)at;
    if constexpr (std::is_void_v<Result>) {
      function(detail::Argument<Arguments>(at(I))...);
      return {};
    } else {
      return function(detail::Argument<Arguments>(at(I))...);
    }
  }
};

template <>
struct Convert<Function> {
  static Value From(Function function) {
    return Value::Of(std::make_shared<const Function>(std::move(function)));
  }
  static Function To(const Value& value) {
    const Function* function = value.ToFunction();
    return function ? *function : Function();
  }
};

// What a field or element gives when it is read where it stands: records, lists and maps by
// reference.
template <class T>
Value ReadInPlace(void* place, const Reference& holder) {
  T& value = *static_cast<T*>(place);
  if constexpr (RecordType<T>) {
    return ToValue({&ClassOf<T>(), &value, holder.owner, holder.guard, holder.guarded});
  } else {
    return Convert<T>::From(value);
  }
}

// A value as something that outlasts the call. A record that stands within another thing ends with
// that, so a copy of it is kept.
template <class T>
T ToKeep(const Value& value) {
  T kept = value.To<T>();
  if constexpr (requires { kept.use_count(); }) {
    using Record = std::remove_const_t<typename T::element_type>;
    if (!kept || kept.use_count() > 0) return kept;
    if constexpr (std::is_copy_constructible_v<Record> && !std::is_abstract_v<Record>) {
      return std::make_shared<Record>(*kept);
    } else {
      throw ConversionError("this belongs to something else");
    }
  }
  return kept;
}

template <class T>
void WriteInPlace(void* place, const Value& value) {
  *static_cast<T*>(place) = ToKeep<T>(value);
}

}  // namespace engine

#include "engine/object/Types.h"
