/*
 * Checks a debug panel through its rows and its history, from C++ and from Lua, and then its text
 * encoding and the frame rate display. Presses are remembered under the panel's title and outlive
 * the panel, so the tests open several with one title and look in a later one for what was pressed
 * in an earlier one.
 */
#include "engine/object/Registry.h"
#include "engine/resource/Resources.h"
#include "engine/script/LuaState.h"
#include "engine/system/Preferences.h"
#include "engine/ui/Widget.h"
#include "services/developer/DebugButton.h"
#include "services/developer/DebugPanel.h"
#include "services/developer/FPSDebugManager.h"
#include "tests/services/dialogs/SmallScreen.h"

namespace {

using testing::ElementsAre;

class DebugPanelTest : public SmallScreen {
 protected:
  DebugPanel& Open(const std::string& title, std::initializer_list<const char*> labels) {
    DebugPanel& panel = DebugPanel::Create(title, camera);
    panel.HistoryCount = 3;
    for (const char* label : labels) {
      panel.AddButton(label, [this, label] { clicked += label; });
    }
    return panel;
  }

  // From the top; those that were remembered have a star.
  static std::string Rows(const DebugPanel& panel) {
    // The height is negated because a map runs upward from its smallest key, which puts the
    // highest row first.
    std::map<float, std::string> rows;
    for (const DebugPanel::ButtonInfo& info : panel.Buttons) {
      const engine::SceneObject& row = info.Button->Owner();
      const bool isYellow = row.Get<engine::Button>()->NormalColour().b < 0.1f;
      rows[-row.LocalPosition().y] = info.Button->Label->Text() + (isYellow ? "* " : " ");
    }
    std::string all;
    for (const auto& [y, text] : rows) all += text;
    return all;
  }

  std::string clicked;
};

TEST_F(DebugPanelTest, ShowsAgainWhatWasPressedLast) {
  // With room for three, the history grows as A, BA, AB, CAB, DCA: a label pressed again moves to
  // the front instead of appearing twice, and B drops out.
  for (const char* label : {"A", "B", "A", "C", "D"}) Open("Cheats", {label}).Click(0);
  EXPECT_EQ(clicked, "ABACD");
  DebugPanel& panel = Open("Cheats", {"A", "B", "C", "D", "E"});
  EXPECT_THAT(panel.History(), ElementsAre("D", "C", "A"));
  EXPECT_EQ(Rows(panel), "D* C* A* A B C D E ");
  // Titles differ by case, so this panel remembers nothing.
  EXPECT_EQ(Rows(Open("cheats", {"A"})), "A ");
  clicked.clear();
  // Click counts buttons as they were added, not from the top: the yellow A follows the plain A,
  // and B comes third. Five labels and three remembered ones make eight buttons, so 8 is out of
  // range.
  panel.Click(1);  // the yellow A
  panel.Click(2);
  EXPECT_EQ(clicked, "AB");
  EXPECT_THROW(panel.Click(8), engine::Error);

  DebugPanel& forgetful = Open("Cheats", {"E"});
  forgetful.HistoryCount = 0;
  forgetful.Click(0);
  engine::Preferences::Load();
  // A and then B were pressed after D, C, A, which leaves B, A, D. The E is absent since its panel
  // kept no history.
  EXPECT_THAT(Open("Cheats", {}).History(), ElementsAre("B", "A", "D"));
}

TEST_F(DebugPanelTest, ClosesOnce) {
  int count = 0;
  const engine::Ref<DebugPanel> panel = &Open("", {});
  panel->OnClose = [&] { ++count; };
  Click(panel->Owner(), "BackButton");
  panel->Close();
  Step();
  EXPECT_EQ(count, 1);
  EXPECT_FALSE(panel);
}

TEST_F(DebugPanelTest, ScrollsALongList) {
  DebugPanel& panel =
      Open("デバッグ", {"体力を全回復", "Level up", "3", "4", "5", "6", "7", "8", "9", "10"});
  panel.Click(0);
  Open("デバッグ", {}).Close();
  Step();
  // Ten rows of 64 make 640, and the drag area keeps the height of the visible part. With 11 to 29
  // added it grows to 29 * 64 = 1856.
  EXPECT_EQ(panel.Dragger->Height(), int(panel.ScrollView->clipSize.y));
  for (int i = 11; i < 30; ++i) panel.AddButton(std::to_string(i), {});
  Save("debug_panel");
  EXPECT_EQ(panel.Dragger->Height(), 29 * 64);
}

TEST_F(DebugPanelTest, IsOpenToScripts) {
  engine::LuaState lua;
  lua.Run(R"(
    pressed = ""
    function open(parent)
      local panel = DebugPanel.Create("Script", parent)
      panel.HistoryCount = 2
      panel:AddButton("A", function() pressed = pressed .. "A" end)
      panel:AddButton("B", function() pressed = pressed .. "B" end)
      panel.OnClose = function() pressed = pressed .. "." end
      panel:Click(1)
      pressed = pressed .. panel.History[0]
      panel.Buttons:Clear()  -- a copy
      assert(#panel.Buttons == 2 and panel.Buttons[1].Text == "B")
      assert(DebugPanel.Encode("fo") == "Zm8=" and DebugPanel.Decode("Zm8=") == "fo")
      panel:Close()
    end)",
          "test");
  engine::LuaState::Call(lua.Find("open"), camera);
  // One B comes from the button, one from the history, whose index starts at 0, and the dot from
  // OnClose.
  EXPECT_EQ(lua.Find("pressed"), engine::Value("BB."));
}

TEST_F(DebugPanelTest, EncodesTexts) {
  // The last text ends in a byte that is not UTF-8, so bytes are encoded and not characters.
  for (const auto& [text, digits] : std::vector<std::pair<std::string, std::string>>{
           {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"\u3042\xFF", "44GC/w=="}}) {
    EXPECT_EQ(DebugPanel::Encode(text), digits);
    EXPECT_EQ(DebugPanel::Decode(digits), text);
  }
  // One foreign character spoils the whole text; the good part before it is not returned.
  EXPECT_EQ(DebugPanel::Decode("Zm9v!Zm9v"), "");
}

TEST_F(DebugPanelTest, CountsFrames) {
  auto& manager = engine::SceneObject::Create("FPSDebugManager")->Add<FPSDebugManager>();
  manager.advancedFpsCounter =
      engine::Resources::Load<engine::SceneObject>("Common/FrameRateDisplay");
  Step();
  EXPECT_TRUE(manager.Owner().Children().empty());
  manager.Enable();
  // Enabling twice must not add a second display.
  manager.Enable();
  Step();
  EXPECT_EQ(manager.Owner().Children().size(), 1u);
}

}  // namespace
