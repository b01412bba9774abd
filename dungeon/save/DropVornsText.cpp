/*
 * Turns won vorns into a JSON array and back by walking the type's member list in both directions,
 * so a member added to that list is written and read without a change here.
 */
#include "dungeon/save/DropVornsText.h"

#include "foundation/json/Json.h"
#include "foundation/json/JsonUtil.h"

namespace RogueLib::LOADSAVE {

using MAP::Spawn::DropVorns;
using MarloxLib::Qs::JsonUtil;
using MarloxLib::Qs::RecordTypeOf;

std::string DropVornsText(std::vector<DropVorns> drops) {
  Json list = Json::array();
  for (DropVorns& drop : drops) {
    Json& object = list.emplace_back(Json::object());
    for (const auto& member : RecordTypeOf<DropVorns>().Members()) {
      object[std::string(member.name)] = JsonUtil::Write(*member.type, member.Of(&drop));
    }
  }
  return list.dump();
}

std::vector<DropVorns> ParseDropVorns(std::string_view text) {
  std::vector<DropVorns> drops;
  for (const Json& object : JsonUtil::Deserialize(text)) {
    if (!object.is_object()) throw JsonError("A won vorn is no object");
    DropVorns& drop = drops.emplace_back();
    for (const auto& member : RecordTypeOf<DropVorns>().Members()) {
      const auto value = object.find(member.name);
      // A member that the object lacks keeps the value of a fresh DropVorns, and a name that is no
      // member is passed over; neither is an error.
      if (value != object.end()) JsonUtil::Read(*value, *member.type, member.Of(&drop));
    }
  }
  return drops;
}

}  // namespace RogueLib::LOADSAVE
