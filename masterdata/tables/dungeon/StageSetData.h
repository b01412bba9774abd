#pragma once

#include "masterdata/tables/core/Row.h"

namespace Master {

class StageSetItem : public RowOf<StageSetItem> {
 public:
  COLUMN(1, std::string, Id);  // ParseEnemyEntry, ParseItemEntry or the code of a trap
  COLUMN(2, int32_t, Num);
};

class StageSetList : public RowOf<StageSetList> {
 public:
  COLUMN(1, int32_t, Total);
  COLUMN(2, Rows<StageSetItem>, ItemsList);
};

// What may appear on a floor: weighted lists of enemies, items and traps, one for each kind of
// point.
class StageSetData : public RowOf<StageSetData> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, Rows<StageSetList>, EnemySetsList);
  COLUMN(3, Rows<StageSetList>, ItemSetsList);
  COLUMN(4, Rows<StageSetList>, TrapSetsList);
};

}  // namespace Master
