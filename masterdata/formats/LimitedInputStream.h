#pragma once

#include <algorithm>
#include <cstdint>

#include "contentstore/InputStream.h"

// The next `size` bytes of another stream, which goes on existing when this one is gone.
class LimitedInputStream : public Cfs::InputStream {
 public:
  LimitedInputStream(Cfs::InputStream& proxied, int32_t size)
      : proxied_(proxied), bytesLeft_(std::max(size, 0)) {}

  size_t Read(char* buffer, size_t count) override {
    if (bytesLeft_ == 0) return 0;
    const size_t read = proxied_.Read(buffer, std::min(count, bytesLeft_));
    bytesLeft_ -= read;
    return read;
  }

 private:
  Cfs::InputStream& proxied_;
  size_t bytesLeft_;
};
