#pragma once

// What the game's web view shows of the server: plain HTML with links, without scripts or forms.

#include <optional>
#include <string>
#include <string_view>

namespace gameserver {

class World;

struct PageRequest {
  std::string_view path;  // "help", "exchange/list/4"
  std::string_view query;
  std::string_view userAgent;
};

// None for a path that there is not. The player is known by "device_id" in the query, or by the
// secret code in the user agent. Only "exchange/buy/" changes what the player owns.
std::optional<std::string> Page(World& world, PageRequest request);

}  // namespace gameserver
