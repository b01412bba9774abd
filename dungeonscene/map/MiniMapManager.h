#pragma once

// The floor in small: the ground that the player knows, and markers on it. The scene's controller
// keeps the markers up to date, under its own numbers; an unknown number is ignored. However many
// change in a frame, they are painted once.

#include <string>

#include "dungeon/core/grid/MapKinds.h"
#include "dungeon/core/grid/POINT.h"
#include "dungeonscene/map/QwidMapUISprite.h"
#include "engine/ui/Label.h"
#include "foundation/collections/OrderedMap.h"

class MiniMapManager : public engine::Component {
 public:
  enum class ColorName { Floor, DamageFloor, Water, Player, Enemy, Item, Trap, Goal };

  static constexpr float WIDTH = 8;
  static constexpr float HEIGHT = -8;

  static MiniMapManager* Instance();

  engine::Ref<engine::SceneObject> miniMapRoot;
  engine::Ref<engine::SceneObject> miniMapBG, miniMapContainer;  // of the full view
  engine::Ref<engine::SceneObject> coveredButtons;     // where the full view has its legend
  engine::Ref<engine::SceneObject> fullView, overlay;  // the root's parent in each of the views
  engine::Ref<engine::Label> debugSeedNo, labelAreaName, labelDungeonName;
  engine::Ref<engine::Widget> ground;  // dark, below the part that is known
  // Templates of the markers.
  engine::Ref<engine::SceneObject> miniMapFloor, miniMapDamageFloor, miniMapWater, miniMapPlayer,
      miniMapEnemy, miniMapItem, miniMapTrap, miniMapGoal;
  engine::Ref<engine::SceneObject> playerObject;
  engine::Ref<QwidMapUISprite> miniMapBaseSprite, miniMapObjSprite;

  void SetActive(bool active);
  void topHUD(bool topview, bool lockview);  // the full view; else, when locked, over the game
  void SetAreaDungeonName(const std::string& area, const std::string& dungeon);

  void ResetFloor();
  void draw();  // the known ground, the goals on it, and the player
  void makeFloor(int /*x*/, int /*y*/, RogueLib::FLOOR::TYPE /*floorBit*/) {}
  void UpdateFloor(int x, int y, RogueLib::FLOOR::TYPE floorBit);
  void deleteObject(int x, int y) { ClearMiniChip(x, y, true); }
  void SetMiniChip(int x, int y, ColorName color);
  void ClearMiniChip(int x, int y, bool isBase);
  engine::SceneObject* GetMinimapChipByName(ColorName colorName) const;

  // New markers are hidden. Only makeItem moves one that is there already.
  void makeEnemy(int id, int x, int y) { Add(enemyObjectInfo, id, {x, y}); }
  void makeEnemyForItem(int id, int x, int y) { Add(enemyObjectInfo, id, {x, y, false, true}); }
  void changeEnemyFromItem(int id);
  void changeItemFromEnemy(int id);
  void deleteEnemy(int id) { Remove(enemyObjectInfo, id); }
  void showEnemy(int id, bool active);
  void showEnemyOutofItem(int id, bool active);  // unless it poses as an item
  void positionEnemy(int id, int x, int y);
  void positionEnemy(int id, int x, int y, bool active);
  void makeItem(int id, int x, int y);
  void remakeItem(int id, int x, int y) { Add(itemObjectInfo, id, {x, y}); }
  void deleteItem(int id) { Remove(itemObjectInfo, id); }
  void makeEvent(int id, int x, int y) { Add(eventObjectInfo, id, {x, y}); }
  void makeTrap(int id, int x, int y) { Add(trapObjectInfo, id, {x, y}); }
  void deleteTrap(int id) { Remove(trapObjectInfo, id); }
  void showTrap(int id, bool active);

  void OnAwake() override;
  void OnFrame() override;

  static void Register();

 private:
  struct ObjectInfo {
    int posX = 0, posY = 0;
    bool visible = false;
    bool isAsItem = false;
  };
  using Markers = OrderedMap<int, ObjectInfo>;

  void Add(Markers& markers, int id, ObjectInfo marker);
  void Remove(Markers& markers, int id);
  ObjectInfo* Change(Markers& markers, int id);
  void PaintMarkers();
  void FitGround(RogueLib::POINT first, RogueLib::POINT last);
  void Place();

  static inline engine::Ref<MiniMapManager> instance;
  Markers eventObjectInfo, enemyObjectInfo, itemObjectInfo, trapObjectInfo;
  bool isUpdate = false;
  bool isFullView_ = false;
};
