/*
 * Reads a window from layout text, copies it twice and checks that sizes, fill and colours arrive
 * in the copies. The text becomes a tree of objects, the copies are made from it before it enters
 * the scene, and the original is then hidden. Pictures are saved at three screen sizes, but pixels
 * are checked only at the last.
 */
#include "engine/Engine.h"
#include "engine/layout/Assembly.h"
#include "engine/layout/Copy.h"
#include "engine/layout/Layout.h"
#include "engine/ui/BoxCollider.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Widgets.h"
#include "tests/engine/ui/SampleScreen.h"

namespace engine {
namespace {

// Indentation decides what belongs to what. Gauge names itself as the foreground, so its bar fills
// the sprite beside it.
constexpr std::string_view kWindow = R"(
object Window
  Panel
    depth: 10
  object Frame
    Sprite
      atlas: Atlas
      spriteName: frame
      kind: Sliced
      width: 400
      height: 300
  object Title
    position: 0 120
    Label
      text: [C04000]炎[-]の剣 [3]
      fontSize: 28
      width: 360
      height: 30
      colour: 3C2814
  object Button(Yes)
    position: 0 -90
    Sprite
      atlas: Atlas
      spriteName: green
      width: 160
      height: 50
      resizesCollider: yes
    BoxCollider
    Button
      pressedSprite: red
    object Label
      Label
        depth: 1
        fontSize: 24
        text: はい
        outline: 1
  object Gauge
    position: 0 0
    Sprite
      atlas: Atlas
      spriteName: red
      kind: Filled
      width: 300
      height: 20
      depth: 1
    ProgressBar
      foreground: Gauge
      value: 0.4
  object Corner
    Sprite
      atlas: Atlas
      spriteName: red
      width: 20
      height: 20
      rightAnchor:
        to: Parent
      depth: 3
)";

TEST_F(SampleScreen, LayoutsMakeWidgets) {
  RegisterEngine();
  // Answers each request for an atlas with the fixture's, whatever its name, and other types with
  // nothing.
  const auto find = [&](const ClassInfo& type, std::string_view) -> Object* {
    return &type == &ClassOf<Atlas>() ? &atlas : nullptr;
  };
  const std::vector<SceneObject*> trees = Layout::Read(kWindow, "window", find);
  ASSERT_EQ(trees.size(), 1u);
  SceneObject* first = &Copy(*trees[0], main);
  SceneObject* second = &Copy(*trees[0], main);
  Assembly::Enter(trees, main);
  trees[0]->SetActive(false);
  first->SetLocalPosition({0, 250, 0});
  second->SetLocalPosition({0, -150, 0});
  second->Find("Title")->Get<Label>()->SetText("盾");
  for (const auto& [width, height] : {std::pair{810, 1440}, std::pair{1280, 720}}) {
    Screen::SetSize(width, height);
    SavePicture("layout-" + std::to_string(width), Shown());
  }
  // Back to one pixel for each unit, which the positions below assume.
  Screen::SetSize(640, 1136);
  const Image& image = Shown();
  SavePicture("layout-640", image);
  // The layout gives the collider no size; it comes from the sprite through resizesCollider.
  EXPECT_EQ(first->Find("Button(Yes)")->Get<BoxCollider>()->size, (Vector3{160, 50, 0}));
  EXPECT_EQ(first->Find("Gauge")->Get<Sprite>()->FillAmount(), 0.4f);
  // The button's centre is 90 below the window's, and 110 is 20 below that: still within its half
  // height of 25, but clear of the text.
  EXPECT_EQ(image.At(320, 568 - 250 + 110), (Colour32{40, 160, 60, 255}));
  EXPECT_EQ(image.At(320, 568 + 150 + 110), (Colour32{40, 160, 60, 255}));
}

}  // namespace
}  // namespace engine
