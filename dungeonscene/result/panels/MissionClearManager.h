#pragma once

#include <string>

#include "engine/ui/Label.h"

// One mission that the run has fulfilled, with its reward.
class MissionClearManager : public engine::Component {
 public:
  engine::Ref<engine::Label> labelMission, labelReward;

  void SetMissionInfo(const std::string& mission, const std::string& reward);

  static void Register();
};
