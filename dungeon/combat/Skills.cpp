// Skills with the player as their user.

#include "dungeon/combat/Notices.h"
#include "dungeon/combat/Specials.h"
#include "dungeon/player/Tools.h"
#include "dungeon/specials/SpecialUtil.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonUtil.h"

namespace RogueLib {
namespace {

// A null answer and an exception, be it from the special or from an answer of the wrong type, both
// end as no value. Callers cannot tell a failed skill from one that did not fire; only the log
// can.
template <class T>
std::optional<T> AskFor(Special& special, const Json& arg) {
  try {
    const Json answer = special.OnEvent(arg);
    if (!answer.is_null()) return MarloxLib::Qs::JsonUtil::Deserialize<T>(answer);
  } catch (const std::exception&) {
    engine::Log::Exception("a passive skill");
  }
  return std::nullopt;
}

// The special comes back even if it could not be aimed and so never ran. Null means only that it
// was not built.
std::shared_ptr<Special> UseAsPlayer(const SharedJson& skill, bool withEffect, int vornNo) {
  auto special = BuildSkill(skill);
  run::PlayerSide().UseSkill(special, withEffect, vornNo);
  return special;
}

}  // namespace

inline namespace player_side {

std::shared_ptr<Special> BuildSkill(const SharedJson& skill, std::shared_ptr<MonsterVorn> owner) {
  return SpecialUtil::CreateSpecialFromSkillJson(skill, run::Map(), SpecialScope::TargetType::ENEMY,
                                                 std::move(owner));
}

void FlashPath(Special& special, std::string_view setting) {
  // Both the general switch and the given setting must be on.
  if (Configure::GetBool("QT-1973") && Configure::GetBool(setting)) special.ShowPath();
}

void RunAimed(Special& special) {
  FlashPath(special);
  // The cell is handed over as a copy, so a skill that moves the player still starts from where he
  // stood.
  special.Run(POINT(run::Player().position), run::Player().direction);
}

std::shared_ptr<Special> RunSkillAt(std::string_view skillJson, POINT cell,
                                    std::string_view flashSetting) {
  auto special = SpecialUtil::CreateSpecialFromSkillJson(SkillJson::Parse(skillJson), run::Map(),
                                                         SpecialScope::TargetType::BOTH);
  // The order matters: the cell must lie on the map before it is aimed at, and only a skill that
  // could be aimed is run. There is no direction, as the cell alone is the target.
  if (special && cell.InMapArray() && special->Aim(cell, DIRECTION::NONE)) {
    FlashPath(*special, flashSetting);
    special->Run(cell, DIRECTION::NONE);
  }
  return special;
}

std::optional<float> AskNumber(Special& special) { return AskFor<float>(special, Json()); }

std::optional<float> AskNumber(Special& special, const Json& arg) {
  return AskFor<float>(special, arg);
}

bool AskTruth(Special& special, std::string_view about) {
  // No answer counts as false, so a broken skill never grants what was asked.
  return AskFor<bool>(special, Json(about)).value_or(false);
}

}  // namespace player_side

std::shared_ptr<Special> PlayerManager::UseSkill(std::string_view param, bool withEffect,
                                                 int vornNo) {
  return UseAsPlayer(SkillJson::Parse(param), withEffect, vornNo);
}

std::shared_ptr<Special> PlayerManager::UseSkill(const Json& param, bool withEffect, int vornNo) {
  return UseAsPlayer(SkillJson::Share(param), withEffect, vornNo);
}

// The overloads that take text or JSON end up here once the skill is built. A skill that is
// missing, has no scope or finds no aim is dropped without a message.
void PlayerManager::UseSkill(const std::shared_ptr<Special>& special, bool withEffect, int vornNo) {
  const DIRECTION facing = playerClass.direction;
  if (!special || !special->Scope || !special->Aim(playerClass.position, facing)) return;
  // A number outside the slots, such as -1, only leaves out the vorn's attack on screen; the skill
  // runs all the same. The scene gets the facing from before the run.
  if (withEffect && vornNo >= 0 && vornNo < PLAYER::CONST::VORN_SLOTS) {
    Show([=](RunPort& scene) { scene.ShowVornAttack(vornNo, facing); });
  }
  RunAimed(*special);
}

std::shared_ptr<Special> PlayerManager::UseSkill(std::string_view skillJson,
                                                 const POINT& position) {
  return RunSkillAt(skillJson, position, "FloorFlash.PlayerSkill");
}

}  // namespace RogueLib
