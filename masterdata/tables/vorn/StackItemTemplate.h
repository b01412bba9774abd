/*
 * Maps the columns of a countable item to typed fields, with translated names and descriptions
 * beside the base texts, and declares the table that holds the rows.
 */
#pragma once

#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/core/RowDict.h"

namespace Master {

// One kind of countable item outside the dungeon.
class StackItemTemplate : public RowOf<StackItemTemplate> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, std::string, Type);
  COLUMN(3, std::string, Special);
  COLUMN(4, int32_t, Param);
  COLUMN(5, std::string, Name);
  COLUMN(6, std::string, Desc);
  COLUMN(7, int32_t, Order);
  COLUMN(8, std::string, NameZhTw);
  // The name alone has this variant; descriptions have none.
  COLUMN(9, std::string, NameZhHk);
  COLUMN(10, std::string, NameEn);
  COLUMN(11, std::string, DescZhTw);
  COLUMN(12, std::string, DescEn);

  static RowDict<int32_t, StackItemTemplate> Dict;
};

}  // namespace Master
