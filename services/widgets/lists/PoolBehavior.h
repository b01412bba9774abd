#pragma once

// Stands on the hidden model of a list's rows, and hands out copies of it. Rows that have been
// released are used again, so drawing a long list anew makes no new objects.
//
//   SceneObject& row = pool->Create();   // the caller parents, fills and shows it
//   pool->Release(row);

#include <optional>

#include "engine/object/SceneObject.h"
#include "engine/object/Value.h"
#include "foundation/scene/ScenelingPool.h"

class PoolBehavior : public engine::Component {
 public:
  bool disableOnAwake = true;

  engine::SceneObject& Create();
  void Release(engine::SceneObject& obj);

  void OnAwake() override;
  void OnDestroy() override;

  static void Register();

 private:
  ScenelingPool& Pool();

  std::optional<ScenelingPool> pool;
};

// One row of a scrolling list.
struct ScrollListItem {
  engine::Vector3 Position;
  engine::Value Obj;                         // what the row shows
  engine::Ref<engine::SceneObject> GameObj;  // none while the row is out of sight
};
