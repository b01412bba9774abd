// The sample game is content, and content breaks quietly: a floor without a way on, a room that no
// hallway can reach. These tests walk through all of it as the game would load it.

#include <bit>
#include <functional>
#include <map>
#include <set>

#include <gmock/gmock.h>

#include "engine/stream/Pool.h"
#include "foundation/json/Json.h"
#include "masterdata/formats/MasterDataManager.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/packing/ContentPacker.h"
#include "masterdata/tables/core/ColumnTexts.h"
#include "masterdata/tables/meta/EmeraldShopItem.h"
#include "masterdata/tables/meta/LoginBonus.h"
#include "masterdata/tables/meta/QuestTemplate.h"
#include "masterdata/tables/vorn/AbilityTemplate.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "masterdata/tables/vorn/PassiveSkill.h"
#include "masterdata/tables/vorn/PvpSkill.h"
#include "masterdata/tables/vorn/PvpSoul.h"
#include "masterdata/tables/vorn/VornTemplate.h"
#include "tests/contentstore/TestStore.h"
#include "tests/support/SourceFolder.h"

namespace {

using Cell = TmxData::MapChipData;
using Rooms = Master::Rows<Master::RoomData>;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

// A cell without a base picture counts as wall too, whatever its floortype says.
bool IsWall(const Cell& cell) {
  return cell.mapchipBase == 0 || cell.floortype == 1 || cell.floortype == 3;
}
// The sides of a door lie above the lowest four bits of attribute, so a cell with just low bits
// set, such as the 1 for belonging to a room, is no door.
bool IsDoor(const Cell& cell) { return cell.attribute >= 16; }
// A door counts even if its floor is a wall. Floortype 2 is open but cannot be walked on, which is
// why this is not simply the opposite of IsWall.
bool IsWalkable(const Cell& cell) { return IsDoor(cell) || (!IsWall(cell) && cell.floortype != 2); }

// Returns -1 beyond the rim. Column and row are worked out apart, so that a step to the side
// cannot slip into another row: with width 4, cell 7 has no right neighbour, although cell 8
// exists.
int Neighbour(const TmxData& map, int cell, int dx, int dy) {
  const int x = cell % map.width + dx;
  const int y = cell / map.width + dy;
  return x < 0 || y < 0 || x >= map.width || y >= map.height ? -1 : y * map.width + x;
}

// Collects the cells that can be reached from one cell by steps up, down, left and right. If the
// start itself cannot be walked on, the set is empty.
std::set<int> WhereOneGets(const TmxData& map, int from) {
  std::set<int> reached;
  std::vector<int> open = {from};
  while (!open.empty()) {
    const int cell = open.back();
    open.pop_back();
    // The order of the tests matters: -1 must be sorted out before it is used as an index. The
    // insert comes last and turns away cells already seen, which ends the walk.
    if (cell < 0 || !IsWalkable(map.mapChipDataList[cell]) || !reached.insert(cell).second) {
      continue;
    }
    for (const auto& [dx, dy] : {std::pair(0, -1), {0, 1}, {1, 0}, {-1, 0}}) {
      open.push_back(Neighbour(map, cell, dx, dy));
    }
  }
  return reached;
}

// The cells come in reading order, row by row from the top.
std::vector<int> CellsWhere(const TmxData& map, const std::function<bool(const Cell&)>& test) {
  std::vector<int> cells;
  for (int i = 0; i < map.width * map.height; ++i) {
    if (test(map.mapChipDataList[i])) cells.push_back(i);
  }
  return cells;
}

// Packs the sample content anew for each test, loads it from the store, and gathers in stages
// those that a dungeon leads to. A stage that no dungeon reaches is not tested through that map.
class SampleContentTest : public testing::Test {
 protected:
  SampleContentTest() {
    UseTestLocales();
    const engine::Path store = engine::Files::CacheFolder() / "sample";
    // The steps build on one another: the store must be packed before its index can be named, and
    // the global Cfs must have loaded that index before Bind reads the tables. The walk needs the
    // bound tables.
    Packing::PackContent(SourceFolder() / "content", store);
    const std::string index = Packing::PackedIndex(store);
    _G::Cfs = std::make_shared<Cfs::Cfs>(store, "", index);
    _G::Cfs->LoadIndex(index);
    content.Bind();
    for (const auto& [id, dungeon] : content.dungeonDataDict) Walk(dungeon->StartStageId);
  }
  ~SampleContentTest() override {
    // The manager goes before the store that it was bound from.
    content.Owner().DestroyNow();
    _G::Cfs = nullptr;
  }

