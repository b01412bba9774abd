/*
 * Schedules a notice when the game is paused and clears it when the player returns, both only if
 * the player's setting allows it.
 */
#include "home/top/RecoveryStaminaNotification.h"

#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "foundation/Configure.h"
#include "foundation/store/PlayerPrefs.h"
#include "services/device/ZqLocalNotification.h"

bool RecoveryStaminaNotification::CheckNotification() {
  return MarloxLib::Qs::PlayerPrefs::GetBool("notification_staminamax", true);
}

void RecoveryStaminaNotification::SetNotification() {
  const UserData& user = UserData::Instance();
  const int32_t missing = user.StaminaMax - user.StaminaNow();
  if (missing < 1) return;
  const int32_t perPoint = Configure::IntOr("Home.RegainStaminaPerSec", 600);
  // The first missing point needs just the rest of its time, the others the full time each: with 3
  // missing, 200 seconds left and 600 a point, 200 + 2 * 600 = 1400.
  const int32_t delay = user.StaminaRestSeconds() + perPoint * (missing - 1);
  if (delay > 0) ZqLocalNotification::Send(delay);
}

void RecoveryStaminaNotification::OnPause(bool paused) {
  if (CheckNotification()) paused ? SetNotification() : ZqLocalNotification::Clear();
}

// Unlike OnPause this does not ask for the setting.
void RecoveryStaminaNotificationClear::OnStart() { ZqLocalNotification::Clear(); }

void RecoveryStaminaNotification::Register() {
  using engine::Registry;
  using Notice = RecoveryStaminaNotification;
  Registry::Class<Notice, engine::Component>("RecoveryStaminaNotification")
      .Operations<&Notice::CheckNotification, &Notice::SetNotification>();
  Registry::Class<RecoveryStaminaNotificationClear, engine::Component>(
      "RecoveryStaminaNotificationClear");
}
