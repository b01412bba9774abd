/*
 * Checks that what table rows name really exists. kReferences lists which column names entries of
 * which target, with a function that turns the column's text into keys; Checker collects the keys
 * of each target and looks up every key that a row gives. CheckAreas adds a check that no single
 * column can express, the chain of dungeons behind an area. Findings are appended to the problems
 * with file and line, so one run tells them all. NamedBy reads the same list to describe columns.
 */
#include "masterdata/packing/References.h"

#include <algorithm>
#include <set>

#include "foundation/json/Json.h"
#include "foundation/json/JsonReader.h"
#include "foundation/text/Text.h"
#include "masterdata/packing/Nearest.h"
#include "masterdata/tables/core/ColumnList.h"
#include "masterdata/tables/core/ColumnTexts.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/DungeonData.h"

namespace Packing {
namespace {

using Master::Column;
using Master::Row;
using Keys = std::vector<std::string>;

// Keys are compared as text, so numbers are written out in their plain form.
Keys Texts(const std::vector<int32_t>& numbers) {
  Keys keys;
  for (int32_t number : numbers) keys.push_back(std::to_string(number));
  return keys;
}

// --- what the text of a column names ---

Keys Whole(const std::string& text) { return {text}; }
// The first of the names separated by commas, "a" of "a,b,c"; the others go to AllButFirst, as
// they are sought in another target. Without a comma, find gives npos and the whole text is the
// name.
Keys FirstOfMany(const std::string& text) { return {text.substr(0, text.find(','))}; }
Keys AllButFirst(const std::string& text) {
  const std::vector<std::string_view> names = Split(text, ",");
  return {names.begin() + 1, names.end()};
}
Keys Groups(const std::string& text) { return Texts(Master::ParseRoomGroups(text)); }
// A stage without a follower has an empty text, which is not given to the parser.
Keys NextStages(const std::string& text) {
  return Texts(text.empty() ? std::vector<int32_t>() : Master::ParseNextStages(text).stages);
}
// Takes the id of the enemy and checks its rate on the way, as no other step here looks at it. The
// error thrown for a bad rate is caught in Walk and becomes a problem of that line.
Keys EnemyOfSet(const std::string& text) {
  const Master::EnemyEntry enemy = Master::ParseEnemyEntry(text);
  std::string rate = enemy.rate;
  std::erase_if(rate, [](char c) { return c == 's' || c == 'd' || c == 'a'; });  // its state
  // The rate may be missing; otherwise it must be a number once the state letters are gone, so
  // "1.5s" passes as 1.5. A second colon is refused.
  const bool isRate = std::ranges::count(text, ':') < 2 && (rate.empty() || ToFloat(rate));
  if (!isRate) {
    throw engine::Error("behind an enemy stands its rate, as in 101:1.5, not '" + text + "'");
  }
  return {std::to_string(enemy.id)};
}
// Item codes are looked up in capitals, so the case in the text does not matter. An empty text
// gives an empty key, which Walk passes over.
Keys ItemOfSet(const std::string& text) {
  return {AsciiUpper(text.empty() ? "" : Master::ParseItemEntry(text).code)};
}
Keys Drops(const std::string& text) {
  Keys codes = text.empty() ? Keys() : Master::ParseWeightedNames(text).names;
  for (std::string& code : codes) code = AsciiUpper(code);
  return codes;
}
// Only parameters that begin with "item:" name items; the rest is read like drops. Others give no
// keys and are not checked.
Keys GoalItems(const std::string& text) {
  constexpr std::string_view kItem = "item:";
  return text.starts_with(kItem) ? Drops(text.substr(kItem.size())) : Keys();
}
// A sound is a file, or an object that plays other sounds.
Keys SoundFile(const std::string& text) { return text.starts_with('{') ? Keys() : Keys{text}; }
// The other half of SoundFile: each text is handled by one of the two and gives nothing in the
// other, so the column can have both references. PLAY is a list of entries, BGM a single one.
Keys PlayedSounds(const std::string& text) {
  if (!text.starts_with('{')) return {};
  const Json parts = ReadJson(text);
  Keys names;
  const auto add = [&](const Json& entry) {
    if (!entry.is_string()) throw engine::Error("a sound is named by a text, not " + entry.dump());
    const std::string name = entry;
    // "0.5,door" gives "door". Without a comma, npos + 1 is 0 and the whole text is the name.
    names.emplace_back(Trim(std::string_view(name).substr(name.find(',') + 1)));  // after a delay
  };
  for (const Json& entry : parts.value("PLAY", Json::array())) add(entry);
  if (parts.contains("BGM")) add(parts["BGM"]);
  return names;
}
// The layouts stand in the text itself or, if it is an object, in its stageParam. An object
// without that member names none.
Keys Layouts(const std::string& text) {
  if (!text.starts_with('{')) return Master::ParseLayouts(text).names;
  const Json parameters = ReadJson(text);
  const auto layouts = parameters.find("stageParam");
  return layouts == parameters.end() ? Keys()
                                     : Master::ParseLayouts(layouts->get<std::string>()).names;
}

// Of what the shop hands over, an object with lists of objects.
Keys IdsIn(const std::string& action, const char* list, const char* id) {
  // A missing list means that nothing of the kind is handed over, but an entry without the id
  // throws, which Walk reports.
  Keys keys;
  if (action.empty()) return keys;
  for (const Json& entry : ReadJson(action).value(list, Json::array())) {
    // Numbers come out of dump as their digits, the same form the keys of the tables have.
    keys.push_back(entry.at(id).dump());
  }
  return keys;
}
Keys SoldItems(const std::string& text) { return IdsIn(text, "stack_items_list", "id"); }
Keys SoldVorns(const std::string& text) { return IdsIn(text, "cards_list", "card_id"); }
Keys SoldArms(const std::string& text) { return IdsIn(text, "arms_list", "arm_id"); }

// Of the reward of each mission, where the lists have other names.
Keys PrizesIn(const std::string& text, const char* list, const char* id) {
  Keys keys;
  if (text.empty()) return keys;
  // Missions may be written without the brackets around them: "{...},{...}" is read as
  // "[{...},{...}]". This also makes a single object a list of one.
  for (const Json& mission : ReadJson(text.starts_with('[') ? text : "[" + text + "]")) {
    // A mission without an action, or without this list in it, gives nothing to check.
    const Json reward = mission.value("action", Json::object());
    for (const Json& thing : reward.value(list, Json::array())) keys.push_back(thing.at(id).dump());
  }
  return keys;
}
Keys PrizeItems(const std::string& text) { return PrizesIn(text, "stack_items", "id"); }
Keys PrizeVorns(const std::string& text) { return PrizesIn(text, "cards", "card_id"); }
Keys PrizeArms(const std::string& text) { return PrizesIn(text, "armaments", "arm_id"); }

// "vorn:11011", "arms:303" or a picture, in any case.
Keys Behind(std::string_view word, const std::string& text) {
  // The word has to be in lower case, as the text is lowered before comparing. Lowering keeps the
  // length, so the rest can be cut from the original: "VORN:11011" gives "11011".
  return AsciiLower(text).starts_with(word) ? Keys{text.substr(word.size())} : Keys();
}
Keys OfferedVorn(const std::string& text) { return Behind("vorn:", text); }
Keys OfferedArm(const std::string& text) { return Behind("arms:", text); }
Keys OfferedPicture(const std::string& text) {
  // Only what is neither a vorn nor an armament is a picture, so the three references to this
  // column never check the same text twice.
  return OfferedVorn(text).empty() && OfferedArm(text).empty() ? Keys{AsciiLower(text)} : Keys();
}
Keys MarkPicture(const std::string& text) { return {text.substr(0, text.find(".png"))}; }

// Pictures are named by the numbers of their rows.
Keys Numbered(const char* before, const std::string& number, size_t digits = 0,
              const char* after = "") {
  // The number 0 stands for no picture.
  if (number == "0") return {};
  // Fills up with zeros: "12" with 4 digits becomes "Enemy0012Atlas". Longer numbers stay as they
  // are; min keeps the unsigned difference from wrapping around.
  return {before + std::string(digits - std::min(digits, number.size()), '0') + number + after};
}
Keys Figure(const std::string& text) { return Numbered("Enemy", text, 4, "Atlas"); }
Keys LargeArmament(const std::string& text) { return Numbered("ArmLarge", text, 4, "Atlas"); }
Keys WornArmament(const std::string& text) { return Numbered("ArmAnimation", text, 4, "Atlas"); }
Keys ArmamentIcon(const std::string& text) { return Numbered("arm", text, 4); }
Keys VornIcon(const std::string& text) { return Numbered("vorn_icon_", text); }
Keys StackItemIcon(const std::string& text) { return Numbered("mc_stack_item", text); }
Keys House(const std::string& text) { return Numbered("house_", text, 2); }

// Gems and whetstones are not.
bool IsWorn(const Row& armament) {
  // Counts on a column "kind", so it fits only references from tables that have one.
  const std::string kind = armament.Columns().Find("kind")->ToText(armament);
  return kind == "W" || kind == "S";
}

// One rule: the texts of a column must name entries of the target. A column has several rules if
// its text names things of several kinds, or several things of one kind, such as the two pictures
// of an armament.
struct Reference {
  std::string_view table;
  std::string_view column;  // "enemy_sets/items/id" in rows inside rows
  std::string_view target;  // a table, whose first column is named, or "TABLE.COLUMN"
  // Returns the keys in a text, and none if the text names nothing of this target. It may throw
  // for a malformed text; Walk turns that into a problem.
  Keys (*keys)(const std::string& text) = Whole;
  bool (*holdsFor)(const Row& row) = nullptr;  // without it, for all rows
};

// A target must be a table among the sources or a kind among the other names, otherwise every key
// that points to it is reported as missing. Table and column names are matched exactly; a wrong
// column name ends the check with a logic_error as soon as a row of the table is walked. Problems
// come out in this order.
constexpr Reference kReferences[] = {
    {"area_data", "start_dungeon_id", "dungeon_data"},
    {"area_data", "stack_item_id", "stack_item_template"},
    {"area_data", "unlock_stack_item_id", "stack_item_template"},
    {"area_data", "require_stack_item_id", "stack_item_template"},
    {"area_data", "exchange_id", "exchange_shop"},
    {"dungeon_data", "next_dungeon_id", "dungeon_data"},
    {"dungeon_data", "start_stage_id", "stage_data"},
    {"stage_data", "dungeon_id", "dungeon_data"},
    {"stage_data", "enemy_set_id", "townpage"},
    {"stage_data", "item_set_id", "townpage"},
    {"stage_data", "trap_set_id", "townpage"},
    {"stage_data", "goal_set_id", "goal_set_data"},
    {"stage_data", "next_stage_param", "stage_data", NextStages},
    {"stage_data", "driver_param", "map", Layouts},
    {"stage_data", "fixed_room_group_id", "room_data", Groups},
    {"stage_data", "random_room_group_id", "room_data", Groups},
    {"stage_data", "base_name", "map", FirstOfMany},
    {"stage_data", "base_name", "bundle", AllButFirst},
    {"stage_data", "mapchip_name", "mapchip"},
    {"stage_data", "animation_name", "map_animation"},
    {"stage_data", "bgm_name", "sound_list"},
    {"stage_data", "step_sound_name", "sound_list"},
    {"stage_data", "texture_name", "bundle"},
    {"enemy", "prefab_id", "bundle", Figure},
    {"armament_template", "image_id", "bundle", LargeArmament},
    {"armament_template", "image_id", "bundle", WornArmament, IsWorn},
    {"armament_template", "id", "sprite", ArmamentIcon},
    {"vorn_template", "id", "sprite", VornIcon},
    {"stack_item_template", "id", "sprite", StackItemIcon},
    {"item", "mapchip", "sprite"},
    {"home_level", "image_base", "sprite", House},
    {"room_data", "tmx_file_name", "map"},
    {"townpage", "enemy_sets/items/id", "enemy", EnemyOfSet},
    {"townpage", "item_sets/items/id", "item.item_code", ItemOfSet},
    {"townpage", "trap_sets/items/id", "trap.trap_code"},
    {"enemy", "drop_item255", "item.item_code", Drops},
    {"enemy", "card_id", "vorn_template"},
    {"enemy", "attack_sound_name", "sound_list"},
    {"enemy", "enchant_attack_sound_name", "sound_list"},
    {"enemy", "skill_attack_sound_name", "sound_list"},
    {"enemy", "dead_sound_name", "sound_list"},
    {"trap", "soundName", "sound_list"},
    {"goal_set_data", "params", "item.item_code", GoalItems},
    {"item", "stack_item_id", "stack_item_template"},
    {"item", "sound_name", "sound_list"},
    {"sound_list", "filename", "sound", SoundFile},
    {"sound_list", "filename", "sound_list", PlayedSounds},
    {"armament_template", "hit_effect", "bundle"},
    {"vorn_template", "id", "enemy"},
    {"vorn_template", "enemy_no", "enemy.prefab_id"},
    {"vorn_template", "skill_id", "action_skill"},
    {"vorn_template", "pskill_id", "passive_skill"},
    {"vorn_template", "pvp_skill_id", "pvp_skill"},
    {"vorn_template", "pvp_soul_id", "pvp_soul"},
    {"vorn_template", "limit_break_type", "limit_break_type"},
    {"vorn_template", "weapon_ability_id", "ability_template"},
    {"vorn_template", "shield_ability_id", "ability_template"},
    {"vorn_template", "pvp_attribute0", "pvp_attribute"},
    {"vorn_template", "pvp_attribute1", "pvp_attribute"},
    {"vorn_template", "pvp_attribute2", "pvp_attribute"},
    {"vorn_template", "pvp_attribute3", "pvp_attribute"},
    {"vorn_template", "pvp_attribute4", "pvp_attribute"},
    {"passive_skill", "pvp_soul_no", "pvp_soul"},
    {"pvp_unification_rule", "pvp_soul_no", "pvp_soul"},
    {"login_bonus", "sheet_id", "login_sheet"},
    {"login_bonus", "action/stack_items/id", "stack_item_template"},
    {"login_bonus", "action/cards/card_id", "vorn_template"},
    {"login_bonus", "action/arms/arm_id", "armament_template"},
    {"quest_template", "cond_stat", "user_stat_template.name"},
    {"quest_template", "require_id", "quest_template"},
    {"quest_template", "reward/stack_items/id", "stack_item_template"},
    {"quest_template", "reward/cards/card_id", "vorn_template"},
    {"quest_template", "reward/arms/arm_id", "armament_template"},
    {"pvp_grade", "reward/stack_items/id", "stack_item_template"},
    {"pvp_grade", "reward/cards/card_id", "vorn_template"},
    {"pvp_grade", "reward/arms/arm_id", "armament_template"},
    {"emerald_shop_item", "stack_item_id", "stack_item_template"},
    {"emerald_shop_item", "action", "stack_item_template", SoldItems},
    {"emerald_shop_item", "action", "vorn_template", SoldVorns},
    {"emerald_shop_item", "action", "armament_template", SoldArms},
    {"emerald_shop_item", "image", "vorn_template", OfferedVorn},
    {"emerald_shop_item", "image", "armament_template", OfferedArm},
    {"emerald_shop_item", "image", "picture", OfferedPicture},
    {"pack_item", "image", "picture"},
    {"pvp_attribute", "image", "picture", MarkPicture},
    {"dungeon_data", "button_name", "picture"},
    {"exchange_shop", "stack_item_id", "stack_item_template"},
    {"exchange_item", "exchange_shop_id", "exchange_shop"},
    {"exchange_item", "action", "stack_item_template", SoldItems},
    {"exchange_item", "action", "vorn_template", SoldVorns},
    {"exchange_item", "action", "armament_template", SoldArms},
    {"vorn_drop", "id", "stage_data"},
    {"vorn_drop", "enemy_id0", "enemy"},
    {"vorn_drop", "enemy_id1", "enemy"},
    {"vorn_drop", "enemy_id2", "enemy"},
    {"vorn_drop", "enemy_id3", "enemy"},
    {"vorn_drop", "enemy_id4", "enemy"},
    {"dungeon_data", "mission", "stack_item_template", PrizeItems},
    {"dungeon_data", "mission", "vorn_template", PrizeVorns},
    {"dungeon_data", "mission", "armament_template", PrizeArms},
    {"solo_duel", "stage_id", "stage_data"},
    {"solo_duel", "vorn_id", "vorn_template"},
    {"enemy_anim", "attack_distance_id", "enemy_anim_distance"},
    {"enemy_anim", "special_distance_id", "enemy_anim_distance"},
    {"enemy_anim", "attack_anim_id", "enemy_anim_sprite"},
    {"enemy_anim", "special_anim_id", "enemy_anim_sprite"},
    {"enemy_anim_sprite", "table", "sprite"},
};

using KnownKeys = std::map<std::string, std::set<std::string>, std::less<>>;

// Applies one reference at a time and keeps the keys of each target for later ones, as many
// references share a target.
class Checker {
 public:
  Checker(const std::vector<SourceTable>& tables, const OtherNames& others,
          std::vector<std::string>& problems)
      : tables_(tables), problems_(problems) {
    // These names go in first, so KeysOf finds them and does not look for a table with the same
    // name.
    for (const auto& [kind, names] : others) known_[kind].insert(names.begin(), names.end());
  }

