#pragma once

// Makes clips of the WAV files among the downloaded content: plain samples of 8 or 16 bits. A file
// that ends before its header or its samples do throws engine::Error, and so does one without
// channels.

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class AudioClip;
}

class SoundLoader {
 public:
  static constexpr float RANGE_VALUE_BIT_8 = 1.0f / 128;
  static constexpr float RANGE_VALUE_BIT_16 = 1.0f / 32768;

  // The header. Before the samples a file may have a chunk FLLR, then a chunk JUNK, and no others.
  struct WavFileInfo {
    explicit WavFileInfo(std::string_view bytes);

    int32_t FileSize;
    std::string RIFF;
    int32_t AfterSize;
    std::string WAVE;
    std::string FMT;
    int32_t FmtChunkSize;
    int32_t FormatId;
    int32_t Channels;
    int32_t Frequency;
    int32_t DataSpeed;
    int32_t BlockSize;
    int32_t BitPerSample;
    bool IsFLLR;
    bool IsJUNK;
    std::string DATA;
    int32_t TrueWavBufSize;
    int32_t TrueWavBufIdx;
    int32_t TrueSamples;  // of each channel
  };

  static std::shared_ptr<engine::AudioClip> CreateFromWav(const std::string& name,
                                                          std::string_view bytes);
  // Two seconds of silence when the numbers make no sound.
  static std::shared_ptr<engine::AudioClip> Create(const std::string& name,
                                                   std::vector<float> rangedData, int32_t channels,
                                                   int32_t frequency);

  // `samples` of each channel, in turn.
  static std::vector<float> CreateRangedRawData(std::string_view byteData, int32_t wavBufIdx,
                                                int32_t samples, int32_t channels,
                                                int32_t bitPerSample);
  // The sample that begins at `idx`, from -1 to 1. Other widths than 8 and 16 bits are silent.
  static float convertByteToFloatData(std::string_view byteData, size_t idx, int32_t bitPerSample);
};
