// From an event to the passive skills that answer it. A parameter that is a JSON object has one
// member for each event:
//
//   {"on_kill": {"prob": 20, "scope": "self", "special": {"type": "heal", "amount": 5}},
//    "on_guard": [{"type": "guard", "racetype": {"dragon": 0.5}}]}
//
// The first is a skill, which is filtered, rolled and run, in this order; the second lists specials
// that the caller asks for a value. Which of the two an event takes is up to its caller. Slots come
// in their order, and in each the vorn's own skill before its souls.

#include <algorithm>

#include "account/MonsterVorn.h"
#include "dungeon/combat/Notices.h"
#include "dungeon/combat/Specials.h"
#include "dungeon/core/grid/DirectionHelper.h"
#include "dungeon/player/Tools.h"
#include "dungeon/specials/SpecialUtil.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "masterdata/tables/vorn/PassiveSkill.h"

namespace RogueLib {
namespace {

using Invoked = PlayerManager::CollectSkillsResult;
using PassiveRow = std::shared_ptr<Master::PassiveSkill>;

// Calls visit(slot number, row, entry) for each skill and soul that has an entry for the event.
template <class Visit>
void ForEachEntry(std::string_view event, int vornNo, int firstSlot, Visit visit) {
  for (int i = firstSlot; i < PLAYER::CONST::VORN_SLOTS; ++i) {
    const PLAYER::VORN& slot = run::Player().equippedVorns[i];
    // A slot whose vorn has no passive skill of its own is passed over together with its souls.
    if (!slot.Passive() || (vornNo != PlayerManager::kAllVorns && vornNo != i)) continue;
    const auto visitRow = [&](const PassiveRow& row) {
      if (!row) return;
      // The parameter is chosen by the slot's burst state, so one row can answer an event
      // differently before and after a burst.
      const SharedJson& events = row->ParamWithBurst(slot.bursted);
      if (const Json* entry = MemberOf(events.get(), event)) {
        // The entry is a pointer into the events object, so the owner is handed over along with
        // it.
        visit(i, row, SkillJson::Inside(events, *entry));
      }
    };
    visitRow(slot.vorn->PSkill);
    for (const PassiveRow& soul : slot.vorn->CustomSouls) visitRow(soul);
  }
}

// A developer's entry stands in for the skills of the first slot.
bool AreTestSoulsOn() { return Configure::GetBool("Game.DebugSkill.EnableInvokeSoul"); }

SharedJson TestSoulEntry(std::string_view event) {
  // The test entry borrows the vorn and the skill row of the first slot, so without a passive
  // skill there is none.
  if (!run::Player().equippedVorns[0].Passive()) return nullptr;
  return SkillJson::Parse(Configure::Get("brenik.TestSoulJson." + std::string(event), ""));
}

bool AcceptsTarget(const Json* entry, const EnemyClass& target, std::string_view event) {
  // At "on_kill" the target has just died, so the test of life is skipped. For other events
  // "only_dead" wants a dead target that is no rock; otherwise it must live, unless "for_dead" is
  // set.
  if (event != "on_kill") {
    const bool isFit = FlagOf(entry, "only_dead") ? target.IsDead() && !target.IsDriverParam("ROCK")
                                                  : !target.IsDead() || FlagOf(entry, "for_dead");
    if (!isFit) return false;
  }
  const auto hasAttribute = [&](const std::string& name) { return target.HasAttribute(name); };
  // Exclusion comes first: a target with attributes from both lists is refused. A missing
  // "target_only" accepts whatever is left.
  if (AnyText(MemberOf(entry, "target_without"), hasAttribute)) return false;
  const Json* only = MemberOf(entry, "target_only");
  return !only || AnyText(only, hasAttribute);
}

bool PassesFilterKeys(const Json* entry, const EnemyClass* target, std::string_view event) {
  if (FlagOf(entry, "only_samurai") && !run::PlayerSide().isSamurai()) return false;
  if (run::Player().braveChainCount < IntOf(entry, "need_brave")) return false;
  // Without a target the keys about targets are not read at all, so such a skill passes.
  return !target || AcceptsTarget(entry, *target, event);
}

bool WinsRoll(const Special& special, std::string_view event) {
  if (Configure::GetBool("Game.Debug.PassiveSkillLog")) {
    Configure::Log("Game.Debug.PassiveSkillLog",
                   std::string(event) + "発動確率:" + std::to_string(special.Prob) + "%");
  }
  // The dice are rolled before the setting is read, so forcing success does not save a roll.
  return run::Dice().Probability(special.Prob) || Configure::GetBool("Game.DebugAlwaysInvokeSoul");
}

void AnnounceInvoked(const Invoked& skill, bool hasTarget) {
  run::PlayerSide().soulInvoke(skill.Vorn->Name(), skill.PassiveSkill->Name);
  // The direction is copied now because the player may have turned by the time the queue reaches
  // this step.
  Show([hasTarget, slot = skill.Index, facing = run::Player().direction](RunPort& scene) {
    if (hasTarget) scene.ShowPlayerSlash(facing);
    scene.ShowVornAttack(slot, facing);
  });
}

}  // namespace

// Builds the skills for an event without running them. A test skill comes first and replaces those
// of the first slot, but only if it could be built; the slot asked for does not restrict it.
std::vector<Invoked> PlayerManager::CollectSkills(std::string_view event_type, int vorn_no) {
  std::vector<Invoked> skills;
  if (AreTestSoulsOn()) {
    if (Invoked test = GetDebugSkill(event_type); test.Vorn) skills.push_back(std::move(test));
  }
  const int firstSlot = skills.empty() ? 0 : 1;
  ForEachEntry(event_type, vorn_no, firstSlot, [&](int i, const PassiveRow& row, SharedJson entry) {
    const auto& vorn = playerClass.equippedVorns[i].vorn;
    if (auto special = BuildSkill(entry, vorn)) {
      skills.push_back({i, vorn, std::move(special), std::move(entry), row});
    }
  });
  return skills;
}

// Runs the skills that pass, in slot order, and tells whether at least one ran. The list is
// complete before the first runs, but the filters are checked as each turn comes, so a skill can
// change what a later one finds.
bool PlayerManager::CollectInvokePskills(std::string_view eventName, int vornNo,
                                         const SkillFilter& filter, EnemyClass* target,
                                         const SkillAction& beforeAction) {
  bool hasRun = false;
  for (const Invoked& skill : CollectSkills(eventName, vornNo)) {
    Special& special = *skill.Special;
    if (filter && !filter(skill)) continue;
    if (!PassesFilterKeys(skill.Param.get(), target, eventName)) continue;
    // The roll comes after the filters, so a skill that does not apply uses no dice.
    if (!WinsRoll(special, eventName)) continue;

    // The player turns before aiming because the aim uses his direction. If the aim then fails, he
    // stays turned.
    if (target) FaceToward(target->position);
    if (!special.Aim(playerClass.position, playerClass.direction)) continue;
    // The caller's action takes the place of the usual announcement, and "no_effect" is then not
    // looked at.
    if (beforeAction) {
      beforeAction(skill);
    } else if (!FlagOf(skill.Param.get(), "no_effect")) {
      AnnounceInvoked(skill, target != nullptr);
    }
    special.Run(POINT(playerClass.position), playerClass.direction);
    hasRun = true;
  }
  return hasRun;
}

void player_side::FaceToward(const POINT& cell) {
  const DIRECTION toward = DirectionHelper::CalcHeadToward(run::Player().position, cell);
  // Without a direction toward the cell the player keeps the one he has.
  if (toward != DIRECTION::NONE) run::Player().direction = toward;
}

std::vector<PlayerManager::SpecialVornPair> PlayerManager::CollectPassiveSkills(
    std::string_view event_type, int vorn_no) {
  std::vector<SpecialVornPair> souls;
  int firstSlot = 0;
  if (SpecialVornPair test = AreTestSoulsOn() ? GetDebugSoul(event_type) : SpecialVornPair();
      test.Vorn) {
    firstSlot = 1;
    const bool isAskedBySlot = event_type == "on_attack" || event_type == "on_protect";
    // These two events are asked slot by slot, so the test soul is given only for numbers up to 0;
    // otherwise it would answer again for each slot. The first slot's own souls are left out in
    // either case.
    if (!isAskedBySlot || vorn_no <= 0) souls.push_back(std::move(test));
  }
  ForEachEntry(event_type, vorn_no, firstSlot,
               [&](int i, const PassiveRow& row, const SharedJson& entry) {
                 // One entry can list several specials, and each becomes a pair of its own with
                 // the same vorn and row.
                 for (auto& special : SpecialUtil::CreatePassiveSpecial(entry, &playerClass)) {
                   souls.push_back({playerClass.equippedVorns[i].vorn, row, std::move(special)});
                 }
               });
  return souls;
}

float PlayerManager::CollectPassiveSkillSum(std::string_view eventName, bool amplify,
                                            bool showInvoke) {
  float sum = 0;
  for (const SpecialVornPair& soul : CollectPassiveSkills(eventName, kAllVorns)) {
    if (showInvoke) AnnounceSoul(soul);
    // With amplify the values are percentages around 100, and only the difference counts: 120 and
    // 130 give 50. A special that has no number adds nothing.
    if (const auto value = AskNumber(*soul.Special)) sum += amplify ? *value - 100.0f : *value;
  }
  return sum;
}

float PlayerManager::CollectPassiveSkillMax(std::string_view eventName, const Json& arg) {
  // Starting from 0 means that the result is 0 when nothing answers and that negative values have
  // no effect.
  float most = 0;
  for (const SpecialVornPair& soul : CollectPassiveSkills(eventName, kAllVorns)) {
    most = std::max(most, AskNumber(*soul.Special, arg).value_or(0));
  }
  return most;
}

// The souls are announced but not asked for a value; the answer tells only whether there were any.
bool PlayerManager::CheckFloorStartSoulInvoke(std::string_view eventName) {
  const auto souls = CollectPassiveSkills(eventName, kAllVorns);
  for (const SpecialVornPair& soul : souls) AnnounceSoul(soul);
  return !souls.empty();
}

Invoked PlayerManager::GetDebugSkill(std::string_view event_type) {
  const auto& vorn = playerClass.equippedVorns[0].vorn;
  const SharedJson entry = TestSoulEntry(event_type);
  auto special = BuildSkill(entry, vorn);
  // An empty result has no vorn, which is how CollectSkills recognises that there is no test
  // skill.
  return special ? Invoked{0, vorn, std::move(special), entry, vorn->PSkill} : Invoked{};
}

PlayerManager::SpecialVornPair PlayerManager::GetDebugSoul(std::string_view event_type) {
  const SharedJson entry = TestSoulEntry(event_type);
  if (!entry) return {};
  const auto specials = SpecialUtil::CreatePassiveSpecial(entry, &playerClass);
  if (specials.empty()) return {};
  const auto& vorn = playerClass.equippedVorns[0].vorn;
  // Only the last special of the test entry is used, whereas an ordinary entry gives all of its
  // specials.
  return {vorn, vorn->PSkill, specials.back()};
}

}  // namespace RogueLib
