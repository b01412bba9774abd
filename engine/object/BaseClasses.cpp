/*
 * Gives the registry its first entries, the plain value records and then SceneObject and
 * Component, so that scripts can reach them by name. The free functions GetComponent, Destroy and
 * DestroyNow take the object as first parameter and are listed as operations of SceneObject beside
 * its own member functions. Both ways of destroying pass through OfScene, which throws before
 * anything is touched.
 */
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
      .Fields<&Vector2::x, &Vector2::y>();
  Registry::Class<Vector3>("Vector3")
      .ForScripts()
      .Constructor<>()
      .Fields<&Vector3::x, &Vector3::y, &Vector3::z>();
  Registry::Class<Colour>("Colour")
      .ForScripts()
      .Constructor<>()
      .Fields<&Colour::r, &Colour::g, &Colour::b, &Colour::a>();
  Registry::Class<Rect>("Rect")
      .ForScripts()
      .Constructor<>()
      .Fields<&Rect::x, &Rect::y, &Rect::width, &Rect::height>();
}

// The first component of the named class, or of one derived from it.
Component* GetComponent(const SceneObject& object, std::string_view className) {
  const ClassInfo* wanted = Registry::Find(className);
  // An unknown class name is an error, while a known class that the object has no component of
  // gives null, so a misspelt name does not look like a missing component.
  if (!wanted) throw Error("there is no class " + std::string(className));
  for (Component* component : object.Components()) {
    if (component->Class().IsA(*wanted)) return component;
  }
  return nullptr;
}

// What lives as long as the program is needed as long.
SceneObject& OfScene(SceneObject& object) {
  if (object.SurvivesSceneLoads()) throw Error(object.name + " cannot be destroyed from here");
  return object;
}
void Destroy(SceneObject& object) { OfScene(object).Destroy(); }
void DestroyNow(SceneObject& object) { OfScene(object).DestroyNow(); }

}  // namespace

void RegisterBaseClasses() {
  // Component is the last class listed below, so a name on it shows that an earlier call got that
  // far. Registry::Enter throws when a class is entered twice.
  if (!ClassOf<Component>().name.empty()) return;
  RegisterVectors();
  Handlers::Register();
  // The properties given a getter only, `shown` and `parent`, cannot be written: ClassInfo::Write
  // throws for them.
  Registry::Class<SceneObject>("SceneObject")
      .ForScripts()
      .Fields<&SceneObject::name, &SceneObject::layer>()
      .Property<&SceneObject::IsActive, &SceneObject::SetActive>("active")
      .Property<&SceneObject::IsShown>("shown")
      .Property<&SceneObject::Parent>("parent")
      .Property<&SceneObject::LocalPosition, &SceneObject::SetLocalPosition>("position")
      .Property<&SceneObject::LocalScale, &SceneObject::SetLocalScale>("scale")
      .Property<&SceneObject::WorldPosition, &SceneObject::SetWorldPosition>("worldPosition")
      .Operations<&SceneObject::Find, &GetComponent, &Destroy, &DestroyNow>();
  Registry::Class<Component>("Component")
      .ForScripts()
      .Property<&Component::Owner>("owner")
      .Property<&Component::IsEnabled, &Component::SetEnabled>("enabled");
}

}  // namespace engine
