#pragma once

// What the libraries before the player's account ask of it.

#include <cstdint>
#include <string>

#include "foundation/DateTime.h"
#include "foundation/json/JsonFwd.h"
#include "foundation/ports/Port.h"

class PlayerAccount {
 public:
  virtual ~PlayerAccount() = default;

  virtual DateTime ServerNow() { return DateTime::UtcNow(); }

  virtual std::string Name() { return {}; }
  virtual std::string SecretCode() { return {}; }  // the help id that the player can read
  virtual bool HasLeader() { return false; }       // a vorn in the first place of the party

  // --- rewarded videos ---
  virtual DateTime LastAdViewTime() { return {}; }
  virtual int32_t LastAdViewCount() { return 0; }
  virtual void SetLastAdView(DateTime /*time*/, int32_t /*count*/) {}
  // Takes over "emerald", "gold" and "scale" where the answer has them.
  virtual void TakeCurrencies(const Json& /*answer*/) {}

  // --- the steps of a login, each with the server's answer ---
  virtual void SetSettings(const Json& /*settings*/) {}
  // False when the game is too old for the server. The player is then told, and sent to the new
  // one.
  virtual bool CheckVersion() { return true; }
  virtual void SetProfile(const Json& /*login*/) {}
  virtual bool IsRecordingDisabled() { return false; }      // of play, by the server's settings
  virtual void SetSoloDuelPlaying(int32_t /*towerRun*/) {}  // 0 for none
  virtual void Init(const Json& /*all*/) {}                 // ready from here on
  virtual void Reload(const Json& /*all*/) {}  // the records that change many at a time

  // The summary that comes with other answers. True when the home screen has to show it.
  virtual bool TakePush(const Json& /*push*/) { return false; }
  virtual void Clear() {}
};
