/*
 * Reads the state of a battle out of the engine into plain values. Of only reads, while Book first
 * adds a win to the counters of party 1 and then reads again, so that the stats contain it.
 */
#include "partybattle/scene/run/BattleOutcome.h"

#include "account/MonsterVorn.h"
#include "partybattle/battle/PVPEngine.h"

namespace {

using RoguePVP::Party;

constexpr std::pair<const char*, int Party::*> kStats[] = {
    {"+pvp_skill3", &Party::countSkill3},
    {"+pvp_skill5", &Party::countSkill5},
    {"+pvp_skill8", &Party::countSkill8},
    {"+pvp_turn5", &Party::countTurn5},
    {"+pvp_turn10", &Party::countTurn10},
    {"+pvp_same_property", &Party::countProperty},
    {"=pvp_max_hitpoint", &Party::countMaxHitpoint},
    {"+pvp_win_turn8", &Party::countWinTurn8},
    {"+pvp_no_dead", &Party::countNoDead},
    {"+pvp_no_damage", &Party::countNoDamage},
};

// Turns count from 0, so turn 7 is the eighth: it counts for Turn10 and WinTurn8, but not for
// Turn5. A party that is not full can still earn NoDamage, though not NoDead.
void BookWin(Party& party, int turn) {
  party.updateProperty();
  if (turn <= 4) party.countupTurn5();
  if (turn <= 9) party.countupTurn10();
  if (turn == 7) party.countupWinTurn8();
  if (!party.IsNoDead()) return;
  if (party.IsMaxMember()) party.countupNoDead();
  if (party.GetTotalHitPointNow() == party.GetTotalMaxHitPoint()) party.countupNoDamage();
}

}  // namespace

BattleOutcome BattleOutcome::Of(RogueLib::PVPEngine& engine) {
  Party* own = engine.partys->Get1(1);
  Party* other = engine.partys->Get1(2);
  BattleOutcome outcome;
  outcome.p1hp = own ? own->GetTotalHitPointNow() : 0;
  outcome.p2hp = other ? other->GetTotalHitPointNow() : 0;
  outcome.turn = engine.rule->nowTurn;
  // The winner may be a party that does not exist; the id then stays 0.
  if (const Party* winner = outcome.IsWon() ? own : other) {
    outcome.mvpVornId = winner->GetMvpVornId();
  }
  for (const int partyNo : {1, 2}) {
    for (const RoguePVP::Character* member : engine.characters->FindInParty(partyNo)) {
      if (member->enchantOn && member->vorn) outcome.soulInvokedVornIds.push_back(member->vorn->Id);
    }
  }
  // Without party 1 the keys are still listed, each with 0.
  for (const auto& [key, count] : kStats) outcome.stats.emplace_back(key, own ? own->*count : 0);
  return outcome;
}

BattleOutcome BattleOutcome::Book(RogueLib::PVPEngine& engine) {
  Party* own = engine.partys->Get1(1);
  // The first reading only decides who won. Calling Book twice for one battle would book the win
  // twice.
  if (own && Of(engine).IsWon()) BookWin(*own, engine.rule->nowTurn);
  return Of(engine);
}
