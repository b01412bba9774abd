/*
 * Parses the two parameter texts of a skill on first use and keeps both results for later calls.
 */
#include "masterdata/tables/vorn/PassiveSkill.h"

#include "foundation/json/JsonUtil.h"
#include "masterdata/tables/core/DefineRow.h"
#include "masterdata/tables/vorn/JsonColumn.h"

namespace Master {

template class RowOf<PassiveSkill>;

RowDict<int32_t, PassiveSkill> PassiveSkill::Dict;

const std::shared_ptr<const Json>& PassiveSkill::ParamWithBurst(bool bursted) {
  updateCache();
  // The bool is the index: false takes Param, true BurstParam.
  return cachedParams_[bursted];
}

void PassiveSkill::updateCache() {
  if (isCached_) return;
  // Set before parsing, so a broken text is not parsed and logged again.
  isCached_ = true;
  const auto parse = [this](const std::string& text, const char* column) {
    return MarloxLib::Qs::JsonUtil::StartWithJsonObjectChar(text) ? ParseJsonColumn(*this, column)
                                                                  : nullptr;
  };
  cachedParams_ = {parse(Param, "Param"), parse(BurstParam, "BurstParam")};
}

}  // namespace Master
