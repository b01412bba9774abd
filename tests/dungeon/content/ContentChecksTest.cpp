/*
 * Runs the checks of game content over small sources written as text and compares the problems
 * that they tell. Most tests go through ProblemsOf, which sets one table, room, layout or script
 * among a fixed stock of other sources, calls Packing::CheckContent and joins the problems into
 * one string; an empty string means that the content passes. Tests that the stock would disturb
 * build their sources by hand. Expected texts carry line numbers, so the line breaks in a case are
 * part of the test. The last test reads the game's own code and holds its words against the tables
 * of known words.
 */
#include <regex>

#include <gmock/gmock.h>

#include "dungeon/combat/PassiveEvents.h"
#include "dungeon/core/characters/ElementType.h"
#include "dungeon/enemy/DriverKeys.h"
#include "masterdata/formats/MasterTables.h"
#include "masterdata/tables/core/ColumnList.h"
#include "masterdata/tables/meta/ExchangeItem.h"
#include "tests/support/SourceFolder.h"
#include "tools/pack/checks/ContentChecks.h"

namespace {

// Puts the event on the third line of the room, which is why the cases expect "a.map:3". The event
// comes without its outer braces, as they are added here.
std::string RoomWith(const std::string& event) {
  return "legend:\n  A:\n    eventCommand: {" + event + "}\nmap:\nA\n";
}

// The rows, each with what its table needs, so that a case says only what it is about.
std::vector<Packing::SourceRow> Completed(const std::string& table,
                                          std::vector<Packing::SourceRow> rows) {
  // Each name must be a column of its table, because the result of Find is dereferenced below
  // without a test. When the checks begin to ask for another column, it belongs in this list, or
  // the cases of that table fail with an extra problem.
  const std::map<std::string, std::vector<const char*>> needed = {
      {"ability_template", {"kind"}},
      {"area_data", {"kind"}},
      {"armament_template", {"kind", "property"}},
      {"dungeon_data", {"start_stage_id"}},
      {"enemy", {"hit_point", "agility"}},
      {"stage_data", {"dungeon_id", "mapchip_name", "base_name"}},
      {"vorn_template", {"property"}},
  };
  const auto columns = needed.find(table);
  if (columns == needed.end()) return rows;
  for (const Packing::SourceRow& source : rows) {
    for (const char* name : columns->second) {
      const Master::Column& column = *source.row->Columns().Find(name);
      const char* text = column.name == "property" ? "FIRE" : "99";
      // What the case wrote itself stays, even a wrong value such as the property FIER, so the
      // fault still reaches the checks.
      if (!column.IsSet(*source.row)) column.SetText(*source.row, text);
    }
  }
  return rows;
}

// The problems of one source: "NAME.map", "NAME.lua", or else a table.
std::string ProblemsOf(const std::string& file, const std::string& text,
                       const std::string& otherRoom = "legend:\nmap:\n \n") {
  // Unless a case gives another one, otherRoom is a blank room. It goes in as other.map, and the
  // stock puts it into group 70, so a floor that draws from that group gets it.
  Packing::Sources sources;
  engine::TextProblems unread(file);
  sources.maps.push_back(
      {{"other.map", otherRoom}, Packing::ReadMap(otherRoom, "other", {}, unread)});
  if (file.ends_with(".lua")) {
    sources.scripts.push_back({file, text});
  } else if (file.ends_with(".layout")) {
    sources.layouts.push_back({file, text});
  } else if (file.ends_with(".map")) {
    sources.maps.push_back({{file, text}, Packing::ReadMap(text, "room", {}, unread)});
  } else {
    const MasterTable* table = MasterTable::Find(file);
    // Makes the rows of tables that MasterTable does not know. The return type is written out,
    // since make_shared alone would give a pointer to ExchangeItem, and the function would then
    // have another type than one that returns a Master::Row.
    const auto ofServer = []() -> std::shared_ptr<Master::Row> {
      return std::make_shared<Master::ExchangeItem>();
    };
    // The table of the case goes in before the stock. Where the stock has one of the same name, as
    // with enemy or townpage, the sources hold both.
    sources.tables.push_back(
        {file, file,
         Completed(file, Packing::ReadTable(text, table ? table->create : +ofServer, unread))});
  }
  // Opening enemy_sets seven times and writing the items under the last one puts enemy 2, the
  // BOSS, into the seventh list. Set 14 takes it as it stands, so he is sure to come. Set 15 adds
  // a total of 100, which makes his weight of 1 one case in 100. The test of floors without a way
  // out rests on this difference.
  std::string seventhList;
  for (int i = 0; i < 7; ++i) seventhList += "  enemy_sets:\n";
  seventhList += "    items: 2 | 1\n";
  // The stock that the cases refer to by number. Area 3 is there because the checks ask for a
  // NORMAL area, and area 1 makes dungeon 5 a solo duel. Dungeon 6 starts at stage 7, the floor
  // that the test of the way out writes. Enemy 1 drops a CARD and has a skill with a protect_type,
  // and enemy 2 is a BOSS. A change to a row here can change what cases far below expect.
  const std::pair<std::string, std::string> others[] = {
      {"goal_set_data",
       "id: 1\n  params: stairs:0\nid: 2\n  params: magicgate:2\n"
       "id: 3\n  params: stairs:1\n  params: stairs:1\n"},
      {"townpage",
       "id: 11\n  trap_sets:\n    items: PIT | 1\n"
       "id: 12\n  trap_sets:\n    items: PIT | 1\n    items: NET | 1\n"
       "id: 13\n  item_sets:\n    items: CARD,1 | 1\n"
       "id: 14\n" +
           seventhList + "id: 15\n" + seventhList + "    total: 100\n"},
      {"trap",
       "id: 1\n  trap_code: PIT\n  driver_name: pit\n"
       "id: 2\n  trap_code: NET\n  driver_name: special\n  driver_parameter: "
       R"({"scope":"self","special":{"type":"none"}})"
       "\n"},
      {"item", "id: 1\n  item_code: CARD\n  fitting_type: vorn\n"},
      {"room_data", "columns: group_id | tmx_file_name\n70 | other\n"},
      {"area_data",
       "id: 1\n  kind: SOLODUEL\n  start_dungeon_id: 5\n"
       "id: 2\n  kind: EVENT\n  start_dungeon_id: 6\n"
       "id: 3\n  kind: NORMAL\n"},
      {"dungeon_data", "id: 5\nid: 6\n  start_stage_id: 7\n  max_stage: 1\n"},
      {"enemy",
       "id: 1\n  hit_point: 1\n  agility: 1\n  drop_item255: CARD,255\n  skill_attack_command: "
       R"({"scope":"room","protect_type":"DREAM","special":{"type":"sleep"}})"
       "\nid: 2\n  hit_point: 1\n  agility: 1\n  driver_param: BOSS\n"}};
  for (const auto& [name, rows] : others) {
    sources.tables.push_back(
        {name, name,
         Completed(name, Packing::ReadTable(rows, MasterTable::Find(name)->create, unread))});
  }
  // Faults of reading are thrown before the checks run, so a case with broken syntax ends in an
  // exception and gives no text to compare.
  unread.ThrowIfAny();
  // These short lists decide what exists, and the misspelt names in the cases lie close to them:
  // 'gat' is answered with 'gate' and 'openin' with 'opening'. A new name that lies nearer to a
  // misspelling could change the suggestion.
  sources.bundles = {"54_EffectLight"};
  sources.sprites = {"gate", "scope_floor", "chip1"};
  sources.movies = {"opening"};
  // Lua tells capitals apart, so own and Own are two functions. The cases use the first as the
  // type of a skill's special and the second in a passive skill.
  sources.scripts.push_back(
      {"own.lua", "function Specials.own() end\nfunction Specials.Own() end\nJelly = {}"});
  sources.texts.push_back(
      {"files/pqPatchMapEventMsg.txt", R"({"主は倒れた。": {"en": "It fell."}})"});
  std::vector<std::string> problems;
  Packing::CheckContent(sources, problems);
  std::string all;
  // Line breaks stand between problems and not behind the last, so a single problem equals its
  // plain text. A second, unexpected one fails the case as well.
  for (const std::string& problem : problems) all += (all.empty() ? "" : "\n") + problem;
  return all;
}

TEST(ContentChecks, TheWordsOfASkillAreThoseThatTheGameReads) {
  // Each pair holds the members of a skill without the outer braces, and the problem, which is
  // empty where the skill passes. Capitals do not matter for these types and elements: 'Fire' and
  // 'water' pass. A special that comes from a script, like 'own', may carry a key such as 'any'
  // that the built-in ones would not know. A max_hp_rate of 150 is within its range, but a turn
  // ends at 255. The scope 'straight' needs a range, while 'around' passes with "0" and a center.
  const std::pair<std::string, std::string> cases[] = {
      {R"("scope":"room","special":{"type":"Fire","pow":3,"element":"water"})", ""},
      {R"("scope":"room","special":[{"type":"own","any":1},{"type":"confuse","effect":"strong"}])",
       ""},
      {R"("scope":"around","range":"0","center":"true","special":{"type":"fire"})", ""},
      {R"("scope":"room","special":{"pow":3})", "the key 'type' is missing"},
      {R"("scope":"room","special":{"type":"fier"})",
       "there is no effect 'fier'; did you mean 'fire'?"},
      {R"("scope":"room","special":{"type":"fire","power":3})",
       "there is no key 'power'; did you mean 'pow'?"},
      {R"("scope":"stright","special":{"type":"fire"})",
       "there is no scope 'stright'; did you mean 'STRAIGHT'?"},
      {R"("scope":"room","special":{"type":"fire","element":"WOOD"})",
       "there is no element 'WOOD'; there are 'NONE', 'FIRE', 'WATER', 'TREE', 'LIGHT', 'DARK'"},
      {R"("scope":"room","special":{"type":"fire","effect":"54_EffectLihgt"})",
       "there is no effect to show '54_EffectLihgt'; did you mean '54_EffectLight'?"},
      {R"("scope":"room","special":{"type":"blowback"})", "the key 'len' is missing"},
      {R"("scope":"room","special":{"type":"bind","turn":300})",
       "'turn' is a number from 0 to 255, not 300"},
      {R"("scope":"self","special":{"type":"maxhpup","max_hp_rate":150})", ""},
      {R"("scope":"self","special":{"type":"resurrection","max_hp_rate":-5})",
       "'max_hp_rate' is a number from 0 to 1000000, not -5"},
      {R"("scope":"room","special":{"type":"lua","lua_type":"ow"})", "no script has Specials.ow"},
      {R"("scope":"room","special":{"type":"none"},"effect":[{"type":"trow"}])",
       "there is no type of effect 'trow'; did you mean 'throw'?"},
      {R"("scope":"room","special":{"type":"none"},"next":{"special":{"type":"none"}})",
       "the key 'scope' is missing"},
      {R"("scope":"straight","special":{"type":"none"})",
       "the scope 'straight' reaches nothing without a 'range'"},
      {R"("scope":"self","scope_image":"scope_flor","special":{"type":"none"})",
       "there is no picture 'scope_flor'; did you mean 'scope_floor'?"},
      {R"("scope":"room","special":{"type":"BreakDownWall"},"next":{"scope":"room","special":{"type":"none"}})",
       "digging ends a skill: its 'next' never happens"},
  };
  for (const auto& [skill, problem] : cases) {
    EXPECT_EQ(ProblemsOf("action_skill", "id: 1\n  param: {" + skill + "}\n"),
              problem.empty() ? "" : "action_skill:2: column param: " + problem);
  }
}

TEST(ContentChecks, RevengeAnswersWhatSpecialsAskBy) {
  const auto problemsOf = [](const std::string& kind) {
    return ProblemsOf("passive_skill",
                      "id: 1\n  param: {\"on_revenge\":{\"scope\":\"self\",\"revenge_type\":[\"" +
                          kind + "\"],\"special\":{\"type\":\"none\"}}}\n");
  };
  EXPECT_EQ(problemsOf("SLEEPMAGIC"), "");
  EXPECT_EQ(problemsOf("DREAM"), "");  // the "protect_type" of somebody's skill
  // The stock has a skill of the type sleep, but that one asks by DREAM, and the name of the type
  // alone is nothing to answer. A part of the message is compared, which leaves the rest of its
  // wording open.
  EXPECT_THAT(problemsOf("SLEEP"), testing::HasSubstr("there is no magic to answer 'SLEEP'"));
}

TEST(ContentChecks, TheFairyUnderstandsEveryTagOfHerLines) {
  // In the first line the choice 'a' is good because the same text has the label 'a', and
  // '[B84608]', '[-]' and '[Lv: 3]' are not taken for unknown commands. The definition of a macro
  // is checked too: '[Hi:MACRO:C1:OM]' makes Hi from C1 and OM, and OM is refused.
  const std::pair<std::string, std::string> cases[] = {
      {"[LABEL:a][PTN:2][B84608]Note[-]: [Lv: 3][SELECT:TYPE:1][SELECT:a,Again][END:]", ""},
      {"[PNT:2]Hello", "the fairy knows no command 'PNT'"},
      {"[Hi:MACRO:C1:OM][MACRO:Hi]", "the fairy knows no command 'OM'"},
      {"[MACRO:Ho]", "no text defines the macro 'Ho'"},
      {"[SELECT:TYPE:1][SELECT:b,Yes]", "no text has the label 'b'"},
      {"[SELECT:b,Time: now]", "the text of a choice cannot have a colon"},
      {"[MOVIE:openin]", "there is no movie 'openin'; did you mean 'opening'?"},
      {"[WAIT:long]", "WAIT needs seconds, not 'long'"},
      {"[C2:ASSET:54_EffectLigt]",
       "there is no bundle '54_EffectLigt'; did you mean '54_EffectLight'?"},
  };
  for (const auto& [line, problem] : cases) {
    EXPECT_EQ(ProblemsOf("string_data", "id: A\n  text_en: " + line + "\n  text: A\n"),
              problem.empty() ? "" : "string_data:2: column text_en: " + problem);
  }
}

TEST(ContentChecks, EachFaultHasItsPlace) {
  const struct {
    std::string file, text, problem;
  } cases[] = {
      {"passive_skill", "id: 1\n  param: {\"on_flor\":{}}",
       "2: column param: there is no event 'on_flor'; did you mean 'on_floor'?"},
      {"item", "id: 1\n  param: {\"action\":{\"throw\":{\"command\":\"lots\"}}}",
       "2: column param: there is no command 'lots'; did you mean 'lost'?"},
      {"stage_data", "id: 1\n  driver_param: {\"roomcount\":3}",
       "2: column driver_param: there is no key 'roomcount'; did you mean 'roomCount'?"},
      {"stage_data", "id: 1\n  driver_param: {\"bossRoomGroupId\":\" 9\"}",
       "2: column driver_param: there is no group of rooms '9'; there are '70'"},
      {"stage_data", "id: 1\n  driver_name: MapTypeC:DISABLE_TELEPORT",
       "2: column driver_name: this generator needs the key 'roomCount' in driver_param"},
      {"stage_data", "id: 1\n  goal_set_id: 1",
       "1: column next_stage_param: the exit 'stairs:0' of the goal set leads nowhere"},
      {"stage_data", "id: 1\n  goal_set_id: 2\n  next_stage_param: 100,2,100",
       "3: column next_stage_param: the exit 'magicgate:2' of the goal set leads nowhere"},
      {"stage_data", "id: 1\n  driver_name: MapTypeC\n  driver_param: {\"roomCount\":\"4~5\"}",
       "3: column driver_param: 'roomCount' is a number from 1 to 15 or two, as in 4-6, not '4~5'"},
      {"stage_data",
       "id: 1\n  driver_name: MapTypeC\n  fixed_room_group_id: (2)\n"
       "  driver_param: {\"roomCount\":\"4\"}",
       "1: column random_room_group_id: without it there are rooms for 1 of the 4 on this floor"},
      {"stage_data", "id: 1\n  dungeon_id: 5",
       "1: column id: solo_duel has no opponents for this floor of a tower"},
      {"home_level", "level: 1\n  cost_max: 0",
       "1: column stamina_max: this level has no stamina; if that is meant, write 0"},
      {"stage_data", "id: 1\n  driver_param: garden",
       "1: column driver_name: a drawn map needs the generator MapTypeA or "
       "MapTypeA:BY_LOT, not ''"},
      {"stage_data", "id: 1\n  driver_name: MapTypeA BY_LOT\n  driver_param: other",
       "2: column driver_name: a drawn map needs the generator MapTypeA or "
       "MapTypeA:BY_LOT, not 'MapTypeA BY_LOT'"},
      {"townpage", "id: 1\n  enemy_sets:\n    items: 1 | 10\n    items: 1:1.5",
       "4: column id: it never comes without a weight, as in 1:1.5 | 10"},
      {"townpage",
       "defaults:\n  enemy_sets:\n    items: 1 | 5\nid: 1\nid: 2\n  enemy_sets:\n    items: 1 |",
       "7: column id: it never comes without a weight, as in 1 | 10"},
      {"action_skill", "id: 1", "1: column param: without it the skill does nothing"},
      {"action_skill",
       "id: 1\n  param: {\"scope\":\"self\",\"special\":{\"type\":\"heal\"}}\n  burst_desc: More",
       "1: column burst_param: without it the skill does nothing while its vorn is bursted"},
      // Told of the floor, and not of the defaults.
      {"stage_data", "defaults:\n  driver_name: MapTypeA\nid: 1",
       "3: column driver_param: this generator needs a map: its name, or the key 'stageParam'"},
      {"goal_set_data", "id: 3\n  params: stairs:1\n  params: stair:1",
       "2: column params: 'stair:1' is no way out; write stairs:1, STAIRS:1, magicgate:1, "
       "item:CODE,1 or goal"},
      {"goal_set_data", "id: 3\n  params: item:K01",
       "2: column params: Expected names with their weights, not \"K01\""},
      {"enemy", "id: 1\n  drop_gold: 3~9",
       "2: column drop_gold: Expected a whole number, not \"3~9\""},
      {"enemy", "id: 1\n  skill_attack_command: STEALITM",
       "2: column skill_attack_command: there is no effect 'STEALITM'; did you mean 'STEALITEM'?"},
      {"enemy", "id: 1\n  skill_attack_command: HPDRAIN,3,SLEEP",
       "2: column skill_attack_command: behind SLEEP stands a number, as in SLEEP,3"},
      {"trap",
       "id: 1\n  driver_parameter: {\"scope\":\"self\",\"special\":{\"type\":\"none\"},"
       "\"trap_sprite\":\"gat\"}",
       "2: column driver_parameter: there is no picture 'gat'; did you mean 'gate'?"},
      {"trap", "id: 1\n  driver_name: rust\n  driver_parameter: 10-20",
       "3: column driver_parameter: this kind of trap needs two numbers, as in 10,20, not '10-20'"},
      {"ability_template", "id: 1\n  json: {\"scope\":\"self\",\"special\":{\"type\":\"heel\"}}",
       "2: column json: there is no effect 'heel'; did you mean 'heal'?"},
      {"passive_skill", "id: 1\n  type: STATS\n  param: HP",
       "3: column param: 'HP' does nothing with the type 'STATS'; did you mean 'STATUS'?"},
      {"passive_skill", "id: 1\n  type: STATUS\n  param: ATACK",
       "3: column param: there is no word 'ATACK'; did you mean 'ATTACK'?"},
      {"pvp_soul", "id: 1\n  param: HP_UP:5,ATACK_UP:12",
       "2: column param: there is no driver parameter 'ATACK_UP'; did you mean 'ATTACK_UP'?"},
      {"exchange_item", "id: 1\n  action: {\"card_list\":[]}",
       "2: column action: there is no key 'card_list'; did you mean 'cards_list'?"},
      {"enemy", "id: 1\n  driver_param: PROTECT_FIRE:50,BOS",
       "2: column driver_param: there is no driver parameter 'BOS'; did you mean 'BOSS'?"},
      {"enemy", "id: 1\n  property: FIER",
       "2: column property: there is no element 'FIER'; did you mean 'FIRE'?"},
      {"enemy", "id: 1\n  hit_point: 1\n  name: ねずみ",
       "3: column name: the English text name_en is missing"},
      {"item", "id: 1\n  desc_en: Tea",
       "2: column desc_en: the Japanese text description is missing"},
      {"string_data", "id: Tips:TIPS0001\n  text: Tea",
       "2: column text: a tip is written as title:message"},
      {"trap", "id: 300", "1: column id: a number from 0 to 255 is needed, not 300"},
      {"vorn_template", "id: 1\n  rarity: 9",
       "2: column rarity: a number from 0 to 6 is needed, not 9"},
      {"vorn_template", "id: 1\n  base_hp: 9\n  max_hp: 8",
       "3: column max_hp: it is below base_hp, which is 9"},
      {"vorn_template", "id: 1\n  open_at: 2024-13-01",
       "2: column open_at: '2024-13-01' is no date"},
      {"login_sheet", "id: a\n  disabled_at: soon", "2: column disabled_at: 'soon' is no date"},
      {"dungeon_data", "id: 1\n  max_gold: -1",
       "2: column max_gold: a number from 0 to 2147483647 is needed, not -1"},
      {"emerald_shop_item", "id: egg\n  action: {\"gold\":1}",
       "1: column price: a number from 1 to 1000000 is needed, not 0"},
      {"emerald_shop_item", "id: egg\n  price: 1",
       "1: column action: without it players pay for nothing"},
      {"emerald_shop_item", "id: egg\n  price: 1\n  action: {\"card_list\":[{\"card_id\":1}]}",
       "3: column action: there is no key 'card_list'; did you mean 'cards_list'?"},
      {"emerald_shop_item", "id: egg\n  price: 1\n  action: {\"cards_list\":[{\"cardid\":1}]}",
       "3: column action: there is no key 'cardid'; did you mean 'card_id'?"},
      {"string_data", "id: A\n  text: {0}の矢\n  text_en: {1} arrows",
       "3: column text_en: text has no {1}"},
      {"enemy", "columns: id | race_type\n1 | BEAST\n2 | BEAST\n3 | BEASTS",
       "4: column race_type: there is no word 'BEASTS'; did you mean 'BEAST'?"},
      {"item", "columns: id | fitting_type\n1 | posion\n2 | pebble\n3 | scroll",
       "4: column fitting_type: there is no word 'scroll'; did you mean 'scrool'?"},
      {"enemy", "id: 1\n  driver_param: TYPE:Jely",
       "2: column driver_param: no script has the table 'Jely'"},
      {"a.layout", "object A\n  text: @Tutorial:L1", "2: there is no text 'Tutorial:L1'"},
      {"item", "id: 1\n  item_code: A\nid: 2\n  item_code: a",
       "4: column item_code: a is there already"},
      {"user_stat_template", "id: 1\n  name: runs\nid: 2\n  name: runs",
       "4: column name: runs is there already"},
      {"login_sheet", "columns: id\nNewYear\nnewyear\nnew_year",
       "4: column id: the server cannot tell new_year from NewYear"},
      {"dungeon_data", "id: 1\n  mission: {\"type\":\"cots\",\"action\":{}}",
       "2: column mission: there is no type 'cots'; did you mean 'cost'?"},
      {"dungeon_data",
       "id: 1\n  mission: {\"type\":\"cost\",\"action\":{\"armaments\":[],\"arms\":[]}}",
       "2: column mission: there is no key 'arms'; did you mean 'cards'?"},
      {"login_bonus", "id: 1", "1: column sheet_id: this bonus is on no sheet"},
      {"area_data", "id: 1\n  kind: normal",
       "2: column kind: there is no kind of area 'normal'; did you mean 'NORMAL'?"},
      {"area_data", "id: 1\n  kind: NORMALL",
       "2: column kind: there is no kind of area 'NORMALL'; did you mean 'NORMAL'?"},
      {"area_data", "id: 1\n  kind: EVNT_HELL",
       "2: column kind: there is no kind of area 'EVNT'; did you mean 'EVENT'?"},
      {"area_data", "id: 1\n  unlock_stack_item_id: 2",
       "1: column unlock_time: for how many minutes does it open?"},
      {"quest_template", "id: 1\n  kind: daily\n  cond_stat: duel_win",
       "3: column cond_stat: a daily quest needs daily_duel_win"},
      {"a.map", "legend:\n  ^: attribute 17\ndoors: north east\nmap:\n^",
       "3: no door is drawn in the east"},
      {"a.map", "legend:\n  ^: attribute 17\n  X: floortype 1\ndoors: north\nmap:\n^\nX",
       "4: a wall stands behind the door in the north"},
      {"a.map", "legend:\n  1: enemyType 17\nmap:\n1",
       "2: there is no enemy '7'; there are '1', '2'"},
      {"a.map", "legend:\n  0: base 1\n  1: like 0, back 999\nmap:\n1", "3: there is no chip 999"},
      {"a.lua",
       "--[[ ScriptMachine.Require('onw.lua')\n]] ScriptMachine.Require(\"own.lua\") "
       "ScriptMachine.Require('onw.lua')",
       "2: there is no script 'onw.lua'; did you mean 'own.lua'?"},
      {"a.lua", "error('never run')\nx = = 1", "2: unexpected symbol near '='"},
  };
  // Two cases need some counting. With a roomCount of 4 the list '(2)' fixes one room, and no
  // group is given for the other three, hence "1 of the 4". In a room, enemyType 17 asks for enemy
  // 7 itself, and the stock has just 1 and 2.
  for (const auto& [file, text, problem] : cases) {
    // The whole string is compared, so a case must have one fault and no more. If a new check adds
    // a second problem, the row of the case or the list in Completed needs another value.
    EXPECT_EQ(ProblemsOf(file, text + "\n"), file + ":" + problem);
  }
  // A boss needs a room, too.
  EXPECT_THAT(ProblemsOf("stage_data",
                         "id: 1\n  driver_name: MapTypeC\n"
                         "  driver_param: {\"roomCount\":\"9-15\",\"bossRoomGroupId\":\"2\"}\n"),
              testing::HasSubstr("'roomCount' is a number from 1 to 14 or two"));
}

TEST(ContentChecks, WhatTheGameRunsPasses) {
  // Content at the edge of what passes. An English text may use {0} where the Japanese one has
  // just {1}. Tips:OPENED needs no title, unlike Tips:TIPS0001 above. EVENTS and SOLODUEL2 are
  // kinds of area, though NORMALL is none. In the last case the comment opened by '--[=[' ends at
  // ']=]' and not at the ']]' on its first line, so the Require in it is no code, and 'old.lua'
  // need not exist.
  const std::pair<std::string, std::string> cases[] = {
      {"dungeon_data",
       "id: 1\n  mission: {\"type\":\"cost\",\"no_items\":true,\"continue\":true,"
       "\"use_items\":true,\"action\":{}}"},
      {"string_data", "id: A\n  text: {1}が倒した。\n  text_en: {0} was felled by {1}."},
      {"string_data", "id: Tips:OPENED\n  text: Tea"},
      {"passive_skill", "id: 1\n  param: {\"on_heal\":{\"type\":\"Own\"}}"},
      {"passive_skill",
       "columns: id | type | param\n1 | PROTECT | STEALITEM,POISON:5\n2 | BOW | BOW:5"},
      {"enemy",
       "columns: id | skill_attack_command\n1 | SLEEP,3,HPDRAIN,10\n2 | DRAGONBLESS,40\n3 | "
       "ARCHER"},
      {"enemy", "id: 1\n  driver_param: BOSS2"},
      {"area_data",
       "columns: id | kind\n1 | NORMAL\n2 | EVENTS\n3 | PVP_DEBUG\n4 | PVE\n5 | SOLODUEL2"},
      {"goal_set_data", "id: 3\n  params: Stairs:-1\n  params: item:K01,1,K02,2"},
      {"a.lua", "--[=[ a[b[1]]\nScriptMachine.Require('old.lua') ]=]"},
  };
  for (const auto& [file, text] : cases) EXPECT_EQ(ProblemsOf(file, text + "\n"), "");
  // Capitals count in a passive effect, so 'Value' is refused. 'Own' passes above because a script
  // has a function with just that name.
  EXPECT_THAT(ProblemsOf("passive_skill", "id: 1\n  param: {\"on_heal\":{\"type\":\"Value\"}}\n"),
              testing::HasSubstr("there is no effect 'Value'; did you mean 'value'?"));
}

// Builds its sources by hand, since the NORMAL area in the stock of ProblemsOf would hide the
// problem.
TEST(ContentChecks, AGameNeedsAStory) {
  engine::TextProblems unread("");
  Packing::Sources sources;
  sources.tables.push_back({"area_data", "area_data",
                            Packing::ReadTable("columns: id | kind\n1 | EVENT\n2 | STORY",
                                               MasterTable::Find("area_data")->create, unread)});
  std::vector<std::string> problems;
  Packing::CheckContent(sources, problems);
  EXPECT_THAT(problems,
              testing::ElementsAre(
                  "area_data:2: column kind: no area has the kind NORMAL: the game needs a story"));
}

TEST(ContentChecks, TheEventsOfRoomsSayWhatTheGameReads) {
  // Many values of an event are texts with a grammar of their own. In JSON within a value '@'
  // stands for a quotation mark, so '{@scope@:@self@' is read as '{"scope":"self"', which the
  // problem about broken JSON shows. Spaces count in some places: 'a== 1' is a comparison and 'a
  // == 1' is not, but ' a = 2*3,b=a+1' sets two values. A bgmDelay may go up to 60, so 500 is
  // refused.
  const std::pair<std::string, std::string> cases[] = {
      {R"("type":"trigger","triggerType":"clearance","execute":"true,prize")", ""},
      {R"("type":"action","id":"E53","copy":"a==1,prize:sound=,0,1","isVariable":true)", ""},
      {R"("type":"action","enchantParam":"{@target@:@enemy@,@enemyId@:7,@scope@:@cross@,)"
       R"(@special@:{@type@:@heal@}}")",
       ""},
      {R"("type":"action","damagefloor":"{\"json\":\"{@scope@:@self@,)"
       R"(@special@:{@type@:@heel@}}\",\"pos\":\"0,1\"}")",
       "there is no effect 'heel'; did you mean 'heal'?"},
      {R"("type":"action","damagefloor":"{\"pos\":\"0,1\"}","message":"Ambush!")", ""},
      {R"("type":"action","directteleport":" a==1,0,1,true, to:Start ")", ""},
      {R"("type":"trigger","triggerType":"clearance","roomEnemy":"DriverParam:FLY:TRUE")", ""},
      {R"("type":"action","directteleport":"ture,0,1")",
       "'condition' is true, false or a comparison as in 'a==1', not \"ture\""},
      {R"("type":"action","directteleport":"true,0")",
       "'directteleport': Expected a condition and a place"},
      {R"("type":"action","execute":"true,prize,true,prize")",
       "'execute': only its first 2 items are read"},
      {R"("type":"action","oneshot":false)", "'oneshot' is a text in quotes, not false"},
      {R"("type":"action","execute":"true,prise")",
       "there is no type of event 'prise'; did you mean 'prize'?"},
      {R"("type":"action","animation":"1,0,2")",
       "'animation': Expected groups of 2, not \"1,0,2\""},
      {R"("type":"action","floortype":"1,0,flor")",
       "there is no kind 'flor'; did you mean 'floor'?"},
      {R"("type":"action","driverParam":"{@scope@:@room@,@add@:@FLY,AWAK@}")",
       "there is no driver parameter 'AWAK'; did you mean 'AWAKE'?"},
      {R"("type":"action","enchantParam":"{@scope@:@self@")",
       "'enchantParam': broken JSON after '{\"scope\":\"self\"'"},
      {R"("type":"action","movie":"openin")",
       "there is no movie 'openin'; did you mean 'opening'?"},
      {R"("type":"message","sound":"bell")",
       "an event of the type 'message' does not read 'sound'"},
      {R"("type":"trigger","triggerType":"dead","targetEnemyId":"boss")",
       "'targetEnemyId': Expected a whole number, not \"boss\""},
      {R"("type":"message","message":"主は倒れた。","messageDelay":"0.5")", ""},
      {R"("type":"triger","triggerType":"dead")",
       "there is no type of event 'triger'; did you mean 'trigger'?"},
      {R"("type":"trigger","triggerType":"ded")",
       "there is no triggerType 'ded'; did you mean 'dead'?"},
      {R"("type":"trigger","triggerType":"Dead","targetEnemyId":"0")",
       "there is no triggerType 'Dead'; did you mean 'dead'?"},
      {R"("type":"action","driverParam":"{@target@:@Enemy@,@enemyId@:7}")",
       "there is no target 'Enemy'; did you mean 'enemy'?"},
      {R"("type":"action","bgm":"Default")", "there is no sound 'Default'"},
      {R"("type":"trigger","triggerType":"")",
       "there is no triggerType ''; there are 'dead', 'clearance'"},
      {R"("type":"trigger","triggerType":"dead")", "'targetEnemyId' names nobody"},
      {R"("type":"action","isVariable":"a == 1")",
       "'isVariable' is true, false or a comparison as in 'a==1', not \"a == 1\""},
      {R"("type":"action","isVariable":"a== 1","setvalue":" a = 2*3,b=a+1","bgmDelay":"60")", ""},
      {R"("type":"action","setvalue":"a+=1")",
       "'setting' is a name and its value, as in 'a=1', not \"a+=1\""},
      {R"("type":"action","bgmDelay":"500")",
       "'bgmDelay' is a time in seconds, up to 60, not \"500\""},
      {R"("type":"action","clear":"true,0,1","clear":"true,0,2")", "there are two keys 'clear'"},
      {R"("type":"action","driverParam":"{@scope@:@room@,@add@:@FLY@,@add@:@AWAKE@}")",
       "there are two keys 'add'"},
      {R"("type":"action","creatGoal":"typeC")",
       "there is no key 'creatGoal'; did you mean 'createGoal'?"},
      {R"("type":"action","enchantParam":"{@target@:@both@,@scope@:@self@,@special@:{@type@:@heel@}}")",
       "there is no effect 'heel'; did you mean 'heal'?"},
      {R"("type":"message","message":"道がひらける。")",
       "files/pqPatchMapEventMsg.txt has no English for '道がひらける。'"},
  };
  for (const auto& [event, problem] : cases) {
    // The second room has an event of the type 'prize', so that a case may execute 'prize' without
    // a problem about an unknown type.
    EXPECT_EQ(
        ProblemsOf("a.map", RoomWith(event), RoomWith(R"("type":"prize","execute":"true,prize")")),
        problem.empty() ? "" : "a.map:3: " + problem);
  }
  // A room may call what lies in another.
  EXPECT_EQ(ProblemsOf("a.map", RoomWith(R"("type":"bell")"),
                       RoomWith(R"("type":"action","execute":"true,bell")")),
            "");
  // The blank room calls nothing, so here no execute explains the type 'bell', and it counts as a
  // misspelling.
  EXPECT_THAT(ProblemsOf("a.map", RoomWith(R"("type":"bell")")),
              testing::HasSubstr("there is no type of event 'bell'"));
}

// Whatever neighbours a place gets.
TEST(ContentChecks, TheRoomsOfAFloorGoTogether) {
  const std::string few =
      "3: column random_room_group_id: these rooms lack the doors to go together; one with doors "
      "on all four sides fits everywhere";
  // The doors are those of the one room in group 70. With doors on four sides it serves for 15
  // rooms. With three sides '1-5' is refused, although a floor of 1 would do, because a larger
  // count may be drawn. Two fixed rooms with north and south fit one above the other. A room
  // without doors does for a floor of one room, but not for two, nor as the room of a boss.
  const struct {
    std::string doors, groups, params, problem;
  } cases[] = {
      {"north south east west", "random_room_group_id: 70", R"("roomCount":"15")", ""},
      {"north south east", "random_room_group_id: 70", R"("roomCount":"1-5")", few},
      {"north south", "fixed_room_group_id: 70:70", R"("roomCount":"2")", ""},
      {"", "random_room_group_id: 70", R"("roomCount":"1")", ""},
      {"", "random_room_group_id: 70", R"("roomCount":"2")", few},
      {"", "random_room_group_id: 70", R"("roomCount":"1","bossRoomGroupId":"70")",
       "4: column driver_param: the boss's room other has no door"},
  };
  for (const auto& [doors, groups, params, problem] : cases) {
    EXPECT_EQ(ProblemsOf("stage_data",
                         "id: 1\n  driver_name: MapTypeC\n  " + groups + "\n  driver_param: {" +
                             params + "}",
                         "doors: " + doors + "\nlegend:\n  D: base 1, attribute 240\nmap:\nD\n"),
              problem.empty() ? "" : "stage_data:" + problem)
        << doors << " " << groups << " " << params;
  }
}

TEST(ContentChecks, NobodyIsTrappedOnAFloor) {
  // The columns are added to the floor, the cell is what its room has, and lacking is the column
  // that the problem names, empty where the floor passes. The cell 'startgoal 32' needs a
  // goal_count: if it is not written, goal_count is named, and if it is 0, the id. A pit is a way
  // out, so set 11 passes. A goal_set_id of 0 says that no way out is meant. A cell that runs a
  // script is accepted as well.
  const struct {
    std::string columns, cell, lacking;
  } cases[] = {
      {"goal_set_id: 3", "startgoal 16", ""},
      {"goal_set_id: 3\n  goal_count: 1", "startgoal 32", ""},
      {"goal_set_id: 3", "startgoal 32", "goal_count"},
      {"goal_set_id: 3\n  goal_count: 0", "startgoal 32", "id"},
      {"goal_count: 1", "startgoal 16", "goal_set_id"},
      {"goal_set_id: 0", "startgoal 16", ""},
      {"trap_set_id: 11", "trapType 1", ""},
      {"trap_set_id: 12", "trapType 1", "goal_set_id"},  // there may be only nets
      {"item_set_id: 13", "itemType 1", ""},
      {"enemy_set_id: 13", "enemyType 11", ""},  // who leaves a card
      {"mask_type: 1", "\n    eventCommand: {\"type\":\"action\",\"lua\":\"Open()\"}", ""},
  };
  for (const auto& [columns, cell, lacking] : cases) {
    const std::string stage =
        "id: 7\n  dungeon_id: 6\n  random_room_group_id: 70\n  next_stage_param: 1,8,1\n  ";
    EXPECT_EQ(
        ProblemsOf("stage_data", stage + columns + "\n", "legend:\n  x: " + cell + "\nmap:\nx\n"),
        lacking.empty() ? ""
                        : "stage_data:1: column " + lacking +
                              ": this floor has no way out; if that is meant, write "
                              "goal_set_id: 0")
        << columns << " " << cell;
  }
  // Behind a boss who may stay away.
  const auto behindBoss = [](const std::string& enemySet) {
    // Here the trigger makes the way out when target 0, the boss, is dead. The cell with enemyType
    // 7 draws from the seventh list of the set, so the set decides whether he comes at all.
    return ProblemsOf("stage_data",
                      "id: 7\n  dungeon_id: 6\n  random_room_group_id: 70\n"
                      "  next_stage_param: 1,8,1\n  goal_set_id: 3\n  enemy_set_id: " +
                          enemySet + "\n",
                      "legend:\n  x: enemyType 7\n    eventCommand: "
                      R"({"type":"trigger","triggerType":"dead","targetEnemyId":"0",)"
                      "\"createGoal\":\"typeA\"}\nmap:\nx\n");
  };
  EXPECT_EQ(behindBoss("14"), "");
  EXPECT_EQ(behindBoss("15"),
            "stage_data:6: column enemy_set_id: the way out waits for the death of a boss, whom "
            "a place of the seventh list of set 15 brings only in 1 of 100 cases");
}

// Floors from 1 on, with a boss's room that opens when he falls.
TEST(ContentChecks, EveryDungeonCanBePlayedToItsEnd) {
  // Makes a dungeon of two floors and returns its problems as a list. The enemies fill the set of
  // the second floor, traps is the trap set of both, next is where the first floor leads, and
  // floors becomes max_stage. In the room, trapPlace says which trap lies there and awaited whose
  // death opens the way. ProblemsOf would not do, since the dungeons, sets and enemies of its
  // stock would be checked along with these.
  const auto problemsWith = [](std::string enemies, std::string traps, std::string next,
                               std::string floors, std::string trapPlace = "1",
                               std::string awaited = "0") {
    const std::pair<std::string, std::string> tables[] = {
        {"dungeon_data", "id: 1\n  max_stage: " + floors + "\n  start_stage_id: 1\n"},
        {"stage_data", "id: 1\n  enemy_set_id: 6\n  trap_set_id: " + traps +
                           "\n  random_room_group_id: 9\n  next_stage_param: 1," + next +
                           ",1\nid: 2\n  enemy_set_id: 7\n  trap_set_id: " + traps +
                           "\n  driver_param: {\"bossRoomGroupId\":\"9\"}\n"},
        {"townpage",
         "id: 6\n  enemy_sets:\n    items: 5001 | 1\nid: 7\n  enemy_sets:\n    items: " + enemies +
             " | 1\nid: 3\n  trap_sets:\n    items: PIT | 1\nid: 4\n"},
        {"enemy",
         "defaults:\n  hit_point: 1\n  agility: 1\nid: 5001\n  driver_param: BOSS\nid: 8\n"},
        {"trap", "id: 1\n  trap_code: PIT\n  driver_name: pit\n"},
        {"room_data", "group_id: 9\n  tmx_file_name: den\n"},
    };
    Packing::Sources sources;
    engine::TextProblems unread("");
    for (const auto& [name, text] : tables) {
      sources.tables.push_back(
          {name, name,
           Completed(name, Packing::ReadTable(text, MasterTable::Find(name)->create, unread))});
    }
    // Both floors use this room: the first draws it from group 9, and the second has it as the
    // boss's room.
    const std::string den = "legend:\n  g: enemyType 1\n  t: trapType " + trapPlace +
                            "\n  C:\n    eventCommand: "
                            R"({"type":"trigger","triggerType":"dead","targetEnemyId":")" +
                            awaited +
                            R"(","createGoal":"typeC"})"
                            "\nmap:\ngtC\n";
    sources.maps.push_back({{"den.map", den}, Packing::ReadMap(den, "den", {}, unread)});
    unread.ThrowIfAny();
    std::vector<std::string> problems;
    Packing::CheckContent(sources, problems);
    return problems;
  };
  using testing::ElementsAre;
  // The case without problems, from which the others depart: 5001 is a BOSS, set 4 has no traps,
  // and floor 1 leads to floor 2, the last of 2.
  EXPECT_THAT(problemsWith("5001", "4", "2", "2"), ElementsAre());
  EXPECT_THAT(
      problemsWith("8", "4", "2", "2"),
      ElementsAre("stage_data:7: column enemy_set_id: the room den waits for the death of a "
                  "boss, and none comes to this floor"));
  // One of them is enough.
  EXPECT_THAT(problemsWith("8", "4", "2", "2", "1", "0,8"), ElementsAre());
  // Both floors share the trap set and the room, so one pit gives two problems, each with its own
  // reason: a boss on floor 1 and no next floor behind floor 2.
  const auto pitsOf = [](const std::string& whose) {
    return ElementsAre(
        "stage_data:3: column trap_set_id: this floor has a boss, so it cannot have the pits of " +
            whose,
        "stage_data:8: column trap_set_id: this floor has no next one, so it cannot have the pits "
        "of " +
            whose);
  };
  EXPECT_THAT(problemsWith("5001", "3", "2", "2"), pitsOf("set 3"));
  // Set 4 is empty, so this pit comes from the room: trapType 11 names trap 1 itself, while a
  // plain 1 draws from the set.
  EXPECT_THAT(problemsWith("5001", "4", "2", "2", "11"), pitsOf("the room den"));
  // Floor 1 leads back to itself here, so floor 2 is out of reach and the way has no end. The
  // problem is told where the way starts.
  EXPECT_THAT(problemsWith("5001", "4", "1", "1"),
              ElementsAre("dungeon_data:3: column start_stage_id: no floor of this dungeon is its "
                          "last"));
  // Following next_stage_param from the first floor meets 2 floors, but max_stage says 3.
  EXPECT_THAT(problemsWith("5001", "4", "2", "3"),
              ElementsAre("dungeon_data:2: column max_stage: the dungeon has 2 floors, not 3"));
}

