#pragma once

// What a player sees on the screen, and where it can be touched. Names are those of TestPlayer.h.

#include <optional>
#include <string>
#include <vector>

#include "engine/object/SceneObject.h"

struct Sight {
  static engine::SceneObject* Find(std::string_view name);  // null when nothing of it is shown
  static std::string TextOf(engine::SceneObject& object);   // of all its labels, a line each
  static std::vector<std::string> Texts();

  // A point of the screen at which a finger reaches it. Scrolls the list that it stands in.
  static std::optional<engine::Vector2> Reach(std::string_view name);
  static std::vector<engine::Vector2> Touchable();  // one point for each thing
  static engine::Vector2 PlaceOf(const engine::SceneObject& object);

  static std::string Describe();  // all that can be touched and read, for people
};
