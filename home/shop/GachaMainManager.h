#pragma once

#include "engine/object/SceneObject.h"
#include "services/screens/FrameWindowBase.h"

// The frame "WindowGacha". What it offers is up to the script's class on its object, which gets the
// frame's steps, "OnButton" with the name of a pressed button, and "OnUpdate" once a frame.
class GachaMainManager : public FrameWindowBase {
 public:
  void OnButtonClick();

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  engine::Stream<engine::Unit> OnFrameActivate() override { return Step("OnFrameActivate"); }
  engine::Stream<engine::Unit> OnFrameDeactivate() override { return Step("OnFrameDeactivate"); }
  engine::Stream<engine::Unit> OnFrameFinish() override { return Step("OnFrameFinish"); }
  void OnFrame() override;

  static void Register();

 private:
  engine::Stream<engine::Unit> Step(std::string_view method, std::vector<engine::Value> more = {});
};

// The price on the button of a premium draw: a ticket while the player has one, else emeralds.
class PremiumGachaManager : public engine::Component {
 public:
  static constexpr int32_t premium_ticket_id = 1001;

  engine::Ref<engine::SceneObject> spriteEmerald, spriteTicket, labelEmerald, labelTicket;

  void CheckPremiumTicket();
  void DisablePremiumTicket() { ShowPrice(false); }

  engine::Routine OnStartRoutine() override;

 private:
  void ShowPrice(bool isTicket);
};
