#include "engine/audio/OggReader.h"

#include <algorithm>
#include <cstdio>

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include "engine/system/Error.h"

namespace engine {
namespace {

constexpr int kFramesToDecode = 2048;

}  // namespace

OggReader::OggReader(std::string_view bytes)
    : bytes_(bytes), file_(std::make_unique<OggVorbis_File>()) {
  const auto tell = [](void* reader) { return long(static_cast<OggReader*>(reader)->position_); };
  if (ov_open_callbacks(this, file_.get(), nullptr, 0, {Read, Seek, nullptr, tell}) != 0) {
    throw Error("The sound file cannot be read");
  }
  decoded_.reserve(kFramesToDecode + 1);  // the mixer's thread asks for no memory
  DecodeAround(0);
  first_ = decoded_.front();
}

OggReader::~OggReader() { ov_clear(file_.get()); }

int OggReader::Channels() const { return ov_info(file_.get(), -1)->channels; }
int OggReader::Rate() const { return int(ov_info(file_.get(), -1)->rate); }

int OggReader::FrameCount() const {
  return int(std::clamp<int64_t>(ov_pcm_total(file_.get(), -1), 0, INT32_MAX));
}

OggReader::Frame OggReader::At(size_t frame) {
  if (frame == 0) return first_;
  if (frame - decodedFrom_ >= decoded_.size()) DecodeAround(frame);
  return decoded_[frame - decodedFrom_];
}

// The frame before stays, since the mixer blends neighbours.
void OggReader::DecodeAround(size_t frame) {
  const bool goesOn = !decoded_.empty() && frame == decodedFrom_ + decoded_.size();
  decoded_.erase(decoded_.begin(), decoded_.end() - goesOn);
  decodedFrom_ = frame - goesOn;

  float** channels = nullptr;
  const bool isThere = goesOn || ov_pcm_seek(file_.get(), int64_t(frame)) == 0;
  const long count = isThere ? ov_read_float(file_.get(), &channels, kFramesToDecode, nullptr) : 0;
  if (count <= 0) return decoded_.resize(decoded_.size() + kFramesToDecode);
  const float* right = channels[Channels() > 1];
  for (long i = 0; i < count; ++i) decoded_.push_back({channels[0][i], right[i]});
}

size_t OggReader::Read(void* to, size_t size, size_t count, void* reader) {
  auto& self = *static_cast<OggReader*>(reader);
  const size_t read = self.bytes_.copy(static_cast<char*>(to), size * count, self.position_);
  self.position_ += read;
  return read / size;
}

int OggReader::Seek(void* reader, int64_t offset, int whence) {
  auto& self = *static_cast<OggReader*>(reader);
  const size_t base = whence == SEEK_SET   ? 0
                      : whence == SEEK_CUR ? self.position_
                                           : self.bytes_.size();
  const size_t target = base + size_t(offset);
  if (target > self.bytes_.size()) return -1;
  self.position_ = target;
  return 0;
}

}  // namespace engine
