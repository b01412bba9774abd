#pragma once

#include "engine/object/Component.h"
#include "home/vorns/cells/View.h"

// The dialog that enlarges the vorn box for emeralds. The server knows the step and the price.
class MonsterBoxExpandManager : public engine::Component {
 public:
  view::Object objectMonsterBoxMaxLimit;  // tells that it can grow no more
  view::Label labelSize;
  int32_t monsterBoxMax = 1000;

  void OnAwake() override;

  void OpenDialog();
  void CloseDialog();
  void SetExpand();

  static void Register();

 private:
  bool Hide();  // false when it was hidden
};
