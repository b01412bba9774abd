#pragma once

// Layouts are the text files from which scenes and templates are made. They name objects, the
// components on them and the fields of those, under the names that the registry knows:
//
//   object Panel(Title)
//     active: no
//     position: 0 80
//     Sprite
//       atlas: Home/HomeAtlas
//       spriteName: frame_gold
//     PositionTween
//       enabled: no
//       to: 640 80 0
//       finished -> OnMoveEnd
//     object Button(Start)
//       Button
//         clicked -> OnClickStart 3 on TitleScene
//
// "->" binds an event to an operation by its name: of the object's own components, or of those of
// another object. A number, yes, no or a text can go with it. Right below an object, the line
// means the first of its components that has such an event.
//
// An object has the lines active, layer (which those below it take over), position, rotation (in
// degrees; one number turns it on the screen) and scale. Another object is named by its own name,
// or by a chain "Panel/Label": the nearest one with that name is meant, looked for first below the
// object where the name stands, then below the one above it, and so on. Resources are named by
// their path. FieldText.h tells how values are written, Templates.h how one layout uses another.

#include <string_view>
#include <vector>

#include "engine/layout/FieldText.h"
#include "engine/object/SceneObject.h"

namespace engine {

class Layout {
 public:
  // Finds resources that fields name.
  using Resources = FieldText::Finder;

  // The trees of a layout, which belong to no scene yet; see Assembly.h. Throws TextError with all
  // that is wrong in the text, each with `file` and line, and makes nothing then.
  static std::vector<SceneObject*> Read(std::string_view text, std::string_view file,
                                        const Resources& resources);

  // The same for a template, which is a single tree.
  static SceneObject* ReadTemplate(std::string_view text, std::string_view file,
                                   const Resources& resources);

  // The object itself, or its first component of that type; null when it is no such thing.
  static Object* SeenAs(const ClassInfo& type, SceneObject& object);
};

}  // namespace engine
