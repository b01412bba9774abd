// The templates of the kit, under a finger.

#include <gtest/gtest.h>

#include "app/RegisterGame.h"
#include "engine/Engine.h"
#include "engine/frame/Frame.h"
#include "engine/input/Input.h"
#include "engine/resource/Resources.h"
#include "engine/screen/Camera.h"
#include "engine/screen/ScreenRoot.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollBar.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"

namespace engine {
namespace {

// Paths in these tests start at the gallery's "Window", which the constructor finds once;
// googletest builds a new fixture for each test, so no press or scroll carries over.
class KitTest : public testing::Test {
 protected:
  // The widget camera has to be there before the first Press, which converts positions through
  // Camera::ForWidgets(). The closing Step gives the new layout two frames before a test reads it.
  KitTest() {
    Engine::Start(Engine::Display::None);
    RegisterGame();
    SceneObject* screen = SceneObject::Create("Screen");
    screen->Add<ScreenRoot>();
    screen->Add<Camera>().isForWidgets = true;
    window = Resources::Create("Kit/Gallery", screen)->Find("Window");
    Step();
  }
  ~KitTest() override { Engine::Stop(); }

  static void Step() { Frame::Run(1.0 / 60, 2); }
  template <class T>
  T& At(const char* path) const {
    return *window->Find(path)->Get<T>();
  }
  // Puts a finger on the object's screen position plus an offset and leaves it there until
  // Release. The returned point includes the offset, so a drag can go on from it.
  Vector2 Press(const char* path, Vector2 beside = {}) const {
    const Vector2 point = Camera::ForWidgets()->ToScreen(window->Find(path)->WorldPosition());
    Input::Press(point + beside);
    Step();
    return point + beside;
  }
  static void Release() {
    Input::Release();
    Step();
  }

  SceneObject* window = nullptr;
};

TEST_F(KitTest, ButtonsTabsAndSlidersAnswer) {
  const float resting = window->Find("Buttons/Yes/Label")->LocalPosition().y;
  Press("Buttons/Yes", {120, 0});
  EXPECT_EQ(At<Sprite>("Buttons/Yes").SpriteName(), "button_primary_pressed");
  EXPECT_LT(window->Find("Buttons/Yes/Label")->LocalPosition().y, resting);
  Release();
  EXPECT_TRUE(At<Button>("Buttons/Yes").isOnClick);
  EXPECT_EQ(window->Find("Buttons/Yes/Label")->LocalPosition().y, resting);

  EXPECT_EQ(At<Sprite>("Buttons/Off").SpriteName(), "button_disabled");
  At<Button>("Buttons/Off").SetEnabled(true);
  EXPECT_EQ(At<Sprite>("Buttons/Off").SpriteName(), "button_plain");

  Press("Tabs/Items");
  Release();
  EXPECT_FALSE(At<Toggle>("Tabs/Vorns").Value());
  EXPECT_EQ(At<Sprite>("Tabs/Items/On").Alpha(), 1);

  Press("Settings/Volume", {45, 30});
  Release();
  EXPECT_NEAR(At<Slider>("Settings/Volume").Value(), 0.76, 0.02);
}

TEST_F(KitTest, AListScrollsAndComesBackWhenItsRowsAreGone) {
  Press("List/View/Rows/Second");
  Release();
  EXPECT_TRUE(At<Button>("List/View/Rows/Second").isOnClick);

  // The finger goes down left of the rows and moves by 60 before it is lifted, which makes this a
  // drag of the list and not a click on a row.
  const Vector2 besideTheRows = Press("List", {-270, 0});
  Input::Move(besideTheRows + Vector2{0, 60});
  Step();
  Release();
  EXPECT_GT(At<ScrollBar>("List/Bar").Value(), 0.5);
  EXPECT_FALSE(window->Find("List/Empty")->IsActive());

  // DestroyNow has to take the child out of Children() at once, or this loop would not end.
  SceneObject* rows = window->Find("List/View/Rows");
  while (!rows->Children().empty()) rows->Children().back()->DestroyNow();
  Step();
  EXPECT_TRUE(window->Find("List/Empty")->IsActive());
  EXPECT_EQ(At<Sprite>("List/Bar").Alpha(), 0);

  // The list was scrolled when its rows went; with a single new row the view must stand at its
  // start again, not at the old offset.
  Resources::Create("Kit/ListRow", rows);
  Step();
  EXPECT_NEAR(window->Find("List/View")->LocalPosition().y, 0, 0.5);
}

}  // namespace
}  // namespace engine
