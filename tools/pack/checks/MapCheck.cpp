/*
 * Checks each room map in turn: that its doors are drawn and open, that its chips and enemies
 * exist, and that the JSON in the commands of its cells has known keys and values. Commands are
 * gathered into sets first, so that one that covers many cells is judged once. Each is parsed
 * under Place::Try, which turns an exception into a report. Skills go to SkillCheck and events to
 * EventCheck, which leaves the skills inside an event to SkillCheck too.
 */
#include "tools/pack/checks/MapCheck.h"

#include <algorithm>
#include <set>

#include "dungeon/generation/spawn/Enemys.h"
#include "dungeon/map/events/EventLanguage.h"
#include "dungeon/map/events/EventText.h"
#include "dungeon/specials/SpecialRegistry.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonReader.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/core/ColumnTexts.h"
#include "tools/pack/checks/SkillCheck.h"

namespace Packing {
namespace {

using Cell = TmxData::MapChipData;
using RogueLib::EventLanguage;
using RogueLib::EventText;

// One side of a room, with the step from its door inwards. y grows to the south, so from a north
// door the step is +1 in y.
struct Side {
  const char* name;
  int bit;     // of RoomInfo::Direction; in a door's attribute it stands four places higher
  int dx, dy;  // into the room
};
constexpr Side kSides[] = {
    {"north", 1, 0, 1}, {"south", 2, 0, -1}, {"east", 4, -1, 0}, {"west", 8, 1, 0}};

void CheckDoors(const Content& content, const SourceMap& map) {
  const TmxData& room = map.source.map;
  for (const Side& side : kSides) {
    if ((map.source.info->Direction & side.bit) == 0) continue;
    bool isDrawn = false, isBlocked = false;
    for (int i = 0; i < room.width * room.height; ++i) {
      // The shift binds before the `&`. A north door has 16 in its attribute, as 16 >> 4 is 1, and
      // a west door 128, as 128 >> 4 is 8.
      if ((room.mapChipDataList[i].attribute >> 4 & side.bit) == 0) continue;
      isDrawn = true;
      // In a room 10 wide, cell 23 is x 3, y 2; one step in from a north door there is x 3, y 3,
      // cell 33.
      const int x = i % room.width + side.dx, y = i / room.width + side.dy;
      if (x < 0 || y < 0 || x >= room.width || y >= room.height) continue;
      if (IsWall(room.mapChipDataList[y * room.width + x])) isBlocked = true;
    }
    const Place place = content.At(map.file, "doors:");
    if (!isDrawn) place.Report(std::string("no door is drawn in the ") + side.name);
    if (isBlocked) place.Report(std::string("a wall stands behind the door in the ") + side.name);
  }
}

void CheckEnemies(const Content& content, const SourceMap& map) {
  // Lower types are not looked up. The first fixed type stands for enemy id 1 and the next for 2,
  // hence the `- 1` below.
  constexpr int kFirstFixed = RogueLib::MAP::Spawn::Enemys::ENEMY_START;
  // Ordered, so that the places of a party battle, all types up to 30, can go as one range; and
  // each type is reported once.
  std::set<int> types;
  for (const Cell& cell : map.source.map.mapChipDataList) {
    if (cell.enemyType >= kFirstFixed) types.insert(cell.enemyType);
  }
  // The field of a party battle has the places of its two parties from 11 and from 21 on.
  if (types.contains(11) && types.contains(21)) types.erase(types.begin(), types.upper_bound(30));
  for (const int type : types) {
    content.At(map.file, "enemyType " + std::to_string(type))
        .Expect("enemy", std::to_string(type - (kFirstFixed - 1)), content.Values("enemy", "id"));
  }
}

// Where there is no such chip, the floor has a hole.
void CheckChips(const Content& content, const SourceMap& map) {
  for (const auto& [line, chip] : map.source.chips) {
    const std::string number = std::to_string(chip);
    if (chip == 0 || std::ranges::count(content.sources.sprites, "chip" + number) > 0) continue;
    content.At(map.file, line).Report("there is no chip " + number);
  }
}

// A type of the maker's own lies dormant until another command, in whatever room, calls it.
bool IsCalled(const Content& content, const std::string& type) {
  const auto calls = [&](const SourceMap& map) {
    // The comma sets a call apart: in an event's own JSON a quote stands before the type.
    return map.file.text.find("," + type) != std::string::npos;
  };
  return std::ranges::any_of(content.sources.maps, calls) || content.ScriptsMention(type);
}

// The game looks the translation up by the Japanese text.
bool IsTranslated(const Content& content, const std::string& message) {
  for (const SourceFile& file : content.sources.texts) {
    // The first filled file of this name decides, and an entry counts only with an "en" in it.
    if (!file.name.ends_with("pqPatchMapEventMsg.txt") || file.text.empty()) continue;
    const Json texts = ReadJson(file.text);
    const auto found = texts.find(message);
    return found != texts.end() && found->contains("en");
  }
  return true;  // a content without translations
}

// Of two keys with one name, the game reads only the last.
void CheckRepeatedKeys(const Place& place, std::string_view text) {
  // One set of names for each object that is open, the innermost last. {"a":1,"b":{"a":2}} passes,
  // as the inner "a" goes into a set of its own; {"a":1,"a":2} is reported.
  std::vector<std::set<std::string>> objects;
  const auto note = [&](int, Json::parse_event_t part, const Json& parsed) {
    if (part == Json::parse_event_t::object_start) objects.emplace_back();
    if (part == Json::parse_event_t::object_end) objects.pop_back();
    if (part == Json::parse_event_t::key && !objects.back().insert(parsed).second)
      place.Report("there are two keys '" + parsed.get<std::string>() + "'");
    return true;
  };
  // The parse is run for its callback alone. Its result is dropped, because there the repeated
  // keys are already one.
  [[maybe_unused]] const Json parsed = Json::parse(text, note);
}

// Throws when the text cannot be parsed, so it is called inside a Place::Try.
Json Parsed(const Place& place, std::string_view text) {
  CheckJson(text);  // which says where it breaks
  CheckRepeatedKeys(place, text);
  return ReadJson(text);
}

// One event command, and what the texts in it hold.
class EventCheck {
 public:
  // Keeps references to the place and the event, which must outlive it; CheckCommands runs it at
  // once.
  EventCheck(const Content& content, const Place& place, const Json& event)
      : content_(content), place_(place), check_(content, place), event_(event) {}

