#pragma once

// Finds objects by name, walks and switches whole subtrees, breaks Japanese lines. Screens and
// scripts use it. "Below" an object means all its descendants: each child, what is below it, then
// the next child.

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vector.h"
#include "engine/object/SceneObject.h"
#include "foundation/scene/ObjectSequence.h"

namespace engine {
class ClipPlayer;
class Label;
}  // namespace engine

class Util {
 public:
  using Object = engine::SceneObject;

  // --- finding; none is an ordinary answer ---
  static ObjectSequence EachChildren(Object& obj);  // all below, without `obj`
  static ObjectSequence EachAncestors(Object& obj, bool includeSelf);
  static Object* FindByName(Object& obj, std::string_view name);
  static Object* FindAncestorByName(Object& obj, std::string_view name);

  // The first component that is a T on an object of that name.
  template <class T>
  static T* FindByName(Object& obj, std::string_view name) {
    return FirstComponent<T>(EachChildren(obj), name);
  }
  template <class T>
  static T* FindAncestorByName(Object& obj, std::string_view name) {
    return FirstComponent<T>(EachAncestors(obj, false), name);
  }

  // These begin with the given objects themselves. Each part of a path "A/B" may match at any
  // depth, also the same object again; objects can occur twice.
  static Object* FindSub(Object& tr, std::string_view name);
  static std::vector<Object*> FindSubs(const std::vector<Object*>& ts, std::string_view name);
  static std::vector<Object*> FindNames(Object& go, std::string_view path);
  static Object* FindName(Object& go, std::string_view path);
  static Object* UIFindName(std::string_view path);  // in all trees of widgets

  template <class T>
  static T* FindUIComponent(std::string_view path) {
    Object* found = UIFindName(path);
    return found ? found->Get<T>() : nullptr;
  }

  // What stands behind the first colon of the nearest name with one: 12 for "Item:12:x".
  static std::optional<std::string> GetStringId(Object& obj);
  static std::optional<std::string> GetStringId(engine::Component& component) {
    return GetStringId(component.Owner());
  }
  static int GetId(Object& obj);  // throws when that is no number
  static int GetId(engine::Component& component) { return GetId(component.Owner()); }

  // --- whole subtrees; hidden objects are passed over, where nothing else is said ---
  static void HierarchyTraversal(Object& tf, const std::function<void(Object&)>& ta);  // hidden too
  static void clearTransform(Object& obj);     // this object only
  static void setLayer(Object& gO, int mask);  // hidden too
  // Of figures, particles and plain pictures; widgets are not meant.
  static void setColor(Object& gO, engine::Colour col);
  static float getBoundSize(Object& gO);  // half the diagonal of the largest one; -1: none
  static void setRenderer(Object& gO, bool flag);
  static void switchAnimations(Object& gO, bool flag);  // plays the default clip, or stops
  static void pauseAnimations(engine::ClipPlayer& aO, bool flag);
  static void pauseAnimations(Object& gO, bool flag);
  static void setSpeedAnimations(Object& gO, float speed);
  // All that gives behaviour. Figures, particles, plain pictures, clips and sounds go on.
  static void switchCompornents(Object& gO, bool flag);
  static void switchChildCompornents(Object& gO, bool flag);  // not those of `gO` itself

  template <class T>
  static void SetComponentsEnable(Object* obj, bool flag) {  // hidden too
    if (!obj) return;
    HierarchyTraversal(*obj, [&](Object& object) {
      for (engine::Component* component : object.Components()) {
        if (dynamic_cast<T*>(component)) component->SetEnabled(flag);
      }
    });
  }

  // --- angles in degrees; counter-clockwise is positive ---
  static float calcAngle(engine::Vector2 a, engine::Vector2 b);
  static float calcAngleAndRotSpeed(engine::Vector2 a, engine::Vector2 b, float maxRotationSpeed);

  // --- texts ---
  // Adds line breaks, so that no line of the label begins with a closing character or ends with an
  // opening one.
  static std::string JPText(const engine::Label& uILabel, std::string_view text);
  static void SetJPText(engine::Label& uILabel, std::string_view text);

  // Gives each row as a text "a,b,c", and in `fields` as its fields. Quoted fields may hold commas,
  // line feeds and doubled quotes.
  static std::vector<std::string> csvToList(std::string_view csv,
                                            std::vector<std::vector<std::string>>& fields);

  static void Register();

 private:
  template <class T>
  static T* FirstComponent(const ObjectSequence& objects, std::string_view name) {
    for (Object* object : objects) {
      T* found = object->name == name ? object->Get<T>() : nullptr;
      if (found) return found;
    }
    return nullptr;
  }
};
