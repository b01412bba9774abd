#include "masterdata/packing/MapChipTableData.h"

namespace RogueLib::MAP::Generator {
namespace {

// One row for each key of the upper four neighbours. Some shapes do not follow from their key; all
// floors of old seeds have them.
// clang-format off
constexpr uint8_t kShapes[256] = {
     0,  7, 36, 36,  6,  9, 36, 36, 37, 37, 41, 41, 23, 23, 41, 41,
    35, 25, 40, 40, 35, 25, 40, 40, 43, 43, 46, 46, 43, 43, 46, 46,
     5, 11, 21, 21, 13, 16, 21, 21, 37, 37, 41, 41, 23, 23, 41, 41,
    20, 33, 29, 29, 20, 33, 29, 29, 43, 43, 46, 46, 43, 43, 46, 46,
    34, 24, 42, 42, 22, 32, 42, 42, 38, 38, 47, 47, 47, 27, 47, 47,
    39, 28, 45, 45, 39, 28, 45, 45, 44, 44,  2,  2, 44, 44,  2,  2,
    34, 24, 42, 42, 22, 32, 42, 42, 38, 38, 47, 47, 27, 27, 42, 47,
    39, 28, 45, 45, 39, 28, 45, 45, 44, 44,  2,  2, 44, 44,  2,  2,
     4, 12, 19, 19, 10, 15, 19, 19, 18, 18, 26, 26, 31, 31, 26, 26,
    35, 25, 40, 40, 35, 25, 40, 40, 43, 43, 46, 46, 43, 43, 46, 46,
     8, 17, 30, 30, 14,  3,  3, 30, 18, 18, 26, 26, 31, 31, 26, 26,
    20, 33, 29, 29, 20, 33, 29, 29, 43, 43, 46, 46, 43, 43, 46, 46,
    34, 24, 42, 42, 22, 32, 42, 42, 38, 38, 47, 47, 47, 27, 47, 47,
    39, 28, 45, 45, 39, 28, 45, 45, 44, 44,  2,  2, 44, 44,  2,  2,
    34, 24, 42, 42, 22, 32, 42, 42, 38, 38, 47, 47, 27, 27, 42, 47,
    39, 28, 45, 45, 39, 28, 45, 45, 44, 44,  2,  2, 44, 44,  2,  2,
};
// clang-format on

}  // namespace

const std::array<MAPCHIP, 256> MapChipTableData::ChipTable = [] {
  std::array<MAPCHIP, 256> table{};
  for (unsigned key = 0; key < 256; ++key) table[key] = static_cast<MAPCHIP>(kShapes[key]);
  return table;
}();

}  // namespace RogueLib::MAP::Generator
