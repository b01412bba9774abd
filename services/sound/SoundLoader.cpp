/*
 * Reads a WAV file from front to back and makes floats of its samples. CreateFromWav leads:
 * WavFileInfo walks the header to find where the samples begin and how many there are,
 * CreateRangedRawData converts them, and Create wraps them in a clip. The reader's position is the
 * only cursor in the header, so the order of the reads must follow the file's layout.
 */
#include "services/sound/SoundLoader.h"

#include <utility>

#include "engine/audio/AudioClip.h"
#include "engine/system/Error.h"
#include "masterdata/formats/ByteReader.h"

using engine::AudioClip;

namespace {

constexpr size_t kIdSize = 4;
constexpr int32_t kFormatSize = 16;  // what every format chunk has

// The cast makes values above 32767 negative, so 65535 channels become -1 and fail the check in
// the header.
int32_t Short(ByteReader& reader) { return static_cast<int16_t>(reader.UShort()); }

}  // namespace

SoundLoader::WavFileInfo::WavFileInfo(std::string_view bytes)
    : FileSize(static_cast<int32_t>(bytes.size())) {
  ByteReader reader(bytes);
  RIFF = reader.Bytes(kIdSize);
  AfterSize = reader.Int();
  WAVE = reader.Bytes(kIdSize);
  FMT = reader.Bytes(kIdSize);
  FmtChunkSize = reader.Int();
  FormatId = Short(reader);
  Channels = Short(reader);
  Frequency = reader.Int();
  DataSpeed = reader.Int();
  BlockSize = Short(reader);
  BitPerSample = Short(reader);
  // Guards the arithmetic below: fewer than 8 bits would make BitPerSample / 8 zero, and zero
  // channels would be a divisor too.
  if (FmtChunkSize < kFormatSize || Channels < 1 || BitPerSample < 8) {
    throw engine::Error("The sound's header makes no sense");
  }
  // A size below 0 is more than any file has, so the reader refuses it.
  reader.Bytes(static_cast<size_t>(FmtChunkSize - kFormatSize));

  DATA = reader.Bytes(kIdSize);
  // DATA holds the id of the chunk at hand. If it is the one to skip, its size and body are read
  // past and DATA takes the next id.
  const auto skip = [&](std::string_view id) {
    if (DATA != id) return false;
    reader.Bytes(static_cast<size_t>(reader.Int()));
    DATA = reader.Bytes(kIdSize);
    return true;
  };
  IsFLLR = skip("FLLR");
  IsJUNK = skip("JUNK");
  TrueWavBufSize = reader.Int();
  // The bytes read so far: with a format chunk of 16 bytes and nothing to skip, 12 + 8 + 16 + 8 =
  // 44.
  TrueWavBufIdx = static_cast<int32_t>(bytes.size() - reader.Left());
  // The result is dropped; the read only makes sure that the file holds all the samples it
  // announces.
  reader.Bytes(static_cast<size_t>(TrueWavBufSize));
  // 4000 bytes of 16 bits in two channels are 4000 / 2 / 2 = 1000 samples. A remainder is cut off.
  TrueSamples = TrueWavBufSize / (BitPerSample / 8) / Channels;
}

std::shared_ptr<AudioClip> SoundLoader::CreateFromWav(const std::string& name,
                                                      std::string_view bytes) {
  const WavFileInfo info(bytes);
  return Create(name,
                CreateRangedRawData(bytes, info.TrueWavBufIdx, info.TrueSamples, info.Channels,
                                    info.BitPerSample),
                info.Channels, info.Frequency);
}

std::shared_ptr<AudioClip> SoundLoader::Create(const std::string& name,
                                               std::vector<float> rangedData, int32_t channels,
                                               int32_t frequency) {
  try {
    return std::make_shared<AudioClip>(name, std::move(rangedData), channels, frequency);
  } catch (const engine::Error&) {
    return std::make_shared<AudioClip>(name, std::vector<float>(16000), 1, 8000);
  }
}

std::vector<float> SoundLoader::CreateRangedRawData(std::string_view byteData, int32_t wavBufIdx,
                                                    int32_t samples, int32_t channels,
                                                    int32_t bitPerSample) {
  const auto width = static_cast<size_t>(bitPerSample / 8);
  auto index = static_cast<size_t>(wavBufIdx);
  std::vector<float> values(static_cast<size_t>(samples) * static_cast<size_t>(channels));
  for (float& value : values) {
    value = convertByteToFloatData(byteData, index, bitPerSample);
    index += width;
  }
  return values;
}

float SoundLoader::convertByteToFloatData(std::string_view byteData, size_t idx,
                                          int32_t bitPerSample) {
  const auto byte = [&](size_t at) { return static_cast<uint8_t>(byteData.at(at)); };
  switch (bitPerSample) {
    case 8:
      // These samples are unsigned with silence at 128: 0 gives -1 and 255 gives 127 / 128.
      return static_cast<float>(byte(idx) - 128) * RANGE_VALUE_BIT_8;
    case 16:
      // The low byte comes first, and the cast restores the sign: bytes 0x00 and 0x80 make 0x8000,
      // which is -32768 and gives -1.
      return static_cast<float>(static_cast<int16_t>(byte(idx) | byte(idx + 1) << 8)) *
             RANGE_VALUE_BIT_16;
    default:
      return 0;
  }
}
