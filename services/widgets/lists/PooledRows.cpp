/*
 * Takes rows from pools into a list and remembers which pool each must return to.
 */
#include "services/widgets/lists/PooledRows.h"

#include <utility>

#include "services/widgets/lists/PoolBehavior.h"

engine::SceneObject& PooledRows::Add(PoolBehavior& pool, engine::SceneObject& list) {
  engine::SceneObject& row = pool.Create();
  row.SetParent(&list, engine::Keep::LocalValues);
  row.SetSiblingIndex(list.Children().size() - 1);
  row.SetLocalScale({1, 1, 1});
  row.SetActive(true);
  rows_.emplace_back(&pool, &row);
  return row;
}

void PooledRows::Clear() {
  // The member is emptied first, so no row can be released twice.
  for (const auto& [pool, row] : std::exchange(rows_, {})) pool->Release(*row);
}
