/*
 * Looks up a quest's table row for its accessors, and throws an error naming the QuestId when the
 * table has no such row.
 */
#include "home/quests/Quest.h"

#include "engine/system/Error.h"
#include "masterdata/formats/pqMasterDataPatch.h"

namespace Master {

std::string Quest::Title() const { return pqMasterDataPatch::pqTitle(Row()); }
std::string Quest::Desc() const { return pqMasterDataPatch::pqDesc(Row()); }

const QuestTemplate& Quest::Row() const {
  const auto row = Template();
  if (!row) throw engine::Error("no quest " + std::to_string(QuestId));
  return *row;
}

}  // namespace Master
