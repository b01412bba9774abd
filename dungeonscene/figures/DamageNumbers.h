#pragma once

#include "dungeon/core/damage/DamageInfo.h"
#include "engine/object/SceneObject.h"

// What rises over a figure that is struck. Both start where the number's template stands.
void ShowDamageNumber(engine::SceneObject& figure, const engine::SceneObject& numberTemplate,
                      const RogueLib::DamageInfo& damage, float rise, bool flashes);
void ShowMiss(engine::SceneObject& figure, const engine::SceneObject& numberTemplate,
              const engine::SceneObject& missTemplate);
