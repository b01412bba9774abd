#pragma once

// The three kinds of resources that the cache holds.

#include "contentstore/ResourceCache.h"
#include "engine/resource/Bundle.h"

// An object of the first scene.
class ResourceCache::PreloadResource : public Resource {
 public:
  explicit PreloadResource(engine::SceneObject& object);

  engine::Value FindObject(std::string_view assetName, const engine::ClassInfo& type) override;

  engine::Ref<engine::SceneObject> Obj;
};

// All that is in a bundle of the content store. The bundle is downloaded when it is not there yet.
class ResourceCache::AssetBundleResource : public Resource {
 public:
  static bool IsListed(std::string_view bundleName);

  explicit AssetBundleResource(std::string name);

  engine::Value FindObject(std::string_view assetName, const engine::ClassInfo& type) override;
  void Dispose() override;

 protected:
  std::vector<engine::SceneObject*> Templates() override;

 private:
  std::shared_ptr<engine::Bundle> bundle_;
};

// One that came with the program, which keeps it loaded.
class ResourceCache::ResourceResource : public Resource {
 public:
  explicit ResourceResource(std::string name);

  engine::Value FindObject(std::string_view assetName, const engine::ClassInfo& type) override;

 private:
  engine::Value Obj;
};
