/*
 * Tests the parsers for table columns that pack several values into one text, such as ranges,
 * weighted names, next stages and spawn entries. An empty column mostly means an empty result,
 * while a text that breaks its format throws engine::Error.
 */
#include <functional>

#include <gmock/gmock.h>

#include "engine/system/Error.h"
#include "masterdata/tables/core/ColumnTexts.h"

namespace Master {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// A single number is both ends of its range. With a minus as separator, a leading one still
// belongs to the number, so -5--2 runs from -5 to -2.
TEST(ColumnTextsTest, Ranges) {
  const struct {
    const char* text;
    char separator;
    int32_t first, last;
  } cases[] = {{"", '-', 0, 0},        {"7", '-', 7, 7},    {"3-8", '-', 3, 8},
               {" 3 - 8 ", '-', 3, 8}, {"-5", '-', -5, -5}, {"-5--2", '-', -5, -2},
               {"1~3", '~', 1, 3},     {"9,4", ',', 9, 4}};
  for (const auto& [text, separator, first, last] : cases) {
    const IntRange range = ParseRange(text, separator);
    EXPECT_EQ(range.first, first) << text;
    EXPECT_EQ(range.last, last) << text;
  }
}

TEST(ColumnTextsTest, WeightedNames) {
  const WeightedNames drops = ParseWeightedNames("HERB, 12 ,SWORD,3");
  EXPECT_THAT(drops.names, ElementsAre("HERB", "SWORD"));
  EXPECT_THAT(drops.weights, ElementsAre(12, 3));
  EXPECT_EQ(drops.Total(), 15);
  EXPECT_THAT(ParseWeightedNames("").names, IsEmpty());

  // A layout may stand alone without a weight, which weighted names do not allow.
  EXPECT_THAT(ParseLayouts("floorA").names, ElementsAre("floorA"));
  EXPECT_THAT(ParseLayouts("floorA").weights, IsEmpty());
  EXPECT_THAT(ParseLayouts("floorA,3").weights, ElementsAre(3));
}

TEST(ColumnTextsTest, ListsOfNumbers) {
  // The first number is the total, followed by pairs of stage and weight. At counts the stages
  // from 1 and gives 0 outside the list.
  const NextStages next = ParseNextStages("20,105,12,106,3");
  EXPECT_EQ(next.total, 20);
  EXPECT_EQ(next.At(1), 105);
  EXPECT_EQ(next.At(2), 106);
  EXPECT_THAT(next.weights, ElementsAre(12, 3));
  for (int32_t none : {-1, 0, 3}) EXPECT_EQ(next.At(none), 0);
  EXPECT_EQ(ParseNextStages("").At(1), 0);

  EXPECT_THAT(ParseRoomGroups("(3:5:12)"), ElementsAre(3, 5, 12));
  EXPECT_THAT(ParseRoomGroups("3:5"), ElementsAre(3, 5));
  for (const char* none : {"", "()"}) EXPECT_THAT(ParseRoomGroups(none), IsEmpty());
  // Seeds are read leniently: what is no number is skipped and does not throw.
  EXPECT_THAT(ParseSeeds("17,x,-4711,"), ElementsAre(17, -4711));
}

TEST(ColumnTextsTest, SpawnEntries) {
  EXPECT_EQ(ParseEnemyEntry("12: 1.5s :x").id, 12);
  EXPECT_EQ(ParseEnemyEntry("12: 1.5s :x").rate, "1.5s");
  EXPECT_EQ(ParseEnemyEntry("12").rate, "");
  // The code is taken as it stands, with its @. The comma is required, but the amount after it may
  // be empty and is then 0.
  EXPECT_EQ(ParseItemEntry("Herb@,").code, "Herb@");
  EXPECT_EQ(ParseItemEntry("Herb,").amount.last, 0);
  EXPECT_EQ(ParseItemEntry("gold,5~9").amount.last, 9);
}

// Half a range, a name without its weight, a group without a number and a value beyond 32 bits
// must all be refused.
TEST(ColumnTextsTest, MalformedTextsThrow) {
  const std::function<void()> cases[] = {
      [] { ParseRange("3-", '-'); },     [] { ParseRange("~3", '~'); },
      [] { ParseRange("x", '-'); },      [] { ParseWeightedNames("HERB"); },
      [] { ParseWeightedNames("a,b"); }, [] { ParseLayouts("a,1,b"); },
      [] { ParseNextStages("20,105"); }, [] { ParseNextStages("20,x,1"); },
      [] { ParseRoomGroups("(3::5)"); }, [] { ParseRoomGroups("99999999999"); },
      [] { ParseEnemyEntry(":2"); },     [] { ParseItemEntry("HERB"); },
  };
  // The functions have no text to print, so a failure shows the index of its case.
  for (const auto& parse : cases) EXPECT_THROW(parse(), engine::Error) << &parse - cases;
}

}  // namespace
}  // namespace Master
