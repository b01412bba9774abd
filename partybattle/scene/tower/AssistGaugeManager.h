#pragma once

#include <vector>

#include "engine/object/SceneObject.h"

// The points for a friend's skills in the tower, as twelve cells of a hundred each. The fuller it
// is, the brighter they are.
class AssistGaugeManager : public engine::Component {
 public:
  static constexpr int kCells = 12;

  engine::Ref<engine::SceneObject> objGaugeBase;  // the template of a cell
  int gagugeNum = 0;                              // free for layouts

  void SetGauge(int point, bool silent);  // in cells; does nothing before the start

  // Shows the one child "Sprite(On):2" to ":5" that stands for so many cells; none for 0.
  static void ShowStyle(const engine::SceneObject& cell, int point);

  void OnStart() override;

  static void Register();

 private:
  std::vector<engine::Ref<engine::SceneObject>> objGauge;
  int gauge_point = -1;
};
