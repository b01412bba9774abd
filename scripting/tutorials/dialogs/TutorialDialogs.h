#pragma once

// The small dialogs of the home scene between and after the tutorials.

#include "engine/object/SceneObject.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

class TutorialDialog : public engine::Component {
 public:
  void OnOpen();
  void OnSwitch();

  static void Register();
};

// Offers the next tutorial; the back key says yes.
class NextTutorialDialogManager : public TutorialDialog {
 public:
  engine::Ref<engine::Label> labelTutorialNo;

  void OnYes();
  void OnNo();

  void OnEnable() override;
  void OnDisable() override;
};

// Shows where the tutorials can be played again, and then itself.
class EndTutorialDialogManager : public TutorialDialog {
 public:
  engine::Ref<engine::SceneObject> dDialogBG;

  void OnClose();

  void OnAwake() override;
  void OnEnable() override;
  engine::Routine OnStartRoutine() override;
  void OnDisable() override;

 private:
  void StopPointing();

  engine::Ref<engine::Button> heldButton_;
  bool hasPointed_ = false;
  bool isPointing_ = false;
};

// Hides its dialog from those who have all tutorials behind them.
class TutorialConfirmDialogChcker : public engine::Component {
 public:
  void OnEnable() override;
};
