#pragma once

#include "engine/system/Log.h"

namespace engine {

// Lines of a lesser kind do not reach the terminal; listeners get them all the same.
void PrintLogFrom(LogKind least);

}  // namespace engine