  void Walk(int32_t id) {
    // The id is entered before its followers are visited, so stages that meet again or form a
    // circle are walked once. An id of 0 stands for no stage.
    if (id == 0 || !stages.emplace(id, nullptr).second) return;
    stages[id] = content.GetStageData(id);
    for (int32_t next : NextStages(id)) Walk(next);
  }

  // An empty text marks the last floor of a way.
  std::vector<int32_t> NextStages(int32_t id) {
    const std::string& text = content.GetStageData(id)->NextStageParam;
    return text.empty() ? std::vector<int32_t>() : Master::ParseNextStages(text).stages;
  }

  // How many floors there are from this one on, for each way.
  std::set<int> FloorsFrom(int32_t id) {
    std::set<int> counts;
    // Counts from the end backwards: the last floor gives 1, the one before it 2, and so on. Ways
    // of 3 and 4 floors leave both numbers in the set. No stages are remembered here, so the ways
    // must come to an end.
    for (int32_t next : NextStages(id)) {
      for (int count : FloorsFrom(next)) counts.insert(count + 1);
    }
    return counts.empty() ? std::set<int>{1} : counts;
  }

  // The reference leads into the manager's own map data. A test that wants to change cells has to
  // take a copy.
  const TmxData& Map(const std::string& name) {
    content.DecodeTmx(name);
    return *content.tmxDataDict.at(name);
  }

  // Walks over the rooms rather than the groups, so a room comes once even if its group is named
  // twice.
  Rooms RoomsOf(const std::vector<int32_t>& groups) const {
    Rooms rooms;
    for (const auto& room : content.roomDataList) {
      if (std::ranges::count(groups, room->GroupId)) rooms.push_back(room);
    }
    return rooms;
  }
  Rooms RoomsOf(const std::string& groups) const {
    return RoomsOf(Master::ParseRoomGroups(groups));
  }

  // The name of the driver tells the two kinds of floor apart: those with a drawn layout, and
  // those whose rooms are joined by hallways.
  static bool IsDrawn(const Master::StageData& stage) {
    return stage.DriverName.starts_with("MapTypeA");
  }
  // The parameter is either the layouts themselves or JSON that holds them under stageParam. JSON
  // without that key gives an empty text.
  static std::string LayoutsOf(const Master::StageData& stage) {
    if (!stage.DriverParam.starts_with('{')) return stage.DriverParam;
    return Json::parse(stage.DriverParam).value("stageParam", "");
  }

  // All maps that may lie on a floor.
  std::set<std::string> MapsOf(const Master::StageData& stage) {
    std::set<std::string> maps;
    const auto add = [&](const Rooms& rooms) {
      for (const auto& room : rooms) maps.insert(room->TmxFileName);
    };
    add(RoomsOf(stage.RandomRoomGroupId));
    if (IsDrawn(stage)) {
      for (const std::string& name : Master::ParseLayouts(LayoutsOf(stage)).names) {
        maps.insert(name);
      }
      // Drawn floors must leave here, because their parameter may be a plain name, which the JSON
      // parser below would refuse.
      return maps;
    }
    add(RoomsOf(stage.FixedRoomGroupId));
    const Json parameters = Json::parse(stage.DriverParam);
    if (parameters.contains("bossRoomGroupId")) {
      add(RoomsOf(parameters["bossRoomGroupId"].get<std::string>()));
    }
    return maps;
  }

  // Checks that a numbered point on the maps of a stage has a list with something in it. The
  // member pointer chooses the kind of point, so enemies, items and traps share this code.
  void ExpectLists(const Master::StageData& stage, const Master::Rows<Master::StageSetList>& lists,
                   int32_t Cell::*point) {
    for (const std::string& name : MapsOf(stage)) {
      for (const Cell& cell : Map(name).mapChipDataList) {
        const int32_t number = cell.*point;
        // Numbers 1 to 10 name a list, counted from 1. Zero is no point, and the higher ones, such
        // as the places of parties from 11 on, have no list.
        if (number == 0 || number > 10) continue;
        int32_t weight = 0;
        if (number <= static_cast<int32_t>(lists.size())) {
          // Weights are summed, because a list whose items all weigh 0 can yield nothing. A number
          // past the end of the lists keeps the sum at 0 and fails in the same way.
          for (const auto& item : lists[number - 1]->ItemsList) weight += item->Num;
        }
        ASSERT_GT(weight, 0) << name << " asks for list " << number;
      }
    }
  }

