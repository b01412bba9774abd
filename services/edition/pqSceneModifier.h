#pragma once

// Adjusts scenes for this edition of the game and for the player's language. A path is a chain of
// children's names below a root; whatever is missing is passed over.

#include <span>
#include <string>
#include <string_view>
#include <utility>

namespace engine {
class SceneObject;
}

class pqSceneModifier {
 public:
  using Object = engine::SceneObject;
  using Paths = std::span<const std::string>;
  using Pair = std::pair<std::string, std::string>;

  static void ShowObject(Object& root, Paths paths, bool show);
  static void RemoveLabel(Object& root, Paths paths);                 // empties their texts
  static void SwapObject(Object& root, std::span<const Pair> pairs);  // their places

  // A sprite "start" becomes "start_en" when its atlas has that. The suffix is the language's,
  // unless another is given.
  static void LocalizeSprite(Object* object, std::string_view suffix = {});
  static void LocalizeSprite(Object& root, std::string_view path, std::string_view suffix);
  // The same for the object and all below it.
  static void LocalizeChildSprite(Object* object, std::string_view suffix = {});
  static void LocalizeChildSprite(Object& root, std::string_view path, std::string_view suffix);
};
