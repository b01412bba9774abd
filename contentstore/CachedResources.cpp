/*
 * Loads the resources that the cache hands out and looks up objects in them. Each kind reports
 * through loaded_: a signal when it is ready, a failure, or an end without a signal when the load
 * was dropped. OnLoaded turns that signal into the resource itself. Every lookup goes through
 * Touch, so the cache can tell what was used last.
 */
#include "contentstore/CachedResources.h"

#include <exception>
#include <utility>

#include "contentstore/Cfs.h"
#include "contentstore/marloxCfs.h"
#include "engine/resource/Resources.h"
#include "engine/system/Clock.h"
#include "engine/system/Log.h"

using engine::Bundle;
using engine::ClassInfo;
using engine::Error;
using engine::SceneObject;
using engine::Stream;
using engine::Unit;
using engine::Value;

// --- what they have in common ---

Stream<std::shared_ptr<ResourceCache::Resource>> ResourceCache::Resource::OnLoaded() {
  // The stream holds a shared pointer to the resource, which therefore lives as long as somebody
  // waits for it. It must already be owned by a shared_ptr here.
  return engine::Resources::Result(loaded_.AsStream()).Map([self = shared_from_this()](Unit) {
    return self;
  });
}

void ResourceCache::Resource::DecRef() {
  if (RefCount <= 0) engine::Log::Error("Invalid RefCount " + Name);
  --RefCount;
}

std::vector<SceneObject*> ResourceCache::Resource::Templates() {
  Touch();
  return {};
}

// Set at each access too, not just at the load.
void ResourceCache::Resource::Touch() { LastLoadTime = engine::Clock::Time(); }

// --- objects of the first scene ---

ResourceCache::PreloadResource::PreloadResource(SceneObject& object)
    : Resource(object.name), Obj(&object) {
  // The object exists already, so the resource is ready before anybody can ask.
  loaded_.Emit();
}

Value ResourceCache::PreloadResource::FindObject(std::string_view, const ClassInfo&) {
  Touch();
  return Obj;
}

// --- bundles ---

bool ResourceCache::AssetBundleResource::IsListed(std::string_view bundleName) {
  // Without a store, as before the first login, no bundle is listed.
  return _G::Cfs && _G::Cfs->ExistsInBucket(BundleFile(bundleName));
}

// The file may have a variant for the player's language, which is then the one to get.
ResourceCache::AssetBundleResource::AssetBundleResource(std::string name)
    : Resource(std::move(name)) {
  const Cfs::FileInfo file = _G::Cfs->LocalInfo(BundleFile(Name));
  const auto open = [path = _G::Cfs->localPathFromHash(file.Hash)](Unit) {
    return Bundle::Load(path);
  };
  const auto keep = [this](const std::shared_ptr<Bundle>& bundle) {
    bundle_ = bundle;
    loaded_.Emit();
  };
  // A download that a restart has cancelled is no failure: the load is dropped with its scene.
  const auto end = [this](std::exception_ptr error) {
    // An exception_ptr does not show its type; throwing it again is the way to tell a cancelled
    // download from a failure.
    try {
      std::rethrow_exception(error);
    } catch (const Cfs::marloxCfs::CancelException&) {
      loaded_.Complete();
    } catch (...) {
      loaded_.Fail(error);
    }
  };
  const Stream<std::shared_ptr<Bundle>> load = _G::Cfs->Download({file}, 1).AtEnd().Then(open);
  // The first failure makes the store forget the file and subscribes to the same stream again. The
  // second attempt gets `end` as its error handler, not this function, so there are at most two.
  // When there was nothing to forget, the first error is final.
  const auto loadOnceMore = [this, load, file, keep, end](std::exception_ptr error) {
    if (!_G::Cfs->Forget(file.Filename)) return end(error);
    loading_ = load.Subscribe(keep, end);
  };
  loading_ = load.Subscribe(keep, loadOnceMore);
}

Value ResourceCache::AssetBundleResource::FindObject(std::string_view assetName,
                                                     const ClassInfo& type) {
  Touch();
  // Before the bundle has arrived, a lookup fails just like one for an unknown asset.
  Value found = bundle_ ? bundle_->Find(assetName, type) : Value();
  if (!found.IsNone()) return found;
  throw Error("asset not " + std::string(assetName) + " found in " + Name);
}

std::vector<SceneObject*> ResourceCache::AssetBundleResource::Templates() {
  std::vector<SceneObject*> templates = Resource::Templates();
  if (!bundle_) return templates;
  for (const Bundle::Asset& asset : bundle_->Assets()) {
    if (const auto object = As<SceneObject>(asset.value)) templates.push_back(object.Get());
  }
  return templates;
}

// The subscription goes first, so that no late bundle is stored after the unload. Completing
// loaded_ last releases those who still wait.
void ResourceCache::AssetBundleResource::Dispose() {
  loading_.Dispose();
  if (bundle_) bundle_->Unload();
  loaded_.Complete();
}

// --- what came with the program ---

ResourceCache::ResourceResource::ResourceResource(std::string name) : Resource(std::move(name)) {
  // A load may end without an error and still have brought nothing; that counts as a failure too.
  const auto finish = [this] {
    if (!Obj.IsNone()) return loaded_.Emit();
    loaded_.Fail(std::make_exception_ptr(Error("empty resource " + Name)));
  };
  loading_ = engine::Resources::LoadLater(Name).Subscribe(
      [this](const Value& value) { Obj = value; },
      [this](std::exception_ptr error) { loaded_.Fail(error); }, finish);
}

Value ResourceCache::ResourceResource::FindObject(std::string_view, const ClassInfo&) {
  Touch();
  return Obj;
}
