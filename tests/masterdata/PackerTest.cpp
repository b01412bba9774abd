/*
 * Packs small content folders and checks what comes of them: the problems told, the packed files,
 * or the text printed from them. The fixture writes sources with Put, hands the folder to
 * Packing::PackContent through Problems(), and looks into the store with Show or Stored. That
 * order matters, because Problems() is the call that fills the store. Tests of faults compare the
 * lines of the error, while tests of sound content expect an empty list first. The first test
 * stands apart and reads table texts without a folder.
 */
#include <map>
#include <sstream>

#include <gmock/gmock.h>

#include "contentstore/marloxCfs.h"
#include "engine/resource/BundleFile.h"
#include "masterdata/formats/PbxFile.h"
#include "masterdata/packing/ContentPacker.h"
#include "masterdata/packing/MapSource.h"
#include "masterdata/packing/PackedText.h"
#include "masterdata/packing/TableSource.h"
#include "masterdata/tables/dungeon/Enemy.h"
#include "masterdata/tables/dungeon/MapAnimation.h"
#include "masterdata/tables/dungeon/StageSetData.h"
#include "tests/contentstore/TestLocale.h"

namespace {

using engine::Files;
using engine::Path;
using testing::ElementsAre;

// Reads a table text as rows of type T and joins their texts, with a line of two dashes after each
// row, so that one string shows both the columns and where a row ends. Problems are gathered while
// reading and thrown together after the loop, so a text with a fault cannot pass as a shorter list
// of rows.
template <class T>
std::string RowsRead(std::string_view text) {
  engine::TextProblems problems("table");
  std::string rows;
  // ReadTable works with the base type, so the factory hands out a pointer to Row. The lambda must
  // capture nothing, or the plus sign in the call below could not turn it into a plain function
  // pointer.
  const auto create = [] { return std::shared_ptr<Master::Row>(std::make_shared<T>()); };
  for (const auto& source : Packing::ReadTable(text, +create, problems)) {
    rows += source.row->ToString() + "--\n";
  }
  problems.ThrowIfAny();
  return rows;
}

// The first colon ends the name of a column, so "Jelly: the first" stays whole. Lines set in
// deeper go on with the value: JSON is joined by a space, a text by a backslash and an n. In the
// table with defaults, row 2 gives attack_rate 0, which beats the default of 90 and then goes
// unprinted as a zero.
TEST(TableSourceTest, ReadsEveryFormOfRow) {
  EXPECT_EQ(RowsRead<Master::Enemy>("# Slimes\n"
                                    "id: 1\n"
                                    "  name: Jelly: the first\n"
                                    "  hit_point: 12\n"
                                    "  skill_attack_command: {\"scope\": \"room\",\n"
                                    "    \"special\": {}}\n"
                                    "  enchant_attack_name: two\n"
                                    "    lines\n"),
            "id: 1\nname: \"Jelly: the first\"\nhit_point: 12\n"
            "enchant_attack_name: \"two\\\\nlines\"\n"
            "skill_attack_command: \"{\\\"scope\\\": \\\"room\\\", \\\"special\\\": {}}\"\n--\n");

  // What stands first holds for all that say nothing else, an empty place in a row included.
  EXPECT_EQ(RowsRead<Master::Enemy>("defaults:\n"
                                    "  agility: 100\n"
                                    "  attack_rate: 90\n"
                                    "columns: id | agility | hit_point\n"
                                    "1 | 50 | 7\n"
                                    "2 | | 8\n"
                                    "  attack_rate: 0\n"),
            "id: 1\nhit_point: 7\nagility: 50\nattack_rate: 90\n--\n"
            "id: 2\nhit_point: 8\nagility: 100\n--\n");

  // A nested row may be a block of named columns or a single line with bars between the values.
  // Both must read alike: 101:1.5 with num 4, then 102 without a num. The last enemy_sets holds
  // nothing, which either form has to accept.
  const std::string inBlocks = RowsRead<Master::StageSetData>(
      "id: 3\n  enemy_sets:\n    total: 9\n    items:\n      id: 101:1.5\n      num: 4\n"
      "    items:\n      id: 102\n  enemy_sets:\n");
  EXPECT_EQ(RowsRead<Master::StageSetData>(
                "id: 3\n  enemy_sets:\n    total: 9\n    items: 101:1.5 | 4\n    items: 102\n"
                "  enemy_sets:\n"),
            inBlocks);
  // Two empty texts would also be equal, so this makes sure that the values were read at all.
  EXPECT_THAT(inBlocks, testing::HasSubstr("101:1.5"));
  // On one line the values fill the columns in order and reach down into the nested row: 5 becomes
  // the key, and 5,6,7 the items inside value.
  EXPECT_EQ(RowsRead<Master::MapAnimation>("id: sea\n  animation: 5 | 5,6,7\n"),
            RowsRead<Master::MapAnimation>(
                "id: sea\n  animation:\n    key: 5\n    value:\n      items: 5,6,7\n"));
}

// Gives a test its own source folder and store. Problems() may be called again after more Put
// calls; it then packs what the source folder holds by now into the same store.
class PackerTest : public testing::Test {
 protected:
  // One sound table is there from the start, so that the folder has content even where a test adds
  // nothing but files to be passed over. The paths at the end of the class are set before this
  // body runs, so Put can use them here.
  PackerTest() {
    UseTestLocales();
    Put("tables/map_animation.txt", "id: sea\n");
  }

