// Blows. A member's attack and the hit that it lands are two commands.

#include "dungeonscene/controller/presentation/CommandText.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/hud/VornMedalManager.h"
#include "masterdata/formats/StringManager.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/presentation/BattleCatalogue.h"
#include "partybattle/scene/records/PVPManagerParam.h"
#include "partybattle/scene/tower/OverKillManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace BattleCatalogue {
namespace {

// Given to SetHit where a landed blow gives its damage.
constexpr int kMiss = -1;
// Given as the number of frames to wait.
constexpr int kAtOnce = -1;

std::string WhoAttacks(const Showing& s) {
  return StringManager::T("System:ATTACK_FROM", {CommandText(s.command.paramJson).Text("0")});
}

// The command may carry a list, a single hit or neither. An empty list and a missing hit both give
// null, which LandHit accepts.
const RogueLib::DamageInfo* FirstHit(const Showing& s) {
  const auto* hits = std::get_if<std::vector<RogueLib::DamageInfo>>(&s.command.obj);
  if (hits) return hits->empty() ? nullptr : &hits->front();
  return std::get_if<RogueLib::DamageInfo>(&s.command.obj);
}

void LandHit(Showing& s, const RogueLib::DamageInfo* hit, int waitFrames) {
  // The flag is taken even when there is no hit or no target, so a critical blow can't colour the
  // next one.
  const bool isCritical = std::exchange(s.gm.isCriticalHit, false);
  if (hit && s.Target()) s.Target()->SetHit("", *hit, isCritical, waitFrames);
}

// --- by the one who has the player's part ---

void ShowBursts(Showing& s) {
  if (s.gm.medalManager) s.gm.medalManager->UpdateBurstPoint(false);
}

void Strike(Showing& s) {
  LandHit(s, FirstHit(s), 0);
  Scene(s).redrawGuageFlag = true;
  ShowBursts(s);
}

void Miss(Showing& s) {
  if (s.Target()) s.Target()->SetHit("", kMiss, false, 0);
  ShowBursts(s);
}

void HitByItem(Showing& s) {
  // An item's damage comes as a number in the command's data and not as a hit, so one is built
  // here.
  const RogueLib::DamageInfo hit(float(CommandText(s.command.dataJson).Int("damage")));
  LandHit(s, &hit, kAtOnce);
  ShowBursts(s);
}

// --- by a member ---

void Swing(Showing& s) {
  EnemyManager* figure = s.Target();
  RogueLib::EnemyClass& attacker = Scene(s).pvpengine().enemyManager->FindEnemy(s.command.targetNo);
  // A script that answers true has shown the attack itself, and the usual motion is left out.
  if (!figure || attacker.FuncLua("AttackMotion")) return;
  figure->UpdateStatusIcon(attacker);
  figure->SetDirection(s.command.direction, true);
  figure->SetAttack();
}

void SwingAndHit(Showing& s) {
  Swing(s);
  s.gm.isCriticalDamage = false;
}

void SwingAndMiss(Showing& s) {
  Swing(s);
  // The first number is the attacker's, and the second is that of the member who is missed.
  if (EnemyManager* target = s.gm.EnemyFigure(s.command.targetNo2)) {
    target->SetHit("", kMiss, false, 0);
  }
}

void Hurt(Showing& s) {
  PVPManager& scene = Scene(s);
  CallTowerHook(scene, "Hooks.OnTowerMonsterDead");
  const auto living = scene.pvpengine().characters->FindAliveInParty(1);
  // The lead passes to the first living member of party 1. When none is left, the old number
  // stays, as there is nobody to take it.
  if (scene.IsSoloDuelMode() && !living.empty()) scene.leaderNo = living.front()->enemyNo;

  const RogueLib::DamageInfo* hit = FirstHit(s);
  if (hit && hit->IsOverKill && parts::IsOpen(scene.overKillManager)) {
    scene.overKillManager->SetFeverPoint(scene.pvpparam().Tower().OverkillScore);
    // Only plain attacks count; what burns or drains in between must not show a 0.
    if (hit->OverKillCombo > 0) scene.overKillManager->SetComboNumber(hit->OverKillCombo);
    SoundManager::PlaySE("criticalHit");
  }
  if (s.Target()) {
    // Unlike with AttackMotion, the answer is not used: the hit is shown in either case.
    scene.pvpengine().enemyManager->FindEnemy(s.command.targetNo).FuncLua("DamageMotion");
  }
  // Comes last, after the script has had its turn.
  LandHit(s, hit, 0);
}

// Each row joins a message to what shows it and to the pause that follows. EnemyHit has no pause,
// so the swing runs straight into the command that hurts, which has its own.
constexpr Row kAttacks[] = {
    {Message::EnemyHit, SwingAndHit, 0.0f},      {Message::EnemyMissed, SwingAndMiss, kBeat},
    {Message::EnemyHitInvincible, Swing, kBeat}, {Message::EnemyDamaged, Hurt, kBeat},
    {Message::PlayerHit, Strike, kBeat},         {Message::PlayerMissed, Miss, kBeat},
    {Message::ItemHitEnemy, HitByItem, kBeat},
};

}  // namespace

std::span<const Row> Attacks() { return kAttacks; }

std::string LineOfAttack(const Showing& s) {
  switch (s.command.message()) {
    case Message::EnemyHit:  // the hit itself says the rest
    case Message::PlayerMissed:
      return WhoAttacks(s);
    // A miss has no second command to tell the outcome, so both lines are given together.
    case Message::EnemyMissed:
      return WhoAttacks(s) + '\n' + s.Text();
    default:
      return s.Text();
  }
}

}  // namespace BattleCatalogue
