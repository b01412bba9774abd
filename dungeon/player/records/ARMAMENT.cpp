/*
 * Fills a slot with a blank armament on Reset, and registers the field and both setters by name
 * for use by scripts.
 */
#include "dungeon/player/records/ARMAMENT.h"

#include "account/Armament.h"
#include "engine/object/Registry.h"

namespace RogueLib::PLAYER {

void ARMAMENT::Reset() { armament = std::make_shared<Armament>(); }

void ARMAMENT::Register() {
  engine::Registry::Class<ARMAMENT>("RogueLib.PLAYER.ARMAMENT")
      .ForScripts()
      .Fields<&ARMAMENT::armament>()
      .Operations<&ARMAMENT::Reset, &ARMAMENT::SetArmament>();
}

}  // namespace RogueLib::PLAYER
