/*
 * Checks the stage and dungeon rows against the maps, sets and enemies they refer to, and reports
 * floors that cannot be built, won or left. The constructor indexes the rows by id; Run then puts
 * each stage through its checks and follows each dungeon from its first floor to its last. Only if
 * the content has no problem by then, and no script names a way of leaving, does it search for
 * floors without a way out. That last search leans on the earlier checks having passed, so the
 * order matters. Which rooms and enemies may appear is worked out from the tables on each
 * question, not cached.
 */
#include "tools/pack/checks/StageCheck.h"

#include <algorithm>
#include <bit>
#include <set>

#include "account/Progress.h"
#include "dungeon/core/grid/MapKinds.h"
#include "dungeon/generation/layout/MapTypeC.h"
#include "dungeon/generation/spawn/Enemys.h"
#include "dungeon/generation/spawn/Goals.h"
#include "dungeon/generation/spawn/Traps.h"
#include "dungeon/map/events/EventText.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonReader.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/core/ColumnList.h"
#include "masterdata/tables/core/ColumnTexts.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "masterdata/tables/dungeon/Enemy.h"
#include "masterdata/tables/dungeon/GoalSetData.h"
#include "masterdata/tables/dungeon/Item.h"
#include "masterdata/tables/dungeon/RoomData.h"
#include "masterdata/tables/dungeon/StageData.h"
#include "masterdata/tables/dungeon/StageSetData.h"
#include "masterdata/tables/dungeon/Trap.h"
#include "masterdata/tables/meta/SoloDuel.h"

namespace Packing {
namespace {

namespace Generator = RogueLib::MAP::Generator;
using Master::StageData;
using RogueLib::EventText;
using RogueLib::MAP::Spawn::Traps;
using Spawn = RogueLib::MAP::Spawn::Enemys;

// Where a row stands in the sources, so that a problem can be reported there. Both pointers lead
// into the Content and own nothing.
struct Entry {
  const SourceTable* table;
  const SourceRow* source;
};

// Keeps a reference to the Content and pointers into it, so it must not outlive it.
class StageCheck {
 public:
  explicit StageCheck(const Content& content) : content_(content) {
    Note<StageData>(stages_);
    Note<Master::DungeonData>(dungeons_);
    // Has to follow the indexing of the dungeons, because DungeonsOf walks through dungeons_.
    climbs_ = DungeonsOf(Progress::IsTower);
  }

  void Run() const {
    for (const auto& one : stages_) {
      const Entry& entry = one.second;
      const StageData& stage = Row<StageData>(entry);
      // Each check gets a Try of its own, so an exception in one does not keep the others from
      // running on the same stage.
      for (const auto check :
           {&StageCheck::CheckLayout, &StageCheck::CheckExits, &StageCheck::CheckPits,
            &StageCheck::CheckWhoMustFall, &StageCheck::CheckOpponents}) {
        Try(entry, [&] { (this->*check)(stage, entry); });
      }
    }
    for (const auto& one : dungeons_) {
      const Entry& entry = one.second;
      Try(entry, [&] { CheckWay(Row<Master::DungeonData>(entry), entry); });
    }
    // A way out may be missing only because of another fault.
    if (!content_.HasProblems() && !ScriptsLeadOut()) CheckWaysOut();
  }

 private:
  // What cannot be read has been told where it stands, by the checks of columns and maps.
  template <class Check>
  void Try(const Entry& entry, Check check) const {
    try {
      check();
    } catch (const std::exception& error) {
      // Once there are problems, an exception is taken for their consequence and dropped.
      // Otherwise it is reported at the row, so that it cannot pass unnoticed.
      if (!content_.HasProblems()) Report(entry, "id", error.what());
    }
  }

  using Entries = std::map<int32_t, Entry>;

  template <class T>
  void Note(Entries& entries) const {
    content_.ForEachOf<T>([&](const T& row, const SourceTable& table, const SourceRow& source) {
      // emplace keeps the first row of an id; a later one with the same id is not indexed.
      entries.emplace(row.Id, Entry{&table, &source});
    });
  }
  template <class T>
  static const T& Row(const Entry& entry) {
    // The cast is unchecked: T must be the type with which Note filled the map that the entry
    // comes from.
    return static_cast<const T&>(*entry.source->row);
  }

