#pragma once

#include "engine/object/Component.h"

namespace engine {
class Label;
}
class UIProgressBar2;

// All the hit points of one party. Its object has the bar, and a child "Label(HitPoint)". Where a
// party has had more than its maximum, as at the start of the tower, the gauge ends at that.
class PVPPartyHitPointGuage : public engine::Component {
 public:
  void Initialize(int maxValue, int nowValue);
  void SetMaxValue(int points);  // shows with the next change of the value
  void SetValue(int points);
  int MaxValue() const { return maxValue; }
  int Value() const { return value; }
  void UpdateGueage();

  void OnAwake() override;

  static void Register();

 private:
  engine::Ref<UIProgressBar2> progressBar;
  engine::Ref<engine::Label> labelHitPoint;
  int maxValue = 0;
  int highestValue = 0;
  int value = 0;
  int now_value = -1;  // as last drawn
};
