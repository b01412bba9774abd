#pragma once

#include "foundation/json/JsonFwd.h"
#include "masterdata/tables/core/Row.h"

namespace Master {

class AreaData;

// One playable run: its floors, its price, what it pays and what it allows.
class DungeonData : public RowOf<DungeonData> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, std::string, Description);
  COLUMN(3, int32_t, NextDungeonId);
  COLUMN(4, int32_t, MaxStage);
  COLUMN(5, int32_t, StartStageId);
  COLUMN(6, std::string, Property);
  COLUMN(7, int32_t, Stamina);
  COLUMN(8, int32_t, Exp);
  COLUMN(9, int32_t, GoldRate);
  COLUMN(10, int32_t, StepRate);
  COLUMN(11, int32_t, BurstRate);
  COLUMN(12, int32_t, MaxGold);
  COLUMN(13, int32_t, MaxExp);
  COLUMN(14, int32_t, Difficulty);
  COLUMN(15, int32_t, RecommendLevel);
  COLUMN(16, int32_t, PvpUnificationType);
  COLUMN(17, std::string, Mission);
  COLUMN(18, bool, NoContinue);
  COLUMN(19, std::string, Stair);
  COLUMN(20, int32_t, Satiety);
  COLUMN(21, int32_t, MaxSatiety);
  COLUMN(22, std::string, ButtonName);
  COLUMN(23, std::string, DescriptionZhTw);
  COLUMN(24, std::string, DescriptionEn);

  // Set when the stages are loaded: the area whose chain holds the dungeon, and its place there. A
  // dungeon that no chain reaches has none.
  std::weak_ptr<AreaData> area;
  int32_t DungeonNo = 0;

  // What a run in this dungeon can reach.
  int32_t GetStageMaxExp() const;
  int32_t GetStageMaxGold() const;

  // The missions, a list of objects, read anew each time; null when there are none.
  Json mission_jobject() const;
};

}  // namespace Master
