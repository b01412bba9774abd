/*
 * Decodes an MP4 through FFmpeg: pictures as time advances, sound in one go. A Track holds one
 * stream and a frame decoded ahead, so that its time can be looked at before it is taken.
 * PictureAt moves the picture track forward, while Sound opens a track of its own and leaves the
 * pictures where they are. Checked turns FFmpeg's error codes into exceptions.
 */
#include "media/movies/MovieFile.h"

#include <algorithm>
#include <utility>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include "engine/system/Error.h"

namespace media {
namespace {

constexpr int64_t kMostPixels = 4096 * 4096;
// Counts floats, two per moment for stereo. Sound tests it before each frame, so the last one may
// run over.
constexpr size_t kMostSamples = size_t{2} * MovieFile::kSoundRate * 600;  // ten minutes

template <auto release>
struct Releaser {
  // FFmpeg's free functions take the address of the pointer, hence the &.
  void operator()(auto* held) const { release(&held); }
};
template <class T, auto release>
using Owned = std::unique_ptr<T, Releaser<release>>;
using Frame = Owned<AVFrame, av_frame_free>;

// sws_freeContext takes a plain pointer; this gives it the form Releaser calls.
void FreeScaler(SwsContext** scaler) { sws_freeContext(*scaler); }

int Checked(int result) {
  if (result >= 0) return result;
  char reason[AV_ERROR_MAX_STRING_SIZE] = {};
  av_strerror(result, reason, sizeof reason);
  throw engine::Error(std::string("the movie cannot be read: ") + reason);
}

}  // namespace

// The pictures or the sound of a file, with the frame that comes next.
class MovieFile::Track {
 public:
  Track(const engine::Path& file, AVMediaType kind) {
    av_log_set_level(AV_LOG_QUIET);
    // Only MP4: other formats are lists of further files, which a download must not reach.
    AVFormatContext* opened = nullptr;
    // The "file:" prefix keeps a path with a colon from being read as another protocol.
    Checked(avformat_open_input(&opened, ("file:" + file.string()).c_str(),
                                av_find_input_format("mp4"), nullptr));
    format_.reset(opened);
    const AVCodec* codec = nullptr;
    stream_ = av_find_best_stream(opened, kind, -1, -1, &codec, 0);
    // Leaves next_ null, which reads as a track already at its end. There is no decoder then, so
    // Take must not be called.
    if (stream_ < 0) return;
    decoder_.reset(avcodec_alloc_context3(codec));
    Checked(avcodec_parameters_to_context(decoder_.get(), opened->streams[stream_]->codecpar));
    decoder_->max_pixels = kMostPixels;
    Checked(avcodec_open2(decoder_.get(), codec, nullptr));
    // Fills next_ with the first frame; the null it returns is dropped.
    Take();
  }

  const AVFrame* Next() const { return next_.get(); }  // null at the end
  // Only valid while Next() is not null.
  double NextTime() const { return Seconds(next_->best_effort_timestamp); }
  double Length() const { return Seconds(format_->streams[stream_]->duration); }

  Frame Take() {
    Frame decoded(av_frame_alloc());
    int result = 0;
    // EAGAIN means that the decoder wants more packets before it can give a frame.
    while ((result = avcodec_receive_frame(decoder_.get(), decoded.get())) == AVERROR(EAGAIN)) {
      Feed();
    }
    // Hands out the last frame and leaves null, which marks the end.
    if (result == AVERROR_EOF) return std::exchange(next_, nullptr);
    Checked(result);
    return std::exchange(next_, std::move(decoded));
  }

  engine::Image ImageOf(const AVFrame& frame) {
    // The call reuses the old scaler or frees it, so ownership is released to it first.
    scaler_.reset(sws_getCachedContext(
        scaler_.release(), frame.width, frame.height, static_cast<AVPixelFormat>(frame.format),
        frame.width, frame.height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr));
    if (!scaler_) Checked(AVERROR_INVALIDDATA);
    // Into a frame of the library's own, whose rows have the room to spare that it writes into.
    const Frame converted(av_frame_alloc());
    Checked(sws_scale_frame(scaler_.get(), converted.get(), &frame));
    engine::Image image(frame.width, frame.height);
    // Copied row by row, because linesize may be wider than the 4 bytes per pixel that are used.
    for (int y = 0; y < frame.height; ++y) {
      const uint8_t* row = converted->data[0] + static_cast<ptrdiff_t>(y) * converted->linesize[0];
      std::copy_n(row, frame.width * 4, reinterpret_cast<uint8_t*>(image.Row(y)));
    }
    return image;
  }

 private:
  double Seconds(int64_t stamp) const {
    // Stamps count in units of time_base: 180000 at 1/90000 is 2 seconds. A missing stamp counts
    // as 0.
    return stamp == AV_NOPTS_VALUE ? 0 : stamp * av_q2d(format_->streams[stream_]->time_base);
  }

  void Feed() {
    const Owned<AVPacket, av_packet_free> packet(av_packet_alloc());
    const int result = av_read_frame(format_.get(), packet.get());
    if (result == AVERROR_EOF) {
      // A null packet drains the decoder: it gives the frames it still holds, then reports the
      // end.
      Checked(avcodec_send_packet(decoder_.get(), nullptr));
    } else if (Checked(result), packet->stream_index == stream_) {
      // Packets of other streams are dropped, and the loop in Take asks again.
      Checked(avcodec_send_packet(decoder_.get(), packet.get()));
    }
  }

  Owned<AVFormatContext, avformat_close_input> format_;
  Owned<AVCodecContext, avcodec_free_context> decoder_;
  Owned<SwsContext, FreeScaler> scaler_;
  int stream_ = -1;
  Frame next_;
};

MovieFile::MovieFile(engine::Path file)
    : file_(std::move(file)), pictures_(std::make_unique<Track>(file_, AVMEDIA_TYPE_VIDEO)) {
  // A file without a picture stream, or without one picture in it, is refused at once.
  if (!pictures_->Next()) Checked(AVERROR_STREAM_NOT_FOUND);
}

MovieFile::~MovieFile() = default;

double MovieFile::Length() const { return pictures_->Length(); }

engine::Image MovieFile::PictureAt(double seconds) {
  // With pictures at 0, 0.04 and 0.08, asking for 0.05 takes two and shows the second. Asking
  // again for 0.05, or for an earlier time, gives an empty image, as nothing new is due.
  Frame due;
  while (pictures_->Next() && pictures_->NextTime() <= seconds) due = pictures_->Take();
  return due ? pictures_->ImageOf(*due) : engine::Image();
}

std::vector<float> MovieFile::Sound() const {
  Track track(file_, AVMEDIA_TYPE_AUDIO);
  const Owned<SwrContext, swr_free> resampler(swr_alloc());
  std::vector<float> samples;
  // A movie without sound skips the loop and gives no samples.
  while (track.Next() && samples.size() < kMostSamples) {
    const Frame stereo(av_frame_alloc());
    // Layout, rate and format tell the resampler what to produce; it configures itself from the
    // two frames.
    av_channel_layout_default(&stereo->ch_layout, 2);
    stereo->sample_rate = kSoundRate;
    stereo->format = AV_SAMPLE_FMT_FLT;
    Checked(swr_convert_frame(resampler.get(), stereo.get(), track.Take().get()));
    const auto* first = reinterpret_cast<const float*>(stereo->data[0]);
    // nb_samples counts per channel, so 1024 of them are 2048 interleaved floats.
    samples.insert(samples.end(), first, first + 2 * stereo->nb_samples);
  }
  return samples;
}

}  // namespace media
