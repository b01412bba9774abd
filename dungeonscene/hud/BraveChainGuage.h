#pragma once

#include <vector>

#include "foundation/scene/Singletons.h"

namespace engine {
class Label;
class Widget;
}  // namespace engine

// A column of balls, one for each step of the brave chain, with the bonus that it gives. It slides
// in while a chain runs. What is set shows at the end of the frame.
class BraveChainGuage : public ScnSingleton<BraveChainGuage> {
 public:
  engine::Ref<engine::SceneObject> Container;
  engine::Ref<engine::Label> LabelAttack;
  engine::Ref<engine::Widget> BraveFrame;
  std::vector<engine::Ref<engine::SceneObject>> Balls;  // each below its socket
  int LastChangedAt = 0;                                // the frame of the last SetGuage

  int MaxGuage() const { return maxGuage; }
  void SetMaxGuage(int value);
  int Guage() const { return guage; }
  void SetGuage(int value);
  float AttackBonus() const { return attackBonus; }
  void SetAttackBonus(float value);  // 0.15 is 15 percent
  bool BraveEnabled() const { return braveEnabled; }
  void SetBraveEnabled(bool value);
  void Show();  // slides in, also without a chain

  void OnLateFrame() override;
  static void Register();

 private:
  void Redraw();
  void PlayChange();

  int maxGuage = 0;
  int guage = 0;
  float attackBonus = 0;
  bool braveEnabled = false;
  bool shown = false;
  int prevGuage = -1;
  bool changed = false;
};
