/*
 * Registers the bar, team sprite and aura of a party battle icon as fields.
 */
#include "dungeonscene/figures/PVPTeamIconManager.h"

#include "engine/object/Registry.h"

void PVPTeamIconManager::Register() {
  engine::Registry::Class<PVPTeamIconManager, engine::Component>("PVPTeamIconManager")
      .Fields<&PVPTeamIconManager::hpbar, &PVPTeamIconManager::teamIcon,
              &PVPTeamIconManager::objAura>();
}
