#pragma once

// This folder draws the floor that the rules hold: its chips, the shade around rooms and in
// corridors, backgrounds, the mini map and the reach of skills. The scene's controller says when;
// nothing here changes the floor, apart from noting which chip animations have been played.
//
// MapChipManager has four layers of chips and the shade of the room. Each covers the whole floor
// and draws a window around the player, whose cell lies at the origin of the root's parent.

#include <array>
#include <memory>
#include <string>

#include "contentstore/ResourceCache.h"
#include "dungeon/core/grid/MapKinds.h"
#include "dungeon/map/FLOOR.h"
#include "dungeonscene/map/QwidMapUISprite.h"
#include "foundation/scene/Singletons.h"

class MapChipManager : public SingletonScenelet<MapChipManager> {
 public:
  using ChipLayer = RogueLib::MAP::ChipLayer;

  static constexpr int VIEW_MAP_WIDTH = 9;
  static constexpr int VIEW_MAP_HEIGHT = 11;
  static constexpr int VIEW_PLAYER_TO_LEFTTOP_CORRECTION_X = -4;
  static constexpr int VIEW_PLAYER_TO_LEFTTOP_CORRECTION_Y = -5;
  static constexpr int CHIP_WIDTH = 100;
  static constexpr int CHIP_HEIGHT = 100;

  engine::Ref<engine::SceneObject> rootPanel;  // scrolls
  engine::Ref<engine::SceneObject> basePanel, backPanel, frontPanel;
  int marginRows = 0;  // drawn above and below the window, so that a scroll shows no edge

  // Both draw around the cell as soon as the stage's tile set is there. A teleport keeps the chips.
  void Move(int x, int y, int room) { MoveTo(x, y, room, false); }
  void MoveTeleport(int x, int y, int room) { MoveTo(x, y, room, true); }
  bool IsLoadedTexture() const { return isLoadedTexture; }  // also when loading has failed

  // The window jumps to the goal, or with `tracking` follows the scroll cell by cell.
  void TweenMove(int x, int y, int room, float duration, engine::SceneObject* target,
                 bool tracking);
  void EndMapMove();
  bool Moveing() const { return isMoveing; }
  engine::Vector2 LocalPosition() const;

  void ClearMap();  // ends all animations
  void ReUpdate();  // shows the last chip of every one-shot that has been played

  void ChangeMapchip(ChipLayer layer, int x, int y, int chipNo);  // chip 0 is none
  void ChangeMapchipObject(int x, int y, int type, int chipNo);   // the layers count from 1
  void ChangeMapchipBase(int x, int y, int chipNo) { ChangeMapchipObject(x, y, 1, chipNo); }
  void ChangeMapchipBack(int x, int y, int chipNo) { ChangeMapchipObject(x, y, 2, chipNo); }
  void ChangeMapchipBackFront(int x, int y, int chipNo) { ChangeMapchipObject(x, y, 3, chipNo); }
  void ChangeMapchipFront(int x, int y, int chipNo) { ChangeMapchipObject(x, y, 4, chipNo); }
  void RemoveMapchipBase(int x, int y) { ChangeMapchipBase(x, y, 0); }
  void RemoveMapchipBack(int x, int y) { ChangeMapchipBack(x, y, 0); }
  void RemoveMapchipBackFront(int x, int y) { ChangeMapchipBackFront(x, y, 0); }
  void RemoveMapchipFront(int x, int y) { ChangeMapchipFront(x, y, 0); }

  // The event animations of a cell's chips. The first plays them once a floor, the third shows the
  // end of those that have been played, the second does whichever applies.
  void DrawOneshotAnimation(int x, int y);
  void DrawOneshotAnimation2(int x, int y);
  void DrawOneshotAnimation3(int x, int y);

  void UpdateDebugPrefab(int /*x*/, int /*y*/) {}

  QwidMapUISprite* Layer(ChipLayer layer) const {
    return layers_[static_cast<size_t>(layer)].Get();
  }
  QwidMapUISprite* Mask() const { return mapMaskInRoomSprite.Get(); }
  static engine::Ref<engine::Atlas> MaskAtlas();

  void OnFrame() override;

  static void Register();

 private:
  void MoveTo(int x, int y, int room, bool isTeleport);
  void TakeTexture(const std::string& name, const std::shared_ptr<ResourceCache::Resource>& bundle);
  void Arrive(bool isTeleport);
  void PrepareLayers();
  void DrawChips();
  void DrawMapForMove(int x, int y);
  void DrawMask(int x, int y, int room);
  using ShowAnimation = void (QwidMapUISprite::*)(int, int, const QwidMapUISprite::Chips&);
  bool ForEventAnimations(int x, int y, ShowAnimation show);  // whether the cell has any

  engine::Ref<engine::Atlas> chipAtlas_;
  std::array<engine::Ref<QwidMapUISprite>, 4> layers_;
  engine::Ref<QwidMapUISprite> mapMaskInRoomSprite;

  bool isMoveing = false;
  bool isTracking = false;
  int playerX = 0, playerY = 0, roomNo = 0;
  int oldPlayerX = 0, oldPlayerY = 0;  // the middle of the window while it follows a scroll
  bool isLoadedTexture = false;
  std::string loadedTextureName;
  engine::Subscription loading_;
};
