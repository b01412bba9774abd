#pragma once

// The one registration per class. Layout files, calls by name, animation events, delayed calls,
// field access and scripts all use it. List a class once, in its own source file, in a function
// that the library's Register… function calls at program start:
//
//   void TitlePanel::Register() {
//     Registry::Class<TitlePanel, Component>("TitlePanel")
//         .ForScripts()
//         .Fields<&TitlePanel::speed, &TitlePanel::logo>()
//         .Field("Speed", &TitlePanel::speed)  // by another name
//         .Property<&TitlePanel::Caption, &TitlePanel::SetCaption>("caption")
//         .Operations<&TitlePanel::Show, &TitlePanel::Hide>()
//         .Operation<&TitlePanel::OnClickStart>("OnClickStart", kOpenToLinks)
//         .Operation<Taking<int>(&TitlePanel::Open)>("Open");  // one of several overloads
//   }
//
// A component's operation that returns a Routine starts it. Such a one takes its arguments by
// value, since it outlives the call.
//
// Fields stand in the order of their declaration. A class of no component (a record, a static
// class) is listed in the same way, without the base. The same name twice stops the program.
//
// Scripts may keep what they are given. An operation or property that returns a plain reference
// promises that the thing stays where it is for as long as the object that was asked.

#include <bit>
#include <string_view>

#include "engine/object/Types.h"

namespace engine {

inline constexpr bool kOpenToLinks = true;

// Chooses an overload by its argument types.
template <class... Arguments>
struct TakingArguments {
  template <class Result, class C>
  constexpr auto operator()(Result (C::*function)(Arguments...)) const {
    return function;
  }
  template <class Result, class C>
  constexpr auto operator()(Result (C::*function)(Arguments...) const) const {
    return function;
  }
  template <class Result>
  constexpr auto operator()(Result (*function)(Arguments...)) const {
    return function;
  }
};
template <class... Arguments>
inline constexpr TakingArguments<Arguments...> Taking;

namespace detail {

template <class R>
Value Result(R&& result) {
  using Plain = std::remove_cvref_t<R>;
  if constexpr (std::is_same_v<Plain, Value>) {
    return std::forward<R>(result);
  } else if constexpr (std::is_lvalue_reference_v<R> && RecordType<Plain>) {
    return ToValue(ReferTo(const_cast<Plain*>(&result)));
  } else {
    return Convert<Plain>::From(std::forward<R>(result));
  }
}

// What a call by name gives: a routine is started instead, and goes on by itself.
template <class R>
using Returned = std::conditional_t<std::is_same_v<R, Routine>, void, R>;

template <class... P>
struct Parameters {
  static constexpr size_t kCount = sizeof...(P);
  static std::span<const TypeInfo* const> Types() {
    static const TypeInfo* const types[kCount + 1] = {&TypeOf<std::remove_cvref_t<P>>()...,
                                                      nullptr};
    return {types, kCount};
  }
};

template <class F>
struct Callable;
template <class R, class C, class... P>
struct Callable<R (C::*)(P...)> {
  using ResultType = Returned<R>;
  using ParameterList = Parameters<P...>;
  template <auto function, class T, size_t... I>
  static Value Call(void* self, std::span<const Value> given, std::index_sequence<I...>) {
    C* object = static_cast<T*>(self);  // the function may be one of a base class
    if constexpr (std::is_void_v<R>) {
      (object->*function)(Argument<P>(given[I])...);
      return {};
    } else if constexpr (std::is_same_v<R, Routine>) {
      object->StartRoutine((object->*function)(Argument<P>(given[I])...));
      return {};
    } else {
      return Result<R>((object->*function)(Argument<P>(given[I])...));
    }
  }
};
template <class R, class C, class... P>
struct Callable<R (C::*)(P...) const> : Callable<R (C::*)(P...)> {};
template <class R, class C, class... P>
struct Callable<R (C::*)(P...) noexcept> : Callable<R (C::*)(P...)> {};
template <class R, class... P>
struct Callable<R (*)(P...)> {
  using ResultType = R;
  using ParameterList = Parameters<P...>;
  template <auto function, class T, size_t... I>
  static Value Call(void*, std::span<const Value> given, std::index_sequence<I...>) {
    if constexpr (std::is_void_v<R>) {
      function(Argument<P>(given[I])...);
      return {};
    } else {
      return Result<R>(function(Argument<P>(given[I])...));
    }
  }
};

template <auto function, class T>
Value CallThunk(void* self, std::span<const Value> given) {
  using F = Callable<decltype(function)>;
  return F::template Call<function, T>(self, given,
                                       std::make_index_sequence<F::ParameterList::kCount>());
}

// The name of what a pointer points to, out of the compiler's "… = &Panel::speed]"; g++ writes some
// of them in brackets.
template <auto member>
constexpr std::string_view NameOf() {
  constexpr std::string_view text = __PRETTY_FUNCTION__;
  constexpr size_t close = text.find_first_of(";]", text.find('='));
  constexpr size_t end = text[close - 1] == ')' ? close - 1 : close;
  constexpr size_t start = text.find_last_of(":& ", end - 1) + 1;
  return text.substr(start, end - start);
}

}  // namespace detail

template <class T>
class ClassBuilder {
 public:
  explicit ClassBuilder(ClassInfo& info) : info_(info) {}

