/*
 * Checks how settings are read from lines, looked up and converted. Configure is one store for the
 * whole program: each Parse adds to it, and a later value replaces an earlier one under the same
 * key. The tests therefore use key prefixes of their own.
 */
#include <gmock/gmock.h>

#include "engine/system/Files.h"
#include "foundation/Configure.h"

namespace {

using testing::Optional;

TEST(Configure, ReadsLines) {
  // The first equals sign divides key from value, and white space around both is dropped, the wide
  // U+3000 included. A hash sign after a space opens a comment, but in a#b it belongs to the
  // value. A line without an equals sign sets nothing.
  Configure::Parse(
      "  Lines.Key =  a value  # a comment\r\n"
      "Lines.Hash=a#b\n"
      "Lines.Equals=a=b=c\n"
      "=under the empty key\n"
      "# Lines.Comment=1\n"
      "Lines.NoValue\n"
      "\u3000Lines.Wide\u3000=\u3000x\n"
      "LINES.TWICE=1\n"
      "lines.twice=2");

  EXPECT_THAT(Configure::Get("lines.KEY"), Optional(std::string_view("a value")));
  EXPECT_EQ(Configure::Get("Lines.Hash", ""), "a#b");
  EXPECT_EQ(Configure::Get("Lines.Equals", ""), "a=b=c");
  EXPECT_EQ(Configure::Get("", ""), "under the empty key");
  EXPECT_EQ(Configure::Get("Lines.Wide", ""), "x");
  EXPECT_EQ(Configure::Get("Lines.Twice", ""), "2");
  EXPECT_EQ(Configure::Get("Lines.Comment"), std::nullopt);
  EXPECT_EQ(Configure::Get("Lines.NoValue", "default"), "default");
}

TEST(Configure, PrefersTheValueOfThePlatform) {
  Configure::Parse("P.A=plain\nP.A.=nowhere\nP.A.Moon=moon\nP.Only.moon=x\nP.B=plain");
  EXPECT_EQ(Configure::Get("p.a", ""), "nowhere");  // no platform: the key and a full stop

  Configure::Parse("platform=Moon");
  EXPECT_EQ(Configure::Get("p.a", ""), "moon");
  // GetRaw looks up the plain key alone, so it also misses P.Only, which exists just for the
  // platform.
  EXPECT_EQ(Configure::GetRaw("p.a", ""), "plain");
  EXPECT_EQ(Configure::Get("p.only", ""), "x");
  EXPECT_EQ(Configure::GetRaw("p.only"), std::nullopt);
  EXPECT_EQ(Configure::Get("p.b", ""), "plain");

  Configure::Parse("P.B.Moon=late\nP.A=new");
  EXPECT_EQ(Configure::Get("p.b", ""), "late");
  // The value of the platform wins even over a plain one that was set later.
  EXPECT_EQ(Configure::Get("p.a", ""), "moon");

  Configure::Parse("platform=Mars");
  EXPECT_EQ(Configure::Get("p.a", ""), "new");
}

TEST(Configure, ConvertsWhatIsThere) {
  Configure::Parse(
      "T.Yes=true\nT.Capital=True\nT.Int=-12\nT.Real=1.5\nT.Word=many\nT.Big=2147483648");
  EXPECT_TRUE(Configure::GetBool("T.Yes"));
  // Only the exact text true counts. The default serves for an absent key, not for a value that
  // reads otherwise.
  EXPECT_FALSE(Configure::GetBool("T.Capital", true));
  EXPECT_TRUE(Configure::GetBool("T.Absent", true));
  EXPECT_EQ(Configure::GetInt("T.Int", 3), -12);
  EXPECT_EQ(Configure::GetInt("T.Absent", 3), 3);
  EXPECT_EQ(Configure::GetFloat("T.Real", 3), 1.5f);
  // No number, one more than the largest 32-bit integer, and a fraction: a value that is there but
  // does not fit throws instead of giving the default.
  for (const char* key : {"T.Word", "T.Big", "T.Real"}) {
    EXPECT_THROW(Configure::GetInt(key, 3), Configure::FormatError) << key;
  }
  EXPECT_THROW(Configure::GetFloat("T.Word", 3), Configure::FormatError);

  int runs = 0;
  Configure::Condition("T.Yes", [&] { ++runs; });
  Configure::Condition("T.Capital", [&] { ++runs; });
  EXPECT_EQ(runs, 1);
}

TEST(Configure, TextsOutliveLaterChanges) {
  Configure::Parse("Live.A=a text that is too long for the small space inside a string");
  // The view must stay readable after its value is replaced. The length matters, as a long text
  // lies in memory of its own, which a plain overwrite could free.
  const std::string_view first = Configure::Get("Live.A", "");
  Configure::Parse("Live.A=other");
  EXPECT_EQ(first, "a text that is too long for the small space inside a string");
  EXPECT_EQ(Configure::Get("Live.A", ""), "other");
}

TEST(Configure, LoadsTextsOfTheProgram) {
  const engine::Path folder = engine::Files::PersistentFolder();
  engine::Files::SetFolders(folder, engine::Files::CacheFolder(), folder);
  engine::Files::Write(folder / "Misc" / "extra.txt", "From.Resource=1");
  // The name is given without .txt, and a text that is absent is passed over without an error.
  Configure::LoadFromResource("Misc/extra");
  Configure::LoadFromResource("Misc/absent");
  EXPECT_EQ(Configure::GetInt("From.Resource"), 1);
}

}  // namespace
