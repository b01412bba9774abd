/*
 * Tests downloading into the content store against a TestContentServer that answers inside the
 * process. Requests move on only while frames run, because the fixture adds WebRequest::Poll to
 * the frame; a test therefore starts a download, runs some frames and then compares what was
 * heard, which paths were asked for and which files exist. Install() makes a new store, and
 * LoadIndex() has to succeed before files can be downloaded. The time given to frames matters
 * where attempts are repeated.
 */
#include <gmock/gmock.h>

#include "engine/frame/Frame.h"
#include "engine/frame/Schedule.h"
#include "engine/system/Error.h"
#include "foundation/Configure.h"
#include "tests/contentstore/TestContentServer.h"

namespace {

using Cfs::ContentAttr;
using Cfs::marloxCfs;
using engine::Files;
using engine::Frame;
using testing::ElementsAre;

class DownloadTest : public testing::Test {
 protected:
  DownloadTest() { Frame::Add(Frame::Step::Results, &engine::WebRequest::Poll); }
  // The body runs before the members are destroyed, so scheduled work and frame services are gone
  // before the server is.
  ~DownloadTest() override {
    engine::Schedule::Clear();
    Frame::RemoveServices();
  }

  // "0/2 3/2 end", the bytes and the number of all files, or the error.
  void Listen(const engine::Stream<marloxCfs::Progress>& download) {
    const auto note = [this](const marloxCfs::Progress& now) {
      heard += std::to_string(now->LoadedSize) + "/" + std::to_string(now->AllCount) + " ";
    };
    download.Subscribe(
        note, [this](std::exception_ptr error) { heard += TextOf(error); },
        [this] { heard += "end"; });
  }

  static std::string TextOf(std::exception_ptr error) {
    // An exception_ptr can be read only by throwing it again. Handlers are tried in order, so the
    // cancel case stands before the general one.
    try {
      std::rethrow_exception(error);
    } catch (const marloxCfs::CancelException&) {
      return "cancelled";
    } catch (const std::exception& known) {
      return known.what();
    }
  }

  std::string LoadIndex() {
    std::string result;
    _G::Cfs->DownloadIndex().Subscribe([&] { result += "index "; },
                                       [&](std::exception_ptr error) { result += TextOf(error); },
                                       [&] { result += "end"; });
    // Five seconds of frame time, enough for repeated attempts. The load has to end within them,
    // since its callbacks write to a local variable.
    Frame::Run(0.25, 20);
    return result;
  }

  std::string PathOf(const char* name) {
    return _G::Cfs->urlFromFile(name).substr(std::string(TestContentServer::kAddress).size());
  }

