/*
 * Goes through the game's source tables, scripts and layouts and gathers what is wrong with them
 * as messages for the people who write the content. CheckContent joins the sources and the
 * caller's list of problems in one Content, which the checks share: it hands them values or rows
 * along with a Place, and the Place reports against the spot in the source. Single columns are
 * judged first, by the functions listed in kColumns; after them come comparisons within a row or
 * across a table, then maps, stages, scripts and lessons. Limits, needed columns and word lists
 * stand in constant tables, apart from the loops that apply them. The sources themselves are never
 * changed, and CheckStages has to run after the checks before it.
 */
#include "tools/pack/checks/ContentChecks.h"

#include <regex>
#include <set>

#include "account/MonsterVorn.h"
#include "account/PresentCommand2.h"
#include "dungeon/core/grid/MapKinds.h"
#include "dungeon/enemy/DriverKeys.h"
#include "dungeon/generation/spawn/Goals.h"
#include "dungeon/map/StageParams.h"
#include "dungeon/specials/SkillJson.h"
#include "engine/script/LuaState.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonReader.h"
#include "foundation/json/Members.h"
#include "foundation/json/StringExtensions.h"
#include "foundation/text/Text.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/tables/core/ColumnList.h"
#include "masterdata/tables/core/ColumnTexts.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/StageSetData.h"
#include "masterdata/tables/dungeon/Trap.h"
#include "masterdata/tables/meta/PresentCommand.h"
#include "masterdata/tables/meta/QuestTemplate.h"
#include "masterdata/tables/meta/StringData.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "masterdata/tables/vorn/PassiveSkill.h"
#include "tools/pack/checks/DialogueCheck.h"
#include "tools/pack/checks/MapCheck.h"
#include "tools/pack/checks/SkillCheck.h"
#include "tools/pack/checks/StageCheck.h"

