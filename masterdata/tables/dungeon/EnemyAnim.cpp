/*
 * Links each animation row to its sprite and distance rows. The dictionaries of EnemyAnimSprite
 * and EnemyAnimDistance must be filled before OnDeserialized runs: in an empty one even the
 * fallback lookup throws.
 */
#include "masterdata/tables/dungeon/EnemyAnim.h"

#include "masterdata/tables/core/DefineRow.h"
#include "masterdata/tables/dungeon/EnemyAnimDistance.h"
#include "masterdata/tables/dungeon/EnemyAnimSprite.h"

namespace Master {
namespace {

constexpr int32_t kAttackFallback = 0;
constexpr int32_t kSpecialFallback = 10;

template <class T>
std::shared_ptr<T> FindOr(int32_t id, int32_t fallback) {
  const auto row = T::Dict.Find(id);
  // At is reached only when Find gave nothing, so a missing fallback row goes unnoticed until an
  // unknown id needs it.
  return row ? row : T::Dict.At(fallback);
}

}  // namespace

template class RowOf<EnemyAnim>;

RowDict<int32_t, EnemyAnim> EnemyAnim::Dict;

void EnemyAnim::OnDeserialized() {
  AttackSprite = FindOr<EnemyAnimSprite>(AttackAnimId, kAttackFallback);
  SpecialSprite = FindOr<EnemyAnimSprite>(SpecialAnimId, kSpecialFallback);
  AttackDistance = FindOr<EnemyAnimDistance>(AttackDistanceId, kAttackFallback);
  SpecialDistance = FindOr<EnemyAnimDistance>(SpecialDistanceId, kSpecialFallback);
}

}  // namespace Master
