#pragma once

// Makes the master data known: its rows and managers to scripts and layouts, its texts to the rooms
// above. Called once at program start.
void RegisterMasterData();
