#pragma once

#include <vector>

#include "engine/object/SceneObject.h"

namespace engine {
class Label;
}

class FairyDialogSelectData;

// The window in which the player answers the fairy. It is a child of her player.
class FairyDialogManagerSelect : public engine::Component {
 public:
  struct FairyDialogManagerSelectButton {
    engine::Ref<engine::SceneObject> button;
    engine::Ref<engine::Label> buttonText;
  };

  engine::Ref<engine::Label> headerText;
  engine::Ref<engine::SceneObject> headerObject;  // hidden without a question
  std::vector<FairyDialogManagerSelectButton> selectButton;

  void Open(const FairyDialogSelectData& data);
  void Close() { Owner().SetActive(false); }
  bool IsActive() const { return Owner().IsActive(); }

  void OnButton0() { Choose(0); }
  void OnButton1() { Choose(1); }
  void OnButton2() { Choose(2); }

  static void Register();

 private:
  void Choose(int buttonNo);
};
