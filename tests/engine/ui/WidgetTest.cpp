/*
 * Builds small widget trees on the SampleScreen fixture, draws them with Shown() and compares
 * single pixels, usually one just inside and one just outside an expected edge. At the size used
 * by the pixel checks a unit is a pixel, so a widget at (x, y) is centred on pixel (320 + x, 568 -
 * y): image rows count downwards while widget positions count upwards. Changes to widgets, panels
 * and materials are checked by drawing again, as each call of Shown() renders the present state.
 * Layout, bounds and the choice of cameras are also checked through the numbers they return.
 */
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Widget.h"
#include "tests/engine/ui/SampleScreen.h"

namespace engine {
namespace {

using WidgetTest = SampleScreen;

// The checks compare exactly, so these have to match what the fixture paints. kGreen and
// kBackground have the same red part, 40, so a check that reads only .r cannot tell them apart.
constexpr Colour32 kRed{200, 40, 40, 255}, kGreen{40, 160, 60, 255}, kBackground{40, 50, 60, 255};

// The hidden root is made later than the fixture's and is inactive, yet it has to come first,
// because the fixture's root has been marked to survive scene loads.
TEST_F(WidgetTest, RootsAreListedWithHiddenOnesAndSurvivorsLast) {
  root->SurviveSceneLoads();
  auto& hidden = SceneObject::Create("Scene", nullptr, false)->Add<ScreenRoot>();
  EXPECT_EQ(ScreenRoot::Roots(), (std::vector{&hidden, &screenRoot}));
}

// The "red" sprite has one light corner, at the upper left, which shows which way a sprite is
// mirrored. The first sprite spans pixels 100 to 140 across and 148 to 188 down, so (102, 150)
// lies in that corner.
TEST_F(WidgetTest, SpritesShowTheirPictures) {
  AddSprite(main, "red", {-200, 400}, 40, 40);
  AddSprite(main, "red", {-140, 400}, 40, 40).SetMirroredX(true);
  AddSprite(main, "red", {-80, 400}, 40, 40).SetMirroredY(true);
  AddSprite(main, "frame", {50, 400}, 120, 80).SetKind(Sprite::Kind::Sliced);
  AddSprite(main, "frame", {200, 400}, 120, 80);
  Sprite& filled = AddSprite(main, "green", {0, 300}, 200, 20);
  filled.SetKind(Sprite::Kind::Filled);
  filled.SetFillAmount(0.25f);
  Sprite& part = AddSprite(main, "green", {0, 260}, 200, 20);
  part.SetDrawnPart({0.5f, 0, 0.25f, 1});
  Sprite& hanging = AddSprite(main, "green", {0, -200}, 20, 200);
  hanging.SetKind(Sprite::Kind::Filled);
  hanging.SetFillDirection(Sprite::FillDirection::Vertical);
  hanging.SetFillInverted(true);
  hanging.SetFillAmount(0.25f);
  Sprite& turned = AddSprite(main, "red", {-200, 300}, 60, 60);
  turned.Owner().SetLocalRotation(Quaternion::Euler({0, 0, 45}));
  AddSprite(main, "unknown", {0, 0}, 40, 40);

  const Image& image = Shown();
  SavePicture("sprites", image);
  // Upper left corners, in pixels: (320 + x - 20, 568 - y - 20).
  EXPECT_EQ(image.At(102, 150), (Colour32{255, 220, 180, 255}));
  // Mirrored in X, the light corner moves to the right end of 160 to 200. Mirrored in Y, it moves
  // to the lower end of 148 to 188.
  EXPECT_EQ(image.At(162, 150), kRed);
  EXPECT_EQ(image.At(198, 150), (Colour32{255, 220, 180, 255}));
  EXPECT_EQ(image.At(222, 150), kRed);
  EXPECT_EQ(image.At(222, 186), (Colour32{255, 220, 180, 255}));
  // The sliced frame starts at 50 + 320 - 60 = 310. Its border keeps its width of 10 however far
  // the sprite is stretched, so 319 is still border and 320 is the inside.
  EXPECT_EQ(image.At(320, 168), (Colour32{230, 210, 170, 255})) << "the border is 10 wide";
  EXPECT_EQ(image.At(319, 168), (Colour32{90, 60, 30, 255}));
  // The bar starts at 220 and is 200 wide, so a fill of 0.25 ends at 270.
  EXPECT_EQ(image.At(269, 268), kGreen) << "a quarter from the left";
  EXPECT_EQ(image.At(271, 268), kBackground);
  // The drawn part starts at half the width and is a quarter wide: 220 + 100 = 320 to 320 + 50 =
  // 370. The picture stays in its place and is not squeezed into the whole rectangle.
  EXPECT_EQ(image.At(319, 308), kBackground);
  EXPECT_EQ(image.At(321, 308), kGreen) << "the third quarter only";
  EXPECT_EQ(image.At(371, 308), kBackground);
  // The upright bar reaches from 668 to 868. Being inverted it fills from the top, so a quarter
  // ends at 718.
  EXPECT_EQ(image.At(320, 717), kGreen) << "a quarter from the top";
  EXPECT_EQ(image.At(320, 719), kBackground);
  EXPECT_EQ(image.At(320, 568), kBackground) << "an unknown name";
}

// The depth of the panel counts first, then that of the widget, and a tie goes to what comes later
// in the tree. Each step changes one of these and leaves the others, so the steps build on each
// other and cannot be reordered.
TEST_F(WidgetTest, DepthsOrderPanelsThenWidgetsThenTheTree) {
  SceneObject* other = SceneObject::Create("Other", root);
  Panel& above = other->Add<Panel>();
  Sprite& red = AddSprite(main, "red", {}, 100, 100);
  Sprite& green = AddSprite(main, "green", {}, 60, 60);
  const auto middle = [&] { return Shown().At(320, 568); };
  EXPECT_EQ(middle(), kGreen);
  red.SetDepth(1);
  EXPECT_EQ(middle(), kRed);
  // Red has the greater widget depth, 1, but green now belongs to a panel later in the tree, and
  // the panels still tie.
  green.Owner().SetParent(other);
  EXPECT_EQ(middle(), kGreen);
  panel.SetDepth(1);
  EXPECT_EQ(middle(), kRed);
  // Both panels have depth 1 again, so the tree decides between them once more.
  above.SetDepth(1);
  EXPECT_EQ(middle(), kGreen);
  green.Owner().SetActive(false);
  EXPECT_EQ(middle(), kRed);
  green.Owner().SetActive(true);
  // Back under the same panel, the widget depths count again and red wins with its 1.
  green.Owner().SetParent(main);
  EXPECT_EQ(middle(), kRed);
}

TEST_F(WidgetTest, ARowMayOutliveItsPanel) {
  SceneObject* list = SceneObject::Create("List", root);
  list->Add<Panel>();
  Sprite& row = AddSprite(list, "red", {}, 100, 100);
  // Draws the row once under the panel of List, so that it has belonged to that panel before it is
  // hidden and moved.
  Shown();
  row.Owner().SetActive(false);
  row.Owner().SetParent(main);
  list->DestroyNow();
  Shown();
  // The row is still inactive and its first panel is gone, so changing the depth must not reach
  // for that panel. The next line checks that the row has found the one above its new parent.
  row.SetDepth(3);
  EXPECT_EQ(row.GetPanel(), &panel);
  row.Owner().SetActive(true);
  EXPECT_EQ(Shown().At(320, 568), kRed);
}

// Changes the tree while it is being woken. It asks for the panels first, then hides the second
// child and destroys the first; index 1 is used while both children are still there.
class Chooser : public Component {
 public:
  void OnAwake() override {
    Canvas::Panels();
    Owner().Children()[1]->SetActive(false);
    Owner().Children()[0]->DestroyNow();
  }
};

TEST_F(WidgetTest, AWakingHookMayHideOrDestroyWhatHasNotWoken) {
  // Made inactive, so that nothing in it wakes before SetActive(true) and the hook finds both
  // sprites still asleep.
  SceneObject* window = SceneObject::Create("Window", main, false);
  AddSprite(window, "red", {}, 100, 100);
  AddSprite(window, "green", {}, 100, 100);
  window->Add<Chooser>();
  Shown();
  panel.SetDepth(3);  // the order is worked out anew when the hook asks
  window->SetActive(true);
  // Red was destroyed and green hidden, so neither may be drawn, although both were about to wake.
  EXPECT_EQ(Shown().At(320, 568), kBackground);
}

TEST_F(WidgetTest, AlphaWorksOnEverythingBelow) {
  Sprite& red = AddSprite(main, "red", {}, 100, 100);
  Sprite& green = AddSprite(&red.Owner(), "green", {}, 40, 40);
  Shown();
  panel.SetAlpha(0.5f);
  // Pixel 280 is on red, which spans 270 to 370, but left of green, which starts at 300. Half of
  // red's 200 and half of the background's 40 give 120.
  EXPECT_NEAR(Shown().At(280, 568).r, (200 + 40) / 2, 1);
  red.SetAlpha(0.5f);
  // Alphas multiply down the tree: 0.5 of the panel times 0.5 of red, with green's own left at 1.
  EXPECT_FLOAT_EQ(green.FinalAlpha(), 0.25f);
  panel.SetAlpha(0);
  EXPECT_EQ(Shown().At(320, 568), kBackground);
  // An alpha of 0 must not lose anything: once both are 1 again, green is back at full strength.
  panel.SetAlpha(1);
  red.SetAlpha(1);
  EXPECT_EQ(Shown().At(320, 568), kGreen);
}

// The clip rectangle is centred on its offset: 320 + 20 - 50 = 290 to 390 across, and 568 - 25 =
// 543 to 593 down. The sprite is larger on all sides, so the edges seen here are those of the
// panel.
TEST_F(WidgetTest, PanelsClip) {
  AddSprite(main, "red", {}, 400, 400);
  panel.isClipping = true;
  panel.clipSize = {100, 50};
  panel.clipOffset = {20, 0};
  const Image& image = Shown();
  EXPECT_EQ(image.At(289, 568), kBackground);
  EXPECT_EQ(image.At(291, 568), kRed);
  EXPECT_EQ(image.At(389, 568), kRed);
  EXPECT_EQ(image.At(391, 568), kBackground);
  EXPECT_EQ(image.At(340, 568 - 26), kBackground);
}

TEST_F(WidgetTest, AnchorsHoldSidesOfTheScreenAndOfOthers) {
  Sprite& header = AddSprite(main, "frame", {}, 100, 80);
  header.leftAnchor.to = header.rightAnchor.to = header.topAnchor.to = AnchorSide::To::Screen;
  // A relative of 0 is the left or bottom side and 1 the right or top one; the offset is added in
  // units. The bottom of the header has no anchor, so its height stays 80 and its centre hangs 40
  // below the top of the screen.
  header.rightAnchor.relative = header.topAnchor.relative = 1;
  header.leftAnchor.offset = 10;
  header.rightAnchor.offset = -10;
  // In the lower right corner of the header, and as high as half of it.
  Sprite& badge = AddSprite(&header.Owner(), "green", {}, 30, 20);
  // With the bottom at 0 and the top at 0.5 of the header's 80, the height becomes 40 instead of
  // 20. The left side is free, so the width stays 30.
  badge.rightAnchor.to = badge.bottomAnchor.to = badge.topAnchor.to = AnchorSide::To::Parent;
  badge.rightAnchor.relative = 1;
  badge.topAnchor.relative = 0.5f;

  struct Shape {
    int width, height;
    float unitsWide, unitsHigh;
  };
  // The height is 1136 units on each screen and the width follows its shape: 1136 * 1080 / 1920 =
  // 639 and 1136 * 1136 / 640 = 2016.4.
  for (const Shape& shape : {Shape{640, 1136, 640, 1136}, Shape{1080, 1920, 639, 1136},
                             Shape{1136, 640, 2016.4f, 1136}}) {
    Screen::SetSize(shape.width, shape.height);
    SavePicture("anchors-" + std::to_string(shape.width), Shown());
    EXPECT_NEAR(header.Width(), shape.unitsWide - 20, 1);
    EXPECT_NEAR(header.Owner().LocalPosition().y, shape.unitsHigh / 2 - 40, 1);
    EXPECT_EQ(badge.Width(), 30);
    EXPECT_EQ(badge.Height(), 40);
    EXPECT_NEAR(badge.Owner().LocalPosition().x, header.Width() / 2.0f - 15, 1);
  }
  // Moving an anchored widget has to shift its anchors as well, or the next drawing would pull it
  // back to the top.
  header.MoveBy({0, -100});
  const float y = header.Owner().LocalPosition().y;
  Shown();
  EXPECT_EQ(header.Owner().LocalPosition().y, y) << "the anchors have moved too";
  const int width = header.Width();
  // The left offset goes from 10 to 100, so the header loses 90 in width. UpdateAnchors() applies
  // that without a drawing in between.
  header.leftAnchor.offset += 90;
  header.UpdateAnchors();
  EXPECT_EQ(header.Width(), width - 90) << "at once";
}

TEST_F(WidgetTest, TheRootDecidesHowManyUnitsFitTheScreen) {
  struct Case {
    int width, height;
    bool fits;
    float designHeight, pixelsOfACell;  // of 100 units
  };
  // Without fitting, the design height is the root's own: 1136 / 1000 * 100 = 113.6 pixels a cell.
  // With fitting, the shorter side comes to 640 units and the 1000 is not used: 640 * 1920 / 1080
  // = 1137.78.
  for (const Case& c : {Case{640, 1136, false, 1000, 113.6f}, Case{1280, 720, true, 640, 112.5f},
                        Case{1080, 1920, true, 1137.78f, 168.75f}}) {
    Screen::SetSize(c.width, c.height);
    screenRoot.height = 1000;
    screenRoot.fitShorterSide = c.fits;
    EXPECT_NEAR(screenRoot.DesignHeight(), c.designHeight, 0.01f);
    const Vector2 cell = camera.ToScreen({100, 100, 0}) - camera.ToScreen({});
    EXPECT_NEAR(cell.x, c.pixelsOfACell, 0.01f);
    EXPECT_NEAR(cell.y, c.pixelsOfACell, 0.01f);
    // The upper left corner of the view. Screen positions count upwards, so its y is the full
    // height, unlike the rows of an image.
    const Vector3 corner = camera.FromViewport({0, 1});
    EXPECT_NEAR(camera.ToScreen(corner).x, 0, 0.01f);
    EXPECT_NEAR(camera.ToScreen(corner).y, c.height, 0.01f);
  }
  screenRoot.fitShorterSide = false;
  screenRoot.maximumHeight = 900;
  EXPECT_EQ(screenRoot.DesignHeight(), 900);
  // The minimum is now above the maximum of 900, and the minimum wins.
  screenRoot.minimumHeight = 1200;
  EXPECT_EQ(screenRoot.DesignHeight(), 1200);
}

// The layers of a camera are a bit mask. The map camera shows 568 units on 1136 pixels, two pixels
// a unit, so red, from 50 to 150 units, starts at 320 + 100 = 420.
TEST_F(WidgetTest, EachCameraShowsItsLayers) {
  camera.layers = 1 << 0;
  Camera& map = SceneObject::Create("Map Camera")->Add<Camera>();
  map.layers = 1 << 1;
  map.depth = -1;
  map.visibleHeight = 568;  // twice as large
  SceneObject* floor = SceneObject::Create("Floor", root);
  floor->layer = 1;
  floor->Add<Panel>().SetDepth(9);
  AddSprite(floor, "red", {100, 0}, 100, 100);
  AddSprite(main, "green", {150, 0}, 40, 40);

  EXPECT_EQ(Shown().At(421, 568), kRed);
  EXPECT_EQ(Shown().At(419, 568), kBackground);
  // Moving the camera 50 to the right moves the picture 100 pixels to the left, so red now starts
  // at 320.
  map.Owner().SetLocalPosition({50, 0, 0});
  EXPECT_EQ(Shown().At(321, 568), kRed);
  EXPECT_EQ(Shown().At(319, 568), kBackground);
  // Red covers this pixel too, and its panel has depth 9, but panel depths do not count between
  // cameras.
  EXPECT_EQ(Shown().At(470, 568), kGreen)
      << "the camera with the higher depth draws over the other";
  EXPECT_EQ(Camera::OfLayer(0), &camera);
  EXPECT_EQ(Camera::OfLayer(1), &map);
  EXPECT_EQ(Camera::OfLayer(2), nullptr);
}

// Counts how often it is asked for its quads, which shows when the drawing reuses the earlier
// ones.
class Tile : public Widget {
 public:
  std::shared_ptr<Material> material = std::make_shared<Material>();
  int timesFilled = 0;

