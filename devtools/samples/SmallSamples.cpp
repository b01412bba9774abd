#include "devtools/samples/SmallSamples.h"

#include <cmath>

#include "contentstore/ResourceCache.h"
#include "engine/object/Registry.h"
#include "engine/system/Log.h"
#include "engine/ui/Sprite.h"
#include "foundation/scene/SceneNames.h"
#include "services/widgets/Parts.h"
#include "startup/flow/SceneChanger.h"

namespace {

using engine::Component;
using ObjectRef = engine::Ref<engine::SceneObject>;

// Tells the log of its life.
class DebugObject : public Component {
 public:
  void OnStart() override { engine::Log::Write("script was started"); }
  void OnEnable() override { engine::Log::Write("script was enabled"); }
  void OnDisable() override { engine::Log::Write("script was removed"); }
};

// Asks the cache for a bundle's own resource and for another one in it.
class DebugTestManager : public ScnSingleton<DebugTestManager> {
 public:
  void OnStart() override {
    engine::Log::Write("start");
    for (const char* name : {"TestAsset", "TestAsset#TestSubAsset"}) {
      ResourceCache::Create(name).Subscribe(
          [](const ObjectRef& made) { engine::Log::Write(made->name); });
    }
  }
};

// Each click adds a copy of a template.
class DevelopInstantiater : public Component {
 public:
  ObjectRef targetObject, rootObject;

  void OnClick() { parts::Place(*targetObject, *rootObject).SetLocalScale({1, 1, 1}); }
};

// Lets its sprite jump between two depths, and the atlas of the sprite pulse.
class AdditiveTest : public Component {
 public:
  bool flip = true;

  void OnFrame() override {
    auto* sprite = Owner().Get<engine::Sprite>();
    if (!sprite) return;
    sprite->SetDepth(std::exchange(flip, !flip) ? 101 : 100);
    const auto material = sprite->GetAtlas() ? sprite->GetAtlas()->GetMaterial() : nullptr;
    if (!material || !material->HasProperty("_FlashColor")) return;
    const float light = std::abs(std::sin(engine::Clock::Time()));
    material->SetColour("_FlashColor", {light, light, light, light});
  }
};

// Empty: a place to try something out.
class TestScript : public Component {};

// The way back from a test scene.
class TestSceneExit : public Component {
 public:
  void OnClick() { SceneChanger::Instance()->ChangeScene(scenes::kHome).Subscribe(); }
};

}  // namespace

void RegisterSmallSamples() {
  using engine::Registry;
  Registry::Class<DebugObject, Component>("DebugObject");
  Registry::Class<DebugTestManager, Component>("DebugTestManager");
  Registry::Class<DevelopInstantiater, Component>("DevelopInstantiater")
      .Fields<&DevelopInstantiater::targetObject, &DevelopInstantiater::rootObject>()
      .Operations<&DevelopInstantiater::OnClick>();
  Registry::Class<AdditiveTest, Component>("AdditiveTest");
  Registry::Class<TestScript, Component>("TestScript");
  Registry::Class<TestSceneExit, Component>("TestSceneExit").Operations<&TestSceneExit::OnClick>();
}