  void Run() const {
    const std::string type = Text("type");
    if (type == "variable") return;  // holds values under any names
    const Words types = {"action", "message", "trigger", "object"};
    // A type that some map or script calls is taken without a look at the list. For an unknown one
    // the rest is skipped, since the type decides which keys are read.
    if (!IsCalled(content_, type) && !place_.Expect("type of event", type, types)) return;
    CheckKeys(type);
    if (type == "trigger" && Text("triggerType") == "dead")
      place_.Try([&] { CheckVictims(Text("targetEnemyId")); }, "targetEnemyId");
    Try("driverParam", &EventCheck::CheckDriverParam);
    Try("enchantParam", &EventCheck::CheckEnchantParam);
    Try("damagefloor", &EventCheck::CheckDamageFloor);
    Try("roomEnemy", &EventCheck::CheckRoomEnemy);
    Try("directteleport", &EventCheck::CheckWarp);
    for (const char* key : {"message", "False_message"}) {
      const std::string message = Text(key);
      if (!NeedsEnglish(message) || IsTranslated(content_, message)) continue;
      place_.Report("files/pqPatchMapEventMsg.txt has no English for '" + message + "'");
    }
  }

 private:
  using Keys = RogueLib::SkillKeys;

  std::string Text(const char* key) const { return EventText::Member(event_, key); }

  void Try(const char* key, void (EventCheck::*check)(const std::string&) const) const {
    // Each parameter has its own Try, so that a broken one is reported under its key and the next
    // are still checked.
    if (event_.contains(key)) place_.Try([&] { (this->*check)(Text(key)); }, key);
  }

  // What only other types read is better named as such than as a slip.
  void CheckKeys(const std::string& type) const {
    const Keys keys = EventLanguage::Keys(type);
    Words known;
    for (const char* any : {"action", "trigger"}) {
      for (const RogueLib::SkillKey& key : EventLanguage::Keys(any)) known.push_back(key.name);
    }
    // Keys that are reported here leave the copy, or Object below would report them a second time
    // as unknown.
    Json read = event_;
    for (const auto& [key, value] : event_.items()) {
      if (std::ranges::count(keys, key, &RogueLib::SkillKey::name) > 0) continue;
      read.erase(key);
      if (!place_.Expect("key", key, known)) continue;
      place_.Report("an event of the type '" + type + "' does not read '" + key + "'");
    }
    check_.Object(read, keys);
  }

  void CheckVictims(const std::string& ids) const {
    const std::vector<int32_t> victims = Master::ParseIntegers(ids, ',');
    if (victims.empty()) place_.Report("'targetEnemyId' names nobody");
    for (const int id : victims) {
      // 0 is passed over: of "3,0,7" only 3 and 7 must be enemies.
      if (id != 0) place_.Expect("enemy", std::to_string(id), content_.Values("enemy", "id"));
    }
  }

