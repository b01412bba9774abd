#pragma once

#include <string>

#include "engine/web/WebRequest.h"
#include "foundation/collections/OrderedMap.h"

namespace WebApiManagerLib {

// The cookies that the game server has set, without their attributes: one stays until the server
// overwrites it or the player is logged out.
class Cookie {
 public:
  OrderedMap<std::string, std::string> Content;

  void ParseResponseHeader(const engine::WebHeaders& headers);
  std::string ToString() const;  // the value of a request's "Cookie" header
  void Clear() { Content.clear(); }
};

}  // namespace WebApiManagerLib
