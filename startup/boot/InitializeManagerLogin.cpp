// What follows a login: the outside services hear who plays, and the content comes.

#include "account/UserData.h"
#include "contentstore/Cfs.h"
#include "engine/device/Devices.h"
#include "engine/stream/StreamWait.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/log/Debug.h"
#include "foundation/scene/SceneNames.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/MasterLoader.h"
#include "scripting/host/ScriptMachine.h"
#include "services/offers/FiveRocks.h"
#include "services/offers/PlacementManager.h"
#include "startup/boot/InitializeManager.h"
#include "startup/boot/PrivateOrNone.h"
#include "startup/download/FileDownloader.h"
#include "startup/flow/SceneChanger.h"

using engine::Devices;
using FileManager::FileDownloader;
using FileManager::FileDownloaderMode;
using Marlox::Qs::Debug;
using MarloxLib::Qs::PlayerPrefs;

// Takes the player from the login to the title. OnLogin runs straight through notes, analytics,
// recording and offers, then starts DownloadContent as a routine and returns without waiting for
// it. DownloadContent puts a new store into _G::Cfs and fetches the index, the first script and
// the files of the player's language, one after the other; the title opens while the remainder
// still loads. These steps share _G::Cfs and the queue of FileDownloader, so their order cannot be
// changed freely.
void InitializeManager::OnLogin() {
  if (Configure::GetBool("Dev")) ShowDeveloperNotes();
  DescribePlayer();
  Devices::Get().betaDistribution->Start({});
  Debug::Log("Beta distribution is on");
  if (Configure::GetBool("Lobi.Rec")) StartRecording();
  PlayerPrefs::SetBool("is_view_tips", false);
  PlayerPrefs::SetBool("is_view_info", false);
  PlayerPrefs::TryFlush();
  FetchOffers();
  if (!PlayerPrefs::GetBool("first_boot", false)) ReportFirstStart();
  // Megabytes become bytes by the shift: 200 << 20 is 209,715,200. The setting has to stay at 2047
  // or below, since 2048 << 20 is 2^31, more than an int32_t can hold.
  const auto megabytes = static_cast<uint32_t>(Configure::IntOr("MaxCache", 200));
  Devices::Get().app->SetCacheLimit(static_cast<int32_t>(megabytes << 20));
  StartRoutine(DownloadContent());
}

void InitializeManager::ShowDeveloperNotes() {
  if (!labelConnection) return;
  // Added to the text that the label has already, so earlier notes stay.
  std::string notes = labelConnection->Text() + "\n開発者モード: ON\n";
  notes += "DL: " + std::string(Configure::Get("CfsRoot", "")) + "\n";
  if (UserData::Instance().TimeTravel) notes += "[ff0000]タイムトラベルモード: ON[ffffff]\n";
  labelConnection->SetText(notes);
}

void InitializeManager::DescribePlayer() {
  const UserData& user = UserData::Instance();
  engine::ReportService& analytics = *Devices::Get().analytics;
  analytics.SetUser(std::to_string(user.Id));
  const std::pair<const char*, int32_t> properties[] = {
      {"scale", user.Scale},      {"gold", user.Gold},      {"emerald", user.Emerald},
      {"level", user.HouseLevel}, {"area_no", user.AreaNo}, {"dungeon_no", user.DungeonNo},
  };
  for (const auto& [name, value] : properties) analytics.SetProperty(name, std::to_string(value));
}

void InitializeManager::StartRecording() {
  if (playRecorder) playRecorder->SetActive(true);
  Debug::Log("Play recording is on");
}

void InitializeManager::FetchOffers() {
  const std::string_view placements = Configure::Get("TapjoyPlacements", "");
  if (placements.empty()) return;
  // A setting of "a,b" leads to two fetches, one for each name.
  for (const std::string_view name : Split(placements, ",")) {
    PlacementManager::Fetch(name, false, true);
  }
}

