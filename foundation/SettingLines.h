#pragma once

// Reads lines of key=value: '#' starts a comment at the start of a line or after a blank. Keys come
// in lower case; both sides are trimmed.

#include <functional>
#include <string>
#include <string_view>

void ReadSettingLines(std::string_view text,
                      const std::function<void(std::string key, std::string_view value)>& add);
