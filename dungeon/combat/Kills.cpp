// The booking of a kill. What a kill sets off runs inside it, depth first, and may kill again.

#include <algorithm>

#include "dungeon/combat/Notices.h"
#include "dungeon/combat/Specials.h"
#include "dungeon/player/Tools.h"
#include "dungeon/player/bag/Items.h"
#include "foundation/Configure.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/vorn/PassiveSkill.h"

namespace RogueLib {
namespace {

// A chain may grow longer than this, but its bonus stops growing here.
constexpr int kLongestPaidChain = 20;
// This limits only the number shown; the burst points are reckoned from the full bonus.
constexpr int kHighestShownBonus = 999;
constexpr int kDefeatMessageMilliseconds = 3000;

void AnnounceKill(const EnemyClass& enemy, bool withDrops) {
  const std::string usual = IdOf(Message::EnemyDefeated);
  // An enemy can carry its own message id for its destruction; without one the usual id is used.
  const std::string shown(enemy.driverParams.Entry("Message", "Destroy").value_or(usual));
  COMMAND::DATA death =
      FromPlayerTo(enemy.position, ACTION::NONE, Message::EnemyDefeated,
                   Params(ExcelDataManager::Instance()->GetEnemyName(enemy.excelId)));
  death.dataJson = JsonText().Add("messageId", shown).Add("addTime", kDefeatMessageMilliseconds);
  if (withDrops && enemy.haveVornNo > 0)
    death.Item(enemy.haveVornNo).Event(enemy.IsVornHasPlusValue());
  death.Target(enemy.enemyNo).Queue();
  // Only a defeat told with the usual message raises this count. An enemy with a different message
  // of its own is left out of it.
  if (shown == usual) run::Player().CountupKilledEnemy();
}

void GainExperience(const EnemyClass& enemy, bool isShown) {
  PlayerClass& player = run::Player();
  // An empty slot does not stand in the way: with two bursted vorns and the other slots empty, the
  // bonus applies. At the default of 1.5, 100 experience becomes 150 before the player's own rate.
  const bool areAllBursted = std::ranges::all_of(
      player.equippedVorns, [](const PLAYER::VORN& slot) { return slot.bursted || !slot.vorn; });
  const float bonus = areAllBursted ? Configure::GetFloat("Game.AllBurstedExpBonus", 1.5f) : 1.0f;
  const int gained = player.AddExperience(
      Calculation::Truncate(bonus * static_cast<float>(enemy.haveExperience) * player.expRate));
  // What is told is the amount AddExperience returned, not the amount offered to it.
  if (gained > 0 && isShown) {
    AtPlayer(ACTION::NONE, Message::ExperienceGained, Params(gained)).Queue();
  }
}

// Hiding the gain drops only the sound and the message; the gold is added and the counters are
// refreshed either way.
void GainGold(int gold, bool isShown) {
  const int gained = gold > 0 ? run::Player().AddGold(gold) : 0;
  if (gained <= 0) return;
  if (isShown) {
    COMMAND::Helper::AddSE("getCoin");
    AtPlayer(Message::GoldEarned, Params(gained)).Queue();
  }
  RefreshCounters();
}

void GainVorn(const EnemyClass& enemy) {
  if (enemy.haveVornNo <= 0) return;
  AddTo(run::Player().vorn, 1);
  run::Player().getVorns.push_back({enemy.haveVornNo, enemy.haveVornLevel, enemy.haveVornPlusHp,
                                    enemy.haveVornPlusAttack, enemy.haveVornPlusDefense});
  AtPlayer(Message::VornObtained).Item(enemy.haveVornNo).Queue();
  RefreshCounters();
}

// The defeat is queued first so that it is told before the rewards. Experience does not depend on
// withDrops, but the enemy's gold and vorn do.
void HandOver(PlayerManager& m, EnemyClass& enemy, bool withDrops) {
  AnnounceKill(enemy, withDrops);
  const bool isShown = !enemy.IsDriverParam("NotREWORD");
  GainExperience(enemy, isShown);
  if (m.isHellHeim) GainGold(1, false);
  if (withDrops) {
    GainGold(enemy.gold, isShown);
    GainVorn(enemy);
  }
  // The number is cleared as it is read, so the item cannot be handed over a second time. Without
  // drops it is still passed on, and dropEnemyItem then tries the floor instead of the player.
  if (const int itemNo = std::exchange(enemy.haveItemNo, 0)) {
    m.dropEnemyItem(POINT(enemy.position), itemNo, withDrops);
  }
}

void DrainLife(PlayerClass& player) {
  if (player.hitPoint >= player.maxHitPoint) return;
  int64_t percent = 0;
  const PLAYER::VORN* last = nullptr;
  for (const PLAYER::VORN& slot : player.equippedVorns) {
    if (!slot.Passive() || slot.Passive()->Param != "KILLDRAIN") continue;
    // The percentages of the slots add up: two of 5 heal 10 percent, which is 8 of a maximum of
    // 80, but no more than is missing. The announcement names only the last slot that contributed.
    percent += slot.PassivePow();
    last = &slot;
  }
  if (percent <= 0) return;
  const int healed = Bounded(std::min(int64_t{player.maxHitPoint} * Bounded(percent) / 100,
                                      int64_t{player.maxHitPoint} - player.hitPoint));
  player.hitPoint += healed;
  AnnounceSoul(*last);
  Say(Message::HealedByKill, player.name, healed);
}

// Whether the player has taken it all; what he has not stays in the records.
bool Receives(PlayerManager& m, const PlayerManager::FloorItems& items) {
  const auto first = MapManager::ItemFirst(items);
  const auto row = first->ExcelData();
  // An item without a row, or a vorn, is refused here, which makes dropEnemyItem look for a cell
  // on the floor.
  if (!row || KindOf(*row) == ItemKind::Vorn) return false;

  if (KindOf(*row) == ItemKind::Gold) {
    // When no gold could be added the answer is still true, so the gold is removed without a
    // notice rather than laid on the floor.
    if (m.playerClass.AddGold(first->stackCount) == 0) return true;
    COMMAND::Helper::AddSE("getCoin");
    AtPlayer(Message::ItemFell, Params(first->JudgedName())).Queue();
  } else if (KindOf(*row) == ItemKind::Arrows) {
    // With the arrows at their limit the answer is false, and the item goes to the floor.
    if (m.playerClass.arrow >= PLAYER::CONST::MAX_ARROW) return false;
    m.playerClass.AddArrow(first->stackCount);
    COMMAND::Helper::AddSE("getItem");
    AtPlayer(Message::ItemFell, Params(first->JudgedName())).Queue();
    AtPlayer(Message::ItemStowed, Params(first->JudgedName())).Queue();
  } else {
    return m.AddItemFromEnemy(items);
  }
  RefreshCounters();
  return true;
}

// The name of the skill is the whole message, with "{0}" for the enemy; one with "@" is only a
// name.
void AnnounceLastSkill(const EnemyClass& enemy) {
  const Master::Enemy& row = enemy.ExcelData();
  if (row.EnchantAttackName.empty()) return;
  std::string skillName = pqMasterDataPatch::pqEnchantAttackName(row);
  // The mark is looked for in the row's raw name, while the text shown is the one from
  // pqEnchantAttackName.
  if (Contains(row.EnchantAttackName, "@")) {
    COMMAND::DATA(Message::EnemyUsedSkill, Params(enemy.Name(), skillName))
        .Target(enemy.enemyNo)
        .FromToDirection(enemy.position, enemy.position, enemy.direction)
        .Queue();
    return;
  }
  // The step runs later in the queue, so it holds the text and the enemy's name as values and not
  // a reference to the enemy.
  Show([format = std::move(skillName), name = engine::Value::Of(enemy.Name())](RunPort& scene) {
    scene.AddMessage(CompositeFormat(format, {&name, 1}));
  });
}

}  // namespace

void player_side::BookIfDead(const EnemyHandle& enemy) {
  if (enemy.Get() && !enemy.Alive()) run::PlayerSide().KilledEnemy(enemy.enemyNo, true, false);
}

// Books one death from the claim to the last skill. The rewards, the turn's kill count and the
// chain are settled before the "on_kill" skills run, so those skills see the new numbers.
void PlayerManager::KilledEnemy(int enemyNo, bool normalFlag, bool) {
  EnemyClass* enemy = run::Enemy(enemyNo);
  // The claim comes before any reward. Skills run further down may kill and lead back into this
  // method, and a refused claim stops an enemy from being booked twice.
  if (!enemy || !enemy->ClaimDeath()) return;
  run::Roster().Dead(enemyNo);
  playerClass.isLockDirectionFlag = false;
  COMMAND::Helper::AddSE(enemy->ExcelData().DeadSoundName);
  if (isSamurai()) AddBraveChain(1);

  // From the bonus on skills run, and one that brings an enemy onto the floor may take this slot.
  const EnemyHandle victim = enemy->Handle();
  // These copies are taken while the enemy is certainly still in its slot; the steps after the
  // skills rely on them.
  const POINT cell = enemy->position;
  const int excelId = enemy->excelId;
  const bool isRock = enemy->IsRock();
  const bool isOwnKill = enemy->IsLastAttackedPlayer;
  const bool canBeDrained = !isRock && !enemy->IsContainsDriverParam("NotDrain");

  if (isRock) {
    COMMAND::DATA(Message::RockBroken, Params(enemy->Name())).Target(enemyNo).Queue();
  } else {
    HandOver(*this, *enemy, normalFlag);
  }
  AddTo(playerClass.killCountInTurn, 1);
  calcKillBonus(enemy->haveExperience);

  // A broken rock sets off "on_kill" skills even when the player is dead; any other victim needs
  // him alive. If the slot has been taken meanwhile, the handle gives null and the skills run
  // without a target.
  if (isOwnKill && (isRock || !playerClass.IsDead())) {
    CollectInvokePskills("on_kill", kAllVorns, {}, victim.Get());
    // The player is checked again because the skills just run may have killed him.
    if (canBeDrained && !playerClass.IsDead()) DrainLife(playerClass);
  }
  if (!isRock) run::Map().ExecuteEventCommandForEnemyDead(cell.x, cell.y, excelId);
  // The raw pointer may be used here only because the handle still finds the victim.
  if (!playerClass.IsDead() && victim.Get()) CheckSkillOnDie(*enemy);
  CheckBraveSkill();
}

// The chain is counted before the bonus is reckoned, so a first kill pays the plain 1. With the
// default of 0.5 a third kill has 2 links and pays 2, shown as 200. From the twentieth on it pays
// 10.5, shown as 999 though the points use 10.5.
void PlayerManager::calcKillBonus(int burstPoint) {
  PlayerClass& player = playerClass;
  AddTo(player.killChainCount, 1);
  player.UpdateCountMaxCombo(player.killChainCount);
  player.killType = PlayerClass::KILLTYPE::NORMAL;

  float bonus = 1;
  if (player.killChainCount >= 2) {
    player.killType = PlayerClass::KILLTYPE::CHAIN;
    player.killTypeParam = player.killChainCount;
    const int links = std::min(player.killChainCount, kLongestPaidChain) - 1;
    bonus += Configure::GetFloat("Game.ChainKillBonus", 0.5f) * static_cast<float>(links);
  }
  COMMAND::DATA(Message::KillBonus)
      .From(player.position)
      .Item(static_cast<int>(player.killType))
      .Target(player.killChainCount)
      .Event(std::min(Calculation::RoundHalfEven(bonus * 100.0f), kHighestShownBonus))
      .Queue();

  AddBurstPoint(Calculation::Truncate(static_cast<float>(burstPoint) * bonus * player.burstRate *
                                      Configure::GetFloat("Game.BurstRate", 1)));
  player.overkillCount = 0;
}

void PlayerManager::dropEnemyItem(const POINT& dropPosition, int itemNo, bool normalFlag) {
  const FloorItems items = run::Map().FindItem(itemNo);
  if (items.empty()) return;
  const bool isTaken = normalFlag && Receives(*this, items);
  // A zero cell stands for "nowhere to lay it": either the player took the item or the search gave
  // no cell. In both cases the item leaves the map's records.
  const POINT cell = isTaken ? POINT() : run::Map().NearestItemCell(dropPosition);
  if (cell.IsZero()) {
    run::Map().RemoveItem(items);
  } else {
    run::Map().ReleaseItemFromEnemy(items, cell);
  }
}

// Lets a dying enemy use its enchantment command as a last skill. It needs the driver parameter,
// must not be silenced and must win one roll, and the announcement is queued before the skill
// runs.
void PlayerManager::CheckSkillOnDie(EnemyClass& target) {
  if (!target.IsDriverParam("SKILL_ON_DIE") || target.IsSilenced()) return;
  const auto row = target.excelEnemyData;
  if (!row || !run::Dice().Probability(row->EnchantAttackStatusRate)) return;
  AnnounceLastSkill(target);
  target.UseSkill(row->EnchantAttackCommand, nullptr, false);
}

void PlayerManager::enemyRebirth(int enemyNo) {
  const EnemyClass* enemy = run::Enemy(enemyNo);
  // The message is queued only if the rebirth succeeded.
  if (!enemy || !EnemyManager::Instance().Rebirth(enemyNo)) return;
  FromPlayerTo(enemy->position, ACTION::MESSAGE, Message::EnemyReborn,
               Params(pqMasterDataPatch::pqNameOrBase(enemy->ExcelData())))
      .Target(enemyNo)
      .Queue();
}

}  // namespace RogueLib