  // The dungeons reached from the areas that `isMeant` picks: each area's first one and those that
  // follow it by NextDungeonId.
  std::set<int32_t> DungeonsOf(bool (*isMeant)(const Master::AreaData& area)) const {
    std::set<int32_t> ids;
    for (const auto* area : Rows<Master::AreaData>(isMeant)) {
      int32_t id = area->StartDungeonId;
      // An unknown id ends the chain, and so does one already collected. Thus 3 -> 4 -> 3 stops
      // with {3, 4}, and two areas that share a tail walk it once.
      while (dungeons_.contains(id) && ids.insert(id).second) {
        id = Row<Master::DungeonData>(dungeons_.at(id)).NextDungeonId;
      }
    }
    return ids;
  }

  void Report(const Entry& entry, std::string_view column, const std::string& problem) const {
    content_.AtRow(*entry.table, *entry.source, column).Report(problem);
  }

  // Rows of a table for which `fits` holds, in their order.
  template <class T, class Fits>
  std::vector<const T*> Rows(Fits fits) const {
    std::vector<const T*> rows;
    content_.ForEachOf<T>([&](const T& row, const auto&, const auto&) {
      if (fits(row)) rows.push_back(&row);
    });
    return rows;
  }
  // Goes through the whole table at each call and gives the first row with the id, or null.
  // Callers take null as "no such set", which is also how a reference of 0 without a row comes
  // out.
  template <class T>
  const T* Find(int32_t id) const {
    const auto rows = Rows<T>([&](const T& row) { return row.Id == id; });
    return rows.empty() ? nullptr : rows.front();
  }

  // Whether there is anything to build the floor from.
  void CheckLayout(const StageData& stage, const Entry& entry) const {
    // Only the part before the colon counts, so MapTypeA:BY_LOT is taken here too.
    if (Split(stage.DriverName, ":").front() == "MapTypeA") {
      const Master::WeightedNames layouts = Master::ParseLayouts(LayoutsOf(stage));
      // A single name without weights is enough. With weights their total has to be above zero, or
      // there would be nothing to draw.
      const bool isAlone = layouts.weights.empty() && !layouts.names.front().empty();
      if (isAlone || layouts.Total() > 0) return;
      return Report(entry, "driver_param",
                    "this generator needs a map: its name, or the key 'stageParam'");
    }
    const std::string count = EventText::Member(ReadJsonObject(stage.DriverParam), "roomCount");
    if (count.empty()) {
      // Without 'roomCount' a stage passes only if it names neither a generator nor a map. A map
      // with some other generator gets its own message, since the generator is then what is wrong.
      const bool isDrawn = !LayoutsOf(stage).empty();
      if (stage.DriverName.empty() && !isDrawn) return;
      return Report(entry, "driver_name",
                    isDrawn ? "a drawn map needs the generator MapTypeA or MapTypeA:BY_LOT, not '" +
                                  stage.DriverName + "'"
                            : "this generator needs the key 'roomCount' in driver_param");
    }
    // "4-6" gives 4 and 6; a plain "5" is both front and back, so least and most are 5. What is no
    // number becomes 0 and fails the test of the range below.
    const std::vector<std::string_view> bounds = Split(count, "-");
    const int least = ToInt32(bounds.front()).value_or(0),
              most = ToInt32(bounds.back()).value_or(0);
    // The boss's room takes one of the places, so a floor with a boss group may ask for one room
    // less.
    const int limit = Generator::MapTypeC::kMostRooms - (BossGroup(stage) != 0);
    if (least < 1 || most < least || most > limit) {
      return Report(entry, "driver_param",
                    "'roomCount' is a number from 1 to " + std::to_string(limit) +
                        " or two, as in 4-6, not '" + count + "'");
    }
    // Each fixed group is counted as one room. With three of them and 'roomCount' 4-6, three of
    // the six rooms have to come from the random groups; with six fixed ones no random group is
    // needed.
    const int fixed = static_cast<int>(Master::ParseRoomGroups(stage.FixedRoomGroupId).size());
    if (fixed < most && Master::ParseRoomGroups(stage.RandomRoomGroupId).empty()) {
      return Report(entry, "random_room_group_id",
                    "without it there are rooms for " + std::to_string(fixed) + " of the " +
                        std::to_string(most) + " on this floor");
    }
    for (const SourceMap* room : RoomsOf(std::vector{BossGroup(stage)})) {
      if (room->source.info->Direction != 0) continue;
      return Report(entry, "driver_param",
                    "the boss's room " + room->source.info->Id + " has no door");
    }
    // The boss's room comes on top of 'roomCount' and can be a neighbour too, hence the extra
    // place.
    if (FitEverywhere(stage.RandomRoomGroupId, most + (BossGroup(stage) != 0))) return;
    Report(entry, "random_room_group_id",
           "these rooms lack the doors to go together; one with doors on all four sides fits "
           "everywhere");
  }

