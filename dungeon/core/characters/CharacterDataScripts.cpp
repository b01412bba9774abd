// What scripts may use of the player and of enemies.

#include "dungeon/core/characters/CharacterData.h"
#include "engine/object/Registry.h"

namespace RogueLib {
namespace {

using C = CharacterData;
using Builder = engine::ClassBuilder<C>;

// A status: its counter, whether it runs, one turn of it, its beginning.
#define STATUS(Name, counter)                            \
  character.Field(#counter, &C::counter)                 \
      .Property<&C::Is##Name>("Is" #Name)                \
      .Operation<&C::Digestion##Name>("Digestion" #Name) \
      .Operation<&C::Update##Name>("Update" #Name)
// Works because STATUS ends without a semicolon, so one more call can be chained. For Poison and
// poisonRateCount, the pair registers the field poisonRateCount, the property IsPoison, and
// DigestionPoison, UpdatePoison and ClearPoison. Script names are built from these tokens, so
// renaming a method or counter renames it for scripts too. Both macros expect a builder called
// character in scope.
#define STATUS_WITH_END(Name, counter) \
  STATUS(Name, counter).Operation<&C::Clear##Name>("Clear" #Name)

// Sleep and DeepSleep use the plain macro, so scripts get no Clear operation for them.
void AddStatuses(Builder& character) {
  STATUS(Sleep, sleepRateCount);
  STATUS(DeepSleep, deepSleepRateCount);
  STATUS_WITH_END(Dormant, dormantRateCount);
  STATUS_WITH_END(Bind, bindRateCount);
  STATUS_WITH_END(Bind2, bind2RateCount);
  STATUS_WITH_END(Stun, stunRateCount);
  STATUS_WITH_END(Poison, poisonRateCount);
  STATUS_WITH_END(Paralysis, paralysisRateCount);
  STATUS_WITH_END(Blind, blindRateCount);
  STATUS_WITH_END(Hallucinatory, hallucinatoryRateCount);
  STATUS_WITH_END(Confuse, confuseRateCount);
  STATUS_WITH_END(Petrification, petrificationRateCount);
  STATUS_WITH_END(Weakened, weakenedRateCount);
  STATUS_WITH_END(PowerUp, powerUpRateCount);
  STATUS_WITH_END(PowerDown, powerDownRateCount);
  STATUS_WITH_END(Berserk, berserkRateCount);
  STATUS_WITH_END(Protect, protectRateCount);
  STATUS_WITH_END(Silence, silenceRateCount);
  STATUS_WITH_END(Silence2, silence2RateCount);
  STATUS_WITH_END(Shell, shellRateCount);
  STATUS_WITH_END(Sneak, sneakRateCount);
  STATUS_WITH_END(Invisible, invisibleRateCount);
  STATUS_WITH_END(Regen, regenRateCount);
  STATUS_WITH_END(Haste, hasteRateCount);
  STATUS_WITH_END(Slow, slowRateCount);
  STATUS_WITH_END(Invincible, invincibleRateCount);
  STATUS_WITH_END(SleepParalysis, sleepParalysisRateCount);
  STATUS_WITH_END(KeepBrave, keepBraveRateCount);
  // The strength of a power-up is a value beside its counter, so the macro does not cover it.
  character.Fields<&C::powerUpValue>()
      .Operations<&C::WakedUp, &C::IsStatus, &C::IsStatusAilment, &C::ResetStatusAilment,
                  &C::ResetStatusAilmentForSleep>();
}

// Fields are bound as plain members, without the limits that AddHitPoint, AddGold and
// AddTacticalPoint apply. The properties are bound to methods, so IsDead follows hitPoint and
// IsGhost.
void AddState(Builder& character) {
  character
      .Fields<&C::position, &C::direction, &C::level, &C::hitPoint, &C::IsGhost, &C::maxHitPoint,
              &C::tacticalPoint, &C::attack, &C::defense, &C::agility, &C::agilityCounter, &C::gold,
              &C::inRoomNo, &C::turnCounter, &C::IsActiveTurn, &C::nextAttackMustHit,
              &C::nextAttackMustCritical>()
      .Property<&C::IsDead>("IsDead")
      .Property<&C::IsMaxGold>("IsMaxGold")
      .Property<&C::Type>("Type")
      .Property<&C::Name>("Name");
}

// AddDamage is overloaded, so Taking picks the form with an attacker and a whole number; it leads
// into the same road as any other hit. MoveTo and IsProtected are offered through their FromLua
// forms, which take plain numbers for the cell and always ask for the message. Virtual methods
// bound here still reach the override of the player or enemy.
void AddActions(Builder& character) {
  character
      .Operations<&C::AddHitPoint, &C::AddGold, &C::AddTacticalPoint, &C::AddMaxHitPoint,
                  &C::SetMaxHitPoint, &C::IsOverMaxGold, &C::SkipTurn, &C::IsRaceType,
                  &C::IsProperty, &C::IsDriverParam, &C::IsContainsDriverParam, &C::HasAttribute,
                  &C::MoveToFromLua, &C::IsProtectedFromLua, &C::Update, &C::UpdateStatusIcon>()
      .Operation<engine::Taking<C*, int>(&C::AddDamage)>("AddDamage");
}

}  // namespace

// The enumeration is registered before the class whose Type property returns it.
void CharacterData::Register() {
  engine::Registry::Enumeration<CharacterType>("RogueLib.CharacterType")
      .ForScripts()
      .Entry("Player", CharacterType::Player)
      .Entry("Enemy", CharacterType::Enemy);
  // One builder is handed by reference to the three helpers. They are free functions, so they can
  // bind public members only.
  auto character = engine::Registry::Class<C>("RogueLib.CharacterData");
  character.ForScripts();
  AddState(character);
  AddStatuses(character);
  AddActions(character);
}

}  // namespace RogueLib
