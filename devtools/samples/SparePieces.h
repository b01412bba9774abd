#pragma once

#include "dungeonscene/bag/ItemDialogManager.h"
#include "dungeonscene/hud/indicators/CheckUIController.h"
#include "dungeonscene/map/MapChipDebugPrefab.h"
#include "dungeonscene/map/backgrounds/MapBGManager.h"
#include "engine/object/SceneObject.h"

// Shows, over a running dungeon, the effects and pieces of scenes that nothing in the game uses
// yet. It gives them what they must know of the scene and of the hero; the run stays as it is.
class SparePieces : public engine::Component {
 public:
  engine::Ref<MapBGCameraController> camera;
  engine::Ref<CheckUIController> controlsMark;
  engine::Ref<MapChipDebugPrefab> cellInfo;
  engine::Ref<ItemDialogManager> itemCard;

  void OnFireBall();
  void OnMagicBall();
  void OnFireBreath();
  void OnTimePlus();
  void OnItemCard();
  void OnClose() { Owner().Destroy(); }

  void OnAwake() override;
  void OnFrame() override;

  static void Register();
};
