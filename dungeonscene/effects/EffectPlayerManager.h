#pragma once

#include <vector>

#include "engine/object/SceneObject.h"

class PlayerDispManager;

// For those who make effects: buttons that let the hero strike a dummy, swing a wand and be
// confused, without a turn passing. The template is Game/EffectPlayer.
class EffectPlayerManager : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> pageObject;

  void OpenPage1() { OpenPage(0); }
  void OpenPage2() { OpenPage(1); }
  void Close() { Owner().SetActive(false); }
  void MakeEffect01Attack() { makeEffectAttack(false); }
  void MakeEffect02Wand();
  void MakeEffect03Thunder();
  void MakeEffect04Confuse();
  void makeEffectAttack(bool is_critical);

  static void Register();

 private:
  void OpenPage(size_t page);
  void StrikeDummy(bool is_critical);

  engine::Ref<engine::SceneObject> dummyEnemy;
  bool isConfuse = false;
};
