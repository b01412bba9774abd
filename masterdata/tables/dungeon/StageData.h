#pragma once

#include <optional>

#include "foundation/json/JsonFwd.h"
#include "masterdata/tables/core/Row.h"

namespace Master {

// One floor of a dungeon, or the field of a party battle. Read on first use. ColumnTexts.h parses
// the lists in its columns.
class StageData : public RowOf<StageData> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, int32_t, DungeonId);
  COLUMN(3, int32_t, FloorNo);
  COLUMN(4, int32_t, EnemySetId);
  COLUMN(5, int32_t, ItemSetId);
  COLUMN(6, int32_t, TrapSetId);
  COLUMN(7, int32_t, GoalSetId);
  COLUMN(8, int32_t, GoalCount);
  COLUMN(9, int32_t, MaskType);
  COLUMN(10, std::string, NextStageParam);  // ParseNextStages
  COLUMN(11, std::string, StageTitle);
  COLUMN(12, std::string, DriverName);         // the floor generator, then ":DISABLE_TELEPORT"
  COLUMN(13, std::string, DriverParam);        // a JSON object, or ParseLayouts
  COLUMN(14, std::string, FixedRoomGroupId);   // ParseRoomGroups
  COLUMN(15, std::string, RandomRoomGroupId);  // likewise
  COLUMN(16, std::string, Seeds);              // ParseSeeds
  COLUMN(17, std::string, BaseName);
  COLUMN(18, std::string, MapchipName);
  COLUMN(19, std::string, AnimationName);
  COLUMN(20, std::string, TextureName);
  COLUMN(21, std::string, BgmName);
  COLUMN(22, std::string, StepSoundName);
  COLUMN(23, std::string, StageTitleZhTw);
  COLUMN(24, std::string, StageTitleEn);

  std::string option;  // of this process only
  Json option_jobject() const;

  // BaseName holds the room map that lies under the floor, then the names of backgrounds.
  std::string PrimaryBaseName() const;
  std::optional<std::vector<std::string>> bgNameList() const;  // none when only a map is named
  bool isMultiBaseName() const;
};

}  // namespace Master
