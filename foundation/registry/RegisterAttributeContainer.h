#pragma once

// A family of classes that are chosen by a text id at run time, such as the effects of skills. The
// family lists its classes in one table, each with its ids:
//
//   const RegisterAttributeContainer<Special> kSpecials = {
//       Listed<Heal>("HEAL"),
//       Listed<Blow>("BLOW", "BLOW_FAR"),
//   };
//   auto special = kSpecials.CreateEmptyObject(id);

#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/system/Error.h"
#include "foundation/TypeName.h"
#include "foundation/collections/OrderedMap.h"

namespace MarloxLib::Qs {

// An id that no class of the family has.
class NotRegisterdClass : public engine::Error {
 public:
  using Error::Error;
};

template <class C>
struct ListedClass {
  std::vector<std::string_view> keys;
};

template <class C, class... Keys>
ListedClass<C> Listed(Keys... keys) {
  return {{keys...}};
}

template <class T>
class RegisterAttributeContainer {
 public:
  using Factory = std::unique_ptr<T> (*)();

  struct Registration {
    template <class C>
    Registration(ListedClass<C> listed)
        : keys(std::move(listed.keys)),
          factory([]() -> std::unique_ptr<T> { return std::make_unique<C>(); }) {}

    std::vector<std::string_view> keys;
    Factory factory;
  };

  RegisterAttributeContainer(std::initializer_list<Registration> registrations) {
    for (const Registration& registration : registrations) Add(registration);
  }

  // For a family whose table stands in several files.
  void Add(const Registration& registration) {
    for (std::string_view key : registration.keys) {
      const bool isNew = registry_.insert_or_assign(std::string(key), registration.factory).second;
      if (!isNew) duplicates_.emplace_back(key);
    }
  }

  bool Contains(std::string_view key) const { return registry_.contains(key); }

  std::unique_ptr<T> CreateEmptyObject(std::string_view key) const {
    const auto found = registry_.find(key);
    if (found != registry_.end()) return found->second();
    throw NotRegisterdClass("not found '" + std::string(key) + "' in " + SimpleTypeName(typeid(T)));
  }

  // Ids that are listed twice; the last class has them. A test of each family wants none.
  const std::vector<std::string>& Duplicates() const { return duplicates_; }

 private:
  OrderedMap<std::string, Factory> registry_;
  std::vector<std::string> duplicates_;
};

// The same for classes that are added one by one.
template <class T>
class Registerable {
 public:
  using Factory = std::function<std::unique_ptr<T>()>;

  static void Register(std::string_view name, Factory factory) {
    Registry()[std::string(name)] = std::move(factory);
  }

  static std::unique_ptr<T> CreateEmptyObject(std::string_view name) {
    const auto found = Registry().find(name);
    if (found != Registry().end()) return found->second();
    throw engine::Error("not found '" + std::string(name) + "' in Regsterable<" +
                        SimpleTypeName(typeid(T)) + ">");
  }

  static bool IsRegister(std::string_view name) { return Registry().contains(name); }

 private:
  static OrderedMap<std::string, Factory>& Registry() {
    static OrderedMap<std::string, Factory> registry;
    return registry;
  }
};

}  // namespace MarloxLib::Qs