  StageDataManager& content = engine::SceneObject::Create("Stages")->Add<StageDataManager>();
  std::map<int32_t, std::shared_ptr<Master::StageData>> stages;
};

TEST_F(SampleContentTest, DungeonsAreAsLongAsTheySayAndWorthTheWay) {
  for (const auto& [id, area] : content.areaDataDict) {
    EXPECT_THAT(area->dungeons, Not(IsEmpty())) << area->NameEn;
  }
  for (const auto& [id, dungeon] : content.dungeonDataDict) {
    SCOPED_TRACE(dungeon->DescriptionEn);
    ASSERT_FALSE(dungeon->area.expired());
    // Exactly one number is expected, so every way through the dungeon must have the same length,
    // and that length must be MaxStage.
    EXPECT_THAT(FloorsFrom(dungeon->StartStageId), ElementsAre(dungeon->MaxStage));
    if (dungeon->area.lock()->Kind.starts_with("PVP")) continue;  // duels pay by their grades
    for (int32_t rate : {dungeon->GoldRate, dungeon->StepRate, dungeon->BurstRate, dungeon->Exp,
                         dungeon->GetStageMaxGold(), dungeon->GetStageMaxExp()}) {
      EXPECT_GT(rate, 0);
    }
  }
}

// Hallways begin at the doors that a room says it has, and lead to where the player begins.
TEST_F(SampleContentTest, EveryDoorLeadsIntoItsRoom) {
  for (const auto& room : content.roomDataList) {
    SCOPED_TRACE(room->TmxFileName);
    const TmxData& map = Map(room->TmxFileName);
    EXPECT_LE(map.width, 9);
    EXPECT_LE(map.height, 8);

    int32_t sides = 0;
    const std::vector<int> doors = CellsWhere(map, IsDoor);
    ASSERT_THAT(doors, Not(IsEmpty()));
    // One door is enough as a start: if the others are in this set, all doors are joined with each
    // other.
    const std::set<int> reached = WhereOneGets(map, doors[0]);
    for (int door : doors) {
      // Leaves one bit for the side, whose place picks the step outwards. An attribute of 65 gives
      // 4, which is bit 2 and so the step to the right.
      const int side = map.mapChipDataList[door].attribute / 16;
      constexpr std::pair<int, int> kOutside[] = {{0, -1}, {0, 1}, {1, 0}, {-1, 0}};
      const auto [dx, dy] = kOutside[std::countr_zero(static_cast<unsigned>(side))];
      EXPECT_EQ(Neighbour(map, door, dx, dy), -1) << "a door inside the room, at " << door;
      EXPECT_NE(map.mapChipDataList[door].floortype, 0);
      EXPECT_TRUE(reached.contains(door));
      sides |= side;
    }
    // The sides found on the map, joined bit by bit, must equal what the room's row claims. Doors
    // above and on the left make 1 + 8 = 9.
    EXPECT_EQ(room->Direction, sides);

    for (int cell : CellsWhere(map, [](const Cell& one) { return one.startgoal != 0; })) {
      EXPECT_TRUE(reached.contains(cell));
      // Values from 16 on mark a goal, which must not touch a door, not even at a corner. Smaller
      // ones are starts and may lie beside it.
      if (map.mapChipDataList[cell].startgoal < 16) continue;
      for (int dx : {-1, 0, 1}) {
        for (int dy : {-1, 0, 1}) {
          const int beside = Neighbour(map, cell, dx, dy);
          EXPECT_FALSE(beside >= 0 && IsDoor(map.mapChipDataList[beside])) << "no goal at " << cell;
        }
      }
    }
    // What is open belongs to the room, or its events and monsters are lost.
    for (int cell : CellsWhere(map, std::not_fn(IsWall))) {
      EXPECT_EQ(map.mapChipDataList[cell].attribute & 1, 1) << "no room at " << cell;
    }
  }
}

TEST_F(SampleContentTest, HallwayFloorsFindARoomForEveryPlace) {
  for (const auto& [id, stage] : stages) {
    if (IsDrawn(*stage)) continue;
    SCOPED_TRACE(stage->StageTitleEn + " " + std::to_string(id));
    int starts = 0;
    int crossings = 0;
    for (const auto& room : RoomsOf(stage->RandomRoomGroupId)) {
      // 15 is 1 + 2 + 4 + 8, a room with doors on all four sides.
      if (room->Direction != 15) continue;
      ++crossings;
      const auto isStart = [](const Cell& cell) { return (cell.startgoal & 15) != 0; };
      // Adds 1 for a room with at least one start, however many it has. The two counts can thus be
      // equal only if every crossing has one.
      starts += !CellsWhere(Map(room->TmxFileName), isStart).empty();
    }
    EXPECT_GT(crossings, 0);
    EXPECT_EQ(starts, crossings);
    const Json parameters = Json::parse(stage->DriverParam);
    if (parameters.contains("bossRoomGroupId")) {
      EXPECT_THAT(RoomsOf(parameters["bossRoomGroupId"].get<std::string>()), Not(IsEmpty()));
    }
  }
}

TEST_F(SampleContentTest, DrawnFloorsFindRoomsThatFitTheirDoors) {
  for (const auto& [id, stage] : stages) {
    if (!IsDrawn(*stage)) continue;
    for (const std::string& name : Master::ParseLayouts(LayoutsOf(*stage)).names) {
      SCOPED_TRACE(name);
      const TmxData& floor = Map(name);
      for (const std::string& value : floor.idxValueDataList) {
        const Json slot = Json::parse(value);
        const int left = slot["x"], top = slot["y"], width = slot["width"], height = slot["height"];
        int fitting = 0;
        for (const auto& room : RoomsOf(stage->RandomRoomGroupId)) {
          // Rooms are neither cut nor stretched, so the size must match exactly.
          if (room->Width != width || room->Height != height) continue;
          ++fitting;
          // A shut door of the floor opens in the wall of the room; behind it must be ground.
          TmxData map = Map(room->TmxFileName);
          std::vector<int> doors;
          for (int cell = 0; cell < width * height; ++cell) {
            // Turns a cell of the room into its place on the floor. In a slot at 3,2 with width 5,
            // cell 7 is column 2 of row 1 and lands on 5,3.
            const int x = left + cell % width, y = top + cell / width;
            if (!IsDoor(floor.mapChipDataList[y * floor.width + x])) continue;
            map.mapChipDataList[cell].floortype = 0;
            doors.push_back(cell);
          }
          ASSERT_THAT(doors, Not(IsEmpty())) << value;
          const std::set<int> reached = WhereOneGets(map, doors[0]);
          // A door could open into a small pocket of the room; more than eight cells must lie open
          // behind it.
          EXPECT_GT(reached.size(), 8u) << room->TmxFileName;
          for (int door : doors) EXPECT_TRUE(reached.contains(door)) << room->TmxFileName;
        }
        EXPECT_GT(fitting, 0) << value;
      }
    }
  }
}

// Points without a list are a room that stays empty for ever.
TEST_F(SampleContentTest, EveryPointHasSomethingToDraw) {
  for (const auto& [id, stage] : stages) {
    SCOPED_TRACE("stage " + std::to_string(id));
    // A stage without a set has no lists to check, so its points are passed over.
    if (stage->EnemySetId != 0) {
      ExpectLists(*stage, content.GetEnemySetData(stage->EnemySetId), &Cell::enemyType);
    }
    if (stage->ItemSetId != 0) {
      ExpectLists(*stage, content.GetItemSetData(stage->ItemSetId), &Cell::itemType);
    }
    if (stage->TrapSetId != 0) {
      ExpectLists(*stage, content.GetTrapSetData(stage->TrapSetId), &Cell::trapType);
    }
  }
}

TEST_F(SampleContentTest, PartiesHaveTheirPlacesOnTheFieldsOfBattle) {
  int fields = 0;
  for (const auto& [id, stage] : stages) {
    // A field of battle is known by its drawn layout and the lack of an enemy set.
    if (!IsDrawn(*stage) || stage->EnemySetId != 0) continue;
    ++fields;
    const TmxData& map = Map(LayoutsOf(*stage));
    std::set<int32_t> places;
    const std::vector<int> camera = CellsWhere(map, [](const Cell& c) { return c.startgoal == 2; });
    ASSERT_EQ(camera.size(), 1u);
    const std::set<int> reached = WhereOneGets(map, camera[0]);
    for (int cell : CellsWhere(map, [](const Cell& one) { return one.enemyType != 0; })) {
      EXPECT_EQ(map.mapChipDataList[cell].roomId, 1);
      EXPECT_TRUE(reached.contains(cell));
      places.insert(map.mapChipDataList[cell].enemyType);
    }
    // The set is sorted and free of repeats, so this asks for two groups of five places, with none
    // missing and none besides.
    EXPECT_THAT(places, ElementsAre(11, 12, 13, 14, 15, 21, 22, 23, 24, 25));
  }
  // Without this the test would pass if no stage were taken for a field.
  EXPECT_GE(fields, 3);
}

// A skill whose text cannot be read does nothing, and nobody notices.
TEST_F(SampleContentTest, SkillsAndRewardsSayWhatTheyDo) {
  auto& tables = engine::SceneObject::Create("Tables")->Add<MasterDataManager>();
  auto& texts = tables.Owner().Add<StringManager>();
  tables.Bind();
  texts.Bind();
  // Stands between binding and the first look at a table, so that work still in the pool is done
  // by then.
  engine::Pool::Finish();

  for (const auto& [id, vorn] : Master::VornTemplate::Dict) {
    const auto skill = Master::ActionSkill::Dict.Find(vorn->SkillId);
    if (!skill) continue;
    for (const std::string& param : {skill->Param, skill->BurstParam}) {
      // Parsing without exceptions gives a discarded value for a broken text. That contains
      // nothing, so the check fails with the id instead of ending the test.
      EXPECT_TRUE(Json::parse(param, nullptr, false).contains("special")) << id << ": " << param;
    }
  }
  for (const auto& [id, skill] : Master::PassiveSkill::Dict) {
    // Compares two truths: a text that begins with a brace must be readable, and any other must
    // give no parameters.
    EXPECT_EQ(skill->Param.starts_with('{'), skill->ParamWithBurst(false) != nullptr) << id;
    EXPECT_EQ(skill->BurstParam.starts_with('{'), skill->ParamWithBurst(true) != nullptr) << id;
  }
  for (const auto& [id, skill] : Master::PvpSkill::Dict) {
    ASSERT_TRUE(skill->ParamJson()) << id;
    EXPECT_TRUE(skill->ParamJson()->contains("provided")) << id;
  }
  for (const auto& [id, soul] : Master::PvpSoul::Dict) {
    OrderedMap<std::string, int32_t> changes;
    soul->AddChangesTo(changes);
    // Two commas stand for three changes. A part that cannot be read, or a name given twice, would
    // leave fewer.
    EXPECT_EQ(std::ranges::count(soul->Param, ',') + 1, std::ssize(changes)) << id;
  }
  for (const auto& [id, ability] : Master::AbilityTemplate::Dict) {
    EXPECT_TRUE(ability->Json.empty() || Json::accept(ability->Json)) << id;
    // Relies on the order of the enum, where the attacks stand before DEFENSE_UP. Attacks need the
    // kind W, and the others must not have the type W.
    const bool attacks = ability->Special < Master::AbilityTemplate::Types::Special::DEFENSE_UP;
    EXPECT_TRUE(attacks ? ability->Kind == "W" : ability->Type != "W") << id;
  }

  for (const auto& [id, item] : Master::EmeraldShopItem::Dict) {
    EXPECT_TRUE(item->Action.empty() || item->ActionCommand()->GetDisplayInfo()) << id;
  }
  for (const auto& [id, quest] : Master::QuestTemplate::Dict) {
    EXPECT_TRUE(quest->Reward->GetDisplayInfo()) << id;
    EXPECT_NE(quest->KindName(), "") << id;
  }
  for (const auto& bonus : Master::LoginBonus::List) {
    EXPECT_TRUE(bonus->Action->GetDisplayInfo()) << bonus->Id;
  }
  tables.Owner().DestroyNow();
}

}  // namespace
