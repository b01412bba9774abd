#pragma once

#include <string>
#include <string_view>

std::string ToBase64(std::string_view bytes);
std::string FromBase64(std::string_view digits);  // empty for what is no Base64
