#pragma once

#include <cstddef>
#include <cstdint>

namespace engine {

// For maps by number. Numbers in even steps, such as those of a room's cells, must not meet in a
// few buckets, as they do with the standard library's.
struct NumberHash {
  size_t operator()(uint64_t number) const { return number * 0x9E37'79B9'7F4A'7C15 >> 32; }
};

}  // namespace engine
