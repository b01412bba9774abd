#include "scripting/fairy/stage/FairyDialogResourceData.h"

#include <algorithm>

#include "engine/system/Log.h"

// Her bundle keeps a reference for good.
static engine::Ref<engine::SceneObject> keptFairy;

void FairyDialogResourceData::Add(const std::string& keyName, const std::string& assetName) {
  if (Find(keyName)) return;
  if (keyName == kFairyKey && keptFairy) {
    resourceData.push_back({keyName, kFairyAsset, keptFairy, nullptr, true});
    return;
  }
  resourceData.push_back({keyName, assetName});
  mustDownload_ = true;
  StepLoading();
}

void FairyDialogResourceData::StepLoading() {
  if (isLoading_ || !mustDownload_) return;
  const auto next = std::ranges::find_if(
      resourceData, [](const CacheData& slot) { return !slot.IsReady && !slot.IsError; });
  mustDownload_ = next != resourceData.end();
  if (mustDownload_) Load(static_cast<size_t>(next - resourceData.begin()));
}

void FairyDialogResourceData::Load(size_t index) {
  const auto take = [this, index](const std::shared_ptr<ResourceCache::Resource>& bundle) {
    CacheData& slot = resourceData[index];
    try {
      slot.object = bundle->FindObject<engine::SceneObject>(slot.assetName);
    } catch (const engine::Error&) {
      return;  // told when the load ends
    }
    slot.IsReady = bool(slot.object);
    if (slot.IsReady) (slot.resource = bundle)->IncRef();
  };
  const auto end = [this, index] {
    CacheData& slot = resourceData[index];
    slot.IsError = !slot.IsReady;
    if (slot.IsError) engine::Log::Warning("The dialogue goes on without " + slot.assetName);
    isLoading_ = false;
  };
  isLoading_ = true;
  loading_ = ResourceCache::LoadBundle(resourceData[index].assetName)
                 .Subscribe(
                     take, [end](const std::exception_ptr&) { end(); }, end);
}

const FairyDialogResourceData::CacheData* FairyDialogResourceData::Find(
    const std::string& keyName) const {
  const auto found = std::ranges::find(resourceData, keyName, &CacheData::keyName);
  return found == resourceData.end() ? nullptr : &*found;
}

engine::SceneObject* FairyDialogResourceData::Get(const std::string& keyName) const {
  const CacheData* slot = Find(keyName);
  return slot ? slot->object.Get() : nullptr;
}

std::string FairyDialogResourceData::AssetName(const std::string& keyName) const {
  const CacheData* slot = Find(keyName);
  return slot ? slot->assetName : "";
}

void FairyDialogResourceData::KeepFairy() const {
  const CacheData* slot = Find(kFairyKey);
  if (keptFairy || !slot || !slot->resource || slot->assetName != kFairyAsset) return;
  keptFairy = slot->object;
  slot->resource->IncRef();
}

void FairyDialogResourceData::Clear() {
  loading_.Dispose();
  isLoading_ = mustDownload_ = false;
  for (const CacheData& slot : resourceData) {
    if (!slot.resource) continue;
    slot.resource->DecRef();
    ResourceCache::Release(slot.assetName);
  }
  resourceData.clear();
}
