#pragma once

namespace engine {

// Registers points, colours, rectangles, scene objects and the base of all components: what the
// classes of every library build on. Called first at program start; calling it again does nothing.
void RegisterBaseClasses();

}  // namespace engine