namespace Packing {
namespace {

namespace Key = RogueLib::Key;
using MarloxLib::Qs::RecordType;
using MarloxLib::Qs::RecordTypeOf;
using RogueLib::SkillJson;
using Text = const std::string&;

// --- what stands in a column ---

void ActiveSkill(const SkillCheck& check, Text text) { check.Skill(ReadJson(text)); }

// Unlike ActiveSkill, this makes an object "provided" compulsory; the "prob" within it is not
// marked as needed.
void PartySkill(const SkillCheck& check, Text text) {
  check.Skill(ReadJson(text), {Key::Object("provided", {Key::Chance("prob")}).Needed()});
}

// The first character decides between the two forms, so JSON must begin with its brace at once.
void EnemySkill(const SkillCheck& check, Text text) {
  text.starts_with('{') ? check.Skill(ReadJson(text)) : check.PlainEnemySkill(text);
}
// The plain form of these is checked with its row.
void TrapSkill(const SkillCheck& check, Text text) {
  if (text.starts_with('{'))
    check.Skill(ReadJson(text), {Key::Of(Key::Form::Picture, "trap_sprite")});
}
// Text without a brace passes here, because it can be judged only together with the skill's type.
// CheckColumnsTogether hands it to PlainPassive with that type.
void PassiveSkill(const SkillCheck& check, Text text) {
  if (text.starts_with('{')) check.Passive(ReadJson(text));
}
void ItemParam(const SkillCheck& check, Text text) {
  if (text.starts_with('{')) check.ItemParam(ReadJson(text));
}

void DriverParams(const SkillCheck& check, Text text) { check.DriverParams(text); }

// "ATTACK_UP:12,PROTECT_SLEEP:50"
void SoulChanges(const SkillCheck& check, Text text) {
  // The general check of driver parameters sees the whole text first. The loop then asks for more:
  // exactly two parts, the second a number. "ATTACK_UP" alone splits into one part and is refused,
  // while an empty piece, as after a trailing comma, is let through.
  check.DriverParams(text);
  for (const std::string_view change : Split(text, ",")) {
    const std::vector<std::string_view> parts = Split(change, ":");
    if (!change.empty() && (parts.size() != 2 || !ToInt32(parts[1]))) {
      throw engine::Error("a change is a name and a number, as in ATTACK_UP:10, not '" +
                          std::string(change) + "'");
    }
  }
}

// The range itself is dropped. The call is there for what ParseRange refuses.
void Gold(const SkillCheck&, Text text) { Master::ParseRange(text, '-'); }

// Text that does not begin with a brace is not looked at here.
void StageParams(const SkillCheck& check, Text text) {
  if (!text.starts_with('{')) return;
  const Json params = ReadJson(text);
  check.Object(params, RogueLib::StageParams());
  // Keys are matched by their beginning, so a key with something after AddDriverParam counts as
  // well. Their values are driver parameters within JSON, and the check of the keys alone would
  // not look into them as such.
  for (const auto& [key, value] : params.get_ref<const Json::object_t&>()) {
    if (key.starts_with("AddDriverParam")) check.DriverParams(SkillJson::TextOf(value));
  }
}

void Element(const SkillCheck& check, Text text) { check.Element(text); }

// An empty text passes: a row need not name a way out here.
void Goal(const SkillCheck&, Text text) {
  if (text.empty() || RogueLib::MAP::Spawn::Goals::IsGoal(text)) return;
  throw engine::Error(
      "'" + text + "' is no way out; write stairs:1, STAIRS:1, magicgate:1, item:CODE,1 or goal");
}

// What the record's class does not name is never given.
void Reward(const SkillCheck& check, const Json& reward, const RecordType& record) {
  // The permitted keys are built from the members of the record, so a member added to that class
  // is accepted here without a change.
  RogueLib::SkillKeys keys;
  for (size_t i = 0; i < record.Members().size(); ++i) {
    // Whole numbers must lie from 0 to 1,000,000. For a list, this loop only makes the name known;
    // its entries are the business of the second loop.
    const bool isAmount = record.Members()[i].type->kind == MarloxLib::Qs::ValueKind::Integer;
    keys.push_back(isAmount ? Key::Between(record.JsonName(i), 0, 1'000'000)
                            : Key::Text(record.JsonName(i)));
  }
  check.Object(reward, keys);
  for (size_t i = 0; i < record.Members().size(); ++i) {
    const auto things = reward.find(record.JsonName(i));
    const MarloxLib::Qs::ValueType* type = record.Members()[i].type;
    // A list that the reward leaves out is no mistake: nothing of that kind is given.
    if (type->kind != MarloxLib::Qs::ValueKind::List || things == reward.end()) continue;
    while (type->inner) type = type->inner;  // of a list of pointers
    // Each entry is a reward in its own right, checked against the record type of the list. The
    // depth follows the data, not the types, so a record that can contain its own kind does not
    // make this endless.
    for (const Json& thing : *things) Reward(check, thing, type->record());
  }
}

// Things for sale are held against PresentCommand, the rewards of missions against
// PresentCommand2. A member that just one of the two classes has is accepted in just one of the
// places.
void SoldReward(const SkillCheck& check, Text text) {
  Reward(check, ReadJson(text), RecordTypeOf<Master::PresentCommand>());
}

// The text may be a list or the bare inside of one. Without a leading bracket it is wrapped, so
// {"type":…} becomes [{"type":…}], and several missions parted by commas work as well.
void Missions(const SkillCheck& check, Text text) {
  const RogueLib::SkillKeys keys = {
      Key::Word("type", TavrolinUtil::MissionTypes()).Needed(),
      Key::Whole("val"),
      Key::Of(Key::Form::Element, "property"),
      Key::Text("card_id"),
      Key::Text("arms_ids"),
      Key::Text("itemCode"),
      Key::Truth("no_continue"),
      Key::Truth("no_items"),
      Key::Truth("continue"),
      Key::Truth("use_items"),
      Key::Text("action").Needed(),
  };
  for (const Json& mission : ReadJson(text.starts_with('[') ? text : "[" + text + "]")) {
    check.Object(mission, keys);
    // The keys above already ask for "action", so its absence needs no second complaint here.
    // Object takes the reward as one value, and Reward looks inside.
    if (const auto reward = mission.find("action"); reward != mission.end()) {
      Reward(check, *reward, RecordTypeOf<PresentCommand2>());
    }
  }
}

// Ties a column to the function that judges its text; CheckContent goes through the lines from the
// top. The functions must share one signature to stand here, which is why Gold and Goal take a
// SkillCheck that they do not use.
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
    {"pvp_soul", "param", SoulChanges},
    {"ability_template", "json", ActiveSkill},
    {"item", "param", ItemParam},
    {"trap", "driver_parameter", TrapSkill},
    {"enemy", "skill_attack_command", EnemySkill},
    {"enemy", "enchant_attack_command", EnemySkill},
    {"enemy", "driver_param", DriverParams},
    {"enemy", "drop_gold", Gold},
    {"stage_data", "driver_param", StageParams},
    {"dungeon_data", "mission", Missions},
    {"emerald_shop_item", "action", SoldReward},
    {"exchange_item", "action", SoldReward},
    {"goal_set_data", "params", Goal},
    {"enemy", "attribute", Element},
    {"enemy", "property", Element},
    {"vorn_template", "property", Element},
    {"armament_template", "property", Element},
    {"area_data", "property", Element},
    {"dungeon_data", "property", Element},
};

// --- numbers and names ---

constexpr int kRarest = std::ssize(MonsterVorn::RarityLuck) - 1;

// The upper bound for amounts that have no narrower one. Reward writes the same number out for
// itself, so a change here does not reach it.
constexpr int kMany = 1'000'000;

// Both ends are permitted values. CheckNumbers uses what Find gives without asking whether there
// is such a column, so each name must be a column of that table, and one that can be read as
// int32_t. kRarest is the last index into RarityLuck: with six entries there, rarities from 0 to 5
// would pass.
constexpr struct {
  std::string_view table;
  std::string_view column;
  int least;
  int most;
} kLimits[] = {
    {"trap", "id", 0, 255},  // a cell keeps it in one byte

    {"vorn_template", "rarity", 0, kRarest},
    {"vorn_template", "cost", 0, 99},
    {"vorn_template", "gold", 0, kMany},
    {"vorn_template", "base_hp", 0, kMany},
    {"armament_template", "rarity", 0, kRarest},
    {"armament_template", "gold", 0, kMany},
    {"enemy", "prefab_id", 0, 2047},  // the game has room for so many figures
    {"enemy", "hit_point", 1, kMany},
    {"enemy", "agility", 1, 1000},
    {"enemy", "attack_rate", 0, 100},
    {"enemy", "attack_adjust", 0, kMany},
    {"enemy", "defense_adjust", 0, kMany},
    {"enemy", "experience", 0, kMany},
    {"enemy", "critical_hit_rate", 0, 100},
    {"enemy", "skill_attack_rate", 0, 100},
    {"enemy", "enchant_attack_status_rate", 0, 100},
    {"item", "price", 0, kMany},
    {"emerald_shop_item", "price", 1, kMany},
    {"dungeon_data", "stamina", 0, 1000},
    {"dungeon_data", "exp", 0, kMany},
    {"dungeon_data", "recommend_level", 0, 1000},
    // -1 would be no "no limit": nothing would be paid or exchanged.
    {"dungeon_data", "max_gold", 0, INT32_MAX},
    {"dungeon_data", "max_exp", 0, INT32_MAX},
    {"exchange_item", "limit", 0, INT32_MAX},
};

// What grows does not end below its beginning.
constexpr struct {
  // Equal values pass; only a "to" below its "from" is reported. Both columns must exist in the
  // table and be readable as int32_t, as in kLimits.
  std::string_view table, from, to;
} kGrowth[] = {{"vorn_template", "base_hp", "max_hp"},
               {"vorn_template", "base_attack", "max_attack"},
               {"vorn_template", "base_defense", "max_defense"}};

// Rows are found by these as by their first column.
constexpr std::pair<std::string_view, std::string_view> kUniqueColumns[] = {
    {"item", "item_code"}, {"trap", "trap_code"}, {"user_stat_template", "name"}};

// The server counts for each player under these names, and stores them in small letters.
constexpr std::pair<std::string_view, std::string_view> kCountedColumns[] = {
    {"user_stat_template", "name"}, {"login_sheet", "id"}};

constexpr std::pair<std::string_view, std::string_view> kDateColumns[] = {
    {"vorn_template", "open_at"}, {"login_sheet", "disabled_at"}};

// Columns whose words content may add to, and what the rules ask for there.
const struct {
  // An empty list in "known" makes CheckOddWords learn the words from the column itself. A given
  // list is compared letter by letter, so its spellings must stay as they are: "posion" and
  // "potion" differ in one letter, and without its own entry the one could be taken for a slip of
  // the other.
  std::string_view table, column;
  Words known;
} kWordColumns[] = {{"enemy", "race_type", {}},
                    {"vorn_template", "attribute", {}},
                    {"vorn_template", "auto_type", {}},
                    {"quest_template", "kind", {}},
                    {"item",
                     "fitting_type",
                     {"money", "arrow", "potion", "posion", "scrool", "staff", "folder", "scale",
                      "armament", "vorn", "ex_stack_item"}}};

// What is nearly a known word is a slip. Where the rules ask for none, those are known that stand
// there more than once.
void CheckOddWords(const Content& content, std::string_view table, std::string_view column,
                   Words known) {
  // Stays empty when the caller has given words. "known" is a copy, so what is added to it below
  // does not get into kWordColumns.
  std::map<std::string, int> counts;
  // Takes a cell apart at its commas and trims each word. It may run twice over the column,
  // because a word in the first row cannot be judged before the rows after it have been counted.
  const auto forEachWord = [&](const auto& visit) {
    content.ForEach(table, column, [&](Text text, const Place& place) {
      for (const std::string_view word : Split(text, ",")) visit(std::string(Trim(word)), place);
    });
  };
  // With DRAGON in three rows and DRAGOM in one, the counts are 3 and 1. Only DRAGON becomes
  // known, and DRAGOM is then held against it. A new word that stands alone is no mistake in
  // itself; it must also be close to a known one.
  if (known.empty()) forEachWord([&](Text word, const Place&) { ++counts[word]; });
  for (const auto& [word, count] : counts) {
    if (count > 1) known.push_back(word);
  }
  constexpr size_t kShort = 4;  // short words are like others by chance
  // Words of five letters or more are looked at.
  forEachWord([&](Text word, const Place& place) {
    if (word.size() > kShort) place.Suspect("word", word, known);
  });
}

// What is nearly one of these is a slip: an area of the story would be missing, and the later ones
// would move up. Areas of any other kind are events. Without a story, home cannot be shown.
void CheckAreaKinds(const Content& content) {
  const Words kinds = {"NORMAL", "EVENT", "SOLODUEL", "PVP", "TUTORIAL", "DEBUG"};
  // The whole value must be NORMAL here, while the loop below cuts off what follows the word. An
  // area of the kind NORMAL_2 would therefore pass as a kind but not count as the story.
  bool hasStory = std::ranges::count(content.Values("area_data", "kind"), "NORMAL") > 0;
  content.ForEach("area_data", "kind", [&](Text kind, const Place& place) {
    // The complaint needs a place, so it is made at the first area. The exchange sets the flag in
    // the same step, and the areas after it do not repeat the message.
    if (!std::exchange(hasStory, true))
      place.Report("no area has the kind NORMAL: the game needs a story");
    // Cuts at the first underscore or digit: "EVENT_HELL" becomes "EVENT". If there is neither,
    // find_first_of gives npos and substr keeps the whole word.
    const std::string word = kind.substr(0, kind.find_first_of("_0123456789"));  // of "EVENT_HELL"
    // A word of up to three letters, such as PVP, has to be exact to count as near; a longer one
    // may be one slip away.
    const size_t slips = word.size() > 3 ? 1 : 0;  // short words are like others by chance
    // Two cases end here as events: words that begin with EVENT, and words that are near none of
    // the kinds. What goes on is either a proper kind, which Expect accepts, or a near miss such
    // as NORML, which it does not.
    if (word.starts_with("EVENT") || Nearest(word, kinds, slips).empty()) return;
    place.Expect("kind of area", word, kinds);
  });
}

void CheckNumbers(const Content& content, const SourceTable& table, const SourceRow& row) {
  // Must be called only for columns of this row's table, since the result of Find is used unasked.
  // Both loops below therefore compare the table's name before they read a number.
  const auto number = [&](std::string_view column) {
    return row.row->Columns().Find(column)->Value<int32_t>(*row.row);
  };
  for (const auto& [name, column, least, most] : kLimits) {
    if (name != table.name) continue;
    const int value = number(column);
    if (value >= least && value <= most) continue;
    content.At(table, row, *row.row->Columns().Find(column))
        .Report("a number from " + std::to_string(least) + " to " + std::to_string(most) +
                " is needed, not " + std::to_string(value));
  }
  for (const auto& [name, from, to] : kGrowth) {
    // The order of the two conditions matters: in a row of another table, there need be no columns
    // with these names.
    if (name != table.name || number(to) >= number(from)) continue;
    content.AtRow(table, row, to)
        .Report("it is below " + std::string(from) + ", which is " + std::to_string(number(from)));
  }
}

void CheckNumbersAndNames(const Content& content) {
  for (const SourceTable& table : content.sources.tables) {
    for (const SourceRow& row : table.rows) CheckNumbers(content, table, row);
  }
  // Each column has its own set, so an item and a trap may share a code.
  for (const auto& [table, column] : kUniqueColumns) {
    std::set<std::string> seen;
    content.ForEach(table, column, [&](Text text, const Place& place) {
      // Compared in capitals, so codes that differ only in case count as the same. The first row
      // keeps its code and the later one gets the complaint.
      if (!seen.insert(AsciiUpper(text)).second) place.Report(text + " is there already");
    });
  }
  for (const auto& [table, column] : kCountedColumns) {
    std::map<std::string, std::string> stored;
    content.ForEach(table, column, [&](Text text, const Place& place) {
      // Brings the text into the form in which two names can no longer be told apart.
      const std::string name = MarloxLib::Qs::StringExtensions::ToDelimitedString(text, '_');
      // If the name is there already, emplace leaves it alone and returns the older entry, so
      // "first" is the text that claimed the name earliest. For a new name, that is the text
      // itself. An exact repeat is not reported here, only a different text with the same stored
      // form.
      const std::string& first = stored.emplace(name, text).first->second;
      if (first != text) place.Report("the server cannot tell " + text + " from " + first);
    });
  }
  for (const auto& [table, column] : kDateColumns) {
    content.ForEach(table, column, [](Text text, const Place& place) {
      if (!DateTime::Parse(text)) place.Report("'" + text + "' is no date");
    });
  }
  for (const auto& [table, column, known] : kWordColumns) {
    CheckOddWords(content, table, column, known);
  }
  CheckAreaKinds(content);
  content.ForEach("stage_data", "driver_param", [&](Text text, const Place& place) {
    // A floor without this key gives null and passes. The group may be written as 7 or as "7":
    // dump turns the number into text, so both are looked up among the ids of room_data in the
    // same way.
    const Json group = ReadJsonObject(text).value("bossRoomGroupId", Json());
    if (group.is_null()) return;
    place.Expect("group of rooms",
                 Trim(group.is_string() ? group.get<std::string>() : group.dump()),
                 content.Values("room_data", "group_id"));
  });
}

// --- columns that go together ---

// Most kinds need two numbers: the turns or the damage from the first up to the second.
void CheckTrap(const Master::Trap& trap, const Place& name, const Place& parameter) {
  using Kind = RogueLib::MAP::TRAP::TYPE;
  // A kind that is neither in this list nor SPECIAL passes without a look at its parameter.
  constexpr Kind kWithNumbers[] = {Kind::LANDMINE, Kind::RUST, Kind::SLEEPINGGAS, Kind::POISON,
                                   Kind::BEARTRAP};
  const Kind kind = RogueLib::MAP::TRAP::Trap::getType(trap.DriverName);
  // A name that is not known gives NONE, and so is told apart from an empty name, which is no
  // mistake here.
  if (kind == Kind::NONE && !trap.DriverName.empty()) {
    name.Report("there is no kind of trap '" + trap.DriverName + "'");
  } else if (kind == Kind::SPECIAL && !trap.DriverParameter.starts_with('{')) {
    // Only the brace is asked for. What stands within the braces has been the task of TrapSkill.
    parameter.Report("this kind of trap needs a skill in braces");
  } else if (std::ranges::count(kWithNumbers, kind) > 0) {
    // "10,20" passes, "10" and "10,x" do not. Anything after the second number is ignored.
    const std::vector<std::string_view> numbers = Split(trap.DriverParameter, ",");
    if (numbers.size() >= 2 && ToInt32(numbers[0]) && ToInt32(numbers[1])) return;
    parameter.Report("this kind of trap needs two numbers, as in 10,20, not '" +
                     trap.DriverParameter + "'");
  }
}

// Of an entry in a spawn set.
void CheckWeight(const Content& content, const SourceTable& table, const SourceRow& set,
                 const std::shared_ptr<Master::StageSetItem>& item) {
  const Master::ColumnList& columns = item->Columns();
  // Looks for whether a weight was written for this very entry, not for its value. The key is the
  // pair of row and column by address, so it must be the item's own pointer and the column from
  // its own list.
  if (set.columnLines.contains({item.get(), columns.Find("num")})) return;
  // An entry of a set has no source row of its own. One is put together from the entry and the
  // lines of its set, so that the report can point to where the entry was written.
  content.At(table, {item, set.line, set.columnLines}, *columns.Find("id"))
      .Report("it never comes without a weight, as in " + item->Id + " | 10");
}

// Here a rule needs more than one column, so the typed rows are visited instead of single values.
// The table and the source row come along so that a complaint can name its place.
void CheckColumnsTogether(const Content& content) {
  content.ForEachOf<Master::Trap>([&](const auto& trap, const auto& table, const auto& source) {
    CheckTrap(trap, content.AtRow(table, source, "driver_name"),
              content.AtRow(table, source, "driver_parameter"));
  });
  content.ForEachOf<Master::PassiveSkill>(
      [&](const auto& skill, const auto& table, const auto& source) {
        for (const auto& [column, words] :
             {std::pair("param", skill.Param), std::pair("burst_param", skill.BurstParam)}) {
          // Text in braces has been seen by PassiveSkill already. This takes the plain rest, for
          // param and burst_param alike.
          if (Trim(words).starts_with('{')) continue;
          SkillCheck(content, content.AtRow(table, source, column)).PlainPassive(skill.Type, words);
        }
      });
  content.ForEachOf<Master::StageSetData>(
      [&](const auto& set, const auto& table, const SourceRow& source) {
        // Pointers, because a braced list of the members themselves would copy them. Each of the
        // three holds sets, and each set holds the entries that are weighed against each other.
        for (const auto* lists : {&set.EnemySetsList, &set.ItemSetsList, &set.TrapSetsList}) {
          for (const auto& list : *lists) {
            for (const auto& item : list->ItemsList) CheckWeight(content, table, source, item);
          }
        }
      });
  content.ForEachOf<Master::AreaData>([&](const auto& area, const auto& table, const auto& source) {
    // Only an area that is opened with an item needs a time. Zero and negative times are both
    // reported.
    if (area.UnlockStackItemId == 0 || area.UnlockTime > 0) return;
    content.AtRow(table, source, "unlock_time").Report("for how many minutes does it open?");
  });
  // With a count that never starts anew, it would be fulfilled again each morning.
  content.ForEachOf<Master::QuestTemplate>([&](const auto& quest, const auto& table,
                                               const auto& source) {
    // With cond_stat "login", the message asks for daily_login. Quests of another kind may count
    // whatever they like.
    if (quest.Kind != "daily" || quest.CondStat.starts_with("daily_")) return;
    content.AtRow(table, source, "cond_stat").Report("a daily quest needs daily_" + quest.CondStat);
  });
  content.ForEachOf<Master::ActionSkill>(
      [&](const auto& skill, const auto& table, const auto& source) {
        // A missing burst_param matters only where a description promises the player an effect.
        if (skill.BurstDesc.empty() || !skill.BurstParam.empty()) return;
        content.AtRow(table, source, "burst_param")
            .Report("without it the skill does nothing while its vorn is bursted");
      });
  // Of a tip without a title that is drawn by chance, the fairy shows neither.
  static const std::regex drawn(R"(Tips:D?TIPS\d{4})");
  content.ForEachOf<Master::StringData>(
      [&](const auto& row, const auto& table, const auto& source) {
        // The whole id must match, as Tips:TIPS0012 or Tips:DTIPS0012 do. Other texts need no
        // colon.
        if (!std::regex_match(row.Id, drawn)) return;
        for (const auto& [column, text] : {std::pair("text", row.Text), {"text_en", row.TextEn}}) {
          // An empty text passes, since missing translations are found by CheckRow. Both languages
          // are looked at, as each needs a title of its own.
          if (text.empty() || text.find(':') != text.npos) continue;
          content.AtRow(table, source, column).Report("a tip is written as title:message");
        }
      });
}

// --- what a row must not lack ---

constexpr struct {
  // The problem is shown to the writer as it stands. In a number column, a written 0 looks like no
  // value at all; mayBeZero makes CheckRow ask whether the cell was written before it complains.
  std::string_view table, column, problem;
  bool mayBeZero = false;  // when somebody has written it
} kNeeded[] = {
    {"login_bonus", "sheet_id", "this bonus is on no sheet"},
    {"action_skill", "param", "without it the skill does nothing"},
    {"pvp_skill", "param", "without it the skill does nothing"},
    {"area_data", "kind",
     "NORMAL makes it a part of the story, EVENT an event, SOLODUEL a tower, PVP an arena"},
    {"dungeon_data", "start_stage_id", "this dungeon has no floor", true},
    {"stage_data", "dungeon_id", "this floor is in no dungeon"},
    {"stage_data", "mapchip_name", "without it the floor cannot be built"},
    {"stage_data", "base_name", "without it the floor cannot be built"},
    {"room_data", "tmx_file_name", "without it there is no room"},
    {"home_level", "stamina_max", "this level has no stamina", true},
    {"home_level", "cost_max", "this level can have no party", true},
    {"user_stat_template", "name", "what counts needs a name"},
    {"vorn_template", "property",
     "without it players can neither merge nor sell this vorn; NONE is one without an element"},
    {"armament_template", "property", "without it no list shows this armament"},
    {"armament_template", "kind", "W is a weapon, S a shield, M a gem, D a whetstone"},
    {"ability_template", "kind", "without it players cannot choose its gem"},
    {"emerald_shop_item", "action", "without it players pay for nothing"},
    {"exchange_item", "action", "without it players pay for nothing"},
};

// "name" for "name_en", "description" for "desc_en".
const Master::Column* OriginalOf(const Master::Column& english, const Master::ColumnList& columns) {
  // Gives null for a column that is not English, and also for an English one whose original is not
  // in the table. Callers must ask before they use it.
  if (!english.name.ends_with("_en")) return nullptr;
  const std::string name = english.name.substr(0, english.name.size() - 3);
  const Master::Column* original = columns.Find(name);
  // A column "desc" is preferred where there is one; "description" is tried only after that.
  return original || name != "desc" ? original : columns.Find("description");
}

// The places in a text that are filled in: "{0}" and so on.
std::set<int> Blanks(Text text) {
  // At most three digits, so stoi below cannot overflow: "{1234}" is not taken for a blank.
  static const std::regex blank(R"(\{(\d{1,3})\})");
  // A set counts a repeated blank once and keeps the numbers in order, so CheckRow finds the
  // highest at its end.
  std::set<int> numbers;
  for (std::sregex_iterator one(text.begin(), text.end(), blank), end; one != end; ++one) {
    numbers.insert(std::stoi((*one)[1]));
  }
  return numbers;
}

// Each column takes one of two ways. If it is set, an English text is compared with its original;
// if it is not, the question is whether the row may lack it.
void CheckRow(const Content& content, const SourceTable& table, const SourceRow& source) {
  const Master::Row& row = *source.row;
  for (const Master::Column& column : row.Columns()) {
    if (column.IsSet(row)) {
      const Master::Column* original = OriginalOf(column, row.Columns());
      if (!original || column.kind != Master::ColumnKind::Text) continue;
      // Without the original there is nothing to compare the blanks with, so one complaint is
      // enough.
      if (!original->IsSet(row)) {
        content.At(table, source, column)
            .Report("the Japanese text " + original->name + " is missing");
        continue;
      }
      // A language may leave out a name, but what the game hands over ends with the last of them.
      const std::set<int> known = Blanks(original->ToText(row));
      for (const int blank : Blanks(column.ToText(row))) {
        // Measured by the highest blank, not by each one. If the Japanese text has just {2}, an
        // English {1} passes, since the game must hand over values up to 2, but {3} is reported.
        // If the original has no blanks, any blank in the English text is one too many.
        if (!known.empty() && blank <= *known.rbegin()) continue;
        content.At(table, source, column)
            .Report(original->name + " has no {" + std::to_string(blank) + "}");
      }
      continue;
    }
    for (const auto& [name, needed, problem, mayBeZero] : kNeeded) {
      if (name != table.name || needed != column.name) continue;
      // The cell was written, so its zero is meant.
      if (mayBeZero && source.columnLines.contains({&row, &column})) continue;
      content.At(table, source, column)
          .Report(std::string(problem) + (mayBeZero ? "; if that is meant, write 0" : ""));
    }
    // Reached only for a column that is not set. If the original is empty too, nothing is missing.
    const Master::Column* original = OriginalOf(column, row.Columns());
    if (!original || !original->IsSet(row)) continue;
    if (NeedsEnglish(original->ToText(row))) {
      // Points to the Japanese text, because the English one has not been written and has no place
      // of its own.
      content.At(table, source, *original)
          .Report("the English text " + column.name + " is missing");
    }
  }
}

// --- scripts and lessons ---

// A monster with "TYPE:Name" asks the table Name. Without it, or with a misspelt function, it just
// has no manners.
void CheckMonsterScripts(const Content& content) {
  // Names whose functions have been looked through. Many monsters can share a table, and one
  // misspelt hook would otherwise be reported for each of them.
  std::set<std::string> checked;
  const Words& hooks = RogueLib::EnemyHooks();
  content.ForEach("enemy", "driver_param", [&](Text text, const Place& place) {
    for (const std::string_view item : Split(text, ",")) {
      if (!item.starts_with("TYPE:")) continue;
      const std::string name(item.substr(5));
      // For TYPE:Bat, this finds "Bat =" at the beginning of a line, after blanks at most, as well
      // as "function Bat." and "function Bat:".
      const std::regex table("(^|\\n)\\s*" + name + "\\s*=|function " + name + "[.:]");
      const std::regex function("function " + name + "[.:](\\w+)");
      bool isThere = false;
      for (const SourceFile& script : content.sources.scripts) {
        // Searched anew for each monster, even for a name that has been checked, because the
        // complaint about a missing table belongs to each row that asks for it. This is why it
        // stands before the skip.
        isThere |= std::regex_search(script.text, table);
        if (checked.contains(name)) continue;
        for (std::sregex_iterator one(script.text.begin(), script.text.end(), function), end;
             one != end; ++one) {
          content.At(script, one->str()).Suspect("hook", (*one)[1].str(), hooks);
        }
      }
      // Must come after the loop over the scripts. If the name were entered earlier, functions of
      // the same table in later files would be skipped.
      checked.insert(name);
      if (!isThere) place.Report("no script has the table '" + name + "'");
    }
  });
}

// Blanks take the place of its comments, so that everything else stays where it is.
SourceFile WithoutComments(SourceFile script) {
  // Catches the beginning of a long comment and keeps its equals signs, whose number the end must
  // repeat.
  static const std::regex bracket(R"(--\[(=*)\[)");
  std::string& text = script.text;
  // The search goes on from where the blanking stopped. It cannot find the same dashes again,
  // since they are blanks by then.
  for (size_t at = text.find("--"); at != text.npos; at = text.find("--", at)) {
    std::smatch one;  // "--[==[" ends with "]==]"
    // match_continuous ties the match to this position. Without it, a short comment would be taken
    // for a long one as soon as a long one followed further down.
    const bool isLong = std::regex_search(text.cbegin() + static_cast<ptrdiff_t>(at), text.cend(),
                                          one, bracket, std::regex_constants::match_continuous);
    // "--[==[" gives "==" and so the end "]==]"; any other comment ends with its line.
    const std::string end = isLong ? "]" + one.str(1) + "]" : "\n";
    // Line breaks within a long comment are kept and each other character is replaced by one
    // blank, so lines and positions do not shift. The end mark itself stays in the text, and a
    // comment that is never closed runs to the end of the file.
    for (; at < text.size() && text.compare(at, end.size(), end) != 0; ++at) {
      if (text[at] != '\n') text[at] = ' ';
    }
  }
  return script;
}

// Without the file that it names, the game goes on without a word.
void CheckRequiredScripts(const Content& content) {
  // Finds only names written out in quotes. A name that the script puts together while it runs is
  // not seen.
  static const std::regex call(R"re(ScriptMachine\.Require\(["']([^"']+)["']\))re");
  static const std::regex locale(R"(\.\w+\.lua$)");
  std::set<std::string> names;
  for (const SourceFile& script : content.sources.scripts) {
    // Cuts off the first folder. Without a slash, find gives npos, adding 1 makes that 0, and the
    // name stays whole.
    const std::string name = script.name.substr(script.name.find('/') + 1);
    // "own.en.lua" serves for "own.lua", too.
    names.insert({name, std::regex_replace(name, locale, ".lua")});
  }
  // A second round, because a script may ask for one that comes later in the list: the names must
  // be complete first.
  for (const SourceFile& script : content.sources.scripts) {
    // A call that has been commented out asks for no file. The places reported from this copy fit
    // the original, since blanking moves nothing.
    const SourceFile code = WithoutComments(script);
    for (std::sregex_iterator one(code.text.begin(), code.text.end(), call), end; one != end;
         ++one) {
      content.At(code, one->str())
          .Expect("script", (*one)[1].str(), Words(names.begin(), names.end()));
    }
  }
}

