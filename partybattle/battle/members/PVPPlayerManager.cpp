/*
 * Lets rules that speak of "the player" work on a member of a party. targetEnemyNo says who has
 * the role, and playerClass() looks that member up anew on each call, so a change of the number
 * takes effect at once. KilledEnemy credits the kill to that member and sees the victim through
 * its death, while the split methods copy status within that member's party. With the number at 0
 * they all work on the empty slot.
 */
#include "partybattle/battle/members/PVPPlayerManager.h"

#include "dungeon/Run.h"
#include "dungeon/core/commands/JsonText.h"
#include "engine/object/Registry.h"
#include "foundation/Configure.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "partybattle/battle/PVPEngine.h"

namespace RogueLib {
namespace {

std::vector<EnemyClass*> PartyOf(const EnemyClass& member) {
  const PVPEngine& engine = PVPEngine::Instance();
  return engine.FindInParty(engine.PartyNo(member.enemyNo));
}

// Changes only whose fall is shown: the tally, the death and the sound stay with the target
// itself. Without an owner or the setting it is the target that falls.
const EnemyClass& ShownFalling(const EnemyClass& target) {
  const EnemyClass* owner = target.IsSplitChild() ? target.GetSplitOwner() : nullptr;
  if (!owner || !Configure::GetBool("QT-3334-2")) return target;
  Configure::Log("QT-3334-2.log", target.Name() + "は" + owner->Name() + "の子供なので、代わりに" +
                                      owner->Name() + "が死ぬ！");
  return *owner;
}

}  // namespace

PVPPlayerManager& PVPPlayerManager::Instance() { return *PVPEngine::Instance().playerManager; }

EnemyClass& PVPPlayerManager::playerClass() const { return members_.FindEnemy(targetEnemyNo); }

void PVPPlayerManager::KilledEnemy(int enemyNo, bool, bool, bool) {
  EnemyClass* target = members_.Find(enemyNo);
  // The order matters. An overkill stops here before the death is claimed, so the target can still
  // be killed later. ClaimDeath comes last and lets a death through once, so a second report of it
  // adds no kill.
  if (!target || PVPEngine::Instance().StartOverKill(*target) || !target->ClaimDeath()) return;

  EnemyClass& role = playerClass();
  role.pvpData.killCountUp();
  members_.Dead(enemyNo);
  COMMAND::Helper::AddSE(target->ExcelData().DeadSoundName);
  if (target->IsRock()) {
    COMMAND::DATA(Message::RockBroken, Params(target->Name())).Target(enemyNo).Queue();
    target->CheckSkillOnDie(*target);
  } else {
    ShownFalling(*target).ShowDeath(target->DestroyMessageId(), 3000, role.position,
                                    role.direction);
  }
}

bool PVPPlayerManager::IfDefenseCriticalHit(const EnemyClass& enemy, int enemyexcelId) {
  const auto row = ExcelDataManager::Instance()->GetEnemyData(enemyexcelId);
  // The two rates are added: 5 from the table and 10 from the parameter make 15. A missing row
  // counts as 0.
  const int rate = (row ? row->CriticalHitRate : 0) + enemy.GetDriverParamValue("CRITICAL_RATE", 0);
  return run::Dice().Probability(rate);
}

bool PVPPlayerManager::IsSplitOwner() const { return !playerClass().IsSplitChild(); }

EnemyClass* PVPPlayerManager::GetSplitOwner() const { return playerClass().GetSplitOwner(); }

void PVPPlayerManager::CopySplitAll(const CharacterData& characterData) {
  for (EnemyClass* member : PartyOf(playerClass())) {
    if (member->IsSplitChild()) member->CopyStatus(characterData);
  }
}

void PVPPlayerManager::DamageedSplit() {
  // Without this test the members of an ordinary party would all take on the status of the one
  // with the role.
  if (!playerClass().IsSplitParam()) return;
  for (EnemyClass* member : PartyOf(playerClass())) member->CopyStatus(playerClass());
}

void PVPPlayerManager::Register() {
  using M = PVPPlayerManager;
  engine::Registry::Class<M>("RogueLib.PVPPlayerManager")
      .ForScripts()
      .Fields<&M::targetEnemyNo>()
      .Property<&M::Instance>("Instance")
      .Property<&M::playerClass>("playerClass")
      .Operations<&M::Reset, &M::KilledEnemy, &M::IfDefenseCriticalHit, &M::IsSplitOwner,
                  &M::GetSplitOwner, &M::CopySplitAll, &M::DamageedSplit>();
}

}  // namespace RogueLib
