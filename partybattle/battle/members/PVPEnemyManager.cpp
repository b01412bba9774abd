/*
 * Keeps the bodies of everybody in a party battle and carries out one member's action at a time.
 * GenerateFixedEnemy empties the slots and lets the stage fill some; Generate then makes a body
 * from a vorn, and SetPosition puts it on a cell. After that targetPlayNo steers everything:
 * TurnStart, TurnExecuteAttack and TurnExecuteMove work on the member it names, while TurnEnd and
 * CheckMovedPosition go through the whole roster. Covering members are found through the engine's
 * characters and act by number, apart from targetPlayNo.
 */
#include "partybattle/battle/members/PVPEnemyManager.h"

#include <algorithm>

#include "account/MonsterVorn.h"
#include "dungeon/Run.h"
#include "dungeon/generation/spawn/Enemys.h"
#include "dungeon/generation/spawn/Objects.h"
#include "dungeon/paths/AStarPathFinder.h"
#include "engine/object/Registry.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "partybattle/battle/PVPEngine.h"
#include "scripting/host/ScriptMachine.h"

namespace RogueLib {
namespace {

constexpr int kFieldDistanceRange = 9;
constexpr int kFieldRoomNo = 1;

// A cell that names no direction leaves the member facing as it did.
void TakeCell(EnemyClass& member, const POINT& cell) {
  member.StandOn(cell);
  const DIRECTION facing = run::Cell(cell).enemyDirection;
  if (facing != DIRECTION::NONE) member.direction = facing;
}

// Goes through the slots in order, the empty ones included, and gives null when none matches. The
// pointer leads into enemyClasses itself, so what is written through it changes the member.
template <class Test>
EnemyClass* FirstOf(PVPEnemyManager& members, Test matches) {
  const auto found = std::ranges::find_if(members.enemyClasses, matches);
  return found == members.enemyClasses.end() ? nullptr : &*found;
}

}  // namespace

PVPEnemyManager::PVPEnemyManager() : EnemyRoster(kFieldDistanceRange) {}

PVPEnemyManager& PVPEnemyManager::Instance() { return *PVPEngine::Instance().enemyManager; }

void PVPEnemyManager::Reset() {
  // Without a script machine the scripts are skipped, but the slots are still emptied.
  if (ScriptMachine* scripts = ScriptMachine::Instance()) {
    scripts->LoadFile("enemy.lua");
    scripts->LoadFile("boss.lua");
  }
  ResetSlots();
  // Until somebody is chosen, Acting() is the empty slot 0: TurnDecision() is false and
  // IsEndOfTurn() true.
  targetPlayNo = 0;
  nowTurnEnemyNo = -1;
}

void PVPEnemyManager::GenerateFixedEnemy() {
  // Has to come before the two generators, as it would wipe out what they put into the slots. For
  // the same reason vorns are generated only after this method.
  Reset();
  MAP::Spawn::Enemys().GeneratePVP();
  MAP::Spawn::Objects::generatePVP();
}

// The part that Create and Generate share. The row is handed on without a test, so both make sure
// that it is not null before they come here.
void PVPEnemyManager::Build(EnemyClass& member, std::shared_ptr<Master::Enemy> row) {
  member.pvpData.ReadChargeSettings();
  member.SetEnemyCommonProcessing(std::move(row), {}, true, true);
  member.AddedConfigDriverParam("PVP.Rule.DriverParam");
}

bool PVPEnemyManager::Create(const POINT& targetpoint, std::shared_ptr<Master::Enemy> row) {
  // Copied first, so that the cell stays the same even if the reference points into the slot that
  // is emptied below.
  const POINT cell = targetpoint;
  EnemyClass* monster = Find(UnusedEnemyNo(0));
  // Nothing has been changed yet when there is no free slot or no row.
  if (!monster || !row) return false;
  EmptySlot(*monster);
  monster->position = cell;
  Build(*monster, std::move(row));
  TakeCell(*monster, cell);
  actionList.push_back(monster->enemyNo);
  // The script runs last, when the monster already stands on its cell. In Generate it runs while
  // the member has no cell yet.
  monster->FuncLua("setup");
  return true;
}

// Without the setting the scale is 1. With a scale of 0.5 an Hp of 333 becomes 166.5 and then 166.
// The product is a float, so above 16777216 not every whole number survives, even at a scale of 1.
int PVPEnemyManager::SpawnHitPoint(const MonsterVorn& vorn) {
  const float scale = Configure::GetFloat("PVP.Correction.spawnHitPoint", 1);
  return Calculation::Truncate(static_cast<float>(vorn.Hp) * scale);
}

int PVPEnemyManager::Generate(const std::shared_ptr<MonsterVorn>& vorn, int partyNo, bool isLeader,
                              bool isOutside) {
  EnemyClass* member = Find(UnusedEnemyNo(0));
  if (!vorn) {
    engine::Log::Error("<color=red><b>vorn設定が無いのでEnemy/Generateができない</b></color>");
    return 0;
  }
  auto row = ExcelDataManager::Instance()->GetEnemyData(vorn->CardId);
  if (!row) {
    engine::Log::Error("<color=red><b>Enemy.xlsに該当するデータが無い cardId(enemy.xlsのid):" +
                       std::to_string(vorn->CardId) + " vornName:" + vorn->Name() + "</b></color>");
    return 0;
  }
  // A full roster gives 0 too. No member can have that number, since slot 0 is kept empty.
  if (!member) return 0;

  // Whatever is to last must be written after the slot is emptied. The party data goes in before
  // Build, so it is there while the body is set up.
  EmptySlot(*member);
  member->pvpData.vorn = vorn;
  member->pvpData.IsLeader = isLeader;
  member->pvpData.partyNo = partyNo;
  member->pvpData.outside = isOutside;
  Build(*member, std::move(row));
  // The vorn's own values are written after Build, so that they have the last word over what the
  // row of the table gave.
  member->elementType = ELEMENT::Element::GetType(vorn->Property());
  member->hitPoint = member->maxHitPoint = SpawnHitPoint(*vorn);
  member->attack = vorn->Attack;
  member->defense = vorn->Defense;
  member->level = vorn->Level;
  member->pvpData.resetSkillTurn();
  member->pvpData.enemyNo = member->enemyNo;
  member->FuncLua("setup");

  MAP::Spawn::Enemys stage;
  stage.CreateStageDriverParam();
  // A party for which the stage has no entry gets no changes: with two entries, parties 0 and 1
  // get theirs, while 2 and -1 are passed over.
  if (partyNo >= 0 && partyNo < std::ssize(stage.margedPartyDriverParams)) {
    member->ModifyDriverParams(stage.margedPartyDriverParams[partyNo]);
  }
  return member->enemyNo;
}

// Puts a generated member on the field. An unknown number is ignored, as in SetHitPoint and Dead,
// whereas FindEnemy falls back on slot 0.
void PVPEnemyManager::SetPosition(int enemyNo, POINT position) {
  if (EnemyClass* member = Find(enemyNo)) TakeCell(*member, position);
}

// The number goes in as it is: it is not held to maxHitPoint, and 0 does not call Dead.
void PVPEnemyManager::SetHitPoint(int enemyNo, int hp) {
  if (EnemyClass* member = Find(enemyNo)) member->hitPoint = hp;
}

void PVPEnemyManager::Dead(int enemyNo) {
  if (EnemyClass* member = Find(enemyNo)) member->Dead();
}

// --- finding members ---

EnemyClass& PVPEnemyManager::FindEnemy(int enemyNo) {
  // Callers need no test for null, but whatever they write for a wrong number lands in slot 0,
  // which all such lookups share.
  EnemyClass* member = Find(enemyNo);
  return member ? *member : enemyClasses.front();
}

CharacterData& PVPEnemyManager::PlayerData() { return Battle::Current().PlayerRole(); }

std::vector<EnemyClass*> PVPEnemyManager::FindAllEnemy() {
  std::vector<EnemyClass*> members;
  // An excelId of 0 marks an empty slot. The result is in the order of the slots.
  for (EnemyClass& member : enemyClasses) {
    if (member.excelId != 0) members.push_back(&member);
  }
  return members;
}

EnemyClass* PVPEnemyManager::PVP_FindEnemyFromVornId(int64_t vornId) {
  // The stage's monsters have no vorn, so that is tested before its Id is read.
  return FirstOf(*this, [&](const EnemyClass& member) {
    return member.pvpData.vorn && member.pvpData.vorn->Id == vornId;
  });
}

EnemyClass* PVPEnemyManager::PVP_FindEnemyFromCardId(int64_t cardId) {
  // Several vorns can have the same card; the one in the lowest slot is found.
  return FirstOf(*this, [&](const EnemyClass& member) {
    return member.pvpData.vorn && member.pvpData.vorn->CardId == cardId;
  });
}

EnemyClass* PVPEnemyManager::FindEnemyForType(std::string_view typeName) {
  return FirstOf(*this,
                 [&](const EnemyClass& member) { return member.GetDriverParamType() == typeName; });
}

// --- turns ---

void PVPEnemyManager::TurnRecovery() {
  // The dead and the stage's monsters are called as well, here and in TurnSkillCharge; any
  // exception is up to the member's own method.
  for (EnemyClass* member : FindAllEnemy()) member->PVPTurnRecovery();
}

void PVPEnemyManager::TurnSkillCharge() {
  for (EnemyClass* member : FindAllEnemy()) member->PVPTurnSkillCharge();
}

void PVPEnemyManager::TurnStart(bool turnRecoveryFlag) {
  // Noted before the member's turn begins, so that whatever runs inside PVPTurnStart already sees
  // the new number. targetPlayNo must have been set by then.
  nowTurnEnemyNo = targetPlayNo;
  Acting().PVPTurnStart(turnRecoveryFlag);
}

// Those of the party who are off the field, the dead among them. A vorn for which no body could be
// made appears as 0, which FindEnemy turns into the empty slot.
std::vector<int> PVPEnemyManager::CoverEnemyNo(int turnPartyNo) const {
  return RoguePVP::Characters::NumbersOf(
      PVPEngine::Instance().characters->FindInCoverParty(turnPartyNo));
}

// One answer for each number of CoverEnemyNo, in the same order: for the numbers 7 and 9 the
// second answer is that of 9. IsBootCover lines up in the same way.
std::vector<bool> PVPEnemyManager::CoverTurnStart(int turnPartyNo) {
  std::vector<bool> decided;
  for (const int enemyNo : CoverEnemyNo(turnPartyNo)) {
    decided.push_back(FindEnemy(enemyNo).CheckPVPExecuteCoverAttack());
  }
  return decided;
}

std::vector<bool> PVPEnemyManager::IsBootCover(int turnPartyNo) {
  std::vector<bool> decided;
  for (const int enemyNo : CoverEnemyNo(turnPartyNo)) {
    decided.push_back(FindEnemy(enemyNo).IsPVPExecuteCoverAttack());
  }
  return decided;
}

void PVPEnemyManager::BootCover(int enemyNo) {
  EnemyClass& member = FindEnemy(enemyNo);
  // The party's tally goes up only for a cover attack that is really started. A member without a
  // party still attacks, but nothing is counted.
  if (!member.IsPVPExecuteCoverAttack()) return;
  member.BootPVPExecuteCoverAttack();
  if (RoguePVP::Party* party = PVPEngine::Instance().partys->FromEnemy(enemyNo)) {
    party->countupUseAssistSkill();
  }
}

// A member whose skill has not come gets a second thought.
void PVPEnemyManager::TurnExecuteAttack() {
  CheckMovedPosition();
  EnemyClass& member = Acting();
  // A pass ends without an attack, with an ordinary one or with a skill, and only the skill
  // reaches the lines at the end. The flag and the counter are tested again before the second
  // pass, so an attack that has completed the turn is not followed by another.
  for (int pass = 0; pass < 2; ++pass) {
    if (member.isTurnCompletedAttackFlag || member.turnCounter < 1) return;
    if (!member.TryAttack(false) || !member.decision.isSpecialBootSkill) continue;
    // The charge is spent only when the skill has come; otherwise this method leaves it for a
    // later turn.
    member.pvpData.IsUsePvpSkill = true;
    member.pvpData.clearChargedSkillPower();
    member.SkipTurn(-1);
  }
}

void PVPEnemyManager::TurnExecuteMove() {
  EnemyClass& member = Acting();
  // An attack that completed the turn takes the place of the move. The member may also have died
  // since its turn began.
  if (!member.isTurnCompletedAttackFlag && !member.IsDead()) member.TryMove();
}

void PVPEnemyManager::TurnEnd() {
  // An action can fell anybody, not just its target, so all the dead give up their cells here.
  // This comes before the positions are checked.
  for (EnemyClass* member : FindAllEnemy()) {
    if (member->IsDead()) member->LeaveCell();
  }
  CheckMovedPosition();
}

void PVPEnemyManager::CheckMovedPosition() {
  for (EnemyClass* member : FindAllEnemy()) member->CheckMovedPosition();
}

// --- routes ---

// The last step of a route is a blow, so it may lead wherever a blow can.
std::vector<POINT> PVPEnemyManager::GeneratePath(WALKFLY walkflyType, const POINT& start,
                                                 const POINT& goal, bool) {
  const MapManager& map = run::Map();
  const MAP::ROOM::DATA& field = map.Room(kFieldRoomNo);
  const auto onField = [&](POINT cell) -> GridData {
    // The mover stands on the start and its target on the goal, so by the rule for occupied cells
    // both could be closed. They are opened without a look at the occupant.
    if (cell == start || cell == goal) return Opened(walkflyType, cell, 1);
    const int occupant = map.mapArray[cell].enemyNo;
    // Empty data closes a cell. Outside the one room of the field nothing is open, and an occupied
    // cell is open only if its occupant may make way. It then has its own cost, which is weighed
    // against that of a way round.
    if (!IsOpenTo(walkflyType, cell, &field) || (occupant != 0 && !MayMakeWay(occupant))) return {};
    return Opened(walkflyType, cell, occupant != 0 ? kOccupiedCost : 1);
  };
  return Search(start, goal, [&](POINT cell) {
    GridData data = onField(cell);
    uint8_t fromGoal = 0;
    // For a goal at (5,5) this covers x and y from 4 to 6, so a route can take its last step from
    // any neighbour that AddDirection allows. A cell at (3,5) keeps its plain directions.
    if (std::abs(cell.x - goal.x) <= 1 && std::abs(cell.y - goal.y) <= 1) {
      map.AddDirection(cell, walkflyType, goal, data.direction, fromGoal);
    }
    return data;
  });
}

std::vector<POINT> PVPEnemyManager::GeneratePathForFeel(WALKFLY walkflyType, const POINT& start,
                                                        const POINT& goal) {
  // GeneratePath does not use its last argument, so both give the same route.
  return GeneratePath(walkflyType, start, goal, true);
}

void PVPEnemyManager::Register() {
  using M = PVPEnemyManager;
  // Generate and the Turn steps are not listed, so scripts can look members up and place them, but
  // the course of an action stays in C++.
  engine::Registry::Class<M, EnemyRoster>("RogueLib.PVPEnemyManager")
      .ForScripts()
      .Fields<&M::targetPlayNo, &M::nowTurnEnemyNo>()
      .Property<&M::Instance>("Instance")
      .Property<&M::PlayerData>("PlayerData")
      .Operations<&M::Create, &M::SetPosition, &M::SetHitPoint, &M::FindAllEnemy,
                  &M::PVP_FindEnemyFromVornId, &M::PVP_FindEnemyFromCardId, &M::FindEnemyForType,
                  &M::CoverEnemyNo, &M::IsBootCover, &M::IsEndOfTurn>();
}

}  // namespace RogueLib