  // The path is relative to the source folder, and its folders need not be made beforehand. A
  // second Put to the same path replaces the text.
  void Put(const std::string& file, const std::string& text) { Files::Write(source / file, text); }

  // PackContent reports what it found in one engine::Error with a problem on each line, so
  // splitting the text gives the list. An empty list means that packing went through. Exceptions
  // of another type are not caught and fail the test.
  std::vector<std::string> Problems() {
    try {
      Packing::PackContent(source, store);
    } catch (const engine::Error& error) {
      std::vector<std::string> lines;
      std::istringstream text(error.what());
      // A line break at the very end yields no further empty line, so the size of the list can be
      // compared with the number of problems.
      for (std::string line; std::getline(text, line);) lines.push_back(line);
      return lines;
    }
    return {};
  }

  // Without an id the file is printed whole, with one just that row. An unknown file or id throws
  // engine::Error, on which later tests rely.
  std::string Show(const std::string& file, const std::optional<std::string>& id = {}) {
    std::ostringstream output;
    Packing::ShowPacked(store / file, id, output);
    return output.str();
  }

  // Takes a picture of the store as file names and bytes, so that two runs can be compared in one
  // step. The key is the bare name without its folder.
  std::map<std::string, std::string> Stored() {
    std::map<std::string, std::string> files;
    for (const Path& file : Files::List(store)) {
      files[file.filename().string()] = Files::Read(file).value();
    }
    return files;
  }

