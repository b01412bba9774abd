#pragma once

// Brings the content of the game in while it starts, and shows how far that is: with a panel for
// the whole screen while nothing else can go on, later with a small one in the corner. The start-up
// and the script bootstrap.lua name the files; one run fetches what has been named by then.
//
// It stands in the first scene, as the template "Common/FileDownloader", and fills _G::Cfs.

#include <string>
#include <string_view>
#include <vector>

#include "contentstore/Cfs.h"
#include "engine/screen/Camera.h"
#include "engine/ui/Label.h"
#include "foundation/scene/Singletons.h"

namespace FileManager {

enum class FileDownloaderState { None = 0, Downloading = 1 };
enum class FileDownloaderMode { Normal = 0, Mini = 1 };

class FileDownloader : public ScnImortalSingleton<FileDownloader> {
 public:
  using Progress = Cfs::marloxCfs::Progress;

  engine::Ref<engine::Camera> cameraDownloader;
  engine::Ref<engine::Label> progressLabel;   // what is left, in percent
  engine::Ref<engine::Label> progressLabel2;  // bytes
  engine::Ref<engine::SceneObject> mainPanel;
  engine::Ref<engine::SceneObject> miniPanel;
  std::string PlatformPrefix;
  Progress progress;                     // of the running download, or none
  std::vector<std::string> targetFiles;  // of the next run, in their order
  FileDownloaderState State = FileDownloaderState::None;
  FileDownloaderMode Mode = FileDownloaderMode::Normal;

  void SetMode(FileDownloaderMode mode);

  // Files that are there already are not queued. One that is queued moves.
  void PrependFile(const std::string& filename);
  void AppendFile(const std::string& filename);
  void AppendFiles(const std::vector<std::string>& filenames);

  // Keeps the bundles of other platforms out of the index.
  bool FilenameFilter(std::string_view filename) const;

  // Both begin with the call and give one value at the end; at once, without doing anything, while
  // a run is going. A failure is shown to the player, who then starts the game anew.
  engine::Stream<engine::Unit> DownloadIndex();
  engine::Stream<engine::Unit> DownloadAll();

  void Check(bool fullCheck) const;  // of the store's folder; the log tells the result
  void ShowErrorAndReboot();
  // For content that cannot be used. What was damaged on this device would fail at every start, so
  // it is deleted and comes anew.
  void RepairAndReboot();
  void Redraw();

  void OnAwake() override;
  void OnFrame() override;  // fetches again what turned out to be damaged

  static void Register();

 private:
  bool IsBusy();
  engine::Stream<engine::Unit> Run(const engine::Stream<Progress>& download);
  void End();
  void ShowProgress();

  std::shared_ptr<Cfs::Cfs> store_;  // that the last run filled
  engine::Subscription running_;
};

}  // namespace FileManager
