/*
 * Lets a FileDownloader fetch from a test content server and checks its queue, its two panels and
 * how its downloads end. The fixture offers two files of 1000 bytes, and tests load the index
 * before they queue any. Note adds the end of a run to heard, so one string shows which runs have
 * ended and in what order. Time passes in Frame::Run alone, which lets a test look at the panels
 * between two files.
 */
#include <cstdlib>

#include <gmock/gmock.h>

#include "app/RegisterGame.h"
#include "engine/Engine.h"
#include "engine/frame/Frame.h"
#include "engine/frame/Schedule.h"
#include "engine/resource/Resources.h"
#include "engine/scene/Scenes.h"
#include "foundation/ports/SceneFlow.h"
#include "services/dialogs/CommonDialog.h"
#include "startup/download/FileDownloader.h"
#include "tests/contentstore/TestContentServer.h"
#include "tests/support/Expect.h"

namespace {

using engine::Frame;
using engine::SceneObject;
using FileManager::FileDownloader;
using FileManager::FileDownloaderMode;
using testing::ElementsAre;

class FileDownloaderTest : public testing::Test {
 protected:
  FileDownloaderTest() {
    RegisterGame();
    engine::Engine::Start(engine::Engine::Display::Image);
    // Remembered before the server is made, because that changes the folder to one with locales of
    // its own. It is put back before the downloader's object is created from the program's
    // resources.
    const engine::Path program = engine::Files::ProgramFolder();
    server.emplace();  // with locales of its own
    engine::Files::SetFolders(engine::Files::PersistentFolder(), engine::Files::CacheFolder(),
                              program);
    SceneObject* object = engine::Resources::Create("Common/FileDownloader");
    downloader = object->Get<FileDownloader>();
    for (const char* name : {"a", "b"}) server->Add(name, std::string(1000, name[0]));
    server->Install();
  }
  ~FileDownloaderTest() override {
    server.reset();
    engine::Engine::Stop();
  }

  // "index " and so on, when it has ended.
  void Note(const engine::Stream<engine::Unit>& run, const std::string& name) {
    // The name is captured by value, since the run may end long after this call has returned.
    run.Subscribe([this, name] { heard += name + " "; },
                  [this, name](std::exception_ptr) { heard += name + " failed "; });
  }
  void LoadIndex() {
    Note(downloader->DownloadIndex(), "index");
    Frame::Run(0.1, 4);
  }
  // Gives "main ", "mini", "main mini" or nothing, so a comparison also notices when both panels
  // are active.
  std::string Shown() const {
    return std::string(downloader->mainPanel->IsActive() ? "main " : "") +
           (downloader->miniPanel->IsActive() ? "mini" : "");
  }
  static void Save(const std::string& name) {
    const char* folder = std::getenv("TAVROLIN_PICTURES");
    // Without the variable no picture is written, and the tests check the same things.
    if (!folder) return;
    engine::Files::Write(engine::Path(folder) / (name + ".png"),
                         engine::Engine::Picture().EncodePng());
  }