  void CheckDriverParam(const std::string& text) const {
    using namespace RogueLib::Key;
    const Json param = Parsed(place_, EventText::WithQuotes(text));
    // Text is qualified because this class has a method of that name, which would be found first.
    // These keys stand before those of skills, as SkillCheck::Object takes the first of a name.
    Keys keys = {Word("target", {"enemy"}).Exact(), Whole("enemyId"), RogueLib::Key::Text("add"),
                 Of(Form::Driver, "remove"), Truth("updateStatus")};
    for (RogueLib::SkillKey key : RogueLib::SpecialRegistry::KeysOfSkills()) {
      if (key.name == "special") continue;
      // With an 'enemyId' the keys that a skill needs become optional; without it they stay as
      // they are.
      key.isNeeded &= !param.contains("enemyId");
      keys.push_back(std::move(key));
    }
    check_.Object(param, keys);
    check_.DriverParams(EventText::Member(param, "add"));
  }

  void CheckEnchantParam(const std::string& text) const {
    using namespace RogueLib::Key;
    check_.Skill(Parsed(place_, EventText::WithQuotes(text)),
                 {Word("target", {"enemy", "both", "player"}).Exact().Needed(), Whole("enemyId")});
  }

  void CheckDamageFloor(const std::string& text) const {
    using namespace RogueLib::Key;
    const Json param = Parsed(place_, text);
    check_.Object(param, {RogueLib::Key::Text("json"),  // without it, the ground is safe again
                          Groups("pos", {Whole("dx"), Whole("dy")}).Needed(), Truth("refresh")});
    // The skill is a text inside this object, so it needs a parse of its own.
    const std::string skill = EventText::Member(param, "json");
    if (!skill.empty()) check_.Skill(Parsed(place_, EventText::WithQuotes(skill)));
  }

  void CheckRoomEnemy(const std::string& list) const {
    for (const EventText::Items& triple : EventText::Groups(list, 3, ':')) {
      // Any case and any ending pass, as in "DRIVERPARAM2". For anything else Expect cannot find a
      // match, and it reports.
      if (!AsciiLower(triple[0]).starts_with("driverparam"))
        place_.Expect("part of 'roomEnemy'", triple[0], {"driverParam"});
      check_.DriverParams(triple[1]);
    }
  }

  void CheckWarp(const std::string& list) const {
    using namespace RogueLib::Key;
    for (const EventText::Warp& warp : EventText::Warps(list)) {
      // Wrapped in an object of one key, the condition gets the same test as in a skill.
      check_.Object({{"condition", warp.condition}}, {Of(Form::Condition, "condition")});
      if (!warp.isNamed) {
        // The numbers are dropped: what these calls throw becomes a report through the Try around
        // this check.
        EventText::Integer(warp.dx);
        EventText::Integer(warp.dy);
      } else if (!EqualIgnoringCase(warp.name, "start")) {
        place_.Expect("event with the name", warp.name, content_.EventWords("name"));
      }
    }
  }

  const Content& content_;
  const Place& place_;
  const SkillCheck check_;
  const Json& event_;
};

// The line on which the text of a cell begins. Others may begin in the same way.
Place PlaceOf(const Content& content, const SourceMap& map, std::string_view text) {
  std::string_view longest;
  for (std::string_view line : Split(map.file.text, "\n")) {
    line = Trim(line.substr(std::min(line.find('{'), line.size())));
    if (line.size() > longest.size() && text.starts_with(line)) longest = line;
  }
  return content.At(map.file, longest);
}

void CheckCommands(const Content& content, const SourceMap& map) {
  std::set<std::string> skills, events;
  for (const Cell& cell : map.source.map.mapChipDataList) {
    if (cell.damageCommand.starts_with('{')) skills.insert(cell.damageCommand);
    if (cell.eventCommand.starts_with('{')) events.insert(cell.eventCommand);
  }
  for (const std::string& skill : skills) {
    const Place place = PlaceOf(content, map, skill);
    place.Try([&] { SkillCheck(content, place).Skill(ReadJson(skill)); });
  }
  for (const std::string& event : events) {
    const Place place = PlaceOf(content, map, event);
    place.Try([&] {
      const Json json = Parsed(place, event);
      EventCheck(content, place, json).Run();
    });
  }
}

}  // namespace

void CheckMaps(const Content& content) {
  for (const SourceMap& map : content.sources.maps) {
    CheckDoors(content, map);
    CheckChips(content, map);
    CheckEnemies(content, map);
    CheckCommands(content, map);
  }
}

}  // namespace Packing
