#pragma once

// What seeds give, as committed texts that a person can read. Each compiler, optimised or not, has
// to print the same ones: saves, replays and stored battles depend on it.
//
// After an intended change, run the test with UPDATE_CATALOGUES=1 and look at the difference.

#include <string>

#include <gtest/gtest.h>

#include "engine/system/Files.h"
#include "tests/support/SourceFolder.h"

class Catalogue {
 public:
  // A path from the top of the sources.
  explicit Catalogue(const std::string& name) : path_(SourceFolder() / name) {}

  void Add(const std::string& line) { text_ += line + "\n"; }

  static bool IsBeingUpdated() { return std::getenv("UPDATE_CATALOGUES"); }
  std::string Committed() const { return engine::Files::Read(path_).value_or(""); }

  void Compare() const {
    if (IsBeingUpdated()) engine::Files::Write(path_, text_);
    EXPECT_EQ(Committed(), text_);
  }

 private:
  const engine::Path path_;
  std::string text_;
};