  // Places are drawn side by side, and a room needs a door to each neighbour of its place. A fixed
  // room that lacks one gives way to these, and a boss's chooses its place.
  bool FitEverywhere(const std::string& groups, int places) const {
    constexpr int kAllSides = 15;
    const std::vector<const SourceMap*> rooms = RoomsOf(Master::ParseRoomGroups(groups));
    if (rooms.empty()) return true;  // told as a reference
    // `sides` is a set of four bits, one for each side with a neighbour, so 1 to 15 are all the
    // combinations with at least one. A room serves a combination if it has all those doors; more
    // doors do no harm. Direction 5 serves 1, 4 and 5.
    for (int sides = 1; sides <= kAllSides; ++sides) {
      const auto hasDoors = [sides](const SourceMap* room) {
        return (room->source.info->Direction & sides) == sides;
      };
      // Among n places one has at most n - 1 neighbours, so larger combinations cannot occur. With
      // three places each one or two sides need a room, but not three or four; with a single place
      // nothing is asked.
      if (std::popcount(unsigned(sides)) < places && std::ranges::none_of(rooms, hasDoors)) {
        return false;
      }
    }
    return true;
  }

  // Whoever climbs a tower fights on each floor.
  void CheckOpponents(const StageData& stage, const Entry& entry) const {
    const auto isHere = [&](const Master::SoloDuel& foe) { return foe.StageId == stage.Id; };
    // Stages outside the tower dungeons need no opponents, so they leave before solo_duel is
    // searched.
    if (!climbs_.contains(stage.DungeonId) || !Rows<Master::SoloDuel>(isHere).empty()) return;
    Report(entry, "id", "solo_duel has no opponents for this floor of a tower");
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
    // A room has its ways out by letter, and the set a text for each.
    for (const SourceMap* map : RoomsOf(stage)) {
      // Types count from 1 for A, and the set needs a text for each up to the last one used. A
      // room with type C gives 3, so a set with two texts is reported, even if the room has no B.
      const int last = LastGoalType(*map);
      if (last <= std::ssize(goals->ParamsList)) continue;
      return Report(entry, "goal_set_id",
                    "the room " + map->source.info->Id + " has a way out of type " +
                        static_cast<char>('A' + last - 1) + ", and the goal set has only " +
                        std::to_string(goals->ParamsList.size()));
    }
  }

  // The highest type that a room uses, either by a tile or by an event that opens a goal later; 0
  // if it has none.
  static int LastGoalType(const SourceMap& map) {
    constexpr std::string_view kType = "type";
    int last = 0;
    for (const auto& cell : map.source.map.mapChipDataList) {
      last = std::max(last, Generator::Tile{cell}.GoalType());
      const RogueLib::SharedJson event = EventText::Object(cell.eventCommand);
      const std::string goal = event ? EventText::Member(*event, "createGoal") : "";
      // "typeC" gives 'C' - 'A' + 1 = 3. The test of the size keeps a bare "type" from being read
      // past its last letter.
      if (goal.starts_with(kType) && goal.size() > kType.size())
        last = std::max(last, goal[kType.size()] - 'A' + 1);
    }
    return last;
  }

