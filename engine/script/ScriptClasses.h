#pragma once

namespace engine {

// Registers what scripts use of the engine itself: scene objects and components, streams, the plain
// preferences, and the lists and maps that they can make. Calling it again does nothing.
void RegisterScriptClasses();

}  // namespace engine
