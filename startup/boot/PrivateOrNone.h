#pragma once

#include <string>
#include <string_view>

#include "engine/system/Log.h"
#include "foundation/text/Uri.h"

// An address from which the game takes what it obeys. Empty for one at which others could answer,
// so that the download fails as any other does.
inline std::string PrivateOrNone(std::string_view address) {
  if (address.empty() || Uri(address).IsPrivate()) return std::string(address);
  engine::Log::Error("Plain http is for this machine only: " + std::string(address));
  return {};
}
