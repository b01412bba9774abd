#pragma once

#include "engine/object/SceneObject.h"
#include "engine/ui/Label.h"

// Makes the label of its object show how many emeralds the player has.
class UpdateEmerald : public engine::Component {
 public:
  void OnFrame() override;

 private:
  int32_t shown_ = -1;
};

// Tells how invitations earn emeralds.
class GetEmeraldDialogManager : public engine::Component {
 public:
  using Label = engine::Ref<engine::Label>;

  Label labelEnterGet, labelReviewGet, labelDoneEnterCode, labelDoneAllEnterCode, labelCodeRest;
  engine::Ref<engine::SceneObject> buttonEnterCode;

  void OnOpen();
  void OnClose();

  void OnStart() override;
  void OnFrame() override;

 private:
  int32_t restCount = -1;
};

// Marks the shop's panel.
class ShopTavrolinButtonManager : public engine::Component {};

void RegisterEmeraldDisplays();
