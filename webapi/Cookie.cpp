/*
 * Collects cookies from the headers of answers and joins them for the next request: "sid=1;
 * Path=/" is kept as "sid" with "1" and comes out as "sid=1;". Parts without "=" are ignored.
 */
#include "webapi/Cookie.h"

#include "foundation/text/Text.h"

namespace WebApiManagerLib {

void Cookie::ParseResponseHeader(const engine::WebHeaders& headers) {
  for (const auto& [header, content] : headers) {
    if (!EqualIgnoringCase(header, "set-cookie")) continue;
    const std::string_view pair = Split(content, ";").front();
    const auto parts = Split(pair, "=");  // a value ends at its first '='
    if (parts.size() > 1) Content[std::string(parts[0])] = parts[1];
  }
}

std::string Cookie::ToString() const {
  std::string text;
  for (const auto& [name, value] : Content) text += name + "=" + value + ";";
  return text;
}

}  // namespace WebApiManagerLib
