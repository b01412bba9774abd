#pragma once

#include <string>

#include "engine/frame/Routine.h"
#include "engine/object/Component.h"
#include "scripting/fairy/stage/FairyDialogResourceData.h"

namespace engine {
class Label;
}

// What the player sees when the hero has fallen: a cut-in, then the fairy, who offers to go on for
// an emerald where the dungeon allows that. Its buttons lead back to the scene's controller.
class DialogGameOver : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> nextButton, continueButton, continueDialog, failedDialog,
      windowBack, dialogNoEmerald;
  engine::Ref<engine::Label> emeraldNumber;
  engine::Ref<engine::SceneObject> cutinSceneling, movieSceneling;
  engine::Ref<engine::SceneObject> avatorContainerObjectContinue, avatorContainerObjectRuzUdud;

  void SetNextButton();  // leads from the cut-in to the window
  void CloseDialog();
  void OpenNoEmeraldDialog();
  void CloseNoEmeraldDialog();
  void CloseLastConfirm();  // gives up, once

  // The portrait, by its key.
  void SetAvator(const std::string& keyName);
  void ActiveAvator(const std::string& keyName, const std::string& param);  // an expression
  void SetAvatorDepth(const std::string& keyName, int depth);
  void RemoveAvator();

  void OnEnable() override;
  static void Register();

 private:
  engine::Routine Open();
  engine::SceneObject* Portrait(const std::string& keyName) const;

  engine::Ref<engine::SceneObject> avatorContainerObject;  // the one of this opening
  FairyDialogResourceData fairyDialogResource;
  engine::RoutineHandle opening_;
  bool is_closed = false;
};
