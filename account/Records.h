#pragma once

#include <algorithm>
#include <memory>
#include <unordered_set>
#include <vector>

// The account's lists. Their records are shared, because screens go on showing one that the account
// has replaced.
template <class T>
using Records = std::vector<std::shared_ptr<T>>;

// Takes newer records in the place of those with the same ids: the old ones leave the list and are
// returned, the newer ones join it at its end. An answer may have a null among them.
template <class T>
Records<T> ReplaceById(Records<T>& list, Records<T> newer) {
  std::erase(newer, nullptr);
  std::unordered_set<int64_t> ids;
  for (const auto& record : newer) ids.insert(record->Id);
  const auto firstOld = std::stable_partition(
      list.begin(), list.end(), [&](const auto& record) { return !ids.contains(record->Id); });
  Records<T> old(firstOld, list.end());
  list.erase(firstOld, list.end());
  list.insert(list.end(), newer.begin(), newer.end());
  return old;
}
