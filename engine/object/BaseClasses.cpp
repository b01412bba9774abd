#include "engine/object/BaseClasses.h"

#include "engine/object/Handlers.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"

namespace engine {
namespace {

void RegisterVectors() {
  Registry::Class<Vector2>("Vector2")
      .ForScripts()
      .Constructor<>()
      .Field("x", &Vector2::x)
      .Field("y", &Vector2::y);
  Registry::Class<Vector3>("Vector3")
      .ForScripts()
      .Constructor<>()
      .Field("x", &Vector3::x)
      .Field("y", &Vector3::y)
      .Field("z", &Vector3::z);
  Registry::Class<Colour>("Colour")
      .ForScripts()
      .Constructor<>()
      .Field("r", &Colour::r)
      .Field("g", &Colour::g)
      .Field("b", &Colour::b)
      .Field("a", &Colour::a);
  Registry::Class<Rect>("Rect")
      .ForScripts()
      .Constructor<>()
      .Field("x", &Rect::x)
      .Field("y", &Rect::y)
      .Field("width", &Rect::width)
      .Field("height", &Rect::height);
}

// The first component of the named class, or of one derived from it.
Component* GetComponent(const SceneObject& object, std::string_view className) {
  const ClassInfo* wanted = Registry::Find(className);
  if (!wanted) throw Error("there is no class " + std::string(className));
  for (Component* component : object.Components()) {
    if (component->Class().IsA(*wanted)) return component;
  }
  return nullptr;
}

}  // namespace

void RegisterBaseClasses() {
  if (!ClassOf<Component>().name.empty()) return;
  RegisterVectors();
  Handlers::Register();
  Registry::Class<SceneObject>("SceneObject")
      .ForScripts()
      .Field("name", &SceneObject::name)
      .Field("layer", &SceneObject::layer)
      .Property<&SceneObject::IsActive, &SceneObject::SetActive>("active")
      .Property<&SceneObject::IsShown>("shown")
      .Property<&SceneObject::Parent>("parent")
      .Property<&SceneObject::LocalPosition, &SceneObject::SetLocalPosition>("position")
      .Property<&SceneObject::LocalScale, &SceneObject::SetLocalScale>("scale")
      .Property<&SceneObject::WorldPosition, &SceneObject::SetWorldPosition>("worldPosition")
      .Operation<&SceneObject::Find>("Find")
      .Operation<&GetComponent>("GetComponent")
      .Operation<Taking<>(&SceneObject::Destroy)>("Destroy")
      .Operation<Taking<>(&SceneObject::DestroyNow)>("DestroyNow");
  Registry::Class<Component>("Component")
      .ForScripts()
      .Property<&Component::Owner>("owner")
      .Property<&Component::IsEnabled, &Component::SetEnabled>("enabled");
}

}  // namespace engine
