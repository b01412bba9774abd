#include <gtest/gtest.h>

#include "engine/draw/Image.h"
#include "engine/system/Error.h"

namespace engine {
namespace {

Image Sample() {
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
  for (const size_t length : {8, 20, 30, 45, 60}) {
    ASSERT_LT(length, png.size());
    EXPECT_THROW(Image::Decode(std::string_view(png).substr(0, length)), Error) << length;
  }
}

TEST(Image, RefusesASizeThatItsFileCannotHold) {
  std::string png = Sample().EncodePng();
  png[18] = png[22] = 0x1f;  // 7,941 by 7,939 pixels
  EXPECT_THROW(Image::Decode(png), Error);
}

}  // namespace
}  // namespace engine