// A lesson names what it says: "@Tutorial:L501".
void CheckTextsOfLessons(const Content& content) {
  static const std::regex code(R"(@(\w+:\w+))");
  // Fetched once for all layouts, as the ids do not change between them.
  const Words texts = content.Values("string_data", "id");
  for (const SourceFile& layout : content.sources.layouts) {
    for (std::sregex_iterator one(layout.text.begin(), layout.text.end(), code), end; one != end;
         ++one) {
      // The id is looked up without its "@", while the place is found by the whole match.
      content.At(layout, one->str()).Expect("text", (*one)[1].str(), texts);
    }
  }
}

}  // namespace

// Adds to "problems" and does not clear it, so what the caller has put there stays.
void CheckContent(const Sources& sources, std::vector<std::string>& problems) {
  const Content content(sources, problems);
  for (const auto& rule : kColumns) {
    content.ForEach(rule.table, rule.column, [&](Text text, const Place& place) {
      // The braces build a SkillCheck for this one value, so that whatever the function finds is
      // tied to this cell.
      rule.check({content, place}, text);
    });
  }
  CheckNumbersAndNames(content);
  CheckColumnsTogether(content);
  CheckDialogues(content);
  for (const SourceTable& table : sources.tables) {
    for (const SourceRow& row : table.rows) {
      CheckRow(content, table, row);
    }
  }
  CheckMaps(content);
  CheckStages(content);  // builds on what the others have found sound
  CheckMonsterScripts(content);
  CheckRequiredScripts(content);
  CheckTextsOfLessons(content);
  for (const SourceFile& script : sources.scripts) {
    // An empty answer means that the script can be read. The message goes straight into the list,
    // without a Place, so the script's name is handed along.
    const std::string fault = engine::LuaState::SyntaxError(script.text, script.name);
    if (!fault.empty()) problems.push_back(fault);
  }
}

}  // namespace Packing
