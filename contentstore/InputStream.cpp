/*
 * Reads bytes from files and from memory through one interface. A file is fetched in chunks as
 * they are needed, and Take hands out pieces of the current one.
 */
#include "contentstore/InputStream.h"

#include <algorithm>
#include <cstring>

#include "engine/system/Error.h"

namespace Cfs {
namespace {

constexpr size_t kChunk = 64 * 1024;

size_t Take(const std::string& bytes, size_t& used, char* buffer, size_t count) {
  count = std::min(count, bytes.size() - used);
  std::memcpy(buffer, bytes.data() + used, count);
  used += count;
  return count;
}

}  // namespace

std::string InputStream::ReadAll(size_t limit) {
  std::string bytes;
  // Chunks double from 256 bytes up to 1 MiB. For 600 bytes in memory the reads give 256, 344 and
  // 0; a short read alone does not end the loop.
  for (size_t chunk = 256; bytes.size() < limit; chunk = std::min(chunk * 2, 16 * kChunk)) {
    const size_t size = bytes.size();
    bytes.resize(size + std::min(chunk, limit - size));
    const size_t count = Read(bytes.data() + size, bytes.size() - size);
    bytes.resize(size + count);
    if (count == 0) break;
  }
  return bytes;
}

FileStream::FileStream(engine::Path file, uint64_t start)
    : file_(std::move(file)), position_(start) {
  // Reading at once makes a missing file throw here, not at the first Read.
  Fill();
}

void FileStream::Fill() {
  auto chunk = engine::Files::Read(file_, position_, kChunk);
  if (!chunk) throw engine::Error("No file " + file_.string());
  chunk_ = std::move(*chunk);
  position_ += chunk_.size();
  used_ = 0;
}

size_t FileStream::Read(char* buffer, size_t count) {
  // An empty chunk marks the end of the file and is not fetched again.
  if (used_ == chunk_.size() && !chunk_.empty()) Fill();
  return Take(chunk_, used_, buffer, count);
}

size_t MemoryStream::Read(char* buffer, size_t count) { return Take(bytes_, used_, buffer, count); }

}  // namespace Cfs
