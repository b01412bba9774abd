#pragma once

// The tree of named objects that makes up a scene. The engine owns them; everybody else keeps a
// Ref<SceneObject>. An object without a parent is a root of the current scene.
//
//   SceneObject* row = SceneObject::Create("Row", list);
//   auto& label = row->Add<UILabel>();
//   row->Destroy();  // at the end of the frame

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vector.h"
#include "engine/object/ClassInfo.h"
#include "engine/object/Component.h"
#include "engine/object/Ref.h"

namespace engine {

enum class Keep { LocalValues, PlaceOnScreen };

class SceneObject final : public Object {
 public:
  // The new object is shown at once unless `parent` is hidden or `active` is false.
  static SceneObject* Create(std::string name, SceneObject* parent = nullptr, bool active = true);
  ~SceneObject() override;

  std::string name;
  int layer = 0;  // cameras choose what they draw by it

  // --- the tree ---
  SceneObject* Parent() const { return parent_; }
  const std::vector<SceneObject*>& Children() const { return children_; }
  // The object becomes the last child. Without a parent it is a root of the current scene.
  void SetParent(SceneObject* parent, Keep keep = Keep::PlaceOnScreen);
  void SetSiblingIndex(size_t index);
  // Changes whenever some object gets another parent or place among its siblings.
  static uint32_t TreeVersion();
  std::string PathName() const;  // "Root/Panel/Button", for messages

  // False for templates, which belong to no scene, and all below them.
  bool IsInScene() const;

  // Roots only: it stays, with all below it, when another scene is loaded.
  void SurviveSceneLoads();
  bool SurvivesSceneLoads() const;

  // --- shown or hidden ---
  bool IsActive() const { return active_; }  // its own flag
  bool IsShown() const { return shown_; }    // with those of all ancestors
  void SetActive(bool active);

  // --- where it stands ---
  Vector3 LocalPosition() const { return position_; }
  Quaternion LocalRotation() const { return rotation_; }
  Vector3 LocalScale() const { return scale_; }
  void SetLocalPosition(Vector3 position);
  void SetLocalRotation(Quaternion rotation);
  void SetLocalScale(Vector3 scale);
  const Placement& WorldPlacement() const;
  Vector3 WorldPosition() const { return WorldPlacement().origin; }
  void SetWorldPosition(Vector3 position);
  Quaternion WorldRotation() const;
  void SetWorldRotation(Quaternion rotation);
  Vector3 WorldScale() const;
  Vector3 ToWorld(Vector3 local) const { return WorldPlacement().Point(local); }
  Vector3 ToLocal(Vector3 world) const { return WorldPlacement().Inverse().Point(world); }
  // Changes whenever this object or one above it has moved: lets widgets keep what they have
  // computed. Ask for WorldPlacement() after it, so that the next move is noticed.
  uint32_t PlacementVersion() const { return placementVersion_; }

  // --- components ---
  template <class T>
  T& Add() {
    return static_cast<T&>(Add(ClassOf<T>()));
  }
  Component& Add(const ClassInfo& componentClass);
  const std::vector<Component*>& Components() const { return components_; }
  // The first component that is a T: its class, a base class, or an interface that it implements.
  template <class T>
  T* Get() const;
  template <class T>
  T& GetOrAdd();
  template <class T>
  T* GetInParents(bool includeHidden = true) const;  // begins with this object
  template <class T>
  T* GetInChildren(bool includeHidden = false) const;  // begins with this object; preorder
  template <class T>
  std::vector<T*> GetAllInChildren(bool includeHidden = false);

  // --- finding: hidden objects are seen; none is an ordinary answer ---
  // A direct child, or a chain of direct children "A/B/C".
  SceneObject* Find(std::string_view path) const { return FindBelow(path, true); }
  // Calls `visit` on this object and all below it, in preorder, until it answers false.
  bool Visit(const std::function<bool(SceneObject&)>& visit);

  // --- the end ---
  void Destroy();                    // at the end of the frame; until then an ordinary object
  void DestroyAfter(float seconds);  // of game time; 0 or less is the end of this frame
  void DestroyNow();  // also from its own callback; the memory stays until the frame ends
  static void DestroyNow(Component& component);
  static void Destroy(Component& component);

 private:
  friend class Component;
  friend class Schedule;
  friend class Scenes;
  friend class Assembly;

  explicit SceneObject(std::string name);
  void Attach(SceneObject* parent);
  void Detach();
  void ShowOrHide();
  void CollectShown(std::vector<SceneObject*>& objects);
  void CollectChanges(bool shown, std::vector<Ref<Component>>& changed);
  static void Wake(const std::vector<Ref<Component>>& components);
  static void Sleep(const std::vector<Ref<Component>>& components);
  Component& AddAsleep(const ClassInfo& componentClass);
  void PlacementChanged();
  void CollectTree(std::vector<SceneObject*>& objects);
  SceneObject* FindBelow(std::string_view path, bool includeHidden) const;

  SceneObject* parent_ = nullptr;
  std::vector<SceneObject*> children_;
  std::vector<Component*> components_;
  Vector3 position_;
  Vector3 scale_{1, 1, 1};
  Quaternion rotation_;
  mutable Placement world_;
  mutable bool worldKnown_ = false;
  bool active_ = true;
  bool shown_ = false;
  bool survives_ = false;
  bool attached_ = false;   // part of a scene; a tree that is being built is not yet
  bool ending_ = false;     // its last hooks are running
  bool scheduled_ = false;  // something in the schedule belongs to it
  uint32_t placementVersion_ = 0;
};

template <class T>
T* SceneObject::Get() const {
  for (Component* component : components_) {
    if (auto* found = dynamic_cast<T*>(component)) return found;
  }
  return nullptr;
}

template <class T>
T& SceneObject::GetOrAdd() {
  T* found = Get<T>();
  return found ? *found : Add<T>();
}

template <class T>
T* SceneObject::GetInParents(bool includeHidden) const {
  for (const SceneObject* object = this; object; object = object->parent_) {
    if (!includeHidden && !object->shown_) continue;
    if (T* found = object->Get<T>()) return found;
  }
  return nullptr;
}

template <class T>
T* SceneObject::GetInChildren(bool includeHidden) const {
  if (!includeHidden && !shown_) return nullptr;
  if (T* found = Get<T>()) return found;
  for (const SceneObject* child : children_) {
    if (T* found = child->GetInChildren<T>(includeHidden)) return found;
  }
  return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetAllInChildren(bool includeHidden) {
  std::vector<T*> all;
  Visit([&](SceneObject& object) {
    if (!includeHidden && !object.shown_) return true;
    for (Component* component : object.components_) {
      if (auto* found = dynamic_cast<T*>(component)) all.push_back(found);
    }
    return true;
  });
  return all;
}

}  // namespace engine
