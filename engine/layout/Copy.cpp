/*
 * Copies a tree of objects, or a single component, in two passes. The first makes the new objects
 * and components asleep, copies the fields by a Plan worked out once per class, and notes in Pairs
 * which copy belongs to which original. The second looks through the copies for references to an
 * original in Pairs and turns them to its copy. Only then does Assembly enter the result into the
 * scene, so that waking hooks meet finished fields.
 */
#include "engine/layout/Copy.h"

#include <algorithm>
#include <memory>
#include <unordered_map>

#include "engine/layout/Assembly.h"
#include "engine/object/Convert.h"
#include "engine/system/Log.h"

namespace engine {
namespace {

// Who has been copied to whom.
class Pairs {
 public:
  void Add(const Object& original, Object& copy) { pairs_.push_back({&original, &copy}); }

  // Sorts on the first call only, so the Adds have to be finished by then. Null comes back for an
  // object that was not copied.
  Object* CopyOf(const Object* original) {
    if (!sorted_) std::sort(pairs_.begin(), pairs_.end());
    sorted_ = true;
    auto found = std::lower_bound(pairs_.begin(), pairs_.end(), Pair{original, nullptr});
    return found != pairs_.end() && found->original == original ? found->copy : nullptr;
  }

 private:
  struct Pair {
    const Object* original;
    Object* copy;
    bool operator<(const Pair& other) const {
      // Plain < has no defined order for pointers to unrelated objects; std::less has one.
      return std::less<const Object*>()(original, other.original);
    }
  };
  std::vector<Pair> pairs_;
  bool sorted_ = false;
};

// How the fields of one class are copied: worked out once.
struct Plan {
  struct Place {
    const TypeInfo* type;
    ptrdiff_t offset;
  };
  struct Property {
    const Field* field;
    ptrdiff_t owner;  // where the part of the object lies that the property belongs to
  };
  std::vector<Place> fields;
  std::vector<Place> references;  // those fields that may lead to objects
  std::vector<Property> properties;
};

// Tells whether a value of the type can lead to an object. A record that holds a list of its own
// kind would recurse without end; its depth runs 0, 2, 4 and on to 10, which is beyond kDeepest
// and counts as yes. A needless yes costs only a look in vain.
bool MayRefer(const TypeInfo& type, int depth = 0) {
  constexpr int kDeepest = 8;  // records that hold lists of their own kind
  switch (type.kind) {
    case TypeKind::Any:
      return &type == &TypeOf<Value>();
    case TypeKind::Reference:
      return type.classInfo().fromObject;
    case TypeKind::List:
      return MayRefer(*type.classInfo().list->element, depth + 1);
    case TypeKind::Record:
      for (const ClassInfo* info = &type.classInfo(); info; info = info->base) {
        for (const Field& field : info->fields) {
          if (field.isStatic || field.isProperty) continue;
          if (depth > kDeepest || MayRefer(*field.type, depth + 1)) return true;
        }
      }
      return false;
    default:
      return false;
  }
}

// `example` lends its address to measure with. The walk climbs from the class to its bases and
// stops before Component; for a base part 16 bytes into the object, a field at offset 8 gets the
// place 24.
Plan MakePlan(const ClassInfo& componentClass, void* example) {
  if (componentClass.name.empty()) {
    Log::Error("copies lack the fields of a class that is not registered: " +
               std::string(componentClass.type.name()));
  }
  Plan plan;
  void* self = example;
  for (const ClassInfo* info = &componentClass; info && info != &ClassOf<Component>();
       info = info->base) {
    const ptrdiff_t owner = static_cast<char*>(self) - static_cast<char*>(example);
    for (const Field& field : info->fields) {
      if (field.isStatic) continue;
      // Properties that cannot be set, and fields whose type has no copy function, stay as the new
      // component has them.
      if (field.isProperty) {
        if (field.set) plan.properties.push_back({&field, owner});
      } else if (field.type->copy) {
        plan.fields.push_back({field.type, owner + field.offset});
        if (MayRefer(*field.type)) plan.references.push_back(plan.fields.back());
      }
    }
    if (info->toBase) self = info->toBase(self);
  }
  return plan;
}

const Plan& PlanOf(const ClassInfo& componentClass, void* example) {
  static std::unordered_map<const ClassInfo*, Plan> plans;
  auto found = plans.find(&componentClass);
  if (found == plans.end()) {
    found = plans.emplace(&componentClass, MakePlan(componentClass, example)).first;
  }
  return found->second;
}

void CopyFields(const Component& original, Component& copy) {
  // dynamic_cast to void gives the start of the whole object, from which the plan counts its
  // offsets.
  auto* from = static_cast<char*>(const_cast<void*>(dynamic_cast<const void*>(&original)));
  auto* to = static_cast<char*>(dynamic_cast<void*>(&copy));
  const Plan& plan = PlanOf(original.Class(), from);
  // Fields come before properties, so a property that only shows a copied field compares equal
  // below and its setter is left alone.
  for (const Plan::Place& field : plan.fields) {
    field.type->copy(to + field.offset, from + field.offset);
  }
  for (const Plan::Property& property : plan.properties) {
    const Value value = property.field->get(from + property.owner);
    // Setting may do more than to store; what is the same already needs none of it.
    if (value == property.field->get(to + property.owner)) continue;
    property.field->set(to + property.owner, value);
  }
  copy.SetEnabled(original.IsEnabled());
}

// --- references into the copied tree ---

Value Redirected(const Value& value, Pairs& pairs) {
  const Reference* reference = value.AsReference();
  // None tells the caller to change nothing: the value is no guarded reference, or it leads out of
  // the copied tree.
  if (!reference || !reference->guarded) return {};
  Object* copy = pairs.CopyOf(reference->guard.Get());
  return copy ? Value(copy) : Value();
}

void Redirect(const TypeInfo& type, void* place, Pairs& pairs) {
  if (type.kind == TypeKind::Record) {
    for (const ClassInfo* info = &type.classInfo(); info; info = info->base) {
      for (const Field& field : info->fields) {
        if (field.isStatic || field.isProperty || !MayRefer(*field.type)) continue;
        Redirect(*field.type, static_cast<char*>(place) + field.offset, pairs);
      }
      if (info->toBase) place = info->toBase(place);
    }
  } else if (type.kind == TypeKind::List) {
    const ListOperations& list = *type.classInfo().list;
    for (int i = 0; i < list.size(place); ++i) {
      Value item = list.get(place, i, {});
      if (list.element->kind == TypeKind::Record || list.element->kind == TypeKind::List) {
        Redirect(*list.element, item.AsReference()->pointer, pairs);
      } else if (Value copy = Redirected(item, pairs); !copy.IsNone()) {
        list.set(place, i, copy);
      }
    }
  } else if (Value copy = Redirected(type.read(place, {}), pairs); !copy.IsNone()) {
    type.write(place, copy);
  }
}

void RedirectReferences(Component& copy, Pairs& pairs) {
  auto* self = static_cast<char*>(dynamic_cast<void*>(&copy));
  const Plan& plan = PlanOf(copy.Class(), self);
  for (const Plan::Place& field : plan.references) {
    Redirect(*field.type, self + field.offset, pairs);
  }
  for (const Plan::Property& property : plan.properties) {
    if (property.field->type->kind != TypeKind::Reference) continue;
    // A property over a field that was redirected above already gives the copy, which is no
    // original in Pairs, so its setter is not called.
    Value redirected = Redirected(property.field->get(self + property.owner), pairs);
    if (!redirected.IsNone()) property.field->set(self + property.owner, redirected);
  }
}

SceneObject& CopyTree(const SceneObject& original, SceneObject* parent, Pairs& pairs,
                      std::vector<Component*>& components) {
  SceneObject& copy = Assembly::NewObject(original.name, parent);
  pairs.Add(original, copy);
  copy.layer = original.layer;
  copy.SetActive(original.IsActive());
  copy.SetLocalPosition(original.LocalPosition());
  copy.SetLocalRotation(original.LocalRotation());
  copy.SetLocalScale(original.LocalScale());
  for (const Component* component : original.Components()) {
    Component& added = Assembly::NewComponent(copy, component->Class());
    pairs.Add(*component, added);
    components.push_back(&added);
    CopyFields(*component, added);
  }
  for (const SceneObject* child : original.Children()) CopyTree(*child, &copy, pairs, components);
  return copy;
}

}  // namespace

SceneObject& Copy(const SceneObject& original, SceneObject* parent) {
  if (original.IsDestroyed()) throw MissingReference();
  Pairs pairs;
  std::vector<Component*> components;
  // Built without the parent, which may lie inside the original: the copy joins it only in Enter,
  // so CopyTree does not run into its own result.
  SceneObject* copy = &CopyTree(original, nullptr, pairs, components);
  // Waits for the whole tree, since a component may refer to a child that is copied after it.
  for (Component* component : components) RedirectReferences(*component, pairs);
  copy->name += "(Clone)";
  Assembly::Enter({&copy, 1}, parent);
  return *copy;
}

Component& CopyComponent(const Component& original, SceneObject& object) {
  Component& copy = Assembly::NewComponent(object, original.Class());
  CopyFields(original, copy);
  Pairs pairs;
  pairs.Add(original, copy);
  // References to the original's own object turn to the new one; those to its sibling components
  // stay.
  pairs.Add(original.Owner(), object);
  RedirectReferences(copy, pairs);
  Assembly::Wake(copy);
  return copy;
}

}  // namespace engine