  ClassBuilder& ForScripts() {
    info_.forScripts = true;
    return *this;
  }

  // Members by their own names.
  template <auto... members>
  ClassBuilder& Fields() {
    (Field(std::string(detail::NameOf<members>()), members), ...);
    return *this;
  }
  template <auto... functions>
  ClassBuilder& Operations() {
    (Operation<functions>(std::string(detail::NameOf<functions>())), ...);
    return *this;
  }

  template <class M, class C>
  ClassBuilder& Field(std::string name, M C::*member) {
    M T::*own = member;
    engine::Field& field = Add(std::move(name), TypeOf<M>());
    // A pointer to a data member is its distance from the start of the object.
    field.offset = std::bit_cast<ptrdiff_t>(own);
    return *this;
  }
  template <class M>
  ClassBuilder& Field(std::string name, M* fixed) {
    engine::Field& field = Add(std::move(name), TypeOf<std::remove_const_t<M>>());
    field.fixed = const_cast<std::remove_const_t<M>*>(fixed);
    field.isStatic = true;
    field.isConstant = std::is_const_v<M>;
    return *this;
  }

  // Functions that read as a field. Static functions make a static property.
  template <auto get, auto set = nullptr>
  ClassBuilder& Property(std::string name) {
    using Getter = detail::Callable<decltype(get)>;
    static_assert(Getter::ParameterList::kCount == 0,
                  "a getter takes nothing, not even the object");
    engine::Field& field =
        Add(std::move(name), TypeOf<std::remove_cvref_t<typename Getter::ResultType>>());
    field.isProperty = true;
    field.isStatic = !std::is_member_function_pointer_v<decltype(get)>;
    field.get = [](void* self) { return detail::CallThunk<get, T>(self, {}); };
    if constexpr (!std::is_same_v<decltype(set), std::nullptr_t>) {
      field.set = [](void* self, const Value& value) {
        detail::CallThunk<set, T>(self, std::span(&value, 1));
      };
    }
    return *this;
  }

  template <auto function>
  ClassBuilder& Operation(std::string name, bool openToLinks = false) {
    using F = detail::Callable<decltype(function)>;
    // Overloads stand together, so that they can be handed on as one range.
    auto place = info_.operations.end();
    while (place != info_.operations.begin() && std::prev(place)->name != name) --place;
    if (place == info_.operations.begin()) place = info_.operations.end();
    info_.operations.insert(
        place, {&info_, std::move(name), &detail::CallThunk<function, T>, F::ParameterList::Types(),
                &TypeOf<std::remove_cvref_t<typename F::ResultType>>(),
                !std::is_member_function_pointer_v<decltype(function)>, openToLinks});
    return *this;
  }

  template <class... P>
  ClassBuilder& Constructor() {
    info_.constructors.push_back({&info_, "", &Construct<P...>, detail::Parameters<P...>::Types(),
                                  &TypeOf<std::shared_ptr<T>>(), true, false});
    return *this;
  }

 private:
  engine::Field& Add(std::string name, const TypeInfo& type) {
    engine::Field& field = info_.fields.emplace_back();
    field.owner = &info_;
    field.name = std::move(name);
    field.type = &type;
    return field;
  }

  template <class... P>
  static Value Construct(void*, std::span<const Value> given) {
    return [&]<size_t... I>(std::index_sequence<I...>)->Value {
      (void)given;
      return std::make_shared<T>(detail::Argument<P>(given[I])...);
    }
    (std::index_sequence_for<P...>());
  }

  ClassInfo& info_;
};

class EnumerationBuilder {
 public:
  explicit EnumerationBuilder(ClassInfo& info) : info_(info) {}
  EnumerationBuilder& ForScripts() {
    info_.forScripts = true;
    return *this;
  }
  template <class E>
  EnumerationBuilder& Entry(std::string name, E value) {
    info_.entries.emplace_back(std::move(name), static_cast<int64_t>(value));
    return *this;
  }

 private:
  ClassInfo& info_;
};

class Registry {
 public:
  template <class T, class Base = void>
  static ClassBuilder<T> Class(std::string name) {
    ClassInfo& info = ClassOf<T>();
    if constexpr (!std::is_void_v<Base>) {
      info.base = &ClassOf<Base>();
      info.toBase = [](void* self) -> void* { return static_cast<Base*>(static_cast<T*>(self)); };
    }
    Enter(info, std::move(name));
    return ClassBuilder<T>(info);
  }

  template <class E>
  static EnumerationBuilder Enumeration(std::string name) {
    ClassInfo& info = ClassOf<E>();
    Enter(info, std::move(name));
    return EnumerationBuilder(info);
  }

  static const ClassInfo* Find(std::string_view name);  // null for an unknown one
  static const std::vector<ClassInfo*>& All();          // in the order of registration

 private:
  static void Enter(ClassInfo& info, std::string name);
};

}  // namespace engine
