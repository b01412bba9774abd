// How the player's vorns keep harm from him and strike back.

#include <algorithm>

#include "account/MonsterVorn.h"
#include "dungeon/combat/Ailments.h"
#include "dungeon/combat/Notices.h"
#include "dungeon/combat/Specials.h"
#include "dungeon/player/Tools.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "masterdata/tables/vorn/PassiveSkill.h"

namespace RogueLib {
namespace {

void NameProtection(Message message, const std::string& statusName) {
  // A status without a name sends no message, rather than one with a gap in it.
  if (statusName.empty()) return;
  Say(message, "[FF00FF]" + statusName + "[FFFFFF]");
}

// "INVISIBLE:5" protects with a count of 5.
int CountOf(std::string_view param) {
  const auto parts = Split(param, ":");
  return parts.size() < 2 ? 1 : ToInt32(parts[1]).value_or(1);
}

bool IsCommonAilment(std::string_view kind) {
  const Ailment* ailment = Ailment::Find(kind);
  return kind == "WEAKENDED" || (ailment && ailment->isCommon);
}

// A passive skill of a protecting type. It rolls whatever the kind; one of mixed type lists its
// kinds, each perhaps with a chance of its own: "SLEEP:30,POISON".
int ProtectionOf(const PLAYER::VORN& slot, std::string_view kind, bool checkAllFlag) {
  const std::string& type = slot.PassiveType();
  if (!Contains(type, "PROTECT") && !Contains(type, "BIND")) return 0;
  std::string_view param = slot.PassiveParam();
  int chance = slot.PassivePow();
  // Only types other than plain "PROTECT" are read as a list. For SLEEP, "SLEEP:30,POISON" narrows
  // param to "SLEEP" and sets the chance to 30; for POISON the item has no number, so the whole
  // text and the skill's own chance stay in force.
  if (type != "PROTECT") {
    for (const std::string_view item : Split(param, ",")) {
      const auto parts = Split(item, ":");
      if (!Contains(item, kind) || parts.size() != 2) continue;
      param = Trim(parts[0]);
      chance = ToInt32(parts[1]).value_or(chance);
      break;
    }
  }
  // A skill that names BIND always holds against it, whatever chance was found above.
  if (kind == "BIND" && Contains(param, kind)) chance = 100;
  if (!run::Dice().Probability(chance)) return 0;

  // "ALL" covers just the common ailments, and only for callers that ask for it with checkAllFlag.
  // Otherwise the kind has to occur somewhere in the text.
  if (!(param == "ALL" ? checkAllFlag && IsCommonAilment(kind) : Contains(param, kind))) return 0;
  AnnounceSoul(slot);
  return CountOf(param);
}

bool ReachesBrave(const Special& special) {
  // A chain exactly as long as need_brave is enough.
  return run::Player().braveChainCount >= IntOf(special.param.get(), "need_brave");
}

// With the test setting on, any slot that has a passive skill passes; CheckVornCounter still
// demands a JSON object as its parameter.
bool IsCounterSlot(const PLAYER::VORN& slot) {
  return slot.Passive() &&
         (slot.PassiveType() == "COUNTER" || Configure::Get("brenik.TestCounterSkillJson"));
}

}  // namespace

// Asks the armaments first and then the vorns slot by slot, and stops at the first protection, so
// later slots neither roll nor announce themselves. The result is one of two marks, for an
// armament or for an on_protect skill, or else the count of a plain passive skill; 0 means
// unprotected.
int PlayerManager::VornProtectCheck(std::string_view name, bool checkAllFlag, bool showInvoke,
                                    bool noEffect) {
  // With showInvoke the message names the status and noEffect has no influence. Without it a
  // general message appears, unless noEffect silences that too.
  const auto announce = [&](Message named, Message silent) {
    if (showInvoke) {
      NameProtection(named, ELEMENT::Element::GetStatusName(name));
    } else if (!noEffect) {
      Say(silent);
    }
  };

  if (BootAbilityOnProtect(name, showInvoke)) {
    announce(Message::ArmamentProtected, Message::ArmamentGuarded);
    return kProtectedByArmament;
  }
  for (int i = 0; i < PLAYER::CONST::VORN_SLOTS; ++i) {
    for (const SpecialVornPair& soul : CollectPassiveSkills("on_protect", i)) {
      // A skill that fails or gives no answer counts as a no, and the search goes on.
      if (!AskTruth(*soul.Special, name) || !ReachesBrave(*soul.Special)) continue;
      if (showInvoke) AnnounceSoul(soul);
      announce(Message::VornProtected, Message::Guarded);
      return kProtectedByVorn;
    }
    if (const int count = ProtectionOf(playerClass.equippedVorns[i], name, checkAllFlag)) {
      return count;
    }
  }
  return 0;
}

bool PlayerManager::VornProtectAllCheck(std::string& vornName, std::string& skillName) {
  for (const PLAYER::VORN& slot : playerClass.equippedVorns) {
    // The names below are read without a check, so this test also has to keep empty slots out.
    if (slot.PassiveType() != "PROTECT" || slot.PassiveParam() != "ALL") continue;
    if (!run::Dice().Probability(slot.PassivePow())) continue;
    vornName = slot.vorn->Name();
    skillName = slot.Passive()->Name;
    return true;
  }
  // Cleared so that the caller does not go on with names from an earlier call.
  vornName.clear();
  skillName.clear();
  return false;
}

// Only bursted vorns take part, and "ALL" has no special meaning here: the parameter must contain
// the name itself.
int PlayerManager::GetVornProtectBurstRefrect(std::string_view name) {
  for (const PLAYER::VORN& slot : playerClass.equippedVorns) {
    if (!slot.bursted || slot.PassiveType() != "PROTECT") continue;
    if (!run::Dice().Probability(slot.PassivePow()) || !Contains(slot.PassiveParam(), name))
      continue;
    AnnounceSoul(slot);
    return CountOf(slot.PassiveParam());
  }
  return 0;
}

int PlayerManager::vornSkillExplosionRegist() {
  for (const PLAYER::VORN& slot : playerClass.equippedVorns) {
    if (slot.PassiveParam() != "EXPLOSION" || !run::Dice().Probability(slot.PassivePow())) continue;
    AnnounceSoul(slot);
    // The same number serves as the chance of the roll and as the result.
    return slot.PassivePow();
  }
  return 0;
}

void PlayerManager::showMessageProtectElement(std::string_view element) {
  static constexpr std::string_view kNamed[] = {"ACID",   "BIND",    "BLIND",    "CONFUSE",
                                                "POISON", "SILENCE", "SLEEP",    "SLOW",
                                                "ARROW",  "FIRE",    "EXPLOSION"};
  if (std::ranges::find(kNamed, element) == std::end(kNamed)) return;
  // "POISON" becomes the text code "System:STAT_POISON"; EXPLOSION is the one whose text has
  // another name, BOMB.
  const std::string code = "System:STAT_" + std::string(element == "EXPLOSION" ? "BOMB" : element);
  NameProtection(Message::VornProtected, StringManager::GetString(code));
}

float PlayerManager::VornGuardCheck(const CharacterData* fromCharacter, const Special* special) {
  DamageRate rate;
  // Each call starts from the rates of the one before, so the tables of all keys add up in a
  // single pair.
  const auto fold = [&](std::string_view key, const std::function<bool(std::string_view)>& filter) {
    rate = GetVornGuardRate(key, rate.gurad, rate.weak, filter);
  };
  // With weak at 1 and gurad at 0.4 the factor is 1 - 0.6 = 0.4. Whatever is added to weak raises
  // it by the same amount.
  const auto factor = [&] { return rate.weak - (1.0f - rate.gurad); };

  if (special) {
    const std::string element = TextOf(special->param.get(), "element", "NONE");
    const bool isFloor = TextOf(special->param.get(), "type").starts_with("floor_damage");
    fold(isFloor ? "damage_floor" : "element", [&](auto name) { return name == element; });
    // Damage from the floor is judged by its own table alone; race, area and status do not enter
    // into it.
    if (isFloor) return factor();
  }
  // Without an attacker no race or status matches, but the area still counts.
  fold("racetype", [&](auto name) { return fromCharacter && fromCharacter->IsRaceType(name); });
  fold("area", [](auto name) {
    const auto area = run::Map().dungeonData ? run::Map().dungeonData->area.lock() : nullptr;
    return area && name == std::to_string(area->Id);
  });
  fold("status", [&](auto name) { return fromCharacter && fromCharacter->IsStatus(name); });
  return factor();
}

PlayerManager::DamageRate PlayerManager::GetVornGuardRate(
    std::string_view key, float gurad, float weak,
    const std::function<bool(std::string_view)>& filter) {
  for (const SpecialVornPair& soul : CollectPassiveSkills("on_guard", kAllVorns)) {
    const Json* param = soul.Special->param.get();
    // Once the chain is long enough, "element_brave" replaces "element" and is not added to it. A
    // skill that has no such table falls back on the plain one.
    const Json* table =
        ReachesBrave(*soul.Special) ? MemberOf(param, std::string(key) + "_brave") : nullptr;
    if (!table) table = MemberOf(param, key);
    if (!table || !table->is_object()) continue;

    for (const auto& entry : table->items()) {
      if (!entry.value().is_number() || !filter(entry.key())) continue;
      const auto value = entry.value().get<float>();
      // Values below 1 multiply: 0.8 and 0.5 take gurad from 1 to 0.4. Values from 1 upwards are
      // added to weak.
      if (value < 1) {
        gurad *= value;
      } else {
        weak += value;
      }
    }
  }
  return {gurad, weak};
}

bool PlayerManager::IfDefenseCriticalHit(int enemyexcelId) {
  const auto row = ExcelDataManager::Instance()->GetEnemyData(enemyexcelId);
  // An enemy without a row never lands a critical hit, and no roll is made for it.
  return row && run::Dice().Probability(row->CriticalHitRate);
}

bool PlayerManager::CheckVornCounter(EnemyClass& target) {
  const DIRECTION before = playerClass.direction;
  // He has to turn before any skill is used, because skills are aimed along his direction. If
  // nothing fires he is turned back below.
  FaceToward(target.position);
  bool hasFired = CollectInvokePskills("on_counter", kAllVorns, {}, &target);

  for (int i = 0; i < PLAYER::CONST::VORN_SLOTS; ++i) {
    const PLAYER::VORN& slot = playerClass.equippedVorns[i];
    if (!IsCounterSlot(slot)) continue;
    if (!MarloxLib::Qs::JsonUtil::StartWithJsonObjectChar(slot.PassiveParam())) continue;
    if (!run::Dice().Probability(slot.PassivePow())) continue;
    // Turned anew for each slot, in case a skill that ran before has changed his direction. The
    // loop has no early exit, so several vorns can counter the same blow.
    FaceToward(target.position);
    Show([](RunPort& scene) { scene.EndPlayerSlash(); });
    AnnounceSoul(slot);
    UseSkill(slot.PassiveParam(), true, i);
    hasFired = true;
  }
  if (!hasFired) playerClass.direction = before;
  return hasFired;
}

bool PlayerManager::CheckOnRevenge(CharacterData& target, std::string_view protectType) {
  if (playerClass.IsDead()) return false;
  const DIRECTION before = playerClass.direction;
  FaceToward(target.position);
  // Lets through only skills whose revenge_type names the kind of protection that has just worked.
  const auto answersKind = [&](const CollectSkillsResult& skill) {
    return AnyText(MemberOf(skill.Special->Scope->param.get(), "revenge_type"),
                   [&](const std::string& kind) { return kind == protectType; });
  };
  // A target that is not an enemy is passed on as null by the cast.
  if (CollectInvokePskills("on_revenge", kAllVorns, answersKind,
                           dynamic_cast<EnemyClass*>(&target))) {
    return true;
  }
  playerClass.direction = before;
  return false;
}

}  // namespace RogueLib
