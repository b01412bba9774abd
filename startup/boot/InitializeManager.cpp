/*
 * Takes the game from its first picture to the login. It first checks that the game can run and
 * keep its data; an obstacle is told to the player and ends the program. Otherwise one long
 * routine sets up developer mode, waits for the logo, the developer menu and the server and
 * language dialogs in turn, starts the reporting services and logs in. Meanwhile the frame handler
 * watches for a long touch. Much of the state passes through the preferences and the
 * configuration, so the order of the steps counts.
 */
#include "startup/boot/InitializeManager.h"

#include "contentstore/Cfs.h"
#include "engine/device/Devices.h"
#include "engine/frame/Callback.h"
#include "engine/input/Input.h"
#include "engine/object/Registry.h"
#include "engine/system/Files.h"
#include "engine/system/Preferences.h"
#include "foundation/Configure.h"
#include "foundation/locale/pqConstant.h"
#include "foundation/locale/pqLang.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/log/Debug.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/store/Secrets.h"
#include "foundation/store/SystemPrefs.h"
#include "foundation/text/Text.h"
#include "masterdata/TavrolinUtil.h"
#include "services/dialogs/CommonDialog.h"
#include "services/dialogs/pqLocaleDialog.h"
#include "services/offers/FiveRocksHelper.h"
#include "services/offers/pqAdsManager.h"
#include "services/sound/OneShotData.h"
#include "services/sound/SoundManager.h"
#include "startup/boot/DevelopMenu.h"
#include "startup/boot/pqServerDialog.h"
#include "startup/flow/Managers.h"
#include "webapi/URL.h"
#include "webapi/WebApiManager.h"

using engine::Devices;
using engine::Preferences;
using Marlox::Qs::Debug;
using MarloxLib::Qs::PlayerPrefs;
using MarloxLib::Qs::SystemPrefs;

namespace {

// A limit on the wait, so that an animation that never stops cannot hold up the start.
constexpr double kLongestLogo = 10;      // seconds
constexpr float kTimeForDevelopers = 2;  // to reach for the developer menu
constexpr int kFingersOfHold = 3;
constexpr float kLengthOfHold = 3;

bool CanWriteTo(const engine::Path& folder) {
  constexpr size_t kRoom = 1 << 16;  // a full disk still takes an empty file
  const engine::Path trial = folder / "trial";
  const auto write = [&] { engine::Files::Write(trial, std::string(kRoom, ' ')); };
  const auto clear = [&] { engine::Files::Delete(trial); };
  const std::string what = "writing to " + folder.string();
  // Writes 65536 bytes; a failure is caught and gives false instead of ending the routine.
  const bool hasRoom = engine::Guarded(what, nullptr, write);
  // The deletion stands first in the condition so that it runs even after a failed write, which
  // may leave part of the file behind.
  return engine::Guarded(what, nullptr, clear) && hasRoom;
}

constexpr std::string_view kNoData =
    "データを保存できません。\n\nディスクの空き容量と\nフォルダーの書きこみ権限を\nご確認ください"
    "。";

constexpr std::string_view kLockedData =
    "セーブデータを開けません。\n\n~/.config/tavrolin/secrets "
    "を\n元にもどすか、\n~/.local/share/tavrolin を\n"
    "移動して最初から始めてください。";

// Why the game cannot start here; empty when it can.
std::string_view Obstacle() {
  // Asked before the folders are tried, so that a second game writes nothing.
  if (InitializeManager::isSecondGame) return "ゲームはすでに起動しています。";
  const bool canKeepData =
      CanWriteTo(engine::Files::PersistentFolder()) && CanWriteTo(engine::Files::CacheFolder());
  if (!canKeepData) return kNoData;
  // With other secrets, neither copy of the login opens, and the game would write over all saves.
  const bool isLocked = SystemPrefs::IsUnreadable() && !PlayerPrefs::HasKey("DeviceId");
  return isLocked ? kLockedData : "";
}

}  // namespace

// The player may not have chosen a language yet: the device's has to do.
void InitializeManager::TranslateTexts() {
  // Texts are switched on even with a valid locale; only the choice of a built-in table is left
  // out then.
  pqLang::Enable(true);
  if (pqLocalization::IsValidLocale()) return;
  const bool isJapanese = Devices::Get().app->Language() == "ja";
  pqLang::LoadEmbedTable(isJapanese ? pqConstant::LocaleJP : pqConstant::LocaleEN);
}

engine::Routine InitializeManager::TellAndQuit(std::string_view obstacle) {
  TranslateTexts();
  // The obstacle is a view that must last through this wait. It does, as the callers pass only
  // literals and constants.
  co_await CommonDialog::Instance().YieldOpen(pqLang::T("エラー"), pqLang::T(obstacle),
                                              "アプリを終了");
  Devices::Get().app->Quit();
}

