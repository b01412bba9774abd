#pragma once

#include "foundation/scene/Singletons.h"

namespace engine {
class ClipPlayer;
class Label;
}  // namespace engine

// Celebrates a special kill with a banner, and counts up to the rate that it earns.
class KillBonusManager : public ScnSingleton<KillBonusManager> {
 public:
  engine::Ref<engine::Label> LabelRate;
  engine::Ref<engine::ClipPlayer> KillBonusFlash, BeltFire;
  bool IsDisplayed = false;

  void Display(int killtype, int chain, int rate);  // a PLAYER::DATA::KILLTYPE; rate in percent
  void Clear();

  void OnStart() override;
  void OnFrame() override;
  static void Register();

 private:
  engine::Ref<engine::SceneObject> bonusEffect;
  float rateNum = 0, curRateNum = 0;
};