  const Path source = Files::CacheFolder() / "content";
  const Path store = Files::CacheFolder() / "store";
};

// The room takes signs from a second file that has a legend but no map. That file becomes no room
// itself: the list of rooms shows den alone.
TEST_F(PackerTest, DrawsMaps) {
  // The 48 numbers equal their own places, so a wall number in mapchipBack is the shape of its
  // edge. The first wall of the middle row has open ground on its right and gets 37.
  Put("chips/cave.mapchip",
      R"({"mapChipNoDataList":[0,1,2,3,4,5,6,7,8,9,10,11,12,13,14,15,16,17,18,19,20,21,22,23,24,25,
          26,27,28,29,30,31,32,33,34,35,36,37,38,39,40,41,42,43,44,45,46,47],
          "baseChipNoDataList":[],"backChipNoDataList":[],"backfrontChipNoDataList":[],
          "frontChipNoDataList":[],"random":[]})");
  // What follows the # after a value is a remark, and the comma in it starts no new setting.
  Put("maps/legend.map",
      "walls: cave\nlegend:\n  X: base 6, floortype 1  # rock, and so on\n  .: base 1\n");
  // The stone is like X, so it keeps base 6 and floortype 1 and changes just its back picture to
  // 99. Its sign takes three bytes in UTF-8 but counts as one cell, or the row would not be 4
  // wide. The # inside the JSON is text and no remark. The blank ending the last row is a cell
  // with zeros throughout.
  Put("maps/den.map",
      "legend of: legend\ndoors: north west\nattribute: 3\nvalue: {\"type\":\"random\"}\n"
      "legend:\n  石: like X, back 99\n"
      "  E: like ., roomId 2, startgoal 33\n    eventCommand: {\"type\":\"message\",\n"
      "      \"message\":\"#\"}\n"
      "map:\nXXXX\nXE.石\nXXX \n");
  EXPECT_THAT(Problems(), testing::IsEmpty());
  // A side of the room is one bit: north is 1 and west 8, which makes direction 9.
  EXPECT_EQ(Show("content-room.pb"),
            R"({"id":"den","width":4,"height":3,"attribute":3,"direction":9})"
            "\n");
  // The walls around the two open cells get their edges; the stone keeps its own picture.
  EXPECT_EQ(
      Show("map-content.pbx", "den"),
      R"({"name":"den","width":4,"height":3,"mapchipBase":[[6,6,6,6],[6,1,1,6],[6,6,6,0]],)"
      R"("mapchipBack":[[7,36,36,6],[37,0,0,99],[5,34,34,0]],)"
      R"("roomId":[[0,0,0,0],[0,2,0,0],[0,0,0,0]],)"
      R"("eventCommand":[["","","",""],["","{\"type\":\"message\",\"message\":\"#\"}","",""],)"
      R"(["","","",""]],"startgoal":[[0,0,0,0],[0,33,0,0],[0,0,0,0]],)"
      R"("floortype":[[1,1,1,1],[1,0,0,1],[1,1,1,0]],"values":["{\"type\":\"random\"}"]})"
      "\n");
}

// Spreads many faults over many files and expects a line for each, which shows that neither a bad
// row nor a bad file stops the search.
TEST_F(PackerTest, NamesEveryFaultWithItsPlace) {
  Put("tables/enemy.txt",
      "id: 1\n  hit_points: 3\n  agility: fast\n  skill_attack_command: {\"scope\": }\n"
      "id: 2\n  agility: 1\n  agility: 2\nid: 3x\nid: 4x\n  hit_point:\n");
  Put("tables/trap.txt", "id: 1\nid: 0\n  name:\n");
  Put("tables/enemy-more.txt", "columns: id | agility\n9 | 2 | 3\n");
  // The file name chooses the table. What follows a dash is free, so enemy-more adds to enemy,
  // while enemies matches no table.
  Put("tables/enemies.txt", "id: 1\n");
  // A sign can be like another only if that one stands before it, hence the word "yet" for the
  // plus. The last row gives two problems at once: an unknown sign, and 3 cells where the row
  // above has 2.
  Put("maps/den.map", "doors: up\nlegend:\n  .: base 1, colour 3\n  ,: like +\nmap:\n..\n.?.\n");
  // A missing map part is told at the line after the last one, so a file of one line gives 2 and
  // an empty file gives 1.
  Put("maps/empty.map", "doors: north\n");
  Put("maps/blank.map", "");
  Put("chips/cave.mapchip", "{");
  Put("chips/blank.mapchip", "");
  Put("files/pqPatchMapEventMsg.txt", "{\n  \"a\": {}\n  \"b\": {}\n}\n");

  const std::vector<std::string> problems = Problems();
  const char* expected[] = {
      "maps/den.map:1: no side: up",
      "maps/den.map:3: cells have no colour",
      "maps/den.map:4: the legend does not know '+' yet",
      "maps/den.map:7: the legend does not know '?'",
      "maps/den.map:7: this row of the map is longer or shorter than others",
      "maps/empty.map:2: the file has no map: part",
      "maps/blank.map:1: the file has no map: part",
      "chips/blank.mapchip:1: ",
      "files/pqPatchMapEventMsg.txt:3: broken JSON after ",
      "tables/enemies.txt: there is no table enemies",
      "tables/enemy-more.txt:2: 3 values for 2 columns",
      "tables/enemy.txt:2: Master.Enemy has no column hit_points; did you mean 'hit_point'?",
      "tables/enemy.txt:3: column agility: ",
      "tables/enemy.txt:4: column skill_attack_command: broken JSON after '{\"scope\": '",
      "tables/enemy.txt:7: column agility is given twice",
      "tables/enemy.txt:8: column id: ",
      "tables/enemy.txt:9: column id: ",
      "tables/enemy.txt:10: column hit_point has no value",
      "tables/trap.txt:2: this row has no column with a value",
      "chips/cave.mapchip:1: ",
  };
  for (const char* line : expected) {
    // Just the start of a line is compared, since the words after it, such as why a number was
    // refused, are not fixed here.
    EXPECT_THAT(problems, testing::Contains(testing::StartsWith(line)));
  }
  // The expected beginnings all differ and each was found, so equal counts mean that no further
  // problem was told.
  EXPECT_EQ(problems.size(), std::size(expected)) << testing::PrintToString(problems);
  // Content with problems must leave no index behind in a fresh store.
  EXPECT_FALSE(Files::Exists(store / "index"));
  EXPECT_THROW(Packing::PackContent(source / "tables", store), engine::Error);
}

