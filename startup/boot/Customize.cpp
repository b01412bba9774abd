/*
 * Reads the downloaded server list and keeps the entries that can be used. Each entry of type
 * "server" is checked for its texts and address; the good ones are gathered apart and replace the
 * shared list only at the end.
 */
#include "startup/boot/Customize.h"

#include "engine/system/Error.h"
#include "engine/system/Log.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/text/Uri.h"

using MarloxLib::Qs::JsonExtension;

namespace {

// Null for what has no members, too.
const Json* Member(const Json& json, std::string_view key) {
  return json.is_object() ? JsonExtension::Find(json, key) : nullptr;
}

bool IsUsable(const Json& entry) {
  const Json* attributes = Member(entry, "attributes");
  // All three must be texts that are not empty; one missing rules the entry out.
  for (const char* key : {"name", "webapiURL", "webviewURL"}) {
    const Json* value = attributes ? Member(*attributes, key) : nullptr;
    if (!value || !value->is_string() || value->get_ref<const std::string&>().empty()) return false;
  }
  // The texts are known to exist here. The web API address must also count as private.
  return Uri((*attributes)["webapiURL"].get_ref<const std::string&>()).IsPrivate();
}

}  // namespace

void Pelquin::Customize::ReadServerList(std::string_view text) {
  const Json list = MarloxLib::Qs::JsonUtil::Deserialize(text);
  const Json* entries = Member(list, "data");
  if (!entries || !entries->is_array()) throw engine::Error("The server list has no entries");

  std::vector<ServerSetting> servers;
  for (const Json& entry : *entries) {
    const Json* type = Member(entry, "type");
    // Entries of other types are passed over without a log line.
    if (!type || *type != "server") continue;
    if (IsUsable(entry)) {
      servers.push_back({JsonExtension::GetOrDefault(entry, "id", ""), entry["attributes"]});
    } else {
      engine::Log::Error("A server of the list has no name or no address");
    }
  }
  if (servers.empty()) throw engine::Error("The server list names no server");
  // Reached only with at least one server, so a throw above leaves the former list as it was.
  ServerSettings = std::move(servers);
}
