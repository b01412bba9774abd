#pragma once

// What a party battle shows for each command of the engine. It is made as the dungeon's catalogue
// is, of rows with a message, what is shown, a wait and a walk, and shares what both show alike:
//
//   {Message::RockBroken, BreakRock, 0.6f}       shows, waits 0.6 s; the next command comes later
//   {Message::Pause, nullptr, 0.6f, kGoOn}       waits, but the next command follows at once
//
// Nothing here may change the battle: the pass ahead shows nothing, and must come to the same end.

#include <span>
#include <string>

#include "dungeonscene/controller/presentation/Catalogue.h"

class PVPManager;

namespace BattleCatalogue {

using Catalogue::kEnd;
using Catalogue::kGoOn;
using Catalogue::kRefreshesFloor;
using Catalogue::Row;
using Catalogue::Showing;
using RogueLib::Message;

inline constexpr float kBeat = 0.6f;  // seconds in which a line is read

// Values of reserveEffect beyond the dungeon's.
enum DeferredEffect { kFireBreath = 1, kMine = 7 };

PVPManager& Scene(const Showing& s);

std::span<const Row> Steps();     // SYSTEM
std::span<const Row> Notices();   // NOTIFICATION
std::span<const Row> Attacks();   // ATTACK
std::span<const Row> Messages();  // all other kinds with a message

// What goes wrong in showing is logged; the wait and the walk of the row still hold.
void Present(Showing& showing);
void PlayDeferredEffect(PVPManager& scene);

// What a command means for the run through the tower, also when it is skipped.
void Book(PVPManager& scene, const RogueLib::COMMAND::DATA& command);
// Whether the boss has done something of its own at the start of the turn.
bool BeginTurn(PVPManager& scene, int turn, bool isShown);

std::string LineOfAttack(const Showing& s);
void Log(const Showing& s);  // writes what the command would have said, and shows nothing
void CallHook(const char* name);
void CallTowerHook(PVPManager& scene, const char* name);  // with the members, and only there
void ShowAlone(Showing& s);                               // its text, in place of the last lines

}  // namespace BattleCatalogue
