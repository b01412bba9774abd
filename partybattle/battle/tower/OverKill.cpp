// When a party-battle skill ends a stage of the tower, the boss stays as a ghost for one more turn,
// in which the members that have caught the fever fire their skills at it for points.

#include <algorithm>

#include "account/MonsterVorn.h"
#include "dungeon/core/commands/CommandHelper.h"
#include "dungeon/core/commands/JsonText.h"
#include "engine/system/GeneralRandom.h"
#include "foundation/Configure.h"
#include "masterdata/tables/dungeon/Enemy.h"
#include "partybattle/battle/PVPEngine.h"

namespace RogueLib {
namespace {

// The luck part runs from the least to the most rate as Luck goes from 0 to 100, and each candy
// adds one point before the cap. With the defaults, Luck 40 gives 25 + 35 * 40 / 100 = 39; 10
// candies make it 49, and 50 candies make 89, cut to 80. The member must have a vorn.
int FeverChance(const EnemyClass& member, int candy) {
  const float least = Configure::GetFloat("Tower.SkillFeverRateMin", 25);
  const float most = Configure::GetFloat("Tower.SkillFeverRateMax", 60);
  const float byLuck = least + (most - least) * static_cast<float>(member.pvpData.vorn->Luck) / 100;
  return std::min(Configure::GetInt("Tower.SkillFeverRateCap", 80),
                  candy + Calculation::Truncate(byLuck));
}

// Not by the battle's generator: the fever is the one thing that a second pass need not repeat.
bool Catches(float percent) {
  return static_cast<float>(engine::GeneralRandom::Range(0, 100)) < percent;
}

}  // namespace

void PVPEngine::ClearOverKill() {
  IsOverKillMode = IsSkipTurnToNext = IsUsedPvpSkill = false;
  TargetEnemyNo = OverKillCombo = 0;
  FromPos.Clear();
  FromDir = DIRECTION::NONE;
  OverKillNoList.clear();
}

// ClearOverKill leaves UsedCandy alone, since DrawFever still adds it to the chances; this one
// drops the count as well.
void PVPEngine::OverKillReset() {
  ClearOverKill();
  UsedCandy = 0;
}

// Unless all the conditions of the first line hold, it returns false and changes nothing.
bool PVPEngine::StartOverKill(EnemyClass& struck) {
  if (!IsCoverParty || struck.pvpData.partyNo != 2 || !IsEndGame() || !IsUsedPvpSkill) return false;
  Configure::Log("Dev", "no:" + std::to_string(struck.enemyNo) +
                            "/not killed: " + std::to_string(struck.hitPoint) +
                            "/param:" + struck.DriverParamToString());

  // The ghost need not be the body that was struck. A split child gives way to its owner, and a
  // member of party 2 with the BIGBOSS parameter comes before that owner; charaBossEnemyNo then
  // follows the choice.
  EnemyClass* boss = &struck;
  if (struck.IsSplitChild()) {
    if (EnemyClass* owner = struck.GetSplitOwner()) boss = owner;
    for (EnemyClass* member : FindInParty(2)) {
      if (member->IsDriverParam("BIGBOSS")) boss = member;
    }
    charaBossEnemyNo = boss->enemyNo;
  }
  // Marks the ghost and learns in one step whether it was one already, so SkillFinish is queued
  // for the first blow and not again for blows at the ghost.
  const bool wasGhost = std::exchange(boss->IsGhost, true);
  if (!wasGhost) {
    COMMAND::DATA(Message::SkillFinish).Target(boss->enemyNo).Queue();
    Configure::Log("Dev", "Set Target:" + std::to_string(boss->enemyNo) +
                              "/ param:" + boss->DriverParamToString());
  }
  IsSkipTurnToNext = !IsOverKillMode;  // there is one such turn
  TargetEnemyNo = boss->enemyNo;
  // The first blow is noted at the boss's own place, a later one at the place of the body it
  // struck. FellBoss uses this as the origin.
  FromPos = wasGhost ? struck.position : boss->position;
  FromDir = struck.direction;
  return true;
}

void PVPEngine::DrawFever() {
  Configure::Log("Dev", "Calc UsedCandy:" + std::to_string(UsedCandy));
  OverKillCombo = 0;
  OverKillNoList.clear();

  std::vector<EnemyClass*> members = enemyManager->FindAllEnemy();
  std::erase_if(members, [](const EnemyClass* member) {
    return member->IsDead() || member->pvpData.partyNo != 1 || !member->pvpData.vorn;
  });
  int sum = 0;
  for (const EnemyClass* member : members) sum += FeverChance(*member, UsedCandy);
  // The sum of the single chances is divided by the rate: members with 39, 49 and 80 make 168, and
  // 168 / 8 gives 21 percent for all at once.
  const float chanceOfAll =
      static_cast<float>(sum) / Configure::GetFloat("Tower.SkillFeverAllRate", 8);
  const bool catchAll =
      Catches(chanceOfAll) || Configure::GetBool("SoloDuel.SkillFeverForceAllCombo");
  Configure::Log("Dev", "Calc AllFever. percent:" + std::to_string(chanceOfAll));
  if (catchAll) Configure::Log("Dev", "Set AllFever: true");

  // Members without a skill go only now: they have raised the chance of all, but have nothing to
  // fire.
  std::erase_if(members, [](const EnemyClass* member) { return !member->pvpData.Skill(); });
  for (const EnemyClass* member : members) {
    if (catchAll || Catches(static_cast<float>(FeverChance(*member, UsedCandy)))) {
      OverKillNoList.push_back(member->enemyNo);
    }
  }
  // When nobody caught the fever, the first member with a skill gets it, so the list stays empty
  // only if no living member has one.
  if (OverKillNoList.empty() && !members.empty()) {
    OverKillNoList.push_back(members.front()->enemyNo);
    Configure::Log("Dev", "Set follow up fever No:" + std::to_string(OverKillNoList.front()));
  }
}

// Needs TargetEnemyNo, FromPos and FromDir as StartOverKill left them, so it has to run before
// ClearOverKill wipes them.
void PVPEngine::FellBoss() {
  EnemyClass& boss = enemyManager->FindEnemy(TargetEnemyNo);
  boss.pvpData.killCountUp();
  COMMAND::Helper::AddSE(boss.ExcelData().DeadSoundName);
  COMMAND::DATA(COMMAND::ACTION::NONE, Message::EnemyDefeated, Params(boss.Name()),
                JsonText().Add("messageId", boss.DestroyMessageId()).Add("addTime", 2000))
      .Target(TargetEnemyNo)
      .FromToDirection(boss.position, FromPos, FromDir)
      .Queue();
}

}  // namespace RogueLib
