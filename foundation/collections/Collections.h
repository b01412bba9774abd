#pragma once

// Small helpers for lists and maps.

#include <span>
#include <utility>
#include <vector>

#include "engine/system/GeneralRandom.h"

class EnumerableExtension {
 public:
  // The position of the first element for which `pred` holds, else -1.
  template <class Sequence, class Predicate>
  static int IndexOf(const Sequence& e, Predicate pred) {
    int index = 0;
    for (const auto& element : e) {
      if (pred(element)) return index;
      ++index;
    }
    return -1;
  }
};

class ArrayExtensions {
 public:
  // A copy in random order, for display: never a seeded run's order.
  template <class T>
  static std::vector<T> Shuffle(std::vector<T> array) {
    for (int i = int(array.size()); i >= 2; --i) {
      std::swap(array[engine::GeneralRandom::Range(0, i)], array[i - 1]);
    }
    return array;
  }
};

class DictionaryExtension {
 public:
  template <class Map, class Key>
  static typename Map::mapped_type Get(const Map& dict, const Key& key,
                                       typename Map::mapped_type _default) {
    const auto found = dict.find(key);
    return found == dict.end() ? _default : found->second;
  }
};
