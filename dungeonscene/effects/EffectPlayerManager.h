#pragma once

#include <vector>

#include "engine/object/SceneObject.h"

class GameManager;
class PlayerDispManager;

// For those who make effects: buttons that let the hero strike a dummy, swing a wand and be
// confused, without a turn passing. The template is Game/EffectPlayer.
class EffectPlayerManager : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> pageObject;
  engine::Ref<PlayerDispManager> _playerManager;
  engine::Ref<engine::SceneObject> _mapRoot;  // of the dummy; its cells are 88 wide
  engine::Ref<GameManager> _gameManeger;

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
  void PlaceDummy();

  engine::Ref<engine::SceneObject> _enemyPrefab, dummyEnemy;
  bool isConfuse = false;
};
