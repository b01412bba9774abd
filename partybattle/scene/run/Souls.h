#pragma once

#include "engine/frame/Routine.h"

class PVPManager;

// The souls have done their work when the battle was set up. These tell the player of it, and fill
// the scene's `active_souls`.
namespace Souls {

engine::Routine AnnounceMembers(PVPManager& scene);  // those that single vorns have brought
engine::Routine AnnounceParty(PVPManager& scene, int partyNo);  // for what all have in common

}  // namespace Souls
