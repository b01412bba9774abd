#pragma once

#include "contentstore/ResourceCache.h"

// Holds one reference to a resource as long as its object lives. Copies of the object hold their
// own.
class ResourceRefcountBehaviour : public engine::Component {
 public:
  ~ResourceRefcountBehaviour() override { SetTargetResource(nullptr); }

  const std::shared_ptr<ResourceCache::Resource>& TargetResource() const { return targetResource_; }
  void SetTargetResource(std::shared_ptr<ResourceCache::Resource> target) {
    if (target) target->IncRef();
    if (targetResource_) targetResource_->DecRef();
    targetResource_ = std::move(target);
  }

 private:
  std::shared_ptr<ResourceCache::Resource> targetResource_;
};
