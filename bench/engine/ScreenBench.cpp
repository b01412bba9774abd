/*
 * Times the way from widgets to pixels on a screen as full as a dungeon floor. DungeonScreen
 * builds the scene and clears it again at its end. Canvas::Update brings the geometry up to date,
 * Canvas::Draw fills a DrawList from it, and ImageRenderer draws that list in software. The
 * benchmarks take these steps together or apart, with the first full update kept out of the
 * timing.
 */
#include <benchmark/benchmark.h>

#include "engine/draw/ImageRenderer.h"
#include "engine/scene/Scenes.h"
#include "engine/screen/Camera.h"
#include "engine/screen/ScreenRoot.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"

using namespace engine;

namespace {

constexpr int kChip = 100;

// Chips in a grid of five by five: every fifth fills its square, the others have holes.
Atlas& AddAtlas() {
  // Five chips of 100 pixels take 500 of the 512 in each direction; the rest belongs to no sprite.
  Image image(512, 512);
  std::vector<AtlasSprite> sprites;
  for (int i = 0; i < 25; ++i) {
    const int left = i % 5 * kChip, top = i / 5 * kChip;
    for (int y = 0; y < kChip; ++y) {
      for (int x = 0; x < kChip; ++x) {
        // The holes are a checkerboard of squares of 20 pixels, beginning with a hole at the top
        // left. Chips 0, 5, 10, 15 and 20 have none.
        const bool isHole = i % 5 != 0 && (x / 20 + y / 20) % 2 == 0;
        // The highest value is 80 + 99 + 72 = 251, so it fits into a byte without wrapping.
        const auto light = static_cast<uint8_t>(80 + x + i * 3);
        image.At(left + x, top + y) = {light, 120, 90, static_cast<uint8_t>(isHole ? 0 : 255)};
      }
    }
    sprites.push_back({"chip" + std::to_string(i), left, top, kChip, kChip});
  }
  Atlas& atlas = SceneObject::Create("Atlas")->Add<Atlas>();
  atlas.SetTexture(std::make_shared<Texture>(std::move(image)));
  atlas.SetSprites(std::move(sprites));
  return atlas;
}

// Like a floor of the dungeon: four layers of 11 by 17 chips, 50 figures and 60 labels on 640 by
// 1136 pixels. Every chip is a widget of its own, which is the worst case.
class DungeonScreen {
 public:
  DungeonScreen() {
    root->Add<ScreenRoot>();
    SceneObject::Create("Camera", root)->Add<Camera>();
    for (int layer = 0; layer < 4; ++layer) {
      SceneObject* panel = AddPanel(layer);
      for (int i = 0; i < 11 * 17; ++i) {
        const int x = i % 11 - 5, y = i / 11 - 8;
        // The lowest layer uses just the five filled chips. The layers above mix all 25, since
        // steps of 7 reach every remainder of 25: layer 1 begins with 1, 8, 15, 22, 4.
        const int chip = layer == 0 ? i % 5 * 5 : (i * 7 + layer) % 25;
        AddSprite(panel, chip, {static_cast<float>(x * kChip), static_cast<float>(y * kChip)});
      }
    }
    SceneObject* figures = AddPanel(4);
    for (int i = 0; i < 50; ++i) {
      const Vector3 place{static_cast<float>(i % 7 * 90 - 270),
                          static_cast<float>(i / 7 * 130 - 450)};
      moving.push_back(AddSprite(figures, i % 25, place));
    }
    SceneObject* texts = AddPanel(5);
    for (int i = 0; i < 60; ++i) {
      SceneObject* object = SceneObject::Create("Label", texts);
      object->SetLocalPosition(
          {static_cast<float>(i % 5 * 120 - 240), static_cast<float>(i / 5 * 90 - 500)});
      Label& label = object->Add<Label>();
      label.SetFontSize(20);
      label.SetOutline(1);
      label.SetText("HP " + std::to_string(i) + " 体力");
    }
  }
  // Clears all scenes, not just the root: the atlas sits on an object of its own beside it.
  ~DungeonScreen() { Scenes::Clear(); }

  SceneObject* AddPanel(int depth) {
    SceneObject* object = SceneObject::Create("Panel", root);
    object->Add<Panel>().SetDepth(depth);
    return object;
  }
  SceneObject* AddSprite(SceneObject* panel, int chip, Vector3 place) {
    SceneObject* object = SceneObject::Create("Sprite", panel);
    object->SetLocalPosition(place);
    Sprite& sprite = object->Add<Sprite>();
    sprite.SetAtlas(&atlas);
    sprite.SetSpriteName("chip" + std::to_string(chip));
    return object;
  }

  // Root and atlas are set up here, before the body of the constructor runs, which already hangs
  // panels on the one and gives the other to sprites.
  SceneObject* root = SceneObject::Create("UI Root");
  Atlas& atlas = AddAtlas();
  std::vector<SceneObject*> moving;
};

// Bringing the geometry up to date: under 1 ms when nothing moved.
void UpdateScreen(benchmark::State& state, int moving) {
  DungeonScreen screen;
  DrawList list;
  Canvas::Update();
  float x = 0;
  for (auto _ : state) {
    // Switches between 1 and 0, so that each place differs from the one before and the figures
    // really move every time.
    x = 1 - x;
    for (int i = 0; i < moving; ++i) screen.moving[i]->SetLocalPosition({x, 0, 0});
    Canvas::Update();
    Canvas::Draw(list);
  }
}
BENCHMARK_CAPTURE(UpdateScreen, nothing_moved, 0)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(UpdateScreen, all_figures_moved, 50)->Unit(benchmark::kMicrosecond);

void ArrangeScreenAnew(benchmark::State& state) {
  DungeonScreen screen;
  for (auto _ : state) {
    // The order is declared changed in each iteration; otherwise a list of panels that is still
    // valid could be handed out again.
    Canvas::OrderChanged();
    benchmark::DoNotOptimize(Canvas::Panels().size());
  }
}
BENCHMARK(ArrangeScreenAnew)->Unit(benchmark::kMicrosecond);

// Under 10 ms.
void DrawScreenInSoftware(benchmark::State& state) {
  DungeonScreen screen;
  DrawList list;
  Canvas::Update();
  Canvas::Draw(list);
  ImageRenderer renderer;
  // The list was filled once before the loop, so this is the time of the renderer alone.
  for (auto _ : state) renderer.Draw(list, {0, 0, 0, 255});
}
BENCHMARK(DrawScreenInSoftware)->Unit(benchmark::kMillisecond);

}  // namespace
