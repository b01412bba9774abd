#pragma once

// Small components around the lists.

#include <string>

#include "engine/ui/Label.h"
#include "home/dungeons/DungeonList.h"

// Tells of better chances for items while the server grants them for this kind of list.
class ItemBonusNotice : public engine::Component {
 public:
  std::string rateUpType;  // "normal" or "event"
  engine::Ref<engine::SceneObject> objItemBonus;
  engine::Ref<engine::Label> labelItemBonus, labelRest;

  void OnFrame() override;
};

// Names the dungeon that the story has come to.
class NextDungeonLabel : public engine::Component {
 public:
  void OnEnable() override;
};

// On a scroll view: it opens where it was left, also after a restart.
class NormalDungeonScrollManager : public engine::Component {
 public:
  void OnEnable() override { isPlaced_ = false; }
  void OnLateFrame() override;

 private:
  bool isPlaced_ = false;
};

// Switches between the main pane of a list and the one below it.
class PanelDungeonSelectManager : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> mainDungeon, tutorialDungeon;

  void SetMain() { mainDungeon->SetActive(true); }
  void SetTutorial() { mainDungeon->SetActive(false); }
};

// Marks the panel of the areas.
class DungeonSelectManager : public engine::Component {};

// For developers: the dungeons of all areas of the kind "DEBUG".
class DungeonButtonDebugManager : public DungeonList {
 public:
  void SetDebugButtons();

 private:
  void Build() override { SetDebugButtons(); }
};

void RegisterListCompanions();
