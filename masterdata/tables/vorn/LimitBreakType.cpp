/*
 * Adds up the gains of the first limit breaks and picks the material list for a step, bounding
 * each number by the lists the row has.
 */
#include "masterdata/tables/vorn/LimitBreakType.h"

#include <algorithm>
#include <numeric>

#include "masterdata/tables/core/DefineRow.h"

namespace Master {
namespace {

int32_t SumOf(const std::vector<int32_t>& values, int32_t n) {
  // A negative n counts as 0 and a large one as the whole list: of {5, 10, 20}, 2 gives 15 and 9
  // gives 35.
  const auto count = std::clamp<int64_t>(n, 0, static_cast<int64_t>(values.size()));
  return std::accumulate(values.begin(), values.begin() + count, 0);
}

}  // namespace

template class RowOf<LimitBreakType>;

RowDict<std::string, LimitBreakType> LimitBreakType::Dict;

int32_t LimitBreakType::HpTable(int32_t n) const { return SumOf(HpList, n); }
int32_t LimitBreakType::AttackTable(int32_t n) const { return SumOf(AttackList, n); }
int32_t LimitBreakType::DefenseTable(int32_t n) const { return SumOf(DefenseList, n); }

const std::vector<int32_t>& LimitBreakType::Items(int32_t step) const {
  // Static, because the caller gets a reference that must outlive the call.
  static const std::vector<int32_t> none;
  const std::vector<int32_t>* const lists[] = {&Items0List, &Items1List, &Items2List,
                                               &Items3List, &Items4List, &Items5List};
  const bool isThere = step >= 0 && static_cast<size_t>(step) < std::size(lists);
  return isThere ? *lists[step] : none;
}

}  // namespace Master