engine::Routine InitializeManager::OnStartRoutine() {
  std::string_view obstacle = Obstacle();
  if (obstacle.empty()) {
    // Runs as a routine of its own so that a failure comes back as an ending and can be told to
    // the player.
    const engine::Ending ending = co_await StartRoutine(GoToLogin());
    // Before the login nothing fails but the player's own files.
    if (ending != engine::Ending::Failed || WebApiManager::State() != WebApiState::NONE) co_return;
    obstacle = kNoData;
  }
  co_await StartRoutine(TellAndQuit(obstacle));
}

engine::Routine InitializeManager::GoToLogin() {
  TranslateTexts();  // Escape asks from the first picture on
  HearPushMessages();
  Devices::Get().app->SetFullScreen(false);
  Managers::ClearAllCacheData();
  OneShotData::DeleteData();
  // Must come before the next call, which reads the mark set here; a listed device is in developer
  // mode from its very first start.
  MarkDeveloperDevice();
  TurnDeveloperModeOn();

  const double start = engine::Clock::RealtimeSinceStartup();
  // Real time is measured, so the limit holds whatever the game's clock does.
  while (logoAnimation && logoAnimation->IsPlaying() &&
         engine::Clock::RealtimeSinceStartup() - start < kLongestLogo) {
    co_await engine::NextFixedStep();
  }

  Devices::Get().offers->SetCohort(FiveRocksHelper::PLATFORM,
                                   Configure::Get("Platform", "unknown"));
  // The developer has these two seconds to press the button. If the menu is open by their end, the
  // loop below waits until it closes.
  if (Configure::GetBool("Dev")) co_await engine::Seconds(kTimeForDevelopers);
  while (developMenuOpened) co_await engine::NextFrame();
  // Hidden once the wait is over, as opening the menu later would no longer hold anything back.
  if (DevelopPanel) DevelopPanel->SetActive(false);

  // The dialog needs the list, so the download is finished first.
  co_await StartRoutine(pqServerDialog::FetchServers());
  pqServerDialog::Show();
  while (pqServerDialog::WaitForDialog) co_await engine::NextFrame();

  pqLocaleDialog::Check1stLanuch();
  while (pqLocaleDialog::WaitForDialog) co_await engine::NextFrame();

  // Comes after the dialogs, so the developer's stored address replaces whatever server is set by
  // then, and before Login, which should already use it.
  if (Configure::GetBool("Dev")) ConnectDeveloper();
  StartCrashReports();
  StartInstallTracking();
  ApplyVolumes();
  Configure::Condition("Dev", [] { Devices::Get().app->SetNeverSleeps(true); });
  checkMigration();
  // The answer may come after this object is gone, hence the reference that is checked. The
  // reports below do not wait for it.
  WebApiManager::Login([manager = engine::Ref(this)] {
    if (manager) manager->OnLogin();
  });
  ReportActivation();
  ReportLaunch();
  pqAdsManager::Init();
}

void InitializeManager::HearPushMessages() {
  engine::PushService& push = *Devices::Get().push;
  push.tokenReceived.SetHandler(&OnTokenReceived);
  push.messageReceived.SetHandler(&OnMessageReceived);
}

void InitializeManager::OnTokenReceived(const std::string& /*token*/) {
  Debug::Log("Received a registration token");
}

void InitializeManager::OnMessageReceived(const engine::PushMessage& message) {
  Debug::Log("Received a new message from: " + message.sender);
}

// --- developers ---

std::vector<std::string> InitializeManager::debugDevices() {
  std::vector<std::string> devices;
  for (const auto entry : Split(Configure::Get("DebugDevices", ""), ",")) {
    const std::string_view id = Trim(entry);
    // Blank entries are dropped: "a, b,,c" gives a, b and c.
    if (!id.empty()) devices.emplace_back(id);
  }
  return devices;
}

void InitializeManager::MarkDeveloperDevice() {
  const std::vector<std::string> devices = debugDevices();
  const bool isListed =
      std::find(devices.begin(), devices.end(), Devices::Get().app->DeviceId()) != devices.end();
  // "FirstBoot" makes this happen once per device. A developer who has left the mode is therefore
  // not put back into it at the next start, unless the preferences are deleted.
  if (!isListed || !Preferences::GetString("FirstBoot").empty()) return;
  Preferences::SetString("FirstBoot", "No");
  Preferences::SetString("SecretMode", "On");
}

void InitializeManager::TurnDeveloperModeOn() {
  // A debug build is in developer mode whatever the preferences say.
  if (Preferences::GetString("SecretMode") != "On" && !Devices::Get().app->IsDebugBuild()) return;
  Configure::Parse("Dev=true");
  if (DevelopPanel) DevelopPanel->SetActive(true);
}

void InitializeManager::SetConnection(std::string_view host) {
  // Only stored here; ConnectDeveloper puts it to use later in the start-up, and in later starts
  // as well.
  Preferences::SetString("Url.WebApi", host);
}

