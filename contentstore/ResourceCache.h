#pragma once

// Everything that the game loads by name: screens, figures, effects, atlases, sounds.
//
//   "PlayerAtlas"                a bundle of the downloaded content, and what is named so in it
//   "Tutorial#TutorialObject07"  something else out of a bundle
//   "Common/Barrier"             without such a bundle: what came with the program, under its path
//
// Each is loaded once, and downloaded first when it has to be. Without a reference it goes after a
// while, at the latest with the scene; so let an object hold one:
//
//   ResourceCache::LoadAndRefCountAsComponent<Atlas>("PlayerAtlas", Owner())
//       .Subscribe([=](Ref<Atlas> atlas) { sprite->SetAtlas(atlas); });
//
// Loading begins with the call. The streams give one value, at once when it is there already: none
// when the resource is no T. They fail when there is no such resource.
//
// The component stands in the first scene, on or below an object that survives scene changes. Tests
// add it to an object of their own. Main thread only.

#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/object/SceneObject.h"
#include "engine/resource/Resources.h"
#include "foundation/collections/OrderedMap.h"
#include "foundation/scene/Singletons.h"

class ResourceCache : public ScnImortalSingleton<ResourceCache> {
 public:
  class Resource;
  template <class T>
  using Held = engine::Resources::Held<T>;

  bool Logging = false;
  static inline std::string AssetRoot = "Assets/AssetBundles/Other";
  engine::Ref<engine::SceneObject> Container;  // its children are there from the start, for good
  OrderedMap<std::string, std::shared_ptr<Resource>> Bundles;

  // Whether there is something to load; for those who must know before they wait.
  static bool Exists(std::string_view name);

  // All that has this name before the '#'. Who keeps it calls IncRef, and DecRef at the end.
  static engine::Stream<std::shared_ptr<Resource>> LoadBundle(std::string_view name);
  // The same for those who outlive the scene: other loads end without a value when it changes.
  static engine::Stream<std::shared_ptr<Resource>> LoadBundleAcrossScenes(std::string_view name);

  // The thing itself, for a moment: it takes no reference.
  template <class T>
  static engine::Stream<Held<T>> Load(std::string_view name) {
    return Find(name, PlainClass<T>()).Map(&As<T>);
  }
  // A copy of a template, a new one for each subscriber. It holds a reference.
  template <class T = engine::SceneObject>
  static engine::Stream<Held<T>> Create(std::string_view name) {
    return Make(name, PlainClass<T>()).Map(&As<T>);
  }
  template <class T>
  static engine::Stream<engine::Ref<T>> CreateAsComponent(std::string_view name) {
    return Make(name, engine::ClassOf<engine::SceneObject>()).Map(&ComponentOf<T>);
  }
  // The thing itself, with a reference that `owner` holds until it is destroyed. Nothing arrives
  // when that has happened before.
  template <class T>
  static engine::Stream<Held<T>> LoadAndRefCount(std::string_view name,
                                                 engine::SceneObject& owner) {
    return FindFor(owner, name, PlainClass<T>()).Map(&As<T>);
  }
  template <class T>
  static engine::Stream<engine::Ref<T>> LoadAndRefCountAsComponent(std::string_view name,
                                                                   engine::SceneObject& owner) {
    return FindFor(owner, name, engine::ClassOf<engine::SceneObject>()).Map(&ComponentOf<T>);
  }
  // For scripts.
  static engine::Stream<engine::Ref<engine::SceneObject>> LoadL(const std::string& name);
  static engine::Stream<engine::Ref<engine::SceneObject>> CreateL(const std::string& name);

  // These do nothing while there is no cache.
  static void Release(std::string_view bundleName);       // unless somebody holds a reference
  static void ReleaseForce(std::string_view bundleName);  // whoever does
  // All that nobody holds and nobody has asked for since so many seconds; below 0: as the settings
  // say.
  static void ReleaseAll(float delay = -1);
  static void ReleaseAllForce();
  static void ShowStatus();

  static std::string PlatformDir();  // where the store has this platform's bundles
  static std::string BundleFile(std::string_view bundleName);  // "Android/playeratlas.ab"
  static std::string_view ExtOfType(const engine::ClassInfo& type);
  // The parts before and behind the first '#' or '$'; without one, the name twice.
  static std::pair<std::string, std::string> SplitResourceName(std::string_view name);

  void OnAwake() override;
  void OnFrame() override;

  static void Register();

 private:
  class PreloadResource;
  class AssetBundleResource;
  class ResourceResource;

  static ResourceCache& The();
  void AddPreloaded();
  std::shared_ptr<Resource> LoadResource(const std::string& bundleName);

  static engine::Stream<engine::Value> Find(std::string_view name, const engine::ClassInfo& type);
  static engine::Stream<engine::Value> Make(std::string_view name, const engine::ClassInfo& type);
  static engine::Stream<engine::Value> FindFor(engine::SceneObject& owner, std::string_view name,
                                               const engine::ClassInfo& type);

  template <class T>
  static const engine::ClassInfo& PlainClass() {
    return engine::ClassOf<std::remove_const_t<T>>();
  }
  template <class T>
  static Held<T> As(const engine::Value& value) {
    const engine::Reference* reference = value.AsReference();
    return reference && reference->As(PlainClass<T>()) ? value.To<Held<T>>() : Held<T>();
  }
  template <class T>
  static engine::Ref<T> ComponentOf(const engine::Value& value) {
    const auto object = As<engine::SceneObject>(value);
    return object ? object->Get<T>() : nullptr;
  }

  float nextCheckTime = 0;
};

// One loaded source of resources. It takes part in the cache under its name until it is released.
class ResourceCache::Resource : public std::enable_shared_from_this<Resource> {
 public:
  explicit Resource(std::string name) : Name(std::move(name)) {}
  virtual ~Resource() { loading_.Dispose(); }

  std::string Name;
  float LastLoadTime = 0;
  int32_t RefCount = 0;

  // Gives the resource itself once it is loaded.
  engine::Stream<std::shared_ptr<Resource>> OnLoaded();
  bool IsLoading() const { return !loading_.IsOver(); }
  bool HasFailed() const;

  void IncRef() { ++RefCount; }
  void DecRef();

  // The first with that name and exactly that type; throws when there is none. A source with a
  // single resource gives that, whatever is asked for.
  virtual engine::Value FindObject(std::string_view assetName, const engine::ClassInfo& type) = 0;
  template <class T>
  Held<T> FindObject(std::string_view assetName) {
    return As<T>(FindObject(assetName, PlainClass<T>()));
  }
  // That of the first template in a bundle that has one.
  template <class T>
  T* FindComponent() {
    for (engine::SceneObject* object : Templates()) {
      if (T* found = object->Get<T>()) return found;
    }
    return nullptr;
  }

  virtual void Dispose() {}

 protected:
  virtual std::vector<engine::SceneObject*> Templates();
  void Touch();

  engine::Subscription loading_;
  engine::ResultSubject<engine::Unit> loaded_;
};
