#include "tools/pack/checks/StageCheck.h"

#include <algorithm>
#include <set>

#include "dungeon/core/grid/MapKinds.h"
#include "dungeon/generation/spawn/Enemys.h"
#include "dungeon/generation/spawn/Goals.h"
#include "dungeon/generation/spawn/Traps.h"
#include "dungeon/map/events/EventText.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonReader.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/core/ColumnList.h"
#include "masterdata/tables/core/ColumnTexts.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "masterdata/tables/dungeon/Enemy.h"
#include "masterdata/tables/dungeon/GoalSetData.h"
#include "masterdata/tables/dungeon/RoomData.h"
#include "masterdata/tables/dungeon/StageData.h"
#include "masterdata/tables/dungeon/StageSetData.h"
#include "masterdata/tables/dungeon/Trap.h"

namespace Packing {
namespace {

using Master::StageData;
using RogueLib::EventText;
using RogueLib::MAP::Spawn::Traps;

struct Entry {
  const SourceTable* table;
  const SourceRow* source;
};

class StageCheck {
 public:
  explicit StageCheck(const Content& content) : content_(content) {
    for (const SourceTable& table : content.sources.tables) {
      for (const SourceRow& source : table.rows) {
        Note<StageData>(stages_, table, source);
        Note<Master::DungeonData>(dungeons_, table, source);
      }
    }
  }

  void Run() const {
    for (const auto& one : stages_) {
      const Entry& entry = one.second;
      const StageData& stage = Row<StageData>(entry);
      Try([&] {
        CheckRoomCount(stage, entry);
        CheckExits(stage, entry);
        CheckPits(stage, entry);
        CheckWhoMustFall(stage, entry);
      });
    }
    for (const auto& one : dungeons_) {
      const Entry& entry = one.second;
      Try([&] { CheckWay(Row<Master::DungeonData>(entry), entry); });
    }
  }

 private:
  // What cannot be read has been told as a reference, or by the map.
  template <class Check>
  static void Try(Check check) {
    try {
      check();
    } catch (const std::exception&) {
    }
  }

  using Entries = std::map<int32_t, Entry>;

  template <class T>
  static void Note(Entries& entries, const SourceTable& table, const SourceRow& source) {
    const auto* row = dynamic_cast<const T*>(source.row.get());
    if (row) entries.emplace(row->Id, Entry{&table, &source});
  }
  template <class T>
  static const T& Row(const Entry& entry) {
    return static_cast<const T&>(*entry.source->row);
  }

  void Report(const Entry& entry, std::string_view column, const std::string& problem) const {
    const Master::Row& row = *entry.source->row;
    // Also when the column stands in the defaults: they are not at fault.
    SourceRow own{entry.source->row, entry.source->line, {}};
    const auto given = entry.source->columnLines.find({&row, row.Columns().Find(column)});
    if (given != entry.source->columnLines.end() && given->second > own.line)
      own.line = given->second;
    content_.At(*entry.table, own, *row.Columns().Find(column)).Report(problem);
  }

  // Rows of a table for which `fits` holds, in their order.
  template <class T, class Fits>
  std::vector<const T*> Rows(Fits fits) const {
    std::vector<const T*> rows;
    for (const SourceTable& table : content_.sources.tables) {
      for (const SourceRow& source : table.rows) {
        const auto* row = dynamic_cast<const T*>(source.row.get());
        if (row && fits(*row)) rows.push_back(row);
      }
    }
    return rows;
  }
  template <class T>
  const T* Find(int32_t id) const {
    const auto rows = Rows<T>([&](const T& row) { return row.Id == id; });
    return rows.empty() ? nullptr : rows.front();
  }

  void CheckRoomCount(const StageData& stage, const Entry& entry) const {
    if (!stage.DriverName.starts_with("MapTypeC")) return;
    if (stage.DriverParam.find("roomCount") != std::string::npos) return;
    Report(entry, "driver_name", "this generator needs the key 'roomCount' in driver_param");
  }

  // The game would take such stairs for the end of the dungeon, also in the middle of it.
  void CheckExits(const StageData& stage, const Entry& entry) const {
    const auto* goals = Find<Master::GoalSetData>(stage.GoalSetId);
    if (!goals) return;
    for (const std::string& goal : goals->ParamsList) {
      if (!RogueLib::MAP::Spawn::Goals::LeadsNowhere(goal, stage.NextStageParam)) continue;
      return Report(entry, "next_stage_param",
                    "the exit '" + goal + "' of the goal set leads nowhere");
    }
  }

  // Who falls out of a last floor has won, also past a living boss.
  void CheckPits(const StageData& stage, const Entry& entry) const {
    const auto* set = Find<Master::StageSetData>(stage.TrapSetId);
    if (!set) return;  // then not even a room's own traps are there
    const auto rooms = RoomsOf(stage);
    const bool hasBoss =
        std::ranges::any_of(rooms, [&](const SourceMap* map) { return IsThere(stage, *map, 0); });
    const std::string why = stage.NextStageParam.empty() ? "no next one" : hasBoss ? "a boss" : "";
    if (why.empty()) return;
    for (const SourceMap* map : rooms) {
      for (const int place : Places(*map, &TmxData::MapChipData::trapType)) {
        if (!MayBePit(*set, place)) continue;
        return Report(entry, "trap_set_id",
                      "this floor has " + why + ", so it cannot have the pits of " +
                          (place < Traps::TRAP_START ? "set " + std::to_string(set->Id)
                                                     : "the room " + map->source.info->Id));
      }
    }
  }

