#pragma once

// The way of a call to its handler and back: envelope, session, transaction, repetition, and the
// news that go with every answer. Who calls is known by the cookie that the login sets; a restart
// of the server forgets it, and the game then logs in again.

#include <map>
#include <string>
#include <string_view>

#include "engine/web/WebRequest.h"
#include "foundation/json/JsonFwd.h"

namespace gameserver {

class Realm;
class World;

std::string HeaderOf(const engine::WebCall& call, std::string_view name);  // empty when missing

class Api {
 public:
  explicit Api(Realm& realm) : realm_(realm) {}

  engine::WebAnswer Answer(std::string_view name, const engine::WebCall& call, bool inJapanese);

 private:
  struct Session {
    std::string device;
    int32_t account = 0;
    std::string content;
  };

  Json Carry(std::string_view name, const Json& body, const std::string& cookie, bool inJapanese);
  Json Handle(World& world, std::string_view name, const Json& body, const std::string& cookie);

  Realm& realm_;
  std::map<std::string, Session> sessions_;  // by cookie
};

}  // namespace gameserver
