#pragma once

// Developers' texts below a figure. Each line has a setting of its own, "Game.DebugPlayer.…" or
// "Game.DebugEnemy.…"; without any, nothing is shown.

#include "engine/object/Component.h"

namespace RogueLib {
class EnemyClass;
}

class PlayerDebugPrefab : public engine::Component {
 public:
  void OnFrame() override;

  static void Register();
};

// Its figure keeps it current.
class EnemyDebugPrefab : public engine::Component {
 public:
  static bool IsWanted();

  void UpdateInfo(const RogueLib::EnemyClass& enemy);

  static void Register();
};
