/*
 * Loads the dungeon master data and hands out its rows. Bind reads the area, dungeon, room and
 * goal tables at once, then links areas to their chains of dungeons; stages, spawn sets, room maps
 * and chip lists wait until someone asks for them and then stay in a cache. Bind must come first,
 * since the lookups by id search the tables and file sets it prepares. It also empties the caches,
 * so that no row of an earlier load is handed out.
 */
#include "masterdata/formats/StageDataManager.h"

#include <set>

#include "contentstore/Cfs.h"
#include "engine/object/Registry.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "masterdata/formats/PbFile.h"

using engine::Error;
using engine::Log;
using MarloxLib::Qs::JsonExtension;

namespace {

// Areas of this Kind go into `areas` and get their place there as AreaNo; others stay out of that
// list.
constexpr std::string_view kStoryArea = "NORMAL";

// The test keeps only a view of the ending, so the ending has to outlive the returned files; the
// string literals passed by Bind do.
PbxFiles FilesEndingIn(std::string_view ending) {
  return PbxFiles([ending](std::string_view name) { return name.ends_with(ending); });
}

// The row of an id out of the cache, or else out of the files; none when they lack it.
template <class T, class Cache>
std::shared_ptr<T> Find(int32_t id, Cache& cache, const PbxFiles& files) {
  // A row that was found is shared: the cache and the callers hold the same object. A miss is not
  // remembered, so asking again for an unknown id searches the files again.
  const auto found = cache.find(id);
  if (found != cache.end()) return found->second;
  std::shared_ptr<T> row;
  files.Read(id, [&](std::string_view record) { row = T::ParseFrom(record); });
  if (row) cache.emplace(id, row);
  return row;
}

// Turns the missing row of a Find… call into an error, such as "cannot load stage.pbx file 7" for
// stage 7.
template <class Row>
std::shared_ptr<Row> Need(std::shared_ptr<Row> row, const char* file, int32_t id) {
  if (row) return row;
  throw Error("cannot load " + std::string(file) + " file " + std::to_string(id));
}

}  // namespace

StageDataManager::MapchipNoData StageDataManager::ParseChips(const Json& json) {
  const auto list = [&json](const char* key) {
    return JsonExtension::Get<std::vector<int32_t>>(json, key);
  };
  StageDataManager::MapchipNoData chips;
  chips.mapChipNoDataList = list("mapChipNoDataList");
  chips.baseChipNoDataList = list("baseChipNoDataList");
  chips.backChipNoDataList = list("backChipNoDataList");
  chips.backfrontChipNoDataList = list("backfrontChipNoDataList");
  chips.frontChipNoDataList = list("frontChipNoDataList");
  // Each inner list is one random choice, filed under its first chip, which also remains in the
  // list: [[5,6,7],[9]] gives 5 with {5,6,7} and 9 with {9}. An empty list has no number to be
  // filed under, and [[5,6],[5,8]] would claim 5 twice, so both throw.
  for (auto& choice : JsonExtension::Get<std::vector<std::vector<int32_t>>>(json, "random")) {
    if (choice.empty()) throw Error("A random chip has no chips");
    // Copied out first, because the list itself is moved into the dictionary in the next step.
    const int32_t chip = choice.front();
    if (!chips.randomChipNoDataDict.emplace(chip, std::move(choice)).second) {
      throw Error("Two random chips have one number");
    }
  }
  return chips;
}

void StageDataManager::Bind() {
  stageDataDict.clear();
  stageSetDataDict.clear();
  mapchipNoDataDict.clear();
  tmxDataDict.clear();
  loadedStages.clear();
  stagePbx = FilesEndingIn("-stage_data.pbx");
  stageSetPbx = FilesEndingIn("-townpage.pbx");
  animDict = Master::RowDict<std::string, Master::MapAnimation>(
      PbFile::ReadPbList<Master::MapAnimation>("map_animation.pb"));
  // loadArea copies sizes and directions out of roomDict, so this table has to be read before it.
  roomDict = Master::RowDict<std::string, Master::RoomInfo>(
      PbFile::ReadPbListFiles<Master::RoomInfo>("room"));
  goalSetDataDict = Master::RowDict<int32_t, Master::GoalSetData>(
      PbFile::ReadPbListFiles<Master::GoalSetData>("goal_set_data"));
  // prepareArea links the rows that loadArea has just read, so the two keep this order.
  loadArea();
  prepareArea();
  tmxFiles = PbxFiles(
      [](std::string_view name) { return name.starts_with("map-") && name.ends_with(".pbx"); });
}

