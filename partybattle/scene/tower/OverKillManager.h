#pragma once

#include "engine/object/Component.h"

namespace engine {
class ClipPlayer;
class Label;
}  // namespace engine

// The panel of the over-kill turn: the combo, and the fever points as they count up.
class OverKillManager : public engine::Component {
 public:
  engine::Ref<engine::Label> labelComboNum, labelFeverPoint;
  engine::Ref<engine::ClipPlayer> animationCombo;
  float upDurationTime = 1;

  void StartOverKillMode();
  void EndOverKillMode();
  void SetComboNumber(int combo);
  void SetFeverPoint(int fever);

  void OnFrame() override;

  static void Register();

 private:
  int combo_num = 0;
  int fever_point = 0;  // changes only when a count has ended
  int src_fever_point = 0;
  int dst_fever_point = 0;
  float upStartTime = 0;
};
