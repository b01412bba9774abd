/*
 * Keeps each loaded source of resources in one map under its bundle name, so that later requests
 * share the same Resource and its reference count. The loads split a name into bundle and asset,
 * get the resource from LoadResource and look the asset up once it has loaded. Scene objects hold
 * references through ResourceRefcountBehaviour, and a timed sweep in OnFrame drops what is
 * unreferenced and old enough. The static functions work on the one instance: loading throws
 * without it, while releasing does nothing.
 */
#include "contentstore/ResourceCache.h"

#include <vector>

#include "contentstore/CachedResources.h"
#include "contentstore/ResourceRefcountBehaviour.h"
#include "engine/draw/Texture.h"
#include "engine/layout/Copy.h"
#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/text/Text.h"

using engine::ClassInfo;
using engine::Clock;
using engine::Ref;
using engine::SceneObject;
using engine::Stream;
using engine::Value;

namespace {

// The component takes the reference when it gets its target and gives it back in its destructor,
// so callers need not pair IncRef with DecRef themselves.
void HoldReference(SceneObject& owner, const std::shared_ptr<ResourceCache::Resource>& resource) {
  owner.Add<ResourceRefcountBehaviour>().SetTargetResource(resource);
}

}  // namespace

ResourceCache& ResourceCache::The() {
  if (ResourceCache* cache = Instance()) return *cache;
  throw engine::Error("There is no resource cache in the scene");
}

void ResourceCache::OnAwake() {
  ScnImortalSingleton::OnAwake();
  // Only the component that is the instance after the base class has run fills its map.
  if (Instance() == this) AddPreloaded();
}

void ResourceCache::AddPreloaded() {
  if (!Container) return;
  for (SceneObject* child : Container->Children()) {
    const auto resource = std::make_shared<PreloadResource>(*child);
    // This reference belongs to the cache itself. While others pair their calls, the count stays
    // at 1 or more, so Release and ReleaseAll pass the object over.
    resource->IncRef();
    Bundles[child->name] = resource;
  }
}

void ResourceCache::OnFrame() {
  // The time starts at 0, so the first frame sweeps too. With both settings at their default of
  // 120, a resource last asked for at second 10 survives a sweep at 120, because 120 < 10 + 120,
  // and goes at 240 if nobody holds it.
  if (Clock::Time() < nextCheckTime) return;
  ReleaseAll();
  nextCheckTime = Clock::Time() + Configure::GetFloat("ResouceCache.CheckInterval", 120);
}

// --- names ---

std::string ResourceCache::PlatformDir() {
  return std::string(Configure::Get("AssetBundlePrefix", "Android"));
}

std::string ResourceCache::BundleFile(std::string_view bundleName) {
  return PlatformDir() + "/" + AsciiLower(bundleName) + ".ab";
}

std::string_view ResourceCache::ExtOfType(const ClassInfo& type) {
  // The class is compared by identity, so a class derived from Texture gets ".layout" as well.
  return &type == &engine::ClassOf<engine::Texture>() ? ".png" : ".layout";
}

std::pair<std::string, std::string> ResourceCache::SplitResourceName(std::string_view name) {
  // Only the first separator counts: "Tutorial#A$B" gives "Tutorial" and "A$B", and "Tutorial#"
  // gives an empty asset name.
  const size_t separator = name.find_first_of("#$");
  if (separator == name.npos) return {std::string(name), std::string(name)};
  return {std::string(name.substr(0, separator)), std::string(name.substr(separator + 1))};
}

// --- loading ---

bool ResourceCache::Exists(std::string_view name) {
  // Only the bundle part is tested. A yes does not promise that the asset is in it, and FindObject
  // may still throw.
  const std::string bundle = SplitResourceName(name).first;
  if (AssetBundleResource::IsListed(bundle) || engine::Resources::Exists(bundle)) return true;
  if (!HasInstance()) return false;
  const auto known = Instance()->Bundles.find(bundle);
  // Being in the map proves nothing by itself, since LoadResource also enters names that it could
  // not find listed. Only a preloaded object counts here.
  return known != Instance()->Bundles.end() &&
         std::dynamic_pointer_cast<PreloadResource>(known->second);
}

Stream<std::shared_ptr<ResourceCache::Resource>> ResourceCache::LoadBundle(std::string_view name) {
  // Without a cache, The() throws out of the call itself and not into the stream.
  return The().LoadResource(std::string(name))->OnLoaded();
}

