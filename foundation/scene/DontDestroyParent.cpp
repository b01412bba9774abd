/*
 * Keeps one holder alive through the next scene load, then frees its children and destroys it.
 * Register puts objects below the holder, and the listener added in OnAwake calls LetGo.
 */
#include "foundation/scene/DontDestroyParent.h"

#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"

using engine::SceneObject;
using engine::Scenes;

namespace {

engine::Ref<DontDestroyParent> instance;

}  // namespace

DontDestroyParent& DontDestroyParent::Instance() {
  if (!instance) instance = Scenes::FindFirst<DontDestroyParent>();
  if (!instance) instance = &SceneObject::Create("DontDestroyParent")->Add<DontDestroyParent>();
  return *instance;
}

void DontDestroyParent::Register(SceneObject& object) { object.SetParent(&Instance().Owner()); }

void DontDestroyParent::OnAwake() {
  if (!instance) instance = this;
  if (instance != this) {
    Owner().Destroy();
    return;
  }
  Owner().SurviveSceneLoads();
  listener_ = Scenes::AddLoadedListener([this](const std::string&) { LetGo(); });
}

void DontDestroyParent::OnDestroy() {
  // Still zero in a duplicate, which left OnAwake before listening.
  if (listener_) Scenes::RemoveLoadedListener(listener_);
}

void DontDestroyParent::LetGo() {
  while (!Owner().Children().empty()) Owner().Children().front()->SetParent(nullptr);
  // Cleared first, so that a later Register makes a new holder instead of joining this dying one.
  instance = nullptr;
  Owner().Destroy();
}

void DontDestroyParent::Register() {
  engine::Registry::Class<DontDestroyParent, engine::Component>("DontDestroyParent");
}
