/*
 * Decodes an Ogg Vorbis file held in memory into stereo frames, keeping one short run of them at a
 * time. At() answers from that run, which starts at decodedFrom_, and has DecodeAround() move it
 * when the frame lies outside. The library reads through Read, Seek and tell, which work on bytes_
 * and position_. next_ must match the library's own place in the sound, or frames would land at
 * the wrong time. IsSafe() stands apart: it walks the pages with libogg alone and needs no reader.
 */
#include "engine/audio/OggReader.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <map>

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include "engine/system/Error.h"

namespace engine {
namespace {

constexpr int kFramesToDecode = 2048;

// The library divides by the dimension of a codebook. Codebooks begin anywhere in a byte: 24 bits
// that mark them, then 16 for the dimension.
bool HasCodebookWithoutDimension(std::string_view header) {
  // Forty bits equal the mark only when the 16 above it, the dimension, are zero. A dimension of 2
  // gives 0x2564342 and does not match.
  constexpr uint64_t kMark = 0x564342, kBits = (uint64_t{1} << 40) - 1;
  for (; header.size() >= 5; header.remove_prefix(1)) {
    uint64_t bits = 0;
    std::memcpy(&bits, header.data(), std::min(header.size(), sizeof bits));
    // The last shift reaches bit 47, so the eight bytes loaded are enough. Bits past the header's
    // end count as zero.
    for (int shift = 0; shift < 8; ++shift) {
      if ((bits >> shift & kBits) == kMark) return true;
    }
  }
  return false;
}

}  // namespace

// One file may hold several streams, each with a setup header of its own.
bool OggReader::IsSafe(std::string_view file) {
  ogg_sync_state pages{};
  std::map<int, ogg_stream_state> streams;
  std::memcpy(ogg_sync_buffer(&pages, long(file.size())), file.data(), file.size());
  ogg_sync_wrote(&pages, long(file.size()));
  bool isGood = true;
  ogg_page page;
  for (int found; (found = ogg_sync_pageout(&pages, &page)) != 0;) {
    if (found < 0) continue;  // damage, which is skipped
    const auto [place, isNew] = streams.try_emplace(ogg_page_serialno(&page));
    ogg_stream_state& stream = place->second;
    if (isNew) ogg_stream_init(&stream, place->first);
    // A later stream may use the same serial number again; what is left of the former one must not
    // run into it.
    if (ogg_page_bos(&page)) ogg_stream_reset(&stream);
    ogg_stream_pagein(&stream, &page);
    ogg_packet packet;
    while (ogg_stream_packetout(&stream, &packet) != 0) {
      const std::string_view bytes(reinterpret_cast<char*>(packet.packet), size_t(packet.bytes));
      // Only setup headers are searched, since sound data could hold the same bits by chance.
      isGood &= !bytes.starts_with("\x05vorbis") || !HasCodebookWithoutDimension(bytes);
    }
  }
  for (auto& [serial, stream] : streams) ogg_stream_clear(&stream);
  ogg_sync_clear(&pages);
  return isGood;
}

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

// ov_clear frees what the library keeps inside the struct, so it must come before file_ frees the
// struct itself.
OggReader::~OggReader() { ov_clear(file_.get()); }

int OggReader::Channels() const { return ov_info(file_.get(), -1)->channels; }
int OggReader::Rate() const { return int(ov_info(file_.get(), -1)->rate); }

int OggReader::FrameCount() const {
  // The library answers with a negative number when it knows no length; that becomes 0.
  return int(std::clamp<int64_t>(ov_pcm_total(file_.get(), -1), 0, INT32_MAX));
}

OggReader::Frame OggReader::At(size_t frame) {
  if (frame == 0) return first_;
  // A frame before decodedFrom_ wraps round to a huge number, so one comparison covers both sides.
  if (frame - decodedFrom_ >= decoded_.size()) DecodeAround(frame);
  return decoded_[frame - decodedFrom_];
}

// The frame before stays, since the mixer blends neighbours.
void OggReader::DecodeAround(size_t frame) {
  // With frames 0 to 1023 decoded, a call for 1024 keeps 1023 and sets decodedFrom_ to 1023.
  // Without that, a mixer asking for 1023 again would force a restart from the beginning of the
  // file.
  const bool goesOn = !decoded_.empty() && frame == decodedFrom_ + decoded_.size();
  decoded_.erase(decoded_.begin(), decoded_.end() - goesOn);
  decodedFrom_ = frame - goesOn;

  // The library's own search for a frame never ends in some files.
  if (frame < next_) {
    isBroken_ |= ov_raw_seek(file_.get(), 0) == OV_EBADLINK;
    next_ = 0;
  }
  float** channels = nullptr;
  long count = 0;
  do {
    if (!isBroken_) count = ov_read_float(file_.get(), &channels, kFramesToDecode, nullptr);
    isBroken_ |= count == OV_EBADLINK;
    // At the end or at an error the run is filled with silence, which fits the reserved memory.
    // next_ stays, so a later call can find its place again.
    if (count <= 0 || isBroken_) return decoded_.resize(decoded_.size() + kFramesToDecode);
    next_ += size_t(count);
  } while (next_ <= frame);
  const float* right = channels[Channels() > 1];
  // Skips the part of the block before the frame. If a block of 1024 began at 1000 and frame 1500
  // is wanted, next_ is 2024 and i starts at 500.
  for (long i = count - long(next_ - frame); i < count; ++i) {
    decoded_.push_back({channels[0][i], right[i]});
  }
}

size_t OggReader::Read(void* to, size_t size, size_t count, void* reader) {
  auto& self = *static_cast<OggReader*>(reader);
  // copy() gives fewer bytes near the end and would throw if position_ were past it; Seek never
  // lets it get there.
  const size_t read = self.bytes_.copy(static_cast<char*>(to), size * count, self.position_);
  self.position_ += read;
  return read / size;
}

int OggReader::Seek(void* reader, int64_t offset, int whence) {
  auto& self = *static_cast<OggReader*>(reader);
  const size_t base = whence == SEEK_SET   ? 0
                      : whence == SEEK_CUR ? self.position_
                                           : self.bytes_.size();
  // A negative offset wraps round: 100 with -30 gives 70, while -130 gives a huge number that the
  // next line refuses. The very end is allowed.
  const size_t target = base + size_t(offset);
  if (target > self.bytes_.size()) return -1;
  self.position_ = target;
  return 0;
}

}  // namespace engine
