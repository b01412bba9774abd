#pragma once

namespace engine {

class WindowRenderer;

// Puts the services that a computer with a window has in the place of the silent ones: the
// clipboard, and the app's ways to the outside. The window must stay as long as
// they do.
void UseDesktopServices(WindowRenderer& window);

}  // namespace engine
