#pragma once

// The portraits and backgrounds that a dialogue has asked for, by their key in the script. They
// load one at a time, in that order. "C1" is the fairy, who is kept from dialogue to dialogue.

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "contentstore/ResourceCache.h"

class FairyDialogResourceData {
 public:
  static constexpr const char* kFairyKey = "C1";
  static constexpr const char* kFairyAsset = "Bustup0000";

  FairyDialogResourceData() = default;
  FairyDialogResourceData(const FairyDialogResourceData&) = delete;
  FairyDialogResourceData& operator=(const FairyDialogResourceData&) = delete;
  ~FairyDialogResourceData() { loading_.Dispose(); }

  void Add(const std::string& keyName, const std::string& assetName);  // the first one stands
  void StepLoading();                                                  // once per frame
  bool IsMustDownload() const { return mustDownload_; }

  // The template; null until it has loaded, and when it could not be.
  engine::SceneObject* Get(const std::string& keyName) const;
  engine::SceneObject* GetFairyAssetBundleData() const { return Get(kFairyKey); }
  std::string AssetName(const std::string& keyName) const;  // empty for an unknown key

  void KeepFairy() const;  // for the next list that asks for her
  void Clear();

 private:
  struct CacheData {
    std::string keyName, assetName;
    engine::Ref<engine::SceneObject> object = {};
    std::shared_ptr<ResourceCache::Resource> resource = {};  // holds a reference
    bool IsReady = false;
    bool IsError = false;
  };

  const CacheData* Find(const std::string& keyName) const;
  void Load(size_t slot);

  std::vector<CacheData> resourceData;
  std::optional<std::string> downloadName;  // the key whose bundle is on its way
  bool mustDownload_ = false;
  engine::Subscription loading_;
};
