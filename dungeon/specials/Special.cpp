/*
 * Reads a special's parameters from JSON, finds who is hit and carries the hit out. Aim lets the
 * scope look for target cells; Run hands the scope's targets to Execute, which settles the source,
 * queues the presentation, strikes target by target and then runs the special chained behind the
 * scope. Aim and Run catch and log errors, so their callers get true or false, while Execute
 * throws. An executing special has to be owned by a shared_ptr, since the queued command holds on
 * to it.
 */
#include "dungeon/specials/Special.h"

#include "dungeon/specials/SpecialUtil.h"
#include "dungeon/specials/Surroundings.h"
#include "dungeon/specials/presentation/Cues.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/text/Text.h"

namespace RogueLib {
namespace {

using MarloxLib::Qs::JsonExtension;
using MarloxLib::Qs::JsonUtil;

// A trap can push the player onto a trap, and a script can run a skill that runs it again.
class NestedExecution {
 public:
  NestedExecution() {
    // Thrown before the count goes up: a constructor that throws gets no destructor call, so
    // depth_ stays right. 64 executions can be open within each other; the 65th fails.
    if (depth_ >= kDeepest) throw engine::Error("specials set each other off without end");
    ++depth_;
  }
  ~NestedExecution() { --depth_; }

 private:
  static constexpr int kDeepest = 64;
  static inline int depth_ = 0;
};

void LogFailure(const SharedJson& skill, const std::exception& error) {
  engine::Log::Error("skill failed: " + std::string(error.what()) + ": " +
                     (skill ? SkillJson::TextOf(*skill) : ""));
}

bool LogsRedirections() { return Configure::GetBool("QT-3334.log"); }

void LogRedirection(const char* what, const EnemyClass& member) {
  if (!LogsRedirections()) return;
  engine::Log::Write(what + std::to_string(member.enemyNo) + " " + member.Name() + " " +
                     member.DriverParamToString());
}

// With this setting, what reaches a part of a split boss reaches its owner.
EnemyClass* RedirectedToOwner(EnemyClass& member) {
  if (!Configure::GetBool("QT-3334")) return &member;
  LogRedirection("QT-3334 target change test ", member);
  EnemyClass* owner = member.IsSplitChild() ? member.GetSplitOwner() : nullptr;
  if (!owner) return &member;
  LogRedirection("QT-3334 target changed ! ", *owner);
  return owner;
}

}  // namespace

// --- parameters ---

void Special::SetParam(SharedJson object) {
  param = std::move(object);
  // The fields are copies, so other JSON reaches them only through another SetParam. A missing
  // "hit_rate" becomes 100.
  pow = Int("pow");
  turn = Int("turn");
  amount = Int("amount");
  rand = Int("rand");
  effectName = GetParamStringFromLua("effect");
  option = GetParamStringFromLua("option");
  direct = Int("direct");
  maxHpRate = Int("max_hp_rate");
  Prob = Int("prob");
  HitRate = Int("hit_rate", 100);
  UsedEnemyNo = 0;
}

const Json* Special::Find(std::string_view key) const {
  return param && param->is_object() ? JsonExtension::Find(*param, key) : nullptr;
}

int Special::Int(std::string_view key, int fallback) const {
  const Json* value = Find(key);
  return value ? JsonUtil::Deserialize<int>(*value) : fallback;
}

float Special::Real(std::string_view key, float fallback) const {
  const Json* value = Find(key);
  return value ? JsonUtil::Deserialize<float>(*value) : fallback;
}

bool Special::Flag(std::string_view key, bool fallback) const {
  const Json* value = Find(key);
  return value ? JsonUtil::Deserialize<bool>(*value) : fallback;
}

std::string Special::Text(std::string_view key, std::string_view fallback) const {
  const Json* value = Find(key);
  return value ? SkillJson::TextOf(*value) : std::string(fallback);
}

// A missing value is logged but does not stop the special, which goes on with Real's default.
float Special::NeededReal(std::string_view key) const {
  if (!Find(key)) LogFailure(param, engine::Error("\"" + std::string(key) + "\" is missing"));
  return Real(key);
}

int Special::NeededInt(std::string_view key) const {
  return Find(key) ? Int(key) : static_cast<int>(NeededReal(key));
}

std::optional<std::string> Special::GetParamStringFromLua(std::string_view name) const {
  const Json* value = Find(name);
  return value ? std::optional(SkillJson::TextOf(*value)) : std::nullopt;
}

std::string Special::GetEffectName(std::string_view fallback) const {
  // An empty text in the JSON counts as given and is returned in place of the fallback.
  return effectName ? *effectName : std::string(fallback);
}

SpecialScope& Special::NeededScope() const {
  if (!Scope) throw engine::Error("this special has no scope");
  return *Scope;
}

bool Special::IsMagicSquare() const {
  const auto isJet = [](const Json& object) {
    return JsonExtension::GetOrDefault(object, "attack_type", "") == "JET";
  };
  const Json* members = Find("specials");
  // Where "specials" is present its entries decide, and the object's own "attack_type" is not
  // looked at. Failing that, the chained specials are asked in turn.
  if (members ? std::ranges::any_of(SkillJson::Entries(members), isJet) : param && isJet(*param)) {
    return true;
  }
  return Scope && Scope->Next && Scope->Next->IsMagicSquare();
}

// --- execution ---

void Special::SetFrom(const POINT& cell) {
  from = cell;
  Battle& battle = Battle::Current();
  const PartyBattle* party = battle.AsPartyBattle();
  // In this case UsedEnemyNo replaces any source set before. Otherwise a source that is already
  // set stays, as RunChained relies on; without one, a cell that has no enemy number means the
  // player.
  if (cell.IsZero() && party && party->IsSoloDuel()) {
    fromCharacter = run::Roster().Find(UsedEnemyNo);  // a cover member has no cell
  } else if (!fromCharacter) {
    const int enemyNo = run::Cell(cell).enemyNo;
    fromCharacter = enemyNo != 0 ? run::Roster().Find(enemyNo) : &battle.PlayerRole();
  }
}

bool Special::Aim(const POINT& cell, DIRECTION dir, uint8_t mask) {
  try {
    NeededScope().FindTargets(cell, dir, mask);
    return true;
  } catch (const std::exception& error) {
    LogFailure(Scope ? Scope->param : param, error);
    return false;
  }
}

bool Special::Run(const POINT& cell, DIRECTION dir) {
  try {
    // The scope's targets are taken as they stand; nothing is searched for here. After an error,
    // strikes already made stay done.
    Execute(cell, NeededScope().Targets, dir);
    return true;
  } catch (const std::exception& error) {
    LogFailure(Scope ? Scope->param : param, error);
    return false;
  }
}

// The targets come by value, so a strike that makes the scope search again cannot change the list
// under the loop.
void Special::Execute(POINT cell, std::vector<POINT> targets, DIRECTION dir) {
  const NestedExecution nested;
  // Called for its throw: the steps below use Scope without asking.
  NeededScope();
  SetFrom(cell);
  BeforeExecute();
  if (IsArrow && !TakeArrow()) return;
  QueuePresentation();
  for (const POINT& targetCell : targets) {
    // Each cell rolls for itself, before anyone is looked for there. An empty cell uses up a roll
    // too, so moving this line would change the rolls that follow.
    if (!run::Dice().Probability(HitRate)) continue;
    CharacterData* target = TargetAt(targetCell);
    if (target && !IsShielded(*target)) Strike(*target);
  }
  // Missed arrows drop after the chain has run, and not at all when the player lacked the brave
  // for it.
  if (RunChained(cell, dir) && IsArrow) DropMissedArrows();
}

bool Special::TakeArrow() {
  PlayerClass* player = Specials::DungeonPlayer();
  if (!player || !player->IsHaveArrow()) return false;
  player->SubArrow1();
  COMMAND::Helper::Do([] {
    run::Scene().updateArrowInfo();
    return 0.1f;
  });
  return true;
}

void Special::QueuePresentation() {
  // The captured self keeps the special alive until the command and the delayed AfterExecute have
  // run.
  COMMAND::Helper::Do([self = shared_from_this()] {
    if (const SharedJson effect = self->Effect) {  // a script that shows a part may replace it
      self->Delay = SpecialUtil::ShowJsonEffect(self->Scope, *effect);
    } else {
      self->ShowEffect();
    }
    run::Scene().Delay(self->Delay, [self] { self->AfterExecute(); });
    return run::Scene().IsSilentDemo() ? 0 : self->Delay;
  });
}

CharacterData* Special::TargetAt(const POINT& cell) {
  const bool inDungeon = run::InDungeon();
  // An enemy number decides first: if no enemy is found for it the result is null, and the player
  // is not considered. Redirection applies outside the dungeon.
  if (run::Cell(cell).enemyNo != 0) {
    EnemyClass* enemy = run::EnemyOn(cell);
    return enemy && !inDungeon ? RedirectedToOwner(*enemy) : enemy;
  }
  if (!inDungeon && LogsRedirections()) engine::Log::Write("QT-3334 not support target change");
  CharacterData& player = Battle::Current().PlayerRole();
  if (player.position != cell) return nullptr;
  if (EnemyClass* attacker = Specials::AsEnemy(fromCharacter.Get())) player.FromAttacked(attacker);
  return &player;
}

bool Special::IsShielded(CharacterData& target) const {
  // The scope's own protection is asked first. A thrown effect can also be stopped by "MISSILE",
  // whatever the scope names.
  if (!Scope->ProtectType.empty() && target.IsProtected(Scope->ProtectType, true)) return true;
  const bool isThrown =
      Effect && Effect->is_object() && JsonExtension::GetOrDefault(*Effect, "type", "") == "throw";
  return isThrown && target.IsProtected("MISSILE", true);
}

void Special::Strike(CharacterData& target) {
  // Waking comes before the exclusion, so a target that is spared by a special without attack is
  // woken all the same. Revenge comes last, once the effect has been applied.
  if (!Flag("no_wakeup")) target.BeforeWasAttacked();
  if (!IsAttack() && target.IsDriverParam("ExcludeScope_WithoutAttack")) return;
  EffectToCharacter(target);
  CheckOnRevenge(target, *this);
}

bool Special::RunChained(const POINT& cell, DIRECTION dir) {
  const std::shared_ptr<Special> next = Scope->Next;
  // Nothing chained counts as success; false is kept for a player without the brave that the next
  // scope asks for.
  if (!next) return true;
  SpecialScope& nextScope = next->NeededScope();
  if (Specials::IsPlayer(fromCharacter.Get()) &&
      !SpecialUtil::CheckNeedBrave(
          JsonExtension::GetOrDefault(*nextScope.param, "need_brave", 0))) {
    return false;
  }
  // In a solo duel, SetFrom of the next special finds a cover member through this number.
  if (!run::InDungeon()) Scope->UsedEnemyNo = next->UsedEnemyNo = UsedEnemyNo;
  nextScope.UsedEnemyNo = UsedEnemyNo;
  std::vector<POINT> targets = nextScope.FindTargets(cell, dir);
  // Handed on so that the chain keeps its source, whoever stands on the cell after the strikes.
  next->fromCharacter = fromCharacter;
  next->Execute(cell, std::move(targets), dir);
  return true;
}

void Special::DropMissedArrows() const {
  const std::vector<bool>& isHit = Scope->IsHitStraightPathTargets;
  // Flags and paths belong together by index; a path without a flag is left alone.
  for (size_t i = 0; i < std::min(isHit.size(), Scope->StraightPaths.size()); ++i) {
    if (isHit[i]) continue;
    const POINT2 line = Scope->StraightPaths[i];
    const POINT landing = run::Map().DropPosition(line.From, line.To);
    if (!landing.IsZero()) run::Engine().DropItem("B01", landing, true);
  }
}

// The player's "on_revenge" skills answer a protection's name, and the special's own as magic:
// "poison" is POISONMAGIC, "floor_damage_poison" that as well.
bool Special::CheckOnRevenge(CharacterData& target, const Special& special) {
  if (!Specials::IsPlayer(&target) || !fromCharacter) return false;
  PlayerManager& player = run::PlayerSide();
  const std::string protection = special.Scope ? special.Scope->ProtectType : "";
  bool hasFired = player.CheckOnRevenge(*fromCharacter, protection);
  if (!special.Find("type")) return hasFired;

  std::string magic = AsciiUpper(special.Text("type")) + "MAGIC";
  // With "floor_damage_poison" the names asked are the protection, FLOOR_DAMAGE_POISONMAGIC and
  // POISONMAGIC; one that equals the protection is not asked a second time.
  if (magic != protection) hasFired = player.CheckOnRevenge(*fromCharacter, magic);
  if (magic.find("FLOOR_DAMAGE") == magic.npos) return hasFired;
  ReplaceAll(magic, "FLOOR_DAMAGE_", "");
  return magic != protection ? player.CheckOnRevenge(*fromCharacter, magic) : hasFired;
}

void Special::ExecuteBraveStatus(Special& normal, Special& force, CharacterData& target) const {
  const int need = Int("need_brave");
  // A need of 0 takes the normal special without asking for brave.
  Special& chosen = need >= 1 && SpecialUtil::CheckNeedBrave(need) ? force : normal;
  SpecialUtil::copyFieldsToInheritedClass(*this, chosen).EffectToCharacter(target);
}

Json Special::OnEvent(const Json&) { return nullptr; }

void Special::ShowPath() {
  std::string name(Specials::kFloorFlash);
  float speed = 0;
  bool withOrigin = false;
  if (const Json* flash = Find("floor_effect"); flash && flash->is_object()) {
    name = JsonExtension::GetOrDefault(*flash, "color", "");
    speed = JsonExtension::GetOrDefault(*flash, "speed", 0.0f);
    withOrigin = JsonExtension::GetOrDefault(*flash, "fpoint", false);
  }
  float after = 0;
  for (const POINT& cell : NeededScope().Path) {
    if (withOrigin || cell != Scope->From) Specials::Play({name, cell, after});
    // At speed 2 each cell starts 0.1 after the one before; at 0 they flash together. The origin
    // counts even when it is not shown: if it is first in the path, the next cell still starts at
    // 0.1.
    if (speed != 0) after += 0.2f / speed;
  }
}

}  // namespace RogueLib
