#pragma once

#include <memory>

#include <tsl/ordered_map.h>

#include "engine/system/Error.h"

namespace Master {

// The rows of one table by id, in the order in which they were read. Each load of the master data
// replaces it whole; before the first one it is not loaded and finds nothing.
template <class Key, class T>
class RowDict {
 public:
  using Map = tsl::ordered_map<Key, std::shared_ptr<T>>;

  RowDict() = default;
  explicit RowDict(Map rows) : rows_(std::move(rows)), isLoaded_(true) {}

  bool IsLoaded() const { return isLoaded_; }
  bool Contains(const Key& id) const { return rows_.contains(id); }

  std::shared_ptr<T> Find(const Key& id) const {  // none when there is no such row
    const auto found = rows_.find(id);
    return found == rows_.end() ? nullptr : found->second;
  }
  const std::shared_ptr<T>& At(const Key& id) const {  // throws
    const auto found = rows_.find(id);
    if (found == rows_.end()) throw engine::Error("The table has no row of this id");
    return found->second;
  }

  // Pairs of id and row.
  auto begin() const { return rows_.begin(); }
  auto end() const { return rows_.end(); }
  size_t Size() const { return rows_.size(); }

 private:
  Map rows_;
  bool isLoaded_ = false;
};

}  // namespace Master
