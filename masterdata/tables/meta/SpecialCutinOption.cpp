/*
 * Instantiates the row code for home screen notices and defines their map by string key.
 */
#include "masterdata/tables/meta/SpecialCutinOption.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<SpecialCutinOption>;

RowDict<std::string, SpecialCutinOption> SpecialCutinOption::Dict;

}  // namespace Master
