#pragma once

// Friends: finding them, asking and answering, their lists, and the party that the player lends
// them. The server keeps the relations; a list learns of a change when it is fetched again.

#include "engine/ui/Label.h"
#include "services/screens/FrameWindowBase.h"

// The frame "FriendTop", which leads to all others.
class FriendTopManager : public FrameWindowBase {
 public:
  engine::Ref<engine::Label> friendPointLabel, dailyFriendPointLabel, signaledNum, linkedNum;
  engine::Ref<engine::SceneObject> saleladyHotFace, signaledBadge, linkedBadge;

  void OnSetVornClick() { Open("FriendEquip"); }
  void OnSearchClick() { Open("FriendSearch"); }
  void OnListClick() { Open("FriendList?mode=linked"); }
  void OnAllowClick() { Open("FriendList?mode=signaled"); }
  void OnSignalingClick() { Open("FriendList?mode=signaling"); }
  void OnExchangeClick();

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  engine::Stream<engine::Unit> OnFrameActivate() override;
  void OnFrame() override;

  static void Register();

 private:
  static void Open(const std::string& url);
};

// The frame "FriendSearch".
class FriendSearchManager : public FrameWindowBase {
 public:
  engine::Ref<engine::Label> UserCodeLabel;

  void OnSearchClick();

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
};
