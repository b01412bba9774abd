#pragma once

#include <string>

// A new random one, "6f9619ff-8b86-4011-b42d-00c04fc964ff".
std::string NewGuid();
