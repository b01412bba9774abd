/*
 * Keeps the tree of scene objects, their cached world placements, and the life of their components
 * from waking to burial. Changes of the tree or of the active flag end in ShowOrHide, which first
 * settles the shown flags and then runs the hooks through Wake or Sleep. Hooks may change the tree
 * or destroy things, so lists of components are held as Refs and states are checked again after
 * calls. Destruction hides the tree, ends its components, stops its scheduled work, and leaves the
 * memory to Graveyard.
 */
#include "engine/object/SceneObject.h"

#include <algorithm>

#include "engine/frame/Callback.h"
#include "engine/frame/Schedule.h"
#include "engine/object/Graveyard.h"
#include "engine/scene/Scenes.h"

namespace engine {
namespace {

// Raised here by SetParent and SetSiblingIndex; creating or destroying an object leaves it as it
// is.
uint32_t treeVersion = 0;

}  // namespace

SceneObject::SceneObject(std::string name) : name(std::move(name)) {}
SceneObject::~SceneObject() = default;

SceneObject* SceneObject::Create(std::string name, SceneObject* parent, bool active) {
  auto* object = new SceneObject(std::move(name));
  object->active_ = active;
  object->Attach(parent);
  // Needs the parent set by Attach, since an active object below a hidden one stays hidden.
  object->ShowOrHide();
  return object;
}

// --- the tree ---

void SceneObject::Attach(SceneObject* parent) {
  PlacementChanged();
  attached_ = true;
  parent_ = parent;
  if (parent) {
    parent->children_.push_back(this);
  } else {
    Scenes::AddRoot(*this);
  }
}

// Afterwards the object is neither a child nor a root, so a second call does nothing.
void SceneObject::Detach() {
  if (parent_) {
    std::erase(parent_->children_, this);
  } else if (attached_) {
    Scenes::RemoveRoot(*this);
  }
  parent_ = nullptr;
  attached_ = false;
}

void SceneObject::SetParent(SceneObject* parent, Keep keep) {
  if (!parent && !parent_ && attached_) return;  // a root already; one that survives goes on so
  // Checked before anything is changed, so the tree is intact when this throws.
  for (SceneObject* above = parent; above; above = above->parent_) {
    if (above == this) throw Error("an object cannot become its own child");
  }
  // Read while the old parent is still in place; after Detach these would be the local values.
  Vector3 position = WorldPosition();
  Quaternion rotation = WorldRotation();
  Vector3 scale = WorldScale();
  ++treeVersion;
  Detach();
  // Cleared between Detach and Attach, so that RemoveRoot still sees the object as it was listed
  // and AddRoot sees it as an ordinary root.
  survives_ = false;
  Attach(parent);
  if (keep == Keep::PlaceOnScreen) {
    SetWorldPosition(position);
    SetWorldRotation(rotation);
    Vector3 around = parent ? parent->WorldScale() : Vector3{1, 1, 1};
    // World scale 6 below a parent of scale 2 gives local scale 3. A parent scale of 0 can't be
    // divided by, so the whole value is kept.
    auto part = [](float whole, float outer) { return outer == 0 ? whole : whole / outer; };
    SetLocalScale({part(scale.x, around.x), part(scale.y, around.y), part(scale.z, around.z)});
  }
  ShowOrHide();
}

uint32_t SceneObject::TreeVersion() { return treeVersion; }

void SceneObject::SetSiblingIndex(size_t index) {
  ++treeVersion;
  std::vector<SceneObject*>& siblings = parent_ ? parent_->children_ : Scenes::MutableRoots(*this);
  // The object is taken out first, so the index counts among the others: in A, B, C, moving A to 1
  // gives B, A, C. An index that is too large puts it last.
  std::erase(siblings, this);
  siblings.insert(siblings.begin() + std::min(index, siblings.size()), this);
}

std::string SceneObject::PathName() const {
  return parent_ ? parent_->PathName() + "/" + name : name;
}

void SceneObject::SurviveSceneLoads() {
  if (parent_ || !attached_ || survives_) return;
  // The flag changes between the two calls, so that the object is removed under its old state and
  // added under its new one.
  Scenes::RemoveRoot(*this);
  survives_ = true;
  Scenes::AddRoot(*this);
}

bool SceneObject::SurvivesSceneLoads() const {
  return parent_ ? parent_->SurvivesSceneLoads() : survives_;
}

// Matches one name of the path per level, starting with the children and not with this object:
// "A/B" looks for a child A, then for B below it.
SceneObject* SceneObject::FindBelow(std::string_view path, bool includeHidden) const {
  const size_t slash = path.find('/');
  for (SceneObject* child : children_) {
    if (child->name != path.substr(0, slash) || !(includeHidden || child->shown_)) continue;
    if (slash == path.npos) return child;
    // Of several with that name, the one that has the rest of the chain is meant.
    SceneObject* found = child->FindBelow(path.substr(slash + 1), includeHidden);
    if (found) return found;
  }
  return nullptr;
}

bool SceneObject::IsInScene() const { return parent_ ? parent_->IsInScene() : attached_; }

bool SceneObject::Visit(const std::function<bool(SceneObject&)>& visit) {
  if (!visit(*this)) return false;
  // Goes by index and reads the size again each time, because the visitor may add children, which
  // can move the vector's storage.
  for (size_t i = 0; i < children_.size(); ++i) {
    if (!children_[i]->Visit(visit)) return false;
  }
  return true;
}

void SceneObject::CollectTree(std::vector<SceneObject*>& objects) {
  objects.push_back(this);
  for (SceneObject* child : children_) child->CollectTree(objects);
}

// --- shown or hidden ---

void SceneObject::SetActive(bool active) {
  if (active_ == active) return;
  active_ = active;
  // A detached object only notes the flag; ShowOrHide applies it once SetParent attaches the
  // object again.
  if (attached_) ShowOrHide();
}

void SceneObject::ShowOrHide() {
  bool shown = active_ && (!parent_ || parent_->shown_);
  if (shown == shown_) return;
  // What was hidden before keeps its routines.
  std::vector<SceneObject*> leaving;
  // Must come before CollectChanges, which clears the flags that CollectShown goes by. An object
  // that is ending needs no list, as DestroyNow tells Schedule about its whole tree.
  if (!shown && !ending_) CollectShown(leaving);
  std::vector<Ref<Component>> changed;
  // The flags of the whole branch change before the first hook runs, so hooks don't meet a
  // half-changed tree.
  CollectChanges(shown, changed);
  if (shown) return Wake(changed);
  Sleep(changed);
  for (SceneObject* object : leaving) {
    // A hook in Sleep may have shown the object again; then its routines go on.
    if (!object->shown_) Schedule::OwnerHidden(*object);
  }
}

void SceneObject::CollectShown(std::vector<SceneObject*>& objects) {
  if (!shown_) return;
  objects.push_back(this);
  for (SceneObject* child : children_) child->CollectShown(objects);
}

void SceneObject::CollectChanges(bool shown, std::vector<Ref<Component>>& changed) {
  shown_ = shown;
  changed.insert(changed.end(), components_.begin(), components_.end());
  for (SceneObject* child : children_) {
    // A child that is inactive itself keeps its branch hidden when the parent is shown, and one
    // already in the wanted state is passed over.
    if (child->active_ && child->shown_ != shown) child->CollectChanges(shown, changed);
  }
}

// Works in two passes, so that OnAwake has run for the components of the branch before the first
// of them is activated.
void SceneObject::Wake(const std::vector<Ref<Component>>& components) {
  for (Ref<Component> component : components) {
    if (!component || component->awake_ || !component->Owner().shown_) continue;
    // Set before the call, so OnAwake isn't run twice, even when the hook itself leads back here.
    component->awake_ = true;
    Guarded("OnAwake", component->owner_, [&] { component->OnAwake(); });
  }
  for (Ref<Component> component : components) {
    if (component) component->Activate();
  }
}

void SceneObject::Sleep(const std::vector<Ref<Component>>& components) {
  for (Ref<Component> component : components) {
    // Components whose object was shown again by an earlier hook are left running.
    if (component && !component->owner_->shown_) component->Deactivate();
  }
}

// --- where it stands ---

void SceneObject::SetLocalPosition(Vector3 position) {
  if (position_ == position) return;
  position_ = position;
  PlacementChanged();
}

void SceneObject::SetLocalRotation(Quaternion rotation) {
  if (rotation_ == rotation) return;
  rotation_ = rotation;
  PlacementChanged();
}

void SceneObject::SetLocalScale(Vector3 scale) {
  if (scale_ == scale) return;
  scale_ = scale;
  PlacementChanged();
}

// Placements are computed when they are asked for. An object whose own is unknown has none known
// below.
void SceneObject::PlacementChanged() {
  ++placementVersion_;
  if (!worldKnown_) return;
  worldKnown_ = false;
  for (SceneObject* child : children_) child->PlacementChanged();
}

const Placement& SceneObject::WorldPlacement() const {
  if (!worldKnown_) {
    Placement own = Placement::Of(position_, rotation_, scale_);
    // The parent is asked first, so whatever stands above is known before this object is.
    // PlacementChanged relies on that when it stops at an unknown one.
    world_ = parent_ ? parent_->WorldPlacement() * own : own;
    worldKnown_ = true;
  }
  return world_;
}

void SceneObject::SetWorldPosition(Vector3 position) {
  SetLocalPosition(parent_ ? parent_->ToLocal(position) : position);
}

Quaternion SceneObject::WorldRotation() const {
  return parent_ ? parent_->WorldRotation() * rotation_ : rotation_;
}

void SceneObject::SetWorldRotation(Quaternion rotation) {
  // World rotation is parent times local, so the inverse of the parent's goes on the left.
  SetLocalRotation(parent_ ? parent_->WorldRotation().Inverse() * rotation : rotation);
}

Vector3 SceneObject::WorldScale() const {
  if (!parent_) return scale_;
  Vector3 around = parent_->WorldScale();
  return {around.x * scale_.x, around.y * scale_.y, around.z * scale_.z};
}

// --- components ---

Component& SceneObject::Add(const ClassInfo& componentClass) {
  if (!componentClass.createComponent) {
    throw Error("no component can be made of the class " + componentClass.name);
  }
  Component& component = AddAsleep(componentClass);
  // In a hidden object the component stays asleep until ShowOrHide collects it.
  if (shown_) Wake({Ref<Component>(&component)});
  return component;
}

// Expects a class with createComponent, which Add checks. Owner and class are set before any hook
// can run.
Component& SceneObject::AddAsleep(const ClassInfo& componentClass) {
  static uint64_t created = 0;
  Component* component = componentClass.createComponent();
  component->owner_ = this;
  component->class_ = &componentClass;
  component->order_ = ++created;
  components_.push_back(component);
  return *component;
}

// --- the end ---

void SceneObject::Destroy() { Graveyard::DestroyAtEndOfFrame(*this); }
void SceneObject::Destroy(Component& component) { Graveyard::DestroyAtEndOfFrame(component); }
void SceneObject::DestroyAfter(float seconds) {
  // Zero or less means the end of this frame.
  seconds > 0 ? Graveyard::DestroyAfter(*this, seconds) : Destroy();
}

// The order matters: hide, end the components, stop scheduled work, detach, and only then end the
// lives, so that references still work inside the last hooks.
void SceneObject::DestroyNow() {
  if (IsDestroyed() || ending_) return;
  // Set first, so a hook that destroys this object again returns at once.
  ending_ = true;
  active_ = false;
  ShowOrHide();

  std::vector<SceneObject*> objects;
  CollectTree(objects);
  // When a hook of an object that is being hidden destroys one below it, that one still runs.
  std::vector<Ref<Component>> running;
  for (const SceneObject* object : objects) {
    for (Component* component : object->components_) {
      if (component->active_) running.emplace_back(component);
    }
  }
  Sleep(running);
  for (SceneObject* object : objects) {
    object->ending_ = true;
    // By index, since a component may be added during End.
    for (size_t i = 0; i < object->components_.size(); ++i) object->components_[i]->End();
  }
  // The hooks may have added or removed objects below.
  objects.clear();
  CollectTree(objects);
  for (SceneObject* object : objects) Schedule::OwnerDestroyed(*object);
  // Only the top is detached; the links inside the tree stay as they are.
  Detach();
  for (SceneObject* object : objects) {
    if (object->IsDestroyed()) continue;  // by a last hook, with an object above
    for (Component* component : object->components_) {
      // References read as none from here on, while the memory lasts until FreeMemory, as a method
      // of this component may still be running.
      component->EndLife();
      Graveyard::Bury(component);
    }
    object->EndLife();
    Graveyard::Bury(object);
  }
}

void SceneObject::DestroyNow(Component& component) {
  // When the owner is ending, its own DestroyNow takes care of the component.
  if (component.IsDestroyed() || component.owner_->ending_) return;
  component.enabled_ = false;
  component.Deactivate();
  component.End();
  Schedule::ComponentDestroyed(component);
  if (component.IsDestroyed()) return;  // by its last hook
  // Taken off the owner's list before burial, or the owner would keep a pointer to freed memory.
  std::erase(component.owner_->components_, &component);
  component.EndLife();
  Graveyard::Bury(&component);
}

}  // namespace engine
