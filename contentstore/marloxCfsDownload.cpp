/*
 * Fetches the index, then the content files that it names, and checks the local folder against it.
 * DownloadIndex takes the state from None to DownloadedIndex, which both Download overloads
 * require. A content file is stored only when its size and hash agree with the index. Check and
 * Forget delete damaged files, and Forget also notes names for TakeForgotten to hand out. The
 * streams keep the store alive through shared_from_this, so a shared_ptr must own it.
 */
#include <set>

#include "contentstore/ServedFiles.h"
#include "contentstore/marloxCfs.h"
#include "engine/system/ErrorText.h"
#include "engine/system/GeneralRandom.h"
#include "engine/system/Log.h"
#include "engine/web/Download.h"
#include "foundation/Configure.h"
#include "foundation/cipher/FileHash.h"
#include "foundation/text/Text.h"

namespace Cfs {
namespace {

using engine::Done;
using engine::Error;
using engine::Files;
using engine::Log;
using engine::Stream;
using engine::TextOf;
using engine::Unit;

constexpr int kAttempts = 3;
constexpr double kPauseBetweenAttempts = 1;

// Indexed by the value of CfsState, so the order must follow the enum.
constexpr std::string_view kStateNames[] = {"None", "DownloadingIndex", "DownloadedIndex",
                                            "DownloadingContents", "Ready"};

Stream<Unit> WithAttempts(const Stream<Unit>& stream, const std::string& filename) {
  const auto log = [filename](std::exception_ptr error) {
    Log::Error("Download of " + filename + ": " + TextOf(error));
  };
  // The log stands before Retry, so it tells of each failed attempt and not just of the last.
  return stream.OnError(log).Retry(kAttempts, kPauseBetweenAttempts);
}

// Files without bytes have no hash of their own.
void CheckHash(std::string_view bytes, std::string_view hash) {
  if (!bytes.empty() && FileManager::FileHash::CalcMD5(bytes) != hash) {
    throw Error("other bytes came than the index says");
  }
}

}  // namespace

void marloxCfs::RequireState(CfsState required) const {
  if (state == required) return;
  throw Error("Invalid state " + std::string(kStateNames[static_cast<int>(state)]));
}

std::string marloxCfs::urlFromFile(std::string_view filename) const {
  return BaseUri + ServedPath(InfoOf(filename).Hash);
}

// --- the index ---

Stream<Unit> marloxCfs::DownloadIndex() {
  // The work waits for a subscriber, and a wrong state fails the stream instead of throwing at the
  // caller. A second subscriber finds the state changed and gets that error.
  return Done().Then([self = shared_from_this()](Unit) {
    self->RequireState(CfsState::None);
    self->state = CfsState::DownloadingIndex;
    Log::Write("<b>bucket url: " + self->BaseUri + self->BucketPath + "</b>");
    const auto fetch = [self](const std::string& hash) { return self->FetchIndex(hash); };
    // Finding the hash and fetching the index lie within the same attempts, so a failure in either
    // step repeats both.
    return WithAttempts(self->FindIndex().Then(fetch), "the index");
  });
}

Stream<std::string> marloxCfs::FindIndex() const {
  constexpr size_t kHashSize = 32;
  // A path of exactly 32 characters is taken for the hash itself. Anything else is fetched as a
  // text that holds the hash, possibly with white space around it.
  if (BucketPath.size() == kHashSize) return Stream<std::string>::Of(BucketPath);
  return engine::Download(BaseUri + BucketPath).Map([](const std::string& text) {
    return std::string(Trim(text));
  });
}

Stream<Unit> marloxCfs::FetchIndex(const std::string& hash) {
  const auto arrived = [self = shared_from_this(), hash](const std::string& bytes) {
    // The order matters: nothing unchecked is written, and LoadIndex reads back the file that
    // writeFile has just stored, decoding it with the same attributes.
    CheckHash(bytes, hash);
    self->writeFile(hash, bytes, ContentAttr::All);
    self->LoadIndex(hash);
    return Unit();
  };
  return engine::Download(BaseUri + ServedPath(hash)).Map(arrived);
}

// --- files ---

Stream<marloxCfs::Progress> marloxCfs::Download(const std::vector<std::string>& filenames) {
  return Done().Then([self = shared_from_this(), filenames](Unit) {
    self->RequireState(CfsState::DownloadedIndex);
    std::vector<FileInfo> files;
    // An unknown name throws here and fails the stream before the first file is fetched.
    for (const std::string& filename : filenames) files.push_back(self->InfoOf(filename));
    return self->Download(std::move(files), 1);
  });
}

Stream<marloxCfs::Progress> marloxCfs::Download(std::vector<FileInfo> files, int parallel) {
  const auto log = [](std::exception_ptr error) {
    Log::Warning("Download failed." + TextOf(error));
  };
  const auto start = [self = shared_from_this(), files = std::move(files), parallel](Unit) {
    self->RequireState(CfsState::DownloadedIndex);
    const auto progress = std::make_shared<DownloadProgress>();
    std::vector<Stream<Progress>> missing;
    for (const FileInfo& file : files) {
      // What is stored already is left out, so the totals cover only what was missing at the
      // start. A file listed twice counts twice; if the first copy is done by then, DownloadOne
      // finds it stored and does not fetch it again.
      if (self->IsStored(file)) continue;
      ++progress->AllCount;
      progress->AllSize += file.Size;
      missing.push_back(self->DownloadOne(file, progress));
    }
    const auto beginning = Stream<Progress>::Of(progress);
    // The outer limit of 1 sends the starting progress before any file begins, while the inner
    // merge runs up to `parallel` files at once. When nothing is missing, the starting value with
    // AllCount 0 is the only one.
    return Stream<Progress>::Merge({beginning, Stream<Progress>::Merge(missing, parallel)}, 1);
  };
  return Done().Then(start).OnError(log);
}

Stream<marloxCfs::Progress> marloxCfs::DownloadOne(const FileInfo& file, const Counting& progress) {
  const auto start = [self = shared_from_this(), file, progress](Unit) {
    progress->CurrentFile = file;
    return self->IsStored(file) ? Done() : self->Fetch(file);  // somebody else may have got it
  };
  const auto finish = [file, progress](Unit) -> Progress {
    // This also runs for a file that turned out to be stored already, so that LoadedCount can
    // reach AllCount.
    ++progress->LoadedCount;
    progress->LoadedSize += file.Size;
    progress->CurrentFile = file;
    return progress;
  };
  return Done().Then(start).Map(finish);
}

// Cancelling is no failure, which would be tried again.
Stream<Unit> marloxCfs::Fetch(const FileInfo& file) {
  const auto arrived = [self = shared_from_this(), file](const std::string& bytes) {
    return self->Canceling ? Done() : self->Keep(file, bytes);
  };
  const auto endIfCanceled = [self = shared_from_this()](Unit unit) {
    if (self->Canceling) throw CancelException();
    return unit;
  };
  const Stream<std::string> download = engine::Download(BaseUri + ServedPath(file.Hash));
  // After cancelling, `arrived` drops the bytes and ends its attempt as a success. The exception
  // is thrown behind WithAttempts, where Retry no longer sees it.
  return WithAttempts(download.Then(arrived), file.Filename).Map(endIfCanceled);
}

// Of a large file, hashing and writing would hold up the frame.
Stream<Unit> marloxCfs::Keep(const FileInfo& file, const std::string& bytes) {
  constexpr size_t kLarge = 200'000;
  const int32_t draw = engine::GeneralRandom::Range(0, 100);
  // The setting is a rate out of 100 for tests: at 5 the draws 0 to 4 fail, at 0 none does. The
  // error falls within an attempt, so it is retried like a real one.
  if (draw < Configure::GetInt("EmulateCfsErrorRate")) throw Error("EmulateCfsError");
  if (bytes.size() != static_cast<size_t>(file.Size)) throw Error("the file has a wrong size");
  const auto keep = [self = shared_from_this(), file](std::string_view bytes) {
    CheckHash(bytes, file.Hash);
    self->writeFile(file.Hash, bytes, file.Attr);
    return Unit();
  };
  // Small files are checked and written at once on this thread. A large one is copied into shared
  // memory first, because `bytes` belongs to the caller and may be gone when the pool gets to it.
  if (bytes.size() < kLarge) return Stream<Unit>::Of(keep(bytes));
  const auto shared = std::make_shared<const std::string>(bytes);
  return Stream<Unit>::OnPool([=] { return keep(*shared); });
}

// --- the check of the folder ---

CheckResult marloxCfs::Check(bool fullCheck) const {
  // Begins with all names in the folder. Each one that belongs there is taken out, so that the
  // strays remain.
  std::set<std::string> others;
  for (const engine::Path& file : Files::List(LocalRoot)) others.insert(file.filename().string());
  CheckResult result;
  result.AllFileCount = static_cast<int32_t>(others.size());
  result.DownloadedFileCount = static_cast<int32_t>(others.erase(BucketPath));
  for (const auto& [name, file] : bucket().Files) {
    // A file that is not downloaded yet is no error. Names with the same hash share one stored
    // file, which only the first of them finds here, so it is checked and counted once.
    if (!others.erase(file.Hash)) continue;
    ++result.DownloadedFileCount;
    if (!IsDamaged(file, fullCheck)) continue;
    ++result.ErrorCount;
    Remove(file.Hash, "cannot delete error file ");
  }
  for (const std::string& name : others) {
    // Counts the strays found: one that cannot be deleted is in this count and in ErrorCount.
    ++result.RemovedFileCount;
    if (!Remove(name, "cannot delete file ")) ++result.ErrorCount;
  }
  return result;
}

// The stored copy may be longer than the served file, by the rest of a cipher block.
bool marloxCfs::IsDamaged(const FileInfo& file, bool fullCheck) const {
  const engine::Path path = localPathFromHash(file.Hash);
  const auto size = static_cast<uint64_t>(file.Size);
  // A missing file has size 0 here, so it counts as damaged unless it should be empty.
  if (const uint64_t stored = Files::Size(path).value_or(0); stored < size) {
    Log::Error("invalid file size '" + file.Filename + "' expect " + std::to_string(size) +
               " but " + std::to_string(stored));
    return true;
  }
  if (!fullCheck || size == 0) return false;
  std::string hash;
  try {
    // Hashes only the served length. An enciphered file of 20 bytes is stored as 32, and the 12
    // bytes of filling must not enter the hash.
    hash = getFileHash(path, size);
  } catch (const Error& error) {
    // The error text takes the place of the hash: it does not match, so an unreadable file counts
    // as damaged, and the log shows the reason.
    hash = error.what();
  }
  if (hash == file.Hash) return false;
  Log::Error("invalid file hash '" + file.Filename + "' expect " + file.Hash + " but " + hash);
  return true;
}

// An intact file stays and gives false. A damaged one is deleted, noted and gives true. A missing
// one is noted too, so that it can be fetched again, but gives false because nothing was deleted.
// When deleting fails, nothing is noted.
bool marloxCfs::Forget(std::string_view filename) const {
  const FileInfo& file = InfoOf(filename);
  const bool isStored = IsStored(file);
  if (isStored && !IsDamaged(file, true)) return false;
  if (isStored && !Remove(file.Hash, "cannot delete error file ")) return false;
  // The lock covers just the list. Hashing and deleting are done by now, so other threads do not
  // wait for them.
  const std::scoped_lock hold(forgetting_);
  forgotten_.push_back(file.Filename);
  return isStored;
}

std::vector<std::string> marloxCfs::TakeForgotten() {
  const std::scoped_lock hold(forgetting_);
  // Taking the list and emptying it under one lock means that no name is lost or handed out twice.
  return std::exchange(forgotten_, {});
}

std::string marloxCfs::getFileHash(const engine::Path& file, size_t count) {
  return FileManager::FileHash::CalcMD5(Files::Read(file, 0, count).value_or(""));
}

// A failure is logged and answered with false instead of thrown, so one file that cannot be
// deleted does not end the loops in Check.
bool marloxCfs::Remove(const std::string& name, std::string_view problem) const {
  try {
    Files::Delete(LocalRoot / name);
    return true;
  } catch (const Error& error) {
    Log::Error(std::string(problem) + name + ", " + error.what());
    return false;
  }
}

}  // namespace Cfs