// The fault lies in the chips that the legend names on its first line. It is told for the legend
// and for the chip file, but not once more for den, which takes in that legend. The missing
// dungeon 9 stays untold, as long as the rooms have faults.
TEST_F(PackerTest, TellsOnceWhatIsWrongInALegendOfManyRooms) {
  Put("chips/cave.mapchip", "{");
  Put("maps/legend.map", "walls: cave\nlegend:\n  X: base 6\n");
  Put("maps/den.map", "legend of: legend\nmap:\nXX\n");
  Put("tables/stage_data.txt", "id: 1\n  dungeon_id: 9\n");  // told when the rooms are sound
  EXPECT_THAT(Problems(), ElementsAre(testing::StartsWith("maps/legend.map:1: "),
                                      testing::StartsWith("chips/cave.mapchip:1: ")));
}

// Both chip files are readable JSON without any chips. What makes cave a problem is the stage that
// names it; cliffs has the same text and passes.
TEST_F(PackerTest, FindsChipsThatAStageCannotUse) {
  Put("chips/cave.mapchip", "{}");
  Put("chips/cliffs.mapchip", "{}");  // no stage names it
  Put("tables/stage_data.txt", "id: 1\n  mapchip_name: cave\n");
  EXPECT_THAT(Problems(), ElementsAre(testing::StartsWith("chips/cave.mapchip: ")));
}

TEST_F(PackerTest, PassesOverWhatEditorsLeave) {
  // Swap files, backups, autosaves and project folders lie beside real sources, and none of them
  // may be read as a table or a map.
  for (const char* file :
       {"tables/.enemy.txt.swp", "tables/enemy.txt~", "maps/#den.map#", "tables/.idea/enemy.xml"}) {
    Put(file, "half written");
  }
  // Emacs marks a file in use by a symbolic link whose target is no real file, so opening it as a
  // source would fail.
  std::filesystem::create_symlink("user@machine.42", source / "tables/.#enemy.txt");
  EXPECT_THAT(Problems(), testing::IsEmpty());
}

// Of a file in another encoding only that is told, not all that names its rows.
TEST_F(PackerTest, TakesOnlyTextsInUtf8) {
  Put("tables/trap.txt", "id: 1\n  name: \x83\x8f\x83\x69\n");
  // The length is given because the text holds zero bytes, and a plain literal would end at the
  // first of them. It begins with the byte order mark of UTF-16.
  Put("tables/goal_set_data.txt", std::string("\xff\xfei\0d\0:\0", 8));
  Put("tables/stage_data.txt", "id: 1\n  goal_set_id: 1\n");
  EXPECT_THAT(Problems(),
              ElementsAre("tables/goal_set_data.txt:1: this text is not UTF-8; save the "
                          "file in that encoding",
                          "tables/trap.txt:2: this text is not UTF-8; save the file in "
                          "that encoding"));
}

