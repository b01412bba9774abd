#pragma once

// Files and folders, as bytes. Every other library reads and writes through here, so that a test
// can give each case a folder of its own and stop a write half-way.

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

using Path = std::filesystem::path;

// Failures throw engine::Error with the file's name.
class Files {
 public:
  // What the game must keep. Private to this program and its user.
  static Path PersistentFolder();
  // What can be downloaded or computed again. Private as well.
  static Path CacheFolder();
  // What came with the program: fonts, packed content, layouts. Read only.
  static Path ProgramFolder();
  // Makes the folder of what the game must keep this process's own until it ends, also when it
  // becomes another program. False while it is another one's; where nothing can be written, nobody
  // has it.
  static bool TakePersistentFolder();
  static void SetFolders(Path persistent, Path cache, Path program);

  // Whether a name from outside, appended to a folder, names something below that folder.
  static bool StaysInside(std::string_view name);

  static bool Exists(const Path& file);
  // None when there is no such file. With `start` and `count` only those bytes of it, or as many of
  // them as there are.
  static std::optional<std::string> Read(const Path& file, uint64_t start = 0,
                                         size_t count = SIZE_MAX);
  static std::optional<uint64_t> Size(const Path& file);  // none when there is no such file
  static std::vector<Path> List(const Path& folder);      // sorted by name; empty when missing
  // A file, or a folder and all below it. False when there is none.
  static bool Delete(const Path& file);
  static void Move(const Path& from, const Path& to);  // over an existing file

  // Creates or truncates the file. Folders on the way are made, for their owner only.
  static void Write(const Path& file, std::string_view bytes);

  // For files that matter: written aside, flushed to the disk, moved over the old one. Whenever it
  // is stopped, the file holds either its old bytes or the new ones. What can be had again need not
  // be flushed: then a power cut may leave it short.
  static void Replace(const Path& file, std::string_view bytes, bool isFlushed = true);

  // Tests: acts as if the process were killed after `changes` more system calls that change the
  // disk. A write is cut in its middle; from there on everything that would change a file throws,
  // until Resume(), which tells whether it came to that. To stop a save at every step:
  //
  //   for (int step = 0, stopped = 1; stopped; ++step) {
  //     Files::StopAfter(step);
  //     try { Save(); } catch (const Error&) {}
  //     stopped = Files::Resume();
  //     ... load again: all old or all new ...
  //   }
  static void StopAfter(int changes);
  static bool Resume();
};

}  // namespace engine
