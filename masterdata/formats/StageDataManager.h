#pragma once

// Where the dungeons are and how their floors are built: areas with their chains of dungeons,
// stages, spawn sets, goals, rooms, chips and room maps. The title screen binds it; everybody reads
// it.
//
// Stages, spawn sets, room maps and chip lists are read when they are first asked for, and stay
// until the next Bind. Who holds a row longer may go on using it.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/scene/Singletons.h"
#include "masterdata/formats/ChipLists.h"
#include "masterdata/formats/PbxFile.h"
#include "masterdata/formats/TmxData.h"
#include "masterdata/tables/core/RowDict.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "masterdata/tables/dungeon/GoalSetData.h"
#include "masterdata/tables/dungeon/MapAnimation.h"
#include "masterdata/tables/dungeon/RoomData.h"
#include "masterdata/tables/dungeon/RoomInfo.h"
#include "masterdata/tables/dungeon/StageData.h"
#include "masterdata/tables/dungeon/StageSetData.h"

class StageDataManager : public SoleComponent<StageDataManager> {
 public:
  using TmxData = ::TmxData;
  using MapchipNoData = ChipLists;
  using AnimationData = ChipAnimations;

  Master::Rows<Master::AreaData> areas;  // those of the story, by AreaNo
  Master::RowDict<int32_t, Master::AreaData> areaDataDict;
  Master::RowDict<int32_t, Master::DungeonData> dungeonDataDict;
  Master::RowDict<int32_t, Master::GoalSetData> goalSetDataDict;
  Master::Rows<Master::RoomData> roomDataList;
  Master::RowDict<std::string, Master::MapAnimation> animDict;

  // What was read so far.
  OrderedMap<int32_t, std::shared_ptr<Master::StageData>> stageDataDict;
  OrderedMap<int32_t, std::shared_ptr<Master::StageSetData>> stageSetDataDict;
  OrderedMap<std::string, std::shared_ptr<MapchipNoData>> mapchipNoDataDict;
  OrderedMap<std::string, std::shared_ptr<TmxData>> tmxDataDict;
  OrderedMap<std::string, bool> loadedStages;  // for scripts; the game leaves it empty

  // May run on a worker, while nobody reads. Throws when a file is damaged; a broken chain of
  // dungeons is only logged: that area has the dungeons before the fault, later ones have none.
  void Bind();

  // These throw for an id that no file has. The Find… forms give none instead.
  const std::shared_ptr<Master::DungeonData>& GetDungeonData(int32_t dungeonId) const;
  std::shared_ptr<Master::StageData> GetStageData(int32_t id);
  std::shared_ptr<Master::StageData> FindStageData(int32_t id);
  std::shared_ptr<Master::StageSetData> GetStageSetData(int32_t id);
  std::shared_ptr<Master::StageSetData> FindStageSetData(int32_t id);
  Master::Rows<Master::StageSetList> GetEnemySetData(int32_t id);
  Master::Rows<Master::StageSetList> GetItemSetData(int32_t id);
  Master::Rows<Master::StageSetList> GetTrapSetData(int32_t id);
  std::shared_ptr<MapchipNoData> GetMapchipNoData(const std::string& filename);
  static MapchipNoData ParseChips(const Json& json);

  // Reads a room map into tmxDataDict. True, or an error.
  bool DecodeTmx(const std::string& tmxFileName);
  void ResetTmxBuffer() {}  // maps stay; scripts call it

  void prepareArea();
  int32_t GetAreaIdFromDungeonId(int32_t dungeonId) const;  // for developers: logs all areas

  static void Register();

 private:
  void loadArea();
  void KeepAreasOfHeldDungeons();
  void LinkDungeons(const std::shared_ptr<Master::AreaData>& area) const;

  Master::RowDict<std::string, Master::RoomInfo> roomDict;
  Master::Rows<Master::AreaData>
      formerAreas;  // of earlier loads, while a dungeon of theirs is held
  PbxFiles stagePbx;
  PbxFiles stageSetPbx;
  PbxFiles tmxFiles;
};
