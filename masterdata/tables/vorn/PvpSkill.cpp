/*
 * Parses a skill's parameter on first use and keeps the result, even a failed one.
 */
#include "masterdata/tables/vorn/PvpSkill.h"

#include "foundation/Configure.h"
#include "masterdata/tables/core/DefineRow.h"
#include "masterdata/tables/vorn/JsonColumn.h"

namespace Master {

template class RowOf<PvpSkill>;

RowDict<int32_t, PvpSkill> PvpSkill::Dict;

const std::shared_ptr<const Json>& PvpSkill::ParamJson() {
  if (!isParsed_ && !Param.empty()) {
    // Set before parsing, so a broken text is logged only once.
    isParsed_ = true;
    paramJson_ = ParseJsonColumn(*this, "Param");
    if (!paramJson_) Configure::Log("Dev", "<color=red><b>PVPスキル展開エラー</b></color>");
  }
  return paramJson_;
}

}  // namespace Master
