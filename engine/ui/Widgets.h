#pragma once

namespace engine {

// Lists all classes of this folder in the registry. Done once, at program start.
void RegisterWidgets();

}  // namespace engine
