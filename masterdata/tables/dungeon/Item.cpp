/*
 * Keeps the Param text of an item together with its parsed form and answers questions about the
 * item. Queries that need the JSON go through Member, which gives null while none is held, so they
 * fall back to a default.
 */
#include "masterdata/tables/dungeon/Item.h"

#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/json/JsonUtil.h"
#include "masterdata/tables/core/DefineRow.h"

namespace Master {

using MarloxLib::Qs::JsonExtension;
using MarloxLib::Qs::JsonUtil;

template class RowOf<Item>;

void Item::SetParamJson(Json json) {
  // The text must be written before the move empties json.
  Param = json.dump();
  paramJson_ = std::make_shared<const Json>(std::move(json));
}

void Item::SetParam(std::string text) {
  if (text.starts_with('{')) {
    // Parsing comes before Param changes, so if it throws, both keep their old values.
    paramJson_ = std::make_shared<const Json>(JsonUtil::Deserialize(text));
  } else if (paramJson_) {
    // Other text leaves an empty object where JSON was held before; otherwise the pointer stays
    // null.
    paramJson_ = std::make_shared<const Json>(Json::object());
  }
  Param = std::move(text);
}

bool Item::IsGold() const { return Type.empty() && FittingType == "money"; }
bool Item::IsArrow() const { return Type.empty() && FittingType == "arrow"; }
bool Item::IsFolder() const { return FittingType == "folder"; }
bool Item::IsInEx() const { return FittingType == "ex_stack_"; }

bool Item::IsTakeFromFolder() const {
  const Json* property = Member("property");
  // True unless the property says otherwise.
  return !property || JsonExtension::GetOrDefault(*property, "take_from_folder", true);
}

bool Item::IsSpecialSkill() const {
  return Attribute == "special" && (Member("special") || Member("specials"));
}

// The numbers from FateOfFolder are cast unchecked, so they must match the values of both enums.
Item::ACTION_PUTON_TYPE Item::IfPutOn() const { return ACTION_PUTON_TYPE{FateOfFolder("put_on")}; }
Item::ACTION_THROW_TYPE Item::IfThrow() const { return ACTION_THROW_TYPE{FateOfFolder("throw")}; }

const Json* Item::ActionCommand(std::string_view eventName) const {
  const Json* action = Member("action");
  // The pointer leads into paramJson_ and can dangle once SetParam or SetParamJson replaces that
  // object.
  return action ? JsonExtension::Find(*action, eventName) : nullptr;
}

const Json* Item::Member(const char* name) const {
  return paramJson_ ? JsonExtension::Find(*paramJson_, name) : nullptr;
}

int Item::FateOfFolder(const char* event) const {
  const Json* property = Member("property");
  if (!property) return 0;
  const std::string fate = JsonExtension::GetOrDefault(*property, event, "");
  // An unknown word counts as 0, NONE, just like a missing entry.
  return fate == "broken" ? 1 : fate == "lost" ? 2 : fate == "not" ? 3 : 0;
}

}  // namespace Master
