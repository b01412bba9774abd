#pragma once

#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/core/RowDict.h"
#include "masterdata/tables/meta/PresentCommand.h"

namespace Master {

// Something that the player buys with emeralds.
class EmeraldShopItem : public RowOf<EmeraldShopItem> {
 public:
  COLUMN(1, std::string, Id);
  COLUMN(2, std::string, Name);
  COLUMN(3, std::string, Desc);
  COLUMN(4, int32_t, StackItemId);
  COLUMN(5, int32_t, Order);
  COLUMN(6, int32_t, Price);
  COLUMN(7, int32_t, RequireHomeLevel);
  COLUMN(8, std::string, Action);
  COLUMN(9, std::string, NameZhTw);
  COLUMN(10, std::string, DescZhTw);
  COLUMN(11, std::string, Image);
  COLUMN(12, std::string, NameEn);
  COLUMN(13, std::string, DescEn);

  // The reward that Action describes, read at first use; none when it is empty. Throws a JsonError.
  std::shared_ptr<PresentCommand> ActionCommand();

  static Rows<EmeraldShopItem> List();  // by Order
  static RowDict<std::string, EmeraldShopItem> Dict;

 private:
  std::shared_ptr<PresentCommand> actionCommand_;
};

}  // namespace Master