TEST_F(PackerTest, FindsWhatLeadsNowhere) {
  // The part before the comma is the code to look up; the 3 after it is not.
  Put("tables/enemy.txt", "id: 1\n  drop_item255: HERB,3\nid: 2\n");
  Put("tables/enemy-more.txt", "\nid: 2\n");
  // Enemy 2 exists and passes in spite of the 1.5 behind its colon; enemy 3 does not. The column
  // is told as a path through the nested rows.
  Put("tables/townpage.txt", "id: 9\n  enemy_sets:\n    items: 2:1.5 | 1\n    items: 3 | 1\n");
  Put("tables/emerald_shop_item.txt",
      "id: flask\n  action: {\"gold\":1,\"cards_list\":[{\"card_id\":77,\"num\":1}]}\n");
  // Of 100,6,50 the 6 alone is looked up as a stage. In the stageParam the names den and lair are
  // maps, and the numbers between them are passed over. The enemy set 9 gives no problem, there
  // being a row 9 in townpage.
  Put("tables/stage_data.txt",
      "id: 5\n  enemy_set_id: 9\n  next_stage_param: 100,6,50\n  base_name: sea,clouds\n"
      "  driver_param: {\"stageParam\":\"den,1,lair,2\"}\n");
  // In "0.5, fall" the sound is what follows the number, and the table has a row of that name. The
  // plain names thud and sea have none.
  Put("tables/sound_list.txt",
      "columns: name | filename\nfall | {\"PLAY\":[\"0.5, fall\",\"thud\"],\"BGM\":\"sea\"}\n");
  Put("server/exchange_item.txt", "id: 3\n  action: {\"cards_list\":[{\"card_id\":78}]}\n");
  EXPECT_THAT(Problems(),
              testing::UnorderedElementsAre(
                  "tables/enemy.txt:3: column id: 2 is there already, at tables/enemy-more.txt:2",
                  "tables/enemy.txt:2: column drop_item255: there is no item.item_code HERB",
                  "tables/townpage.txt:4: column enemy_sets/items/id: there is no enemy 3",
                  "tables/emerald_shop_item.txt:2: column action: there is no vorn_template 77",
                  "server/exchange_item.txt:2: column action: there is no vorn_template 78",
                  "tables/sound_list.txt:2: column filename: there is no sound_list thud",
                  "tables/sound_list.txt:2: column filename: there is no sound_list sea",
                  "tables/stage_data.txt:3: column next_stage_param: there is no stage_data 6",
                  "tables/stage_data.txt:4: column base_name: there is no bundle clouds",
                  "tables/stage_data.txt:4: column base_name: there is no map sea",
                  "tables/stage_data.txt:5: column driver_param: there is no map den",
                  "tables/stage_data.txt:5: column driver_param: there is no map lair"));
}

TEST_F(PackerTest, FindsPicturesThatAreNotThere) {
  Put("bundles/Enemy0007Atlas/Enemy0007Atlas.layout", "object Enemy0007Atlas");
  Put("bundles/Icons/Icons.layout",
      "object Icons\n  Atlas\n    sprites:\n      - mc_herb 1 1 8 8\n      - house_02 1 9 8 8\n");
  // The id becomes a bundle name with at least four digits: 7 gives Enemy0007Atlas, 12345 gives
  // Enemy12345Atlas. With 0 nothing is looked up.
  Put("tables/enemy.txt", "columns: id | prefab_id\n1 | 7\n2 | 12345\n3 | 0\n");
  Put("tables/item.txt", "columns: id | mapchip\n1 | mc_herb\n2 | mc_her\n");
  // Here the number is filled up to two digits: 2 finds house_02, and 3 asks for house_03.
  Put("tables/home_level.txt", "columns: level | image_base\n1 | 2\n2 | 3\n");
  EXPECT_THAT(Problems(),
              testing::UnorderedElementsAre(
                  "tables/enemy.txt:3: column prefab_id: there is no bundle Enemy12345Atlas",
                  "tables/item.txt:3: column mapchip: there is no sprite mc_her; did you mean "
                  "'mc_herb'?",
                  "tables/home_level.txt:3: column image_base: there is no sprite house_03"));
}

