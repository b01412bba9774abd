#pragma once

#include <string>

namespace media {

// Where a link of the page at `base` leads. Empty when that is no address of http or https.
std::string ResolveAddress(const std::string& base, const std::string& link);

}  // namespace media