Stream<std::shared_ptr<ResourceCache::Resource>> ResourceCache::LoadBundleAcrossScenes(
    std::string_view name) {
  const std::shared_ptr<Resource> resource = The().LoadResource(std::string(name));
  // Takes a reference and returns the function that gives it back, so the sweep passes the
  // resource over in between. Both lambdas own the shared pointer, which keeps the object alive
  // even after it has left the map.
  const auto hold = [resource] {
    resource->IncRef();
    return [resource] { resource->DecRef(); };
  };
  return resource->OnLoaded().Holding(hold);
}

std::shared_ptr<ResourceCache::Resource> ResourceCache::LoadResource(
    const std::string& bundleName) {
  const auto known = Bundles.find(bundleName);
  std::shared_ptr<Resource> resource;
  // What is in the map goes first, so a preloaded object hides a listed bundle of the same name,
  // and a listed bundle hides a resource that came with the program.
  if (known != Bundles.end()) {
    resource = known->second;
  } else if (AssetBundleResource::IsListed(bundleName)) {
    resource = std::make_shared<AssetBundleResource>(bundleName);
  } else {
    resource = std::make_shared<ResourceResource>(bundleName);
  }
  // Known resources are renewed as well: the release delay counts from the last request, not from
  // the first.
  resource->LastLoadTime = Clock::Time();
  Bundles[bundleName] = resource;
  return resource;
}

Stream<Value> ResourceCache::Find(std::string_view name, const ClassInfo& type) {
  const auto [bundle, asset] = SplitResourceName(name);
  // The asset name is captured by value because the lambda may run after this call has returned.
  // The type is captured by reference, so the ClassInfo must outlive the stream.
  return LoadBundle(bundle).Map([asset = asset, &type](const std::shared_ptr<Resource>& resource) {
    return resource->FindObject(asset, type);
  });
}

Stream<Value> ResourceCache::Make(std::string_view name, const ClassInfo& type) {
  const auto [bundle, asset] = SplitResourceName(name);
  const auto make = [asset = asset, &type](const std::shared_ptr<Resource>& resource) -> Value {
    const Value found = resource->FindObject(asset, type);
    const auto original = As<SceneObject>(found);
    // Only a request for exactly SceneObject gives a copy. Any other type, or a result that is no
    // scene object, comes back as the shared original, without a reference.
    if (&type != &engine::ClassOf<SceneObject>() || !original) return found;
    SceneObject& copy = engine::Copy(*original);
    HoldReference(copy, resource);
    return &copy;
  };
  return LoadBundle(bundle).Map(make);
}

Stream<Value> ResourceCache::FindFor(SceneObject& owner, std::string_view name,
                                     const ClassInfo& type) {
  const auto [bundle, asset] = SplitResourceName(name);
  // The owner may be destroyed while the bundle loads. This test stands before the lookup, so that
  // `find` never dereferences an owner that is gone.
  const auto isWaiting = [owner = Ref(&owner)](const std::shared_ptr<Resource>&) {
    return bool(owner);
  };
  const auto find = [owner = Ref(&owner), asset = asset,
                     &type](const std::shared_ptr<Resource>& resource) {
    // The lookup comes first: when it throws, the owner has taken no reference.
    Value found = resource->FindObject(asset, type);
    HoldReference(*owner, resource);
    return found;
  };
  return LoadBundle(bundle).Filter(isWaiting).Map(find);
}

// Fixes the template's type, so that Register has a plain function to name. Like Load, it takes no
// reference.
Stream<Ref<SceneObject>> ResourceCache::LoadL(const std::string& name) {
  return Load<SceneObject>(name);
}

Stream<Ref<SceneObject>> ResourceCache::CreateL(const std::string& name) {
  return Create<SceneObject>(name);
}

// --- releasing ---

void ResourceCache::Release(std::string_view bundleName) {
  if (!HasInstance()) return;
  const auto found = Instance()->Bundles.find(bundleName);
  // Age does not matter here, unlike in ReleaseAll: without a reference, a resource goes even when
  // it was asked for just now or is still loading.
  if (found != Instance()->Bundles.end() && found->second->RefCount < 1) ReleaseForce(bundleName);
}

