#pragma once

#include <string>
#include <string_view>

#include "foundation/json/JsonExtension.h"
#include "tools/gameserver/world/Account.h"

namespace gameserver {

// One call on its way through its handler.
struct Call {
  World& world;
  const Json& body;
  std::string device;
  std::string content;        // the hash of that which its game has fetched
  Account* caller = nullptr;  // none before the login, which sets it

  Account& Me() const { return *caller; }

  // Members of the body. One that is missing or of another type refuses the call.
  template <class T>
  T Get(std::string_view key) const {
    try {
      return MarloxLib::Qs::JsonExtension::Get<T>(body, key);
    } catch (const JsonError&) {
      throw kMalformed;
    }
  }
  template <class T>
  T Get(std::string_view key, T missing) const {
    return Has(key) ? Get<T>(key) : missing;
  }
  // A code or a number as people type it: in any case, with blanks around it, and in the wide
  // letters of Japanese keyboards. It comes in small ones.
  std::string GetTyped(std::string_view key) const;
  bool Has(std::string_view key) const {
    const auto found = body.find(key);
    return found != body.end() && !found->is_null();
  }

  // "ids" as so many sets of so many slots, each id at most once in a set, and the one in use.
  Sets GetSets(size_t fewest, size_t most, size_t slots, std::string_view currentKey) const;
};

// The row of a table that a call names.
template <class Dict, class Key>
auto RowNamed(const Dict& dict, const Key& id) {
  auto row = dict.Find(id);
  Need(row != nullptr, kUnknown);
  return row;
}

// Parts of answers, to be joined with Json::update.
Json Currencies(const Account& account);
Json Clocks(const Account& account);  // stamina and duel points
Json RateUp(const Account& account);
Json StackItems(const Account& account);  // the list itself

}  // namespace gameserver
