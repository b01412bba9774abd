#pragma once

#include <memory>

#include "account/UserRecords.h"
#include "services/screens/FrameWindowBase.h"

namespace engine {
class Label;
class Sprite;
}  // namespace engine

// Shows one present that a party battle has earned. Its template is "Pvp/DialogReward".
class DialogRewardManager : public FrameWindowBase {
 public:
  engine::Ref<engine::Sprite> spriteReward;
  engine::Ref<engine::Label> labelReward;
  std::shared_ptr<UserRecords::Present> prst;

  void SetReward(std::shared_ptr<UserRecords::Present> present);
  void OnClose();
  void OnCloseDeactive();  // hides it, and leaves the stack of dialogs as it is

  static void Register();
};
