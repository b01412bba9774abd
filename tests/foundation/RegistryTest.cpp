/*
 * Checks that classes can be created by text ids, from a fixed list as well as from a static
 * register, and that enumeration members carry labels. The small Tool family serves both
 * registries, and its Name() reveals which class was made.
 */
#include <gmock/gmock.h>

#include "foundation/registry/Labels.h"
#include "foundation/registry/RegisterAttributeContainer.h"

namespace family {

struct Tool {
  virtual ~Tool() = default;
  virtual std::string Name() const = 0;
};
struct Hammer : Tool {
  std::string Name() const override { return "hammer"; }
};
struct Saw : Tool {
  std::string Name() const override { return "saw"; }
};

enum class Size { Small, Large };

}  // namespace family

// Only Large gets a label, and only for NameAttribute. Small, and every member under
// TextAttribute, therefore gives an empty string in the Labels test.
template <>
template <>
inline constexpr auto NameAttribute::labels<family::Size> =
    std::to_array<EnumLabel<family::Size>>({{family::Size::Large, "large"}});

namespace {

using namespace family;
using namespace MarloxLib::Qs;

TEST(RegisterAttributeContainer, CreatesClassesByTheirIds) {
  // Both classes claim "BREAK": the later entry wins, so a Saw is made, and the id is listed in
  // Duplicates() instead of raising an error.
  const RegisterAttributeContainer<Tool> tools = {Listed<Hammer>("HIT", "BREAK"),
                                                  Listed<Saw>("CUT", "BREAK")};
  const auto first = tools.CreateEmptyObject("HIT");
  EXPECT_EQ(first->Name(), "hammer");
  // `first` is still alive here, so a different pointer proves that each call makes a new object.
  EXPECT_NE(first, tools.CreateEmptyObject("HIT"));
  EXPECT_EQ(tools.CreateEmptyObject("BREAK")->Name(), "saw");
  EXPECT_THAT(tools.Duplicates(), testing::ElementsAre("BREAK"));
  try {
    tools.CreateEmptyObject("abc");
    FAIL();
  } catch (const NotRegisterdClass& error) {
    // The message names the type without its namespace.
    EXPECT_STREQ(error.what(), "not found 'abc' in Tool");
  }
}

TEST(Registerable, CreatesWhatWasAdded) {
  Registerable<Tool>::Register("a", [] { return std::make_unique<Hammer>(); });
  // A second registration under the same id replaces the first without an error, so "a" makes a
  // Saw.
  Registerable<Tool>::Register("a", [] { return std::make_unique<Saw>(); });
  EXPECT_TRUE(Registerable<Tool>::IsRegister("a"));
  EXPECT_FALSE(Registerable<Tool>::IsRegister("b"));
  EXPECT_EQ(Registerable<Tool>::CreateEmptyObject("a")->Name(), "saw");
  EXPECT_THROW(Registerable<Tool>::CreateEmptyObject("b"), engine::Error);
}

TEST(Labels, NameEnumerationMembers) {
  EXPECT_EQ(NameAttribute::ToString(Size::Large), "large");
  EXPECT_EQ(NameAttribute::ToString(Size::Small), "");
  EXPECT_EQ(TextAttribute::ToString(Size::Large), "");
}

}  // namespace
