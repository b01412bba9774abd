#pragma once

// The map for everything whose order can show: in draws, in files, on screen. It walks its entries
// in the order in which they were added. Text keys are found by any kind of text without a copy.

#include <functional>
#include <string>
#include <string_view>
#include <type_traits>

#include <tsl/ordered_map.h>

#include "engine/system/NumberHash.h"

struct TextHash {
  using is_transparent = void;
  size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};

template <class Key>
using HashOf = std::conditional_t<
    std::is_same_v<Key, std::string>, TextHash,
    std::conditional_t<std::is_integral_v<Key>, engine::NumberHash, std::hash<Key>>>;

template <class Key, class Value>
using OrderedMap = tsl::ordered_map<Key, Value, HashOf<Key>, std::equal_to<>>;
