/*
 * Copies a template and sets the copy's place and scale before activating it, so that a hidden
 * template first shows where it belongs.
 */
#pragma once

#include "engine/layout/Copy.h"

// A shown copy of a template below `parent`.
inline engine::SceneObject& PlacedCopy(const engine::SceneObject& original,
                                       engine::SceneObject& parent, engine::Vector3 position = {},
                                       engine::Vector3 scale = {1, 1, 1}) {
  engine::SceneObject& copy = engine::Copy(original, &parent);
  copy.SetLocalPosition(position);
  copy.SetLocalScale(scale);
  copy.SetActive(true);
  return copy;
}
