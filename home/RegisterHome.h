#pragma once

// The scene between runs. controller/HomeManager.h leads it; every other folder is one subject of
// its screens. They show the account and ask the server: what is paid or won is decided there.

// Lists what layouts and scripts may name of this library. Called at program start.
void RegisterHome();
