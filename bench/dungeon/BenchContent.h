#pragma once

#include <filesystem>
#include <memory>

#include "engine/system/Files.h"
#include "tests/dungeon/support/TestContent.h"

// Loads the sample content and the settings for the rest of the program, away from the player's own
// folders.
inline void UseBenchContent() {
  static const auto content = [] {
    const engine::Path folder = std::filesystem::temp_directory_path() / "tavrolin-dungeon-bench";
    std::filesystem::create_directories(folder);
    engine::Files::SetFolders(folder, folder, engine::Files::ProgramFolder());
    return new std::shared_ptr(TestContent::Shared());
  }();
  (void)content;
}
