/*
 * Works through a queue of file names against _G::Cfs, one run at a time. Names gather in
 * targetFiles until DownloadAll hands them to Run, which serves DownloadIndex too. Run sets State
 * and remembers the store, turns the store's progress into redraws, and calls End on success and
 * on failure alike. IsBusy guards both entrances and clears away a run whose store has been
 * replaced. Redraw works out the panels from State, Mode and progress, so a change to State or
 * progress needs a call of it to be seen.
 */
#include "startup/download/FileDownloader.h"

#include <cmath>
#include <unordered_set>

#include "contentstore/ResourceCache.h"
#include "engine/object/Registry.h"
#include "engine/system/Log.h"
#include "foundation/json/Json.h"
#include "foundation/locale/pqLang.h"
#include "foundation/ports/SceneFlow.h"
#include "services/dialogs/CommonDialog.h"

namespace FileManager {

using engine::Done;
using engine::Stream;
using engine::Unit;

namespace {

// A name that a script has misspelt must not keep the game from starting.
bool IsUnknown(const std::string& filename) {
  if (_G::Cfs->ExistsInBucket(filename)) return false;
  engine::Log::Error("The content has no file " + filename);
  return true;
}

}  // namespace

void FileDownloader::OnAwake() {
  ScnImortalSingleton::OnAwake();
  // A second copy that is not the instance stops here, before it touches any panel.
  if (Instance() != this) return;
  PlatformPrefix = ResourceCache::PlatformDir() + "/";
  Redraw();
}

// Nobody waits for it: what doesn't come now comes with the next start.
void FileDownloader::OnFrame() {
  // This download goes past Run: State stays None, no panel appears, no error is shown, and a
  // regular run can start meanwhile.
  if (!_G::Cfs || State != FileDownloaderState::None) return;
  const std::vector<std::string> forgotten = _G::Cfs->TakeForgotten();
  if (!forgotten.empty()) _G::Cfs->Download(forgotten).Subscribe(nullptr, [](auto) {});
}

// --- the queue ---

void FileDownloader::PrependFile(const std::string& filename) {
  if (_G::Cfs->Exists(filename)) return;
  // Taken out first, so the name is not queued twice: prepending b to a, b gives b, a.
  std::erase(targetFiles, filename);
  targetFiles.insert(targetFiles.begin(), filename);
}

void FileDownloader::AppendFile(const std::string& filename) {
  if (_G::Cfs->Exists(filename)) return;
  std::erase(targetFiles, filename);
  targetFiles.push_back(filename);
}

// There can be thousands of them, so the queue is searched only once.
void FileDownloader::AppendFiles(const std::vector<std::string>& filenames) {
  std::unordered_set<std::string_view> added(filenames.begin(), filenames.end());
  // Queued names that come again lose their old place: a, b, c with c, a appended becomes b, c, a.
  std::erase_if(targetFiles, [&](const std::string& queued) { return added.contains(queued); });
  for (const std::string& filename : filenames) {
    // The erase succeeds only the first time a name comes up, so a name given twice is queued
    // once. The set holds views into filenames, which must stay unchanged until the loop ends.
    if (added.erase(filename) && !_G::Cfs->Exists(filename)) targetFiles.push_back(filename);
  }
}

bool FileDownloader::FilenameFilter(std::string_view filename) const {
  // With the prefix "android/", "android/a.ab" and "text/b.txt" pass, while "other/a.ab" does not.
  // Files other than bundles pass for every platform.
  return !filename.ends_with(".ab") || filename.starts_with(PlatformPrefix);
}

// --- downloads ---

Stream<Unit> FileDownloader::DownloadIndex() {
  if (IsBusy()) return Done();
  // The index has no progress of its own; the empty value only makes it fit Run.
  return Run(_G::Cfs->DownloadIndex().Map([](Unit) { return Progress(); }));
}

Stream<Unit> FileDownloader::DownloadAll() {
  if (IsBusy()) return Done();
  std::erase_if(targetFiles, &IsUnknown);
  // The queue is emptied as the run begins, so names added meanwhile wait for the next run. After
  // a failure the names are not put back.
  return Run(_G::Cfs->Download(std::exchange(targetFiles, {})));
}

// What an earlier store still downloads, from before the game started anew, counts no longer.
bool FileDownloader::IsBusy() {
  if (State != FileDownloaderState::None && store_ != _G::Cfs) {
    // Disposed of before End, so that the old run's handlers cannot end a newer run later.
    running_.Dispose();
    End();
  }
  return State != FileDownloaderState::None;
}

Stream<Unit> FileDownloader::Run(const Stream<Progress>& download) {
  // Set before subscribing: a download that finishes during Subscribe calls End at once, and
  // setting the state afterwards would leave the downloader busy.
  State = FileDownloaderState::Downloading;
  store_ = _G::Cfs;
  const engine::ResultSubject<Unit> result;
  const auto goOn = [this](const Progress& now) {
    if (!now) return;  // the index, which has no panel
    progress = now;
    Redraw();
  };
  // A store that has been cancelled belongs to a game that is starting anew already.
  const auto failed = [this, result](std::exception_ptr error) {
    End();
    // Asks the store of this run, since _G::Cfs may already hold its successor.
    if (!store_->Canceling) ShowErrorAndReboot();
    result.Fail(error);
  };
  const auto completed = [this, result] {
    // State has to be None before the result goes out. DownloadContent starts its next run on
    // hearing it, and IsBusy would otherwise turn that run into one that does nothing.
    End();
    result.Emit();
  };
  running_ = download.Subscribe(goOn, failed, completed);
  // The handlers hold a bare this, so the subscription must not outlive the object.
  running_.EndWith(this);
  return result;
}

void FileDownloader::End() {
  // Cleared so that the next run does not begin with the figures of this one.
  progress = nullptr;
  State = FileDownloaderState::None;
  Redraw();
}

void FileDownloader::ShowErrorAndReboot() {
  // Set before SetMode, whose redraw on a change of mode then hides both panels.
  State = FileDownloaderState::None;
  SetMode(FileDownloaderMode::Mini);
  // The reboot hangs on the closing of the dialog, so the player can read the message first.
  CommonDialog::Instance().Open(
      pqLang::T("ダウンロード失敗"),
      pqLang::T("ダウンロードに失敗しました。タイトル画面に戻って、再度ダウンロードを行います"),
      [](int) { Port<SceneFlow>::Get().Reboot(); }, "閉じる");
}

void FileDownloader::RepairAndReboot() {
  Check(true);
  ShowErrorAndReboot();
}

void FileDownloader::Check(bool fullCheck) const {
  const Cfs::CheckResult result = _G::Cfs->Check(fullCheck);
  const Json counts = {{"AllFileCount", result.AllFileCount},
                       {"DownloadedFileCount", result.DownloadedFileCount},
                       {"RemovedFileCount", result.RemovedFileCount},
                       {"ErrorCount", result.ErrorCount}};
  engine::Log::Write("downloader check " + counts.dump());
}

// --- the panels ---

void FileDownloader::SetMode(FileDownloaderMode mode) {
  // The exchange returns the old mode, so setting the same one again costs no redraw.
  if (std::exchange(Mode, mode) != mode) Redraw();
}

void FileDownloader::Redraw() {
  const bool isShown = State != FileDownloaderState::None;
  const bool isMini = Mode == FileDownloaderMode::Mini;
  mainPanel->SetActive(isShown && !isMini);
  miniPanel->SetActive(isShown && isMini);
  if (!isShown) return;
  if (isMini) {
    // Placed at the viewport's corner in world space first, then moved by 20 and -20 in local
    // units. The other way round, the shift would be overwritten.
    miniPanel->SetWorldPosition(cameraDownloader->FromViewport({0, 1}));
    miniPanel->SetLocalPosition(miniPanel->LocalPosition() + engine::Vector3{20, -20, 0});
  }
  // A size of zero must not reach ShowProgress, which divides by it.
  if (progress && progress->AllSize > 0) ShowProgress();
}

void FileDownloader::ShowProgress() {
  const auto loaded = static_cast<float>(progress->LoadedSize);
  const auto all = static_cast<float>(progress->AllSize);
  // Counts down what is left, rounded downwards: 25 of 200 loaded leaves 87.5, shown as 87%. It
  // can therefore show 0% shortly before the end.
  const auto left = static_cast<int>(std::floor(100 - loaded * 100 / all));
  progressLabel->SetText(" " + std::to_string(left) + "%");
  progressLabel2->SetText(std::to_string(progress->LoadedSize) + "/" +
                          std::to_string(progress->AllSize));
}

// --- registration ---

void FileDownloader::Register() {
  using engine::Registry;
  Registry::Enumeration<FileDownloaderState>("FileManager.FileDownloaderState")
      .ForScripts()
      .Entry("None", FileDownloaderState::None)
      .Entry("Downloading", FileDownloaderState::Downloading);
  Registry::Enumeration<FileDownloaderMode>("FileManager.FileDownloaderMode")
      .ForScripts()
      .Entry("Normal", FileDownloaderMode::Normal)
      .Entry("Mini", FileDownloaderMode::Mini);
  // Scripts can queue files through these operations but not start a run, as DownloadIndex and
  // DownloadAll are not listed.
  Registry::Class<FileDownloader, engine::Component>("FileManager.FileDownloader")
      .ForScripts()
      .Fields<&FileDownloader::cameraDownloader, &FileDownloader::progressLabel,
              &FileDownloader::progressLabel2, &FileDownloader::mainPanel,
              &FileDownloader::miniPanel, &FileDownloader::targetFiles, &FileDownloader::State,
              &FileDownloader::Mode>()
      .Operations<&FileDownloader::SetMode, &FileDownloader::PrependFile,
                  &FileDownloader::AppendFile, &FileDownloader::AppendFiles,
                  &FileDownloader::Check>();
}

}  // namespace FileManager
