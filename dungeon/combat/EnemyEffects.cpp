// What enemies do to the player by a text of names and values: "SLEEP,3,HPDRAIN,10".

#include <algorithm>

#include "dungeon/combat/Ailments.h"
#include "dungeon/combat/Notices.h"
#include "dungeon/player/Tools.h"
#include "foundation/json/StringToDictionary.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/dungeon/Enemy.h"

namespace RogueLib {
namespace {

// An enemy's skill, or what comes with its blow. They differ in how gold is stolen.
enum class EffectSource { Skill, Enchant };

// The stage alone decides whether a warp is possible. If it is not, a notice is queued and the
// player stays where he is.
void WarpAway(EnemyClass&, int, EffectSource) {
  if (run::Engine().Stage().isTeleportReadyFlag) {
    run::PlayerSide().positionTeleport(true);
  } else {
    AtPlayer(Message::NoEffectHere).Queue();
  }
}

void DrainHitPoints(EnemyClass& enemy, int value, EffectSource) {
  PlayerClass& player = run::Player();
  if (player.IsDead() || enemy.IsDead()) return;  // a counter may have killed it during its blow
  // One hit point is left: with 8 hit points and a value of 10, min(10, 7) drains 7. At 1 hit
  // point, or with a value below 1, the result is under 1 and the function ends without a message.
  const int drained = std::min(value, player.hitPoint - 1);
  if (drained < 1) return;
  player.hitPoint -= drained;
  // The sum is taken in 64 bits so that it cannot overflow before it is narrowed. The cap is the
  // larger of maximum and current, so an enemy at 120 of 100 stays at 120 instead of being cut to
  // 100.
  enemy.hitPoint = std::min(Bounded(int64_t{enemy.hitPoint} + drained),
                            std::max(enemy.maxHitPoint, enemy.hitPoint));
  AtPlayer(Message::HitPointsDrained, Params(player.name, drained)).Queue();
}

void DrainMaximum(EnemyClass&, int value, EffectSource) {
  PlayerClass& player = run::Player();
  const int drained = std::min(value, player.maxHitPoint - 1);
  if (drained < 1) return;
  player.maxHitPoint -= drained;
  // The loss goes into the adjustment as well as the maximum, so that both carry the same change.
  AddTo(player.adjust.maxHP, -drained);
  // Current hit points must not exceed the lowered maximum: after a drain of 10, 50 of 50 becomes
  // 40 of 40, while 30 of 50 becomes 30 of 40.
  player.hitPoint = std::min(player.hitPoint, player.maxHitPoint);
  AtPlayer(Message::MaxHitPointsFell, Params(player.name, drained)).Queue();
}

// A skill steals an amount, once; an enchantment a percentage. Too little for one coin takes all.
void StealGold(EnemyClass& thief, int value, EffectSource source) {
  PlayerClass& player = run::Player();
  const bool isSkill = source == EffectSource::Skill;
  if (isSkill && thief.IsSteal()) {
    return Say(Message::ThiefAlreadyStole, thief.Name());
  }
  int amount =
      std::min(player.gold, isSkill ? value : Calculation::CalcPercent(player.gold, value));
  // If the amount comes to exactly 0, for instance as a small percentage of a few coins, the whole
  // purse goes. An empty purse leaves it at 0, and the next check reports that there is nothing to
  // steal.
  if (amount == 0) amount = player.gold;
  if (amount < 1) {
    return AtPlayer(Message::NoGoldToSteal, Params(thief.Name())).Target(thief.enemyNo).Queue();
  }

  player.gold -= amount;
  if (isSkill) {
    thief.StealFlag(true);
    thief.AddGold(amount);
    thief.UpdateHaste(Calculation::ContinuousState);
  } else {
    AddTo(thief.gold, amount);
    thief.hasteRateCount = Calculation::ContinuousState;
  }
  thief.IsEscapePlayer = true;
  thief.targetPosition.Clear();
  AtPlayer(Message::GoldStolen, Params(thief.Name(), amount)).Target(thief.enemyNo).Queue();
  RefreshCounters();
}

struct FixedEffect {
  std::string_view name;
  void (*apply)(EnemyClass& enemy, int value, EffectSource source);
};

// Handlers share one signature, so ApplyEffects can call any of them by name, and some ignore
// parameters they do not need. A row added here is also listed by EnemyEffectNames.
constexpr FixedEffect kFixedEffects[] = {{"TELEPORT", WarpAway},
                                         {"HPDRAIN", DrainHitPoints},
                                         {"MAXHPDRAIN", DrainMaximum},
                                         {"STEALGOLD", StealGold}};

const FixedEffect* FindFixedEffect(std::string_view name) {
  const auto* found = std::ranges::find(kFixedEffects, name, &FixedEffect::name);
  return found == std::end(kFixedEffects) ? nullptr : found;
}

// Whether the text names any effect that is known.
bool ApplyEffects(EnemyClass& enemy, std::string_view text, EffectSource source) {
  const auto effects = MarloxLib::Qs::StringToDictionary::Parse(text, ",");
  if (effects.empty()) return false;
  PlayerManager& m = run::PlayerSide();
  std::string vornName, skillName;
  const bool isShielded = m.VornProtectAllCheck(vornName, skillName);

  bool isKnown = false, hasShownInvincible = false, hasShownShield = false;
  for (const auto& [name, valueText] : effects) {
    const bool isWarp = name == "TELEPORT";
    // A warp needs no number and gets 0 without its text being read. For other names a text that
    // is not a number skips the entry before it can count as known.
    const std::optional<int> value = isWarp ? 0 : ToInt32(valueText);
    if (!value) continue;
    const Ailment* ailment = Ailment::Find(name);
    const FixedEffect* effect = FindFixedEffect(name);
    // This is set before protection is looked at, so a blocked effect still makes the result true.
    isKnown = isKnown || ailment || effect;

    // The order of the guards matters: invincibility stops all but a warp, the shield stops only
    // common ailments, and the rest is asked about by name. The two flags limit their notices to
    // one per text, so two ailments stopped by the shield are told once.
    if (!isWarp && m.playerClass.IsInvincible()) {
      if (!std::exchange(hasShownInvincible, true)) AnnounceInvincible();
    } else if (isShielded && ailment && ailment->isCommon) {
      if (std::exchange(hasShownShield, true)) continue;
      m.soulInvoke(vornName, skillName);
      AtPlayer(Message::Protected).Queue();
    } else if (WardsOff(name, false)) {
      continue;
    } else if (ailment) {
      ailment->Inflict([turns = *value] { return turns; });
      if (ailment->hasSound) COMMAND::Helper::AddSE("effectDamage");
      TellOfPlayer(ailment->message);
    } else if (effect) {
      effect->apply(enemy, *value, source);
    }
  }
  return isKnown;
}

}  // namespace

std::vector<std::string_view> EnemyEffectNames() {
  std::vector<std::string_view> names;
  for (const Ailment& ailment : Ailment::All()) names.push_back(ailment.name);
  for (const FixedEffect& effect : kFixedEffects) names.push_back(effect.name);
  return names;
}

// Dash mode ends even if the text turns out to name nothing known. The answer of ApplyEffects is
// dropped here, while EnemyEnchantAttack passes it on.
void PlayerManager::EnemySkillAttackCommand(EnemyClass& enemyObject,
                                            std::string_view skillAttackCommand) {
  StopDashMode();
  ApplyEffects(enemyObject, skillAttackCommand, EffectSource::Skill);
}

bool PlayerManager::EnemyEnchantAttack(EnemyClass& enemyObject) {
  return ApplyEffects(enemyObject, enemyObject.ExcelData().EnchantAttackCommand,
                      EffectSource::Enchant);
}

}  // namespace RogueLib
