/*
 * Builds the lookup tables of a record: each member's JSON name is worked out once, at
 * construction, and stands at the same index as its member. Both searches run from the front, so
 * the first match wins, and what they return points into the RecordType's own list.
 */
#include "foundation/json/Members.h"

#include <algorithm>

#include "foundation/json/StringExtensions.h"
#include "foundation/text/Text.h"

namespace MarloxLib::Qs {

RecordType::RecordType(std::string_view name, std::vector<Member> members, void (*afterRead)(void*))
    : name_(name), members_(std::move(members)), afterRead_(afterRead) {
  // Reads members_, since the parameter has been moved from.
  for (const Member& member : members_) {
    jsonNames_.push_back(StringExtensions::ToDelimitedString(member.name, '_'));
  }
}

const Member* RecordType::Find(std::string_view name) const {
  const auto found = std::ranges::find(members_, name, &Member::name);
  return found == members_.end() ? nullptr : &*found;
}

const Member* RecordType::FindJson(std::string_view jsonName) const {
  auto found = std::ranges::find(jsonNames_, jsonName);
  if (found == jsonNames_.end()) {
    found = std::ranges::find_if(
        jsonNames_, [&](const std::string& name) { return EqualIgnoringCase(name, jsonName); });
  }
  return found == jsonNames_.end() ? nullptr : &members_[found - jsonNames_.begin()];
}

}  // namespace MarloxLib::Qs
