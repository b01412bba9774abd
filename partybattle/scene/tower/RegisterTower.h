#pragma once

// The tower inside the scene of party battles. A run is a row of stages: before each the party
// rests in the intermission, after each the server hears how it stands, and behind the last one
// the treasure is opened. The order of all that is Stages.cpp, what is sent is Requests.cpp.

void RegisterTower();