void InitializeManager::OnDevelopMenuButtonPushed() { DevelopMenu::Open(*this); }

void InitializeManager::ConnectDeveloper() {
  const std::string address = Preferences::GetString("Url.WebApi");
  if (!address.empty()) {
    // Both places are set: the configuration for those who read it, and the address that the web
    // API holds already.
    Configure::Parse("Url.WebApi=" + address);
    WebApiManager::WEBAPI_URL() = address;
  }
  // Tested after the stored address is in place, so the label appears for the server really in
  // use, and not for production.
  if (Pelquin::URL::IsProductionServer()) return;
  const std::string& server = WebApiManager::WEBAPI_URL();
  if (labelConnection) {
    labelConnection->SetText("接続先: " + server);
    labelConnection->Owner().SetActive(true);
  }
  Debug::Log("<b>[接続先] " + server + "</b>");
}

// --- services ---

void InitializeManager::StartCrashReports() {
  // Off unless the player's data switch it on; developer mode always has it.
  if (PlayerPrefs::GetInt("smart_beat_enable", 0) == 0 && !Configure::GetBool("Dev")) return;
  if (crashReporter) crashReporter->SetActive(true);
  engine::ReportService& reports = *Devices::Get().crashReports;
  reports.SetUser(PlayerPrefs::GetString("user_no_text", "0"));
  reports.Start({});
  Debug::Log("Crash reports are on");
}

void InitializeManager::StartInstallTracking() {
  const std::string app(Configure::Get("InstallTracking.AppId", ""));
  Devices::Get().installTracking->Start(
      {{"app", app}, {"key", Secrets::Get("InitializeManager.installTrackingKey")}});
  // The app's id is written to the log in developer mode only.
  Debug::Log("Install tracking is on" + (Configure::GetBool("Dev") ? ": " + app : ""));
}

void InitializeManager::ApplyVolumes() {
  // Without a stored setting each volume is 1.
  SoundManager::SetVolumeBGM(PlayerPrefs::GetFloat("volumeBGM", 1));
  SoundManager::SetVolumeSE(PlayerPrefs::GetFloat("volumeSE", 1));
  SoundManager::SetVolumeVOICE(PlayerPrefs::GetFloat("volumeVOICE", 1));
}

void InitializeManager::checkMigration() {
  // The version is stored at the end, so the step below runs once per set of player data.
  if (PlayerPrefs::GetInt("migrate_version", 0) != 0) return;
  // Only a positive number is reset; a missing one is not created.
  if (PlayerPrefs::GetInt("area_info_20100", 0) > 0) PlayerPrefs::SetInt("area_info_20100", 0);
  PlayerPrefs::SetInt("migrate_version", 1);
  PlayerPrefs::Flush();
}

void InitializeManager::ReportActivation() {
  engine::ReportService& events = *Devices::Get().appEvents;
  static bool isStarted = false;  // once for the whole program, which may start anew
  // The exchange gives the old value: false the first time, which starts the service, and true
  // from then on. The activation is still tracked each time.
  if (!std::exchange(isStarted, true)) events.Start({});
  events.Track("activate");
}

void InitializeManager::ReportLaunch() {
  engine::ReportService& attribution = *Devices::Get().attribution;
  // Unlike the service above, this one is started on every pass through the start-up.
  attribution.Start({{"key", Secrets::Get("InitializeManager.attributionKey")},
                     {"app", std::string(Configure::Get("Attribution.Package", ""))}});
  attribution.Track("launch");
}

// --- every frame ---

// Whoever holds three fingers on the screen for three seconds does not want the last run back.
void InitializeManager::OnFrame() {
  const bool isHeld = engine::Input::TouchCount() >= kFingersOfHold;
  // Green shows that the hold is noticed; lifting a finger brings the default colour back.
  if (backSprite) backSprite->SetColour(isHeld ? engine::Colour{0, 1, 0, 0.99f} : engine::Colour());
  if (isHeld) {
    touchTime += engine::Clock::DeltaTime();
  } else if (touchTime < kLengthOfHold) {
    touchTime = 0;
  }
  // Repeated in every frame from then on, so the flag is put back to false even if it is set again
  // meanwhile.
  if (touchTime >= kLengthOfHold) Managers::SetAutoLoadFlag(false);
}

void InitializeManager::Register() {
  // Layouts fill these fields by name and the menu button calls the operation, so both must match
  // what the layouts use.
  engine::Registry::Class<InitializeManager, engine::Component>("InitializeManager")
      .Fields<&InitializeManager::logoAnimation, &InitializeManager::backSprite,
              &InitializeManager::labelConnection, &InitializeManager::playRecorder,
              &InitializeManager::DevelopPanel, &InitializeManager::crashReporter>()
      .Operations<&InitializeManager::OnDevelopMenuButtonPushed>();
}
