#pragma once

// The game servers that players can choose from, as the list on the settings server names them.

#include <string>
#include <string_view>
#include <vector>

#include "foundation/json/Json.h"
#include "foundation/locale/pqLocalization.h"

namespace Pelquin {

class Customize : public pqLocalization {
 public:
  struct ServerSetting {
    std::string Id;
    Json Attributes;  // "name", "webapiURL", "webviewURL" and perhaps "configure", its settings
  };

  static inline std::vector<ServerSetting> ServerSettings;  // in the order of the list

  // Takes over a list that was downloaded. Entries that no player could use are left out and
  // logged. Throws when none is left; the servers of before stay then.
  static void ReadServerList(std::string_view text);
};

}  // namespace Pelquin
