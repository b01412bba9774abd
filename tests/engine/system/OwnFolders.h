#pragma once

#include <string>

#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/system/Files.h"

// Gives the test that derives from it, or holds one, fresh folders of its own, and deletes them.
class OwnFolders {
 public:
  OwnFolders()
      : root_(engine::Path(::testing::TempDir()) / ("tavrolin-" + std::to_string(::getpid()))) {
    engine::Files::Delete(root_);
    engine::Files::SetFolders(root_ / "persistent", root_ / "cache", root_ / "program");
  }
  ~OwnFolders() { engine::Files::Delete(root_); }
  OwnFolders(const OwnFolders&) = delete;
  OwnFolders& operator=(const OwnFolders&) = delete;

 private:
  engine::Path root_;
};
