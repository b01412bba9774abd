#include "tools/gameserver/LocalServer.h"

#include "contentstore/ServedFiles.h"
#include "foundation/json/Json.h"
#include "foundation/text/Text.h"
#include "tools/gameserver/Pages.h"

using engine::WebAnswer;

namespace {

constexpr std::string_view kApi = "api/";
constexpr std::string_view kContent = "content/";
constexpr std::string_view kPages = "pages/";

WebAnswer Found(std::string type, std::string body) {
  return {200, "", {{"CONTENT-TYPE", std::move(type)}}, std::move(body)};
}

WebAnswer NotFound() { return {404, "404 Not Found", {}, {}}; }

bool IsInJapanese(const engine::WebHeaders& headers) {
  for (const auto& [name, value] : headers) {
    if (EqualIgnoringCase(name, "Accept-Language")) {
      return value.starts_with("ja") || value.starts_with("jp");
    }
  }
  return false;
}

}  // namespace

LocalServer::LocalServer(std::string address, engine::Path packedStore, engine::Path accounts)
    : address_(std::move(address)),
      packedStore_(std::move(packedStore)),
      api_(address_ + std::string(kContent), packedStore_, std::move(accounts)) {}

std::string LocalServer::SettingsOfGame() const {
  return "Url.HostSettings=" + address_ + "\nUrl.HostSettingsDebug=" + address_ +
         "\nUrl.HostList=" + address_ + "hosts.txt\nUrl.DefaultWebApi=" + address_ +
         "api\nUrl.HomePage=" + address_ + std::string(kPages) + "\n";
}

WebAnswer LocalServer::Answer(const engine::WebCall& call) {
  std::string_view path = call.address;
  if (!path.starts_with(address_)) return NotFound();
  path.remove_prefix(address_.size());
  path = path.substr(0, path.find('?'));
  const bool inJapanese = IsInJapanese(call.headers);
  if (call.method == "GET") return Get(path, inJapanese);
  if (!path.starts_with(kApi)) return NotFound();
  return api_.Answer(path.substr(kApi.size()), call, inJapanese);
}

WebAnswer LocalServer::Get(std::string_view path, bool inJapanese) const {
  if (path.starts_with("android-") && path.ends_with(".json")) {
    return Found("application/json", ServerList());
  }
  if (path == "hosts.txt") {
    return Found("text/plain; charset=utf-8", "Local," + address_ + "api\n");
  }
  if (path.starts_with(kContent)) {
    auto file = Cfs::ReadServed(packedStore_, path.substr(kContent.size()));
    return file ? Found("application/octet-stream", std::move(*file)) : NotFound();
  }
  if (path.starts_with(kPages)) {
    auto page = Page(path.substr(kPages.size()), inJapanese);
    return page ? Found("text/html; charset=utf-8", std::move(*page)) : NotFound();
  }
  return NotFound();
}

std::string LocalServer::ServerList() const {
  const Json server = {{"type", "server"},
                       {"id", "local"},
                       {"attributes",
                        {{"name", "Local"},
                         {"webapiURL", address_ + "api"},
                         {"webviewURL", address_ + std::string(kPages)}}}};
  return Json{{"data", Json::array({server})}}.dump(2);
}
