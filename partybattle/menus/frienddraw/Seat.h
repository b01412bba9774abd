#pragma once

#include <cstdint>

#include "foundation/DateTime.h"

namespace FriendGacha {

// What the game server has heard from this player: in whose room they sit, and whether they bet. It
// draws for nobody, and charges nobody, on the word of a room's owner alone.
class Seat {
 public:
  // In every frame in a room. Sends what has changed, and now and then that the player still sits.
  void Keep(int32_t ownerId, bool bets);
  void Leave();

  // Whether the last word was a bet, in the room of another owner than this one.
  bool HasBetElsewhere(int32_t ownerId) const { return bets_ && ownerId != ownerId_; }

 private:
  int32_t ownerId_ = 0;  // 0 outside a room
  bool bets_ = false;
  DateTime sentAt_;
};

}  // namespace FriendGacha