  std::shared_ptr<Material> GetMaterial() const override { return material; }
  void Fill(std::vector<Vertex>& quads) override {
    ++timesFilled;
    AddRect(quads, LocalRect(), {0, 0, 1, 1}, kRed);
  }
};

TEST_F(WidgetTest, AWidgetOfTheGamesOwnIsAskedAgainOnlyWhenItHasChanged) {
  Tile& tile = SceneObject::Create("Tile", main)->Add<Tile>();
  EXPECT_EQ(Shown().At(320, 568), kRed);
  tile.timesFilled = 0;
  // Moving the tile, or setting the size and colour it already has, must not call Fill() again,
  // yet the tile has to appear at its new place, 320 + 200.
  tile.Owner().SetLocalPosition({200, 0, 0});
  tile.SetSize(tile.Width(), tile.Height());
  tile.SetColour(tile.GetColour());
  EXPECT_EQ(Shown().At(520, 568), kRed);
  EXPECT_EQ(tile.timesFilled, 0);
  tile.Changed();
  Shown();
  EXPECT_EQ(tile.timesFilled, 1);
}

TEST_F(WidgetTest, APictureRepeatsAndShiftsItsTexture) {
  // The left half is red and the right half green. A texture rectangle 2 wide shows the texture
  // twice over 40 pixels, so the colour changes every 10, and the samples lie in the middle of the
  // four stripes.
  Image image(20, 10, kRed);
  image.Put(10, 0, Image(10, 10, kGreen));
  Picture& picture = SceneObject::Create("Picture", main)->Add<Picture>();
  picture.SetSize(40, 10);
  picture.SetTexture(std::make_shared<Texture>(std::move(image)));
  picture.SetTextureRect({0, 0, 2, 1});
  const auto colours = [] {
    const Image& shown = Shown();
    return std::vector{shown.At(305, 568), shown.At(315, 568), shown.At(325, 568),
                       shown.At(335, 568)};
  };
  EXPECT_EQ(colours(), (std::vector{kRed, kGreen, kRed, kGreen}));
  // Half a texture is one stripe, so the colours change places.
  picture.GetMaterial()->SetTextureOffset("_MainTex", {0.5f, 0});
  EXPECT_EQ(colours(), (std::vector{kGreen, kRed, kGreen, kRed}));
}

// Red covers 80 to 120 by -10 to 10. Green sits at (150, 30) and its scale of 2 makes it 20 wide,
// so it covers 140 to 160 by 20 to 40. The inactive sprite at 900 must not widen the result.
TEST_F(WidgetTest, BoundsTakeInAllThatIsShownBelow) {
  Sprite& red = AddSprite(main, "red", {100, 0}, 40, 20);
  Sprite& green = AddSprite(&red.Owner(), "green", {50, 30}, 10, 10);
  green.Owner().SetLocalScale({2, 2, 1});
  AddSprite(&red.Owner(), "green", {900, 0}, 10, 10).Owner().SetActive(false);
  const Bounds bounds = Widget::BoundsOf(red.Owner(), *main);
  EXPECT_EQ(bounds.min, (Vector3{80, -10, 0}));
  EXPECT_EQ(bounds.max, (Vector3{160, 40, 0}));
}

TEST_F(WidgetTest, AMaterialIsSharedByAllSpritesOfItsAtlas) {
  atlas.SetMaterial(std::make_shared<Material>(atlas.GetTexture(), Material::Kind::Portrait));
  AddSprite(main, "red", {-100, 0}, 100, 100);
  AddSprite(main, "green", {100, 0}, 100, 100);
  Material& material = *atlas.GetMaterial();
  // Setting a number the material does not have must neither fail nor add it.
  material.SetNumber("_NoSuchProperty", 1);
  EXPECT_FALSE(material.HasProperty("_NoSuchProperty"));

  // The alpha of the flash colour is its strength: 0.5 brings each channel halfway to 255, and the
  // 0 set further down turns it off.
  material.SetColour("_FlashColor", {1, 1, 1, 0.5f});
  Image image = Shown();
  EXPECT_NEAR(image.At(220, 568).r, (200 + 255) / 2, 2);
  EXPECT_NEAR(image.At(420, 568).r, (40 + 255) / 2, 2);
  EXPECT_EQ(image.At(320, 568), kBackground) << "only the shape flashes";

  material.SetColour("_FlashColor", {1, 1, 1, 0});
  // Each channel becomes 255 minus itself, so red's 200, 40, 40 gives 55, 215, 215.
  material.SetNumber("_IsNegative", 1);
  EXPECT_EQ(Shown().At(220, 568), (Colour32{55, 215, 215, 255}));
  material.SetNumber("_IsNegative", 0);
  material.SetNumber("_IsUniColor", 1);
  material.SetColour("_UniColor", {0, 0, 1, 1});
  EXPECT_EQ(Shown().At(220, 568), (Colour32{0, 0, 255, 255}));
  material.SetNumber("_IsUniColor", 0);
  EXPECT_EQ(Shown().At(220, 568), kRed);

  // The sprites already exist and are not touched here; they have to take up the atlas's new
  // material by themselves.
  atlas.SetMaterial(std::make_shared<Material>(std::make_shared<Texture>(Image(128, 64, kGreen))));
  EXPECT_EQ(Shown().At(220, 568), kGreen) << "another material for the same sprites";
}

}  // namespace
}  // namespace engine
