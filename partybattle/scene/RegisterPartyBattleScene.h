#pragma once

// Lists the classes of the scene of party battles, and lets title and home start battles.
void RegisterPartyBattleScene();
