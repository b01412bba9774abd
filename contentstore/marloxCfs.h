#pragma once

// The store of downloaded content: master data, scripts, pictures, sounds. An index gives each file
// name the hash of the file as the server sends it; the local copy lies in one flat folder under
// that hash, and every read decodes it on the way. The rest of the game asks for files by name
// only.
//
// Reading works from any thread, once the index is there. Everything else belongs to the main
// thread.

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "contentstore/Bucket.h"
#include "contentstore/InputStream.h"

namespace Cfs {

// The last two are names only: nothing reaches them.
enum class CfsState {
  None = 0,
  DownloadingIndex = 1,
  DownloadedIndex = 2,
  DownloadingContents = 3,
  Ready = 4
};

class marloxCfs {
 public:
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
  engine::Path tempPath() const { return LocalRoot / "cfstmpfile"; }

  void ClearCache();
  void CancelDownload() { Canceling = true; }

 protected:
  const FileInfo& InfoOf(std::string_view filename) const;
  const FileInfo* FindInfo(std::string_view filename) const;

 private:
  void prepare() const;

  const ContentKey key_;
  std::optional<Bucket> bucket_;
};

}  // namespace Cfs
