/*
 * Lays out five groups of enemy id, level and rate in one flat row. Group n starts at column 2 +
 * 3n, so group 4 starts at 14.
 */
#pragma once

#include "masterdata/tables/core/Row.h"

namespace Master {

// Which vorns a dungeon gives.
class VornDrop : public RowOf<VornDrop> {
 public:
  COLUMN(1, int32_t, Id);
  // Text, unlike the row's own Id.
  COLUMN(2, std::string, EnemyId0);
  COLUMN(3, int32_t, Level0);
  COLUMN(4, int32_t, Rate0);
  COLUMN(5, std::string, EnemyId1);
  COLUMN(6, int32_t, Level1);
  COLUMN(7, int32_t, Rate1);
  COLUMN(8, std::string, EnemyId2);
  COLUMN(9, int32_t, Level2);
  COLUMN(10, int32_t, Rate2);
  COLUMN(11, std::string, EnemyId3);
  COLUMN(12, int32_t, Level3);
  COLUMN(13, int32_t, Rate3);
  COLUMN(14, std::string, EnemyId4);
  COLUMN(15, int32_t, Level4);
  COLUMN(16, int32_t, Rate4);
};

}  // namespace Master
