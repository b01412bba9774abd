#pragma once

#include <string>

#include "engine/object/Component.h"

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
  void OnDisable() override;
  static void Register();

 private:
  engine::Routine Open();
  void ShowWindow();
  engine::SceneObject* Portrait(const std::string& keyName) const;

  engine::Ref<engine::SceneObject> avatorContainerObject;  // the one of this opening
  engine::Ref<engine::SceneObject> portraitTemplate_;
  bool isLoading_ = false;
  bool isRunning = false;  // from the press of the next button until it is closed
  bool is_closed = false;
};
