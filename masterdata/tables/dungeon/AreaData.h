#pragma once

#include "masterdata/tables/core/Row.h"

namespace Master {

class DungeonData;

// A group of dungeons that the player picks together. Those of the kind "NORMAL" are the story.
class AreaData : public RowOf<AreaData> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, std::string, Name);
  COLUMN(3, int32_t, MaxDungeon);
  COLUMN(4, int32_t, StartDungeonId);
  COLUMN(5, std::string, Property);
  COLUMN(6, std::string, Kind);  // asked for by equality, prefix or substring
  COLUMN(7, int32_t, StackItemId);
  COLUMN(8, int32_t, UnlockStackItemId);
  COLUMN(9, int32_t, UnlockStackItemNum);
  COLUMN(10, int32_t, RequireStackItemId);
  COLUMN(11, int32_t, UnlockTime);
  COLUMN(12, int32_t, UnlockHomeLevel);
  COLUMN(13, int32_t, ExchangeId);
  COLUMN(14, std::string, InfoUrl);
  COLUMN(15, int32_t, BannerHeight);  // 0: the usual one
  COLUMN(16, int32_t, Season);
  COLUMN(17, std::string, NameZhTw);
  COLUMN(18, std::string, NameEn);

  // Set when the stages are loaded: its place among the story areas, and its dungeons in the order
  // of their chain. An area of another kind keeps 0.
  int32_t AreaNo = 0;
  Rows<DungeonData> dungeons;
};

}  // namespace Master