  void Check(const Reference& reference) {
    // The reference stays valid although the map may grow later, because std::map does not move
    // its entries.
    const std::set<std::string>& keys = KeysOf(reference.target);
    for (const SourceTable& table : tables_) {
      if (table.name != reference.table) continue;
      for (const SourceRow& row : table.rows) {
        // Some rules hold for part of the rows only, such as the worn picture of an armament.
        if (reference.holdsFor && !reference.holdsFor(*row.row)) continue;
        Walk(*row.row, reference.column, {reference, keys, table, row}, row.line);
      }
    }
  }

 private:
  // What stays the same while Walk goes down into nested rows. It holds only references and must
  // not outlive the call in Check.
  struct Search {
    const Reference& reference;
    const std::set<std::string>& keys;
    const SourceTable& table;
    const SourceRow& source;
  };

  // `line` is where the row stands.
  void Walk(const Row& row, std::string_view path, const Search& search, int line) {
    const auto& [reference, keys, table, source] = search;
    // "enemy_sets/items/id" is split into "enemy_sets" for this row and "items/id" for the rows in
    // it. Without a slash the path is the last column.
    const size_t slash = path.find('/');
    const Column* column = row.Columns().Find(path.substr(0, slash));
    // A mistake in kReferences, not in the content. It is thrown outside the try below, so it ends
    // the check and does not become a problem of some row.
    if (!column) throw std::logic_error("no column " + std::string(reference.column));
    // Lines are kept by the addresses of the row and the column. A column without a line of its
    // own is reported at the one handed down from the row around it.
    const auto given = source.columnLines.find({&row, column});
    if (given != source.columnLines.end()) line = given->second;
    const std::string place = table.file + ":" + std::to_string(line) + ": column " +
                              std::string(reference.column) + ": ";
    for (size_t i = 0; i < column->Count(row); ++i) {
      if (slash != path.npos) {
        // Each nested row is walked with the rest of the path, and this column's line serves as
        // its fallback.
        Walk(column->NestedRow(row, i), path.substr(slash + 1), search, line);
        continue;
      }
      // Inside the loop, so that a malformed value is reported and the next ones are still
      // checked.
      try {
        const std::string text = column->ToText(row, i);
        for (const std::string& key : reference.keys(text)) {
          // An empty text or 0 means that nothing is named, whether or not the target has such a
          // key.
          if (key.empty() || key == "0" || keys.contains(key)) continue;
          problems_.push_back(place + "there is no " + std::string(reference.target) + " " + key);
          // A name that was made of a number is near to many.
          if (!ToInt32(text)) problems_.back() += DidYouMean(key, {keys.begin(), keys.end()});
        }
      } catch (const std::exception& error) {
        problems_.push_back(place + error.what());
      }
    }
  }

