#pragma once

// The calls of the game that the local server understands. Who calls is known by the cookie that
// the login sets; a restart of the server forgets it, and the game then logs in again.

#include <map>
#include <string>
#include <string_view>

#include "engine/web/WebRequest.h"
#include "foundation/json/Json.h"
#include "tools/gameserver/LocalAccounts.h"

class LocalApi {
 public:
  // `content` is the address from which the game downloads the packed store.
  LocalApi(std::string content, engine::Path packedStore, engine::Path accounts);

  engine::WebAnswer Answer(std::string_view name, const engine::WebCall& call, bool inJapanese);

 private:
  struct Session {
    std::string deviceId;
    // The last transaction and its answer: the game repeats a call whose answer got lost.
    std::string transaction;
    Json answer;
  };

  Json Carry(std::string_view name, const Json& body, const std::string& cookie, bool inJapanese);
  Json CarryForPlayer(std::string_view name, const Json& body, Session& session, Json account,
                      bool inJapanese);
  Json Login(const Json& body, const std::string& cookie);
  Json LeaveDeveloperRole(const Json& body);
  Json Settings() const;
  std::string ContentHash() const;

  std::string content_;
  engine::Path packedStore_;
  LocalAccounts accounts_;
  std::map<std::string, Session> sessions_;  // by cookie
};