TEST_F(PackerTest, FindsOverlaysAndFramesThatAreNotThere) {
  Put("bundles/ArmLarge0005Atlas.layout",
      "object Large\n  Atlas\n    sprites:\n      - arm0001 1 1 8 8\n      - arm0002 1 9 8 8\n"
      "      - arm0003 9 1 8 8\n      - attack_BC_1 9 9 8 8\n");
  Put("tables/armament_template.txt",
      "columns: id | kind | image_id\n1 | W | 5\n2 | M | 5\n3 | S | 5\n");
  // This column is a list, so it may stand twice in a row, unlike agility in an earlier test.
  Put("tables/enemy_anim_sprite.txt", "id: 1\n  table: attack_BC_1\n  table: attack_BC_4\n");
  EXPECT_THAT(Problems(), testing::UnorderedElementsAre(
                              "tables/armament_template.txt:2: column image_id: there is no bundle "
                              "ArmAnimation0005Atlas",
                              "tables/armament_template.txt:4: column image_id: there is no bundle "
                              "ArmAnimation0005Atlas",
                              testing::HasSubstr("column table: there is no sprite attack_BC_4")));
}

TEST_F(PackerTest, GivesWaterItsBanksAndWallsAnEdgeTowardsTrees) {
  // Shape 0 has the number 0, walls count from 100 and banks from 200, so each result tells both
  // its list and its shape.
  std::string walls = "0", banks = "0";
  for (int shape = 1; shape < 48; ++shape) {
    walls += "," + std::to_string(100 + shape);
    banks += "," + std::to_string(200 + shape);
  }
  Put("chips/wood.mapchip",
      R"({"mapChipNoDataList":[)" + walls + R"(],"bankChipNoDataList":[)" + banks + "]}");
  // Shape 37 has its edge on the right and 35 on the left. The first wall meets the tree on its
  // right and gets 137, the last meets water on its left and gets 135. The outer water cells get
  // 235 and 237, the middle one 0. The tree keeps its 43, and the rim of the map makes no edge.
  Put("maps/pond.map",
      "walls: wood\nlegend:\n  X: base 6, floortype 1\n  T: like X, base 1, back 43\n"
      "  ~: base 5, floortype 2\nmap:\nXT~~~X\n");
  ASSERT_THAT(Problems(), testing::IsEmpty());
  EXPECT_THAT(Show("map-content.pbx", "pond"),
              testing::HasSubstr(R"("mapchipBack":[[137,43,235,0,237,135]])"));
}

TEST_F(PackerTest, FindsEffectsAndPicturesThatAreNotThere) {
  Put("bundles/Slash.layout", "object Slash");
  Put("bundles/Icons/Icons.layout",
      "object Icons\n  Atlas\n    sprites:\n      - arm0001 1 1 8 8\n      - arm0002 1 9 8 8\n");
  Put("resources/Gates.layout", "object Gates\n  Atlas\n    sprites:\n      - gate 1 1 8 8\n");
  Put("tables/armament_template.txt", "columns: id | hit_effect\n1 | Slash\n2 | Slsh\n");
  // Gate passes although the sprite is called gate, so capitals do not count. A value that starts
  // with VORN: names a row of vorn_template instead of a picture.
  Put("tables/emerald_shop_item.txt", "columns: id | image\na | Gate\nb | gat\nc | VORN:9\n");
  EXPECT_THAT(
      Problems(),
      testing::UnorderedElementsAre(
          "tables/armament_template.txt:3: column hit_effect: there is no bundle Slsh; did you "
          "mean 'Slash'?",
          "tables/emerald_shop_item.txt:3: column image: there is no picture gat; did you mean "
          "'gate'?",
          "tables/emerald_shop_item.txt:4: column image: there is no vorn_template 9"));
}

