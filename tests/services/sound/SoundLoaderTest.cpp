/*
 * Checks how WAV bytes become samples, and what happens to bytes that do not fit together. The
 * inputs are built with TestWav and then cut short or overwritten at fixed offsets, so the tests
 * depend on the exact layout of its header. Damaged sizes must end in an engine::Error, while a
 * header that is whole but describes an impossible clip still gives a clip.
 */
#include <algorithm>
#include <filesystem>

#include <gmock/gmock.h>

#include "engine/audio/AudioClip.h"
#include "engine/system/Error.h"
#include "engine/system/Files.h"
#include "services/sound/SoundLoader.h"
#include "tests/services/sound/TestWav.h"
#include "tests/support/SourceFolder.h"

namespace {

using testing::ElementsAre;

std::vector<float> Samples(const TestWav& wav) {
  return SoundLoader::CreateFromWav("hit", wav.Bytes())->Samples();
}

TEST(SoundLoaderTest, ReadsPlainSamples) {
  // The length is given because the literal holds zero bytes. Samples are signed with the low byte
  // first, divided by 32768: 0x4000 is 16384 and gives 0.5.
  const std::string words("\x00\x80\x00\x40\xff\x7f\x00\x00", 8);
  TestWav wav{.channels = 2, .rate = 22050, .samples = words};
  EXPECT_THAT(Samples(wav), ElementsAre(-1, 0.5f, 32767 / 32768.0f, 0));
  const auto clip = SoundLoader::CreateFromWav("hit", wav.Bytes());
  EXPECT_EQ(clip->name, "hit");
  EXPECT_EQ(clip->Channels(), 2);
  EXPECT_EQ(clip->Rate(), 22050);

  wav.more = "xx";
  wav.between = TestWav::Chunk("FLLR", "12345") + TestWav::Chunk("JUNK", "123");
  EXPECT_THAT(Samples(wav), ElementsAre(-1, 0.5f, 32767 / 32768.0f, 0));
  // A plain header takes 44 bytes. The longer format adds 2, and the two foreign chunks add 8 + 5
  // and 8 + 3, so the samples begin at 70.
  EXPECT_EQ(SoundLoader::WavFileInfo(wav.Bytes()).TrueWavBufIdx, 44 + 2 + 13 + 11);

  // Samples of 8 bits are unsigned with 128 as the middle: 255 gives (255 - 128) / 128.
  EXPECT_THAT(Samples({.bits = 8, .samples = std::string("\x00\x80\xff", 3)}),
              ElementsAre(-1, 0, 127 / 128.0f));
  // Eight bytes hold two whole samples of 3 bytes; the rest is dropped, and this width is read as
  // silence.
  EXPECT_THAT(Samples({.bits = 24, .samples = "abcdefgh"}), ElementsAre(0, 0));
}

// Every sound that the sample game brings along can be heard.
TEST(SoundLoaderTest, ReadsTheSampleSounds) {
  int sounds = 0;
  for (const auto& entry : std::filesystem::directory_iterator(SourceFolder() / "content/files")) {
    if (entry.path().extension() != ".ogg") continue;
    const auto clip = engine::AudioClip::FromFile(*engine::Files::Read(entry.path()));
    if (!clip->Encoded().empty()) continue;  // music, which its maker measures
    EXPECT_GT(std::ranges::max(clip->Samples()), 0.15f) << entry.path();
    ++sounds;
  }
  // Without this an empty folder would pass with nothing checked.
  EXPECT_GT(sounds, 0);
}

TEST(SoundLoaderTest, RefusesWhatDoesNotFitTheBytes) {
  const std::string whole = TestWav{.samples = "abcd"}.Bytes();
  for (size_t length = 0; length < whole.size(); ++length) {
    EXPECT_THROW(SoundLoader::CreateFromWav("", whole.substr(0, length)), engine::Error) << length;
  }
  using namespace std::string_literals;
  // Offsets into the plain header, each with the bytes to put there. The s suffix keeps the zero
  // bytes, which would otherwise end the string.
  const std::pair<size_t, std::string> cases[] = {
      {16, "\xff\xff\xff\xff"},
      {16, "\x08\0\0\0"s},
      {16, "\xff\xff\xff\x7f"},  // format size
      {22, "\0\0"s},
      {22, "\xff\xff"},  // channels
      {34, "\x07\0"s},   // bits
      {40, "\x05\0\0\0"s},
      {40, "\xff\xff\xff\xff"},  // data size
  };
  for (const auto& [place, number] : cases) {
    std::string wrong = whole;
    wrong.replace(place, number.size(), number);
    EXPECT_THROW(SoundLoader::CreateFromWav("", wrong), engine::Error) << place;
  }
}

TEST(SoundLoaderTest, ClipsThatCannotBeAreSilent) {
  const auto clip = SoundLoader::CreateFromWav("hit", TestWav{.rate = 0, .samples = "ab"}.Bytes());
  EXPECT_EQ(clip->name, "hit");
  EXPECT_EQ(clip->Length(), 2);
}

}  // namespace
