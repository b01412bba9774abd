#pragma once

#include <string>

#include "foundation/DateTime.h"

// The moment on the device's clock. In the pattern, yyyy, MM, dd, HH and mm stand for its parts.
std::string FormatDate(DateTime date, std::string pattern);
