#pragma once

#include <memory>

#include "foundation/collections/OrderedMap.h"
#include "masterdata/tables/core/Row.h"

namespace Master {

[[noreturn]] void ThrowTwoRows(const Row& row, const std::string& id);
[[noreturn]] void ThrowNoRow(const Row& prototype, const std::string& id);

// The rows of one table by id, in the order in which they were read. Each load of the master data
// replaces it whole; before the first one it is not loaded and finds nothing.
template <class Key, class T>
class RowDict {
 public:
  using Map = OrderedMap<Key, std::shared_ptr<T>>;

  RowDict() = default;
  explicit RowDict(Map rows) : rows_(std::move(rows)), isLoaded_(true) {}

  // By the column Id, or another one. Throws when two rows have the same id.
  explicit RowDict(const Rows<T>& rows, Key T::*id = &T::Id) : isLoaded_(true) {
    rows_.reserve(rows.size());
    for (const std::shared_ptr<T>& row : rows) {
      if (!rows_.emplace((*row).*id, row).second) ThrowTwoRows(*row, AsText((*row).*id));
    }
  }

  bool IsLoaded() const { return isLoaded_; }
  bool Contains(const Key& id) const { return rows_.contains(id); }

  std::shared_ptr<T> Find(const Key& id) const {  // none when there is no such row
    const auto found = rows_.find(id);
    return found == rows_.end() ? nullptr : found->second;
  }
  const std::shared_ptr<T>& At(const Key& id) const {  // throws
    const auto found = rows_.find(id);
    if (found == rows_.end()) ThrowNoRow(*T::DefaultInstance(), AsText(id));
    return found->second;
  }

  // Pairs of id and row.
  auto begin() const { return rows_.begin(); }
  auto end() const { return rows_.end(); }
  size_t Size() const { return rows_.size(); }
  const Map& All() const { return rows_; }  // for scripts

 private:
  static std::string AsText(int32_t id) { return std::to_string(id); }
  static std::string AsText(const std::string& id) { return id; }

  Map rows_;
  bool isLoaded_ = false;
};

}  // namespace Master