  TestContentServer server;
  std::string heard;
};

TEST_F(DownloadTest, FindsTheIndexByItsHashOrByAFileThatNamesIt) {
  server.Add("file", "content");
  server.Install();
  EXPECT_EQ(LoadIndex(), "index end");
  EXPECT_TRUE(_G::Cfs->ExistsInBucket("file"));
  // The file "index" names the hash, which is asked for next. Publishing an unchanged bucket again
  // gives the same hash, so it can be computed afterwards.
  EXPECT_THAT(server.asked, ElementsAre("index", Cfs::ServedPath(server.Publish())));
  // A store loads its index once; another call is an error and not a reload.
  EXPECT_EQ(LoadIndex(), "Invalid state DownloadedIndex");

  server.asked.clear();
  const std::string hash = server.Publish();
  // Given the hash itself, the store skips the file "index" and makes a single request.
  server.Install(hash);
  EXPECT_EQ(LoadIndex(), "index end");
  EXPECT_THAT(server.asked, ElementsAre(Cfs::ServedPath(hash)));
}

TEST_F(DownloadTest, TriesTheIndexThreeTimes) {
  server.Install();
  // The one busy answer is overcome by another attempt, so the error heard is that of the forged
  // index and not the 503.
  server.failures["index"] = 1;
  server.forged[Cfs::ServedPath(server.Publish())] = "no index";
  EXPECT_EQ(LoadIndex(), "other bytes came than the index says");
  EXPECT_EQ(LoadIndex(), "Invalid state DownloadingIndex");
  // After the failure the state stays at DownloadingIndex, which refuses files as well. No frame
  // runs here: the error arrives inside Subscribe.
  Listen(_G::Cfs->Download({"file"}));
  EXPECT_EQ(heard, "Invalid state DownloadingIndex");
}

TEST_F(DownloadTest, GetsWhatIsMissingAndTellsHowFarItIs) {
  for (const char* name : {"a", "b", "c"}) server.Add(name, name, ContentAttr::All);
  server.Install();
  LoadIndex();
  Listen(_G::Cfs->Download({"b"}));
  Frame::Run(0.1, 3);
  // Progress counts the stored, encoded bytes, so the size comes from the index and not from the
  // one-letter content.
  const int32_t size = _G::Cfs->bucket().Files.at("b").Size;
  EXPECT_EQ(heard, "0/1 " + std::to_string(size) + "/1 end");
  EXPECT_EQ(_G::Cfs->GetString("b"), "b");

  heard.clear();
  server.asked.clear();
  Listen(_G::Cfs->Download({"a", "b", "c"}));
  Frame::Run(0.1, 5);
  // "b" is already there, so two files are fetched and counted. Their order in between and their
  // sizes are left open by the checks on `heard`.
  EXPECT_THAT(server.asked, ElementsAre(PathOf("a"), PathOf("c")));
  EXPECT_TRUE(heard.starts_with("0/2 ")) << heard;
  EXPECT_TRUE(heard.ends_with(" end")) << heard;

  heard.clear();
  Listen(_G::Cfs->Download({"a", "b", "c"}));
  // With nothing missing the download ends inside the call, without a frame.
  EXPECT_EQ(heard, "0/0 end");
  heard.clear();
  Listen(_G::Cfs->Download({"a", "unknown"}));
  EXPECT_THAT(heard, testing::HasSubstr("'unknown' is not found"));
}

TEST_F(DownloadTest, AFileGetsThreeAttemptsAndWrongBytesAreOneOfThem) {
  for (const char* name : {"first", "second", "third"}) server.Add(name, name);
  server.Install();
  LoadIndex();
  // Two failures leave the third attempt to succeed. The 5 bytes of "first" then give "5/3", five
  // bytes so far out of three files.
  server.failures[PathOf("first")] = 2;
  // As long as "second", so the size cannot give it away and only the hash can.
  server.forged[PathOf("second")] = "SECOND";  // of the right size
  Listen(_G::Cfs->Download({"first", "second", "third"}));
  Frame::Run(0.25, 30);
  EXPECT_EQ(heard, "0/3 5/3 other bytes came than the index says");
  EXPECT_EQ(std::ranges::count(server.asked, PathOf("second")), 3);
  // Files come one after another, and the first that fails for good ends the download: "third" is
  // not asked for, while "first" stays on disk.
  EXPECT_EQ(std::ranges::count(server.asked, PathOf("third")), 0);
  EXPECT_TRUE(_G::Cfs->Exists("first"));
  EXPECT_FALSE(_G::Cfs->Exists("second"));
}

TEST_F(DownloadTest, CancellingKeepsNothingMore) {
  server.Add("file", "content");
  server.Install();
  LoadIndex();
  // A silent server leaves requests open, so the cancel meets a download under way. The server
  // speaks again afterwards to show that a late answer is not stored.
  server.isSilent = true;
  Listen(_G::Cfs->Download({"file"}));
  Frame::Run(0.1, 2);
  _G::Cfs->CancelDownload();
  server.isSilent = false;
  Frame::Run(0.1, 2);
  EXPECT_EQ(heard, "0/1 cancelled");
  EXPECT_FALSE(_G::Cfs->Exists("file"));
}

TEST_F(DownloadTest, DevelopersCanHaveFilesFail) {
  server.Add("file", "content");
  server.Install();
  LoadIndex();
  Configure::Parse("EmulateCfsErrorRate=100");
  Listen(_G::Cfs->Download({"file"}));
  Frame::Run(0.25, 20);
  // The setting is global and would make downloads in later tests fail.
  Configure::Parse("EmulateCfsErrorRate=0");
  EXPECT_EQ(heard, "0/1 EmulateCfsError");
}

TEST_F(DownloadTest, WhatCannotBeReadIsForgotten) {
  server.Add("text", std::string(1000, 'a') + "b", ContentAttr::Compressed);
  server.Install();
  LoadIndex();
  Listen(_G::Cfs->Download({"text"}));
  Frame::Run(0.1, 6);
  EXPECT_FALSE(_G::Cfs->Forget("text"));  // it is whole
  EXPECT_TRUE(_G::Cfs->TakeForgotten().empty());
  const engine::Path file = _G::Cfs->LocalPathFromFile("text");
  // Keeps the size, so that only decoding can find the damage. The failed read then removes the
  // file and notes its name for TakeForgotten.
  Files::Write(file, std::string(Files::Size(file).value(), '\xff'));
  EXPECT_THROW(_G::Cfs->GetString("text"), engine::Error);
  EXPECT_FALSE(_G::Cfs->Exists("text"));
  EXPECT_THAT(_G::Cfs->TakeForgotten(), ElementsAre("text"));

  // Writing inside the path turns it into a folder. That does not count as the file, and the next
  // download must be able to replace it.
  Files::Write(file / "inside", "a folder has the file's name");
  EXPECT_FALSE(_G::Cfs->Exists("text"));
  Listen(_G::Cfs->Download({"text"}));
  Frame::Run(0.1, 6);
  EXPECT_TRUE(_G::Cfs->Exists("text"));
}

TEST_F(DownloadTest, TheCheckFindsStraysAndDamage) {
  for (const char* name : {"cut", "changed", "same", "whole"}) {
    server.Add(name, std::string("some text of ") + name, ContentAttr::Crypted);
  }
  // The same content and attributes as "whole" give the same hash, so two names share one file on
  // disk.
  server.Add("again", "some text of whole", ContentAttr::Crypted);
  server.Install(server.Publish());
  LoadIndex();
  Listen(_G::Cfs->Download({"cut", "changed", "whole"}));
  Frame::Run(0.1, 6);
  // Three kinds of harm: a file no index line names, a wrong size, and wrong bytes of the right
  // size.
  Files::Write(_G::Cfs->LocalRoot / "stray", "left over");
  Files::Write(_G::Cfs->LocalPathFromFile("cut"), "some");
  const engine::Path changed = _G::Cfs->LocalPathFromFile("changed");
  Files::Write(changed, std::string(Files::Size(changed).value(), 'x'));

  const auto check = [](bool full) {
    const Cfs::CheckResult result = _G::Cfs->Check(full);
    return std::vector{result.AllFileCount, result.DownloadedFileCount, result.RemovedFileCount,
                       result.ErrorCount};
  };
  // Five names are listed and four have a file: cut, changed, whole and again; "same" was not
  // downloaded. The stray is removed and "cut" is the error. Without `full`, "changed" passes
  // because its size is right.
  EXPECT_THAT(check(false), ElementsAre(5, 4, 1, 1));
  EXPECT_FALSE(_G::Cfs->Exists("cut"));
  // The full check counts the three names that still have a file and finds "changed" by its bytes.
  // That file is removed, which leaves whole and again for the last check.
  EXPECT_THAT(check(true), ElementsAre(3, 3, 0, 1));
  EXPECT_FALSE(_G::Cfs->Exists("changed"));
  EXPECT_THAT(check(true), ElementsAre(2, 2, 0, 0));
}

}  // namespace
