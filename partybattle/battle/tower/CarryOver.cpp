// Every stage of the tower is a new battle: wounds are taken out of one and put into the next.

#include <algorithm>

#include "account/MonsterVorn.h"
#include "foundation/Configure.h"
#include "partybattle/battle/PVPEngine.h"

namespace RogueLib {
namespace {

void LogCarried(const std::string& lines) { Configure::Log("Game.DebugSoloDuel.PushPop", lines); }

}  // namespace

// Walks all characters once and sorts them into three lists. A split owner of party 2 is noted by
// its excelId. A member of party 1 with a vorn goes by id alone when it is outside, otherwise with
// its figures.
RoguePVP::TowerStatuses PVPEngine::PushInfo() const {
  RoguePVP::TowerStatuses carried;
  for (const RoguePVP::Character* member : characters->FindAll()) {
    const EnemyClass& body = member->enemyClass();
    if (member->partyNo == 2 && !member->outside && body.IsSplitOwner()) {
      carried.BossStatuses.push_back({body.excelId, body.hitPoint, body.maxHitPoint});
    }
    if (member->partyNo != 1 || !member->vorn) continue;
    if (member->outside) {
      carried.FriendVornStatuses.push_back({member->vorn->Id});
    } else {
      // The values go in by position, so they must keep the field order of VornStatusData: Id,
      // MaxHp, Hp, Exp, Attack, Defense. Exp is left at 0 here.
      carried.VornStatuses.push_back(
          {member->vorn->Id, body.maxHitPoint, body.hitPoint, 0, body.attack, body.defense});
    }
  }
  LogCarried("PushInfo" + carried.ToString());
  return carried;
}

// What souls and friends have added to the hit points lasts for one stage.
void PVPEngine::ResetBaseHp(std::vector<RoguePVP::VornStatusData>& vorns) const {
  // Works on the list in place; a status whose vorn has no character here keeps its figures. With
  // a spawn value of 800, 900/1200 becomes 800/800 and 500/1200 becomes 500/800.
  for (RoguePVP::VornStatusData& status : vorns) {
    const RoguePVP::Character* member = characters->GetInVornId(status.Id);
    if (!member) continue;
    status.MaxHp = PVPEnemyManager::SpawnHitPoint(*member->vorn);
    status.Hp = std::min(status.Hp, status.MaxHp);
  }
  LogCarried("ResetBaseHp\nVornStatusData:" + std::to_string(vorns.size()));
}

void PVPEngine::PopInfo(const RoguePVP::TowerStatuses& carried) {
  // A carried 0 leaves the stat alone and a negative value becomes 0. A vorn's Hp goes round this
  // helper, because 0 there is a real result that must not turn into full health.
  const auto take = [](int& stat, int value) {
    if (value != 0) stat = std::max(value, 0);
  };
  std::string lines = "PopInfo" + carried.ToString();
  for (const RoguePVP::VornStatusData& status : carried.VornStatuses) {
    const RoguePVP::Character* member = status.Id ? characters->GetInVornId(status.Id) : nullptr;
    if (!member || member->enemyNo == 0) continue;
    EnemyClass& body = member->enemyClass();
    take(body.maxHitPoint, status.MaxHp);
    body.hitPoint = std::max(status.Hp, 0);
    take(body.attack, status.Attack);
    take(body.defense, status.Defense);
  }

  const std::vector<EnemyClass*> team = FindInParty(2);
  for (const RoguePVP::BossStatusData& status : carried.BossStatuses) {
    const auto boss = std::ranges::find(team, status.Id, &EnemyClass::excelId);
    if (boss != team.end()) {
      take((*boss)->hitPoint, status.Hp);
    } else if (status.Id != 0) {
      lines += "\nPop enemy is not found";
    }
  }
  LogCarried(lines);
}

}  // namespace RogueLib
