#pragma once

// Decodes an Ogg Vorbis file piece by piece. The bytes must outlive the reader.

#include <array>
#include <cstddef>
#include <memory>
#include <string_view>
#include <vector>

struct OggVorbis_File;

namespace engine {

class OggReader {
 public:
  using Frame = std::array<float, 2>;  // left and right

  // False when the library would end the program at this file. It takes a look at all of its bytes.
  static bool IsSafe(std::string_view bytes);
  explicit OggReader(std::string_view bytes);  // throws Error for what is no such file
  ~OggReader();
  OggReader(const OggReader&) = delete;
  OggReader& operator=(const OggReader&) = delete;

  int Channels() const;
  int Rate() const;
  int FrameCount() const;

  // Quick for the first frame and for frames that follow each other. Silence where the file is
  // damaged.
  Frame At(size_t frame);

 private:
  static size_t Read(void* to, size_t size, size_t count, void* reader);
  static int Seek(void* reader, int64_t offset, int whence);
  void DecodeAround(size_t frame);

  std::string_view bytes_;
  size_t position_ = 0;
  std::unique_ptr<OggVorbis_File> file_;
  Frame first_{};  // a loop needs it together with the last one
  std::vector<Frame> decoded_;
  size_t decodedFrom_ = 0;
  size_t next_ = 0;  // the frame that the library gives next
  // The codebooks cannot be used. The library says so only once, and divides by zero thereafter.
  bool isBroken_ = false;
};

}  // namespace engine
