#pragma once

// Lists this library's classes for scripts. Once, after RegisterDungeon.
void RegisterPartyBattle();
