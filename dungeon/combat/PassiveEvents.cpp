#include "dungeon/combat/PassiveEvents.h"

namespace RogueLib {
namespace {

PassiveEvent SkillEvent(std::string_view name, SkillKeys keys = {}) {
  using namespace Key;
  keys.insert(keys.end(), {Truth("only_samurai"), Truth("only_dead"), Truth("for_dead"),
                           Of(Form::Traits, "target_without"), Of(Form::Traits, "target_only"),
                           Truth("no_effect")});
  return {name, true, std::move(keys)};
}

PassiveEvent AskedEvent(std::string_view name, SkillKeys keys = {}) {
  keys.push_back(Key::Truth("no_effect"));
  return {name, false, std::move(keys)};
}

// Factors on a hit, by what it is and by who deals it; and the same from "need_brave" on.
SkillKeys GuardTables() {
  SkillKeys keys;
  for (const char* name : {"element", "damage_floor", "racetype", "area", "status", "element_brave",
                           "damage_floor_brave", "racetype_brave", "area_brave", "status_brave"}) {
    keys.push_back(Key::Of(Key::Form::Factors, name));
  }
  return keys;
}

}  // namespace

const std::vector<PassiveEvent>& PassiveEvents() {
  using namespace Key;
  static const std::vector<PassiveEvent> events = {
      SkillEvent("on_calc_status"),  // a new run
      SkillEvent("on_start"),        // the first floor is entered
      SkillEvent("on_start2"),       // the first decision on it
      SkillEvent("on_start3"),       // the first decision on a later floor
      SkillEvent("on_floor"),
      SkillEvent("on_new_room"),
      SkillEvent("on_trap"),
      SkillEvent("on_drink"),
      SkillEvent("on_enchant"),  // the player's strike has hit
      SkillEvent("on_kill"),
      SkillEvent("on_burst"),
      SkillEvent("on_brave_chain"),
      SkillEvent("on_brave_zone"),
      SkillEvent("on_bow_kind"),  // in place of the arrow's own skill
      SkillEvent("on_damage", {Chance("below_hp")}),
      SkillEvent("on_dead"),
      SkillEvent("on_counter"),
      SkillEvent("on_revenge", {Of(Form::Answered, "revenge_type").Needed()}),
      AskedEvent("on_awake"),  // lowers the chance that sleepers wake
      AskedEvent("on_walk_recover"),
      AskedEvent("on_heal"),
      AskedEvent("on_attack"),  // strengthens its own vorn's part of the strike
      AskedEvent("on_critical_check"),
      AskedEvent("on_critical"),
      AskedEvent("on_bow"),
      AskedEvent("on_bow_power"),
      AskedEvent("on_brave_down"),
      AskedEvent("on_pick_gold"),
      AskedEvent("on_get_wand", {Chance("durability"), Of(Form::ItemCode, "code")}),
      AskedEvent("on_under_attack", {Word("type", {"emergency"})}),
      AskedEvent("on_protect"),
      AskedEvent("on_guard", GuardTables()),
  };
  return events;
}

const std::vector<PassiveWords>& PlainPassives() {
  static const std::vector<PassiveWords> plain = {
      {"", {"BOW", "BURSTHP", "CUREUP", "EMERGENCY", "EXPLOSION", "KILLDRAIN"}},
      {"STATUS", {"HP", "TURN", "ATTACK", "DEFENSE", "CRITICAL", "UPGOLD", "SNEAK", "MISSUP"}},
      {"ATTACK", {"SURPRISE", "SNIPER"}},
      {"APPEND", {"WAND", "WAND_S"}},
      {"PROTECT", {"ALL", "TRAP", "ATTACK", "DOUBLE_ATTACK"}, true},
      {"BIND", {}, true},
      {"ENCHANT", {}, true},
  };
  return plain;
}

}  // namespace RogueLib
