/*
 * Keeps the shop's rows by id, hands them out sorted, and turns the JSON in a row's Action into a
 * reward on demand.
 */
#include "masterdata/tables/meta/EmeraldShopItem.h"

#include <algorithm>

#include "foundation/json/JsonUtil.h"
#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<EmeraldShopItem>;

RowDict<std::string, EmeraldShopItem> EmeraldShopItem::Dict;

std::shared_ptr<PresentCommand> EmeraldShopItem::ActionCommand() {
  using Reward = std::shared_ptr<PresentCommand>;
  // A parsed reward is kept and shared by later callers; a null one is not, so the text is read
  // again next time.
  if (!actionCommand_) {
    const std::string_view json = Action;
    actionCommand_ = MarloxLib::Qs::JsonUtil::Deserialize<Reward>(json).value_or(nullptr);
  }
  return actionCommand_;
}

Rows<EmeraldShopItem> EmeraldShopItem::List() {
  Rows<EmeraldShopItem> rows;
  for (const auto& [id, row] : Dict) rows.push_back(row);
  // The sort is stable, so rows with equal Order stay as Dict yields them.
  std::stable_sort(rows.begin(), rows.end(),
                   [](const auto& a, const auto& b) { return a->Order < b->Order; });
  return rows;
}

}  // namespace Master
