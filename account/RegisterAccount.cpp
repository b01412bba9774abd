/*
 * Connects the account with code that knows it only through interfaces. ServedAccount and
 * StoredTutorialProgress keep no data of their own: they pass each call to the one UserData, so
 * what a server answer changes there is seen by the next question. RegisterAccount registers the
 * account's types and then opens both ports with these two classes. It must run before anything
 * asks a port for the account.
 */
#include "account/RegisterAccount.h"

#include "account/Armament.h"
#include "account/FriendInfo.h"
#include "account/MonsterVorn.h"
#include "account/SortOption.h"
#include "account/UserData.h"
#include "account/dialogs/ClosingNotices.h"
#include "account/dialogs/DialogPvpEventsManager.h"
#include "account/dialogs/DialogRewardManager.h"
#include "account/dialogs/NotifyDialogManager.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/ports/PlayerAccount.h"
#include "scripting/tutorials/TutorialProgress.h"

using MarloxLib::Qs::JsonExtension;

namespace {

UserData& User() { return UserData::Instance(); }

class ServedAccount : public PlayerAccount {
 public:
  DateTime ServerNow() override { return User().ServerNow(); }
  std::string Name() override { return User().Name; }
  std::string SecretCode() override { return User().SecretCode; }
  // The leader stands in the first place. That place can exist and hold null, so both are checked,
  // the list first.
  bool HasLeader() override { return !User().EquipVorns.empty() && User().EquipVorns[0]; }

  DateTime LastAdViewTime() override { return User().LastAdViewTime; }
  int32_t LastAdViewCount() override { return User().LastAdViewCount; }
  void SetLastAdView(DateTime time, int32_t count) override {
    User().LastAdViewTime = time;
    User().LastAdViewCount = count;
  }
  void TakeCurrencies(const Json& answer) override {
    // The present amount is the default, so an answer that names only gold leaves the other two
    // alone.
    User().Emerald = JsonExtension::GetOrDefault(answer, "emerald", User().Emerald);
    User().Gold = JsonExtension::GetOrDefault(answer, "gold", User().Gold);
    User().Scale = JsonExtension::GetOrDefault(answer, "scale", User().Scale);
  }

  void SetSettings(const Json& settings) override {
    // The settings are replaced as a whole; nothing of the former ones is merged in.
    User().Settings = MarloxLib::Qs::JsonUtil::Deserialize<UserData::SettingsData>(settings);
  }
  bool CheckVersion() override { return User().CheckVersion(); }
  void SetProfile(const Json& login) override {
    // Unlike the currencies, a missing field here is reset to 0 or to empty text, so the answer
    // has to be that of a login.
    User().Id = JsonExtension::GetOrDefault(login, "id", 0);
    User().InviteId = JsonExtension::GetOrDefault(login, "invite_id", "");
    User().UserCode = JsonExtension::GetOrDefault(login, "user_code", 0);
    User().SecretCode = JsonExtension::GetOrDefault(login, "secret_code", "");
    User().Role = JsonExtension::GetOrDefault(login, "role", "");
  }
  // Any text at all disables recording; its content is not looked at.
  bool IsRecordingDisabled() override { return !User().Settings.LobiDisabled.empty(); }
  void SetSoloDuelPlaying(int32_t towerRun) override { User().SoloDuelPlaying = towerRun; }
  void Init(const Json& all) override {
    User().Init(all);
    // Set only after Init has returned, so that whoever checks the flag does not meet a
    // half-filled account, nor one whose Init threw.
    User().IsReady = true;
  }
  void Reload(const Json& all) override {
    User().Reload(all);
    // Comes after Reload, and changes only the currencies that the answer names.
    TakeCurrencies(all);  // others may have spent some: a draw among friends is asked for by one
  }

  bool TakePush(const Json& push) override { return User().TakePush(push); }
  void Clear() override { User().Clear(); }
};

// Reads the tutorial's state from the stored preferences. An empty optional means that nothing was
// stored, which callers can tell from a stored 0 or false.
class StoredTutorialProgress : public TutorialProgress {
 public:
  std::optional<int32_t> FinishedNo() override { return Preference<int32_t>("tutorial_no"); }
  std::optional<bool> IsSequenceOn() override { return Preference<bool>("is_tutorial"); }
  void EndSequence() override {
    // Without preferences there is nothing to change or save, and the call ends quietly.
    if (!User().Pref) return;
    (*User().Pref)["is_tutorial"] = false;
    User().SavePref(nullptr);
  }

 private:
  template <class T>
  static std::optional<T> Preference(const char* key) {
    // The pointer is checked before the key, as the preferences may not be there yet.
    if (!User().Pref || !User().Pref->contains(key)) return std::nullopt;
    return JsonExtension::GetOrDefault(*User().Pref, key, T());
  }
};

}  // namespace

void RegisterAccount() {
  // A further type of the account that layouts or scripts are to name needs its call in this list.
  MonsterVorn::Register();
  Ability::Register();
  Armament::Register();
  PvpLeagueRanking::Register();
  PresentCommand2::Register();
  Master::FriendInfo::Register();
  LoginBonusResult::Register();
  Master::UserStat::Register();
  SortOption::Register();
  UserRecords::Register();
  UserArmament::Register();
  UserPvp::Register();
  UserData::Register();
  DialogPvpEventsManager::Register();
  DialogRewardManager::Register();
  NotifyDialogManager::Register();
  RegisterClosingNotices();

  // Each port gets its class here, so callers need the interface only and not UserData.
  Port<PlayerAccount>::OpenForGood<ServedAccount>();
  Port<TutorialProgress>::OpenForGood<StoredTutorialProgress>();
}
