#pragma once

// Files and folders, as bytes. Every other room reads and writes through here, so that a test can
// give each case a folder of its own and stop a write half-way.

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

using Path = std::filesystem::path;

class Files {
 public:
  // What the game must keep. Private to this program and its user.
  static Path PersistentFolder();
  // What can be downloaded or computed again. Private as well.
  static Path CacheFolder();
  // What came with the program: fonts, packed content, layouts. Read only.
  static Path ProgramFolder();
  static void SetFolders(Path persistent, Path cache, Path program);

  static bool Exists(const Path& file);
  static std::optional<std::string> Read(const Path& file);  // none when there is no such file
  static std::vector<Path> List(const Path& folder);         // sorted by name; empty when missing
  static bool Delete(const Path& file);                      // a file, or a folder and all below it
  static void Move(const Path& from, const Path& to);        // over an existing file

  // Creates or truncates the file. Folders on the way are made, for their owner only. Failures throw
  // engine::Error with the file's name.
  static void Write(const Path& file, std::string_view bytes);

  // For files that matter: written aside, flushed to the disk, moved over the old one. Whenever it is
  // stopped, the file holds either its old bytes or the new ones.
  static void Replace(const Path& file, std::string_view bytes);
};

}  // namespace engine
