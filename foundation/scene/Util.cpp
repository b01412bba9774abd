/*
 * Helpers for the object tree, animations, angles and CSV text. Searches by a single name or an id
 * rest on the lazy walks EachChildren and EachAncestors; searches by path go through FindSubs and
 * HierarchyTraversal. The CSV helpers cut what they have read off the front of a shared view, so
 * csvToList calls TakeField until nothing is left. Register offers a part of all this to scripts,
 * with the walks turned into lists.
 */
#include "foundation/scene/Util.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/audio/AudioSource.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/object/Registry.h"
#include "engine/screen/Drawable.h"
#include "engine/screen/ScreenRoot.h"
#include "engine/system/Error.h"
#include "engine/ui/Label.h"
#include "foundation/text/Text.h"

using engine::ClipPlayer;
using engine::Component;
using engine::Drawable;
using engine::SceneObject;
using engine::Vector2;

namespace {

// Cut to between -1 and 1, for vectors of length 1.
float Angle(Vector2 a, Vector2 b) {
  // A vector of length zero stays zero instead of being divided by it; the product is then 0 and
  // the angle 90 degrees.
  const auto unit = [](Vector2 v) { return v.Length() > 0 ? v * (1 / v.Length()) : Vector2(); };
  a = unit(a);
  b = unit(b);
  return std::acos(std::clamp(a.x * b.x + a.y * b.y, -1.0f, 1.0f)) * 180 /
         std::numbers::pi_v<float>;
}

// The sign of the cross product: 1 from (1, 0) to (0, 1), -1 the other way round. Parallel vectors
// count as 1, so a half turn is +180.
float Turn(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x >= 0 ? 1 : -1; }

}  // namespace

// Walks all descendants, not just direct children, each parent before its own children. The object
// itself is not among them.
ObjectSequence Util::EachChildren(Object& obj) {
  return ObjectSequence([top = engine::Ref(&obj)]() -> ObjectSequence::Next {
    // The objects on the way down, each with the number of its next child.
    std::vector<std::pair<engine::Ref<Object>, size_t>> way = {{top, 0}};
    return [way]() mutable -> Object* {
      while (!way.empty()) {
        auto& [parent, next] = way.back();
        // Checked anew at each step, because the loop's body may have destroyed the parent or
        // changed its children.
        if (parent && next < parent->Children().size()) {
          // The number is advanced before emplace_back, which may move the elements and leave
          // parent and next dangling.
          Object* child = parent->Children()[next++];
          way.emplace_back(child, 0);
          return child;
        }
        way.pop_back();
      }
      return nullptr;
    };
  });
}

ObjectSequence Util::EachAncestors(Object& obj, bool includeSelf) {
  return ObjectSequence([=, start = engine::Ref(&obj)]() -> ObjectSequence::Next {
    return [last = start, first = includeSelf]() mutable -> Object* {
      // With includeSelf the first call clears the flag and returns the start itself; every other
      // call climbs one parent. Null ends the walk.
      if (last && !std::exchange(first, false)) last = last->Parent();
      return last.Get();
    };
  });
}

SceneObject* Util::FindByName(Object& obj, std::string_view name) {
  for (Object* object : EachChildren(obj)) {
    if (object->name == name) return object;
  }
  return nullptr;
}

SceneObject* Util::FindAncestorByName(Object& obj, std::string_view name) {
  for (Object* object : EachAncestors(obj, false)) {
    if (object->name == name) return object;
  }
  return nullptr;
}

SceneObject* Util::FindSub(Object& tr, std::string_view name) {
  return tr.name == name ? &tr : FindByName(tr, name);
}

std::vector<SceneObject*> Util::FindSubs(const std::vector<Object*>& ts, std::string_view name) {
  std::vector<Object*> found;
  for (Object* top : ts) {
    HierarchyTraversal(*top, [&](Object& object) {
      if (object.name == name) found.push_back(&object);
    });
  }
  return found;
}

std::vector<SceneObject*> Util::FindNames(Object& go, std::string_view path) {
  std::vector<Object*> found = {&go};
  // Each name replaces the list by the matches found from the previous ones: "a/b" takes the
  // objects named a, then those named b from each of them. Once the list is empty it stays so.
  for (std::string_view name : Split(path, "/")) found = FindSubs(found, name);
  return found;
}

SceneObject* Util::FindName(Object& go, std::string_view path) {
  const auto found = FindNames(go, path);
  return found.empty() ? nullptr : found.front();
}

