/*
 * Reads, writes, moves and deletes files with POSIX calls and turns their failures into Error.
 * Write, Replace, Move and Delete ask the shared counter `changesLeft` before they touch the disk,
 * so a test can cut them off at a chosen step. Replace builds on the rest: it makes the folders,
 * locks and fills a file aside through Descriptor, then renames it with Move. The three base
 * folders are worked out at first use and stay until SetFolders.
 */
#include "engine/system/Files.h"

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <climits>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <utility>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include "engine/system/Error.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

constexpr const char* kProgramName = "tavrolin";

// What a stopped Replace may leave behind.
constexpr const char* kAsideEnding = ".replacing";

// INT_MAX means no limit. After StopAfter(2) two changes pass; the third finds 0, is refused and
// leaves -1, which is how Resume knows.
std::atomic<int> changesLeft = INT_MAX;

// The default `errno` is evaluated at the call, before building the message could overwrite it.
[[noreturn]] void Fail(const char* what, const Path& file, int error = errno) {
  throw Error(std::string(what) + " " + file.string() + ": " + std::strerror(error));
}

// Stands before every system call that changes the disk. False: the process "dies" in this one.
bool MayChange() { return changesLeft == INT_MAX || changesLeft-- > 0; }

void Change(const char* what, const Path& file) {
  if (!MayChange()) Fail(what, file, EINTR);
}

class Descriptor {
 public:
  Descriptor(const Path& file, int flags) : file_(file) {
    do {
      number_ = ::open(file.c_str(), flags | O_CLOEXEC, S_IRUSR | S_IWUSR);
    } while (number_ < 0 && errno == EINTR);
  }
  ~Descriptor() {
    if (number_ >= 0) ::close(number_);
  }
  Descriptor(const Descriptor&) = delete;
  Descriptor& operator=(const Descriptor&) = delete;

  bool IsOpen() const { return number_ >= 0; }
  int Number() const { return number_; }

  // Waits until no other descriptor holds the file, in any process. False when the name stands for
  // another file by then, or for none.
  bool Lock() const {
    while (::flock(number_, LOCK_EX) != 0) {
      if (errno != EINTR) Fail("cannot lock", file_);
    }
    // A waiter may get the lock just after the holder has renamed the file. Then the name is gone
    // or has another inode, and bytes written here would land in the finished file.
    struct stat locked {
    }, named{};
    return ::fstat(number_, &locked) == 0 && ::stat(file_.c_str(), &named) == 0 &&
           locked.st_dev == named.st_dev && locked.st_ino == named.st_ino;
  }

  void Write(std::string_view bytes) {
    // Counts as one change however many calls the loop needs. When refused, the first half is
    // still written, 5 of 10 bytes, and then it throws.
    const bool whole = MayChange();
    if (!whole) bytes = bytes.substr(0, bytes.size() / 2);
    while (!bytes.empty()) {
      const ssize_t count = ::write(number_, bytes.data(), bytes.size());
      if (count < 0 && errno == EINTR) continue;
      if (count < 0) Fail("cannot write", file_);
      bytes.remove_prefix(static_cast<size_t>(count));
    }
    if (!whole) Fail("cannot write", file_, EINTR);
  }

  void Sync() {
    Change("cannot flush", file_);
    if (::fsync(number_) != 0) Fail("cannot flush", file_);
  }

 private:
  Path file_;
  int number_ = -1;
};

// Parents first: for /a/b/c with only /a there, it makes /a/b, then /a/b/c. EEXIST is accepted
// since another process may have made the folder after the check.
void MakeFolders(const Path& folder) {
  if (folder.empty() || fs::is_directory(folder)) return;
  MakeFolders(folder.parent_path());
  Change("cannot make", folder);
  if (::mkdir(folder.c_str(), S_IRWXU) != 0 && errno != EEXIST) Fail("cannot make", folder);
}

void Remove(const Path& file) {
  // Links are not followed: a symbolic link to a folder is deleted itself, and the folder's
  // content stays.
  const fs::file_status status = fs::symlink_status(file);
  if (fs::is_directory(status)) {
    std::vector<Path> entries;
    for (const auto& entry : fs::directory_iterator(file)) entries.push_back(entry.path());
    for (const Path& entry : entries) Remove(entry);
  }
  Change("cannot delete", file);
  if (::remove(file.c_str()) != 0 && errno != ENOENT) Fail("cannot delete", file);
}

// A folder of the user's that `variable` names, or else the one below the home folder.
Path UserFolder(const char* variable, const char* belowHome) {
  const char* folder = std::getenv(variable);
  if (folder && Path(folder).is_absolute()) return Path(folder) / kProgramName;
  const char* home = std::getenv("HOME");
  const Path base = home && *home ? Path(home) : fs::current_path();
  return base / belowHome / kProgramName;
}

Path FolderOfExecutable() {
  std::error_code error;
  const Path executable = fs::read_symlink("/proc/self/exe", error);
  return error ? fs::current_path() : executable.parent_path();
}

struct Folders {
  Path persistent = UserFolder("XDG_DATA_HOME", ".local/share");
  Path cache = UserFolder("XDG_CACHE_HOME", ".cache");
  Path program = FolderOfExecutable() / "resources";
};

Folders& CurrentFolders() {
  static Folders folders;
  return folders;
}

}  // namespace

Path Files::PersistentFolder() { return CurrentFolders().persistent; }
Path Files::CacheFolder() { return CurrentFolders().cache; }
Path Files::ProgramFolder() { return CurrentFolders().program; }

