#pragma once

// The ways in which a call ends without having changed anything.

#include <string>
#include <string_view>

namespace gameserver {

// The game shows the text "System:REFUSED_WORD", and its caller hears nothing.
struct Refusal {
  std::string_view word;
};

constexpr Refusal kMalformed{"MALFORMED"}, kUnknown{"UNKNOWN"}, kNotAllowed{"NOT_ALLOWED"};
constexpr Refusal kNoGold{"NO_GOLD"}, kNoEmerald{"NO_EMERALD"}, kNoScale{"NO_SCALE"};
constexpr Refusal kNoItem{"NO_ITEM"}, kNoStamina{"NO_STAMINA"}, kNoDuelPoint{"NO_DUEL_POINT"};
constexpr Refusal kNoName{"NO_NAME"}, kNoParty{"NO_PARTY"}, kNoRun{"NO_RUN"};
constexpr Refusal kNoContinue{"NO_CONTINUE"}, kNotOwned{"NOT_OWNED"}, kInUse{"IN_USE"};
constexpr Refusal kUnfit{"UNFIT"}, kNotReached{"NOT_REACHED"}, kAlreadyFull{"ALREADY_FULL"};
constexpr Refusal kAlreadyDone{"ALREADY_DONE"}, kNoPlayer{"NO_PLAYER"}, kOneself{"ONESELF"};
constexpr Refusal kFriendsFull{"FRIENDS_FULL"}, kBadOffer{"OFFER"}, kNoSeat{"NO_SEAT"};
constexpr Refusal kTheirFriendsFull{"THEIR_FRIENDS_FULL"}, kWithdrawn{"WITHDRAWN"};
constexpr Refusal kOtherIncense{"OTHER_INCENSE"}, kClosed{"CLOSED"};

inline void Need(bool holds, Refusal otherwise) {
  if (!holds) throw otherwise;
}

// The game tells why, and starts anew with a login.
struct LoginNeeded {
  const char* textCode;
};

constexpr LoginNeeded kNoLogin{"System:REFUSED_LOGIN"};
constexpr LoginNeeded kNewContent{"System:UPDATE_DOWNLOAD_DATA"};

// For the few calls whose screens read a "result", and go on from there.
struct Failure {
  std::string result;
  std::string textCode;  // of the "message"
};

}  // namespace gameserver
