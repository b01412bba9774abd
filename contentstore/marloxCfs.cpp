#include "contentstore/marloxCfs.h"

#include "engine/object/Registry.h"
#include "engine/system/Error.h"
#include "engine/system/Log.h"

namespace Cfs {
namespace {

constexpr size_t kCipherBlock = 16;
constexpr std::string_view kByteOrderMark = "\xef\xbb\xbf";

engine::Path WithoutEndingSeparators(const engine::Path& folder) {
  std::string text = folder.string();
  text.resize(text.find_last_not_of('/') + 1);
  return text;
}

std::string AsText(std::string bytes) {
  if (bytes.starts_with(kByteOrderMark)) bytes.erase(0, kByteOrderMark.size());
  return bytes;
}

}  // namespace

marloxCfs::marloxCfs(engine::Path localRoot, std::string baseUri, std::string bucketPath)
    : LocalRoot(WithoutEndingSeparators(localRoot)),
      BaseUri(std::move(baseUri)),
      BucketPath(std::move(bucketPath)),
      key_(ContentKey::OfSettings()) {
  prepare();
}

// Earlier versions of the game kept their cache beside the root.
void marloxCfs::prepare() const {
  try {
    engine::Files::Delete(LocalRoot.parent_path() / "Cache");
    engine::Files::Delete(LocalRoot.parent_path() / "CacheTbl");
  } catch (const engine::Error&) {
    engine::Log::Exception("Cleaning the content store");
  }
}

void marloxCfs::LoadIndex(std::string_view hash) {
  bucket_ = Bucket::Parse(getStringFromHash(hash, ContentAttr::All), Filter);
  state = CfsState::DownloadedIndex;
}

const Bucket& marloxCfs::bucket() const {
  if (!bucket_) throw engine::Error("The content index is not loaded");
  return *bucket_;
}

const FileInfo* marloxCfs::FindInfo(std::string_view filename) const {
  const auto found = bucket().Files.find(filename);
  return found == bucket().Files.end() ? nullptr : &found->second;
}

const FileInfo& marloxCfs::InfoOf(std::string_view filename) const {
  const FileInfo* info = FindInfo(filename);
  if (info) return *info;
  throw engine::Error("<color=red><b>cfs file '" + std::string(filename) +
                      "' is not found.</b></color>");
}

bool marloxCfs::ExistsInBucket(std::string_view filename) const {
  return bucket_ && FindInfo(filename);
}

bool marloxCfs::Exists(std::string_view filename) const {
  return ExistsInBucket(filename) && IsStored(InfoOf(filename));
}

bool marloxCfs::IsStored(const FileInfo& file) const {
  return engine::Files::Size(localPathFromHash(file.Hash)).has_value();  // and is no folder
}

std::unique_ptr<InputStream> marloxCfs::GetStream(std::string_view filename) const {
  const FileInfo& info = InfoOf(filename);
  return getStreamFromHash(info.Hash, info.Attr);
}

std::string marloxCfs::GetString(std::string_view filename) const {
  return AsText(GetBytes(filename));
}

// The stored copy of an enciphered file runs on to the end of its last block: what lies beyond
// OrigSize is no content.
std::string marloxCfs::GetBytes(std::string_view filename) const {
  const auto size = static_cast<size_t>(InfoOf(filename).OrigSize);
  try {
    std::string bytes = GetStream(filename)->ReadAll(size);
    if (bytes.size() == size) return bytes;
    throw engine::Error("the file ends too early");
  } catch (const engine::Error& error) {
    Forget(filename);
    throw engine::Error("Content file " + std::string(filename) + ": " + error.what());
  }
}

engine::Path marloxCfs::LocalPathFromFile(std::string_view filename) const {
  return localPathFromHash(LocalInfo(filename).Hash);
}

engine::Path marloxCfs::localPathFromHash(std::string_view hash) const {
  if (!IsHash(hash)) throw engine::Error("Not a content hash: " + std::string(hash));
  return LocalRoot / hash;
}

std::unique_ptr<InputStream> marloxCfs::getStreamFromHash(std::string_view hash,
                                                          ContentAttr attributes) const {
  return Decode(std::make_unique<FileStream>(localPathFromHash(hash)), attributes, key_);
}

std::string marloxCfs::getStringFromHash(std::string_view hash, ContentAttr attributes) const {
  return AsText(getStreamFromHash(hash, attributes)->ReadAll());
}

// Readers may be at work on other threads, so a file appears under its name only when it is whole.
// It is not flushed, which would take seconds for hundreds of files: one that a power cut has left
// short is found by the check at the next start, and fetched again.
void marloxCfs::writeFile(std::string_view hash, std::string_view bytes,
                          ContentAttr attributes) const {
  const engine::Path path = localPathFromHash(hash);
  std::string stored(bytes);
  if (Has(attributes, ContentAttr::Crypted)) {
    stored.resize((stored.size() + kCipherBlock - 1) / kCipherBlock * kCipherBlock);
  }
  if (!engine::Files::Size(path)) engine::Files::Delete(path);  // a folder cannot be replaced
  engine::Files::Replace(path, stored, false);
}

void marloxCfs::ClearCache() {
  try {
    engine::Files::Delete(LocalRoot);
    Canceling = true;
  } catch (const engine::Error&) {
    engine::Log::Exception("Clearing the content store");
  }
}

void marloxCfs::Register() {
  engine::Registry::Class<marloxCfs>("Cfs.marloxCfs")
      .ForScripts()
      .Property<&marloxCfs::bucket>("bucket")
      .Operations<&marloxCfs::ExistsInBucket, &marloxCfs::Exists, &marloxCfs::GetString>();
}

}  // namespace Cfs