  // Who falls out of a last floor has won, also past a living boss.
  void CheckPits(const StageData& stage, const Entry& entry) const {
    const auto* set = Find<Master::StageSetData>(stage.TrapSetId);
    if (!set) return;  // then not even a room's own traps are there
    const auto rooms = RoomsOf(stage);
    // The 0 asks for any boss, not for an enemy with that id.
    const bool hasBoss = MayCome(stage, rooms, 0);
    // An empty reason means that falling is allowed here: there is a next floor and no boss to get
    // past.
    const std::string why = stage.NextStageParam.empty() ? "no next one" : hasBoss ? "a boss" : "";
    if (why.empty()) return;
    for (const SourceMap* map : rooms) {
      // All rooms that may be drawn are searched, since a single one with a pit is enough to spoil
      // the floor.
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
    // 0 marks a cell with nothing of this kind, so it is no place.
    places.erase(0);
    return places;
  }

  // One pit among the traps that may be drawn is enough here, because the question is whether it
  // can happen. HasPit asks the opposite and wants nothing but pits.
  bool MayBePit(const Master::StageSetData& set, int place) const {
    const std::vector<std::string> traps = TrapsAt(set, place);
    return std::ranges::any_of(traps, [this](const auto& code) { return IsPit(code); });
  }

  // The codes of all that may come there.
  std::vector<std::string> TrapsAt(const Master::StageSetData& set, int place) const {
    std::vector<std::string> codes;
    // Numbers from TRAP_START on name a single trap, TRAP_START itself being the trap with id 1.
    // Smaller ones name a list of the set, counted from 1. A number that fits neither gives no
    // codes.
    if (place >= Traps::TRAP_START) {
      const auto* trap = Find<Master::Trap>(place - (Traps::TRAP_START - 1));
      if (trap) codes.push_back(trap->TrapCode);
    } else if (place > 0 && place <= std::ssize(set.TrapSetsList)) {
      for (const auto& item : set.TrapSetsList[place - 1]->ItemsList) codes.push_back(item->Id);
    }
    return codes;
  }

  bool IsPit(const std::string& code) const {
    using RogueLib::MAP::TRAP::Trap;
    // The lists name traps by code, while the kind hangs on the driver, so the code has to be
    // looked up in the trap table first.
    return !Rows<Master::Trap>([&](const Master::Trap& trap) {
              return trap.TrapCode == code &&
                     Trap::getType(trap.DriverName) == RogueLib::MAP::TRAP::TYPE::PIT;
            }).empty();
  }

  // The parameter is either JSON with the map under 'stageParam' or the bare text of the layouts;
  // the first character decides.
  static std::string LayoutsOf(const StageData& stage) {
    return stage.DriverParam.starts_with('{')
               ? EventText::Member(ReadJson(stage.DriverParam), "stageParam")
               : stage.DriverParam;
  }

  static int BossGroup(const StageData& stage) {
    const Json params = ReadJsonObject(stage.DriverParam);
    // 0 stands for no boss group, also when the value is not a number. Callers test for it.
    return ToInt32(EventText::Member(params, "bossRoomGroupId")).value_or(0);
  }

  // Everything that could be on the floor: fixed, random and boss rooms and the drawn maps. One
  // visit shows only a part of it, so checks on this list speak of what may happen.
  std::vector<const SourceMap*> RoomsOf(const StageData& stage) const {
    std::vector<int32_t> groups = Master::ParseRoomGroups(stage.FixedRoomGroupId);
    const auto more = Master::ParseRoomGroups(stage.RandomRoomGroupId);
    groups.insert(groups.end(), more.begin(), more.end());
    groups.push_back(BossGroup(stage));
    return RoomsOf(groups, Master::ParseLayouts(LayoutsOf(stage)).names);
  }

  std::vector<const SourceMap*> RoomsOf(const std::vector<int32_t>& groups,
                                        const std::vector<std::string>& layouts = {}) const {
    // The set of names makes a map that several room rows share appear once. Names without a map
    // drop out, and the order is that of the maps, not of the groups.
    std::set<std::string> names;
    for (const auto* room : Rows<Master::RoomData>(
             [&](const auto& row) { return std::ranges::count(groups, row.GroupId) > 0; })) {
      names.insert(room->TmxFileName);
    }
    names.insert(layouts.begin(), layouts.end());
    std::vector<const SourceMap*> maps;
    for (const SourceMap& map : content_.sources.maps) {
      if (names.contains(map.source.info->Id)) maps.push_back(&map);
    }
    return maps;
  }

  // The way on may open when somebody dies. One of those who are named has to be on the floor, or
  // to come there.
  void CheckWhoMustFall(const StageData& stage, const Entry& entry) const {
    const auto rooms = RoomsOf(stage);
    for (const SourceMap* map : rooms) {
      for (const auto& cell : map->source.map.mapChipDataList) {
        const std::set<int32_t> awaited = AwaitedBy(cell.eventCommand);
        const auto mayFall = [&](int32_t id) { return MayCome(stage, rooms, id); };
        // One of those awaited is enough, and he may stand in any room of the floor, not just in
        // the one with the event.
        if (awaited.empty() || std::ranges::any_of(awaited, mayFall)) continue;
        Report(entry, "enemy_set_id",
               "the room " + map->source.info->Id + " waits for the death of " + NamesOf(awaited) +
                   ", and none comes to this floor");
      }
    }
  }

  // For whose death an event waits, 0 for every boss.
  static std::set<int32_t> AwaitedBy(const std::string& eventCommand) {
    const RogueLib::SharedJson event = EventText::Object(eventCommand);
    // An event with another trigger gives an empty set, which callers read as "waits for nobody's
    // death".
    if (!event || EventText::Member(*event, "triggerType") != "dead") return {};
    const auto ids = Master::ParseIntegers(EventText::Member(*event, "targetEnemyId"), ',');
    return {ids.begin(), ids.end()};
  }

  static std::string NamesOf(const std::set<int32_t>& awaited) {
    std::string names;
    for (const int32_t id : awaited) {
      names += (names.empty() ? "" : " or ") + (id == 0 ? "a boss" : "enemy " + std::to_string(id));
    }
    return names;
  }

  // By the places of the rooms, all but one kind of them, by a list from which others call for
  // help, or by a script.
  bool MayCome(const StageData& stage, const std::vector<const SourceMap*>& rooms, int awaited,
               int exceptPlace = 0) const {
    // A script that contains the number may bring the enemy, and that is enough to assume that he
    // comes. For 0 there is no number to search for.
    if (awaited != 0 && content_.ScriptsMention(std::to_string(awaited))) return true;
    std::set<int> places;
    for (const SourceMap* map : rooms) places.merge(Places(*map, &TmxData::MapChipData::enemyType));
    // Places has already dropped 0, so the default leaves all places in.
    places.erase(exceptPlace);
    // As with traps, numbers from ENEMY_START on name one enemy, ENEMY_START being the enemy with
    // id 1.
    const auto isFixed = [&](int place) {
      return place >= Spawn::ENEMY_START && IsAwaited(place - (Spawn::ENEMY_START - 1), awaited);
    };
    if (std::ranges::any_of(places, isFixed)) return true;
    const auto* set = Find<Master::StageSetData>(stage.EnemySetId);
    if (!set) return false;
    for (int list = 1; list <= std::ssize(set->EnemySetsList); ++list) {
      // A list counts if a room has a place for it or if somebody can call for it. So a list taken
      // out by `exceptPlace` still counts when it is called for.
      if (!places.contains(list) && !IsCalledFor(*set, list)) continue;
      for (const auto& item : set->EnemySetsList[list - 1]->ItemsList) {
        if (IsAwaited(Master::ParseEnemyEntry(item->Id).id, awaited)) return true;
      }
    }
    return false;
  }

  // "enemyset=B" of a nest, or "table":["B"] of who summons. Traps and items summon from the first.
  bool IsCalledFor(const Master::StageSetData& set, int list) const {
    // List 1 is A, 2 is B. The letter is then searched for as plain text in the enemy's
    // parameters.
    const std::string letter(1, static_cast<char>('A' + list - 1));
    const auto calls = [&](const auto& item) {
      const auto* enemy = Find<Master::Enemy>(Master::ParseEnemyEntry(item->Id).id);
      return enemy && (enemy->DriverParam.find("enemyset=" + letter) != std::string::npos ||
                       (enemy->SkillAttackCommand.find("spawn_enemy") != std::string::npos &&
                        enemy->SkillAttackCommand.find('"' + letter + '"') != std::string::npos));
    };
    // The callers are looked for in all lists of the set, whether or not a room has places for
    // those lists.
    return list == 1 || std::ranges::any_of(set.EnemySetsList, [&](const auto& enemies) {
             return std::ranges::any_of(enemies->ItemsList, calls);
           });
  }

  bool IsAwaited(int id, int awaited) const {
    if (awaited != 0) return id == awaited;  // 0 stands for every boss
    const auto* enemy = Find<Master::Enemy>(id);
    // A boss is known by a word of his driver parameters, as in "BOSS,HP_UP:20". The words are
    // split at the commas, so BOSS has to begin one of them.
    return enemy && std::ranges::any_of(Split(enemy->DriverParam, ","), [](std::string_view word) {
             return word.starts_with("BOSS");
           });
  }

  // A plain contains() would miss bosses, for whom the set holds only 0.
  bool IsAmong(const std::set<int32_t>& awaited, int id) const {
    return std::ranges::any_of(awaited, [&](int32_t one) { return IsAwaited(id, one); });
  }

  // From the first floor on there is a last one, as many floors below as the dungeon says.
  void CheckWay(const Master::DungeonData& dungeon, const Entry& entry) const {
    std::set<int32_t> seen, now = {dungeon.StartStageId};
    int floors = 0;
    bool hasEnd = false;
    // Goes down floor by floor: `now` holds all stages that can be the current floor. If 1 leads
    // to 2 or 3, and both lead to 4, which is last, the rounds are {1}, {2, 3}, {4}, so max_stage
    // has to be 3.
    while (!now.empty()) {
      ++floors;
      std::set<int32_t> next;
      for (const int32_t id : now) {
        seen.insert(id);
        const auto found = stages_.find(id);
        // With a stage missing the floors below it are unknown, and any count would mislead.
        if (found == stages_.end()) return;  // told as a reference
        const auto& param = Row<StageData>(found->second).NextStageParam;
        if (param.empty()) hasEnd = true;
        const auto stages =
            param.empty() ? std::vector<int32_t>() : Master::ParseNextStages(param).stages;
        for (const int32_t stage : stages) {
          // Stages already visited are not entered again, so the loop ends even if the way runs in
          // a circle. Such a way leaves hasEnd false.
          if (!seen.contains(stage)) next.insert(stage);
        }
      }
      now = std::move(next);
    }
    // Comes before the count, which means nothing without a last floor.
    if (!hasEnd) return Report(entry, "start_stage_id", "no floor of this dungeon is its last");
    if (dungeon.MaxStage != floors) {
      Report(entry, "max_stage",
             "the dungeon has " + std::to_string(floors) + " floors, not " +
                 std::to_string(dungeon.MaxStage));
    }
  }

  // Whoever cannot leave a floor is trapped for good.
  void CheckWaysOut() const {
    // Only dungeons that can be reached from normal or event areas are searched for floors without
    // a way out.
    const std::set<int32_t> dungeons = DungeonsOf([](const Master::AreaData& area) {
      return area.Kind == "NORMAL" || Progress::IsEvent(area);
    });
    for (const auto& [id, entry] : stages_) {
      if (dungeons.contains(Row<StageData>(entry).DungeonId)) CheckWayOut(entry);
    }
  }

  void CheckWayOut(const Entry& entry) const {
    const StageData& stage = Row<StageData>(entry);
    // Tells a column written in the source from one that merely has a value: columnLines has an
    // entry for this row and column only if it was given.
    const auto isGiven = [&](std::string_view column) {
      return entry.source->columnLines.contains({&stage, stage.Columns().Find(column)});
    };
    const bool hasGoals = Find<Master::GoalSetData>(stage.GoalSetId) != nullptr;
    // A written goal_set_id without a set, such as 0, says that the floor is meant to have no
    // exit. One left out says nothing, so the search goes on.
    if (!hasGoals && isGiven("goal_set_id")) return;
    const auto rooms = RoomsOf(stage);
    const auto hasWayOut = [&](const SourceMap* map) {
      // Pits and scripts lead out by themselves, whereas goals need the goal set.
      return HasPit(*map, stage) || HasScript(*map) || (hasGoals && HasGoal(*map, stage));
    };
    if (std::ranges::any_of(rooms, hasWayOut)) return;
    const std::set<int32_t> guards = hasGoals ? GuardsOf(rooms) : std::set<int32_t>();
    // The card is tried before the guards, since it makes their death unnecessary.
    if (MayHaveCard(stage, rooms, guards)) return;
    if (!guards.empty()) return CheckGuards(guards, stage, rooms, entry);
    // The report goes to the column that most likely lacks a value: the goal set first, then the
    // count of goals if it was left out.
    Report(entry,
           !hasGoals                ? "goal_set_id"
           : !isGiven("goal_count") ? "goal_count"
                                    : "id",
           "this floor has no way out; if that is meant, write goal_set_id: 0");
  }

  // Whose death opens a way out.
  static std::set<int32_t> GuardsOf(const std::vector<const SourceMap*>& rooms) {
    std::set<int32_t> guards;
    for (const SourceMap* map : rooms) {
      for (const auto& cell : map->source.map.mapChipDataList) {
        // Only deaths that open a goal count; an event that awaits a death for something else
        // makes nobody a guard.
        if (HasKey(cell.eventCommand, "createGoal")) guards.merge(AwaitedBy(cell.eventCommand));
      }
    }
    return guards;
  }

  // The places of the seventh list are filled once, each by one draw. What its weights lack of the
  // total is nobody.
  void CheckGuards(const std::set<int32_t>& guards, const StageData& stage,
                   const std::vector<const SourceMap*>& rooms, const Entry& entry) const {
    const auto comesElsewhere = [&](int32_t id) {
      return MayCome(stage, rooms, id, Spawn::ENEMY_TYPE_G);
    };
    // A guard who may come by another place, a call or a script settles it; the odds below matter
    // only if the seventh list is his sole way in.
    if (std::ranges::any_of(guards, comesElsewhere)) return;
    const auto* set = Find<Master::StageSetData>(stage.EnemySetId);
    // The set and its seventh list exist by now: CheckWhoMustFall has found that a guard may come,
    // and the test above has ruled out every other way.
    const Master::StageSetList& list = *set->EnemySetsList.at(Spawn::ENEMY_TYPE_G - 1);
    int all = 0, ofGuards = 0;
    for (const auto& item : list.ItemsList) {
      const int enemy = Master::ParseEnemyEntry(item->Id).id, weight = std::max(0, item->Num);
      all += weight;
      if (!IsAmong(guards, enemy)) continue;
      if (content_.ScriptsMention(std::to_string(enemy))) return;  // which may bring him as well
      ofGuards += weight;
    }
    // If the weights add up to less than Total, the rest brings nobody. A guard with weight 80 and
    // a Total of 100 comes in 80 of 100 cases, even when he is alone in the list.
    all = std::max(all, list.Total);
    // The way out is sure only if each draw brings a guard. The first test keeps a list without
    // any weight, 0 of 0, from passing.
    if (ofGuards > 0 && ofGuards == all) return;
    Report(entry, "enemy_set_id",
           "the way out waits for the death of " + NamesOf(guards) +
               ", whom a place of the seventh list of set " + std::to_string(set->Id) +
               " brings only in " + std::to_string(ofGuards) + " of " + std::to_string(all) +
               " cases");
  }

  // Where the room always has one, where chance may put one, and where an event opens one.
  static bool HasGoal(const SourceMap& map, const StageData& stage) {
    return std::ranges::any_of(map.source.map.mapChipDataList, [&](const auto& cell) {
      const int type = Generator::Tile{cell}.GoalType();
      // A goal of type A needs no GoalCount; other types count only if GoalCount lets some be
      // placed.
      if (type == RogueLib::MAP::Spawn::Goals::GOAL_TYPE_A) return true;
      // An event that opens a goal counts here only if it awaits no death. The others are left to
      // GuardsOf and CheckGuards.
      return (type != 0 && stage.GoalCount > 0) ||
             (HasKey(cell.eventCommand, "createGoal") && AwaitedBy(cell.eventCommand).empty());
    });
  }

  static bool HasScript(const SourceMap& map) {
    return std::ranges::any_of(map.source.map.mapChipDataList,
                               [](const auto& cell) { return HasKey(cell.eventCommand, "lua"); });
  }

  static bool HasKey(const std::string& eventCommand, const char* key) {
    const RogueLib::SharedJson event = EventText::Object(eventCommand);
    return event && event->contains(key);
  }

  bool HasPit(const SourceMap& map, const StageData& stage) const {
    const auto* set = Find<Master::StageSetData>(stage.TrapSetId);
    if (!set) return false;
    return std::ranges::any_of(Places(map, &TmxData::MapChipData::trapType), [&](int place) {
      const std::vector<std::string> traps = TrapsAt(*set, place);
      // The place has to be a pit whatever is drawn. all_of also holds for an empty list, hence
      // the test before it.
      return !traps.empty() &&
             std::ranges::all_of(traps, [this](const auto& code) { return IsPit(code); });
    });
  }

  // Whoever takes a vorn's card is carried home. It lies there, or somebody other than a guard
  // leaves it.
  bool MayHaveCard(const StageData& stage, const std::vector<const SourceMap*>& rooms,
                   const std::set<int32_t>& guards) const {
    const auto hasCard = [this](const std::string& things) {  // "V01,255"
      // The lambda owns the upper-case text, because Split gives views into it. Whole words are
      // compared, so V01 does not match V011.
      return !Rows<Master::Item>([codes = AsciiUpper(things)](const Master::Item& item) {
                return item.FittingType.find("vorn") != std::string::npos &&
                       std::ranges::count(Split(codes, ","), item.ItemCode) > 0;
              }).empty();
    };
    if (const auto* set = Find<Master::StageSetData>(stage.ItemSetId)) {
      for (const auto& list : set->ItemSetsList) {
        for (const auto& item : list->ItemsList) {
          if (hasCard(item->Id)) return true;
        }
      }
    }
    // A guard's card does not help: where his coming is in doubt, so is the card. Anybody else has
    // to be able to come to this floor.
    return !Rows<Master::Enemy>([&](const Master::Enemy& enemy) {
              return hasCard(enemy.DropItem255) && !IsAmong(guards, enemy.Id) &&
                     MayCome(stage, rooms, enemy.Id);
            }).empty();
  }

  // Those of monsters, skills and hooks, on whatever floor.
  bool ScriptsLeadOut() const {
    // A mention does not tell on which floor the script runs, so a single one of these words
    // anywhere switches off CheckWaysOut for the whole content.
    constexpr const char* kWays[] = {"SetPitfall", "SetMapArray", "EventCommandGoal",
                                     "StairDown",  "FallDown",    "nextFloor",
                                     "nextScene",  "GoBackHome",  "GoToHome"};
    return std::ranges::any_of(kWays, [this](auto* way) { return content_.ScriptsMention(way); });
  }

  const Content& content_;
  // Ordered by id, so the stages, and after them the dungeons, are checked in that order.
  Entries stages_, dungeons_;
  std::set<int32_t> climbs_;  // the dungeons of the towers
};

}  // namespace

void CheckStages(const Content& content) { StageCheck(content).Run(); }

}  // namespace Packing
