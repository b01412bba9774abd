/*
 * Fights the battle as a chain of phases. UpdateFrame takes one step after another until a step
 * asks to stop, so that the queued commands can be shown; FightOut repeats this to the end and
 * throws the commands away. A member's action runs from TURN_START through decision, attack and
 * move to TURN_END, and PassTurnOn then picks who acts next. Nothing moves until StartStage has
 * taken the phase out of NONE.
 */
#include "partybattle/battle/PVPEngine.h"

#include <utility>

#include "dungeon/core/commands/CommandData.h"
#include "dungeon/core/commands/CommandQueueManager.h"
#include "dungeon/core/commands/JsonText.h"
#include "dungeon/map/MapManager.h"
#include "engine/frame/Callback.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/log/Debug.h"
#include "foundation/log/DuplicationChecker.h"

namespace RogueLib {
namespace {

// Set by each constructor. When the newest engine goes, no older one is put back.
engine::Ref<PVPEngine> newestEngine;

// A full battle takes some 3000. The turn limit of a replay comes from outside.
constexpr int kMostSteps = 100000;

// A phase without a name here is given as its number.
std::string NameOf(PHASE phase) {
  constexpr std::pair<PHASE, const char*> kNames[] = {
      {PHASE::PLAYER_ALLDEAD, "PLAYER_ALLDEAD"},
      {PHASE::TURN_START, "TURN_START"},
      {PHASE::TURN_START_2ND, "TURN_START_2ND"},
      {PHASE::TURN_START_3RD, "TURN_START_3RD"},
      {PHASE::ENEMY_ACTION_DECISION, "ENEMY_ACTION_DECISION"},
      {PHASE::ENEMY_ATTACK, "ENEMY_ATTACK"},
      {PHASE::ENEMY_MOVE_EXECUTE, "ENEMY_MOVE_EXECUTE"},
      {PHASE::TURN_END, "TURN_END"},
      {PHASE::TURN_END_2ND, "TURN_END_2ND"},
  };
  for (const auto& [known, name] : kNames) {
    if (known == phase) return name;
  }
  return std::to_string(static_cast<int>(phase));
}

}  // namespace

PVPEngine::PVPEngine(MapManager& map)
    : PartyBattle(map),
      enemyManager(std::make_unique<PVPEnemyManager>()),
      playerManager(std::make_unique<PVPPlayerManager>(*enemyManager)) {
  // Reset uses both managers, so it can only run once they are made. The player manager holds a
  // reference to the enemy manager, which is therefore the first of the two.
  newestEngine = this;
  Reset();
}

PVPEngine::~PVPEngine() { EndLife(); }

PVPEngine& PVPEngine::Instance() { return *newestEngine; }
bool PVPEngine::HasInstance() { return bool(newestEngine); }

bool PVPEngine::IsOver() const {
  return phase == PHASE::GAMEOVER || phase == PHASE::GAMEOVERING || phase == PHASE::EXITGAME;
}

// Does nothing before the start, after the end, or when called again from inside a step.
void PVPEngine::UpdateFrame() {
  if (IsOver()) mainloop_ = MAINLOOP::NONE;
  if (IsOver() || phase == PHASE::NONE || isUpdating_) return;

  isUpdating_ = true;
  const bool isChecked = Configure::GetBool("Game.DebugPvp.SimurationCheck");
  for (bool goesOn = true; goesOn;) {
    if (isChecked) Marlox::Qs::DuplicationChecker::Set(NameOf(phase) + ' ' + partys->ToString());
    // Counts over the whole battle, not one update; Reset sets it back to 0. Step 100000 is still
    // taken, and the next one ends the battle instead.
    if (++stepCount_ > kMostSteps) {
      engine::Log::Error("The party battle has been ended: it would go on for ever");
      goesOn = EndBattle();
    } else if (!engine::Guarded("a step of the party battle", nullptr, [&] { goesOn = Step(); })) {
      // The member's turn is lost, the battle is not.
      enemyManager->Acting().SkipTurn(-1);
      // Back to TURN_START, where PassTurnOn decides who goes on. The failed step may not have set
      // goesOn, which would still be true from the step before, so it is cleared by hand.
      phase = PHASE::TURN_START;
      goesOn = false;
    }
  }
  // Lowered before the postponed steps run, because one of them may set the battle up again, and
  // Reset throws while the flag is up.
  isUpdating_ = false;
  RunStepsAfterUpdate();
}

// Starts from -1, which the step count never is, so at least one update is tried. In phase NONE
// the count stays 0 and the loop ends after that one.
void PVPEngine::FightOut() {
  // An update that takes no step would take none the next time either.
  for (int before = -1; !IsOver() && before != stepCount_;) {
    before = stepCount_;
    Run();
    UpdateFrame();
    CommandQueueManager::Instance().commandQueue.clear();
  }
}

// True goes straight on to the next phase within the same update; false ends the update, and the
// next one resumes at the phase that was set.
bool PVPEngine::Step() {
  switch (phase) {
    case PHASE::TURN_START:
      return PassTurnOn();
    case PHASE::TURN_START_2ND:
      return BeginAction();
    case PHASE::TURN_START_3RD:
      SendPhaseStart();
      phase = PHASE::ENEMY_ACTION_DECISION;
      return true;
    case PHASE::ENEMY_ACTION_DECISION:
      return ChooseTarget();
    case PHASE::ENEMY_ATTACK:
      enemyManager->TurnExecuteAttack();
      phase = PHASE::ENEMY_MOVE_EXECUTE;
      return true;
    case PHASE::ENEMY_MOVE_EXECUTE:
      enemyManager->TurnExecuteMove();
      phase = PHASE::TURN_END;
      return true;
    case PHASE::TURN_END:
      enemyManager->TurnEnd();
      // With the battle decided, the covers of TURN_END_2ND are passed over. TURN_START then ends
      // it, or lets an over-kill turn go on.
      phase = IsEndGame() ? PHASE::TURN_START : PHASE::TURN_END_2ND;
      return false;
    case PHASE::TURN_END_2ND:
      BootCovers();
      phase = PHASE::TURN_START;
      return true;
    case PHASE::PLAYER_ALLDEAD:
      phase = PHASE::GAMEOVER;
      return false;
    default:
      Marlox::Qs::Debug::Log("UpdateFrameから抜けちゃった");
      return false;
  }
}

// To the same member while it has actions left, else to the next one.
bool PVPEngine::PassTurnOn() {
  IsUsedPvpSkill = false;
  // A decided battle still goes on while an over-kill turn is due or running; BeginTurn ends it
  // afterwards.
  const auto hasEnded = [this] { return !IsSkipTurnToNext && !IsOverKillMode && IsEndGame(); };
  if (hasEnded()) return EndBattle();
  // More actions for the same member: straight to the decision, without the floor's turn start or
  // the covers of BeginAction.
  if (!enemyManager->IsEndOfTurn()) {
    enemyManager->TurnStart(false);
    SendPhaseStart();
    phase = PHASE::ENEMY_ACTION_DECISION;
    return true;
  }

  const int turn = rule->nowTurn;
  // The first turn is already the current one, so TurnChange is not called. The number stays the
  // same and the update goes on without BeginTurn, hence the charge and the message here.
  if (std::exchange(IsFirstTurn, false)) {
    IsOverKillMode = IsSkipTurnToNext = false;
    enemyManager->TurnSkillCharge();
    SendNewTurnStart();
  } else {
    // Usually passes to the next member once. When an over-kill turn is due, the rest of this turn
    // is skipped: flagged in turn 4, it repeats until the number is no longer 4.
    do {
      if (!rule->TurnChange() || hasEnded()) return EndBattle();
    } while (IsSkipTurnToNext && rule->nowTurn == turn);
  }
  // Set before BeginTurn, which may end the battle and must have the last word on the phase.
  phase = PHASE::TURN_START_2ND;
  return rule->nowTurn == turn || BeginTurn();
}

// Runs only when the turn number has changed. The due over-kill turn becomes the running one here.
// If none was due and the battle is decided, an over-kill turn has just run out, as PassTurnOn
// would have ended any other battle.
bool PVPEngine::BeginTurn() {
  if (std::exchange(IsSkipTurnToNext, false)) {
    IsOverKillMode = true;
    DrawFever();
  } else if (IsEndGame()) {  // the over-kill turn is over
    FellBoss();
    return EndBattle();
  }
  // Recovery belongs to later turns only; the first one just charges skills.
  enemyManager->TurnRecovery();
  enemyManager->TurnSkillCharge();
  IsOverKillMode ? SendOverKillTurnStart() : SendNewTurnStart();
  return false;
}

// Opens the action of the party whose turn it is. The acting member's number must be set before
// TurnStart and the covers.
bool PVPEngine::BeginAction() {
  Floor().turnStart();
  const RoguePVP::Party* party = partys->Get1(rule->turnPartyNo);
  if (!party) return EndBattle();
  enemyManager->targetPlayNo = party->nowCharacterNo;
  enemyManager->TurnStart(true);
  BootCovers();
  phase = PHASE::TURN_START_3RD;
  return false;
}

bool PVPEngine::ChooseTarget() {
  RoguePVP::Party* party = partys->Get1(rule->turnPartyNo);
  if (!party) return EndBattle();
  party->Update();
  // Read after Update, so the number is the one the party holds now. Without a member the target
  // is 0.
  const RoguePVP::Character* member = characters->Get(party->nowCharacterNo);
  playerManager->targetEnemyNo = member ? member->searchTargetNo : 0;
  // Without a decision to act, attack and move are both left out.
  phase = enemyManager->TurnDecision() ? PHASE::ENEMY_ATTACK : PHASE::TURN_END;
  return false;
}

// All decide before the first one fires.
void PVPEngine::BootCovers() {
  // Happens at the start of an action and again after it, each time for the party whose turn it
  // is.
  const int partyNo = rule->turnPartyNo;
  enemyManager->CoverTurnStart(partyNo);
  for (const int enemyNo : enemyManager->CoverEnemyNo(partyNo)) enemyManager->BootCover(enemyNo);
}

// Answers false so that a step can return it directly and stop the update with the phase at
// GAMEOVER.
bool PVPEngine::EndBattle() {
  Say(Message::BattleEnded);
  phase = PHASE::GAMEOVER;
  return false;
}

void PVPEngine::SendPhaseStart() {
  COMMAND::DATA(COMMAND::ACTION::SYSTEM, Message::TurnStarted).Queue();
}

void PVPEngine::SendNewTurnStart() {
  COMMAND::DATA(COMMAND::ACTION::SYSTEM, Message::BattleTurnStarted).Target(rule->nowTurn).Queue();
}

void PVPEngine::SendOverKillTurnStart() {
  COMMAND::DATA(COMMAND::ACTION::NOTIFICATION, Message::OverKillTurn, JsonText().Add("0", 0))
      .Queue();
}

// --- what the dungeon's rules ask ---

bool PVPEngine::CreateMonster(const POINT& cell, const std::shared_ptr<Master::Enemy>& row) {
  return enemyManager->Create(cell, row);
}

std::vector<EnemyClass*> PVPEngine::FindInParty(int partyNo) const {
  std::vector<EnemyClass*> members;
  for (const RoguePVP::Character* member : characters->FindInParty(partyNo)) {
    // Number 0 means that no enemy stands behind the member, so there is none to hand out.
    if (member->enemyNo != 0) members.push_back(&member->enemyClass());
  }
  return members;
}

EnemyClass* PVPEngine::FindPosition(const POINT& cell) const {
  const RoguePVP::Character* member = characters->FindPosition(cell);
  return member ? &member->enemyClass() : nullptr;
}

EnemyClass* PVPEngine::FindEnemyFromCardId(int cardId) const {
  return enemyManager->PVP_FindEnemyFromCardId(cardId);
}

bool PVPEngine::IfDefenseCriticalHit(EnemyClass& attacker, int enemyExcelId) {
  return PVPPlayerManager::IfDefenseCriticalHit(attacker, enemyExcelId);
}

void PVPEngine::KilledEnemy(int enemyNo) { playerManager->KilledEnemy(enemyNo); }

// Only charges of exactly 3, 5 and 8 are counted.
void PVPEngine::CountReadySkill(int enemyNo, int charge) {
  RoguePVP::Party* party = partys->FromEnemy(enemyNo);
  if (!party) return;
  if (charge == 3) party->countupSkill3();
  if (charge == 5) party->countupSkill5();
  if (charge == 8) party->countupSkill8();
}

}  // namespace RogueLib