// An area owns its dungeons, so they cannot own it in turn.
void StageDataManager::KeepAreasOfHeldDungeons() {
  // Areas kept by previous loads are still in formerAreas, so they are checked again below and go
  // once their dungeons are let go.
  for (const auto& [id, area] : areaDataDict) formerAreas.push_back(area);
  // The table's own references go first; otherwise a listed dungeon would count at least two
  // owners and no area with dungeons would be dropped.
  dungeonDataDict = {};
  // A count of 1 means that only the area's list holds the dungeon. With counts of 1, 1 and 2 the
  // area stays, so the held dungeon can still reach it; with 1, 1 and 1, or without dungeons, it
  // goes.
  std::erase_if(formerAreas, [](const auto& area) {
    return std::ranges::all_of(area->dungeons,
                               [](const auto& row) { return row.use_count() == 1; });
  });
}

void StageDataManager::loadArea() {
  // Has to run while areaDataDict still holds the previous areas, as the next step replaces them.
  KeepAreasOfHeldDungeons();
  areaDataDict = Master::RowDict<int32_t, Master::AreaData>(
      PbFile::ReadPbListFiles<Master::AreaData>("area_data"));
  dungeonDataDict = Master::RowDict<int32_t, Master::DungeonData>(
      PbFile::ReadPbListFiles<Master::DungeonData>("dungeon_data"));
  roomDataList = PbFile::ReadPbListFiles<Master::RoomData>("room_data");

  areas.clear();
  for (const auto& [id, area] : areaDataDict) {
    if (area->Kind == kStoryArea) areas.push_back(area);
  }
  // A room without an info keeps the values it was read with and costs only a warning.
  for (const auto& room : roomDataList) {
    const auto info = roomDict.Find(room->TmxFileName);
    if (!info) {
      Log::Warning("Room情報が見つかりません。ID=" + room->TmxFileName);
      continue;
    }
    room->Width = info->Width;
    room->Height = info->Height;
    room->Attribute = static_cast<uint8_t>(info->Attribute);
    room->Direction = static_cast<uint8_t>(info->Direction);
  }
}

void StageDataManager::prepareArea() {
  for (size_t i = 0; i < areas.size(); ++i) areas[i]->AreaNo = static_cast<int32_t>(i);
  try {
    for (const auto& [id, area] : areaDataDict) LinkDungeons(area);
  } catch (const Error& error) {
    Log::Error("areaNoからstageリストを作る過程えエラーが発生しました！");
    Log::Error(error.what());
  }
}

// Walks from StartDungeonId along NextDungeonId until 0 and numbers the dungeons on the way. With
// start 11, 11 leading to 12 and 12 to 0, dungeon 11 gets DungeonNo 0, dungeon 12 gets 1, and
// MaxDungeon must be 2. A start of 0 makes an empty chain.
void StageDataManager::LinkDungeons(const std::shared_ptr<Master::AreaData>& area) const {
  std::set<int32_t> walked;
  // Emptied first, so that a further call of prepareArea builds the list anew instead of appending
  // to it.
  area->dungeons.clear();
  for (int32_t id = area->StartDungeonId; id != 0;) {
    // An id met twice would keep the loop going forever; the walk 11, 12, 11 stops here at the
    // second 11.
    if (!walked.insert(id).second) {
      throw Error("The dungeons of area " + std::to_string(area->Id) + " run in a circle at " +
                  std::to_string(id));
    }
    const auto& dungeon = dungeonDataDict.At(id);
    dungeon->area = area;
    dungeon->DungeonNo = static_cast<int32_t>(area->dungeons.size());
    area->dungeons.push_back(dungeon);
    id = dungeon->NextDungeonId;
  }
  // By now the whole chain is linked, so the area keeps its full list although this throws. A
  // negative MaxDungeon becomes a huge size and never matches.
  if (static_cast<size_t>(area->MaxDungeon) != area->dungeons.size()) {
    throw Error("invalid dungeon number in area, areaId=" + std::to_string(area->Id) +
                ", maxDungeon=" + std::to_string(area->MaxDungeon) +
                ", dungeons.Count=" + std::to_string(area->dungeons.size()));
  }
}

const std::shared_ptr<Master::DungeonData>& StageDataManager::GetDungeonData(
    int32_t dungeonId) const {
  return dungeonDataDict.At(dungeonId);
}

std::shared_ptr<Master::StageData> StageDataManager::FindStageData(int32_t id) {
  return Find<Master::StageData>(id, stageDataDict, stagePbx);
}

std::shared_ptr<Master::StageData> StageDataManager::GetStageData(int32_t id) {
  return Need(FindStageData(id), "stage.pbx", id);
}

