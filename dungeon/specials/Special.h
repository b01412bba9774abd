#pragma once

// A special is one effect: of a vorn's skill, an enemy's skill, a trap, a damage floor, an item or
// a party battle. It is built from skill JSON, aimed, executed once and dropped:
//
//   {"scope": "straight", "range": 5, "special": {"type": "fire", "pow": 120}}
//
//   auto special = SpecialUtil::CreateSpecialFromSkillJson(SkillJson::Parse(text), map, ENEMY);
//   if (special && special->Aim(cell, facing)) special->Run(cell, facing);
//
// What it does to characters and cells happens at once. What is seen of it is queued and comes
// after the whole update; no result depends on that. Passive skills are not executed but asked:
// OnEvent, AmplifyDamage. The kinds are in kinds/, their ids in SpecialRegistry.

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "dungeon/core/damage/DamageInfo.h"
#include "dungeon/core/grid/POINT.h"
#include "dungeon/specials/SkillJson.h"
#include "dungeon/specials/SpecialScope.h"
#include "engine/object/Ref.h"

class MonsterVorn;

namespace RogueLib {

class CharacterData;
class RogueEngine;

struct AmplifyDamageInfo {
  float Amplifier = 0;     // the sum of (factor - 1): 0 changes nothing
  bool ShowFlash = false;  // the vorn's soul may be announced
};

// All that one special hands on to another that acts in its name.
struct SpecialParameters {
  engine::Ref<CharacterData> fromCharacter;  // who acts; found by the cell unless a caller sets it
  std::shared_ptr<MonsterVorn> targetVorn;   // whose skill it is

  SharedJson param;   // the special object; there is one from SetParam on
  SharedJson Effect;  // how the skill is shown; none leaves that to the kind

  int pow = 0;        // percent of a normal hit
  int turn = 0;       // as a rule a status counter
  int amount = 0;     // fixed points
  int rand = 0;       // the other end of a spread that begins at 100 percent
  int direct = 0;     // percent of the actor's attack
  int maxHpRate = 0;  // percent of the actor's maximum hit points
  std::optional<std::string> effectName;
  std::optional<std::string> option;

  int Prob = 0;       // percent: the caller rolls it
  int HitRate = 100;  // percent, for each target cell
  bool IsArrow = false;
};

class Special : public SpecialParameters, public std::enable_shared_from_this<Special> {
 public:
  Special() = default;
  Special(const Special&) = delete;
  Special& operator=(const Special&) = delete;
  virtual ~Special() = default;

  // By its exact id. An id that no kind has gives the scripted kind.
  static std::shared_ptr<Special> Create(std::string_view type);

  std::shared_ptr<SpecialScope> Scope;  // passive specials have none
  float Delay = 0;                      // seconds that showing it takes; known once it is shown
  int UsedEnemyNo = 0;                  // the enemy or party member that uses it

  void SetParam(SharedJson object);
  void SetScope(std::shared_ptr<SpecialScope> scope) { Scope = std::move(scope); }
  void SetFrom(const POINT& cell);

  // Scope->FindTargets, and Execute on the targets that it found, for callers whose turn must go
  // on: a skill that fails is logged and answers false.
  bool Aim(const POINT& cell, DIRECTION dir, uint8_t mask = SpecialScope::kAllDirections);
  bool Run(const POINT& cell, DIRECTION dir);

  // Rolls the hit for each target cell, tests the protections of whoever stands there, applies the
  // effect, and runs the chained special. What an effect throws ends all of that.
  virtual void Execute(POINT cell, std::vector<POINT> targets, DIRECTION dir);
  virtual void BeforeExecute() {}
  virtual void EffectToCharacter(CharacterData&) {}
  virtual void EffectToMap(const POINT&) {}
  virtual bool CheckOnRevenge(CharacterData& target, const Special& special);

  // Presentation. ShowPath flashes the scope's cells at once. ShowEffect runs when the scene gets
  // to this special and sets Delay; AfterExecute that many seconds later, or never.
  virtual void ShowPath();
  virtual void ShowEffect() {}
  virtual void AfterExecute() {}

  // Passive skills. An answer other than null means that the skill fires.
  virtual AmplifyDamageInfo AmplifyDamage(const CharacterData&) { return {}; }
  virtual Json OnEvent(const Json& arg);

  // The hit of every kind that hurts or heals. The second leaves out the element's factor.
  DamageInfo CalcBasicDamage(const CharacterData& target) const;
  DamageInfo CalcBasicDamage2(const CharacterData& target) const;
  int CalcBasicDamageNum(const CharacterData& target) const;

  // `force` acts in this one's name once the brave chain has reached "need_brave", else `normal`.
  void ExecuteBraveStatus(Special& normal, Special& force, CharacterData& target) const;

  // Whether this or a chained special has the attack type "JET".
  bool IsMagicSquare() const;

  // Enemies with "ExcludeScope_WithoutAttack" are out of the reach of all other kinds.
  virtual bool IsAttack() const { return false; }

  // Whether its hit gives hit points instead of taking them. The player's vorns guard him against
  // all other hits.
  virtual bool Heals() const { return false; }

  // Keys of the special object. Numbers and texts convert into each other; what does not convert
  // throws. A missing key that is needed is logged and counts as 0.
  const Json* Find(std::string_view key) const;
  int Int(std::string_view key, int fallback = 0) const;
  float Real(std::string_view key, float fallback = 0) const;
  bool Flag(std::string_view key, bool fallback = false) const;
  std::string Text(std::string_view key, std::string_view fallback = {}) const;
  int NeededInt(std::string_view key) const;
  float NeededReal(std::string_view key) const;
  std::optional<std::string> GetParamStringFromLua(std::string_view name) const;  // never throws
  std::string GetSoundName(std::string_view fallback) const { return Text("sound", fallback); }
  std::string GetEffectName(std::string_view fallback) const;

  static void Register();

 protected:
  SpecialScope& NeededScope() const;  // throws for a passive special

  POINT from;  // where it is executed

 private:
  bool TakeArrow();
  void QueuePresentation();
  CharacterData* TargetAt(const POINT& cell);
  bool IsShielded(CharacterData& target) const;
  void Strike(CharacterData& target);
  bool RunChained(const POINT& cell, DIRECTION dir);  // false: the brave chain is too short
  void DropMissedArrows() const;

  // For scripts.
  Json ParamCopy() const;
  Json EffectCopy() const;
  void SetParamCopy(Json object);
  std::shared_ptr<SpecialScope> GetScope() const { return Scope; }
  void SetScopeChecked(std::shared_ptr<SpecialScope> scope);
  MapManager* Map() const;
  RogueEngine* Rogue() const;
};

}  // namespace RogueLib
