/*
 * Keeps the grades in a list and finds them by position.
 */
#include "masterdata/tables/meta/PvpGrade.h"

#include "engine/system/Log.h"
#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<PvpGrade>;

Rows<PvpGrade> PvpGrade::List;

const std::shared_ptr<PvpGrade>& PvpGrade::At(int32_t grade) {
  // With 5 rows, grades 0 to 4 are found, while 5 and -1 get the default row.
  if (grade >= 0 && static_cast<size_t>(grade) < List.size()) return List[grade];
  engine::Log::Warning("There is no grade " + std::to_string(grade));
  return DefaultInstance();
}

}  // namespace Master
