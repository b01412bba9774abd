/*
 * Copies two finished texts into their labels, both of which must be set before SetMissionInfo is
 * called, as neither is tested.
 */
#include "dungeonscene/result/panels/MissionClearManager.h"

#include "engine/object/Registry.h"

void MissionClearManager::SetMissionInfo(const std::string& mission, const std::string& reward) {
  labelMission->SetText(mission);
  labelReward->SetText(reward);
}

void MissionClearManager::Register() {
  using C = MissionClearManager;
  engine::Registry::Class<C, engine::Component>("MissionClearManager")
      .Fields<&C::labelMission, &C::labelReward>();
}
