/*
 * Checks the formatting of values into texts, first CompositeFormat by itself and then
 * StringManager on top of it. CompositeFormat throws on a malformed text, while StringManager
 * gives back the text as it is. The fixture installs a small string table and binds the manager,
 * after which the tests use its static functions.
 */
#include <gmock/gmock.h>

#include "engine/system/Error.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/meta/StringData.h"
#include "tests/contentstore/TestStore.h"
#include "tests/masterdata/TestRows.h"

namespace {

using Master::StringData;

std::string Format(std::string_view text, std::initializer_list<engine::Value> values) {
  return CompositeFormat(text, {values.begin(), values.size()});
}

TEST(CompositeFormatTest, FormatsAsAsked) {
  const struct {
    const char* text;
    engine::Value value;
    const char* result;
  } cases[] = {
      {"{{{0}}}", 3, "{3}"},
      {"{0,4}|", 3, "   3|"},
      {"{0,-4}|", "火", "火   |"},
      {"{0:D4}", 42, "0042"},
      {"{0:D2}", -5, "-05"},
      {"{0:00}", 3, "03"},
      {"{0:000.0}", 2.25, "002.2"},
      {"{0:F1}", 0.05f, "0.1"},
      {"{0:N0}", 1234567, "1,234,567"},
      {"{0:#,##0.##}", 1234.5, "1,234.5"},
      {"{0}", 0.1f, "0.1"},
      {"{0:D3}", "x", "x"},
      {"{0,6:D3}", 7, "   007"},
  };
  for (const auto& [text, value, result] : cases) EXPECT_EQ(Format(text, {value}), result) << text;
  // One value is passed, so "{1}" is already out of range.
  for (const char* wrong : {"{0", "0}", "{1}", "{x}", "{}", "{-1}", "{0,x}"}) {
    EXPECT_THROW(Format(wrong, {1}), engine::Error) << wrong;
  }
}

class StringManagerTest : public testing::Test {
 protected:
  StringManagerTest() {
    const auto text = [](const char* id, const char* text, const char* en) {
      return Columns{{"id", id}, {"text", text}, {"text_en", en}};
    };
    // System:HIT appears twice and the later row counts. Its English text is empty, which lets a
    // test see the fall back to the main text.
    files.Add(
        "a-string_data.pb",
        ListOf<StringData>({text("System:HIT", "古", "old"), text("System:HIT", "{0}\\n{1}", ""),
                            text("@05", "火", "fire"), text("P1", "{0}と{1}と{2}", "{0}, {1}, {2}"),
                            text("open", "{0", ""), text("void", "", "")}));
    files.Install();
    manager.Bind();
  }
  ~StringManagerTest() override { manager.Owner().DestroyNow(); }

  TestStore files;
  StringManager& manager = engine::SceneObject::Create("Texts")->Add<StringManager>();
};

TEST_F(StringManagerTest, FillsTextsByTheirCode) {
  EXPECT_EQ(StringManager::GetString("System:HIT"), "{0}\n{1}");
  // Places are filled in turn: {0} brings in another {1}, which the 7 then fills too. The written
  // \n becomes a line break even when it came with a value.
  EXPECT_EQ(StringManager::T("System:HIT", {"{1}\\n", 7}), "7\n\n7");
  EXPECT_EQ(StringManager::T("System:HIT", {"a"}), "a\n{1}");
  EXPECT_EQ(StringManager::GetString("none"), "");
  EXPECT_TRUE(StringManager::Has("P1"));
  EXPECT_FALSE(StringManager::Has("none") || StringManager::Has("void"));
  // Without a text, T shows the code and its values in braces; an empty text counts as none.
  EXPECT_EQ(StringManager::T("none"), "none {}");
  EXPECT_EQ(StringManager::T("void", {3, "abc"}), "void {3,abc}");
  EXPECT_EQ(StringManager::Format("P1", {1, 2, 3}), "1と2と3");
  EXPECT_EQ(StringManager::Format("P1", {}), "{0}と{1}と{2}");
  EXPECT_EQ(StringManager::Format("open", {1}), "{0");
  EXPECT_EQ(StringManager::Format("none", {1}), "");
}

// Filling stops at the first number that is absent, so "2" is not used when "1" is missing. A
// value that is itself a code, such as @05, is replaced by its text, and @5 stays because no row
// has it. With an empty code the parameter supplies the message.
TEST_F(StringManagerTest, EditsTheMessagesOfTheDungeon) {
  const struct {
    const char *code, *param, *result;
  } cases[] = {
      {"P1", R"({"0":"a","2":"c"})", "aと{1}と{2}"},
      {"P1", R"({"0":"@05","1":"@5","2":3})", "火と@5と3"},
      {"P1", "no JSON", "{0}と{1}と{2}"},
      {"", R"({"0":"text"})", "text"},
      {"", "as it is", "as it is"},
      {"none", R"({"0":"a"})", ""},
  };
  for (const auto& [code, param, result] : cases) {
    EXPECT_EQ(StringManager::EditMessage(code, param), result) << code << param;
  }
}

TEST_F(StringManagerTest, SpeaksThePlayersLanguage) {
  pqLocalization::SetLocale("en");
  // The language is chosen in Bind, so a new locale has no effect until the table is bound again.
  EXPECT_EQ(StringManager::T("@05"), "火");
  manager.Bind();
  EXPECT_EQ(StringManager::T("@05"), "fire");
  EXPECT_EQ(StringManager::T("System:HIT", {1, 2}), "1\n2");
}

}  // namespace
