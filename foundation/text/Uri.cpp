#include "foundation/text/Uri.h"

#include <algorithm>
#include <cctype>

#include "foundation/text/Text.h"

namespace {

bool IsScheme(std::string_view text) {
  constexpr auto isLetter = [](char c) { return (c | 0x20) >= 'a' && (c | 0x20) <= 'z'; };
  return !text.empty() && isLetter(text[0]) && std::ranges::all_of(text, [=](char c) {
    return isLetter(c) || (c >= '0' && c <= '9') || c == '+' || c == '-' || c == '.';
  });
}

// Everything before the first of the characters, which stays with the rest.
std::string_view TakeUntil(std::string_view& text, std::string_view characters) {
  const std::string_view taken = text.substr(0, text.find_first_of(characters));
  text.remove_prefix(taken.size());
  return taken;
}

}  // namespace

Uri::Uri(std::string_view text) {
  const size_t colon = text.find(':');
  if (colon != text.npos && IsScheme(text.substr(0, colon))) {
    scheme = text.substr(0, colon);
    text.remove_prefix(colon + 1);
  }
  if (text.starts_with("//")) {
    text.remove_prefix(2);
    host = TakeUntil(text, "/?#");
  }
  path = TakeUntil(text, "?#");
  query = TakeUntil(text, "#");
  if (!query.empty()) query.remove_prefix(1);
  fragment = text;
}

bool Uri::IsWeb() const {
  return !host.empty() && (EqualIgnoringCase(scheme, "http") || EqualIgnoringCase(scheme, "https"));
}

bool Uri::IsPrivate() const {
  if (!IsWeb() || host.find('@') != host.npos) return false;
  const size_t port = host.find(':', host.rfind(']') + 1);
  const std::string_view name = host.substr(0, port);
  return EqualIgnoringCase(scheme, "https") || name == "127.0.0.1" || name == "localhost" ||
         name == "[::1]";
}

bool Uri::HasOriginOf(std::string_view other) const {
  const Uri own(other);
  return IsWeb() && EqualIgnoringCase(scheme, own.scheme) && EqualIgnoringCase(host, own.host);
}

std::string PercentEncoded(std::string_view text) {
  constexpr std::string_view kDigits = "0123456789ABCDEF";
  std::string encoded;
  for (const unsigned char c : text) {
    if (c < 128 && (std::isalnum(c) || c == '-' || c == '.' || c == '_')) {
      encoded += char(c);
    } else {
      encoded += {'%', kDigits[c >> 4], kDigits[c & 15]};
    }
  }
  return encoded;
}
