/*
 * Declares the row of a notice and the map that holds such rows by string key.
 */
#pragma once

#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/core/RowDict.h"

namespace Master {

// A notice that the home screen shows.
class SpecialCutinOption : public RowOf<SpecialCutinOption> {
 public:
  COLUMN(1, std::string, Id);
  COLUMN(2, std::string, Title);
  COLUMN(3, std::string, Message);
  COLUMN(4, std::string, MoveTo);
  COLUMN(5, int32_t, Pose);
  COLUMN(6, std::string, NextUrl);
  COLUMN(7, std::string, OptionStr);
  // Title and Message have further columns by language from here on; MoveTo, NextUrl and OptionStr
  // have none and are the same for every language.
  COLUMN(8, std::string, TitleZhTw);
  COLUMN(9, std::string, TitleZhHk);
  COLUMN(10, std::string, MessageZhTw);
  COLUMN(11, std::string, MessageZhHk);
  COLUMN(12, std::string, TitleEn);
  COLUMN(13, std::string, MessageEn);

  static RowDict<std::string, SpecialCutinOption> Dict;
};

}  // namespace Master
