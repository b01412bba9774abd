/*
 * Writes the carried state as text, which PushInfo and PopInfo put into the log, and registers its
 * four record types. The text of the whole is built from one block for each list, and each block
 * from the ToString of its records.
 */
#include "partybattle/battle/tower/TowerStatuses.h"

#include "foundation/json/RegisterRecord.h"

namespace RoguePVP {
namespace {

template <class Record>
std::string Lines(const std::string& title, const std::vector<Record>& records) {
  // Each block begins with a line break, so it can follow a heading such as "PushInfo" directly.
  // An empty list still shows its title, as "BossStatusData:0".
  std::string text = '\n' + title + ':' + std::to_string(records.size());
  for (const Record& record : records) text += '\n' + record.ToString();
  return text;
}

}  // namespace

std::string VornStatusData::ToString() const {
  // Hp is written before MaxHp, the reverse of their order in the record.
  return "id:" + std::to_string(Id) + " HP:" + std::to_string(Hp) + '/' + std::to_string(MaxHp) +
         " EXP:" + std::to_string(Exp) + " ATK:" + std::to_string(Attack) +
         " DEF:" + std::to_string(Defense);
}

std::string FriendVornStatsData::ToString() const { return "id:" + std::to_string(Id); }

std::string BossStatusData::ToString() const {
  return "id:" + std::to_string(Id) + " HP:" + std::to_string(Hp) +
         " MaxHp:" + std::to_string(MaxHp);
}

std::string TowerStatuses::ToString() const {
  return Lines("VornStatusData", VornStatuses) + Lines("FriendVornStatsData", FriendVornStatuses) +
         Lines("BossStatusData", BossStatuses);
}

void TowerStatuses::Register() {
  RegisterRecord<VornStatusData>("SoloDuelHistory+VornStatusData").Constructor<>();
  RegisterRecord<FriendVornStatsData>("SoloDuelHistory+FriendVornStatsData").Constructor<>();
  RegisterRecord<BossStatusData>("SoloDuelHistory+BossStatusData").Constructor<>();
  RegisterRecord<TowerStatuses>("RoguePVP.TowerStatuses").Constructor<>();
}

}  // namespace RoguePVP
