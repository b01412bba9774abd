#pragma once

// The screens of home around party battles: duels (duel/), the tower (tower/), the parties of both
// (parties/), and the draw among friends with its rooms (frienddraw/). They ask the server, fill
// PVPManagerParam and change the scene; no battle is fought here.

// Lists what layouts and scripts may name of this library. Called at program start.
void RegisterPartyMenus();
