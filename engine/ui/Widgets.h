#pragma once

namespace engine {

// Lists all classes of this folder in the registry, and what they are made of. Called at program
// start; calling it again does nothing.
void RegisterWidgets();

}  // namespace engine
