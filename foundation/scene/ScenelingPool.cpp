/*
 * Hands out the spare released last and copies the template only when no living spare is left.
 * After Dispose, Create and Release throw.
 */
#include "foundation/scene/ScenelingPool.h"

#include <utility>

#include "engine/layout/Copy.h"

using engine::SceneObject;

SceneObject& ScenelingPool::Create() {
  CheckDisposed();
  while (!pool_.empty()) {
    const engine::Ref<SceneObject> spare = pool_.back();
    pool_.pop_back();
    if (spare) return *spare;  // a scene that was left has taken its objects with it
  }
  return engine::Copy(*original_);
}

void ScenelingPool::Release(SceneObject& obj) {
  CheckDisposed();
  // Release an object once per Create: a second entry would give it to two users.
  pool_.emplace_back(&obj);
}

void ScenelingPool::Dispose() {
  disposed_ = true;
  for (const engine::Ref<SceneObject>& spare : std::exchange(pool_, {})) {
    if (spare) spare->Destroy();
  }
}

void ScenelingPool::CheckDisposed() const {
  if (disposed_) throw engine::Error("Already disposed");
}
