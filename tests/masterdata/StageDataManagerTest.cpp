/*
 * Checks how StageDataManager turns files of rows into linked stage data. The fixture puts a few
 * small tables into a TestStore, tests add their own, and Bind installs the files before the
 * manager reads them. Areas, dungeons and rooms are looked at straight after Bind, while stages,
 * spawn sets, room maps and chips are asked for by key and expected back as the same object the
 * second time. The manager is a single shared instance, so the fixture destroys its own after a
 * test.
 */
#include <gmock/gmock.h>

#include "engine/system/Error.h"
#include "engine/system/Log.h"
#include "masterdata/formats/StageDataManager.h"
#include "tests/contentstore/TestStore.h"
#include "tests/masterdata/TestRows.h"

namespace {

using engine::Error;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Property;
using testing::Throws;

class StageDataManagerTest : public testing::Test {
 protected:
  StageDataManagerTest() {
    files.Add("map_animation.pb", ListOf<Master::MapAnimation>({{{"id", "lava"}}}));
    files.Add("a-goal_set_data.pb", ListOf<Master::GoalSetData>({{{"id", "1"}}}));
    // The cave has width 5 here and width 9 in the room data below; the linked room is expected to
    // take the 5. Attribute 257 does not fit into a byte, and 257 - 256 leaves the 1 that the test
    // reads back.
    files.Add("a-room.pb", ListOf<Master::RoomInfo>({{{"id", "cave"},
                                                      {"width", "5"},
                                                      {"height", "4"},
                                                      {"attribute", "257"},
                                                      {"direction", "3"}}}));
    files.Add("a-room_data.pb",
              ListOf<Master::RoomData>({{{"tmx_file_name", "cave"}, {"width", "9"}}}));
  }

  // Frees the place of the shared instance; otherwise the manager of the next test would be turned
  // away as the second one. It runs before the members are destroyed, so files is still there.
  ~StageDataManagerTest() override { manager.Owner().DestroyNow(); }

  void Bind() {
    files.Install();
    manager.Bind();
  }

  // Collects the ids in linked order and checks on the way that a dungeon points back to its area
  // and that DungeonNo counts from 0 within it.
  std::vector<int32_t> DungeonsOf(int32_t area) {
    std::vector<int32_t> ids;
    for (const auto& dungeon : manager.areaDataDict.At(area)->dungeons) {
      EXPECT_EQ(dungeon->area.lock()->Id, area);
      EXPECT_EQ(dungeon->DungeonNo, static_cast<int32_t>(ids.size()));
      ids.push_back(dungeon->Id);
    }
    return ids;
  }

