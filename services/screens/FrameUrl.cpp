/*
 * Splits an address into a template name and a query, and writes both into a frame's options.
 */
#include "services/screens/FrameUrl.h"

#include "foundation/text/Text.h"
#include "foundation/text/Uri.h"
#include "masterdata/TavrolinUtil.h"

FrameUrl::FrameUrl(std::string_view url) {
  const Uri uri(url);
  isWeb_ = uri.IsWeb();
  // starts_with counts as 0 or 1, so "/ArmamentList" loses one character and "ArmamentList" none.
  // Decoding comes afterwards, so a leading "%2F" is kept as a slash.
  name = PercentDecoded(uri.path.substr(uri.path.starts_with('/')));
  query = TavrolinUtil::ParseQueryString(uri.query);
}

void FrameUrl::WriteTo(FrameOption& option) const {
  option.Name = name;
  option.urlParam = std::make_shared<FrameOption::UrlParam>(query);
}
