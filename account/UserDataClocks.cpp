// What comes back to the player by itself.

#include "account/Regeneration.h"
#include "account/UserData.h"
#include "foundation/Configure.h"
#include "foundation/json/JsonExtension.h"

using MarloxLib::Qs::JsonExtension;

namespace {

// Both moments are on the device's clock, so the time passed needs no TimeDiff. Nothing is stored:
// each question works from the last reported stamina.
Regeneration StaminaOf(const UserData& user) {
  return {user.Stamina, user.StaminaMax, Configure::GetInt("Home.RegainStaminaPerSec", 600),
          DateTime::UtcNow() - user.LastStaminaChangedAt};
}

}  // namespace

void UserData::TakeStamina(const Json& json, DateTime serverNow) {
  Stamina = JsonExtension::Get<int32_t>(json, "stamina");
  LastStaminaChangedAt =
      OnDeviceClock(JsonExtension::Get<DateTime>(json, "last_stamina_changed_at"), serverNow);
}

DateTime UserData::OnDeviceClock(DateTime serverTime, DateTime serverNow) {
  // Keeps the age and moves the moment: a change 10 minutes before serverNow becomes 10 minutes
  // before the device's present, even when the two clocks are an hour apart.
  return DateTime::UtcNow() - (serverNow - serverTime);
}

int32_t UserData::StaminaNow() const { return StaminaOf(*this).Now(); }
int32_t UserData::StaminaRestSeconds() const { return StaminaOf(*this).RestSeconds(); }
