/*
 * Builds small WAV files in memory and checks the samples, rate and channels that AudioClip reads
 * from them. Two Ogg files from the source folder cover damaged sounds: one has to play as
 * silence, the other has to be refused. Broken input is expected to end in an Error.
 */
#include <gmock/gmock.h>

#include "engine/audio/AudioClip.h"
#include "engine/audio/OggReader.h"
#include "engine/system/Error.h"
#include "engine/system/Files.h"
#include "tests/support/SourceFolder.h"

namespace engine {
namespace {

// Writes the lowest byte first, as WAV wants it: 22050 is 0x5622, so four bytes give 22 56 00 00.
std::string Number(uint32_t value, int bytes) {
  std::string text;
  for (int i = 0; i < bytes; ++i) text.push_back(static_cast<char>(value >> (8 * i)));
  return text;
}

// The header takes 44 bytes, and the size near its start counts what follows it: 36 bytes of
// header and the data. A frame holds one sample of each channel, so 2 channels of 16 bits make 4
// bytes.
std::string Wav(int channels, int bits, const std::string& data) {
  const auto frame = static_cast<uint32_t>(channels * bits / 8);
  return "RIFF" + Number(static_cast<uint32_t>(36 + data.size()), 4) + "WAVEfmt " + Number(16, 4) +
         Number(1, 2) + Number(static_cast<uint32_t>(channels), 2) + Number(22050, 4) +
         Number(22050 * frame, 4) + Number(frame, 2) + Number(static_cast<uint32_t>(bits), 2) +
         "data" + Number(static_cast<uint32_t>(data.size()), 4) + data;
}

TEST(AudioClipTest, ReadsWavFiles) {
  // The length is given because the data begins with a zero byte, at which a plain literal would
  // end.
  const std::string samples("\x00\x80\x00\x40\x00\x00\x00\xc0",
                            8);  // the least, half, 0, minus half
  const auto clip = AudioClip::FromFile(Wav(2, 16, samples));
  EXPECT_EQ(clip->Channels(), 2);
  EXPECT_EQ(clip->Rate(), 22050);
  EXPECT_EQ(clip->FrameCount(), 2);
  EXPECT_THAT(clip->Samples(), testing::ElementsAre(-1, 0.5f, 0, -0.5f));
  // Samples of 8 bits have no sign: 0 is the least and 128 is silence.
  EXPECT_THAT(AudioClip::FromFile(Wav(1, 8, std::string("\x00\x80", 2)))->Samples(),
              testing::ElementsAre(-1, 0));
}

TEST(AudioClipTest, PlaysSilenceWhereTheLibraryGivesUp) {
  const std::string file =
      Files::Read(SourceFolder() / "tests/engine/audio/UselessCodebook.ogg").value();
  OggReader reader(file);
  EXPECT_EQ(reader.At(5000), OggReader::Frame());
}

TEST(AudioClipTest, RefusesWhatIsNoSound) {
  const std::string whole = Wav(1, 16, std::string(8, 'a'));
  // Every cut within the 44 bytes of the header must be refused.
  for (size_t length = 0; length < 44; ++length) {
    EXPECT_THROW(AudioClip::FromFile(whole.substr(0, length)), Error) << length;
  }
  EXPECT_THROW(AudioClip::FromFile(Wav(0, 16, "aaaa")), Error);
  // A sound whose codebook has no dimension, by which the library would divide.
  const Path file = SourceFolder() / "tests/engine/audio/NoDimension.ogg";
  EXPECT_THROW(AudioClip::FromFile(Files::Read(file).value()), Error);
  // Three samples do not fill whole frames of two channels; then come no channels and no rate.
  EXPECT_THROW(AudioClip("", {1, 2, 3}, 2, 8000), Error);
  EXPECT_THROW(AudioClip("", {1}, 0, 8000), Error);
  EXPECT_THROW(AudioClip("", {1}, 1, 0), Error);
}

}  // namespace
}  // namespace engine
