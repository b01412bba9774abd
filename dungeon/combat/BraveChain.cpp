// The brave chain rises with each kill in the open and falls with each turn without one. While it
// is long enough, brave skills follow a kill and zone souls strike at those around the player.

#include <algorithm>

#include "account/MonsterVorn.h"
#include "dungeon/combat/Notices.h"
#include "dungeon/combat/Specials.h"
#include "dungeon/player/Tools.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "masterdata/tables/vorn/PassiveSkill.h"

namespace RogueLib {
namespace {

void AnnounceBrave(Message message, const PlayerManager::CollectSkillsResult& skill) {
  Say(message, skill.Vorn->Name(), skill.PassiveSkill->Name);
}

// Each target has a roll of its own.
void RunZoneSoul(const PlayerManager::CollectSkillsResult& soul) {
  const PlayerClass& player = run::Player();
  Special& special = *soul.Special;
  if (!special.Aim(player.position, player.direction)) return;

  bool isAnnounced = false;
  for (const POINT& cell : std::vector(special.Scope->Targets)) {
    const bool fires =
        run::Dice().Probability(special.Prob) || Configure::GetBool("Game.DebugAlwaysInvokeSoul");
    if (!fires || !run::Roster().FindAlive(run::Cell(cell).enemyNo)) continue;
    if (!std::exchange(isAnnounced, true)) {
      AnnounceBrave(Message::ZoneSoulInvoked, soul);
      Show([](RunPort& scene) { scene.ShowZoneSoul(); });
    }
    FlashPath(special);
    try {
      special.Execute(player.position, {cell}, player.direction);
    } catch (const std::exception&) {
      return engine::Log::Exception("a zone soul");
    }
  }
}

// In the open, passive skills may hold the chain for a turn.
bool HoldsChain(PlayerManager& m) {
  if (!m.isSamurai()) return false;
  return run::Dice().Probability(
      Calculation::Truncate(m.CollectPassiveSkillMax("on_brave_down", Json())));
}

}  // namespace

void PlayerManager::AddBraveChain(int n) {
  PlayerClass& player = playerClass;
  player.braveChainInTurn = true;
  AddTo(player.braveChainCount, n);
  player.braveChainCount = std::max(std::min(player.braveChainCount, player.maxBraveGuage), 0);
  Show([count = player.braveChainCount, bonus = player.braveChainBonus()](RunPort& scene) {
    scene.ShowBraveCharge(count, bonus);
  });
}

void PlayerManager::CheckBraveSkill() {
  if (!isSamurai()) return;
  // A copy: all the skills of a slot may follow one kill, but none a second kill in the turn.
  const auto haveFired = playerClass.braveSkillsInTurn;
  CollectInvokePskills(
      "on_brave_chain", kAllVorns,
      [&](const CollectSkillsResult& skill) { return !haveFired[skill.Index]; }, nullptr,
      [&](const CollectSkillsResult& skill) {
        playerClass.braveSkillsInTurn[skill.Index] = true;
        AnnounceBrave(Message::BraveSkillReady, skill);
        Show([](RunPort& scene) { scene.ShowBraveSkill(); });
      });
}

void PlayerManager::CheckBraveZoneSoul() {
  if (!isSamurai()) return;
  for (const CollectSkillsResult& soul : CollectSkills("on_brave_zone", kAllVorns)) {
    if (playerClass.braveChainCount >= IntOf(soul.Param.get(), "need_brave")) RunZoneSoul(soul);
  }
}

void player_side::CheckZoneSoulsOnce() {
  if (run::Player().IsBraveZoneSoul) return;
  run::PlayerSide().CheckBraveZoneSoul();
  run::Player().IsBraveZoneSoul = true;
}

void PlayerManager::ResetCombo() {
  PlayerClass& player = playerClass;
  if (std::exchange(player.killCountInTurn, 0) == 0) {
    player.killChainCount = 0;
    Say(Message::KillChainEnded);
  }
  player.braveSkillsInTurn.fill(false);
  if (std::exchange(player.braveChainInTurn, false)) return;

  if (player.braveChainCount > 0 && !HoldsChain(*this) && !player.IsKeepBrave()) {
    --player.braveChainCount;
  }
  Show([count = player.braveChainCount, bonus = player.braveChainBonus()](RunPort& scene) {
    scene.ShowBraveChain(count, bonus);
  });
}

}  // namespace RogueLib