SceneObject* Util::UIFindName(std::string_view path) {
  for (engine::ScreenRoot* root : engine::ScreenRoot::Roots()) {
    if (Object* found = FindName(root->Owner(), path)) return found;
  }
  return nullptr;
}

std::optional<std::string> Util::GetStringId(Object& obj) {
  for (Object* object : EachAncestors(obj, true)) {
    const auto parts = Split(object->name, ":");
    // The nearest name with a colon decides: "Item:12" gives "12".
    if (parts.size() > 1) return std::string(parts[1]);
  }
  return std::nullopt;
}

int Util::GetId(Object& obj) {
  // Only that nearest id is tried. With "Slot:abc" it throws, even if an ancestor further up has a
  // number.
  if (const auto id = ToInt32(GetStringId(obj).value_or(""))) return *id;
  throw engine::Error("No number in the name of " + obj.PathName());
}

void Util::HierarchyTraversal(Object& tf, const std::function<void(Object&)>& ta) {
  tf.Visit([&](Object& object) {
    ta(object);
    return true;
  });
}

void Util::clearTransform(Object& obj) {
  obj.SetLocalPosition({});
  obj.SetLocalScale({1, 1, 1});
  obj.SetLocalRotation({});
}

void Util::setLayer(Object& gO, int mask) {
  HierarchyTraversal(gO, [=](Object& object) { object.layer = mask; });
}

void Util::setColor(Object& gO, engine::Colour col) {
  for (Drawable* drawable : gO.GetAllInChildren<Drawable>()) {
    if (const auto material = drawable->GetMaterial()) material->SetColour(col);
  }
}

float Util::getBoundSize(Object& gO) {
  // Stays -1 when there is nothing to draw. Otherwise the result is half the diagonal of the
  // largest single drawable, not of all together: a size of 6 by 8 gives 5.
  float size = -1;
  for (Drawable* drawable : gO.GetAllInChildren<Drawable>()) {
    size = std::max(size, drawable->WorldBounds().Size().Length() / 2);
  }
  return size;
}

void Util::setRenderer(Object& gO, bool flag) {
  for (Drawable* drawable : gO.GetAllInChildren<Drawable>()) drawable->SetEnabled(flag);
}

void Util::switchAnimations(Object& gO, bool flag) {
  for (ClipPlayer* player : gO.GetAllInChildren<ClipPlayer>())
    flag ? player->Play() : player->Stop();
}

// The pose of this moment shows at once.
void Util::pauseAnimations(ClipPlayer& aO, bool flag) {
  // Going on sets the speed to 1, so one set earlier by setSpeedAnimations is lost.
  aO.SetSpeed(flag ? 0.0f : 1.0f);
  aO.Sample();
}

void Util::pauseAnimations(Object& gO, bool flag) {
  for (ClipPlayer* player : gO.GetAllInChildren<ClipPlayer>()) pauseAnimations(*player, flag);
}

void Util::setSpeedAnimations(Object& gO, float speed) {
  for (ClipPlayer* player : gO.GetAllInChildren<ClipPlayer>()) {
    player->SetSpeed(speed);
    player->Sample();
  }
}

void Util::switchCompornents(Object& gO, bool flag) {
  for (Component* component : gO.GetAllInChildren<Component>()) {
    const bool isOfEngine = dynamic_cast<Drawable*>(component) ||
                            dynamic_cast<ClipPlayer*>(component) ||
                            dynamic_cast<engine::AudioSource*>(component);
    if (!isOfEngine) component->SetEnabled(flag);
  }
}

void Util::switchChildCompornents(Object& gO, bool flag) {
  // Loops over a copy of the list, since switching components may run hooks that change the
  // children. The components of gO itself are left as they are.
  for (Object* child : std::vector(gO.Children())) switchCompornents(*child, flag);
}

float Util::calcAngle(Vector2 a, Vector2 b) { return Angle(a, b) * Turn(a, b); }

float Util::calcAngleAndRotSpeed(Vector2 a, Vector2 b, float maxRotationSpeed) {
  // The limit applies before the sign: from (1, 0) to (0, -1) with a limit of 10 the result is
  // -10.
  return std::min(Angle(a, b), maxRotationSpeed) * Turn(a, b);
}

