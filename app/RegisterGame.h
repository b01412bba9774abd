#pragma once

// The whole game put together: makes the classes of every library known to layouts and scripts, and
// opens the ports between them. `main` and the tests of whole roads call it; a second call does
// nothing.
void RegisterGame();
