/*
 * Registers the medal's parts by name and does nothing else; VornMedalManager sets what a medal
 * shows through its gauge, sprites and labels.
 */
#include "dungeonscene/hud/VornMedalSprite.h"

#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"

void VornMedalSprite::Register() {
  using C = VornMedalSprite;
  engine::Registry::Class<C, engine::Component>("VornMedalSprite")
      .Fields<&C::gauge, &C::burstEffect, &C::spriteSkillReady, &C::restSkillTurnObject,
              &C::labelRestSkillTurn, &C::objAssistSkillPower>();
}
