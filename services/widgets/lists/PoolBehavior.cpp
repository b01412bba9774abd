#include "services/widgets/lists/PoolBehavior.h"

#include "engine/object/Registry.h"

// A model that its layout hides never wakes, so the pool is made by whoever needs it first.
ScenelingPool& PoolBehavior::Pool() {
  if (pool) return *pool;
  pool.emplace(&Owner());
  if (std::exchange(disableOnAwake, false)) Owner().SetActive(false);
  return *pool;
}

engine::SceneObject& PoolBehavior::Create() { return Pool().Create(); }

void PoolBehavior::Release(engine::SceneObject& obj) {
  obj.SetParent(&Owner(), engine::Keep::LocalValues);
  Pool().Release(obj);
}

void PoolBehavior::OnAwake() { Pool(); }

void PoolBehavior::OnDestroy() {
  if (pool) pool->Dispose();
}

void PoolBehavior::Register() {
  engine::Registry::Class<PoolBehavior, engine::Component>("PoolBehavior")
      .ForScripts()
      .Fields<&PoolBehavior::disableOnAwake>()
      .Operations<&PoolBehavior::Create, &PoolBehavior::Release>();
}
