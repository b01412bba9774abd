#pragma once

#include <string>

#include "account/UserRecords.h"
#include "engine/device/rooms/RoomClient.h"

namespace FriendGacha {

// A member of a room, by the properties that every member sees. Those of the others are only what
// their games say.
class GamePlayer : public engine::RoomPlayer {
 public:
  using RoomPlayer::RoomPlayer;

  UserRecords::FriendStatInfo FriendStat;  // from the game server

  template <class T>
  T GetProperty(const std::string& key, T _default) const {
    return Properties().Get(key, std::move(_default));
  }
  template <class T>
  void SetProperty(const std::string& key, T value) {
    SetProperties({{key, std::move(value)}});
  }

  std::string UserName() const { return GetProperty<std::string>("UserName", ""); }
  int32_t UserId() const { return GetProperty("UserId", 0); }
  int32_t UserCode() const { return GetProperty("UserCode", 1); }
  int32_t HomeLevel() const { return GetProperty("HomeLevel", 1); }
  int32_t VornCardId() const { return GetProperty("VornCardId", 0); }
  // Made up for each connection: the real one is the login, which nobody else may see.
  std::string DeviceId() const { return GetProperty<std::string>("DeviceId", ""); }

  bool Bet() const { return GetProperty("Bet", false); }
  void SetBet(bool bets) { SetProperty("Bet", bets); }
  bool Demo() const { return GetProperty("Demo", false); }  // watches the result of a draw
  void SetDemo(bool watches) { SetProperty("Demo", watches); }
  int32_t BonusLevel() const { return GetProperty("BonusLevel", 0); }  // from a recent draw
  void SetBonusLevel(int32_t level) { SetProperty("BonusLevel", level); }
};

}  // namespace FriendGacha