  // Optional, so that it can be made after the engine has started and dropped before the engine
  // stops.
  std::optional<TestContentServer> server;
  FileDownloader* downloader = nullptr;
  std::string heard;
};

TEST_F(FileDownloaderTest, FetchesWhatIsQueuedAndShowsWhatIsLeft) {
  LoadIndex();
  EXPECT_EQ(heard, "index ");
  EXPECT_EQ(Shown(), "");
  downloader->AppendFiles({"a", "b"});
  // A file that is queued already is moved to the front and not added twice; appending it again
  // changes nothing. So a, b becomes b, a and stays that way.
  downloader->PrependFile("b");
  downloader->AppendFile("a");
  EXPECT_THAT(downloader->targetFiles, ElementsAre("b", "a"));
  // The index does not list this name, so it is left out: the total below is still 2000 bytes.
  downloader->PrependFile("misspelt");

  Note(downloader->DownloadAll(), "files");
  EXPECT_EQ(Shown(), "main ");
  EXPECT_EQ(downloader->progressLabel->Text(), " 100%");
  // A second call during a download ends at once and does not wait for the first.
  Note(downloader->DownloadAll(), "busy");
  EXPECT_EQ(heard, "index busy ");
  Frame::Run(0.1);
  // The label counts down what is left: 1000 of 2000 bytes have come, which leaves 50%.
  EXPECT_EQ(downloader->progressLabel->Text(), " 50%");
  EXPECT_EQ(downloader->progressLabel2->Text(), "1000/2000");
  Save("download_main");
  downloader->SetMode(FileDownloaderMode::Mini);
  EXPECT_EQ(Shown(), "mini");
  Frame::Run(0.1, 2);
  EXPECT_EQ(heard, "index busy files ");
  EXPECT_EQ(Shown(), "");
  // The file is in the store by now, so there is nothing to queue.
  downloader->AppendFile("a");
  EXPECT_TRUE(downloader->targetFiles.empty());
}

TEST_F(FileDownloaderTest, TheSmallPanelStandsInTheCorner) {
  LoadIndex();
  // Without an answer the download stays open, and the panel with it.
  server->isSilent = true;
  downloader->SetMode(FileDownloaderMode::Mini);
  downloader->AppendFile("a");
  downloader->DownloadAll();
  Frame::Run(0.01);
  Save("download_mini");
  // The viewport's {0, 1} is the upper left corner; the panel stands 20 units to the right of it
  // and 20 below.
  const engine::Vector3 distance{20, -20, 0};
  EXPECT_EQ(downloader->miniPanel->WorldPosition(),
            downloader->cameraDownloader->FromViewport({0, 1}) + distance);
}

TEST_F(FileDownloaderTest, AFailureIsToldAndStartsTheGameAnew) {
  struct Flow : SceneFlow {
    explicit Flow(int& reboots) : reboots(reboots) {}
    void Reboot() override { ++reboots; }
    int& reboots;
  };
  int reboots = 0;
  Flow flow(reboots);
  const Port<SceneFlow> flowPort(flow);
  LoadIndex();
  // The answer comes but is empty, so it cannot match the hash under which the file is served.
  server->forged[Cfs::ServedPath(_G::Cfs->bucket().Files.at("a").Hash)] = "";
  downloader->AppendFile("a");
  Note(downloader->DownloadAll(), "files");
  Frame::Run(0.3, 12);
  EXPECT_EQ(heard, "index files failed ");
  EXPECT_EQ(Shown(), "");
  // The new start waits until the player has closed the dialog.
  EXPECT_EQ(reboots, 0);
  CommonDialog::Instance().Close();
  Frame::Run(0.1, 10);
  EXPECT_EQ(reboots, 1);
}

TEST_F(FileDownloaderTest, ANewStoreDoesNotWaitForADownloadOfTheOldOne) {
  LoadIndex();
  server->isSilent = true;
  downloader->AppendFile("a");
  Note(downloader->DownloadAll(), "files");
  _G::Cfs->CancelDownload();
  server->Install();
  server->isSilent = false;
  LoadIndex();
  // The old run reports neither an end nor a failure, and it does not keep the downloader busy:
  // the second index gets through.
  EXPECT_EQ(heard, "index index ");
  EXPECT_TRUE(_G::Cfs->ExistsInBucket("a"));
}

TEST_F(FileDownloaderTest, KeepsBundlesOfOtherPlatformsOut) {
  EXPECT_TRUE(downloader->FilenameFilter("Android/x.ab"));
  // A name without a platform's folder passes as well.
  EXPECT_TRUE(downloader->FilenameFilter("bootstrap.lua.txt"));
  EXPECT_FALSE(downloader->FilenameFilter("Other/x.ab"));
}

}  // namespace
