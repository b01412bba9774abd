#pragma once

// What stands where below the server's address.

namespace gameserver {

constexpr const char* kApiPath = "api";  // then '/' and the name of a call, or a player's own page
constexpr const char* kContentPath = "content/";
constexpr const char* kPagesPath = "pages/";
constexpr const char* kBannersPath = "banners/";

}  // namespace gameserver
