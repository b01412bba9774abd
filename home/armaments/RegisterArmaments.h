#pragma once

// The screens of the armaments, all of them frames that "ArmamentTop" leads to.
//
//   parts/   what they, and other screens, are made of: icon, description, figure, long lists
//   box/     what the player owns: the list, the sale, the equip sets, the details of one
//   forge/   what changes an armament on the server, and the frame that plays the result
//
// The chances that they show come from scripts/armament.lua, which the server asks as well.
void RegisterArmaments();