// The file stays open: closing it would end the lock.
bool Files::TakePersistentFolder() try {
  MakeFolders(PersistentFolder());
  const Path file = PersistentFolder() / "running";
  // Opened without O_CLOEXEC, so descriptor and lock outlast an exec. The process loses such a
  // lock when it closes any descriptor of this file, so "running" must not be read through Files.
  const int descriptor = ::open(file.c_str(), O_RDWR | O_CREAT, S_IRUSR | S_IWUSR);
  struct flock whole {};
  whole.l_type = F_WRLCK;
  // F_SETLK does not wait. Only EACCES and EAGAIN mean that another process holds the lock.
  return ::fcntl(descriptor, F_SETLK, &whole) == 0 || (errno != EACCES && errno != EAGAIN);
} catch (const Error&) {
  return true;
}

void Files::SetFolders(Path persistent, Path cache, Path program) {
  CurrentFolders() = {std::move(persistent), std::move(cache), std::move(program)};
}

bool Files::StaysInside(std::string_view name) {
  // NUL is refused because system calls would end the path there: "a\0b" would open "a".
  return !name.starts_with('/') && name.find("..") == name.npos && name.find('\0') == name.npos;
}

bool Files::Exists(const Path& file) {
  std::error_code error;
  return fs::exists(file, error);
}

std::optional<std::string> Files::Read(const Path& file, uint64_t start, size_t count) {
  const Descriptor descriptor(file, O_RDONLY);
  if (!descriptor.IsOpen()) {
    if (errno == ENOENT || errno == ENOTDIR) return std::nullopt;
    Fail("cannot read", file);
  }
  struct stat status {};
  if (::fstat(descriptor.Number(), &status) != 0) Fail("cannot read", file);
  const auto size = static_cast<uint64_t>(std::max<off_t>(status.st_size, 0));
  // Clamped twice so that the subtraction cannot wrap: with size 10, start 8 and count 5 it is 2
  // bytes, with start 12 none.
  std::string bytes(std::min<uint64_t>(count, size - std::min(start, size)), '\0');
  size_t done = 0;
  while (done < bytes.size()) {
    const ssize_t read = ::pread(descriptor.Number(), bytes.data() + done, bytes.size() - done,
                                 static_cast<off_t>(start + done));
    if (read < 0 && errno == EINTR) continue;
    if (read < 0) Fail("cannot read", file);
    if (read == 0) break;
    done += static_cast<size_t>(read);
  }
  bytes.resize(done);
  return bytes;
}

std::optional<uint64_t> Files::Size(const Path& file) {
  std::error_code error;
  const uint64_t size = fs::file_size(file, error);
  // Unlike in Read, other failures give none too, and so does a folder.
  return error ? std::nullopt : std::optional(size);
}

std::vector<Path> Files::List(const Path& folder) {
  std::vector<Path> entries;
  std::error_code error;
  for (const auto& entry : fs::directory_iterator(folder, error)) {
    if (entry.path().extension() != kAsideEnding) entries.push_back(entry.path());
  }
  std::sort(entries.begin(), entries.end());
  return entries;
}

bool Files::Delete(const Path& file) {
  std::error_code error;
  if (!fs::exists(fs::symlink_status(file, error))) return false;
  Remove(file);
  return true;
}

void Files::Move(const Path& from, const Path& to) {
  MakeFolders(to.parent_path());
  Change("cannot move", from);
  // rename swaps the name in one step, so readers find the old file or the new one. Both paths
  // must be on one file system.
  if (::rename(from.c_str(), to.c_str()) != 0) Fail("cannot move", from);
}

void Files::Write(const Path& file, std::string_view bytes) {
  MakeFolders(file.parent_path());
  Change("cannot write", file);
  Descriptor descriptor(file, O_WRONLY | O_CREAT | O_TRUNC);
  if (!descriptor.IsOpen()) Fail("cannot write", file);
  descriptor.Write(bytes);
}

// The file aside has one name for all processes, so that none is left behind for each that was
// killed. Whoever writes it holds it until it is moved.
void Files::Replace(const Path& file, std::string_view bytes, bool isFlushed) {
  const Path aside = Path(file) += kAsideEnding;
  MakeFolders(file.parent_path());
  Change("cannot write", aside);
  std::optional<Descriptor> descriptor;
  do {
    // No O_TRUNC: before the lock is held, that would empty a file another process is still
    // writing.
    descriptor.emplace(aside, O_WRONLY | O_CREAT);
    if (!descriptor->IsOpen()) Fail("cannot write", aside);
  } while (!descriptor->Lock());
  if (::ftruncate(descriptor->Number(), 0) != 0) Fail("cannot write", aside);
  descriptor->Write(bytes);
  if (isFlushed) descriptor->Sync();
  // Moved while locked, so that no other Replace can truncate the file before it has its final
  // name. With the folder there, StopAfter(3) lets the opening, writing and flushing pass and
  // stops here, with the old bytes in place.
  Move(aside, file);
  descriptor.reset();
  if (!isFlushed) return;
  // The new name is on the disk only when the folder is.
  const Path parent = file.has_parent_path() ? file.parent_path() : Path(".");
  Descriptor folder(parent, O_RDONLY | O_DIRECTORY);
  if (folder.IsOpen()) folder.Sync();
}

void Files::StopAfter(int changes) { changesLeft = changes; }

// A count of exactly 0 means that all changes fitted, so this is false and a loop over the steps
// ends.
bool Files::Resume() { return changesLeft.exchange(INT_MAX) < 0; }

}  // namespace engine