  TestStore files;
  StageDataManager& manager = engine::SceneObject::Create("Stages")->Add<StageDataManager>();
};

// An area names the first dungeon of its chain and the chain's length; "0" for both makes an area
// without dungeons.
Columns Area(const char* id, const char* kind, const char* start, const char* count) {
  return {{"id", id}, {"kind", kind}, {"start_dungeon_id", start}, {"max_dungeon", count}};
}

// A next id of "0" ends the chain.
Columns Dungeon(const char* id, const char* next) {
  return {{"id", id}, {"next_dungeon_id", next}};
}

TEST_F(StageDataManagerTest, LinksAreasDungeonsAndRooms) {
  files.Add("a-area_data.pb",
            ListOf<Master::AreaData>({Area("9", "EVENT", "3", "1"), Area("2", "NORMAL", "1", "2"),
                                      Area("1", "NORMAL", "0", "0")}));
  files.Add("a-dungeon_data.pb",
            ListOf<Master::DungeonData>({Dungeon("1", "2"), Dungeon("2", "0"), Dungeon("3", "0")}));
  // The second round shows that binding again replaces the lists and does not append to them. Area
  // 9 is an EVENT and is missing from areas, though areaDataDict has it, so area 2 comes first and
  // area 1 gets AreaNo 1.
  for (int times = 0; times < 2; ++times) {
    Bind();
    ASSERT_EQ(manager.areas.size(), 2u);
    EXPECT_EQ(manager.areas[0]->Id, 2);
    EXPECT_EQ(manager.areas[1]->AreaNo, 1);
    EXPECT_THAT(DungeonsOf(9), ElementsAre(3));
    EXPECT_THAT(DungeonsOf(2), ElementsAre(1, 2));
    EXPECT_THAT(DungeonsOf(1), IsEmpty());
  }
  auto held = manager.GetDungeonData(3);
  // The dungeon's own link to its area is weak, yet holding the dungeon must keep the area alive
  // through later bindings. Once the dungeon is let go, the next Bind has to release the area.
  const std::weak_ptr<Master::AreaData> itsArea = held->area;
  Bind();
  Bind();
  EXPECT_FALSE(itsArea.expired());
  held = nullptr;
  Bind();
  EXPECT_TRUE(itsArea.expired());

  EXPECT_THROW(manager.GetDungeonData(4), Error);
  EXPECT_EQ(manager.roomDataList.at(0)->ToString(),
            "tmx_file_name: \"cave\"\nwidth: 5\nheight: 4\ndirection: 3\nattribute: 1\n");
}

// The fault sits in area 1, whose chain starts 1, 2. With count 4 the chain ends two dungeons
// early, with next 1 it leads back to its start, and with next 7 it leads to a dungeon that does
// not exist.
TEST_F(StageDataManagerTest, ABrokenChainIsLoggedAndEndsTheLinking) {
  const struct {
    const char* count;
    const char* next;
    const char* message;
  } faults[] = {
      {"4", "0", "invalid dungeon number in area, areaId=1, maxDungeon=4, dungeons.Count=2"},
      {"2", "1", "circle"},
      {"2", "7", "id 7"},
  };
  for (const auto& [count, next, message] : faults) {
    std::string log;
    // The listener writes into this round's log by reference, so it has to be removed before the
    // round ends. Deliver comes first, to hand over the messages while it still listens.
    const int listener = engine::Log::AddListener(
        [&](std::string_view text, std::string_view, engine::LogKind) { log += text; });
    files.Add("a-area_data.pb", ListOf<Master::AreaData>({Area("5", "NORMAL", "3", "1"),
                                                          Area("1", "NORMAL", "1", count),
                                                          Area("2", "NORMAL", "3", "1")}));
    files.Add("a-dungeon_data.pb", ListOf<Master::DungeonData>(
                                       {Dungeon("1", "2"), Dungeon("2", next), Dungeon("3", "0")}));
    Bind();
    engine::Log::Deliver();
    engine::Log::RemoveListener(listener);
    EXPECT_THAT(log, HasSubstr(message));
    EXPECT_THAT(DungeonsOf(5), ElementsAre(3));
    EXPECT_THAT(DungeonsOf(1), ElementsAre(1, 2));
    // Area 2 starts at the same valid dungeon 3 as area 5. It stays empty because it comes after
    // the broken area, where linking has stopped.
    EXPECT_THAT(DungeonsOf(2), IsEmpty());
  }
}

TEST_F(StageDataManagerTest, ReadsStagesAndSpawnSetsOnceWhenTheyAreNeeded) {
  const auto pack = [](const Master::Row& row) {
    PbxFileWriter writer;
    writer.Add(7, Packed(row));
    return writer.Result();
  };
  // Both files hold a record 7, and the row from the b file is the one expected.
  files.Add("b-stage_data.pbx", pack(*MakeRow<Master::StageData>({{"bgm_name", "cave"}})));
  files.Add("a-stage_data.pbx", pack(*MakeRow<Master::StageData>({{"bgm_name", "sea"}})));
  Master::StageSetData sets;
  sets.ItemSetsList = {MakeRow<Master::StageSetList>({{"total", "3"}})};
  files.Add("a-townpage.pbx", pack(sets));
  Bind();
  const auto stage = manager.GetStageData(7);
  EXPECT_EQ(stage->BgmName, "cave");
  EXPECT_EQ(manager.GetStageData(7), stage);
  EXPECT_EQ(manager.GetItemSetData(7).at(0)->Total, 3);
  // The record has item sets alone; a kind of set it lacks reads as empty, not as an error.
  EXPECT_THAT(manager.GetTrapSetData(7), IsEmpty());

  // Find answers null for an unknown stage, whereas Get throws and names the kind of file and the
  // number.
  EXPECT_EQ(manager.FindStageData(8), nullptr);
  EXPECT_THAT([&] { manager.GetStageData(8); },
              Throws<Error>(Property(&Error::what, HasSubstr("cannot load stage.pbx file 8"))));
  EXPECT_THAT([&] { manager.GetEnemySetData(8); },
              Throws<Error>(Property(&Error::what, HasSubstr("cannot load townpage.pbx file 8"))));

  manager.Bind();
  // The old row is still held here, so a newly read one cannot have the same address and the
  // comparison is sound.
  EXPECT_NE(manager.GetStageData(7), stage);
  EXPECT_EQ(stage->BgmName, "cave");  // who holds a row keeps it
}

TEST_F(StageDataManagerTest, ReadsRoomMapsAndChips) {
  TmxData map;
  map.width = map.height = 1;
  map.mapChipDataList.resize(1);
  PbxFileWriter maps;
  maps.Add("cave", map.Pack());
  maps.Add("broken", "\x05\x05");
  files.Add("map-a.pbx", maps.Result());
  // The text stops after "random": so that the files below can differ in that value alone.
  const std::string layers = R"("mapChipNoDataList":[1,2],"baseChipNoDataList":[],)"
                             R"("backChipNoDataList":[3],"backfrontChipNoDataList":[],)"
                             R"("frontChipNoDataList":[4],"random":)";
  files.Add("tiles.mapchip", "{" + layers + "[[5,6,7],[9]]}", Cfs::ContentAttr::All);
  files.Add("twice.mapchip", "{" + layers + "[[5,6],[5]]}");
  files.Add("nothing.mapchip", "{}");
  Bind();
  EXPECT_TRUE(manager.DecodeTmx("cave"));
  const auto decoded = manager.tmxDataDict.at("cave");
  EXPECT_TRUE(manager.DecodeTmx("cave"));
  EXPECT_EQ(manager.tmxDataDict.at("cave"), decoded);
  EXPECT_THAT([&] { manager.DecodeTmx("sea"); },
              Throws<Error>(Property(&Error::what, HasSubstr("tmx file 'sea'not found. "))));
  EXPECT_THAT([&] { manager.DecodeTmx("broken"); },
              Throws<Error>(Property(&Error::what, HasSubstr("map-a.pbx, record broken: "))));

  const auto chips = manager.GetMapchipNoData("tiles");
  EXPECT_THAT(chips->mapChipNoDataList, ElementsAre(1, 2));
  // A random list is filed under its own first number: [5,6,7] under 5 and [9] under 9.
  EXPECT_THAT(chips->randomChipNoDataDict.at(5), ElementsAre(5, 6, 7));
  EXPECT_THAT(chips->randomChipNoDataDict.at(9), ElementsAre(9));
  EXPECT_EQ(manager.GetMapchipNoData("tiles"), chips);
  // In "twice" two lists start with 5 and would share a key, "nothing" lacks the lists, and
  // "missing" has no file.
  for (const char* wrong : {"twice", "nothing", "missing"}) {
    EXPECT_THROW(manager.GetMapchipNoData(wrong), Error) << wrong;
  }
}

TEST_F(StageDataManagerTest, TheFirstManagerStays) {
  EXPECT_EQ(StageDataManager::Instance(), &manager);
  // Adding a second manager destroys the object it was added to. A Ref can be tested after that,
  // which a plain pointer could not.
  const engine::Ref<engine::SceneObject> second = engine::SceneObject::Create("Second");
  second->Add<StageDataManager>();
  EXPECT_FALSE(second);
  EXPECT_EQ(StageDataManager::Instance(), &manager);
}

}  // namespace
