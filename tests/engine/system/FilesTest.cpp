/*
 * Exercises the file functions on a real folder: plain use, failures, access rights, interrupted
 * writes and several processes at once. StopAfter and Resume bracket a simulated stop, so the
 * tests can look at what a broken-off write leaves behind. The folder has to be empty when a test
 * begins, because listings are compared whole.
 */
#include <functional>
#include <string>

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/system/Error.h"
#include "engine/system/Files.h"

namespace engine {
namespace {

class FilesTest : public ::testing::Test {
 protected:
  Path folder = Files::PersistentFolder() / "own";
};

TEST_F(FilesTest, WritesReadsListsMovesAndDeletes) {
  // The length is given because the text holds a zero byte, where a plain C string would end after
  // "a".
  const std::string bytes("a\0\xff\n", 4);
  EXPECT_EQ(Files::Read(folder / "one"), std::nullopt);
  EXPECT_EQ(Files::Size(folder / "one"), std::nullopt);
  EXPECT_TRUE(Files::List(folder).empty());
  EXPECT_FALSE(Files::Delete(folder / "one"));

  // Creates the missing folders. The shorter text written next must leave no tail of this one.
  Files::Write(folder / "deep/er/one", "a longer text than the next");
  Files::Write(folder / "deep/er/one", bytes);
  EXPECT_EQ(Files::Read(folder / "deep/er/one"), bytes);
  Files::Write(folder / "two", "old");
  Files::Move(folder / "deep/er/one", folder / "two");
  EXPECT_EQ(Files::Read(folder / "two"), bytes);
  EXPECT_EQ(Files::Size(folder / "two"), bytes.size());
  EXPECT_FALSE(Files::Exists(folder / "deep/er/one"));
  // An empty file reads as "", unlike a missing one, which gives nullopt.
  Files::Write(folder / "deep/last", "");
  EXPECT_EQ(Files::Read(folder / "deep/last"), "");
  // Start and count: bytes 1 and 2 of 4. Without a count it reads to the end, and a start past the
  // end gives "".
  EXPECT_EQ(Files::Read(folder / "two", 1, 2), bytes.substr(1, 2));
  EXPECT_EQ(Files::Read(folder / "two", 3), "\n");
  EXPECT_EQ(Files::Read(folder / "two", 5, 1), "");

  EXPECT_EQ(Files::List(folder), (std::vector<Path>{folder / "deep", folder / "two"}));
  // Removes the folder together with the file still in it.
  EXPECT_TRUE(Files::Delete(folder / "deep"));
  EXPECT_EQ(Files::List(folder), std::vector<Path>{folder / "two"});
}

TEST_F(FilesTest, FailuresNameTheFile) {
  Files::Write(folder / "file", "x");
  Files::Write(folder / "full/file", "x");
  const std::function<void()> failures[] = {
      [&] { Files::Write(folder / "file/below", "x"); },
      [&] { Files::Write(folder / "full", "x"); },
      [&] { Files::Read(folder / "full"); },
      [&] { Files::Move(folder / "missing file", folder / "file"); },
      [&] { Files::Move(folder / "file", folder / "full"); },
  };
  // Each case must throw an Error that carries the path, and afterwards the file they aimed at
  // still holds "x".
  for (const auto& failure : failures) {
    try {
      failure();
      ADD_FAILURE() << "no error";
    } catch (const Error& error) {
      EXPECT_NE(std::string(error.what()).find(folder.string()), std::string::npos);
    }
  }
  EXPECT_EQ(Files::Read(folder / "file"), "x");
}

TEST_F(FilesTest, OnlyTheOwnerCanRead) {
  Files::Replace(folder / "secret", "x");
  // The word struct is needed, since the function stat hides the type of the same name.
  struct stat status {};
  ASSERT_EQ(::stat((folder / "secret").c_str(), &status), 0);
  EXPECT_EQ(status.st_mode & 0777, 0600u);
  ASSERT_EQ(::stat(folder.c_str(), &status), 0);
  EXPECT_EQ(status.st_mode & 0777, 0700u);
}

TEST_F(FilesTest, ReplaceStoppedAnywhereLeavesOldOrNew) {
  const Path file = folder / "save";
  Files::Write(file, "old");
  int step = 0;
  for (bool stopped = true; stopped; ++step) {
    // Allows one more step each round, until Replace runs through and Resume reports that nothing
    // was stopped.
    Files::StopAfter(step);
    try {
      Files::Replace(file, "new text");
    } catch (const Error&) {
    }
    // Read before Resume, to show that resuming neither finishes nor undoes the replacement. The
    // listing below also proves that no temporary file stays.
    const bool reachedTheName = Files::Read(file) == "new text";
    stopped = Files::Resume();
    EXPECT_EQ(Files::Read(file), reachedTheName ? "new text" : "old") << step;
    EXPECT_TRUE(reachedTheName || stopped);
    EXPECT_EQ(Files::List(folder), std::vector<Path>{file}) << step;
  }
  // Stops at steps 0 to 3 and a whole run at 4 leave the counter at 5.
  EXPECT_GE(step, 5);  // made, written, flushed, moved, and once whole
}

TEST_F(FilesTest, ProcessesReplaceTheSameFileAtTheSameTime) {
  const Path file = folder / "save";
  std::vector<pid_t> writers;
  for (const char letter : {'a', 'b', 'c'}) {
    writers.push_back(::fork());
    if (writers.back() != 0) continue;
    // Each writer has its own length, 100,097 for 'a', so a mixture of two texts shows by size or
    // by letter.
    const std::string text(size_t{100'000} + size_t(letter), letter);
    try {
      for (int i = 0; i < 30; ++i) {
        Files::Replace(file, text);
        // May be another writer's text, so it is checked against its own first letter.
        const std::string found = Files::Read(file).value();
        if (found.size() != 100'000 + size_t(found[0]) ||
            found.find_first_not_of(found[0]) != found.npos)
          ::_exit(1);
      }
    } catch (const Error&) {
      ::_exit(2);
    }
    ::_exit(0);
  }
  // The children leave by _exit, skipping the test framework's own shutdown; their status tells 1
  // for a mixed text and 2 for an Error.
  for (const pid_t writer : writers) {
    int status = 0;
    EXPECT_EQ(::waitpid(writer, &status, 0), writer);
    EXPECT_EQ(status, 0);
  }
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder), {}), 1);
}

TEST_F(FilesTest, PlainWriteStoppedInItsMiddleIsTorn) {
  Files::Write(folder / "file", "old");
  // The stop falls halfway through the eight bytes: the old text is gone and "1234" stays. Until
  // Resume, other operations such as Delete throw as well.
  Files::StopAfter(1);
  EXPECT_THROW(Files::Write(folder / "file", "12345678"), Error);
  EXPECT_THROW(Files::Delete(folder / "file"), Error);
  EXPECT_TRUE(Files::Resume());
  EXPECT_EQ(Files::Read(folder / "file"), "1234");
}

}  // namespace
}  // namespace engine
