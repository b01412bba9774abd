#pragma once

#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/core/RowDict.h"

namespace Master {

// The steps by which a vorn passes its limits: what each gives and takes.
class LimitBreakType : public RowOf<LimitBreakType> {
 public:
  COLUMN(1, std::string, Id);
  COLUMN(2, std::string, Name);
  COLUMN(3, std::vector<int32_t>, HpList);
  COLUMN(4, std::vector<int32_t>, AttackList);
  COLUMN(5, std::vector<int32_t>, DefenseList);
  COLUMN(6, std::vector<int32_t>, Items0List);
  COLUMN(7, std::vector<int32_t>, Items1List);
  COLUMN(8, std::vector<int32_t>, Items2List);
  COLUMN(9, std::vector<int32_t>, Items3List);
  COLUMN(10, std::vector<int32_t>, Items4List);
  COLUMN(11, std::vector<int32_t>, Items5List);

  // What the first `n` steps add together. Beyond the last one nothing is added.
  int32_t HpTable(int32_t n) const;
  int32_t AttackTable(int32_t n) const;
  int32_t DefenseTable(int32_t n) const;

  // The materials for the limit break after `step` others: one code per vorn that it takes. Empty
  // beyond the lists.
  const std::vector<int32_t>& Items(int32_t step) const;

  static RowDict<std::string, LimitBreakType> Dict;
};

}  // namespace Master
