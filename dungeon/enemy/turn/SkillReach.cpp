/*
 * Aims a trial version of a skill from an enemy's cell and tells whom it would find, without
 * running it. The constructor parses the text, takes a cached copy with pierce and scope altered,
 * builds a special from it and aims it; the queries then read the aimed scope. If building or
 * aiming fails the pointer stays null, so IsValid has to be asked before the other queries, which
 * dereference it.
 */
#include "dungeon/enemy/turn/SkillReach.h"

#include <map>
#include <tuple>

#include "dungeon/enemy/World.h"
#include "dungeon/specials/SpecialUtil.h"
#include "foundation/json/Json.h"

namespace RogueLib {
namespace {

// The changed copy of a skill is made once: enemies try their skills in every turn.
SharedJson AsHoped(const SharedJson& skill, bool pierces, bool anyDirection) {
  if (!skill || !skill->is_object()) return skill;
  constexpr size_t kMost = 1024;  // scripts may make up new skills for ever
  static std::map<std::tuple<SharedJson, bool, bool>, SharedJson> copies;
  // Must come before the look-up, whose reference into the map would otherwise be left dangling.
  if (copies.size() > kMost) copies.clear();

  SharedJson& copy = copies[{skill, pierces, anyDirection}];
  if (!copy) {
    Json changed = *skill;
    changed["pierce"] = pierces;
    if (anyDirection && changed.contains("scope") && changed["scope"] == "straight") {
      changed["scope"] = "eightway";
    }
    copy = SkillJson::Share(std::move(changed));
  }
  return copy;
}

}  // namespace

SkillReach::SkillReach(EnemyClass& enemy, std::string_view skillJson, const POINT& toward,
                       bool anyDirection) {
  special_ = SpecialUtil::CreateSpecialFromSkillJson(
      AsHoped(SkillJson::Parse(skillJson), !enemy.IsDriverParam("NotPIERCE"), anyDirection),
      run::Map(), SpecialScope::TargetType::BOTH);
  if (!special_) return;

  const uint8_t lines =
      enemy.IsDriverParam("FIX_DIR_SATTACK")
          ? DirectionHelper::Conv10KeyStringToBit(enemy.driverParams.Plain("FIX_DIR_SATTACK"))
          : SpecialScope::kAllDirections;
  // The enemy is turned only for the aiming; its old facing is put back even when the aim fails.
  const DIRECTION facing =
      std::exchange(enemy.direction, DirectionHelper::CalcHeadToward(enemy.position, toward));
  if (!special_->Aim(enemy.position, enemy.direction, lines)) special_ = nullptr;
  enemy.direction = facing;
}

bool SkillReach::IsOnItself() const {
  return special_->Scope->Scope == SpecialScope::ScopeType::SELF;
}

std::string_view SkillReach::TargetWord() const {
  const Json& skill = *special_->Scope->param;
  const auto word = skill.find("target");
  if (word == skill.end() || !word->is_string()) return {};
  return word->get_ref<const std::string&>();
}

bool SkillReach::Finds(const POINT& cell) const {
  // A zero cell means no cell and is never found.
  return !cell.IsZero() && std::ranges::count(special_->Scope->Targets, cell) > 0;
}

}  // namespace RogueLib
