#include "tools/pack/checks/MapCheck.h"

#include <set>

#include "dungeon/generation/spawn/Enemys.h"
#include "dungeon/map/events/EventLanguage.h"
#include "dungeon/map/events/EventText.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonReader.h"
#include "tools/pack/checks/SkillCheck.h"

namespace Packing {
namespace {

using Cell = TmxData::MapChipData;
using RogueLib::EventText;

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
      if ((room.mapChipDataList[i].attribute >> 4 & side.bit) == 0) continue;
      isDrawn = true;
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
  constexpr int kFirstFixed = RogueLib::MAP::Spawn::Enemys::ENEMY_START;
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

// A type of the maker's own lies dormant until another command calls it by its name.
bool IsCalled(const SourceMap& map, const Content& content, const std::string& type) {
  return map.file.text.find("," + type) != std::string::npos || content.ScriptsMention(type);
}

// The game looks the translation up by the Japanese text.
bool IsTranslated(const Content& content, const std::string& message) {
  for (const SourceFile& file : content.sources.texts) {
    if (!file.name.ends_with("pqPatchMapEventMsg.txt")) continue;
    const Json texts = ReadJson(file.text);
    const auto found = texts.find(message);
    return found != texts.end() && found->contains("en");
  }
  return true;  // a content without translations
}

void CheckEvent(const Content& content, const SourceMap& map, const std::string& text) {
  const Json event = ReadJson(text);
  const std::string type = EventText::Member(event, "type");
  const Place place = content.At(map.file, text.substr(0, text.find(',')));
  const SkillCheck check(content, place);
  check.Object(event, RogueLib::EventLanguage::Keys());
  if (!IsCalled(map, content, type)) {
    place.Expect("type of event", type, {"action", "message", "trigger", "object"});
  }
  if (type == "trigger" && !event.contains("triggerType")) {
    place.Report("the key 'triggerType' is missing");
  }
  if (const std::string skill = EventText::Member(event, "enchantParam"); !skill.empty()) {
    check.Skill(ReadJson(EventText::WithQuotes(skill)), {RogueLib::Key::Text("target")});
  }
  for (const char* key : {"message", "False_message"}) {
    const std::string message = EventText::Member(event, key);
    if (message.empty() || IsTranslated(content, message)) continue;
    place.Report("files/pqPatchMapEventMsg.txt has no English for '" + message + "'");
  }
}

void CheckCommands(const Content& content, const SourceMap& map) {
  std::set<std::string> skills, events;
  for (const Cell& cell : map.source.map.mapChipDataList) {
    if (cell.damageCommand.starts_with('{')) skills.insert(cell.damageCommand);
    if (cell.eventCommand.starts_with('{')) events.insert(cell.eventCommand);
  }
  for (const std::string& skill : skills) {
    SkillCheck(content, content.At(map.file, skill.substr(0, 40))).Skill(ReadJson(skill));
  }
  for (const std::string& event : events) {
    try {
      CheckEvent(content, map, event);
    } catch (const std::exception& error) {
      content.At(map.file, event.substr(0, event.find(','))).Report(error.what());
    }
  }
}

}  // namespace

void CheckMaps(const Content& content) {
  for (const SourceMap& map : content.sources.maps) {
    CheckDoors(content, map);
    CheckEnemies(content, map);
    CheckCommands(content, map);
  }
}

}  // namespace Packing
