#pragma once

// The store of downloaded content: master data, scripts, pictures, sounds. An index gives each file
// name the hash of the file as the server sends it; the local copy lies in one flat folder under
// that hash, and every read decodes it on the way. The rest of the game asks for files by name
// only.
//
// Reading works from any thread, once the index is there, and so do writeFile and Forget.
// Everything else belongs to the main thread.

#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "contentstore/Bucket.h"
#include "contentstore/InputStream.h"
#include "engine/stream/Stream.h"
#include "engine/system/Error.h"

namespace Cfs {

// The last two are names only: nothing reaches them.
enum class CfsState {
  None = 0,
  DownloadingIndex = 1,
  DownloadedIndex = 2,
  DownloadingContents = 3,
  Ready = 4
};

// Of one download; the sizes are as served. It goes on counting while others look at it.
struct DownloadProgress {
  int32_t AllCount = 0;
  int64_t AllSize = 0;
  int32_t LoadedCount = 0;
  int64_t LoadedSize = 0;
  FileInfo CurrentFile;  // that began or ended last
  int32_t CurrentFileProgress = 0;
};

struct CheckResult {
  int32_t AllFileCount = 0;         // in the folder
  int32_t DownloadedFileCount = 0;  // that belong there
  int32_t RemovedFileCount = 0;     // that did not
  int32_t ErrorCount = 0;           // damaged ones, and strays that cannot be deleted
};

class marloxCfs : public std::enable_shared_from_this<marloxCfs> {
 public:
  // How a download ends that has been cancelled.
  class CancelException : public engine::Error {
   public:
    CancelException() : Error("") {}
  };
  using Progress = std::shared_ptr<const DownloadProgress>;

  // `bucketPath` is the hash of the index, or where on the server it is written.
  marloxCfs(engine::Path localRoot, std::string baseUri, std::string bucketPath);
  virtual ~marloxCfs() = default;

  const engine::Path LocalRoot;
  const std::string BaseUri;
  const std::string BucketPath;
  std::function<bool(std::string_view name)> Filter;  // which files enter the index; none: all
  CfsState state = CfsState::None;                    // of the index
  bool Canceling = false;                             // running downloads fail at their next file

  // Takes the local copy of the index with this hash as the store's index. Throws when it is
  // damaged.
  void LoadIndex(std::string_view hash);
  const Bucket& bucket() const;  // throws before the index is there

  // By the exact name. Reading throws engine::Error when the index or the folder lacks the file, or
  // when it is damaged.
  bool ExistsInBucket(std::string_view filename) const;
  bool Exists(std::string_view filename) const;
  std::unique_ptr<InputStream> GetStream(std::string_view filename) const;
  std::string GetString(std::string_view filename) const;  // without a byte-order mark
  std::string GetBytes(std::string_view filename) const;

  // The stored form of a file, for those who read it without the store.
  virtual const FileInfo& LocalInfo(std::string_view filename) const { return InfoOf(filename); }
  engine::Path LocalPathFromFile(std::string_view filename) const;

  // By hash, for the download and the check of the folder.
  engine::Path localPathFromHash(std::string_view hash) const;
  std::unique_ptr<InputStream> getStreamFromHash(std::string_view hash,
                                                 ContentAttr attributes) const;
  std::string getStringFromHash(std::string_view hash, ContentAttr attributes) const;
  void writeFile(std::string_view hash, std::string_view bytes, ContentAttr attributes) const;

  // --- downloads: each subscriber starts one, and each file gets three attempts ---
  // Once per store. One value, when the index is there.
  engine::Stream<engine::Unit> DownloadIndex();
  // Those that are not there yet. Tells the progress at the beginning and after each file.
  engine::Stream<Progress> Download(const std::vector<std::string>& filenames);
  engine::Stream<Progress> Download(std::vector<FileInfo> files, int parallel);
  std::string urlFromFile(std::string_view filename) const;

  // Deletes what does not belong into the folder and what is damaged: files with a wrong size, and
  // after a full check those with wrong bytes.
  CheckResult Check(bool fullCheck) const;
  static std::string getFileHash(const engine::Path& file, size_t count);  // of its first bytes

  // For whoever could not use a stored file: deletes it when its bytes are wrong, and answers
  // whether it did. Reading does so by itself. What is forgotten can be fetched again.
  bool Forget(std::string_view filename) const;
  std::vector<std::string> TakeForgotten();  // since the last call

  void ClearCache();
  void CancelDownload() { Canceling = true; }

  static void Register();

 protected:
  const FileInfo& InfoOf(std::string_view filename) const;
  const FileInfo* FindInfo(std::string_view filename) const;

 private:
  using Counting = std::shared_ptr<DownloadProgress>;

  void prepare() const;
  bool IsStored(const FileInfo& file) const;
  void RequireState(CfsState required) const;

  engine::Stream<std::string> FindIndex() const;  // its hash
  engine::Stream<engine::Unit> FetchIndex(const std::string& hash);
  engine::Stream<Progress> DownloadOne(const FileInfo& file, const Counting& progress);
  engine::Stream<engine::Unit> Fetch(const FileInfo& file);
  engine::Stream<engine::Unit> Keep(const FileInfo& file, const std::string& bytes);

  bool IsDamaged(const FileInfo& file, bool fullCheck) const;
  bool Remove(const std::string& name, std::string_view problem) const;

  const ContentKey key_;
  mutable std::mutex forgetting_;
  mutable std::vector<std::string> forgotten_;
  std::optional<Bucket> bucket_;
};

}  // namespace Cfs