std::shared_ptr<Master::StageSetData> StageDataManager::FindStageSetData(int32_t id) {
  return Find<Master::StageSetData>(id, stageSetDataDict, stageSetPbx);
}

std::shared_ptr<Master::StageSetData> StageDataManager::GetStageSetData(int32_t id) {
  return Need(FindStageSetData(id), "townpage.pbx", id);
}

Master::Rows<Master::StageSetList> StageDataManager::GetEnemySetData(int32_t id) {
  return GetStageSetData(id)->EnemySetsList;
}

Master::Rows<Master::StageSetList> StageDataManager::GetItemSetData(int32_t id) {
  return GetStageSetData(id)->ItemSetsList;
}

Master::Rows<Master::StageSetList> StageDataManager::GetTrapSetData(int32_t id) {
  return GetStageSetData(id)->TrapSetsList;
}

std::shared_ptr<StageDataManager::MapchipNoData> StageDataManager::GetMapchipNoData(
    const std::string& filename) {
  // Only a list that was parsed to the end gets into the cache, so after an error the next call
  // asks for the text again.
  const auto found = mapchipNoDataDict.find(filename);
  if (found != mapchipNoDataDict.end()) return found->second;
  const std::string file = filename + ".mapchip";
  // Read outside the try, so an error in fetching the file passes on as it is, while a parse error
  // gets the file's name in front.
  const std::string text = _G::Cfs->GetString(file);
  try {
    auto chips =
        std::make_shared<MapchipNoData>(ParseChips(MarloxLib::Qs::JsonUtil::Deserialize(text)));
    mapchipNoDataDict.emplace(filename, chips);
    return chips;
  } catch (const Error& error) {
    Configure::LogError("Dev", "stageのmapchipTmxDataが間違ってます");
    _G::Cfs->Forget(file);
    throw Error(file + ": " + error.what());
  }
}

bool StageDataManager::DecodeTmx(const std::string& tmxFileName) {
  if (tmxDataDict.contains(tmxFileName)) return true;
  // Parse copies the texts out of the record, so the kept map does not depend on the record's
  // memory. If it throws, nothing is entered.
  const bool isFound = tmxFiles.Read(tmxFileName, [&](std::string_view record) {
    tmxDataDict.emplace(tmxFileName, std::make_shared<TmxData>(TmxData::Parse(record)));
  });
  if (!isFound) throw Error("tmx file '" + tmxFileName + "'not found. ");
  return true;
}

int32_t StageDataManager::GetAreaIdFromDungeonId(int32_t dungeonId) const {
  for (const auto& [id, area] : areaDataDict) {
    const std::string line =
        std::to_string(id) + ' ' + std::to_string(area->Id) + ' ' + std::to_string(area->AreaNo);
    Log::Write(id == dungeonId ? "<color=red><b>" + line + "</b></color>" : line);
  }
  return areaDataDict.Contains(dungeonId) ? dungeonId : 0;
}

namespace {

// Tables go to scripts as maps.
template <auto table>
const auto& MapOf() {
  return (StageDataManager::Instance()->*table).All();
}

}  // namespace

void StageDataManager::Register() {
  using Stages = StageDataManager;
  // The RowDict tables go through MapOf, while the lists and caches are offered as they are. The
  // Find… forms are left out, so a script that asks for an unknown stage gets an error and not an
  // empty row.
  engine::Registry::Class<Stages, engine::Component>("StageDataManager")
      .ForScripts()
      .Property<&Stages::Instance>("Instance")
      .Fields<&Stages::areas>()
      .Property<&MapOf<&Stages::areaDataDict>>("areaDataDict")
      .Property<&MapOf<&Stages::dungeonDataDict>>("dungeonDataDict")
      .Property<&MapOf<&Stages::goalSetDataDict>>("goalSetDataDict")
      .Property<&MapOf<&Stages::animDict>>("animDict")
      .Fields<&Stages::stageDataDict, &Stages::stageSetDataDict, &Stages::roomDataList,
              &Stages::mapchipNoDataDict, &Stages::tmxDataDict, &Stages::loadedStages>()
      .Operations<&Stages::Bind, &Stages::GetDungeonData, &Stages::GetStageData,
                  &Stages::GetStageSetData, &Stages::GetEnemySetData, &Stages::GetItemSetData,
                  &Stages::GetTrapSetData, &Stages::GetMapchipNoData, &Stages::DecodeTmx,
                  &Stages::ResetTmxBuffer, &Stages::prepareArea, &Stages::GetAreaIdFromDungeonId>();
}
