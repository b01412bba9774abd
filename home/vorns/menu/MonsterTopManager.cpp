/*
 * Once a second, and on enabling, the two labels are rewritten from the bonus periods in the
 * user's settings, measured against the server's time. The merge bonus is tried first and the
 * skill bonus when that one is off, so a single bonus is named at a time.
 */
#include "home/vorns/menu/MonsterTopManager.h"

#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "engine/ui/Label.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/StringManager.h"
#include "services/widgets/Parts.h"

void MonsterTopManager::OnFrame() {
  timer += engine::Clock::DeltaTime();
  if (timer <= 1) return;
  // Taking off one second instead of zeroing keeps the surplus, so the beat doesn't drift: from
  // 1.02 the count goes on at 0.02.
  timer -= 1;
  UpdateBonusLabel();
}

void MonsterTopManager::UpdateBonusLabel() {
  const auto& settings = UserData::Instance().Settings;
  const DateTime now = UserData::Instance().ServerNow();
  const auto announce = [&](DateTime from, DateTime to, std::string_view code) {
    // The start belongs to the period, the end doesn't. A period that is off blanks both labels,
    // so a second call after a successful first one would wipe its text.
    const bool isOn = from <= now && now < to;
    parts::SetText(BonusLabel, isOn ? StringManager::T(code) : "");
    parts::SetText(RestLabel, isOn ? TavrolinUtil::RestTimeString(to) : "");
    return isOn;
  };
  if (announce(settings.MergeBonusEnabledAt, settings.MergeBonusDisabledAt,
               "System:VORN_MERGE_BONUS_LEVEL"))
    return;
  announce(settings.MergeSkillBonusEnabledAt, settings.MergeSkillBonusDisabledAt,
           "System:VORN_MERGE_BONUS_SKILL");
}

void MonsterTopManager::Register() {
  using C = MonsterTopManager;
  engine::Registry::Class<C, engine::Component>("MonsterTopManager")
      .Fields<&C::BonusLabel, &C::RestLabel>();
}
