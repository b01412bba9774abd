#pragma once

#include <functional>
#include <string_view>

#include "foundation/json/JsonFwd.h"
#include "foundation/ports/Port.h"

// The game server, for libraries before its client.
class GameServer {
 public:
  using Answer = std::function<void(const Json& answer)>;

  virtual ~GameServer() = default;

  // Calls an API such as "user/get_all". Who asks hears of success only: all failures are shown to
  // the player.
  virtual void Request(std::string_view /*apiName*/, const Json& /*body*/, Answer /*onSuccess*/) {}
  // A line for the server's log, once the account is there.
  virtual void SendLog(std::string_view /*message*/, const Json& /*details*/) {}
};
