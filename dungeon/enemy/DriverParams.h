#pragma once

// The switches that make one kind of enemy behave unlike another. Tables, floor events, skills and
// scripts write them as text, and a saved run keeps that text:
//
//   FLY,BIND2:5,DANGER_ESCAPE:req=hp&type=lessthan&rate=30
//
// A key is bare, has a plain value, or has entries. Letter case and blanks count. Every key that
// the rules read is listed in DriverKeys.cpp.

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/collections/OrderedMap.h"

namespace RogueLib {

class DriverParams {
 public:
  using Entries = OrderedMap<std::string, std::string>;

  void Clear() { items_.clear(); }
  void Add(std::string_view text);  // a key that is there already gets the new value
  void Remove(std::string_view key);
  void Update(std::string_view key, const Entries& entries);

  bool Has(std::string_view key) const { return Find(key) != nullptr; }
  bool HasPrefix(std::string_view prefix) const;

  // A plain value is the one entry, named as its key. A name that stands twice counts as absent.
  Entries EntriesOf(std::string_view key) const;
  std::optional<std::string_view> Entry(std::string_view key, std::string_view name) const;
  std::optional<int> Number(std::string_view key, std::string_view name) const;
  std::string_view Plain(std::string_view key) const { return Entry(key, key).value_or(""); }

  // The plain number, which stands for every entry, or else the entry of this name.
  std::optional<int> NumberFor(std::string_view key, std::string_view name) const;
  void SetNumber(std::string_view key, const std::string& name, int number);

  std::string ToString() const;

 private:
  struct Item {
    std::string key;
    std::string value;
  };

  const Item* Find(std::string_view key) const;

  std::vector<Item> items_;  // a handful: a scan beats a hash
};

}  // namespace RogueLib
