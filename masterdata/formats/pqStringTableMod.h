/*
 * Gives pqCollectionMod a lookup in a table that the object itself owns.
 */
#pragma once

#include "foundation/collections/OrderedMap.h"
#include "masterdata/formats/pqCollectionMod.h"

// Translates texts by a table.
class pqStringTableMod : public pqCollectionMod {
 public:
  using Table = OrderedMap<std::string, std::string>;

  explicit pqStringTableMod(Table table) : StringTable(std::move(table)) {}
  static pqStringTableMod Create(Table table) { return pqStringTableMod(std::move(table)); }

  // An unknown key gives nullopt, while a key whose text is empty gives that empty text.
  std::optional<std::string> LookupString(const std::string& key) const override {
    const auto found = StringTable.find(key);
    return found == StringTable.end() ? std::nullopt : std::optional(found->second);
  }

  const Table StringTable;
};
