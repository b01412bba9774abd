/*
 * Builds a fixed grid of shade once, with a hole around its centre, and afterwards merely switches
 * it on or off. SetAisle shows it if the current stage has a mask, SetRoom hides it for whatever
 * room.
 */
#include "dungeonscene/map/MapDarkManager.h"

#include "dungeon/Run.h"
#include "dungeonscene/map/MapChipManager.h"
#include "engine/object/Registry.h"
#include "masterdata/tables/dungeon/StageData.h"

void MapDarkManager::OnAwake() {
  // The hero stands above the middle of the screen, so its lower edge needs another row.
  constexpr int kMargin = 1;
  constexpr int kRows = DARK_HEIGHT + 2 * kMargin;
  darkSprite = &Owner().Add<QwidMapUISprite>();
  darkSprite->Initialize(MapChipManager::MaskAtlas(), DARK_WIDTH, kRows, MAPCHIP_SIZE,
                         MAPCHIP_SIZE);
  darkSprite->SetColour({0, 0, 0, 0.5f});
  darkSprite->SetBoarderedUv(true);
  darkSprite->SetEnabled(false);
  for (int x = 0; x < DARK_WIDTH; ++x) {
    for (int y = 0; y < kRows; ++y) darkSprite->SetMask(x, y, 0);
  }
  // Id 0 has shaded every cell; 5 has no picture and clears the cell again, and the others set
  // turned corner pictures. The block's middle is column 4, row 1 + 6 = 7, the centre of the 9 by
  // 15 grid.
  constexpr int kAroundPlayer[3][3] = {{3, 5, 1}, {5, 5, 5}, {9, 5, 7}};
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      darkSprite->SetMask(DARK_CX - 1 + column, kMargin + DARK_CY - 1 + row,
                          kAroundPlayer[row][column]);
    }
  }
}

void MapDarkManager::SetAisle() {
  const auto& stage = run::Map().stageData;
  darkSprite->SetEnabled(stage && stage->MaskType != 0);
}

void MapDarkManager::SetRoom(int) { darkSprite->SetEnabled(false); }

void MapDarkManager::Register() {
  engine::Registry::Class<MapDarkManager, engine::Component>("MapDarkManager")
      .Operations<&MapDarkManager::SetAisle, &MapDarkManager::SetRoom>();
}
