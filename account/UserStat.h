#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace Master {

class UserStatTemplate;

// How often the player has done something that the server counts.
struct UserStat {
  int32_t StatId = 0;
  int32_t Num = 0;
  int32_t OrigNum = 0;  // as the server last said

  const std::shared_ptr<UserStatTemplate>& Template() const;  // throws when there is none
  const std::string& Name() const;
  std::string Desc() const;  // in the player's language

  static void Register();
};

}  // namespace Master
