#pragma once

// The frame "VornViewer": one figure by its number, which turns and shows its motions. It opens
// with the number that was shown last.

#include <functional>

#include "engine/frame/Routine.h"
#include "engine/object/SceneObject.h"
#include "masterdata/tables/dungeon/DIRECTION.h"
#include "services/screens/FrameWindowBase.h"

namespace engine {
class Label;
}
class EnemyManager;

class VornViewerManager : public FrameWindowBase {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  engine::Ref<engine::Label> EnemyPrefabNoLable, PrefabLoadResult;
  Object Stage;  // without it nothing is shown
  int EnemyPrefabNo = 1;

  void LoadEnemy(int number);  // figure 1 stands in for a missing one
  static void LoadEnemyPrefab(int number, std::function<void(Object)> onLoaded);

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  engine::Stream<engine::Unit> OnFrameActivate() override;
  engine::Routine OnStartRoutine() override;

  static void Register();

 private:
  template <int step>
  void Step() {
    LoadEnemy(EnemyPrefabNo + step);
  }
  void PutInPlace(const Object& figure);

  engine::Ref<EnemyManager> enemyObj;
  RogueLib::DIRECTION dir = RogueLib::DIRECTION::SOUTH;  // the next one to show
};
