#pragma once

// The record that the player, every enemy and every member of a party battle share, with the common
// road of a hit. Specials, enemies and the player's combat reach each other through it alone.
//
// PLAYER::DATA and ENEMY::DATA add their own state and their rules for statuses, PlayerClass and
// EnemyClass the rest. This record draws nothing, shows nothing and calls no script.

#include <string>
#include <string_view>

#include "dungeon/core/characters/StatusCounters.h"
#include "dungeon/core/damage/DamageInfo.h"
#include "dungeon/core/grid/POINT.h"
#include "engine/object/Ref.h"

namespace RogueLib {

enum class CharacterType : int { Player = 0, Enemy = 1 };

// How a character crosses cells.
enum class WALKFLY : int { WALK = 0, FLY = 1 };

// Whoever keeps a character beyond a call (a script, a queued step) keeps an engine::Ref to it.
class CharacterData : public engine::Object, public StatusCounters {
 public:
  // Plain values: whoever sets one directly keeps it within its bounds.
  POINT position;
  DIRECTION direction = DIRECTION::NONE;
  int level = 0;
  int hitPoint = 0;
  bool IsGhost = false;  // does not count as dead at 0 hit points
  int maxHitPoint = 0;
  int tacticalPoint = 0;
  int attack = 0;
  int defense = 0;
  int agility = 0;         // speed points of a full turn; 100 are one action
  int agilityCounter = 0;  // speed points that are no action yet
  int gold = 0;
  int inRoomNo = 0;     // 0 in corridors
  int turnCounter = 0;  // actions left in this turn
  bool IsActiveTurn = false;
  bool nextAttackMustHit = false;
  bool nextAttackMustCritical = false;

  bool IsDead() const { return hitPoint <= 0 && !IsGhost; }

  // Each keeps its value within its bounds and answers the change it made. A loss of hit points
  // that ends at 0 is answered as the positive number of points there were.
  int AddHitPoint(int value);
  int AddGold(int value);
  void AddTacticalPoint(int value);

  // Adds to the maximum. The hit points are then filled up, or grow by the same amount, or stay.
  void AddMaxHitPoint(int value, bool recoverHP, bool recoverHPMax);
  void SetMaxHitPoint(int value) { maxHitPoint = value; }

  bool IsMaxGold() const;
  bool IsOverMaxGold(int additionalGold) const;

  // The turn starts turn speed into actions; haste and slow change a turn that has begun. Call
  // RetryTurn just before UpdateHaste or UpdateSlow.
  void CalculateTurnCount(int speedCount);
  void ResetHasteSlowTurnCounter();
  void RetryTurn(bool isHaste);
  virtual void SkipTurn(int n) = 0;  // -1: all that is left of the turn

  virtual void Reset();
  void Copy(const CharacterData& target);        // of another one, onto this cell
  void CopyStatus(const CharacterData& target);  // between the parts of a split member

  // What skills ask by name. Only enemies have a race, properties and driver parameters.
  virtual bool IsRaceType(std::string_view) const { return false; }
  virtual bool IsProperty(std::string_view) const { return false; }
  virtual bool IsDriverParam(std::string_view) const { return false; }
  virtual bool IsContainsDriverParam(std::string_view) const { return false; }
  bool HasAttribute(std::string_view type) const;

  // A hit by another character, by this one itself, or by none. Specials call BeforeWasAttacked on
  // each target they reach, then one of these; several hits in a row are AddDamageNoAfterCheck for
  // each, then AddDamageAfterCheck once. AddDamage answers whether the target is dead.
  //
  // A class that replaces the two operations with one argument writes
  // "using CharacterData::AddDamage;" so that these stay visible.
  virtual void BeforeWasAttacked() {}
  bool AddDamage(CharacterData* from, int damage);
  bool AddDamage(CharacterData* from, DamageInfo damage);
  void AddDamageNoAfterCheck(CharacterData* from, const DamageInfo& damage);
  void AddDamageAfterCheck(CharacterData* from);

  // The steps of that road, in the order of a hit: the target notes who attacks; it takes the hit,
  // with protections, reactions and what is shown, and answers whether it is dead; the attacker
  // books the kill; the attacker has the target react.
  virtual void FromAttacked(CharacterData* from) = 0;
  virtual bool AddDamage(const DamageInfo& damage) = 0;
  virtual void AddDamageNoAfterCheck(const DamageInfo& damage) = 0;
  virtual void OnKillEntity(CharacterData& target, bool isDirect) = 0;
  virtual void OnAfterDamaged(CharacterData& target) = 0;

  virtual CharacterType Type() const = 0;
  virtual std::string Name() const = 0;
  virtual WALKFLY WalkFlyType() const = 0;
  virtual ELEMENT::TYPE GetElement() const = 0;

  // Whether the effect of this kind (a word of ELEMENT::TYPE) bounces off; with a message if
  // wanted.
  virtual bool IsProtected(std::string_view element, bool showMessage) = 0;

  virtual void MoveTo(POINT to, bool damaged) = 0;  // damaged: a hit throws the character there
  virtual void Update() = 0;                        // shows the character again where it stands
  virtual void UpdateStatusIcon() = 0;

  // For scripts.
  void MoveToFromLua(int x, int y, int damaged) { MoveTo({x, y}, damaged != 0); }
  bool IsProtectedFromLua(std::string_view name) { return IsProtected(name, true); }

  static void Register();

 protected:
  CharacterData() = default;

 private:
  bool TakeHit(CharacterData* from, DamageInfo& damage);
};

}  // namespace RogueLib
