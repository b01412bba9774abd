/*
 * Answers questions about the screen by walking the shown objects of the scene, with no state of
 * its own. Matches turns a name into objects, sorted as one reads; Find takes the first, and Reach
 * goes on from all of them to a collider and a point where nothing covers it. Screen coordinates
 * have their origin at the lower left. Looking changes nothing, except that Reach may leave a list
 * scrolled.
 */
#include "tests/roads/Sight.h"

#include <algorithm>

#include "engine/draw/Screen.h"
#include "engine/scene/Scenes.h"
#include "engine/screen/Camera.h"
#include "engine/ui/BoxCollider.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "foundation/text/Text.h"

using engine::BoxCollider;
using engine::Label;
using engine::SceneObject;
using engine::Vector2;

namespace {

std::vector<SceneObject*> ShownObjects() {
  std::vector<SceneObject*> shown;
  for (SceneObject* root : engine::Scenes::Roots()) {
    root->Visit([&](SceneObject& object) {
      if (object.IsShown()) shown.push_back(&object);
      // True lets the visit go on, below hidden objects as well.
      return true;
    });
  }
  return shown;
}

std::optional<Vector2> OnScreen(const SceneObject& object, engine::Vector3 local) {
  // Each layer is projected by its own camera; without one there is no place on the screen.
  const engine::Camera* camera = engine::Camera::OfLayer(object.layer);
  return camera ? std::optional(camera->ToScreen(object.ToWorld(local))) : std::nullopt;
}

bool IsInView(const SceneObject& object) {
  const Vector2 place = Sight::PlaceOf(object);
  return place.x >= 0 && place.y >= 0 && place.x <= float(engine::Screen::Width()) &&
         place.y <= float(engine::Screen::Height());
}

// Each step of a chain stands somewhere below the one before; the last may be a text.
bool HasName(const SceneObject& object, std::string_view chain) {
  // Without a slash, rfind gives npos and npos + 1 wraps to 0, so the whole chain is the last
  // step. For "Menu/List/Row" the object must be Row, and some ancestor must in turn satisfy
  // "Menu/List".
  const size_t cut = chain.rfind('/');
  const std::string last(chain.substr(cut + 1));
  const Label* label = object.Get<Label>();
  if (object.name != last && object.name != last + "(Clone)" && !(label && label->Text() == last))
    return false;
  if (cut == chain.npos) return true;
  for (const SceneObject* above = object.Parent(); above; above = above->Parent()) {
    // A failed ancestor does not end the search, since one higher up may bear the same name and
    // have the right things above it.
    if (HasName(*above, chain.substr(0, cut))) return true;
  }
  return false;
}

// What lies beside the screen is not seen, unless a list can bring it in.
std::vector<SceneObject*> Matches(std::string_view name) {
  // "Row#2" means the second Row. If no number follows the mark, the name is taken whole, mark
  // included.
  const size_t mark = name.rfind('#');
  const std::optional<int> number =
      mark == name.npos ? std::nullopt : ToInt32(name.substr(mark + 1));
  if (number) name = name.substr(0, mark);
  std::vector<SceneObject*> found = ShownObjects();
  std::erase_if(found, [name](SceneObject* object) {
    const Label* label = object->Get<Label>();
    // The full name is compared with the text too, because HasName would split a text such as
    // "3/10" at its slash.
    if (!HasName(*object, name) && !(label && label->Text() == name)) return true;
    const auto* list = object->GetInParents<engine::ScrollView>();
    return !IsInView(*object) &&
           !(list && list->Owner().Parent() && IsInView(*list->Owner().Parent()));
  });
  // Top to bottom, then left to right: y grows upwards, hence the minus. Things at the same place
  // keep the order of the scene.
  std::ranges::stable_sort(found, {}, [](SceneObject* object) {
    const Vector2 place = Sight::PlaceOf(*object);
    return std::pair(-place.y, place.x);
  });
  if (!number) return found;
  // Numbers count from 1, after hidden and unreachable things were dropped. One out of range finds
  // nothing.
  if (*number < 1 || size_t(*number) > found.size()) return {};
  return {found[size_t(*number - 1)]};
}

// Tries the centre, then four points towards the edges, for a collider that is partly covered. A
// collider 100 wide is tried 40 to each side, which leaves 10 to its edge. The point must lie on
// the screen and the collider must be the topmost there.
std::optional<Vector2> FreePoint(const BoxCollider& collider) {
  for (const Vector2 part : {Vector2{0, 0}, {0, 0.4f}, {0, -0.4f}, {0.4f, 0}, {-0.4f, 0}}) {
    const engine::Vector3 offset{collider.size.x * part.x, collider.size.y * part.y, 0};
    const auto point = OnScreen(collider.Owner(), collider.centre + offset);
    const bool isInside = point && point->x >= 0 && point->y >= 0 &&
                          point->x < float(engine::Screen::Width()) &&
                          point->y < float(engine::Screen::Height());
    if (isInside && engine::Canvas::TopmostAt(*point) == &collider) return point;
  }
  return std::nullopt;
}

std::optional<Vector2> ScrolledTo(const BoxCollider& collider) {
  auto* list = collider.Owner().GetInParents<engine::ScrollView>();
  if (!list) return std::nullopt;
  const Vector2 before = list->DragAmount();
  // Steps of 1/64 are exact in binary, so the loop hits 1 itself, after 65 positions. The list
  // stays where a point was found, because that point holds only there, and goes back if none was.
  for (float amount = 0; amount <= 1; amount += 1 / 64.0f) {
    list->SetDragAmount(amount, amount);
    if (const auto point = FreePoint(collider)) return point;
  }
  list->SetDragAmount(before.x, before.y);
  return std::nullopt;
}

}  // namespace

