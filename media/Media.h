#pragma once

// Web pages and movies, drawn by the game itself: `pages/` stands on litehtml, `movies/` on
// FFmpeg's libraries. The game knows them only as devices (engine/device/Devices.h), so no other
// library links this one, and programs that do without it build without those packages.

// Puts both in the place of the silent devices; after the engine has started.
void UseMedia();
