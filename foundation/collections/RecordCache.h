#pragma once

// Records that were received once, by their server id. Others hold the same records.

#include <cstdint>
#include <memory>

#include "foundation/collections/OrderedMap.h"

class RecordCacheItem {
 public:
  virtual ~RecordCacheItem() = default;
  virtual int64_t GetId() const = 0;
};

template <class Record>
class RecordCache {
 public:
  using Pointer = std::shared_ptr<Record>;

  Pointer Get(int64_t id) const {
    const auto found = cache_.find(id);
    return found == cache_.end() ? nullptr : found->second;
  }
  Pointer operator[](int64_t id) const { return Get(id); }

  // A sequence of records, or a map of them whose keys stand for their ids. A record replaces the
  // one with its id; empty entries are skipped.
  template <class Records>
  void Add(const Records& records) {
    for (const auto& entry : records) {
      if constexpr (requires { entry.second; }) {
        if (entry.second) cache_[entry.first] = entry.second;
      } else {
        if (entry) cache_[entry->GetId()] = entry;
      }
    }
  }

 private:
  OrderedMap<int64_t, Pointer> cache_;
};
