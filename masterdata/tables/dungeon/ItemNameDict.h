/*
 * Holds a dictionary as a list of rows: each entry pairs a key with a nested List, which in turn
 * holds the ItemName rows for that key.
 */
#pragma once

#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/dungeon/ItemName.h"

namespace Master {

// Names for unidentified items, by their fitting type.
class ItemNameDict : public RowOf<ItemNameDict> {
 public:
  struct Types {
    class List : public RowOf<List> {
     public:
      COLUMN(1, Rows<ItemName>, List_List, "list");
    };

    class DictEntry : public RowOf<DictEntry> {
     public:
      COLUMN(1, std::string, Key);
      COLUMN(2, Nested<List>, Value);
    };
  };

  COLUMN(1, Rows<Types::DictEntry>, DictList);
};

}  // namespace Master
