#pragma once

#include <vector>

#include "dungeon/core/grid/POINT.h"
#include "engine/object/Component.h"

namespace engine {
class Label;
}
namespace RogueLib::PLAYER {
struct VORN;
}

// Tells what the active skill of a vorn does, and offers to use it or says why not.
class ActiveSkillDialogManager : public engine::Component {
 public:
  engine::Ref<engine::Label> labelSkillName, labelSkillDescrpt, labelSkillTurn, labelSkillLevel;
  engine::Ref<engine::SceneObject> containerUse, containerInfo;
  engine::Ref<engine::SceneObject> objPopupActionButton;  // hidden meanwhile

  // For slot 1 to 3. Returns the cells that the skill would reach, none without a skill, and sets
  // the scene's useSkillElement.
  std::vector<RogueLib::POINT> SetMonsterSkill(int vorn_no);
  void OnDeactive();  // takes the reach off the map
  void OnClose();
  // Out of the way of the map, and back.
  void OnHidden() { SlideAway(true); }
  void OnShow() { SlideAway(false); }

  void OnEnable() override;
  void OnDisable() override;
  static void Register();

 private:
  void Describe(const RogueLib::PLAYER::VORN& slot);
  void SlideAway(bool away);
  engine::Routine Close();

  bool isClosing_ = false;
};
