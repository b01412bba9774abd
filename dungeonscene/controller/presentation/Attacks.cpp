// Blows, given and taken.

#include "account/MonsterVorn.h"
#include "dungeon/Run.h"
#include "dungeon/combat/PlayerElementInfo.h"
#include "dungeon/core/grid/DirectionHelper.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/presentation/Catalogue.h"
#include "dungeonscene/controller/presentation/CommandText.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/hud/VornMedalManager.h"
#include "engine/frame/Beats.h"

namespace Catalogue {
namespace {

// Serves as the wait of the rows below and as the time that Strike leaves after the last vorn's
// hit.
constexpr float kBlow = 0.6f;  // seconds
// The same number as kAtOnce, but in another place: this one is passed as the damage, the other as
// the delay of a hit.
constexpr int kMiss = -1;
constexpr int kAtOnce = -1;

// The player's own hit is the first of a strike; that of the vorn in slot k follows at k + 1.
RogueLib::DamageInfo DamageOf(const Showing& s, size_t index = 0) {
  // A command with a single DamageInfo gives it for any index. With a list of two, index 1 gives
  // the second, while index 2 is past the end and gives a default DamageInfo, as does a command
  // that holds neither.
  if (const auto* hit = std::get_if<RogueLib::DamageInfo>(&s.command.obj)) return *hit;
  const auto* hits = std::get_if<std::vector<RogueLib::DamageInfo>>(&s.command.obj);
  return hits && index < hits->size() ? (*hits)[index] : RogueLib::DamageInfo();
}

void ShowAfterBlow(Showing& s) {
  s.gm.medalManager->UpdateBurstPoint(false);
  s.gm.UpdateBossGauge(s.command.targetNo);
}

void ShowVornHits(Showing& s, EnemyManager& figure, int slots) {
  const RogueLib::EnemyClass* enemy = run::Enemy(s.command.targetNo);
  // An enemy that has left the roster can still have a figure; it is then not turned, but still
  // shows its hits.
  const bool turns =
      enemy && !enemy->IsDriverParam("NotDIRECTION") && !enemy->IsDriverParam("NotLOOKPLAYER");
  for (int slot = 0; slot < slots; ++slot) {
    const RogueLib::PLAYER::VORN& vorn = run::Player().equippedVorns[slot];
    if (!vorn.vorn || !vorn.bursted) continue;
    if (turns) {
      figure.SetDirection(RogueLib::DirectionHelper::InvertDirection(s.Hero().GetDirection()),
                          true);
    }
    // The delay follows the slot and not the count of hits shown. With an interval of 0.2 s and
    // bursts in slots 0 and 2, the hits come at 0.2 s and 0.6 s, and slot 1 leaves a gap.
    figure.SetHit("", DamageOf(s, slot + 1), false, s.Hero().BurstAttackInterval * (slot + 1));
  }
}

void Strike(Showing& s) {
  const CommandText data(s.command.dataJson);
  // The count comes from the command's text and is then used to index equippedVorns, so it is held
  // between 0 and the number of slots.
  const int slots = std::clamp(data.Int("burstCount"), 0, RogueLib::PLAYER::CONST::VORN_SLOTS);
  // The flag is read and cleared in one step, before the target is looked up, so it can't pass to
  // the next blow even when there is no figure to hit.
  const bool isCritical = std::exchange(s.gm.isCriticalHit, false);
  // Takes the place of the row's wait, so that the next command doesn't cut into the burst. Two
  // slots at an interval of 0.2 s give 0.4 + 0.6 = 1.0 s.
  s.wait = engine::Beats::Seconds(s.Hero().BurstAttackInterval * slots) + kBlow;
  if (EnemyManager* figure = s.Target()) {
    figure->SetHit2(Master::PlayerElementInfo::GetArmamentHitEffectName(),
                    {data.Int("ATKPOSX"), data.Int("ATKPOSY")}, DamageOf(s), isCritical, 0);
    ShowVornHits(s, *figure, slots);
  }
  s.Hero().SetAttack(true, false, slots);
  ShowAfterBlow(s);
}

void Miss(Showing& s) {
  if (EnemyManager* figure = s.Target()) figure->SetHit("", kMiss, false, 0);
  ShowAfterBlow(s);
}

void HitByItem(Showing& s) {
  const bool isCritical = std::exchange(s.gm.isCriticalHit, false);
  // For a thrown item the damage is in the data text, not in the command's object, so DamageOf is
  // not used here.
  const int damage = CommandText(s.command.dataJson).Int("damage");
  if (EnemyManager* figure = s.Target()) figure->SetHit("", damage, isCritical, kAtOnce);
  ShowAfterBlow(s);
}

void HurtEnemy(Showing& s) {
  const bool isCritical = std::exchange(s.gm.isCriticalHit, false);
  if (EnemyManager* figure = s.Target()) figure->SetHit("", DamageOf(s), isCritical, kAtOnce);
  s.gm.UpdateBossGauge(s.command.targetNo);
}

void EnemyStrikes(Showing& s) {
  if (EnemyManager* figure = s.Target()) {
    figure->SetDirection(s.command.direction, true);
    figure->SetAttack();
  }
  // Three messages come here. EnemyHitInvincible fits neither branch: the enemy makes its attack,
  // and the hero shows neither damage nor a miss.
  if (s.command.message() == Message::EnemyHit) {
    s.Hero().SetDamage(DamageOf(s), std::exchange(s.gm.isCriticalDamage, false));
  } else if (s.command.message() == Message::EnemyMissed) {
    s.Hero().SetDamage(kMiss, 0);
  }
  const CommandText after(s.command.dataJson);
  // These replace the hit points that ShowTold took from the command before the row was run, so
  // they have to be set before updateStatus.
  s.gm.now_hitpoint = after.Int("playerHitPoint");
  s.gm.now_maxhitpoint = after.Int("playerMaxHitPoint");
  s.gm.updateStatus();
}

constexpr Row kAttacks[] = {
    {Message::PlayerHit, Strike, kBlow},
    {Message::PlayerMissed, Miss, kBlow},
    {Message::ItemHitEnemy, HitByItem, kBlow},
    {Message::EnemyDamaged, HurtEnemy, kBlow},
    {Message::EnemyHit, EnemyStrikes, kBlow},
    {Message::EnemyMissed, EnemyStrikes, kBlow},
    {Message::EnemyHitInvincible, EnemyStrikes, kBlow},
};

}  // namespace

std::span<const Row> Attacks() { return kAttacks; }

}  // namespace Catalogue
