/*
 * Instantiates the row code for statistics and defines their two maps, by number and by string.
 */
#include "masterdata/tables/meta/UserStatTemplate.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<UserStatTemplate>;

RowDict<int32_t, UserStatTemplate> UserStatTemplate::Dict;
RowDict<std::string, UserStatTemplate> UserStatTemplate::DictByName;

}  // namespace Master
