// The calls that fill the account.

#include "engine/device/Devices.h"
#include "engine/frame/Callback.h"
#include "engine/stream/StreamWait.h"
#include "engine/system/Preferences.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/json/JsonValue.h"
#include "foundation/locale/pqConstant.h"
#include "foundation/locale/pqLang.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/ports/PlayerAccount.h"
#include "foundation/ports/SceneFlow.h"
#include "foundation/store/DataPrefs.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/store/SystemPrefs.h"
#include "foundation/text/Text.h"
#include "foundation/text/Uri.h"
#include "foundation/text/ValueText.h"
#include "foundation/text/VersionNumber.h"
#include "services/dialogs/CommonDialog.h"
#include "webapi/WebApiManager.h"

using engine::Routine;
using engine::RoutineHandle;
using MarloxLib::Qs::DataPrefs;
using MarloxLib::Qs::JsonExtension;
using MarloxLib::Qs::PlayerPrefs;
using MarloxLib::Qs::SystemPrefs;

namespace {

// The player has been told why.
struct Refused {};

// Sends a call and gives its answer; throws Refused when there is none.
class AnswerTo final : public engine::Wait {
 public:
  explicit AnswerTo(std::string_view apiName) : AnswerTo(apiName, Json::object()) {}
  AnswerTo(std::string_view apiName, const Json& body)
      : answer_(WebApiManager::Request(apiName, body)) {}
  bool IsOver() override { return answer_.IsOver(); }
  Json await_resume() {
    std::optional<Json> answer = answer_.await_resume();
    // The stream ended without a value: the call was refused or dropped. Throwing lets
    // LoginRoutine make its calls in a row and deal with this in one place.
    if (!answer) throw Refused();
    return std::move(*answer);
  }

 private:
  engine::StreamWait<Json> answer_;
};

void ApplySetting(const std::string& name, const engine::Value& value) {
  std::string line = name + "=" + ValueText(value);
  ReplaceAll(line, "\n", "\\n");  // else a value could bring settings of its own
  Configure::Parse(line);
}

void ApplySettings(const Json& version) {
  const Json* settings = JsonExtension::Find(version, "settings");
  if (!settings) return;
  // The account gets the settings whole; the loop below gives Configure only the plain values and
  // passes over nulls, lists and objects.
  Port<PlayerAccount>::Get().SetSettings(*settings);
  for (const auto& [name, value] : settings->items()) {
    if (!value.is_null() && !value.is_structured()) ApplySetting(name, value);
  }
}

// The address of the server that newer games use; empty when this is none of them.
std::string RedirectAddress() {
  const auto from = Configure::Get("redirect_version");
  const auto to = Configure::Get("redirect_to");
  const auto own = VersionNumber::Parse(Configure::Get("Version", ""));
  if (!from || !to || !own) return {};
  const auto first = VersionNumber::Parse(*from);
  // With redirect_version 2.0, a game of 2.0 or 2.1 gets the address and one of 1.9 gets none. A
  // version that cannot be parsed counts as no redirect.
  return first && *own >= *first ? std::string(*to) : "";
}

// Called after the version settings are applied, since Version, Platform and Dev are read from
// Configure, where those settings go too. `device_id` is the kept id by which the server knows the
// player, `device_unique_identifier` is what the platform layer reports.
Json LoginBody() {
  engine::App& app = *engine::Devices::Get().app;
  return {{"device_id", WebApiManager::DeviceId()},
          {"device_name", app.DeviceName()},
          {"device_model", app.DeviceModel()},
          {"device_unique_identifier", app.DeviceId()},
          {"os", app.SystemText()},
          {"platform", Configure::Get("Platform", "unknown")},
          {"local_role", Configure::Get("Dev") ? "dev" : ""},
          {"version", Configure::Get("Version", "")},
          {"locale", pqLocalization::Locale()}};
}

void KeepProfile(const Json& login) {
  const auto member = [&login](std::string_view name) {
    return JsonExtension::GetOrDefault(login, name, "");
  };
  Port<PlayerAccount>::Get().SetProfile(login);
  if (member("role") == "dev") {
    Configure::Parse("Dev=true");
    engine::Preferences::SetString("SecretMode", "On");
  }
  // An address that is configured already wins over the server's.
  if (Configure::Get("Url.Download", "").empty()) {
    ApplySetting("Url.Download", member("downloader_url"));
  }
  if (member("result") == "create") {  // what is stored here belongs to an account that has gone
    const std::string language = pqLocalization::Locale();  // but this has just been chosen
    engine::Preferences::DeleteAll();
    PlayerPrefs::DeleteAll();
    for (const char* stored : {"state", "item"}) DataPrefs::Remove(stored);
    PlayerPrefs::SetString(pqConstant::PrefLocale, language);
    // DeleteAll took one of the two copies of the id. It is restored from SystemPrefs and not from
    // DeviceId(), which the setting brenik.FixDeviceId can replace.
    PlayerPrefs::SetString("DeviceId", SystemPrefs::DeviceId());
  }
  PlayerPrefs::SetString("user_no_text", member("user_code"));
  PlayerPrefs::SetString("user_no_text2", "Help ID: " + member("secret_code"));
  PlayerPrefs::Flush();
}

// Checked before an answer touches the account. Login and ReloadAll throw without these members,
// so that the player hears of it; GetAll drops the answer silently and does not run its callback.
bool HasAccount(const Json& all) { return all.contains("vorns") && all.contains("equip_vorns"); }

void KeepAccount(const Json& all) {
  if (!HasAccount(all)) throw engine::Error("The answer has no account");
  PlayerAccount& account = Port<PlayerAccount>::Get();
  if (Configure::GetBool("Resume.Tower") && all.contains("solo_duel_playing")) {
    account.SetSoloDuelPlaying(JsonExtension::Get<int32_t>(all, "solo_duel_playing"));
  }
  if (account.IsRecordingDisabled()) Configure::Parse("Lobi.Rec=false");
  account.Init(all);
}

// Else the player would wait for ever.
void OfferReboot() {
  CommonDialog::Instance().Open(
      pqLang::T("通信エラー"), pqLang::T("データを読みこめませんでした。"),
      [](int) { Port<SceneFlow>::Get().Reboot(); }, "タイトルに戻る");
}

}  // namespace