// GetType answers NONE for a word that it does not know, so such a word must stand in one of the
// lists of PlainPassives.
bool IsPassiveWord(const std::string& word) {
  using namespace RogueLib::ELEMENT;
  if (Element::GetType(word) != TYPE::NONE) return true;  // a kind of attack
  return std::ranges::any_of(RogueLib::PlainPassives(), [&](const auto& plain) {
    return std::ranges::count(plain.words, word) > 0;
  });
}

// A word that the rules read and their table lacks would be refused in content.
TEST(ContentChecks, TheTablesOfWordsHaveAllThatTheRulesRead) {
  // The ways in which the rules name words in their code. The text in on is a quick test before
  // the slower regex; 'riverParam' fits both DriverParam and driverParams, and the empty text lets
  // every line through. Each pattern must have the word as its first group, because the loop reads
  // that one. When the rules get a new way of reading words, it needs a row here, or its words go
  // by untested.
  const struct {
    const char* on;  // lines with this text
    std::regex word;
    std::function<bool(const std::string&)> isKnown;
  } places[] = {
      {"riverParam", std::regex(R"re((?:DriverParam\w*\(|driverParams\.\w+\()"(\w+)")re"),
       RogueLib::IsDriverKey},
      {"FuncLua", std::regex(R"re(FuncLua\w*\("(\w+)")re"),
       [](const auto& word) { return std::ranges::count(RogueLib::EnemyHooks(), word) > 0; }},
      {"\"on_", std::regex(R"re("(on_\w+)")re"),
       [](const auto& word) {
         return std::ranges::count(RogueLib::PassiveEvents(), word, &RogueLib::PassiveEvent::name) >
                0;
       }},
      {"", std::regex(R"re((?:Param(?:\(\))? [!=]= |orn\w+Check\(|sleeped, )"(\w+)")re"),
       IsPassiveWord},
      {"PLAYERADJUST::", std::regex(R"re(\{"(\w+)", &PLAYER::PLAYERADJUST)re"), IsPassiveWord},
  };
  // Counts the words, because the test would otherwise pass with nothing compared, for instance
  // after a function was renamed and its pattern fits nowhere.
  int found = 0;
  for (const auto& entry :
       std::filesystem::recursive_directory_iterator(SourceFolder() / "dungeon")) {
    if (!entry.is_regular_file()) continue;
    std::istringstream lines(*engine::Files::Read(entry.path()));
    // The search goes line by line, so a word is missed when it stands on another line than the
    // call that reads it.
    for (std::string line; std::getline(lines, line);) {
      for (const auto& [on, word, isKnown] : places) {
        if (line.find(on) == line.npos) continue;
        // The matches point into line, which must stay unchanged until this loop ends. One line
        // may hold several words, and each is counted and looked up.
        for (std::sregex_iterator match(line.begin(), line.end(), word), end; match != end;
             ++match, ++found) {
          EXPECT_TRUE(isKnown((*match)[1])) << entry.path().filename() << ": " << match->str();
        }
      }
    }
  }
  EXPECT_GT(found, 100);
}

}  // namespace
