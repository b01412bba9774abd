#pragma once

// Gives a computer what it takes to meet other players, from the settings: it stands at the fixed
// place "Location.Latitude" and "Location.Longitude", and finds the rooms at "RoomService.Address"
// (host:port). Without these it has no place, and no rooms.
void UseDesktopMeeting();
