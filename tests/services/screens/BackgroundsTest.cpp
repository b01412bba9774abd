/*
 * Checks how WindowManager changes the picture behind its frames, by listing the visible
 * backgrounds and their alpha after short runs. A change takes 0.2 s, so the tests look at its
 * start, its end and sometimes its middle. Shown reads the children of the background's parent in
 * order, and ColourOf reads the tint of one picture.
 */
#include "engine/ui/Button.h"
#include "engine/ui/Widget.h"
#include "tests/services/screens/SampleFrames.h"

using engine::Colour;

namespace {

class Backgrounds : public SampleFrames {
 protected:
  // What is shown, with its alpha: "Main 1 home 0.5 "
  std::string Shown() const {
    std::string shown;
    for (const auto* object : manager->mainBg->Parent()->Children()) {
      const size_t colon = object->name.find(':');
      // Counts "Main" and names with a colon. "Picture:home" is cut to "home"; without a colon,
      // npos + 1 wraps to 0 and the whole name stays.
      if (!object->IsActive() || (colon == std::string::npos && object->name != "Main")) continue;
      // Adding 0.5 rounds to the nearest percent, as the conversion to int cuts off the fraction.
      const int percent = int(object->Get<engine::Widget>()->Alpha() * 100 + 0.5f);
      shown += object->name.substr(colon + 1) + " " + std::to_string(percent) + " ";
    }
    return shown;
  }
  static Colour ColourOf(const char* name) {
    return Find(name)->Get<engine::Widget>()->GetColour();
  }
};

TEST_F(Backgrounds, FadeIntoEachOther) {
  EXPECT_EQ(Shown(), "Main 100 ");
  WindowManager::ChangeBackground("home");
  EXPECT_EQ(Shown(), "Main 100 home 0 ");
  Run(0.2);
  EXPECT_EQ(Shown(), "home 100 ");
  WindowManager::ChangeBackground("armament");
  EXPECT_EQ(Shown(), "home 100 armament 0 ");
  Run(0.2);
  EXPECT_EQ(Shown(), "armament 100 ");
  WindowManager::ChangeBackground("");
  // On the way back Main is complete from the start, and the other picture fades away while both
  // are shown.
  EXPECT_EQ(Shown(), "Main 100 armament 100 ");
  Run(0.1);
  EXPECT_NE(Shown(), "Main 100 armament 100 ");
  Run(0.1);
  EXPECT_EQ(Shown(), "Main 100 ");
  WindowManager::ChangeBackground("unknown");
  Run(0.2);
  // An unknown name ends with no background at all, not with Main.
  EXPECT_EQ(Shown(), "");
}

TEST_F(Backgrounds, OneThatComesBackStays) {
  WindowManager::ChangeBackground("home");
  WindowManager::ChangeBackground("");
  Run(0.5);
  EXPECT_EQ(Shown(), "Main 100 ");
  WindowManager::ChangeBackground("home");
  Run(0.5);
  WindowManager::ChangeBackground("armament");
  Run(0.1);
  // "home" is called back halfway through its own replacement. The end of the earlier change must
  // not remove it.
  WindowManager::ChangeBackground("home");
  Run(0.5);
  EXPECT_EQ(Shown(), "home 100 ");
}

TEST_F(Backgrounds, ChangeTheirColour) {
  constexpr Colour kGrey{0.5f, 0.5f, 0.5f, 1};
  WindowManager::ChangeBackground("home");
  Run(0.2);
  WindowManager::ChangeBackground("home", kGrey);
  Run(0.1);
  // The same name with another colour keeps the picture and fades its tint: halfway it is still
  // above 0.6, and at the end exactly grey.
  EXPECT_GT(ColourOf("Picture:home").r, 0.6f);
  Run(0.1);
  EXPECT_EQ(ColourOf("Picture:home"), kGrey);

  // A covered frame hands its background on.
  const auto option = std::make_shared<FrameOption>();
  option->Background = "armament";
  option->BackgroundColor = kGrey;
  WindowManager::PushFrame("A", option);
  WindowManager::PushFrame("B");
  Run(0.2);
  EXPECT_EQ(Shown(), "armament 100 ");
}

}  // namespace
