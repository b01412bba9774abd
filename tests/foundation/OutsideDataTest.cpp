/*
 * Checks the bounds put on input that comes from outside: how deep JSON may nest, and which
 * addresses count as private.
 */
#include <gmock/gmock.h>

#include "foundation/json/Json.h"
#include "foundation/json/JsonReader.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/text/Uri.h"

namespace {

// nested(2) gives "[[]]". A depth of 200,000 must end in a JsonError instead of using up the
// stack.
TEST(OutsideData, JsonCannotBeNestedWithoutEnd) {
  const auto nested = [](size_t depth) {
    return std::string(depth, '[') + std::string(depth, ']');
  };
  EXPECT_TRUE(ReadJson(nested(100)).is_array());
  EXPECT_THROW(ReadJson(nested(200'000)), JsonError);
}

TEST(OutsideData, PlainHttpIsForThisMachineOnly) {
  for (const char* address :
       {"https://game/api", "http://127.0.0.1:80/", "http://[::1]:80", "http://localhost"}) {
    EXPECT_TRUE(Uri(address).IsPrivate()) << address;
  }
  // These look local but are not: "localhost." is only the start of a longer host name, and what
  // stands before "@" is user information, so the host there is "game". A local host does not help
  // when the scheme is file.
  for (const char* address : {"http://game/", "http://localhost.game/", "http://127.0.0.1:80@game/",
                              "file://localhost/"}) {
    EXPECT_FALSE(Uri(address).IsPrivate()) << address;
  }
}

}  // namespace
