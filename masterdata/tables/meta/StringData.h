#pragma once

#include "masterdata/tables/core/Row.h"

namespace Master {

// The text behind a message code.
class StringData : public RowOf<StringData> {
 public:
  COLUMN(1, std::string, Id);
  COLUMN(2, std::string, Text);
  COLUMN(3, std::string, TextZhTw);
  COLUMN(4, std::string, TextZhHk);
  COLUMN(5, std::string, TextEn);
};

}  // namespace Master
