/*
 * Fills one slot and answers for the skills of the vorn in it, taking the burst values instead of
 * the normal ones while bursted is set. The queries accept an empty slot, so a caller need not
 * test vorn first. SetVorn only starts the cooldown; skillReady turns true once it has been
 * counted down below 1.
 */
#include "dungeon/player/records/VORN.h"

#include "account/MonsterVorn.h"
#include "dungeon/specials/SkillJson.h"
#include "engine/object/Registry.h"
#include "foundation/Configure.h"
#include "foundation/json/JsonExtension.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "masterdata/tables/vorn/PassiveSkill.h"

namespace RogueLib::PLAYER {

// Assigning a whole new value also puts fields that are not named here back to their defaults.
void VORN::Reset() { *this = {.vorn = std::make_shared<MonsterVorn>()}; }

void VORN::SetVorn(std::shared_ptr<MonsterVorn> f) {
  vorn = std::move(f);
  if (!vorn || !vorn->Skill) return;
  // Without a skill this is not reached and the old number stays, but skillReady asks for the
  // skill first.
  skillCooldown =
      Configure::GetBool("brenik.FastSkill") ? 0 : vorn->Skill->GetTurn(vorn->SkillLevel);
}

int VORN::baseBurstCost() const { return vorn ? vorn->BurstCost() : 0; }

bool VORN::skillReady() const { return vorn && vorn->Skill && skillCooldown < 1; }

bool VORN::NeedsArrow() const {
  if (!vorn || !vorn->Skill) return false;
  const SharedJson skill = SkillJson::Parse(bursted ? vorn->Skill->BurstParam : vorn->Skill->Param);
  return skill && MarloxLib::Qs::JsonExtension::GetOrDefault(*skill, "is_arrow", false);
}

Master::PassiveSkill* VORN::Passive() const { return vorn ? vorn->PSkill.get() : nullptr; }

const std::string& VORN::PassiveType() const {
  return (Passive() ? *Passive() : *Master::PassiveSkill::DefaultInstance()).Type;
}

// Only the parameter and the power change with a burst; the type stays the same.
const std::string& VORN::PassiveParam() const {
  const auto& skill = Passive() ? *Passive() : *Master::PassiveSkill::DefaultInstance();
  return bursted ? skill.BurstParam : skill.Param;
}

int VORN::PassivePow() const {
  if (!Passive()) return 0;
  return bursted ? Passive()->BurstPow : Passive()->Pow;
}

void VORN::Register() {
  engine::Registry::Class<VORN>("RogueLib.PLAYER.VORN")
      .ForScripts()
      .Fields<&VORN::vorn, &VORN::burstCost, &VORN::burstPoint, &VORN::skillCooldown,
              &VORN::bursted>()
      .Property<&VORN::baseBurstCost>("baseBurstCost")
      .Property<&VORN::skillReady>("skillReady")
      .Operations<&VORN::Reset, &VORN::SetVorn>();
}

}  // namespace RogueLib::PLAYER
