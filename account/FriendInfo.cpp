/*
 * Builds a friend's record from JSON, bringing its status to a number first, and looks up the row
 * of its grade.
 */
#include "account/FriendInfo.h"

#include "foundation/json/Json.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/json/RegisterRecord.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/meta/PvpGrade.h"

namespace Master {

std::shared_ptr<FriendInfo> FriendInfo::Read(Json json) {
  constexpr std::string_view kStatusNames[] = {"nothing", "signaling", "signaled", "linked"};
  if (Json& status = json["status"]; status.is_string()) {
    // A name's place in the list is its number, so the order must match FriendStatus: "Signaled"
    // gives 2. An unknown name stays as it is.
    const auto* found = std::ranges::find(kStatusNames, AsciiLower(status.get<std::string>()));
    if (found != std::end(kStatusNames)) status = found - kStatusNames;
  } else if (status.is_null()) {
    status = 0;
  }
  return std::make_shared<FriendInfo>(MarloxLib::Qs::JsonUtil::Deserialize<FriendInfo>(json));
}

std::shared_ptr<PvpGrade> FriendInfo::GradeClass() const {
  return Grade >= 0 && Grade < std::ssize(PvpGrade::List) ? PvpGrade::List[Grade] : nullptr;
}

void FriendInfo::Register() { RegisterRecord<FriendInfo>("Master.FriendInfo"); }

}  // namespace Master
