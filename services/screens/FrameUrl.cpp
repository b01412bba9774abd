#include "services/screens/FrameUrl.h"

#include <algorithm>

#include "foundation/TavrolinUtil.h"
#include "foundation/text/Text.h"

namespace {

// The part before the first colon, unless that stands somewhere in the path.
std::string_view SchemeOf(std::string_view url) {
  constexpr auto isLetter = [](char c) { return (c | 0x20) >= 'a' && (c | 0x20) <= 'z'; };
  const std::string_view scheme = url.substr(0, std::min(url.find(':'), url.size()));
  const bool isScheme =
      scheme.size() < url.size() && !scheme.empty() && isLetter(scheme[0]) &&
      std::all_of(scheme.begin(), scheme.end(), [=](char c) {
        return isLetter(c) || (c >= '0' && c <= '9') || c == '+' || c == '-' || c == '.';
      });
  return isScheme ? scheme : std::string_view();
}

}  // namespace

FrameUrl::FrameUrl(std::string_view url) {
  url = url.substr(0, url.find('#'));
  std::string_view path = url.substr(0, url.find('?'));
  if (path.size() < url.size()) query = TavrolinUtil::ParseQueryString(url.substr(path.size() + 1));

  if (const std::string_view given = SchemeOf(path); !given.empty()) {
    scheme = AsciiLower(given);
    path.remove_prefix(given.size() + 1);
  }
  if (path.starts_with("//")) path.remove_prefix(std::min(path.find('/', 2), path.size()));
  if (path.starts_with('/')) path.remove_prefix(1);
  name = PercentDecoded(path);
}

void FrameUrl::WriteTo(FrameOption& option) const {
  option.Name = name;
  option.urlParam = std::make_shared<FrameOption::UrlParam>(query);
}