namespace {

// The text up to the closing quote, or to the end when there is none.
std::string TakeQuoted(std::string_view& text) {
  std::string value;
  while (true) {
    const size_t quote = std::min(text.find('"'), text.size());
    value += text.substr(0, quote);
    text.remove_prefix(std::min(quote + 1, text.size()));
    // A second quote right behind the first stands for one quote in the text, and reading goes on:
    // a""b" gives a"b.
    if (!text.starts_with('"')) return value;
    value += '"';
    text.remove_prefix(1);
  }
}

// Leaves the comma or line feed behind the field.
std::string TakeField(std::string_view& text) {
  // A search without a match gives npos, which is cut to the length here and so takes all the
  // rest.
  const auto skip = [&](size_t end) { text.remove_prefix(std::min(end, text.size())); };
  skip(text.find_first_not_of(" \t"));
  if (text.starts_with('"')) {
    text.remove_prefix(1);
    std::string value = TakeQuoted(text);
    // Whatever stands between the closing quote and the separator is dropped.
    skip(text.find_first_of(",\n"));
    return value;
  }
  const std::string_view value = text.substr(0, text.find_first_of(",\n"));
  skip(value.size());
  return std::string(TrimEnd(value));
}

std::string Join(const std::vector<std::string>& row) {
  std::string line;
  // Fields are joined without their quotes, so a line whose field contains a comma cannot be split
  // again; use the fields for that.
  for (const std::string& field : row) line += (&field == &row.front() ? "" : ",") + field;
  return line;
}

}  // namespace

std::vector<std::string> Util::csvToList(std::string_view csv,
                                         std::vector<std::vector<std::string>>& fields) {
  fields.clear();
  csv.remove_prefix(std::min(csv.find_first_not_of("\r\n"), csv.size()));
  // When only line ends were given, npos + 1 wraps to 0 and the view is empty. The loop still runs
  // once and gives one row with one empty field.
  csv = csv.substr(0, csv.find_last_not_of("\r\n") + 1);
  std::vector<std::string> lines;
  std::vector<std::string> row;
  for (bool more = true; more;) {
    row.push_back(TakeField(csv));
    // Judged before the separator is removed, so that a comma at the very end still brings an
    // empty last field: "a," gives "a" and "".
    more = !csv.empty();
    if (!more || csv.front() == '\n') {
      lines.push_back(Join(row));
      fields.push_back(std::exchange(row, {}));
    }
    if (more) csv.remove_prefix(1);
  }
  return lines;
}

namespace {

// Takes the whole walk at once; later changes to the tree do not show in the list.
std::vector<engine::SceneObject*> All(const ObjectSequence& objects) {
  std::vector<engine::SceneObject*> all;
  for (engine::SceneObject* object : objects) all.push_back(object);
  return all;
}

std::vector<engine::SceneObject*> ListChildren(engine::SceneObject& obj) {
  return All(Util::EachChildren(obj));
}
std::vector<engine::SceneObject*> ListAncestors(engine::SceneObject& obj, bool includeSelf) {
  return All(Util::EachAncestors(obj, includeSelf));
}

}  // namespace

void Util::Register() {
  using Finder = engine::SceneObject* (*)(engine::SceneObject&, std::string_view);
  // GetId, GetStringId and pauseAnimations are each entered twice under one name, once for each
  // argument type; the casts pick the overload.
  engine::Registry::Class<Util>("Util")
      .ForScripts()
      .Operations<&Util::JPText, &Util::SetJPText>()
      .Operation<Finder(&Util::FindByName)>("FindByName")
      .Operation<Finder(&Util::FindAncestorByName)>("FindAncestorByName")
      .Operation<&ListChildren>("EachChildren")
      .Operation<&ListAncestors>("EachAncestors")
      .Operation<engine::Taking<engine::SceneObject&>(&Util::GetId)>("GetId")
      .Operation<engine::Taking<engine::Component&>(&Util::GetId)>("GetId")
      .Operation<engine::Taking<engine::SceneObject&>(&Util::GetStringId)>("GetStringId")
      .Operation<engine::Taking<engine::Component&>(&Util::GetStringId)>("GetStringId")
      .Operations<&Util::FindNames, &Util::FindName, &Util::UIFindName, &Util::HierarchyTraversal,
                  &Util::clearTransform, &Util::calcAngle, &Util::calcAngleAndRotSpeed,
                  &Util::setLayer, &Util::setColor, &Util::getBoundSize, &Util::setRenderer,
                  &Util::switchAnimations>()
      .Operation<engine::Taking<engine::SceneObject&, bool>(&Util::pauseAnimations)>(
          "pauseAnimations")
      .Operation<engine::Taking<engine::ClipPlayer&, bool>(&Util::pauseAnimations)>(
          "pauseAnimations")
      .Operations<&Util::setSpeedAnimations, &Util::switchCompornents,
                  &Util::switchChildCompornents>();
}
