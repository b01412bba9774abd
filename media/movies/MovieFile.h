#pragma once

// Reads an MP4 file: its pictures one after the other, and its sound as a whole.

#include <memory>
#include <vector>

#include "engine/draw/Image.h"
#include "engine/system/Files.h"

namespace media {

class MovieFile {
 public:
  static constexpr int kSoundRate = 44100;

  explicit MovieFile(engine::Path file);  // throws engine::Error when it holds no movie
  ~MovieFile();

  double Length() const;  // in seconds

  // Goes on to the picture that is due at that time, and returns it unless it has done so before:
  // otherwise an empty image. Throws engine::Error where the file is damaged.
  engine::Image PictureAt(double seconds);

  // Left and right in turn; empty for a silent movie.
  std::vector<float> Sound() const;

 private:
  class Track;

  engine::Path file_;
  std::unique_ptr<Track> pictures_;
};

}  // namespace media