TEST_F(PackerTest, CountsTheDungeonsOfAnArea) {
  // Dungeon 5 leads to 7, and 7 ends the chain with 0, which makes two. Dungeons 8 and 9 lead to
  // each other, so counting has to notice the circle rather than go on.
  Put("tables/dungeon_data.txt", "columns: id | next_dungeon_id\n5 | 7\n7 | 0\n8 | 9\n9 | 8\n");
  // Area 1 is right with 2 and area 2 wrong with 3. Area 3 starts in the circle. Area 4 has no
  // first dungeon, and its length of 0 is sound.
  Put("tables/area_data.txt",
      "columns: id | start_dungeon_id | max_dungeon\n1 | 5 | 2\n2 | 5 | 3\n3 | 8 | 2\n4 | 0 | 0\n");
  EXPECT_THAT(Problems(), testing::ElementsAre(
                              "tables/area_data.txt:3: column max_dungeon: the chain of this "
                              "area has 2 dungeons",
                              "tables/area_data.txt:4: the dungeons of this area lead back to 8"));
}

TEST_F(PackerTest, MakesBundlesOfFoldersAndSingleFiles) {
  Put("bundles/PlayerAtlas/PlayerAtlas.layout", "object PlayerAtlas");
  Put("bundles/PlayerAtlas/Player.png", "picture");
  Put("bundles/Roar.wav", "sound");
  ASSERT_THAT(Problems(), testing::IsEmpty());
  Cfs::marloxCfs packed(store, "", "");
  packed.LoadIndex(Packing::PackedIndex(store));
  const auto files = [&](const char* bundle) {
    std::string names;
    for (const engine::BundleFile& file : engine::UnpackBundle(packed.GetBytes(bundle))) {
      names += file.name + "=" + file.bytes + " ";
    }
    return names;
  };
  // A bundle is named in small letters after its folder, or after the file if it stands alone. The
  // files inside come in the order of their names.
  EXPECT_EQ(files("Android/playeratlas.ab"),
            "Player.png=picture PlayerAtlas.layout=object PlayerAtlas ");
  EXPECT_EQ(files("Android/roar.ab"), "Roar.wav=sound ");

  // The folder roar and the file Roar.wav now lead to the same small-lettered name, which is told
  // beside the unknown ending.
  Put("bundles/roar/Roar.mp3", "");
  EXPECT_THAT(Problems(), ElementsAre("bundles/roar/Roar.mp3: no kind of resource has this ending",
                                      "two sources make the file Android/roar.ab"));
}

TEST_F(PackerTest, WritesTheSameBytesAndClearsAwayOldOnes) {
  Put("tables/enemy.txt", "id: 1\n  name: Jelly\nid: 2\n  hit_point: 3\n");
  Put("scripts/enemy.lua", "Jelly = {}");
  ASSERT_THAT(Problems(), testing::IsEmpty());
  const auto first = Stored();
  // Without this the second run could pass merely by leaving the files of the first in place.
  Files::Delete(store);
  ASSERT_THAT(Problems(), testing::IsEmpty());
  EXPECT_EQ(Stored(), first);
  EXPECT_EQ(Show("content-enemy.pbx", "2"), "{\"id\":2,\"hit_point\":3}\n");

  Put("tables/enemy.txt", "id: 1\n");
  ASSERT_THAT(Problems(), testing::IsEmpty());
  // The table has new content, yet the count stays the same, so no file of the earlier packing was
  // left over.
  EXPECT_EQ(Stored().size(), first.size());
  EXPECT_EQ(Show("content-enemy.pbx"), "{\"id\":1}\n");
  EXPECT_THROW(Show("content-enemies.pb"), engine::Error);
}

// A file of another tool, which lies in no store.
TEST_F(PackerTest, ShowsAnyPackedFile) {
  PbxFileWriter writer;
  Master::Enemy enemy;
  enemy.HitPoint = 8;
  std::string record;
  enemy.WriteTo(record);
  // The first two added bytes make the tag 792, which is column 99 with a plain number. It must be
  // left out of the text without an error.
  writer.Add(7, record + "\x98\x06\x01");  // with a column that the schema lacks
  Files::Write(store / "theirs-enemy.pbx", writer.Result());
  // The row is found by the 7 given to Add. The record itself holds no id, and so the text shows
  // none.
  EXPECT_EQ(Show("theirs-enemy.pbx", "7"), "{\"hit_point\":8}\n");
  EXPECT_THROW(Show("theirs-enemy.pbx", "8"), engine::Error);
}

}  // namespace
