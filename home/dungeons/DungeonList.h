#pragma once

// Choosing a dungeon, and the departure; HomeManager moves between the lists.
//
// What the lists of areas, events and dungeons have in common. Such a list stands on the rows of a
// "Kit/List", beside its template "DungeonButtonBase", and is built whenever it is shown. Buttons
// are made once for each slot, and filled anew by every build.

#include <string>
#include <vector>

#include "engine/object/SceneObject.h"

class DungeonButton;

class DungeonList : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> dungeonButtons;  // by slot; can be none

  // A negative index means the last one that is shown. Null when there is none.
  DungeonButton* GetButton(int index) const;

  // Shown, below those that this build has asked for before.
  DungeonButton& AddButton(int slot, std::string name);
  void Arrange(bool scrollsToStart);

  void OnStart() override;
  void OnEnable() override;

  static void Register();

 protected:
  virtual void Build() = 0;

  void HideButtons();
  DungeonButton& NewButton(std::string name);
  void PutLast(DungeonButton& button);

 private:
  bool isLoad = false;  // it has started
};
