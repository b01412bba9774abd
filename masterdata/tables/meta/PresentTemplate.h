/*
 * Declares the row of a present, with name and message in three columns apiece.
 */
#pragma once

#include "masterdata/tables/core/Row.h"

namespace Master {

// A ready-made present.
class PresentTemplate : public RowOf<PresentTemplate> {
 public:
  COLUMN(1, std::string, Id);
  COLUMN(2, std::string, Name);
  COLUMN(3, std::string, Message);
  // Held as text, not as a nested PresentCommand.
  COLUMN(4, std::string, Action);
  COLUMN(5, std::string, NameZhTw);
  COLUMN(6, std::string, MessageZhTw);
  COLUMN(7, std::string, NameEn);
  COLUMN(8, std::string, MessageEn);
};

}  // namespace Master
