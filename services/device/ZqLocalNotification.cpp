/*
 * Schedules and clears the notice about stamina through the device's notifications. Send and Clear
 * are static and do nothing until an OnAwake has set isReady_. Nothing here sets that back, so
 * they go on working after the component's scene is gone.
 */
#include "services/device/ZqLocalNotification.h"

#include "engine/device/Devices.h"
#include "engine/object/Registry.h"
#include "masterdata/formats/StringManager.h"

void ZqLocalNotification::OnAwake() {
  Instance = this;
  isReady_ = true;
}

void ZqLocalNotification::Send(int32_t delay) {
  if (!isReady_) return;
  engine::Devices::Get().notifications->Create(
      StringManager::T("System:RECOVER_STAMINA_NOTIFICATION_ANDROID_TICKER"),
      StringManager::T("System:RECOVER_STAMINA_NOTIFICATION_ANDROID_CONTENT_TITLE"),
      StringManager::T("System:RECOVER_STAMINA_NOTIFICATION"), delay);
}

void ZqLocalNotification::Clear() {
  if (isReady_) engine::Devices::Get().notifications->Clear();
}

void ZqLocalNotification::Register() {
  engine::Registry::Class<ZqLocalNotification, engine::Component>("ZqLocalNotification");
}
