#include "tools/pack/checks/ContentChecks.h"

#include <set>

#include "account/MonsterVorn.h"
#include "dungeon/core/grid/MapKinds.h"
#include "dungeon/generation/spawn/Enemys.h"
#include "dungeon/generation/spawn/Goals.h"
#include "dungeon/map/StageParams.h"
#include "engine/script/LuaState.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonReader.h"
#include "foundation/text/Text.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/tables/core/ColumnList.h"
#include "masterdata/tables/core/ColumnTexts.h"
#include "masterdata/tables/dungeon/GoalSetData.h"
#include "masterdata/tables/dungeon/StageData.h"
#include "tools/pack/checks/DialogueCheck.h"
#include "tools/pack/checks/SkillCheck.h"

namespace Packing {
namespace {

namespace Key = RogueLib::Key;
using Text = const std::string&;

// --- what stands in a column ---

void ActiveSkill(const SkillCheck& check, Text text) { check.Skill(ReadJson(text)); }

void PartySkill(const SkillCheck& check, Text text) {
  check.Skill(ReadJson(text), {Key::Object("provided", {Key::Chance("prob")}).Needed()});
}

// These columns have a plain form as well.
void EnemySkill(const SkillCheck& check, Text text) {
  if (text.starts_with('{')) check.Skill(ReadJson(text));
}
void TrapSkill(const SkillCheck& check, Text text) {
  if (text.starts_with('{')) check.Skill(ReadJson(text), {Key::Text("trap_sprite")});
}
void PassiveSkill(const SkillCheck& check, Text text) {
  if (text.starts_with('{')) check.Passive(ReadJson(text));
}
void ItemParam(const SkillCheck& check, Text text) {
  if (text.starts_with('{')) check.ItemParam(ReadJson(text));
}

void DriverParams(const SkillCheck& check, Text text) {
  for (const std::string_view item : Split(text, ",")) {
    if (!item.empty()) check.DriverKey(item.substr(0, item.find(':')));
  }
}

void StageParams(const SkillCheck& check, Text text) {
  if (!text.starts_with('{')) return;
  const Json params = ReadJson(text);
  check.Object(params, RogueLib::StageParams());
  for (const auto& [key, value] : params.get_ref<const Json::object_t&>()) {
    if (key.starts_with("AddDriverParam")) DriverParams(check, value.get<std::string>());
  }
}

void Element(const SkillCheck& check, Text text) { check.Element(text); }

void Missions(const SkillCheck& check, Text text) {
  const RogueLib::SkillKeys keys = {
      Key::Word("type", TavrolinUtil::MissionTypes()).Needed(),
      Key::Whole("val"),
      Key::Of(Key::Form::Element, "property"),
      Key::Text("card_id"),
      Key::Text("arms_ids"),
      Key::Text("itemCode"),
      Key::Truth("no_continue"),
      Key::Text("action").Needed(),
  };
  for (const Json& mission : ReadJson(text.starts_with('[') ? text : "[" + text + "]")) {
    check.Object(mission, keys);
  }
}

constexpr struct {
  std::string_view table;
  std::string_view column;
  void (*check)(const SkillCheck&, Text);
} kColumns[] = {
    {"action_skill", "param", ActiveSkill},
    {"action_skill", "burst_param", ActiveSkill},
    {"passive_skill", "param", PassiveSkill},
    {"passive_skill", "burst_param", PassiveSkill},
    {"pvp_skill", "param", PartySkill},
    {"item", "param", ItemParam},
    {"trap", "driver_parameter", TrapSkill},
    {"enemy", "skill_attack_command", EnemySkill},
    {"enemy", "enchant_attack_command", EnemySkill},
    {"enemy", "driver_param", DriverParams},
    {"stage_data", "driver_param", StageParams},
    {"dungeon_data", "mission", Missions},
    {"enemy", "attribute", Element},
    {"enemy", "property", Element},
    {"vorn_template", "property", Element},
    {"armament_template", "property", Element},
    {"area_data", "property", Element},
    {"dungeon_data", "property", Element},
};

// --- numbers and names ---

constexpr int kRarest = std::ssize(MonsterVorn::RarityLuck) - 1;

constexpr struct {
  std::string_view table;
  std::string_view column;
  int most;
} kLimits[] = {
    {"trap", "id", 255},  // a cell keeps it in one byte

    {"vorn_template", "rarity", kRarest},
    {"armament_template", "rarity", kRarest},
    {"enemy", "skill_attack_rate", 100},
    {"enemy", "enchant_attack_status_rate", 100},
};

// Rows are found by these as by their first column.
constexpr std::pair<std::string_view, std::string_view> kUniqueColumns[] = {
    {"item", "item_code"}, {"trap", "trap_code"}, {"user_stat_template", "name"}};

void CheckNumbersAndNames(const Content& content) {
  for (const auto& limit : kLimits) {
    content.ForEach(limit.table, limit.column, [&](Text text, const Place& place) {
      const int number = ToInt32(text).value_or(-1);
      if (number >= 0 && number <= limit.most) return;
      place.Report("a number up to " + std::to_string(limit.most) + " is needed, not " + text);
    });
  }
  for (const auto& [table, column] : kUniqueColumns) {
    std::set<std::string> seen;
    content.ForEach(table, column, [&](Text text, const Place& place) {
      if (!seen.insert(AsciiUpper(text)).second) place.Report(text + " is there already");
    });
  }
  content.ForEach("trap", "driver_name", [](Text text, const Place& place) {
    if (RogueLib::MAP::TRAP::Trap::getType(text) != RogueLib::MAP::TRAP::TYPE::NONE) return;
    place.Report("there is no kind of trap '" + text + "'");
  });
  content.ForEach("stage_data", "driver_param", [&](Text text, const Place& place) {
    const Json group = ReadJsonObject(text).value("bossRoomGroupId", Json());
    if (group.is_null()) return;
    place.Expect("group of rooms",
                 Trim(group.is_string() ? group.get<std::string>() : group.dump()),
                 content.Values("room_data", "group_id"));
  });
}

// --- what a row must not lack ---

// "name" for "name_en", "description" for "desc_en".
const Master::Column* OriginalOf(const Master::Column& english, const Master::ColumnList& columns) {
  if (!english.name.ends_with("_en")) return nullptr;
  const std::string name = english.name.substr(0, english.name.size() - 3);
  const Master::Column* original = columns.Find(name);
  return original || name != "desc" ? original : columns.Find("description");
}

void CheckRow(const Content& content, const SourceTable& table, const SourceRow& source) {
  const Master::Row& row = *source.row;
  for (const Master::Column& column : row.Columns()) {
    if (column.IsSet(row)) continue;
    if (table.name == "login_bonus" && column.name == "sheet_id") {
      content.At(table, source, column).Report("this bonus is on no sheet");
    }
    const Master::Column* original = OriginalOf(column, row.Columns());
    if (!original || !original->IsSet(row)) continue;
    if (std::ranges::any_of(original->ToText(row), [](char c) { return (c & 0x80) != 0; })) {
      content.At(table, source, *original)
          .Report("the English text " + column.name + " is missing");
    }
  }
}

std::vector<std::string> GoalsOfSet(const Content& content, int32_t id) {
  for (const SourceTable& table : content.sources.tables) {
    if (table.name != "goal_set_data") continue;
    for (const SourceRow& source : table.rows) {
      const auto& set = static_cast<const Master::GoalSetData&>(*source.row);
      if (set.Id == id) return set.ParamsList;
    }
  }
  return {};
}

void CheckStage(const Content& content, const SourceTable& table, const SourceRow& source) {
  const auto* stage = dynamic_cast<const Master::StageData*>(&*source.row);
  if (!stage) return;
  const auto report = [&](std::string_view column, Text problem) {
    content.At(table, source, *stage->Columns().Find(column)).Report(problem);
  };
  if (stage->DriverName.starts_with("MapTypeC") &&
      stage->DriverParam.find("roomCount") == std::string::npos) {
    report("driver_name", "this generator needs the key 'roomCount' in driver_param");
  }
  // The game would take such stairs for the end of the dungeon, also in the middle of it.
  for (Text goal : GoalsOfSet(content, stage->GoalSetId)) {
    if (!RogueLib::MAP::Spawn::Goals::LeadsNowhere(goal, stage->NextStageParam)) continue;
    return report("next_stage_param", "the exit '" + goal + "' of the goal set leads nowhere");
  }
}

// --- maps and scripts ---

void CheckDoors(const Content& content, const SourceMap& map) {
  // The bit of RoomInfo::Direction; in a door's attribute it stands four places higher.
  constexpr std::pair<const char*, int> kSides[] = {
      {"north", 1}, {"south", 2}, {"east", 4}, {"west", 8}};
  int drawn = 0;
  for (const auto& cell : map.source.map.mapChipDataList) drawn |= cell.attribute >> 4;
  for (const auto& [side, bit] : kSides) {
    if ((map.source.info->Direction & bit) == 0 || (drawn & bit) != 0) continue;
    content.At(map.file, "doors:").Report(std::string("no door is drawn in the ") + side);
  }
}

void CheckCells(const Content& content, const SourceMap& map) {
  constexpr int kFirstFixed = RogueLib::MAP::Spawn::Enemys::ENEMY_START;
  std::set<int> enemyTypes;
  std::set<std::string> skills;
  for (const auto& cell : map.source.map.mapChipDataList) {
    if (cell.enemyType >= kFirstFixed) enemyTypes.insert(cell.enemyType);
    if (cell.damageCommand.starts_with('{')) skills.insert(cell.damageCommand);
  }
  // The field of a party battle has the places of its two parties from 11 and from 21 on.
  if (enemyTypes.contains(11) && enemyTypes.contains(21)) {
    enemyTypes.erase(enemyTypes.begin(), enemyTypes.upper_bound(30));
  }
  for (const int type : enemyTypes) {
    content.At(map.file, "enemyType " + std::to_string(type))
        .Expect("enemy", std::to_string(type - (kFirstFixed - 1)), content.Values("enemy", "id"));
  }
  for (const std::string& skill : skills) {
    SkillCheck(content, content.At(map.file, skill.substr(0, 40))).Skill(ReadJson(skill));
  }
}

}  // namespace

void CheckContent(const Sources& sources, std::vector<std::string>& problems) {
  const Content content(sources, problems);
  for (const auto& rule : kColumns) {
    content.ForEach(rule.table, rule.column, [&](Text text, const Place& place) {
      rule.check({content, place}, text);
    });
  }
  CheckNumbersAndNames(content);
  CheckDialogues(content);
  for (const SourceTable& table : sources.tables) {
    for (const SourceRow& row : table.rows) {
      CheckRow(content, table, row);
      CheckStage(content, table, row);
    }
  }
  for (const SourceMap& map : sources.maps) {
    CheckDoors(content, map);
    CheckCells(content, map);
  }
  for (const SourceFile& script : sources.scripts) {
    const std::string fault = engine::LuaState::SyntaxError(script.text, script.name);
    if (!fault.empty()) problems.push_back(fault);
  }
}

}  // namespace Packing
