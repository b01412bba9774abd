/*
 * Looks up the table row of a counter by StatId each time its name or description is asked for, so
 * the record itself holds only numbers.
 */
#include "account/UserStat.h"

#include "engine/object/Registry.h"
#include "foundation/locale/pqLocalization.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/meta/UserStatTemplate.h"

namespace Master {

const std::shared_ptr<UserStatTemplate>& UserStat::Template() const {
  return UserStatTemplate::Dict.At(StatId);
}

const std::string& UserStat::Name() const { return Template()->Name; }

// Takes the text from the column that the current locale names, and passes the row's own Desc
// along as well.
std::string UserStat::Desc() const {
  const UserStatTemplate& row = *Template();
  return pqMasterDataPatch::FilledTextIn(row, pqLocalization::CurrentLocaleInfo().DescTableField,
                                         row.Desc);
}

void UserStat::Register() {
  engine::Registry::Class<UserStat>("Master.UserStat")
      .ForScripts()
      .Fields<&UserStat::StatId, &UserStat::Num, &UserStat::OrigNum>()
      .Property<&UserStat::Template>("Template")
      .Property<&UserStat::Name>("Name")
      .Property<&UserStat::Desc>("Desc");
}

}  // namespace Master
