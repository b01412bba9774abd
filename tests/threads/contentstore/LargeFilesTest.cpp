/*
 * Downloads eight large files through the content store, at most four at a time going by the call,
 * and compares each with what the server was given.
 */
#include <gtest/gtest.h>

#include "engine/frame/Frame.h"
#include "engine/stream/Pool.h"
#include "tests/contentstore/TestContentServer.h"

namespace {

using engine::Frame;

// They are written on other threads, by way of one temporary file.
TEST(LargeFilesTest, ArriveWholeWhenSeveralComeAtOnce) {
  Frame::Add(Frame::Step::Results, &engine::WebRequest::Poll);
  Frame::Add(Frame::Step::Results, &engine::Pool::Deliver);
  TestContentServer server;
  // Length and letter both differ, from 300,000 times 'a' to 370,000 times 'h', so mixed-up files
  // cannot pass as equal.
  const auto text = [](int i) { return std::string(300'000 + i * 10'000, char('a' + i)); };
  std::vector<Cfs::FileInfo> files;
  for (int i = 0; i < 8; ++i) files.push_back(server.Add(std::to_string(i), text(i)));
  server.Install();
  _G::Cfs->DownloadIndex().Subscribe();
  Frame::Run(0.01, 3);

  bool isOver = false;
  _G::Cfs->Download(files, 4).Subscribe(nullptr, {}, [&] { isOver = true; });
  // Frames and pool work take turns, as each may wait for the other; the limit ends a download
  // that hangs.
  for (int i = 0; i < 20 && !isOver; ++i) {
    Frame::Run(0.01);
    engine::Pool::Finish();
  }
  EXPECT_TRUE(isOver);
  for (int i = 0; i < 8; ++i) EXPECT_EQ(_G::Cfs->GetBytes(std::to_string(i)), text(i));
  Frame::RemoveServices();
}

}  // namespace