  // What the places of a room name, each once: the lists of a set, or single enemies or traps.
  template <class Member>
  static std::set<int> Places(const SourceMap& map, Member kind) {
    std::set<int> places;
    for (const auto& cell : map.source.map.mapChipDataList) places.insert(cell.*kind);
    places.erase(0);
    return places;
  }

  bool MayBePit(const Master::StageSetData& set, int place) const {
    if (place >= Traps::TRAP_START) {
      const auto* trap = Find<Master::Trap>(place - (Traps::TRAP_START - 1));
      return trap && IsPit(trap->TrapCode);
    }
    return place <= std::ssize(set.TrapSetsList) &&
           std::ranges::any_of(set.TrapSetsList[place - 1]->ItemsList,
                               [&](const auto& item) { return IsPit(item->Id); });
  }

  bool IsPit(const std::string& code) const {
    using RogueLib::MAP::TRAP::Trap;
    return !Rows<Master::Trap>([&](const Master::Trap& trap) {
              return trap.TrapCode == code &&
                     Trap::getType(trap.DriverName) == RogueLib::MAP::TRAP::TYPE::PIT;
            }).empty();
  }

  static int BossGroup(const StageData& stage) {
    const Json params = ReadJsonObject(stage.DriverParam);
    return ToInt32(EventText::Member(params, "bossRoomGroupId")).value_or(0);
  }

  std::vector<const SourceMap*> RoomsOf(const StageData& stage) const {
    std::vector<int32_t> groups = Master::ParseRoomGroups(stage.FixedRoomGroupId);
    const auto more = Master::ParseRoomGroups(stage.RandomRoomGroupId);
    groups.insert(groups.end(), more.begin(), more.end());
    groups.push_back(BossGroup(stage));
    std::set<std::string> names;
    for (const auto* room : Rows<Master::RoomData>(
             [&](const auto& row) { return std::ranges::count(groups, row.GroupId) > 0; })) {
      names.insert(room->TmxFileName);
    }
    const std::string drawn = stage.DriverParam.starts_with('{')
                                  ? EventText::Member(ReadJson(stage.DriverParam), "stageParam")
                                  : stage.DriverParam;
    const std::vector<std::string> layouts = Master::ParseLayouts(drawn).names;
    names.insert(layouts.begin(), layouts.end());
    std::vector<const SourceMap*> maps;
    for (const SourceMap& map : content_.sources.maps) {
      if (names.contains(map.source.info->Id)) maps.push_back(&map);
    }
    return maps;
  }

  // The way on may open when somebody dies, who then has to be in that room.
  void CheckWhoMustFall(const StageData& stage, const Entry& entry) const {
    for (const SourceMap* map : RoomsOf(stage)) {
      for (const auto& cell : map->source.map.mapChipDataList) {
        const RogueLib::SharedJson event = EventText::Object(cell.eventCommand);
        if (!event || EventText::Member(*event, "triggerType") != "dead") continue;
        for (const int id :
             Master::ParseIntegers(EventText::Member(*event, "targetEnemyId"), ',')) {
          if (IsThere(stage, *map, id)) continue;
          Report(entry, "enemy_set_id",
                 "the room " + map->source.info->Id + " waits for the death of " +
                     (id == 0 ? "a boss" : "enemy " + std::to_string(id)) +
                     ", and the lists of its places have none");
        }
      }
    }
  }

  bool IsThere(const StageData& stage, const SourceMap& map, int awaited) const {
    using Spawn = RogueLib::MAP::Spawn::Enemys;
    const auto* set = Find<Master::StageSetData>(stage.EnemySetId);
    for (const int place : Places(map, &TmxData::MapChipData::enemyType)) {
      if (place >= Spawn::ENEMY_START) {
        if (IsAwaited(place - (Spawn::ENEMY_START - 1), awaited)) return true;
      } else if (set && place <= std::ssize(set->EnemySetsList)) {
        for (const auto& item : set->EnemySetsList[place - 1]->ItemsList) {
          if (IsAwaited(Master::ParseEnemyEntry(item->Id).id, awaited)) return true;
        }
      }
    }
    return false;
  }

  bool IsAwaited(int id, int awaited) const {
    if (awaited != 0) return id == awaited;  // 0 stands for every boss
    const auto* enemy = Find<Master::Enemy>(id);
    return enemy && std::ranges::any_of(Split(enemy->DriverParam, ","), [](std::string_view word) {
             return word.starts_with("BOSS");
           });
  }

  // From the first floor on there is a last one, as many floors below as the dungeon says.
  void CheckWay(const Master::DungeonData& dungeon, const Entry& entry) const {
    std::set<int32_t> seen, now = {dungeon.StartStageId};
    int floors = 0;
    bool hasEnd = false;
    while (!now.empty()) {
      ++floors;
      std::set<int32_t> next;
      for (const int32_t id : now) {
        seen.insert(id);
        const auto found = stages_.find(id);
        if (found == stages_.end()) return;  // told as a reference
        const auto& param = Row<StageData>(found->second).NextStageParam;
        if (param.empty()) hasEnd = true;
        const auto stages =
            param.empty() ? std::vector<int32_t>() : Master::ParseNextStages(param).stages;
        for (const int32_t stage : stages) {
          if (!seen.contains(stage)) next.insert(stage);
        }
      }
      now = std::move(next);
    }
    if (!hasEnd) return Report(entry, "start_stage_id", "no floor of this dungeon is its last");
    if (dungeon.MaxStage != floors) {
      Report(entry, "max_stage",
             "the dungeon has " + std::to_string(floors) + " floors, not " +
                 std::to_string(dungeon.MaxStage));
    }
  }

  const Content& content_;
  Entries stages_, dungeons_;
};

}  // namespace

void CheckStages(const Content& content) { StageCheck(content).Run(); }

}  // namespace Packing
