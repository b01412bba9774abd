#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>

#include "engine/system/Files.h"

namespace Cfs {

// Bytes that are read once, from front to back. Who holds the stream holds all that it reads from.
class InputStream {
 public:
  virtual ~InputStream() = default;

  // Reads up to `count` bytes. 0 is the end; errors throw engine::Error.
  virtual size_t Read(char* buffer, size_t count) = 0;

  // All that is left, or its first `limit` bytes. Takes no more memory than there are bytes.
  std::string ReadAll(size_t limit = SIZE_MAX);
};

class FileStream : public InputStream {
 public:
  explicit FileStream(engine::Path file, uint64_t start = 0);  // throws when there is no such file
  size_t Read(char* buffer, size_t count) override;

 private:
  void Fill();

  engine::Path file_;
  uint64_t position_;
  std::string chunk_;
  size_t used_ = 0;
};

class MemoryStream : public InputStream {
 public:
  explicit MemoryStream(std::string bytes) : bytes_(std::move(bytes)) {}
  size_t Read(char* buffer, size_t count) override;

 private:
  std::string bytes_;
  size_t used_ = 0;
};

}  // namespace Cfs
