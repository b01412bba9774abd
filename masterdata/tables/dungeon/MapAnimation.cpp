/*
 * Instantiates the row code of MapAnimation and its nested types, including Anim, which both entry
 * types hold.
 */
#include "masterdata/tables/dungeon/MapAnimation.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<MapAnimation>;
template class RowOf<MapAnimation::Types::Anim>;
template class RowOf<MapAnimation::Types::AnimationEntry>;
template class RowOf<MapAnimation::Types::EventAnimationEntry>;

}  // namespace Master
