/*
 * Loads the bundles of a dialogue's portraits one after another and holds them until Clear. Add
 * queues a slot and StepLoading starts the next waiting one, provided no load is under way; a
 * finished load marks its slot ready or failed and frees the way for the next step. The fairy can
 * skip this: KeepFairy stores her template in the object cache, where a later list finds it.
 */
#include "scripting/fairy/stage/FairyDialogResourceData.h"

#include <algorithm>

#include "contentstore/ObjectCache.h"
#include "engine/object/Convert.h"
#include "engine/system/Log.h"

static constexpr std::string_view kKeptFairy = "FairyDialogManager.Bustup0000";

static engine::SceneObject* KeptFairy() {
  const engine::Value kept = ObjectCache::Get(kKeptFairy);
  const engine::Reference* reference = kept.AsReference();
  // The cache may still hold a reference whose object has been destroyed.
  if (!reference || !reference->IsAlive()) return nullptr;
  return static_cast<engine::SceneObject*>(reference->As(engine::ClassOf<engine::SceneObject>()));
}

void FairyDialogResourceData::Add(const std::string& keyName, const std::string& assetName) {
  if (Find(keyName)) return;
  if (keyName == kFairyKey && KeptFairy()) {
    // Ready at once and without a bundle, so neither Clear nor KeepFairy touches a reference count
    // for this slot.
    resourceData.push_back({keyName, kFairyAsset, KeptFairy(), nullptr, true});
    return;
  }
  resourceData.push_back({keyName, assetName});
  mustDownload_ = true;
  StepLoading();
}

void FairyDialogResourceData::StepLoading() {
  if (downloadName || !mustDownload_) return;
  const auto next = std::ranges::find_if(
      resourceData, [](const CacheData& slot) { return !slot.IsReady && !slot.IsError; });
  // Turns false on the step after the last load has ended, not at its end, so the caller has to
  // keep stepping.
  mustDownload_ = next != resourceData.end();
  if (mustDownload_) Load(static_cast<size_t>(next - resourceData.begin()));
}

void FairyDialogResourceData::Load(size_t index) {
  // The slot is found by index because an Add during the load can move the vector's elements.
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
    // Reached after success and failure alike; a bundle that lacks the object counts as failed
    // too.
    slot.IsError = !slot.IsReady;
    if (slot.IsError) engine::Log::Warning("The dialogue goes on without " + slot.assetName);
    downloadName.reset();
  };
  // Set before subscribing: if the load ended at once, setting it afterwards would block further
  // loads.
  downloadName = resourceData[index].keyName;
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
  if (!slot || !slot->resource) return;
  ObjectCache::Set(kKeptFairy, slot->object.Get());
  slot->resource->IncRef();  // for good, or the template would go with its bundle
}

void FairyDialogResourceData::Clear() {
  // Comes first, as a late callback would index into the emptied list.
  loading_.Dispose();
  downloadName.reset();
  mustDownload_ = false;
  for (const CacheData& slot : resourceData) {
    if (!slot.resource) continue;
    slot.resource->DecRef();
    ResourceCache::Release(slot.assetName);
  }
  resourceData.clear();
}
