#pragma once

#include <string>

#include "engine/object/Component.h"

namespace engine {
class Label;
}
class PVPVornMedalManager;
class SoloDuelItemBoxManager;

// The screen before each stage of the tower, "Panel(81_Intermission)": the party recovers a little,
// and the player uses items, then goes on or gives up.
class SoloDuelIntermissionManager : public engine::Component {
 public:
  engine::Ref<PVPVornMedalManager> party_medals, support_medals;
  engine::Ref<engine::Label> labelScore, labelStage, labelTitle;
  engine::Ref<SoloDuelItemBoxManager> itemBox;
  // Shown once more before the same stage: nobody recovers again, and used items stay used.
  bool isRepeated = false;

  void RecoveryHitpoint();
  void UpdateStatus(const std::string& kind, bool is_gauge);
  void OnButtonNext();
  void OnRetire();

  void OnStart() override;
  void OnFrame() override;

  static void Register();

 private:
  void MakeBackdrop();
};
