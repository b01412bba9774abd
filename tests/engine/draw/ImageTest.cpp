/*
 * Sends a small picture through PNG and back, then feeds the decoder data that it must refuse with
 * an Error: foreign or cut off files, and headers that promise far more than the file holds. The
 * size tests also look at the message, so that a refusal for another reason does not pass for the
 * right one.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/draw/Image.h"
#include "engine/system/Error.h"

namespace engine {
namespace {

Image Sample() {
  // Sides of different length would betray swapped axes, and the two changed texels try half and
  // full transparency.
  Image image(5, 3, {10, 20, 30, 255});
  image.At(4, 2) = {200, 100, 50, 128};
  image.At(0, 1) = {0, 0, 0, 0};
  return image;
}

TEST(Image, ComesBackFromPngAsItWas) {
  const Image image = Sample();
  const Image read = Image::Decode(image.EncodePng());
  ASSERT_EQ(read.Width(), 5);
  ASSERT_EQ(read.Height(), 3);
  for (int y = 0; y < 3; ++y) {
    for (int x = 0; x < 5; ++x) EXPECT_EQ(read.At(x, y), image.At(x, y)) << x << ", " << y;
  }
}

TEST(Image, RefusesWhatIsNoPicture) {
  EXPECT_THROW(Image::Decode(""), Error);
  EXPECT_THROW(Image::Decode("GIF89a"), Error);
  EXPECT_THROW(Image::Decode("\xff\xd8\xff\xe0"), Error);

  const std::string png = Sample().EncodePng();
  // The first lengths stop after the signature, after the width and within the header's check sum.
  for (const size_t length : {8, 20, 30, 45, 60}) {
    ASSERT_LT(length, png.size());
    EXPECT_THROW(Image::Decode(std::string_view(png).substr(0, length)), Error) << length;
  }
}

TEST(Image, RefusesASizeThatItsFileCannotHold) {
  using namespace std::string_literals;
  // Chunks with their check sums: a header of 8,000 by 8,000, and one that looks like 1 by 1.
  const std::string header =
      "\0\0\0\x0dIHDR\0\0\x1f\x40\0\0\x1f\x40\x08\x06\0\0\0\x06\xf1\xad\xf4"s;
  // The `s` suffix matters: these literals contain zeros, at which a plain C string would end.
  const std::string decoy = "\0\0\0\x08prIv\0\0\0\x01\0\0\0\x01\x52\xa0\x23\xba"s;
  for (const std::string& chunks : {header, decoy + header}) {
    EXPECT_THAT([&] { Image::Decode("\x89PNG\r\n\x1a\n" + chunks + "\0\0\0\0IDAT"s); },
                testing::ThrowsMessage<Error>(testing::HasSubstr("larger than its file")));
  }

  // A marker that has no length stands before the true frame of 8,000 by 8,000; whoever reads one
  // there lands at another frame, of 1 by 1.
  const auto frame = [](const std::string& size) {
    // `size` must be four bytes, height before width, because the length written in front of it is
    // fixed.
    return "\xff\xc0\0\x0b\x08"s + size + "\x01\x01\x11\0"s;
  };
  std::string jpeg =
      "\xff\xd8\xff\x01"s + frame("\x1f\x40\x1f\x40") + "\xff\xda\0\x08\x01\x01\0\0\x3f\0"s;
  // Read as a length, the frame's own marker is 0xffc0. Counted from offset 4, that leads exactly
  // to where the second frame is put.
  jpeg.resize(4 + 0xffc0, '\0');
  jpeg += frame("\0\x01\0\x01"s);
  EXPECT_THAT([&] { Image::Decode(jpeg); },
              testing::ThrowsMessage<Error>(testing::HasSubstr("larger than its file")));

  // The size of 1 by 1 is harmless here, so the refusal has to come from the number of scans.
  std::string scans;
  for (int i = 0; i < 200; ++i) scans += "\xff\xda\0\x08\x01\x01\0\0\x3f\0"s;
  EXPECT_THAT([&] { Image::Decode("\xff\xd8"s + frame("\0\x01\0\x01"s) + scans); },
              testing::ThrowsMessage<Error>(testing::HasSubstr("too many scans")));
}

}  // namespace
}  // namespace engine
