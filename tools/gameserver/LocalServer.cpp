/*
 * Sorts web requests by their address: GET leads to the server list, the content, banners and
 * pages, and other methods lead to the calls of the Api. Answer first strips the server's own
 * address and the query, then each branch strips its prefix and works with the rest. All share one
 * Realm. Work on accounts goes through a World made for the occasion, and its Commit has to come
 * last.
 */
#include "tools/gameserver/LocalServer.h"

#include "contentstore/ServedFiles.h"
#include "engine/system/Log.h"
#include "foundation/text/Uri.h"
#include "tools/gameserver/Addresses.h"
#include "tools/gameserver/Api.h"
#include "tools/gameserver/Pages.h"
#include "tools/gameserver/world/Account.h"

using engine::WebAnswer;

namespace {

// The closing slash leaves the bare name of the call after TakePrefix, and keeps out paths that
// merely begin with the same letters.
const std::string kCallsPath = std::string(gameserver::kApiPath) + "/";

// Only a missing body is a 404; an empty one is still a 200.
WebAnswer Found(std::string type, std::optional<std::string> body) {
  if (!body) return {404, "404 Not Found", {}, {}};
  return {200, "", {{"CONTENT-TYPE", std::move(type)}}, std::move(*body)};
}

WebAnswer NotFound() { return Found({}, std::nullopt); }

// The path changes only when the prefix fits, so several prefixes can be tried one after the
// other.
bool TakePrefix(std::string_view& path, std::string_view prefix) {
  if (!path.starts_with(prefix)) return false;
  path.remove_prefix(prefix.size());
  return true;
}

// The name is only compared, never made into a path.
std::optional<std::string> ReadNamed(const engine::Path& folder, std::string_view name) {
  for (const engine::Path& file : engine::Files::List(folder)) {
    if (file.filename() == name) return engine::Files::Read(file);
  }
  return std::nullopt;
}

}  // namespace

// The Api holds on to the realm by reference, so the realm is made first and, by the order of the
// members, destroyed last.
LocalServer::LocalServer(std::string address, engine::Path packedStore, engine::Path accounts)
    : realm_(std::make_unique<gameserver::Realm>(std::move(address), std::move(packedStore),
                                                 std::move(accounts))),
      api_(std::make_unique<gameserver::Api>(*realm_)) {}

// Stands here because the header only declares Realm and Api, and unique_ptr needs the whole types
// to delete them.
LocalServer::~LocalServer() = default;

// The address must end in '/', since the parts are simply joined: "x/" gives "x/hosts.txt".
std::string LocalServer::SettingsOfGame(const std::string& address) {
  return "Url.HostSettings=" + address + "\nUrl.HostSettingsDebug=" + address +
         "\nUrl.HostList=" + address + "hosts.txt\nUrl.DefaultWebApi=" + address +
         gameserver::kApiPath + "\nUrl.HomePage=" + address + gameserver::kPagesPath + "\n";
}

std::string LocalServer::SettingsOfGame() const { return SettingsOfGame(realm_->address); }

void LocalServer::WithAccount(std::string_view device,
                              const std::function<void(gameserver::Account&)>& work) {
  gameserver::World world(*realm_, false);
  gameserver::Account* account = world.FindByDevice(device);
  work(account ? *account : world.NewAccount(device));
  // Not reached when the work throws, so a half-done change is not committed.
  world.Commit();
}

WebAnswer LocalServer::Answer(const engine::WebCall& call) {
  std::string_view path = call.address;
  if (!TakePrefix(path, realm_->address)) return NotFound();
  // Without a '?' the whole path stays. The query is not lost: GetPage takes it from the full
  // address.
  path = path.substr(0, path.find('?'));
  const std::string language = gameserver::HeaderOf(call, "Accept-Language");
  // Only the beginning of the header counts, so "en,ja" is answered in English.
  const bool inJapanese = language.starts_with("ja") || language.starts_with("jp");
  if (call.method == "GET") return Get(path, call, inJapanese);
  return TakePrefix(path, kCallsPath) ? api_->Answer(path, call, inJapanese) : NotFound();
}

WebAnswer LocalServer::Get(std::string_view path, const engine::WebCall& call, bool inJapanese) {
  // Whatever stands between the two ends, the list is the same.
  if (path.starts_with("android-") && path.ends_with(".json")) {
    return Found("application/json", ServerList());
  }
  if (path == "hosts.txt") {
    return Found("text/plain; charset=utf-8",
                 "Local," + realm_->address + gameserver::kApiPath + "\n");
  }
  if (TakePrefix(path, gameserver::kContentPath)) {
    return Found("application/octet-stream", Cfs::ReadServed(realm_->packedStore, path));
  }
  if (TakePrefix(path, gameserver::kBannersPath)) {
    return Found("image/png", ReadNamed(realm_->RulesFolder() / "banners", path));
  }
  // Pages answer under both prefixes. The exchange builds its links under the path of the calls,
  // so without the second its buttons would lead to a 404.
  const bool isPage = TakePrefix(path, gameserver::kPagesPath) || TakePrefix(path, kCallsPath);
  return isPage ? GetPage(path, call, inJapanese) : NotFound();
}

// The try spans the whole function, the making of the World included. An exception skips the
// Commit and becomes a 500 with its text.
WebAnswer LocalServer::GetPage(std::string_view path, const engine::WebCall& call,
                               bool inJapanese) try {
  gameserver::World world(*realm_, inJapanese);
  const std::string agent = gameserver::HeaderOf(call, "User-Agent");
  auto page = gameserver::Page(world, {path, Uri(call.address).query, agent});
  // Loading a page can change an account too: the visitor's day is begun, and the exchange stores
  // its word or takes a payment. It also runs when no page was found.
  world.Commit();
  return Found("text/html; charset=utf-8", std::move(page));
} catch (const std::exception& error) {
  engine::Log::Error("The game server: " + std::string(error.what()));
  return {500, "500 Internal Server Error", {{"CONTENT-TYPE", "text/plain"}}, error.what()};
}

std::string LocalServer::ServerList() const {
  const Json server = {{"type", "server"},
                       {"id", "local"},
                       {"attributes",
                        {{"name", "Local"},
                         {"webapiURL", realm_->address + gameserver::kApiPath},
                         {"webviewURL", realm_->address + gameserver::kPagesPath}}}};
  // A list of one, as the game expects to choose from several.
  return Json{{"data", Json::array({server})}}.dump(2);
}
