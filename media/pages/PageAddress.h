#pragma once

#include <string>

namespace media {

// Where a link of the page at `base` leads. Empty when that is no address of http or https.
std::string ResolveAddress(const std::string& base, const std::string& link);

// Scheme, host and port are the same.
bool IsSameSite(const std::string& a, const std::string& b);

}  // namespace media
