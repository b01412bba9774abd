#pragma once

// How a content server shows a packed store. Below its base address it has each file under its
// hash, as "data/0f/3a…", and the hash of the index as "index". The game downloads from these
// addresses, and the stand-in server answers them.

#include <optional>
#include <string>
#include <string_view>

#include "engine/system/Files.h"

namespace Cfs {

std::string ServedPath(std::string_view hash);

// What a server answers for a path below its base address; none when there is no such file.
std::optional<std::string> ReadServed(const engine::Path& packedStore, std::string_view path);

}  // namespace Cfs