void InitializeManager::ReportFirstStart() {
  PlayerPrefs::SetBool("firstStarting", true);
  PlayerPrefs::TryFlush();
  FiveRocks::TrackEvent("firststart", "boot", "", "", 1);
}

void InitializeManager::OpenContentStore() {
  // The new object also marks a new start: FileDownloader compares it with the store of its last
  // run and drops a run that belongs to an older one.
  _G::Cfs = std::make_shared<Cfs::Cfs>(engine::Files::CacheFolder() / "cfs",
                                       PrivateOrNone(Configure::Get("CfsRoot", "")),
                                       std::string(Configure::Get("CfsHashClient", "")));
}

// A download that fails ends this here: the downloader tells the player and starts the game anew.
engine::Routine InitializeManager::DownloadContent() {
  while (MasterLoader::IsAtWork()) co_await engine::NextFrame();  // since before a restart
  OpenContentStore();
  FileDownloader& downloader = *FileDownloader::Instance();
  // The background run below and ShowErrorAndReboot both leave the mode at Mini, so the large
  // panel has to be asked for again here.
  downloader.SetMode(FileDownloaderMode::Normal);
  // Set before the index is fetched, because the filter decides which names get into it.
  _G::Cfs->Filter = [](std::string_view name) {
    return FileDownloader::Instance()->FilenameFilter(name);
  };
  try {
    // Has to come first: DownloadAll throws out names that the bucket lacks, and QueueFiles finds
    // its names in the bucket.
    co_await engine::EndOf(downloader.DownloadIndex());
    if (Configure::GetBool("CheckCfs")) downloader.Check(false);  // what is short comes anew
    downloader.AppendFile("bootstrap.lua.txt");
    co_await engine::EndOf(downloader.DownloadAll());
    // On false, RepairAndReboot has already opened its dialog, so the title must not be opened as
    // well.
    if (!RunFirstScript()) co_return;
    QueueFiles(pqLocalization::Locale() + "/");
    co_await engine::EndOf(downloader.DownloadAll());
  } catch (const Cfs::marloxCfs::CancelException&) {
    co_return;  // the game is starting anew already
  }
  // The rest comes in the background, also when this scene has gone.
  downloader.SetMode(FileDownloaderMode::Mini);
  // AppendFiles leaves out what is on the device already, so the languages' files just fetched are
  // not queued again.
  QueueFiles("");
  // The failure needs no answer here, because FileDownloader::Run handles it before passing it on.
  downloader.DownloadAll().Subscribe(nullptr, [](std::exception_ptr) {});
  auto option = std::make_shared<SceneChangerOption>();
  option->EffectName = "SceneChangeGate";
  option->NoEyeCatch = true;
  SceneChanger::Instance()->ChangeScene(scenes::kTitle, option).Subscribe();
}

// It may say what is to come before the title.
bool InitializeManager::RunFirstScript() {
  FileDownloader* downloader = FileDownloader::Instance();
  ScriptMachine& scripts = *ScriptMachine::Instance();
  try {
    scripts.LoadFile("bootstrap.lua");
  } catch (const std::exception& error) {
    engine::Log::Error(error.what());
    // A script that cannot be loaded is taken for damaged content, hence the full check instead of
    // a mere restart.
    downloader->RepairAndReboot();
    return false;
  }
  // The script gets the downloader and the store themselves, so what it queues is fetched by the
  // next DownloadAll, together with the language's files.
  scripts.Execute("FilterDownloadFiles", {downloader, _G::Cfs});
  return true;
}

void InitializeManager::QueueFiles(std::string_view partOfName) {
  std::vector<std::string> names;
  for (const auto& [name, file] : _G::Cfs->bucket().Files) {
    // The part may stand anywhere in the name, not just at its start.
    if (name.find(partOfName) != std::string::npos) names.push_back(name);
  }
  FileDownloader::Instance()->AppendFiles(names);
}
