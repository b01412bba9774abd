#pragma once

#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/core/RowDict.h"

namespace Master {

// A mark by which party battles group vorns.
class PvpAttribute : public RowOf<PvpAttribute> {
 public:
  COLUMN(1, std::string, Id);
  COLUMN(2, std::string, Name);
  COLUMN(3, std::string, Desc);
  COLUMN(4, std::string, Image);
  COLUMN(5, std::string, NameZhTw);
  COLUMN(6, std::string, NameEn);
  COLUMN(7, std::string, DescZhTw);
  COLUMN(8, std::string, DescEn);

  std::string SpriteName() const;  // of the icon in the vorn's details

  // The one that marks a vorn on its small icons: the first with "type" in its id. None for a vorn
  // without one.
  static std::shared_ptr<PvpAttribute> TypeMark(const Rows<PvpAttribute>& attributes);

  static RowDict<std::string, PvpAttribute> Dict;
};

}  // namespace Master
