/*
 * Keeps the numbers of one character within their bounds and leads a hit from attacker to target.
 * Hit points, gold, tactical points and the turn counters are changed in place, and the gold limit
 * is read from the current floor, so gold needs a running battle. A hit runs through FromAttacked,
 * then TakeHit or the one-argument overload, then the booking of the kill; those steps are
 * virtual, and the player and enemies supply them. Turn speed is kept in hundredths of an action,
 * with the remainder carried in agilityCounter.
 */
#include "dungeon/core/characters/CharacterData.h"

#include <algorithm>

#include "dungeon/Run.h"
#include "masterdata/tables/dungeon/DungeonData.h"

namespace RogueLib {
namespace {

int StageMaxGold() { return Battle::Current().Floor().dungeonData->GetStageMaxGold(); }

// Rounds down, also below zero.
int FullActions(int speedPoints) { return speedPoints / 100 - (speedPoints % 100 < 0); }

}  // namespace

// With 120 of 100 points, a heal of 10 leaves 120 and answers 0, while a loss of 5 ends at 100,
// since only a positive value keeps the surplus.
int CharacterData::AddHitPoint(int value) {
  const int old = hitPoint;
  hitPoint += value;
  if (hitPoint < 0) {
    hitPoint = 0;
    return old;
  }
  // A party sets out for the tower above its maximum, and a heal must not take that away.
  hitPoint = std::min(hitPoint, value > 0 ? std::max(maxHitPoint, old) : maxHitPoint);
  return hitPoint - old;
}

// The floor is asked for its limit only when gold is left. With 30 gold, a loss of 50 ends at 0
// and answers -30.
int CharacterData::AddGold(int value) {
  const int old = gold;
  gold = std::max(gold + value, 0);
  if (gold > 0) gold = std::min(gold, StageMaxGold());
  return gold - old;
}

bool CharacterData::IsMaxGold() const { return gold == StageMaxGold(); }

// Reaching the maximum exactly already counts.
bool CharacterData::IsOverMaxGold(int additionalGold) const {
  return gold + additionalGold >= StageMaxGold();
}

void CharacterData::AddTacticalPoint(int value) {
  tacticalPoint = std::clamp(tacticalPoint + value, 0, 1000);
}

// recoverHPMax wins over recoverHP. With 80 of 100, adding 20 with recoverHP gives 100 of 120. The
// last step also cuts a surplus above the new maximum, even when neither flag is set.
void CharacterData::AddMaxHitPoint(int value, bool recoverHP, bool recoverHPMax) {
  constexpr int kMost = 32767;
  maxHitPoint = std::min(maxHitPoint + value, kMost);
  if (recoverHPMax) {
    hitPoint = maxHitPoint;
  } else if (recoverHP) {
    hitPoint += value;
  }
  hitPoint = std::min(hitPoint, maxHitPoint);
}

// The remainder stays between 0 and 99: 50 points kept plus 170 give 2 actions and keep 20. A sum
// of -30 gives -1 action and keeps 70, which is why FullActions has to round down.
void CharacterData::CalculateTurnCount(int speedCount) {
  agilityCounter += speedCount;
  turnCounter = FullActions(agilityCounter);
  agilityCounter -= 100 * turnCounter;
}

void CharacterData::ResetHasteSlowTurnCounter() {
  if (!IsActiveTurn) {
    turnCounter = 0;
    return;
  }
  turnCounter = FullActions(agility);
  agilityCounter = 0;
}

// Must see the statuses as they were before the change, or a fresh haste would hide its own
// doubling. Haste turns 3 actions into 6 and 7 into 10; against slow or sleep paralysis it only
// drops the saved points. Slow turns 5 actions into 2; a single action is given up for half the
// agility as saved points.
void CharacterData::RetryTurn(bool isHaste) {
  if (isHaste) {
    if (IsSlow() || IsSleepParalysis()) {
      agilityCounter = 0;
    } else if (!IsHaste()) {
      turnCounter = std::min(10, turnCounter * 2);
    }
    return;
  }
  if (IsSleepParalysis() || IsSlow() || turnCounter == 0) return;
  if (turnCounter == 1) {
    turnCounter = 0;
    agilityCounter += agility / 2;
  } else {
    turnCounter = std::max(1, turnCounter / 2);
  }
}

// Ends with 0 hit points and no ghost, so IsDead holds until hit points are set.
void CharacterData::Reset() {
  position.Clear();
  direction = DIRECTION::SOUTH;
  level = 1;
  hitPoint = maxHitPoint = 0;
  IsGhost = false;
  tacticalPoint = attack = defense = 0;
  agility = 100;
  agilityCounter = 0;
  gold = inRoomNo = turnCounter = 0;
  IsActiveTurn = false;
  ClearStatusCounters();
}

// Set position first: it is not copied, and the room number is read from the map at this
// character's own cell. The copy starts with no actions, outside its turn.
void CharacterData::Copy(const CharacterData& target) {
  CopyStatus(target);
  direction = target.direction;
  tacticalPoint = 100;
  agility = target.agility;
  agilityCounter = target.agilityCounter;
  inRoomNo = Battle::Current().Floor().mapArray[position].roomNo;
  turnCounter = 0;
  IsActiveTurn = false;
}

void CharacterData::CopyStatus(const CharacterData& target) {
  StatusCounters::operator=(target);
  level = target.level;
  hitPoint = target.hitPoint;
  IsGhost = target.IsGhost;
  maxHitPoint = target.maxHitPoint;
  attack = target.attack;
  defense = target.defense;
  gold = target.gold;
}

bool CharacterData::HasAttribute(std::string_view type) const {
  return IsDriverParam(type) || IsRaceType(type) || IsStatus(type) || IsProperty(type);
}

bool CharacterData::AddDamage(CharacterData* from, int damage) {
  return AddDamage(from, DamageInfo(static_cast<float>(damage)));
}

// A target that is already dead answers true at once, so its kill is not booked twice. The damage
// is taken by value because TakeHit may mark it as overkill.
bool CharacterData::AddDamage(CharacterData* from, DamageInfo damage) {
  if (IsDead()) return true;
  FromAttacked(from);
  if (!TakeHit(from, damage)) return false;

  if (damage.Element == ELEMENT::TYPE::EXPLOSION && IsDriverParam("EXPLOSIONCENTER")) {
    auto& bomb = static_cast<EnemyClass&>(*this);
    bomb.DieMessage();
    bomb.Die();
  } else {
    // An enemy that nobody has struck, as one that its own drain has killed, is booked by itself.
    (from ? *from : *this).OnKillEntity(*this, damage.IsDirect);
  }
  return true;
}

// Party battles keep a tally of each hit, and a hit on a split member lands on the owner of its
// group. Answers whether whoever took it is dead.
bool CharacterData::TakeHit(CharacterData* from, DamageInfo& damage) {
  PartyBattle* battle = run::Party();
  if (!battle || !from || Type() != CharacterType::Enemy || from->Type() != CharacterType::Enemy) {
    return AddDamage(damage);
  }
  auto& target = static_cast<EnemyClass&>(*this);
  const int amount = damage.Num();
  static_cast<EnemyClass&>(*from).pvpData.yoDamageAdd(amount);
  if (!target.IsSplitParam()) {
    target.pvpData.hiDamageAdd(amount);
    damage.IsOverKill |= IsGhost;
    return AddDamage(damage);
  }

  // Stays false when the party has no split owner, and then nobody takes the hit.
  bool isDead = false;
  for (EnemyClass* member : battle->FindInParty(battle->PartyNo(target.enemyNo))) {
    if (!member->IsSplitOwner()) continue;
    member->pvpData.hiDamageAdd(amount);
    battle->CopySplitAll(*member);  // which may have made this one a ghost
    damage.IsOverKill |= IsGhost;
    isDead = member->AddDamage(damage);
  }
  return isDead;
}

// Does not pass through TakeHit, so neither the tallies nor the split owner come into play here.
void CharacterData::AddDamageNoAfterCheck(CharacterData* from, const DamageInfo& damage) {
  FromAttacked(from);
  AddDamageNoAfterCheck(damage);
  if (IsDead() && from) from->OnKillEntity(*this, damage.IsDirect);
}

void CharacterData::AddDamageAfterCheck(CharacterData* from) {
  if (from) from->OnAfterDamaged(*this);
}

}  // namespace RogueLib
