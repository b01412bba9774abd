#pragma once

// Has the device tell a player who has left the game when stamina is full again.

#include "engine/object/Component.h"
#include "services/ports/StaminaNotice.h"

class RecoveryStaminaNotification : public engine::Component, public StaminaNotice {
 public:
  bool CheckNotification() override;
  void SetNotification() override;

  void OnAwake() override { port_.Open(*this); }
  void OnDestroy() override { port_.Close(); }
  void OnPause(bool paused) override;

  static void Register();

 private:
  Port<StaminaNotice> port_;
};

// The player is back: what was scheduled is not needed any more.
class RecoveryStaminaNotificationClear : public engine::Component {
 public:
  void OnStart() override;
};