  const std::set<std::string>& KeysOf(std::string_view target) {
    if (const auto found = known_.find(target); found != known_.end()) return found->second;
    // The entry is made before it is filled, so a target without any rows is remembered as well
    // and not searched again.
    std::set<std::string>& keys = known_[std::string(target)];
    // "item.item_code" means the column item_code of the table item. Without a dot, the keys are
    // the texts of the first column.
    const size_t dot = target.find('.');
    for (const SourceTable& table : tables_) {
      if (table.name != target.substr(0, dot)) continue;
      for (const SourceRow& row : table.rows) {
        const Master::ColumnList& columns = row.row->Columns();
        const Column* column =
            dot == target.npos ? &columns.All().front() : columns.Find(target.substr(dot + 1));
        keys.insert(column->ToText(*row.row));
      }
    }
    return keys;
  }

  const std::vector<SourceTable>& tables_;
  std::vector<std::string>& problems_;
  // Keys by target, both the given names and those collected so far. Its comparison takes a
  // string_view, so a lookup needs no new string.
  KnownKeys known_;
};

// The game leaves out all areas from the first one on whose dungeons are not as many as it says.
void CheckAreas(const std::vector<SourceTable>& tables, std::vector<std::string>& problems) {
  // All dungeons are collected before any area is looked at, since their tables may come in either
  // order. Rows are recognised by their type, not by the name of their table.
  std::map<int32_t, int32_t> nextDungeon;
  for (const SourceTable& table : tables) {
    for (const SourceRow& row : table.rows) {
      const auto* dungeon = dynamic_cast<const Master::DungeonData*>(row.row.get());
      if (dungeon) nextDungeon[dungeon->Id] = dungeon->NextDungeonId;
    }
  }
  for (const SourceTable& table : tables) {
    for (const SourceRow& row : table.rows) {
      const auto* area = dynamic_cast<const Master::AreaData*>(row.row.get());
      if (!area) continue;
      // Follows the dungeons from the start until an id is unknown or comes up again. With 1 to 2
      // to 3 to 0, where 0 is no dungeon, the chain holds 3 and the walk ends at 0.
      std::set<int32_t> chain;
      int32_t id = area->StartDungeonId;
      while (nextDungeon.contains(id) && chain.insert(id).second) id = nextDungeon[id];
      const std::string place = table.file + ":" + std::to_string(row.line) + ": ";
      // The last id is in the chain only if the walk stopped at a repeat, as with 1 to 2 to 1. An
      // id that stopped it by being unknown was never added.
      if (chain.contains(id)) {
        problems.push_back(place + "the dungeons of this area lead back to " + std::to_string(id));
      } else if (static_cast<int32_t>(chain.size()) != area->MaxDungeon) {
        // A start that is no dungeon leaves the chain empty, and is reported here with 0 unless
        // the area asks for none.
        problems.push_back(place + "column max_dungeon: the chain of this area has " +
                           std::to_string(chain.size()) + " dungeons");
      }
    }
  }
}

}  // namespace

std::string NamedBy(std::string_view table, std::string_view column) {
  // A set, so that a target with two rules for the column is told once: image_id of
  // armament_template gives just "bundle". It also puts the names in alphabetical order.
  std::set<std::string_view> targets;
  for (const Reference& reference : kReferences) {
    if (reference.table == table && reference.column == column) targets.insert(reference.target);
  }
  // Stays empty for a column that names nothing, which ShowColumnsOf takes as a sign to leave out
  // the brackets.
  std::string text;
  for (const std::string_view target : targets) {
    text.append(text.empty() ? "" : ", ").append(target);
  }
  return text;
}

void CheckReferences(const std::vector<SourceTable>& tables, const OtherNames& others,
                     std::vector<std::string>& problems) {
  // One Checker serves all references, so the keys of a target are collected only once.
  Checker checker(tables, others, problems);
  for (const Reference& reference : kReferences) checker.Check(reference);
  CheckAreas(tables, problems);
}

}  // namespace Packing
