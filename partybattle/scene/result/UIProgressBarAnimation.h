#pragma once

#include <vector>

#include "engine/frame/Routine.h"
#include "engine/object/SceneObject.h"

namespace engine {
class Label;
class ProgressBar;
}  // namespace engine

// Counts experience up on a bar, step by step, with a level-up between two levels.
class UIProgressBarAnimation : public engine::Component {
 public:
  struct barAnimation {
    int from = 0;
    int to = 0;
    int level = 0;
    int threshold = 0;                          // fills the bar; 0 in the last level
    engine::Ref<engine::SceneObject> obj_anim;  // with one, the step only shows that
  };

  engine::Ref<engine::ProgressBar> bar;

  void SetLabelLevel(engine::Ref<engine::Label> label) { labelLevel = label; }
  void SetLabelValue(engine::Ref<engine::Label> label) { labelValue = label; }
  void AddAnimation(barAnimation step) { animes.push_back(step); }
  void ClearAnimation() { animes.clear(); }
  void StartAnimation(float wait);  // the steps stay, to be played again

  // One move of the bar alone, in shares of it.
  void SetFromToValue(float from, float to, float duration, float delay);

  void OnFrame() override;

  static void Register();

 private:
  engine::Routine Play(float wait, std::vector<barAnimation> steps);
  void Show(const barAnimation& step, int now_point);

  engine::Ref<engine::Label> labelLevel, labelValue;
  std::vector<barAnimation> animes;
  float src_value = 0, dst_value = 0;
  float anim_start_time = 0, anim_duration_time = 0;
  bool is_animation = false;
};
