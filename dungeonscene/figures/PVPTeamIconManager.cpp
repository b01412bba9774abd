#include "dungeonscene/figures/PVPTeamIconManager.h"

#include "engine/object/Registry.h"

void PVPTeamIconManager::Register() {
  engine::Registry::Class<PVPTeamIconManager, engine::Component>("PVPTeamIconManager")
      .Field("hpbar", &PVPTeamIconManager::hpbar)
      .Field("teamIcon", &PVPTeamIconManager::teamIcon)
      .Field("objAura", &PVPTeamIconManager::objAura);
}
