/*
 * Sets a loaded figure up for a menu, from its mode, draw priority and facing to its parent,
 * layer, place and scale, and returns its manager.
 */
#include "home/vorns/detail/MenuFigure.h"

#include "dungeonscene/figures/EnemyManager.h"
#include "engine/motion/Tweens.h"
#include "engine/object/SceneObject.h"
#include "foundation/scene/Util.h"

EnemyManager& PlaceMenuFigure(engine::SceneObject& figure, engine::SceneObject& parent,
                              engine::Vector3 place, float scale, int depth) {
  EnemyManager& monster = *engine::Ref(figure.Get<EnemyManager>());
  monster.SetHomeMode();
  monster.SetPriority(depth);
  monster.SetDirection(RogueLib::DIRECTION::SOUTHWEST);
  figure.SetParent(&parent, engine::Keep::LocalValues);
  Util::setLayer(figure, parent.layer);
  figure.SetLocalPosition(place);
  figure.SetLocalScale({scale, scale, 1});
  // The tween would move the figure between its own end points; with both at the same place it
  // stays there.
  if (auto* walk = figure.Get<engine::PositionTween>()) walk->from = walk->to = place;
  return monster;
}