SceneObject* Sight::Find(std::string_view name) {
  const std::vector<SceneObject*> found = Matches(name);
  return found.empty() ? nullptr : found.front();
}

std::string Sight::TextOf(SceneObject& object) {
  std::string text;
  for (const Label* label : object.GetAllInChildren<Label>()) {
    if (!label->Text().empty()) text += (text.empty() ? "" : "\n") + label->Text();
  }
  return text;
}

std::vector<std::string> Sight::Texts() {
  std::vector<std::string> texts;
  for (SceneObject* object : ShownObjects()) {
    const Label* label = object->Get<Label>();
    if (label && !label->Text().empty() && IsInView(*object)) texts.push_back(label->Text());
  }
  return texts;
}

std::optional<Vector2> Sight::Reach(std::string_view name) {
  std::vector<const BoxCollider*> colliders;
  for (SceneObject* object : Matches(name)) {
    const auto* collider = object->GetInChildren<BoxCollider>();
    // The collider may belong to the thing, to a part of it, or to what it stands in, as with the
    // label of a button.
    if (!collider) collider = object->GetInParents<BoxCollider>();
    if (collider) colliders.push_back(collider);
  }
  // All candidates are first tried as they stand. Lists are scrolled only when none of them is
  // free.
  for (const auto way : {FreePoint, ScrolledTo}) {
    for (const BoxCollider* collider : colliders) {
      if (const auto point = way(*collider)) return point;
    }
  }
  return std::nullopt;
}

std::vector<Vector2> Sight::Touchable() {
  std::vector<Vector2> points;
  for (SceneObject* object : ShownObjects()) {
    const auto* collider = object->Get<BoxCollider>();
    if (const auto point = collider ? FreePoint(*collider) : std::nullopt) points.push_back(*point);
  }
  return points;
}

Vector2 Sight::PlaceOf(const SceneObject& object) {
  // Things without a camera are placed at the origin.
  return OnScreen(object, {}).value_or(Vector2());
}

std::string Sight::Describe() {
  std::string text = "scene " + engine::Scenes::CurrentName() + "\n";
  for (const Vector2 point : Touchable()) {
    // There is a collider at each of these points, as FreePoint has just found it on top there and
    // no frame has run since.
    SceneObject& object = engine::Canvas::TopmostAt(point)->Owner();
    text += "  touch " + (object.Parent() ? object.Parent()->name + "/" : "") + object.name + "\n";
  }
  text += "  read";
  for (std::string shown : Texts()) {
    // Keeps each label within its bar, as the texts stand on one line.
    ReplaceAll(shown, "\n", " ");
    text += " | " + shown;
  }
  return text;
}
