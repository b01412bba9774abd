#include "dungeonscene/hud/VornMedalSprite.h"

#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"

void VornMedalSprite::Register() {
  using C = VornMedalSprite;
  engine::Registry::Class<C, engine::Component>("VornMedalSprite")
      .Field("gauge", &C::gauge)
      .Field("burstEffect", &C::burstEffect)
      .Field("spriteSkillReady", &C::spriteSkillReady)
      .Field("restSkillTurnObject", &C::restSkillTurnObject)
      .Field("labelRestSkillTurn", &C::labelRestSkillTurn)
      .Field("objAssistSkillPower", &C::objAssistSkillPower);
}
