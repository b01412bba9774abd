/*
 * Tests of the basic text and time types: UTF-8 and number texts, addresses, version numbers, the
 * shared string builder, and dates. Most tests run a table of inputs against expected results,
 * with the edge cases beside the plain ones. Numbers and dates are also read back from what was
 * written, to show that nothing is lost on the way. The date tests set the time zone or the
 * engine's clock first, because a parsed date may depend on them.
 */
#include <gmock/gmock.h>

#include "engine/system/Clock.h"
#include "engine/system/Error.h"
#include "foundation/DateTime.h"
#include "foundation/text/Sbt.h"
#include "foundation/text/Text.h"
#include "foundation/text/Uri.h"
#include "foundation/text/VersionNumber.h"

namespace {

using StringBufferTemporary::Sbt;

// The text has code points of one, two, three and four bytes, so its 10 bytes are 4 code points.
// In broken input each bad byte becomes one U+FFFD, and reading goes on with the next byte.
TEST(Text, CountsCodePoints) {
  const std::string text = "a\u00E9\u6728\U0001F600";
  EXPECT_EQ(CodePoints(text), U"a\u00E9\u6728\U0001F600");
  EXPECT_EQ(Utf8(CodePoints(text)), text);
  // Bytes that are no UTF-8: a stray one, an overlong form, a surrogate, a cut one.
  EXPECT_EQ(CodePoints("\x80z"), U"\uFFFDz");
  EXPECT_EQ(CodePoints("\xC0\x80"), U"\uFFFD\uFFFD");
  EXPECT_EQ(CodePoints("\xED\xA0\x80").size(), 3u);
  EXPECT_EQ(CodePoints("\xE6\x9C"), U"\uFFFD\uFFFD");
}

TEST(Text, TrimsWideBlanks) {
  // U+3000 is the wide blank of Japanese text. Blanks between words stay.
  EXPECT_EQ(Trim("\u3000 \t\u6728 \u6728\u3000\r\n"), "\u6728 \u6728");
  EXPECT_EQ(Trim("\u3000"), "");
  // Trimming leaves a stray byte as it is and does not replace it.
  EXPECT_EQ(Trim("\x80 "), "\x80");
}

// Up to seven digits are written plainly: 1234567 stays, while 1e7 gets an exponent. On the small
// side 0.0001 is still plain and 1e-5 is not. An exponent has a sign and at least two digits. Each
// of these texts must also read back as the same float.
TEST(Text, WritesReals) {
  const std::pair<float, const char*> reals[] = {{0, "0"},
                                                 {0.5f, "0.5"},
                                                 {-1, "-1"},
                                                 {0.1f, "0.1"},
                                                 {100, "100"},
                                                 {1e-5f, "1E-05"},
                                                 {1234567, "1234567"},
                                                 {1e7f, "1E+07"},
                                                 {0.0001f, "0.0001"},
                                                 {1e20f, "1E+20"},
                                                 {-0.0625f, "-0.0625"},
                                                 {12.5f, "12.5"},
                                                 {-2.5e-7f, "-2.5E-07"}};
  for (const auto& [real, text] : reals) {
    EXPECT_EQ(FloatText(real), text);
    EXPECT_EQ(ToFloat(text), real);
  }
  // Seven digits do not always name a float exactly: this text reads as 16777220, so it cannot
  // stand in the table above.
  EXPECT_EQ(FloatText(16777216), "1.677722E+07");
  EXPECT_EQ(DoubleText(0.1), "0.1");
  EXPECT_EQ(FloatText(-0.0f), "0");
}

TEST(Uri, HasThePartsOfAnAddress) {
  // The port stays with the host. The query loses its leading question mark but keeps a later one,
  // and the fragment keeps its hash sign.
  const Uri link("tavrolin://shop:80/list?tab=2&a=b?#top?x");
  EXPECT_EQ(link.scheme, "tavrolin");
  EXPECT_EQ(link.host, "shop:80");
  EXPECT_EQ(link.path, "/list");
  EXPECT_EQ(link.query, "tab=2&a=b?");
  EXPECT_EQ(link.fragment, "#top?x");

  // A web address needs http or https in upper or lower case, then "://", then a host that is not
  // empty.
  const std::pair<const char*, bool> addresses[] = {
      {"http://a", true}, {"HTTPS://a", true},     {"file:///a", false}, {"http:a", false},
      {"http://", false}, {"javascript:1", false}, {"/a://b", false},    {"", false}};
  for (const auto& [address, isWeb] : addresses) EXPECT_EQ(Uri(address).IsWeb(), isWeb) << address;
}

TEST(VersionNumber, ComparesNumberByNumber) {
  const char* const rising[] = {"0.9", "1.1.9", "1.2", "1.2.0", "1.2.0.0", "1.10.0", "2.0"};
  for (size_t i = 1; i < std::size(rising); ++i) {
    EXPECT_LT(VersionNumber::Parse(rising[i - 1]), VersionNumber::Parse(rising[i])) << rising[i];
  }
  EXPECT_EQ(VersionNumber::Parse("1.02"), VersionNumber::Parse("1.2"));
  // A version has two to four numbers, without signs or empty parts.
  for (const char* text : {"", "1", "1.", "1.2.3.4.5", "1.x", "1.-2"}) {
    EXPECT_FALSE(VersionNumber::Parse(text)) << text;
  }
}

TEST(Sbt, SharesOneBuilder) {
  // Characters are added as such and not as numbers, and true becomes True. Turning the builder
  // into a string empties it, so the next user starts with length 0.
  const std::string text = Sbt::i() + "a" + 1 + 'b' + 0.5f + true + std::string(2000, 'x');
  EXPECT_EQ(text, "a1b0.5True" + std::string(2000, 'x'));
  Sbt& shared = Sbt::i();
  EXPECT_EQ(shared.Length(), 0);
  // The plus changes the shared builder itself, so its result can be dropped.
  shared + "abcabc";
  // Step by step: abcabc, bcabc, bczbc, and the last call finds no q. Each call returns the same
  // builder, which makes chains possible.
  EXPECT_EQ(&shared.Remove(0, 1).Replace("a", "z").Replace("q", "r"), &shared);
  EXPECT_EQ(shared.ToString(), "bczbc");
  // Even with the five characters still there, 4 + 2 = 6 would reach past the end.
  EXPECT_THROW(shared.Remove(4, 2), engine::Error);
}

TEST(DateTime, KnowsSummerTime) {
  // Central European time as a POSIX rule, so no zone files are needed. tzset makes the C library
  // take it over.
  setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
  tzset();
  // Parse turns a time with an offset into local time. Midnight at +09:00 is 15:00 UTC on the day
  // before, which is 17:00 at +02:00. The last two are one second apart, though the local clock
  // jumps from 01:59:59 to 03:00:00.
  const std::pair<const char*, const char*> times[] = {
      {"2016-01-01T00:00:00+00:00", "2016-01-01T01:00:00+01:00"},
      {"2016-07-01T00:00:00+09:00", "2016-06-30T17:00:00+02:00"},
      {"2016-03-27T00:59:59+00:00", "2016-03-27T01:59:59+01:00"},  // the last second of winter
      {"2016-03-27T01:00:00+00:00", "2016-03-27T03:00:00+02:00"}};
  for (const auto& [text, local] : times) EXPECT_EQ(DateTime::Parse(text)->ToString(), local);
  // That second ends where summer begins.
  EXPECT_EQ(*DateTime::Parse(times[3].first) - *DateTime::Parse(times[2].first),
            DateTime::kTicksPerSecond);
}

TEST(DateTime, IsComparedOnOneClock) {
  // Sets local time to nine hours ahead of UTC, so that the first date below is a local one
  // whatever the machine's zone is.
  engine::Clock::SetUtcNowTicks(DateTime::Of(2016, 4, 1, 12)->ticks, 9 * DateTime::kTicksPerHour);
  const DateTime here = *DateTime::Parse("2016-04-01T09:00:00+09:00");
  const DateTime there = *DateTime::Parse("2016-04-01T00:00:00Z"), earlier = there - 1;
  EXPECT_EQ(here, there);
  EXPECT_EQ(here - earlier, 1);
  EXPECT_EQ(earlier - here, -1);
  EXPECT_LT(earlier, here);
  // A date that does not say its clock counts as it reads.
  EXPECT_EQ(here, *DateTime::Parse("2016-04-01 09:00"));
  // A date without a clock can thus equal both 09:00 here and 00:00 UTC, so equality does not
  // carry over from one date to the next.
  EXPECT_EQ(there, *DateTime::Parse("2016-04-01 00:00"));
  engine::Clock::Reset();
}

TEST(DateTime, ReadsWhatItWrites) {
  // The first and the last date that fit, and a leap day with seven decimals, the finest step that
  // a tick of 100 nanoseconds allows.
  for (const char* text :
       {"0001-01-01T00:00:00", "2016-02-29T23:59:59.1234567Z", "9999-12-31T23:59:59.9999999"}) {
    const auto date = DateTime::Parse(text);
    ASSERT_TRUE(date) << text;
    EXPECT_EQ(date->ToString(), text);
  }
  // Ticks count from the first day of year 1: 736054 days of 864000000000 ticks.
  EXPECT_EQ(DateTime::Parse("2016/4/1")->ticks, 635950656000000000);
  EXPECT_EQ(DateTime::Parse("2016-04-01 09:00:00 +0900"),
            DateTime::Parse("2016-04-01T00:00:00+00:00"));
  // The last one is well formed, but its offset would put it before year 1 in UTC.
  for (const char* text : {"", "2016", "2015-02-29", "2016-01-01T24:00", "2016-01-01x",
                           "0000-01-01", "2016-01-01T00:00:00+", "0001-01-01T00:00:00+23:00"}) {
    EXPECT_FALSE(DateTime::Parse(text)) << text;
  }
}

}  // namespace