RoutineHandle WebApiManager::Login(std::function<void()> onSuccess) {
  if (state_ != WebApiState::NONE) return {};
  // Set before the routine starts, so a second Login made meanwhile finds it and gets an empty
  // handle.
  state_ = WebApiState::LOGINING;
  login_ = Instance()->StartRoutine(LoginRoutine(std::move(onSuccess)));
  return login_;
}

Routine WebApiManager::LoginRoutine(std::function<void()> onSuccess) {
  try {
    ApplySettings(co_await AnswerTo("version"));
    const std::string redirect = RedirectAddress();
    // Decided anew at each login; an address that IsPrivate turns down is not followed.
    isRedirect_ = Uri(redirect).IsPrivate();
    if (isRedirect_) {
      webApiUrl_ = redirect;
      // Asks the new server for its settings, which are laid over the first ones. A further
      // redirect among them is not followed.
      ApplySettings(co_await AnswerTo("version"));
    }
    // An early end, here or in the handlers below, leaves state_ at LOGINING, so Login has no
    // effect until Clear resets it.
    if (!Port<PlayerAccount>::Get().CheckVersion()) co_return;

    const Json device = LoginBody();
    // The profile comes first: for a new account KeepProfile wipes the local stores, and that must
    // be over before the account is filled.
    KeepProfile(co_await AnswerTo("login", device));
    KeepAccount(co_await AnswerTo("user/get_all"));
  } catch (const Refused&) {
    Port<SceneFlow>::Get().Reboot();
    co_return;
  } catch (...) {
    // Here a step failed without a dialog of its own, as when KeepAccount finds no account, so the
    // player still has to be told.
    engine::ReportError(std::current_exception(), "login");
    OfferReboot();
    co_return;
  }
  // Set before the callback, so that its calls count as logged in: SendLog, for one, sends nothing
  // earlier. As this is outside the try block, an exception from the callback is not taken for a
  // failed login.
  state_ = WebApiState::LOGINED;
  if (onSuccess) onSuccess();
}

RoutineHandle WebApiManager::GetAll(std::function<void()> onSuccess) {
  return Request("user/get_all", Json::object(), [onSuccess](const Json& all) {
    if (!HasAccount(all)) return;
    Port<PlayerAccount>::Get().Reload(all);
    if (onSuccess) onSuccess();
  });
}

engine::Stream<engine::Unit> WebApiManager::ReloadAll() {
  return Demand("user/get_all", Json::object(), [](const Json& all) {
    // The throw makes Demand ask the player whether to send the call again or return to the title.
    if (!HasAccount(all)) throw engine::Error("The answer has no account");
    Port<PlayerAccount>::Get().Reload(all);
  });
}
