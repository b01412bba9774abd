#pragma once

#include <string_view>

// For developers: writes the plain text of a store beside it when the setting
// "SaveLoad.DebugLog.PlaneData" is on. Only in a developer's build, since it holds the player's
// login.
void WritePlainCopy(std::string_view fileName, std::string_view text);
