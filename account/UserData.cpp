/*
 * Answers questions about the account that need no more than its stored fields: versions,
 * language, and what the server has switched on for now. Time-limited entries all go through
 * FindRunning with ServerNow, so the device's own clock setting does not decide what is running.
 * The version check and the saving of preferences are the parts that reach outside, to a dialog
 * and to the server.
 */
#include "account/UserData.h"

#include <algorithm>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/SortOption.h"
#include "engine/device/Devices.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/locale/pqLang.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/text/Text.h"
#include "foundation/text/VersionNumber.h"
#include "services/dialogs/CommonDialog.h"
#include "webapi/WebApiManager.h"

using MarloxLib::Qs::JsonExtension;
using MarloxLib::Qs::PlayerPrefs;

namespace {

// What the server has switched on between two moments.
template <class T>
std::shared_ptr<T> FindRunning(const Records<T>& records, DateTime now, auto&& isWanted) {
  const auto found = std::ranges::find_if(records, [&](const std::shared_ptr<T>& record) {
    // The start belongs to the span and the end does not: an entry from 10:00 to 12:00 runs at
    // 10:00 sharp and is off at 12:00 sharp. When several fit, the first in the server's order
    // wins.
    return record->EnabledAt <= now && record->DisabledAt > now && isWanted(*record);
  });
  return found == records.end() ? nullptr : *found;
}

}  // namespace

UserData::UserData() : lastSortOption_(std::make_shared<SortOption>()) { Clear(); }

bool UserData::CheckVersion() const {
  const std::string& required = Configure::GetBool("SmartPass") ? Settings.RequireSmartPassVersion
                                : Configure::GetBool("AppPass") ? Settings.RequireAppPassVersion
                                                                : Settings.RequireAndroidVersion;
  const auto wanted = VersionNumber::Parse(required);
  // A requirement that cannot be parsed lets the game run, so an empty setting locks nobody out.
  if (!wanted || VersionNumber::Parse(Configure::Get("Version", "")) >= wanted) return true;

  CommonDialog::Instance().Open(
      pqLang::T("アップデート"),
      pqLang::T("最新版がリリースされています。\n最新版にアップデートしてください。"),
      [](int) {
        // Calling CheckVersion again opens the dialog anew.
        const auto address = Configure::Get("UpdateUrl");
        // With nowhere to send the player, the dialog stays.
        if (!address || address->empty()) return void(Instance().CheckVersion());
        engine::App& app = *engine::Devices::Get().app;
        app.OpenAddress(*address);
        app.Quit();
      },
      "アップデートする");
  return false;
}

bool UserData::IsServerAfter(std::string_view version) const {
  const auto wanted = VersionNumber::Parse(version);
  return wanted && VersionNumber::Parse(Settings.ServerVersion) >= wanted;
}

std::string UserData::Locale() const {
  const bool hasPref = Pref && Pref->is_object();
  // Pref can be none or something other than an object, so it is looked into only after the check.
  // An empty choice counts as no choice.
  const std::string chosen = hasPref ? JsonExtension::GetOrDefault(*Pref, "locale", "") : "";
  return chosen.empty() ? pqLocalization::Locale() : chosen;
}

void UserData::SavePref(std::function<void()> callback) const {
  WebApiManager::Request("user/save_pref", {{"pref", Pref ? *Pref : Json()}},
                         [callback = std::move(callback)](const Json&) {
                           if (callback) callback();
                         });
}

std::shared_ptr<UserData::TimeTable> UserData::FindTimeTable(std::string_view key) const {
  return FindRunning(TimeTables, ServerNow(),
                     [key](const TimeTable& table) { return table.Key == key; });
}

std::string UserData::GetTimeTableContent(std::string_view key) const {
  const auto table = FindTimeTable(key);
  return table ? table->Content : std::string();
}

bool UserData::IsRadezuFesta() const {
  // No running table, or content that is not a number, counts as 0 and so as no festa.
  return ToInt32(GetTimeTableContent("costup_festa")).value_or(0) != 0;
}

std::shared_ptr<UserData::EventDungeon> UserData::FindEnabledEventDungeon(int32_t areaId) const {
  return FindRunning(Event.EventDungeons, ServerNow(),
                     [areaId](const EventDungeon& event) { return event.AreaId == areaId; });
}

bool UserData::IsNewDungeon(int32_t areaNo, int32_t dungeonNo) const {
  if (areaNo != AreaNo || dungeonNo != DungeonNo || !newDungeon_) return false;
  // Only the stored preference changes here. The member stays true, so asking again in this
  // session still gives true, until Init reads the preference at the next login.
  PlayerPrefs::SetBool("new_dungeon", false);
  PlayerPrefs::TryFlush();
  return true;
}