// Whoever hears of the end may ask for the same again: it has left the cache by then.
void ResourceCache::ReleaseForce(std::string_view bundleName) {
  if (!HasInstance()) return;
  const auto found = Instance()->Bundles.find(bundleName);
  if (found == Instance()->Bundles.end()) return;
  // The map may own the last pointer, so this one keeps the resource alive until Dispose has run.
  const std::shared_ptr<Resource> resource = found->second;
  Instance()->Bundles.erase(found);
  resource->Dispose();
}

bool ResourceCache::Resource::HasFailed() const {
  bool hasFailed = false;
  // Subscribes for a moment only to learn the state: a failure that has already happened is
  // reported during the call and sets the flag. The subscription must end here, because the lambda
  // refers to a local variable.
  loaded_.Subscribe(nullptr, [&](std::exception_ptr) { hasFailed = true; }).Dispose();
  return hasFailed;
}

// A slow download may take longer than the delay: only a delay of 0 ends what is still loading.
void ResourceCache::ReleaseAll(float delay) {
  if (!HasInstance()) return;
  if (delay < 0) delay = Configure::GetFloat("ResourceCache.AutoReleaseDelay", 120);
  const auto isInUse = [delay](const Resource& resource) {
    // A failed resource gets no grace time. Once it has left the map, the next request for its
    // name makes a new one and tries again.
    if (resource.HasFailed()) return resource.RefCount >= 1;
    return resource.RefCount >= 1 || Clock::Time() < resource.LastLoadTime + delay ||
           (delay > 0 && resource.IsLoading());
  };
  // The map is sorted into two and replaced before the first Dispose. A listener that asks for
  // something during Dispose would otherwise change the map while the loop walks through it.
  OrderedMap<std::string, std::shared_ptr<Resource>> kept, released;
  for (const auto& [name, resource] : Instance()->Bundles) {
    (isInUse(*resource) ? kept : released)[name] = resource;
  }
  Instance()->Bundles = std::move(kept);
  for (const auto& [name, resource] : released) resource->Dispose();
}

void ResourceCache::ReleaseAllForce() {
  if (!HasInstance()) return;
  // References are ignored. The map is emptied first, so whatever is asked for during Dispose
  // enters the new map and is not disposed of by this loop.
  for (const auto& [name, resource] : std::exchange(Instance()->Bundles, {})) resource->Dispose();
  Instance()->AddPreloaded();  // they stand in the scene, and cannot be loaded again
}

void ResourceCache::ShowStatus() {
  engine::Log::Write("ResourceCache.DoShowStatus()");
  if (!HasInstance()) return;
  for (const auto& [name, resource] : Instance()->Bundles) {
    engine::Log::Write("Name: " + name + " RefCount=" + std::to_string(resource->RefCount));
  }
}

// --- registration ---

static std::vector<std::string> PartsOfResourceName(std::string_view name) {
  // The pair becomes a list of two strings, the bundle first.
  const auto [bundle, asset] = ResourceCache::SplitResourceName(name);
  return {bundle, asset};
}

void ResourceCache::Register() {
  using engine::Registry;
  Registry::Class<Resource>("ResourceCache+Resource")
      .ForScripts()
      .Fields<&Resource::Name, &Resource::LastLoadTime>()
      .Property<&Resource::OnLoaded>("OnLoaded")
      .Fields<&Resource::RefCount>()
      .Operations<&Resource::IncRef, &Resource::DecRef>();
  Registry::Class<ResourceRefcountBehaviour, engine::Component>(
      "ResourceCache+ResourceRefcountBehaviour")
      .Property<&ResourceRefcountBehaviour::TargetResource,
                &ResourceRefcountBehaviour::SetTargetResource>("targetResource");
  Registry::Class<ResourceCache, engine::Component>("ResourceCache")
      .ForScripts()
      .Fields<&ResourceCache::Logging, &ResourceCache::AssetRoot, &ResourceCache::Container>()
      .Operations<&ResourceCache::LoadBundle, &ResourceCache::LoadL, &ResourceCache::CreateL,
                  &ResourceCache::Release, &ResourceCache::ReleaseForce, &ResourceCache::ReleaseAll,
                  &ResourceCache::ReleaseAllForce, &ResourceCache::ShowStatus>()
      .Operation<&PartsOfResourceName>("SplitResourceName")
      .Operations<&ResourceCache::PlatformDir>();
}
