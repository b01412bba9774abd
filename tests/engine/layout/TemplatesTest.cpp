/*
 * Checks templates, which are layout files that other layouts build on with "from", and the
 * placeholders that compute their values. The fixture writes a theme and a Key template into the
 * program folder; the tests read texts that use them and reach the results by path from root.
 * Parameters have defaults that a use may replace.
 */
#include <gmock/gmock.h>

#include "engine/Engine.h"
#include "engine/layout/Layout.h"
#include "engine/layout/Placeholders.h"
#include "engine/system/Files.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

namespace engine {
namespace {

class TemplatesTest : public testing::Test {
 protected:
  TemplatesTest() {
    RegisterEngine();
    // With side at 10, the style big has a fontSize of 40, which the first test expects back.
    Write("Kit/Theme.txt", "side: 10\nstyle big\n  fontSize: $(side * 4)\n  outline: 2\n");
    // Height follows from width: a use that sets width to 300 gets 150, and one that sets nothing
    // gets 50.
    Write("Key.layout", R"(
object Key
  parameters
    width: 100
    height: $(width / 2)
    text: none
  Widget
    width: $width
    height: $height
  Button
    caption: Caption
    target: Key
  object Caption
    Label
      use big
      text: $text
    object Dot
)");
  }
  // The root is null when Read has thrown, since the assignment then did not take place.
  ~TemplatesTest() override {
    if (root) root->DestroyNow();
  }

  static void Write(const char* name, const char* text) {
    Files::Write(Files::ProgramFolder() / name, text);
  }
  void Read(const char* text) { root = Layout::ReadTemplate(text, "screen", nullptr); }
  // Path and component have to exist, as both pointers are followed. Where one may be absent, the
  // tests ask Find and Get directly.
  template <class T>
  T& At(const char* path) {
    return *root->Find(path)->Get<T>();
  }

  SceneObject* root = nullptr;
};

TEST_F(TemplatesTest, EachUseHasItsOwnParametersChangesAndChildren) {
  // Changes apply in their order: Caption is already called Words when "without Words/Dot" comes.
  Read(R"(
object Screen
  Button
    target: Key
  object Yes from Key
    width: $(side * 30)
    text: 5$$ $
    position: 7 0
    clicked -> MakePixelPerfect
    inside Caption
      name: Words
      Label
        outline: 0
    without Words/Dot
    object Inner from Key
  object No from Key
    without Button
  object Key
    Widget
)");
  EXPECT_EQ(At<Widget>("Yes").Height(), 150);
  EXPECT_EQ(At<Widget>("No").Height(), 50);
  EXPECT_EQ(root->Find("Yes")->LocalPosition().x, 7);
  EXPECT_EQ(At<Button>("Yes").clicked.bindings.size(), 1u);
  const Label& words = At<Label>("Yes/Words");
  // A doubled $ gives one, and a $ with no name after it stays as it is.
  EXPECT_EQ(words.Text(), "5$ $");
  EXPECT_EQ(words.FontSize(), 40);
  EXPECT_EQ(words.Outline(), 0);
  // Inner is a use of its own and keeps the style's outline of 2, untouched by the 0 set for Yes.
  EXPECT_EQ(At<Label>("Yes/Inner/Caption").Outline(), 2);
  EXPECT_FALSE(root->Find("Yes/Words/Dot"));
  EXPECT_FALSE(root->Find("No")->Get<Button>());
  // The template finds what was renamed; its names do not get into the way of the user's.
  EXPECT_EQ(At<Button>("Yes").caption.Get(), &words);
  // Inside the template, Key means the use itself, whatever its name. From outside, the search
  // passes over the uses and finds the object that is really named Key.
  EXPECT_EQ(At<Button>("Yes").target.Get(), &At<Widget>("Yes"));
  EXPECT_EQ(root->Get<Button>()->target.Get(), &At<Widget>("Key"));
}

TEST_F(TemplatesTest, ATemplateMadeOfAnotherHandsOnWhatItDoesNotKnow) {
  Write("Wide.layout",
        "object Wide from Key\n  parameters\n    keys: 2\n  width: $(keys * 100)\n  text: wide\n");
  Read("object Space from Wide\n  keys: 6\n  text: space\n  object Other from Wide\n");
  // The 6 replaces the default of keys, and 6 * 100 goes on to Key as width. Wide has no parameter
  // text, so that is handed on too and wins over "wide", which Other keeps because it sets
  // nothing.
  EXPECT_EQ(root->Get<Widget>()->Width(), 600);
  EXPECT_EQ(At<Label>("Caption").Text(), "space");
  EXPECT_EQ(At<Label>("Other/Caption").Text(), "wide");
}

TEST_F(TemplatesTest, MistakesAreToldWithTheFileThatHasThem) {
  Write("Loop.layout", "object Loop\n  object Again from Loop\n");
  Write("Broken.layout", "object Broken\n\n  Widget\n    wide: 3\n");
  const std::pair<const char*, const char*> cases[] = {
      {"object A from Missing", "screen:1: there is no template \"Missing\""},
      {"object A from ../program/Key", "screen:1: there is no template"},
      {"object A from Loop", "Loop.layout:2: \"Loop\" is made of itself"},
      {"object A from Broken", "Broken.layout:4: Widget has no field \"wide\""},
      {"object A from Key\n  widht: 3", "screen:2: an object has no \"widht\""},
      {"object A from Key\n  inside Nothing", "screen:2: Key has no object \"Nothing\""},
      {"object A from Key\n  without Label", "screen:2: there is no \"Label\""},
      {"object A\n  Label\n    use huge", "screen:3: there is no style \"huge\""},
      {"object A\n  clicked -> Go", "screen:2: A has no event \"clicked\""}};
  for (const auto& mistake : cases) {
    // The expected place is where the mistake stands: in the template's own file for Loop and
    // Broken, and in the text called screen for the others.
    EXPECT_THAT([&] { Read(mistake.first); },
                testing::ThrowsMessage<TextError>(testing::HasSubstr(mistake.second)));
  }
}

TEST(PlaceholdersTest, ComputesAndRefusesWhatItCannot) {
  const auto fill = [](const char* text) {
    return FillPlaceholders(text, {{"w", "90"}, {"face", "gold"}});
  };
  // With w = 90, 10 - 90 / 4 * 2 is -35 and -(90 + 10) / 8 is -12.5, and -90 * 0 is written as 0,
  // not -0. A name ends at an underscore, so $face_b is face followed by _b.
  EXPECT_EQ(fill("$(10 - w / 4 * 2) $(-(w + 10) / 8) $(-w * 0) a_$face_b"), "-35 -12.5 0 a_gold_b");
  // An unknown name, an open bracket, a missing operand, a word used as a number and a division by
  // zero.
  for (const char* wrong : {"$h", "$(w", "$(w +)", "$(face)", "$(w / 0)"}) {
    EXPECT_THROW(fill(wrong), Error) << wrong;
  }
}

}  // namespace
}  // namespace engine
