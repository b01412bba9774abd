#pragma once

#include <vector>

#include "engine/object/SceneObject.h"

class PoolBehavior;

// The rows of a list that come from pools, in the order in which they are added.
class PooledRows {
 public:
  engine::SceneObject& Add(PoolBehavior& pool, engine::SceneObject& list);
  void Clear();  // all go back to their pools

 private:
  std::vector<std::pair<engine::Ref<PoolBehavior>, engine::Ref<engine::SceneObject>>> rows_;
};
